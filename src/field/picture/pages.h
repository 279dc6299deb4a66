// The background's pages as textures, each with one batch that draws all of its tiles. For layers.cpp.
#pragma once

#include <span>

#include "field/picture/background.h"

struct EngineContext;

// Takes the pixels out of `background`. `palettes` has 256 colours a row. False when a texture can't be made.
bool fbg_pages_build(FieldBackground& background, const std::vector<uint32_t>& palettes, EngineContext& ctx);
void fbg_pages_free();

// Turns 5-6-5 texels into those of a 5-5-5 display.
void fbg_pages_to_555(std::span<uint8_t> pixels);

// Queues a tile at that place of the field's picture, in its pixels; the submit makes quads of all that is queued.
void fbg_list_add(int x, int y, float z, const BgTile& tile);
void fbg_lists_submit();

void fbg_pages_draw(BgPageRange range, EngineContext& ctx);
void fbg_page_palette_write(int page, int destination, std::span<const uint32_t> colours);
