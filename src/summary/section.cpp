/*
 * Writes the summary records of one section, with index sets created before the first table that
 * refers to them. The section's number picks the path: the furnace gets two tables of its own and
 * returns early, a stripper first gets a set with its number, and only the main column ends with
 * design specifications and duties. One SectionRecords carries the sets and the handle for keyed
 * results through the call.
 */
#include "summary/section.h"

#include "host/report/summary_writers.h"
#include "summary/summary.h"

namespace tower {
namespace summary {

ResultObject::ResultObject(Int block) : handle_(SQHIER_GETACHANDLE(block)) {}

ResultObject::~ResultObject() {
    if (handle_ != 0) HFRELEASE(handle_);
}

void ResultObject::set(std::string_view key, Real value) const {
    if (handle_ != 0 && given(value)) HFSETVAL(handle_, key.data(), value, 0, key.size());
}

void SingleValues::add(Int property, Int type, Real converted) {
    properties_.push_back({property, Property::Reals, type});
    values_.push_back(converted);
}

void SingleValues::addInternal(Int property, Int type, Real internal) {
    add(property, type, type == PhysicalType::None ? internal : inReportUnits(type, internal).value);
}

void SingleValues::write(const SectionRecords& section, std::string_view name, Code firstCode) const {
    table(section.block, name, {propertySet(properties_), section.stripperSet});
    if (firstCode != Opens) open();
    for (std::size_t k = 0; k < values_.size(); ++k)
        value(properties_[k].type, values_[k], k == 0 ? firstCode : Plain);
}

}  // namespace summary

void SUMPRO(const ColumnBlock& tower, const SectionProfiles& profiles) {
    using namespace summary;
    SectionRecords section{tower, profiles};
    // With 2 strippers, section 3 has stripper() 2 and is the last stripper, while section 4 has 3
    // and is the furnace.
    if (section.stripper() > tower.count(Strippers)) {
        writeFurnace(section);
        section.componentSet = componentSet(tower);
        return writeFurnaceCompositions(section);
    }

    if (!section.isMain()) section.stripperSet = stripperSet(tower, section.stripper());
    writeInformation(section);
    section.stageSet = numberedSet("TRAY_NO", section.stages.stages);
    writePressureDrops(section);
    // The efficiencies go under the name of the last profile table, so the profiles must come
    // first.
    const std::string lastName = writeProfiles(section);
    writeColumnSpecifications(section);

    section.componentSet = componentSet(tower);
    if (!section.isMain()) section.compositionStripperSet = stripperSet(tower, section.stripper());
    writeCompositions(section);
    if (profiles.whole.efficiencyKind != EfficiencyShown::None) writeEfficiencies(section, lastName);

    if (!section.isMain()) return;
    writeDesignSpecs(tower);
    writeDuties(section);
}

}  // namespace tower
