// The opening's background and logo, and the end screen: whole screens, cut into textures.
#include <algorithm>
#include <cmath>

#include "sample/capitals.h"
#include "sample/content/content.h"
#include "sample/content/opening/credits.h"
#include "sample/content/opening/dusk.h"
#include "sample/formats/tex.h"

namespace sample {
namespace {

constexpr int WIDTH = 640, HEIGHT = 480, SIDE = 256;

// One palette for the whole screen, so that its textures meet without a seam.
Picture with_one_palette(Picture picture) {
    const IndexedPicture indexed = quantise(picture);
    std::ranges::transform(indexed.indices, picture.pixels.begin(),
                           [&](uint8_t index) { return indexed.palette[index]; });
    return picture;
}

Picture sized(const Picture& large, bool small) { return small ? halve(large) : large; }

struct Cut {
    Rect from;
    Point to = {0, 0};
};

void add_texture(Archive& archive, std::string name, int width, const Picture& screen, std::vector<Cut> cuts) {
    Picture texture(width, SIDE);
    for (const Cut& cut : cuts) draw_picture(texture, cut.to, crop(screen, cut.from));
    archive.push_back({name + ".tex", encode_tex(texture)});
}

// Three across and two down, "a" to "f"; the last of each row is narrower.
void add_tiles(Archive& archive, const std::string& stem, const Picture& screen, Point corner, int last_width) {
    for (int tile = 0; tile < 6; tile++) {
        const int width = tile % 3 == 2 ? last_width : SIDE;
        add_texture(archive, stem + char('a' + tile), width, screen,
                    {{{corner.x + tile % 3 * SIDE, corner.y + tile / 3 * SIDE, width, SIDE}}});
    }
}

// A star of four long and four short rays on a ring, and a rule under the title.
void paint_emblem(Picture& picture) {
    constexpr float X = 320, Y = 150, RING = 104;
    for (int y = 20; y < 276; y++) {
        for (int x = 0; x < WIDTH; x++) {
            const float dx = std::abs(x + 0.5f - X), dy = std::abs(y + 0.5f - Y), distance = std::hypot(dx, dy);
            const float behind_title = std::clamp((dy - 34) / 30, 0.0f, 1.0f);
            const float rings = std::max(1.6f - std::abs(distance - RING), 0.9f - std::abs(distance - RING + 7));
            blend_pixel(picture, x, y, rgb(0xA8C0FF), std::min(rings, 1.0f) * behind_title);

            const float sy = std::abs(y + 0.5f - (Y - RING + 8)), rays = std::sqrt(dx) + std::sqrt(sy);
            const float diagonals = std::sqrt(std::abs(dx - sy)) + std::sqrt(dx + sy);
            blend_pixel(picture, x, y, rgb(0xFFFBE8), std::max(6.5f - rays, 5.2f - diagonals) * 0.9f);

            const float rule = (1.3f - std::abs(y + 0.5f - 203.5f)) * std::clamp((270 - dx) / 150, 0.0f, 1.0f);
            blend_pixel(picture, x, y, rgb(0xD8A860), dx > 14 ? rule : 0);
            blend_pixel(picture, x, y, rgb(0xFFE4A8), 7 - dx - std::abs(y + 0.5f - 203.5f));
        }
    }
}

// Light from the upper left makes the letters look cut.
void draw_gilt(Picture& picture, float baseline, std::string_view text, Lettering lettering) {
    const auto layer = [&](float shift, Colour top, Colour bottom) {
        lettering.top = top;
        lettering.bottom = bottom;
        draw_capitals_centred(picture, WIDTH / 2 + shift, baseline + shift, text, lettering);
    };
    layer(2, rgb(0x6A3418), rgb(0x48200F));
    layer(-1, rgb(0xFFFFF4), rgb(0xFFE0A0));
    layer(0, rgb(0xFFF0B8), rgb(0xD07C2C));
}

Picture paint_logo() {
    Picture picture(WIDTH, HEIGHT, BLACK);
    paint_emblem(picture);
    draw_gilt(picture, 186, "VELMORA", {.size = 74, .spacing = 0.07f, .weight = 1.05f});
    draw_capitals_centred(
        picture, WIDTH / 2, 432, "Follow the Evening Star",
        {.size = 17, .top = rgb(0xF0F4FF), .bottom = rgb(0xA8C0FF), .spacing = 0.15f, .weight = 1.2f});
    return picture;
}

// The landscape again, by a cold light, fading to black at the edges.
Picture paint_end_screen() {
    Picture picture(WIDTH, HEIGHT, BLACK);
    for (int y = 0; y < HEIGHT; y++) {
        for (int x = 0; x < WIDTH; x++) {
            const Colour seen = dusk_landscape().at(x, y);
            const float inside = (1 - std::pow((x - 320) / 288.0f, 4.0f)) - std::pow((y - 240) / 216.0f, 4.0f);
            const float light = (seen.r + seen.g + seen.b) / 765.0f;
            blend_pixel(picture, x, y, rgb(0x7C98C8), 0.8f * light * std::clamp(inside, 0.0f, 1.0f));
        }
    }
    draw_capitals_centred(picture, WIDTH / 2, 132, "GAME OVER",
                          {.size = 42, .top = rgb(0xFFFFFF), .bottom = rgb(0x94A8D8), .spacing = 0.2f});
    return picture;
}

}  // namespace

Picture opening_background(bool small) { return with_one_palette(sized(dusk_landscape(), small)); }

Picture opening_logo(bool small) {
    static const Picture large = paint_logo();
    return with_one_palette(clear_black(sized(large, small)));
}

Picture end_screen_picture(bool small) {
    static const Picture large = paint_end_screen();
    return with_one_palette(sized(large, small));
}

void add_opening_pictures(Archive& archive) {
    add_tiles(archive, "opback_", opening_background(false), {0, 0}, 128);
    const Picture small = opening_background(true);
    add_texture(archive, "opback1", SIDE, small, {{{0, 0, SIDE, SIDE}}});
    add_texture(archive, "opback2", 64, small, {{{SIDE, 0, 64, SIDE}}});

    const Picture logo = opening_logo(false);
    add_texture(archive, "vmrlogo_a", SIDE, logo, {{{0, 20, 256, 256}}});
    add_texture(archive, "vmrlogo_b", SIDE, logo, {{{256, 20, 256, 256}}});
    add_texture(archive, "vmrlogo_c", SIDE, logo,
                {{{512, 20, 128, 256}}, {{128, 276, 128, 64}, {128, 0}}, {{160, 408, 128, 32}, {128, 96}}});
    add_texture(archive, "vmrlogo_d", SIDE, logo, {{{256, 276, 64, 64}}, {{288, 408, 192, 32}, {0, 96}}});
    add_texture(archive, "vmrlogo", SIDE, opening_logo(true),
                {{{0, 10, 256, 128}},
                 {{256, 10, 64, 128}, {0, 128}},
                 {{64, 138, 96, 32}, {64, 128}},
                 {{80, 204, 160, 16}, {64, 176}}});
}

void add_credits(Game& game) {
    Archive& archive = game.archives["data/cd/cr_us.lgp"];
    add_opening_pictures(archive);
    add_flying_names(archive);
    add_ending(archive);
}

void add_end_screen(Game& game) {
    Archive& archive = game.archives["data/cd/disc_us.lgp"];
    add_tiles(archive, "e_over_", end_screen_picture(false), {32, 24}, 64);
    const Picture small = end_screen_picture(true);
    add_texture(archive, "e_over_la", SIDE, small, {{{16, 12, SIDE, SIDE}}});
    add_texture(archive, "e_over_lb", 32, small, {{{16 + SIDE, 12, 32, SIDE}}});
}

}  // namespace sample
