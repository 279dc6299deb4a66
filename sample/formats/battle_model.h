// Battle models and stages, and their encoder as split files: "<stem>.D", ".B", ".T00", ".P00", ".W00" and ".A00".
#pragma once

#include "sample/formats/amp.h"
#include "sample/formats/lgp.h"
#include "sample/picture.h"

namespace sample {

constexpr int MOST_BONES = 49;
// A weapon's animation lies this many places behind the body's, so a model that has one needs as many for its body.
constexpr int PARTY_ANIMATIONS = 52, ENEMY_ANIMATIONS = 16;
constexpr int PARTY_WEAPONS = 16;
constexpr int LIMIT_ANIMATIONS = 8;

// A bone runs along its own -z axis, and its children start at its end.
struct BattleBone {
    int parent = -1;
    float length = 0;
    Mesh mesh = {};  // without groups: the bone has no shape
};

struct BattleModel {
    bool party = false;
    std::vector<BattleBone> bones = {};
    Bytes data = {};  // see battle_header.h; may be empty
    std::vector<Picture> textures = {};
    std::vector<Keyframes> animations = {};
    std::vector<Mesh> weapons = {};                 // an enemy's is its second model
    std::vector<Keyframes> weapon_animations = {};  // without bones
};

struct BattleStage {
    int kind = 1;
    int ground_parts_end = 5;  // kinds 1 and 5: parts from 5 up to this one, without it, are ground like part 1
    std::vector<Mesh> parts = {};
    std::vector<Picture> textures = {};
};

Bytes encode_stage_data(const BattleStage& stage);

std::vector<ArchiveMember> split_files(const std::string& stem, const BattleModel& model);
std::vector<ArchiveMember> split_files(const std::string& stem, const BattleStage& stage);

// The .A00 file of a limit: up to eight animations of the body and as many of its weapon.
Bytes encode_limit_animations(std::vector<Keyframes> body, std::vector<Keyframes> weapon);

std::string enemy_stem(int number);
std::string stage_stem(int number);

// The same files under the four-letter names that they have in "battle.lgp": "ENEMY012.D" is "amaa".
std::vector<ArchiveMember> with_archive_names(std::vector<ArchiveMember> files);

}  // namespace sample
