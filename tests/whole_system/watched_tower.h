// A tower with checks after every call: the host's state must be restored, and the status must be correct. Each
// violation is a "fault", described in a sentence. A correct library causes none, whatever the input and the order
// of the calls.
#pragma once

#include <ostream>
#include <random>
#include <string>
#include <vector>

#include "devhost/tower/equation_run.h"

namespace whole_system {

using Faults = std::vector<std::string>;

/// Gives the same numbers on every platform, unlike the standard's distributions.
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
    ReportOfModel,  // as in the equation-oriented run
    Curves,
    Queries,
};
constexpr int callKinds = static_cast<int>(Call::Queries) + 1;
const char* nameOf(Call);

/// Everything that one call returns to the host, one line for each item, with all digits of every number.
using Answer = std::vector<std::string>;

class WatchedTower : public devhost::Tower {
  public:
    explicit WatchedTower(const devhost::TowerInput&, devhost::Flowsheet = devhost::Flowsheet::New);

    Answer take(Call);
    /// Whether the last check has found no error.
    bool accepted() const { return accepted_; }

    devhost::EquationRun model;
    Faults faults;
    /// False after changes that may move or replace the data sheet's duties, which the enthalpy balance uses.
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
    /// All towers share the work areas, so the host keeps each one's variables and pattern between calls.
    std::vector<Real> x_;
    std::vector<Int> rows_, columns_;
};

// The two random tests. They write each step to `story`. After a change of the driver, raise the number of seeds
// in the tests to a few hundred, and run them in the sanitizer build.
Faults twoTowersInAnyOrder(unsigned seed, std::ostream& story);
devhost::TowerInput carelessInput(unsigned seed, std::ostream& story);
Faults carelessTower(unsigned seed, std::ostream& story);

}  // namespace whole_system
