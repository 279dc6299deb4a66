#include "field/picture/pointer.h"

#include <algorithm>

#include "engine/input.h"
#include "field/picture/display.h"
#include "field/picture/sprites.h"
#include "field/script/scroll.h"
#include "state/field_words.h"
#include "state/save_vars.h"

namespace {

constexpr int FARTHEST_OUTSIDE = -100;
constexpr int ROOM_ABOVE = 32;
constexpr float POINTER_Z = 0.00001f;

bool has_place(ScreenPoint place) {
    return place != ScreenPoint{FIELD_NO_POSITION, FIELD_NO_POSITION} && place.x >= FARTHEST_OUTSIDE &&
           place.y >= FARTHEST_OUTSIDE;
}

}  // namespace

std::optional<ScreenRect> fld_pointer_quad() {
    if (!fld_marks_wanted() || fld.pointer_off || !has_place(fld_view.pointer)) return {};
    const FieldDisplay& display = fld_display;
    int x = std::clamp<int>(fld_view.pointer.x, display.origin.x, display.origin.x + display.size.x);
    int y = std::clamp<int>(fld_view.pointer.y, display.origin.y - ROOM_ABOVE, display.origin.y + display.size.y);

    // At the right and the upper edge the hand turns round, to stay in the picture.
    float size = display.pointer_size;
    ScreenRect quad = {.area = {x, y + display.pointer_drop - size, size, size},
                       .uv = {0, 0, display.pointer_u, display.pointer_v},
                       .z = POINTER_Z};
    if (x > display.pointer_flip.x) {
        quad.area.x -= size;
        std::swap(quad.uv.left, quad.uv.right);
    }
    if (y < display.pointer_flip.y) {
        quad.area.y += size;
        std::swap(quad.uv.top, quad.uv.bottom);
    }
    return quad;
}

void fld_pointer_toggle() {
    if (fld_pads[1].pressed & BUTTON_ASSIST) save_var_set(VAR_FIELD_POINTER, save_var(VAR_FIELD_POINTER) ^ MARKS_ON);
}

void fld_pointer_toggle_draw() {
    fld_pointer_toggle();
    if (std::optional<ScreenRect> quad = fld_pointer_quad()) fld_sprite_quad_write(*quad);
}
