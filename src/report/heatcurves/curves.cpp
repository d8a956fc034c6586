/*
 * Calculates the heat curves requested for the condenser, reboilers and pumparounds of a solved
 * tower. UDL14H() checks that curves were asked for and that the stored results fit the tower,
 * then passes each curve to one CurveMaker. That finds the exchanger, builds its stream in a
 * scratch vector, flashes it to the outlet and then to the inlet state, and hands it to the host's
 * curve routine. The scratch stream is shared, so curves of the same exchanger in succession reuse
 * it and a change of exchanger rebuilds it. Results of a flash stay in the host's work area only
 * until the next flash, so they must be copied at once.
 */
#include "report/heatcurves/curves.h"

#include <algorithm>
#include <optional>

#include "block/connections.h"
#include "block/names.h"
#include "block/phase_properties.h"
#include "block/status.h"
#include "host/ku.h"
#include "host/messages.h"
#include "host/report/heat_curves.h"
#include "host/streams/flash_message.h"
#include "report/heatcurves/exchanger_stream.h"

namespace tower {
namespace {

// Callers of issue() must pass the fields in the order of the braces in the text, quote characters
// included: NoPumparound takes a quote, the curve number and a quote.
enum : Int { NoStripperNumber = 1, OneStage = 2, NoPumparound = 3 };
constexpr Int ofStripper = 1;  // the variant of OneStage that names the stripper
// The fields {A1} are for the host's quote character.
constexpr Message texts[] = {
    {NoStripperNumber, Warning,
     "STRIPPER NUMBER NOT SUPPLIED FOR {A1}STR-REB-HCURVE{A1}\n"
     "CURVE NUMBER {A1}{I9}{A1}.  STRIPPER 1 ASSUMED."},
    {OneStage, Warning,
     "REBOILER NOT ALLOWED FOR COLUMN WITH ONE STAGE.\n"
     "REB-HCURVE {A1}{I9}{A1} FOR MAIN COLUMN {A1}{A1}\n"
     "WILL NOT BE GENERATED."},
    {OneStage, Warning,
     "REBOILER NOT ALLOWED FOR COLUMN WITH ONE STAGE.\n"
     "REB-HCURVE {A1}{I9}{A1} FOR STRIPPER {A1}{A}{A1}\n"
     "WILL NOT BE GENERATED.",
     ofStripper},
    {NoPumparound, Bypassed,
     "STREAM NUMBER NOT SPECIFIED FOR PA-HCURVE CURVE \n"
     "NUMBER {A1}{I9}{A1}.  THIS CURVE WILL NOT BE GENERATED"},
};
constinit const Messages messages("UDL14H", Messages::Level::Block, texts);

/// The statuses after which the profiles are good enough for curves.
constexpr Int solvedEnough[] = {BlockStatus::Converged,
                                BlockStatus::VaryAtBound,
                                BlockStatus::VaryOutsideBounds,
                                BlockStatus::KeysApproximated,
                                BlockStatus::TargetingSkipped,
                                -9995,
                                -9996,
                                -9997,
                                BlockStatus::Interrupted};

// The meaning of first and second depends on kind: temperature and pressure, pressure and vapour
// fraction, or pressure and duty.
struct Flash {
    Int kind;
    Real first, second;
    Int phases;
};
// Identifies, for flashMessage(), which of the two flashes failed.
struct FlashSite {
    Int number;
    std::string_view failure;
};
constexpr FlashSite atOutlet{4, "HCURVE OUTLET STREAM FLASH FAILED.  HCURVE WILL NOT BE GENERATED."};
constexpr FlashSite atInlet{5, "HCURVE INLET STREAM FLASH FAILED.  HCURVE WILL NOT BE GENERATED."};

// Writes to the history when the simulation message level is 4 or higher.
void trace(Layout layout, std::initializer_list<Field> fields) {
    constexpr Int fromLevel = 4;
    if (simulationLevel() >= fromLevel) write(HDB_GLOBAL[Global::HistoryUnit], layout, fields);
}

/// Returns the place of a curve's exchanger. If the tower doesn't have this exchanger, issues a message and
/// returns nothing.
std::optional<ExchangerPlace> findExchanger(const HeatCurve& curve) {
    const BlockInput& tower = curve.tower;
    const Exchanger kind = curve.sentence.exchanger;
    // The word holds several characters, of which the first is the quote character.
    const std::string q = unpackText(&HDB_ERRTWO[ErrorWord::QuoteCharacter], 1).substr(0, 1);
    // The condenser is stage 1 of the main column, whatever the number of stages, so this case
    // can't fail. The missing pumparound number keeps its place distinct from a pumparound that
    // draws from stage 1.
    if (kind == Exchanger::Condenser) return ExchangerPlace{kind, 1, 1, missingInt()};
    if (kind == Exchanger::Pumparound) {
        const Int p = curve.owner();
        // The owner is used as an index into lists that start at 1, so it is checked against both
        // ends first.
        if (p >= 1 && p <= tower.count(PumparoundEntries))
            return ExchangerPlace{kind, 1, tower.ints(PumparoundDrawStage)[p], p};
        messages.issue(NoPumparound, {q, curve.number(), q});
        return std::nullopt;
    }
    // These values stand for the reboiler of the main column; a stripper reboiler replaces them
    // below.
    Int section = 1, stripper = 0;
    if (kind == Exchanger::StripperReboiler) {
        // This is a warning only: the curve is still made, for stripper 1.
        if (!given(curve.owner())) messages.issue(NoStripperNumber, {q, q, q, curve.number(), q});
        stripper = given(curve.owner()) ? curve.owner() : 1;
        // Section 0 marks a stripper that the tower doesn't have. With three strippers, stripper 2
        // gives section 3 and stripper 4 gives 0.
        section = stripper >= 1 && stripper <= tower.count(Strippers) ? stripper + 1 : 0;
    }
    // Section 0 must not be looked up. Its zero stages lead to the same refusal as a section with
    // one stage.
    const Int stages = section > 0 ? tower.sections().stages(section) : 0;
    // A reboiler is the last stage of its section, so the number of stages is also its stage.
    if (stages > 1) return ExchangerPlace{kind, section, stages, missingInt()};
    if (kind == Exchanger::StripperReboiler) {
        // A stripper without an ID, or one that doesn't exist, is named by its number.
        const std::string name = trimmed(stripperId(tower, stripper).value_or(std::to_string(stripper)));
        messages.issue(OneStage, {q, curve.number(), q, q, name, q}, ofStripper);
    } else {
        messages.issue(OneStage, {q, curve.number(), q, q, q});
    }
    return std::nullopt;
}

// Makes the curves of one call. It keeps a reference to the CurveCall, which must therefore
// outlive it, and keeps the last exchanger prepared.
class CurveMaker {
  public:
    // The scratch stream has the class of the first inlet stream. The substream vectors depend on
    // that class alone, so they are set once here and serve every later flash and curve.
    explicit CurveMaker(const CurveCall& ofBlock)
        : call(ofBlock), tower(call.tower), scratch(StreamPlace(call.inletList[0]).streamClass) {
        XST_STRVEC(scratch.streamClass, substreams, vectors1, vectors2);
    }

