/*
 * Paints the rooms' scenes and cuts them into the tiles and pages of a field's background. A scene
 * becomes a Painting, with an object number and a depth for each pixel; its colours become Texels,
 * either palette indices or direct colours, and `cut` spreads these over the pages. The whole
 * picture goes to the back layer, and things that can hide people go once more to the cover at
 * their own depth. Lights and the open door are separate tiles with a parameter and a mask.
 * Throughout, a texel of 0 means clear, and each layer needs pages of its own.
 */
#include "sample/content/rooms/room_pictures.h"

#include "sample/content/rooms/room_scenes.h"
#include "sample/content/rooms/rooms.h"
#include "sample/formats/background.h"
#include "sample/formats/tex.h"

namespace sample {
namespace {

// Both areas are centred on the origin, and their sides are multiples of TILE. `cut` relies on
// that, as it reads whole squares without checking the edge: 320 by 224 gives 20 by 14 tiles, 640
// by 224 gives 40 by 14.
constexpr Rect SQUARE_AREA = {-160, -112, 320, 224}, WOOD_AREA = {-320, -112, 640, 224};
constexpr int TILE = 16, MIST_TILE = 32;

// ---- Colours

int five_bits(int channel) { return (channel * 31 + 127) / 255; }

// Red is in the lowest bits. Since 0 means clear, a colour that rounds to 0 gets the top bit
// instead and stays visible: a channel of 4 rounds to 0, one of 5 to 1.
uint16_t colour_555(Colour colour) {
    int word = five_bits(colour.r) | five_bits(colour.g) << 5 | five_bits(colour.b) << 10;
    return colour == CLEAR ? 0 : word == 0 ? 0x8000 : word;
}

// All 16 bits hold colour here, so black can't be marked by a spare one. It becomes 0x0821, which
// is one step in each channel.
uint16_t colour_565(Colour colour) { return colour == CLEAR ? 0 : pixel_565(colour) == 0 ? 0x0821 : pixel_565(colour); }

// Leaves at most 256 colours, with each channel on a step that five bits can hold. A channel of
// 131 is step 16, and 16 * 255 / 31 is 131 again, so colour_555 loses nothing of it later.
Picture with_one_palette(const Picture& picture) {
    IndexedPicture indexed = quantise(picture, 256, false);
    for (Colour& colour : indexed.palette)
        for (uint8_t* channel : {&colour.r, &colour.g, &colour.b}) *channel = five_bits(*channel) * 255 / 31;
    Picture reduced(picture.width, picture.height);
    std::ranges::transform(indexed.indices, reduced.pixels.begin(), [&](int index) { return indexed.palette[index]; });
    return reduced;
}

// Pictures of the square side by side, to share a palette.
Picture joined(const std::vector<Picture>& pictures) {
    Picture row(int(pictures.size()) * SQUARE_AREA.width, SQUARE_AREA.height);
    for (size_t i = 0; i < pictures.size(); i++) draw_picture(row, {int(i) * SQUARE_AREA.width, 0}, pictures[i]);
    return row;
}

// For light that is added: what adds nothing needs no tile.
Picture without_black(Picture picture) {
    // Only exact black goes, so callers dither first and take the black out afterwards.
    std::ranges::replace(picture.pixels, BLACK, CLEAR);
    return picture;
}

// ---- The pictures

// What has to be added to the one colour for the other.
Colour light_added(Colour before, Colour after) {
    // Added light can't darken, so a channel that would have to fall gets 0: from (100, 80, 60) to
    // (160, 90, 50) it gives (60, 10, 0).
    auto more = [&](auto channel) { return uint8_t(std::max(after.*channel - before.*channel, 0)); };
    return {more(&Colour::r), more(&Colour::g), more(&Colour::b)};
}

// Compares the scene with the door shut and open, and keeps the pixels that differ. By day these
// are the new colours themselves, at dusk only the light to be added. The result is as large as
// the square, so a pixel at x = 0 of AROUND lands at 32.
Picture open_door(bool at_dusk) {
    // Both states are painted over the same area, so that they differ only where the door's light falls.
    constexpr Rect AROUND = {-128, -112, 112, 96};
    Picture shut = paint_scene(square_scene(false, at_dusk), AROUND).picture;
    Painting open = paint_scene(square_scene(true, at_dusk), AROUND);
    Picture changes(SQUARE_AREA.width, SQUARE_AREA.height);
    for (int y = 0; y < AROUND.height; y++) {
        for (int x = 0; x < AROUND.width; x++) {
            Colour before = shut.at(x, y), after = open.picture.at(x, y);
            // Pixels of numbered objects are left out, or the door's light would be cut as if it
            // lay on things that have cover tiles of their own.
            bool hidden = open.objects[y * AROUND.width + x] != 0;
            if (!hidden && std::abs(before.r - after.r) + std::abs(before.g - after.g) > 4)
                changes.set(x + AROUND.x - SQUARE_AREA.x, y + AROUND.y - SQUARE_AREA.y,
                            at_dusk ? light_added(before, after) : after);
        }
    }
    return changes;
}

// The strength falls with the square of the nearness: full in the middle, a quarter at half the
// radius, nothing from the radius on. Distances are measured from the middle of each pixel, in the
// same screen coordinates as `area`.
Picture glow_around(Triple place, float radius, Colour colour, Rect area, int green_bits) {
    const Triple middle = seen_at(ROOM_CAMERA, place);
    Picture glow = picture_of(area.width, area.height, [&](int x, int y) {
        float distance = std::hypot(area.x + x + 0.5f - middle.x, area.y + y + 0.5f - middle.y);
        float near = std::max(1 - distance / radius, 0.0f);
        return mix(BLACK, colour, near * near);
    });
    return without_black(dither_to_bits(glow, green_bits));
}

Picture mist() {
    Picture veils(PAGE_SIDE, PAGE_SIDE);
    for (int y = 0; y < PAGE_SIDE; y++) {
        for (int x = 0; x < PAGE_SIDE; x++) {
            // Bends the rows, so that the veils don't lie in straight bands. In each noise call
            // the divisor of x times the last argument makes 256; change the two together.
            float drift = y + 30 * noise(x / 64.0f, y / 64.0f, 4);
            // The weights add up to 1, which keeps the sum within the range of the noise itself.
            // It changes more slowly across than down, so the veils are drawn out sideways.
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
    // Row by row, without gaps, as wide as `area`.
    std::vector<uint16_t> values;
};

Texels direct_texels(const Picture& picture, Rect area) {
    Texels texels = {area};
    std::ranges::transform(picture.pixels, std::back_inserter(texels.values), colour_565);
    return texels;
}

// Takes one part out of a wider picture, such as one from `joined`: for the third, `left` is 640.
// Indices are copied as they are, so index 0 counts as clear whatever its colour in the palette.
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
    // A page is a square grid of places, filled row by row.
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
            // Saves a tile, and keeps the mean depth below from dividing by 0.
            if (pixels.empty()) continue;

            Tile tile = model;
            // The tiles this layer already has on the page give the next free place. Tiles of
            // other layers aren't counted, so two layers on one page would overwrite each other.
            int place = 0;
            while ((place = std::ranges::count(layer.tiles, tile.page, &Tile::page)) == PLACES) tile.page++;
            tile.x = area.x + left, tile.y = area.y + top;
            tile.u = place % ACROSS * TILE, tile.v = place / ACROSS * TILE;
            if (!depths.empty()) tile.z = z_of_depth(depth_sum / pixels.size());
            layer.tiles.push_back(tile);

            // The texel size follows `background.paletted`, which must therefore be set before the
            // first cut.
            TilePage& page = background.pages[tile.page];
            page.texel_bytes = background.paletted ? 1 : 2;
            for (auto [x, y] : pixels)
                page.texels[(tile.v + y) * PAGE_SIDE + tile.u + x] = texels.values[(top + y) * area.width + left + x];
        }
    }
}

// Each thing that people can stand behind, at its depth.
void cut_objects(const Painting& painting, const Texels& texels, const Tile& model, Background& background) {
    // Object 0 is the bare background. Objects are cut one at a time, so a square that two of them
    // share gives two tiles, each with the depth of its own pixels.
    for (int object = 1; object <= std::ranges::max(painting.objects); object++) {
        Texels own = texels;
        for (size_t i = 0; i < own.values.size(); i++)
            if (painting.objects[i] != object) own.values[i] = 0;
        cut(own, model, background.cover, background, painting.depths);
    }
}

// The whole picture goes to the back, and its objects once more to the cover.
void cut_painting(const Painting& painting, const Texels& texels, int first_page, int cover_page,
                  Background& background) {
    // The back may need a tile for every square, 280 for the square and 560 for the wood, so
    // cover_page must lie beyond the last page that these fill.
    cut(texels, {.page = first_page}, background.back, background);
    cut_objects(painting, texels, {.page = cover_page}, background);
    background.cover.first_page = first_page;
    background.cover.end_page = cover_page + 1;
}

// For a room as large as the square in which nothing moves.
FieldPictures still_sections(const Scene& scene) {
    // Colours are direct here, so the palette section stays empty.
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
    painting.picture = with_one_palette(dither_to_bits(painting.picture, 5));
    auto [left, top, width, height] = SQUARE_AREA;
    Picture dusk = paint_scene(square_scene(false, true), SQUARE_AREA).picture;
    Picture glow = glow_around(SQUARE_LANTERN - Triple(0, 0, 6), 26, rgb(0x805420), SQUARE_AREA, 5);
    // The three lights are reduced side by side, so that they fit one palette together, and then
    // cut apart in the same order.
    Picture lights = with_one_palette(joined({glow, dusk, open_door(true)}));
    auto part = [&](int index) { return crop(lights, {index * width, 0, width, height}); };
    return {painting, with_one_palette(dither_to_bits(open_door(false), 5)), part(0), part(1), part(2)};
}

WoodPicture wood_picture() {
    Painting painting = paint_scene(wood_scene(), WOOD_AREA);
    painting.picture = dither_to_bits(painting.picture, 6);
    const Triple star(FALLEN_STAR.x, FALLEN_STAR.y, 20);
    return {painting, glow_around(star, 34, rgb(0xA88C50), WOOD_AREA, 6), mist()};
}

FieldPictures square_sections() {
    constexpr int COVER_PAGE = 2, LIGHT_PAGE = 15;
    constexpr double BEHIND_EVERYBODY = 1450, BEFORE_THE_LANTERN = 1120;
    SquarePicture square = square_picture();
    IndexedPicture whole = quantise(square.painting.picture);
    IndexedPicture open_door = quantise(square.open_door);
    IndexedPicture lights = quantise(joined({square.lamp_glow, square.dusk, square.open_door_at_dusk}));
    auto lights_part = [&](int index) { return indexed_texels(lights, index * SQUARE_AREA.width, SQUARE_AREA); };

    Background background = {.paletted = true, .colour_keys = {true, true, true}};
    cut_painting(square.painting, indexed_texels(whole, 0, SQUARE_AREA), 0, COVER_PAGE, background);
    Tile door = {.page = COVER_PAGE,
                 .palette = COLOURS_OF_OPEN_DOOR,
                 .z = z_of_depth(BEHIND_EVERYBODY),
                 .parameter = GROUP_DOOR,
                 .mask = 1};
    cut(indexed_texels(open_door, 0, SQUARE_AREA), door, background.cover, background);
    Tile light = {.page = LIGHT_PAGE,
                  .palette = COLOURS_OF_DUSK,
                  .z = z_of_depth(BEFORE_THE_LANTERN),
                  .parameter = GROUP_LAMP,
                  .mask = 1,
                  .blend_flag = 1};
    cut(lights_part(0), light, background.cover, background);
    // The dusk and its open door index the same picture as the lamp's glow, but through another
    // palette number.
    light.palette = COLOURS_THAT_RISE, light.z = z_of_depth(BEHIND_EVERYBODY), light.parameter = GROUP_DUSK;
    cut(lights_part(1), light, background.cover, background);
    // The dusk tiles above lie behind everybody and so behind the cover's objects, which need the
    // dusk once more at their own depths.
    cut_objects(square.painting, lights_part(1), light, background);
    light.parameter = GROUP_DOOR;
    cut(lights_part(2), light, background.cover, background);
    // Replaces the end set by cut_painting and has to follow the last cut, since `cut` may have
    // opened further pages.
    background.cover.end_page = background.pages.rbegin()->first + 1;  // scripts change the colours of these
    return {encode_palettes({palette_row(whole), palette_row(open_door), palette_row(lights)}),
            encode_background(background)};
}

FieldPictures wood_sections() {
    constexpr int FIRST_PAGE = 26, COVER_PAGE = 29, MIST_PAGE = 33, STARLIGHT_PAGE = 34;
    constexpr double BEFORE_THE_STAR = 1235;
    WoodPicture wood = wood_picture();
    Background background;
    cut_painting(wood.painting, direct_texels(wood.painting.picture, WOOD_AREA), FIRST_PAGE, COVER_PAGE, background);

    Tile light = {.page = STARLIGHT_PAGE,
                  .z = z_of_depth(BEFORE_THE_STAR),
                  .parameter = GROUP_STARLIGHT,
                  .mask = 1,
                  .blend_flag = 1};
    cut(direct_texels(wood.starlight, WOOD_AREA), light, background.cover, background);
    // The mist fills its page in one go instead of passing through `cut`, so only its values
    // matter and the area can be empty.
    background.pages[MIST_PAGE] = {MIST_TILE, 2, direct_texels(wood.mist, {}).values};
    for (int y = 0; y < PAGE_SIDE; y += MIST_TILE) {
        // Runs over two page widths while u starts again after the first, so the same mist lies
        // twice side by side and its left and right edges meet.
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

// No palettes and no tiles, but both sections are still encoded.
FieldPictures blank_sections() { return {encode_palettes({}), encode_background({})}; }

}  // namespace sample
