// The shots that open a fight. Each ends at one of the fight's placements.
#pragma once

#include "arena/camera/scripts.h"

constexpr int BCAM_INTRO_COUNT = 103;

// An id that doesn't exist is a cut to placement 0.
ByteView bcam_intro_script(CameraPoint kind, int id);
