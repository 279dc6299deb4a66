// Up to fifteen strikes from all sides, each with a green ribbon behind the weapon's hand.
#pragma once

#include "effects/limits/shared/strike_run.h"

void eff_ribbon_strikes(int attacker, int count, BlowAction show);
