// The world map by itself on the sample's files, without MAIN, fields or battles.
#pragma once

#include <gtest/gtest.h>

#include <set>

#include "engine/input.h"
#include "graphics/load_options.h"
#include "sample/content/world/phrases.h"
#include "tests/support/log.h"
#include "tests/support/screen.h"
#include "world/entities/pool.h"

namespace island = sample::world;

inline WmVector place_of(island::Spot spot) { return {int(spot.x * island::CELL), 0, int(spot.z * island::CELL)}; }
inline WmEntity& player() { return *wm_entities.player; }

class Stage {
public:
    explicit Stage(GraphicsMode mode = GRAPHICS_MODE_LOW, DriverType driver = DriverType::Direct3D);
    ~Stage();

    // From here on, the main world is this block of land over and over.
    void use_land(const island::Land& land);

    // Begins a visit and plays until the picture has faded in. There are no battles.
    void enter(int entry = island::ENTRY_VILLAGE, int chapter = island::CHAPTER_WHEELS);

    // Forgets all entities, and starts this script as a set-up would.
    void start(const island::Script& script);

    // Leaves only an entity of this model, as the player, and waits for its ground.
    void play_as(int model, const WmVector& position, int facing = 0);
    void travel(const WmVector& position);  // the player as it is

    void update(int count = 1, uint32_t buttons = 0);                          // not drawn
    VideoPicture picture(const std::string& name = "", uint32_t buttons = 0);  // of one more update

    LogCapture log;
    TestScreen screen;
};

// One block, all of one kind.
island::Land flat_land(island::Terrain type = island::MEADOW);
