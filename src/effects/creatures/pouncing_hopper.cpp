// The hopper crosses the floor in clouds of dust, jumps high onto the target's head, and tumbles off among stars.
#include "effects/creature.h"
#include "effects/creatures/hopper.h"
#include "effects/creatures/visit.h"
#include "effects/kit/aim.h"

int eff_jump_frames(int height, int speed, int pull, int floor) {
    Hop hop = {{0, height + speed, 0}, {0, speed + pull, 0}, pull};
    for (int frames = 0; frames < 99; frames++) {
        hop.step();
        if (hop.at.y >= floor && hop.velocity.y > 0) return frames;
    }
    return 99;
}

namespace {

struct TwinklingStar {
    static constexpr int LIFE = 20;
    Hop hop;
    int scale = HOPPER_STAR_SCALE * rand_from(2560, 3072) / PSX_ONE, twinkle = rand_below(4);

    bool run(int age) {
        eff_draw_sprite(
            {hopper_files.sprite(HOPPER_STAR), 0, hopper_star_light(6, LIFE)(age) * (age % 4 == twinkle ? 2 : 1)},
            eff_point_matrix(hop.at, scale, -scale / 8));
        hop.step();
        if (hop.at.y >= 0) {
            hop.velocity.y = -rand_from(40, 300);
            hop.pull += rand_below(50);
        }
        return age + 1 < LIFE;
    }
};

void raise_dust(const Swarm<Puff>& dust, Xyz at) {
    for (int n = 0; n < 22; n++) {
        const int scale = 5461 * rand_from(2560, 2048) / PSX_ONE;
        dust.add({.look = hopper_files.sprite(HOPPER_DUST),
                  .at = at - Xyz(0, 60, 0),
                  .velocity = rand_on_ring(rand_from(HOPPER_SIZE, 448) / 12),
                  .life = 11,
                  .scale = scale,
                  .tint = 64,
                  .push = -scale / 8});
    }
}

void scatter_stars(Xyz at) {
    const Swarm<TwinklingStar> stars;
    for (int n = 0; n < 24; n++)
        stars.add({{at, rand_on_ring(rand_from(HOPPER_SIZE + 224, 672) / 10, -rand_from(60, 380)), rand_from(28, 72)}});
}

Xyz head_of(int row) {
    const Xyz top = eff_top_point(row);
    return top.y < 0 ? top : top.with_y(-100);
}

struct Pounce {
    static constexpr int TUMBLE_HEIGHT = -160, TUMBLE_FRAMES = 20;
    enum class Stage { Settling, Hopping, Pouncing, Tumbling };

    int attacker, target;
    RowMask hit;
    Hop hop = {eff_hit_point(attacker).with_y(eff_top_point(attacker).y - HOPPER_SIZE)};
    Xyz goal = head_of(target);
    Xyz way = attacker == target ? eff_ahead(attacker, PSX_ONE) : eff_with_length((goal - hop.at).on_floor());
    Stage stage = Stage::Settling;
    int speed = 90, tumbled = 0;
    Xyz spin = {};
    Swarm<Puff> dust{96};

    // The first step of a jump is taken at once.
    void jump(int level_speed, int rise, int pull) {
        hop = {hop.at - Xyz(0, rise, 0), way.scaled(level_speed).with_y(pull - rise), pull};
    }

    // It lands only on its way down.
    void move_down_to(int y) {
        hop.step();
        if (hop.velocity.y > 0) hop.at.y = std::min(hop.at.y, y);
    }

    void settle(int frame) {
        hop.at.y += 42;
        if (frame < 17) return;
        hop.velocity = way.scaled(speed).with_y(-300);
        hop.pull = 68;
        speed += 20;
        eff_sound_play(415, hop.at);
        stage = Stage::Hopping;
    }

    // Its first hop leads away from its caster, so when he is the target it comes back.
    void turn_back() {
        goal = head_of(target);
        way = eff_with_length((goal - hop.at).on_floor());
        btl_actor(SPECIAL_ROW).rotation.y = int16_t(Aim{hop.at, goal}.facing());
    }

    // Each hop is longer than the last, and when two more would reach the target it pounces.
    void take_off() {
        if (attacker == target) turn_back();
        const int distance = eff_length((goal - hop.at).on_floor());
        if (2 * eff_jump_frames(0, -380, 96, 0) * speed < distance) {
            jump(std::exchange(speed, speed + 20), 380, 96);
            return eff_sound_play(153, hop.at);
        }
        const int level_speed = distance / std::max(eff_jump_frames(0, -1800, 220, goal.y), 1);
        jump(level_speed > 0 ? level_speed : 2, 1800, 220);
        eff_sound_play(425, hop.at);
        stage = Stage::Pouncing;
    }

    void bounce_off() {
        const bool backwards = eff_dot(way.floats(), eff_ahead(SPECIAL_ROW, PSX_ONE).floats()) < 0;
        spin = {rand_from(132, 66) * (backwards ? -1 : 1), 0, -rand_from(48, 24) * rand_below(2)};
        jump(rand_from(160, 80), rand_from(400, 120), rand_from(70, 40));
        eff_after(1, [at = hop.at] { scatter_stars(at); });
        stage = Stage::Tumbling;
    }

    void tumble() {
        hop.step();
        hop.at.y = std::min(hop.at.y, TUMBLE_HEIGHT);
        if (tumbled++ == 4) {
            eff_creature_hide();
            eff_hit_all(hit);
        }
        if (hop.at.y == TUMBLE_HEIGHT) jump(eff_length(hop.velocity.on_floor()), rand_from(250, 50), rand_from(50, 30));
    }

    void move(int frame) {
        if (stage == Stage::Settling) return settle(frame);
        if (stage == Stage::Tumbling) return tumble();
        if (stage == Stage::Hopping) return hop.at.y < 0 ? move_down_to(0) : take_off();
        if (hop.at.y < goal.y || hop.velocity.y < 0) return move_down_to(goal.y);
        bounce_off();
    }

    bool run(int frame) {
        if (frame == 0) {
            eff_creature_show(hop.at, eff_facing(attacker));
            eff_sound_play(417, hop.at);
            return true;
        }
        move(frame);
        BattleActor& creature = btl_actor(SPECIAL_ROW);
        creature.position = hop.at;
        creature.rotation = creature.rotation + spin;
        if (hop.at.y >= 0) eff_after(1, [dust = dust, at = hop.at] { raise_dust(dust, at); });
        return tumbled < TUMBLE_FRAMES;
    }
};

}  // namespace

void eff_eskill18_start(const Cast& cast) {
    const int target = cast.first_target();
    eff_task_add_essential(Pounce{cast.attacker, target == NO_ACTOR ? cast.attacker : target, row_bit(target)});
}
