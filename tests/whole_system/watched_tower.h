// A tower in a host that distrusts it: after every call the host looks whether it has been left as it was, and
// whether the status tells the truth. What it finds are "faults", as sentences; a sound library has none, whatever
// the input and the order of the calls.
#pragma once

#include <ostream>
#include <random>
#include <string>
#include <vector>

#include "devhost/tower/equation_run.h"

namespace whole_system {

using Faults = std::vector<std::string>;

/// The same numbers on every platform, which the standard's distributions don't promise.
class Dice {
  public:
    explicit Dice(unsigned seed) : random_(seed) {}
    int below(auto limit) { return static_cast<int>(random_() % static_cast<unsigned>(limit)); }
    int between(int first, int last) { return first + below(last - first + 1); }
    bool oneIn(int times) { return below(times) == 0; }
    auto& oneOf(auto& list) { return std::begin(list)[below(std::size(list))]; }
    template <class T>
    T oneOf(std::initializer_list<T> list) {
        return list.begin()[below(list.size())];
    }

  private:
    std::mt19937 random_;
};

enum class Call {
    Check,
    Calculate,
    ResultsOnly,
    CheckForEquations,
    Configure,
    Build,
    SequentialSolve,
    Initialise,
    BuildAfterReset,
    Residuals,
    Jacobian,
    CopyBack,
    Build2,
    Report,
    ReportOfModel,  // of a block that takes part in the equation-oriented run
    Curves,
    Queries,
};
constexpr int callKinds = static_cast<int>(Call::Queries) + 1;
const char* nameOf(Call);

/// All that the host learns from one call, a line for each thing and every number to its last digit.
using Answer = std::vector<std::string>;

class WatchedTower : public devhost::Tower {
  public:
    explicit WatchedTower(const devhost::TowerInput&, devhost::Flowsheet = devhost::Flowsheet::New);

    Answer take(Call);
    /// The last check has found no error.
    bool accepted() const { return accepted_; }

    devhost::EquationRun model;
    Faults faults;
    /// The data sheet knows the duties that the enthalpy balance is drawn with, unless words have been changed.
    bool dutiesAsEntered = true;

  private:
    void carryOut(Call);
    void calculate(Int mode);
    void request(tower::Request);
    void report(bool ofModel);
    void query();

    void require(bool holds, const std::string& otherwise);
    void note(const std::string& what, Real value, bool mustBeNumber);
    void noteOutlets();
    void noteCurves();
    void noteModel();
    Int blocksKept() const;

    Answer answer_;
    Call call_ = Call::Check;
    bool accepted_ = false;
    /// The work areas serve all towers, so between calls the host keeps each one's variables and pattern.
    std::vector<Real> x_;
    std::vector<Int> rows_, columns_;
};

// The two games of chance. They tell their story as they go. The tests play a few seeds; after a change to the
// driver, play some hundreds under the sanitizers.
Faults twoTowersInAnyOrder(unsigned seed, std::ostream& story);
devhost::TowerInput carelessInput(unsigned seed, std::ostream& story);
Faults carelessTower(unsigned seed, std::ostream& story);

}  // namespace whole_system
