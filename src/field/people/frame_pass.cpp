#include "field/people/frame_pass.h"

#include "field/map_settings.h"
#include "field/people/model_fx/player.h"
#include "field/people/models.h"
#include "field/people/scene.h"
#include "field/picture/camera.h"
#include "field/script/fade.h"
#include "field/script/scroll.h"

namespace {

constexpr int CULL_DEPTH = 3840;
constexpr ScreenPoint VIEW_CENTRE = {160, 112};
// Wide enough for a model whose feet are outside the view and whose body is inside.
constexpr ScreenPoint CULL_TOP_LEFT = {-40, -120}, CULL_BOTTOM_RIGHT = {400, 460};

constexpr float DEGREES_PER_DIRECTION = 360.0f / 256;
constexpr int LEAST_FRAMES_BETWEEN_BLINKS = 64;

Point16 anchor_of(int slot) {
    const FieldModel& model = fld.models[slot];
    Point32 place = fld_whole_units(model.position);
    return fld_point16({place.x + model.offset.x, place.y + model.offset.y + fld_map_settings.model_y_offsets[slot],
                        place.z + model.offset.z + fld_map_settings.model_z_offsets[slot] - FIELD_MODEL_SINK});
}

bool is_in_view(Point16 anchor) {
    auto [point, depth] = fld_project_point(anchor);
    if (depth >= CULL_DEPTH) return false;
    if (fld.no_cull) return true;
    int x = point.x + VIEW_CENTRE.x + fld_view.bg_offset.x;
    int y = point.y + VIEW_CENTRE.y + fld_view.bg_offset.y;
    return x > CULL_TOP_LEFT.x && x < CULL_BOTTOM_RIGHT.x && y > CULL_TOP_LEFT.y && y < CULL_BOTTOM_RIGHT.y;
}

void take_fade_colour(LightSet& lights) {
    lights.flags &= ~LIGHT_TINT;
    if (fld_fade_colour == FADE_COLOUR_NONE || fld_fade_colour == COLOUR_WHITE) return;
    lights.flags |= LIGHT_TINT;
    lights.tint = fld_fade_colour;
}

void place(const FieldModel& model, Point16 anchor, AnimPlayer& player) {
    player.paused = player.clamp_at_end = true;
    // A counter that has run past the end must not make the model vanish for a frame.
    player.current_frame = std::clamp(model.anim_frame / ANIM_FRAME_STEPS, 0, player.animation->frame_count() - 1);

    player.transform.position = mat_transform_col(fld_camera_view, {float(anchor.x), float(anchor.y), float(anchor.z)});
    MATRIX turn;
    mat_mul3(fld_camera_view, mat_rotation_z_col(model.facing * DEGREES_PER_DIRECTION), turn);
    mat_mul3(turn, FIELD_AXIS_SWAP, turn);
    player.transform.matrix = mat_transpose(turn);
}

void show_or_cull(int slot, FieldModelRender& render) {
    Point16 anchor = anchor_of(slot);
    render.drawn = render.visible && !fld_map_settings.model_hidden[slot] && is_in_view(anchor);
    if (render.player->active != render.drawn) {
        render.player->active = render.drawn;
        fent_parts_apply(render);
    }
    if (!render.drawn) return;
    take_fade_colour(render.lights);
    place(fld.models[slot], anchor, *render.player);
}

void blink(int slot) {
    FieldModel& model = fld.models[slot];
    if (model.blink_mode == 1) return;
    EyeState eyes = model.blink_timer == 0 ? EYE_CLOSED : EYE_OPEN;
    if (eyes == EYE_CLOSED) {
        model.blink_timer = LEAST_FRAMES_BETWEEN_BLINKS + (FIELD_RANDOM_TABLE[fld.random_index++] & 31);
    } else {
        model.blink_timer--;
    }
    fld_eye_textures_set(slot, eyes, eyes);
}

}  // namespace

void fent_models_frame(EngineContext& ctx) {
    if (!fent_models_loaded) return;
    for (int slot = 0; slot < FIELD_MAX_MODELS; slot++) {
        FieldModelRender* render = fent_posable_model(slot);
        if (render) show_or_cull(slot, *render);

        FieldModel& model = fld.models[slot];
        if (model.fx_state == FX_RUNNING && (!render || fent_model_effect_step(slot, model.fx_data, ctx))) {
            model.fx_state = FX_FINISHED;
        }
        if (render && render->drawn) blink(slot);
    }
}

void fent_effects_restore(EngineContext& ctx) {
    for (int slot = 0; slot < FIELD_MAX_MODELS; slot++) {
        FieldModelRender* render = fent_posable_model(slot);
        if (!render) continue;
        place(fld.models[slot], anchor_of(slot), *render->player);
        fent_model_effects_replay(slot, ctx);
    }
}
