#include "world/entities/model_lists.h"

#include "engine/context.h"
#include "engine/lgp.h"
#include "engine/log.h"
#include "graphics/draw.h"
#include "graphics/lights.h"
#include "world/errors.h"
#include "world/kinds.h"
#include "world/lock.h"
#include "world/mode.h"

namespace {

constexpr float MODEL_SCALE = 15.2f;
constexpr int MOST_ANIMATIONS = 11;

constexpr IdSet SIGHTS = ids(MODEL_WILD_BIRD, MODEL_EYRIE, MODEL_FAIRGROUND, MODEL_ROCKET, MODEL_GANTRY, MODEL_ROCK);
constexpr IdSet LATER = SIGHTS | ids(MODEL_AIRSHIP, MODEL_AIRSHIP_TAIL, MODEL_SUBMARINE, MODEL_TAME_BIRD);

struct ListContents {
    IdSet models;
    bool second_form = false;  // of the airship
};
// By ModelList.
constexpr ListContents LISTS[] = {
    {SIGHTS | ids(MODEL_PLANE, MODEL_BUGGY, MODEL_CANNON, MODEL_BARRIER)},
    {LATER | ids(MODEL_CANNON, MODEL_WALKING_GIANT, MODEL_BARRIER)},
    {LATER | ids(MODEL_LONG_CANNON, MODEL_WALKING_GIANT, MODEL_BARRIER)},
    {LATER | ids(MODEL_CANNON, MODEL_WALKING_GIANT, MODEL_BARRIER), true},
    {LATER | ids(MODEL_LONG_CANNON, MODEL_WALKING_GIANT, MODEL_BARRIER), true},
    {LATER | ids(MODEL_LONG_CANNON, MODEL_FLYING_GIANT, MODEL_BARRIER)},
    {LATER | ids(MODEL_LONG_CANNON, MODEL_FLYING_GIANT, MODEL_BARRIER), true},
    {LATER | ids(MODEL_LONG_CANNON, MODEL_SAND_GIANT)},
    {LATER | ids(MODEL_LONG_CANNON, MODEL_SAND_GIANT), true},
    {ids(MODEL_WARSHIP, MODEL_CANNON)},
    {ids(MODEL_WARSHIP, MODEL_CANNON)},
    {ids(MODEL_SUBMARINE, MODEL_WRECK, MODEL_SUNKEN_ARCH, MODEL_GIANT_CLAM, MODEL_SUNKEN_BELL, MODEL_OTHER_SUBMARINE,
         MODEL_DEEP_GIANT)},
    {POLES},
};

// Added to red, green and blue: five for the birds, two for the submarine.
constexpr std::array<int, 3> TINTS[] = {{50, 50, -30},  {-30, 50, -30},  {-30, 50, 50}, {-80, -80, -80},
                                        {69, 17, -147}, {0, -255, -255}, {-17, -15, 10}};

struct Models {
    std::array<WmModelSlot, MODEL_LAST_DRAWN + 1> slots;
    int walker = -1;  // the one that was asked for last
    bool second_form = false;
} models;

LightSet model_lights;  // in the camera's view

std::string animation_file(const std::string& model, int number) {
    return eng_format("%s_%d.a", model.c_str(), number);
}

// The archive decides how many a model has.
int animation_count(const std::string& model) {
    int count = MOST_ANIMATIONS;
    while (count > 1 && !lgp_find(animation_file(model, count - 1), LGP_WORLD)) count--;
    return count;
}

LightSet lights_for_this_map() {
    if (wm_on(MapKind::Deep)) return light_set_build({Vec3{0, 0, -1}}, {COLOUR_WHITE}, colour_rgb(32, 32, 48));
    return light_set_build({{{0.1609f, -0.9849f, 0.1003f}, {-0.375f, 0.4490f, -0.8176f}, {0.7129f, 0.6064f, -0.3599f}}},
                           {0xFF6E6E6E, 0xFFAAAAAA, 0xFF3C3C3C}, colour_rgb(64, 64, 64));
}

RsdLoadOptions options_for(int model) {
    RsdLoadOptions options = rsd_options_init();
    options.flags |= LOAD_VERTEX_LIGHTING | LOAD_DRAW_WHEN_POSED;
    options.file = file_in_archive(LGP_WORLD);
    options.scale = MODEL_SCALE;
    // All others have their light in their colours, which a tint can then change.
    if (WALKERS.has(model) || model == MODEL_WILD_BIRD) options.light_set = &model_lights;
    if (model == MODEL_BARRIER) options.blend_mode = BlendMode::Half;
    return options;
}

void load_slot(int model) {
    EngineContext& ctx = *eng_context_get();
    const std::string name = eng_format("w%02d%s", model, model == MODEL_AIRSHIP && models.second_form ? "b" : "");
    const RsdLoadOptions options = options_for(model);
    WmModelSlot slot = {.skeleton = plyp_skeleton_load(options.file, "", name + ".hrc"),
                        .translucent = model == MODEL_BARRIER};
    if (!slot.skeleton || !plyp_skeleton_prepare("", *slot.skeleton, options, ctx)) {
        return wm_log_once(name + ".hrc is missing or damaged");
    }
    for (int number = 0, count = animation_count(name); number < count; number++) {
        const std::string file = animation_file(name, number);
        std::unique_ptr<Animation>& animation = slot.animations.emplace_back(anm_load(options.file, file));
        if (animation)
            anm_scale_translation(MODEL_SCALE, *animation);
        else
            wm_log_once(file + " is missing or damaged");
    }
    models.slots[model] = std::move(slot);
}

void wm_party_model_request(int walker) {
    if (!wm_lock_acquire(LOCK_PARTY_MODEL)) return;
    if (models.walker >= 0) models.slots[models.walker] = {};
    models.walker = walker;
    load_slot(walker);
    wm_lock_release(LOCK_PARTY_MODEL);
}

void draw_slot(WmModelSlot& slot, EngineContext& ctx) {
    if (slot.translucent) gfx_set_render_pass(RenderPass::Overlay2d, ctx);
    anm_draw_pose(slot.frame, slot.animations[slot.animation].get(), &slot.transform, slot.skeleton.get(), ctx);
    if (slot.translucent) gfx_set_render_pass(RenderPass::Scene3d, ctx);
}

}  // namespace

