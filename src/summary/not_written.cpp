// Summary records that aren't written yet: the results browser gets none of these tables.
#include "summary/summary.h"

namespace tower {

void SUMCNX(const ColumnBlock&, Int) {}
void SUMPRO(const ColumnBlock&, const SectionProfiles&) {}
void SUMSTG(const ColumnBlock&, const SectionProfiles&) {}
void SUMTRS(const ColumnBlock&, Int) {}
void SUMTRH(const ColumnBlock&, const HydraulicAnalysis&) {}
void SUMFLS(const ColumnBlock&) {}

}  // namespace tower
