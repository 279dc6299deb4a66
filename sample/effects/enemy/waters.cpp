// The spray of drops, the jet and the flood.
#include "sample/effects/enemy/stock.h"

namespace sample {
namespace {

constexpr ColourRamp FLOOD = {{0x0C3038, 0x1C6068, 0x48A098, 0xD8F4E0}};

// The flood's cells meet turned and mirrored, so every tile of 64 texels has the same four edges, alike from both ends.
float flood_level(const Texel& t) {
    const float x = within_cell(2 * t.x), y = within_cell(2 * t.y);
    const float inner = ramp(0, 0.3f, std::min({x, y, 1 - x, 1 - y}));
    const float edge = noise(6 * std::abs(x - 0.5f) + 6 * std::abs(y - 0.5f) + 0.5f, 5.5f);
    const float swell = std::lerp(edge, noise(11 * t.x + 30, 11 * t.y + 30), inner);
    return 0.25f + 0.35f * swell + 0.4f * falloff(swell - 0.55f, 0.06f);
}

}  // namespace

// A drop is drawn at an eighth of its size.
void drop_spray(EffectFolder& folder) {
    const Art drop = {{.texels = 248, .colours = BLOOD, .gain = 0.8f}, [](const Texel& t) {
                          return ramp(0.95f, 0.75f, t.radius) * (0.7f + 0.4f * falloff(t.radius, 0.3f));
                      }};
    folder.sprites("CHI_1", {"CHI_1"}, drop);
}

void water_jet(EffectFolder& folder) {
    folder.model("COLUMN", MODEL_SCALE,
                 funnel({.radius = 200, .height = 720, .inner = 110, .colours = CYAN, .gain = 0.85f}));
    folder.sprites("HASSYA", {"DOKU03"}, ring({.texels = 56, .frames = 8, .colours = CYAN}));
    folder.sprites("DOKU1", {"DOKU00"}, glow({.texels = 24, .colours = AZURE, .gain = 0.7f}));
    folder.sprites("SNOW2", {"DOKU00"}, star({.texels = 32, .colours = FROST}));
    folder.sprites("TAMA", {"DOKU00"}, bubble({.texels = 40, .colours = CYAN}));
    folder.sprites("DOKU2", {"DOKU01"}, smoke({.texels = 32, .frames = 8, .colours = FROST, .gain = 0.55f}));
    folder.sprites("BAKU1", {"DOKU02"}, fireball(CYAN, 0.5f, 32));
    folder.sprites("JO_C05", sheet_strip(SPARK_STRIP, CYAN_SPARK_ROW));
}

void flood_wave(EffectFolder& folder) {
    folder.page("1").paint({0, 0}, Art{{.texels = 256, .colours = FLOOD, .to_the_edge = true}, flood_level});
    folder.sprites("BAKU1", {"BAKU1"}, bubble({.texels = 48, .frames = 8, .colours = MINT}));
    folder.sprites("JO_C03", sheet_strip(SPARK_STRIP, FROSTY_SPARK_ROW));
}

}  // namespace sample
