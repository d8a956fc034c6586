// Checks the arguments that a host routine receives. Their numbers count from 1.
#pragma once

#include <gtest/gtest.h>

#include <initializer_list>
#include <vector>

#include "devhost/host/calls.h"

/// For a test that watches a call (devhost::calls::Watch). The destructor expects that every argument was checked.
class HostArguments {
  public:
    HostArguments(devhost::calls::Places places) : places_(places), checked_(places.size()) {}
    ~HostArguments() {
        for (std::size_t k = 0; k < checked_.size(); ++k) EXPECT_TRUE(checked_[k]) << "argument " << k + 1;
    }

    /// Expects that the arguments from number `first` on are these arrays or words, ...
    void are(Int first, std::initializer_list<const void*> expected) {
        for (const void* place : expected) {
            EXPECT_EQ(take(first), place) << "argument " << first;
            ++first;
        }
    }
    /// ... have these single values, ...
    template <class T>
    void equal(Int first, std::initializer_list<T> expected) {
        for (const T value : expected) hold<T>(first++, {{value}});
    }
    /// ... or arrays that start with these values.
    template <class T>
    void hold(Int first, std::initializer_list<std::vector<T>> expected) {
        for (const std::vector<T>& values : expected) {
            const T* const words = static_cast<const T*>(take(first));
            EXPECT_EQ(std::vector<T>(words, words + values.size()), values) << "argument " << first;
            ++first;
        }
    }
    /// Expects a work array, at any place.
    void isScratch(Int number) { EXPECT_NE(take(number), nullptr) << "argument " << number; }

  private:
    const void* take(Int number) {
        const auto k = number - 1;
        checked_.at(k) = true;
        return places_[k];
    }

    devhost::calls::Places places_;
    std::vector<bool> checked_;
};