    // Several curves for one exchanger differ only in their own options, so the stream is built
    // and flashed once and then reused.
    void make(const HeatCurve& curve) {
        const auto place = findExchanger(curve);
        if (!place) return;
        if (!ready || ready->place != *place) {
            ready.reset();  // the scratch stream is about to change
            ready = prepare(*place);
        }
        // A failed preparation leaves nothing stored, so the next curve of the same exchanger
        // tries again.
        if (!ready) return;
        trace("(/6X,'BEGIN ',3A4,1X,I5)", {Field::packed(curve.sentence.keyword, 3), curve.number()});
        calculateCurve(curve, *ready);
    }

  private:
    /// An exchanger whose stream is in the scratch stream, in its inlet state.
    struct Prepared {
        ExchangerPlace place;
        Int phases;
        Real outletTemperature = 0, outletPressure = 0, outletVapourFraction = 0, duty = 0;
    };

    std::optional<Prepared> prepare(const ExchangerPlace& place) {
        // If the stages themselves carry no free water, it can only appear in the condenser.
        const bool mayHoldWater = place.kind == Exchanger::Condenser || call.waterOnStages;
        // The status word acts as a switch: 0 leaves an ordinary two-phase flash, 1 adds
        // WithFreeWater to it.
        Prepared exchanger{
            place, FlashPhases::Two +
                       (mayHoldWater ? FlashPhases::WithFreeWater * call.status(StatusWord::FreeWater) : 0)};
        // Water found in the condenser alone is asked for separately, because the results of the
        // stages don't include it.
        const bool withDecant = exchanger.phases >= FlashPhases::WithFreeWater && !call.waterOnStages;
        const bool pumparound = place.kind == Exchanger::Pumparound;
        // Such a pumparound stays liquid on its way to the outlet, so a one-phase flash suffices,
        // and that flash must be told that the phase is liquid.
        if (pumparound && cooledToGivenTemperature(place.pumparound)) {
            exchanger.phases = FlashPhases::One;
            onePhase = liquid;
        }
        // The stream must be complete before the flashes, which work on its vector in place.
        if (!buildExchangerStream(call, place, withDecant, scratch)) return std::nullopt;
        const bool flashed = pumparound ? flashPumparound(exchanger) : flashStage(exchanger);
        return flashed ? std::optional(exchanger) : std::nullopt;
    }

