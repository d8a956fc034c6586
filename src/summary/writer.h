// The grammar of the summary stream, which fills the host's results browser. These functions write most records of
// the block; host routines write the others.
//
// The stream is a sequence of items: integers, reals and texts, each with a code for its layout. An end item
// closes a record. There are three kinds of record:
//
//     IDSET ID_7 (TRAY_NO) (#2)               an index set with its number, kind and members
//     LSET L_4 (%ID_8 & %ID_7)                a table over sets; the host's header with its name follows
//     (300.1 <units> 352.7 <units>)           its values, the first set running fastest
//
// The host's counters number all sets and tables of a run. A reader identifies a value only by its position: one
// item too many shifts all items after it.
#pragma once

#include <initializer_list>
#include <span>
#include <string_view>

#include "block/column_block.h"
#include "host/report/report_units.h"
#include "host/report/summary_codes.h"

namespace tower::summary {

// Items. Each function writes one. A text is written with all its characters, including blanks at its end.
void integer(Int value, Code code = Plain);
void real(Real value, Code code = Plain);
void text(std::string_view characters, Code code = Plain);
/// Writes the text, cut or filled with blanks to this length.
void text(std::string_view characters, std::size_t length, Code code);
/// Opens or closes a list with a blank item, or ends the record.
void open();
void close();
void end();

/// Returns the code of member i of n in a list that the first member opens and the last member closes.
constexpr Code counted(Int i, Int n) {
    return Code{(i == 1 ? Opens : Plain) + (i == n ? Closes : Plain)};
}

/// Returns the index of the host's units for a physical type, or 0 for PhysicalType::None.
Int unitsIndex(Int type);
/// Writes a value in report units, and the index of these units unless `type` is None.
void value(Int type, Real converted, Code code = Plain);
/// Converts a value from internal units and writes it like value(). If the report factor applies, pass
/// scaled(value).
void convertedValue(Int type, Real internal, Code code = Plain, NumberForm form = lineForm);

/// Starts the record of an index set and returns its number. The caller writes kind, members and end().
Int beginSet();
/// Starts the record of an index set of this kind. The caller writes members and end().
Int beginSet(std::string_view kind);

// Each of these functions writes a whole set and returns its number.
Int setOfOne(std::string_view kind, Int member);
/// The members are the numbers from 1 to n.
Int numberedSet(std::string_view kind, Int n);
/// "N_STRIP": the stripper by its id, or by its number if it has no id.
Int stripperSet(const BlockInput& tower, Int stripper);
/// "COMPONENTS": the column's components. If these are all components of the flowsheet, the host's set is used,
/// and nothing is written.
Int componentSet(const ColumnBlock& tower);

/// Special values for a set's number: the host's set of all components, and no set.
constexpr Int allComponents = -1, noSet = 0;

/// A member of a "PROPERTIES" set. Texts are quoted (code TextValue or Label), PlainTexts aren't.
struct Property {
    enum Values { Integers = 1, Reals = 2, PlainTexts = 5, Texts = 6 };
    Int code;  // of the host
    Values values = Reals;
    Int type = PhysicalType::None;
};
/// A member's qualifier is the text "*2", or "*" joined to the integer 2. Both mean the same.
enum class Qualifier { Whole, Joined };
/// How a list ends: by a blank item, or with its last member. A member with units can't close a list.
enum class ListEnd { Blank, LastMember };

/// Writes one member of a set that propertySet() can't write.
void member(const Property& property, Code code = Plain, Qualifier qualifier = Qualifier::Whole,
            Code last = Plain);
Int propertySet(std::span<const Property> properties, Qualifier qualifier = Qualifier::Whole,
                ListEnd listEnd = ListEnd::Blank);

/// Starts the record that declares a table. The caller writes its sets and end().
void beginTable();
/// Writes one set of a declaration: "%ID_", and its number with the code.
void setReference(Int set, Code code = Plain);
/// Writes the whole declaration; noSet is omitted.
void declareTable(std::span<const Int> sets, ListEnd listEnd = ListEnd::Blank);
/// Writes the header of the current table, with a name of up to 12 characters; its values follow.
void tableHeader(Int block, std::string_view name);
/// Writes declaration and header.
void table(Int block, std::string_view name, std::initializer_list<Int> sets, ListEnd listEnd = ListEnd::Blank);

/// Writes a table of one property, with the property's set, up to the start of its values.
void beginValues(Int block, std::string_view name, const Property& property,
                 std::initializer_list<Int> furtherSets);
/// Closes the list and ends the record.
void endValues();

}  // namespace tower::summary
