// Making texture data of a TIM image.
#include <numeric>

#include "engine/log.h"
#include "graphics/texture.h"
#include "model/tim.h"

namespace {

constexpr uint16_t SEMI_TRANSPARENT_BIT = 0x8000;
constexpr PixelFormatDesc PIXELS_CONSOLE_16 = {false, 16, 0x1F, 0x3E0, 0x7C00, SEMI_TRANSPARENT_BIT};
constexpr PixelFormatDesc PIXELS_CONSOLE_24 = {false, 24, 0xFF, 0xFF00, 0xFF0000};

using IndexMap = std::array<uint8_t, 256>;

struct Region {
    int x, y, width, height;
};

IndexMap unchanged_indices() {
    IndexMap map;
    std::iota(map.begin(), map.end(), 0);
    return map;
}

// Also notes in the set which kinds of transparency it has met.
uint32_t convert_colour(uint16_t colour, const TextureFormat& layout, TextureSet& set) {
    if (colour == 0) {
        set.color_key = true;
        return 0;
    }
    if (colour == SEMI_TRANSPARENT_BIT) return colour_rgb(1, 1, 1);  // how the console writes opaque black
    bool semi_transparent = colour & SEMI_TRANSPARENT_BIT;
    set.semi_transparent |= semi_transparent;
    return colour_with_alpha(d3d_pixel_to_argb(colour, layout), semi_transparent ? ALPHA_SEMI_TRANSPARENT : 255);
}

// Only index 0 can be the colour key. Answers where the pixels' indices have to go.
IndexMap move_transparent_to_front(std::span<uint32_t> palette) {
    IndexMap map = unchanged_indices();
    for (size_t i = 1; i < palette.size(); i++) {
        if (palette[i] != 0) continue;
        map[i] = 0;
        if (palette[0] == 0) continue;
        std::swap(palette[0], palette[i]);
        map[0] = uint8_t(i);
    }
    return map;
}

void log_palette(std::span<const uint32_t> colours, std::string_view name) {
    eng_log("TIM FILE %s \n", std::string(name).c_str());
    int index = 0;
    for (uint32_t colour : colours)
        eng_log("P %03d RGBA %2X %2X %2X %2X \n", index++, colour_red(colour), colour_green(colour),
                colour_blue(colour), colour_alpha(colour));
}

void darken(uint32_t threshold, std::span<uint32_t> colours) {
    for (uint32_t& colour : colours) {
        if (colour_red(colour) <= colour_red(threshold) && colour_green(colour) <= colour_green(threshold) &&
            colour_blue(colour) <= colour_blue(threshold))
            colour = colour_argb(colour_alpha(colour), 0, 0, 0);
    }
}

std::optional<IndexMap> convert_palettes(const TimImage& tim, std::string_view name, TextureSet& set) {
    const int first = tim.single_palette.value_or(0), count = tim.single_palette ? 1 : tim.palette_count;
    if (!tim.palettes || first < 0 || first >= tim.palette_count) return std::nullopt;
    const int entries = 1 << tim.bits_per_pixel;

    set.format = d3d_pixel_format_from_desc(PIXELS_PALETTED_8);
    set.format.palette_row_length = set.entries_per_palette = entries;
    set.palette_count = tim.palette_count;
    set.palette_x = tim.palettes->x;
    set.palette_y = tim.palettes->y;

    const TextureFormat layout = d3d_pixel_format_from_desc(PIXELS_CONSOLE_16);
    ByteReader in(tim.palettes->data, sizeof(uint16_t) * first * entries);
    std::vector<uint32_t>& colours = set.format.palette;
    for (int i = 0; i < count * entries; i++) colours.push_back(convert_colour(in.u16(), layout, set));

    // There is only one set of pixels: it follows the last palette.
    IndexMap map = unchanged_indices();
    for (int i = 0; tim.move_transparent && i < count; i++)
        map = move_transparent_to_front(std::span(colours).subspan(i * entries, entries));
    if (tim.conversion_flags & TIM_LOG_PALETTE) log_palette(colours, name);
    if (tim.conversion_flags & TIM_DARKEN) darken(tim.threshold_colour, colours);
    return map;
}

void note_transparency(const TimImage& tim, TextureSet& set) {
    ByteReader in(tim.image.data);
    for (int64_t i = 0; i < int64_t{tim.width} * tim.height; i++) {
        uint16_t pixel = in.u16();
        set.color_key |= pixel == 0;
        set.semi_transparent |= (pixel & SEMI_TRANSPARENT_BIT) != 0;
    }
}

void copy_pixels(const TimImage& tim, const Region& region, const IndexMap& map, TextureSet& set) {
    const TextureFormat& format = set.format;
    for (size_t row = 0; row < size_t(region.height); row++) {
        const uint8_t* from = &tim.image.data[(region.y + row) * tim.image.width * sizeof(uint16_t)];
        uint8_t* to = &set.pixels[row * format.pitch];
        if (!format.paletted) {
            std::copy_n(from + region.x * format.bytes_per_pixel, region.width * format.bytes_per_pixel, to);
            continue;
        }
        for (int x = region.x; x < region.x + region.width; x++)
            *to++ = map[tim.bits_per_pixel == 8 ? from[x] : from[x / 2] >> x % 2 * 4 & 0xF];
    }
}

// Keeps filtering from pulling index 0 into the picture's edge.
void fill_padding(uint32_t flags, const Region& region, TextureSet& set) {
    const size_t pitch = set.format.pitch;
    auto row = [&](int y) { return set.pixels.data() + y * pitch; };
    for (int y = 0; flags & TIM_REPEAT_LAST_COLUMN && y < region.height; y++)
        std::fill(row(y) + region.width, row(y + 1), row(y)[region.width - 1]);
    for (int y = region.height; flags & TIM_REPEAT_LAST_ROW && y < set.format.height; y++)
        std::copy_n(row(region.height - 1), pitch, row(y));
}

std::shared_ptr<TextureSet> begin_texture_set(const TimImage& tim) {
    auto set = d3d_texset_alloc();
    set->min_color_bits = 4;
    set->max_color_bits = set->max_alpha_bits = 8;
    set->min_bits_per_pixel = 8;
    set->max_bits_per_pixel = 32;
    set->source_depth = tim.bits_per_pixel;
    set->texture_page = tim.texture_page;
    set->image_x = tim.image.x;
    set->image_y = tim.image.y;
    return set;
}

}  // namespace

