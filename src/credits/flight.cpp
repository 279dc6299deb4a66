/*
 * Moves strips of lettering across the screen two by two and fades them once they have met.
 * credits_pieces_build turns the route and strip tables into pieces measured in screen pixels.
 * Then, frame by frame, credits_group_fade hands out the current group with its colours, and
 * credits_pieces_move brings that group nearer to its targets. The two work through the shared
 * NameFlight: the move sets `arrived`, the fade waits for it, and a finished fade passes the turn
 * to the next group.
 */
#include "credits/flight.h"

#include <algorithm>
#include <cstdlib>

#include "graphics/colour.h"

namespace {

constexpr int SPEED = 4;
constexpr int FADE_STEP = 4, FADE_END = 256;
// Compared with ==, so it must be a multiple of FADE_STEP: the level goes 0, 4, 8 and stands at
// 12.
constexpr int HOLD_AT_LEVEL = 3 * FADE_STEP;  // the fourth frame of the fade is the one that stands
constexpr Ticks HOLD_TIME = TICKS_PER_SECOND;
constexpr int SHADOW_ALPHA = 0xA0, SHADOW_FADES_ABOVE = 91;
constexpr int LARGE_GROUP = 18;  // has four pieces, all others two

// In 320 x 240 units. Even pieces move along x, odd ones along y.
struct Route {
    int picture_start, shadow_start, picture_target, shadow_target, across;
};

// Eight pieces make four groups: top right, bottom left, top left, bottom right. Those on the right are indented.
struct Indents {
    int top_first, top_second, bottom_first, bottom_second;
};
// One row for eight pieces. The zeros are never picked: pieces 38 and 39 have routes of their own,
// and the last row ends at piece 59.
constexpr Indents BLOCK_INDENTS[] = {
    {258, 187, 245, 220}, {254, 215, 196, 240}, {244, 197, 224, 190}, {214, 247, 224, 220},
    {224, 200, 0, 0},     {204, 247, 244, 200}, {224, 240, 244, 244}, {204, 207, 0, 0},
};

Route credits_piece_layout(int piece) {
    if (piece == 38) return {-304, 656, 16, 16, 56};
    if (piece == 39) return {-144, 336, 72, 73, 16};
    const Indents& x = BLOCK_INDENTS[piece / 8];
    const Route block[8] = {
        {368, -272, x.top_first, x.top_first + (piece == 0 ? 2 : 1), 8},
        {-144, 336, 40, 41, x.top_second},
        {-304, 656, 16, 17, 200},
        {480, -480, 168, 169, 16},
        {-304, 656, 16, 16, 8},
        {-144, 336, 40, 41, 16},
        {336, -304, x.bottom_first, x.bottom_first + 1, 200},
        {480, -160, 168, 169, x.bottom_second},
    };
    return block[piece % 8];
}

struct Strip {
    int slot, top, height;
};

struct OddStrip {
    int piece;
    Strip large, small;
};
constexpr OddStrip ODD_STRIPS[] = {
    {37, {9, 64, 39}, {4, 160, 22}},   {38, {9, 102, 39}, {4, 186, 22}}, {39, {9, 141, 39}, {4, 220, 22}},
    {54, {14, 0, 64}, {7, 0, 38}},     {56, {14, 128, 54}, {7, 64, 26}}, {57, {14, 184, 72}, {7, 90, 44}},
    {58, {15, 128, 72}, {7, 192, 38}}, {59, {15, 64, 64}, {7, 160, 32}},
};

// Strips lie in their picture as they do on the screen, where a bottom group's second piece is the upper one.
Strip strip_of(int piece, int shift) {
    if (auto odd = std::ranges::find(ODD_STRIPS, piece, &OddStrip::piece); odd != std::end(ODD_STRIPS))
        return shift ? odd->small : odd->large;
    const int height = 64 >> shift, per_picture = 4 << shift;
    // Swaps the pieces of a bottom group. Piece 6 at full size gets slot 6 / 4 = 1 and place 7, so
    // its top is 3 * 64 = 192; at half size, slot 0 and top 7 * 32 = 224.
    const int place = piece % 4 < 2 ? piece : piece ^ 1;
    return {piece / per_picture, place % per_picture * height, height};
}

std::span<CreditsPiece> group_pieces(NameFlight& flight) {
    // Groups after the large one start two pieces later: group 18 has pieces 36 to 39, group 19
    // starts at 2 * 19 + 2 = 40.
    const int first = 2 * flight.group + (flight.group > LARGE_GROUP ? 2 : 0);
    return std::span(flight.pieces).subspan(first, flight.group == LARGE_GROUP ? 4 : 2);
}

int way_left(const FlyingLayer& layer) { return std::abs(layer.target - layer.along); }
// The clamp shortens the last step, so a layer lands exactly on its target and the tests for 0
// left can come true.
void approach(int speed, FlyingLayer& layer) { layer.along += std::clamp(layer.target - layer.along, -speed, speed); }

void credits_piece_move(int speed, CreditsPiece& piece) {
    approach(speed, piece.shadow);
    // At full size the shadow of piece 0 has 1063 pixels to go and its picture 220. The picture
    // stands still until the shadow is within 220, and at equal speed they then arrive almost
    // together.
    if (way_left(piece.shadow) <= piece.lead) approach(speed, piece.picture);
}

}  // namespace

