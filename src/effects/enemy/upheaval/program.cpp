// Smoke pours from the attacker and its arms crackle. Three curtains of light fall from it, the ground bursts, and the
// targets tumble through the air and land on their heads.
#include "effects/enemy/shared/particles.h"
#include "effects/enemy/upheaval/upheaval.h"
#include "effects/kit/held.h"
#include "effects/kit/kit.h"

// The file list, the entries and the scales in rock all depend on this count.
constexpr int ROCK_KINDS = 3;
// Positions in the list below: the solid rocks are 3 to 5 and their glowing twins 6 to 8, in the
// same order, so one kind finds both.
enum { VENT, JET, BURST, ROCKS, FADING_ROCKS = ROCKS + ROCK_KINDS };
EffectFiles upheaval_files("weapon/weapon4",
                           {sprites("HOUDEN_1.TIM", "HOUDEN_1.SPT"), sprites("SMOKE_1.TIM", "SMOKE_1.SPT"),
                            glow_model("bomb_1.rsd", 50), solid_model("ROCK_1.rsd", 50), solid_model("ROCK_2.rsd", 50),
                            solid_model("ROCK_3.rsd", 50), glow_model("ROCK_1.rsd", 50), glow_model("ROCK_2.rsd", 50),
                            glow_model("ROCK_3.rsd", 50)});

namespace {

EffectFiles& files = upheaval_files;

// ---- The charge. `side` is 1 for +x and -1 for -x.

// Beside the field's middle line, wherever the attacker stands.
Puff jet(Xyz heart, int side) {
    // The random factor is in parts of 4096: 2816 gives a scale of 4400.
    const int scale = 6400 * rand_from(2816, 2048) / PSX_ONE;
    return {.look = files.sprite(JET),
            .at = {side * rand_from(400, 2600), heart.y - 400, heart.z + rand_about(150)},
            .velocity = {side * rand_from(30, 55), rand_from(160, 80), -side * rand_from(20, 60)},
            .drag = PSX_ONE / 16,
            .life = 16,
            .scale = scale,
            .push = -scale / 8};
}

// Pairs are a first value and how many may follow it.
struct Vent {
    // Numbers of the attacker's parts, chosen by side in vent_puff.
    int right_part, left_part;
    std::pair<int, int> outwards, down, depth, speed, size;
};
// The outward values are multiplied by the side, so a negative one starts the puff across the
// part, towards the other side.
constexpr Vent VENTS[] = {{21, 8, {-700, 1100}, {-900, 1400}, {700, 1000}, {30, 55}, {2816, 2816}},
                          {23, 10, {-2000, 2100}, {-600, 1200}, {700, 900}, {60, 105}, {2560, 2048}}};

// It stays so far before or behind the attacker, also when that moves.
struct VentPuff {
    Puff puff;
    int attacker, depth;

    bool run(int frame) {
        // Set anew before each run, so only x and y are left to the puff's own motion.
        puff.at.z = eff_hit_point(attacker).z + depth;
        return puff.run(frame);
    }
};

VentPuff vent_puff(const Vent& vent, int attacker, int side) {
    const auto any_of = [](std::pair<int, int> range) { return rand_from(range.first, range.second); };
    const Xyz part = eff_part_point(attacker, side > 0 ? vent.right_part : vent.left_part);
    // The size of the depth is at least 700, which keeps puffs from starting level with the
    // attacker. Whether it is odd or even then picks the sign: 901 stays 901, but 900 becomes
    // -900.
    const int scale = 6400 * any_of(vent.size) / PSX_ONE, depth = any_of(vent.depth);
    return {{.look = files.sprite(VENT),
             .at = part + Xyz(side * any_of(vent.outwards), any_of(vent.down), 0),
             .velocity = {side * any_of(vent.speed), rand_from(28, 40), 0},
             .drag = PSX_ONE / 8,
             .life = 8,
             .scale = scale,
             .push = -scale / 8},
            attacker,
            depth % 2 ? depth : -depth};
}

// ---- The ground bursts

void add_burst(Xyz at) {
    // The angle serves twice, as the first heading and, by being odd or even, as the direction of
    // the spin. The height starts at 0 and rises in shrinking steps, while the width is there at
    // once.
    const int scale = 10778 * rand_from(3072, 1536) / PSX_ONE, angle = rand_angle();
    const Prop burst = {.look = files.model(BURST),
                        .at = at.on_floor(),
                        .life = 21,
                        .scale = scale,
                        .scale_y = damped(0, scale / 2, PSX_ONE / 2),
                        .brightness = dimming(12, 8),
                        .angles = {0, angle, 0},
                        .spin = {0, (angle % 2 ? 1 : -1) * rand_from(10, 20), 0}};
    // A delay of 0 to 5 frames keeps the bursts from going off all together.
    eff_task_add(Delayed<Prop>{rand_below(6), burst});
}

// One near each target, and round the attacker as many as make six.
void burst_ground(RowMask targets, Xyz heart) {
    // The box grows with the target. Its height doesn't matter, since add_burst puts everything on
    // the floor.
    for (int row : RowsOf{targets}) add_burst(eff_hit_point(row) + rand_in_box(3 * eff_size(row)));
    // With two targets four more are added, and with six or more none.
    for (int n = eff_mask_count(targets); n < 6; n++) add_burst(heart + rand_in_box({2750, 0, 1500}));
}

// It slows down, but never falls.
struct RisingRock {
    Prop prop;

