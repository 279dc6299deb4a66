// A flash at the weapon, and then a pink sheet that trails behind its swing.
#include "effects/kit/kit.h"
#include "effects/kit/trail.h"
#include "effects/limits/shared/weapon.h"

EffectFiles swept_trail_files("LIMIT/LB03", {sprites("LB03B.TIM", "LB03.SPT")}, {{18}, {27}});

namespace {

constexpr int WIDTH = 1000, PIECES_A_FRAME = 4;

struct Piece {
    Trail::Edge older, newer;
    int head_start;  // in pieces

    bool run(int frame) const {
        constexpr Rgb PINK = {255, 0, 128};
        constexpr int STEPS = 40;
        const int step = head_start + PIECES_A_FRAME * frame;
        const Rgb behind = PINK.scaled(STEPS - step - 1, STEPS), ahead = PINK.scaled(STEPS - step, STEPS);
        Pen(Placement{}).quad({older.a, behind}, {older.b, behind}, {newer.a, ahead}, {newer.b, ahead});
        return step + PIECES_A_FRAME < STEPS;
    }
};

// An edge between two others would be too short. It is stretched and pushed out, which rounds the sheet off.
Trail::Edge edge_between(Trail::Edge from, Trail::Edge to, int share) {
    const Xyz a = eff_mix(from.a, to.a, share), b = eff_mix(from.b, to.b, share);
    const Xyz lacking = a + eff_with_length(b - a, WIDTH) - b;
    return {a + lacking, b + lacking * 2};
}

// The edge stands on the back of the weapon, at its grip.
void sweep(int attacker) {
    eff_show(15, [attacker, sheet = Swarm<Piece>(), last = Trail::Edge{}](Frame frame) mutable {
        const Trail::Edge now = {eff_weapon_point(attacker, 0), eff_world_point(on_weapon(attacker), {0, -WIDTH, 0})};
        if (frame.at(0)) last = now;
        const Trail::Edge before = last;
        for (int n = 1; frame > 0 && n <= PIECES_A_FRAME; n++) {
            const Trail::Edge next = edge_between(before, now, n * PSX_ONE / PIECES_A_FRAME);
            sheet.add({std::exchange(last, next), next, PIECES_A_FRAME - n});
        }
    });
}

}  // namespace

void eff_limit03_start(const Cast& cast) {
    eff_timeline(80, [=](Frame frame) {
        if (frame.at(36)) eff_flash_fade_start(1);
        if (frame.at(37)) {
            const Xyz point = eff_weapon_point(cast.attacker, 500);
            eff_task_add(Puff{.look = swept_trail_files.sprite(0), .at = point, .scale = 6144, .push = -1000});
            eff_flash_fade_back(5);
            eff_sound_play(18, point);
        }
        if (frame.at(56)) sweep(cast.attacker);
        if (frame.at(59)) eff_sound_play(27, eff_position(cast.attacker));
        if (frame.at(79)) eff_hit_all(cast.targets);
    });
}
