// Items outside battle. What they do there goes by their ids, not by their records.
#pragma once

#include <cstdint>
#include <vector>

// These two take no target and are never used up.
constexpr int ITEM_OF_THE_STORY = 98, ITEM_OF_NEW_BEGINNINGS = 103;
void item_story_use();  // tells the scripts
void item_records_reset();

// inv_item_flags, with what the story forbids just now.
uint16_t item_menu_flags(int inventory_id);
bool item_takes_whole_party(int id);

enum class ItemOutcome {
    Nothing,  // it has no use here
    Refused,
    Used,
    // A limit manual
    Learned,
    NotReady,
    WrongCharacter,
};
ItemOutcome item_use(int id, int row);  // takes one out of the inventory when it has done something

// Whether the character knows all its limits but the last one.
bool item_limits_all_learned(int character);

std::vector<int> item_key_list_build();  // the key items held, in rising order
