// Four flames on the ground, and four on a lamp that swings from a rope.
#include "effects/summons/crater_gate/scenes.h"

namespace crater_gate {
namespace {

struct FlameKind {
    int push, scale, light_scale;
    int light_gain;  // by the flame's brightness
    Ramp brightness;
};
constexpr FlameKind ON_THE_GROUND = {-900, 7200, 8192, 32, {{0, 0}, {8, 80}, {191, 80}, {199, 0}}};
constexpr FlameKind ON_THE_LAMP = {-800, 6400, 7372, 64, {{0, 0}, {8, 80}}};

// Two sprites half a cycle apart, each of which may turn round as it starts over, in a flickering light.
class Flame {
public:
    void draw(const FlameKind& kind, int age, Xyz at, const Space& in) {
        constexpr int CYCLE = 8;
        const int brightness = kind.brightness(age);
        Placement placement = {.at = at, .scale = kind.scale, .facing = Facing::Eye, .push = kind.push, .in = in};
        for (int sprite : {0, 1}) {
            const int frame = (age + phase_ + sprite * CYCLE / 2) % CYCLE;
            placement.mirror = mirrored_[sprite] ? MIRROR_X : 0;
            eff_draw_sprite({files.sprite(FLAME), frame, brightness}, placement);
            if (frame == 0) mirrored_[sprite] = rand_below(2);
        }

        const int light = std::min(kind.light_gain * brightness, PSX_ONE);
        const bool flares = (age + flicker_) % 2;
        placement.scale = kind.light_scale;
        placement.mirror = 0;
        placement.nudge = {0, -50, 0};
        eff_draw_model({files.model(FLAME_LIGHT), Fade{PSX_ONE - (flares ? light : light * 768 / PSX_ONE)}}, placement);
    }

private:
    bool first_mirrored_ = rand_below(2);
    std::array<bool, 2> mirrored_ = {first_mirrored_, !first_mirrored_};
    int phase_ = rand_below(8), flicker_ = rand_below(2);
};

}  // namespace

void light_ground_flames(const Show& show, int frame) {
    constexpr struct { int frame, turn; } FLAMES[] = {{7, 1024}, {13, 2048}, {18, 3072}, {22, 0}};
    constexpr int BURNS_FOR = 199;
    for (const auto& each : FLAMES) {
        if (each.frame != frame) continue;
        const Xyz at = eff_turned({0, -200, -2600}, {0, each.turn, 0});
        eff_show(BURNS_FOR, [=, flame = Flame()](Frame age) mutable {
            flame.draw(ON_THE_GROUND, age, at, inside(crater_top(show, frame + age)));
        });
    }
}

void hang_lamp(const Show& show, int frame) {
    eff_show(runs_from(frame), [=, flames = std::array<Flame, 4>()](Frame age) mutable {
        constexpr int FADE_IN = 12;
        const Space hook = inside({.at = {0, -6600, 0}, .angles = {eff_cos(64 * age, 200), 300, 0}, .in = show.in});
        const Placement lamp = {.at = {0, 2100, 0}, .angles = {0, 612, 0}, .scale = 5718, .in = hook};
        const Fade fade = {Ramp{{0, 4096}, {FADE_IN, 0}}(age)};
        eff_draw_model({files.model(age < FADE_IN ? LAMP_FADING : LAMP), fade}, lamp);
        eff_draw_model({files.model(ROPE), fade}, lamp);
        for (int arm = 0; arm < std::ssize(flames); arm++)
            flames[arm].draw(ON_THE_LAMP, age, eff_on_ring(arm * PSX_TURN / 4, 880, 10), inside(lamp));
    });
}

}  // namespace crater_gate
