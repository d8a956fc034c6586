// The equations that connect the sections. A stream between the main column and a stripper has variables in both,
// and each pair of them is made equal. The receiving section has fixed the stream like a feed from outside, so
// each equation frees one variable.
#include <string>

#include "block/names.h"
#include "eo/build/pattern.h"
#include "eo/build/structure.h"
#include "host/engine/model_names.h"
#include "host/text/records.h"

namespace tower {
namespace {

std::string stripperLabel(const BlockInput& tower, Int stripper) {
    return usedText(stripperId(tower, stripper).value_or(std::to_string(stripper)));
}

void listConnections(const Model& model) {
    const Int unit = model.errorUnit;
    write(unit, "(////'Building stripper connections for ',A)", {model.name});
    for (Int k = 1; k <= model.strippers(); ++k) {
        const Int first = model.firstBlock(k), blocks = model.firstBlock(k + 1) - first;
        write(unit, "(//3X,'Stripper: ',A/3X,'Number of connection blocks = ',I3)",
              {stripperLabel(model.tower, k), blocks});
        for (Int g = 1; g <= blocks; ++g) {
            const Int begin = model.blocks()[first + g - 1].firstPair, end = model.blocks()[first + g].firstPair;
            write(unit,
                  "(/3X,'Block number                     = ',I3/3X,'Number of elements in this block = ',I3/3X,"
                  "'#       Element Source  Target')",
                  {g, end - begin});
            for (Int e = begin; e < end; ++e)
                write(unit, "(3X,4(I5,3X))", {e - begin + 1, e, model.pairs()[e].source, model.pairs()[e].target});
        }
    }
}

/// Frees the target if it is fixed, else the source. It is an error if neither is fixed.
void freeOne(const Model& model, const ModelTexts& texts, ConnectionPair& pair, Int connection) {
    pair.sourceMark = texts.flags[pair.source] != Solved ? 1 : 0;
    pair.targetMark = texts.flags[pair.target] != Solved ? 1 : 0;
    if (pair.sourceMark == 1 || pair.targetMark == 1) {
        texts.flag(model, pair.targetMark == 1 ? pair.target : pair.source, Solved);
        return;
    }
    write(model.errorUnit,
          "(/T6,'+---------------------- ERROR ---------------------+'//T6,'  Setup for model \"',A,'\".'//T6,"
          "'  Incompatible Connection Generated ',I5//T6,'+--------------------------------------------------+')",
          {usedText(model.name), connection});
    ++model.error;
}

}  // namespace

void EQXCXN(const Model& model, const ModelTexts& texts) {
    const std::string prefix = blockPrefix(model);
    if (model.main().diagnosticLevel() >= 10) listConnections(model);
    const Counts before = model.connectionOffset();
    Pattern pattern(model, before.nonzeros);
    Int connection = 0;
    for (Int k = 1; k <= model.strippers(); ++k) {
        const std::string base = prefix + stripperLabel(model.tower, k) + "_CB";
        for (Int b = model.firstBlock(k), g = 1; b < model.firstBlock(k + 1); ++b, ++g) {
            for (Int i = model.blocks()[b].firstPair, e = 1; i < model.blocks()[b + 1].firstPair; ++i, ++e) {
                ConnectionPair& pair = model.pairs()[i];
                const Int row = before.equations + ++connection;
                texts.nameEquation(model, row, base + std::to_string(g) + "_CXN_(" + std::to_string(e) + ")");
                pattern.add(row, {pair.source, pair.target}, Pattern::connection);
                freeOne(model, texts, pair, connection);
            }
        }
    }
}

}  // namespace tower
