// The clouds that part over the rising floor, and the sky above them.
#include "arena/screen.h"
#include "effects/kit/axial.h"
#include "effects/kit/spawning.h"
#include "effects/summons/lifted_floor/scenes.h"
#include "effects/summons/shared/plain_sky.h"

namespace lifted_floor {
namespace {

// Draws a clouded sky that opens, and later a sea of cloud under a wide blue sky. Each scene
// starts tasks that run for a fixed number of frames and hold their own copy of the show, so none
// of them waits for another. The cloud sea, the sky's colour and the haze on the horizon all read
// the ramp GLOOM by the age of their own task, so they darken in step only if both scenes start on
// the same frame.
constexpr Xyz OVERHEAD = {0, SKY_HEIGHT, 0};
constexpr int SEA_LEVEL = 5000, SEA_SCALE = 14336;

// While the drake gathers its power. The cloud sea goes when it is darkest.
constexpr Ramp GLOOM = {{218, 0}, {260, 3072}, {275, 0}};

// A band of haze that lies far off whichever way the camera looks.
void draw_horizon(const Show& show, Rgb haze) {
    // The scale is 14336 / 4096 = 3.5, so the height 1428 used below comes to 4998. That lays the
    // thick middle of the haze at SEA_LEVEL, and a change to either constant has to be matched
    // here.
    const MATRIX view = eff_view_matrix({.scale = SEA_SCALE, .in = eff_axial_space(show.world({}), {0, PSX_ONE, 0})});
    const auto spot = [&](int height) {
        return eff_project_from_camera(mat_transform_row(view, Xyz(0, height, 9000).floats()));
    };
    const Pen pen = Pen::on_screen({}, {.depth = 0.9999f});
    for (int edge_height : {-72, 2628}) {
        const std::optional<ScreenSpot> middle = spot(1428), edge = spot(edge_height);
        // A height may have no place on the screen. Then only that half of the band is left out.
        if (!middle || !edge) continue;
        const int clear = int(edge->y), thick = int(middle->y);
        // Only the projected heights are used. The colour runs from 0 at the edge to the full haze
        // in the middle, where the two halves meet in the same tint.
        pen.quad({{0, clear, 0}, 0}, {{BTL_VIEW_WIDTH, clear, 0}, 0}, {{0, thick, 0}, haze},
                 {{BTL_VIEW_WIDTH, thick, 0}, haze});
    }
}

}  // namespace

// With it comes a mist round the edge of the view, which slowly draws back.
void draw_overcast(const Show& show) {
    eff_task_add(Prop{.look = files.model(OVERCAST),
                      .at = OVERHEAD,
                      .life = 45,
                      .scale = 26624,
                      .fade = fading_out(15, 30),
                      .in = show.in});
    eff_task_add(Prop{.look = files.model(MIST),
                      .at = {0, -370, 768},
                      .life = 100,
                      .scale = {{10, 3840}, {100, 5760}},
                      .scale_z = Ramp{{10, 2000}, {100, 3000}},
                      .angles = {QUARTER_TURN, 0, 0},
                      .in = in_camera()});
}

// Two banks roll apart, and the blue shows between them.
void part_the_clouds(const Show& show) {
    eff_show(85, [=](Frame age) {
        // The banks start 9600 to either side and ease out to 30000 over the whole run.
        const int apart = Eased{{0, 9600}, {85, 30000, 448}}(age);
        const auto draw = [&](Entry layer, int side, int pace, int scale) {
            eff_draw_model({files.model(layer), Fade{Ramp{{0, 4096}, {30, 0}}(age)}},
                           {.at = OVERHEAD + Xyz(side * apart, 0, 0),
                            .angles = {0, 0, side * pace * age},
                            .scale = scale,
                            .in = show.in});
        };
        for (int side : {1, -1}) {
            draw(CLOUD_ROLL, side, 24, 7936);
            // The glow is a little larger than its bank and turns faster, 64 against 24 a frame,
            // so it slides over the clouds.
            draw(CLOUD_ROLL_GLOW, side, 64, 8192);
        }
        eff_draw_plain_sky({0, 64, 128}, age < 15 ? BTL_VIEW_WIDTH / 2 : BTL_VIEW_WIDTH);
    });
}

void let_in_sunbeams(const Show& show) {
    eff_show(30, [=](Frame age) {
        if (!eff_due_at_rate(96, age)) return;
        // One sign sets both the place and the lean, which ties the two together.
        const int side = rand_sign();  // they lean outwards
        eff_task_add(Prop{.look = files.model(SUNBEAM),
                          .at = {side * rand_from(5000, 1000), SKY_HEIGHT, rand_about(10000)},
                          .life = 25,
                          .scale = rand_from(20480, 12288),
                          .scale_y = 8192,
                          .scale_z = 8192,
                          .fade = {{0, 4096}, {10, 0}, {15, 0}, {25, 4096}},
                          .angles = {side * rand_from(64, 64), QUARTER_TURN, 0},
                          .in = show.in});
    });
}

// It drifts under the floor's shadow.
void spread_cloud_sea(const Show& show) {
    // The run stops at 260, just where GLOOM peaks at 3072, so the sea vanishes at its faintest.
    eff_show(260, [=](Frame age) {
        eff_draw_model({files.model(CLOUD_SEA), Fade{GLOOM(age)}},
                       {.at = {Ramp{{0, 1000}, {260, -1000}}(age), SEA_LEVEL, 0},
                        .angles = {0, QUARTER_TURN, 0},
                        .scale = SEA_SCALE,
                        .in = show.in});
        eff_draw_model({SHADOW_MODEL}, {.at = {0, SEA_LEVEL, 0}, .scale = 16384, .in = show.in});
    });
}

void paint_the_sky(const Show& show) {
    eff_show(370, [=](Frame age) {
        // The sky dims by as much as the sea fades: at frame 260 the light is 4096 - 3072 = 1024,
        // which takes the blue from 128 to 32.
        const int light = PSX_ONE - GLOOM(age);
        eff_draw_plain_sky(Rgb(0, 32, 128).scaled(light));
        if (age < 350) draw_horizon(show, Rgb(255).scaled(light));
    });
}

}  // namespace lifted_floor
