#include "field/picture/arrows.h"

#include "field/picture/camera.h"
#include "field/picture/display.h"
#include "field/picture/sprites.h"

namespace {

// Rows of the hand picture's palette.
constexpr int EXIT_COLOURS = 9, SECOND_COLOURS = 4;
constexpr int SECOND_KIND = 2;

struct ArrowStep {
    TexRect uv;
    float z;
};
constexpr ArrowStep ARROW_STEPS[] = {
    {{0.125f, 0, 0.246f, 0.969f}, 0.00002f},
    {{0.25f, 0, 0.371f, 0.969f}, 0.00001f},
    {{0.375f, 0, 0.496f, 0.969f}, 0.00001f},
    {{0.5f, 0, 0.621f, 0.969f}, 0.00001f},
};
constexpr int FRAMES_A_STEP = 4;

uint16_t frames_shown = 0;

void write_arrow(Point16 point, int palette_row) {
    const ArrowStep& step = ARROW_STEPS[frames_shown / FRAMES_A_STEP % std::size(ARROW_STEPS)];
    const FieldDisplay& display = fld_display;
    ScreenPoint at = fld_screen_point(point);
    fld_sprite_quad_write(
        {.area = {at.x - 7 * display.scale, at.y - 4 * display.scale, display.pointer_size, display.pointer_size},
         .uv = step.uv,
         .z = step.z,
         .palette_row = palette_row});
}

Point16 middle_of(const FieldSegment& line) {
    return fld_point16({(line.from.x + line.to.x) / 2, (line.from.y + line.to.y) / 2, (line.from.z + line.to.z) / 2});
}

}  // namespace

void fld_gateway_arrows_draw() {
    if (!fld_marks_wanted()) return;
    for (const FieldGateway& gateway : fld_file.triggers.gateways) {
        Point16 middle = middle_of(gateway.segment);
        if (gateway.map != GATEWAY_UNUSED && gateway.arrow == 1 && (middle.x != 0 || middle.y != 0))
            write_arrow(middle, EXIT_COLOURS);
    }
    for (const FieldArrow& arrow : fld_file.triggers.arrows) {
        if (arrow.kind != 0) write_arrow(arrow.point, arrow.kind == SECOND_KIND ? SECOND_COLOURS : EXIT_COLOURS);
    }
    frames_shown++;
}
