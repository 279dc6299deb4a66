// The one batch for the marks over the field, the pointing hand and the arrows, which share a picture.
#pragma once

#include "graphics/load_options.h"
#include "graphics/quads.h"

struct EngineContext;

// The bits of the saved variable VAR_FIELD_POINTER. Marks that are merely on hide while the control is locked.
enum : uint8_t { MARKS_ON = 1, MARKS_ALWAYS = 2 };
bool fld_marks_wanted();

// From the display's hand picture; `options` say where files lie. Without the picture no marks are drawn.
void fld_sprite_batch_create(RsdLoadOptions options, EngineContext& ctx);
void fld_sprite_batch_free();

void fld_sprite_quad_write(const ScreenRect& quad);
void fld_sprite_batch_draw(EngineContext& ctx);  // without filtering; does nothing while the batch is empty
void fld_sprite_batch_reset();                   // after each frame
