// The two things that the arena asks of the layers above it. The battle fills them in; an empty hook is skipped.
#pragma once

struct ArenaHooks {
    // One frame of the row's animation script, from the table of the actor's model, which may be null.
    void (*run_script)(int row) = nullptr;
    // Icons, counters and the turn marker. The actor has just been posed, and the current matrix is that of battle
    // space.
    void (*draw_overhead)(int row) = nullptr;
};
inline ArenaHooks btl_hooks;

inline void btl_run_script(int row) {
    if (btl_hooks.run_script) btl_hooks.run_script(row);
}
