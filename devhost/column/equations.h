// The equations of a column. solve.h describes its unknowns and the solution method.
//
// Flows are scaled by the total feed, duties by the total feed times a typical latent heat.
#pragma once

#include <Eigen/Core>
#include <vector>

#include "devhost/column/expression.h"
#include "devhost/column/nearly_banded.h"
#include "devhost/column/problem.h"

namespace devhost {

class ColumnEquations {
  public:
    explicit ColumnEquations(const ColumnProblem& problem);

    /// Returns a contradiction in the description, or an empty text.
    static std::string contradiction(const ColumnProblem& problem);

    int size() const { return size_; }
    int freeQuantities() const;
    int stages() const { return static_cast<int>(problem_.stages.size()); }
    int components() const { return problem_.model.size(); }

    // Numbers of the unknowns; -1 where there is none.
    int liquid(int stage, int c) const { return at(stageStart_, stage) + c; }
    int ratio(int stage) const { return at(stageStart_, stage) + components(); }
    int temperature(int stage) const { return ratio(stage) + 1; }
    int freeWater(int stage) const { return stageAt(stage).freeWater ? temperature(stage) + 1 : -1; }
    int vapour(int stage, int c) const {
        return at(murphreeStart_, stage) < 0 ? -1 : at(murphreeStart_, stage) + c;
    }
    /// The vapour that leaves a stage with a Murphree efficiency, divided by the vapour that enters it.
    int vapourGain(int stage) const { return vapour(stage, 0) < 0 ? -1 : vapour(stage, components()); }
    int share(int stream) const { return at(share_, stream); }
    int streamDuty(int stream) const { return at(streamDuty_, stream); }
    /// The share of a component that has boiled when a heated liquid enters a stage with a Murphree efficiency.
    int boiled(int stream, int c) const {
        return at(boiledStart_, stream) < 0 ? -1 : at(boiledStart_, stream) + c;
    }
    int stageDuty(int stage) const { return at(stageDuty_, stage); }
    int feedFactor(int i) const { return feedFactor_ + i; }

    std::vector<double> unknowns;

    /// Which stages currently have free water.
    std::vector<bool> wet;

    /// The problem's conditions, some of them currently replaced by design specifications or easier conditions.
    std::vector<Condition> conditions;

    /// Solves the component balances for the component flows and the free water, with the other unknowns
    /// unchanged. Returns false if there is no solution, for example because a component enters but can't leave.
    bool balanceComponents();

    /// Returns the residuals with their slopes, in the numbering of the unknowns. Component balances have the
    /// numbers of the liquid flows.
    const std::vector<Expression>& evaluate();
    bool isComponentRow(int row) const { return placeOf(row) >= 0; }
    /// Returns the position of a flow among the flows of its component, -1 for any other unknown.
    int placeOf(int unknown) const { return at(place_, unknown); }

    /// The balances of one component as a matrix of its flows, as last evaluated.
    struct Balance {
        std::vector<int> flows;  // the unknowns, and the rows of their balances
        std::vector<MatrixEntry> matrix;
        Eigen::VectorXd rightSide;
        int size() const { return static_cast<int>(flows.size()); }
    };
    Balance balanceOf(int c) const;

    /// Finds the vapour in feeds to stages with Murphree efficiencies. Call this function again when the pressures
    /// have changed.
    void flashFeedsOfMurphreeStages();

    /// Adds a liquid holdup to each stage, so that the equations describe a time step from the current state.
    /// `share` is the liquid's residence time on a stage, divided by the time step. With 0, the equations describe
    /// the steady state.
    void holdLiquid(double share);

    double value(const Measure& measure);
    double value(const Condition& condition);
    /// Returns the change of the value for a small step of the unknowns; 0 for StreamTemperature and
    /// StreamHeating.
    double change(const Condition& condition, const Eigen::VectorXd& step);
    ColumnSolution solution();

