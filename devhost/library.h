// The tower library, loaded while the program runs, as a host loads it. Its routines are called through their
// addresses.
#pragma once

#include <string>

#include "host/types.h"
#include "towermod/towermod.h"

namespace devhost {

class HOST_SYMBOL Library {
    void* handle_;

    void* find(const char* name);
    template <class Address>
    Address load(const char* name) {
        return reinterpret_cast<Address>(find(name));
    }

  public:
    /// Loads the given file. Without a name it looks in the folder of devhost first, then where the system looks.
    /// Throws std::runtime_error if the library can't be loaded or lacks a routine.
    explicit Library(const std::string& file = {});
    Library(const Library&) = delete;
    Library& operator=(const Library&) = delete;
    ~Library();

#define TOWERMOD_SYMBOL(NAME) decltype(&::NAME) NAME = load<decltype(&::NAME)>(#NAME)
    TOWERMOD_SYMBOL(TOWR_ZUDL14);
    TOWERMOD_SYMBOL(TOWR_UDL14I);
    TOWERMOD_SYMBOL(TOWR_UD14II);
    TOWERMOD_SYMBOL(TOWR_UDL14H);
    TOWERMOD_SYMBOL(TOWR_EUDL14);
    TOWERMOD_SYMBOL(TOWR_CRDLOC);
    TOWERMOD_SYMBOL(TOWR_TOWRSP);
    TOWERMOD_SYMBOL(TOWRUTL_CHK_INP);
    TOWERMOD_SYMBOL(TOWRUTL_SIN_VLOC);
    TOWERMOD_SYMBOL(TOWRUTL_SOUT_VLOC);
    TOWERMOD_SYMBOL(TOWRUTL_UTL_OFFSETS);
    TOWERMOD_SYMBOL(TOWRUTL_UTL_DUTITO);
    TOWERMOD_SYMBOL(TOWR_TOWERMOD_SETEON);
    TOWERMOD_SYMBOL(TOWR_GET_HEAT_STRIP);
    TOWERMOD_SYMBOL(TOWR_GET_ST_PUMP);
    TOWERMOD_SYMBOL(TOWR_CRUDE1);
    TOWERMOD_SYMBOL(TOWR_CVXGLB);
    TOWERMOD_SYMBOL(TOWR_SUMSAV);
#undef TOWERMOD_SYMBOL
};

}  // namespace devhost
