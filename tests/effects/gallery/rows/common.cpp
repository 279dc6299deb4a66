#include "arena/actor.h"
#include "effects/common/gun_fire.h"
#include "tests/effects/gallery/rows.h"

namespace {

GalleryRow glitter(const char* name, int sound, int hit = 29) {
    return {.name = name,
            .hits = {hit},
            .sounds = {{0, sound}},
            .hits_on_three = {hit, hit, hit},
            .aimed = Aimed::AtOwnSide};
}

}  // namespace

GalleryRows common_rows() {
    return {
        // name, frames of hits, {frame, sound}s, runs, frames of hits on three targets
        glitter("glitter_green", 6),
        glitter("glitter_mint", 7),
        glitter("glitter_blue", 8),
        glitter("glitter_violet", 31),
        glitter("glitter_azure", 31),
        glitter("glitter_rose", 382),
        glitter("glitter_gold", 91),
        glitter("glitter_yellow_green", 358),
        glitter("glitter_mixed", 69),
        glitter("glitter_wide", 92, 15),
        {"spark_burst", {10}, {{0, 139}}, 26, {10, 10, 10}},
        {"glitter_rain", {30}, {{0, 286}}, 0, {30, 30, 30}},
        {.name = "screen_shatter",
         .sounds = {{0, 93}},
         .runs = 96,
         .sheet = {0, 2, 10, 20, 29, 30, 32, 35, 38, 42, 48, 70},
         .who = WhoIsHit::Nobody,
         .differs = CHANGES_ACTORS | CHANGES_STAGE},
        {"rainbow_rings", {50}, {{0, 163}}, 60, {50, 54, 58}},
        {.name = "growth",
         .sounds = {{0, 41}},
         .runs = 31,
         .aimed = Aimed::AtItself,
         .who = WhoIsHit::Nobody,
         .differs = CHANGES_ACTORS},
        {.name = "turning_creature",
         .hits = {77},
         .sounds = {{21, 611}, {29, 611}, {37, 611}, {44, 611}, {48, 8}, {50, 611}},
         .aimed = Aimed::AtOwnSide},
        {.name = "striding_creature",
         .hits = {60},
         .sounds = {{28, 204}, {33, 204}, {38, 204}, {58, 454}},
         .runs = 76,
         .sheet = {6, 14, 27, 32, 37, 48, 55, 59, 61, 63, 66, 75}},
        {.name = "thrown_mark", .hits = {1}, .sounds = {{0, 20}}, .hits_on_three = {1, 2, 3}, .differs = OUTLIVES},
        {.name = "gun_fire",
         .sheet = {0, 1, 2, 3, 4, 5, 8, 9, 12, 13, 16, 17},
         .who = WhoIsHit::Nobody,
         .start = [](const Cast& cast) { eff_mgun_fire(cast.attacker, WEAPON_BONE, 800, 0, 18); }},
        {.name = "plain_hit", .hits = {0}, .runs = 1, .hits_on_three = {0, 4, 8}, .sheet = {0}, .differs = NO_PICTURE},
    };
}
