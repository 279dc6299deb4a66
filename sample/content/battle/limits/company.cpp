// The limits of Ilsa, Pell, Odile, Hollis, Junia and Wick.
#include "sample/content/battle/limits/acts.h"

namespace sample {
namespace {

void flourish(Routine& routine) { routine.swing(3, 5).hold(12).leap(15, 23, 600).rest(28); }

}  // namespace

LimitActs ilsa_limits() {
    return {
        {21, 0, limit_in_place(), flourish}, {22, 1, limit_in_place(), flourish}, {23, 2, limit_in_place(), flourish},
        {24, 3, limit_in_place(), flourish}, {25, 4, limit_in_place(), flourish}, {26, 5, limit_in_place(), flourish},
        {27, 6, limit_in_place(), flourish},
    };
}

LimitActs pell_limits() {
    return {
        {28, 0, limit_in_place(), flourish}, {29, 1, limit_in_place(), flourish}, {30, 2, limit_in_place(), flourish},
        {31, 3, limit_in_place(), flourish}, {32, 4, limit_in_place(), flourish}, {33, 5, limit_in_place(), flourish},
        {34, 6, limit_in_place(), flourish},
    };
}

LimitActs odile_limits() {
    return {
        {35, 0, limit_in_place(), flourish}, {36, 1, limit_in_place(), flourish}, {37, 2, limit_in_place(), flourish},
        {38, 3, limit_in_place(), flourish}, {39, 4, limit_in_place(), flourish}, {40, 5, limit_in_place(), flourish},
        {41, 6, limit_in_place(), flourish},
    };
}

LimitActs hollis_limits() {
    return {
        {42, 0, limit_in_place(), flourish},
    };
}

LimitActs junia_limits() {
    return {
        {45, 0, limit_in_place(), flourish},
        {46, 1, limit_in_place(), flourish},
        {47, 2, limit_in_place(), flourish},
        {48, 3, limit_in_place(), flourish},
    };
}

LimitActs wick_limits() {
    return {
        {49, 0, limit_in_place(), flourish}, {50, 1, limit_in_place(), flourish}, {51, 2, limit_in_place(), flourish},
        {52, 3, limit_in_place(), flourish}, {53, 4, limit_in_place(), flourish}, {54, 5, limit_in_place(), flourish},
        {55, 6, limit_in_place(), flourish},
    };
}

}  // namespace sample
