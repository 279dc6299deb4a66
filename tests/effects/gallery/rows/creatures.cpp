#include "tests/effects/gallery/rows.h"

namespace {

// With the target for its only candidate, the pointer lands with its 48th step.
std::vector<Heard> clicks_and_knell() {
    std::vector<Heard> sounds = {{94, 420}};
    for (int frame = 0; frame < 40; frame++) sounds.push_back({frame, 483});
    for (int frame : {41, 43, 46, 49, 53, 57, 63, 69}) sounds.push_back({frame, 483});
    return sounds;
}

}  // namespace

GalleryRows creature_rows() {
    return {
        // name, frames of hits, {frame, sound}s, runs, frames of hits on three targets
        {.name = "hopper",
         .hits = {54},
         .sounds = {{1, 415}, {17, 414}},
         .runs = 60,
         .hits_on_three = {54, 54, 54},
         .differs = SPARE_ENTRIES},
        // Its last two sounds go by the distance of the target.
        {.name = "pouncing_hopper", .sounds = {{0, 417}, {17, 415}, {33, 153}, {43, 425}}, .who = WhoIsHit::First},
        {.name = "reaper",
         .hits = {70},
         .sounds = {{0, 421}, {31, 420}, {54, 419}},
         .runs = 106,
         .hits_on_three = {70, 70, 70},
         .sheet = {12, 26, 36, 50, 55, 57, 58, 60, 62, 66, 80, 94}},
        {.name = "reaper.limit",
         .hits = {70},
         .sounds = {{0, 421}, {31, 420}, {54, 419}, {70, 424}},
         .runs = 106,
         .hits_on_three = {70, 70, 70},
         .sheet = {12, 26, 36, 50, 55, 57, 58, 60, 62, 66, 80, 94},
         .action = {COMMAND_LIMIT, 61}},
        {.name = "light_figure",
         .hits = {60},
         .sounds = {{0, 423}},
         .runs = 76,
         .hits_on_three = {60, 60, 60},
         .aimed = Aimed::AtOwnSide},
        {.name = "falling_light_figure",
         .hits = {60},
         .sounds = {{0, 423}},
         .runs = 76,
         .hits_on_three = {60, 60, 60},
         .aimed = Aimed::AtOwnSide},
        {.name = "dipping_figure",
         .hits = {40},
         .sounds = {{0, 382}},
         .runs = 45,
         .hits_on_three = {40, 40, 40},
         .aimed = Aimed::AtOwnSide},
        {.name = "enemy_dipping_figure",
         .hits = {40},
         .sounds = {{0, 382}},
         .runs = 45,
         .hits_on_three = {40, 40, 40},
         .aimed = Aimed::AtOwnSide},
        {.name = "roulette",
         .hits = {113},
         .sounds = clicks_and_knell(),
         .runs = 127,
         .who = WhoIsHit::First,
         .prepare = [](const Cast&) { btl_masks = {}; }},
        {.name = "dooming_imp", .hits = {36}, .sounds = {{17, 420}}, .runs = 50, .who = WhoIsHit::First},
    };
}
