// A clock grows in front of the target, with a dial and a hand on either side. The hands sweep up to twelve and stop;
// then all of it spins and shrinks away.
#include "effects/kit/kit.h"
#include "effects/kit/scales.h"

enum { HAND, FACE, DIAL };
EffectFiles stopped_clock_files("MAGIC/STOP",
                                {solid_model("HAND.RSD", 100).two_sided(), solid_model("FACE.RSD", 100).two_sided(),
                                 glow_model("DIAL.RSD", 100).two_sided()});

namespace {

constexpr int DIALS = 3, HANDS = 15, STOPPED = 23, HIT = 25, FRAMES = 35;
constexpr int AFTERIMAGE_FADES[] = {2048, 3072, 3328, 3584};

struct Clock {
    int distance, size;
    Space target;  // at its hit point, turned as it is

    // `aside` is how far from the face it stands, for a face of 1000. All but the face close in as they shrink.
    void draw(int entry, int frame, int aside, int angle, int scale, int fade = 0) const {
        const int offset = size * aside / 1000, closed_in = std::abs(offset) / 10 * std::max(frame - HIT, 0);
        eff_draw_model(
            {stopped_clock_files.model(entry), Fade{fade}},
            {.at = {0, 0, closed_in - distance - offset}, .angles = {0, 0, angle}, .scale = scale, .in = target});
    }

    void draw_hand(int frame, int aside, int spin) const {
        const int full = eff_scale_for(size, 1000), swept = 256 * (frame - HANDS);
        const int scale = Ramp{{HANDS, 2 * full}, {STOPPED, full}, {HIT, full}, {FRAMES, 0}}(frame);
        draw(HAND, frame, aside, 2048 + std::min(swept, 2048) + spin, scale);
        for (int angle = 1792 + swept; int fade : AFTERIMAGE_FADES) {
            if (angle >= 2048 && angle < PSX_TURN)
                draw(HAND, frame, aside, angle, std::min(scale + full / 8, 2 * full), fade);
            angle -= 256;
        }
    }

    bool run(int frame) const {
        const int spin = 128 * std::max(frame - HIT, 0);
        const auto grown = [&](int from, int until, int radius) {
            const int full = eff_scale_for(size, radius);
            return Ramp{{from, 0}, {until, full}, {HIT, full}, {FRAMES, 0}}(frame);
        };
        draw(FACE, frame, 0, spin, grown(0, 4, 1000));
        for (int side : {1, -1}) {
            if (frame >= DIALS) draw(DIAL, frame, 200 * side, spin, grown(DIALS, 11, 1120));
            if (frame >= HANDS) draw_hand(frame, 264 * side, spin);
        }
        return frame + 1 < FRAMES;
    }
};

}  // namespace

void eff_stop_start(const Cast& cast) {
    eff_fan_out(cast.targets, 1, [](int row) {
        eff_task_add(Clock{eff_capped_size(row, 256, 1900), eff_capped_size(row, 256, 1266),
                           inside({eff_hit_point(row), {0, eff_facing(row), 0}})});
        eff_after(HIT, [=] { eff_hit_post(row); });
    });
    eff_sound_play(87, eff_sound_pan_targets(cast.targets));
}
