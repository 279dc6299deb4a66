// The sample's battles with a random player, under the real scripts and effects. VELMORA_SOAK=10 makes them ten times
// as many.
#include "tests/battle/driver/soak.h"

#include <gtest/gtest.h>

#include "arena/scene.h"
#include "arena/screen.h"
#include "arena/stage_motion.h"
#include "battle/host.h"
#include "battle/rules/actors.h"
#include "battle/rules/phases.h"
#include "battle/rules/queues.h"
#include "battle/show/deaths.h"
#include "battle/show/show.h"
#include "engine/log.h"
#include "graphics/draw.h"
#include "state/battle_results.h"
#include "tests/arena/fixture/battlefield.h"
#include "tests/battle/driver/random_player.h"

namespace {

constexpr int FRAMES_OF_A_BATTLE = 900, FRAMES_OF_AN_IDLE_ONE = 3000, LONGEST_ENTRY = 2000;
constexpr int BATTLE_STRIDE = 101;  // a prime: few seeds are spread over the battles, and many reach them all
constexpr int NEAR_HOME = 50;
constexpr int DIGS_DOWN = 151, BURSTS_FORTH = 150;  // between these two attacks some enemies are meant to be unseen

// Between two actions the field must show what the rules hold.
std::string complaint_about(int row) {
    const BattleActor& actor = btl_actor(row);
    const bool seen = actor.flags.on_field && !actor.flags.hidden && !actor.flags.suspended;
    if (row_in(btl_show.scripts.broken_logged, row)) return "has a broken script";
    if (btl_is_absent(row) || row_in(btl_data.departed, row) || btl_has(row, STATUS_CAPTIVE)) return "";
    if (row_is_enemy(row) && btl_has(row, STATUS_FALLEN)) return seen ? "has fallen and still stands" : "";
    if (!seen) return "is not seen";
    const int off_home = std::abs(actor.position.x - actor.home.x) + std::abs(actor.position.z - actor.home.z);
    return off_home > NEAR_HOME ? "is not at home" : "";
}

void use_the_real_show() {
    const BattleHost headless = btl_host;
    btl_host_fill();
    btl_host.open_prompt = headless.open_prompt;
    btl_host.escape_held = headless.escape_held;
    btl_host.leave = headless.leave;
    btl_show = {};
}

// Everything is posed and queued, but nothing drawn.
void play_frame(BattleDriver& driver, Battlefield& field) {
    if (eff_battle_scene) field.show_scenery(false);
    btl_frame_begin(field.screen.ctx);
    driver.frame();
    btl_special_parent_update();
    gfx_end_scene(field.screen.ctx);
}

// Empty while all is well.
struct Watch {
    ResultEntry last_action;
    int entry_index = 0, frames_of_entry = 0;
    bool buried = false;
    int quiet_frames = 0;  // in the first, the rules have not yet followed what was shown

    std::string after_frame() {
        const ShowProgress& progress = btl_show.results;
        const bool moved_on = std::exchange(entry_index, progress.index) != progress.index || !progress.started;
        frames_of_entry = moved_on ? 0 : frames_of_entry + 1;
        if (progress.started) last_action = btl_results.entries[progress.index];
        if (last_action.command == COMMAND_ENEMY_ATTACK)
            buried = last_action.action_id == DIGS_DOWN || (buried && last_action.action_id != BURSTS_FORTH);
        if (frames_of_entry > LONGEST_ENTRY) return "it never ends";

        const bool between_actions = btl_phase == BTL_PHASE_AFTER_ACTION && btl_queues.list_count == 0;
        quiet_frames = between_actions ? quiet_frames + 1 : 0;
        if (quiet_frames < 2 || buried || btl_state.over_flags || btl_deaths_running()) return "";
        for (int row : RowsOf{MEMBER_ROWS | ENEMY_SIDE})
            if (const std::string complaint = complaint_about(row); !complaint.empty())
                return eng_format("row %d %s", row, complaint.c_str());
        return "";
    }
};

std::string soak_shown_battle(int battle_id, uint32_t seed, Battlefield& field) {
    btl_scene_free();
    load_sample_new_game();
    Dice dice(seed);
    random_party(dice);
    BattleDriver driver;
    use_the_real_show();
    // An idle party lets the enemies get to the ends of their scripts.
    const bool idle = dice.one_in(5);
    driver.choose = [&](int actor) { return idle ? Turn{} : random_turn(actor, dice); };
    driver.begin(battle_id, 0, seed);

    Watch watch;
    const int frames = idle ? FRAMES_OF_AN_IDLE_ONE : FRAMES_OF_A_BATTLE;
    while (!driver.left && (driver.frame_count < frames || watch.frames_of_entry > 0)) {
        play_frame(driver, field);
        const std::string complaint = watch.after_frame();
        const ResultEntry& last = watch.last_action;
        if (!complaint.empty())
            return eng_format("frame %d, after row %d's script %d, command %d, effect %d: %s", driver.frame_count,
                              last.actor, last.script, last.command, last.action_id, complaint.c_str());
    }
    return "";
}

TEST(ShownSoak, TheFieldFollowsTheRulesAndNothingHangs) {
    Battlefield field({.mode = GRAPHICS_MODE_LOW});
    ASSERT_TRUE(load_sample_new_game());
    const std::vector<int> battles = battles_of_the_game();
    for (int seed = 0; seed < soak_scaled(8); seed++) {
        const int battle = battles[seed * BATTLE_STRIDE % battles.size()];
        EXPECT_EQ(soak_shown_battle(battle, seed, field), "") << "seed " << seed << ", battle " << battle;
    }
}

}  // namespace
