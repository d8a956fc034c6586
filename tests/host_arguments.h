// What a host routine must find at the places of its argument list, which count from 1.
#pragma once

#include <gtest/gtest.h>

#include <initializer_list>
#include <vector>

#include "devhost/host/calls.h"

/// For a look into one call (devhost::calls::Watch). At its end every argument must have been spoken of.
class HostArguments {
  public:
    HostArguments(devhost::calls::Places places) : places_(places), checked_(places.size()) {}
    ~HostArguments() {
        for (std::size_t k = 0; k < checked_.size(); ++k) EXPECT_TRUE(checked_[k]) << "argument " << k + 1;
    }

    /// From argument `first` on, one for each: the very arrays or words, ...
    void are(Int first, std::initializer_list<const void*> expected) {
        for (const void* place : expected) {
            EXPECT_EQ(take(first), place) << "argument " << first;
            ++first;
        }
    }
    /// ... single values, ...
    template <class T>
    void equal(Int first, std::initializer_list<T> expected) {
        for (const T value : expected) hold<T>(first++, {{value}});
    }
    /// ... or arrays that start with these.
    template <class T>
    void hold(Int first, std::initializer_list<std::vector<T>> expected) {
        for (const std::vector<T>& values : expected) {
            const T* const words = static_cast<const T*>(take(first));
            EXPECT_EQ(std::vector<T>(words, words + values.size()), values) << "argument " << first;
            ++first;
        }
    }
    /// Room to work in, wherever it lies.
    void isScratch(Int number) { EXPECT_NE(take(number), nullptr) << "argument " << number; }

  private:
    const void* take(Int number) {
        const auto k = static_cast<std::size_t>(number - 1);
        checked_.at(k) = true;
        return places_[k];
    }

    devhost::calls::Places places_;
    std::vector<bool> checked_;
};
