/*
 * Puts a blast on the floor below the given point and leaves it to run by itself. One of two
 * drawing functions is chosen by kind and called for 30 frames, and both scatter rim sprites
 * outwards while they draw. The shudder, the ring and the fragments are started beside it and
 * don't depend on the kind.
 */
#include "effects/enemy/shared/dome.h"

#include "effects/enemy/shared/lights.h"
#include "effects/kit/debris.h"
#include "effects/kit/kit.h"

namespace {

constexpr int FRAMES = 30, RIM_FRAMES = 22, FRAGMENTS = 20;
constexpr DebrisKind FRAGMENT = {8192, 22, FRAMES};

struct Fragment {
    Debris debris;
    SpriteLook fading;

    bool run(int frame) {
        // The look is changed before the debris runs, so that this same run already has the fading
        // one.
        if (frame > FRAGMENT.dims_from) debris.puff.look = fading;
        return debris.run(frame);
    }
};

// The light is full at level 8. Above that its fade wraps round, so that it dies away twice.
Fade light_at(int level) { return {(PSX_ONE - 512 * level) & (PSX_ONE - 1)}; }

Xyz on_rim(Xyz ground, int frame) { return ground + rand_on_ring(80 * frame, -150); }

void show_twin_dome(const DomeBlast& blast, Xyz ground, int frame) {
    constexpr Ramp LEVEL = {{15, 16}, {FRAMES, 1}};
    // Level 16 gives the light a fade of 0, level 12 gives 2048, level 9 gives 3584 and level 8 is
    // 0 again. The ramp ends at 1 because level 0 would also wrap to 0, which is full light. A
    // lasting dome is held at frame 0's level.
    const int level = LEVEL(blast.kind == DomeKind::Lasting ? 0 : frame);
    const Placement outer = {.at = ground, .angles = {0, 64 * frame, 0}, .scale = 4096 + 300 * frame};
    eff_draw_model({blast.shell, Brightness{8 * level}}, outer);
    eff_draw_model({blast.light, light_at(level)}, outer);
    eff_draw_model({blast.shell, Brightness{8 * level}},
                   {.at = ground, .angles = {0, -64 * frame, 0}, .scale = 2048 + 280 * frame});
    for (int n = 0; n < 6 && frame < RIM_FRAMES; n++)
        eff_task_add_second(Puff{.look = blast.rim, .at = on_rim(ground, frame), .scale = 10240, .brightness = 64});
}

void show_burning_dome(const DomeBlast& blast, Xyz ground, int frame) {
    // Starting from 8, the light never wraps and dies away once. The shell's peak, 16 * 8 = 128,
    // equals the twin dome's 8 * 16.
    constexpr Ramp LEVEL = {{23, 8}, {FRAMES, 1}};
    const Placement place = {.at = ground, .angles = {0, 32 * frame, 0}, .scale = 4096 + 400 * frame};
    for (const ModelLook& model : {blast.shell, blast.fire})
        eff_draw_model({model, Brightness{16 * LEVEL(frame)}}, place);
    eff_draw_model({blast.light, light_at(LEVEL(frame))}, place);
    for (int n = 0; n < 4 && frame < RIM_FRAMES; n++) {
        eff_task_add_second(
            Puff{.look = blast.rim, .at = on_rim(ground, frame), .scale = 6144, .brightness = growing(64, -4)});
    }
}

}  // namespace

void eff_dome_blast(const DomeBlast& blast, Xyz above) {
    const Xyz ground = above.on_floor();
    const auto show = blast.kind == DomeKind::Burning ? show_burning_dome : show_twin_dome;
    // The capture copies the whole blast, so the caller's may be a temporary.
    eff_show(FRAMES, [=](Frame frame) { show(blast, ground, frame); });
    eff_focus_shudder(8, FRAMES);
    eff_task_add(Prop{
        .look = blast.ring, .at = ground.with_y(-300), .life = 15, .scale = growing(0, 1500), .fade = growing(0, 256)});

    const Swarm<Fragment> fragments;
    for (int n = 0; n < FRAGMENTS; n++) {
        const Xyz velocity = eff_random_point_near(-250, 100);
        fragments.add({eff_debris_sprite_task(FRAGMENT, blast.fragments, rand_below(7), ground, velocity),
                       blast.fading_fragments});
    }
}
