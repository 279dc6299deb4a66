// The menu's own textures, and the drawing library's look for what is drawn into the scene's batches.
#pragma once

#include "battle/menu/menu.h"
#include "ui/layout.h"

// A picture is one texture at 320x240. At 640x480 what doesn't fit 256x256 texels lies on further ones.
struct MenuPicture {
    MenuBatch main, right, below;
};
inline MenuPicture bmenu_reel_picture, bmenu_series_picture, bmenu_money_picture;

void bmenu_pictures_load();  // of the present layout
void bmenu_pictures_free();
void bmenu_pictures_flush(EngineContext& ctx);

// `texels` must not cross from `main` to `right`.
void bmenu_picture_draw(const Layout& layout, WinPoint place, MenuPicture& picture, WinRect texels, int palette,
                        float depth);

// The present layout, with its frame, font and clock taken from those batches. Not for `at`.
Layout bmenu_scene_layout(SceneWindowBatches batches);
