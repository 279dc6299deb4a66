/*
 * Builds the fixed scenes that the drawing benchmarks share, as plain textures, rectangles and
 * triangles. The random choices come from one Dice with a fixed seed, passed on by reference, so
 * every call of make_scene_data gives the same scene. The order of the rolls is therefore part of
 * the scene: a roll added, removed or moved changes what is rolled after it, and figures from
 * before and after no longer compare.
 */
#include "bench/graphics/scenes.h"

#include <random>

namespace {

struct Dice {
    std::mt19937 engine{1};

    int below(int limit) { return static_cast<int>(engine() % limit); }
    uint32_t colour() { return COLOUR_BLACK | static_cast<uint32_t>(engine()); }

    // One of `cells` x `cells` squares of a texture.
    TexRect cell(int cells) {
        float size = 1.0f / cells, left = below(cells) * size, top = below(cells) * size;
        return {left, top, left + size, top + size};
    }
};

void add_triangle(Dice& dice, std::vector<Vertex>& vertices) {
    constexpr int SIZE = 14;
    constexpr Vec3 CORNERS[] = {{0, SIZE, 1.04f}, {SIZE, 0, 1.02f}, {0, 0, 1}};  // z: times the first one's distance
    // Pixels from the middle of the screen. Leaving out SIZE keeps the whole triangle in view: x
    // runs from -320 to 305, and its right corner to 319.
    float x = dice.below(SCREEN_WIDTH - SIZE) - SCREEN_WIDTH / 2,
          y = dice.below(SCREEN_HEIGHT - SIZE) - SCREEN_HEIGHT / 2;
    float u = dice.below(TEXTURE_SIDE - SIZE), v = dice.below(TEXTURE_SIDE - SIZE);
    float distance = 200 + dice.below(9000);
    for (const Vec3& corner : CORNERS) {
        float z = distance * corner.z;
        // Multiplying by z / FOCAL_LENGTH cancels the perspective division, so the triangle covers
        // the same 14 pixels at any distance. A corner 120 pixels from the middle at z 480 lies at
        // 240.
        vertices.push_back({.x = (x + corner.x) * z / FOCAL_LENGTH,
                            .y = (y + corner.y) * z / FOCAL_LENGTH,
                            .z = z,
                            .colour = dice.colour(),
                            .u = (u + corner.x) / TEXTURE_SIDE,
                            .v = (v + corner.y) / TEXTURE_SIDE});
    }
}

}  // namespace

SceneData make_scene_data() {
    Dice dice;
    SceneData data;
    for (int i = 0; i < TEXTURE_SIDE * TEXTURE_SIDE; i++) {
        data.indices.push_back(dice.below(16) == 0 ? 0 : static_cast<uint8_t>(dice.below(PALETTE_COLOURS)));
        data.colours.push_back(dice.colour());
    }
    for (int i = 0; i < PALETTE_ROWS * PALETTE_COLOURS; i++) data.palette.push_back(dice.colour());

    // The tiles lie behind the triangles, and are doubled like a field's.
    data.tile_layers.resize(4);
    for (auto& layer : data.tile_layers) {
        // 20 columns by 15 rows of 32 pixels fill the screen once: tile 45 is in column 5 of row
        // 2, at 160, 64.
        for (int i = 0; i < 300; i++)
            layer.push_back({.area = {i % 20 * 32, i / 20 * 32, 32, 32}, .uv = dice.cell(16), .z = 0.999f});
    }
    for (int i = 0; i < 10000; i++) add_triangle(dice, data.triangles);
    data.veils.assign(4, {.area = {0, 0, SCREEN_WIDTH, SCREEN_HEIGHT}, .uv = {0, 0, 1, 1}, .colour = 0x80FFC080});
    data.sprite_batches.resize(2);
    for (auto& batch : data.sprite_batches) {
        for (int i = 0; i < 300; i++) {
            batch.push_back({.area = {dice.below(600), dice.below(440), 32, 32},
                             .uv = dice.cell(8),
                             .palette_row = i % PALETTE_ROWS});
        }
    }
    return data;
}