std::shared_ptr<TextureSet> tim_to_texture(int x, int y, int width, int height, const TimImage& tim,
                                           std::string_view name) {
    Region region = width < 1 || height < 1 ? Region{0, 0, tim.width, tim.height} : Region{x, y, width, height};
    if (region.x < 0 || region.y < 0 || region.x >= tim.width || region.y >= tim.height) return nullptr;
    region.width = std::min(region.width, tim.width - region.x);
    region.height = std::min(region.height, tim.height - region.y);

    auto set = begin_texture_set(tim);
    TextureFormat& format = set->format;
    std::optional<IndexMap> map = unchanged_indices();
    if (tim.bits_per_pixel <= 8)
        map = convert_palettes(tim, name, *set);
    else
        format = d3d_pixel_format_from_desc(tim.bits_per_pixel == 16 ? PIXELS_CONSOLE_16 : PIXELS_CONSOLE_24);
    if (!map) return nullptr;
    if (tim.bits_per_pixel == 16) note_transparency(tim, *set);
    if (set->semi_transparent) set->min_alpha_bits = 4;

    format.width = int(std::bit_ceil(unsigned(region.width)));
    format.height = int(std::bit_ceil(unsigned(region.height)));
    format.pitch = format.width * format.bytes_per_pixel;
    set->pixels.resize(d3d_texset_pixel_bytes(*set));
    copy_pixels(tim, region, *map, *set);
    if (format.paletted) fill_padding(tim.conversion_flags, region, *set);
    return set;
}

std::shared_ptr<TextureSet> tim_to_texture_set(const TimImage& tim, std::string_view name) {
    return tim_to_texture(0, 0, 0, 0, tim, name);
}
