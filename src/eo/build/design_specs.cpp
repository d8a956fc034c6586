// Design specifications in the model. Each has a variable for its quantity, fixed at the target, and an equation
// that calculates it. Freeing the manipulated variable keeps the model square.
#include <algorithm>
#include <string>
#include <vector>

#include "block/varies.h"
#include "block/words/specifications.h"
#include "eo/build/name_pieces.h"
#include "eo/build/spec_pattern.h"
#include "eo/build/structure.h"
#include "eo/config/properties.h"
#include "host/engine/model_names.h"
#include "host/messages.h"
#include "host/text/packed.h"

namespace tower {
namespace {

// The code below issues these by number. The values passed along fill the placeholders in order:
// first the specification's number, then a keyword of 12 characters.
constexpr Message table[] = {
    {1, Warning,
     "UNSUPPORTED DESIGN-SPEC NUMBER {I3}\nSPEC TYPE ({A12}) IS NOT SUPPORTED\nTHIS SPEC WILL NOT BE CREATED."},
    {2, Warning,
     "UNSUPPORTED DESIGN-SPEC NUMBER {I3}\nVARY TYPE ({A12}) IS NOT SUPPORTED\nTHIS SPEC WILL NOT BE CREATED."},
    {3, Warning, "UNSUPPORTED DESIGN-SPEC NUMBER {I3}\nVARY TYPE ({A12}) COULD NOT BE \nFOUND."},
    {4, Warning,
     "DESIGN-SPEC NUMBER {I3} SPEC TYPE ({A12})\nHAS AN UNTYPED PHYSICAL TYPE DUE TO INCONSISTENT \n"
     "PHYSICAL TYPES OF THE PROPERTY AND BASE-PROPERTY.\nITS VALUE WILL BE DISPLAYED IN USER UNITS BUT\n"
     "INTERPRETED IN SI AND SO MAY BE INCORRECT."},
    {5, Warning,
     "PROBLEM WITH DESIGN-SPEC NUMBER {I3}\nVARY VARIABLE IS ALREADY CALCULATED.\n"
     "THE SPEC VARIABLE WILL NOT BE SET TO CONSTANT."},
};
constexpr Messages messages("EQXDSPC", Messages::Level::Block, table);

Field keywordField(std::string_view keyword) {
    return padded(keyword, 12);
}

// The heading is tied to specification 1, with which the caller's loop starts, so it appears once
// above the rows.
void listIndices(const Model& model, const ModelSpec& spec) {
    if (spec.number() == 1) {
        writeList(model.errorUnit, {" Design Spec Variable Indices"});
        writeList(model.errorUnit, {" #     Spec    Vary "});
    }
    write(model.errorUnit, "(1X,I3,5X,I3,5X,I3)", {spec.number(), spec.variable(), spec.vary()});
}

/// Warns about specifications that the model can't contain, or whose manipulated variable it lacks.
void reportUnsupported(const ModelSpec& spec) {
    // Only warns. Whether a specification enters the model is decided in EQXDSPC by active()
    // alone, so one that just lacks its manipulated variable is still built.
    const Int n = spec.number(), vary = spec.varyCode();
    const bool typed = given(spec.code()), variable = DSPCVOK(vary);
    const Field varyKeyword = keywordField(given(vary) ? varyType(vary).keyword : "MISSING");
    if (!typed) messages.issue(1, {n, keywordField("MISSING")});
    if (!variable) messages.issue(2, {n, varyKeyword});
    // The type is looked up below this line, where the code is known to be given. Before it, both
    // warnings can appear for the same specification.
    if (!typed || !variable) return;
    if (!spec.active())
        messages.issue(1, {n, keywordField(spec.type().model.keyword)});
    else if (spec.vary() < 1)
        messages.issue(3, {n, varyKeyword});
}

struct SpecVariable {
    std::string name;
    Int physicalType;
};

// The type whose name and physical type come from a property set. variablesOf also uses it to name
// the two sides of a property pair.
constexpr Int propertyCode = 6;

/// Returns the specification type for a point on a gap's distillation curve.
Int curveOf(const DesignSpecType& gap) {
    // Takes the first type with the gap's host property, so the curve must stand before the gap in
    // the table. Type codes start at 1: a match at position 2, counted from 0, is type 3.
    const auto curve = std::ranges::find(designSpecTypes, gap.model.hostProperty,
                                         [](const DesignSpecType& type) { return type.model.hostProperty; });
    return curve - designSpecTypes.begin() + 1;
}

/// Returns the name and physical type of a variable: "DSPEC_3_D86T_95", "DSPEC_2_BASE_PROP_PS2".
SpecVariable EQXDSNM(Int number, Int code, const Int* propertySet, Real percent, std::string_view role = "") {
    const SpecInModel type = designSpecType(code).model;
    SpecVariable variable{"DSPEC_" + std::to_string(number) + "_" + std::string(role) + std::string(type.keyword),
                          type.physicalType};
    // The property set is read for this type alone, so callers may pass null for the others. The
    // set's id keeps the names of different properties apart.
    if (code == propertyCode) {
        const PropertyQuery set = DSPCPSET(propertySet);
        std::string id(16, ' ');
        SCV_I42STR(set.set, 2, id.data(), id.size());
        variable.name += "_" + usedText(id);
        variable.physicalType = set.physicalType;
    }
    // A missing percentage doesn't fit into an integer.
    if (designSpecType(code).kind == SpecKind::CurvePoint && given(percent))
        variable.name += "_" + std::to_string(static_cast<Int>(percent));
    // The percentage in a curve point's name loses its decimals: 95.5 gives "_95".
    return variable;
}

/// Returns the specified quantity, followed by the two quantities that it compares, if any.
std::vector<SpecVariable> variablesOf(const Model& model, const ModelSpec& spec) {
    const Int n = spec.number();
    const DesignSpecType type = spec.type();
    // The specified quantity must come first, because addVariables gives it the number
    // spec.variable(), which swapWithVary then fixes.
    SpecVariable own = EQXDSNM(n, spec.code(), spec.propertySet(), model.tower.reals(SpecFactor)[n]);
    // A gap compares the 5 and 95 percent points, so it needs three variables in all.
    if (type.model.group == SpecGroup::Gap)
        return {own, EQXDSNM(n, curveOf(type), nullptr, 5), EQXDSNM(n, curveOf(type), nullptr, 95)};
    if (type.model.group != SpecGroup::PropertyPair) return {own};

    const SpecVariable first = EQXDSNM(n, propertyCode, spec.propertySet(), 0);
    const SpecVariable base = EQXDSNM(n, propertyCode, spec.basePropertySet(), 0, "BASE_");
    // A difference and a ratio combine the physical types by different rules. The result replaces
    // the type that the table gave to the specified quantity. If the types don't agree, the
    // warning is all that happens and the variables are still made.
    const CombinedType combined = (type.comparison == SpecComparison::Difference ? DSPCDTYP : DSPCRTYP)(
        first.physicalType, base.physicalType);
    own.physicalType = combined.type;
    if (combined.inconsistent) messages.issue(4, {n, keywordField(type.model.keyword)});
    return {own, first, base};
}

void addVariables(const Model& model, const ModelTexts& texts, const ModelSpec& spec) {
    const std::string prefix = blockPrefix(model);
    // The variables and equations take consecutive numbers. A gap that starts at variable 50 and
    // equation 40 takes 50 to 52 and 40 to 42. Having as many of one as of the other keeps the
    // model square.
    Int v = spec.variable(), e = spec.equation();
    for (const SpecVariable& variable : variablesOf(model, spec)) {
        setDefaultLimits(model, v);
        // All of them start as solved, the specified quantity too, until swapWithVary fixes it.
        texts.flag(model, v, Solved);
        model.physicalTypes()[v] = variable.physicalType;
        texts.nameVariable(model, v++, prefix + variable.name);
        texts.nameEquation(model, e++, prefix + variable.name + Piece::Equation);
    }
}

void swapWithVary(const Model& model, const ModelTexts& texts, const ModelSpec& spec) {
    // Without a manipulated variable the quantity stays solved, so the model calculates it but
    // doesn't hold it at the target.
    if (spec.vary() < 1) return;
    // Fixing the quantity would here take away an unknown with none freed in return. This also
    // happens if two specifications share a manipulated variable: the first frees it and the
    // second stops here.
    if (texts.flags[spec.vary()] == Solved) return messages.issue(5, {spec.number()});
    texts.flag(model, spec.variable(), Fixed);
    // The target is written here for a Newton solve only.
    if (model.newtonSolve()) model.heldValues()[spec.variable()] = model.tower.reals(SpecValue)[spec.number()];
    texts.flag(model, spec.vary(), Solved);
}

}  // namespace

void EQXDSPC(const Model& model, const ModelTexts& texts) {
    std::vector<ModelSpec> carried;
    for (Int n = 1; n <= model.specifications(); ++n) {
        const ModelSpec spec = model.specification(n);
        if (model.main().diagnosticLevel() >= 10) listIndices(model, spec);
        reportUnsupported(spec);
        if (spec.active()) carried.push_back(spec);
    }
    // The swaps need a pass after addVariables, which marks the quantities as solved and would
    // undo them. Specifications that aren't active get no variables, equations or pattern.
    Pattern pattern(model, 0, model.specificationOffset().nonzeros);
    for (const ModelSpec& spec : carried) addVariables(model, texts, spec);
    for (const ModelSpec& spec : carried) specPattern(model, spec, pattern);
    for (const ModelSpec& spec : carried) swapWithVary(model, texts, spec);
}

}  // namespace tower
