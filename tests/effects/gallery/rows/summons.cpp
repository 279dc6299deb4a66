#include "tests/effects/gallery/shows.h"

std::vector<ShowRow> summon_shows() {
    // clang-format off
    return {
        // {name, frames of hits, sounds}, entrance, exit, scenes
        {{"running_bird", {135}, lists_heard({{5, 589}, {65, 592}})}, 4, 133,
         {{28, CREATURE}, {35, CREATURE}, {60, TARGETS}, {68}, {79}, {100, CREATURE, 13}}},
        {{"falling_bird", {91}, lists_heard({{1, 507}})}, 30, 90,
         {{25, TARGETS}, {36, CREATURE}, {44}, {52, CREATURE}, {60}, {85, CREATURE}}},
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
