// Over one target after another two funnels swell and turn, while glowing dots and faint ribbons spiral in and up.
#include "effects/kit/kit.h"
#include "effects/kit/moving_models.h"
#include "effects/kit/trail.h"

enum { FUNNEL, OUTER_FUNNEL, DOT };
EffectFiles tornado_files("MAGIC/TORNADO", {glow_model("TORNADO1.RSD"), glow_model("TORNADO2.RSD"),
                                            sprites("TORNAD00.TIM", "LINE.SPT")});

namespace {

constexpr int FIRST_GUST = 4, HIT = 34, END = 49;
constexpr int STEPS_A_FRAME = 3, CORE_RADIUS = 400;

// Something that the wind has caught. All of them fade together, and go in the same frame.
struct Gust {
    Xyz centre;
    int born = 0;
    bool is_ribbon = false;
    int radius = rand_from(5000, 1000), angle = rand_angle(), height = 0;
    Trail trail{8};

    // It turns faster and climbs as it nears the axis, and drifts out again once it is high up.
    void move() {
        angle += 151552 / radius;
        height -= 15000 / (radius - 300);
        radius = std::max(radius - 100 - (height < -872 ? -110 : height >> 4), CORE_RADIUS);
        trail.add_upright(centre + eff_turned({radius, height, 0}, {0, angle, 0}), 25);
    }

    void draw_dots(std::span<const Trail::Edge> places, int strength) const {
        const SpriteLook dot = strip(tornado_files.texture(DOT), {-24, -24, 0, 0, 47, 47, 0x7808});
        for (int n = 1; n < std::ssize(places); n++) {
            const Xyz at = (places[n - 1].a + places[n - 1].b) / 2;
            if (eff_point_to_camera(at).z < 30000) eff_draw_sprite({dot, 0, strength * n / 5}, eff_point_matrix(at));
        }
    }

    void draw_ribbon(std::span<const Trail::Edge> places, int strength) const {
        const Pen pen(Placement{});
        for (int n = 1; n < std::ssize(places); n++) {
            const Rgb older = strength * (n - 1) / 8, newer = n + 1 < std::ssize(places) ? strength * n / 8 : 0;
            pen.quad({places[n - 1].a, older}, {places[n - 1].b, older}, {places[n].a, newer}, {places[n].b, newer});
        }
    }

    bool run(int age) {
        for (int step = 0; step < STEPS_A_FRAME; step++) move();
        const int strength = dimming(HIT, END - HIT)(born + age);
        const std::span places(trail.edges());
        if (is_ribbon)
            draw_ribbon(places.last(std::min(age, 8)), strength);
        else
            draw_dots(places.last(std::min(age, 5)), strength);
        return born + age < END;
    }
};

void whirl_round(int row) {
    const Xyz centre = eff_hit_point(row).on_floor();
    eff_timeline(HIT + 1, [=, gusts = Swarm<Gust>()](Frame frame) {
        if (frame.at(FIRST_GUST))
            eff_whirl_model_task(tornado_files.model(FUNNEL), tornado_files.model(OUTER_FUNNEL), centre);
        if (frame.during(FIRST_GUST, HIT - 1, 5)) gusts.add({centre, frame, true});
        if (frame.during(FIRST_GUST, HIT - 1)) gusts.add({centre, frame, false});
        if (frame.at(HIT)) eff_hit_post(row);
    });
    eff_sound_play(78, centre);
}

}  // namespace

void eff_magic49_start(const Cast& cast) {
    eff_stage_tint_until_alone(0, 1024, 4);
    eff_fan_out(cast.targets, 90, whirl_round);
}
