#include "sample/content/rooms/room_pictures.h"

#include "sample/content/rooms/room_scenes.h"
#include "sample/content/rooms/rooms.h"
#include "sample/formats/background.h"
#include "sample/formats/tex.h"

namespace sample {
namespace {

constexpr Rect SQUARE_AREA = {-160, -112, 320, 224}, WOOD_AREA = {-320, -112, 640, 224};
constexpr int TILE = 16, MIST_TILE = 32;

// ---- Colours

int five_bits(int channel) { return (channel * 31 + 127) / 255; }

uint16_t colour_555(Colour colour) {
    int word = five_bits(colour.r) | five_bits(colour.g) << 5 | five_bits(colour.b) << 10;
    return colour == CLEAR ? 0 : word == 0 ? 0x8000 : word;
}

uint16_t colour_565(Colour colour) { return colour == CLEAR ? 0 : pixel_565(colour) == 0 ? 0x0821 : pixel_565(colour); }

Picture with_one_palette(const Picture& picture) {
    IndexedPicture indexed = quantise(dither_to_bits(picture, 5), 256, false);
    for (Colour& colour : indexed.palette)
        for (uint8_t* channel : {&colour.r, &colour.g, &colour.b}) *channel = five_bits(*channel) * 255 / 31;
    Picture reduced(picture.width, picture.height);
    std::ranges::transform(indexed.indices, reduced.pixels.begin(), [&](int index) { return indexed.palette[index]; });
    return reduced;
}

// Both pictures side by side, to share a palette.
Picture joined(const Picture& left, const Picture& right) {
    Picture both(left.width + right.width, left.height);
    draw_picture(both, {0, 0}, left);
    draw_picture(both, {left.width, 0}, right);
    return both;
}

// For light that is added: what adds nothing needs no tile.
Picture without_black(Picture picture) {
    std::ranges::replace(picture.pixels, BLACK, CLEAR);
    return picture;
}

// ---- The pictures

Picture open_door() {
    // Both states are painted over the same area, so that they differ only where the door's light falls.
    constexpr Rect AROUND = {-128, -112, 112, 96};
    Picture shut = paint_scene(square_scene(false), AROUND).picture;
    Painting open = paint_scene(square_scene(true), AROUND);
    Picture changes(SQUARE_AREA.width, SQUARE_AREA.height);
    for (int y = 0; y < AROUND.height; y++) {
        for (int x = 0; x < AROUND.width; x++) {
            Colour before = shut.at(x, y), after = open.picture.at(x, y);
            bool hidden = open.objects[y * AROUND.width + x] != 0;
            if (!hidden && std::abs(before.r - after.r) + std::abs(before.g - after.g) > 4)
                changes.set(x + AROUND.x - SQUARE_AREA.x, y + AROUND.y - SQUARE_AREA.y, after);
        }
    }
    return changes;
}

Picture lamp_glow() {
    Triple lantern = seen_at(ROOM_CAMERA, SQUARE_LANTERN);
    Picture glow(SQUARE_AREA.width, SQUARE_AREA.height);
    for (int y = 0; y < glow.height; y++) {
        for (int x = 0; x < glow.width; x++) {
            float distance = std::hypot(SQUARE_AREA.x + x + 0.5f - lantern.x, SQUARE_AREA.y + y - 1.5f - lantern.y);
            float near = std::max(1 - distance / 26, 0.0f);
            glow.set(x, y, mix(BLACK, rgb(0x805420), near * near));
        }
    }
    return without_black(dither_to_bits(glow, 5));
}

Picture mist() {
    Picture veils(PAGE_SIDE, PAGE_SIDE);
    for (int y = 0; y < PAGE_SIDE; y++) {
        for (int x = 0; x < PAGE_SIDE; x++) {
            float drift = y + 30 * noise(x / 64.0f, y / 64.0f, 4);
            float thickness = 0.7f * noise(x / 128.0f, drift / 30 + 1, 2) + 0.3f * noise(x / 32.0f, drift / 11, 8);
            veils.set(x, y, mix(BLACK, rgb(0x181E22), ramp(0.35f, 0.9f, thickness)));
        }
    }
    return without_black(dither_to_bits(veils, 6));
}

// ---- Cutting them into tiles

// A picture as the pages hold it: indices or colours, 0 where it is clear.
struct Texels {
    Rect area;
    std::vector<uint16_t> values;
};

Texels direct_texels(const Picture& picture, Rect area) {
    Texels texels = {area};
    std::ranges::transform(picture.pixels, std::back_inserter(texels.values), colour_565);
    return texels;
}

Texels indexed_texels(const IndexedPicture& picture, int left, Rect area) {
    Texels texels = {area};
    for (int y = 0; y < area.height; y++) {
        auto row = picture.indices.begin() + y * picture.width + left;
        texels.values.insert(texels.values.end(), row, row + area.width);
    }
    return texels;
}

std::vector<uint16_t> palette_row(const IndexedPicture& picture) {
    std::vector<uint16_t> row;
    std::ranges::transform(picture.palette, std::back_inserter(row), colour_555);
    return row;
}

// What the depth buffer holds for that depth, with the field's near and far planes.
double z_of_depth(double depth) { return 1.001565 * (1 - 50 / depth); }

// Adds a tile like `model` for each square of the picture that isn't all clear, on the first free place from the
// model's page on. With `depths`, each gets the mean depth of its pixels.
void cut(const Texels& texels, const Tile& model, TileLayer& layer, Background& background,
         std::span<const float> depths = {}) {
    constexpr int ACROSS = PAGE_SIDE / TILE, PLACES = ACROSS * ACROSS;
    const Rect area = texels.area;
    for (int top = 0; top < area.height; top += TILE) {
        for (int left = 0; left < area.width; left += TILE) {
            std::vector<Point> pixels;
            double depth_sum = 0;
            for (int i = 0; i < TILE * TILE; i++) {
                int at = (top + i / TILE) * area.width + left + i % TILE;
                if (texels.values[at] == 0) continue;
                pixels.push_back({i % TILE, i / TILE});
                if (!depths.empty()) depth_sum += depths[at];
            }
            if (pixels.empty()) continue;

            Tile tile = model;
            int place = 0;
            while ((place = std::ranges::count(layer.tiles, tile.page, &Tile::page)) == PLACES) tile.page++;
            tile.x = area.x + left, tile.y = area.y + top;
            tile.u = place % ACROSS * TILE, tile.v = place / ACROSS * TILE;
            if (!depths.empty()) tile.z = z_of_depth(depth_sum / pixels.size());
            layer.tiles.push_back(tile);

            TilePage& page = background.pages[tile.page];
            page.texel_bytes = background.paletted ? 1 : 2;
            for (auto [x, y] : pixels)
                page.texels[(tile.v + y) * PAGE_SIDE + tile.u + x] = texels.values[(top + y) * area.width + left + x];
        }
    }
}

// The whole picture goes to the back, and each thing that people can stand behind once more to the cover.
void cut_painting(const Painting& painting, const Texels& texels, int first_page, int cover_page,
                  Background& background) {
    cut(texels, {.page = first_page}, background.back, background);
    for (int object = 1; object <= std::ranges::max(painting.objects); object++) {
        Texels own = texels;
        for (size_t i = 0; i < own.values.size(); i++)
            if (painting.objects[i] != object) own.values[i] = 0;
        cut(own, {.page = cover_page}, background.cover, background, painting.depths);
    }
    background.cover.first_page = first_page;
    background.cover.end_page = cover_page + 1;
}

// For a room as large as the square in which nothing moves.
FieldPictures still_sections(const Scene& scene) {
    constexpr int FIRST_PAGE = 26, COVER_PAGE = 28;
    const Painting painting = paint_scene(scene, SQUARE_AREA);
    Background background;
    cut_painting(painting, direct_texels(dither_to_bits(painting.picture, 6), SQUARE_AREA), FIRST_PAGE, COVER_PAGE,
                 background);
    return {encode_palettes({}), encode_background(background)};
}

}  // namespace

SquarePicture square_picture() {
    Painting painting = paint_scene(square_scene(false), SQUARE_AREA);
    painting.picture = with_one_palette(painting.picture);
    auto [left, top, width, height] = SQUARE_AREA;
    Picture lights = with_one_palette(joined(open_door(), lamp_glow()));
    return {painting, crop(lights, {0, 0, width, height}), crop(lights, {width, 0, width, height})};
}

WoodPicture wood_picture() {
    Painting painting = paint_scene(wood_scene(), WOOD_AREA);
    painting.picture = dither_to_bits(painting.picture, 6);
    return {painting, mist()};
}

FieldPictures square_sections() {
    constexpr int COVER_PAGE = 2, GLOW_PAGE = 15;
    constexpr double BEHIND_EVERYBODY = 1450, BEFORE_THE_LANTERN = 1120;
    SquarePicture square = square_picture();
    IndexedPicture whole = quantise(square.painting.picture);
    IndexedPicture lights = quantise(joined(square.open_door, square.lamp_glow));

    Background background = {.paletted = true, .colour_keys = {true, true}};
    cut_painting(square.painting, indexed_texels(whole, 0, SQUARE_AREA), 0, COVER_PAGE, background);
    Tile door = {
        .page = COVER_PAGE, .palette = 1, .z = z_of_depth(BEHIND_EVERYBODY), .parameter = GROUP_DOOR, .mask = 1};
    cut(indexed_texels(lights, 0, SQUARE_AREA), door, background.cover, background);
    Tile glow = {.page = GLOW_PAGE,
                 .palette = 1,
                 .z = z_of_depth(BEFORE_THE_LANTERN),
                 .parameter = GROUP_LAMP,
                 .mask = 1,
                 .blend_flag = 1};
    cut(indexed_texels(lights, SQUARE_AREA.width, SQUARE_AREA), glow, background.cover, background);
    return {encode_palettes({palette_row(whole), palette_row(lights)}), encode_background(background)};
}

FieldPictures wood_sections() {
    constexpr int FIRST_PAGE = 26, COVER_PAGE = 29, MIST_PAGE = 33;
    WoodPicture wood = wood_picture();
    Background background;
    cut_painting(wood.painting, direct_texels(wood.painting.picture, WOOD_AREA), FIRST_PAGE, COVER_PAGE, background);

    background.pages[MIST_PAGE] = {MIST_TILE, 2, direct_texels(wood.mist, {}).values};
    for (int y = 0; y < PAGE_SIDE; y += MIST_TILE) {
        for (int x = 0; x < 2 * PAGE_SIDE; x += MIST_TILE) {
            background.upper.tiles.push_back({.x = WOOD_AREA.x + x,
                                              .y = WOOD_AREA.y + y,
                                              .page = MIST_PAGE,
                                              .u = x % PAGE_SIDE,
                                              .v = y,
                                              .parameter = GROUP_MIST,
                                              .mask = 1,
                                              .blend_flag = 1});
        }
    }
    return {encode_palettes({}), encode_background(background)};
}

FieldPictures fair_sections() { return still_sections(fair_scene()); }
FieldPictures yard_sections() { return still_sections(yard_scene()); }

FieldPictures blank_sections() { return {encode_palettes({}), encode_background({})}; }

}  // namespace sample
