#include "field/people/model_fx/player.h"

#include "field/picture/camera.h"
#include "field/script/script_block.h"
#include "graphics/draw.h"
#include "state/field_words.h"

namespace {

enum Command { COMMAND_SET_UP, COMMAND_RUN, COMMAND_STOP };
enum Outcome : bool { RUNNING, FINISHED };

constexpr int WATER_HEIGHT_IS_Y = 0x4;
constexpr int MAP_WITH_PARTS_HIDDEN = 461;

// Reads on through the script block, outside which there are zeros.
struct Operands {
    uint32_t place;

    uint8_t byte() { return fld_script_byte(place++); }
    int16_t word() {
        place += 2;
        return int16_t(fld_script_word(place - 2));
    }
    Point16 point() { return {word(), word(), word()}; }
    ColourOffset word_triple() { return {word(), word(), word()}; }
    ColourOffset byte_triple() { return {byte(), byte(), byte()}; }
};

struct Step {
    const FieldModel& person;
    FieldModelRender& model;
    FieldModelEffect& effect;
    Operands operands;
    EngineContext& ctx;
};

uint32_t packed(const ColourOffset& colour) { return colour_rgb(colour[0], colour[1], colour[2]); }

// Each drawing lights the model from its source colours, unless an effect has other colours for it.
void use_source_colours(FieldModelRender& model) { model.lights.flags |= LIGHT_LIGHTING; }
void keep_colours(FieldModelRender& model) { model.lights.flags &= ~LIGHT_LIGHTING; }

void relight(FieldModelRender& model) {
    keep_colours(model);
    fent_lights_prepare(model.lights);
    fent_relight_current(model);
}

void show_all_parts(bool shown, FieldModelRender& model) {
    for (FieldModelPart& part : model.parts) part.shown = shown;
    fent_parts_apply(model);
}

// For the effects with a set-up and a run. COMMAND_STOP stands for "nothing to do".
Command take_command(Step& step) {
    int command = step.operands.byte();
    step.operands.byte();
    step.effect.active = command != COMMAND_SET_UP && (step.effect.active || command == COMMAND_RUN);
    return command == COMMAND_SET_UP ? COMMAND_SET_UP : step.effect.active ? COMMAND_RUN : COMMAND_STOP;
}

void fent_fx_colour_offset(const ColourOffset& offset, FieldModelRender& model) {
    auto in_range = [](int amount) { return amount >= -255 && amount <= 255; };
    if (std::ranges::all_of(offset, in_range)) fent_colour_offset_model(offset, model);
    relight(model);
}

ColourFade read_fade(Operands& operands) {
    ColourFade fade = {operands.word_triple(), operands.word_triple(), operands.word_triple()};
    for (size_t i = 0; i < fade.step.size(); i++) {
        if (fade.target[i] < 0 && fade.step[i] > 0) fade.step[i] = -fade.step[i];
    }
    return fade;
}

void advance(ColourFade& fade) {
    for (size_t i = 0; i < fade.value.size(); i++) {
        int next = fade.value[i] + fade.step[i];
        fade.value[i] = fade.step[i] >= 0 ? std::min(next, fade.target[i]) : std::max(next, fade.target[i]);
    }
    fade.reached = fade.value == fade.target;
}

Outcome fent_fx_colour_fade(Step& step) {
    ColourFade& fade = step.effect.fade;
    Command command = take_command(step);
    if (command == COMMAND_SET_UP) fade = read_fade(step.operands);
    if (command != COMMAND_RUN) return FINISHED;

    fent_fx_colour_offset(fade.value, step.model);
    if (fade.reached) return FINISHED;
    advance(fade);
    return RUNNING;
}

LightBlock read_light_block(Operands& operands) {
    LightBlock block;
    block.ambient = packed(operands.byte_triple());
    for (Light& light : block.lights) {
        auto [red, green, blue] = operands.byte_triple();
        light.unit_colour = {.blue = blue / 256.0f, .green = green / 256.0f, .red = red / 256.0f};
    }
    for (Light& light : block.lights) {
        auto [x, y, z] = operands.point();
        light.direction = {x / 4096.0f, y / 4096.0f, z / 4096.0f};
    }
    return block;
}

void fent_fx_light_block(const LightBlock& block, FieldModelRender& model) {
    keep_colours(model);
    LightSet lights = light_set_create(block.lights[0], block.lights[1], block.lights[2], block.ambient);
    lights.flags = LIGHT_LIGHTING;
    fent_lights_prepare(lights);
    for (FieldModelPart& part : model.parts) gfx_light_drawable(part.drawable, &lights);
}

Outcome fent_fx_light_block_stored(Step& step) {
    Command command = take_command(step);
    if (command == COMMAND_SET_UP) step.effect.light_block = read_light_block(step.operands);
    if (command != COMMAND_RUN) return FINISHED;
    fent_fx_light_block(step.effect.light_block, step.model);
    return RUNNING;
}

void fent_fx_point_light(Operands& operands, FieldModelRender& model) {
    keep_colours(model);
    fent_point_light_model(
        {operands.point(), operands.word(), packed(operands.word_triple()), packed(operands.word_triple())}, model);
}

Outcome fent_fx_water(Step& step) {
    keep_colours(step.model);
    fent_model_pose(step.model, step.ctx);

    Point32 anchor = fld_whole_units(step.person.position);
    anchor.z -= FIELD_MODEL_SINK;
    WaterKind kind = fent_water_kind_select(fld_current_map_id, fld_project_point(fld_point16(anchor)).point);
    WaterParams& water = step.effect.water;
    switch (take_command(step)) {
    case COMMAND_SET_UP:
        water = {step.operands.word(), step.operands.word_triple(), (step.operands.byte() & WATER_HEIGHT_IS_Y) != 0};
        // A set-up stays for as many frames as the script likes, and each would light the last one's colours again.
        fent_colour_offset_model({}, step.model);
        break;
    case COMMAND_RUN:
        fent_water_tint(kind, water, step.model);
        if (step.person.anim != ANIMATION_STAND && step.model.drawn) fent_water_splashes(kind, water, step.model);
        break;
    case COMMAND_STOP: return FINISHED;
    }
    (kind == WaterKind::Map449 ? fent_relight_source : fent_relight_current)(step.model);
    return RUNNING;
}

void fent_fx_parts_set(Operands& operands, FieldModelRender& model) {
    show_all_parts(fld_current_map_id != MAP_WITH_PARTS_HIDDEN, model);
    for (int count = operands.byte(); count > 0; count--) {
        size_t part = operands.byte();
        bool shown = operands.byte() != 0;
        if (part < model.parts.size()) model.parts[part].shown = shown;
    }
    fent_parts_apply(model);
}

void fent_fx_glow(Step& step) {
    FieldModelEffect& effect = step.effect;
    if (step.operands.byte() == COMMAND_STOP) {
        effect.glow_state = GlowState::Idle;
        effect.active = false;
        effect.mode = EFFECT_NONE;
        show_all_parts(true, step.model);
        use_source_colours(step.model);
        return;
    }

    keep_colours(step.model);
    bool starts = effect.glow_state == GlowState::Idle && !effect.active;
    effect.glow_state = starts ? GlowState::Starting : GlowState::Running;
    effect.active = !starts;
    if (starts || !effect.glow) {
        effect.glow = fent_glow_set_up(step.model);
    } else {
        show_all_parts(true, step.model);
        fent_fx_glow_step(*effect.glow, step.model);
    }
}

Outcome run(Step step) {
    FieldModelEffect& effect = step.effect;
    // A glow gives way only to its own stop command.
    if (effect.glow_state != GlowState::Idle && effect.mode != EFFECT_GLOW) {
        effect.mode = EFFECT_GLOW;
        effect.glow_state = GlowState::Idle;
    }

    switch (effect.mode) {
    case EFFECT_NONE: show_all_parts(true, step.model); break;
    case EFFECT_EYES:
    case EFFECT_NOTHING: break;
    case EFFECT_RELIGHT: use_source_colours(step.model); break;
    case EFFECT_COLOUR_OFFSET: fent_fx_colour_offset(step.operands.word_triple(), step.model); break;
    case EFFECT_LIGHT_BLOCK: fent_fx_light_block(read_light_block(step.operands), step.model); break;
    case EFFECT_POINT_LIGHT: fent_fx_point_light(step.operands, step.model); break;
    case EFFECT_PARTS: fent_fx_parts_set(step.operands, step.model); break;
    case EFFECT_COLOUR_FADE: return fent_fx_colour_fade(step);
    case EFFECT_STORED_LIGHT_BLOCK: return fent_fx_light_block_stored(step);
    case EFFECT_WATER:
    case EFFECT_WATER_TOO: return fent_fx_water(step);
    case EFFECT_GLOW: fent_fx_glow(step); return RUNNING;
    default: return FINISHED;
    }
    effect.mode = EFFECT_NONE;
    return FINISHED;
}

Outcome run(int slot, FieldModelEffect& effect, uint32_t operands, EngineContext& ctx) {
    if (effect.mode == EFFECT_RELIGHT) fent_models[slot].late_draw = fld_script_byte(operands) != 0;
    return run({fld.models[slot], fent_models[slot], effect, {operands}, ctx});
}

}  // namespace

