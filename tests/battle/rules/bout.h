// A battle of the test's own making, without the sample game. Three members of level 10 face two enemies that do
// nothing. A test changes the records that matter to it, starts the battle and makes somebody act.
#pragma once

#include <gtest/gtest.h>

#include "battle/rules/action.h"
#include "battle/rules/phases.h"
#include "battle/rules/scene_file.h"
#include "state/battle_random.h"
#include "state/kernel.h"
#include "tests/battle/driver/driver.h"
#include "tests/support/files.h"

constexpr int HERO = 0, FRIEND = 1, THIRD = 2, FOE = 4, OTHER_FOE = 5;
constexpr RowMask BOTH_FOES = 0x30;

constexpr int TEST_SPELL = 1;    // every member has it
constexpr int FOE_ATTACK = 256;  // the first of the scene's
constexpr int ONE_FOE = TARGET_CHOSEN | TARGET_FOES;
constexpr int CERTAIN_STATUS = 0x3F, REMOVES = 0x40, TOGGLES = 0x80;

// With this table a percent is 50, nobody is lucky, and the variance is 3,969 / 4,096.
constexpr uint8_t MIDDLE_DRAW = 128;

struct Bout {
    // Members: 1,000 HP, 100 MP, all stats 32, and a short weapon that adds 32 to the attack.
    // Enemies: level 10, 5,000 HP, 100 MP, strength and magic 32, no defence, and a dexterity of 0.
    Bout();

    void start(uint16_t options = 0);  // up to the first idle frame
    void write_scene() const;

    // Resolves the action and leaves its results in the lists.
    void act(int actor, int command, int sub_id = 0, RowMask targets = 0, Priority priority = PRIORITY_SCRIPTED);
    void cast(RowMask targets, int caster = HERO) { act(caster, COMMAND_MAGIC, TEST_SPELL, targets); }
    void strike(RowMask targets) { act(HERO, COMMAND_ATTACK, 0, targets); }
    void foe_strikes(RowMask targets) { act(FOE, COMMAND_ENEMY_ATTACK, 0, targets); }

    // Plays the results and lets the battle follow them.
    void settle() { driver.frames(4); }
    void give(int row, Statuses statuses);

    void script(int section, const Bytes& code);            // of the first kind of enemy
    void formation_script(int section, const Bytes& code);  // of the first battle

    // Certain to hit, 20 times its power of 5 and no variance, for 4 MP.
    static AttackRecord& spell() { return kernel_data.attacks[TEST_SPELL]; }
    static ActionEffect& effect() { return spell().effect; }
    static void draws(uint8_t value) { kernel_data.battle.random.fill(value); }
    static int draws_taken();  // since the last action began

    static std::vector<int> numbers();  // of the effect entries that have one
    static std::vector<int> targets();
    std::vector<int> messages() const;  // that have been played, by their ids among the battle texts

    TempFolder folder;
    BattleScene scene{};
    EnemyRecord& foe = scene.enemies[0];
    SceneSetup& setup = scene.setups[0];
    FormationEntries& entries = scene.formations[0];
    BattleDriver driver;  // its player never chooses
};