    /// Returns the total flow that leaves the stage, without free water, as a share of the feed, from the last
    /// evaluation.
    double throughput(int stage) const {
        const Leaving& out = leaving_[index(stage)];
        return out.liquidTotal.value + out.vapourTotal.value;
    }

    double flowScale() const { return flowScale_; }
    double dutyScale() const { return dutyScale_; }

  private:
    /// The flows that leave a stage, calculated once per evaluation.
    struct Leaving {
        std::vector<Expression> hydrocarbonLiquid;  // with dissolved water, without free water
        std::vector<Expression> liquid;  // liquid to the next stage and to draws, without a decanter's water
        std::vector<Expression> vapour;
        Expression decantedWater;  // free water that leaves the column
        Expression refluxWater;    // free water that runs down from a decanter
        Expression decantedHeat, refluxWaterHeat;
        Expression liquidRest{1.0}, vapourRest{1.0};  // share not taken by streams
        Expression liquidTotal, vapourTotal;          // of `hydrocarbonLiquid` and `vapour`
        Expression liquidHeat;  // enthalpy of `liquid` at the temperature with which it leaves
        Expression vapourHeat;
        Expression stageHeat;                 // enthalpy of all liquid at the stage's temperature
        Expression subcooling;                // enthalpy change of all liquid by subcooling
        std::vector<Expression> equilibrium;  // K times `hydrocarbonLiquid`; see mixVapourOfTotalCondenser()
    };

    template <class T>
    static T at(const std::vector<T>& list, int i) {
        return list[i];
    }
    const ColumnStage& stageAt(int i) const { return problem_.stages[i]; }
    const ColumnStream& streamAt(int j) const { return problem_.streams[j]; }
    Leaving& leaving(int stage) { return leaving_[stage]; }

    Expression propertyOf(const Measure&, int stage, Phase, const Expression& share,
                          const std::vector<Expression>& flows) const;
    Expression variable(int number) const { return Expression::unknown(number, unknowns[number]); }
    bool isTop(int stage) const { return at(top_, stage); }
    bool isBottom(int stage) const { return at(bottom_, stage); }

    void numberUnknowns();
    bool vapourEnters(int stage) const;
    bool isMurphree(int stage) const;
    void splitFlows(int stage);
    void heatFlows(int stage);
    Expression liquidHeatAt(const std::vector<Expression>& flows, const Expression& T) const;
    Expression leavingTemperature(int stage) const;
    const Expression& restOf(int stage, Phase phase) {
        return phase == Phase::Liquid ? leaving(stage).liquidRest : leaving(stage).vapourRest;
    }
    Expression enteringVapour(int stage, int c);
    /// Returns the current flow of a source divided by its given flow: 1 unless the flow is free.
    Expression factorOf(int source) const;
    Expression shareOf(int stream);
    Expression dutyOf(int stream) const;
    Expression heatOf(int stream);
    Expression heatAfterHeater(int stream, const Expression& T);
    double temperatureAfterHeater(int stream);
    bool balanceComponent(int c);
    bool separateWater(const std::vector<int>& mayHoldWater, int water);
    void componentRows();
    void boilingRows(int stream);
    void mixVapourOfTotalCondenser();
    void otherRows();
    Expression measure(const Measure&);
    Expression residual(const Condition&);
    double weight(int c, Basis basis) const;

    const ColumnProblem& problem_;
    int size_ = 0, feedFactor_ = 0;
    double flowScale_ = 1, dutyScale_ = 1;
    std::vector<int> stageStart_, murphreeStart_, share_, streamDuty_, boiledStart_, stageDuty_, place_;
    std::vector<char> top_, bottom_;
    std::vector<std::vector<int>> streamsInto_;
    std::vector<std::vector<double>> feedVapour_;  // by feed; empty unless Murphree efficiencies need it
    double holdup_ = 0;
    std::vector<double> held_;  // by row: a stage's liquid flows and their enthalpy before the time step
    std::vector<Leaving> leaving_;
    std::vector<Expression> rows_;
};

}  // namespace devhost