    /// Whether a pumparound is cooled to a given temperature or by a given difference. A heated pumparound may
    /// boil.
    bool cooledToGivenTemperature(Int pumparound) const {
        // A positive duty means heating. A missing duty counts as 0 and so as not heated.
        if (orZero(tower.reals(ConnectionDutyResult)[pumparound]) > 0) return false;
        const Int known = tower.ints(ConnectionSpec)[pumparound];
        return known == ConnectionGiven::FlowAndTemperature || known == ConnectionGiven::FlowAndChange;
    }

    /// Flashes a pumparound, which enters as the boiling liquid of its draw stage.
    bool flashPumparound(Prepared& exchanger) const {
        const Int p = exchanger.place.pumparound;
        const Real pressure = tower.reals(StagePressure)[globalStage(exchanger.place)];
        exchanger.duty = tower.reals(ConnectionDutyResult)[p];
        const Real temperature = tower.reals(ConnectionReturnTemperature)[p];
        // The outlet comes first so that the inlet flash leaves the stream in its inlet state, as
        // Prepared requires. If the outlet fails, the inlet is not tried. The inlet is a boiling
        // liquid with vapour fraction 0, which needs at least a two-phase flash, hence the maximum
        // even where the outlet has one phase.
        return flashOutlet(exchanger,
                           {FlashKind::TemperatureAndPressure, temperature, pressure, exchanger.phases}) &&
               flash(exchanger,
                     {FlashKind::PressureAndVapourFraction, pressure, 0,
                      std::max<Int>(exchanger.phases, FlashPhases::Two)},
                     atInlet);
    }

    /// Flashes the stream of a condenser or reboiler. The inlet state follows from reversing the duty, at the
    /// pressure of the stage that feeds it.
    bool flashStage(Prepared& exchanger) const {
        const ExchangerPlace& place = exchanger.place;
        const bool condenser = place.kind == Exchanger::Condenser;
        const auto pressures = tower.reals(StagePressure);
        const Int stage = globalStage(place);
        // Read before the first flash, while the vector still holds what buildExchangerStream()
        // put there.
        const Real vapourFraction = streamWord(scratch.vector, StreamWord::VapourFraction);
        // The outlet is the equilibrium state at the exchanger's own stage, so its pressure and
        // vapour fraction define it.
        if (!flashOutlet(exchanger, {FlashKind::PressureAndVapourFraction, pressures[stage], vapourFraction,
                                     exchanger.phases}))
            return false;

        // The duty of the exchanger itself is preferred; the solver's duty for that end of the
        // section is the fallback.
        Real duty = tower.reals(condenser ? CondenserDuty : ReboilerDuty)[place.section];
        if (!given(duty)) duty = tower.reals(condenser ? TopDuty : BottomDuty)[place.section];
        exchanger.duty = duty;
        // The flashes end at the saturated condensate; the curve continues to the subcooled condensate.
        if (condenser && tower.given(SubcoolingDuty, 1)) {
            // Replaces the temperature that flashOutlet() stored, so it must come after it. Only
            // the curve's duty includes the subcooling: with -10 for condensing and -1 for
            // subcooling the curve gets -11, but the inlet flash below adds back 10, because it
            // starts from the saturated condensate.
            exchanger.outletTemperature = tower.reals(SubcooledTemperature)[1];
            exchanger.duty += tower.reals(SubcoolingDuty)[1];
        }
        // Vapour reaches the condenser from the stage below, and liquid reaches a reboiler from
        // the stage above: of ten stages, stage 2 feeds the condenser and stage 9 the reboiler. A
        // single stage has no neighbour and uses its own pressure.
        const Int feeding = tower.sections().stages(place.section) == 1 ? stage
                            : condenser                                 ? stage + 1
                                                                        : stage - 1;
        return flash(exchanger, {FlashKind::PressureAndDuty, pressures[feeding], -duty, exchanger.phases},
                     atInlet);
    }

