// The transfer's listings, on the engine's error unit.
#pragma once

#include "eo/transfer/sequential_data.h"

namespace tower::transfer {

inline bool listsTransfer(const ColumnSection& section) {
    return section.diagnosticLevel() >= 5;
}

// Listings of the start values.
void listSequentialData(const Model& model, const ColumnSection& section, const SequentialData& data);
void listFeedFlash(const Model& model, const FeedRecord& feed);
void listFlashGuess(const Model& model, Real temperature);
void listFlashResult(const Model& model, Real temperature);
void listEndOfStart(const Model& model);

// Listings of the copy-back.
struct SectionSolution;
void listBeginOfCopyBack(const Model& model);
void listBeginOfSection(const Model& model, const ColumnSection& section);
void listCopiedSection(const SectionSolution& solution, const Variables& x);
void listEndOfCopyBack(const Model& model);

}  // namespace tower::transfer
