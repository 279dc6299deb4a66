#include "battle/show/hit_reactions.h"

#include "arena/action.h"
#include "arena/actor.h"
#include "arena/placement.h"
#include "arena/sounds.h"
#include "battle/rules/results.h"
#include "battle/script/timed_tasks.h"
#include "battle/show/deaths.h"
#include "battle/show/numbers.h"
#include "battle/show/result_player.h"
#include "battle/show/show.h"
#include "effects/common/barrier_flash.h"
#include "effects/common/hit_marks.h"
#include "effects/creature.h"
#include "effects/dispatch.h"
#include "effects/events.h"
#include "state/battle_commands.h"
#include "state/battle_display.h"
#include "state/battle_formation.h"

namespace {

constexpr int MISS_SOUND = 5;
constexpr int FRAMES_UNTIL_HP_CHANGE = 3;
constexpr int NO_HIT_MARK = 0xFF;

// The duel at the story's end: its foe has one flinch for every hit, and a pose of his own from then on.
constexpr int DUEL_LIMIT = 6, DUEL_LAST_HIT = 15, DUEL_FLINCH = 1, DUEL_BEATEN_POSE = 5;

void bas_hit_shield_flash(int row) {
    if (row_in(btl_shield_mask_a, row))
        eff_barrier_flash_start1(row);
    else if (row_in(btl_shield_mask_b, row))
        eff_barrier_flash_start0(row);
}

void show_number(const HitResult& hit) {
    if (hit.damage_index == NO_DAMAGE_RESULT) return;
    bas_hit_shield_flash(hit.row);
    eff_damage_number_start(hit.row, hit.number, hit.number_flags);
    bas_after(FRAMES_UNTIL_HP_CHANGE, eff_second_pool, [index = hit.damage_index] { btl_damage_result_show(index); });
}

void play_sound_and_mark(const HitResult& hit, int attacker) {
    if (hit.sound != -1)
        btl_sfx_play_at_actor(hit.number == NUMBER_MISS && row_is_enemy(attacker) ? MISS_SOUND : hit.sound, hit.row);
    if ((hit.hit_mark & 0xFF) == NO_HIT_MARK) return;
    bas_after(0, eff_second_pool, [row = hit.row, mark = hit.hit_mark] {
        const bool from_the_left = btl_actor(btl_attacker_row).screen_position.x < btl_actor(row).screen_position.x;
        eff_hitmark_show(row, from_the_left ? mark | HITMARK_MIRROR : mark);
    });
}

void start_reaction_script(int row, int index) {
    BattleActor& actor = btl_actor(row);
    actor.script.index = index;
    actor.script.reacting = true;
    actor.requests.restart_script = true;
    btl_show.scripts.reaction_row = row;
}

bool is_duel_blow() {
    if (btl_formation.setup.stage != LAST_DUEL_STAGE) return false;
    const BattleActor& attacker = btl_actor(btl_attacker_row);
    const bool its_limit = attacker.command_kind == COMMAND_LIMIT && attacker.action_id == DUEL_LIMIT;
    return (its_limit && btl_event_hit_count == DUEL_LAST_HIT) || btl_first_target_row == FIRST_ENEMY_ROW;
}

void turn_to_attacker() {
    BattleActor& target = btl_actor(btl_first_target_row);
    const bool rigid = target.never_turns || (target.look.statuses & (STATUS_STONE | STATUS_HALTED));
    if (rigid || btl_multi_target || btl_show.scripts.facing_locked || btl_action_is_unaimed(btl_attacker_row)) return;
    target.rotation.y = int16_t(target.direction);
}

void btl_hit_reaction_apply(int row, int attacker) {
    ActorScript& script = btl_actor(row).script;
    if (row == attacker) {
        if (row_in(btl_ko_mask, row)) {
            // The last act of one that was already felled comes without a reaction, and goes on.
            if (row_is_enemy(row) && script.reaction_index != REACTION_NONE)
                start_reaction_script(row, script.reaction_index);
        } else if (btl_result_is_effect_only()) {
            script.finished = true;
        }
    } else if (script.reaction_index == REACTION_NONE) {
        if (row_is_enemy(row))
            bas_death_if_down(row);
        else
            script.finished = true;
    } else {
        const bool duel = is_duel_blow();
        if (duel) btl_displays[FIRST_ENEMY_ROW].idle_pose = DUEL_BEATEN_POSE;
        script.finished = false;
        start_reaction_script(row, duel ? DUEL_FLINCH : script.reaction_index);
        turn_to_attacker();
    }
}

// Null where the action has no such hit.
const HitResult* hit_at(int index) {
    return size_t(index) < btl_hit_results.size() ? &btl_hit_results[index] : nullptr;
}

void btl_hit_reaction_start(const HitResult& hit) {
    bas_after(0, eff_main_pool, [hit, attacker = btl_attacker_row, no_digits = btl_hit_no_digits] {
        if (hit.number_flags & DAMAGE_CRITICAL) bas_white_flash();
        if (!no_digits) show_number(hit);
        play_sound_and_mark(hit, attacker);
        btl_hit_reaction_apply(hit.row, attacker);
    });
}

void land_hit(int row, bool shows_statuses) {
    const HitResult* hit = hit_at(btl_target_result_index(row));
    if (!hit) return;
    btl_ko_by_flag = false;
    btl_hit_reaction_start(*hit);
    if (shows_statuses) btl_show_statuses(row, hit->statuses);
}

void land_listed_hit(int index) {
    const HitResult* hit = hit_at(index);
    if (!hit) return;
    btl_ko_by_flag = true;
    btl_hit_reaction_start(*hit);
    btl_actor(hit->row).script.knocked_out = hit->flags & EFFECT_FELLED;
    btl_show_statuses(hit->row, hit->statuses);
    btl_event_hit_count++;
}

void reflect(int row) {
    eff_barrier_flash_start2(row);
    btl_actor(row).script.finished = true;
}

}  // namespace

void btl_hit_events_handle() {
    while (const std::optional<EffectEvent> event = eff_event_pop()) {
        switch (event->kind) {
        case EFF_EVENT_CREATURE_SHOW:
        case EFF_EVENT_CREATURE_HIDE: eff_creature_event_read(*event); break;
        case EFF_EVENT_HIT: land_hit(event->row, true); break;
        case EFF_EVENT_HIT_PLAIN: land_hit(event->row, false); break;
        case EFF_EVENT_HIT_LISTED: land_listed_hit(event->index); break;
        case EFF_EVENT_REFLECT: reflect(event->row); break;
        case EFF_EVENT_LOADER_POLL: eff_loader_thread_poll(); break;
        }
    }
}

void btl_hit_number_after(int delay, int row) {
    if (const HitResult* hit = hit_at(btl_target_result_index(row)))
        bas_after(delay, eff_main_pool, [hit = *hit] { show_number(hit); });
}
