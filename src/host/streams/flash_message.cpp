/*
 * Queues the pieces of a sentence in the order given, integers directly and texts as packed words
 * after their character count. VLQ_FLSERR comes last, when the sentence is complete.
 */
#include "host/streams/flash_message.h"

#include <vector>

#include "host/ku.h"
#include "host/pool.h"
#include "host/streams/properties.h"

namespace tower {

void flashMessage(std::string_view routine, Int site1, Int site2,
                  std::initializer_list<std::variant<std::string_view, Int>> sentence) {
    Int scratch = 0;
    for (const auto& piece : sentence) {
        if (const Int* number = std::get_if<Int>(&piece)) {
            VLQ_FLSMSG(-1, number, scratch);
            continue;
        }
        const auto text = std::get<std::string_view>(piece);
        // Rounds up to whole words: 10 characters need (10 + 3) / 4 = 3, and item has one more for
        // the count.
        const Int words = static_cast<Int>(text.size() + 3) / 4;
        std::vector<Int> item(words + 1);
        item[0] = static_cast<Int>(text.size());
        packText(text, &item[1], words);
        VLQ_FLSMSG(0, item.data(), scratch);
    }
    VLQ_FLSERR(routine.data(), site1, site2, KU_NTCOL6.words, routine.size());
}

}  // namespace tower
