// The hand that points at the player. It is written into the field's sprite batch.
#pragma once

#include <optional>

#include "graphics/quads.h"

// The assist button switches the hand on and off. A frame that isn't drawn calls this in place of the next.
void fld_pointer_toggle();
void fld_pointer_toggle_draw();

// Where the hand is now; nothing while it is hidden.
std::optional<ScreenRect> fld_pointer_quad();
