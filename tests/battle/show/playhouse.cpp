#include "tests/battle/show/playhouse.h"

#include "arena/files/model.h"
#include "arena/placement.h"
#include "arena/screen.h"
#include "battle/host.h"
#include "battle/rules/actors.h"
#include "battle/rules/ending.h"
#include "battle/show/result_player.h"
#include "battle/show/scene_step.h"
#include "effects/dispatch.h"
#include "graphics/draw.h"
#include "model/packet.h"
#include "sound/sound.h"
#include "state/game_clock.h"

Playhouse::Playhouse(BattlefieldSetup setup) : field(setup) {
    btl_host_fill();
    snd_effect_listen([this](int effect) { sounds.push_back(effect); });
    reset();
}

void Playhouse::reset() {
    btl_show = {.stage = ShowStage::Running};
    btl_results = {};
    btl_ending_clear();
    btl_state = {};
    btl_data = {};
    btl_scene_step_reset();
    eff_battle_begin();
    btl_actors = {};
    btl_enemy_actors_setup();
    btl_enemy_place();
    btl_party_actors_setup();
    for (BattleActor& actor : btl_actors) actor.script.finished = true;
    sounds.clear();
}

void Playhouse::give_script(int row, int index, const Bytes& code) {
    ModelData& data = btl_actor_slot_model(row)->data;
    data.script_offsets.at(index) = uint32_t(data.block.size());
    data.block.insert(data.block.end(), code.begin(), code.end());
}

void Playhouse::give_animation(int row, int number, int frames) {
    btl_actor_slot_model(row)->animations.at(number) = anm_create(frames, 0, {});
}

void Playhouse::list(ResultEntry entry, RowMask targets, uint16_t flags, int reaction) {
    if (entry.script == 0) entry.script = OWN_SCRIPT;
    entry.first_effect = btl_results.effect_count;
    btl_results.entries[btl_results.entry_count++] = entry;
    for (int row : RowsOf{targets}) {
        const int damage = btl_results.next_damage++;
        btl_results.damages[damage] = {.actor = row, .number = 10 * row, .sound = 100 + row};
        btl_results.effects[btl_results.effect_count++] = {row, entry.actor, reaction, damage, flags};
    }
    btl_results.effect_count++;
}

bool Playhouse::frame() {
    gpu_set_enabled(false);
    btl_effects_run = !btl_paused;
    const bool done = btl_result_player_step();
    if (done) btl_results = {};
    return done;
}

bool Playhouse::drawn_frame(bool scenery) {
    field.show_scenery(scenery);
    EngineContext& ctx = field.screen.ctx;
    gpu_set_enabled(true);
    btl_frame_begin(ctx);
    btl_view_follow(ctx);
    const bool done = btl_result_player_step();
    btl_frame_draw(ctx);
    gfx_end_scene(ctx);
    if (scenery) gfx_driver_ops(ctx).flip(ctx);
    return done;
}

void Playhouse::frames(int count) {
    while (count-- > 0) frame();
}

int Playhouse::play_list(int most_frames) {
    for (int count = 1; count <= most_frames; count++)
        if (frame()) return count;
    return -1;
}
