// Twisted bands swirl behind the attacker as it dashes through the target, and glints burst from that. The red form has
// three wider bands more, and leaves smoke on the ground. Neither posts a hit: that is left to the attacker's script.
#include <deque>

#include "effects/kit/kit.h"
#include "effects/kit/pen.h"

enum { SMOKE, GLINT };
EffectFiles swirling_ribbons_files("limit3/lb35",
                                   {sprites("slmoke_1.tim", "smoke_1.spt"), sprites("lb35.tim", "lb35.spt")});

namespace {

EffectFiles& files = swirling_ribbons_files;

// A band's cut at each point of its path, the newest first.
struct Section {
    int half_angle, radius;
};
constexpr Section NARROW_SECTIONS[] = {{0, 0},     {128, 100}, {148, 180}, {168, 240}, {180, 290}, {198, 330},
                                       {208, 370}, {216, 400}, {224, 410}, {224, 420}, {224, 425}, {224, 420},
                                       {220, 415}, {210, 410}, {200, 405}, {190, 400}, {175, 395}, {155, 390},
                                       {135, 385}, {110, 380}, {80, 375},  {65, 370},  {50, 365},  {45, 365}};
constexpr Section WIDE_SECTIONS[] = {{0, 0},     {64, 50},   {96, 150},  {128, 270}, {148, 340}, {168, 400},
                                     {180, 450}, {198, 490}, {208, 520}, {216, 540}, {224, 565}, {228, 580},
                                     {240, 605}, {255, 625}, {270, 645}, {285, 665}};

struct BandKind {
    std::span<const Section> sections;
    int first_angle, radius, lead;  // `lead`: how far ahead of the attacker it starts
    int spin, twist;                // by the frame, and by the point
    int finer_from, shortens_from, life;
};
constexpr BandKind NARROW = {NARROW_SECTIONS, 0, 120, 600, -48, 64, 10, 16, 25};
constexpr BandKind WIDE = {WIDE_SECTIONS, 1000, 300, 800, -144, 82, 2, 7, 17};

struct Bands {
    const BandKind& kind;
    int attacker;
    Rgb bright, dim;
    std::deque<Xyz> path = {place()};

    Xyz place() const { return eff_top_point(attacker).with_y(-380); }

    void follow(int steps) {
        constexpr size_t LONGEST = 23;
        const Xyz from = path.front(), to = place();
        for (int step = 1; step <= steps; step++) path.push_front(from + (to - from).scaled(step, steps));
        path.resize(std::min(path.size(), LONGEST));
    }

    void draw(int angle, int last) const {
        const Pen pen({});
        const int facing = btl_actor(attacker).rotation.y;
        Corner left = {path[0] + eff_ahead(attacker, kind.lead), dim}, right = left;
        for (int n = 1; n <= last; n++) {
            const Section& section = kind.sections[n];
            const auto edge = [&](int aside) {
                const Xyz out = {0, -(kind.radius + section.radius), -kind.lead};
                return Corner{path[n] + eff_turned(out, {0, facing, angle + n * kind.twist + aside}),
                              eff_mix(bright, dim, n * PSX_ONE / last)};
            };
            const Corner next_left = edge(-section.half_angle), next_right = edge(section.half_angle);
            pen.quad(next_right, next_left, right, left);
            left = next_left;
            right = next_right;
        }
    }

    bool run(int frame) {
        follow(frame < kind.finer_from ? 2 : 4);
        const int points = int(path.size()) - 2 * std::max(frame - kind.shortens_from, 0);
        for (int band = 0; band < 3; band++)
            draw(kind.first_angle + 1360 * band + kind.spin * frame, std::min(points, int(kind.sections.size())) - 1);
        return frame + 1 < kind.life;
    }
};

Puff glint(Xyz at, int facing) {
    const Xyz way = eff_turned({rand_about(2048), rand_about(2048), -rand_from(2048, 2048)}, {0, facing, 0});
    const int scale = rand_from(3072, 3072) * 3549 / PSX_ONE;
    return {.look = files.sprite(GLINT),
            .at = at + eff_with_length(way, rand_below(260)),
            .velocity = eff_with_length(way, rand_from(290, 120)),
            .drag = 256,
            .life = 12,
            .playing = {.hold = 4},
            .scale = scale,
            .push = -(scale >> 3)};
}

Puff smoke(Xyz at, int facing) {
    const Xyz behind = eff_turned({rand_about(2048), 0, rand_below(2048)}, {0, facing, 0});
    const int scale = rand_from(2560, 3072) * 9011 / PSX_ONE;
    return {.look = files.sprite(SMOKE),
            .at = (at + eff_with_length(behind, rand_from(768, 1536))).with_y(-80),
            .velocity = -eff_on_ring(facing, rand_from(100, 160)),
            .drag = 256,
            .life = 8,
            .scale = scale,
            .scale_y = 2 * scale,
            .angles = {1024, facing, 0},
            .facing = Facing::Free};
}

void burst(Xyz at, int attacker, bool fierce) {
    eff_sound_play(419, at);
    eff_show(fierce ? 15 : 7, [=](Frame frame) {
        const int facing = eff_facing(attacker);
        for (int n = 0; n < (fierce ? 11 : 8) && frame.during(0, 2); n++) eff_task_add(glint(at, facing));
        for (int n = 0; n < 4 && fierce && frame.during(1, 4); n++) eff_task_add(smoke(at, facing));
    });
}

void dash(const Cast& cast, bool fierce) {
    const Xyz target = eff_hit_point(cast.first_target());
    eff_timeline(28, [=, attacker = cast.attacker](Frame frame) {
        if (frame.at(12)) {
            eff_task_add(fierce ? Bands{NARROW, attacker, {136, 32, 32}, {8, 0, 0}}
                                : Bands{NARROW, attacker, {32, 32, 136}, {0, 0, 8}});
            eff_sound_play(390);
        }
        if (frame.at(21) && fierce) eff_task_add(Bands{WIDE, attacker, {160, 40, 40}, {8, 0, 0}});
        if (frame.at(27)) burst(target.with_y(eff_hit_point(attacker).y), attacker, fierce);
    });
}

}  // namespace

void eff_limit35_start(const Cast& cast) { dash(cast, false); }
void eff_limit37_start(const Cast& cast) { dash(cast, true); }
