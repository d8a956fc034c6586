/*
 * Builds the names of a tower's parts and prints them in report lines, with the layout for ids
 * whenever the part has one.
 */
#include "report/names.h"

#include <vector>

#include "block/names.h"

namespace tower {

Name Name::ofMainColumn(const BlockInput& tower) {
    return {label(tower.integer(ColumnLabel)), std::nullopt};
}

Name Name::ofStripper(const BlockInput& tower, Int number) {
    return {stripperId(tower, number), number};
}

Name Name::ofPumparound(const BlockInput& tower, Int number) {
    return {pumparoundId(tower, number), number};
}

void Name::print(const NamedLine& line, std::initializer_list<Field> before,
                 std::initializer_list<Field> after) const {
    std::vector<Field> fields(before);
    // An id is split into words of four characters: 12 characters fill 3A4, 8 fill 2A4. With
    // neither id nor number no field is added, so the plain layout must hold the name itself.
    if (id)
        fields.push_back(inWords(*id, id->size() / 4));
    else if (number)
        fields.emplace_back(*number);
    fields.insert(fields.end(), after);
    tower::print(id ? line.withId : line.plain, fields);
}

}  // namespace tower
