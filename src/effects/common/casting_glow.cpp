#include "effects/common/casting_glow.h"

#include "effects/kit/kit.h"

namespace {

// Each model is a quarter of its glow.
enum { COLUMN, RIPPLE, INRUSH, SPARKLE };
EffectFiles files("MAGIC/LIMIT", {glow_model("COLUMN.RSD"), glow_model("RIPPLE.RSD"), glow_model("INRUSH.RSD"),
                                  sheet_sprites(1, "SPARKLE.SPT")});

struct Glow {
    int entry;
    Ramp width, height, fade;
    int scroll_u = 0, palette = 0;
};
constexpr Glow RIPPLES = {
    RIPPLE, growing(0, 1024), {{0, 4096}, {8, 8192, Curve::Slowing}, {16, 4096, Curve::Quickening}}, fading_out(8, 8)};
constexpr Glow GLOWS[] = {
    RIPPLES,
    {COLUMN, growing(0, 1536), {{0, 0}, {8, 24576}}, fading_out(8, 8)},
    {INRUSH,
     growing(14 * 1024, -1024),
     {{-2, 4096}, {6, 8192, Curve::Slowing}, {14, 4096, Curve::Quickening}, {15, 3297}},
     {{0, 4096}, {8, 0}, {16, 4096}},
     128,
     128},
    RIPPLES,
};
constexpr int SPARKLE_PALETTES[] = {128, 448, 576, 832, 896};

void add_glow(const Glow& glow, Xyz ground) {
    const auto draw = [&glow, ground](Frame frame) {
        const int width = glow.width(frame);
        eff_draw_model_mirrored({.model = files.model(glow.entry),
                                 .light = Fade{glow.fade(frame)},
                                 .scroll_u = glow.scroll_u,
                                 .palette = glow.palette},
                                {.at = ground, .scale = {width, glow.height(frame), width}}, MIRROR_X, MIRROR_Z);
    };
    eff_show(16, draw, eff_second_pool);
}

// It comes from just before the eye, and curves in to the actor.
void add_sparkle(Xyz heart, int palette) {
    const auto draw = [=, angle = rand_angle()](Frame frame) {
        const int left = PSX_ONE - 512 * frame, curve = 2 * psx_sin(left / 2);
        const int a = eff_sin(angle, 200), b = eff_cos(angle, 200);
        const int push = (512 - eff_point_to_camera(heart).z) * left / PSX_ONE;
        Placement place = eff_point_matrix(heart, 2560 - 1280 * left / PSX_ONE, push);
        place.nudge = Xyz(a, b, 0).scaled(left) + Xyz(b, -a, 0).scaled(curve);
        eff_draw_sprite({files.sprite(SPARKLE).with_palette(palette)}, place);
    };
    eff_show(8, draw, eff_second_pool);
}

}  // namespace

void eff_magic_limit_load() { eff_files_load(files, FilesKept::ForTheFight); }

void eff_magic_limit_start(int row, int look) {
    if (size_t(look) >= std::size(GLOWS)) return;
    eff_magic_limit_load();
    const bool sparkles = look == GLOW_RIPPLES_AND_SPARKLES;
    const auto cue = [=, heart = eff_hit_point(row)](Frame frame) {
        if (frame.during(0, 12, 4)) add_glow(GLOWS[look], heart.on_floor());
        if (sparkles) add_sparkle(heart, SPARKLE_PALETTES[(frame + 1) % std::size(SPARKLE_PALETTES)]);
    };
    eff_show(sparkles ? 23 : 13, cue, eff_second_pool);
}
