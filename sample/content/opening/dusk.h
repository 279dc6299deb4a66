// The opening's background: a castle above a lake, just after sunset. Its corners are dim enough for the names, and
// light enough for their shadows.
#pragma once

#include "sample/picture.h"

namespace sample {

const Picture& dusk_landscape();  // 640 x 480

}  // namespace sample
