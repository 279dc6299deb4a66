// The clocks that hasten, slow and stop. All lie in the x-y plane, and show their hours on both sides.
#include "sample/effects/figures.h"
#include "sample/effects/folder.h"
#include "sample/effects/magic/props.h"

namespace sample {

using namespace sfx;

void orbiting_clocks(EffectFolder& folder) {
    folder.model("FACE", 25, clock_face(260, 36, 0xFFE8B0, painted(0xE05828)));
    const Form hand = clock_hand(230, 30, 0x802010);
    folder.model("HAND", 25, hand + moved(hand, {0, 0, 100}) + moved(hand, {0, 0, -100}));
    Notes ticking = later(1.3, whoosh(84, 1.2));
    for (int n = 0; n < 12; n++) ticking = ticking + later(0.2 * n - 0.008 * n * n, knock(n % 2 ? 84 : 90, 0.06));
    folder.sound(83, ticking);
}

// It flattens to a quarter of its depth on its way.
void flying_dial(EffectFolder& folder) {
    folder.model("DIAL", 50, clock_face(500, 416, 0x88A8E0, painted(0x4858B0)));
    const Form hand = clock_hand(400, 30, 0x283070);
    folder.model("HAND", 50, moved(hand, {0, 0, 115}) + moved(hand, {0, 0, -115}));
    Notes ticking = later(3, fall(60, 1.1));
    for (int n = 0; n < 10; n++) ticking = ticking + later(0.1 * n + 0.024 * n * n, knock(n % 2 ? 70 : 76, 0.08));
    folder.sound(65, ticking);
}

void stopped_clock(EffectFolder& folder) {
    folder.model("FACE", 100, clock_face(720, 120, 0xF0F0E0, BRASS));
    folder.model("HAND", 100, clock_hand(580, 60, 0xD02848));
    const Form spokes = rosette_of(12, [](int) { return moved(rays({.radius = 130, .colours = CYAN}), {0, 1050, 0}); });
    folder.model("DIAL", 100,
                 facing_eye(flat_ring({.radius = 1180, .inner = 980, .colours = CYAN, .gain = 0.7f})) + spokes);
}

}  // namespace sample
