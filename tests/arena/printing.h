// Points in the messages of failed tests.
#pragma once

#include <gtest/gtest.h>

#include "model/fixed.h"

inline void PrintTo(const PsxSVector& v, std::ostream* out) { *out << '(' << v.x << ", " << v.y << ", " << v.z << ')'; }

inline testing::AssertionResult within(int slack, const PsxSVector& a, const PsxSVector& b) {
    if (std::max({std::abs(a.x - b.x), std::abs(a.y - b.y), std::abs(a.z - b.z)}) <= slack)
        return testing::AssertionSuccess();
    return testing::AssertionFailure() << testing::PrintToString(a) << " is not near " << testing::PrintToString(b);
}
