// Encoders of "battle/scene.bin", which holds all battles, and of "battle/CO.BIN", the handicaps of a series.
#pragma once

#include "sample/formats/kernel_records.h"

namespace sample {

struct EnemyAttack {
    int id;  // from 256 the enemy's own, held by the scene; below that the kernel's
    std::string name;
    Attack attack;
    int script = 3;  // of the enemy's model
    int camera = NEVER;
};

enum AffinityClass { FELLED_BY = 0, WEAK_TO = 2, RESISTS = 4, IGNORES, ABSORBS, RESTORED_BY };
struct Affinity {
    AffinityClass reaction;
    int to;  // the number of an element's bit, or 32 + that of a status's
};

struct Loot {
    int item;
    int chance;  // 0-63
    bool stolen = false;
};

struct Enemy {
    int id = 0;  // also the number of its model
    std::string name;
    int level = 1;
    int hp = 1, mp = 0;
    int strength = 1, defence = 0, magic = 1, magic_defence = 0;
    int dexterity = 50, luck = 0, evade = 0;
    std::vector<Affinity> affinities;  // at most 8
    uint32_t proof_against = 0;        // statuses
    int exp = 0, ap = 0, money = 0;
    std::vector<Loot> loot;  // at most 4
    int whittled_into = NEVER;
    std::vector<EnemyAttack> attacks;  // at most 16; coaxed, it offers the first three of its own
    AiMind mind;
};

struct FormationPlace {
    int enemy;
    int x = 0, y = 0, z = 0;
    int rank = 1;   // from 16 on it is out of the reach of blows
    int cover = 0;  // it is covered by one of a lower rank with which it has a bit in common
    int flags = 0x1D;
};

using CameraPlace = std::array<int, 6>;  // eye and focus

struct Formation {
    std::vector<FormationPlace> places;  // at most 6
    int layout = 0;
    int stage = 1;
    int flags = 0x1C;
    int escape_count = 1;
    int follow_on = NEVER;
    std::array<int, 4> candidates = {NEVER, NEVER, NEVER, NEVER};
    int intro = 0;
    std::array<CameraPlace, 4> cameras{};
    AiMind mind;
};

// Battles 4 n to 4 n + 3 are the formations of scene n.
struct BattleScene {
    std::vector<Enemy> enemies;  // at most 3, with at most 32 attacks of their own
    std::array<Formation, 4> formations;
};

Bytes encode_scene(const BattleScene& scene);  // 7,808 bytes; throws for what doesn't fit

struct SceneFile {
    Bytes bytes;
    std::vector<uint8_t> first_scene_of_block;  // for the Kernel
};
SceneFile encode_scene_file(const std::vector<Bytes>& scenes);

struct SeriesCell {
    int handicap, points;
};
using SeriesSet = std::array<std::array<SeriesCell, 3>, 7>;  // the three cells of each bout's reel
Bytes encode_series_table(const std::vector<SeriesSet>& sets);

}  // namespace sample
