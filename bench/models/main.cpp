// Thirty running people at 640 x 480, as large as in the field. The aim is 2 ms a frame for 30 x 500 triangles.
#include "bench/timing.h"
#include "engine/lgp.h"
#include "graphics/draw.h"
#include "model/pose.h"
#include "sample/content/people/people.h"
#include "tests/support/screen.h"

namespace {

constexpr int PEOPLE = 30, COLUMNS = 10, RUNS = 500;
constexpr float SCALE = 4;

// Writes the sample people into an archive of the temporary folder and opens it as
// LGP_FIELD_MODELS. load_person and the loading of the run read from there, so this has to come
// first.
void open_sample_models(const TempFolder& folder) {
    sample::Game game;
    sample::add_people(game);
    write_file(folder / "char.lgp", sample::encode_lgp(game.archives.at("data/field/char.lgp")));
    lgp_open(folder / "char.lgp", LGP_FIELD_MODELS);
}

std::unique_ptr<Skeleton> load_person(LightSet& lights, EngineContext& ctx) {
    RsdLoadOptions options = rsd_options_init();
    options.flags |= LOAD_VERTEX_LIGHTING;
    options.file = file_in_archive(LGP_FIELD_MODELS);
    options.light_set = &lights;
    options.scale = SCALE;
    auto skeleton = plyp_skeleton_load(options.file, "", sample::LEADER_HIERARCHY);
    plyp_skeleton_prepare("", *skeleton, options, ctx);
    return skeleton;
}

}  // namespace

int main() {
    TestScreen screen;
    EngineContext& ctx = screen.ctx;
    ctx.field_of_view = 27;
    // The projection is derived from the field of view, so it is rebuilt after the change.
    mat_projection_rebuild(ctx);
    anm_set_rotation_flags(ANM_FLAGS_FIELD);
    open_sample_models(screen.folder);

    LightSet lights =
        light_set_build({{{-0.5f, -0.5f, -0.7f}, {0, -1, 0}, {}}}, {0xFF988C78, 0xFF101828, 0}, 0xFF808080);
    std::vector<std::unique_ptr<Skeleton>> people;
    // Each timed run adds one person. The number of runs must stay PEOPLE, because pose_all
    // indexes that many.
    bench_print("load a person", bench_time(PEOPLE, [&] { people.push_back(load_person(lights, ctx)); }));
    auto run = anm_load(file_in_archive(LGP_FIELD_MODELS), sample::PERSON_RUN);
    anm_scale_translation(SCALE, *run);
    size_t triangles = 0;
    // Counting one person is enough: all are loaded from the same hierarchy.
    anm_model_for_each_drawable([&](Drawable& part) { triangles += part.model->polygons.size(); }, people[0].get());
    std::printf("%d people of %zu triangles\n", PEOPLE, triangles);

    int frame = 0;
    auto pose_all = [&](bool draw) {
        // Moves on with each call, so successive runs pose different frames of the animation.
        // Adding i below puts neighbours at different points of the run.
        frame++;
        for (int i = 0; i < PEOPLE; i++) {
            // Whole-number division gives the row: person 13 stands in column 3 of row 1, at x 3 *
            // 70 - 315 = -105 and y 150 - 100 = 50. Turning each by 12 degrees more spreads the
            // thirty over a full circle.
            AnimTransform placement = {.position = {i % COLUMNS * 70.0f - 315, i / COLUMNS * 150.0f - 100, 1200},
                                       .rotation = {45, 12.0f * i, 0}};
            people[i]->draw = draw;
            anm_draw_pose((frame + i) % run->frame_count(), run.get(), &placement, people[i].get(), ctx);
        }
    };
    auto draw_frame = [&](bool with_people) {
        gfx_frame_pools_reset(ctx);
        gfx_clear_all(ctx);
        if (!gfx_begin_scene(RenderPass::Scene3d, ctx)) return;
        if (with_people) pose_all(true);
        gfx_end_scene(ctx);
        if (gfx_lock_surface(SurfaceIndex::Back)) gfx_unlock_surface(SurfaceIndex::Back);  // waits for the last pixel
    };
    // The first two figures are parts of the third. What remains of it after subtracting them is
    // roughly the cost of drawing the people.
    bench_print("pose and light", bench_time(RUNS, [&] { pose_all(false); }));
    bench_print("an empty frame", bench_time(RUNS, [&] { draw_frame(false); }));
    bench_print("a frame with all posed, lit and drawn", bench_time(RUNS, [&] { draw_frame(true); }));
}
