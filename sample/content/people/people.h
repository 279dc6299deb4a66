// The sample's people and its monster, in "data/field/char.lgp".
//
// Models stand on the origin with y down and look along -z, which in the field is direction 0. A person's bone "head"
// begins with the two eyes; their closed pictures, such as "aa_eye2", are in "data/field/flevel.lgp".
#pragma once

#include <string>
#include <vector>

#include "sample/game.h"
#include "sample/picture.h"

namespace sample {

constexpr const char* LEADER_HIERARCHY = "AAAA.HRC";
constexpr const char* FRIEND_HIERARCHY = "AAGB.HRC";
constexpr const char* GREETER_HIERARCHY = "GREE.HRC";
constexpr float PERSON_HEIGHT = 30, PERSON_WIDTH = 11;
constexpr const char* PERSON_SCALE_TEXT = "538";  // makes a person 120 high in the field

// For all people, and at 30 frames a second. Walk and run stay on the spot.
constexpr const char* PERSON_STAND = "stand.a";
constexpr const char* PERSON_WALK = "walk.a";
constexpr const char* PERSON_RUN = "run.a";
constexpr int PERSON_STAND_FRAMES = 60, PERSON_WALK_FRAMES = 24, PERSON_RUN_FRAMES = 14;

constexpr const char* MONSTER_HIERARCHY = "MOSS.HRC";
constexpr const char* MONSTER_HOP = "hop.a";
constexpr float MONSTER_HEIGHT = 20;
constexpr int MONSTER_HOP_FRAMES = 30;

struct Look {
    Colour skin, hair, eyes, shirt, scarf, trousers, boots;
    bool bald = false;  // and all the hair is a beard
};

// "<name>.hrc" and all that it refers to. Names in an archive are short: four letters are right.
std::vector<ArchiveMember> person_files(const std::string& name, const Look& look);
std::vector<ArchiveMember> monster_files();

void add_people(Game& game);

}  // namespace sample
