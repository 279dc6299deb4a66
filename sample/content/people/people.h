// The sample's people, its monster and its star, in "data/field/char.lgp".
//
// Models stand on the origin with y down and look along -z, which in the field is direction 0. A person's bone "head"
// begins with the two eyes; their closed pictures, such as "aa_eye2", are in "data/field/flevel.lgp".
#pragma once

#include <string>
#include <vector>

#include "sample/figure.h"
#include "sample/game.h"

namespace sample {

constexpr const char* LEADER_HIERARCHY = "AAAA.HRC";
constexpr const char* FRIEND_HIERARCHY = "AAGB.HRC";
constexpr const char* GREETER_HIERARCHY = "GREE.HRC";
constexpr const char* PEDLAR_HIERARCHY = "PEDL.HRC";
constexpr float PERSON_HEIGHT = 30, PERSON_WIDTH = 11;
constexpr const char* PERSON_SCALE_TEXT = "538";  // makes a person 120 high in the field

// For all people, and at 30 frames a second. Walk and run stay on the spot.
constexpr const char* PERSON_STAND = "stand.a";
constexpr const char* PERSON_WALK = "walk.a";
constexpr const char* PERSON_RUN = "run.a";
constexpr const char* PERSON_CLIMB = "climb.a";
constexpr int PERSON_STAND_FRAMES = 60, PERSON_WALK_FRAMES = 24, PERSON_RUN_FRAMES = 14, PERSON_CLIMB_FRAMES = 20;

constexpr const char* MONSTER_HIERARCHY = "MOSS.HRC";
constexpr const char* MONSTER_HOP = "hop.a";
constexpr float MONSTER_HEIGHT = 20;
constexpr int MONSTER_HOP_FRAMES = 30;

constexpr const char* STAR_HIERARCHY = "STAR.HRC";
constexpr const char* STAR_LIES = "lies.a";

struct Look {
    Colour skin, hair, eyes, shirt, scarf, trousers, boots;
    bool bald = false, cropped = false, bearded = false;
};

constexpr Look LEADER_LOOK = {.skin = rgb(0xFFD2A8),
                              .hair = rgb(0xB4552A),
                              .eyes = rgb(0x2E7D5B),
                              .shirt = rgb(0x2FA3A0),
                              .scarf = rgb(0xFFC93C),
                              .trousers = rgb(0x4A5A8C),
                              .boots = rgb(0x7A4A2A)};
constexpr Look FRIEND_LOOK = {.skin = rgb(0xE8B088),
                              .hair = rgb(0xD8681C),
                              .eyes = rgb(0x486888),
                              .shirt = rgb(0x74748C),
                              .scarf = rgb(0x9C9CB0),
                              .trousers = rgb(0x5C4A3A),
                              .boots = rgb(0xB98A4E),
                              .bald = true,
                              .bearded = true};

// What the battle's larger figures are made of too. A head's first two groups are its eyes.
Limb person_head(const std::string& name, const Look& look);
Picture open_eye(Colour iris);
Figure mossling_figure();  // its body begins with the face
Picture mossling_face();

// For those who animate a person further. The eyes are "<name>_eye".
Figure person_figure(const std::string& name, const Look& look);
Pose person_standing(float phase);
Pose person_running(float phase);
Pose person_in_saddle(float lean, float height);

// "<name>.hrc" and all that it refers to. Names in an archive are short: four letters are right.
std::vector<ArchiveMember> person_files(const std::string& name, const Look& look);
std::vector<ArchiveMember> monster_files();
std::vector<ArchiveMember> star_files();

void add_people(Game& game);

}  // namespace sample
