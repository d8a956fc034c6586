// The host's tray and packing sizing and rating (SZR_), and blocks of its numerical and multi-column libraries.
#pragma once

#include "host/types.h"

namespace tower {
enum class SizingError { VapourDensity = 1, CorrelationLimit = 2, SizingFailed = 3 };  // negative after that error
enum class SizingPrint { StepLevel = 7, NewtonLevel = 9 };
enum class Ppsclr { PropertyScaler1 = 61, PropertyScaler2 = 62 };
enum class Ntcm16 { SolidsProduct = 1 /* the main column's bottom product when streams carry solids */, Word2 = 2 };
enum class SizingOrder { First = 1, Second = 2 };
enum class SizingUser { First = 1 };
}  // namespace tower

extern "C" {
extern HOST_SYMBOL tower::DataBlock<tower::SizingError, Int, 4> SZR_TPERR;
extern HOST_SYMBOL tower::DataBlock<tower::SizingPrint, Int, 32> SZR_NTCOL4;
extern HOST_SYMBOL tower::DataBlock<tower::SizingOrder, Int, 4> SZR_ISZRO;
extern HOST_SYMBOL tower::DataBlock<tower::SizingUser, Int, 12> SZR_RDUSER;
extern HOST_SYMBOL tower::DataBlock<tower::Ppsclr, Int, 80> NMX_PPSCLR;
extern HOST_SYMBOL tower::DataBlock<tower::Ntcm16, Int, 4> NTCL_NTCM16;

HOST_SYMBOL void SZR_DBVER(const Int& one, Int& result);
HOST_SYMBOL void NMX_MA28BK();
HOST_SYMBOL void NMX_MA30BK();
}
