#include "field/script/scroll.h"

#include <algorithm>

#include "field/map_settings.h"
#include "field/picture/camera.h"
#include "field/picture/display.h"
#include "field/walking/geometry.h"
#include "model/projection.h"
#include "state/played_game.h"

namespace {

constexpr int HALF_VIEW_WIDTH = 160, HALF_VIEW_HEIGHT = 120;
constexpr int HALF_PICTURE_HEIGHT = FIELD_PICTURE_HEIGHT / 2;
constexpr int SUBPIXELS = 16;  // of a layer's own movement

ScreenPoint point(int64_t x, int64_t y) { return {static_cast<int16_t>(x), static_cast<int16_t>(y)}; }

ScreenPoint operator-(ScreenPoint a) { return point(-a.x, -a.y); }

// Where the middle of the view may lie.
struct Range {
    int left, top, right, bottom;
};

Range view_range() {
    const FieldTriggers& map = fld_file.triggers;
    return {map.left + HALF_VIEW_WIDTH, map.top + HALF_VIEW_HEIGHT, map.right - HALF_VIEW_WIDTH,
            map.bottom - HALF_VIEW_HEIGHT};
}

// In a range narrower than the view, the lower limit wins.
ScreenPoint fld_scroll_clamp(ScreenPoint p) {
    Range range = view_range();
    return point(std::max(std::min<int>(p.x, range.right), range.left),
                 std::max(std::min<int>(p.y, range.bottom), range.top));
}

// Some maps let the view move only along a diagonal of its range.
ScreenPoint fld_scroll_rail(ScreenPoint p) {
    int mode = fld_file.triggers.rail_mode;
    if (mode != 1 && mode != 2) return p;
    Range range = view_range();
    if (mode == 2) std::swap(range.top, range.bottom);
    Wide3 from = {range.left, range.top, 0}, rail = Wide3{range.right, range.bottom, 0} - from;
    int64_t along = dot(Wide3{p.x, p.y, 0} - from, rail), length = dot(rail, rail) >> 8;
    if (length == 0) return p;
    return point(from.x + (along * rail.x / length >> 8), from.y + (along * rail.y / length >> 8));
}

ScreenPoint focus_on(const FieldModel& model) {
    Point32 place = fld_whole_units(model.position);
    place.z += fld.focus.height;
    return fld_scroll_clamp(fld_project_point(fld_point16(place)).point);
}

void glide_towards(ScreenPoint goal, FieldCurve curve) {
    FieldView& view = fld_view;
    if (view.total != 0) {
        view.scroll = point(fld_interp(curve, view.start.x, goal.x, view.total, view.step),
                            fld_interp(curve, view.start.y, goal.y, view.total, view.step));
    }
    if (view.step == view.total) {
        fld.scroll.state = SCROLL_FINISHED;
    } else {
        view.step++;
    }
}

void step_focus() {
    FocusState& focus = fld.focus;
    if (focus.mode != CURVE_LINEAR && focus.mode != CURVE_SMOOTH) return;
    focus.height = fld_interp(focus.mode, focus.from, focus.to, focus.frames, focus.step);
    fld_curve_advance(focus.mode, focus.step, focus.frames);
}

// A layer without a size doesn't repeat.
int wrapped(int value, int size) { return size == 0 ? value : value % size; }

void move_layer(ScrollingLayer& layer, ScreenPoint speed) {
    layer.position = point(wrapped(static_cast<int16_t>(layer.position.x + speed.x), layer.size.x * SUBPIXELS),
                           wrapped(static_cast<int16_t>(layer.position.y + speed.y), layer.size.y * SUBPIXELS));
}

ScreenPoint layer_offset(const ScrollingLayer& layer) {
    auto axis = [&](int16_t ScreenPoint::*which) {
        int16_t parallax = -(fld_view.scroll.*which) * layer.parallax.*which >> 8;
        return wrapped(parallax + (layer.position.*which >> 4), layer.size.*which);
    };
    return point(axis(&ScreenPoint::x), axis(&ScreenPoint::y));
}

void place_layers() {
    FieldView& view = fld_view;
    int shake_x = fld.shake_x.offset, shake_y = fld.shake_y.offset;
    ScreenPoint camera = view.scripted ? fld_camera_record.offset : ScreenPoint{};
    view.bg_offset = point(view.scroll.x + shake_x - camera.x, view.scroll.y + shake_y + camera.y);

    view.layer_pos = {-view.scroll, layer_offset(fld_file.triggers.layer2), layer_offset(fld_file.triggers.layer3)};
    for (ScreenPoint& p : view.layer_pos)
        p = point(HALF_VIEW_WIDTH + p.x - shake_x, HALF_PICTURE_HEIGHT + p.y - shake_y);
    if (view.scripted) view.layer_pos[0].y += fld_map_settings.scroll_setting;
}

void place_pointer() {
    const FieldModel& player = fld_player();
    auto [x, y, z] = fld_whole_units(player.position);
    fld_view.pointer = fld_screen_point(
        fld_point16({x + player.offset.x, y + player.offset.y, z + player.offset.z + (fld.scale >> 2)}));
}

void fld_scroll_setup() {
    ScrollOrder& order = fld.scroll;
    if (order.state != SCROLL_PENDING || order.mode > SCROLL_TO_POINT_SMOOTH) return;
    FieldView& view = fld_view;
    view.scripted = order.mode != SCROLL_PLAYER;
    if (order.mode == SCROLL_PLAYER || order.mode == SCROLL_HOLD_POINT) {
        view.scroll = view.scripted ? order.target : ScreenPoint{};
        order.state = SCROLL_FINISHED;
        return;
    }
    view.start = view.scroll;
    view.end = order.target;
    view.total = order.frames;
    view.step = 0;
    order.state = SCROLL_RUNNING;
}

void fld_scroll_update() {
    if (fld.scroll.state != SCROLL_RUNNING) return;
    const FieldModel& model = fld.models[fld.scroll.model];
    switch (fld.scroll.mode) {
    case SCROLL_FOLLOW_MODEL: fld_view.scroll = -focus_on(model); break;
    case SCROLL_TO_MODEL_LINEAR: glide_towards(-focus_on(model), CURVE_LINEAR); break;
    case SCROLL_TO_MODEL_SMOOTH: glide_towards(-focus_on(model), CURVE_SMOOTH); break;
    case SCROLL_TO_POINT_LINEAR: glide_towards(fld_view.end, CURVE_LINEAR); break;
    case SCROLL_TO_POINT_SMOOTH: glide_towards(fld_view.end, CURVE_SMOOTH); break;
    default: break;
    }
}

// A shake is a row of swings to random places on either side, and a last one back to the middle.
void fld_shake_step(ShakeState& shake) {
    bool starts = shake.on && shake.phase == 0;
    if (starts || (shake.phase == 1 && shake.step > shake.frames)) {
        int reach = static_cast<int16_t>(FIELD_RANDOM_TABLE[shake.index++] * shake.amplitude) / 256;
        shake.from = starts ? 0 : shake.to;
        shake.to = !shake.on ? 0 : starts || shake.from < 0 ? reach : -reach;
        shake.step = 0;
        shake.phase = shake.on;
    } else if (shake.phase == 0 && shake.step >= shake.frames) {
        shake.offset = 0;
    } else {
        shake.offset = fld_interp_smooth(shake.from, shake.to, shake.frames, ++shake.step);
    }
}

void fld_bg_scroll() {
    move_layer(fld_file.triggers.layer2, fld.layer2.scroll);
    move_layer(fld_file.triggers.layer3, fld.layer3.scroll);
    psx_set_geom_screen(fld_camera_record.zoom);

    if (fld.movie_active && !fld.run_speed) {
        ScreenPoint camera = fld_camera_record.offset;
        fld_view.bg_offset = played_game.movie_camera == 1 ? fld_view.scroll : point(-camera.x, camera.y);
        return;
    }
    if (!fld_view.scripted) {
        step_focus();
        fld_view.scroll = -fld_scroll_rail(focus_on(fld_player()));
    }
    place_layers();
    if (!fld_view.scripted || fld_player().visible) place_pointer();
}

}  // namespace

void fld_view_step() {
    fld_scroll_setup();
    fld_scroll_update();
    fld_shake_step(fld.shake_x);
    fld_shake_step(fld.shake_y);
    fld_bg_scroll();
}
