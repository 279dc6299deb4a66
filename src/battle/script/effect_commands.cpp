// Commands that start what is seen and heard of an action: hits, effects, marks, sounds and the camera.
#include "arena/action.h"
#include "arena/camera/view.h"
#include "arena/overlays.h"
#include "arena/sounds.h"
#include "battle/script/handlers.h"
#include "battle/script/timed_tasks.h"
#include "battle/show/hit_reactions.h"
#include "battle/show/show.h"
#include "effects/actor_tasks.h"
#include "effects/common/casting_glow.h"
#include "effects/common/gun_fire.h"
#include "effects/common/hit_marks.h"
#include "effects/dispatch.h"
#include "effects/script_tasks.h"
#include "sound/sound.h"
#include "state/battle_commands.h"
#include "state/battle_display.h"
#include "state/party_battle_record.h"

namespace {

constexpr int SCRIPT_CHANNEL = 1;
constexpr int AURA_SOUNDS[] = {13, 36, 496, 489};

// From a gun's grip to its muzzle, by the weapon's model.
constexpr int FIRST_GUN_LENGTH = 200, GUN_LENGTH = 320;

// One member's flurry has a blow that goes over a frog's head.
constexpr int BRAWLER = 2, HIGH_BLOW_FRAME = 8;

Flow again_next_frame(ScriptRun& run) {
    run.repeat_command();
    return Flow::Animate;
}

}  // namespace

// Hits

Flow bas_hits_over_time(ScriptRun& run) {
    btl_hit_no_digits = false;
    eff_hits_over_time_start(btl_target_mask, run.args[0], 1);
    return Flow::Next;
}

Flow bas_hits_over_time_quiet(ScriptRun& run) {
    btl_hit_no_digits = true;
    const bool brawler = row_is_member(btl_attacker_row) && btl_displays[btl_attacker_row].character == BRAWLER;
    const bool frog = row_is_valid(btl_first_target_row) && (btl_displays[btl_first_target_row].status & STATUS_FROG);
    if (!(brawler && frog && run.args[0] == HIGH_BLOW_FRAME)) eff_hits_over_time_start(btl_target_mask, run.args[0], 1);
    return Flow::Next;
}

Flow bas_hit_list_over_time(ScriptRun& run) {
    btl_hit_no_digits = false;
    eff_hit_list_over_time_start(run.args[0], run.args[1]);
    return Flow::Next;
}

Flow bas_hit_target(ScriptRun& run) {
    btl_hit_number_after(run.args[0], btl_first_target_row);
    return Flow::Next;
}

Flow bas_reaction_lock(bool locked, ScriptRun&) {
    btl_show.scripts.facing_locked = locked;
    return Flow::Next;
}

// The action's effect

Flow bas_set_magic(ScriptRun& run) {
    run.actor.action_id = run.args[0];
    run.actor.command_kind = COMMAND_MAGIC;
    return Flow::Next;
}

Flow bas_effect_preload(ScriptRun& run) {
    eff_preload_action(run.row);
    return Flow::Next;
}

Flow bas_action_effect(ScriptRun& run) {
    btl_show.scripts.waits_for_loader = eff_loader_busy;
    if (eff_loader_busy) return again_next_frame(run);
    eff_start_action(run.row);
    return Flow::Next;
}

Flow bas_item_effect(ScriptRun& run) {
    if (eff_loader_busy) return again_next_frame(run);
    eff_start_item_action(run.row);
    return Flow::Next;
}

Flow bas_effect_delayed(ScriptRun& run) {
    bas_effect_after(run.args[0], run.row);
    return Flow::Next;
}

Flow bas_limit_stage(ScriptRun& run) {
    eff_start_limit_stage(run.args[0]);
    return Flow::Next;
}

Flow bas_action_name(ScriptRun& run) {
    bas_action_name_after(run.args[0]);
    return Flow::Next;
}

Flow bas_action_name_now(ScriptRun&) {
    bas_action_name_after(0);
    return Flow::Next;
}

// Small effects of the script's own

Flow bas_aura(int look, ScriptRun&) {
    bas_after(0, eff_second_pool, [look] {
        btl_sfx_play_at_actor(AURA_SOUNDS[look], btl_attacker_row);
        eff_magic_limit_start(btl_attacker_row, look);
    });
    return Flow::Next;
}

Flow bas_flash_after(ScriptRun& run) {
    bas_after(run.args[0], eff_second_pool, bas_white_flash);
    return Flow::Next;
}

Flow bas_blackout(ScriptRun&) {
    eff_blackout_task_add();
    return Flow::Next;
}

