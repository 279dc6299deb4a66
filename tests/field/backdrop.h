// A screen with just a map's picture on it, drawn in the field's order.
#pragma once

#include <gtest/gtest.h>

#include "field/file.h"
#include "field/picture/display.h"
#include "field/picture/layers.h"
#include "field/picture/palettes.h"
#include "field/script/scroll.h"
#include "graphics/draw.h"
#include "sample/content/rooms/room_pictures.h"
#include "sample/formats/background.h"
#include "tests/support/screen.h"

// With the view there, the layers' point (0, 0) lies in the middle of the picture.
constexpr ScreenPoint CENTRED_VIEW = {160, 112};

// Two 5-6-5 pixels, in steps of a 5-bit channel. The drivers round and dither in their own ways.
inline bool is_close(uint16_t a, uint16_t b, int steps = 1) {
    auto apart = [&](int shift) { return std::abs((a >> shift & 31) - (b >> shift & 31)); };
    return std::max({apart(0), apart(6), apart(11)}) <= steps;
}

class Backdrop {
public:
    explicit Backdrop(const ScreenSetup& setup = {.mode = GRAPHICS_MODE_LOW}) : screen(setup) {
        fld_display = FIELD_DISPLAYS[setup.mode];
        fld_cpu_renderer = setup.driver == DriverType::Software;
        fld_view.layer_pos.fill(CENTRED_VIEW);
        fld.layer2.depth = 4095;
        fld.layer3.depth = 1;
        gfx_set_viewport(fld_display.origin.x, fld_display.origin.y, fld_display.size.x, fld_display.size.y,
                         screen.ctx);
    }
    ~Backdrop() { fbg_free(); }

    bool load(const sample::FieldPictures& sections) {
        std::optional<FieldPaletteBlock> palettes = fbg_palettes_load(sections.palettes);
        if (!palettes) return false;
        fld_file.palettes = *palettes;
        fld_file.bytes = sections.background;
        fld_file.sections[FIELD_SECTION_BACKGROUND] = fld_file.bytes;
        return fbg_load(screen.ctx);
    }

    // `between` draws where the models would.
    void draw(const std::function<void()>& between = [] {}) {
        auto opaque = [&] {
            gfx_set_render_state(STATE_BILINEAR, false, screen.ctx);
            fbg_layers_draw(fld_view.layer_pos[0]);
            fbg_opaque_pages_draw(screen.ctx);
            between();
        };
        screen.frame(opaque, [&] {
            gfx_set_render_state(STATE_BILINEAR, false, screen.ctx);
            fbg_blended_pages_draw(screen.ctx);
        });
        fbg_pages_frame_reset();
        shown = screen.picture();
    }

    // From the middle of a picture of the low mode.
    uint16_t at(int x, int y) const { return shown.at(CENTRED_VIEW.x + x, CENTRED_VIEW.y + y); }

    TestScreen screen;
    VideoPicture shown;
};
