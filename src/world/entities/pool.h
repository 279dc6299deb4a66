// Entities: the party, vehicles, landmarks and creatures. Each is known by its model's id.
#pragma once

#include <array>
#include <vector>

#include "world/terrain/ground.h"

// A script function under way.
struct WmCall {
    uint16_t pc = 0;  // 0: none
    uint8_t wait_count = 0;
    uint8_t priority = 0;
};

struct WmEntity {
    uint32_t serial = 0;  // tells the users of one record apart; 0: free
    uint8_t model = 0;
    WmEntity* contact = nullptr;  // whom it touches
    WmEntity* stored = nullptr;   // whom it carries; that one isn't listed

    WmVector position, previous;
    int facing_dir = 0, move_dir = 0;
    int shown_dir = 0;   // follows the facing
    int dir_offset = 0;  // while it slides along something

    TerrainWord ground;
    int ground_y = 0;
    WmGroundCache ground_cache;

    // For one update
    bool moved = false;
    bool changed = false;       // it is on ground that is shown, and so is posed
    bool keeps_height = false;  // taking the move back leaves y alone

    bool hidden = false, airborne = false, refuses_calls = false;

    WmCall call;
    std::vector<WmCall> interrupted;
    uint8_t callee = 0;

    // Each step of a scripted move
    uint8_t speed = 0;
    bool fast = false;  // sixteen times the speed
    int8_t sink_step = 0, climb_step = 0;
    int16_t height_offset = 0;  // of the model alone

    uint8_t forced_anim = 0;  // 0: by its movement
    bool holds_last_frame = false;
    uint8_t anim_frame = 0, anim_fraction = 0;
    uint8_t anim_speed = 0;  // 16 for each tick that a frame lasts; less stands still

    int heading() const { return shown_dir + dir_offset; }
};

struct VehicleAttitude {
    int pitch = 0;  // in 256ths of a turn
    int yaw = 0, roll = 0;
};

struct WmEntityPool {
    std::array<WmEntity, 16> records;
    WmEntity system, airship_tail;  // never freed
    std::vector<WmEntity*> listed;  // the newest first
    uint32_t last_serial = 0;

    WmEntity* player = nullptr;
    WmEntity* focus = nullptr;  // what script statements act on

    int bob_offset = 0;                       // of the tame bird in water
    int climb_frames = 0, vertical_step = 0;  // the player's height is smoothed in and after a forest
    VehicleAttitude attitude;                 // in flight
    int buggy_pitch = 0, buggy_roll = 0;
    int buggy_anim = 0;
};
inline WmEntityPool wm_entities;

void wm_entity_pool_reset();

// A new entity at its model's saved place, and the new focus. Null when there are too many.
WmEntity* wm_entity_create(int model);

WmEntity* wm_entity_with(int model);  // the first that is listed, or null
WmEntity* wm_entity_find(int model);  // also makes it the focus

void wm_entity_unlink(WmEntity& entity);
void wm_entity_free(WmEntity* entity);

// Both 0 without a player.
int wm_player_model();
WmVector wm_player_position();

// The player gets into a vehicle that carries nobody, and the vehicle becomes the player.
void wm_vehicle_enter(WmEntity& vehicle);
// Answers who has come out, if anybody.
WmEntity* wm_vehicle_leave(WmEntity& vehicle);

void wm_entities_begin_frame();
