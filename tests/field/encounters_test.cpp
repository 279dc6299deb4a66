#include "field/walking/encounters.h"

#include <gtest/gtest.h>

#include <numeric>

#include "field/file.h"
#include "party/party.h"
#include "state/battle_words.h"
#include "state/played_game.h"
#include "state/request.h"
#include "state/save_vars.h"
#include "tests/field/stage.h"

namespace {

FieldEncounterTable& table = fld_file.encounters[0];

void start() {
    stage_start({.entities = {{}}});
    table = {0x2001, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10};  // each entry's formation is its number
}

// Answers the step with which a battle is asked for, or 0.
int walk(int steps) {
    for (int step = 1; step <= steps; step++) {
        fld_encounter_check();
        if (app_mode_request == REQ_BATTLE) return step;
    }
    return 0;
}

TEST(RandomTable, HoldsEveryByteOnceInItsFixedOrder) {
    std::array<uint8_t, 256> all;
    std::iota(all.begin(), all.end(), 0);
    EXPECT_TRUE(std::ranges::is_permutation(FIELD_RANDOM_TABLE, all));
    EXPECT_EQ(std::inner_product(all.begin(), all.end(), FIELD_RANDOM_TABLE.begin(), 0), 4092425);
}

TEST(Encounters, DangerGrowsUntilTheFirstBattle) {
    const struct {
        Action prepare;
        int battle_step, danger;
    } cases[] = {
        {DO(), 304, 38 * 32},
        {DO(fld_player().move_speed = 4096), 304, 38 * 128},
        {DO(table[0] = 0x0401), 72, 9 * 256},
        {DO(btl_party_rates.encounter = 32, played_game.encounter.danger = 32768), 8, 32800},
        {DO(played_game.encounter.danger = 65530), 304, 38 * 32 - 6},
        {DO(played_game.encounter.danger = 50000, played_game.encounter.cursor = 255), 8,
         50032},  // 0xCA is too high until 13 go off
        {DO(std::swap(table, fld_file.encounters[1]), fld.encounter_table = 2), 304, 38 * 32},
        {DO(table[0] = 0x0001), 0, 0},
        {DO(table[0] = 0x2000), 0, 0},
        {DO(played_game.encounters_off = 2), 0, 0},
        {DO(fld.movie_active = true), 0, 0},
        {DO(app_mode_request = REQ_SHOP), 0, 50 * 32},
    };
    for (const auto& row : cases) {
        SCOPED_TRACE(&row - cases);
        start();
        row.prepare();
        EXPECT_EQ(walk(400), row.battle_step);
        EXPECT_EQ(played_game.encounter.danger, row.danger);
        EXPECT_EQ(played_game.encounter.random_battle, row.battle_step != 0);
        EXPECT_EQ(save_var(VAR_STEPS), (row.battle_step ? row.battle_step : 400) / 8);
    }
}

void chance(int entry, int sixty_fourths) { table[entry] |= sixty_fourths << 10; }
void halved() { btl_party_rates.preemptive |= 0x80; }

// The draws are 27 for the special entries, then 22 and 28 for the ordinary ones. The party would strike first.
TEST(Encounters, FormationsAreDrawnByTheirChances) {
    const struct {
        Action prepare;
        int formation, state, last;
    } cases[] = {
        {DO(), 6, 4, 6},
        {DO(btl_party_rates.preemptive = 0x80), 6, 0, 6},
        {DO(chance(1, 22), chance(2, 1)), 2, 4, 2},
        {DO(chance(5, 32)), 5, 4, 5},
        {DO(chance(1, 23), chance(3, 6), fld.last_formation = 1), 3, 4, 3},
        {DO(chance(1, 29), fld.last_formation = 1), 1, 4, 1},
        {DO(chance(1, 23), fld.last_formation = 1), 6, 4, 1},
        {DO(chance(7, 28)), 7, 0, 0},
        {DO(chance(7, 27), chance(8, 1)), 8, 0, 0},
        {DO(chance(9, 28), halved()), 9, 4, 0},
        {DO(chance(10, 28)), 10, 4, 0},
        {DO(chance(7, 18), chance(8, 18), chance(10, 19), halved()), 6, 4, 6},
        {DO(chance(7, 32), halved()), 7, 0, 0},
    };
    for (const auto& row : cases) {
        start();
        fld.formation_index = 2;
        played_game.encounter = {.cursor = 8, .danger = 65000};
        row.prepare();
        EXPECT_EQ(walk(8), 8);
        EXPECT_EQ((std::array{+app_mode_request_arg, +played_game.encounter.battle_state, +fld.last_formation}),
                  (std::array{row.formation, row.state, row.last}))
            << &row - cases;
    }
}

TEST(Encounters, StepsCountAndHealWhereThereAreNoBattles) {
    start();
    table[0] = 0;
    save_record.characters[0].accessory = 27;
    party_recompute_all();
    for (auto [before, after] : {std::pair{0x01FF, 0x0200}, {0xFFFF, 0xFF00}}) {
        save_var_set(VAR_STEPS, before);
        walk(8);
        EXPECT_EQ(save_var(VAR_STEPS), after);
    }
    EXPECT_EQ(save_record.characters[0].hp, 104);
}

}  // namespace
