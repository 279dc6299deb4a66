#include "world/errors.h"

#include <set>

#include "engine/log.h"

namespace {

std::set<std::string> logged;

}  // namespace

void wm_error(WmError code) { wm_log_once("error " + std::to_string(code)); }

void wm_log_once(const std::string& what) {
    if (logged.insert(what).second) eng_log("World map: %s\n", what.c_str());
}

void wm_errors_forget() { logged.clear(); }
