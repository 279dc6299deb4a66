// An impact and three shock waves in front of the attacker. A target that it defeats spins away and shrinks to nothing.
#include "arena/action.h"
#include "effects/kit/held.h"
#include "effects/kit/kit.h"

enum { IMPACT, WAVE, BURST };
EffectFiles knock_back_files("LIMIT/LB10",
                             {glow_model("LB10A.RSD", 200).two_sided(), glow_model("LB10B.RSD", 200).two_sided(),
                              sprites("LB10C01.TIM", "LB10D2.SPT")});

namespace {

EffectFiles& files = knock_back_files;
// Counted from the floor under the attacker and in his own direction: 500 up and 500 forward.
constexpr Xyz FIST = {0, -500, -500};

void spread_wave(const Space& ahead, int number) {
    eff_show(10, [=](Frame frame) {
        const int progress = frame * PSX_ONE / 10;
        // Slowed twice, so the wave leaps out and then almost stands still. The scale ends near
        // 4096 / 8 = 512, while the fade follows the plain progress.
        const int scale = eff_curve(Curve::Slowing, eff_curve(Curve::Slowing, progress)) / 8;
        eff_draw_model({files.model(WAVE), Fade{progress}},
                       {.at = FIST - Xyz(0, 0, 300 * number), .scale = scale, .in = ahead});
    });
}

// Two nested spaces: the outer one turns by a random angle about the line of the punch, and the
// inner one tips the sprite by -576 to -449. Together they spread the bursts into a cone round the
// fist.
Puff burst(const Space& ahead) {
    return {.look = files.sprite(BURST),
            .at = {0, 100, 0},
            .scale = 8192,
            .angles = {rand_from(-576, 128), 0, 0},
            .facing = Facing::Free,
            .in = inside({.at = FIST, .angles = {0, 0, rand_angle()}, .in = ahead})};
}

void punch(int attacker) {
    // Fixed at the moment of the punch, so the waves and bursts that come later keep their line
    // even if the attacker turns.
    const Space ahead = inside({.at = eff_hit_point(attacker).on_floor(), .angles = btl_actor(attacker).rotation});
    eff_sound_play(355, eff_hit_point(attacker));
    eff_task_add(Prop{.look = files.model(IMPACT),
                      .at = FIST,
                      .life = 15,
                      .scale = {{0, 0}, {15, 512}},
                      .fade = fading_out(0, 15),
                      .spin = {0, 0, 32},
                      .in = ahead});
    eff_show(7, [=](Frame frame) {
        // Waves start on frames 0, 3 and 6, each 300 units further ahead. Two bursts a frame on
        // the first five frames make ten.
        if (frame.during(0, 6, 3)) spread_wave(ahead, frame / 3);
        for (int n = 0; frame < 5 && n < 2; n++) eff_task_add(burst(ahead));
    });
}

void draw_shadow(const BattleActor& actor, Xyz under) {
    const Xyz size = Xyz(actor.shadow.width, 0, actor.shadow.depth).scaled(actor.scale);
    eff_draw_model({SHADOW_MODEL}, {.at = under.with_y(-10), .scale = {size.x, 0, size.z}});
}

// It turns about its hit point. In place of a hit it is taken off the field at the end.
void send_flying(int row, Xyz velocity) {
    constexpr int FRAMES = 20;
    const Held held;
    // The old place, angles, scale and flags are noted before anything changes them.
    const int full_scale = held.actor(row, HOLD_PLACE | HOLD_ANGLES | HOLD_SCALE | HOLD_FLAGS).scale;
    const Xyz body = eff_hit_point(row) - eff_position(row);
    const Xyz pivot = {eff_sin(eff_facing(row), body.x), body.y, eff_cos(eff_facing(row), body.z)};
    eff_timeline(FRAMES, [=, at = eff_position(row)](Frame frame) mutable {
        if (frame.at(FRAMES - 1)) {
            // Put back first, then finished: the loop below has turned and shrunk the actor, and
            // those values must not remain on it.
            held.give_back();
            return btl_actor_anim_finish(row);
        }
        BattleActor& actor = btl_actor(row);
        eff_fly(at, velocity, {0, 30, 0});
        // The actor's own shadow is switched off because draw_shadow() draws one that shrinks
        // along with it, under the path and not under the turning feet.
        actor.flags.no_shadow = true;
        actor.rotation.z += 512;
        // The feet move so that the hit point stays on the path. Unturned, the position is simply
        // the path; after half a turn the feet are as far above the hit point as they were below
        // it.
        actor.position = at + pivot - eff_turned(pivot, actor.rotation);
        // From 19/20 of the size on frame 0 to 1/20 on frame 18. The frame after that ends the
        // flight.
        actor.scale = full_scale - full_scale * (frame + 1) / FRAMES;
        draw_shadow(actor, at);
    });
}

}  // namespace

void eff_limit10_start(const Cast& cast) {
    if (!cast.targets) return;
    eff_timeline(61, [=](Frame frame) {
        if (!frame.at(15)) return;
        punch(cast.attacker);
        // The two masks share no row, so a target is either hit here or sent flying, not both.
        // They are read on frame 15, when the blow lands.
        eff_hit_all(cast.targets & ~btl_ko_mask);
        for (int row : RowsOf{unsigned(cast.targets & btl_ko_mask)})
            send_flying(row, eff_ahead(cast.attacker, 500).with_y(-500));
    });
}
