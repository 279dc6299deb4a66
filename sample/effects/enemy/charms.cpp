// Notes, powder, sand and the sign of doom.
#include "sample/effects/enemy/stock.h"

namespace sample {
namespace {

// The loops over seven bands and the remainder by 7 in `add_sparkles` count on the length of this
// list.
constexpr ColourRamp RAINBOW[] = {BLOOD, AMBER, GOLD, LEAF, CYAN, AZURE, VIOLET};

// `ripples` is the number of waves round the rainbow and has to be whole so that its ends meet.
// With 0 the bands are plain circles; with 8 they swing 40 in and out.
void add_tune(EffectFolder& folder, const std::string& page, const ColourRamp& flash, int ripples, float gain) {
    Form rainbow;
    for (int band = 0; band < 7; band++) {
        const ColourRamp& colours = RAINBOW[band];
        // Odd and even bands get the two different forms of the note.
        folder.sprites("ONPA" + std::to_string(band + 1), {page},
                       outlined({.texels = 40, .colours = colours},
                                [=](float x, float y) { return note_outline(x, y, band % 2); }));
        rainbow =
            rainbow + surface(48, 2, colours, [&](float u, float v) {
                // A band starts 62 further in than the one before but is 1.7 times as wide, so
                // neighbours overlap: the first covers 1080 to about 975 and the second starts at
                // 1018.
                const float radius =
                    1080 - 62 * (float(band) + 1.7f * v) + 40 * std::sin(FULL_TURN * u * float(ripples));
                // Two steps across give `v` the values 0, 0.5 and 1, so the comparison is exact.
                // Only the middle line shines and both edges fade to nothing. Each band also lies
                // 20 higher than the last.
                return SurfacePoint{{radius * std::cos(FULL_TURN * u), -20 * band, radius * std::sin(FULL_TURN * u)},
                                    v == 0.5f ? gain : 0};
            });
    }
    folder.model("NIZI", MODEL_SCALE, rainbow);
    folder.model("HIKARI", MODEL_SCALE, lying(flare(560, flash)));
}

// Each in another colour of the rainbow.
void add_sparkles(EffectFolder& folder, const std::string& stem, const std::string& page, int count,
                  Art (*look)(const ArtStyle&)) {
    // Steps of two through seven colours meet each of them once before repeating: 2, 4, 6, 1, 3,
    // 5, 0. A set of more than three gets smaller cells, as its tables share one page.
    for (int n = 0; n < count; n++) {
        folder.sprites(
            stem + std::to_string(n + 1), {page},
            look({.texels = count > 3 ? 32 : 40, .frames = 8, .colours = RAINBOW[(2 * n + 2) % 7], .seed = n}));
    }
}

float skull_outline(float x, float y) {
    const float aside = std::abs(x);
    const float bone = std::max(disc_outline(x, y, 0, -0.2f, 0.62f), bar_outline(x, y, -0.36f, 0, 0.36f, 0.74f));
    const float teeth = bar_outline(std::abs(aside - 0.12f), y, -1, 0.5f, 0.025f, 1);
    const float nose = std::min(0.5f * (y - 0.1f) - aside, 0.34f - y);
    // The minus signs cut eyes, nose and teeth out of the bone. The absolute value of x mirrors
    // one eye and one slit between the teeth to the other side.
    return std::min({bone, -disc_outline(aside, y, 0.27f, -0.1f, 0.19f), -nose, -teeth});
}

}  // namespace

void blue_notes(EffectFolder& folder) {
    add_tune(folder, "JAM00", CYAN, 0, 0.85f);
    add_sparkles(folder, "HIKARI", "JAM00", 3, star);
    add_sparkles(folder, "BAKU", "JAM01", 3, ring);
}

void green_notes(EffectFolder& folder) {
    add_tune(folder, "JAMMA00", LEAF, 8, 0.55f);
    add_sparkles(folder, "HIKARI", "JAMMA01", 3, star);
    add_sparkles(folder, "BAKU", "JAMMA03", 7, spark);
}

void powder(EffectFolder& folder) {
    // The flash is opaque and only darkens, so it is made of specks.
    const Form speck = plate({{-22, 0, 0}, {0, -13, 0}, {22, 0, 0}, {0, 13, 0}}, 8, painted(0xFF70D8));
    folder.model("HIKARI", MODEL_SCALE, lying(rosette_of(22, [&](int n) {
                     // Each speck is first moved out by its own distance, from 260 up to 560, and
                     // then set at its own angle, so the ring looks scattered.
                     return moved(speck, {260 + 300 * chance(n), 0, 0});
                 })));
    const Art grains = {{.texels = 32, .frames = 16, .colours = ROSE, .steady = true}, [](const Texel& t) {
                            // The frame is part of what the chance is drawn from, so the grains
                            // change from frame to frame. About a fifth of the cells are bright
                            // and the others stay faint.
                            const float grain = chance(cell_of(16 * t.x), cell_of(16 * t.y), t.frame);
                            return falloff(t.radius, 0.75f) * (grain > 0.8f ? 1.3f : 0.4f);
                        }};
    folder.sprites("DOKU1", {"DOKU00"}, grains);
    SpriteFrames twice = sheet_strip(STAR_STRIP, GOLD_ROW);
    // The rose strip is appended to the gold one, so a single table plays both in that order.
    std::ranges::copy(sheet_strip(RAYED_STRIP, ROSE_ROW), std::back_inserter(twice));
    folder.sprites("JO_A", twice);
    folder.sprites("PINK", {"DOKU02"}, star({.texels = 24, .frames = 8, .colours = MAGENTA, .count = 5}));
}

void sand_band(EffectFolder& folder) {
    const auto strand = [](int) {
        return surface(36, 2, GOLD, [](float along, float across) {
            // The strand makes two turns while it climbs 2133, and widens from a radius of 25 to
            // 215. Two of them, set opposite each other by `wheel_of`, make the band.
            const float angle = 2 * FULL_TURN * along, radius = 25 + 190 * along;
            return SurfacePoint{
                {radius * std::cos(angle), -2133 * along + 260 * (across - 0.5f), radius * std::sin(angle)},
                across == 0.5f ? (0.4f + 0.3f * chance(int(36 * along))) * ramp(1, 0.85f, along) : 0};
        });
    };
    folder.model("SUNA2", MODEL_SCALE, wheel_of(2, strand));
    folder.model("HIKARI", MODEL_SCALE, lying(flare(460, ROSE, 0.9f)));
    folder.sprites("MARU", {"PINK00"}, ring({.texels = 40, .colours = ROSE}));
    folder.sprites("HEART", {"PINK00"}, outlined({.texels = 56, .colours = BLOOD, .gain = 1.2f}, heart_outline));
    folder.sprites("TAMA", {"TAMA"}, bubble({.texels = 48, .colours = GOLD}));
}

void slashes(EffectFolder& folder) {
    // Three claws side by side.
    SpriteFrames cuts;
    for (Rect cell : folder.page("HIT_1").paint_frames(
             slash({.texels = 80, .height = 64, .frames = 12, .colours = BLOOD, .gain = 1.4f}))) {
        // Each frame holds its cell three times. The middle copy keeps its offset, and the others
        // move by 12 and 9 to either side: the first to -12, -9 and the last to 12, 9.
        auto& claws = cuts.emplace_back(3, piece(cell));
        for (int n = 0; n < 3; n++)
            claws[n].offset = {claws[n].offset.x + 12 * (n - 1), claws[n].offset.y + 9 * (n - 1)};
    }
    folder.sprites("HIT", cuts);
    folder.sprites("JODETH1", {"JODETH1"}, outlined({.texels = 200, .colours = VIOLET, .gain = 1.2f}, skull_outline));
}

}  // namespace sample