NameFlight credits_pieces_build(int shift) {
    NameFlight flight;
    flight.speed = SPEED >> shift;
    const int scale = 2 >> shift;
    for (int i = 0; i < CREDITS_PIECE_COUNT; i++) {
        const Route route = credits_piece_layout(i);
        const Strip strip = strip_of(i, shift);
        CreditsPiece& piece = flight.pieces[i];
        piece = {.picture = {route.picture_start * scale, route.picture_target * scale, route.across * scale},
                 .shadow = {route.shadow_start * scale + 1, route.shadow_target * scale, route.across * scale + 1},
                 .vertical = i % 2 == 1,
                 .slot = strip.slot,
                 .top = strip.top,
                 .height = strip.height};
        piece.lead = way_left(piece.picture);
        piece.follow = way_left(piece.shadow);
    }
    return flight;
}

FlightView credits_group_fade(Ticks now, NameFlight& flight) {
    if (flight.group >= CREDITS_GROUP_COUNT) return {};
    const int level = flight.fade_level;
    // The empty view leaves one frame without names and keeps credits_pieces_move from touching
    // the new group before it has been drawn.
    if (level >= FADE_END) {
        flight.group++;
        flight.arrived = false;
        flight.fade_level = 0;
        flight.hold_until.reset();
        return {};
    }
    // Without the second test the deadline would be put off in each frame that waits at this
    // level.
    if (level == HOLD_AT_LEVEL && !flight.hold_until) flight.hold_until = now + HOLD_TIME;
    if (flight.arrived && now >= flight.hold_until.value_or(now)) flight.fade_level += FADE_STEP;

    const int light = 255 - level;
    return {group_pieces(flight), colour_argb(level > SHADOW_FADES_ABOVE ? FADE_END - level : SHADOW_ALPHA, 0, 0, 0),
            colour_argb(light, light, light, light)};
}

void credits_pieces_move(const FlightView& shown, NameFlight& flight) {
    if (shown.pieces.empty()) return;
    const std::span<CreditsPiece> pieces = group_pieces(flight);
    for (size_t i = 0; i < pieces.size(); i += 2) {
        CreditsPiece &first = pieces[i], &second = pieces[i + 1];
        credits_piece_move(flight.speed, first);
        // The same trick between two pieces: the second waits until the first one's shadow has no
        // further to go than its own.
        if (way_left(first.shadow) <= second.follow) credits_piece_move(flight.speed, second);
        // The last pair has the say.
        flight.arrived = way_left(first.shadow) == 0 && way_left(second.shadow) == 0 && way_left(second.picture) == 0;
    }
}
