// The ride's nine pictures. The game stretches each over a rectangle of its own, whatever its size.
#include "sample/capitals.h"
#include "sample/content/minigames/coaster.h"
#include "sample/content/minigames/coaster_shapes.h"
#include "sample/font.h"
#include "sample/formats/tex.h"

namespace sample::flyer {
namespace {

constexpr Colour NIGHT = rgb(0x181440), OUTLINE = rgb(0x100C24), BRASS = rgb(0xE0A848);

// Its width runs along eight points of the track, in either direction.
// The rails lie on the very edges: the drivers that map it without perspective bend every other line.
Picture rail() {
    Picture picture(128, 64);
    for (int x = 10; x < 128; x += 32) {
        fill_rect(picture, {x, 0, 12, 64}, rgb(0x684058));
        fill_rect(picture, {x + 2, 2, 8, 60}, rgb(0xA06C68));
    }
    for (int y : {0, 59}) fill_rect(picture, {0, y, 128, 5}, rgb(0xB06838));
    for (int y : {0, 61}) fill_rect(picture, {0, y, 128, 3}, rgb(0xFFE0A0));
    return picture;
}

Picture sight() {
    Picture picture(64, 64);
    for (auto [inset, colour] : {std::pair{6, OUTLINE}, {8, MINT}, {12, OUTLINE}, {14, CLEAR}})
        fill_ellipse(picture, {inset, inset, 64 - 2 * inset, 64 - 2 * inset}, colour);
    for (auto [grown, colour] : {std::pair{2, OUTLINE}, {0, WHITE}}) {
        for (Rect bar : {Rect{30, 2, 4, 18}, {30, 44, 4, 18}, {2, 30, 18, 4}, {44, 30, 18, 4}, {30, 30, 4, 4}})
            fill_rect(picture, {bar.x - grown, bar.y - grown, bar.width + 2 * grown, bar.height + 2 * grown}, colour);
    }
    return picture;
}

// From the muzzle at the top to the sight at the bottom. The three have their pulses in different places.
Picture beam(int phase) {
    Picture picture(32, 64);
    for (int y = 0; y < 64; y++) {
        for (int x = 0; x < 32; x++) {
            // The beam's one triangle has its tip in the bottom left corner.
            const float across = std::min((x + 0.5f) / (32 - y * 0.48f), 1.0f), core = 1 - std::abs(2 * across - 1);
            const float pulse = 0.8f + 0.2f * std::sin(y * 0.4f - phase * 2.1f);
            picture.set(x, y, dimmed(mix(FESTIVE[2 + phase % 2], WHITE, core * core), (0.25f + 0.75f * core) * pulse));
        }
    }
    return picture;
}

// A caption of 47 texels, which is shown 39 units wide, and ten digits of 16. The plate ends above the lowest third.
Picture score() {
    // Their dots are two units wide: at 320x240 single ones would get lost.
    constexpr std::string_view CAPTION[] = {"##.#.###.#..#..", "###.#..#..#..#.", ".###...#...###."};  // PTS
    constexpr int LEFT = 4, TOP = 7, LETTER_ROWS = 5, LETTER_COLUMNS = 3;
    Picture picture(256, 64);
    for (int x = 0; x < 47; x++) {
        const int dot = (2 * x + 1) * 39 / 94 / 2 - LEFT / 2, letter = dot / (LETTER_COLUMNS + 1),
                  column = dot % (LETTER_COLUMNS + 1);
        if (dot < 0 || letter >= std::ssize(CAPTION) || column == LETTER_COLUMNS) continue;
        for (int row = 0; row < LETTER_ROWS; row++)
            if (CAPTION[letter][LETTER_COLUMNS * row + column] == '#')
                fill_rect(picture, {x, TOP + 4 * row, 1, 4}, BRASS);
    }
    for (int digit = 0; digit < 10; digit++) {
        const DotGlyph& glyph = font_glyph('0' + digit - ' ');
        for (int rim : {1, 0}) {
            for (int dot = 0; dot < FONT_HEIGHT * FONT_MAX_WIDTH; dot++) {
                const int row = dot / FONT_MAX_WIDTH, column = dot % FONT_MAX_WIDTH;
                const Rect area = {56 + 16 * digit - glyph.width + 2 * column - rim, 3 + 4 * row - 2 * rim, 2 + 2 * rim,
                                   4 + 4 * rim};
                if (glyph.dots[row][column]) fill_rect(picture, area, rim ? OUTLINE : mix(WHITE, AMBER, row / 7.0f));
            }
        }
    }
    return picture;
}

Picture plate() {
    Picture picture(256, 64);
    for (auto [inset, colour] : {std::pair{0, OUTLINE}, {2, BRASS}, {6, NIGHT}}) {
        const int height = 62 - 2 * inset;
        for (int x : {inset, 256 - inset - (32 - inset)}) fill_ellipse(picture, {x, inset, 32 - inset, height}, colour);
        fill_rect(picture, {16, inset, 224, height}, colour);
    }
    return picture;
}

Picture pause() {
    Picture picture(256, 64, NIGHT);
    draw_capitals_centred(picture, 128, 44, "PAUSED",
                          {.size = 28, .top = WHITE, .bottom = AMBER, .spacing = 0.25f, .weight = 1.3f});
    std::ranges::replace(picture.pixels, NIGHT, CLEAR);
    return picture;
}

// The gauge shows through it, from the 6th to the 134th of its 140 units.
Picture gauge_frame() {
    Picture picture(32, 256);
    fill_rect(picture, {0, 6, 32, 244}, dimmed(BRASS, 0.55f));
    fill_rect(picture, {3, 8, 26, 240}, BRASS);
    fill_ellipse(picture, {6, 0, 20, 14}, BRASS);
    fill_ellipse(picture, {6, 242, 20, 14}, BRASS);
    fill_rect(picture, {6, 11, 20, 234}, CLEAR);
    for (int y : {69, 127, 186}) fill_rect(picture, {6, y, 20, 2}, BRASS);  // where the damage falls by one
    return picture;
}

}  // namespace

std::vector<ArchiveMember> pictures() {
    const std::pair<const char*, Picture> named[] = {{"rail", rail()},   {"sight", sight()}, {"beam1", beam(0)},
                                                     {"beam2", beam(1)}, {"beam3", beam(2)}, {"score", score()},
                                                     {"co1", plate()},   {"pause", pause()}, {"waku2", gauge_frame()}};
    std::vector<ArchiveMember> members;
    for (const auto& [name, picture] : named) members.push_back({name + std::string(".tex"), encode_tex(picture)});
    return members;
}

}  // namespace sample::flyer
