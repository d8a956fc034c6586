// Solves the component balances, free water included. They are linear for given temperatures, vapour ratios and
// shares, so the solution is exact.
#include <algorithm>

#include "devhost/column/equations.h"

namespace devhost {

bool ColumnEquations::balanceComponents() {
    const int water = problem_.model.water();
    std::vector<int> mayHoldWater;
    for (int i = 0; i < stages(); ++i)
        if (stageAt(i).freeWater) mayHoldWater.push_back(i);
    for (const int i : mayHoldWater) unknowns[index(freeWater(i))] = 0;
    // Solve for the flows themselves: corrections to earlier flows would lose traces in rounding errors.
    for (int number = 0; number < size_; ++number)
        if (isComponentRow(number)) unknowns[index(number)] = 0;
    for (int i = 0; i < stages(); ++i) splitFlows(i);
    componentRows();
    // The balances of different components are independent, so each component has a small matrix.
    for (int c = 0; c < components(); ++c)
        if (!balanceComponent(c)) return false;
    return mayHoldWater.empty() || separateWater(mayHoldWater, water);
}

ColumnEquations::Balance ColumnEquations::balanceOf(int c) const {
    Balance balance;
    for (int i = 0; i < stages(); ++i) {
        balance.flows.push_back(liquid(i, c));
        if (vapour(i, c) >= 0) balance.flows.push_back(vapour(i, c));
    }
    balance.rightSide.resize(balance.size());
    for (int k = 0; k < balance.size(); ++k) {
        const Expression& row = rows_[index(balance.flows[index(k)])];
        balance.rightSide[k] = -row.value;
        for (const auto& [number, slope] : row.slopes)
            if (isComponentRow(number)) balance.matrix.push_back({k, placeOf(number), slope});
    }
    return balance;
}

bool ColumnEquations::balanceComponent(int c) {
    Balance balance = balanceOf(c);
    Eigen::VectorXd& flows = balance.rightSide;
    NearlyBanded(balance.size(), std::move(balance.matrix)).solve(flows);
    if (!flows.allFinite()) return false;
    for (int k = 0; k < balance.size(); ++k) unknowns[index(balance.flows[index(k)])] = std::max(flows[k], 1e-250);
    return true;
}

/// Finds the stages with free water, by trial. Water beyond its solubility in the hydrocarbon liquid is free. The
/// hydrocarbons then determine the dissolved water and the water in the vapour, so the balances remain linear.
bool ColumnEquations::separateWater(const std::vector<int>& mayHoldWater, int water) {
    for (int i = 0; i < stages(); ++i) splitFlows(i);
    componentRows();
    const Balance dry = balanceOf(water);
    const Eigen::Index n = dry.rightSide.size();
    Eigen::VectorXd flows(n);
    for (Eigen::Index k = 0; k < n; ++k) flows[k] = unknowns[index(dry.flows[k])];
    Eigen::VectorXd rightSide = dry.rightSide;
    for (const MatrixEntry& e : dry.matrix) rightSide[e.row] += e.value * flows[e.column];

    struct Stage {
        int number;
        int flow;
        double soluble;
        Eigen::VectorXd free = {};  // change in the balances per mole of dissolved water that becomes free
    };
    std::vector<Stage> candidates;
    for (const int i : mayHoldWater) {
        double hydrocarbon = 0;
        for (int c = 0; c < components(); ++c)
            if (c != water) hydrocarbon += unknowns[index(liquid(i, c))];
        const int flow = placeOf(liquid(i, water));
        Stage stage{i, flow, hydrocarbon / (waterActivity - 1), Eigen::VectorXd::Zero(n)};
        for (Eigen::Index k = 0; k < n; ++k)
            for (const auto& [number, slope] : rows_[index(dry.flows[k])].slopes)
                if (number == freeWater(i)) stage.free[k] += slope / flows[flow];
        candidates.push_back(std::move(stage));
    }

    for (std::size_t round = 0; round <= 4 * candidates.size(); ++round) {
        std::vector<MatrixEntry> matrix = dry.matrix;
        Eigen::VectorXd found = rightSide;
        for (const Stage& s : candidates) {
            if (!wet[index(s.number)]) continue;
            for (int k = 0; k < dry.size(); ++k)
                if (s.free[k] != 0) matrix.push_back({k, s.flow, s.free[k]});
            found += s.soluble * s.free;
        }
        NearlyBanded(dry.size(), std::move(matrix)).solve(found);
        if (!found.allFinite()) return false;
        bool changed = false;
        for (const Stage& s : candidates) {
            const bool tooMuch = found[s.flow] > s.soluble * (1 + 1e-12);
            changed = changed || tooMuch != wet[index(s.number)];
            wet[index(s.number)] = tooMuch;
        }
        if (changed) continue;
        for (Eigen::Index k = 0; k < n; ++k) unknowns[index(dry.flows[k])] = std::max(found[k], 1e-250);
        for (const Stage& s : candidates)
            unknowns[index(freeWater(s.number))] = wet[index(s.number)] ? 1 - s.soluble / found[s.flow] : 0;
        return true;
    }
    return false;
}

}  // namespace devhost