    // Flashes to the outlet and saves the results in exchanger at once, since the inlet flash that
    // follows writes to the same work area.
    bool flashOutlet(Prepared& exchanger, const Flash& to) const {
        if (!flash(exchanger, to, atOutlet)) return false;
        exchanger.outletTemperature = HDB_STWKWK[StreamWorkReal::FlashTemperature];
        exchanger.outletPressure = HDB_STWKWK[StreamWorkReal::FlashPressure];
        exchanger.outletVapourFraction = HDB_STWKWK[StreamWorkReal::FlashVapourFraction];
        return true;
    }

    bool flash(const Prepared& exchanger, const Flash& to, const FlashSite& site) const {
        // Ten times tighter than the tower's own tolerance, or than the host's default if none was
        // entered: 1E-4 becomes 1E-5.
        const Real tolerance =
            0.1 * (tower.given(FlashTolerance) ? tower.real(FlashTolerance) : XPU_FLASHD[FlashDefault::Tolerance]);
        const PropertyCalls bracket;
        Int status = 0;
        VLQ_FLASH(&poolReal(scratch.vector), substreams, vectors1, vectors2, options(exchanger.place), to.kind,
                  to.phases, onePhase, tower.integer(FlashIterations), tolerance, to.first, to.second,
                  missingReal(), simulationLevel(), KU_NTCOL6[Ntcol6::PropertyLevel], 0, 1,
                  streamWorkReals(StreamWork::RetainedReals).data(),
                  streamWorkInts(StreamWork::RetainedIntegers).data(), status);
        // Set after each flash, successful or not, because calculateCurve() passes this word on to
        // the host.
        calculationError() = flashError(status);
        if (!flashFailed(status)) return true;
        flashMessage("UDL14H", 1, site.number, {site.failure});
        return false;
    }

    // Hands the prepared stream, its outlet state and the curve's options to the host. The
    // arguments are matched by position, so their order must not change.
    void calculateCurve(const HeatCurve& curve, const Prepared& exchanger) const {
        // The numbers are positions within the curve's entry, where 3 and 8 are reals and the
        // others used here are integers. The host's argument order differs from the order of the
        // entry.
        const auto item = [&](Int which) -> const Int& { return curve.integer(which); };
        const ExchangerPlace& place = exchanger.place;
        HTC_HCVINT(curve.number(), call.id, item(1), item(2), curve.real(3), item(4),
                   curve.count(HeatCurve::RealValues), curve.reals(), curve.count(HeatCurve::IntValues),
                   curve.ints(), item(7), curve.real(8), item(16), item(9), item(10), item(19), item(14), item(17),
                   item(18), item(11), item(12), item(13), item(15), &poolReal(scratch.vector),
                   scratch.streamClass, substreams, vectors1, vectors2, options(place), exchanger.phases, onePhase,
                   tower.integer(FlashIterations), tower.real(FlashTolerance), simulationLevel(),
                   KU_NTCOL6[Ntcol6::PropertyLevel], exchanger.outletTemperature, exchanger.outletPressure,
                   exchanger.outletVapourFraction, exchanger.duty, static_cast<Int>(place.kind),
                   calculationError(), call.iwork(CurveIntegers), call.rwork(CurveReals), restart,
                   tower.INT().data(), tower.REAL().data(), call.outletList, call.hostWord1, call.hostWord2,
                   place.section, place.pumparound, curve.number(), packed<2>("").data(), 0);
    }

    // Stage results and options are stored for all sections in one sequence, while a place counts
    // stages within its section.
    Int globalStage(const ExchangerPlace& place) const {
        return tower.sections().global(place.section, place.stage);
    }
    // Stages count from 1, so stage 1 starts at offset 0 and stage 3 at twice optionWords.
    const Int* options(const ExchangerPlace& place) const {
        return call.stageOptions + BlockInput::optionWords * (globalStage(place) - 1);
    }