bool fent_model_effect_set(int slot, int mode) {
    if (size_t(slot) >= fent_models.size()) return false;
    fent_effects[slot].mode = int8_t(mode);
    return true;
}

void fent_effects_forget() { fent_effects.fill({}); }

void fld_field_begin_defaults() {
    for (FieldModelEffect& effect : fent_effects) effect.glow.reset();
    for (FieldModelRender& model : fent_models) model.glow_cache.clear();
}

bool fent_model_effect_step(int slot, uint32_t operands, EngineContext& ctx) {
    FieldModelEffect& effect = fent_effects[slot];
    std::erase_if(effect.past, [&](const PastEffect& past) { return past.mode == effect.mode; });
    effect.past.push_back({effect.mode, operands});
    return run(slot, effect, operands, ctx);
}

void fent_model_effects_replay(int slot, EngineContext& ctx) {
    const FieldModelEffect& effect = fent_effects[slot];
    // On a copy, which has what the set-ups stored, so that no running effect moves on.
    FieldModelEffect again = effect;
    again.glow_state = GlowState::Idle;
    for (const PastEffect& past : effect.past) {
        again.mode = past.mode;
        run(slot, again, past.operands, ctx);
    }
    fld_eye_textures_set(slot, effect.eyes[0], effect.eyes[1]);
}
