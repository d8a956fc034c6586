// The column's sections and the numbers of their stages.
//
// A tower is the main column (section 1), its side strippers in order (sections 2, 3, ...) and, if the furnace is
// modelled as a separate stage, a last section with this stage. Stages have two numbers: within their section,
// from the top, and globally, section after section. Lists with an entry for every stage use the global numbers,
// including the property options.
#pragma once

#include <optional>

#include "host/list.h"

namespace tower {

/// The section and position of a global stage. The kinds are the codes that select message texts.
struct StagePlace {
    enum Kind : Int { MainColumn = 1, Stripper = 2, FurnaceStage = 3 };
    Kind kind;
    Int number;  // of the stripper
    Int stage;   // within the section
};

class Sections {
  public:
    /// `stages` is the stages-per-section list; `count` counts the furnace section, `strippers` does not.
    Sections(List<Int> stages, Int count, Int strippers) : stages_(stages), count_(count), strippers_(strippers) {}

    Int count() const { return count_; }
    Int strippers() const { return strippers_; }
    bool hasFurnaceStage() const { return count_ > strippers_ + 1; }
    Int stages(Int section) const { return stages_[section]; }
    List<Int> list() const { return stages_; }

    /// Stages of the sections before this one: global number = offset + stage.
    Int offset(Int section) const;
    Int first(Int section) const { return offset(section) + 1; }
    Int last(Int section) const { return offset(section) + stages(section); }
    Int global(Int section, Int stage) const { return offset(section) + stage; }
    Int total() const { return offset(count_ + 1); }

    std::optional<StagePlace> decode(Int global) const;

    /// Returns the section for a stripper number in a specification: missing (or 0) means the main column. Returns
    /// 0 for a stripper that the tower doesn't have.
    Int ofStripper(Int stripper) const;

  private:
    List<Int> stages_;
    Int count_;
    Int strippers_;
};

/// Decodes a global stage for the messages about vanishing flows. `last` is the highest stage number. `section`
/// gets the number of a stripper, and `position` the stage within a stripper or the furnace. For a stage of the
/// main column, only `kind` is set. A stage outside every section leaves the outputs unchanged.
void EQXIDXDC(const Sections& sections, Int last, Int stage, Int& kind, Int& section, Int& position);

}  // namespace tower
