// A whirlwind travels from the attacker's weapon to the targets and carries them up, where they are hit. They hang
// there until the second half lets them fall head first.
#include "effects/kit/crowd.h"
#include "effects/kit/kit.h"
#include "effects/limits/shared/two_halves.h"
#include "effects/limits/shared/weapon.h"
#include "effects/limits/whirlwind/funnel.h"
#include "effects/limits/whirlwind/lift.h"

// The order must match `Entry` in funnel.h: the solid rocks fill 4 to 6, and the same rocks as
// glow models fill 7 to 9, so that FIRST_FADING_ROCK stays three after FIRST_ROCK.
EffectFiles whirlwind_files("LIMIT2/LB05", {packet_picture("TYPHOON2.TIM"), sprites("SMOKE_2.TIM", "SMOKE_1.SPT"),
                                            glow_model("FLASH_1.RSD", 100), glow_model("KIRA_1.RSD", 100),
                                            solid_model("ROCK_1.RSD", 50), solid_model("ROCK_2.RSD", 50),
                                            solid_model("ROCK_3.RSD", 50), glow_model("ROCK_1.RSD", 50),
                                            glow_model("ROCK_2.RSD", 50), glow_model("ROCK_3.RSD", 50)});

namespace whirlwind {
namespace {

constexpr int ALONG_WEAPON = 555, LINGER = 5;

void glint(int attacker) {
    eff_show(13, [=](Frame frame) {
        constexpr Ramp SCALE = {{0, 983}, {5, 5898}, {6, 5898}, {12, 984}};
        const int scale = SCALE(frame);
        // The weapon point is asked for again in each frame, so the glint stays on a weapon that
        // moves, whereas flash() takes it once.
        eff_draw_model({whirlwind_files.model(GLINT)}, eff_point_matrix(eff_weapon_point(attacker, ALONG_WEAPON), scale,
                                                                        -scale / 8, {0, 0, 300 * frame}));
    });
}

Prop flash(int attacker) {
    return {.look = whirlwind_files.model(FLASH),
            .at = eff_weapon_point(attacker, ALONG_WEAPON),
            .life = 4,
            .scale = {{0, 6450}, {1, 15665}, {2, 7372}, {3, 2303}},
            .facing = Facing::Eye,
            .push = -921};
}

class Whirlwind {
public:
    explicit Whirlwind(const Cast& cast) : cast_(cast), centre_(eff_targets_centre(cast.targets)) {}

    bool first_half_done = false;

    // Lets the second half go on with this same object: attacker, centre and clock are kept, and
    // the targets are replaced. It refuses, with false, unless the first half has reached its
    // pause. With no survivors it gives up, and since waiting_ is already cleared, wind_up() then
    // plays sound 0.
    bool take_over(RowMask survivors) {
        if (!waiting_) return false;
        cast_.targets = survivors;
        waiting_ = false;
        given_up_ = !survivors;
        return true;
    }

    void other_program_started() { given_up_ = true; }

    // Its own clock stands still between the halves.
    bool run(int) {
        if (given_up_) return wind_up();
        if (waiting_) return true;
        const Frame frame = {clock_++};
        first_half(frame);
        if (frame.at(105)) eff_sound_play(0);
        if (frame.at(110)) eff_hit_all(cast_.targets);
        // Checked again because first_half() may have set waiting_ in this very frame. The lifts
        // are run 35 times before the pause, at clock 60 to 94, which is too few for a fall to
        // begin.
        if (!waiting_) lifts_.run();
        return frame < 120;
    }

private:
    void first_half(Frame frame) {
        if (frame.at(24)) {
            glint(cast_.attacker);
            eff_sound_play(304, centre_);
        }
        if (frame.at(30)) eff_task_add(flash(cast_.attacker));
        if (frame.at(37)) raise_funnel(eff_weapon_point(cast_.attacker, 0), centre_);
        if (frame.at(53)) eff_sound_play(386);
        if (frame.at(60)) lift_targets();
        if (frame.at(95)) {
            eff_hit_all(cast_.targets);
            first_half_done = waiting_ = true;
        }
    }

    // Makes one Lift for each spot rather than for each target: whoever shares the leader's spot
    // is struck from `left` and gets no lift of their own. The loop needs rows() to include the
    // leader, or it would not end.
    void lift_targets() {
        for (RowMask left = cast_.targets & ALL_ROWS; left;) {
            const Lift lift(*RowsOf{left});
            left &= ~lift.rows();
            lifts_.add(lift);
        }
    }

    // The lifts go with it, and so let the living down. Only its own roar is its to stop.
    bool wind_up() const {
        if (!waiting_) eff_sound_play(0);
        return false;
    }

    Cast cast_;
    Xyz centre_;
    int clock_ = 0;
    bool waiting_ = false, given_up_ = false;
    Crowd<Lift> lifts_;
};

}  // namespace
}  // namespace whirlwind

void eff_limit05_start(const Cast& cast) { eff_first_half<whirlwind::Whirlwind>(cast, whirlwind::LINGER); }
void eff_limit77_start(const Cast& cast) { eff_second_half<whirlwind::Whirlwind>(cast, whirlwind::LINGER); }
