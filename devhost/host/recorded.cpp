// Host routines whose calls devhost only records. Most have no results for the library; on a real host, CU_ILANAX,
// CU_CHKT1, CU_PHSADJ and SZR_SETDOWNCOMERARRAYS have some.
//
// They have up to 41 arguments, and devhost reads none. So they are defined without arguments, and this file
// doesn't include their declarations. That works because the caller cleans up the arguments on all our platforms.
// The few routines whose arguments a test reads are in recorded_arguments.cpp.
#include "devhost/host/calls.h"

#define RECORDED(NAME)                         \
    extern "C" TOWERMOD_EXPORTED void NAME() { \
        devhost::calls::record(#NAME);         \
    }

RECORDED(HDB_SIMBEAD)
RECORDED(HDB_BNDOPT)
RECORDED(HDB_BLKEXT)
RECORDED(KNFBLK_CHK_BALMAS)
RECORDED(QSU_PEQNEQ)
RECORDED(CU_LPRINT)
RECORDED(CU_IPRINT)
RECORDED(CU_VPRINT)
RECORDED(CU_ASFPRT)
RECORDED(SZR_DBVER)
RECORDED(VCK_ZUPLOT)
RECORDED(CU_PHSADJ)
RECORDED(CU_ILANAX)
RECORDED(CU_CHKT1)
RECORDED(HDB_MBUFL)
RECORDED(HDB_MBUFR)
RECORDED(HDB_MSTAU)
RECORDED(HDB_BLKENT)
RECORDED(KU_USER3RT)
RECORDED(Q3_INITKFP)
RECORDED(UTL_TOWR_SETUP)
RECORDED(UTL_TOWR_STUTRQ)
RECORDED(CU_KRVSLD)
RECORDED(CU_SPPSET)
RECORDED(SZR_SETDOWNCOMERARRAYS)
RECORDED(ASY_ASPROP)
RECORDED(VCK_CHKNZC)
RECORDED(NMX_MA28BK)
RECORDED(NMX_MA30BK)