    bool run(int frame) {
        constexpr int SLOWEST = -50;
        const bool goes_on = prop.run(frame);
        // The braking grows by a sixteenth a frame while the rock is still fast. As this is a
        // whole-number division, a gravity under 16 would never grow, and rock starts it at 18 or
        // more.
        if (prop.velocity.y <= SLOWEST) prop.gravity.y += prop.gravity.y / 16;
        // Up is negative, so this keeps a rise of at least 50 a frame: a velocity braked to -40
        // becomes -50 again.
        prop.velocity.y = std::min(prop.velocity.y, SLOWEST);
        return goes_on;
    }
};

RisingRock rock(Xyz heart) {
    constexpr int SCALES[ROCK_KINDS] = {3072, 2746, 1966};
    // The kind picks the solid model, its fading twin and the scale, so the three must agree. The
    // last frame is at least 12, so a rock has 6 or more frames at full light before the 6 in
    // which it dims.
    const int kind = rand_below(ROCK_KINDS), angle = rand_angle(), last_frame = rand_from(12, 10);
    return {{.look = files.model(ROCKS + kind),
             .fading = files.model(FADING_ROCKS + kind),
             .at = (heart + rand_in_box(3000)).with_y(-rand_from(450, 750)),
             .velocity = {0, -rand_from(190, 350), 0},
             .gravity = {0, rand_from(18, 32), 0},
             .life = last_frame + 1,
             .scale = SCALES[kind] * rand_from(1280, 3072) / PSX_ONE,
             .brightness = dimming(last_frame - 6, 6),
             .angles = {angle, 0, angle},
             .spin = {rand_from(96, 180), 0, rand_from(78, 200)},
             .order = Order::Xyz}};
}

}  // namespace

void eff_enemy154_start(const Cast& cast) {
    // Taken once, before the targets are hurled, whereas the attacker's point is asked for again
    // in each frame.
    const Xyz centre = eff_targets_centre(cast.targets);
    const Swarm<Puff> jets(100);
    const Swarm<VentPuff> puffs(200);
    const Swarm<RisingRock> rocks;
    const Held screen;
    screen.take_screen();
    // The body doesn't use the screen, so the default capture would leave it out. Naming it makes
    // the timeline keep a copy for as long as it runs.
    eff_timeline(161, [=, screen = screen](Frame frame) {
        const Xyz heart = eff_hit_point(cast.attacker);
        for (int side : {1, -1}) {
            // One jet a side up to frame 15, two from 16 and three from 24.
            for (int n = std::clamp(frame / 8, 1, 3); n > 0 && frame.during(1, 76); n--) jets.add(jet(heart, side));
            // Halving n gives two puffs from each of the two vents, on either side.
            for (int n = 0; n < 4 && frame.during(32, 111); n++)
                puffs.add(vent_puff(VENTS[n / 2], cast.attacker, side));
        }
        if (frame.at(1)) eff_sound_play(396, heart);
        if (frame.at(92)) {
            // The curtains stay where the attacker stood in this frame. Their last strips end 30
            // frames on, in 122, before the flash of 124.
            upheaval::hang_curtains(heart);
            eff_sound_play(304, heart);
        }
        if (frame.at(124)) eff_flash_fade_start(1);
        if (frame.at(125)) eff_flash_fade_back(4);
        if (frame.at(126)) {
            // The places are chosen two frames before the targets are hurled, while they still
            // stand on the ground.
            burst_ground(cast.targets, heart);
            eff_sound_play(374, centre);
        }
        for (int n = 0; n < 10 && frame.during(128, 132); n++) rocks.add(rock(heart));
        if (frame.at(128))
            for (int row : RowsOf{cast.targets}) upheaval::hurl(row);
    });
}
