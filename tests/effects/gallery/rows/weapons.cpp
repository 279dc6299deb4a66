/*
 * Describes throws of weapons, and one of coins, as rows of the gallery with the frames and sounds
 * of their hits. thrown() fills in what the weapons share, and a row can pass it a prepare
 * function that settles the next random number.
 */
#include "engine/random.h"
#include "tests/effects/gallery/rows.h"

namespace {

// Tries seeds 1, 2, 3 and so on until the first number drawn leaves the remainder SIDE.
// Studio::play seeds the generator before it calls prepare, so it doesn't undo this choice.
template <int SIDE>
void next_toss_is(const Cast&) {
    unsigned seed = 0;
    do eng_srand(++seed);
    while (eng_rand() % 2 != SIDE);
    // The search has used up the number it tested, so the seed is set again to make that number
    // the next one drawn.
    eng_srand(seed);
}

// It strikes the first target only, with a sound. Most of it is over in a few frames.
GalleryRow thrown(const char* name, int id, int hit, int sound, std::vector<Heard> sounds = {},
                  void (*prepare)(const Cast&) = nullptr) {
    // The hit's sound goes last: thrown_stars.returning gets {6, 345} and then {20, 345}.
    sounds.push_back({hit, sound});
    return {.name = name,
            .hits = {hit},
            .sounds = sounds,
            .runs = 31,
            .sheet = {1, 2, 3, 4, 6, 8, 10, 12, 15, 18, 22, 26},
            .who = WhoIsHit::First,
            .differs = SPARE_ENTRIES,
            .action = id < 0 ? GalleryAction{} : GalleryAction{COMMAND_HURL, id},
            .prepare = prepare};
}
// Being negative, it makes thrown() leave the row's action empty.
constexpr int ALL_ITS_IDS = -1;

}  // namespace

GalleryRows weapon_rows() {
    return {
        thrown("thrown_swords", ALL_ITS_IDS, 4, 18),
        thrown("thrown_gun_arms", ALL_ITS_IDS, 13, 484),
        thrown("thrown_gun_arms.tumbling", 33, 18, 484),
        thrown("thrown_rods", ALL_ITS_IDS, 6, 50, {}, next_toss_is<0>),
        thrown("thrown_rods.whirling", 65, 5, 50, {}, next_toss_is<1>),
        thrown("thrown_spears", ALL_ITS_IDS, 11, 342),
        thrown("thrown_spears.thrust", 76, 5, 342),
        thrown("thrown_spears.ribbons", 85, 6, 342),
        thrown("thrown_stars", ALL_ITS_IDS, 7, 345),
        thrown("thrown_stars.returning", 88, 20, 345, {{6, 345}}),
        thrown("thrown_stars.volley", 95, 26, 341,
               {{11, 345}, {12, 345}, {13, 345}, {14, 345}, {15, 345}, {16, 345}, {17, 345}}),
        thrown("thrown_megaphones", ALL_ITS_IDS, 21, 225),
        thrown("thrown_guns", ALL_ITS_IDS, 17, 274),
        {.name = "coins",
         .hits = {25},
         .sounds = {{0, 672}},
         .runs = 31,
         .hits_on_three = {25, 25, 25},
         .differs = SPARE_ENTRIES},
    };
}
