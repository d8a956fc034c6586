// The column targeting of a section, and its flows with their minimum and maximum. Every table has one property;
// the report factor doesn't apply.
#include "block/words/targeting.h"

#include <string>
#include <vector>

#include "block/words/results.h"
#include "host/pool.h"
#include "summary/summary.h"
#include "summary/writer.h"

namespace tower {
namespace summary {
namespace {

using namespace PhysicalType;

/// Tables over a section's stages. An end item precedes the stripper's set and each table's property set, even if
/// no record is open.
class TargetTables {
  public:
    // Constructing the object already writes the index sets, and the tables refer to them by
    // number, so create it just before its tables. Section 1 is the main column and gives
    // stripper_ 0; section 3 gives stripper 2.
    TargetTables(const ColumnBlock& tower, Int section)
        : tower_(tower), stripper_(section - 1), stages_(tower.sections().stages(section)) {
        // For the main column stripperSet_ stays noSet, and declareTable() leaves that dimension
        // out.
        if (stripper_ > 0) {
            end();
            stripperSet_ = stripperSet(tower, stripper_);
        }
        stageSet_ = numberedSet("TRAY_NO", stages_);
    }

    // Takes one value per stage of the section, already in report units. The list that SUMTRT()
    // opened is closed here, so each call writes one whole table.
    void converted(Int property, Int type, const Real* values) const {
        SUMTRT({property, Property::Reals, type}, noSet);
        for (Int i = 0; i < stages_; ++i) value(type, values[i]);
        endValues();
    }

    // Converts into a temporary array, so the caller's profile keeps its internal units, then
    // writes it through converted().
    void internal(Int property, Int type, const Real* values) const {
        std::vector<Real> shown(stages_);
        toReportUnits(type, stages_, values, shown.data());
        converted(property, type, shown.data());
    }

    /// Writes for each component on each stage whether it is a key component, and of which kind. Every text ends a
    /// record.
    void keys(Int components) const {
        // The component set stands before the stage set in the declaration and so runs fastest.
        // The loop must therefore go through all components of a stage before it moves to the next
        // stage.
        SUMTRT({132, Property::PlainTexts}, components);
        // The key lists run over all sections. If 20 stages precede this section and the column
        // has 5 components, `before` is 100 and the first index read is 101.
        const Int before = tower_.sections().offset(stripper_ + 1) * tower_.columnComponents;
        for (Int k = before + 1; k <= before + stages_ * tower_.columnComponents; ++k) {
            const auto piece = [&](IntList list) { return unpackText(&tower_.ints(list)[k], 1); };
            text(piece(KeyText1), Joined);
            text(piece(KeyText2), Joined);
            // The third piece is cut or filled to exactly one character, while the first two are
            // written as unpacked. Its code isn't Joined, so the text ends here.
            text(piece(KeyText3), 1, Plain);
            end();
        }
        endValues();
    }

  private:
    /// Writes a table up to the start of its values.
    void SUMTRT(const Property& property, Int components) const {
        // The flow basis picks the stem, so the tables of SUMTRH() for different bases get
        // different names, such as HYDS_M and HYDM_M for the main column. Other types keep TARG.
        const Int type = property.type;
        std::string stem = "TARG";
        if (type == MassFlow) stem = "HYDS";
        if (type == MoleFlow) stem = "HYDM";
        if (type == VolumeFlow) stem = "HYDV";
        end();
        // The property set is written while the arguments are evaluated, so its record is complete
        // before table() starts the declaration.
        table(tower_.host.handle, stripper_ > 0 ? numberedName(stem + "S_", stripper_, 2) : stem + "_M",
              {propertySet({&property, 1}), components, stageSet_, stripperSet_});
        open();
    }

    const ColumnBlock& tower_;
    // stripper_ is 0 for the main column.
    Int stripper_, stages_;
    Int stripperSet_ = noSet, stageSet_ = noSet;
};

}  // namespace
}  // namespace summary

void SUMTRS(const ColumnBlock& tower, Int section) {
    constexpr struct {
        Int property, type;
        RealList list;
    } profiles[] = {{31, PhysicalType::Temperature, StageTemperature},
                    {32, PhysicalType::Pressure, StagePressure},
                    {14005, PhysicalType::Duty, EnthalpyDeficit},
                    {607, PhysicalType::Duty, ActualEnthalpyProfile},
                    {112, PhysicalType::Duty, ExergyLoss}};
    // Points at the value of the section's first stage; the tables read on from there for as many
    // stages as the section has.
    const auto ofSection = [&](RealList list) {
        return tower.reals(list).from(tower.sections().first(section)).data();
    };

    // One object serves all tables of the section, so they share its stage and stripper sets; each
    // table still gets its own property set.
    const summary::TargetTables tables(tower, section);
    const Int components = summary::componentSet(tower);
    for (const auto& [property, type, list] : profiles) tables.internal(property, type, ofSection(list));
    // The Carnot factor goes out as stored, without conversion.
    tables.converted(549, PhysicalType::Factor, ofSection(CarnotFactor));
    tables.keys(components);
}

void SUMTRH(const ColumnBlock& tower, const HydraulicAnalysis& analysis) {
    // Actual flows without a limit give no tables, and the index sets aren't written either.
    if (!analysis.minimumKnown && !analysis.vapourMaximumKnown && !analysis.liquidMaximumKnown) return;
    struct Properties {
        Int minimum, actual, maximum;
    };
    for (std::size_t k = 0; k < std::size(flowBases); ++k) {
        if (flowBases[k].basis == Basis::Volume && !analysis.withVolumes) continue;
        const Int type = flowBases[k].type;
        // Each flow basis writes its own stage and stripper sets.
        const summary::TargetTables tables(tower, analysis.section);
        const auto write = [&](const HydraulicAnalysis::Limits& flows, bool maximumKnown, Properties properties) {
            // Decides for each phase. If the vapour maximum is the one known limit, vapour gets
            // its actual and maximum flows and liquid gets nothing.
            if (!analysis.minimumKnown && !maximumKnown) return;
            if (analysis.minimumKnown) tables.internal(properties.minimum, type, flows.minimum);
            // Flows already in report units must skip internal(), which would convert them a
            // second time.
            if (flows.actualConverted)
                tables.converted(properties.actual, type, flows.actual);
            else
                tables.internal(properties.actual, type, flows.actual);
            if (maximumKnown) tables.internal(properties.maximum, type, flows.maximum);
        };
        // The codes stand in the order minimum, actual, maximum and follow no common pattern for
        // the two phases.
        write(analysis.vapourTo[k], analysis.vapourMaximumKnown, {19, 64, 93});
        write(analysis.liquidFrom[k], analysis.liquidMaximumKnown, {63, 94, 95});
    }
}

}  // namespace tower
