// The loads and physical properties for trays and packing of a section, by stage and by feed. The host has
// calculated them and writes their tables; this file declares the index sets.
#include <string>
#include <vector>

#include "block/names.h"
#include "block/report_options.h"
#include "block/words/hydraulic_loads.h"
#include "block/words/results.h"
#include "host/pool.h"
#include "host/report/summary_writers.h"
#include "summary/summary.h"
#include "summary/writer.h"

namespace tower {
namespace {

using namespace PhysicalType;
using summary::Property;

/// ExtendedStage and Feed exist only with the extended results.
enum Rows { Stage, ExtendedStage, Feed };

// Serves as a marker: SUMSTG compares a feed row's list with it and, on a match, writes the stages
// of the feeds instead of reading reals.
constexpr RealList feedStages{};  // no list of reals: this table has integers

// One row for each table, written in this order. The rows field decides which set indexes the
// table and whether it is written at all; type gives the units for the conversion.
constexpr struct {
    Rows rows;
    Int property, type;
    RealList list;
} tables[] = {
    {Stage, 293, Temperature, StageTemperature},
    {Stage, 294, Temperature, VapourToTemperature},
    {Stage, 242, MassFlow, LiquidMassLoad},
    {Stage, 243, MassFlow, VapourMassLoad},
    {Stage, 244, VolumeFlow, LiquidVolumeLoad},
    {Stage, 245, VolumeFlow, VapourVolumeLoad},
    {ExtendedStage, 19, MassFlow, VapourFromMass},
    {ExtendedStage, 64, VolumeFlow, VapourFromVolume},
    {ExtendedStage, 63, MassFlow, LiquidToMass},
    {ExtendedStage, 94, VolumeFlow, LiquidToVolume},
    {Feed, 977, None, feedStages},
    {Feed, 92, MoleFlow, FedVapourMoles},
    {Feed, 642, MassFlow, FedVapourMass},
    {Feed, 643, VolumeFlow, FedVapourVolume},
    {Feed, 91, MoleFlow, FedLiquidMoles},
    {Feed, 202, MassFlow, FedLiquidMass},
    {Feed, 204, VolumeFlow, FedLiquidVolume},
    {Feed, 32, Pressure, FedPressure},
    {Feed, 31, Temperature, FedTemperature},
    {ExtendedStage, 1126, None, LiquidFromMolarMass},
    {ExtendedStage, 1127, None, VapourToMolarMass},
    {ExtendedStage, 927, None, LiquidToMolarMass},
    {ExtendedStage, 928, None, VapourFromMolarMass},
    {Feed, 269, None, FedVapourMolarMass},
    {Feed, 997, None, FedLiquidMolarMass},
    {Stage, 246, Density, LiquidFromDensity},
    {Stage, 247, Density, VapourToDensity},
    {Stage, 248, Viscosity, LiquidFromViscosity},
    {Stage, 249, Viscosity, VapourToViscosity},
    {Stage, 250, SurfaceTension, LiquidFromTension},
    {ExtendedStage, 925, Density, LiquidToDensity},
    {ExtendedStage, 926, Density, VapourFromDensity},
    {ExtendedStage, 540, Viscosity, LiquidToViscosity},
    {ExtendedStage, 24001, Viscosity, VapourFromViscosity},
    {ExtendedStage, 924, SurfaceTension, LiquidToTension},
    {Feed, 383, Density, FedVapourDensity},
    {Feed, 1017, Density, FedLiquidDensity},
    {Feed, 932, Viscosity, FedVapourViscosity},
    {Feed, 3001, Viscosity, FedLiquidViscosity},
    {Feed, 3003, SurfaceTension, FedLiquidTension},
    {Stage, 251, None, FlowParameter},
    {Stage, 252, VolumeFlow, ReducedVapourLoad},
};

/// The material feeds of a section and their stages within it; a feed may enter below the bottom stage.
struct Feeds {
    // Without extended results SUMSTG uses this empty list, which makes it skip the feed tables
    // and their set.
    Feeds() = default;
    explicit Feeds(const SectionProfiles& section) {
        const TowerProfiles& whole = section.whole;
        for (std::size_t k = 0; k < whole.feedSection.size(); ++k) {
            // Turns the column's stage number into one within the section: stage 12 in a section
            // that starts at 10 becomes 3. The check below admits one stage more than the section
            // has.
            const Int stage = whole.feedStage[k] - section.first + 1;
            if (whole.feedSection[k] != section.section || stage < 1 || stage > section.stages.stages + 1)
                continue;
            // Feed numbers count from 1 while k counts from 0. The two vectors grow together, so
            // entry i of each is the same feed.
            numbers.push_back(static_cast<Int>(k) + 1);
            stages.push_back(stage);
        }
    }

