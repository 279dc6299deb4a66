// The limits of Maren, Tobrik and Corvin, and the spells of Junia's shapes.
#include "sample/content/battle/limits/acts.h"

namespace sample {
namespace {

void flourish(Routine& routine) { routine.swing(3, 5).hold(12).leap(15, 23, 600).rest(28); }

}  // namespace

LimitActs maren_limits() {
    return {
        {0, 0, limit_in_place(), flourish},
        {1, 1, limit_in_place(), flourish},
        {2, 2, limit_in_place(), flourish},
        {3, 3, limit_in_place(), flourish},
        {4, 4, limit_in_place(), flourish},
        {5, 5, limit_in_place(), flourish},
        {6, 6, limit_in_place(), flourish},
        {77, 5, {}, flourish},
        {79, 2, {}, flourish},
    };
}

LimitActs tobrik_limits() {
    return {
        {7, 0, limit_in_place(), flourish},  {8, 1, limit_in_place(), flourish},  {9, 2, limit_in_place(), flourish},
        {10, 3, limit_in_place(), flourish}, {11, 4, limit_in_place(), flourish}, {12, 5, limit_in_place(), flourish},
        {13, 6, limit_in_place(), flourish},
    };
}

LimitActs corvin_limits() {
    return {
        {14, 0, limit_in_place(), flourish}, {15, 1, limit_in_place(), flourish}, {16, 2, limit_in_place(), flourish},
        {17, 3, limit_in_place(), flourish}, {18, 4, limit_in_place(), flourish}, {19, 5, limit_in_place(), flourish},
        {20, 6, limit_in_place(), flourish},
    };
}

LimitActs junia_shape_spells() { return {}; }

}  // namespace sample
