#include "effects/kit/eased.h"

#include "effects/kit/camera_path.h"

int Eased::operator()(int frame) const {
    int next = 0;
    while (next < key_count && keys[next].frame <= frame) next++;
    if (next == 0) return keys[0].value;
    const EasedKey& from = keys[next - 1];
    if (next == key_count) return from.value;

    const EasedKey& to = keys[next];
    const int progress = (frame - from.frame) * PSX_ONE / (to.frame - from.frame);
    return eff_mix(from.value, to.value, eff_camscript_ease_a(progress, to.ease));
}
