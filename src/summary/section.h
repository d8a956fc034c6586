// The records of one section of the tower. SUMPRO (section.cpp) calls the writers below, and declares the index
// sets that they share.
//
// The numbers next to the values are the host's property codes. The meaning of a code depends on its table: 63 is
// the liquid flow in a profile and the molar flow of a connection.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "block/column_block.h"
#include "summary/host_tables.h"
#include "summary/profiles.h"
#include "summary/writer.h"

namespace tower::summary {

/// Single results of the block in internal units, which other parts of the host read by key. A later section
/// overwrites the values of an earlier one.
class ResultObject {
  public:
    explicit ResultObject(Int block);
    ResultObject(const ResultObject&) = delete;
    ResultObject& operator=(const ResultObject&) = delete;
    ~ResultObject();

    /// Stores a value. Does nothing if the value is missing, or if the block has no such object.
    void set(std::string_view key, Real value) const;

  private:
    Int handle_;
};

struct SectionRecords {
    bool isMain() const { return profiles.section == 1; }
    Int stripper() const { return profiles.section - 1; }
    /// Returns the name of a table; `numbered` adds the stripper's number.
    std::string_view named(std::string_view ofMain, std::string_view ofStripper) const {
        return isMain() ? ofMain : ofStripper;
    }
    std::string numbered(std::string_view ofMain, std::string_view ofStripper) const {
        return isMain() ? std::string(ofMain) : numberedName(ofStripper, stripper(), 3);
    }
    HostTables byStage(std::string_view name) const {
        return {block, std::string(name), stageSet, stages.stages, stripperSet};
    }

    const ColumnBlock& tower;
    const SectionProfiles& profiles;
    const StageProfiles& stages = profiles.stages;
    const Int block = tower.host.handle;
    const ResultObject scalars = ResultObject(block);

    Int stripperSet = noSet, stageSet = noSet, componentSet = noSet;
    Int compositionStripperSet = noSet;  // separate stripper set for the tables by component
};

/// Single values in report units. Each is added with its property, so that the property set always matches the
/// table.
class SingleValues {
  public:
    void add(Int property, Int type, Real converted);
    void addInternal(Int property, Int type, Real internal);

    /// Writes the set of the properties, the table and its values, but not their end. `firstCode` is Opens, or
    /// Plain if a blank item opens the list.
    void write(const SectionRecords& section, std::string_view name, Code firstCode) const;

  private:
    std::vector<Property> properties_;
    std::vector<Real> values_;
};

// single_values.cpp
void writeInformation(const SectionRecords& section);
void writeColumnSpecifications(const SectionRecords& section);
void writeFurnace(const SectionRecords& section);
void writeDuties(const SectionRecords& section);

// stage_tables.cpp
/// Writes the profiles. Returns the table name that the efficiencies use, too.
std::string writeProfiles(const SectionRecords& section);
void writeByComponent(const SectionRecords& section, std::string_view name, Int property, const Profile& values);
void writeCompositions(const SectionRecords& section);
void writeFurnaceCompositions(const SectionRecords& section);

// stage_ranges.cpp
void writePressureDrops(const SectionRecords& section);
void writeEfficiencies(const SectionRecords& section, const std::string& name);

// design_specs.cpp
void writeDesignSpecs(const ColumnBlock& tower);

}  // namespace tower::summary
