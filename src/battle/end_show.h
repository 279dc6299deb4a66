// What is seen and heard when a battle is decided: the music, the last camera, and the party's looks.
#pragma once

// In each scene step. Does each of its things once.
void btl_end_presentation();
