// In a red light the attacker runs at the first victim and then springs at four more. Every blow throws molten drops;
// the later ones add smoke, a burst of lava and rocks.
#include "arena/action.h"
#include "effects/kit/aim.h"
#include "effects/kit/flash.h"
#include "effects/kit/held.h"
#include "effects/kit/kit.h"
#include "effects/kit/shake.h"
#include "effects/limits/shared/strike_run.h"
#include "effects/script_tasks.h"

// The list holds four solid rocks and then the same four glowing, so a rock's glowing twin is
// ROCK_KINDS further on. LAVA comes to 2 + 8 = 10, the last entry.
enum { SMOKE, DROP, FIRST_ROCK, ROCK_KINDS = 4, LAVA = FIRST_ROCK + 2 * ROCK_KINDS };
EffectFiles lava_strikes_files("limit3/lb40",
                               {sprites("KEMU1.TIM", "KEMU1.SPT"), sprites("MAGMA.TIM", "MAGUMA.SPT"),
                                solid_model("ISI1.RSD", 100), solid_model("ISI2.RSD", 100),
                                solid_model("ISI3.RSD", 100), solid_model("ISI4.RSD", 100), glow_model("ISI1.RSD", 100),
                                glow_model("ISI2.RSD", 100), glow_model("ISI3.RSD", 100), glow_model("ISI4.RSD", 100),
                                glow_model("YOUGAN1.RSD", 100)});

namespace {

EffectFiles& files = lava_strikes_files;

struct Drop {
    Xyz at, velocity;
    int gravity, scale;

