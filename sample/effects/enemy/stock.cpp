#include "sample/effects/enemy/stock.h"

namespace sample {

Form lying(Form upright) { return turned(std::move(upright), {-90, 0, 0}); }

Form skirt(float narrow, float wide, float wide_y, const ColourRamp& colours, float gain) {
    constexpr int SIDES = 20;
    constexpr float LEVELS[] = {0.15f, 1, 0.55f, 0.25f, 0};
    return surface(SIDES, 4, colours, [&](float u, float v) {
        const float streak = chance(int(std::lround(u * SIDES)) % SIDES, int(wide));
        const float radius = std::lerp(narrow, wide, std::sqrt(v));
        return SurfacePoint{
            {radius * std::cos(FULL_TURN * u), wide_y * v * (0.8f + 0.2f * streak), radius * std::sin(FULL_TURN * u)},
            gain * LEVELS[std::lround(4 * v)] * (0.45f + 0.55f * streak)};
    });
}

Form jagged(const std::function<Triple(float)>& course, float swerve, float width, const ColourRamp& colours,
            int seed) {
    constexpr int PIECES = 14;
    const auto ribbon = [&](Triple across) {
        return surface(PIECES, 2, colours, [&](float along, float v) {
            const int joint = int(std::lround(along * PIECES));
            const Triple aside = joint % PIECES ? Dice{seed * PIECES + joint}.direction() * swerve : Triple{};
            return SurfacePoint{course(along) + aside + across * (width * (2 * v - 1)), v == 0.5f ? 0.85f : 0};
        });
    };
    return ribbon({1, 0, 0}) + ribbon({0, 0.7f, 0.7f});
}

Form electric_ring(float radius, const ColourRamp& colours, int seed) {
    const auto round = [=](float along) {
        return Triple{std::cos(FULL_TURN * along), 0, std::sin(FULL_TURN * along)} * radius;
    };
    return jagged(round, 0.14f * radius, 0.07f * radius, colours, seed);
}

void add_models(EffectFolder& folder, const std::string& stem, int count, const std::function<Form(int)>& shape) {
    for (int n = 1; n <= count; n++) folder.model(stem + std::to_string(n), MODEL_SCALE, shape(n));
}

void add_rocks(EffectFolder& folder, const std::string& stem, int count, const FormStyle& style) {
    add_models(folder, stem, count, [&](int n) {
        FormStyle own = style;
        own.radius *= 0.7f + 0.3f * chance(n);
        own.seed = n;
        return rock(own);
    });
}

void add_shot_ball(EffectFolder& folder, float radius, const ColourRamp& colours, int tail_scale) {
    folder.model("TAMA1", MODEL_SCALE, glow_ball({.radius = radius, .colours = colours, .gain = 0.6f}));
    folder.model("TAMA2", MODEL_SCALE, ball({.radius = 1.1f * radius, .colours = colours, .gain = 0.8f}));
    folder.model("MOTO", tail_scale, skirt(radius, 0.3f * radius, 4.5f * radius, colours, 0.5f));
}

void add_dome(EffectFolder& folder, const ColourRamp& colours, int shell_scale) {
    folder.model("WA", MODEL_SCALE, flat_ring({.radius = 600, .inner = 440, .colours = colours}));
    folder.model("SINDOM1", shell_scale, dome({.radius = 480, .colours = colours, .gain = 0.7f}));
    folder.model("HIKARI", MODEL_SCALE,
                 moved(flat_ring({.radius = 640, .inner = 60, .colours = colours, .gain = 0.45f}), {0, -10, 0}));
}

Art flicker(int texels, const ColourRamp& colours, float gain) {
    const ArtStyle style = {.texels = texels, .frames = 2, .colours = colours, .steady = true, .gain = gain};
    return {style, [halo = glow(style).level, points = star(style).level](Texel t) {
                t.count = t.frame % 2 ? 7 : 5;
                return 0.75f * halo(t) + 0.45f * points(t);
            }};
}

Art fragments(const ColourRamp& colours, int frames) {
    return chip({.texels = 16, .frames = frames, .colours = colours, .steady = true});
}

Art fireball(const ColourRamp& colours, float gain, int texels) {
    return blast({.texels = texels, .frames = 8, .colours = colours, .gain = gain});
}

Art mottled_stone(int texels) {
    const ArtStyle style = {.texels = texels, .colours = STONE, .gain = 1.35f, .to_the_edge = true};
    return {style, [](const Texel& t) {
                const float crack = falloff(noise(2.5f * t.x + 9, 2.5f * t.y + 9) - 0.5f, 0.03f);
                return 0.3f + 0.65f * rough_noise(4 * t.x + 20, 4 * t.y + 20) - 0.35f * crack;
            }};
}

void add_hanging_bolts(EffectFolder& folder, const std::string& table, const std::string& page, ArtStyle style,
                       int growing_frames) {
    const int frames = std::exchange(style.frames, 4);
    style.steady = true;
    const std::vector<Rect> cells = folder.page(page).paint_frames(bolt(style));
    SpriteFrames pieces;
    for (int frame = 0; frame < frames; frame++) {
        Rect cell = cells[frame % cells.size()];
        cell.height = cell.height * std::min(frame + 1, growing_frames) / growing_frames;
        pieces.push_back({piece(cell, Anchor::Top)});
    }
    folder.sprites(table, pieces);
}

void add_long_table(EffectFolder& folder, const std::string& table, const std::string& page, const Art& look,
                    int frames, int hold) {
    const std::vector<Rect> cells = folder.page(page).paint_frames(look);
    SpriteFrames pieces;
    for (int frame = 0; frame < frames; frame++)
        pieces.push_back({piece(cells[frame / hold % cells.size()], look.style.anchor)});
    folder.sprites(table, pieces);
}

}  // namespace sample
