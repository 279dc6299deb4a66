#include "world/view/mini_map.h"

#include "state/game_clock.h"
#include "world/camera.h"
#include "world/entities/pool.h"
#include "world/mode.h"
#include "world/terrain/blocks.h"
#include "world/view/sprites.h"
#include "world/view/textures.h"

namespace {

constexpr int MARKER_SIZE = 8;
constexpr float CONE_DEPTH = 0.01f, PICTURE_DEPTH = 0.001f;
constexpr uint32_t PICTURE_COLOUR = 0x80FFFFFF, PLAYER_COLOUR = 0x80800000;
constexpr uint32_t CONE_TIP_COLOUR = 0x80606000, CONE_END_COLOUR = 0x80101000;

constexpr std::pair<ModelId, uint32_t> VEHICLE_MARKERS[] = {{MODEL_BUGGY, 0x80006000},
                                                            {MODEL_PLANE, 0x80006060},
                                                            {MODEL_AIRSHIP, 0x80606060},
                                                            {MODEL_SUBMARINE, 0x80600060},
                                                            {MODEL_TAME_BIRD, 0x80606000}};

// In 320 x 240 units.
struct MapSize {
    int block;
    int cone;
    int blinking_row;  // how far below the first a marker's second picture lies
    TexRect picture;
    Batch WmTextures::*batch;

    int left() const { return 316 - 11 * block; }
    int top() const { return 220 - 8 * block; }
};
constexpr MapSize SMALL = {8, 8, 16, {1 / 128.f, 1 / 64.f, 71 / 128.f, 55 / 64.f}, &WmTextures::radar};
constexpr MapSize LARGE = {24, 16, 32, {1 / 256.f, 1 / 256.f, 215 / 256.f, 167 / 256.f}, &WmTextures::large_map};

int mode = MAP_SMALL, mode_on_the_ground = MAP_SMALL;

// To the nearest pixel below.
Vec3 point_of(const WmVector& position, const MapSize& size) {
    auto along = [&](int start, int place) {
        return start + float(size.block * wm_display.scale * place / BLOCK_SIDE) / wm_display.scale;
    };
    return {along(size.left(), position.x), along(size.top(), position.z), 0};
}

// These pictures are cut by shares of their textures, whatever size those have.
WmSprite cut(SfxBatch* batch, const TexRect& part, uint32_t colour) {
    if (!batch) return {};
    const float width = 1 / batch->reciprocal_width, height = 1 / batch->reciprocal_height;
    return {batch,
            {part.left * width, part.top * height, (part.right - part.left) * width, (part.bottom - part.top) * height},
            colour};
}

void draw_marker(const WmEntity& entity, uint32_t colour, bool blinked, const MapSize& size) {
    const Vec3 point = point_of(entity.position, size);
    const float top = (4 + (blinked ? size.blinking_row : 0)) / 64.f;
    wm_rect_draw({point.x - MARKER_SIZE / 2, point.y - MARKER_SIZE / 2, MARKER_SIZE, MARKER_SIZE}, 0,
                 cut(wm_textures.markers.get(), {1 / 32.f, top, 3 / 32.f, top + 1 / 8.f}, colour));
}

// The player lies on top, and blinks twice as fast as the vehicles, which take turns.
void draw_markers(const WmEntity& player, const MapSize& size) {
    uint32_t clock = app_clock_ticks();
    const bool player_blinked = clock & 0x10;
    for (auto [model, colour] : VEHICLE_MARKERS) {
        clock += 4;
        const WmEntity* vehicle = wm_entity_with(model);
        if (vehicle && vehicle != &player) draw_marker(*vehicle, colour, clock & 0x20, size);
    }
    draw_marker(player, PLAYER_COLOUR, player_blinked, size);
}

void draw_cone(const WmEntity& player, const MapSize& size) {
    const float length = size.cone;
    const Vec3 corners[] = {{}, {length / 2, -length, 0}, {-length / 2, -length, 0}};
    const Reservation room = d3d_sfx_batch_reserve(1, wm_textures.view_cone.get());
    for (size_t i = 0; i < room.vertices.size(); i++) {
        const Vec3 turned = mat_rotate_col(wm_rotation(Axis::Z, wm_camera.angle), corners[i]);
        const Vec3 point = (point_of(player.position, size) + turned) * wm_display.scale;
        room.vertices[i] = {wm_display.x + point.x, wm_display.y + point.y, CONE_DEPTH, 1,
                            i == 0 ? CONE_TIP_COLOUR : CONE_END_COLOUR};
    }
}

}  // namespace

void wm_map_reset() { mode = mode_on_the_ground = MAP_SMALL; }

int wm_map_mode() { return mode; }

void wm_map_mode_set(int new_mode) {
    mode = new_mode;
    if (wm_player_model() != MODEL_AIRSHIP) mode_on_the_ground = mode;
}

void wm_map_mode_next() {
    const int after_small = wm_on(MapKind::Main) ? MAP_LARGE : MAP_OFF;
    wm_map_mode_set(mode == MAP_SMALL ? after_small : mode == MAP_LARGE ? MAP_OFF : MAP_SMALL);
}

void wm_map_mode_restore() {
    if (mode == MAP_LARGE) mode = mode_on_the_ground;
}

void wm_map_draw() {
    if (mode >= MAP_OFF || !wm_mode.draw_enabled) return;
    const MapSize& size = mode == MAP_LARGE && wm_on(MapKind::Main) ? LARGE : SMALL;
    wm_rect_draw({size.left(), size.top(), BLOCK_COLUMNS * size.block, BLOCK_ROWS * size.block}, PICTURE_DEPTH,
                 cut((wm_textures.*size.batch).get(), size.picture, PICTURE_COLOUR));
    if (!wm_entities.player) return;
    draw_markers(*wm_entities.player, size);
    if (wm_camera.view_mode >= VIEW_BEHIND) draw_cone(*wm_entities.player, size);
}
