#include "effects/kit/shake.h"

#include "arena/camera/view.h"
#include "effects/kit/timeline.h"

namespace {

// What a shake has added to one of the camera's points.
struct Jolt {
    PsxSVector& point;
    Xyz amount = {};
    PsxSVector left_at = {};

    // Unless somebody has set the point since.
    void take_back() {
        if (point == left_at) point = Xyz(point) - amount;
        amount = {};
    }

    void set(Xyz by) {
        take_back();
        amount = by;
        point = Xyz(point) + amount;
        left_at = point;
    }
};

Jolt eye_jolt = {bcam_eye}, focus_jolt = {bcam_focus};

void displace(Shaken what, int by, Xyz along = {}) {
    if (what == Shaken::ViewAcross) btl_shake_offset.x = int16_t(by);
    if (what == Shaken::ViewDown) btl_shake_offset.y = int16_t(by);
    if (what == Shaken::Eye || what == Shaken::EyeAndFocus) eye_jolt.set(along * by);
    if (what == Shaken::Focus || what == Shaken::EyeAndFocus) focus_jolt.set(along * by);
}

}  // namespace

// It has one more run, in which it comes to rest; so it does when it is ended from outside.
TaskHandle<> eff_shake(const Shake& shake) {
    const std::shared_ptr<void> rests_at_the_end(nullptr, [what = shake.what](void*) { displace(what, 0); });
    const auto step = [shake, rests_at_the_end](Frame frame) {
        const int amplitude = shake.amplitude(frame);
        displace(shake.what, frame % 2 ? amplitude : shake.one_sided ? 0 : -amplitude, shake.along);
    };
    return eff_timeline(shake.runs + 1, step);
}

void eff_under_shake(const std::function<void()>& set_points) {
    const Xyz on_eye = eye_jolt.amount, on_focus = focus_jolt.amount;
    eye_jolt.take_back();
    focus_jolt.take_back();
    set_points();
    eye_jolt.set(on_eye);
    focus_jolt.set(on_focus);
}
