#include "effects/kit/blade_trail.h"

namespace {

// Between two frames the blade would cut the corner. It is stretched and pushed out to its arc.
Trail::Edge on_its_arc(Xyz hilt, Xyz tip, int length) {
    const Xyz lack = hilt + eff_with_length(tip - hilt, length) - tip;
    return {hilt + lack, tip + lack * 2};
}

}  // namespace

void BladeTrail::follow(const Trail::Edge& blade) {
    if (frame_ == 0) last_ = blade;
    const Trail::Edge from = last_;
    for (int step = 1; frame_ > 0 && step <= STEPS; step++) {
        const int share = step * PSX_ONE / STEPS;
        const Trail::Edge edge =
            on_its_arc(eff_mix(from.a, blade.a, share), eff_mix(from.b, blade.b, share), look_.width);
        pieces_.add({look_, std::exchange(last_, edge), edge, STEPS * frame_ + step - 1, STEPS - step});
    }
    frame_++;
}

bool BladeTrail::Piece::run(int frame) const {
    const int age = head_start + STEPS * frame, dimming = look.dims_in - (look.hangs_for > 0 ? number : 0);
    const int left = look.dims_in - std::min(age, dimming);
    const Rgb behind = look.colour.scaled(left - 1, look.dims_in), ahead = look.colour.scaled(left, look.dims_in);
    Pen(Placement{}).quad({older.a, behind}, {older.b, behind}, {newer.a, ahead}, {newer.b, ahead});
    return age + STEPS < dimming + look.hangs_for;
}
