// The parts of the upheaval that need none of its files.
#pragma once

#include "effects/point.h"

namespace upheaval {

// curtains.cpp: three curtains of light hang across the field from the attacker's middle, and narrow away.
void hang_curtains(Xyz heart);

// tumble.cpp: the target is hurled into the air, lands on its head, and is hit there.
void hurl(int row);

}  // namespace upheaval
