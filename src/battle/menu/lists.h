// The five lists from which a command takes its spell, summon, skill, item or limit.
#pragma once

#include <optional>

#include "battle/menu/windows.h"
#include "state/party_battle_record.h"
#include "state/text.h"
#include "ui/list_cursor.h"

constexpr int LIST_VISIBLE_ROWS = 3, LIST_WINDOWS = 5;

// What the window beside the pointer shows of the party. The numbers are those of the kernel's records.
enum PreviewMode : int { PREVIEW_NONE = -1, PREVIEW_HP, PREVIEW_MP, PREVIEW_STATUS };

struct ListWindows {
    std::array<std::array<ListCursor, LIST_WINDOWS>, PARTY_ROWS> cursors;
    int preview_mode = PREVIEW_NONE;
};
inline ListWindows btlmenu_lists;

struct ListEntry {
    int id = 0;
    int target_flags = 0;
    bool usable = false;
    int count = 0;                          // of an item
    const PartyAbility* ability = nullptr;  // of a spell, summon or skill
};

// All are of the member whose turn it is.
bool bmenu_is_list(int window);
ListCursor& bmenu_list_cursor(BattleMenuWindowId list);
TextKind bmenu_list_text_kind(BattleMenuWindowId list);
std::optional<ListEntry> bmenu_list_entry(BattleMenuWindowId list, int column, int row);  // nothing: it is empty
std::optional<ListEntry> bmenu_list_entry_at_cursor(BattleMenuWindowId list);

void bmw_list_open(BattleMenuWindowId list);
void bmw_list_update(BattleMenuWindowId list);
