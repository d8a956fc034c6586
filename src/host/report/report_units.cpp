/*
 * Passes values to the host's conversion and formatting routines, which write numbers, unit labels
 * and texts straight into the returned objects. Labels and texts start out blank, so words that
 * the host leaves alone remain spaces. numberedName instead joins a stem and the host's digits
 * byte by byte.
 */
#include "host/report/report_units.h"

#include "host/pool.h"

namespace tower {

Converted inReportUnits(Int type, Real value, NumberForm form) {
    Converted result;
    OUTW_RCONV1(type, value, result.value, result.label.words.data(), form.width, form.precision,
                result.text.words.data());
    return result;
}

Converted inReportUnits(Int type, const Int* unitsRecord, Real value, NumberForm form) {
    Converted result;
    KPK_UPPCON(type, unitsRecord, value, result.value, result.label.words.data(), form.width, form.precision,
               result.text.words.data());
    return result;
}

UnitsLabel toReportUnits(Int type, Int count, const Real* from, Real* to) {
    UnitsLabel label;
    OUTW_VCONV1(type, count, from, to, label.words.data());
    return label;
}

std::vector<ValueText> profileTexts(std::span<const Real> values) {
    // The host fills the vector as one run of words, so a ValueText must be exactly its words,
    // without padding or another member.
    static_assert(sizeof(ValueText) == valueTextWords * sizeof(Int));
    std::vector<ValueText> texts(values.size());
    const NumberForm form = profileForm;
    OUTW_VFMTCV(values.data(), static_cast<Int>(values.size()), form.width, form.precision, 1, 1,
                reinterpret_cast<Int*>(texts.data()));
    return texts;
}

ValueText columnText(Real value) {
    ValueText text;
    const NumberForm form = columnForm;
    HDB_FMTCNV(value, form.width, form.precision, text.words.data());
    return text;
}

std::string numberedName(std::string_view stem, Int number, Int characters) {
    constexpr std::size_t nameWords = 4;
    const auto blanks = packed<2>("");
    auto digits = blanks;
    auto name = packed<nameWords>(stem);
    const auto stemLength = static_cast<Int>(stem.size());
    HDB_NUM2CH(number, 0, blanks.data(), digits.data());
    // Positions count from 1: after a stem of 5, digits 1 to 3 go to bytes 6 to 8. Stem and number
    // together must fit into name.
    for (Int i = 1; i <= characters; ++i) HDB_MVBYT(digits.data(), i, name.data(), stemLength + i);
    return unpackText(name.data(), nameWords).substr(0, stemLength + characters);
}

}  // namespace tower
