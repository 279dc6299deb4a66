// A cutter skims over the ground into the first target and bursts there. In the second half one flies on from that
// point to each of the others. What only draws runs in the second pool, so that the ricochet follows at once.
#include "arena/action.h"
#include "effects/kit/aim.h"
#include "effects/kit/axial.h"
#include "effects/kit/crowd.h"
#include "effects/kit/kit.h"
#include "effects/kit/pen.h"
#include "effects/limits/shared/two_halves.h"

enum { CUTTER, LINES, GROUND_BURST, HIT_MARKS };
EffectFiles ricochet_cutter_files("LIMIT/LB02", {glow_model("CUTTER.RSD", 40), sprites("LB02.TIM", "LINE.SPT"),
                                                 sprites("LB02.TIM", "EXPLD.SPT"), sprites("LB02.TIM", "HITMARK.SPT")});

namespace {

EffectFiles& files = ricochet_cutter_files;
constexpr int THROW_FRAME = 29, FLIGHT = 8;

// Where the first cutter struck. It is kept for the next action only.
struct Impact {
    Xyz point;
    bool wanted = true;

    bool run(int) const { return wanted; }
    void other_program_started() { wanted = false; }
};

// Two flames that lean away from the cutter's path.
void burst_on_ground(Xyz at, const PsxMatrix& flight) {
    eff_show(5, [=, scale = rand_from(4096, 2048)](Frame frame) {
        for (int side : {1, -1}) {
            const Xyz foot = at + eff_rotate(flight, {64 * side, 0, 0});
            eff_draw_sprite({files.sprite(GROUND_BURST), frame},
                            {.scale = scale, .in = eff_axial_space(foot, eff_rotate(flight, {-1000 * side, 1000, 0}))});
        }
    });
}

struct Cutter {
    Xyz at, velocity;
    bool is_first;  // that one sprays lines and stops in its target; the others fly on and fade

    bool run(int frame) {
        const int fade = std::max(frame - FLIGHT, 0) * 512 + 2048;
        const Space along_path = eff_line_of_fire(at, -velocity);
        eff_draw_model({files.model(CUTTER), Fade{fade}}, {.in = along_path});

        const PsxMatrix level = eff_matrix_from_direction(-velocity.on_floor());
        for (Xyz point : {at, at - velocity / 2}) burst_on_ground(point.on_floor(), level);
        for (int n = 0; is_first && frame > 0 && n < 6; n++) eff_task_add_second(speed_line(along_path));
        at += velocity;
        return frame + 1 < (is_first ? FLIGHT : FLIGHT + 4);
    }

    // The further from the path's height, the sooner it is gone.
    Puff speed_line(const Space& along_path) const {
        const int height = rand_about(300);
        return {.look = files.sprite(LINES),
                .at = {0, height, rand_below(eff_length(velocity))},
                .life = std::max(5 - std::abs(height) / 60, 1),
                .playing = still(rand_below(3)),
                .angles = {0, 1024, 0},
                .facing = Facing::Free,
                .in = along_path};
    }
};

Xyz scattering() { return eff_turned({0, 0, rand_from(200, 600)}, {rand_from(-128, 2304), rand_angle(), 0}); }

void scatter_chips(Xyz point) {
    Crowd<Puff> chips;
    for (int n = 0; n < 50; n++)
        chips.add({.look = files.sprite(HIT_MARKS),
                   .at = point,
                   .velocity = scattering(),
                   .drag = 1024,
                   .life = 15,
                   .playing = still(rand_from(1, 2)),
                   .scale = rand_from(8192, 4096),
                   .brightness = dimming(0, 15)});
    eff_task_add_second(std::move(chips));
}

void scatter_streaks(Xyz point) {
    std::vector<Xyz> velocities(100);
    for (Xyz& velocity : velocities) velocity = scattering();
    const auto draw = [=](Frame frame) {
        const Pen pen(Placement{});
        for (Xyz velocity : velocities)
            pen.line({point + velocity * frame, 255 - 255 * frame / 10},
                     {point + velocity * std::max(frame - 3, 0), 0});
    };
    eff_show(10, draw, eff_second_pool);
}

Puff hit_flash(Xyz point) {
    return {.look = files.sprite(HIT_MARKS),
            .at = point,
            .life = 8,
            .playing = still(0),
            .scale = growing(0, 2048),
            .brightness = dimming(0, 8)};
}

// An oddity: as a rule it is only the first member of the party whose cutter throws up chips.
bool throws_up_chips(int attacker) { return attacker == (btl_hit_results.size() > 2 ? btl_hit_results[2].row : 0); }

void throw_cutter(int attacker, int row) {
    const Xyz from = eff_hit_point(attacker), point = eff_hit_point(row);
    eff_sound_play(371, eff_position(attacker));
    eff_task_add_second(Cutter{from, (point - from) / FLIGHT, true});
    Lasting<Impact>::start({point});
    const auto arrive = [=](Frame frame) {
        if (frame.at(FLIGHT)) {
            throws_up_chips(attacker) ? scatter_chips(point) : scatter_streaks(point);
            eff_hit_post(row);
            eff_sound_play(27, eff_position(row));
        }
        if (frame.during(FLIGHT, FLIGHT + 4, 2)) eff_task_add_second(hit_flash(point));
    };
    eff_timeline(FLIGHT + 5, arrive, eff_second_pool);
}

void hold_action_until(int last_frame) {
    eff_after(last_frame, [] {});
}

}  // namespace

void eff_limit02_start(const Cast& cast) {
    if (!cast.targets) return;
    eff_after(
        THROW_FRAME, [=] { throw_cutter(cast.attacker, cast.first_target()); }, eff_second_pool);
    hold_action_until(THROW_FRAME + FLIGHT);
}

void eff_limit79_start(const Cast& cast) {
    const RowMask others = eff_survivors(cast);
    if (!others) return;
    const Impact* impact = Lasting<Impact>::find();
    const Xyz from = impact ? impact->point : eff_hit_point(cast.attacker);
    eff_sound_play(419, from);
    // Thrown from the main pool, the cutters set out in frame 1.
    eff_fan_out(others, 0, [=](int row) {
        eff_task_add_second(Cutter{from, (eff_hit_point(row) - from) / FLIGHT, false});
        eff_after(FLIGHT + 1, [=] { eff_hit_post(row); });
    });
}
