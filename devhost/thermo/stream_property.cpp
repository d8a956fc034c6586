/*
 * Calculates a named property of a stream with its slopes, using the formulas below or, for other
 * names, oilProperty. The numbers of the stream become duals with slope 0, and a formula runs once
 * for the value and once for each slope requested. In a slope run a single quantity has slope 1,
 * since the slopes of several would add up.
 */
#include "devhost/thermo/stream_property.h"

#include <algorithm>
#include <iterator>

#include "devhost/thermo/oil.h"
#include "devhost/thermo/transport.h"

namespace devhost {

namespace {

/// A stream. Formulas are differentiated with respect to the quantity whose slope is 1.
struct Sample {
    const PropertyModel& model;
    double qualifier;
    Dual T, P, flow;
    std::vector<Dual> liquid, vapour;

    /// Returns the mean by moles of a quantity that differs between liquid and vapour.
    Dual mean(const auto& ofLiquid, const auto& ofVapour) const {
        // The total is a dual as well, so the slope to an amount includes its effect on the
        // divisor. A stream without moles gives 0 instead of a division by 0.
        Dual sum = 0, total = 0;
        const auto add = [&](const std::vector<Dual>& amounts, const auto& of) {
            int c = 0;
            for (const Dual& amount : amounts) {
                sum = sum + amount * of(c++);
                total = total + amount;
            }
        };
        add(liquid, ofLiquid);
        add(vapour, ofVapour);
        return total.value != 0 ? sum / total : 0;
    }
    Dual mean(const auto& of) const { return mean(of, of); }
    Dual molarMass() const {
        return mean([&](int c) { return model[c].molarMass; });
    }
};

// MOLEFRAC counts components from 1: qualifier 2 selects component 1 of the model. A qualifier
// that matches no component gives 0.
const struct Formula {
    std::string_view name;
    Dual (*of)(const Sample&);
} formulas[] = {
    {"TEMP", [](const Sample& s) { return s.T; }},
    {"MOLEFLOW", [](const Sample& s) { return s.flow; }},
    {"MW", [](const Sample& s) { return s.molarMass(); }},
    {"RHO",
     [](const Sample& s) {
         // The volume of a liquid is constant, so the slopes to T and P come from the vapour
         // alone.
         return s.molarMass() / s.mean([&](int c) { return s.model.liquidVolume(c); },
                                       [&](int) { return gasConstant * s.T / s.P; });
     }},
    {"MU",
     [](const Sample& s) {
         return s.mean([&](int c) { return liquidViscosity(s.model[c], s.T); },
                       [&](int c) { return vapourViscosity(s.model[c], s.T); });
     }},
    {"MOLEFRAC", [](const Sample& s) { return s.mean([&](int c) { return c + 1 == s.qualifier ? 1.0 : 0.0; }); }},
};

const Formula* formulaOf(std::string_view name) {
    const auto found = std::ranges::find(formulas, name.substr(0, name.find(' ')), &Formula::name);
    return found == std::end(formulas) ? nullptr : found;
}

std::optional<StreamProperty> ofOil(const PropertyModel& model, PropertyName property, const StreamState& stream) {
    std::vector<double> amounts(model.size(), 0.0);
    // Both phases are added up by component, since the oil properties depend on the total amounts.
    // An empty phase adds nothing.
    for (const auto* phase : {&stream.liquid, &stream.vapour})
        for (std::size_t c = 0; c < phase->size(); ++c) amounts[c] += (*phase)[c];
    const auto found = oilProperty(model, property.name, property.qualifier, amounts);
    if (!found) return std::nullopt;
    return StreamProperty{.value = found->value, .toAmounts = found->slopes};
}

}  // namespace

bool isFlowingProperty(std::string_view name) {
    return formulaOf(name) != nullptr;
}

std::optional<StreamProperty> streamProperty(const PropertyModel& model, PropertyName property,
                                             const StreamState& stream) {
    const Formula* formula = formulaOf(property.name);
    if (!formula) return ofOil(model, property, stream);

    const auto duals = [](const std::vector<double>& v) { return std::vector<Dual>(v.begin(), v.end()); };
    Sample sample{
        model, property.qualifier, stream.T, stream.P, stream.flow, duals(stream.liquid), duals(stream.vapour)};
    // Resets the slope after the run, so the next call starts with all slopes at 0.
    const auto slopeTo = [&](Dual& quantity) {
        quantity.slope = 1;
        const double slope = formula->of(sample).slope;
        quantity.slope = 0;
        return slope;
    };
    StreamProperty result{formula->of(sample).value, slopeTo(sample.T), slopeTo(sample.P), slopeTo(sample.flow)};
    // The slopes to the amounts are calculated for a stream with a single phase. With two phases
    // nothing is added here.
    if (stream.liquid.empty() || stream.vapour.empty())
        for (Dual& amount : stream.liquid.empty() ? sample.vapour : sample.liquid)
            result.toAmounts.push_back(slopeTo(amount));
    return result;
}

}  // namespace devhost
