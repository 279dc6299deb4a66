#include "battle/show/result_player.h"

#include <array>
#include <span>

#include "arena/action.h"
#include "arena/actor.h"
#include "arena/camera/view.h"
#include "arena/overlays.h"
#include "arena/placement.h"
#include "arena/screen.h"
#include "battle/rules/action.h"
#include "battle/show/messages.h"
#include "battle/show/scene_step.h"
#include "battle/show/show.h"
#include "effects/script_tasks.h"
#include "state/battle_display.h"

namespace {

constexpr int SCALE_OF_A_SIXTEENTH = PSX_ONE / 16;

const ResultEntry& current_entry() { return btl_results.entries[btl_show.results.index]; }

std::span<const EffectEntry> targets_of(const ResultEntry& entry) {
    if (entry.first_effect < 0) return {};
    const auto rest = std::span(btl_results.effects).subspan(entry.first_effect);
    return {rest.begin(), std::ranges::find(rest, NO_ACTOR, &EffectEntry::target)};
}

void add_target(const EffectEntry& target) {
    HitResult hit = {
        .row = target.target, .flags = target.flags, .statuses = target.status, .damage_index = target.damage};
    if (target.damage != NO_DAMAGE_RESULT) {
        const DamageResult& damage = btl_results.damages[target.damage];
        hit.number = damage.number;
        hit.number_flags = damage.kind;
        hit.sound = damage.sound;
        hit.hit_mark = damage.hit_mark;
    }
    btl_actor(target.target).script.reaction_index = target.reaction;
    if (target.reaction == REACTION_ENEMY_REVIVED) btl_enemy_bring_back(target.target);
    btl_target_result_add(hit);
}

void btl_result_action_start(int row, const ResultEntry& entry) {
    bcam_restart(entry.camera);
    btl_attacker_row = row;
    BattleActor& attacker = btl_actor(row);
    const bool back_turned = btl_layout == (row_is_enemy(row) ? LAYOUT_FIRST_STRIKE : LAYOUT_AMBUSH);
    if (back_turned) attacker.home_facing = attacker.rotation.y = HALF_TURN;
    attacker.action_id = entry.action_id;
    attacker.command_kind = entry.command;
    attacker.action_name = entry.name_id;

    btl_event_hit_count = 0;
    btl_show.scripts.facing_locked = false;
    btl_hit_results.clear();
    std::ranges::for_each(targets_of(entry), add_target);
    btl_target_masks_build();
}

void start_action(const ResultEntry& entry) {
    btl_result_action_start(entry.actor, entry);
    BattleActor& actor = btl_actor(entry.actor);
    actor.script.index = entry.script;
    actor.requests.restart_script = true;
    // An attack that its enemy's table lacks comes with the script for standing, which would never finish.
    actor.script.finished = entry.script == POSE_STAND;

    const std::span<const EffectEntry> targets = targets_of(entry);
    if (targets.empty()) return;
    const EffectEntry& last = targets.back();
    btl_event_row = last.source;
    btl_action_aim_at(targets.size() == 1 ? last.target : SEVERAL_TARGETS);
    // The blow is still aimed at the member who is covered.
    if (targets.size() == 1 && last.reaction == REACTION_COVER) btl_focus_row = last.source;
}

void start_effect(const ResultEntry& entry) {
    const std::span<const EffectEntry> targets = targets_of(entry);
    const int row = targets.empty() ? entry.actor : targets.front().source;
    btl_result_action_start(row, entry);
    btl_actor(row).script.finished = true;
    btl_show.effect_due = true;
}

void start_resize(const ResultEntry& entry) {
    eff_actor_resize_start(entry.actor, entry.size * SCALE_OF_A_SIXTEENTH, entry.frames);
}

void start_blackout(const ResultEntry&) { eff_blackout_task_add(); }

void queue_message(const ResultEntry& entry) {
    eff_msg_queue_push(entry.message, entry.delay, entry.duration, entry.cue);
}

void change_look(const ResultEntry& entry) {
    if (!row_is_valid(entry.actor)) return;
    const Statuses statuses = entry.status.value_or(btl_displays[entry.actor].status);
    btl_show_statuses(entry.actor, statuses);
    BattleActor& actor = btl_actors[entry.actor];
    if (statuses != STATUS_GLOOM && statuses != STATUS_WRATH) actor.rotation.y = int16_t(actor.home_facing);
}

struct EntryPlayer {
    void (*start)(const ResultEntry&);
    bool takes_the_field;  // it starts when all are idle, and is over when they are again
};

constexpr std::array<EntryPlayer, RESULT_KINDS> PLAYER_OF_KIND = {{
    {start_blackout, false},
    {start_action, true},
    {queue_message, false},
    {start_effect, true},
    {start_resize, true},
    {change_look, false},
}};

}  // namespace

bool btl_result_player_step() {
    ShowProgress& progress = btl_show.results;
    const ResultEntry& entry = current_entry();
    if (!btl_effects_run || entry.actor == NO_ACTOR) {
        btl_frame_work();
        if (btl_effects_run) progress = {};
        return btl_effects_run;
    }

    const EntryPlayer& player = PLAYER_OF_KIND[entry.kind];
    if (!progress.started && (btl_idle || !player.takes_the_field)) {
        progress.started = true;
        if (player.takes_the_field) btl_idle = false;
        player.start(entry);
    }
    btl_frame_work();
    if (progress.started && (btl_idle || !player.takes_the_field)) progress = {.index = progress.index + 1};
    return false;
}

bool btl_result_is_effect_only() { return current_entry().kind == RESULT_EFFECT; }
