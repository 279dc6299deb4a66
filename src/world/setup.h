// Loading a map and putting everything in its place, for the entry in `wm_entry`.
#pragma once

bool wm_set_up();  // false when a file that it needs is missing
