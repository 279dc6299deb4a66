#include "minigames/zandrel/view/models.h"

#include "engine/log.h"
#include "graphics/draw.h"
#include "minigames/visit.h"
#include "minigames/zandrel/view/files.h"
#include "model/projection.h"

namespace {

constexpr float LOAD_SCALE = 640.0f / PSX_ONE * 30.4309f;
constexpr float DEGREES_OF_YAW = 360.0f / 250;
constexpr int SADDLE_DROP = 10;
constexpr int FIRST_SCENERY_SLOT = 16;

enum : int { LATE = 1, FLIPPED = 2 };
struct ModelFiles {
    const char *hierarchy, *first_animation;
    int flags = 0;
    int animations = 1;
};

constexpr ModelFiles BIRD = {"CD", "DB", 0, 6};
constexpr ModelFiles JOCKEY = {"DH", "DV", 0, 5}, MIRROR_RIDER = {"LP", "MD", 0, 5};  // these two are never tired
constexpr ModelFiles PLAYERS_RIDERS[ZAN_RIDER_LOOKS] = {{"EA", "EO", 0, 6}, {"MI", "MW", 0, 6}, {"NC", "NQ", 0, 6}};

// By the objects' slots.
constexpr ModelFiles LONG_SCENERY[] = {
    {"LA", "LJ"},       {"KU", "KW", LATE}, {"LK", "LO"},       {"KR", "KT"},       {"KO", "KQ", LATE},
    {"JL", "JN", LATE}, {"JU", "KD"},       {"KE", "KN"},       {"JO", "JQ", LATE}, {"JR", "JT", LATE},
    {"HR", "IA"},       {"IB", "IE", LATE}, {"EU", "EY", LATE}, {"FI", "GJ"},       {"FI", "GJ"},
};
constexpr ModelFiles SHORT_SCENERY[] = {
    {"LA", "LJ"},       {"IL", "IP", FLIPPED}, {"IV", "IX", LATE}, {"IQ", "IU", FLIPPED}, {"IY", "JA", LATE},
    {"JB", "JE"},       {"JF", "JK", FLIPPED}, {"IF", "IK"},       {"GW", "GY", LATE},    {"GZ", "HB", LATE},
    {"HC", "HE", LATE}, {"HF", "HH", LATE},    {"HI", "HK", LATE}, {"HL", "HN", LATE},    {"HO", "HQ", LATE},
};

// Added to the models' own colours, in 256ths.
struct Tint {
    int red = 0, green = 0, blue = 0;
};
constexpr Tint OF_RUNNER[ZAN_RUNNERS] = {{0, 80, 0},     {0, 0, 80},    {80, 20, 40},
                                         {80, -40, -40}, {40, -40, 80}, {80, 80, 80}};
constexpr Tint OF_KIND[ZAN_KINDS] = {{80, 80, 0}, {0, 80, 0}, {0, 80, 80}, {-80, -80, -80}, {99, 47, -117}, {}};
constexpr Tint OF_MIRROR = {-100, -100, -100};
constexpr Tint OF_STYLE[] = {{}, {64, 64, 0}, {64, 16, 0}, {0, 16, 64}};  // a jockey's silks give his style away

// Answers the name of a file that it lacks, and then leaves the model without a skeleton.
std::optional<std::string> zan_model_load(const ModelFiles& files, Tint tint, ZanModel& model, EngineContext& ctx) {
    RsdLoadOptions options = rsd_options_init();
    options.file = file_in_archive(LGP_ZANDREL);
    options.flags |= LOAD_DRAW_WHEN_POSED | LOAD_VERTEX_LIGHTING;
    options.scale = LOAD_SCALE;
    model.late = files.flags & LATE;
    model.flipped = files.flags & FLIPPED;
    options.blend_mode = model.late ? BlendMode::Add : BlendMode::None;

    for (int number = 0; number < files.animations; number++) {
        const std::string name = zan_file_name(files.first_animation, number, ".a");
        model.animations.push_back(anm_load(options.file, name));
        if (!model.animations.back()) return name;
        anm_scale_translation(LOAD_SCALE, *model.animations.back());
    }
    const std::string name = zan_file_name(files.hierarchy, 0, ".hrc");
    std::unique_ptr<Skeleton> skeleton = plyp_skeleton_load(options.file, "", name);
    if (!skeleton || !plyp_skeleton_prepare("", *skeleton, options, ctx)) return name;
    for (const auto& animation : model.animations) anm_build_frame_matrices(*animation, *skeleton);
    anm_model_add_colour(float(tint.red) / 256, float(tint.green) / 256, float(tint.blue) / 256, skeleton.get());
    model.skeleton = std::move(skeleton);
    return std::nullopt;
}

std::optional<std::string> load_bird_and_rider(int number, const ZanState& race, ZanModels& models,
                                               EngineContext& ctx) {
    const auto load = [&](Tint plumage, const ModelFiles& rider, Tint silks) {
        const std::optional<std::string> missing = zan_model_load(BIRD, plumage, models.birds[number], ctx);
        return missing ? missing : zan_model_load(rider, silks, models.riders[number], ctx);
    };
    if (race.is_ridden(number)) return load(OF_KIND[race.entry.kind], PLAYERS_RIDERS[race.entry.rider_look], {});
    if (race.is_mirror(number)) return load(OF_MIRROR, MIRROR_RIDER, {});
    return load(OF_RUNNER[number], JOCKEY, OF_STYLE[race.runners[number].style]);
}

// A model that lacks the animation keeps its last.
void zan_model_place(Vec3 position, uint8_t yaw, int animation, int frame, ZanModel& model, ZanModels& models) {
    if (!model.skeleton) return;
    if (animation < std::ssize(model.animations)) model.animation = animation;
    model.frame = std::clamp(frame, 0, model.animations[model.animation]->frame_count() - 1);
    model.placement.position = position;
    model.placement.rotation = {0, -DEGREES_OF_YAW * yaw + (model.flipped ? 180 : 0), -180};
    if (std::ranges::count(models.placed, &model) == 0) models.placed.push_back(&model);
}

void place_bird_and_rider(int number, Vec3 position, uint8_t yaw, int animation, int frame, ZanModels& models) {
    zan_model_place(position - Vec3{0, SADDLE_DROP, 0}, yaw, animation, frame, models.riders[number], models);
    zan_model_place(position, yaw, animation, frame, models.birds[number], models);
}

bool in_sight(const PsxSVector& position) {
    PsxPoint at;
    const int depth = psx_rot_trans_pers_geom(position, at);
    return depth < 2200 && at.x > -20 && at.x < 350 && at.y > 0 && at.y < 320;
}

}  // namespace

