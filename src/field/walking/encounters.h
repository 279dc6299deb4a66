// Random battles: danger grows as the player walks, until it passes a random threshold.
#pragma once

// For every frame in which the buttons have moved the player.
void fld_encounter_check();
