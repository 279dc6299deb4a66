/*
 * Tables the summons' shows frame by frame and turns them into rows of the gallery. summon_shows()
 * gives the hits and sounds of a show, the span in which its creature is there, and the scenes to
 * look at; summon_rows() fills the sheets with the frames of those scenes and puts the boss's row,
 * which has a sheet of its own, in front. Studio starts a summon 15 frames before frame 0, so the
 * frames here don't count from the start of the effect.
 */
#include "arena/action.h"
#include "tests/arena/fixture/battlefield.h"
#include "tests/effects/gallery/shows.h"

namespace {

// Puts the six common lists after the ones given, so the result isn't in order of frames: {259,
// 419, 1} comes out ahead of the sounds of frame 10. Each common list stands for three ids, such
// as 569, 570 and 571 at frame 10.
std::vector<Heard> riders_sounds(std::vector<ListHeard> lists = {}) {
    lists.insert(lists.end(), {{10, 569}, {145, 572}, {215, 583}, {230, 583}, {245, 583}, {274, 586}});
    return lists_heard(lists);
}

// OUTLIVES makes Studio::changes stop after its check of the matrix stack, so the rest of what
// this run leaves behind isn't reported. The list of sounds comes to 730 and 731, both at frame 0.
GalleryRow boss_row() {
    return {.name = "boss_breakup",
            .sounds = lists_heard({{0, 730, 2}}),
            .runs = 750,
            .sheet = {20, 75, 120, 199, 209, 280, 400, 470, 520, 560, 600, 705},
            .who = WhoIsHit::Nobody,
            .differs = CHANGES_ACTORS | CHANGES_STAGE | OUTLIVES | WRITES_TO_THE_LOG,
            .set_up = [](BattlefieldSetup& setup) {
                // Replaces the whole list, so these three foes are the only ones set up.
                setup.foes = {{331, 0, -1100}, {0, 5000}, {0, -5000}};
            }};
}
// Connects just those targets that stand in rows 4 and 6. It has to run as prepare, since Studio's
// set_action clears btl_connected_mask before that.
void catch_first_and_last(const Cast& cast) { btl_connected_mask = cast.targets & (row_bit(4) | row_bit(6)); }

}  // namespace

