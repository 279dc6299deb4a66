// What is thrown and what blows up: missiles, fists, shields, stones, the blasts in mid-field and the upheaval.
#include "sample/effects/enemy/stock.h"

namespace sample {
namespace {

// It is added to the picture, so it takes the colours of a light.
Form rocket(float length, const ColourRamp& colours) {
    // The body and fins are measured in `girth`, so a rocket keeps its proportions at any length:
    // 1000 gives 130 and 1700 gives 221.
    const float girth = 0.13f * length;
    // The nose is at y = -length and the flat tail at y = 0. The outline begins and ends on the
    // axis, which closes the body at both ends.
    const Form body = lathe(
        {{0, -length}, {0.7f * girth, -0.85f * length}, {girth, -0.65f * length}, {girth, 0}, {0, 0}}, {.sides = 8});
    const Form fin = plate({{-girth, 0.6f * girth, 0}, {-girth, -2 * girth, 0}, {girth, 0, 0}, {girth, girth, 0}},
                           0.3f * girth, EMBER);
    // The fin spans one girth to either side of its own middle, so moving it out by 1.7 leaves its
    // inner edge at 0.7 girth. That is inside the body, and no gap shows where they meet.
    return faceted(body, colours, 0.8f) + wheel_of(4, [&](int) { return moved(fin, {1.7f * girth, 0, 0}); });
}

// Both tables draw on the page that the caller names, and they share it with whatever else the
// caller puts there; `missile` adds KEMU2 and KEMU3 to the same one.
void add_rocket_tables(EffectFolder& folder, const std::string& page, const ColourRamp& flame) {
    folder.sprites("HUNSYA", {page}, spark({.texels = 32, .frames = 3, .colours = flame, .steady = true}));
    folder.sprites("HAHEN1", {page}, fragments(flame));
}

Art rocket_trail() { return smoke({.texels = 32, .frames = 6, .colours = MIST, .gain = 0.26f}); }

// Its knuckles are at -z.
Form fist(float thumb_side) {
    // `thumb_side` is 1 or -1 and moves only the thumb to the other side. The rest is symmetric
    // about x = 0, so the two values give a left and a right hand.
    Form hand = solid_ball({0, 0, 0}, {230, 190, 220}, STEEL) +
                solid_rod({0, 0, 120}, {0, 0, 480}, 150, 200, BRASS, 8) +
                solid_ball({230 * thumb_side, 70, -90}, {80, 80, 150}, STEEL, 6);
    // The fingers stand at x = -165, -55, 55 and 165. Their half width of 62 is more than half the
    // spacing of 110, so neighbours run into each other and leave no slit.
    for (int finger = 0; finger < 4; finger++)
        hand = hand + solid_ball({110 * finger - 165, 0, -200}, {62, 150, 90}, STEEL, 6);
    return hand;
}

// Its boss is at -y.
Form round_shield(const ColourRamp& face) {
    // The rim starts at 340, inside the face's edge at 350, so the two overlap and no seam opens
    // between them. Its outline never touches the axis, which makes it a ring and not a second
    // disc.
    return faceted(lathe({{0, -90}, {200, -70}, {350, 0}, {0, 20}}, {.sides = 10}), face, 1.2f) +
           faceted(lathe({{340, -30}, {400, -20}, {400, 50}, {340, 40}}, {.sides = 10}), BRASS) +
           spike({.radius = 110, .height = 300, .colours = STEEL});
}

// The fiery and the electric blast have this in common. Its three sprite tables draw on BREATH03,
// and both callers put their own on BREATH02, so the two sets do not compete for room.
void add_field_blast(EffectFolder& folder, const ColourRamp& colours, int fragment_kinds) {
    folder.model("WA", MODEL_SCALE, flat_ring({.radius = 560, .inner = 440, .colours = colours, .gain = 0.85f}));
    // Up is -y, so the shift lifts this wide ring 8 off the floor, clear of anything drawn at y =
    // 0.
    folder.model("KAGE", MODEL_SCALE,
                 moved(flat_ring({.radius = 1300, .inner = 900, .colours = colours, .gain = 0.45f}), {0, -8, 0}));
    folder.model("NETU1", MODEL_SCALE, glow_ball({.radius = 380, .colours = colours, .gain = 0.9f}));
    // The eight balls are alike in size and colour; the seed is what makes each of them different.
    add_models(folder, "UCHI", 8,
               [&](int n) { return ball({.radius = 300, .colours = colours, .gain = 0.9f, .sides = 14, .seed = n}); });
    add_rocks(folder, "IWA", 4, {.radius = 260, .colours = EARTH});
    folder.sprites("HIKARI1", {"BREATH03"}, star({.texels = 96, .colours = colours, .count = 8}));
    folder.sprites("HAHEN1", {"BREATH03"}, fragments(colours, fragment_kinds));
    folder.sprites("KEMU1", {"BREATH03"},
                   smoke({.texels = 32, .frames = 8, .colours = DUST, .anchor = Anchor::Low, .gain = 0.8f}));
}

}  // namespace

void missile(EffectFolder& folder) {
    folder.model("MISA", MODEL_SCALE, rocket(1000, AZURE));
    add_dome(folder, FIRE);
    folder.model("BAKU11", MODEL_SCALE,
                 column({.radius = 260, .height = 620, .inner = 90, .colours = FIRE, .gain = 0.8f}));
    add_rocket_tables(folder, "NAPALM02", FIRE);
    folder.sprites("ENMAKU", {"NAPALM01"}, rocket_trail());
    folder.sprites("KEMU11", {"NAPALM03"}, smoke({.texels = 32, .frames = 8, .colours = MIST, .gain = 0.5f}));
    folder.sprites("KEMU2", {"NAPALM02"}, blast({.texels = 24, .frames = 8, .colours = AMBER, .gain = 0.7f}));
    folder.sprites("KEMU3", {"NAPALM02"},
                   flame({.texels = 32, .height = 56, .frames = 8, .colours = FIRE, .anchor = Anchor::Low}));
}

void twin_missiles(EffectFolder& folder) {
    folder.model("MISAIRU", MODEL_SCALE, rocket(1700, BLOOD));
    add_dome(folder, VIOLET, 50);
    add_rocket_tables(folder, "RENZOK00", AMBER);
    folder.sprites("KEMU1", {"RENZOK00"}, rocket_trail());
    folder.sprites("JO_A", sheet_strip(RAYED_STRIP, AMBER_ROW));
}

void flying_fist(EffectFolder& folder) {
    // The models differ only in the side of the thumb, so any change to `fist` shows in both.
    folder.model("GARDL", MODEL_SCALE, fist(1));
    folder.model("GARDR", MODEL_SCALE, fist(-1));
}

void flying_shield(EffectFolder& folder) {
    folder.model("MAG_A", MODEL_SCALE, round_shield(painted(0xD03830)));
    folder.model("MAG_B", MODEL_SCALE, round_shield(painted(0x3060D8)));
}

void fiery_blast(EffectFolder& folder) {
    add_field_blast(folder, FIRE, 16);
    for (int n = 1; n <= 7; n++) {
        folder.sprites("ONPA" + std::to_string(n), {"BREATH02"},
                       star({.texels = 48, .colours = n % 2 ? GOLD : AMBER, .count = 2 + n}));
    }
}

void electric_blast(EffectFolder& folder) {
    add_field_blast(folder, AZURE, 7);
    folder.model("DOMU", MODEL_SCALE, dome({.radius = 220, .colours = CYAN, .gain = 0.7f, .sides = 14}));
    folder.model("DOSOTO", MODEL_SCALE, dome({.radius = 280, .colours = VIOLET, .gain = 0.6f, .sides = 14, .seed = 1}));
    folder.sprites("HIKARI2", {"BREATH02"}, glow({.texels = 48, .colours = CYAN}));
    // Each pass fills two tables: 1 makes ELEC1 and ELEC3, and 2 makes ELEC2 and ELEC4. The first
    // two are crackling arcs and the last two are bolts that hang from their top end. All four
    // draw on BREATH02, beside HIKARI2.
    for (int n = 1; n <= 2; n++) {
        const ArtStyle crackling = {
            .texels = 48, .frames = 4, .colours = LIGHTNING, .anchor = Anchor::Low, .steady = true, .seed = n};
        add_long_table(folder, "ELEC" + std::to_string(n), "BREATH02", arcs(crackling), 16);
        const ArtStyle outwards = {
            .texels = 24, .height = 112, .frames = 4, .colours = LIGHTNING, .anchor = Anchor::Top, .seed = n};
        add_long_table(folder, "ELEC" + std::to_string(n + 2), "BREATH02", bolt(outwards), 8, 2);
    }
}

void thrown_stone(EffectFolder& folder) {
    // This only paints the page; no table or model is added for it here.
    folder.page("ISI").paint({0, 0}, mottled_stone(128));
    folder.sprites("HIT1", {"HIT1"}, spark({.texels = 32, .frames = 8, .colours = AMBER}));
}

void upheaval(EffectFolder& folder) {
    folder.sprites("HOUDEN_1", {"HOUDEN_1"}, arcs({.texels = 40, .frames = 8, .colours = AZURE, .gain = 0.9f}));
    folder.sprites("SMOKE_1", {"SMOKE_1"}, smoke({.texels = 48, .frames = 16, .colours = MIST, .gain = 0.55f}));
    folder.model("BOMB_1", 50, column({.radius = 130, .height = 850, .inner = 260, .colours = FIRE, .gain = 0.85f}));
    // `kind` counts from 0 for the radius and the seed, but the names count from 1, so ROCK_2 is
    // the largest with 850.
    constexpr float ROCK_RADII[] = {400, 850, 500};
    for (int kind = 0; kind < 3; kind++)
        folder.model("ROCK_" + std::to_string(kind + 1), 50,
                     rock({.radius = ROCK_RADII[kind], .colours = EARTH, .seed = kind}));
}

}  // namespace sample
