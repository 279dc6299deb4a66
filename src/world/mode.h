// Which map runs, how far the visit has got, and where its picture lies.
#pragma once

#include "state/save_record.h"
#include "world/kinds.h"

enum WmStep : int {
    STEP_COUNTDOWN = -15,  // counts up in the dark while the first meshes arrive
    STEP_OPENING = 0,
    STEP_PLAY = 1,
    STEP_FADING_OUT = 2,  // for the menu or a field
    STEP_LEAVING = 3,
    STEP_GOING_DOWN = 4,
    STEP_GOING_UP = 5,
    // From here on the map is closed: the first three set another up.
    STEP_RELOAD_DEEP = 6,
    STEP_RELOAD_MAIN = 7,
    STEP_REENTER = 8,
    STEP_LEFT = 9,
};

struct WorldMapModeState {
    int step = STEP_OPENING;
    MapKind map_kind = MapKind::Main;
    bool initialised = false;      // the map is set up
    bool opening_done = false;     // the sky is drawn
    bool leave_requested = false;  // the fade leads to a field, not to the menu
    int dive_speed = 0;
    bool catch_up_allowed = true;
    bool draw_enabled = true;  // off in the extra update after a late frame
    Party party_before_menu{};
};
inline WorldMapModeState wm_mode;

inline bool wm_on(MapKind kind) { return wm_mode.map_kind == kind; }

// In pixels. The world map counts in 320 x 240 units, each `scale` pixels wide.
struct WmDisplay {
    int x = 0, y = 0, width = 320, height = 240;
    int scale = 1;

    int centre_x() const { return x + width / 2; }
};
inline WmDisplay wm_display;
