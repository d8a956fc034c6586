// The summary of a report pass, as the results browser reads it.
#pragma once

#include "devhost/summary/reader.h"
#include "host/report/outw.h"
#include "tests/report/printed.h"

namespace recorded {

using namespace printed;
using devhost::summary::Cell, devhost::summary::Deviation, devhost::summary::Place, devhost::summary::Records;

constexpr Real zeroCelsius = 273.15, hour = 3600;

/// Returns the records of a new report pass, which must be well-formed.
inline Records recordsOf(Tower& tower, Int level = Summary::Everything) {
    HDB_RPTGLB[ReportInt::SummaryLevel] = level;
    reportOf(tower);
    Records records = devhost::summary::read();
    EXPECT_EQ(records.fault, "");
    return records;
}

inline Place stage(Int number) {
    return {{"TRAY_NO", std::to_string(number)}};
}

/// Returns the first header with this name in the latest summary, with `before` lines before it and `after` lines
/// after it.
inline std::string around(const std::string& table, int before, int after) {
    const Lines lines = report::summaryLines();
    const auto header = std::find(lines.begin(), lines.end(), "= " + table);
    return header == lines.end() ? "no such table" : words({header - before, header + after + 1});
}

/// Returns a property's values as text.
inline std::string listed(const Records& records, const std::string& table, Int property,
                          const Place& place = {}) {
    std::string text;
    for (const Cell& cell : records.cells(table, property, place)) {
        text += text.empty() ? "" : ", ";
        if (const Int* number = std::get_if<Int>(&cell.value))
            text += given(*number) ? std::to_string(*number) : "-";
        if (const Real* number = std::get_if<Real>(&cell.value))
            text += given(*number) ? testing::PrintToString(static_cast<float>(*number)) : "-";
        if (const auto* word = std::get_if<std::string>(&cell.value)) text += *word;
    }
    return text;
}

}  // namespace recorded
