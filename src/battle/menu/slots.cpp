// The limit with a slot for each technique: each stops on a miss (0), a hit (1) or a critical hit (2).
#include <algorithm>

#include "arena/sounds.h"
#include "battle/menu/choice.h"
#include "battle/menu/reels.h"
#include "state/battle_display.h"
#include "state/party_battle_record.h"
#include "ui/input.h"
#include "ui/sounds.h"

namespace {

// By bit of the learnt limits, of which every third is never set.
constexpr uint8_t STRIPS[MOST_SLOTS][STRIP_LENGTH] = {
    {1, 2, 2, 2, 2, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1}, {1, 0, 2, 2, 2, 0, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1}, {},
    {1, 1, 0, 2, 2, 0, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1}, {1, 1, 1, 0, 2, 2, 0, 0, 1, 1, 1, 1, 1, 1, 1, 1}, {},
    {1, 1, 1, 0, 0, 2, 0, 2, 0, 1, 1, 1, 1, 1, 1, 1}, {1, 1, 1, 1, 0, 0, 2, 0, 2, 0, 0, 1, 1, 1, 1, 1}, {},
    {1, 1, 1, 1, 0, 0, 0, 2, 0, 0, 0, 0, 1, 1, 1, 1},
};

}  // namespace

int bmenu_slot_cell(int slot, int row) {
    const int cells_turned = btlmenu_reels.reels[slot].counter / STEPS_OF_A_SLOT_CELL;
    // The mask wraps negative numbers too: row 2 after 5 cells is -3, which becomes 13.
    return STRIPS[btlmenu_reels.techniques[slot]][(row - cells_turned) & (STRIP_LENGTH - 1)];
}

void bmenu_slots_start() {
    const CharacterRecord& character = *save_party_member(btlmenu_member);
    // The upper bound keeps each technique within the ten rows of STRIPS. One level's limits are
    // looked at even when limit_level is 0.
    const int candidates = std::clamp(character.limit_level * LIMITS_OF_A_LEVEL, LIMITS_OF_A_LEVEL, MOST_SLOTS);
    int count = 0;
    // Learnt bits 0, 1 and 3 become slots 0, 1 and 2. The bit's number is kept, since it chooses
    // the strip.
    for (int technique = 0; technique < candidates; technique++)
        if (character.learned_limits >> technique & 1) btlmenu_reels.techniques[count++] = technique;
    bmenu_reels_spin(count);
}

void bmenu_slots_step() {
    BattleMenuReels& slots = btlmenu_reels;
    for (int i = 0; i < slots.count; i++) reel_turn(slots.reels[i], STEPS_OF_A_SLOT_CELL);
    // reel_stop_pressed stands first so that it is called in each step with the wait that it may
    // change, even when nothing is left to stop. A press is dropped then, so `next` doesn't run
    // on.
    if (!reel_stop_pressed(slots.stop_wait) || bmenu_reels_all_stopped()) return;
    slots.reels[slots.next].stopped = true;
    if (++slots.next == slots.count) btl_sfx_play_ch4(SOUND_REELS_STOP);
}

void bmw_slots_update() {
    if (!bmenu_has_input(BMWIN_LIMIT_SLOTS)) return;
    if (menu_key_repeat_only(BUTTON_CONFIRM)) {
        if (!bmenu_reels_all_stopped()) return;
        bmenu_reel_limit_commit();
        // Each slot hands over its pay row as 0, 1 or 2, for no more slots than the result has
        // room for.
        const int results = std::min<int>(btlmenu_reels.count, btl_slots_result.size());
        for (int i = 0; i < results; i++) btl_slots_result[i] = uint8_t(bmenu_slot_cell(i, SLOT_PAY_ROW));
    } else if (menu_key_repeat_only(BUTTON_CANCEL) && !btlmenu_reels.reels[0].stopped) {
        btl_sfx_play_ch4(MENU_SOUND_CANCEL);  // in place of the whirring
        bmenu_window_leave(BMWIN_LIMIT_SLOTS);
    }
}
