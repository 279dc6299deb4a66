// Where a shot comes down: a dome of light turns and swells for 30 frames, a ring runs out, and fragments bounce about.
#pragma once

#include "effects/program.h"

enum class DomeKind {
    Twin,     // two shells turn against each other over a ring of sparks, and fade
    Lasting,  // the same without fading
    Burning,  // one shell with a fire in it, over a ring of smoke
};

struct DomeBlast {
    DomeKind kind;
    ModelLook shell, light, ring;
    SpriteLook rim;  // the sparks or the smoke
    SpriteLook fragments, fading_fragments;
    ModelLook fire = {};
};
void eff_dome_blast(const DomeBlast& blast, Xyz above);
