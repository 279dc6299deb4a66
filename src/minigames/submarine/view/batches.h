// The batches that a mission is drawn with.
#pragma once

#include "engine/context.h"
#include "graphics/batch.h"

using SubBatch = std::unique_ptr<SfxBatch>;

// A picture of 256 x 256 for the small modes, and the same at double size in four pages, row by row.
struct SubSheet {
    SubBatch small;
    std::array<SubBatch, 4> pages;
};

struct SubBatches {
    SubBatch seabed, seabed_clipped;  // projected here, or left to the driver
    SubBatch lines, craft, mines, columns, trails;

    SubSheet hud_added, hud_solid, hud_tinted, text_added, text_solid;
    SubBatch hull_bar, tint;
};

// From the open archive. A picture that can't be had has been reported.
std::optional<SubBatches> submarine_batches_create(EngineContext& ctx);
