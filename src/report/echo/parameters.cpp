// The first part of the reported input: parameters of the whole tower.
#include "block/words/sizing.h"
#include "block/words/strippers.h"
#include "report/echo/echo.h"
#include "report/names.h"

namespace tower {

// Prints the parameters of the whole tower and ends with SPCWRP(), so this one call produces the
// complete echo of the input.
void printInput(const ColumnBlock& tower) {
    // The option's integer selects the text, so the order of the entries must follow the option's
    // values.
    constexpr std::string_view dampings[] = {"NONE", "MILD", "MEDIUM", "SEVERE"}, answers[] = {"NO", "YES"};

    // Nineteen is the exact length of the block up to SPCWRP(): 5 lines for the banner, 2 for free
    // water, 3 for the title and 9 for the parameters.
    needLines(19);
    print("(/,/,26X,32('*'),/,26X,'*********  INPUT DATA  *********',/,26X,32('*'))");
    if (tower.freeWater())
        print("(/,3X,'FREE WATER CALCULATIONS PERFORMED')");
    else
        print("(/,3X,'NO FREE WATER CALCULATIONS PERFORMED')");
    print("(/,'   ****   INPUT PARAMETERS   ****',/)");
    print("(3X,' NUMBER OF STRIPPERS                     ',14X,I4)", {tower.integer(Strippers)});
    print("(3X,' NUMBER OF PUMPAROUNDS                   ',14X,I4)", {tower.integer(Pumparounds)});
    // A word holds four characters, so SEVERE needs two words, while YES and NO below fit in one.
    print("(3X,' DEGREE OF DAMPING',37X,2A4)", {inWords(keywordOf(dampings, tower.integer(DampingOption)), 2)});
    print("(3X,' HYDRAULIC PARAMETER CALCULATIONS        ',14X,A4)",
          {inWords(keywordOf(answers, tower.integer(SizingOption)), 1)});
    print("(3X,' MAXIMUM NO. OF OUTSIDE LOOP ITERATIONS  ',14X,I4)", {tower.integer(MaxOutsideLoops)});
    print("(3X,' MAXIMUM NO. OF INSIDE LOOP ITERATIONS   ',14X,I4)", {tower.integer(InsideIterations)});
    print("(3X,' MAXIMUM NO. OF FLASH ITERATIONS         ',14X,I4)", {tower.integer(FlashIterations)});
    printValue("(3X,' FLASH TOLERANCE                        ',9X,5A4)", PhysicalType::None,
               tower.real(FlashTolerance));
    printValue("(3X,' COLUMN CONVERGENCE TOLERANCE           ',9X,5A4)", PhysicalType::None,
               tower.real(OutsideTolerance));
    SPCWRP(tower);  // specifications
}

}  // namespace tower
