// Sparkles burst from the middle of the view, a glow swells before the eye, and all turns white. The white then parts
// along its middle line on two turning drums of light, until the scene comes back. It is all in camera space.
#include "arena/screen.h"
#include "effects/kit/held.h"
#include "effects/kit/kit.h"
#include "effects/kit/pen.h"

enum { GLOW, DRUM };
EffectFiles whiteout_files("MAGIC/DAYBREAK", {glow_model("GLOW.RSD", 50), glow_model("DRUM.RSD", 75)}, {{310, 311}});

namespace {

constexpr Xyz FIRST_SPARKLES[] = {{40, -32, -16},  {-40, -24, -16}, {-38, 26, -14},  {12, 32, -14},  {-8, -20, -12},
                                  {48, 8, -16},    {-8, 20, -12},   {-28, 10, -10},  {36, 24, -12},  {12, -8, -8},
                                  {14, -24, -14},  {-26, -32, -16}, {-44, 24, -16},  {40, -18, -14}, {20, -24, -10},
                                  {-32, -28, -18}, {16, 32, -12},   {-16, -12, -12}, {-24, 38, -10}, {-44, -4, -16},
                                  {32, 20, -10},   {4, 12, -18},    {-28, -24, -14}, {32, -16, -12}};

constexpr int WHITENS = 2;  // the frames below count from this one
constexpr int PARTS = 32, STAGE_RETURNS = 75, HIT = 78, LAST_FRAME = 84;
constexpr int MIDDLE_LINE = 90, STRIP = 3;

struct Sparkle {
    Xyz velocity;
    int scale = rand_from(2048, 4096);
    bool backwards = rand_below(2) == 0;

    bool run(int age) const {
        eff_draw_sprite(
            {strip(shared_sheet(1), {.y = -32, .v = 32, .palette = 0x7847}), (backwards ? 15 - age : age) / 4},
            {.at = Xyz(0, -30, 4096) + velocity * age, .scale = scale, .in = in_camera()});
        return age < 14;
    }
};

// The strips next to the middle line are left out, and the others grow whiter outwards, ever more gently.
void draw_parting(const Pen& pen, int frame) {
    const int step = std::max(36 - 2 * frame, 1);
    for (int side : {-1, 1}) {
        const auto corner = [&](int x, int strip) {
            return Corner{{x, MIDDLE_LINE + side * STRIP * strip, 0}, step * (strip - frame)};
        };
        for (int strip = frame; strip < MIDDLE_LINE / STRIP; strip++)
            pen.quad(corner(0, strip), corner(BTL_VIEW_WIDTH, strip), corner(0, strip + 1),
                     corner(BTL_VIEW_WIDTH, strip + 1));
    }
}

Prop drum(int turn) {
    return {.look = whiteout_files.model(DRUM),
            .at = {0, -40, 750},
            .life = 41,
            .brightness = {{28, FULL_TINT}, {40, 8}},
            .angles = {0, -500, 0},
            .spin = {0, -turn, 0},
            .in = in_camera()};
}

void whiten(RowMask targets) {
    eff_task_add(Prop{.look = whiteout_files.model(GLOW),
                      .at = {0, -30, 512},
                      .life = PARTS,
                      .scale = {{0, 0}, {20, 360}},
                      .in = in_camera()});
    eff_stage_tint({.level = {{PARTS - 1, 0}, {PARTS, 4096}, {STAGE_RETURNS - 1, 4096}, {LAST_FRAME, 0}}});
    eff_timeline(LAST_FRAME + 1, [=, held = Held()](Frame frame) {
        const Pen pen = Pen::on_screen();
        if (frame < PARTS)
            pen.rectangle(0, 0, BTL_VIEW_WIDTH, 2 * MIDDLE_LINE, 8 * frame);
        else
            draw_parting(pen, frame - PARTS);
        if (frame.at(PARTS)) {
            for (int turn : {10, 4}) eff_task_add(drum(turn));
            held.hide_stage(STAGE_HIDE_SCENERY);
        }
        if (frame.at(STAGE_RETURNS)) held.give_back();
        if (frame.at(HIT)) eff_hit_all(targets);
    });
}

}  // namespace

void eff_magic52_start(const Cast& cast) {
    eff_timeline(WHITENS + 1, [=, sparkles = Swarm<Sparkle>()](Frame frame) {
        for (Xyz way : FIRST_SPARKLES) {
            const Xyz towards = {2 * way.x, 2 * way.y, 4 * way.z};
            sparkles.add({frame.at(0) ? towards : Xyz(rand_about(128), rand_about(128), rand_from(40, 60))});
        }
        if (frame.at(WHITENS)) whiten(cast.targets);
    });
    eff_sound_play_list(0);
}
