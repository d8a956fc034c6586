// The rows of the design specifications. Each makes its variable, the target, equal to a quantity of the tower.
// The row of a share is base times target minus part, so that no row divides by a flow.
#include <cstdlib>

#include "eo/config/properties.h"
#include "eo/index/streams.h"
#include "eo/residuals/residuals.h"
#include "eo/residuals/row_groups.h"
#include "host/cu.h"
#include "host/engine/opx_units.h"
#include "host/pool.h"
#include "host/streams/xst.h"

namespace tower {
namespace {

/// The lists of components in a specification.
enum class Components { Specified, OfFractionBase, OfRatioBase };

/// Returns a word from the descriptor of the block's first product, which the host's property routine needs.
Int outletDescriptorWord(const ColumnBlock& tower) {
    constexpr Int word = 19;
    return std::abs(poolInt(StreamPlace(tower.host.outletList[0]).descriptor + word));
}

template <class Eval>
class SpecificationRows {
  public:
    SpecificationRows(const Eval& evaluation, const Model& ofModel, const ModelSpec& specification)
        : e(evaluation), model(ofModel), spec(specification) {}

    void write() const {
        const Int row = spec.equation(), v = spec.variable();
        const auto target = e.x(v);
        switch (type.model.group) {
            case SpecGroup::Fraction:
                return e.row(row,
                             fractionBase() * target - perMoleOf(streamAt(spec.stream()), Components::Specified));
            case SpecGroup::Recovery:
                return e.row(row,
                             baseFlow(spec.baseList(1, 0), Components::Specified) * target - flow(spec.streams()));
            case SpecGroup::Flow:
                return e.row(row, target - flow(std::max<Int>(spec.streams(), 1)));
            case SpecGroup::Ratio:
                return e.row(row, baseFlow(spec.ratioBases(), Components::OfRatioBase) * target - flow(1));
            case SpecGroup::Duty:
                // The target is heat added, but a cooler's variable is heat removed. The base is a heat stream.
                e.row(row, target - (spec.onCooler() ? -1.0 : 1.0) * e.x(spec.stream()));
                if (spec.baseStream() != 0) e.subtract(row, e.x(spec.baseStream()));
                return;
            case SpecGroup::Overflash:
                return e.row(row, target - e.x(spec.stream()));
            case SpecGroup::Temperature:
                return e.row(row, target - e.x(streamAt(spec.stream()).T));
            case SpecGroup::Gravity:
                return e.row(row, target - (type.model.keyword == "API" ? apiGravity() : specificGravity()));
            case SpecGroup::Property:
                return propertyRow(row, v, streamAt(spec.stream()), DSPCPSET(spec.propertySet()), percent());
            case SpecGroup::OilProperty:
                return propertyRow(row, v, streamAt(spec.stream()), DSPCPPRP(spec.code()), percent());
            case SpecGroup::PropertyPair:
            case SpecGroup::Gap:
                if (type.comparison == SpecComparison::Ratio)
                    e.row(row, target * e.x(v + 2) - e.x(v + 1));
                else
                    e.row(row, target - e.x(v + 1) + e.x(v + 2));
                sideRow(row + 1, 1);
                return sideRow(row + 2, 2);
            case SpecGroup::DutyRatio:  // never in the model
                return;
        }
    }

    /// Writes the row of one of the two properties that a specification compares. A gap is the start of the
    /// heavier product (the stream) minus the end of the lighter one (the base stream).
    void sideRow(Int row, Int side) const {
        const Int variable = spec.variable() + side;
        const StreamNumbers stream = streamAt(side == 1 ? spec.stream() : spec.baseStream());
        if (type.model.group == SpecGroup::Gap)
            propertyRow(row, variable, stream, DSPCPPRP(spec.code()), side == 1 ? 5.0 : 95.0);
        else
            propertyRow(row, variable, stream, DSPCPSET(side == 1 ? spec.propertySet() : spec.basePropertySet()),
                        0);
    }

  private:
    using Number = typename Eval::Number;

    /// Returns an entry of a list of components. Entry 0 is the count; more than the number of components means
    /// "all".
    Int listed(Components list, Int j) const {
        return list == Components::Specified ? spec.component(j)
                                             : spec.baseList(list == Components::OfFractionBase ? 1 : 3, j);
    }

