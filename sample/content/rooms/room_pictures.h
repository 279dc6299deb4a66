// The painted pictures of the rooms, and the hand and arrows that are drawn over them.
#pragma once

#include "sample/formats/field.h"
#include "sample/game.h"
#include "sample/painter.h"

namespace sample {

FieldPictures square_sections();
FieldPictures wood_sections();
FieldPictures fair_sections();
FieldPictures yard_sections();
FieldPictures blank_sections();  // no palettes and no tiles, for rooms that nobody looks at

// What the sections are cut from, already in the few colours that they can hold.
struct SquarePicture {
    Painting painting;
    Picture open_door;                // lies over it
    Picture lamp_glow;                // is added to it
    Picture dusk, open_door_at_dusk;  // are added to what is left of it in the dark
};
SquarePicture square_picture();

struct WoodPicture {
    Painting painting;
    Picture starlight;  // is added to it
    Picture mist;       // likewise, and repeats
};
WoodPicture wood_picture();

void add_hand_pictures(Game& game);

}  // namespace sample
