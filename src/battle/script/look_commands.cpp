// Commands that change what an actor looks like: fades, deaths, colours, and other models.
#include "arena/placement.h"
#include "arena/scene.h"
#include "arena/sounds.h"
#include "battle/script/handlers.h"
#include "battle/script/timed_tasks.h"
#include "battle/show/deaths.h"
#include "battle/show/show.h"
#include "graphics/draw.h"
#include "graphics/palette.h"
#include "state/battle_display.h"
#include "state/party_battle_record.h"

namespace {

constexpr int CHANGE_OF_SHAPE_SOUND = 729;
constexpr int OWN_SHAPE = 10, FIRST_OWN_SHAPE = 4;  // as an operand, and among BAS_SWAP_MODEL_NAMES

// Four lesser enemies show their state in the palettes of the great one that they belong to, half a palette each.
constexpr int FIRST_PAINTING_ROW = 6, HALF_PALETTE = 8;

// The member has three models, and his weapon says which he wears.
int own_shape(int row) {
    const PartyBattleRecord* record = party_battle_record(row);
    const int variant = record ? record->weapon.model >> 4 : 0;
    return FIRST_OWN_SHAPE + (variant <= 2 ? variant : 0);
}

// Of the model's textured groups, in their order.
TextureObject* nth_texture(int wanted, const B3dModel* model) {
    TextureObject* found = nullptr;
    if (!model) return found;
    const auto search = [&](Drawable& drawable) {
        for (const RenderState& state : drawable.states)
            if (state.texture && wanted-- == 0) found = state.texture.get();
    };
    anm_model_for_each_drawable(search, model->skeleton.get());
    return found;
}

}  // namespace

Flow bas_visible(ScriptRun& run) {
    run.actor.flags.hidden = run.args[0] == 0;
    return Flow::Next;
}

Flow bas_hide_release(ScriptRun& run) {
    run.actor.flags.on_field = false;
    run.actor.flags.hidden = true;
    return Flow::Next;
}

Flow bas_fade_in(ScriptRun& run) {
    run.actor.requests.fade_in = true;
    return Flow::Next;
}

Flow bas_fade_out(ScriptRun& run) {
    run.actor.requests.fade_out = true;
    return Flow::Next;
}

Flow bas_die(ScriptRun& run) {
    bas_death_effect_start(run.row, run.args[0], run.args[1] != 0);
    return Flow::Next;
}

Flow bas_die_own_way(ScriptRun& run) {
    bas_death_effect_own(run.row);
    return Flow::Next;
}

Flow bas_die_if_down(ScriptRun& run) {
    bas_death_if_down(run.row);
    return Flow::Next;
}

Flow bas_fade_away(ScriptRun& run) {
    run.actor.script.finished = true;
    bas_death_fade(run.row);
    return Flow::Next;
}

Flow bas_blend_list(ScriptRun& run) {
    bas_blend_list_start(run.row, run.args[0]);
    return Flow::Next;
}

Flow bas_palette_colour(ScriptRun& run) {
    const int painter = run.row - FIRST_PAINTING_ROW;
    TextureObject* texture = painter < 0 ? nullptr : nth_texture(painter / 2, btl_actors[FIRST_ENEMY_ROW].model);
    if (!texture || !texture->palette) return Flow::Next;
    const int entry = run.args[0] + painter % 2 * HALF_PALETTE, packed = run.args[1];
    const uint32_t colour[] = {0xFF000000 | (packed & 0x1F) << 19 | (packed & 0x3E0) << 6 | (packed & 0x7C00) >> 7};
    // Each drawing works the colours out anew from the float copy.
    palette_floats_from_colours(1, 0, colour, entry, texture->palette->float_copy);
    gfx_store_palette_entries(0, 1, colour, entry, texture->palette.get(), texture);
    gfx_select_palette_row(0, texture);
    return Flow::Next;
}

Flow bas_enemy_model(ScriptRun& run) {
    const int slot = FIRST_ENEMY_SLOT + run.args[0];
    if (!row_is_enemy(run.row) || slot >= MODEL_SLOT_COUNT) return Flow::Next;
    btl_enemy_placement(run.row).model_slot = slot;
    btl_enemy_actor_setup(run.row);
    run.actor.requests.restart_script = true;
    return Flow::Next;
}

Flow bas_swap_model_select(ScriptRun& run) {
    btl_show_statuses(run.row, btl_displays[run.row].status);
    btl_show.scripts.swap_model = run.args[0] == OWN_SHAPE ? own_shape(run.row) : run.args[0];
    return bas_yaw_home(run);
}

Flow bas_model_swap(ScriptRun& run) {
    if (!row_is_member(run.row)) return Flow::Next;
    btl_model_slot_load(run.row, entry_or_first(BAS_SWAP_MODEL_NAMES, btl_show.scripts.swap_model));
    BattleActor& actor = run.actor;
    actor.animation = {};
    actor.pose = {};
    btl_party_actor_setup(run.row);
    actor.script.index = actor.script.idle_index = btl_displays[run.row].idle_pose = run.args[0];
    actor.requests.restart_script = actor.requests.fade_in = true;
    actor.flags.suspended = false;
    btl_sfx_play_at_actor(CHANGE_OF_SHAPE_SOUND, run.row);
    return Flow::Rest;
}
