#include "battle/menu/choice.h"

#include "battle/menu/menu.h"
#include "battle/rules/items.h"
#include "battle/rules/queues.h"
#include "sound/sound.h"
#include "ui/input.h"
#include "ui/sounds.h"

namespace {

bool takes_item(BattleMenuKind kind) { return kind == BMK_ITEM || kind == BMK_THROW || kind == BMK_DOUBLE_ITEM; }
bool is_double(BattleMenuKind kind) {
    return kind == BMK_DOUBLE_MAGIC || kind == BMK_DOUBLE_SUMMON || kind == BMK_DOUBLE_ITEM;
}

void push(const BattleMenuPick& pick) {
    const int actor = bmenu_is_open(BMWIN_CONTROLLED) ? FIRST_ENEMY_ROW + btlmenu_controlled_enemy : btlmenu_member;
    snd_play_effect(MENU_SOUND_CURSOR);
    btl_action_queue_push(actor, btlmenu_choice.command, pick.sub_id, bmenu_target_mask(pick.target));
}

void return_to_window() {
    btlmenu_input_taken = true;
    btlmenu_window_selector = btlmenu_choice.return_window;
    bmenu_window_close(BMWIN_PREVIEW);
}

void confirm_target(BattleMenuChoice& choice) {
    btlmenu_input_taken = true;
    if (bmenu_target_refused() || (takes_item(choice.kind) && !btl_item_spend(choice.pick.list_index))) {
        snd_play_effect(MENU_SOUND_REFUSE);
    } else if (is_double(choice.kind) && !choice.first_pick) {
        choice.first_pick = choice.pick;
        return_to_window();
    } else {
        bmenu_choice_commit();
    }
}

}  // namespace

void bmenu_target_select(int target_flags, BattleMenuWindowId return_window) {
    const bool for_member = bmenu_is_open(BMWIN_COMMAND);
    bmenu_target_begin(btlmenu_choice.pick.target, target_flags,
                       for_member ? btlmenu_member : FIRST_ENEMY_ROW + btlmenu_controlled_enemy);
    btlmenu_choice.return_window = return_window;
    btlmenu_window_selector = FOCUS_TARGET;
}

bool bmenu_target_refused() {
    const TargetCursor& target = btlmenu_choice.pick.target;
    return bmenu_view.effect_sequence || !row_in(target.mask, target.pointed_at);
}

void bmenu_choice_target_update() {
    bmenu_target_frame(btlmenu_choice.pick.target);
    if (btl_items.changed && takes_item(btlmenu_choice.kind)) {
        btl_items.changed = false;
        return_to_window();
    }
    if (btlmenu_input_taken) return;
    if (menu_key_repeat_only(BUTTON_CONFIRM)) {
        confirm_target(btlmenu_choice);
    } else if (menu_key_repeat_only(BUTTON_CANCEL)) {
        snd_play_effect(MENU_SOUND_CANCEL);
        return_to_window();
    }
}

void bmenu_choice_commit() {
    if (auto first = std::exchange(btlmenu_choice.first_pick, std::nullopt)) push(*first);
    push(btlmenu_choice.pick);
    btlmenu_input_taken = true;
    bmenu_turn_windows_close();
}

void bmenu_first_pick_drop() {
    const auto first = std::exchange(btlmenu_choice.first_pick, std::nullopt);
    if (first && btlmenu_choice.kind == BMK_DOUBLE_ITEM) btl_item_return(first->sub_id);
}
