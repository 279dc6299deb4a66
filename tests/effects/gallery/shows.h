// The summons' table, in rows/summons.cpp. Each show gives a row of the gallery, and a case of summons/shows_test.cpp.
#pragma once

#include "tests/effects/gallery/rows.h"

// What must project into the view in a scene.
enum Subject { SCENERY, CREATURE, TARGETS };

struct ShowScene {
    int frame;
    Subject subject = SCENERY;
    int part = 0;  // of the creature
};

struct ShowRow {
    GalleryRow gallery;            // its sheet is made of the scenes
    int entrance = -1, exit = -1;  // the frames in which the creature is asked for and dismissed; -1: it has none
    std::vector<ShowScene> scenes = {};
};
std::vector<ShowRow> summon_shows();

// Preloaded lists, each as {frame, first id, count}, whose ids follow each other.
struct ListHeard {
    int frame, first, count = 3;
};
inline std::vector<Heard> lists_heard(const std::vector<ListHeard>& lists) {
    std::vector<Heard> heard;
    for (const ListHeard& list : lists)
        for (int n = 0; n < list.count; n++) heard.push_back({list.frame, list.first + n});
    return heard;
}