std::optional<ZanModels> zan_models_load(const ZanState& race, EngineContext& ctx) {
    ZanModels models;
    for (int number = 0; number < ZAN_RUNNERS; number++) {
        if (const std::optional<std::string> missing = load_bird_and_rider(number, race, models, ctx)) {
            minigame_report_file(*missing);
            return std::nullopt;
        }
    }
    for (const ModelFiles& files : race.entry.short_course ? SHORT_SCENERY : LONG_SCENERY)
        if (const std::optional<std::string> missing = zan_model_load(files, {}, models.scenery.emplace_back(), ctx))
            eng_log("The race goes on without %s\n", missing->c_str());
    return models;
}

void zan_betting_bird_view(const ZanState& race, ZanModels& models) {
    const ZanAnimation animation =
        race.runners[race.selected_runner].abilities.temper == ZAN_FIERY ? ZAN_DASH : ZAN_RUN;
    place_bird_and_rider(race.selected_runner, {}, uint8_t(-race.betting.turntable), animation,
                         race.phase_frames % ZAN_ANIMATION_FRAMES[animation], models);
}

void zan_runners_place(const ZanState& race, ZanModels& models) {
    for (int number = 0; number < ZAN_RUNNERS; number++) {
        const ZanRunner& runner = race.runners[number];
        if (in_sight(runner.position))
            place_bird_and_rider(number, psx_floats(runner.position), uint8_t(-runner.heading / 16), runner.animation,
                                 runner.animation_clock / ZAN_CLOCK_PER_FRAME, models);
    }
}

// An object that several points name steps once for each.
void zan_objects_window(const ZanState& race, ZanModels& models) {
    for (int point : zan_window_points(race.course, race.camera.window)) {
        const int number = race.course.points[point].object - 1;
        if (number < 0) continue;
        const ZanObject& object = race.course.tables->objects[number];
        ZanModel& model = models.scenery[object.slot - FIRST_SCENERY_SLOT];
        if (!model.skeleton) continue;
        int& frame = models.object_frames[number];
        zan_model_place(psx_floats(object.position), uint8_t(object.yaw), 0, frame, model, models);

        const int count = model.animations.front()->frame_count();
        frame = std::max(frame + race.object_steps[number], 0);
        if (frame >= count) frame = object.loops ? 0 : count;
    }
}

void zan_models_draw(bool late, ZanModels& models, EngineContext& ctx) {
    for (ZanModel* model : models.placed)
        if (model->late == late)
            anm_draw_pose(model->frame, model->animations[model->animation].get(), &model->placement,
                          model->skeleton.get(), ctx);
    if (late) gfx_deferred_draw(ctx);
}
