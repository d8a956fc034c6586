// The records of a column section in the equation-oriented model. INT contains them word for word as they are
// declared here, so the order of the members is fixed. eo/section.h finds them.
//
// Items are numbered from 1. The index arrays (eo/index/index.h) use the same numbers.
#pragma once

#include "block/words/efficiencies.h"
#include "block/words/sizing.h"
#include "host/list.h"

namespace tower {

/// Flash codes of feeds, and the phases of exchanger outlets.
namespace FlashCode {
enum : Int { Liquid = -1, TwoPhase = 0, Vapour = 1, IntoFurnace = 99, NotSet = -100 };
}

/// EQXFDREC: a stream that enters the section from outside, or returns from a pumparound, stripper or furnace.
struct FeedRecord {
    enum Type : Int {
        External = 1,
        PumparoundReturn = 2,
        StripperVapour = 3,
        FurnaceOutlet = 4,
        StripperLiquid = 5
    };
    Int stage;
    Type type;
    Int flash;  // see FlashCode
    Int start;  // its first variable
    Int spare5[4];
    Int source;  // the pumparound or stripper that it returns from
    Int spare10;
    Int waterPhase;  // for the host's flash block; always 0
    Int steamOnly;   // always 0
    Int inlet;       // position in the block's inlet list; 0 for a stream inside the tower
    Int spare14;
    Int drawStage;    // main-column stage that its pumparound or stripper draws from; else 0
    Int convention;   // see FeedEntry; IntoFurnace only if the furnace has a separate stage
    Int vapourStage;  // stage that the vapour enters; missing: none, 0: it leaves with the top product
    Int liquidStage;  // stage that the liquid enters; missing or 0: none, stages + 1: it leaves with the bottoms
    Int enteredConvention;
    Int spare20;

    bool flashed() const { return flash == FlashCode::TwoPhase; }
    /// Whether the feed is flashed at its stage's pressure, which changes its temperature and molar volume. The
    /// furnace outlet is flashed at its own conditions, a stripper's vapour not at all.
    bool flashesOntoStage() const { return flashed() && type != StripperVapour && type != FurnaceOutlet; }
};

/// EQXVDREC and EQXLDREC. A negative stage marks a combined draw: the product draw of that stage (its partner)
/// together with the feed parts that bypass the column, or with the condenser's free water.
struct DrawRecord {
    enum Type : Int { Product = 1, ToPumparound = 2, ToStripper = 3, ThroughExchanger = 4 };
    Int stage;
    Type type;
    Int start;
    Int target;       // the pumparound or stripper that it feeds
    Int outletPhase;  // see FlashCode
    Int direction;    // 1: the exchanger's duty counts as heat removed, -1: as heat added
    Int outletWater;
    Int outletStart;
    Int mixCode;  // not 0: partner of a combined draw, and only the combined draw leaves the block
    Int spare10;

