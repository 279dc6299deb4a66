// The ten cards, and what comes out of them.
#include "sample/effects/enemy/stock.h"
#include "sample/effects/magic/props.h"
#include "sample/formats/tex.h"

namespace sample {
namespace {

using Outline = float (*)(float x, float y);

// The panel of 130 by 208 in `add_card` has the same proportions, 0.625, so the pips are not
// stretched. Change one and the other must follow.
constexpr int CARD_WIDTH = 80, CARD_HEIGHT = 128;
constexpr Colour PAPER = rgb(0xF8F0D8), INK = rgb(0x202038), RED_INK = rgb(0xC82030), GILT = rgb(0xD8A838);

// An outline is positive inside the shape, 0 on its edge and negative outside, so std::min keeps
// what two shapes share and std::max joins them. The stalk widens from a point at y = 0.1 to a
// half width of about 0.29 at its foot, y = 0.92.
float stalk_outline(float x, float y) { return std::min(0.35f * (y - 0.1f) - std::abs(x), 0.92f - y); }
float spade_outline(float x, float y) { return std::max(heart_outline(x, -y - 0.1f), stalk_outline(x, y)); }
// The factor 0.6 brings the slope close to 1, so the value is nearly a distance to the edge, which
// the soft edge in `add_card` needs.
float diamond_outline(float x, float y) { return 0.6f * (0.95f - std::abs(y) - 1.35f * std::abs(x)); }
float club_outline(float x, float y) {
    // Taking the absolute value of x makes one disc serve as both side leaves. The small disc in
    // the middle fills the hole between the three.
    return std::max({disc_outline(x, y, 0, -0.48f, 0.38f), disc_outline(std::abs(x), y, 0.42f, 0.12f, 0.38f),
                     disc_outline(x, y, 0, 0, 0.2f), stalk_outline(x, y)});
}
float moon_outline(float x, float y) {
    // The minus sign turns the second disc inside out, so the minimum cuts it from the first and
    // leaves a crescent.
    return std::min(disc_outline(x, y, 0, 0, 0.88f), -disc_outline(x, y, 0.4f, -0.15f, 0.7f));
}
// The edge swings between 0.52 and 0.92 from the middle, nine times in a turn, which makes nine
// rays.
float sun_outline(float x, float y) { return 0.72f + 0.2f * std::cos(9 * std::atan2(y, x)) - std::hypot(x, y); }

// `pattern` is asked for texels from the middle.
Picture card_picture(const std::function<Colour(float x, float y)>& pattern) {
    Picture picture(CARD_WIDTH, CARD_HEIGHT);
    for (int row = 0; row < CARD_HEIGHT; row++) {
        for (int column = 0; column < CARD_WIDTH; column++) {
            // The distance to the nearest side decides the frame: 0 to 3 is paper, 4 and 5 are
            // gilt, and from 6 on the pattern shows, on 68 by 116 texels.
            const int from_edge = std::min({column, row, CARD_WIDTH - 1 - column, CARD_HEIGHT - 1 - row});
            const Colour within =
                pattern(float(column) - (CARD_WIDTH - 1) / 2.0f, float(row) - (CARD_HEIGHT - 1) / 2.0f);
            picture.set(column, row, from_edge < 4 ? PAPER : from_edge < 6 ? GILT : within);
        }
    }
    return picture;
}

Colour back_pattern(float x, float y) {
    // The diamond in the middle wins over the lattice. Its value rises inwards from 0, so the band
    // from 0.08 to 0.3 becomes a dark ring within the gilt.
    const float middle = diamond_outline(x / 26, y / 30);
    if (middle > 0) return middle > 0.08f && middle < 0.3f ? rgb(0x802048) : GILT;
    const bool on_lattice = within_cell((x + y) / 14) < 0.15f || within_cell((x - y) / 14) < 0.15f;
    return rgb(on_lattice ? 0x7868C0 : 0x302870);
}

// It has one large pip, or two. Lying on the floor it shows its back.
void add_card(EffectFolder& folder, Outline pip, Colour ink, int pips = 1) {
    const auto face = [=](float x, float y) {
        // For two pips, folding y about the middle puts one at 28 above and one at 28 below, the
        // lower one upside down as on a playing card. Multiplying by `size` turns the outline's
        // units back into texels, so the soft edge is equally wide for both sizes.
        const float size = pips == 1 ? 30 : 22,
                    within = size * pip(x / size, (pips == 1 ? y : 28 - std::abs(y)) / size);
        // Rounding to thirds allows only four shades between paper and ink, which keeps the number
        // of colours on the page small.
        return mix(PAPER, ink, std::round(3 * ramp(-0.7f, 0.7f, within)) / 3);
    };
    folder.page("BACK").paint({0, 0}, card_picture(back_pattern));
    folder.page("FACE").paint({0, 0}, card_picture(face));

    const auto side = [](const char* page) {
        constexpr int OPAQUE = 4;
        Form sheet = textured(panel(130, 208), page, 0.996f * CARD_WIDTH / CARD_HEIGHT);
        // Face and back lie in the same plane, so each must be drawn only from its own side, or
        // the wrong one could cover the other.
        sheet.mesh.groups[0].two_sided = false;
        sheet.mesh.groups[0].blend_mode = OPAQUE;
        return sheet;
    };
    folder.model("CARD1", MODEL_SCALE, lying(side("BACK") + turned(side("FACE"), {0, 180, 0})));
}

// It is dark, since it is added to the picture as it fades.
Form die(float half) {
    // A lathe of four sides puts its corners at the given radius, so 1.414 times `half` brings the
    // flat sides to `half`. The turn by 45 degrees squares them with the axes, where the pips
    // expect them.
    const Form cube =
        turned(lathe({{0, -half}, {1.414f * half, -half}, {1.414f * half, half}, {0, half}}, {.sides = 4}), {0, 45, 0});
    // The entry for each number of pips turns its spots from the -z side to their own. Opposite
    // sides add up to seven: 1 and 6, 2 and 5, 3 and 4.
    constexpr Triple SIDES[] = {{0, 0, 0}, {0, 90, 0}, {90, 0, 0}, {-90, 0, 0}, {0, -90, 0}, {0, 180, 0}};
    Form all = faceted(cube, painted(0xB01828));
    for (int pips = 1; pips <= 6; pips++) {
        const Form spots = rosette_of(pips, [&](int) {
            // A single pip sits in the middle, and more stand in a ring at 0.55 of `half`. The
            // spots are centred on the surface and very flat, so half of each shows.
            return solid_ball({pips > 1 ? 0.55f * half : 0, 0, -half}, Triple{0.2f, 0.2f, 0.08f} * half,
                              painted(0xF0E8D8), 6);
        });
        all = all + turned(spots, SIDES[pips - 1]);
    }
    return all;
}

// Colours 2 to 15 run along its arms, and 1 is its black middle. It lies in the corner of a whole page, since the
// software driver needs sides that are powers of two.
IndexedPicture hole_picture(int side) {
    IndexedPicture picture = {PAGE_SIDE, PAGE_SIDE};
    picture.palette = {CLEAR, rgb(0x080410)};
    // The 14 shades go through one whole wave, so the last leads back into the first and the arms
    // show no break.
    for (int step = 0; step < 14; step++)
        picture.palette.push_back(VIOLET.at(0.5f + 0.38f * std::sin(FULL_TURN * float(step) / 14)));
    for (int row = 0; row < PAGE_SIDE; row++) {
        for (int column = 0; column < PAGE_SIDE; column++) {
            // The middle of the hole is at the middle of the `side` by `side` corner. Texels
            // beyond that corner come out above 1, so the test against 0.97 below leaves the rest
            // of the page clear.
            const float x = float(2 * column + 1) / float(side) - 1, y = float(2 * row + 1) / float(side) - 1,
                        radius = std::hypot(x, y);
            // The angle is multiplied by a whole number, 3, so the jump where atan2 wraps round is
            // a whole number of cells and leaves no seam. The remainder catches a fraction that
            // rounds up to 1, which would give 14 and an index past the palette.
            const int step = int(14 * within_cell(3 * std::atan2(y, x) / FULL_TURN + 2 * radius)) % 14;
            picture.indices.push_back(uint8_t(radius > 0.97f ? 0 : radius < 0.25f ? 1 : 2 + step));
        }
    }
    return picture;
}

}  // namespace

void mark_card(EffectFolder& folder) { add_card(folder, spade_outline, INK); }
void green_card(EffectFolder& folder) { add_card(folder, heart_outline, RED_INK); }
void blue_card(EffectFolder& folder) { add_card(folder, spade_outline, INK, 2); }
void creature_card(EffectFolder& folder) { add_card(folder, moon_outline, rgb(0x5030A0)); }

void quake_card(EffectFolder& folder) {
    add_card(folder, club_outline, INK);
    folder.model("QUEIK", MODEL_SCALE, crag(760, 1700, STONE));
}

void coin_card(EffectFolder& folder) {
    add_card(folder, diamond_outline, RED_INK);
    folder.sprites("HIKARI1", {"HIKARI1"}, star({.texels = 40, .frames = 3, .colours = GOLD}));
    folder.sprites("HIT1", {"HIT1"}, spark({.texels = 48, .frames = 8, .colours = GOLD, .gain = 0.8f}));
    folder.model("KOIN", 100, disc({.radius = 450, .colours = BRASS, .gain = 1.25f, .sides = 10}));
}

void dice_card(EffectFolder& folder) {
    add_card(folder, diamond_outline, RED_INK, 2);
    folder.model("SAILESS", MODEL_SCALE, die(130));
}

void sign_card(EffectFolder& folder) {
    add_card(folder, sun_outline, rgb(0xD87018));
    folder.model("STOP_1", 100, clock_face(850, 160, 0xFFF0C0, painted(0xD87018)));
    folder.model("STOP_2", 100, facing_eye(flat_ring({.radius = 1250, .inner = 950, .colours = ROSE})));
    // The hand is a model apart from the face, so the two can be turned separately; both use the
    // scale 100 and so stay in proportion.
    folder.model("HARI_1", 100, clock_hand(700, 70, 0xD02030));
}

void hole_card(EffectFolder& folder) {
    constexpr int SIDE = 208;
    add_card(folder, heart_outline, RED_INK, 2);
    // This page is encoded directly from the indexed picture, not painted from an Art, so its
    // palette keeps the order set in `hole_picture`. The piece below cuts out the same SIDE by
    // SIDE corner.
    folder.file("HOLE.tex", encode_tex(hole_picture(SIDE), {.palette_origin = {0, FIRST_PALETTE_ROW}}));
    folder.sprites("HOLE", {{piece({0, 0, SIDE, SIDE})}});
    folder.sprites("RIM", {"RIM"}, {{.texels = 248, .colours = MAGENTA}, [](const Texel& t) {
                                        // The rim is brightest at 0.82 of the radius and fades
                                        // both inwards and outwards from there.
                                        return 0.8f * falloff(t.radius - 0.82f, 0.1f);
                                    }});
    folder.model("SWIRL", 100,
                 moved(whirl(3, 0.8f, {.radius = 880, .height = 600, .inner = 120, .colours = MAGENTA, .gain = 0.5f}),
                       {0, -40, 0}));
    folder.page("HEART22").paint({128, 0}, glow({.texels = 32, .gain = 1.6f}));
    folder.page("HEART22").palette_row(2, MAGENTA);
}

void explosion_card(EffectFolder& folder) {
    add_card(folder, club_outline, INK, 2);
    add_hanging_bolts(folder, "BIMU1", "BIMU1", {.texels = 32, .height = 240, .frames = 16, .colours = EMBER}, 12);
    add_hanging_bolts(folder, "BIMU2", "BIMU2",
                      {.texels = 32, .height = 240, .frames = 8, .colours = VIOLET, .seed = 1}, 4);
    folder.model("BAKU1", 50, column({.radius = 350, .height = 1100, .inner = 620, .colours = FIRE}));
    folder.model("ELEC1", MODEL_SCALE, electric_ring(2200, LIGHTNING));
    folder.model("KUEISA", MODEL_SCALE, glow_ball({.radius = 1200, .colours = FIRE, .gain = 0.8f}));
    add_models(folder, "SOTO", 10,
               [](int n) { return ball({.radius = 1600, .colours = EMBER, .sides = 12, .seed = n}); });
    add_rocks(folder, "ISI", 6, {.radius = 520, .colours = EARTH});
    // One cell of the shared sheet would be lost in the body, so it takes a ring of them.
    SpriteFrames bursts = sheet_strip(SPARK_STRIP, FIERY_SPARK_ROW, 2);
    for (auto& pieces : bursts) {
        for (int n = 0; n < 6; n++) {
            // The copy comes from the first piece, which stays where it was, so the offsets are
            // not added up from copy to copy. The result is seven pieces: the middle one and six
            // around it at 34, the first of them straight along x.
            SpritePiece copy = pieces.front();
            copy.offset.x += int(34 * std::cos(FULL_TURN * float(n) / 6));
            copy.offset.y += int(34 * std::sin(FULL_TURN * float(n) / 6));
            pieces.push_back(copy);
        }
    }
    folder.sprites("JO_C04", bursts);
}

}  // namespace sample
