#include "battle/show/show.h"

#include "arena/actor.h"
#include "state/battle_commands.h"
#include "state/battle_display.h"
#include "state/save_record.h"

void btl_show_statuses(int row, Statuses statuses) {
    BattleActor& actor = btl_actor(row);
    actor.look.statuses = statuses;
    actor.requests.update_look = true;
    if (row_in(PARTY_SIDE, row)) btl_displays[row].status = statuses & STATUSES_SHOWN;
}

bool btl_action_is_unaimed(int row) {
    constexpr int SKILL_BY_LOT = 21;
    return btl_actor(row).command_kind == COMMAND_SKILL && btl_actor(row).action_id == SKILL_BY_LOT;
}
