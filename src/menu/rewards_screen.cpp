/*
 * Steps the screen after a won battle through its phases, one call of menu_rewards_frame at a
 * time, and hands the winnings over. menu_rewards_init has to run first, since it resets the
 * shared rewards_screen that the drawing functions also read. The amounts themselves live in
 * btl_rewards, which the count, the player's choice and the payment change as they go. While the
 * phase is Changing both pages run: the experience page slides away as the spoils page comes out
 * of black. Leaving fades back to black, and the items are applied last.
 */
#include "menu/rewards_screen.h"

#include <algorithm>
#include <utility>

#include "menu/module.h"
#include "menu/service.h"
#include "party/inventory.h"
#include "party/party.h"
#include "party/rewards.h"
#include "sound/sound.h"
#include "state/modes.h"
#include "ui/input.h"
#include "ui/layers.h"

namespace {

constexpr int SOUND_MONEY_TICK = 44, SOUND_EXP_TICK = 45, SOUND_LEVEL_UP = 384, SOUND_NOTICE = 481;
constexpr int TICK_CHANNEL = 1, NOTICE_CHANNEL = 2;

constexpr int SLIDE_STEP = 3, FADE_STEP = 6, BLACK = 255;
constexpr int NOTICE_FRAMES = 80, NEW_ORB_FRAMES = 150;
constexpr int ORB_SLOTS = 2 * EQUIPMENT_ORB_SLOTS, ANNOUNCED_LIMIT_SLOTS = 10;
constexpr uint32_t CONFIRM_BUTTONS = BUTTON_CONFIRM | BUTTON_PAUSE;

RewardsScreen& screen = rewards_screen;

// Sounds in two frames out of every four: 2 and 3, 6 and 7. The frame counter wraps at 256, a
// multiple of four, so the rhythm doesn't break.
void tick(int effect) {
    if (screen.frame & 2) snd_channel_play(SOUND_PAN_CENTRE, effect, TICK_CHANNEL);
}

// ---- Experience

void show_next(RewardsNotice& notice, int frames) {
    snd_channel_play(SOUND_PAN_CENTRE, SOUND_NOTICE, NOTICE_CHANNEL);
    notice.next++;
    notice.frames_left = frames;
}

// Unless one is on show, starts the notice of the mask's next bit.
bool show_next_bit(RewardsNotice& notice, uint16_t mask, int bits) {
    if (notice.frames_left > 0) return false;
    while (notice.next < bits && !(mask >> notice.next & 1)) notice.next++;
    // next stays at bits once all are through, so nothing is announced twice. With mask 0b101, bit
    // 0 is shown and leaves next at 1; then bit 2 is shown and leaves it at 3.
    if (notice.next == bits) return false;
    show_next(notice, NOTICE_FRAMES);
    return true;
}

void start_member_notices(int row) {
    MemberNotices& notices = screen.members[row];
    const RewardsRow& rewards = btl_rewards.rows[row];
    if (std::exchange(notices.level_seen, rewards.shown_level) != rewards.shown_level) {
        snd_play_effect(SOUND_LEVEL_UP);
        notices.level_up_frames = NOTICE_FRAMES;
    }
    if (!screen.counting) return;
    uint16_t& grown = btl_orb_growth_masks[row];
    // show_next has already moved on, so the slot just announced is next - 1.
    if (show_next_bit(notices.orb, grown, ORB_SLOTS)) grown &= ~(1 << (notices.orb.next - 1));
    // Limits wait until no orb notice is on show, because both are drawn in the same place.
    if (notices.orb.frames_left == 0) show_next_bit(notices.limit, rewards.new_limits, ANNOUNCED_LIMIT_SLOTS);
}

void start_notices() {
    if (screen.counting && screen.new_orb.frames_left == 0 && screen.new_orb.next < std::ssize(inv_orbs_gained))
        show_next(screen.new_orb, NEW_ORB_FRAMES);
    for (int row = 0; row < PARTY_ROWS; row++)
        if (rewards_row_shown(row)) start_member_notices(row);
}

// Runs after drawing, so a notice started with 80 is drawn in exactly 80 frames.
void age_notices() {
    auto age = [](int& frames) { frames = std::max(frames - 1, 0); };
    age(screen.new_orb.frames_left);
    for (MemberNotices& notices : screen.members) {
        age(notices.level_up_frames);
        age(notices.orb.frames_left);
        age(notices.limit.frames_left);
    }
}

void step_slide(bool pressed) {
    if (screen.phase != RewardsPhase::Experience) {
        screen.slide = std::min(screen.slide + SLIDE_STEP, REWARDS_SLIDE_AWAY);
        return;
    }
    screen.slide = std::max(screen.slide - SLIDE_STEP, REWARDS_SLIDE_HOME);
    // A press during the slide in is ignored; only at home does it start the count. The spoils'
    // marks are cleared too, so the player begins with none kept.
    if (screen.slide > REWARDS_SLIDE_HOME || !pressed) return;
    screen.counting = true;
    for (Spoil& spoil : btl_rewards.spoils) spoil.present = false;
}

// One press starts the count; the next ends it and goes on.
void run_experience() {
    bool pressed = input_pressed(ALL_BUTTONS);
    bool busy = screen.counting && btl_rewards_exp_step(pressed);
    start_notices();
    rewards_draw_experience(menu_layout(), screen);
    age_notices();

    // The press that starts the count can't end it, as counting is set only later, in step_slide.
    // That call also moves the slide off home in this same frame, so the change isn't started
    // again during Changing.
    if (screen.slide == REWARDS_SLIDE_HOME && screen.counting && pressed && !busy) {
        screen.phase = RewardsPhase::Changing;
        screen.fade = BLACK;
    }
    step_slide(pressed);
    if (busy) tick(SOUND_EXP_TICK);
}

// ---- Spoils

bool row_is_blank(int row) {
    return row != SPOILS_ROW_KEEP_ALL && row != SPOILS_ROW_DONE && btl_rewards.spoils[row - 1].item == NO_SPOIL;
}

void move_cursor(int direction) {
    constexpr int ROWS = SPOILS_ROW_DONE + 1;
    snd_play_effect(MENU_SOUND_CURSOR);
    // Adding ROWS keeps the remainder from going negative: up from row 0 gives (0 - 1 + 6) % 6 =
    // 5. The loop ends because the first and last rows are never blank.
    do screen.cursor = (screen.cursor + direction + ROWS) % ROWS;
    while (row_is_blank(screen.cursor));
}

void choose_spoils() {
    if (menu_key_repeat(BUTTON_UP, MOUSE_FLAG_UP))
        move_cursor(-1);
    else if (menu_key_repeat(BUTTON_DOWN, MOUSE_FLAG_DOWN))
        move_cursor(1);

    if (!input_pressed(CONFIRM_BUTTONS) || screen.cursor == SPOILS_ROW_DONE) return;
    snd_play_effect(MENU_SOUND_CURSOR);
    if (screen.cursor == SPOILS_ROW_KEEP_ALL) {
        for (Spoil& spoil : btl_rewards.spoils) spoil.present = true;
        screen.cursor = SPOILS_ROW_DONE;
    } else {
        bool& kept = btl_rewards.spoils[screen.cursor - 1].present;
        kept = !kept;
    }
}

// amount must not exceed what is left, since the sum is unsigned. The callers pass 1 when there is
// some, or all of it.
void take_money(uint32_t amount) {
    btl_rewards.money -= amount;
    party_money_add(amount);
}

void step_spoils() {
    if (screen.has_spoils) choose_spoils();
    if (btl_rewards.money == 0) return;
    take_money(1);
    tick(SOUND_MONEY_TICK);
}

void run_spoils() {
    // The phase test keeps a press from leaving while the page is still fading in.
    if (screen.phase == RewardsPhase::Spoils && screen.cursor == SPOILS_ROW_DONE &&
        menu_key_repeat_only(CONFIRM_BUTTONS)) {
        snd_play_effect(MENU_SOUND_CURSOR);
        take_money(btl_rewards.money);
        screen.phase = RewardsPhase::FadingOut;
    }

    screen.fade += screen.phase == RewardsPhase::FadingOut ? FADE_STEP : -FADE_STEP;
    // Tested before the clamp, which would hide the overshoot: 42 steps of 6 reach 252, and the
    // 43rd gives 258.
    if (screen.fade > BLACK) screen.phase = RewardsPhase::Black;
    screen.fade = std::clamp(screen.fade, 0, BLACK);
    if (screen.fade > 0) {
        // At this depth the black lies behind the experience page, which stays visible as it
        // slides away.
        menu_fade_overlay(screen.fade, 0.2f);
    } else {
        screen.phase = RewardsPhase::Spoils;
        step_spoils();
    }
    rewards_draw_spoils(menu_layout(), screen);
}

// Clearing the transition code is what keeps the screen from running, and paying, again.
void finish() {
    btl_rewards_items_apply();
    app_transition_code = 0;
    menu_state.return_by_battle = menu_state.leave_request = true;
}

}  // namespace

