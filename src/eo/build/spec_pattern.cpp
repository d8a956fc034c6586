#include "eo/build/spec_pattern.h"

#include <algorithm>

#include "eo/config/properties.h"
#include "host/engine/opx_rows.h"

namespace tower {
namespace {

/// Positions in the component list. `all`: the input names no components, which means the whole stream.
struct ChosenComponents {
    bool all;
    std::vector<Int> positions;

    bool holds(Int component) const { return std::ranges::count(positions, component) > 0; }
};

class SpecPattern {
  public:
    SpecPattern(const Model& built, const ModelSpec& specification, Pattern& pattern)
        : model(built), spec(specification), p(pattern) {}

    void declare() {
        p.currentRow = spec.equation();
        switch (spec.type().model.group) {
            case SpecGroup::Fraction:
                return fraction();
            case SpecGroup::Duty:
                if (spec.baseStream() != 0) p.add(spec.equation(), {spec.baseStream()});
                [[fallthrough]];
            case SpecGroup::Overflash:
                return p.add(spec.equation(), {spec.variable(), spec.stream()});
            case SpecGroup::Temperature:
                return p.add(spec.equation(), {spec.variable(), stream.T});
            case SpecGroup::Recovery:
                return recovery();
            case SpecGroup::Flow:
                return flow();
            case SpecGroup::Ratio:
                return ratio();
            case SpecGroup::Gravity:
                return gravity();
            case SpecGroup::Property:
                return property(DSPCPSET(spec.propertySet()));
            case SpecGroup::OilProperty:
                return property(DSPCPPRP(spec.code()));
            case SpecGroup::PropertyPair:
                return comparison(DSPCPSET(spec.propertySet()), DSPCPSET(spec.basePropertySet()));
            case SpecGroup::Gap:
                return comparison(DSPCPPRP(spec.code()), DSPCPPRP(spec.code()));
            case SpecGroup::DutyRatio:  // never in the model
                return;
        }
    }

  private:
    const Model& model;
    const ModelSpec& spec;
    Pattern& p;
    const Int components = model.main().components();
    const StreamNumbers stream = streamAt(spec.stream());
    const bool inMoles = spec.type().basis == Basis::Mole;

    /// Returns the components of a list that `entry` reads. Entry 0 is the count.
    template <class Entry>
    ChosenComponents listed(Entry entry) const {
        ChosenComponents list{entry(0) > components, {}};
        for (Int j = 1; j <= std::min(entry(0), components); ++j)
            list.positions.push_back(list.all ? j : entry(j));
        return list;
    }
    ChosenComponents own() const {
        return listed([&](Int j) { return spec.component(j); });
    }
    ChosenComponents base(Int list) const {
        return listed([&](Int j) { return spec.baseList(list, j); });
    }

    /// Adds the variables in the flow of some components of a stream. The total molar flow needs no composition.
    void amount(Int flow, const ChosenComponents& list) {
        p.add(flow);
        if (list.all && inMoles) return;
        for (Int c : list.positions) p.add(streamAt(flow).Z + c - 1);
    }

    void fraction() {
        const ChosenComponents part = own(), whole = base(1);
        Int inWhole = 0;
        for (Int c = 1; c <= components; ++c) inWhole += whole.holds(c) ? 1 : 0;
        const bool wholeIsOne = inMoles && inWhole == components;
        p.add(spec.variable());
        for (Int c = 1; c <= components; ++c)
            if (part.holds(c) || (whole.holds(c) && !wholeIsOne)) p.add(stream.Z + c - 1);
    }

    void recovery() {
        const ChosenComponents part{false, own().positions};
        p.add(spec.variable());
        for (Int j = 1; j <= spec.baseList(1, 0); ++j) amount(spec.baseStream(j), part);
        for (Int j = 1; j <= spec.streams(); ++j) amount(spec.stream(j), part);
    }

    /// Declares the row of a flow. Without streams, this is the flow that leaves a stage.
    void flow() {
        p.add(spec.variable());
        for (Int j = 1; j <= std::max<Int>(spec.streams(), 1); ++j) amount(spec.stream(j), own());
    }

    void ratio() {
        p.add(spec.variable());
        amount(spec.stream(), own());
        for (Int j = 1; j <= spec.ratioBases(); ++j) amount(spec.baseStream(j), base(3));
    }

    /// Declares the row of the gravity of the oil without its water.
    void gravity() {
        p.add(spec.variable());
        for (Int c = 1; c <= components; ++c)
            if (c != model.main().waterComponent()) p.add(stream.Z + c - 1);
    }

    /// Lets the host declare the row after the current one. The host increases both the row and `variable`.
    void hostRow(const PropertyQuery& query, const StreamNumbers& of, Int& variable) {
        OPX_PROPSETAS(model.name.data(), components, model.main().componentList().data(), of.T, of.P, of.Z, of.M,
                      query.options, query.set, query.name, query.firstQualifier, query.secondQualifier, variable,
                      p.currentRow, p.count, p.columns.data(), p.rows.data(), model.standardUnit, model.errorUnit,
                      model.error, model.name.size());
    }

    void property(const PropertyQuery& query) {
        Int variable = spec.variable();
        p.currentRow = spec.equation() - 1;
        hostRow(query, stream, variable);
    }

    /// Declares the row of a difference or ratio, then a row for each of its two sides.
    void comparison(const PropertyQuery& query, const PropertyQuery& baseQuery) {
        Int variable = spec.variable() + 1;
        p.add(spec.equation(), {spec.variable(), variable, variable + 1});
        hostRow(query, stream, variable);
        hostRow(baseQuery, streamAt(spec.baseStream()), variable);
    }
};

}  // namespace

void specPattern(const Model& model, const ModelSpec& spec, Pattern& pattern) {
    SpecPattern(model, spec, pattern).declare();
}

}  // namespace tower
