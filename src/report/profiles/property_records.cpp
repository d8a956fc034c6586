// The stage properties of a profile entry for the results browser: a table for each value if the summary level is
// Everything, otherwise a record for each stage.
#include <optional>

#include "block/names.h"
#include "host/report/report_writers.h"
#include "report/profiles/property_table.h"
#include "summary/writer.h"

namespace tower {

using summary::Closes, summary::Joined, summary::Plain;

void PropertyTable::record(const ColumnBlock& tower, const ReportedSection& section) const {
    const bool asTables = summaryLevel() == Summary::Everything;
    std::vector<Int> codes(count_ + 1);
    if (asTables) HTC_TGSIDS(1, 0, sets_.count, sets_.list.data(), count_, count_ + 1, codes.data());
    if (section.isFurnace) return;
    if (asTables) return SUMPRF(tower, section.number, codes);
    for (Int row = 1; row <= rows_; ++row) recordStage(row);
}

/// An end item precedes the first set and each property set, even if no record is open. The parentheses around
/// some lists are separate texts.
void PropertyTable::SUMPRF(const ColumnBlock& tower, Int section, const std::vector<Int>& codes) const {
    if (count_ < 1) return;  // without values, the set of the stages would have no end item
    summary::end();
    std::optional<Int> stripper;
    if (section > 1) stripper = summary::stripperSet(tower, section - 1);
    const std::string name = stripper ? numberedName("TWRY_S", section - 1, 2) : "TWRY_M";
    const Int stages = summary::beginSet("TRAY_NO");
    for (Int row = 1; row <= rows_; ++row)
        summary::integer(static_cast<Int>(at(row, 0)), summary::counted(row, rows_));

    for (Int v = 1; v <= count_; ++v) {
        summary::end();
        const Int property = summary::beginSet();
        recordProperty(v, codes[v]);

        summary::beginTable();
        summary::text("(", Joined);
        summary::setReference(property);
        summary::text("&");
        summary::setReference(stages, stripper ? Plain : Closes);
        if (stripper) {
            summary::text("&");
            summary::setReference(*stripper, Closes);
        }
        summary::end();
        summary::tableHeader(HDB_SUMGLB[SummaryWord::Block], name);

        const Int* const units = &unitCodes_[2 * v];
        summary::text("(", Joined);
        for (Int row = 1; row <= rows_; ++row) {
            summary::real(at(row, v));
            if (units[0] != 0) summary::integer(units[1], summary::Units);
        }
        summary::text(")", Joined);
        summary::end();
    }
}

/// Writes the rest of a set whose only member is a property with its qualifiers.
void PropertyTable::recordProperty(Int value, Int code) const {
    constexpr struct {
        Heading piece;
        std::string_view kind;
    } qualifiers[] = {{PhaseName, "PHASE"}, {ComponentName, "COMPONENTS"}, {BasisName, "BASIS"}};
    const auto closeWith = [&](const auto& textOf) {
        for (const auto& qualifier : qualifiers) {
            if (!hasHeading(value, qualifier.piece)) continue;
            summary::text(",");
            summary::text(textOf(qualifier));
        }
        summary::text(")", Joined);
    };
    summary::text("(", Joined);
    summary::text("PROPERTIES");
    closeWith([](const auto& qualifier) { return qualifier.kind; });
    summary::text("(", Joined);
    summary::member({code, summary::Property::Reals, unitCodes_[2 * value]});
    closeWith([&](const auto& qualifier) { return headingText(value, qualifier.piece); });
    summary::end();
}

/// Writes the phase only if it differs from the last value's.
void PropertyTable::recordName(Int value, std::string& phase) const {
    if (const std::string own = headingText(value, PhaseName); own != phase)
        summary::text(phase = own, summary::GroupName);
    summary::text(headingText(value, PropertyName));
    if (hasHeading(value, Label)) summary::text(headingText(value, Label, 3), summary::TextValue);
}

void PropertyTable::recordStage(Int row) const {
    const std::string noPhase(8, ' ');
    summary::text("TRAY", summary::StageStart);
    summary::integer(static_cast<Int>(at(row, 0)));
    std::string phase = noPhase;
    for (const Int v : ofStage_) {
        recordName(v, phase);
        summary::real(at(row, v));
    }
    for (const ByComponent& set : byComponent_) {
        phase = noPhase;
        const Int components = std::ssize(set.components);
        for (const Int v : set.starts) {
            recordName(v, phase);
            for (Int q = 0; q < components; ++q) {
                summary::text(componentName(set.components[q]), q == 0 ? summary::Opens : Plain);
                summary::real(at(row, v + q), q == components - 1 ? Closes : Plain);
            }
        }
    }
    // The integer of this end item is 0 instead of the host's default.
    constexpr Int zero = 0;
    HDB_SUMOUT(missingInt(), 0, &zero, HDB_INITV[InitialReal::Real]);
}

}  // namespace tower
