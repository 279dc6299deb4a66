// Who may load: whoever holds a level keeps the lower ones out.
#pragma once

enum LockLevel { LOCK_TERRAIN = 0, LOCK_PARTY_MODEL = 2, LOCK_LEAVING = 3 };

void wm_lock_clear();
bool wm_lock_acquire(LockLevel level);
void wm_lock_release(LockLevel level);