    Int declare(const ColumnBlock& tower) const {
        if (numbers.empty()) return summary::noSet;
        const Int set = summary::beginSet("FEED_STR");
        Int written = 0;
        for (const Int feed : numbers)
            summary::text(portName(tower, feed), summary::counted(++written, std::ssize(numbers)));
        summary::end();
        return set;
    }

    // Keeps the order of numbers, which is also the order of the members that declare writes, so
    // each value lands on its feed.
    std::vector<Real> select(List<Real> ofAllFeeds) const {
        std::vector<Real> values;
        for (const Int feed : numbers) values.push_back(ofAllFeeds[feed]);
        return values;
    }

    std::vector<Int> numbers, stages;
};

}  // namespace

void SUMSTG(const ColumnBlock& tower, const SectionProfiles& section) {
    // Section 1 is the main column, so section 3 is stripper 2, and 0 means no stripper.
    const Int stripper = section.section - 1, stages = section.stages.stages;
    const bool extended = reportOption(tower, ReportOption::BasicHydraulics) == 0;
    const Feeds feeds = extended ? Feeds(section) : Feeds();
    // The sets come before the loop because the tables refer to them by the numbers returned here.
    const Int stageSet = summary::numberedSet("TRAY_NO", stages);
    const Int feedSet = feeds.declare(tower);
    const Int stripperSet = stripper > 0 ? summary::stripperSet(tower, stripper) : summary::noSet;
    // The name is packed once, because all the tables of a section share it.
    const auto name = packed<2>(stripper > 0 ? numberedName("HYDS_", stripper, 3) : "HYD_M");

    // The host's own initial values fill the arguments that a table doesn't use.
    const Real* const noReals = &HDB_INITV[InitialReal::Real];
    const Int& noInteger = HDB_INITV[InitialInt::Integer];
    for (const auto& row : tables) {
        // The condition reads as a choice: extended rows depend on the option, feed rows on having
        // feeds, and stage rows are never skipped.
        if (row.rows == ExtendedStage ? !extended : row.rows == Feed && feeds.numbers.empty()) continue;
        // A null reals selects the integer form, without conversion. Otherwise the host converts
        // the reals from internal units.
        const auto write = [&](Int set, Int count, const Real* reals, const Int* integers) {
            CU_SUMTID(name.data(), row.property, reals ? Property::Reals : Property::Integers, row.type, set,
                      tower.host.handle, 1, reals ? reals : noReals, summary::unitsIndex(row.type), count, 0, 0,
                      noReals, noInteger, noInteger, stripperSet, reals ? 1 : 0, 0, integers);
        };
        // Lists for the whole column are entered at the section's first stage, and stages gives
        // the count.
        if (row.rows != Feed)
            write(stageSet, stages, tower.reals(row.list).from(section.first).data(), &noInteger);
        else if (row.list == feedStages)
            write(feedSet, std::ssize(feeds.stages), nullptr, feeds.stages.data());
        else
            write(feedSet, std::ssize(feeds.stages), feeds.select(tower.reals(row.list)).data(), &noInteger);
    }
}

}  // namespace tower
