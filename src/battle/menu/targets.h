// The pointer with which the player picks one actor or a whole side.
#pragma once

#include "state/battle_rows.h"

enum class TargetSide { Either, Party, Enemies };

struct TargetCursor {
    int flags = 0;            // TARGET_*
    bool only_reach = false;  // enemies behind others can't be picked
    RowMask mask = 0;         // who can, as of the last step

    TargetSide side = TargetSide::Either;
    bool whole = false;  // all of that side, or everybody
    int actor = 0;       // the one who is picked otherwise
    int group = 0;       // where one side surrounds the other: which of btl_masks.groups

    int pointed_at = 0;  // goes round all who will be struck
};

// `user` is a member, or an enemy for whom the player chooses.
void bmenu_target_begin(TargetCursor& cursor, int flags, int user);
void bmenu_target_frame(TargetCursor& cursor);
RowMask bmenu_target_mask(const TargetCursor& cursor);
