#include "tests/effects/gallery/rows.h"

GalleryRows enemy_rows() {
    return {
        // name, frames of hits, {frame, sound}s, runs, frames of hits on three targets
        {.name = "strafing",
         .sounds = {{0, 487},
                    {1, 487},
                    {2, 487},
                    {3, 487},
                    {4, 487},
                    {5, 487},
                    {6, 487},
                    {7, 487},
                    {8, 487},
                    {9, 487},
                    {10, 487},
                    {11, 487},
                    {12, 487},
                    {13, 487},
                    {14, 487},
                    {15, 487},
                    {16, 551}},
         .who = WhoIsHit::Nobody},
    };
}
