// The grey rider on his six-legged steed, once with the sword and once with the spear, and the weather that he brings.
#include "sample/effects/sheets.h"
#include "sample/effects/summons/skies.h"
#include "sample/effects/summons/wielding.h"

namespace sample {
namespace {

using namespace sfx;

constexpr int SCALE = 200;
constexpr Colour PLATE = rgb(0xB8C0D0), CLOAK = rgb(0x903040);
constexpr Point3 UP = {0, -1, 0}, DOWN = {0, 1, 0};
const Pose BEHIND_THE_ORIGIN = {.shift = {0, 0, 330}};

// His legs don't move, and so need no bones.
Figure rider() {
    Figure figure = giant_figure({.height = 2000,
                                  .girth = 1.2f,
                                  .attire = MANTLE | PAULDRONS | HELM | RAM_HORNS,
                                  .skin = rgb(0x586078),
                                  .cloth = CLOAK,
                                  .trim = PLATE,
                                  .hair = CLOAK,
                                  .eyes = rgb(0xFFD040)});
    std::erase_if(figure.limbs, [](const Limb& limb) { return limb.name.find("leg") != std::string::npos; });
    MeshGroup& legs = shape_on(figure, "skirt");
    for (float s : {-1.0f, 1.0f}) {
        add_rod(legs, {120 * s, -940, 0}, {390 * s, -640, -280}, 130, 85, PLATE);
        add_rod(legs, {390 * s, -640, -280}, {400 * s, -160, -180}, 85, 60, PLATE);
    }
    add_spindle(shape_on(figure, "head"), {0, -1785, -35}, {0, -1640, -75}, {{0, 0}, {0.02f, 122}, {0.5f, 105}, {1, 0}},
                6, PLATE);
    add_grip(figure);
    return figure;
}

Figure mounted(Figure rider) {
    Figure figure = beast_figure({.back_height = 1400,
                                  .six_legs = true,
                                  .hide = rgb(0xC8C8D0),
                                  .belly = rgb(0x9090A8),
                                  .mane = rgb(0x4868A8),
                                  .feet = rgb(0x383848),
                                  .eyes = rgb(0xFF5040)});
    graft(figure, "body", std::move(rider), "man_", {0, -540, 100});
    return figure;
}

Pose leaning(float forward, float twist = 0) {
    return {{{"man_body", {forward, twist, 0}}, {"man_l_arm", {-40, 0, 0}}, {"man_l_forearm", {-45, 0, 0}}}};
}

Pose rearing(float share) {
    return between(Pose{},
                   paired({{"fore", {-50, 0, 0}},
                           {"fore_low", {80, 0, 0}},
                           {"mid", {-20, 0, 0}},
                           {"mid_low", {70, 0, 0}},
                           {"hind", {28, 0, 0}}}) +
                       Pose{.turns = {{"man_root", {18, 0, 0}}}, .lift = 300, .tilt = {-28, 0, 0}},
                   share);
}

Pose pawing(int frame) { return galloping(frame, 30, 3); }

BattleModel sword_rider_model() {
    Figure man = rider();
    const Point3 hand = limb_of(man, "grip").tip;
    add_sword(shape_on(man, "grip"), hand, UP, 1500, rgb(0xE0E8F8), rgb(0xD8A838));
    add_mark(man, "sword", "grip", hand + Point3{0, 0, 500});
    Figure figure = mounted(man);
    std::map<std::string, int> numbers = {{"man_sword", 18}};
    for (const auto& [leg, number] : {std::pair<std::string, int>("l_fore", 22),
                                      {"r_fore", 26},
                                      {"l_mid", 30},
                                      {"r_mid", 34},
                                      {"l_hind", 42},
                                      {"r_hind", 47}}) {
        figure.limbs.push_back({leg + "_hoof", leg + "_low", limb_of(figure, leg + "_low").tip});
        numbers[leg + "_hoof"] = number;
    }
    number_parts(figure, numbers);

    const std::vector<Swing> swings = {{110, {-0.6f, 0.5f, -0.4f}, {-0.3f, -0.3f, -1}, leaning(0)},
                                       {128, {-0.4f, -0.8f, -0.3f}, {0, -1, -0.5f}, leaning(0)},
                                       {144, {-0.4f, -0.8f, -0.3f}, {0, -1, -0.5f}, leaning(0)},
                                       {145, {-0.6f, 0.6f, -0.4f}, {-1, -0.1f, -0.5f}, leaning(0)},
                                       {166, {-0.7f, 0.5f, -0.4f}, {-0.8f, -0.7f, -0.4f}, leaning(5)},
                                       {185, {-0.7f, -0.6f, 0.1f}, {-0.3f, -1, 0.5f}, leaning(12)},
                                       {214, {-0.5f, -0.7f, 0.4f}, {-0.3f, -0.5f, 1}, leaning(5, 25)},
                                       {218, {-0.6f, -0.6f, -0.5f}, {-0.6f, -0.9f, -0.4f}, leaning(12)},
                                       {222, {0.1f, 0.2f, -0.95f}, {0.5f, 0.2f, -1}, leaning(22, -25)},
                                       {229, {0.5f, -0.2f, -0.7f}, {1, -0.2f, 0.2f}, leaning(12, -35)},
                                       {233, {-0.2f, -0.2f, -0.95f}, {-0.1f, -0.25f, -1}, leaning(15)},
                                       {237, {-0.95f, 0, 0.1f}, {-1, -0.1f, 0.4f}, leaning(10, 35)},
                                       {244, {-0.9f, 0, -0.2f}, {-1, 0, 0.1f}, leaning(5, 15)},
                                       {248, {-0.2f, -0.8f, -0.5f}, {-0.1f, -1, -0.3f}, leaning(8)},
                                       {252, {0.6f, 0, -0.75f}, {1, 0, -0.4f}, leaning(18, -30)},
                                       {262, {-0.6f, -0.6f, -0.2f}, {-0.4f, -1, -0.2f}, leaning(10)}};
    const Act whole = {{112, {.tilt = {0, 80, 0}}},
                       {128, rearing(1) + Pose{.tilt = {0, 80, 0}}},
                       {144, rearing(1) + Pose{.tilt = {0, 80, 0}}},
                       {145, {.lift = -620, .tilt = {0, 25, 0}}},
                       {164, {.lift = -620, .tilt = {0, 20, 0}}},
                       {174, rearing(0.8f) + Pose{.lift = -620}},
                       {203, {.lift = -500, .tilt = {12, 0, 0}}},
                       {204, {}}};
    return performing(figure, 84, 275, [&](int frame) {
        const Pose legs = frame < 169 ? pawing(frame) : galloping(frame, frame < 204 ? 16 : 8);
        return wielding(figure, UP, swings, frame, "man_") + legs + pose_at(whole, frame);
    });
}

// The spear itself is the show's.
BattleModel spear_rider_model() {
    Figure figure = mounted(rider());
    number_parts(figure, {{"man_grip", 8}});
    const Swing couched = {0, {-0.55f, 0.5f, -0.3f}, {-0.05f, -0.35f, -1}, leaning(0)};
    const std::vector<Swing> swings = {couched,
                                       {210, couched.hand, couched.way, couched.body},
                                       {238, {-0.7f, -0.5f, 0}, {0, -1, -0.45f}, leaning(-5)},
                                       {257, {-0.7f, 0.1f, 0.5f}, {0, -1, -0.1f}, leaning(-18, 25)},
                                       {262, {-0.25f, -0.95f, -0.1f}, {0, -1, -0.08f}, leaning(0, -10)}};
    const Act whole = {
        {100, {.lift = -500}}, {126, {}}, {158, {}}, {168, rearing(0.8f)}, {174, rearing(0.7f)}, {186, {}}, {254, {}},
        {262, rearing(0.5f)},  {276, {}}};
    return performing(figure, 99, 278, [&](int frame) {
        return wielding(figure, DOWN, swings, frame, "man_") + (frame < 130 ? galloping(frame, 10) : pawing(frame)) +
               pose_at(whole, frame) + BEHIND_THE_ORIGIN;
    });
}

// A picture as wide as its page, which takes two pieces. `top` counts from the sprite's place.
void add_band(EffectFolder& folder, const std::string& name, int top, const Art& look) {
    folder.page(name).paint({0, 0}, look);
    const int height = look.style.rows();
    SpritePiece left = piece({0, 0, 128, height}), right = piece({128, 0, 128, height});
    left.offset = {-128, top};
    right.offset = {0, top};
    folder.sprites(name, {{left, right}});
}

Art cloud_band(int height, const ColourRamp& colours, float gain) {
    const Art all = clouds({.texels = 256, .height = height, .colours = colours, .gain = gain});
    return {all.style, [=](const Texel& t) { return ramp(0.3f, 0.9f, all.level(t)) * ramp(1, 0.4f, std::abs(t.y)); }};
}

Art moon() {
    return {{.texels = 128, .colours = LIGHTNING}, [](const Texel& t) {
                const float seas = ramp(0.45f, 0.65f, rough_noise(3 * t.x + 7, 3 * t.y + 3));
                return std::lerp(0.3f * ramp(1, 0.6f, t.radius), 0.95f - 0.17f * seas, ramp(0.66f, 0.63f, t.radius));
            }};
}

Form gloom() {
    Form all;
    for (int skin = 0; skin < 3; skin++)
        all =
            all + turned(ball({.radius = 1000.0f + 450.0f * float(skin), .colours = NIGHT, .gain = 2.2f, .seed = skin}),
                         {70, 40 * skin, 0});
    return blended(all, FormBlend::Half);
}

// A disc of 216 vertices round a hole that is nearly closed, brightest along that.
Form cloud_disc(const std::string& page, float rim_level, float level) {
    constexpr float RADII[] = {12, 120, 300, 600, 1000, 1600, 2400, 3600, 6000};
    std::vector<OutlinePoint> outline;
    for (float radius : RADII) outline.push_back({radius, 0, std::lerp(rim_level, level, ramp(0, 1200, radius))});
    return seen_from_below(lathe(outline, {.sides = 23}), page, 6000);
}

// Its point is at +y.
Form spear() {
    return faceted(
        lathe({{0, -2515}, {75, -2380}, {38, -2250}, {38, 1650}, {120, 1720}, {50, 1800}, {150, 2020}, {0, 2681}},
              {.sides = 6}),
        BRASS);
}

}  // namespace

void rider_creatures(EffectFolder& folder) {
    folder.creature("SWORDMAN", sword_rider_model());
    folder.creature("SPEARMAN", spear_rider_model());
}

void sword_rider(EffectFolder& folder) {
    const Form crag =
        lathe({{0, -7200}, {1500, -7150}, {1700, -6000}, {2900, -4300}, {3300, -2000}, {5600, 1500}, {7000, 6000}},
              {.sides = 7});
    folder.model("IWA", SCALE,
                 faceted(reshaped(crag,
                                  [](Triple at) {
                                      return at + Triple(900 * (noise(at.y / 900 + 9, at.z / 900 + 9) - 0.5f), 0, 0);
                                  }),
                         STEEL, 0.33f));
    add_band(folder, "SKY_2", -200, cloud_band(128, FROST, 0.5f));
    add_band(folder, "KIRI_2", -128, cloud_band(192, WHITE_LIGHT, 1));
    folder.page("VELT_1").paint({0, 0}, moon());
    SpritePiece disc = piece({0, 0, 128, 128});
    disc.offset = {-64, -190};
    folder.sprites("VELT_1", {{disc}});
    folder.sprites("SMOKE", sheet_strip(RAYED_STRIP, LEAF_ROW));

    folder.sound(569, whoosh(43, 4));
    folder.sound(570, later(3, chime(55, 3)));
    folder.sound(571, later(7.2, cry(67, 1)));
    folder.sound(572, clang(79, 1));
    folder.sound(573, later(1.6, sparkle(84, 1)));
    folder.sound(574, later(3.9, run({43, 45, 43, 43, 45, 43}, 0.13, 0.1, WOOD, 0.4)));
    folder.sound(583, whoosh(67, 0.5));
    folder.sound(584, later(0.35, sfx::slash(72, 0.4)));
    folder.sound(585, later(0.5, clang(84, 0.4)));
    folder.sound(586, run({43, 45, 43, 43, 45, 43}, 0.11, 0.1, WOOD, 0.4));
    folder.sound(587, later(0.4, cry(67, 0.6)));
    folder.sound(588, later(0.5, whoosh(60, 0.5)));
}

void spear_rider(EffectFolder& folder) {
    constexpr ColourRamp STORM = {{0x181820, 0x404050, 0x707088, 0xB8B8C8}};
    folder.page("SKY_A").paint({0, 0}, fine_clouds({.texels = 256, .colours = STORM}, 4));
    folder.model("SKY_A", SCALE, blended(cloud_disc("SKY_A", 1, 0.75f), FormBlend::Opaque));
    folder.model("SKY_C", SCALE, cloud_disc("SKY_A", 0.6f, 0.05f));
    folder.model("WIND_1", SCALE, flat_ring({.radius = 5000, .inner = 3400, .colours = CYAN}));
    folder.model("FLASH_1", SCALE, rays({.radius = 600, .colours = GOLD}));
    folder.model("RING_2", SCALE,
                 lathe({{1300, -200, 0}, {1150, -60, 0.8f}, {800, -10, 0}}, {.colours = MAGENTA, .sides = 32}));
    folder.model("01", SCALE, gloom());
    folder.model("KESP", 50, spear());
    folder.model("YARI_1", 50,
                 moved(beam({.radius = 230, .height = 5200, .colours = MAGENTA, .gain = 0.45f}), {0, 2681, 0}));

    const Art puff = smoke({.texels = 32, .frames = 10, .colours = {{0x8070B0, 0xA090D0, 0xD0B8F0, 0xFFFFFF}}});
    folder.sprites("SMOKE_X2", {"SMOKE_X"}, {puff.style, [=](Texel t) {
                                                 t.vigour = 1 - t.age;
                                                 t.age = 0.6f + 0.4f * t.age;
                                                 return puff.level(t) - 0.25f;
                                             }});
    folder.sprites("KEMU_1", {"SMOKE_X"},
                   blast({.texels = 40, .frames = 14, .colours = FIRE, .anchor = Anchor::Low, .gain = 0.6f}));

    folder.sound(595, later(1.3, boom(36, 1.5)) + later(2.9, boom(40, 1.5)));
    folder.sound(596, later(5.3, boom(33, 2)));
    folder.sound(597, later(6.5, hiss(72, 4)));
    folder.sound(598, thud(43, 0.4) + later(0.3, cry(67, 1)));
    folder.sound(599, later(1.6, boom(38, 1.5)));
    folder.sound(600, later(0.7, boom(34, 2)));
    folder.sound(601, later(2.5, rise(55, 2)) + later(4.8, whoosh(67, 1.5)));
    folder.sound(603, boom(52, 1));
    folder.sound(604, later(0.6, sparkle(76, 2)));
    folder.sound(605, later(2.8, fall(91, 1.5)));
    folder.sound(606, boom(33, 2));
    folder.sound(607, clang(55, 1));
    folder.sound(608, crackle(48, 1.5));
}

}  // namespace sample
