/*
 * Runs the reels of the limits, from spinning and stopping to the symbols that count.
 * bmenu_reels_spin starts them, bmenu_reels_step turns them and reads the stops, and the window's
 * update confirms or cancels. All share btlmenu_reels, where next is the reel that stops next, so
 * they stop from first to last. A stopped reel still rolls on to a whole symbol and may then be
 * nudged further.
 */
#include "battle/menu/reels.h"

#include "arena/sounds.h"
#include "battle/menu/choice.h"
#include "battle/menu/commands.h"
#include "sound/sound.h"
#include "state/battle_display.h"
#include "state/game_clock.h"
#include "ui/input.h"
#include "ui/sounds.h"

namespace {

constexpr int LIMIT_LEVEL_OF_REELS = 2;
constexpr int MOST_NUDGES = 4;

constexpr uint8_t STRIPS[REELS][STRIP_LENGTH] = {
    {2, 5, 4, 3, 1, 2, 4, 0, 1, 3, 5, 2, 4, 0, 5, 1},
    {1, 2, 4, 0, 2, 1, 3, 5, 4, 0, 2, 1, 5, 4, 2, 3},
    {2, 4, 3, 2, 1, 4, 0, 5, 2, 1, 3, 2, 4, 1, 2, 5},
};

// The reels cheat. By the first one's symbol: in one second of how many, by the play time, the others will help.
constexpr uint32_t ASSISTED_ONCE_IN[] = {64, 2, 1, 4, 1, 2};

bool is_assisted(int first_symbol) {
    const auto lock = app_clock_lock();
    return save_record.play_time % ASSISTED_ONCE_IN[first_symbol] == 0;
}

// Of a reel that has come to rest: whether it goes one symbol further.
bool is_nudged(BattleMenuReels& reels, int index) {
    const auto& line = reels.pay_line;
    // Without help the last reel slips past a line of three equal symbols. No count is used up, as
    // neighbours on its strip differ and one symbol is enough.
    if (!reels.assisted) return index == REELS - 1 && line[0] == line[1] && line[1] == line[2];
    // With help, a later reel moves on until it matches the one before it, or until its four
    // nudges are spent.
    if (index == 0 || line[index] == line[index - 1] || reels.nudges[index] == 0) return false;
    reels.nudges[index]--;
    return true;
}

void stop_next_reel(BattleMenuReels& reels) {
    // Decided once, at the first stop, from the pay line that the previous step left.
    if (reels.next == 0) reels.assisted = is_assisted(reels.pay_line[0]);
    reels.nudges[reels.next] = MOST_NUDGES;
    reels.reels[reels.next].stopped = true;
    if (++reels.next == REELS) btl_sfx_play_ch4(SOUND_REELS_STOP);
}

}  // namespace

bool reel_turn(Reel& reel, int steps_of_a_picture) {
    // With 8 steps to a picture, a reel stopped at 13 runs on to 16 and rests there.
    if (reel.stopped && reel.counter % steps_of_a_picture == 0) return false;
    reel.counter++;
    return true;
}

bool reel_stop_pressed(int& stop_wait) {
    // This counts down by calls, so it has to be called every step; presses during the wait are
    // ignored.
    if (stop_wait > 0) stop_wait--;
    return stop_wait == 0 && menu_key_pressed_only(BUTTON_CONFIRM) && !app_paused;
}

BattleMenuWindowId bmenu_limit_window_of(int member) {
    const int character = save_record.party[member];
    if (character == CHARACTER_OF_SLOTS) return BMWIN_LIMIT_SLOTS;
    const bool reels =
        character == CHARACTER_OF_REELS && save_character(character)->limit_level == LIMIT_LEVEL_OF_REELS;
    return reels ? BMWIN_LIMIT_REELS : BMWIN_LIMIT;
}

int bmenu_reel_symbol(int reel, int row) {
    // The mask wraps negative places too, which needs a strip length that is a power of two. After
    // three symbols, row 1 gives -2, which becomes 14.
    return STRIPS[reel][(row - btlmenu_reels.reels[reel].counter / STEPS_OF_A_SYMBOL) & (STRIP_LENGTH - 1)];
}

// They begin where they stood the last time.
void bmenu_reels_spin(int count) {
    for (Reel& reel : btlmenu_reels.reels) reel.stopped = false;
    btlmenu_reels.count = count;
    btlmenu_reels.next = 0;
    btlmenu_reels.stop_wait = REEL_STOP_WAIT;
    btl_sfx_play_ch4(SOUND_REELS_SPIN);
}

// It tells that all stops were given, not that the last reel has come to rest.
bool bmenu_reels_all_stopped() { return btlmenu_reels.reels[0].stopped && btlmenu_reels.next >= btlmenu_reels.count; }

void bmenu_reels_silence() {
    for (BattleMenuWindowId id : {BMWIN_LIMIT_REELS, BMWIN_LIMIT_SLOTS}) {
        const bool in_play = bmenu_is_open(id) || btlmenu_windows[id].state == BMW_OPENING;
        if (in_play && !bmenu_reels_all_stopped()) btl_sfx_play_ch4(SOUND_REELS_STOP);
    }
}

// It is always the level's first limit, at whoever the pointer would begin with.
void bmenu_reel_limit_commit() {
    const PartyLimits& limits = bmenu_member_record().limits;
    snd_play_effect(MENU_SOUND_CURSOR);
    btlmenu_choice.pick.sub_id = limits.ids[0];
    bmenu_target_begin(btlmenu_choice.pick.target, limits.target_flags[0], btlmenu_member);
    bmenu_choice_commit();
}

void bmenu_reels_start() { bmenu_reels_spin(REELS); }

void bmenu_reels_step() {
    BattleMenuReels& reels = btlmenu_reels;
    for (int i = 0; i < REELS; i++)
        if (!reel_turn(reels.reels[i], STEPS_OF_A_SYMBOL) && is_nudged(reels, i)) reels.reels[i].counter++;
    if (reel_stop_pressed(reels.stop_wait) && reels.next < REELS) stop_next_reel(reels);
    for (int i = 0; i < REELS; i++) {
        const bool between = reels.reels[i].counter % STEPS_OF_A_SYMBOL != 0;  // then the one that is coming counts
        reels.pay_line[i] = bmenu_reel_symbol(i, REEL_PAY_ROW - between);
    }
}

void bmw_reels_update() {
    if (!bmenu_has_input(BMWIN_LIMIT_REELS)) return;
    if (menu_key_repeat_only(BUTTON_CONFIRM)) {
        btlmenu_input_taken = true;
        // The press is taken even while reels are turning; stopping them is left to
        // bmenu_reels_step. Cancelling works only until the first reel is stopped.
        if (!bmenu_reels_all_stopped()) return;
        bmenu_reel_limit_commit();
        // As they stand: who is quick enough doesn't wait for the cheating.
        for (int i = 0; i < REELS; i++) btl_dice_faces[i] = uint8_t(bmenu_reel_symbol(i, REEL_PAY_ROW));
    } else if (menu_key_repeat_only(BUTTON_CANCEL) && !btlmenu_reels.reels[0].stopped) {
        snd_play_effect(MENU_SOUND_CANCEL);
        bmenu_window_leave(BMWIN_LIMIT_REELS);
    }
}