Flow bas_hitmark_after(ScriptRun& run) {
    bas_after(run.args[0], eff_second_pool, [row = run.row, kind = run.args[1]] { eff_hitmark_show(row, kind); });
    return Flow::Next;
}

Flow bas_weapon_flash(ScriptRun& run) {
    eff_weapon_flash_start(run.row);
    return Flow::Next;
}

Flow bas_splash(ScriptRun& run) {
    const auto [x, y, z, delay, width, height, unused] = run.args;
    eff_actor_splash_delayed(run.row, psx_short(x, y, z), delay, width, height);
    return Flow::Next;
}

// The colour is packed in 15 bits, although the trail reads it as 24: scripts have been written to suit that.
Flow bas_bone_trail(ScriptRun& run) {
    const auto [bone, length, high, middle, low, fade_divisor, frames] = run.args;
    const int packed = high << 10 | middle << 5 | low;
    eff_bone_trail_start(run.row, bone == NO_PART ? ROOT_PART : bone, length,
                         {packed & 0xFF, packed >> 8 & 0xFF, packed >> 16}, fade_divisor, frames);
    return Flow::Next;
}

// Guns

Flow bas_weapon_offset(ScriptRun& run) {
    if (run.args[0] < WEAPON_OFFSET_COUNT) run.actor.weapon_offsets[run.args[0]] = run.args[1] * run.actor.scale >> 12;
    return Flow::Next;
}

Flow bas_gun_fire(ScriptRun& run) {
    eff_mgun_fire(run.row, WEAPON_BONE, run.args[0], run.args[1], run.args[2]);
    return Flow::Next;
}

Flow bas_gun_fire_weapon(ScriptRun& run) {
    if (const PartyBattleRecord* record = party_battle_record(run.row))
        eff_mgun_fire(run.row, WEAPON_BONE, record->weapon.model & 0x0F ? GUN_LENGTH : FIRST_GUN_LENGTH, run.args[0],
                      run.args[1]);
    return Flow::Next;
}

Flow bas_gun_fire_bone(ScriptRun& run) {
    const int bone = int8_t(btl_actor_special_part(run.row, run.args[0]));
    eff_mgun_fire(run.row, bone, run.args[1], run.args[2], run.args[3]);
    return Flow::Next;
}

Flow bas_gun_fire_a(ScriptRun& run) {
    eff_mgun_fire_bone_a(run.row, run.args[0], run.args[1]);
    return Flow::Next;
}

Flow bas_gun_fire_b(ScriptRun& run) {
    eff_mgun_fire_bone_b(run.row, run.args[0], run.args[1]);
    return Flow::Next;
}

// Sounds

Flow bas_sound_after(ScriptRun& run) {
    bas_after(run.args[0], eff_second_pool, [sound = run.args[1]] { btl_sfx_play_at_actor(sound, btl_attacker_row); });
    return Flow::Next;
}

Flow bas_sound_channel_fade(ScriptRun& run) {
    snd_command(SOUND_CHANNEL_VOLUME_TRANS + SCRIPT_CHANNEL - 1, run.args[0], 0);
    return Flow::Next;
}

Flow bas_sound_channel_restore(ScriptRun&) {
    snd_channel_volume(SOUND_VOLUME_FULL, SCRIPT_CHANNEL);
    return Flow::Next;
}

// The camera, the markers and the time

Flow bas_camera_script(ScriptRun& run) {
    bcam_intro_id = run.args[0];
    bcam_restart(CAMERA_INTRO);
    return Flow::Next;
}

Flow bas_camera_number(ScriptRun& run) {
    bcam_placement = run.args[0];
    return Flow::Next;
}

Flow bas_camera_unfreeze(ScriptRun&) {
    btl_camera_frozen = false;
    return Flow::Next;
}

Flow bas_cursor_hide_once(ScriptRun&) {
    if (!std::exchange(btl_show.scripts.cursor_was_hidden, true)) btl_show.scripts.cursor_hidden = true;
    return Flow::Next;
}

Flow bas_cursor_show(ScriptRun&) {
    btl_show.scripts.cursor_hidden = false;
    return Flow::Next;
}

Flow bas_menu_suppress(ScriptRun&) {
    btl_show.scripts.menu_suppressed = true;
    return Flow::Next;
}

Flow bas_hold_flag_set(ScriptRun& run) {
    btl_hold_bytes[run.args[0]] = uint8_t(run.args[1]);
    btl_hold_flag_update();
    return Flow::Next;
}
