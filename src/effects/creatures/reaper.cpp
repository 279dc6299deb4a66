// Smoke swirls down on a darkened stage, a reaper stands in it, and swings: at one target with a red trail behind its
// blade, and at several, from beside the caster, with a sweep that spreads over the whole field.
#include "arena/action.h"
#include "effects/creature.h"
#include "effects/kit/aim.h"
#include "effects/kit/bones.h"
#include "effects/kit/kit.h"
#include "effects/kit/trail.h"

enum { SMOKE };
EffectFiles reaper_files("MAGIC/KNELL", {sprites("SMOKE.TIM", "SMOKE_1.SPT")});

namespace {

constexpr int APPEARS = 31, SWINGS = 54, HAS_SWUNG = 60, HIT = 70, LEAVES = 85, FRAMES = 104;
constexpr int BLADE_BONE = 6;
constexpr Xyz BLADE_TIP = {0, 50, -470};
constexpr int TRAIL_LENGTH = 7, SMOKE_LIFE = 11;
constexpr Rgb TRAIL_END = {16, 0, 0};

Xyz on_blade(Xyz point) { return eff_transform(eff_bone_in_world(SPECIAL_ROW, BLADE_BONE), point); }
int smoke_scale(int least, int more) { return rand_from(least, more) * 4778 / PSX_ONE; }

// In each frame it moves away from the figure by `drift` 4096ths of its distance.
Puff mote(Xyz figure, Xyz offset, int drift, int scale) {
    return {.look = reaper_files.sprite(SMOKE),
            .at = figure + offset,
            .velocity = offset.scaled(drift),
            .drag = -drift,
            .life = SMOKE_LIFE,
            .scale = scale,
            .tint = 48};
}

struct Swirl {
    Xyz top;
    int angle;
    int turn = rand_from(32, 28), scale = smoke_scale(1792, 2048), fall = rand_from(220, 60);
    Ramp radius = growing(rand_from(28, 30), rand_from(20, 15));

    bool run(int age) {
        const Xyz out = eff_turned({radius(age), fall * age, 0}, {0, angle - turn * age, 0});
        eff_draw_sprite({reaper_files.sprite(SMOKE), age, 48 - 4 * age}, eff_point_matrix(top + out, scale));
        scale += scale / 256;
        return age + 1 < SMOKE_LIFE;
    }
};

void shroud(Xyz figure) {
    eff_show(96, [=, motes = Swarm<Puff>(), swirls = Swarm<Swirl>(), turn = 0](Frame frame) mutable {
        // The swirls turn on by the number of motes that have come.
        for (int n = 0; frame.during(1, 16) && n < 4; n++, turn++)
            motes.add(mote(figure, rand_in_box({900, 0, 900}).with_y(-2650), -64, smoke_scale(2048, 4096)));
        for (int n = 0; frame.during(6, 26) && n < 5; n++) swirls.add({figure - Xyz(0, 2550, 0), 64 * (turn + n)});
        // From frame 21 on they stream away from it, one more in each frame until there are four.
        for (int n = 0; n < std::min(frame - 20, 4); n++)
            motes.add(mote(figure, rand_in_box({550, 0, 550}), 128, smoke_scale(1792, 3072)));
        turn += std::max(frame - 20, 0);
    });
}

void trail_the_blade() {
    eff_show(16, [trail = Trail(TRAIL_LENGTH)](Frame frame) mutable {
        if (SWINGS + frame <= HAS_SWUNG)
            trail.add(on_blade({}), on_blade(BLADE_TIP));
        else
            trail.shorten();
        trail.draw(Pen(Placement{}), {104, 40, 40}, TRAIL_END);
    });
}

// A level fan round the figure, with a rib wherever the blade has been.
struct Fan {
    struct Rib {
        int angle, inner = 300, outer = 4400;
        Rgb colour = TRAIL_END;
    };
    Xyz centre;
    std::vector<Rib> ribs = {};

    // In pieces, so that only those are lost that reach behind the eye.
    void draw_between(const Rib& older, const Rib& newer) const {
        constexpr int PIECES = 8;
        const Pen pen({centre});
        const auto corner = [](const Rib& rib, int piece) {
            return Corner{eff_on_ring(rib.angle, eff_mix(rib.inner, rib.outer, piece * PSX_ONE / PIECES)), rib.colour};
        };
        for (int n = 0; n < PIECES; n++)
            pen.quad(corner(older, n), corner(older, n + 1), corner(newer, n), corner(newer, n + 1));
    }

    void draw_arc(const Rib& older, const Rib& newer) const {
        const int turn = ((newer.angle - older.angle + 2048) & (PSX_TURN - 1)) - 2048;
        const int steps = std::max(std::abs(turn) / 128, 1);
        const auto between = [&](int step) {
            const int share = step * PSX_ONE / steps;
            return Rib{older.angle + turn * step / steps, eff_mix(older.inner, newer.inner, share),
                       eff_mix(older.outer, newer.outer, share), eff_mix(older.colour, newer.colour, share)};
        };
        for (int step = 0; step < steps; step++) draw_between(between(step), between(step + 1));
    }

    bool run(int frame) {
        if (SWINGS + 1 + frame <= HAS_SWUNG)
            ribs.push_back({Aim{on_blade({}), centre}.facing()});
        else
            ribs.erase(ribs.begin());
        for (int n = 1; n < std::ssize(ribs); n++) {
            if (n == 1) ribs[0].colour = TRAIL_END;
            ribs[n].colour = eff_mix(TRAIL_END, {120, 26, 26}, n * PSX_ONE / std::min(frame + 1, 6));
            draw_arc(ribs[n - 1], ribs[n]);
            ribs[n - 1].inner += 800;
            ribs[n - 1].outer += 1600;
        }
        return !ribs.empty();
    }
};

}  // namespace

void eff_magic24_start(const Cast& cast) {
    const bool sweeps = eff_mask_count(cast.targets) != 1 || cast.kind == COMMAND_LIMIT;
    const int beside = sweeps ? cast.attacker : cast.first_target();
    const Xyz top = eff_top_point(beside);
    const int angle = sweeps ? Aim{top, eff_targets_centre(cast.targets)}.facing() : eff_facing(beside);
    Xyz figure = top - eff_on_ring(angle, eff_capped_size(beside, sweeps ? 448 : 224, 1900));
    figure.y = std::min(figure.y + 300, 0);

    eff_stage_tint({.level = {{0, 0}, {10, 2048}, {95, 2048}, {FRAMES - 1, 0}}});
    shroud(figure);
    eff_timeline(LEAVES + 1, [=](Frame frame) {
        if (frame.at(APPEARS)) {
            eff_creature_show(figure, sweeps ? angle : (angle + HALF_TURN) % PSX_TURN);
            eff_sound_play_on(2, 420, eff_sound_pan_at(figure));
        }
        if (frame.at(SWINGS)) eff_sound_play(419, figure);
        if (frame.at(SWINGS) && !sweeps) trail_the_blade();
        if (frame.at(SWINGS + 1) && sweeps) eff_task_add(Fan{figure - Xyz(0, 700, 0)});
        if (frame.at(HIT)) eff_hit_all(cast.targets);
        if (frame.at(HIT) && (sweeps || cast.targets & btl_connected_mask)) eff_sound_play(424, figure);
        if (frame.at(LEAVES)) eff_creature_hide();
    });
    eff_sound_play_on(1, 421, eff_sound_pan_at(figure));
}
