// Raising a mode request and waiting for it. There is one request at a time. The script that waits for it may be
// interrupted meanwhile, so a served request is noted for that script and the request byte is free again at once.
#pragma once

#include "state/request.h"

inline bool fld_request_pending() { return app_mode_request != REQ_NONE; }

// Takes the place of whatever is pending; nobody waits for it.
void fld_request_raise(int code, int argument);

enum class RequestProgress { Raised, Waiting, Served };

// For the running script, frame after frame: raises the request as soon as none is pending, then waits for it.
RequestProgress fld_request_wait(int code, int argument);

// Ends the pending request as served.
void fld_request_finish();

// At the start of a script frame: ends the pending request if it has been served.
void fld_request_collect();

// Another script starts at that level, and must not get the answer meant for the last one.
void fld_request_forget(int entity, int level);

void fld_request_reset();
