// The sprites that show where wading people cut the water's surface. Four pictures take turns.
#pragma once

#include "graphics/quads.h"

struct EngineContext;

// At the field's set-up and shut-down.
void fld_splash_batches_create(EngineContext& ctx);
void fld_splash_batches_free();

void fld_splash_add(const FloatRect& area, float z);
void fld_splashes_draw(EngineContext& ctx);
