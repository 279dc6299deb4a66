// A target's flight.
#include "effects/enemy/upheaval/upheaval.h"
#include "effects/kit/held.h"
#include "effects/kit/kit.h"

namespace upheaval {
namespace {

// The target turns about its hit point, and is hit when it lands. Of its flags only two are borrowed, since the hit may
// change the others.
struct Tumble {
    int row;
    Held held = {};
    ActorFlags found = btl_actor(row).flags;
    Xyz heart = eff_hit_point(row), spin = {rand_from(168, 180), 0, rand_from(150, 208)};
    int height = eff_position(row).y, speed = -rand_from(550, 200), gravity = rand_from(34, 14);
    bool landed = false;

    bool run(int frame) {
        constexpr int LAST_FRAME = 30;
        BattleActor& actor = held.actor(row, HOLD_PLACE | HOLD_ANGLES);
        if (frame > 0 && !landed) fly(actor);
        actor.flags.no_shadow = frame < LAST_FRAME || found.no_shadow;
        actor.flags.no_turn_marker = frame < LAST_FRAME || found.no_turn_marker;
        return frame < LAST_FRAME;
    }

    void fly(BattleActor& actor) {
        const Xyz home = held.place(row);
        height += speed;
        speed += gravity;
        gravity += gravity / 16;
        landed = height >= home.y;
        if (landed) {
            actor.position = home.with_y(heart.y);
            actor.rotation = Xyz(HALF_TURN, 4 * (spin.x + spin.z), 0);
            eff_hit_post(row);
        } else {
            actor.rotation = actor.rotation + spin;
            actor.position = heart.with_y(height) - eff_turned(heart - home, actor.rotation);
        }
    }
};

}  // namespace

void hurl(int row) { eff_task_add_essential(Tumble{row}); }

}  // namespace upheaval
