// The camera looks at one target after the other. One that falls is cut in two and leaves the field, without a
// result.
#include "arena/action.h"
#include "effects/kit/ground_picture.h"
#include "effects/summons/sword_rider/scenes.h"

namespace sword_rider {
namespace {

constexpr int SOUND_CUT = 419;
constexpr int CUT_AT = 3;        // in a visit
constexpr int FURTHEST = 24000;  // or the eye of a giant's visit would lie outside battle space

// Its picture takes its place. The upper half slides to the right and the lower one to the left.
void cut(int row) {
    const ActorPicture picture(row);
    btl_actor_anim_finish(row);
    eff_flash_fade_start(1);
    eff_timeline(9, [=, slid = 0](Frame frame) mutable {
        constexpr int HALF = ActorPicture::SIDE / 2;
        if (frame.at(0)) return;
        if (frame.at(1)) eff_flash_fade_back(3);
        slid += std::max(9 - frame, 2);
        const Rgb tint = dimming(6, 2)(frame);
        picture.draw(-HALF, -HALF, 2 * HALF, HALF, {slid, 0, 0}, tint);
        picture.draw(-HALF, 0, 2 * HALF, HALF, {-slid, 0, 0}, tint);
    });
}

void visit(const Show& show, int row) {
    const bool is_cut = row_in(btl_ko_mask, row);
    if (is_cut) {
        show.held.actor(row, HOLD_FLAGS).flags.no_shadow = true;
        eff_sound_play(SOUND_CUT);
    } else {
        eff_hit_post(row);
    }

    const Xyz focus = eff_hit_point(row), way = {rand_about(512), 1024, -rand_below(2048)};
    const Xyz eye = focus + eff_turned({std::min(20 * eff_size(row), FURTHEST), 0, 0}, way);
    eff_timeline(VISIT_FRAMES, [=](Frame frame) {
        eff_camera_override(eye, focus);
        if (!is_cut || !frame.at(CUT_AT)) return;
        show.held.give_back(row_bit(row), HOLD_FLAGS);
        cut(row);
    });
}

}  // namespace

void visit_targets(const Show& show) {
    eff_fan_out(show.cast.targets, VISIT_FRAMES, [=](int row) { visit(show, row); });
}

}  // namespace sword_rider
