// The background's palettes. What scripts do with their rows is declared in scene.h.
#pragma once

#include "field/file.h"

// Parses the palette section and moves each palette's clear colour to index 0. Nothing, with a log line, when it is
// cut short.
std::optional<FieldPaletteBlock> fbg_palettes_load(ByteView section);

// What a page's texture starts with: 256 colours 0xAARRGGBB for each row, the spare ones included.
std::vector<uint32_t> fbg_palettes_build(const FieldPaletteBlock& block, int map);

// Hands the spare rows that a script has written to pages that were built anew.
void fbg_spare_palettes_restore();
