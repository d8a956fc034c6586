/*
 * Eliminates row by row in one dense work row, and keeps the nonzero factors and every pivot for
 * solve().
 */
#include "devhost/column/nearly_banded.h"

#include <algorithm>
#include <utility>

#include "devhost/column/problem.h"

namespace devhost {

NearlyBanded::NearlyBanded(int size, std::vector<MatrixEntry> entries) {
    // The single pass below would stop at an entry out of row order and drop the rest.
    if (!std::ranges::is_sorted(entries, {}, &MatrixEntry::row))
        std::ranges::stable_sort(entries, {}, &MatrixEntry::row);
    std::vector<double> row(index(size), 0.0);  // the current row
    std::vector<std::size_t> pivots;            // where each finished row starts in upper_
    auto entry = entries.begin();
    for (int r = 0; r < size; ++r) {
        int first = r, last = r;
        for (; entry != entries.end() && entry->row == r; ++entry) {
            row[index(entry->column)] += entry->value;
            first = std::min(first, entry->column);
            last = std::max(last, entry->column);
        }
        // Added before the elimination, so that pivots[c + 1] ends row c even for c = r - 1.
        pivots.push_back(upper_.size());
        for (int c = first; c < r; ++c) {
            if (row[index(c)] == 0) continue;
            // For rows (2, 1) and (4, 5), the factor is 2 and the second pivot 5 - 2 * 1 = 3.
            const double factor = std::exchange(row[index(c)], 0) / upper_[pivots[index(c)]].value;
            lower_.push_back({r, c, factor});
            for (std::size_t k = pivots[index(c)] + 1; k < pivots[index(c + 1)]; ++k) {
                row[index(upper_[k].column)] -= factor * upper_[k].value;
                last = std::max(last, upper_[k].column);
            }
        }
        // Even a zero pivot is stored, since lookups expect it first; the exchange clears the work
        // row for the next r.
        for (int c = r; c <= last; ++c)
            if (c == r || row[index(c)] != 0) upper_.push_back({r, c, std::exchange(row[index(c)], 0)});
    }
}

}  // namespace devhost
