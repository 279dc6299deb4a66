// The fixed scenes as plain data, and the two ways of drawing them.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "bench/timing.h"
#include "graphics/quads.h"

enum class DriverType;

constexpr int SCREEN_WIDTH = 640, SCREEN_HEIGHT = 480, FRAMES = 200;
constexpr int TEXTURE_SIDE = 256, PALETTE_ROWS = 8, PALETTE_COLOURS = 256, CAPTURE_SIDE = 256;
constexpr size_t BATCH_VERTICES = 2046;  // whole triangles, and within the software driver's limit

// Triangles are in the eye's space: y down, z ahead, and the screen this many pixels away.
constexpr float FOCAL_LENGTH = SCREEN_HEIGHT / 2, FIELD_OF_VIEW = 90, NEAR_PLANE = 125, FAR_PLANE = 50000;

struct SceneData {
    std::vector<uint8_t> indices;   // the paletted texture; index 0 is its colour key
    std::vector<uint32_t> palette;  // all rows
    std::vector<uint32_t> colours;  // the direct-colour texture
    std::vector<std::vector<ScreenRect>> tile_layers;
    std::vector<Vertex> triangles;
    std::vector<ScreenRect> veils;
    std::vector<std::vector<ScreenRect>> sprite_batches;
};
SceneData make_scene_data();

enum SceneContent { TILES = 1, TRIANGLES = 2, VEILS = 4, SPRITES = 8, CAPTURE = 16 };

struct Scene {
    const char* name;
    int content;
    bool into_window = false;  // else a frame ends in the front buffer
};
constexpr Scene SCENES[] = {
    {"1  4 layers of 300 tiles", TILES},
    {"2  10,000 textured triangles", TRIANGLES},
    {"3  4 full-screen blended quads", VEILS},
    {"4  600 sprites, 8 palette rows", SPRITES},
    {"5  1 to 3 together", TILES | TRIANGLES | VEILS},
    {"6  capture and load 256 x 256", CAPTURE},
    {"7  clear and present to a window", 0, true},
};

// A frame lasts from its clear until its last pixel is presented. The last one is saved as pictures/<picture>.png.
// Both answer zeros when the graphics don't start.
Timing time_with_driver(DriverType driver, const Scene& scene, const SceneData& data, const std::string& picture);
Timing time_with_plain_opengl(const Scene& scene, const SceneData& data, const std::string& picture);

// A window skips a picture that repeats the last one, so each frame is cleared to another blue.
inline float background_blue(int frame) { return frame % 2 ? 0.25f : 0.5f; }
