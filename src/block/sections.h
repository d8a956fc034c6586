// The column's sections and the numbers of their stages.
//
// A tower is the main column (section 1), its side strippers in order (sections 2, 3, ...) and, when the furnace
// is modelled as a stage of its own, a last section of that one stage. Stages are counted twice: within their
// section, from the top, and globally, section after section. Everything that runs over "all stages" follows the
// global numbers, the per-stage property options included.
#pragma once

#include <optional>

#include "host/list.h"

namespace tower {

/// Where a global stage lies. The kinds are the codes that the message texts are chosen by.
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

    /// The section of a stripper number as specifications give it: missing (or 0) stands for the main column. The
    /// answer is 0 for a stripper that the tower doesn't have.
    Int ofStripper(Int stripper) const;

  private:
    List<Int> stages_;
    Int count_;
    Int strippers_;
};

/// Decodes a global stage for the messages about vanishing flows. `last` is the highest stage number there is;
/// what lies outside every section leaves the outputs as they were.
void EQXIDXDC(const Sections& sections, Int last, Int stage, Int& kind, Int& section, Int& position);

}  // namespace tower