    bool run(int age) {
        eff_draw_sprite({.look = files.sprite(DROP), .tint = 128 - 8 * age},
                        eff_point_matrix(at, scale, -(scale >> 3)));
        eff_fly(at, velocity, {0, gravity, 0});
        // Integer steps: a gravity under 16 never grows, so the weak drops that start at 8 to 15
        // fall evenly, while the strong ones fall ever harder.
        gravity += gravity >> 4;
        // The smallest drop starts at (1024 - 384) * 3 / 2 = 960 and reaches 0 at age 15, its last
        // frame. A longer life or a third wave would make the size negative.
        scale -= 64;
        return at.y < 1 && age < 15;
    }
};

Drop drop(Xyz centre, int wave, bool strong) {
    const Xyz at = centre + rand_in_box(100);
    if (strong)
        return {at, rand_on_ring(rand_from(140, 190), -rand_from(120, 270)), rand_from(16, 20),
                (rand_from(1536, 2304) - 512 * wave) * 3 / 2};
    return {at, rand_on_ring(rand_from(70, 90), -rand_from(60, 140)), rand_from(8, 10),
            (rand_from(1024, 1792) - 384 * wave) * 3 / 2};
}

// It is drawn out along the way that it flies.
Puff smoke_shard(Xyz at) {
    // The stretch begins at a sixteenth of the size a frame and each step is a sixteenth larger
    // than the last. The space is laid along a random way from the point, so the speed and the
    // stretch both follow it.
    const int size = rand_from(2560, 1536) * 9600 / PSX_ONE;
    return {.look = files.sprite(SMOKE),
            .velocity = {0, -rand_from(68, 280), 0},
            .drag = 256,
            .life = 16,
            .scale = size,
            .scale_y = damped(size, size >> 4, 4352),
            .tint = {0x56, 0x64, 0x50},
            .facing = Facing::Free,
            .in = Aim{at, at + rand_in_box(2048)}.space({0, -1, 0})};
}

void burst_lava(Xyz ground, int number) {
    // Blow 3 gives (2457600 + 3686400) / 1000 = 6144 and blow 4 gives 6963. It starts at this size
    // and shrinks.
    const int size = (819200 * number + 3686400) / 1000;
    const Ramp scale = damped(size, -size / 7, 3840), turn = damped(rand_angle(), rand_from(240, 220), 3968);
    eff_show(9, [=](Frame frame) {
        eff_draw_model({files.model(LAVA)}, {.at = ground, .angles = {0, turn(frame), 0}, .scale = scale(frame)});
    });
}

Prop rock(Xyz ground, int number) {
    const int entry = rand_from(FIRST_ROCK, ROCK_KINDS), angle = rand_angle();
    return {.look = files.model(entry),
            .fading = files.model(entry + ROCK_KINDS),
            .at = ground + rand_in_box(900).with_y(-rand_from(30 * number + 10, 780)),
            .velocity = {0, 4 - rand_from(10 * number, 98), 0},
            .drag = -PSX_ONE / 7,  // it rises ever faster
            .life = 17,
            .scale = (65536 * number + 819200) / 600 * rand_from(1280, 2560) / PSX_ONE,
            .brightness = {{10, 128}, {16, 2}},
            .angles = {angle, 0, angle},
            .spin = {rand_from(96, 72), 0, rand_from(74, 128)},
            .order = Order::Xyz};
}

// A miss throws only a few slow drops.
void impact(const Blow& blow) {
    const Xyz at = eff_top_point(blow.attacker);
    const int number = blow.number, damage = btl_hit_results[number].number;
    eff_show(3, [=, drops = Swarm<Drop>()](Frame frame) {
        // Frame 0 is skipped, so 12 drops come on each of frames 1 and 2, and the second dozen is
        // smaller. The first blow, and any without damage, gets the weak kind.
        for (int n = 0; n < 12 && frame > 0; n++) drops.add(drop(at, frame - 1, number > 0 && damage > 0));
        for (int n = 0; n < 12 && frame.at(1) && number > 1 && damage >= 0; n++) eff_task_add(smoke_shard(at));
    });
    // The show builds up with the number of the blow: strong drops from 1, smoke from 2, lava,
    // rocks and the jolts from 3. Rocks number 11 and then 12.
    if (number <= 2 || damage < 0) return;
    burst_lava(at.on_floor(), number);
    for (int n = 0; n < number + 8; n++) eff_task_add(rock(at.on_floor(), number));
    // Two jolts to the same side.
    eff_shake({.runs = 3, .amplitude = {{0, -140}, {1, 0}, {2, -140}, {3, 0}}});
}

int reach_between(int attacker, int victim) {
    return (eff_actor_scaled_size(attacker) + eff_actor_scaled_size(victim)) / 16;
}

// At the height of the victim's heart: these blows are struck in the air.
void spring_at(const Blow& blow) {
    BattleActor& attacker = btl_actor(blow.attacker);
    attacker.position = eff_in_front(blow.victim, reach_between(blow.attacker, blow.victim));
    // 2048 is half a turn, so the attacker faces the victim head on.
    attacker.rotation.y = int16_t(eff_facing(blow.victim) + 2048);
}

// The way to the first victim and the way home. The attacker stays turned as it last struck.
void run_there_and_back(int attacker, int victim) {
    const Held held;
    const Xyz start = held.place(attacker);
    // Taken before the first step, so the turn and the goal do not depend on the run itself.
    const int facing = Aim{start, eff_position(victim)}.facing();
    const Xyz goal = eff_hit_point(victim) + eff_on_ring(facing, reach_between(attacker, victim));
    btl_actor(attacker).rotation.y = int16_t(facing);
    eff_timeline(136, [=, step = Xyz()](Frame frame) mutable {
        // A reference to the live place, fetched on each frame: the blows in between move the
        // attacker, and the way home must begin where the last one left him.
        PsxSVector& place = held.actor(attacker, HOLD_PLACE).position;
        if (frame.at(15)) step = eff_with_length((goal - place).on_floor(), 50);
        // After six steps of 50, what is left is split over frames 21 to 23, so he arrives in time
        // whatever the distance. Each step is set before it is used on the same frame.
        if (frame.at(21)) step = (goal - place).on_floor() / 3;
        if (frame.at(114)) step = (start - place).on_floor() / 8;
        if (frame.during(15, 23) || frame.during(114, 121)) place = place + step;
        // The eighths are rounded and keep to the floor plane, so the last frame puts him exactly
        // at his old place, height included.
        if (frame.at(122)) place = start;
    });
}

}  // namespace

void eff_limit40_start(const Cast& cast) {
    eff_flash(136, {{0, 0}, {16, 48}, {119, 48}, {135, 0}}, 0, 0);
    if (!btl_hit_results.empty()) run_there_and_back(cast.attacker, btl_hit_list_row(0));
    // Each pair is the frame of the spring and the frame of the blow. The first blow is not
    // placed, because the run has brought the attacker there by frame 23. The last falls on 109,
    // before the way home begins on 114.
    eff_strike_run(cast.attacker, {{NOT_PLACED, 36}, {40, 50}, {58, 66}, {74, 89}, {93, 109}}, spring_at, impact);
    eff_timeline(136, [attacker = cast.attacker](Frame frame) {
        constexpr std::pair<int, int> SOUNDS[] = {{31, 344}, {36, 109}, {50, 109},  {66, 141},
                                                  {80, 399}, {89, 152}, {105, 399}, {109, 152}};
        // The frames 40, 58, 74 and 93 are those of the four springs above, so a change there
        // belongs here and in the sound table too.
        if (frame.at(24, 40, 58, 64, 74, 93, 108, 114, 122)) eff_weapon_flash_start(attacker);
        for (const auto& [due, sound] : SOUNDS)
            if (frame.at(due)) eff_sound_play(sound, eff_top_point(attacker));
    });
}
