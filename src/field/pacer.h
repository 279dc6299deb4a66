// Holds the field at 30 logic frames a second. Frames fall due a period apart, however long each takes. After one that
// ran past the next one's time, that next frame isn't drawn, and one more follows it in the same turn of the main loop.
#pragma once

#include "platform/clock.h"

struct EngineContext;

constexpr Ticks FIELD_FRAME_PERIOD = TICKS_PER_SECOND / 30;

// The next frame is due now. For when the field begins, and after a map has been loaded.
void fld_pacer_reset();

// Ends a frame whose logic has run: draws it and waits for the next one's time. `catch_up` runs the logic of the extra
// frame, and answers false when that has left the field or the map.
void fld_frame_present(EngineContext& ctx, bool (*catch_up)(EngineContext&));

// For an extra frame that leaves the field.
void fld_frame_draw_last(EngineContext& ctx);
