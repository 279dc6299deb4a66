// Those who are not people. Each gives a figure and a few poses, and its moves follow. Here are the five monsters and
// the frog; the root and the kings have files of their own.
#pragma once

#include "sample/battle_figure.h"
#include "sample/content/battle/scripts.h"
#include "sample/formats/battle_header.h"

namespace sample {

struct Beast {
    Figure figure;  // unlit, with the marks of add_beast_marks()
    int standing_frames = 20;
    std::function<Pose(float phase)> standing, moving;
    Pose hurt, wound_up, struck, rearing;

    ModelHeader header = {};  // special parts, heights and scripts are filled in from the rest
    Manner manner = {};
    std::vector<Picture> textures = {};
    Mesh held = {};  // a second model, at the limb "grip"
};

struct BeastMarks {
    std::string body, head;  // the limbs that carry the chest, and the mouth and the top
    Point3 chest, mouth, top;
    Point3 left_foot;  // the right one is its mirror image
};
void add_beast_marks(Figure& figure, const BeastMarks& marks);

// Calls `add` for the left side, whose x is positive, and for the right.
void on_both_sides(const std::function<void(const std::string& side, float sign)>& add);

// A pose's turn for the limbs "l_<name>" and "r_<name>", given for the left one.
void turn_pair(Pose& pose, const std::string& name, Point3 degrees);

Beast mossling();
Beast duskmoth();
Beast thornback();
Beast strawman();
Beast barrow_warden();
Beast frog();

BattleModel enemy_model(Beast beast);
BattleModel frog_model();

}  // namespace sample
