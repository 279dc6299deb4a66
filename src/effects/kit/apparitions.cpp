#include "effects/kit/apparitions.h"

#include "effects/creature.h"
#include "effects/kit/kit.h"
#include "effects/kit/scales.h"

namespace {

struct Clock {
    static constexpr int RINGS = 3, HANDS = 15, STOPPED = 23, HIT = 25;

    ClockLook look;
    int distance, size;
    Space target;  // at its hit point, turned as it is

    // `aside` is how far from the face it stands, for a face of 1000. All but the face close in as they shrink.
    void draw(ModelLook model, int frame, int aside, int angle, int scale, int fade = 0) const {
        const int offset = size * aside / 1000, closed_in = std::abs(offset) / 10 * std::max(frame - HIT, 0);
        eff_draw_model(
            {model, Fade{fade}},
            {.at = {0, 0, closed_in - distance - offset}, .angles = {0, 0, angle}, .scale = scale, .in = target});
    }

    void draw_hand(int frame, int aside, int spin) const {
        constexpr int AFTERIMAGE_FADES[] = {2048, 3072, 3328, 3584};
        const int full = eff_scale_for(size, 1000), swept = frame - HANDS;
        const int scale = Ramp{{HANDS, 2 * full}, {STOPPED, full}, {HIT, full}, {CLOCK_FRAMES, 0}}(frame);
        draw(look.hand, frame, aside, 2048 + 256 * std::min(swept, STOPPED - HANDS) + spin, scale);
        for (int back = 1; back <= std::min<int>(std::size(AFTERIMAGE_FADES), swept); back++) {
            if (frame - back >= STOPPED) continue;
            const int larger = (look.afterimages_shrink_too ? back : 1) * full / (STOPPED - HANDS);
            draw(look.afterimage, frame, aside, 2048 + 256 * (swept - back), std::min(scale + larger, 2 * full),
                 AFTERIMAGE_FADES[back - 1]);
        }
    }

    bool run(int frame) const {
        const int spin = 128 * std::max(frame - HIT, 0);
        const auto grown = [&](int from, int until, int radius) {
            const int full = eff_scale_for(size, radius);
            return Ramp{{from, 0}, {until, full}, {HIT, full}, {CLOCK_FRAMES, 0}}(frame);
        };
        draw(look.face, frame, 0, spin, grown(0, 4, 1000));
        for (int side : {1, -1}) {
            if (frame >= RINGS) draw(look.ring, frame, 200 * side, spin, grown(RINGS, 11, 1120));
            if (frame >= HANDS) draw_hand(frame, 264 * side, spin);
        }
        return frame + 1 < CLOCK_FRAMES;
    }
};

Space at_target(int row) { return inside({eff_hit_point(row), {0, eff_facing(row), 0}}); }

}  // namespace

void eff_raise_spike(ModelLook spike, int row) {
    const int scale = eff_scale_for(eff_capped_size(row, 224, 1900), 600);
    eff_task_add(Prop{.look = spike,
                      .at = eff_hit_point(row).on_floor(),
                      .life = 23,
                      .scale = {{0, 0}, {8, scale}, {14, scale}, {22, 0}}});
    eff_after(14, [=] { eff_hit_post(row); });
}

void eff_press_seal(ModelLook seal, ModelLook fading, int row) {
    constexpr int GROWN = 8, SLIDES = 12, HIT = 20;
    const Ramp distance = {{SLIDES, eff_capped_size(row, 224, 1900)}, {SEAL_FRAMES, 0}};
    const Ramp scale = {{0, 0}, {GROWN, eff_scale_for(eff_capped_size(row, 224, 1266), 250)}};
    eff_timeline(SEAL_FRAMES, [=, target = at_target(row)](Frame frame) {
        eff_draw_model({frame < SLIDES ? seal : fading, Brightness{dimming(SLIDES, SEAL_FRAMES - SLIDES)(frame)}},
                       {.at = {0, 0, -distance(frame)},
                        .angles = {0, 0, 512 * std::min<int>(frame, GROWN)},
                        .scale = scale(frame),
                        .in = target});
        if (frame.at(HIT)) eff_hit_post(row);
    });
}

void eff_stop_clock(const ClockLook& look, int row) {
    eff_task_add(Clock{look, eff_capped_size(row, 256, 1900), eff_capped_size(row, 256, 1266), at_target(row)});
    eff_after(Clock::HIT, [=] { eff_hit_post(row); });
}

void eff_perch_creature(int row, RowMask hit) {
    eff_timeline(PERCH_FRAMES, [=, head = eff_top_point(row), facing = eff_facing(row)](Frame frame) {
        if (frame.at(1)) eff_creature_show(head, facing);
        if (frame.at(17)) eff_sound_play(420, head);
        if (frame.at(32)) eff_creature_hide();
        if (frame.at(36)) eff_hit_all(hit);
    });
}
