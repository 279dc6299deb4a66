// The sample's enemies, and the battles that are made of them. The battles' numbers are in battles.h.
#pragma once

#include "sample/content/battle/battlefield.h"
#include "sample/content/battle/battles.h"
#include "sample/content/kernel/deeds.h"
#include "sample/formats/scene.h"

namespace sample {

// They go on from the battlefield's monsters, whose ids are the numbers of their models.
enum EnemyId {
    KILN_STRAWMAN = MONSTER_KINDS,
    WET_STRAWMAN,
    FOOTPAD,
    TALLYMAN,
    OLD_TEACHER,
    YOUNG_TEACHER,
    BARROW_HOUND,
    GIANT_ROOT = 12,  // its attacks know its model by this number
    FIRST_MUMMER = 13,
    PAGEANT_KING = FIRST_MUMMER + MUMMER_COUNT - 1,
    STARGAZER = 40,
    SAND_MOTH,
    ROOT_CALLER,
    WINGED_KING = 331,  // the show of his end knows him by this number
};

// An enemy and its looks: a monster's model or a character's, with the colours turned by so many degrees.
// With neither it has a model of its own.
struct Creature {
    Enemy enemy;
    int monster = NONE, character = NONE;
    float hue = 0;
};

// Attack ids are the enemy's own from 256, and need differ only within a scene.
constexpr int attack_id(int enemy, int index) { return 256 + 16 * enemy + index; }
void add_blow(Enemy& enemy, const char* name, const deeds::Deed& deed, EnemyScript script = ENEMY_BLOW);
void add_show(Enemy& enemy, const char* name, const deeds::Deed& deed, int program);

// Script phrases. `index` counts the enemy's attacks.
AiScript uses(const Enemy& enemy, const AiValue& index, const AiValue& targets);
AiScript uses_all_in_turn(const Enemy& enemy);

std::vector<Creature> creatures();      // enemies.cpp; with the mummers
Creature mummer(int number);            // mummers.cpp
std::vector<Creature> great_players();  // the same file: those whose attacks need a bout of their own

SceneFile make_scene_file();  // formations.cpp; the kernel's piece writes it, since the kernel holds its index
void add_enemy_models(Game& game);
void add_giant_root_model(Game& game);
void add_pageant_king_model(Game& game);
void add_series_table(Game& game);

}  // namespace sample