// Scenes that look for the CREATURE lie between their row's entrance and exit: falling_bird looks
// at 36, 52 and 85, within 30 to 90. thirteen_strikes has no creature, and its thirteen hits match
// .results = 13. A list of sounds that is shorter than three needs its count: {85, 615, 2} stands
// for 615 and 616, and the next list starts at 617. Rows that set more than the first three fields
// name them, and must keep the order in which GalleryRow declares them.
std::vector<ShowRow> summon_shows() {
    // clang-format off
    return {
        // {name, frames of hits, sounds}, entrance, exit, scenes
        {{"running_bird", {135}, lists_heard({{5, 589}, {65, 592}})}, 4, 133,
         {{35, CREATURE}, {42, CREATURE}, {60, TARGETS}, {68}, {79}, {100, CREATURE, 13}}},
        {{"snow_and_ice", {235}, lists_heard({{5, 612}, {85, 615, 2}, {170, 617}, {200, 620}})}, 34, 198,
         {{25}, {60}, {80}, {115}, {150, CREATURE, 48}, {172}, {185, CREATURE}, {215, TARGETS}, {232, TARGETS}}},
        {{"fire_dive", {197}, lists_heard({{4, 428}, {44, 431}, {94, 434}, {162, 437}})}, 14, 182,
         {{16}, {25}, {50}, {75, CREATURE, 5}, {130, CREATURE, 5}, {157}, {170}, {186, TARGETS}, {202, TARGETS}}},
        {{"lightning_cage", {305}, lists_heard({{10, 623}, {90, 626}, {180, 629}, {268, 632}})}, 229, 333,
         {{30}, {58}, {74}, {90}, {110}, {128}, {150}, {185}, {225}, {245, CREATURE}, {270}, {290, TARGETS}}},
        {{"lightning_rock", {239}, lists_heard({{4, 314}, {24, 317}, {104, 320}, {114, 323}, {184, 326}})}, 104, 209,
         {{20}, {30}, {70}, {95}, {140, CREATURE}, {180, CREATURE, 45}, {190, CREATURE, 45}, {205, CREATURE}, {242, TARGETS}}},
        {{"tipping_slab", {184}, lists_heard({{4, 329}, {19, 332}, {134, 335}, {164, 338}})}, 19, 134,
         {{12}, {25}, {55, CREATURE}, {92}, {115, CREATURE}, {140, TARGETS}, {153}, {168}, {176, TARGETS}}},
        {{"great_wave", {208}, {{0, 19}, {105, 14}, {105, 17}}}, 60, 193,
         {{40}, {66}, {88, CREATURE, 8}, {99, CREATURE}, {120, CREATURE, 8}, {175, CREATURE, 8}, {190}, {203}, {215, TARGETS}}},
        {{"scorching_beams", {291}, lists_heard({{5, 525}, {85, 528}, {155, 531}, {215, 534}})}, 43, 289,
         {{22}, {35}, {70, CREATURE}, {95, CREATURE}, {130}, {182, CREATURE}, {196}, {221}, {228}, {248}, {260}, {275}}},
        {{.name = "glutton_whirlwind", .sounds = lists_heard({{5, 538}, {120, 541}, {280, 544}, {310, 547}}), .prepare = catch_first_and_last}, 74, 308,
         {{50}, {80}, {110, CREATURE}, {160}, {175}, {215}, {260, CREATURE}, {290}, {300}, {325, TARGETS}, {345}, {370}}},
        {{.name = "lifted_floor", .hits = {561}, .sounds = lists_heard({{5, 648}, {170, 651}, {388, 654}, {520, 657}}), .differs = WRITES_TO_THE_LOG}, 207, 518,
         {{20, TARGETS}, {30, TARGETS}, {55, TARGETS}, {80}, {125}, {200, TARGETS}, {300, CREATURE}, {365}, {405}, {450}, {472}, {505, TARGETS}, {526}, {535}, {570, TARGETS}}},
        {{"fire_wings", {215}, lists_heard({{10, 497}, {55, 500}, {150, 503}})}, 74, 213,
         {{20}, {40}, {70}, {88}, {100}, {124, CREATURE}, {137, CREATURE}, {160, CREATURE}, {180, CREATURE}}},
        {{"falling_bird", {91}, lists_heard({{1, 507}})}, 30, 90,
         {{25, TARGETS}, {32}, {36, CREATURE}, {40}, {42}, {44}, {52, CREATURE}, {60}, {85, CREATURE}}},
        {{.name = "sword_rider", .hits = {259}, .sounds = riders_sounds(), .hits_on_three = {259, 274, 289}}, 84, 318,
         {{60}, {130, CREATURE}, {160}, {180, CREATURE}, {198, CREATURE}, {220, CREATURE, 18}, {235, CREATURE, 18},
          {251, CREATURE, 18}, {255}, {268, TARGETS}, {308}, {314}}},
        {{.name = "sword_rider.cuts", .sounds = riders_sounds({{259, 419, 1}}), .who = WhoIsHit::Nobody,
          .differs = CHANGES_ACTORS, .prepare = [](const Cast& cast) { btl_ko_mask = cast.targets; }}, 84, 318,
         {{261, TARGETS}, {267, TARGETS}, {282}}},
        {{"sky_breath", {330}, lists_heard({{10, 636}, {145, 639}, {255, 642}, {315, 645}})}, 84, 313,
         {{50}, {120, CREATURE, 6}, {150, CREATURE}, {195, CREATURE, 6}, {270, CREATURE, 6}, {290}, {300}, {310}, {325, TARGETS}}},
        {{"crater_gate", {417}, lists_heard({{5, 660}, {178, 663}, {276, 666}, {348, 669}})}, 231, 376,
         {{45}, {70}, {90}, {132}, {150}, {200}, {212}, {217}, {260, CREATURE, 5}, {300, CREATURE, 5}, {360, CREATURE, 5}, {400, TARGETS}}},
        {{"ray_from_space", {755}, lists_heard({{5, 674}, {240, 677}, {440, 680}, {595, 683}, {665, 686}})}, 264, 563,
         {{56}, {66}, {80}, {262}, {290, CREATURE}, {330, CREATURE}, {380, CREATURE}, {425, CREATURE}, {490, CREATURE, 6},
          {520}, {540}, {560}, {600}, {630}, {670}, {678}, {690}, {715}}},
        {{.name = "thirteen_strikes", .hits = {165, 219, 274, 324, 371, 401, 479, 519, 637, 703, 774, 835, 1007},
          .sounds = {{15, 689}, {105, 692}, {189, 694}, {233, 696}, {307, 698}, {336, 700}, {387, 702}, {429, 724},
                     {503, 706}, {536, 708}, {667, 710}, {738, 712}, {809, 714}, {850, 716}, {900, 719}, {1080, 728}},
          .who = WhoIsHit::Listed, .results = 13}, -1, -1,
         {{24, TARGETS}, {40}, {65}, {164, TARGETS}, {170}, {218}, {270}, {323}, {370}, {400}, {474}, {518}, {600}, {630, TARGETS},
          {702}, {773}, {834}, {958}, {1006}, {1085}, {1092}}},
        {{.name = "spear_rider", .hits = {365},
          .sounds = lists_heard({{5, 595}, {130, 598, 2}, {190, 600}, {300, 603}, {365, 606}}), .who = WhoIsHit::First}, 99, 338,
         {{60}, {118, CREATURE}, {150, CREATURE}, {186, CREATURE}, {196}, {228, CREATURE, 8}, {258}, {270}, {276}, {290}, {308},
          {326}, {363}, {365}, {370, TARGETS}}},
    };
    // clang-format on
}

GalleryRows summon_rows() {
    GalleryRows rows = {boss_row()};
    for (ShowRow& show : summon_shows()) {
        // The table leaves the sheets empty, so each ends up with just the frames of its scenes,
        // in their order: falling_bird gets 25, 32, 36 and so on to 85. This changes only the
        // vector returned to this loop, not what another call of summon_shows() gives.
        for (const ShowScene& scene : show.scenes) show.gallery.sheet.push_back(scene.frame);
        rows.push_back(show.gallery);
    }
    return rows;
}
