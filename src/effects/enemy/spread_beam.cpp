// A laser and twenty flickering beams fan out over the targets from a glowing core, which lights the floor under it.
#include "effects/common/hit_marks.h"
#include "effects/enemy/shared/line_of_fire.h"
#include "effects/kit/kit.h"

constexpr int CORE_COUNT = 4;
// The four cores take 0 to 3, so GLOW is 4 and SPARK 9. The files below must stand in this order,
// and another core means raising CORE_COUNT as well.
enum { CORES, GLOW = CORE_COUNT, FLOOR_FLASH, LASER, EVEN_BEAM, ODD_BEAM, SPARK };
EffectFiles spread_beam_files("SPECIAL/KAKUSAN",
                              {solid_model("GEKI1.RSD"), solid_model("GEKI2.RSD"), solid_model("GEKI3.RSD"),
                               solid_model("GEKI4.RSD"), sprites("KAKU01.TIM", "HIKARI1.SPT"),
                               sprites("KAKU00.TIM", "HAN.SPT"), sprites("KAKU02.TIM", "REZA1.SPT").two_sided(),
                               sprites("KAKU03.TIM", "BIMU1.SPT").two_sided(),
                               sprites("KAKU03.TIM", "BIMU2.SPT").two_sided(), sprites("KAKU00.TIM", "HIT1.SPT")});

namespace {

EffectFiles& files = spread_beam_files;

constexpr int BEAM_COUNT = 20, SHINING = 40, BEAM_LENGTH = 1333, LASER_LENGTH = 2000, HIT_MARK = 58;

// It plays from somewhere near its table's start, and then repeats the last four frames.
struct Beam {
    Aim aim;
    int entry, last_frame;
    // Both random members are rolled once for each beam as it is made, since fire() gives only the
    // first three. The beam keeps its direction while its picture flickers.
    Xyz angles = {rand_about(256), 1024 + rand_about(256), 1024};
    int shown = rand_from(1, 8);

    bool run(int frame) {
        eff_draw_sprite({files.sprite(entry), shown, dimming(32, 8)(frame)},
                        {.angles = angles,
                         .scale = {12288, aim.scale_for(BEAM_LENGTH), 12288},
                         .order = Order::Xyz,
                         .in = eff_line_of_fire(aim)});
        // The step comes after the drawing. With a last frame of 8 the pictures run up to 8, drop
        // back to 5 and then repeat 5, 6, 7, 8; with 16 they repeat 13 to 16.
        shown += shown < last_frame ? 1 : -3;
        return frame + 1 < SHINING;
    }
};

Puff laser(const Aim& aim) {
    // Only the length is fitted to the distance. `scale_y` is fixed, so the laser is equally thick
    // however far off the targets are.
    return {.look = files.sprite(LASER),
            .scale = aim.scale_for(LASER_LENGTH),
            .scale_y = 16384,
            .angles = {0, -1024, 0},
            .facing = Facing::Free,
            .in = eff_line_of_fire(aim)};
}

void draw_core(const Aim& aim, int frame) {
    const int light = dimming(33, 8)(frame);
    // The model changes in a cycle of four frames, the glow in one of two and the floor's light in
    // one of three, so the whole picture repeats after twelve. All three share one brightness and
    // go dark together.
    eff_draw_model({files.model(CORES + frame % CORE_COUNT), Brightness{light}}, {.at = aim.from, .scale = 2048});
    eff_draw_sprite({files.sprite(GLOW), frame % 2, light}, eff_point_matrix(aim.from, 8192));
    eff_draw_sprite(
        {files.sprite(FLOOR_FLASH), frame % 3, light},
        {.at = aim.from.on_floor(), .angles = {0, 0, -eff_heading(aim)}, .scale = 8192, .facing = Facing::Floor});
}

void fire(const Aim& aim) {
    const Swarm<Beam> beams;
    // This makes ten beams of each kind, each with the last frame of its own sprite.
    for (int n = 0; n < BEAM_COUNT; n++) beams.add(n % 2 ? Beam{aim, ODD_BEAM, 8} : Beam{aim, EVEN_BEAM, 16});
    eff_task_add(laser(aim));
    eff_show(SHINING, [=](Frame frame) { draw_core(aim, frame); });
}

}  // namespace

void eff_enemy140_start(const Cast& cast) {
    fire({eff_special_point(cast.attacker, SPECIAL_MUZZLE), eff_targets_part_centroid(cast.targets)});
    eff_sound_play(305, btl_actor_pan(cast.attacker));
    eff_stage_fade(3072, 10, {});
    eff_timeline(50, [=, sparks = Swarm<Puff>()](Frame frame) {
        for (int row : RowsOf{cast.targets}) {
            if (frame.during(0, 38, 2))
                sparks.add({.look = files.sprite(SPARK), .at = eff_hit_point(row) + rand_in_box(700), .scale = 8192});
            if (frame.at(SHINING)) eff_hitmark_show(row, HIT_MARK);
        }
        // The beams' last frame is 39, so the hit follows directly on their end. It stands outside
        // the loop because it takes all the targets at once, while the marks are set for each.
        if (frame.at(SHINING)) {
            eff_hit_all(cast.targets);
            eff_sound_play(149);
        }
        // Frame 49 is the timeline's last. If the timeline were made shorter, this would not be
        // reached and the stage would stay faded.
        if (frame.at(49)) eff_stage_fade(0, 20);
    });
}
