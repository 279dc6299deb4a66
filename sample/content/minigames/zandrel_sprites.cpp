// The pictures of what stands beside the track, each 64 x 64 and stretched by the game.
#include "sample/content/minigames/zandrel_parts.h"
#include "sample/formats/tex.h"
#include "sample/shading.h"

namespace sample::race {
namespace {

constexpr int SIDE = 64;

// Tufts within an ellipse, lit from the upper left.
void add_foliage(Picture& picture, Rect crown, Colour colour, Dice& dice) {
    // The tufts leave gaps between them, and what shows there is this darker ellipse, so it has to
    // be painted first.
    constexpr int TUFTS = 70;
    fill_ellipse(picture, {crown.x + 2, crown.y + 2, crown.width - 4, crown.height - 4}, mix(colour, BLACK, 0.45f));
    for (int tuft = 0; tuft < TUFTS; tuft++) {
        const Triple way = dice.direction();
        // A component of -1 puts the tuft's 12 x 9 box at the crown's left or top edge, and 1 puts
        // it flush with the opposite edge. In a crown 58 wide the offsets run from 0 to 46.
        const Point at = {crown.x + int(float(crown.width - 12) * (way.x + 1) / 2),
                          crown.y + int(float(crown.height - 9) * (way.y + 1) / 2)};
        // Left and up are negative, so a tuft at (-0.6, -0.6) gets 0.3 and takes 30% cream. At the
        // lower right the sign flips and the same amount darkens it.
        const float light = -(way.x + way.y) / 4;
        fill_ellipse(picture, {at.x, at.y, 12, 9}, light > 0 ? mix(colour, CREAM, light) : mix(colour, BLACK, -light));
    }
}

void paint_bush(Picture& picture, const Season& season, Dice& dice) {
    add_foliage(picture, {3, 6, 58, 58}, season.leaves, dice);
    for (int blossom = 0; blossom < 14; blossom++)
        fill_ellipse(picture, {int(dice.between(12, 48)), int(dice.between(14, 52)), 4, 5}, PLUMAGES[2]);
}

void paint_oak(Picture& picture, const Season& season, Dice& dice) {
    // The trunk comes first because the crown, which reaches down to row 46, must hide its top.
    fill_polygon(picture, {{25, 63}, {29, 54}, {29, 30}, {35, 30}, {35, 54}, {39, 63}}, rgb(0x684830));
    add_foliage(picture, {3, 3, 58, 44}, mix(season.leaves, season.other_leaves, 0.6f), dice);
}

void paint_poplar(Picture& picture, const Season& season, Dice& dice) {
    fill_rect(picture, {28, 44, 8, 20}, rgb(0x887058));
    add_foliage(picture, {10, 3, 44, 50}, season.other_leaves, dice);
}

void paint_pennant(Picture& picture, const Season&, Dice&) {
    fill_rect(picture, {10, 5, 5, 59}, CREAM);
    fill_ellipse(picture, {7, 2, 11, 5}, GOLD);
    fill_polygon(picture, {{15, 7}, {60, 17}, {15, 26}}, PLUMAGES[3]);
    fill_polygon(picture, {{15, 14}, {48, 17}, {15, 19}}, GOLD);
}

void paint_onlookers(Picture& picture, const Season&, Dice& dice) {
    constexpr Colour SKINS[] = {rgb(0xFFD2A8), rgb(0xC98F66), rgb(0xE8B088)},
                     HAIRS[] = {rgb(0x302830), rgb(0xB4552A), rgb(0xE0C868)};
    // The middle figure is painted last, so it stands in front of the two at its sides.
    for (int x : {5, 41, 23}) {
        // The cast drops the fraction, so a draw below 3 picks entry 0, 1 or 2. Adding or moving a
        // draw changes everything drawn after it.
        const Colour skin = SKINS[int(dice.between(0, 3))], shirt = PLUMAGES[int(dice.between(0, 6))];
        const int top = int(dice.between(5, 14));
        for (int leg : {4, 10}) fill_rect(picture, {x + leg, 46, 4, 18}, rgb(0x404868));
        // The height takes up the random top: with top at 10 the shirt runs from row 28 for 20
        // rows. It always ends at row 48, two rows over the legs.
        fill_gradient(picture, {x + 3, top + 18, 12, 30 - top}, shirt, mix(shirt, BLACK, 0.3f));
        fill_rect(picture, {x, top + 20, 3, 14}, skin);
        fill_rect(picture, {x + 16, top + 2, 3, 20}, skin);  // waving
        // The face lies six rows lower than the hair and covers the rest of it, which leaves a
        // fringe on top.
        fill_ellipse(picture, {x + 2, top, 14, 16}, HAIRS[int(dice.between(0, 3))]);
        fill_ellipse(picture, {x + 3, top + 6, 12, 13}, skin);
        for (int eye : {6, 10}) fill_rect(picture, {x + eye, top + 10, 2, 3}, INK);
    }
}

// It is added to what lies behind it.
void paint_glow(Picture& picture, const Season&, Dice&) {
    for (int y = 0; y < SIDE; y++) {
        for (int x = 0; x < SIDE; x++) {
            // The strength reaches 0 at 29 pixels from the centre, before the nearest edge at
            // 31.5, so no square outline shows. Squaring it makes the rim softer: 0.5 becomes
            // 0.25.
            const float strength = ramp(29, 0, std::hypot(x - 31.5f, y - 31.5f));
            if (strength > 0) picture.set(x, y, mix(BLACK, rgb(0xC0E090), strength * strength));
        }
    }
}

// The motif's number is the index here, so the order must be that of the Motif enumeration.
constexpr void (*PAINTER_OF_MOTIF[])(Picture&, const Season&, Dice&) = {paint_bush,    paint_oak,       paint_poplar,
                                                                        paint_pennant, paint_onlookers, paint_glow};

}  // namespace

// The game loads them all, also those that no sprite of ours shows.
std::vector<ArchiveMember> sprite_pictures(const CoursePlan& plan) {
    std::vector<ArchiveMember> members;
    for (int number = 0; number < plan.sprite_pictures; number++) {
        // The first row with this picture decides the motif, and a number without a row gets the
        // pennant.
        const auto row = std::ranges::find(plan.sprites, number, &SpriteRow::picture);
        Picture picture(SIDE, SIDE);
        // Seeding with the number gives each picture the same look on every run, whatever is
        // painted before it.
        Dice dice = {number};
        PAINTER_OF_MOTIF[int(row == plan.sprites.end() ? Motif::Pennant : row->motif)](picture, plan.season, dice);
        const Bytes file = encode_tex(picture);
        for (const char* first : {plan.first_large_sprite, plan.first_small_sprite})
            members.push_back({file_name(first, number) + ".tex", file});
    }
    return members;
}

}  // namespace sample::race
