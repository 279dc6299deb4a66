// Four clocks grow as they circle the targets, lose their shape in two jumps, and fly off past the eye.
#include "arena/camera/view.h"
#include "effects/kit/kit.h"
#include "effects/kit/morph.h"

enum { HAND, FACE };
EffectFiles orbiting_clocks_files("MAGIC/HASTEN", {solid_model("HAND.RSD"), solid_model("FACE.RSD")});

namespace {

constexpr int HIT = 20, LAST_FRAME = 41;

Xyz as_oval(Xyz own) { return {own.x * 4 / 5, own.y * 5 / 4, own.z}; }
Xyz as_drooping(Xyz own) {
    const Xyz oval = as_oval(own);
    return {oval.x + eff_sin(4 * own.y, 50), oval.y + std::max(own.y, 0) / 2 + own.x * own.x / 900, oval.z};
}

// It aims at where the eye would be if that were swung by `swing` round the focus.
struct WayOut {
    Xyz swing;
    int frames;

    Xyz goal() const {
        const Xyz back = eff_rotate(btl_camera_matrix, Xyz(bcam_eye) - bcam_focus);
        return eff_untransform(btl_camera_matrix,
                               eff_point_to_camera(bcam_focus) + eff_turned(back, swing, Order::Xyz));
    }
};
constexpr WayOut FROM_ONE_SIDE = {{-80, 96, 0}, 21}, FROM_BEHIND = {{64, -80, 0}, 16},
                 FROM_OTHER_SIDE = {{32, 64, 0}, 12}, FROM_THE_FRONT = {{-64, -96, 0}, 10};

// Null unless it stands about square to the line of sight.
const WayOut* way_out(Xyz to_centre) {
    Xyz axis;
    const Xyz sight = (Xyz(bcam_focus) - bcam_eye).on_floor();
    const int angle = eff_vector_angle_axis(eff_with_length(sight), eff_with_length(to_centre.on_floor()), axis);
    if (angle <= 128) return &FROM_THE_FRONT;
    if (angle >= 1920) return &FROM_BEHIND;
    if (angle < 896 || angle > 1152) return nullptr;
    return axis.y <= 0 ? &FROM_ONE_SIDE : &FROM_OTHER_SIDE;
}

struct Clock {
    Xyz centre;
    int radius, orbit;
    Xyz angles = {0, orbit - 1024, 0};
    int age = 0;  // it stands at HIT while the clock waits for its way out
    const WayOut* way = nullptr;

    Xyz place(int further_out) const {
        const Xyz at = centre + eff_turned({radius + further_out, 0, 0}, {0, orbit, 0});
        return way ? at + (way->goal() - at) / way->frames * (age - HIT) : at;
    }

    bool run(int frame) {
        if (!way && age >= HIT) way = way_out(centre - place(0));
        Placement face = {place(0), angles, 256 * std::min(age, HIT), Order::Xyz}, hand = face;
        hand.at = place(std::min(3 * age, 60));
        hand.angles.z = 384 * frame;
        hand.nudge.z = -2 * age;
        eff_draw_model({orbiting_clocks_files.model(FACE)}, face);
        eff_draw_model({orbiting_clocks_files.model(HAND)}, hand);

        angles += way ? Xyz(64, 128, 0) : Xyz(0, -256, 0);
        if (!way) orbit -= 256;
        if (way || age < HIT) age++;
        return age <= LAST_FRAME;
    }
};

}  // namespace

void eff_magic19_start(const Cast& cast) {
    const bool one = eff_mask_count(cast.targets) == 1;
    const Xyz centre = one ? eff_hit_point(cast.first_target()) : Xyz(eff_targets_centre(cast.targets)).with_y(-896);
    const int radius = one ? eff_capped_size(cast.first_target(), 224, 1900) : 1344;
    eff_timeline(HIT + 1, [=](Frame frame) {
        if (frame.at(7, 13)) eff_morph(orbiting_clocks_files.model(FACE), frame.at(7) ? as_oval : as_drooping);
        if (frame.at(HIT)) eff_hit_all(cast.targets);
    });
    for (int quarter = 0; quarter < 4; quarter++) eff_task_add(Clock{centre, radius, quarter * 1024});
    eff_sound_play(83, eff_sound_pan_targets(cast.targets));
}
