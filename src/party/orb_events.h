// What the story does to the group's orbs: it takes them away and gives them back, and trades whole sets of them.
// The group's orbs are those that its available characters wear and those in the inventory.
// A set or a character that does not exist is passed over.
#pragma once

bool inv_orb_has_id(int id);
bool inv_orb_has_mastered(int id);

void inv_orb_set_check(int set);  // answers in VAR_ORB_SET_CHECK
void inv_orb_set_exchange(int set);

// The stash takes the 48 orbs of highest rank, and still holds them after they have been returned.
void inv_orbs_stash_all();
void inv_orbs_return_all();

int party_char_orb_count(int character);
void party_char_unequip_all(int character);  // orbs for which the inventory has no room stay where they are

// These use the same bytes as the orbs' stash. Restoring is refused when those bytes are no party.
void party_char_stash(int character);
void party_char_restore(int character);
