// Colours are 0xAARRGGBB words. Float colours keep the word's byte order, on a scale of 0..255 or of 0..1 ("unit").
#pragma once

#include <cstdint>

constexpr uint32_t COLOUR_WHITE = 0xFFFFFFFF;
constexpr uint32_t COLOUR_BLACK = 0xFF000000;

// Each channel is cut to its low byte.
constexpr uint32_t colour_argb(int alpha, int red, int green, int blue) {
    return uint32_t{uint8_t(alpha)} << 24 | uint32_t{uint8_t(red)} << 16 | uint32_t{uint8_t(green)} << 8 |
           uint8_t(blue);
}
constexpr uint32_t colour_rgb(int red, int green, int blue) { return colour_argb(255, red, green, blue); }
constexpr uint8_t colour_alpha(uint32_t colour) { return uint8_t(colour >> 24); }
constexpr uint8_t colour_red(uint32_t colour) { return uint8_t(colour >> 16); }
constexpr uint8_t colour_green(uint32_t colour) { return uint8_t(colour >> 8); }
constexpr uint8_t colour_blue(uint32_t colour) { return uint8_t(colour); }
constexpr uint32_t colour_with_alpha(uint32_t colour, int alpha) {
    return (colour & 0xFFFFFF) | uint32_t{uint8_t(alpha)} << 24;
}

struct FloatColour {
    float blue = 0, green = 0, red = 0, alpha = 0;
    bool operator==(const FloatColour&) const = default;
};

FloatColour gfx_colour_from_bytes(uint32_t colour);         // 0..255
FloatColour gfx_colour_to_unit(const FloatColour& colour);  // 0..255 to 0..1
FloatColour gfx_unit_colour(uint32_t colour);               // both steps
uint32_t gfx_colour_to_bytes(const FloatColour& unit);      // truncates

// These write red, green and blue of `out`, rounded to the nearest, and keep its alpha.
void d3d_colour_scale(float factor, const FloatColour& colour, uint32_t& out);
// a x second + b x first
void d3d_colour_blend(float a, float b, const FloatColour& first, const FloatColour& second, uint32_t& out);
void d3d_colour_modulate(const FloatColour& unit_x, const FloatColour& unit_y, uint32_t& out);
void d3d_colour_modulate_255(const FloatColour& x, const FloatColour& y, uint32_t& out);
void d3d_colour_add_clamped(const FloatColour& unit_x, const FloatColour& unit_y, uint32_t& out);
