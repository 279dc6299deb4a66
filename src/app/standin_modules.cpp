#include "app/standin_modules.h"

#include <algorithm>

#include "engine/input.h"
#include "engine/log.h"
#include "state/modes.h"

namespace {

struct StandIn {
    MainMode mode;
    const char* name;
    MainMode next = MAIN_MODE_FIELD;
};

constexpr StandIn STAND_INS[] = {
    {MAIN_MODE_CONDOR, "condor"},
};

StandIn active;

void standin_begin(EngineContext&) {
    auto found = std::ranges::find(STAND_INS, app_next_mode, &StandIn::mode);
    // Where the mode has changed since MAIN's request (the player quits), MAIN just gets the game back.
    active = found != std::end(STAND_INS) ? *found : StandIn{app_current_mode, "nothing", app_next_mode};
    eng_log("Stand-in: %s\n", active.name);
}

// Leaves with its own mode as the current one: by that the field decides whether its scripts resume.
void standin_frame(EngineContext& ctx) {
    input_map_frame(ctx);
    app_leave_module(active.mode, active.next, ctx);
}

}  // namespace

const ModuleCallbacks STANDIN_MODULE = {.begin = standin_begin, .frame = standin_frame};
