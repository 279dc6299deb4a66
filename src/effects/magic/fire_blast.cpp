// On a stage that glows dark red a core of fire pulses twice, with a flash each time, and embers burst all round it.
// Then three rings of fire open round the target; or, over several, a dome of fire and a ring on the floor.
#include "effects/kit/dish.h"
#include "effects/kit/kit.h"
#include "effects/kit/over_floor.h"
#include "effects/kit/scales.h"

enum { CORE, RING, EMBER, OUTER_RING, DOME_SKIN = EMBER };
EffectFiles fire_blast_files("MAGIC/FIRE3", {sprites("FLARE.TIM", "FLARE.SPT"), glow_model("RING_1.RSD", 75),
                                             sprites("EMBER.TIM", "EMBER.SPT"), glow_model("RING_2.RSD", 75)});
EffectFiles fire_dome_files("MAGIC/FIRE4",
                            {glow_model("LIGHT_1.RSD"), glow_model("LIGHT_2.RSD", 50), packet_picture("DOME.TIM")});

namespace {

constexpr int FLARE_RADIUS = 400, LIGHT_RADIUS = 600;

// It bulges towards the eye.
const EffectMesh DOME = turned(mesh_dish({110, 60, 8}, {130, 20, 0}), {1024, 0, 0});

void pulse(int frames, int scale, std::function<void(int scale)> draw) {
    const Ramp size = {{0, scale}, {4, scale / 2}, {5, scale}, {13, 0}};
    eff_timeline(frames, [=](Frame frame) {
        draw(size(frame));
        if (frame.at(2, 6)) eff_flash_fade_start(1);
        if (frame.at(3)) eff_flash_fade_back(2);
        if (frame.at(7)) eff_flash_fade_back(4);
    });
}

// Three in each frame, and the later the larger.
void scatter_embers(Xyz heart, int size, int last_frame, int ember_size, std::function<void(Xyz at, int scale)> add) {
    eff_show(last_frame + 1, [=](Frame frame) {
        for (int n = 0; frame >= 3 && n < 3; n++)
            add(heart + rand_in_box(size * 3 / 2), rand_from(2048 + 128 * (frame - 3), 4096) * size / ember_size);
    });
}

void redden(int until) { eff_stage_tint({{32, 0, 0}, {{0, 0}, {8, 3584}, {until, 3584}, {until + 6, 0}}, until + 9}); }

struct FireRing {
    int entry, radius, angle, turn;
    int life, dims_from, dimming_step;
};
constexpr FireRing RINGS[] = {{RING, 750, 0, -20, 29, 20, 14},
                              {OUTER_RING, 620, -1024, -34, 35, 22, 9},
                              {OUTER_RING, 600, -1024, -26, 36, 23, 9}};

void open_ring(const FireRing& ring, Xyz heart, int size) {
    const int scale = eff_scale_for(size, ring.radius);
    eff_show(ring.life, [=](Frame frame) {
        const int dimmed = std::max({9 * (13 - frame), 0, ring.dimming_step * (frame - ring.dims_from)});
        eff_draw_model({fire_blast_files.model(ring.entry), Brightness{FULL_TINT - dimmed}},
                       {heart, {0, ring.angle + ring.turn * frame, 0}, eff_grown_scale(scale / 2, scale / 32, frame)});
    });
}

void open_dome(Xyz heart, int size) {
    constexpr int FRAMES = 25;
    const Ramp scale = damped(0, eff_scale_for(size, 2600), 3584);
    eff_show(FRAMES, [=](Frame frame) {
        eff_draw_mesh(DOME, {.texture = fire_dome_files.texture(DOME_SKIN), .fade = fading_out(12, 12)(frame)},
                      eff_point_matrix(heart, scale(frame)));
    });
    eff_task_add(Prop{.look = fire_dome_files.model(RING),
                      .at = heart.on_floor(),
                      .life = FRAMES,
                      .scale = growing(0, eff_scale_for(size, 2900)),
                      .fade = {{0, 4096}, {6, 512}, {11, 512}, {12, 0}, {24, 3576}},
                      .facing = Facing::Floor});
}

}  // namespace

void eff_magic29_start(const Cast& cast) {
    EffectFiles& files = fire_blast_files;
    const bool one = eff_mask_count(cast.targets) == 1;
    const Xyz heart = one ? eff_hit_point(cast.first_target()) : Xyz(eff_targets_centre(cast.targets)).with_y(-1280);
    const int size = one ? eff_capped_size(cast.first_target(), 256, 1900) : 1536;
    redden(38);
    pulse(12, 21845, [=, &files](int scale) {
        eff_draw_sprite({files.sprite(CORE)}, eff_over_floor(eff_point_matrix(heart, scale, -size / 2), FLARE_RADIUS));
    });
    scatter_embers(heart, size, 36, 650, [&files](Xyz at, int scale) {
        eff_task_add(Puff{.look = files.sprite(EMBER), .at = at, .life = 7, .scale = scale, .push = -scale / 4});
    });
    eff_after(8, [=] {
        for (const FireRing& ring : RINGS) open_ring(ring, heart, size);
    });
    eff_after(29, [=] { eff_hit_all(cast.targets); });
    eff_sound_play(142, eff_sound_pan_targets(cast.targets));
}

void eff_magic29_alt_start(const Cast& cast) {
    constexpr int SIZE = 1536;
    const Xyz heart = Xyz(eff_targets_centre(cast.targets)).with_y(-1792);
    const auto draw_light = [](Xyz at, int scale, int fade) {
        eff_draw_model({fire_dome_files.model(CORE), Fade{fade}},
                       eff_over_floor(eff_point_matrix(at, scale, -scale / 8), LIGHT_RADIUS));
    };
    redden(58);
    pulse(13, 10941, [=](int scale) { draw_light(heart, scale, 0); });
    scatter_embers(heart, SIZE, 34, 2000, [=](Xyz at, int scale) {
        eff_show(6, [=](Frame frame) { draw_light(at, scale - scale / 6 * frame, 682 * frame); });
    });
    eff_after(32, [=] { open_dome(heart, SIZE); });
    eff_after(57, [=] { eff_hit_all(cast.targets); });
    eff_sound_play(169, eff_sound_pan_targets(cast.targets));
}
