#include "tests/effects/gallery/rows.h"

GalleryRows item_rows() {
    return {
        // name, frames of hits, {frame, sound}s, runs, frames of hits on three targets
        {.name = "smoke_screen", .sounds = {{0, 609}}, .runs = 37, .who = WhoIsHit::Nobody},
        {.name = "echo_swarm",
         .hits = {15},
         .sounds = {{0, 308}},
         .runs = 22,
         .hits_on_three = {15, 15, 15},
         .aimed = Aimed::AtOwnSide},
        {"thrown_greens", {39}, {{15, 204}}, 40, {39, 39, 39}},
    };
}
