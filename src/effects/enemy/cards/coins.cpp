// The card from which a fountain of coins bursts over the target's head.
#include "effects/enemy/cards/card.h"
#include "effects/kit/kit.h"

enum { SPARK = FADING_CARD + 1, GLINT, COIN, FADING_COIN };
EffectFiles coin_card_files("SPECIAL/DIA1", {solid_model("CARD1.RSD"), glow_model("CARD1.RSD"),
                                             sprites("HIKARI1.TIM", "HIKARI1.SPT"), sprites("HIT1.TIM", "HIT1.SPT"),
                                             solid_model("KOIN.RSD", 100), glow_model("KOIN.RSD", 100)});

namespace {

EffectFiles& files = coin_card_files;

Xyz coin_spin() {
    constexpr int FACTORS[] = {-3, -2, -1, 1, 2, 3};
    return Xyz(rand_from(84, 72), 0, rand_from(46, 67)) * FACTORS[rand_below(std::size(FACTORS))];
}

struct Coin {
    Xyz at, velocity = rand_on_ring(rand_from(60, 80), -rand_from(165, 60));
    int gravity = rand_from(26, 22);
    Xyz spin = coin_spin();

    bool run(int frame) {
        constexpr int FADES_FROM = 24;
        eff_draw_model(
            {files.model(frame < FADES_FROM ? COIN : FADING_COIN), Brightness{dimming(FADES_FROM, 6)(frame)}},
            {.at = at, .angles = {spin.x * (frame + 2), 0, spin.z * (frame + 1)}, .scale = 1170, .order = Order::Xyz});
        at += velocity.on_floor();
        if (at.y < 0)
            fall();
        else
            bounce();
        return frame < 30;
    }

    void fall() {
        at.y += velocity.y;
        velocity.y += gravity;
        gravity -= gravity / 16;
    }

    void bounce() {
        velocity = velocity.scaled(2, 3).with_y(-velocity.y / 4 - rand_below(45));
        gravity = gravity / 8 + rand_below(25);
        at.y += velocity.y;
    }
};

Puff light(int entry, Xyz at, int size, int life, int brightness) {
    const int scale = 5120 * size / PSX_ONE;
    return {.look = files.sprite(entry),
            .at = at,
            .life = life,
            .scale = scale,
            .brightness = brightness,
            .push = -scale / 8};
}

void burst(const Cast&, int row) {
    const Xyz source = eff_hit_point(row).with_y(eff_top_point(row).y - 512);
    const int spread = eff_capped_size(row, 768, 1900);
    eff_sound_play(475, source);
    eff_timeline(41, [=, coins = Swarm<Coin>(), lights = Swarm<Puff>()](Frame frame) {
        for (int n = 0; n < 6 && frame.during(4, 10); n++) coins.add({source});
        for (int n = 0; n < 2 && frame.during(1, 13); n++)
            lights.add(light(GLINT, source + rand_in_box(256), rand_from(2560, 4096), 8, 104));
        for (int n = 0; n < 4 && frame.during(8, 19); n++) {
            const Xyz below = source + rand_in_box(spread).with_y(rand_below(-source.y));
            lights.add(light(SPARK, below, rand_from(2048, 3584), 3, FULL_TINT));
        }
        if (frame.at(35)) eff_hit_post(row);
    });
}

}  // namespace

void eff_enemy49_start(const Cast& cast) { eff_card_begin(cast, files, CardFades::AsItsCopy, burst); }
