// Each test finds what a program that has just started holds, whichever ran before it in the same process. main.cpp
// renews what all programs share; a program with more adds to that, next to its fixture:
//
//     const bool renewed = before_each_test([] { fld = {}; });
#pragma once

#include <gtest/gtest.h>

inline bool before_each_test(void (*renew)()) {
    struct Listener : testing::EmptyTestEventListener {
        void (*renew)();
        explicit Listener(void (*function)()) : renew(function) {}
        void OnTestStart(const testing::TestInfo&) override { renew(); }
    };
    testing::UnitTest::GetInstance()->listeners().Append(new Listener(renew));
    return true;
}
