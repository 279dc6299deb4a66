/*
 * Lets the player set an amount of coins, starting from the most that can be thrown, and passes it
 * on as the action's sub_id before the target is chosen.
 */
#include "battle/menu/money.h"

#include <algorithm>

#include "battle/menu/choice.h"
#include "battle/rules/queues.h"
#include "party/party.h"
#include "sound/sound.h"
#include "state/battle_commands.h"
#include "ui/input.h"
#include "ui/sounds.h"

namespace {

constexpr int COINS_TARGET = TARGET_CHOSEN | TARGET_FOES | TARGET_WHOLE_SIDE | TARGET_FIXED_SIDE;

int most_coins() { return int(std::min<uint32_t>(party_money_get(), MOST_COINS)); }

int change_by_buttons() {
    constexpr std::pair<Button, int> CHANGES[] = {
        {BUTTON_RIGHT, 1000}, {BUTTON_LEFT, -1000}, {BUTTON_UP, 10000}, {BUTTON_DOWN, -10000}};
    for (auto [button, change] : CHANGES)
        if (menu_key_repeat_only(button)) return change;
    return 0;
}

}  // namespace

void bmw_money_open() { bmenu_money_amount = most_coins(); }

void bmw_money_update() {
    if (!bmenu_has_input(BMWIN_MONEY)) return;
    if (menu_key_repeat_only(BUTTON_CONFIRM)) {
        btlmenu_input_taken = true;
        btlmenu_choice.pick.sub_id = bmenu_money_amount / COINS_OF_A_POINT;
        bmenu_target_select(COINS_TARGET, BMWIN_MONEY);
    } else if (menu_key_repeat_only(BUTTON_CANCEL)) {
        snd_play_effect(MENU_SOUND_CANCEL);
        bmenu_window_leave(BMWIN_MONEY);
    } else {
        // The limit is worked out anew each step. With 2,500 coins, 2,000 plus 1,000 stops at
        // 2,500, and a further press left gives 1,500, so amounts need not be whole thousands.
        bmenu_money_amount = std::clamp(bmenu_money_amount + change_by_buttons(), 0, most_coins());
    }
}
