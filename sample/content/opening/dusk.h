// The opening's background: a castle above a lake, just after sunset. Its corners are dark, for the names.
#pragma once

#include "sample/picture.h"

namespace sample {

const Picture& dusk_landscape();  // 640 x 480

}  // namespace sample
