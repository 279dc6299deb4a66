// The enemies' skills that are made of sprites.
#include "sample/effects/figures.h"
#include "sample/effects/folder.h"
#include "sample/effects/signs.h"

namespace sample {
namespace {

using namespace sfx;

void add_puffs(EffectFolder& folder, const ColourRamp& colours, float gain, int texels = 48) {
    folder.sprites("PUFF", {"PUFF"}, smoke({.texels = texels, .frames = 12, .colours = colours, .gain = gain}));
}

// An eye with a slit for a pupil, which narrows and widens under wavering lashes.
float omen_level(const Texel& t) {
    // `lid` is above 0 inside the eye, which reaches 0.42 up and down at its middle and closes at
    // x = 0.85, the root of 0.72. `pulse` goes through one full sine from phase 0 to 1, so the
    // last frame leads back to the first.
    const float pulse = std::sin(6.2832f * t.phase), lid = 0.42f * (1 - t.x * t.x / 0.72f) - std::abs(t.y);
    // Twelve lashes stand on a ring of radius 0.72; `pulse` shifts them by up to 1 radian of 12,
    // under 5 degrees.
    const float lashes = falloff(t.radius - 0.72f, 0.16f) * ramp(0.3f, 1, std::cos(12 * t.angle() + pulse));
    // Outside the lids the glow has to die out between 0.8 and 0.95, or it would be cut off at the
    // cell's border.
    if (lid < 0) return std::max(falloff(lid, 0.05f) * ramp(0.95f, 0.8f, t.radius), 0.7f * lashes);
    const bool pupil = std::abs(t.x) < (0.11f + 0.04f * pulse) * (1 - t.y * t.y / 0.16f);
    return pupil ? 0 : std::max(falloff(lid, 0.05f), t.radius < 0.38f ? 0.95f : 0.3f);
}

float sun_level(const Texel& t) {
    // Twelve tongues reach between 0.5 and 0.94 from the middle. The sine of the radius turns them
    // to and fro on their way out, which makes them wavy.
    const float reach = 0.72f + 0.22f * std::cos(12 * t.angle() + 2.5f * std::sin(9 * t.radius));
    const float tongues = ramp(0.4f, 0.48f, t.radius) * ramp(reach, reach - 0.25f, t.radius);
    return 0.5f * tongues + 0.65f * falloff(t.radius - 0.36f, 0.04f) + 0.22f * ramp(0.4f, 0.3f, t.radius);
}

}  // namespace

void shrinking_cloud(EffectFolder& folder) {
    folder.sprites("PUFF", {"PUFF"}, star({.texels = 48, .frames = 8, .colours = MAGENTA, .gain = 0.85f, .count = 5}));
    folder.sound(177, fall(91, 0.35) + later(0.3, pop(84, 0.15)));
}

void frog_cloud(EffectFolder& folder) { add_puffs(folder, LEAF, 0.42f); }

// It is drawn at a quarter of its light, but by the software driver at all of it.
void foul_cloud(EffectFolder& folder) {
    add_puffs(folder, {{0x000000, 0x380468, 0x580890, 0x508008}}, 0.85f, 64);
    folder.sound(162, hiss(52, 2.8) + wilt(55, 2.4) + bubbles(43, 2.4));
}

void bubble_cloud(EffectFolder& folder) {
    folder.sprites("PUFF", {"PUFF"}, bubble({.texels = 128, .colours = CYAN, .gain = 1.1f}));
    folder.sound(157, bubbles(67, 2.8) + later(2.5, splash(60, 0.8)));
}

void circling_notes(EffectFolder& folder) {
    add_puffs(folder, MINT, 0.38f);
    folder.sprites("NOTE", {"NOTE"}, outlined({.texels = 144, .colours = GOLD}, [](float x, float y) {
                       return note_outline(x, y, false);
                   }));
    Notes tune;
    // n counts along with the keys: notes start 0.19 apart, from 0 to 0.95, and at a length of
    // 0.17 leave a short gap.
    for (int n = 0; int key : {67, 72, 71, 67, 64, 60}) tune = tune + later(0.19 * n++, blip(key, 0.17));
    folder.sound(155, tune);
}

void floor_tube(EffectFolder& folder) {
    folder.sprites("SPARK", {"SPARK"}, blast({.texels = 40, .frames = 12, .colours = FIRE, .gain = 0.75f}));
}

void homing_darts(EffectFolder& folder) {
    folder.sprites("BURST", {"BURST"}, blast({.texels = 40, .frames = 18, .colours = AMBER, .gain = 0.8f}));
    // The ball is drawn out along z to 620. At z = 150 its radius is still about 291, so the rod
    // of 330 shows as a dark band round it.
    folder.model("HEAD", 250,
                 solid_ball({}, {300, 300, 620}, painted(0xF0C020), 6) +
                     solid_rod({0, 0, -150}, {0, 0, 150}, 330, 330, painted(0x302020)));
}

void homing_wisps(EffectFolder& folder) {
    folder.sprites("BURST", {"BURST"}, spark({.texels = 48, .frames = 18, .colours = BLOOD, .gain = 0.9f}));
}

void dark_omen(EffectFolder& folder) {
    folder.sprites("OMEN", {"OMEN"},
                   {{.texels = 80, .frames = 8, .colours = GOLD, .steady = true, .gain = 0.72f}, omen_level});
    folder.model("LIGHT_1", 25,
                 glow_disc({.radius = 800, .colours = VIOLET, .gain = 0.5f}) +
                     rays({.radius = 1300, .colours = VIOLET, .gain = 0.8f}));
    folder.sound(170, clang(43, 2.4) + warble(38, 2.6));
}

void wavy_picture(EffectFolder& folder) {
    folder.page("SUN").paint({0, 0}, {{.texels = 168, .colours = FIRE, .gain = 0.75f}, sun_level});
    const Form band = flat_ring({.radius = 800, .inner = 560, .colours = AMBER});
    // The same ring lies on the floor and stands upright, and the ball of 600 is larger than their
    // hole of 560, so that no gap shows.
    folder.model("LIGHT1", 50, band + facing_eye(band) + ball({.radius = 600, .colours = FIRE}));
    folder.sound(361, warble(58, 4.2) + later(1.4, crackle(74, 2.4)));
}

void falling_weight(EffectFolder& folder) {
    folder.page("MARK").paint(
        {0, 0}, {{.texels = 64, .colours = GOLD}, [](const Texel& t) {
                     // y + abs(x) is the same all along a V that points down, so stripes of it
                     // become chevrons.
                     return std::abs(t.x) < 0.6f && std::abs(within_cell(1.6f * (t.y + std::abs(t.x))) - 0.5f) < 0.2f &&
                                    std::abs(t.y) < 0.7f
                                ? 0.75f
                                : 0;
                 }});
    folder.sprites("DUST", {"DUST"},
                   smoke({.texels = 40, .frames = 12, .colours = DUST, .anchor = Anchor::Low, .gain = 0.3f}));
}

void punches(EffectFolder& folder) {
    folder.cluster("IMPACT", "IMPACT", spark({.texels = 64, .frames = 12, .colours = ROSE, .gain = 1.1f, .count = 14}),
                   {{-22, 4}, {24, -2}, {0, -30}});
    folder.sprites("BLOW", {"BLOW"}, star({.texels = 96, .colours = AMBER, .gain = 1.3f, .count = 7}));
    Notes blows = later(0.6, thud(40, 0.5) + boom(52, 0.5));
    // Five quick thuds, 0.1 apart from 0.07 to 0.47, go back and forth between keys 55 and 60 and
    // end before the heavy blow at 0.6.
    for (int n = 0; n < 5; n++) blows = blows + later(0.07 + 0.1 * n, thud(55 + n % 2 * 5, 0.1));
    folder.sound(158, blows);
}

void drifting_lights(EffectFolder& folder) {
    folder.sprites("LIGHT", {"LIGHT"}, glow({.texels = 128, .colours = MINT, .gain = 0.95f}));
    folder.sound(156, wilt(88, 3) + warble(70, 3));
}

void fire_breath(EffectFolder& folder) {
    folder.sprites("FLAME", {"FLAME00", "FLAME01"},
                   blast({.texels = 56, .frames = 10, .colours = FIRE, .gain = 0.42f}));
    // The flames' frames are shared out over both pages, so both need the second row; with it the
    // same texels can be drawn blue.
    for (const char* page : {"FLAME00", "FLAME01"}) folder.page(page).palette_row(1, AZURE);
    folder.sound(478, roar(48, 1.9) + crackle(68, 1.9));
    folder.sound(506, hiss(80, 1.9) + whoosh(72, 1.9));
    folder.sound(136, roar(42, 4.6) + crackle(66, 4.6));
}

}  // namespace sample
