#include "tests/effects/gallery/shows.h"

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
        {{"fire_wings", {215}, lists_heard({{10, 497}, {55, 500}, {150, 503}})}, 74, 213,
         {{20}, {40}, {70}, {88}, {100}, {124, CREATURE}, {137, CREATURE}, {160, CREATURE}, {180, CREATURE}}},
        {{"falling_bird", {91}, lists_heard({{1, 507}})}, 30, 90,
         {{25, TARGETS}, {32}, {36, CREATURE}, {40}, {42}, {44}, {52, CREATURE}, {60}, {85, CREATURE}}},
    };
    // clang-format on
}

GalleryRows summon_rows() {
    GalleryRows rows;
    for (ShowRow& show : summon_shows()) {
        for (const ShowScene& scene : show.scenes) show.gallery.sheet.push_back(scene.frame);
        rows.push_back(show.gallery);
    }
    return rows;
}