bool rewards_row_shown(int row) { return save_party_member(row) && btl_rewards.rows[row].shown_level != 0; }

void menu_rewards_init() {
    btl_rewards_exp_step(false);
    screen = {};
    // Taken after the step above, so a level that step sets isn't announced as a level gained.
    for (int row = 0; row < PARTY_ROWS; row++) screen.members[row].level_seen = btl_rewards.rows[row].shown_level;
    screen.has_spoils = std::ranges::any_of(btl_rewards.spoils, [](Spoil spoil) { return spoil.item != NO_SPOIL; });
    screen.cursor = screen.has_spoils ? SPOILS_ROW_KEEP_ALL : SPOILS_ROW_DONE;
    menu_set_clear_screen(true);
}

void menu_rewards_frame() {
    switch (screen.phase) {
    case RewardsPhase::Experience: run_experience(); break;
    case RewardsPhase::Changing:
        run_experience();
        run_spoils();
        break;
    case RewardsPhase::Spoils: menu_set_clear_screen(false); [[fallthrough]];
    case RewardsPhase::FadingOut: run_spoils(); break;
    case RewardsPhase::Black:
        menu_fade_overlay(BLACK, 0.1f);
        screen.phase = RewardsPhase::Done;
        break;
    case RewardsPhase::Done: finish(); break;
    }
    screen.frame++;
}
