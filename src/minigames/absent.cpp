#include "minigames/absent.h"

#include "engine/log.h"
#include "minigames/visit.h"

namespace {

// The snowboard has two modes, and the field's scripts resume after only one of them.
MainMode snow_mode = MAIN_MODE_SNOWBOARD;

}  // namespace

void bike_begin(EngineContext&) { eng_log("The motorbike chase is not part of this system.\n"); }
void bike_end(EngineContext&) {}
void bike_frame(EngineContext& ctx) { minigame_leave(MAIN_MODE_BIKE, ctx); }

void snow_begin(EngineContext&) {
    eng_log("The snowboard game is not part of this system.\n");
    snow_mode = app_next_mode == MAIN_MODE_SNOWBOARD_ALT ? MAIN_MODE_SNOWBOARD_ALT : MAIN_MODE_SNOWBOARD;
}
void snow_end(EngineContext&) {}
void snow_frame(EngineContext& ctx) { minigame_leave(snow_mode, ctx); }

void absent_on_message(const WindowMessage&, EngineContext&) {}
