// A bird comes running in a cloud of dust, crashes into the targets, bounces back and sits there dazed.
#include "arena/screen.h"
#include "effects/summons/running_bird/blank_eyes.h"
#include "effects/summons/shared/flipbook.h"
#include "effects/summons/shared/show.h"

// The order must match the list below, where the dust pictures take up the first DUST_FRAMES
// entries.
enum { FIRST_DUST, STAR = DUST_FRAMES, EYE, BANG };
EffectFiles running_bird_files("SUMMON/ZANDREL",
                               with_dust_entries({}, {sprites("STARS.TIM", "STARS.SPT"),
                                                      solid_sprites("EYES.TIM", "EYE_1.SPT"),
                                                      solid_sprites("BOOM_A.TIM", nullptr)}),
                               {{589, 590, 591}, {592, 593, 594}});

namespace {

using namespace camera_tracks;

EffectFiles& files = running_bird_files;

// The run covers 15000 / 60 = 250 a frame, from frame 5 to frame 64.
constexpr int RUN_START = 5, RUN_FRAMES = 60, RUN_LENGTH = 15000;
constexpr Xyz SEAT = {-750, 0, -5000};
constexpr int HEAD_BONE = 13;

// The two paths differ in how they follow the run, and from where they see the crash.
CameraPath path(int first_height, const CameraPath& following, Xyz at_the_crash) {
    // clang-format off
    return eff_path_joined({
        {focus.set({0, 0, -RUN_LENGTH}), eye.set({0, first_height, 5000}), focus.wait(24), eye.wait(24),
         focus.attach(SPECIAL_ROW, ROOT_PART), eye.attach(SPECIAL_ROW, ROOT_PART)},
        following,
        {focus.wait(20), eye.wait(20), focus.detach(), eye.detach(),
         focus.set({0, 0, 0}),        eye.set(at_the_crash),           focus.wait(40), eye.wait(40),
         focus.set({0, -200, -5000}), eye.set({0, -300, -7000}),       focus.wait(50), eye.wait(50),
         focus.set({0, 0, 0}),        eye.set({-10000, -5000, -5000}), focus.wait(15), eye.wait(15)}});
    // clang-format on
}

// The bird enters at frame 4 where place_in_run(5) also puts it, so the run starts without a jump.
// The waits in each path add up to 24 + 20 + 40 + 50 + 15 = 149, within the 151 runs.
const ShowPlan PLAN = {
    .runs = 151,
    .keeps_rain = true,
    .paths = {path(-500, {focus.set({0, 0, 0}), eye.set({-500, -1000, 1000}), eye.move(20, {-2000, -1500, 5000})},
                   {-5000, -5000, -5000}),
              path(-1000, {focus.set({0, 0, 1000}), eye.set({-800, -500, 1000}), eye.move(20, {-6000, -500, 2000})},
                   {-2000, -2000, -7000})},
    .entrance = {4, {0, 0, -RUN_LENGTH}},
    .exit_frame = 133,
    .hit_frame = 135,
    .sounds = {{5, 0}, {65, 1}}};

// Frame 5 gives z = -15000 and frame 64 gives -250, one step short of the middle, where the crash
// takes over at 65.
Xyz place_in_run(int frame) { return {0, 0, (frame - RUN_START) * RUN_LENGTH / RUN_FRAMES - RUN_LENGTH}; }

// Its animation has taken it back as far as the seat.
void sit_down(const Show& show) {
    // The turn is added to the present rotation, so this may run only once in a show.
    Show::creature().rotation.y += QUARTER_TURN;
    show.move_creature(SEAT);
}

// It rises evenly, while it loses the speed with which it was kicked.
Flipbook dust(const Show& show, Xyz at, int scale, Xyz kick = {}) {
    // The kick's own y is replaced by the rise. Of the level speed 3584 / 4096, seven eighths, is
    // kept: 160 becomes 140 in the next frame.
    return Flipbook({.look = files.sprite(FIRST_DUST),
                     .at = at,
                     .velocity = kick.with_y(-rand_from(20, 30)),
                     .life = DUST_FRAMES,
                     .scale = scale,
                     .in = show.in},
                    level_speed_kept(3584));
}

// The angles span the half circle from a quarter to three quarters of a turn.
Xyz kick_backwards() { return eff_on_ring(QUARTER_TURN + rand_below(HALF_TURN), rand_from(100, 100)); }

// It throbs in the middle of the view.
void draw_bang(int age) {
    // The last key repeats the first value, so the throb closes smoothly although age % 7 stops at
    // 6.
    constexpr Ramp THROB = {{0, 4096}, {3, 8192}, {7, 4096}};
    // At eight times the projection distance a unit always takes an eighth of a pixel, so the
    // picture keeps its size when the camera zooms.
    eff_draw_sprite_quad({files.texture(BANG), {.x = -128, .y = -96, .width = 255, .height = 191}},
                         {.at = {0, 0, 8 * btl_projection_distance}, .scale = THROB(age % 7), .in = in_camera()});
}

// Four stars stand a quarter turn apart and move on by 64 a frame, so a full round would take 64
// frames. They are shown for 35, a little over half of one.
void draw_stars(const Show& show, int age) {
    constexpr Xyz CENTRE = {50, -500, -5000};
    for (int n = 0; n < 4; n++)
        eff_draw_sprite({files.sprite(STAR)}, show.billboard(CENTRE + eff_on_ring(64 * age + 1024 * n, 150), 1280));
}

// They hang on the head bone, so they follow the animation, and step through eight pictures over
// and over.
void draw_rolling_eyes(int age) {
    for (int x : {-50, 50})
        eff_draw_sprite(
            {files.sprite(EYE), age % 8},
            {.at = {x, 120, -90}, .scale = 512, .facing = Facing::Eye, .in = on_bone(SPECIAL_ROW, HEAD_BONE)});
}

}  // namespace

void eff_summon00_start(const Cast& cast) {
    const Show show(PLAN, cast);

    const Swarm<Flipbook> cloud;
    show.direct([=](Frame frame) {
        if (frame.during(RUN_START, RUN_START + RUN_FRAMES - 1)) {
            // The dust rises where the bird was one frame earlier, 250 behind it. In frame 5 that
            // is z = -15250.
            for (int n = 0; n < 3; n++)
                cloud.add(dust(show, place_in_run(frame - 1), rand_from(4096, 2048), kick_backwards()));
            show.move_creature(place_in_run(frame));
        }
        if (frame.during(65, 84)) draw_bang(frame - 65);
        // The crash throws up dust without a kick, so these clouds only rise, and they go on for
        // 30 frames after the bang has gone.
        if (frame.during(65, 114))
            for (int n = 0; n < 3; n++)
                cloud.add(dust(show, {rand_about(2000), 0, rand_from(-3000, 3000)}, rand_from(4096, 8192)));
        // This falls in the last frame of the bang; the stars and the rolling eyes follow from the
        // next.
        if (frame.at(84)) sit_down(show);
        // 85 + 66 = 151, the length of the plan, so the eyes get their textures back as the show
        // ends. Until 134 the rolling eyes are drawn in their place.
        if (frame.at(85)) eff_blank_eyes(66);
        if (frame.during(85, 119)) draw_stars(show, frame - 85);
        if (frame.during(85, 134)) draw_rolling_eyes(frame - 85);
    });
}
