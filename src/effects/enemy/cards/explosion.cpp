// The card that blacks out the stage. Auras spin over the attacker, and from there beams and rocks rain on the ground
// round the target, which explodes.
#include "effects/enemy/cards/card.h"
#include "effects/kit/aim.h"
#include "effects/kit/axial.h"
#include "effects/kit/kit.h"

constexpr int ROCK_KINDS = 6, SKIN_COUNT = 10;
enum { BEAM_A = CARD + 1, BEAM_B, FLASH, ARCS, ROCKS, CORE = ROCKS + ROCK_KINDS, SKINS, BURST = SKINS + SKIN_COUNT };
EffectFiles explosion_card_files("SPECIAL/CLUB2",
                                 {mixed_model("CARD1.RSD"),          sprites("BIMU1.TIM", "BIMU1.SPT"),
                                  sprites("BIMU2.TIM", "BIMU2.SPT"), glow_model("BAKU1.RSD", 50).two_sided(),
                                  glow_model("ELEC1.RSD"),           solid_model("ISI1.RSD"),
                                  solid_model("ISI2.RSD"),           solid_model("ISI3.RSD"),
                                  solid_model("ISI4.RSD"),           solid_model("ISI5.RSD"),
                                  solid_model("ISI6.RSD"),           glow_model("KUEISA.RSD"),
                                  glow_model("SOTO1.RSD"),           glow_model("SOTO2.RSD"),
                                  glow_model("SOTO3.RSD"),           glow_model("SOTO4.RSD"),
                                  glow_model("SOTO5.RSD"),           glow_model("SOTO6.RSD"),
                                  glow_model("SOTO7.RSD"),           glow_model("SOTO8.RSD"),
                                  glow_model("SOTO9.RSD"),           glow_model("SOTO10.RSD"),
                                  sheet_sprites(3, "JO_C04.SPT")});

namespace {

EffectFiles& files = explosion_card_files;

constexpr int BEAM_LENGTH = 1920;

struct Auras {
    Xyz at;
    Xyz arcs_spin = {rand_from(64, 72), 0, rand_from(44, 58)};
    Xyz skin_spin = {-rand_from(24, 30), 0, rand_from(12, 20)};
    Xyz core_spin = {-rand_from(36, 40), rand_from(22, 32), 0};

    bool run(int frame) const {
        constexpr int FLICKER[] = {0, 42, 84, 128, 86, 44};
        constexpr Ramp SKIN = {{0, 0}, {8, 192}, {46, 192}, {54, 0}},
                       CORE_FADE = {{0, 4096}, {8, 0}, {46, 0}, {54, 4096}};
        const auto turned = [&](Xyz first, Xyz spin, int scale) {
            return Placement{.at = at, .angles = first + spin * frame, .scale = scale, .order = Order::Xyz};
        };
        eff_draw_model({files.model(ARCS), Brightness{FLICKER[frame % std::size(FLICKER)]}},
                       turned({}, arcs_spin, 1462));
        eff_draw_model({files.model(SKINS + frame % SKIN_COUNT), Brightness{SKIN(frame)}},
                       turned({224, 0, -100}, skin_spin, 1376));
        eff_draw_model({files.model(CORE), Fade{CORE_FADE(frame)}}, turned({18, 36, 0}, core_spin, 1339));
        return frame < 54;
    }
};

// Its table's last four frames, from `loops_from` on, are repeated.
void add_beam(int entry, int loops_from, const Aim& aim) {
    eff_show(49, [=](Frame frame) {
        const int shown = frame < loops_from ? frame : loops_from + (frame - loops_from) % 4;
        eff_draw_sprite({files.sprite(entry), shown, Ramp{{36, FULL_TINT}, {48, 8}}(frame)},
                        {.scale = {8192, std::min(aim.scale_for(BEAM_LENGTH), INT16_MAX), 8192},
                         .in = eff_axial_space(aim.from, aim.to - aim.from)});
    });
}

// It widens and flattens, and turns ever more slowly.
void flash_on_floor(Xyz at, int angle, int rock_scale) {
    constexpr int LESS = PSX_ONE - PSX_ONE / 8, MORE = PSX_ONE + PSX_ONE / 8;
    const int first_width = rock_scale + rand_from(256, 512), spin = rand_from(78, 68);
    eff_show(11, [=](Frame frame) {
        const int width = damped(first_width, first_width / 8, MORE)(frame);
        eff_draw_model({files.model(FLASH), Brightness{FULL_TINT - 12 * frame}},
                       {.at = at.on_floor(),
                        .angles = {0, damped(angle, spin, LESS)(frame), 0},
                        .scale = {width, damped(2 * rock_scale, -rock_scale / 4, LESS)(frame), width}});
    });
}

// It grows to twice its size on its way.
struct FlungRock {
    Aim aim;
    int flight = rand_from(12, 4), entry = ROCKS + rand_below(ROCK_KINDS), spin = rand_from(48, 96);
    int first_scale = rand_from(2560, 3584) * 882 / PSX_ONE;
    Xyz at = aim.from, velocity = aim.step(flight);

    bool run(int frame) {
        const int scale = damped(first_scale, first_scale / flight, PSX_ONE + PSX_ONE / 64)(frame);
        eff_draw_model({files.model(entry)},
                       {.at = at, .angles = Xyz(spin, 0, spin / 2) * frame, .scale = scale, .order = Order::Xyz});
        if (frame >= flight + 4 || at.y >= -120) {
            flash_on_floor(at, spin * frame, scale);
            return false;
        }
        eff_fly(at, velocity, {}, PSX_ONE / 64);
        return true;
    }
};

Puff explosion(Xyz at) {
    const int scale = 3200 * rand_from(2560, 3584) / PSX_ONE;
    return {.look = files.sprite(BURST), .at = at, .life = 4, .scale = scale, .push = -scale / 16};
}

void bombard(const Cast& cast, int row) {
    const Xyz heart = eff_hit_point(row), source = eff_top_point(cast.attacker) - Xyz(0, 504, 0);
    const int spread = eff_capped_size(row, 672, 1900);
    const auto to_floor = [=](int reach) { return Aim{source, (heart + rand_in_box(reach)).on_floor()}; };
    eff_sound_play(473, heart);
    eff_timeline(61, [=](Frame frame) {
        if (frame.at(0)) eff_task_add(Auras{source});
        for (int n = 0; n < 5 && frame.at(6); n++) {
            add_beam(BEAM_A, 12, to_floor(spread));
            add_beam(BEAM_B, 4, to_floor(spread));
        }
        if (frame.during(10, 49)) eff_task_add(explosion(heart + rand_in_box(spread / 2)));
        if (frame.during(15, 39, 2)) eff_task_add(FlungRock{to_floor(spread / 3 * 2)});
        if (frame.at(55)) eff_hit_post(row);
    });
}

}  // namespace

void eff_enemy53_start(const Cast& cast) {
    eff_card_begin(cast, files, CardFades::ByItself, bombard);
    eff_stage_tint({.level = {{78, 0}, {CARD_IMPACT_FRAME, 4096}, {142, 4096}, {150, 0}}});
}
