// Limits in the Threshing Yard, from the choice to the next turn. VELMORA_ALL_LIMITS=1 casts every one that a list
// offers.
#include <ranges>

#include "arena/action.h"
#include "arena/actor.h"
#include "arena/camera/view.h"
#include "arena/files/model.h"
#include "arena/stage_motion.h"
#include "battle/menu/reels.h"
#include "battle/rules/actors.h"
#include "battle/show/show.h"
#include "effects/space.h"
#include "sample/content/battle/battles.h"
#include "sample/content/kernel/kernel.h"
#include "state/battle_commands.h"
#include "state/battle_display.h"
#include "tests/road/fight_steps.h"
#include "tests/road/yard_steps.h"

namespace {

using namespace sample;

constexpr int MEMBER = 1, FOE = FIRST_ENEMY_ROW;

// With a full gauge, against three straw men of which the first falls of any blow.
Road& into_bout(Road& road, int character, int limit_level) {
    road.then([=] {
        save_record.party = {uint8_t(character == MAREN ? TOBRIK : MAREN), uint8_t(character), NO_MEMBER};
        CharacterRecord& record = save_record.characters[character];
        record.limit_level = uint8_t(limit_level);
        record.limit_gauge = 255;
        if (character == MAREN || character == TOBRIK) record.learned_limits = 0x2DB;
    });
    return until_fight_begins(request_fight(road, BATTLE_STRAW_MEN)).then([] { btl_record(FOE).hp = 1; });
}

Road& spin_and_stop(Road& road, BattleMenuWindowId window) {
    return until_focus(take_command(road, MEMBER, COMMAND_LIMIT), window).press_until(Confirm, bmenu_reels_all_stopped);
}

bool is_showing(int id) {
    const BattleActor& actor = btl_actor(MEMBER);
    return btl_attacker_row == MEMBER && !btl_idle && actor.command_kind == COMMAND_LIMIT && actor.action_id == id;
}

// The first frame's view is that of the frame before it or of the next, and never a third.
Road& until_begun(Road& road, int id) {
    struct View {
        int tick = btl_frame_tick;
        bool begun = false;
        Xyz eye = bcam_eye, focus = bcam_focus;

        bool is_near(const View& other) const {
            return eff_length(eye - other.eye) < 1000 && eff_length(focus - other.focus) < 1000;
        }
    };
    const auto views = std::make_shared<std::array<View, 3>>();  // one for each of the last frames
    road.until([=] {
        auto& [before, first, next] = *views;
        if (next.tick != btl_frame_tick) before = std::exchange(first, next);
        next = {.begun = is_showing(id)};
        return first.begun;
    });
    return road.check([=] {
        const auto& [before, first, next] = *views;
        return first.is_near(before) || first.is_near(next);
    });
}

Road& watch(Road& road, int id, int interval) {
    return film(until_begun(road, id), "limit-" + std::to_string(id), interval);
}

// Those who have fallen are gone, the others stand where they belong, and the member has another turn.
Road& until_all_is_over(Road& road) {
    road.until([] { return btl_idle && btl_results.entry_count == 0; }).then([] {
        for (int row : RowsOf{0x73}) {
            const BattleActor& actor = btl_actor(row);
            if (row_is_enemy(row)) {
                EXPECT_EQ(actor.flags.on_field, !btl_has(row, STATUS_FALLEN)) << "row " << row;
            }
            EXPECT_TRUE(btl_has(row, STATUS_FALLEN) || actor.position == actor.home) << "row " << row;
        }
        EXPECT_EQ(btl_stage_flags | eff_stage_fade_level | btl_effect_sequence, 0);
    });
    return until_turn_of(road, MEMBER);
}

TEST(Limits, FifteenStrikesAllLand) {
    Road road(GRAPHICS_MODE_LOW);
    watch(take_limit(into_bout(walk_to_nessa(road), WICK, 3), MEMBER, 54), 54, 20);
    road.until([] { return btl_event_hit_count == 15; }).check([] { return btl_has(FOE, STATUS_FALLEN); });
    until_all_is_over(road).play();
}

TEST(Limits, TheDiceShowWhatTheyDid) {
    Road road;
    watch(take_limit(into_bout(walk_to_nessa(road), HOLLIS, 1), MEMBER, 42), 42, 8);
    road.until([] { return btl_actor(btl_first_target_row).script.reacting; });
    road.check([] { return btl_hit_results.size() == 1 && btl_hit_results[0].number > 0; });
    until_all_is_over(road).play();
}

// Her first technique has no miss on its reel, so she forgets that one.
TEST(Limits, TheSevenStrikesNeedNotBeginWithTheFirst) {
    Road road(GRAPHICS_MODE_LOW);
    walk_to_nessa(road).then([] { save_record.characters[ILSA].learned_limits &= ~1; });
    spin_and_stop(into_bout(road, ILSA, 4), BMWIN_LIMIT_SLOTS).then([] {
        for (int slot = 0; slot < btlmenu_reels.count; slot++) {
            int& counter = btlmenu_reels.reels[slot].counter = 0;
            while (bmenu_slot_cell(slot, SLOT_PAY_ROW) != (slot > 0)) counter += STEPS_OF_A_SLOT_CELL;
        }
    });
    road.press(Confirm);
    for (auto [id, interval] : {std::pair(23, 1), {24, 5}, {25, 1}, {26, 6}, {27, 13}}) {
        watch(road, id, interval).until([] { return row_in(btl_target_mask, btl_show.scripts.reaction_row); });
        road.then([] { btl_show.scripts.reaction_row = NO_ACTOR; });
    }
    until_all_is_over(road).play();
}

TEST(Limits, TheReelsBringTheCharmOrSomethingHeavy) {
    const struct {
        std::array<int, REELS> symbols;
        int first_id, last_id;
    } spins[] = {{{3, 3, 3}, 59, 59}, {{1, 2, 3}, 70, 76}};
    Road road(GRAPHICS_MODE_LOW);
    walk_to_nessa(road);
    for (const auto& spin : spins) {
        spin_and_stop(into_bout(road, HOLLIS, 2), BMWIN_LIMIT_REELS).then([=] {
            btlmenu_reels.assisted = true;
            btlmenu_reels.nudges = {};
            for (int reel = 0; reel < REELS; reel++) {
                int& counter = btlmenu_reels.reels[reel].counter = 0;
                while (bmenu_reel_symbol(reel, REEL_PAY_ROW) != spin.symbols[reel]) counter += STEPS_OF_A_SYMBOL;
            }
        });
        road.press(Confirm).until(
            [=] { return std::ranges::any_of(std::views::iota(spin.first_id, spin.last_id + 1), is_showing); });
        arrive(run_away(until_all_is_over(film(road, "limit-reels-" + std::to_string(spin.first_id), 10))), MAP_YARD);
    }
    road.play();
}

TEST(Limits, JuniaChangesHerShapeAndChangesBackWhenSheFalls) {
    Bytes own_scripts;
    const auto has_own_shape = [&] { return btl_actor(MEMBER).model->data.block == own_scripts; };
    Road road(GRAPHICS_MODE_LOW);
    into_bout(walk_to_nessa(road), JUNIA, 3).then([&] { own_scripts = btl_actor(MEMBER).model->data.block; });
    watch(take_limit(road, MEMBER, 47), 47, 6).check(std::not_fn(has_own_shape));
    film(road.until([] { return is_showing(66) || is_showing(67); }), "limit-shape", 9);
    road.until([] { return btl_idle; }).then([] { btl_record(MEMBER).status |= STATUS_FALLEN; });
    road.until(has_own_shape)
        .until([] { return btl_actor(MEMBER).script.index == POSE_LYING; })
        .picture("limit-shape-lost");
    until_turn_of(road, 0).check([] { return !btl_actor(MEMBER).flags.hidden; }).play();
}

TEST(Limits, JuniasCragBringsItsOwnCamera) {
    constexpr int NIGHT_SHAPE = 48, DREAD_CRAG = 69;
    Road road(GRAPHICS_MODE_LOW);
    take_limit(into_bout(walk_to_nessa(road), JUNIA, 4), MEMBER, NIGHT_SHAPE);
    watch(road, DREAD_CRAG, 14).play();
}

TEST(Limits, EveryOneOfTheLists) {
    if (!std::getenv("VELMORA_ALL_LIMITS")) GTEST_SKIP() << "it takes most of a minute";
    constexpr std::pair<int, int> FIRST_IDS[] = {{MAREN, 0}, {TOBRIK, 7}, {CORVIN, 14},
                                                 {PELL, 28}, {ODILE, 35}, {WICK, 49}};
    for (const auto& [character, first_id] : FIRST_IDS) {
        Road road(GRAPHICS_MODE_LOW);
        walk_to_nessa(road);
        for (int place = 0; place < 7; place++) {
            watch(take_limit(into_bout(road, character, place / 2 + 1), MEMBER, first_id + place), first_id + place,
                  14);
            arrive(run_away(until_all_is_over(road)), MAP_YARD);
        }
        road.play();
    }
}

}  // namespace
