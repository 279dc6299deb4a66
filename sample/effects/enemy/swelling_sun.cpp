// The heavens of the swelling sun: stars, a galaxy, a comet, seven planets of our own, and an astronomer's notes.
#include "sample/capitals.h"
#include "sample/content/battle/sky_stage.h"
#include "sample/effects/enemy/stock.h"
#include "sample/font.h"

namespace sample {
namespace {

using namespace sfx;

constexpr int OPAQUE = 4;
constexpr ColourRamp SUNFIRE = {{0x901000, 0xE84800, 0xFFA018, 0xFFF0A0}};
constexpr ColourRamp OCHRE = {{0x58300C, 0xA86828, 0xE0B068, 0xFFF0C8}};
constexpr ColourRamp RUST = {{0x38100C, 0x882C14, 0xC86030, 0xF0B080}};
constexpr ColourRamp JADE = {{0x204838, 0x509068, 0xA8D090, 0xF0F8D0}};
constexpr ColourRamp SEAS = {{0x102870, 0x2868C0, 0x48A048, 0xF0F8F8}};

// ---- Globes

// `bands` and `blotches` are how many of them lie between the poles and round half of the globe.
Art skin(int texels, const ColourRamp& colours, float bands, float blotches) {
    return {{.texels = texels, .colours = colours, .to_the_edge = true}, [=](const Texel& t) {
                const float swirl = noise(2 * t.x + 7, 2 * t.y + 7);
                return 1.5f * rough_noise(blotches * t.x + 20, bands * (t.y + 0.1f * swirl) + 20) - 0.25f;
            }};
}

// Its picture runs from +x to -x on both sides, as on the balls that the program breaks. Its front is its -z.
Form globe(float radius, const std::string& page, int sides, const std::function<float(Triple outwards)>& light) {
    Form ball = surface(sides, sides / 2, WHITE_LIGHT, [&](float u, float v) {
        const float round = std::sin(FULL_TURN * v / 2);
        const Triple outwards = {round * std::cos(FULL_TURN * u), -std::cos(FULL_TURN * v / 2),
                                 round * std::sin(FULL_TURN * u)};
        return SurfacePoint{outwards * radius, light(outwards)};
    });
    MeshGroup& group = ball.mesh.groups[0];
    for (MeshVertex& vertex : group.vertices) vertex.u = 1 - std::abs(1 - 2 * vertex.u);
    group.two_sided = false;
    group.blend_mode = OPAQUE;
    return textured(ball, page);
}

float evenly(Triple) { return 1; }
float half_lit(Triple outwards) { return 0.2f + 0.8f * ramp(-0.45f, 0.55f, dot(outwards, {0.6f, -0.4f, -0.7f})); }

Form banded_rings(float inner, float outer, const ColourRamp& colours, float gain) {
    constexpr int BANDS = 12;
    std::vector<OutlinePoint> outline;
    for (int band = 0; band <= BANDS; band++)
        outline.push_back(
            {std::lerp(inner, outer, float(band) / BANDS), 0, band % BANDS ? 0.25f + 0.75f * chance(band, 3) : 0});
    return lathe(outline, {.colours = colours, .gain = gain, .sides = 32});
}

void add_planets(EffectFolder& folder) {
    const auto planet = [&](const std::string& name, float radius, const Art& look, float (*light)(Triple),
                            int sides = 24) {
        folder.page(name).paint({0, 0}, look);
        folder.model(name, MODEL_SCALE, globe(radius, name, sides, light));
    };
    planet("PLUTO_1", 260, skin(128, ICE, 4, 4), evenly);
    planet("MERCURY2", 300, skin(128, STONE, 6, 6), evenly);
    planet("VENUS_1", 300, skin(128, JADE, 5, 1.5f), evenly);
    planet("SATURN_1", 330, skin(64, JADE, 6, 0.3f), half_lit);
    planet("JUPITER1", 260, skin(128, OCHRE, 7, 0.8f), half_lit, 36);
    planet("EARTH_1", 110, skin(32, SEAS, 3, 3), half_lit, 16);
    planet("MARS_1", 80, skin(32, RUST, 3, 3), half_lit, 16);
    planet("EARTH_2", 300, skin(128, SEAS, 4, 4), evenly);
    planet("SUN_1", 170, skin(64, SUNFIRE, 8, 8), evenly, 36);

    folder.model("SATURN_2", MODEL_SCALE, banded_rings(420, 800, AMBER, 0.9f));
    folder.model("S_RING1", MODEL_SCALE, moved(banded_rings(150, 1000, FROST, 0.6f), {0, 130, 0}));
    add_models(folder, "ICE_", 3, [](int n) {
        return turned(crystal({.radius = 45 + 12 * float(n), .colours = ICE, .seed = n}), {50 * n, 0, 70 * n});
    });
    folder.model("BOMB_1", MODEL_SCALE, flare(420, CYAN, 0.9f));
    folder.model("INSEKI_1", MODEL_SCALE, rock({.radius = 150, .colours = STONE, .sides = 9}));
    folder.sprites("MERCURY1", {"MERCURY1"}, {{.texels = 24, .colours = STONE}, [](const Texel& t) {
                                                  return t.radius < 0.8f ? 0.55f - 0.4f * t.x : 0;
                                              }});
}

// ---- Lights

void add_stars(EffectFolder& folder) {
    Page& page = folder.page("STA_NEB");
    for (int n = 0; n < 5; n++) {
        const float size = 0.1f + 0.035f * float(n);
        page.paint({16 * n, 0}, Art{{.texels = 16}, [=](const Texel& t) {
                                        const float cross =
                                            falloff(t.x * t.y, 0.03f) * falloff(t.radius, n == 4 ? 0.5f : 0.01f);
                                        return 1.3f * falloff(t.radius, size) + 0.7f * cross;
                                    }});
    }
    page.paint({0, 16}, smoke({.texels = 64, .gain = 0.7f}));
    page.paint({0, 128}, smoke({.texels = 127, .gain = 0.6f, .seed = 2}));
    for (const auto& [row, colours] : {std::pair(1, FROST), {2, GOLD}, {3, FIRE}, {30, MAGENTA}, {31, CYAN}})
        page.palette_row(row, colours);
    constexpr Rect SPARK = {96, 0, 32, 32};
    page.paint({SPARK.x, SPARK.y}, star({.texels = SPARK.width, .gain = 1.2f}));
    folder.sprites("STAR_1", {{piece(SPARK, Anchor::Middle, 0, 3)}});

    constexpr ColourRamp DEEP_SPACE = {{0x000004, 0x080828, 0x241048, 0x184068}};
    folder.model("COSMO_1", 1500, surface(32, 16, DEEP_SPACE, [](float u, float v) {
                     const float round = std::sin(FULL_TURN * v / 2);
                     return SurfacePoint{Triple{round * std::cos(FULL_TURN * u), std::cos(FULL_TURN * v / 2),
                                                round * std::sin(FULL_TURN * u)} *
                                             7000,
                                         1.6f * noise(16 * u, 9 * v, 16) * round - 0.35f};
                 }));
}

void add_galaxy_and_comet(EffectFolder& folder) {
    const auto arms = [](const Texel& t) {
        const float arm = 0.5f + 0.5f * std::cos(2 * t.angle() - 9 * std::sqrt(t.radius));
        const float grain = chance(cell_of(64 * t.x), cell_of(64 * t.y));
        return falloff(t.radius, 0.25f) + arm * arm * (0.45f + 0.4f * grain) * ramp(1, 0.3f, t.radius);
    };
    folder.page("GALAXY").paint({0, 0}, Art{{.texels = 128, .colours = LIGHTNING}, arms});
    const Form disc = surface(8, 8, WHITE_LIGHT, [](float u, float v) {
        return SurfacePoint{{600 * u - 300, 0, 600 * v - 300}};
    });
    folder.model("GALAXY_1", 50, textured(disc, "GALAXY"));

    // It is drawn at a quarter of its light, so it has many layers.
    Form comet = glow_ball({.radius = 130, .colours = FROST}) + glow_ball({.radius = 90});
    for (int layer = 1; layer <= 3; layer++)
        comet =
            comet + facing_eye(skirt(20.0f * float(layer), 55.0f * float(layer), -2200 + 450 * float(layer), CYAN, 1));
    folder.model("COMET_1", 100, comet);
    folder.model("FLASH_1", 100, flare(800, GOLD, 1.4f));
    folder.model("LINE_1", 50, turned(beam({.radius = 9, .height = 750, .colours = AMBER}), {0, 0, 90}));
}

void add_sun(EffectFolder& folder) {
    folder.sprites("SUN_1", {"TIM"}, {{.texels = 128, .colours = FIRE}, [](const Texel& t) {
                                          return ramp(0.42f, 0.36f, t.radius) + 0.8f * falloff(t.radius, 0.6f);
                                      }});
    const Art lens = {{.texels = 56, .frames = 4, .steady = true}, [](const Texel& t) {
                          const float size = 0.45f + 0.14f * float(t.frame);
                          return t.frame % 2 ? 0.4f * ramp(size, 0.85f * size, t.radius)
                                             : 0.7f * falloff(t.radius - size, 0.1f);
                      }};
    folder.sprites("LENS_1", {"LENS_1"}, lens);
    for (int row = 0; const ColourRamp& colours : {GOLD, LEAF, ROSE, CYAN})
        folder.page("LENS_1").palette_row(row++, colours);

    const auto halo = [](float inner, float outer, int seed) {
        constexpr int RAYS = 48;
        return facing_eye(surface(RAYS, 2, FIRE, [=](float u, float v) {
            const float radius =
                std::lerp(inner, outer, v * (0.5f + 0.5f * chance(int(std::lround(RAYS * u)) % RAYS, seed)));
            return SurfacePoint{{radius * std::cos(FULL_TURN * u), 0, radius * std::sin(FULL_TURN * u)},
                                (1 - v) * (1 - 0.3f * v)};
        }));
    };
    folder.model("CORONA_1", MODEL_SCALE, halo(165, 300, 0));
    folder.model("CORONA_2", 200, halo(2000, 3100, 1));
    folder.model("CORONA_3", 200, halo(2000, 2700, 2));
    Art flames = skin(128, FIRE, 9, 9);
    flames.style.gain = 0.85f;
    folder.page("SUN_X").paint({0, 0}, flames);
    folder.model("SUN_X", 200, globe(2000, "SUN_X", 32, evenly));
    folder.model("RING_1", MODEL_SCALE, facing_eye(flat_ring({.radius = 220, .inner = 170, .colours = GOLD})));
    add_models(folder, "EXP_", 4, [](int n) { return flare(40 + 35 * float(n), n < 3 ? GOLD : FIRE, 1.3f); });
    add_rocks(folder, "ROCK_", 3, {.radius = 80, .colours = EARTH});

    folder.sprites("NOVA_1", {"NOVA_1"}, star({.texels = 192, .colours = GOLD, .count = 8}));
    folder.sprites("NOVA_2", {"NOVA_2"}, spark({.texels = 192, .colours = EMBER, .gain = 0.7f, .count = 23}));
    folder.model("NOVA_3", MODEL_SCALE, facing_eye(skirt(30, 330, -240, VIOLET, 0.7f)));
}

// ---- Lettering

void add_lines(EffectFolder& folder, const std::string& table, const std::vector<const char*>& lines, Anchor anchor,
               int scale = 1) {
    int width = 0;
    for (const char* line : lines) width = std::max(width, text_width(line, scale) + 2);
    std::vector<Picture> pictures;
    for (const char* line : lines)
        draw_text(pictures.emplace_back(width, FONT_HEIGHT * scale + 2), {1, 1}, line, rgb(0xB0E0FF), scale);

    SpriteFrames frames;
    for (const Picture& picture : pictures) {
        const Point at = folder.page("FORMULA1").find_room(picture.width, picture.height);
        folder.page("FORMULA1").paint(at, picture, 2);
        frames.push_back({piece({at.x, at.y, picture.width, picture.height}, anchor)});
    }
    folder.sprites(table, frames);
}

void add_lettering(EffectFolder& folder) {
    std::vector<Picture> captions;
    for (const char* name : {"Rime", "Girdle", "Old Amber", "Cinder", "Veil"}) {
        Picture caption(240, 40, BLACK);
        draw_capitals_centred(caption, 120, 32, name, {.size = 26, .bottom = rgb(0xA0C8FF), .weight = 1.3f});
        captions.push_back(clear_black(caption));
    }
    folder.sprites("NAME_1", "NAME_1", captions);

    // Seven orbits, each with its planet.
    const auto chart = [](const Texel& t) {
        const int orbit = std::clamp(int(std::lround(8 * t.radius)), 1, 7);
        const float radius = float(orbit) / 8, angle = FULL_TURN * chance(orbit, 5);
        const float planet = std::hypot(t.x - radius * std::cos(angle), t.y - radius * std::sin(angle));
        return 0.6f * falloff(t.radius - radius, 0.012f) + ramp(0.05f, 0.03f, planet) + ramp(0.08f, 0.05f, t.radius);
    };
    folder.sprites("TENDOU_1", {"TENDOU_1"}, {{.texels = 144, .colours = GOLD}, chart});
    add_lines(folder, "FORMULA1",
              {"Night 212. A new star in the Ladle.", "Night 219. It has moved.", "Night 230. It has grown a tail.",
               "Night 231. I have done the sums."},
              Anchor::Left);
    add_lines(folder, "FORMULA3",
              {"Rime     31 nights", "Girdle   17 nights", "Amber   9 nights", "The sun  57 nights"}, Anchor::Left);
    add_lines(folder, "FORMULA2", {"No mistake."}, Anchor::Middle, 2);
    add_lines(folder, "FORMULA4", {"Tell nobody."}, Anchor::Middle, 2);
}

void add_sounds(EffectFolder& folder) {
    const std::pair<int, Notes> sounds[] = {
        {111, whoosh(44, 2.5)},
        {115, quake(34, 3)},
        {279, whoosh(50, 3)},
        {740, rise(36, 4)},
        {741, warble(43, 3)},
        {742, boom(26, 4)},
        {743, louder(0.6, wind_loop(33, 2) + rattle_loop(28, 2))},  // until the sun bursts
    };
    for (const auto& [id, notes] : sounds) folder.sound(id, notes);
}

}  // namespace

void swelling_sun(EffectFolder& folder) {
    folder.page("STAGE572").paint({0, 0}, evening_sky());
    add_stars(folder);
    add_galaxy_and_comet(folder);
    add_planets(folder);
    add_sun(folder);
    add_lettering(folder);
    add_sounds(folder);
}

}  // namespace sample
