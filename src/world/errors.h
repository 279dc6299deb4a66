// Faults of scripts and files. Play goes on after each, and each is logged once a visit.
#pragma once

#include <string>

enum WmError {
    WM_ERR_BAD_SAVE_SUM = 2,
    WM_ERR_NO_FREE_ENTITY = 50,
    WM_ERR_STACK_EMPTY = 62,
    WM_ERR_ODD_WORD = 63,
    WM_ERR_NOT_REFERENCE = 64,
    WM_ERR_CALLS_TOO_DEEP = 65,
    WM_ERR_NO_FOCUS = 67,
    WM_ERR_NO_BORDER_EDGE = 72,
    WM_ERR_TRACK_FULL = 73,
    WM_ERR_BAD_LOCK_RELEASE = 80,
};

void wm_error(WmError code);
void wm_log_once(const std::string& what);
void wm_errors_forget();
