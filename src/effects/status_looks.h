// How an actor's lasting statuses show on its body: a pulsing tint, its pace, a spin, a turned back.
#pragma once

// Once a logic step for every actor, also in a pause.
void eff_actor_status_look_update(int row);