    // Members are initialized in the order of declaration: restart, scratch and the vectors read
    // call, and substreams reads scratch, so these lines must not be reordered.
    const CurveCall& call;
    const BlockInput& tower;
    const Int restart = call.status(StatusWord::Restart);
    const ScratchStream scratch;
    const Int substreams = XST_NPHASE(scratch.streamClass);
    Int* const vectors1 = call.iwork(CurveSubstreams1);
    Int* const vectors2 = call.iwork(CurveSubstreams2);
    static constexpr Int vapour = 1, liquid = 2;
    Int onePhase = vapour;  // the phase of a one-phase flash; never set back to vapour
    std::optional<Prepared> ready;
};

/// At the end of the call, clears the keyword for the host's messages and restores the block's status.
struct Leaving {
    // Must precede found, which copies the status through this reference when the object is
    // created.
    Int& status;
    const Int found = status;

    // Runs on every way out of UDL14H(), including the early returns, so flashes and messages
    // can't leave a changed status behind.
    ~Leaving() {
        HDB_ERRTWO[ErrorWord::Keyword] = 0;
        status = found;
    }
};

}  // namespace

// The start of the integer work area is looked up at each call, and start is an offset from it.
Int* CurveCall::iworkAt(Int start) const {
    return &poolInt(HDB_WORK[WorkStart::Integers] + start);
}

// The names of the arrays count from 1, the table of locations from 0.
Real* CurveCall::rwork(RealWork array) const {
    return &poolReal(HDB_WORK[WorkStart::Reals] + locations[array - 1]);
}

// Returns without a curve unless at least one is requested, the status is among solvedEnough, and
// the stored results belong to the present sections and stages.
void UDL14H(const CurveCall& call) {
    const BlockInput& tower = call.tower;
    // Zero means that no curve of a pumparound or stripper is in progress, so numbers from an
    // earlier call must be cleared.
    HTC_PASTHC[CurrentCurve::OfPumparound] = HTC_PASTHC[CurrentCurve::OfStripper] = 0;
    // Created before the checks, which need the status it saves.
    const Leaving leaving{call.status(StatusWord::Status)};
    const auto asked = [&](const CurveSentence& sentence) { return tower.count(sentence.curves) > 0; };
    if (std::ranges::none_of(curveSentences, asked) || std::ranges::count(solvedEnough, leaving.found) == 0)
        return;
    // The status is also 0 for a block that was never calculated, or whose stages have changed since.
    if (tower.integer(StoredSections) != tower.sectionCount() ||
        tower.integer(StoredStages) != tower.sections().total())
        return;

    const Field id = Field::packed({call.id, 2});
    trace("(/6X,'BEGIN HCURVE CALCULATIONS FOR BLOCK ',2A4)", {id});
    // Created only after the checks, since its constructor already writes to the block's work
    // arrays.
    CurveMaker maker(call);
    // A single maker serves all sentences, so a prepared exchanger can carry over from one curve
    // to the next.
    for (const CurveSentence& sentence : curveSentences) {
        if (!asked(sentence)) continue;
        // Lets the host's messages name the sentence being worked on; Leaving clears it at the
        // end.
        HDB_COPY(packed<4>(sentence.keyword).data(), &HDB_ERRTWO[ErrorWord::Keyword], 4);
        for (Int entry = 1; entry <= tower.count(sentence.curves); ++entry) {
            // The host's routines read the current entry from this common area, so it must be set
            // before make().
            if (sentence.exchanger == Exchanger::Pumparound) HTC_PASTHC[CurrentCurve::OfPumparound] = entry;
            if (sentence.exchanger == Exchanger::StripperReboiler) HTC_PASTHC[CurrentCurve::OfStripper] = entry;
            maker.make({tower, sentence, entry});
        }
    }
    trace("(6X,'END HCURVE CALCULATIONS FOR BLOCK ',2A4)", {id});
}

// Collects the arguments of UDL14H() from the block and its host call. The CurveCall is a
// temporary that lives until UDL14H() returns, which is long enough for the references CurveMaker
// keeps to it.
void heatingCurves(const ColumnBlock& tower) {
    const BlockArguments& host = tower.host;
    // The two host words have no counterpart in BlockArguments here, so they are passed as zeros.
    Int word1 = 0, word2 = 0;
    UDL14H({tower, host.inletList, tower.materialProducts(), host.outletList, tower.ints(StageOptions).data(),
            host.id, host.status, tower.columnComponents, host.locations, tower.integer(StageWaterReported) == 1,
            word1, word2});
}

}  // namespace tower
