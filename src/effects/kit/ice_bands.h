// Eighteen bands of cold light grow and swirl round the middle of a group, for 44 frames.
#pragma once

#include "effects/point.h"

enum class IceBands { Narrow, Wide };
void ice_bands_swirl(IceBands which, Xyz centre);
