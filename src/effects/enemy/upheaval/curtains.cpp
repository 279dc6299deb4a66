// The curtains are rows of upright strips, which narrow away one by one.
#include "effects/enemy/upheaval/upheaval.h"
#include "effects/kit/kit.h"
#include "effects/kit/pen.h"

namespace upheaval {
namespace {

struct Curtain {
    Xyz offset;  // of its middle from the attacker
    int length;
    int narrowest, width_range;         // of a strip
    int narrows_from, narrowing_range;  // the frame in which it begins to narrow
    int last_frame;
    int quickening;  // in each frame it narrows faster by one part in so many
    int fringe;      // the height over which it fades out upwards
    Rgb top, foot;
    bool closes = false;  // its strips also drift to the middle
};
constexpr Curtain CURTAINS[] = {
    {{0, 200, 200}, 6000, 400, 500, 20, 8, 30, 16, 400, {176, 176, 176}, {112, 112, 112}},
    {{0, 300, 300}, 5600, 200, 300, 18, 6, 26, 32, 500, {112, 112, 176}, {48, 48, 96}},
    {{0, 300, 100}, 5200, 180, 220, 18, 6, 26, 32, 500, {96, 160, 112}, {32, 80, 48}, true},
};

struct Strip {
    const Curtain* curtain;
    Xyz at;
    int width, drift;
    int narrows_from = rand_from(curtain->narrows_from, curtain->narrowing_range);
    int step = width / (curtain->last_frame - narrows_from);

    bool run(int frame) {
        draw_between(at.y, curtain->top, 0, curtain->foot);
        draw_between(at.y - curtain->fringe, 0, at.y, curtain->top);
        if (frame >= narrows_from) {
            width = std::max(width - step, 2);
            step += step / curtain->quickening;
            at.x += drift;
            drift += drift >> 5;
        }
        return frame < curtain->last_frame;
    }

    // At their full light the three would add up to a white wall.
    void draw_between(int upper, Rgb upper_colour, int lower, Rgb lower_colour) const {
        const int half = width / 2;
        Pen({.at = at.on_floor()}, {Blend::AddQuarter})
            .quad({{-half, upper, 0}, upper_colour}, {{half, upper, 0}, upper_colour},
                  {{-half, lower, 0}, lower_colour}, {{half, lower, 0}, lower_colour});
    }
};

}  // namespace

void hang_curtains(Xyz heart) {
    const Swarm<Strip> strips;
    for (const Curtain& curtain : CURTAINS) {
        const int end = curtain.length / 2;
        for (int left = -end, width; left < end; left += width) {
            width = std::min(rand_from(curtain.narrowest, curtain.width_range) & ~1, end - left + 2);
            const int drift = !curtain.closes ? 0 : left + width < 0 ? rand_from(60, 160) : -rand_from(60, 160);
            strips.add({&curtain, heart + curtain.offset + Xyz(left + width / 2, 0, 0), width, drift});
        }
    }
}

}  // namespace upheaval
