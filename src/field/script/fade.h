// Fades, tints and flashes: one quad over the whole field picture, or a colour that background and models are drawn
// with. Scripts and the driver start them in `fld.fade`.
#pragma once

#include <array>
#include <cstdint>
#include <optional>

#include "engine/context.h"
#include "field/globals.h"

constexpr uint32_t FADE_COLOUR_NONE = 0x80FFFFFF;

// The background's vertex colour and the cap on the models' light. It carries the fades that have no quad.
inline uint32_t fld_fade_colour = FADE_COLOUR_NONE;

enum class FadeBlend { ByAlpha, Added };

struct FadeQuad {
    FadeBlend blend;
    uint32_t colour;  // alpha, red, green, blue
    bool operator==(const FadeQuad&) const = default;
};

// What the last step left to be drawn.
inline std::optional<FadeQuad> fld_fade_quad;

// Red, green and blue of the last quad. After a white flash the screen stays white between two maps.
inline std::array<uint8_t, 3> fld_fade_clear_colour{};

void fld_fade_layer_create(EngineContext& ctx);
void fld_fade_layer_free();

// In from black, over 16 frames. A map's start has a steeper curve than the return from the menu.
void fld_fade_in(bool map_start);

void fld_fade_step();
void fld_fade_draw(EngineContext& ctx);
