/*
 * Works out the brightness of painted looks, texel by texel, from formulas. A maker such as flame
 * pairs a style with a level function; look_levels then walks the cell of one frame, fills a Texel
 * for each place and asks that function for a level. The level functions keep no state: place,
 * time and seed reach them in the Texel, and their irregular parts come from chance and noise fed
 * with the seed. Levels are not clamped on the way out, so they may lie above 1 or below 0.
 */
#include "sample/effects/pictures.h"

#include "sample/numbers.h"
#include "sample/shading.h"

namespace sample {
namespace {

int count_or(int usual, const Texel& t) { return t.count ? t.count : usual; }

// Where a texel lies beside the nearest of some rays from the middle.
struct BesideRay {
    int ray;
    float along, across;
};

// Angles are measured in sectors, one to a ray, so rounding finds the nearest ray and the rest is
// the angle beside it. The double remainder brings negative numbers into range: with 4 rays an
// angle of -pi/2 gives -1, which becomes ray 3. It also gives -pi and pi the same ray, so no seam
// shows on the left.
BesideRay beside_ray(const Texel& t, int rays, float offset = 0) {
    const float sector = 2 * PI / float(rays), place = t.angle() / sector - offset;
    const int nearest = int(std::lround(place));
    const float aside = (place - float(nearest)) * sector;
    return {(nearest % rays + rays) % rays, t.radius * std::cos(aside), t.radius * std::sin(aside)};
}

// The seed moves the view 7 units along the noise, so each seed shows other lumps. A drift that
// grows with the phase makes the pattern climb, since y runs down.
float billows(const Texel& t, float size, float drift = 0) {
    return rough_noise(t.x / size + float(t.seed * 7 + 20), t.y / size + drift + 20);
}

// A line of straight pieces, between -1 and 1.
float zigzag(float along, int seed) {
    // Neighbouring pieces share the chance of the corner between them, which keeps the line
    // unbroken.
    const int piece = cell_of(along);
    return 2 * std::lerp(chance(piece, seed, 3), chance(piece + 1, seed, 3), within_cell(along)) - 1;
}

// A bright core with a fainter halo 3.5 times as wide.
float lit_line(float distance, float width) {
    return falloff(distance, width) + 0.4f * falloff(distance, 3.5f * width);
}

float glow_level(const Texel& t) {
    const float radius = t.radius / (0.55f + 0.45f * t.vigour);
    return t.vigour * (0.45f * falloff(radius, 0.25f) + 0.7f * falloff(radius, 0.62f));
}

float star_level(const Texel& t) {
    const int points = count_or(4, t);
    // The main rays have offset 0. Offset 0.5 sets a second, shorter and dimmer set halfway
    // between them. The share of a texel's width in the falloff keeps the thin tips from slipping
    // between texels.
    const auto ray = [&](float offset, float reach) {
        const BesideRay at = beside_ray(t, points, offset);
        const float left = std::max(0.0f, 1 - at.along / reach);
        return std::sqrt(left) * falloff(at.across, 0.55f * t.grain + 0.09f * left * left);
    };
    const float size = 0.2f + 0.8f * t.vigour;
    const float rays = std::max(ray(0, size), 0.6f * ray(0.5f, 0.5f * size));
    return (0.4f + 0.6f * t.vigour) * (0.85f * rays + 0.55f * falloff(t.radius, 0.36f * size));
}

float spark_level(const Texel& t) {
    const BesideRay at = beside_ray(t, count_or(11, t), chance(t.seed));
    // The head starts at 0.3 of its ray's full reach and slows down through the square root. The
    // tail follows at 0.9 * age of the head, so the splinter is drawn out from the middle at first
    // and shrinks to its tip at the end. The frame is left out of the chances, so each ray keeps
    // its length throughout.
    const float head = (0.55f + 0.42f * chance(at.ray, t.seed)) * (0.3f + 0.7f * std::sqrt(t.age));
    const float tail = head * t.age * 0.9f;
    const float splinter = ramp(tail - 0.1f, head - 0.05f, at.along) * ramp(head + 0.06f, head - 0.04f, at.along);
    const float core = falloff(t.radius, 0.38f) * ramp(0.8f, 0.1f, t.age);
    return (0.35f + 0.65f * t.vigour) * (1.1f * splinter * falloff(at.across, 0.025f + 0.6f * t.grain)) + 1.1f * core;
}

float ring_level(const Texel& t) {
    // The radius grows from 0.2 to 0.85 with the age, while the age's part of the width shrinks
    // from 0.11 to 0.01. Inside the ring a wider haze of 0.3 is left behind.
    const float beyond = t.radius - (0.2f + 0.65f * std::sqrt(t.age)), width = 0.5f * t.grain + 0.1f * (1.1f - t.age);
    return t.vigour * (0.8f * falloff(beyond, width) + 0.3f * falloff(beyond, beyond < 0 ? 0.3f : width));
}

float flame_level(const Texel& t) {
    // In the second half of its life the foot of the flame lifts off. The full-grown tip does not
    // move with it: foot and length add up to lift + 0.04 + 0.98 - lift = 1.02 of the cell.
    const float up = (1 - t.y) / 2, lift = 0.45f * ramp(0.5f, 1, t.age);
    const float along = (up - lift - 0.04f) / ((0.3f + 0.7f * ramp(0, 0.35f, t.age)) * (0.98f - lift));
    // This must come before the square root and the division by the width below, which need a
    // place strictly between foot and tip.
    if (along <= 0 || along >= 1) return 0;
    // The sway is multiplied by the height along the flame, so the foot stays put and the tip
    // swings most.
    const float lick = billows(t, 0.33f, 9 * t.phase), sway = (billows(t, 0.8f, 5 * t.phase + 9) - 0.5f) * along;
    const float width = 2.1f * std::sqrt(along) * (1 - along * 0.92f) * (0.7f + 0.5f * t.vigour);
    const float body = 1 - std::abs(t.x + 0.9f * sway) / width;
    return (1.15f * body + (lick - 0.58f) * (0.6f + 2 * along) - 0.25f * along) * (0.45f + 0.55f * t.vigour) *
           ramp(-0.3f, 0.2f, body) * ramp(1, 0.8f, along);
}

float smoke_level(const Texel& t) {
    // The lumps push the edge in and out: at 0 they add 0.35 to the radius, at 1 they take 0.35
    // away. The last factor still ends the puff at radius 1, however far a lump reaches.
    const float size = 0.5f + 0.5f * std::sqrt(t.age), lumps = billows(t, 0.42f * size, 1.2f * t.phase);
    return t.vigour * ramp(1, 0.25f, t.radius / size + 0.7f * (0.5f - lumps)) * (0.3f + 0.85f * lumps - 0.1f * t.y) *
           ramp(1, 0.8f, t.radius);
}

float blast_level(const Texel& t) {
    const float size = 0.3f + 0.62f * ramp(-0.4f, 0.7f, t.age), lumps = billows(t, 0.36f * size, t.phase);
    const float radius = t.radius / size + 0.55f * (0.5f - lumps);
    // The burnt part grows from the middle once the age passes 0.35. Near age 1, with middling
    // lumps of 0.5, the heat at the middle is about 0.3 * 1.15 = 0.345, and 0.55 is taken off, so
    // it turns clear while the rim still glows.
    const float burnt = ramp(0.35f, 1, t.age) * ramp(0.9f, 0.1f, radius);
    const float heat = (1.25f - 0.95f * t.age) * (0.45f + 0.7f * lumps + 0.35f * (1 - radius));
    return ramp(1.05f, 0.75f, radius) * (heat - 0.55f * burnt) * ramp(1, 0.85f, t.radius);
}

float bubble_level(const Texel& t) {
    const float radius = t.radius / (0.45f + 0.42f * ramp(0, 0.6f, t.age)), whole = ramp(0.95f, 0.75f, t.age);
    // While the bubble is whole its skin is even. As it bursts the skin tears into 7 arcs; a whole
    // number of them is needed for the pattern to meet itself at the angles -pi and pi.
    const float skin =
        falloff(radius - 1, 0.05f + t.grain) * std::lerp(ramp(0, 1, std::cos(7 * t.angle())), 1.0f, whole);
    const float gleam = falloff(std::hypot(t.x + 0.3f, t.y + 0.33f), 0.16f);
    return 0.75f * skin + (radius < 1 ? whole * (0.12f + 0.3f * radius * radius + gleam) : 0);
}

float bolt_level(const Texel& t) {
    // Mixing in the frame gives another course in each one. Seeds next to each other share no
    // picture within 31 frames: seed 1 in frame 0 and seed 0 in frame 31 both give 31.
    const int seed = t.seed * 31 + t.frame;
    const float down = (t.y + 1) / 2, width = 0.5f * t.grain + 0.035f;
    // The last factor draws the bolt back to the middle towards its foot, so it strikes the same
    // place in every frame.
    const auto course = [&](float at) {
        return (0.4f * zigzag(6 * at, seed) + 0.16f * zigzag(19 * at, seed + 50)) * ramp(1.02f, 0.8f, at);
    };
    float level = lit_line(t.x - course(down), 1.3f * width);
    for (int branch = 0; branch < count_or(3, t); branch++) {
        // A branch leaves the bolt somewhere between 0.1 and 0.7 of the way down and lasts for
        // 0.28 of the height. It sets out from the bolt's own course at that height, where run is
        // 0, and so is always joined to it.
        const float start = 0.1f + 0.6f * chance(branch, seed), run = (down - start) / 0.28f;
        if (run < 0 || run > 1) continue;
        const float aside = (branch % 2 ? 0.55f : -0.55f) * run + 0.15f * run * zigzag(5 * run, seed + branch);
        level = std::max(level, 0.8f * (1 - run) * lit_line(t.x - course(start) - aside, width));
    }
    return level * (0.45f + 0.55f * t.vigour);
}

float arcs_level(const Texel& t) {
    const int seed = t.seed * 31 + t.frame;
    const BesideRay at = beside_ray(t, count_or(5, t), chance(seed));
    const float reach = (0.6f + 0.4f * chance(at.ray, seed)) * (0.6f + 0.4f * t.vigour);
    // The deviation grows with the distance, so all arcs leave from the very middle.
    const float aside = 0.33f * at.along * zigzag(7 * at.along, seed * 9 + at.ray);
    const float arc = lit_line(at.across - aside, 0.5f * t.grain + 0.012f) * ramp(reach, 0.6f * reach, at.along);
    return (0.4f + 0.6f * t.vigour) * (0.85f * arc + 0.4f * falloff(t.radius, 0.3f));
}

float slash_level(const Texel& t) {
    const float along = (t.y - t.x) / 2.3f + 0.5f;  // 0 where the cut starts
    if (along <= 0 || along >= 1) return 0;
    const float belly = 4 * along * (1 - along), across = (t.x + t.y) * 0.71f + 0.12f - 0.28f * belly;
    // The first factor draws the cut from its start, complete at an age of about 1 / 3.2 = 0.31.
    // The second wipes it away from the same end, beginning at an age of 0.4.
    const float cut = ramp(3.2f * t.age + 0.25f, 3.2f * t.age, along) * ramp(2 * t.age - 1.3f, 2 * t.age - 0.8f, along);
    const float width = (0.4f * t.grain + 0.07f * belly) * (0.5f + 0.5f * t.vigour);
    return cut * std::sqrt(belly) * (falloff(across, width) + 0.45f * falloff(across, (across < 0 ? 4 : 1.5f) * width));
}

float streak_level(const Texel& t) {
    const float strength = t.y < 0.55f ? ramp(-1.1f, 0.55f, t.y) : ramp(1, 0.55f, t.y);
    return t.vigour * strength * (0.6f * falloff(t.x, 0.2f * strength + 0.05f) + 0.5f * falloff(t.x, 0.55f));
}

float flake_level(const Texel& t) {
    // Each frame turns the flake by a quarter of a sector: with six rays that is 15 degrees, and
    // the fifth frame looks like the first.
    const BesideRay at = beside_ray(t, count_or(6, t), 0.25f * float(t.frame));
    const float width = 0.55f * t.grain + 0.015f, aside = std::abs(at.across);
    float level = falloff(aside, 1.2f * width) * ramp(0.92f, 0.8f, at.along);
    // Twigs leave each ray at these distances and slope outwards. Taking the absolute distance
    // aside mirrors them on both sides.
    for (float fork : {0.32f, 0.58f})
        level = std::max(level,
                         0.85f * falloff((at.along - fork - 0.7f * aside) * 0.8f, width) * ramp(0.26f, 0.16f, aside));
    return t.vigour * (0.8f * level + 0.35f * falloff(t.radius, 0.55f));
}

float chip_level(const Texel& t) {
    const int seed = t.seed * 31 + t.frame;
    const BesideRay at = beside_ray(t, count_or(5, t), chance(seed));
    // Every sector is a facet with its own reach, slanting edge and shade. The edge is hard, so
    // the splinter looks solid.
    const float edge = 0.4f + 0.3f * chance(at.ray, seed) + 0.5f * (chance(at.ray, seed, 1) - 0.5f) * at.across;
    if (at.along > edge) return 0;
    return 0.3f + 0.45f * chance(at.ray, seed, 2) - 0.22f * (t.x + t.y) + 0.1f * billows(t, 0.2f);
}

float streaks_level(const Texel& t) {
    const float across = (t.x + 1) / 2, flow = t.y + 4 * t.phase + float(t.seed);
    // The cell count handed to noise equals the span of its first coordinate, which makes the left
    // and right edges meet. The two must be changed together.
    return ramp(0.2f, 1, 0.6f * noise(8 * across, 0.7f * flow, 8) + 0.5f * noise(16 * across, flow + 3, 16));
}

float clouds_level(const Texel& t) {
    const float across = (t.x + 1) / 2, down = (t.y + 1) / 2 + t.phase;
    float level = 0.04f;
    // Finer layers weigh less: 0.55, 0.275 and 0.1375, which with the 0.04 below them add up to
    // about 1.
    for (int cells : {4, 8, 16})
        level += noise(float(cells) * across + float(t.seed), float(cells) * down, cells) * 2.2f / float(cells);
    return level;
}

ArtStyle as_texture(ArtStyle style) {
    // Without this the faded rim would show as a dark grid wherever the texture repeats.
    style.to_the_edge = true;
    return style;
}

}  // namespace

float Texel::angle() const { return std::atan2(y, x); }

float falloff(float distance, float width) {
    const float left = std::max(0.0f, 1 - distance * distance / (4 * width * width));
    return left * left * left * left;
}

Art glow(const ArtStyle& style) { return {style, glow_level}; }
Art star(const ArtStyle& style) { return {style, star_level}; }
Art spark(const ArtStyle& style) { return {style, spark_level}; }
Art ring(const ArtStyle& style) { return {style, ring_level}; }
Art flame(const ArtStyle& style) { return {style, flame_level}; }
Art smoke(const ArtStyle& style) { return {style, smoke_level}; }
Art blast(const ArtStyle& style) { return {style, blast_level}; }
Art bubble(const ArtStyle& style) { return {style, bubble_level}; }
Art bolt(const ArtStyle& style) { return {style, bolt_level}; }
Art arcs(const ArtStyle& style) { return {style, arcs_level}; }
Art slash(const ArtStyle& style) { return {style, slash_level}; }
Art streak(const ArtStyle& style) { return {style, streak_level}; }
Art flake(const ArtStyle& style) { return {style, flake_level}; }
Art chip(const ArtStyle& style) { return {style, chip_level}; }
Art streaks(const ArtStyle& style) { return {as_texture(style), streaks_level}; }
Art clouds(const ArtStyle& style) { return {as_texture(style), clouds_level}; }

// Both looks are captured by value, so the arguments need not outlive the result. The second look
// is asked with the seed, count and timing of the first, and its own style has no effect.
Art both(const Art& first, const Art& second, float share) {
    return {first.style, [=](const Texel& t) { return first.level(t) + share * second.level(t); }};
}

std::vector<float> look_levels(const Art& look, int frame) {
    const ArtStyle& style = look.style;
    const int width = style.texels, height = style.rows();
    const bool ages = style.frames > 1 && !style.steady;
    // The phase is taken at the middle of a frame: 4 frames give 0.125, 0.375, 0.625 and 0.875. A
    // steady look keeps its age at a half while its phase still runs, so it can flow without
    // swelling. The style needs at least one frame.
    const float phase = (float(frame) + 0.5f) / float(style.frames), age = ages ? phase : 0.5f;
    const float vigour = ages ? ramp(-0.15f, 0.25f, age) * ramp(1.2f, 0.4f, age) : 1;
    const float sine = std::sin(2 * PI * style.turn), cosine = std::cos(2 * PI * style.turn);

    std::vector<float> levels;
    levels.reserve(size_t(width * height));
    for (int row = 0; row < height; row++) {
        for (int column = 0; column < width; column++) {
            const float x = float(2 * column + 1) / float(width) - 1, y = float(2 * row + 1) / float(height) - 1;
            const int from_edge = std::min({column, row, width - 1 - column, height - 1 - row});
            // The outermost texels become 0, the next ones a third and two thirds of their level.
            // This follows the cell and not the turned picture, so no look is cut off hard at its
            // border.
            const float rim = style.to_the_edge ? 1 : std::min(float(from_edge) / 3, 1.0f);
            // The values are given by position and must keep the order of Texel's fields.
            const Texel texel = {x * cosine + y * sine,
                                 y * cosine - x * sine,
                                 std::sqrt(x * x + y * y),
                                 phase,
                                 age,
                                 vigour,
                                 2 / float(width),
                                 frame,
                                 style.seed,
                                 style.count};
            levels.push_back(rim * style.gain * look.level(texel));
        }
    }
    return levels;
}

}  // namespace sample
