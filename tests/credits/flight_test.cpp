#include "credits/flight.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "graphics/colour.h"

namespace {

constexpr Ticks FRAME = TICKS_PER_SECOND / 60;

struct Frame {
    int group;
    size_t pieces;
    uint32_t shadow, picture;
};

std::vector<Frame> fly(NameFlight& flight) {
    std::vector<Frame> frames;
    while (flight.group < CREDITS_GROUP_COUNT && frames.size() < 30000) {
        const int group = flight.group;
        const FlightView view = credits_group_fade(FRAME * std::ssize(frames), flight);
        frames.push_back({group, view.pieces.size(), view.shadow_colour, view.picture_colour});
        credits_pieces_move(view, flight);
    }
    return frames;
}

TEST(Flight, EveryStripComesToRestOnItsTargetInBothLayouts) {
    struct Rest {
        int piece, x, y;  // at 320 x 240
    };
    constexpr Rest RESTS[] = {{0, 258, 8},    {1, 187, 40}, {2, 16, 200},  {3, 16, 168}, {14, 196, 200}, {23, 190, 168},
                              {33, 200, 40},  {37, 16, 40}, {38, 16, 56},  {39, 16, 72}, {41, 247, 40},  {54, 244, 200},
                              {55, 244, 168}, {56, 204, 8}, {57, 207, 40}, {59, 16, 168}};
    for (int shift : {0, 1}) {
        NameFlight flight = credits_pieces_build(shift);
        fly(flight);
        ASSERT_EQ(flight.group, CREDITS_GROUP_COUNT);
        EXPECT_TRUE(credits_group_fade(0, flight).pieces.empty());
        for (auto [index, x, y] : RESTS) {
            const CreditsPiece& piece = flight.pieces[index];
            EXPECT_EQ(std::pair(piece.x(piece.picture), piece.y(piece.picture)),
                      std::pair(2 * x >> shift, 2 * y >> shift))
                << index;
        }
        for (const CreditsPiece& piece : flight.pieces) {
            EXPECT_EQ(piece.picture.along, piece.picture.target);
            EXPECT_EQ(piece.shadow.along, piece.shadow.target);
            EXPECT_LT(piece.slot, 16 >> shift);
            EXPECT_LE(piece.top + piece.height, 256);
        }
    }
}

TEST(Flight, TheLayersSetOffSoThatTheyArriveTogether) {
    NameFlight flight = credits_pieces_build(0);
    const NameFlight start = flight;
    int first_picture = 0, second_shadow = 0, frames = 0;  // frames spent waiting
    for (; !flight.arrived; frames++) {
        credits_pieces_move(credits_group_fade(0, flight), flight);
        first_picture += flight.pieces[0].picture.along == start.pieces[0].picture.along;
        second_shadow += flight.pieces[1].shadow.along == start.pieces[1].shadow.along;
    }
    // The first shadow has 1063 pixels to go at 4 a frame, its picture 220, the second shadow 591.
    EXPECT_EQ(std::tuple(frames, first_picture, second_shadow), std::tuple(266, 210, 117));
}

TEST(Flight, AGroupStandsForASecondAndOnlyGetsDarker) {
    NameFlight flight = credits_pieces_build(1);
    std::vector<Frame> frames = fly(flight);
    std::erase_if(frames, [](const Frame& frame) { return frame.group != 18; });
    EXPECT_EQ(frames.back().pieces, 0u);
    frames.pop_back();
    EXPECT_EQ(frames.back().pieces, 4u);
    EXPECT_EQ(std::pair(frames.front().shadow, frames.back().shadow), std::pair(0xA0000000, 0x04000000u));
    EXPECT_TRUE(std::ranges::is_sorted(frames, std::greater{}, &Frame::picture));
    EXPECT_NEAR(std::ranges::count(frames, colour_argb(243, 243, 243, 243), &Frame::picture), 61, 1);
}

}  // namespace
