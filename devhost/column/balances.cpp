// The component balances: linear once temperatures, vapour ratios and shares are given, so solved exactly, free
// water included.
#include <Eigen/LU>
#include <algorithm>

#include "devhost/column/equations.h"

namespace devhost {

bool ColumnEquations::balanceComponents() {
    const int water = problem_.model.water();
    std::vector<int> mayHoldWater;
    for (int i = 0; i < stages(); ++i)
        if (stageAt(i).freeWater) mayHoldWater.push_back(i);
    for (const int i : mayHoldWater) unknowns[index(freeWater(i))] = 0;
    for (int i = 0; i < stages(); ++i) splitFlows(i);
    componentRows();
    // Components don't meet in these balances: each has its own small matrix.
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
    const int n = static_cast<int>(balance.flows.size());
    std::vector<int> place(index(size_), -1);
    for (int k = 0; k < n; ++k) place[index(balance.flows[index(k)])] = k;
    balance.matrix = Eigen::MatrixXd::Zero(n, n);
    balance.missing = Eigen::VectorXd(n);
    for (int k = 0; k < n; ++k) {
        const Expression& row = rows_[index(balance.flows[index(k)])];
        balance.missing[k] = -row.value;
        for (const auto& [number, slope] : row.slopes)
            if (place[index(number)] >= 0) balance.matrix(k, place[index(number)]) += slope;
    }
    return balance;
}

bool ColumnEquations::balanceComponent(int c) {
    const Balance balance = balanceOf(c);
    const Eigen::VectorXd step = balance.matrix.partialPivLu().solve(balance.missing);
    if (!step.allFinite()) return false;
    for (std::size_t k = 0; k < balance.flows.size(); ++k) {
        double& flow = unknowns[index(balance.flows[k])];
        flow = std::max(flow + step[static_cast<Eigen::Index>(k)], 1e-250);
    }
    return true;
}

/// Where there is more water than the hydrocarbon liquid dissolves, the rest is free. What it dissolves, and with
/// it the water in the vapour, is then given by the hydrocarbons, so that the balances stay linear: which stages
/// are wet is found by trying.
bool ColumnEquations::separateWater(const std::vector<int>& mayHoldWater, int water) {
    for (int i = 0; i < stages(); ++i) splitFlows(i);
    componentRows();
    const Balance dry = balanceOf(water);
    const Eigen::Index n = dry.missing.size();
    Eigen::VectorXd flows(n);
    for (Eigen::Index k = 0; k < n; ++k) flows[k] = unknowns[index(dry.flows[static_cast<std::size_t>(k)])];
    const Eigen::VectorXd missing = dry.missing + dry.matrix * flows;

    struct Stage {
        int number;
        Eigen::Index flow;
        double soluble;
        Eigen::VectorXd free = {};  // what a mole of free instead of dissolved water changes in the balances
    };
    std::vector<Stage> candidates;
    for (const int i : mayHoldWater) {
        double hydrocarbon = 0;
        for (int c = 0; c < components(); ++c)
            if (c != water) hydrocarbon += unknowns[index(liquid(i, c))];
        const auto flow = std::find(dry.flows.begin(), dry.flows.end(), liquid(i, water)) - dry.flows.begin();
        Stage stage{i, flow, hydrocarbon / (waterActivity - 1), Eigen::VectorXd::Zero(n)};
        for (Eigen::Index k = 0; k < n; ++k)
            for (const auto& [number, slope] : rows_[index(dry.flows[static_cast<std::size_t>(k)])].slopes)
                if (number == freeWater(i)) stage.free[k] += slope / flows[flow];
        candidates.push_back(std::move(stage));
    }

    for (std::size_t round = 0; round <= 4 * candidates.size(); ++round) {
        Eigen::MatrixXd matrix = dry.matrix;
        Eigen::VectorXd right = missing;
        for (const Stage& s : candidates) {
            if (!wet[index(s.number)]) continue;
            matrix.col(s.flow) += s.free;
            right += s.soluble * s.free;
        }
        const Eigen::VectorXd found = matrix.partialPivLu().solve(right);
        if (!found.allFinite()) return false;
        bool changed = false;
        for (const Stage& s : candidates) {
            const bool tooMuch = found[s.flow] > s.soluble * (1 + 1e-12);
            changed = changed || tooMuch != wet[index(s.number)];
            wet[index(s.number)] = tooMuch;
        }
        if (changed) continue;
        for (Eigen::Index k = 0; k < n; ++k)
            unknowns[index(dry.flows[static_cast<std::size_t>(k)])] = std::max(found[k], 1e-250);
        for (const Stage& s : candidates)
            unknowns[index(freeWater(s.number))] = wet[index(s.number)] ? 1 - s.soluble / found[s.flow] : 0;
        return true;
    }
    return false;
}

}  // namespace devhost
