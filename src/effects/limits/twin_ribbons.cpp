// Two glittering ribbons wind in on each target from opposite sides, and rise round it.
#include "effects/kit/kit.h"
#include "effects/kit/trail.h"

enum { GLITTER, RIBBON };
EffectFiles twin_ribbons_files("LIMIT/LB16", {sprites("LB16.TIM", "LB16.SPT"), packet_picture("HL_WIND.TIM")});

namespace {

EffectFiles& files = twin_ribbons_files;
constexpr int STEPS = 90, WINDING_IN = 30, SHORTENS_AFTER = 70, LONGEST = 20, HALF_HEIGHT = 100;

class Ribbon {
public:
    // With a radius below 0 it starts on the other side, and turns the other way.
    Ribbon(Xyz centre, int radius, Swarm<Puff> glitter) : centre_(centre), radius_(radius), glitter_(glitter) {
        trail_.add_upright(head(0), HALF_HEIGHT);
    }

    // Two steps to a frame.
    bool run(int frame) {
        const int last = 2 * frame + 1;
        for (int step : {last - 1, last}) advance(step);
        glitter_.add({.look = files.sprite(GLITTER), .at = head(last) + rand_in_box(300)});
        draw(last < WINDING_IN ? FULL_TINT * last / WINDING_IN : FULL_TINT * pieces() / LONGEST);
        return last + 1 < STEPS;
    }

private:
    int pieces() const { return int(trail_.edges().size()) - 1; }

    Xyz head(int step) const {
        constexpr Ramp HEIGHT = {{WINDING_IN, 0}, {STEPS, -2000}};
        return centre_ + Xyz(eff_cos(angle_, radius_), HEIGHT(step), -eff_sin(angle_, radius_));
    }

    void advance(int step) {
        angle_ += 128000 / radius_;
        if (step < WINDING_IN) radius_ += radius_ > 0 ? -83 : 83;
        trail_.add_upright(head(step), HALF_HEIGHT);
        while (step > SHORTENS_AFTER && pieces() > LONGEST + SHORTENS_AFTER - step) trail_.shorten();
    }

    // Both ends show the second tile, whose tip is at its foot.
    void draw(Rgb tint) const {
        const Pen pen(Placement{}, {.texture = files.texture(RIBBON), .palette = 0x7848});
        for (int n = 0; n < pieces(); n++) {
            const Trail::Edge &older = trail_.edges()[n], &newer = trail_.edges()[n + 1];
            const int u = n == 0 || n == pieces() - 1 ? 64 : 0, v = n == 0 ? 63 : 0;
            pen.quad({older.a, tint, u, v}, {older.b, tint, u + 63, v}, {newer.a, tint, u, 63 - v},
                     {newer.b, tint, u + 63, 63 - v});
        }
    }

    Xyz centre_;
    int radius_, angle_ = 0;
    Swarm<Puff> glitter_;
    Trail trail_{LONGEST + 1};
};

}  // namespace

void eff_limit16_start(const Cast& cast) {
    eff_fan_out(cast.targets, 0, [glitter = Swarm<Puff>()](int row) {
        for (int radius : {3000, -3000}) eff_task_add(Ribbon(eff_hit_point(row).on_floor(), radius, glitter));
        eff_after(15, [=] { eff_hit_post(row); });
    });
    eff_sound_play(475, eff_sound_pan_targets(cast.targets));
}
