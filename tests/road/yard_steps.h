// Steps for playing in the Threshing Yard, and for choosing in the battle's menu.
#pragma once

#include "battle/menu/choice.h"
#include "battle/menu/commands.h"
#include "battle/menu/lists.h"
#include "battle/menu/menu.h"
#include "battle/rules/actors.h"
#include "state/battle_commands.h"
#include "state/field_words.h"
#include "tests/road/rooms.h"

// Her answers, and those that follow them.
enum NessasOffer { NESSA_COMPANY, NESSA_SUPPLIES, NESSA_BOUT, NESSA_MUMMERS, NESSA_LESSON };
enum NessasPair { TOBRIK_AND_ILSA, ODILE_AND_WICK, CORVIN_AND_PELL, HOLLIS_AND_JUNIA };
enum NessasBouts { BOUTS_STRAW, BOUTS_LAYOUTS, BOUTS_GUESTS, BOUTS_RULES, BOUTS_SERIES };
enum NessasGreatPlays { PLAY_SWELLING_SUN, PLAY_SAND_PIT, PLAY_ROOTS, PLAY_NEVER_MIND };  // their third page
constexpr int NESSA_MORE = 5;  // the last answer of a full list

inline bool is_hurt(int row) { return btl_record(row).hp < btl_record(row).max_hp; }

// From the start of the game, on foot.
inline Road& walk_to_nessa(Road& road) {
    read_page(arrive(skip_to_new_game(road), sample::MAP_SQUARE), "", 1);
    road.hold_until(Left, [] { return fld_player_place().x < -85; });
    road.hold_until(Down | Cancel, [] { return fld_current_map_id == sample::MAP_YARD; });
    return arrive(road, sample::MAP_YARD).hold(Down | Cancel, 8);
}

// One answer for each of her questions. What she says after the last is still to be read.
inline Road& ask_nessa(Road& road, std::initializer_list<int> answers, const std::string& picture = "") {
    road.until([] { return !fld.control_lock; }).press(Confirm);
    for (int answer : answers) {
        reply(road, answer, picture).until([] { return MessageWindows[0].state != MESSAGE_ENDED; });
    }
    return road;
}

inline Road& take_company_and_supplies(Road& road, NessasPair pair) {
    talk_is_over(read_page(ask_nessa(road, {NESSA_COMPANY, pair})));
    return talk_is_over(read_page(ask_nessa(road, {NESSA_SUPPLIES})));
}

inline Road& ask_for_three_straw_men(Road& road) {
    return read_page(ask_nessa(road, {NESSA_BOUT, BOUTS_STRAW, 0})).mode(MAIN_MODE_BATTLE);
}

inline Road& until_focus(Road& road, BattleMenuWindowId window,
                         std::source_location where = std::source_location::current()) {
    return road.until([=] { return btlmenu_window_selector == window && bmenu_is_open(window); }, where);
}

// Passes over the others who are ready.
inline Road& until_turn_of(Road& road, int member) {
    return road.press_until(Menu, [=] { return bmenu_is_open(BMWIN_COMMAND) && btlmenu_member == member; });
}

// Waits until the member has that command, and takes it.
inline Road& take_command(Road& road, int member, int command) {
    auto cell = [=] {
        const auto& commands = party_battle_records[member].commands;
        return int(std::ranges::find(commands, command, &PartyCommand::id) - commands.begin());
    };
    until_turn_of(road, member).until([=] { return cell() < std::ssize(party_battle_records[member].commands); });
    road.press_until(Right, [=] { return btlmenu_commands.cursors[member].column == cell() / COMMANDS_OF_A_COLUMN; });
    road.press_until(Down, [=] { return bmenu_command_at_cursor().id == command; });
    return road.press(Confirm);
}

// Walks along the list to that entry, and takes it. That of the summons is one column.
inline Road& take_entry(Road& road, BattleMenuWindowId list, int id) {
    until_focus(road, list).press_until(list == BMWIN_SUMMON ? Down : Right, [=] {
        const std::optional<ListEntry> entry = bmenu_list_entry_at_cursor(list);
        return entry && entry->id == id && bmenu_list_cursor(list).scroll_state == LIST_STILL;
    });
    return road.press(Confirm);
}

// Whoever the pointer begins with, as soon as that is allowed.
inline Road& take_target(Road& road) {
    return road.until(bmenu_choosing_target).press_until(Confirm, [] { return !bmenu_choosing_target(); });
}

inline Road& take_limit(Road& road, int member, int id) {
    until_focus(take_command(road, member, COMMAND_LIMIT), BMWIN_LIMIT);
    road.press_until(Down, [=] { return bmenu_list_entry_at_cursor(BMWIN_LIMIT)->id == id; });
    return take_target(road.press(Confirm));
}

inline Road& run_away(Road& road) {
    return road.hold_until(PageUp | PageDown, [] { return app_next_mode != MAIN_MODE_BATTLE; });
}
