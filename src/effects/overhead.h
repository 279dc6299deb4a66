// What floats above an actor: a countdown or a status icon, and the marker of whoever is being given a command.
#pragma once

// For ArenaHooks::draw_overhead.
void eff_actor_overhead_draw(int row);
