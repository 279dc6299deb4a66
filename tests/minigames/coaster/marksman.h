// A player of the roller coaster, for tests and the benchmark.
#pragma once

#include "engine/input.h"
#include "minigames/coaster/view.h"

// Steers the sight to the nearest target in the picture, and fires while it is about there.
inline uint32_t marksman_buttons(const CoasterState& state) {
    constexpr int RANGE = 6000;
    const CoasterObject* nearest = nullptr;
    int across = 0, down = 0;
    for (const CoasterObject& object : state.objects) {
        const bool is_piece = object.model > MODEL_BRAKE && object.model < MODEL_SPINNER;
        if (!object.in_use || !object.placed || is_piece || object.parameters[P_REACTION] == 0 ||
            object.kind == OBJ_ROCKET)
            continue;
        const int depth = object.instance.to_camera.t[2];
        if (depth < 500 || depth > (nearest ? nearest->instance.to_camera.t[2] : RANGE)) continue;

        const CoasterView& view = state.view;
        const PsxPoint pixel = coaster_pixel(coaster_transform(object.instance.to_camera, view), {});
        const int x = (pixel.x - view.origin_x) / view.scale, y = (pixel.y - view.origin_y) / view.scale;
        if (x < 0 || x > 320 || y < 0 || y > 240) continue;
        nearest = &object;
        across = x - state.guns.sight_x;
        down = y - state.guns.sight_y;
    }
    uint32_t buttons = nearest && std::abs(across) + std::abs(down) < 40 ? +BUTTON_CONFIRM : 0;
    if (std::abs(across) > 5) buttons |= across > 0 ? BUTTON_RIGHT : BUTTON_LEFT;
    if (std::abs(down) > 5) buttons |= down > 0 ? BUTTON_DOWN : BUTTON_UP;
    return buttons;
}
