/*
 * Finds the words for messages, actions and whatever the cursor is on. Messages and actions are
 * left in btlmenu_top_lines until bmenu_top_line_take asks for them, while bmenu_caption stores
 * nothing and works out its text from the present focus on each call.
 */
#include "battle/menu/top_lines.h"

#include <string>

#include "battle/menu/choice.h"
#include "battle/menu/commands.h"
#include "battle/menu/lists.h"
#include "battle/menu/menu.h"
#include "battle/menu/texts.h"
#include "battle/rules/host.h"
#include "battle/rules/queues.h"
#include "party/party.h"
#include "state/battle_commands.h"

namespace {

constexpr int MESSAGE_ALL_FRIENDS = 5, MESSAGE_ALL_FOES = 6;

GameText message_text(int message) { return text_name(TEXT_BATTLE_MESSAGE, message, TEXT_SET_NAMES); }
GameText description(TextKind kind, int id) { return text_name(kind, id, TEXT_SET_DESCRIPTIONS); }

GameText amount_text(uint16_t points) {
    return text_from_ascii(std::to_string(COINS_OF_A_POINT * points) + std::string(BMENU_TEXTS.coin_unit));
}

GameText action_name(TopLines::Action action) {
    constexpr std::pair<int, TextKind> NAMES[] = {{COMMAND_NOTHING, TEXT_SPELL},
                                                  {COMMAND_MAGIC, TEXT_SPELL},
                                                  {COMMAND_SUMMON, TEXT_SUMMON_ATTACK},
                                                  {COMMAND_ITEM, TEXT_ITEM},
                                                  {COMMAND_HURL, TEXT_ITEM},
                                                  {COMMAND_SKILL, TEXT_ENEMY_SKILL},
                                                  {COMMAND_LIMIT, TEXT_LIMIT},
                                                  {COMMAND_ENEMY_ATTACK, TEXT_ENEMY_ATTACK}};
    // The id is an amount here and not a number in a list of names, so it must not reach the
    // table. Only its low 16 bits count: 65537 gives 1 point.
    if (action.command == COMMAND_SCATTER) return amount_text(uint16_t(action.id));
    for (auto [command, kind] : NAMES)
        if (command == action.command) return text_name(kind, action.id, TEXT_SET_NAMES);
    // A command that isn't in the table gets the name of spell 0.
    return text_name(TEXT_SPELL, 0, TEXT_SET_NAMES);
}

GameText target_name(const TargetCursor& target) {
    const int actor = target.pointed_at;
    // `pointed_at` goes round all who will be struck, so when both sides are, the words change as
    // it passes from one to the other.
    if (target.whole) return message_text(row_is_member(actor) ? MESSAGE_ALL_FRIENDS : MESSAGE_ALL_FOES);
    if (row_is_member(actor)) return party_char_name(save_record.party[actor]);
    return text_name(TEXT_ENEMY, actor - FIRST_ENEMY_ROW, TEXT_SET_NAMES);
}

}  // namespace

void bmenu_set_info_text(int message) {
    btlmenu_top_lines.message = message == NO_INFO_TEXT ? std::nullopt : std::optional(message);
}

void bmenu_show_action_name(int command, int action) { btlmenu_top_lines.action = {command, action}; }

std::optional<GameText> bmenu_top_line_take() {
    // A message stays until NO_INFO_TEXT removes it. Meanwhile it hides an action, which isn't
    // lost but waits.
    if (btlmenu_top_lines.message) return message_text(*btlmenu_top_lines.message);
    // The exchange empties the action as it is read, so each one is answered once.
    if (auto action = std::exchange(btlmenu_top_lines.action, std::nullopt)) return action_name(*action);
    return std::nullopt;
}

GameText bmenu_caption() {
    const GameText nothing = {TEXT_END};
    if (btlmenu_window_selector == FOCUS_NONE) return nothing;
    // Like FOCUS_NONE, this has to be dealt with before the selector is cast to a window's id.
    if (btlmenu_window_selector == FOCUS_TARGET)
        return bmenu_target_refused() ? nothing : target_name(btlmenu_choice.pick.target);

    const auto window = BattleMenuWindowId(btlmenu_window_selector);
    if (!bmenu_is_open(window)) return nothing;
    if (window == BMWIN_COMMAND || window == BMWIN_MONEY)
        return description(TEXT_COMMAND, bmenu_command_at_cursor().id);
    // These two windows describe the command already held in btlmenu_choice, not the one at the
    // command cursor.
    if (window == BMWIN_LEFT_COMMAND || window == BMWIN_RIGHT_COMMAND)
        return description(TEXT_COMMAND, btlmenu_choice.command);
    const std::optional<ListEntry> entry = bmenu_is_list(window) ? bmenu_list_entry_at_cursor(window) : std::nullopt;
    return entry ? description(bmenu_list_text_kind(window), entry->id) : nothing;
}
