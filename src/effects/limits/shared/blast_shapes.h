// A blast that begins as a dome of radius 4484 and height 2078, and turns into a column 15,612 high over the same base.
#pragma once

#include "effects/program.h"

void eff_blast_morph(const ModelLook& dome, int share);
