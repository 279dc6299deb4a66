// The serpent of the marsh: it roams, makes for a player who wades in, and calls the script when it gets there.
#pragma once

#include "world/geometry.h"

struct WmMesh;

void wm_chaser_reset();
void wm_chaser_start();  // a second call does nothing
bool wm_chaser_active();
WmVector wm_chaser_head();

void wm_chaser_probe(const WmMesh& mesh);  // for each mesh that is shown
void wm_chaser_step();

// From which side the player last stepped into the marsh.
bool wm_chaser_east_entry();