    bool combined() const { return stage < 0; }
    bool hasExchanger() const { return type == ToPumparound || type == ThroughExchanger; }
    bool outletFlashed() const { return hasExchanger() && outletPhase == FlashCode::TwoPhase; }
};

/// EQXWDREC.
struct WaterDrawRecord {
    Int stage;
    Int type;  // 1
    Int start;
    Int mixCode;  // -1: the condenser's water, which leaves with the distillate
    Int spare5[2];
};

/// EQXPAREC.
struct PumparoundRecord {
    /// The given quantities. ChangeOnly and DutyOnly are used if a runback determines the flow.
    enum Specification : Int {
        Other = 0,
        TemperatureAndFlow = 1,
        DutyAndTemperature = 2,
        ChangeOnly = 3,
        ChangeAndFlow = 4,
        DutyAndChange = 5,
        DutyAndFlow = 6,
        DutyOnly = 8,
    };
    enum FlowBasis : Int { WholeStageLiquid = -1, NoFlow = 0, MoleFlow = 1, MassFlow = 3, VolumeFlow = 5 };
    Int drawStage;
    Int draw;  // its liquid draw
    Int drawPhase;
    Int returnStage;
    Int returnFeed;
    Int returnPhase;  // see FlashCode
    Int direction;    // as DrawRecord::direction: -1 when it has a heat inlet
    Specification specification;
    Int spare9;
    Int next;        // 0
    Int number;      // in the block's input
    Int waterPhase;  // always 0
    Int spare13;
    FlowBasis flowBasis;
    Int spare15;
};

/// EQXSSREC: a side stripper, as a record of the main column.
struct StripperRecord {
    enum Mode : Int { Unstripped = -1, Steam = 0, Reboiler = 1, SteamAndReboiler = 2 };
    enum Bottoms : Int { NothingGiven = 0, FlowAndDuty = 1, FlowOnly = 2, DutyOnly = 3 };
    Int drawStage;
    Int firstDraw;  // its liquid draws are firstDraw to firstDraw + draws - 1
    Int draws;
    Int returnStage;
    Int returnFeed;
    Int spare6;
    Int stages;
    Int liquidReturnStage;  // 0: none
    Int liquidReturnFeed;
    Int number;
    Int efficiencyCode;
    Int spare12[2];
    Mode mode;
    Bottoms bottoms;
    Int spare16;
    Int steamInlet;  // 0: none
    Int spare18[3];

    bool hasSteam() const { return mode == Steam || mode == SteamAndReboiler; }
    bool hasReboiler() const { return mode == Reboiler || mode == SteamAndReboiler; }
};

struct FurnaceRecord {
    Int type;  // see Furnace in block/words/column.h; None unless the furnace is specified
    Int stage;
    Int feed;  // the feed that represents its outlet; 0 for a furnace that only heats its stage
    Int spare4[2];
};

/// Kinds of efficiency. The last two occur only in the stage table and refer to the component table.
namespace EfficiencyCode {
enum : Int { None = 0, Vaporization = 1, Murphree = 2, ComponentVaporization = 3, ComponentMurphree = 4 };
}

/// EQXEFREC: the efficiency of one stage. Each entry of the input is one variable. Between two stages with
/// entries, the efficiency is linear from variable `entry` on stage `from` to variable `entry + 1` on stage `from
/// + span`.
struct EfficiencyRecord {
    Int kind;  // see EfficiencyCode; in the thermal table, see ThermalCode
    Int span;  // 0: the efficiency is the variable `entry`
    Int from;
    Int entry;
    Int givenHere;  // the entry that the input gives for this stage; 0: none

    bool interpolated() const { return span != 0; }
    /// Returns the weight of variable `entry + 1` on a stage.
    Real share(Int stage) const {
        return span == 0 ? 0.0 : static_cast<Real>(stage - from) / static_cast<Real>(span);
    }
};

/// EQXRTREC: a section of trays whose rating determines the column's pressure drops.
struct RatedSectionRecord {
    static constexpr Int pressureOfStageBelow = 2;
    Int position;        // in the tray-rating lists of the main column, or in those of all strippers
    Int number;          // its id in the input
    Int first, last;     // within the section's stages; no trays when last < first
    Int pressureOption;  // selects the pressure of the vapour that enters a tray with feed vapour
    Int updatesPressure;
    Int method;  // see Flooding
    Int spare8[13];

    Int trays() const { return last < first ? 0 : last - first + 1; }
    /// Whether volume flows, molar masses, vapour viscosity, flow parameter and reduced vapour volume are
    /// variables.
    bool detailed() const { return method == Flooding::User; }
};

/// The numbers of variables, equations and Jacobian nonzeros in a part of the model, or before it.
struct Counts {
    Int variables = 0, equations = 0, nonzeros = 0;