    /// Returns the amount of the listed components in a mole of the stream, on the specification's basis.
    Number perMoleOf(const StreamNumbers& stream, Components list) const {
        if (listed(list, 0) > components)
            return perMole(e, type.basis, components, componentList.data(), e.active(stream.Z));
        const Real pure = 1;
        auto amount = e.number();
        for (Int j = 1; j <= listed(list, 0); ++j) {
            const Int c = listed(list, j);
            amount += perMole(e, type.basis, 1, &componentList[c], constant(pure)) * e.x(stream.Z + c - 1);
        }
        return amount;
    }

    Number fractionBase() const {
        const auto inBase = [&](Int c) {
            for (Int j = 1; j <= std::min(listed(Components::OfFractionBase, 0), components); ++j)
                if (listed(Components::OfFractionBase, j) == c) return true;
            return false;
        };
        bool whole = type.basis == Basis::Mole;
        for (Int c = 1; whole && c <= components; ++c) whole = inBase(c);
        return whole ? e.number(1.0) : perMoleOf(streamAt(spec.stream()), Components::OfFractionBase);
    }

    Number flowOf(Int streams, auto&& stream, Components list) const {
        auto sum = e.number();
        for (Int j = 1; j <= streams; ++j) sum += e.x(stream(j)) * perMoleOf(streamAt(stream(j)), list);
        return sum;
    }
    Number flow(Int streams) const {
        return flowOf(
            streams, [&](Int j) { return spec.stream(j); }, Components::Specified);
    }
    Number baseFlow(Int streams, Components list) const {
        return flowOf(
            streams, [&](Int j) { return spec.baseStream(j); }, list);
    }

    /// Returns the gravity of the stream without its water; 1 if there is only water.
    Number specificGravity() const {
        const List<Real> molarMass = model.tower.rwork(work::MolarMasses);
        const List<Real> gravity = model.tower.rwork(work::SpecificGravities);
        auto mass = e.number(), volume = e.number();
        for (Int c = 1; c <= components; ++c) {
            if (c == model.main().waterComponent()) continue;
            const auto own = e.x(streamAt(spec.stream()).Z + c - 1) * molarMass[c];
            mass += own;
            volume += own / gravity[c];
        }
        return e.valueOf(volume) == 0 ? e.number(1.0) : e.number(mass / volume);
    }

    Number apiGravity() const {
        auto gravity = specificGravity(), api = e.number();
        Int from = 0, to = 0;
        OPX_EUCINDEX("SPGR", from, model.error, 4);
        OPX_EUCINDEX("API", to, model.error, 3);
        e.call(OPX_EUCX, G_OPX_EUCX, from, to, e.cell(gravity), e.cell(api), model.error);
        return api;
    }

    Real percent() const { return model.tower.realsAt(CU_NTCM11[Ntcm11::SpecFactor])[spec.number()]; }

    void propertyRow(Int row, Int variable, const StreamNumbers& stream, const PropertyQuery& query,
                     Real percent) const {
        const Real zero = 0;
        Int outcome = 0;
        e.call(OPX_PROPSETRES, G_OPX_PROPSETRES, e.rows(), row, e.active(variable), e.active(stream.T),
               e.active(stream.P), components, componentList.data(), e.active(stream.Z), query.set, query.name,
               query.physicalType, query.firstQualifier, query.secondQualifier, query.units, query.phase, zero,
               zero, zero, zero, percent, e.active(stream.M), model.main().thermo().data(), outcome,
               model.standardUnit, model.errorUnit, outletDescriptorWord(model.tower), model.error);
    }

    const Eval& e;
    const Model& model;
    const ModelSpec spec;
    const DesignSpecType type = spec.type();
    const Int components = model.main().components();
    const List<Int> componentList = model.main().componentList();
};

}  // namespace

template <class Eval>
void specificationRows(const Eval& e, const Model& model) {
    if (model.activeSpecifications() == 0) return;
    for (Int n = 1; n <= model.specifications(); ++n)
        if (const ModelSpec spec = model.specification(n); spec.active())
            SpecificationRows(e, model, spec).write();
}

template void specificationRows(const Values&, const Model&);
template void specificationRows(const Forward&, const Model&);

Real propertyResidual(const Model& model, const ModelSpec& spec, Int side) {
    Real residual = 0;
    SpecificationRows(Values(model.x(), {&residual, 1}), model, spec).sideRow(1, side);
    return residual;
}

}  // namespace tower
