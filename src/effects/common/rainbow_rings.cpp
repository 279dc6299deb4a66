// Ribbons in all colours wind round the target, ring above ring.
#include "effects/kit/kit.h"
#include "effects/kit/pen.h"

namespace {

constexpr Rgb COLOURS[] = {{31, 3, 3}, {31, 16, 6}, {31, 31, 11}, {0, 27, 9}, {8, 31, 30}, {4, 15, 29}, {19, 0, 29}};
constexpr int RING_HEIGHTS[] = {0, 8, 4, 2, 6, 1, 3, 5};  // in the order in which they come
constexpr int MOST_PIECES = 200, LAST_PHASE = 15;
constexpr Xyz HALF_WIDTH = {0, 50, 0};

struct RibbonPiece {
    Xyz head, tail;
    int phase = 0;
};

// All targets share it. Each target's timeline draws and ages all pieces and dims the light, so with several targets
// the ribbons are shorter, brighter and gone sooner.
struct Rainbow {
    std::vector<RibbonPiece> pieces;
    int brightness = 16;
    bool stopped = false;

    Rgb colour(int phase) const { return COLOURS[phase % std::size(COLOURS)].scaled(brightness, 2); }

    void draw_and_age() {
        const Pen pen({});
        for (RibbonPiece& piece : pieces) {
            const Rgb head = colour(piece.phase), tail = colour(piece.phase + 1);
            pen.quad({piece.head - HALF_WIDTH, head}, {piece.tail - HALF_WIDTH, tail}, {piece.head + HALF_WIDTH, head},
                     {piece.tail + HALF_WIDTH, tail});
            piece.phase += 2;
        }
        std::erase_if(pieces, [](const RibbonPiece& piece) { return piece.phase > LAST_PHASE; });
    }
};

// The head of one ribbon.
struct Winder {
    std::shared_ptr<Rainbow> rainbow;
    Xyz centre;
    int angle = 0, radius = 0, widening = 0;

    Xyz place() const { return centre + Xyz(eff_cos(angle, radius), 0, eff_sin(angle, radius)); }

    bool run(int) {
        for (int phase : {1, 0}) {
            const Xyz tail = place();
            angle += 256;
            radius += widening;
            if (std::ssize(rainbow->pieces) < MOST_PIECES) rainbow->pieces.push_back({place(), tail, phase});
        }
        return !rainbow->stopped;
    }
};

void wind_round(int row, const std::shared_ptr<Rainbow>& rainbow) {
    eff_sound_play(163, btl_actor_pan(row));
    eff_timeline(60, [=, heart = eff_hit_point(row)](Frame frame) {
        rainbow->draw_and_age();
        if (frame.during(0, 14, 2)) {
            const int height = RING_HEIGHTS[frame / 2], belly = 256 * height;
            eff_task_add(Winder{rainbow, heart + Xyz(0, 128 * height + rand_below(100) - 562, 0), rand_angle(),
                                200 + eff_sin(belly, 600), 5 + eff_sin(belly, 5)});
        }
        if (frame.at(50)) eff_hit_post(row);
        if (frame > 44) rainbow->brightness = std::max(rainbow->brightness - 1, 0);
        if (frame.at(59)) rainbow->stopped = true;
    });
}

}  // namespace

void eff_enemy92_start(const Cast& cast) {
    eff_fan_out(cast.targets, 4, [rainbow = std::make_shared<Rainbow>()](int row) { wind_round(row, rainbow); });
}
