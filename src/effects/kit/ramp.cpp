#include "effects/kit/ramp.h"

#include "model/fixed.h"

namespace {

int between(const RampKey& from, const RampKey& to, int frame) {
    const int64_t change = int64_t{to.value} - from.value;
    const int gone = frame - from.frame, span = to.frame - from.frame;
    if (to.curve == Curve::Line) return from.value + int(change * gone / span);
    return from.value + int(change * eff_curve(to.curve, gone * PSX_ONE / span) / PSX_ONE);
}

int keyed_value(const Ramp& ramp, int frame) {
    int next = 0;
    while (next < ramp.key_count && ramp.keys[next].frame <= frame) next++;
    if (next == 0) return ramp.keys[0].value;
    return next == ramp.key_count ? ramp.keys[next - 1].value : between(ramp.keys[next - 1], ramp.keys[next], frame);
}

}  // namespace

int eff_curve(Curve curve, int progress) {
    switch (curve) {
    case Curve::Slowing: return psx_sin(progress / 4);
    case Curve::Quickening: return PSX_ONE - psx_cos(progress / 4);
    case Curve::Smooth: return (PSX_ONE - psx_cos(progress / 2)) / 2;
    default: return progress;
    }
}

int Ramp::operator()(int frame) const {
    int value = keyed_value(*this, frame);
    if (step_kept == PSX_ONE) return value + step * frame + step_change * frame * (frame - 1) / 2;
    for (int now = step; frame > 0; frame--, now = int(int64_t{now} * step_kept / PSX_ONE) + step_change) value += now;
    return value;
}
