// Reports that aren't written yet: nothing of them is printed.
#include "report/hydraulics/reports.h"

namespace tower {

void TRGWRP(const HydraulicAnalysis&, const ReportedStages&, bool) {}
void PCKWRP(const ColumnBlock&) {}
void TSZWRP(const ColumnBlock&) {}
void TRTWRP(const ColumnBlock&) {}
void heatingCurves(const ColumnBlock&) {}

}  // namespace tower
