// The two ribbons of light that wind round each other behind one of the spears, wider towards their ends.
#include "effects/kit/aim.h"
#include "effects/kit/pen.h"
#include "effects/weapons/throw.h"

namespace {

constexpr int POINTS_A_FRAME = 4, MOST_POINTS = 23, SHORTENS_FROM = 13;
constexpr int LEAD = 400, TWIST = 96;
constexpr Rgb HEAD_COLOUR = 128, TAIL_COLOUR = 4;

void draw_ribbon(const Flight& spear, int frame, int points, int phase) {
    const Xyz newest = spear.place(frame + 1);
    const Pen pen({.in = Aim{newest, newest + spear.velocity}.space()});
    const int step = eff_length(spear.velocity) / POINTS_A_FRAME;
    Corner left = {{0, 0, -LEAD}, TAIL_COLOUR}, right = left;
    for (int n = 1; n < points; n++) {
        const Rgb colour = eff_mix(HEAD_COLOUR, TAIL_COLOUR, n * PSX_ONE / (points - 1));
        const auto edge = [&](int side) {
            const int angle = phase - 300 * frame + (TWIST + 8 * side) * n;
            return Corner{eff_turned({0, -32 * (n - 1), step * n - LEAD}, {0, 0, angle}), colour};
        };
        pen.quad(edge(-1), edge(1), left, right);
        // Where it is brightest it is narrower than a pixel, so its edges are drawn too.
        pen.line(left, edge(-1));
        pen.line(right, edge(1));
        left = edge(-1);
        right = edge(1);
    }
}

}  // namespace

void eff_trail_ribbons(const Flight& spear) {
    eff_show(ENDLESS, [=](Frame frame) {
        const int points = std::min(POINTS_A_FRAME * (frame + 1), MOST_POINTS) - 2 * std::max(frame - SHORTENS_FROM, 0);
        for (int phase : {0, 2048}) draw_ribbon(spear, frame, points, phase);
        return points >= 4;
    });
}
