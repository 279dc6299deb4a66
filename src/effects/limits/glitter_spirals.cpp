// An aura glows between the attacker's hands while streaks wind in to his feet. Glitter then spirals down each target.
#include "effects/kit/kit.h"
#include "effects/kit/pen.h"

// The two glitters are separate pictures, and spiral_down() takes them in turn on odd and even
// frames.
enum { AURA, ODD_GLITTER, EVEN_GLITTER };
EffectFiles glitter_spirals_files("LIMIT/LB14", {glow_model("AURA.RSD"), sprites("LB1400.TIM", "LB14.SPT"),
                                                 sprites("LB1401.TIM", "LB142.SPT")});

namespace {

EffectFiles& files = glitter_spirals_files;

void glow_between_hands(int attacker) {
    eff_show(50, [=](Frame frame) {
        constexpr Ramp SCALE = {{0, 0}, {10, 2048}, {40, 2048}, {50, 0}};
        // The point is 150 units out in the hand bone's own space. It is asked for again on each
        // frame, so the aura follows the hands as they move.
        const auto before_hand = [&](int bone) { return eff_world_point(on_bone(attacker, bone), {0, 0, -150}); };
        eff_draw_model({files.model(AURA)}, eff_point_matrix((before_hand(12) + before_hand(17)) / 2, SCALE(frame)));
    });
}

// An upright band through its last places: wide and dark at the oldest, narrow and bright at the newest.
struct Streak {
    int attacker;
    int distance, height;
    int angle = rand_angle(), turn = rand_from(128, 64);
    std::vector<Xyz> path = {};

    bool run(int frame) {
        constexpr int LIFE = 19, LONGEST = 8;
        path.push_back(eff_position(attacker) + eff_turned({distance, height, 0}, {0, angle, 0}));
        angle += turn;
        // A quarter of the distance goes each frame: 1000, 750, 563, 423. The height starts
        // negative, above the feet, and loses an eighth a frame until it is 0.
        distance -= distance >> 2;
        height -= height >> 3;

        // The band gains a point a frame up to 8, then loses them from frame 12 on, so its tail
        // catches up with its head. A single point draws nothing.
        const int points = std::min({frame + 1, LONGEST, LIFE - frame});
        const auto corner = [&](int n, int side) {
            // With 8 points the oldest reaches 160 units up and down at level 0, the newest 20
            // units at level 112.
            return Corner{path[path.size() - points + n] + Xyz(0, side * 20 * (points - n), 0), 16 * n};
        };
        const Pen pen(Placement{});
        for (int n = 1; n < points; n++) pen.quad(corner(n - 1, -1), corner(n - 1, 1), corner(n, -1), corner(n, 1));
        return frame + 1 < LIFE;
    }
};

// The later ones come from further off.
Streak streak(int attacker, int lateness) {
    // Lateness runs from 0 to 76, so the least distance goes from 1000 to 2900. The real one is up
    // to nearly twice that.
    const int distance = 1000 + 25 * lateness, height = 500 + 6 * lateness;
    return {attacker, rand_from(distance, distance), -rand_from(height, height)};
}

void spiral_down(int row) {
    eff_timeline(30, [row, angle = rand_angle(), glitter = Swarm<Puff>()](Frame frame) {
        // The height goes from -1000 to -43 over frames 0 to 29, and 512 is an eighth of a turn,
        // so the glitter circles the target a little over three and a half times.
        const Xyz round = eff_turned({eff_size(row), 33 * frame - 1000, 0}, {0, angle + 512 * frame, 0});
        glitter.add({.look = files.sprite(frame % 2 ? ODD_GLITTER : EVEN_GLITTER), .at = eff_position(row) + round});
        // The hit waits for the last frame, when the glitter is down at the feet.
        if (frame.at(29)) eff_hit_post(row);
    });
}

}  // namespace

void eff_limit14_start(const Cast& cast) {
    eff_timeline(92, [=](Frame frame) {
        if (frame.at(0)) eff_sound_play(34, eff_position(cast.attacker));
        if (frame.at(11)) glow_between_hands(cast.attacker);
        // One streak every fourth frame, twenty in all.
        if (frame.during(11, 87, 4)) eff_task_add(streak(cast.attacker, frame - 11));
        if (frame.at(52)) eff_fan_out(cast.targets, 0, spiral_down);
    });
}
