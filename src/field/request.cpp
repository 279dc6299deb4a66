#include "field/request.h"

#include <utility>

#include "field/globals.h"

void fld_request_raise(int code, int argument) {
    app_mode_request = static_cast<ModeRequest>(code);
    app_mode_request_arg = static_cast<int16_t>(argument);
    fld_request_state = REQUEST_RAISED;
    fld.request_waiter = {};
}

void fld_request_reset() { fld_request_raise(REQ_NONE, 0); }

RequestProgress fld_request_wait(int code, int argument) {
    FieldEntityState& entity = fld.entities[fld.current_entity];
    if (std::exchange(entity.levels[entity.level].request_served, false)) return RequestProgress::Served;
    if (fld_request_pending()) return RequestProgress::Waiting;
    fld_request_raise(code, argument);
    fld.request_waiter = {fld.current_entity, entity.level};
    return RequestProgress::Raised;
}

void fld_request_finish() {
    auto [entity, level] = fld.request_waiter;
    if (entity != FIELD_NONE) fld.entities[entity].levels[level].request_served = true;
    fld_request_raise(REQ_NONE, app_mode_request_arg);
}

void fld_request_collect() {
    // The main menu answers by clearing the byte.
    if (fld_request_state == REQUEST_SERVED || !fld_request_pending()) fld_request_finish();
}

void fld_request_forget(int entity, int level) {
    fld.entities[entity].levels[level].request_served = false;
    if (fld.request_waiter.entity == entity && fld.request_waiter.level == level) fld.request_waiter = {};
}
