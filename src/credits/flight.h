// The opening's flying names. Each is a strip of a picture, drawn twice: its shadow sets off first, the bright layer
// comes from the other side, and they meet. A group of strips arrives, stands for a second and fades.
#pragma once

#include <array>
#include <optional>
#include <span>

#include "platform/clock.h"

constexpr int CREDITS_PIECE_COUNT = 60;
constexpr int CREDITS_GROUP_COUNT = 29;
constexpr int CREDITS_STRIP_WIDTH = 256;  // at 640 x 480

// One layer moves along one axis; in pixels from the viewport's corner.
struct FlyingLayer {
    int along = 0, target = 0;
    int across = 0;
};

struct CreditsPiece {
    FlyingLayer picture, shadow;
    bool vertical = false;  // then it waits for the piece before it
    int lead = 0;           // the picture's whole way: it sets off when the shadow has no more than this left
    int follow = 0;         // the shadow's whole way
    int slot = 0;           // of the name pictures, in which the strip lies from row `top` on
    int top = 0, height = 0;

    int x(const FlyingLayer& layer) const { return vertical ? layer.across : layer.along; }
    int y(const FlyingLayer& layer) const { return vertical ? layer.along : layer.across; }
};

struct NameFlight {
    std::array<CreditsPiece, CREDITS_PIECE_COUNT> pieces;
    int speed = 0;
    int group = 0;  // CREDITS_GROUP_COUNT when all are through
    bool arrived = false;
    int fade_level = 0;
    std::optional<Ticks> hold_until;
};

NameFlight credits_pieces_build(int shift);

// What a frame shows. The pieces are those of the flight, and so valid until it moves.
struct FlightView {
    std::span<const CreditsPiece> pieces;
    uint32_t shadow_colour = 0, picture_colour = 0;
};
// Once a frame, in this order, with the drawing between them.
FlightView credits_group_fade(Ticks now, NameFlight& flight);
void credits_pieces_move(const FlightView& shown, NameFlight& flight);
