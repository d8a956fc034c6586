// Host routines that devhost only records: it notes that they were called. Most give the tower nothing back;
// CU_ILANAX, CU_CHKT1, CU_PHSADJ and SZR_SETDOWNCOMERARRAYS would on a real host.
//
// Some take more than a hundred arguments, none of which is looked at. So they are defined without any, and this
// file doesn't see their declarations; calling conventions on all our platforms let the caller clean up. The few
// whose arguments a test reads stand in recorded_arguments.cpp.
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
