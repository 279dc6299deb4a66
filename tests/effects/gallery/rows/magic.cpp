#include "tests/effects/gallery/rows.h"

GalleryRows magic_rows() {
    return {
        // name, frames of hits, {frame, sound}s, runs, frames of hits on three targets
        {"breaking_shell", {22}, {{0, 127}}, 30, {22, 25, 28}},
        {"flames", {0}, {{0, 9}}, 18, {0, 0, 0}},
        {"ice_block", {79}, {{4, 452}, {4, 453}}, 98, {79, 79, 79}},
    };
}
