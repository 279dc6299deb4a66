// The wave that the hammer sends through the floor, and the enemies that ride on it.
#include "effects/summons/lightning_cage/scenes.h"
#include "effects/summons/shared/rippling_floor.h"

namespace lightning_cage {
namespace {

constexpr int FRAMES = 75, FIRST_MOVING = 13, BEATING_FRAMES = 30, RING_WIDTH = 384;

// Five beats that die away.
int height_in_the_middle(int age) {
    if (age >= BEATING_FRAMES) return 0;
    const int progress = age * PSX_ONE / BEATING_FRAMES;
    return -eff_mix(0, eff_mix(1000, 0, progress), (psx_sin(5 * progress) + PSX_ONE) / 2);
}

// The hits fall while it rides, and their reactions move it and change its flags. So of all that, only its height and
// its shadow are put back.
struct Rider {
    int row;
    int16_t own_height = btl_actor(row).position.y;
    bool had_no_shadow = btl_actor(row).flags.no_shadow;

    void ride(const RipplingFloor& floor) const {
        BattleActor& actor = btl_actor(row);
        actor.position.y = int16_t(floor.height_at(actor.position).value_or(own_height));
        if (actor.position.y != own_height) actor.flags.no_shadow = true;
    }

    void get_off() const {
        btl_actor(row).position.y = own_height;
        btl_actor(row).flags.no_shadow = had_no_shadow;
    }
};

}  // namespace

void heave_the_floor(const Show& show) {
    std::vector<Rider> riders;
    for (int row : RowsOf{ENEMY_SIDE}) riders.push_back({row});
    eff_timeline(FRAMES + 1, [=, floor = RipplingFloor(show.world(CREATURE_PLACE), RING_WIDTH)](Frame age) mutable {
        if (age.during(FIRST_MOVING, FRAMES - 1)) {
            std::shift_right(floor.heights.begin(), floor.heights.end(), 1);
            floor.heights[0] = height_in_the_middle(age - FIRST_MOVING);
            floor.draw();
        }
        for (const Rider& rider : riders) age < FRAMES ? rider.ride(floor) : rider.get_off();
    });
}

}  // namespace lightning_cage