int WmModelSlot::frame_count(int number) const { return animations[number] ? animations[number]->frame_count() : 1; }

void wm_models_load(int list) {
    wm_models_free();
    models.second_form = LISTS[list].second_form;
    model_lights = lights_for_this_map();
    for (int model = 0; model <= MODEL_LAST_DRAWN; model++) {
        if (LISTS[list].models.has(model)) load_slot(model);
    }
}

void wm_models_free() { models = {}; }

bool wm_airship_second_form() { return models.second_form; }

WmModelSlot* wm_model_slot(int model) {
    if (model > MODEL_THIRD_BIRD) model = 0;
    if (WALKERS.has(model) && model != models.walker) wm_party_model_request(model);
    return model <= MODEL_LAST_DRAWN && models.slots[model].skeleton ? &models.slots[model] : nullptr;
}

void wm_model_tint(int model, int tint) {
    WmModelSlot* slot = wm_model_slot(model);
    if (!slot || tint < 0 || tint >= std::ssize(TINTS)) return;
    const auto [red, green, blue] = TINTS[tint];
    anm_model_restore_colours(slot->skeleton.get());
    anm_model_add_colour(red / 255.0f, green / 255.0f, blue / 255.0f, slot->skeleton.get());
}

void wm_models_begin_frame() {
    for (WmModelSlot& slot : models.slots) slot.busy = false;
}

// What is seen through comes last.
void wm_models_draw(EngineContext& ctx) {
    for (bool translucent : {false, true}) {
        for (WmModelSlot& slot : models.slots) {
            if (slot.busy && slot.translucent == translucent) draw_slot(slot, ctx);
        }
    }
}
