// Actors fade out and in. Whoever wants that sets ActorRequests::fade_out or fade_in; the row's next step starts it.
#pragma once

constexpr int BTL_FADE_FRAMES = 14;
inline int btl_shared_wait = BTL_FADE_FRAMES;  // how long the next fades take; scripts set it and wait as long

// Turns the row's requests into tasks of the small pool. A fade-out leaves the actor hidden. A fade-in shows it, but
// for an enemy that its formation keeps out of sight, and ends with the request to update its look.
void btl_actor_fades_start(int row);
