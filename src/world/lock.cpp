/*
 * Grants a level unless a higher one is held; a level already held is granted again, without being
 * counted.
 */
#include "world/lock.h"

#include "world/errors.h"

namespace {

unsigned held = 0;  // a bit for each level

}  // namespace

void wm_lock_clear() { held = 0; }

bool wm_lock_acquire(LockLevel level) {
    if (held >> level > 1) return false;
    held |= 1 << level;
    return true;
}

void wm_lock_release(LockLevel level) {
    // Only the highest level held may be released without an error.
    if (held >> level != 1) wm_error(WM_ERR_BAD_LOCK_RELEASE);
    held &= ~(1 << level);
}
