// The battle's share of the screen, and the drawing of a frame:
//
//     if (btl_frame_begin(ctx)) {
//         btl_effects_run = !btl_paused;
//         if (btl_effects_run) btl_view_follow(ctx);
//         ... the logic step, which draws the stage and the opaque actors and runs the pools ...
//         btl_step_end();
//         btl_frame_draw(ctx);
//         ... the battle menu ...
//         gfx_end_scene(ctx);
//     }
#pragma once

#include <cstdint>

struct EngineContext;

// In the device's pixels. The view is the part above the battle menu.
struct BattleScreenLayout {
    int x = 0, y = 0, width = 320, height = 240;
    int view_height = 166;
    int shift_x = 0, shift_y = 37;  // from the view's middle to where the camera's focus lands
    int right = 319, bottom = 165;  // the view's last column and row
};
inline BattleScreenLayout btl_screen;
inline int btl_graphics_mode = 0;  // a GraphicsMode
inline int btl_pixel_scale = 1;    // pixels to a unit of the 320x240 layout

constexpr int BTL_VIEW_WIDTH = 320, BTL_VIEW_HEIGHT = 166, BTL_LAYOUT_HEIGHT = 240;  // in those units

constexpr int BTL_PROJECTION_DISTANCE = 512;
inline int btl_projection_distance = BTL_PROJECTION_DISTANCE;  // an effect may zoom, from the next frame on

inline bool btl_effects_run = true;  // off in a pause: everything is drawn, but nothing advances
inline uint8_t btl_frame_tick = 0;   // counts the logic steps

// Once in each drawn logic step. It tells the menu's next step that a new frame has begun, and btl_paused follows then.
inline bool btl_frame_parity = false;
inline void btl_draw_buffers_flip() { btl_frame_parity = !btl_frame_parity; }

// The module's begin and end: the layout by the graphics mode, and the battle's ways of posing and projecting.
void btl_screen_begin(EngineContext& ctx);
void btl_screen_end(EngineContext& ctx);

// Builds the stage copies that were asked for, empties the frame's pools, clears the screen and opens the view.
// False: there is no scene to draw into, and the frame is left out.
bool btl_frame_begin(EngineContext& ctx);
// Before each logic step, unless paused: takes up the view and the zoom that the last one has left, drawn or not.
void btl_view_follow(EngineContext& ctx);
// After each logic step: counts it, and publishes the actors' screen positions.
void btl_step_end();
// All that the step has queued, and the blended actors. Then the viewport is the whole layout again.
void btl_frame_draw(EngineContext& ctx);
