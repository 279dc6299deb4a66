// Drawing the running map's picture. The models stand between its tiles by the depth buffer:
//
//     fbg_projection_sync();
//     fbg_layers_draw(fld_view.layer_pos[0]);
//     fbg_opaque_pages_draw(ctx);
//     ... models ...
//     fbg_blended_pages_draw(ctx);
//     fbg_pages_frame_reset();
#pragma once

#include <span>

#include "field/globals.h"

struct EngineContext;

// Builds the picture of `fld_file`, in place of any earlier one, and takes the projection offset back to 0. False,
// with a log line, when its section is damaged or a page can't be made.
bool fbg_load(EngineContext& ctx);
void fbg_free();  // also with nothing loaded
bool fbg_has_direct_colours();

// Shifts the models' projection by as much as the view has scrolled.
void fbg_projection_sync();

// Hands the tiles that can be seen to their pages, for the back and cover layers at that position.
void fbg_layers_draw(ScreenPoint view);
void fbg_opaque_pages_draw(EngineContext& ctx);
void fbg_blended_pages_draw(EngineContext& ctx);
void fbg_pages_frame_reset();

// The depth buffer's value for a moving layer's depth word.
float fbg_depth_to_z(int depth);

// Changes 0xAARRGGBB colours of one palette in the pages.
void fld_bg_palette_write(int first, std::span<const uint32_t> colours, int palette);