    Counts& operator+=(const Counts& more) {
        variables += more.variables;
        equations += more.equations;
        nonzeros += more.nonzeros;
        return *this;
    }
    bool operator==(const Counts&) const = default;
};

/// EQXSIZ. Of the counts, a stripper's record has only `own`.
struct SizeRecord {
    Int section;  // 1 the main column
    Int isStripper;
    Counts own;
    Counts model;
    Counts firstOfStrippers;  // their first numbers, not offsets
    Counts strippers;
    Int connections;  // equations, with two nonzeros each
    Counts specifications;
    /// A hash value of the input that a build reads in addition to the configuration (eo/build/build.h). 0: the
    /// host's variables belong to another configuration.
    Int buildInput;
    Int spare20[41];
};

/// EQXCXBLK: the pairs of one stream between two sections, up to the first pair of the next block.
struct ConnectionBlock {
    Int firstPair;
    Int sourceSection, targetSection;  // 1 the main column
    Int spare4[2];
};

/// EQXCXPR: two variables, by their numbers in the model, that an equation makes equal.
struct ConnectionPair {
    Int source;
    Int sourceMark;  // set by the build: 1 if the variable was fixed
    Int target;
    Int targetMark;
};

template <class Record>
constexpr Int wordsOf = sizeof(Record) / sizeof(Int);
static_assert(wordsOf<FeedRecord> == 20 && wordsOf<DrawRecord> == 10 && wordsOf<WaterDrawRecord> == 6 &&
              wordsOf<PumparoundRecord> == 15 && wordsOf<StripperRecord> == 20 && wordsOf<FurnaceRecord> == 5 &&
              wordsOf<EfficiencyRecord> == 5 && wordsOf<RatedSectionRecord> == 20 && wordsOf<SizeRecord> == 60 &&
              wordsOf<ConnectionBlock> == 5 && wordsOf<ConnectionPair> == 4);

/// Returns words of INT as records, from record `before + 1` on.
template <class Record>
List<Record> recordsAt(List<Int> words, Int before, Int count) {
    return {reinterpret_cast<Record*>(words.from(before * wordsOf<Record> + 1).data()), count};
}

/// The numbers of the records in which one word has a certain value, ascending.
template <class Record, class Word = Int>
class Matching {
  public:
    Matching(List<Record> records, Int count, Word Record::*word, Word value)
        : records_(records), count_(count), word_(word), value_(value) {}

    struct Iterator {
        const Matching* of;
        Int number;
        Int operator*() const { return number; }
        void operator++() { number = of->after(number); }
        bool operator!=(const Iterator& other) const { return number != other.number; }
    };
    Iterator begin() const { return {this, after(0)}; }
    Iterator end() const { return {this, 0}; }

    bool any() const { return first() != 0; }
    /// 0 when there is none.
    Int first() const { return after(0); }
    Int last() const {
        Int found = 0;
        for (const Int number : *this) found = number;
        return found;
    }
    Int count() const {
        Int found = 0;
        for (Int n = first(); n != 0; n = after(n)) ++found;
        return found;
    }

  private:
    Int after(Int number) const {
        while (++number <= count_)
            if (records_[number].*word_ == value_) return number;
        return 0;
    }

    List<Record> records_;
    Int count_;
    Word Record::*word_;
    Word value_;
};

/// A table of a section with its count: records, or stage numbers.
template <class Item>
class Items {
  public:
    Items(List<Item> slots, Int& count) : slots_(slots), count_(&count) {}

    Int count() const { return *count_; }
    Item& operator[](Int number) const { return slots_[number]; }
    Item* begin() const { return slots_.data(); }
    Item* end() const { return slots_.data() + stored(); }
    List<Item> list() const { return slots_; }

    template <class Word, class Record = Item>
    Matching<Record, Word> where(Word Record::*word, Word value) const {
        return {slots_, stored(), word, value};
    }

    // For the configuration. The count also increases when the table is full, so that overflows() can report it.
    Int slots() const { return slots_.length(); }
    Int stored() const { return *count_ < slots() ? *count_ : slots(); }
    bool overflows() const { return *count_ > slots(); }
    /// Returns the number of the new item.
    Int append(const Item& item) const {
        if (++*count_ <= slots()) slots_[*count_] = item;
        return *count_;
    }
    void reset(const Item& blank = {}) const {
        slots_.fill(slots(), blank);
        *count_ = 0;
    }

  private:
    List<Item> slots_;
    Int* count_;
};

}  // namespace tower
