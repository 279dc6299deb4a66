// The battle's menu, as the module and the presentation see it. README.md tells how it works inside.
#pragma once

#include <cstdint>
#include <memory>
#include <span>

#include "arena/screen.h"
#include "graphics/batch.h"

struct BattleHost;

// All that the menu knows of what is on the screen. The module gathers it before the menu's steps.
struct BattleMenuView {
    struct Actor {
        int x = -1, y = -1;   // on the screen, so in mode 1 with the picture's corner added; -1, -1: not seen
        bool turned = false;  // its home facing is not 0: the pointer comes from the right
    };
    std::array<Actor, 10> actors;
    bool may_pause = false;        // the entrance is over and the battle is on
    bool effect_sequence = false;  // a long effect holds the screen
    bool dimmed = false;           // by the black-out, which then covers the menu too
    uint8_t dim_alpha = 0;
};
inline BattleMenuView bmenu_view;

// The scene's batches for what the window sheet and the font show in it. Those that a layout lacks are null.
enum SceneWindowBatch : int {
    SCENE_SHEET_A,  // the sheet's four pages; at 320x240 the first two are both the whole sheet
    SCENE_SHEET_B,
    SCENE_SHEET_C,
    SCENE_SHEET_D,
    SCENE_FONT_A,
    SCENE_FONT_B,
    SCENE_INTERIOR,
    SCENE_HIGHLIGHT,
    SCENE_WINDOW_BATCHES,
};
using SceneWindowBatches = std::span<std::unique_ptr<SfxBatch>, SCENE_WINDOW_BATCHES>;

// A visit of the module
void bmenu_textures_load();  // last in its begin; everything of the menu starts afresh
void bmenu_scene_textures_load(SceneWindowBatches batches, InstancePool* instances, SfxPool& pool);
void bmenu_start();          // resets the windows and opens the party's
void bmenu_textures_free();  // in its end, from any state; also ends a pause

// Fills the menu's entries: the focus, the escape buttons, the info text, the two prompts and the series.
void bmenu_host_fill(BattleHost& host);

// A drawn frame has four steps, of which only the last has menu_set_draw_enabled on, and then the layers. A step reads
// the buttons and ticks the gauges.
constexpr int BMENU_STEPS_A_FRAME = 4;
void bmenu_frame();
void bmenu_draw_layers();
void bmenu_unpause();

// In the frame's work, and only while primitives are drawn. Neither draws during a pause.
void bmenu_top_texts(SceneWindowBatches batches);
void bmenu_countdown_draw(SceneWindowBatches batches, int x, int y, uint32_t seconds);
uint16_t bmenu_marked_actors();  // the enemies over which the player wants markers

void bmenu_set_info_text(int message);                 // a battle message, until -1
void bmenu_show_action_name(int command, int action);  // for one frame

bool bmenu_choosing_target();  // for the camera
