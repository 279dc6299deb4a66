// The buttons as the field sees them. They are latched until a frame has been drawn, so that all logic frames between
// two pictures see a button that was down in any of them.
#pragma once

#include <cstdint>

#include "engine/context.h"

// Once a logic frame: reads the devices, brings `fld_pads` up to date and answers the latched buttons.
uint32_t fld_input_mask(EngineContext& ctx);

void fld_input_latches_clear();
