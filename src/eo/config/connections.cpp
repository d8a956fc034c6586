// A stream between the main column and a stripper is in the model twice: as a draw of one section and as a feed of
// the other. This file pairs their variables, from the molar flow to the last mole fraction. An equation makes
// each pair equal.
#include <string_view>
#include <vector>

#include "eo/config/configure.h"
#include "host/engine/model_names.h"

namespace tower {
namespace {

/// One end of a stream between two sections.
struct End {
    std::string_view heading;
    // `section` is one more than the section's own number. `number` is the position of the draw or
    // feed within that section.
    Int section, number, stage;
    Int start;      // from its record
    Int molarFlow;  // number in the whole model
};
// The source is a draw and the target a feed. Both list their variables in the same order from the
// molar flow on, which lets connect pair them by counting.
struct Stream {
    End source, target;
};

// Lists a stripper's streams in the order in which their blocks are stored: the draws from the
// main column, the vapour back to it, and a liquid return if there is one. With firstDraw 5 and
// two draws, draws 5 and 6 become the stripper's feeds 1 and 2.
std::vector<Stream> streamsOf(const Model& model, const StripperRecord& record) {
    const ColumnSection column = model.main(), stripper = model.section(record.number);
    const auto end = [&](std::string_view heading, const ColumnSection& section, Int number, Int stage, Int start,
                         Int before = 0) {
        // `before` skips the flows that precede the molar flow. With an offset of 1000, a start of
        // 40 and two such flows, the molar flow is variable 1042. A feed's record starts at its
        // molar flow, so it skips none.
        return End{heading, section.number() + 1,
                   number,  stage,
                   start,   model.offset(section.number()).variables + start + before};
    };
    const auto feed = [&](std::string_view heading, const ColumnSection& section, Int number) {
        return end(heading, section, number, section.feeds()[number].stage, section.feeds()[number].start);
    };
    // A draw starts with its flows by mass and volume.
    const Int otherFlows = column.standardVolumes() ? 3 : 2;

    std::vector<Stream> streams;
    for (Int n = 0; n < record.draws; ++n) {
        const DrawRecord& draw = column.liquidDraws()[record.firstDraw + n];
        streams.push_back(
            {end("Liquid Draw from Main Shell:", column, record.firstDraw + n, draw.stage, draw.start, otherFlows),
             feed("Liquid Feed to Stripper:", stripper, n + 1)});
    }
    const DrawRecord& vapour = stripper.vapourDraws()[1];
    streams.push_back({end("Vapor Draw from Stripper:", stripper, 1, vapour.stage, vapour.start, otherFlows),
                       feed("Vapor Feed to Main Shell:", column, record.returnFeed)});
    // Stage 0 means that no liquid returns. This end uses the start of the exchanger outlet, not
    // of the draw, and skips no flows.
    if (record.liquidReturnStage != 0) {
        const DrawRecord& liquid = stripper.liquidDraws()[2];
        streams.push_back({end("Liquid Return Draw from Stripper:", stripper, 2, liquid.stage, liquid.outletStart),
                           feed("Liquid Return Feed to Main Shell:", column, record.liquidReturnFeed)});
    }
    return streams;
}

// Fills the model's tables of pairs and blocks, one block per stream. `pairs` is the last pair in
// use and `block` the one being filled, whose firstPair must already be set; both carry over from
// one stream to the next.
class Pairing {
  public:
    explicit Pairing(const Model& of) : model(of) {}

    /// Pairs the variables of a stream. Returns false if a table is full.
    bool connect(const Stream& stream) {
        // The fractions and five other variables: 10 components give 15 pairs.
        const Int variables = model.main().components() + 5;
        blocks[block].sourceSection = stream.source.section;
        blocks[block].targetSection = stream.target.section;
        if (listed) list(stream);
        if (pairs + variables > table.length())
            return reportFullTable("  Too many internal connections ", pairs + variables,
                                   "  The maximum number of connections is ", table.length());

        if (listed) writeLine(unit, "     #      Source Target");
        for (Int i = 1; i <= variables; ++i) {
            // With molar flows 1042 and 2200 and 15 variables, the pairs run from 1042 and 2200 to
            // 1056 and 2214.
            ConnectionPair& pair = table[++pairs];
            pair.source = stream.source.molarFlow + i - 1;
            pair.target = stream.target.molarFlow + i - 1;
            if (listed) write(unit, "5X,3(I4,3X)", {i, pair.source, pair.target});
        }
        // A block ends where the next one begins, so one entry beyond the last stream is needed. A
        // table of 8 blocks holds 7 streams.
        if (block >= blocks.length())
            return reportFullTable("  Too many internal connection blocks ", block + 1,
                                   "  The maximum number of connection blocks is ", blocks.length());
        blocks[++block].firstPair = pairs + 1;
        return true;
    }

    const Model& model;
    const bool listed = model.main().diagnosticLevel() >= 10;
    const Int unit = model.errorUnit;
    const List<ConnectionBlock> blocks = model.blocks();
    Int pairs = 0, block = 1;

  private:
    void list(const Stream& stream) const {
        const End &from = stream.source, &to = stream.target;
        write(unit, "3X,A/5X,'Draw number    = ',I5/5X,'Draw tray      = ',I5/5X,'Variable index = ',I5,/",
              {from.heading, from.number, from.stage, from.start});
        write(unit, "3X,A/5X,'Feed number    = ',I5/5X,'Feed tray      = ',I5/5X,'Variable index = ',I5,/",
              {to.heading, to.number, to.stage, to.start});
    }

    /// Reports a full table and returns false.
    bool reportFullTable(std::string_view what, Int needed, std::string_view limitText, Int limit) const {
        write(unit,
              "/,T6,'+---------------------- ERROR ---------------------+'//,T6,'  Setup for model \"',A,'\".'//,"
              "T6,A,I4/T6,A,I4,'.'//,T6,'+--------------------------------------------------+'",
              {usedText(model.name), what, needed, limitText, limit});
        ++model.error;
        return false;
    }

    const List<ConnectionPair> table = model.pairs();
};

}  // namespace

void EQXCXNCF(const Model& model) {
    Pairing pairing(model);
    if (pairing.listed) write(pairing.unit, "//'Stripper connection generation for ',A", {usedText(model.name)});
    // Stripper n has the blocks from firstBlock(n) up to the one before firstBlock(n + 1). If
    // stripper 1 has three streams, firstBlock(2) becomes 4.
    model.firstBlock(0) = model.firstBlock(1) = 1;
    pairing.blocks[1].firstPair = 1;
    for (const StripperRecord& record : model.main().strippers()) {
        if (pairing.listed) write(pairing.unit, "/,3X,'Stripper ',I3,/", {record.number});
        // A full table ends the routine before the sizes are updated; the caller learns of it from
        // Model::error.
        for (const Stream& stream : streamsOf(model, record))
            if (!pairing.connect(stream)) return;
        model.firstBlock(record.number + 1) = pairing.block;
    }
    model.size().connections = pairing.pairs;
    // A connection adds no variable, one equation and its two nonzeros: 45 pairs add 45 equations
    // and 90 nonzeros.
    model.size().model += {0, pairing.pairs, 2 * pairing.pairs};
}

}  // namespace tower
