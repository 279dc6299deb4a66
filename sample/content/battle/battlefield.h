// What stands on the battlefield, and the numbers by which records and formations name it.
#pragma once

#include "sample/formats/battle_model.h"
#include "sample/game.h"

namespace sample {

// Also the numbers of their own models.
enum Monster { MOSSLING, DUSKMOTH, THORNBACK, STRAWMAN, BARROW_WARDEN, MONSTER_KINDS };

// Every enemy model has these. A frog's hurt is script 5, so that one is no attack.
enum EnemyScript {
    ENEMY_STANDS,
    ENEMY_HURT,
    ENEMY_DODGES,
    ENEMY_BLOW,
    ENEMY_EFFECT,
    ENEMY_SECOND_BLOW = 6,
    ENEMY_MAKES_OFF,
    ENEMY_LIFTS  // a blow, if it has no hand for it
};

enum StageNumber {
    STAGE_CLEARING = 1,
    STAGE_DOWNS = 2,
    STAGE_WASTE = 3,
    STAGE_SNOW = 4,
    STAGE_WAGON = 10,  // one of those that keep depth, or its floor would hide nothing
    STAGE_SERIES = 37,
    STAGE_MOOR = 58  // where it rains
};

enum CameraSelector {
    CAMERA_BLOW,
    CAMERA_SPELL_ON_ONE,
    CAMERA_SPELL_ON_ALL,
    CAMERA_ITEM,
    CAMERA_MONSTER_ATTACK,
    CAMERA_LIMIT,
    CAMERA_WHIRLWIND,
    CAMERA_SECOND_HALF,
    CAMERA_TALL_LIMIT,
    CAMERA_STRIKE,  // of the seven
    CAMERA_HIGH_STRIKE,
    CAMERA_CLOSE_LIMIT,
    CAMERA_KIND_LIMIT,
    CAMERA_TALL_SPELL,
    CAMERA_WHOLE_FIELD,
};

struct BattleView {
    Point3 eye, focus;
};
// The first shows the party facing enemies at z -1700; the second is for the layouts that surround somebody.
constexpr BattleView HOME_VIEW = {{9000, -3200, 5000}, {400, 0, 400}};
constexpr BattleView WIDE_VIEW = {{12500, -4500, 3000}, {600, 0, 100}};
constexpr BattleView WIDEST_VIEW = {{15000, -9000, 600}, {1400, 0, 200}};  // from above the trees

// A critical hit's sound follows each hit's. A weapon's record has room for numbers below 512.
enum BattleSound {
    SOUND_MISS = 5,
    SOUND_CUT = 180,
    SOUND_THUMP = 182,
    SOUND_PIERCE = 184,
    SOUND_RING = 186,
    SOUND_SWING = 708,
    SOUND_BOWSTRING = 709,
};
std::array<int, 3> weapon_sounds(int character);  // hit, critical hit, miss

// A further enemy, with its colours turned by so many degrees. Numbers 12, 33, 101 and 158 are not free.
void add_monster_model(Game& game, int number, Monster monster, float hue = 0);
void add_person_model(Game& game, int number, int character, float hue = 0);

// The models themselves.
BattleModel monster_model(Monster monster);
BattleModel fighter_model(int character);
BattleStage clearing_stage();
BattleStage moor_stage();
BattleStage downs_stage();
BattleStage waste_stage();
BattleStage snow_stage();
BattleStage wagon_stage();

void add_battle_model(Game& game, const std::string& stem, const BattleModel& model);
void add_battlefield(Game& game);

}  // namespace sample
