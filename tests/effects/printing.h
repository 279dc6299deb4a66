// Points in the tests' messages.
#pragma once

#include <gtest/gtest.h>

#include "effects/point.h"

inline void PrintTo(const Xyz& point, std::ostream* out) {
    *out << '(' << point.x << ", " << point.y << ", " << point.z << ')';
}

// But for what the cuts toward zero lose.
inline testing::AssertionResult near(Xyz is, Xyz should, int within = 3) {
    if (eff_length(is - should) <= within) return testing::AssertionSuccess();
    return testing::AssertionFailure() << testing::PrintToString(is) << " is not near "
                                       << testing::PrintToString(should);
}
