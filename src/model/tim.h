// TIM images, the console's format for source pictures, and how they become texture data.
#pragma once

#include <memory>
#include <optional>

#include "engine/file.h"

struct TextureSet;

// A rectangle of the console's video memory, in 16-bit words and lines.
struct TimBlock {
    uint16_t x = 0, y = 0, width = 0, height = 0;
    Bytes data;
};

// TimImage::conversion_flags
constexpr uint32_t TIM_DARKEN = 0x1;              // palette colours up to the threshold become black
constexpr uint32_t TIM_REPEAT_LAST_COLUMN = 0x2;  // in the padding of an indexed image
constexpr uint32_t TIM_REPEAT_LAST_ROW = 0x4;
constexpr uint32_t TIM_LOG_PALETTE = 0x10000;

struct TimImage {
    std::optional<TimBlock> palettes;
    int palette_count = 0;
    TimBlock image;

    // All 0 for an image without data.
    int bits_per_pixel = 0;
    int width = 0, height = 0;
    int padded_width = 0, padded_height = 0;  // powers of two
    int texture_page = 0;

    // The caller's wishes for the conversion
    uint32_t conversion_flags = 0;
    uint32_t threshold_colour = 0;
    bool move_transparent = false;  // each palette's transparent colour goes to index 0
    std::optional<int> single_palette;
};

// Null for a file that is missing or damaged.
std::unique_ptr<TimImage> tim_load(const FileOpenOptions& options, std::string_view path);
std::unique_ptr<TimImage> tim_load_file(std::string_view path);

// A region, cut to the image and padded to powers of two; a width or height below 1 takes the whole image.
// Null when there are no such pixels or no such palette. The name is for the log.
std::shared_ptr<TextureSet> tim_to_texture(int x, int y, int width, int height, const TimImage& image,
                                           std::string_view name);
std::shared_ptr<TextureSet> tim_to_texture_set(const TimImage& image, std::string_view name);
