// Flakes and glints. They fall, are drawn to the queen's hand and whirled round it, and drop when she has thrown.
#include "effects/kit/pen.h"
#include "effects/summons/snow_and_ice/scenes.h"

namespace snow_and_ice {
namespace {

// Snow starts at the director's frame 5, so the whirl begins at 110, when the queen has been at
// rest since 108.
constexpr int WHIRL_BEGINS = 105, WHIRL_ENDS = 165;  // by the snow's age
// One flake a frame for 100 frames and five glints a frame for 20 come to just 200 motes.
constexpr int MOST_MOTES = 200, FLAKE_LIFE = 100, GLINT_LIFE = 20, REACH = 20000;
constexpr int WHIRL_BONE = 48;

// What acts on all motes alike.
struct Air {
    Xyz gravity = {0, 30, 0};
    bool whirls = false;
    Xyz eye = {}, axis = {};  // of the whirl

    // The pull inwards is equally strong at any distance, since the direction is brought to a
    // fixed length. The cross product stands square to it and to the axis, and so drives the mote
    // round.
    Xyz force_at(Xyz point) const {
        if (!whirls) return gravity;
        const Xyz inwards = eff_with_length(eye - point);
        return inwards.scaled(100) + (eff_xyz(eff_cross(inwards.floats(), axis.floats())) >> 16);
    }
};

// Motes live in the show's space, so the hand is brought there too. The axis is the difference of
// two points of the hand, and turns with it.
Air whirl_round_the_hand(const Show& show) {
    const Space hand = on_bone(SPECIAL_ROW, WHIRL_BONE);
    const Xyz eye = show.local(eff_world_point(hand));
    return {.whirls = true, .eye = eye, .axis = show.local(eff_world_point(hand, {0, 0, -1024})) - eye};
}

// Shared by the timeline and its motes, so that a change of air reaches those already in flight.
struct Weather {
    Show show;
    Air air = {};
};

struct Mote {
    std::shared_ptr<const Weather> weather;
    bool is_glint;
    Xyz at, velocity = {};

    bool run(int age) {
        velocity += weather->air.force_at(at);
        at += velocity;
        // A quarter of the speed is lost after each step, so under a gravity of 30 a fall levels
        // off at about 120 a frame.
        velocity -= velocity >> 2;
        if (is_glint)
            draw_glint(20 + 8 * age);
        else
            eff_draw_sprite({files.sprite(FLAKE)}, weather->show.billboard(at));
        const bool is_lost = at.y > 0 || std::abs(at.x) > REACH || std::abs(at.z) > REACH;
        return !is_lost && age + 1 < (is_glint ? GLINT_LIFE : FLAKE_LIFE);
    }

    // In front of everything.
    void draw_glint(int grey) const {
        if (const std::optional<ScreenSpot> spot = eff_project(weather->show.world(at)))
            Pen::on_screen({}, {spot->x, spot->y, NEAREST_DEPTH}).rectangle(0, 0, 2, 2, grey);
    }
};

}  // namespace

void let_it_snow(const Show& show) {
    const auto weather = std::make_shared<Weather>(show);
    const Swarm<Mote> motes(MOST_MOTES);
    eff_timeline(WHIRL_ENDS + 1, [=](Frame age) {
        if (age.at(WHIRL_ENDS)) {
            weather->air = {.gravity = {0, 100, 0}};
            return;
        }
        motes.add({weather, false, rand_in_box(3000).with_y(-5000)});
        if (age < WHIRL_BEGINS) return;
        // Taken anew in each frame, as the hand moves.
        weather->air = whirl_round_the_hand(weather->show);
        for (int n = 0; n < 5; n++) motes.add({weather, true, rand_in_box(5000) + Xyz(0, -2000, 0)});
    });
}

}  // namespace snow_and_ice
