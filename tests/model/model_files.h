// Running graphics, with a folder of the test's own as the current one.
#pragma once

#include <gtest/gtest.h>

#include "model/rsd.h"
#include "sample/formats/polygons.h"
#include "sample/formats/rsd.h"
#include "sample/formats/tex.h"
#include "tests/support/log.h"
#include "tests/support/screen.h"

class ModelFiles : public testing::Test {
protected:
    void write(const std::string& name, const auto& content) { write_file(screen.folder / name, content); }

    // "<name>.rsd" and its mesh: a square of 100 x 100 around the z axis that faces the eye.
    void write_square(const std::string& name, uint32_t colour = COLOUR_WHITE, float z = 0,
                      const std::vector<std::string>& textures = {}, int blend_mode = 4) {
        // The group refers to the first of the textures by its index; -1 means that it has none.
        sample::MeshGroup group = {.texture = textures.empty() ? -1 : 0, .blend_mode = blend_mode};
        sample::add_face(group, {{{-50, -50, z}, {-50, 50, z}, {50, -50, z}, {50, 50, z}}}, colour);
        write(name + ".p", sample::encode_polygons({{group}}));
        // The mesh is named without its folder, so "fx/a" becomes "a". With no slash, find returns
        // npos, and adding 1 wraps to 0, which keeps the whole name.
        write(name + ".rsd", sample::encode_rsd(name.substr(name.find('/') + 1), textures));
    }

    void write_texture(const std::string& name, sample::Colour colour) {
        write(name, sample::encode_tex(sample::Picture(8, 8, colour)));
    }

    // Draws one frame and returns the 16-bit pixel in the middle of the 640 x 480 picture.
    uint16_t centre_after(const std::function<void()>& draw_3d, const std::function<void()>& draw_2d = {}) {
        screen.frame(draw_3d, draw_2d);
        return screen.picture().at(320, 240);
    }

    // The screen has to stay first: the members below use its context and folder while they are
    // built, and they are destroyed before it.
    TestScreen screen;
    EngineContext& ctx = screen.ctx;
    FolderScope current{{}, screen.folder / ""};
    LogCapture log;
    RsdLoadOptions options = rsd_options_init();
};

// Pixels hold five bits of red, six of green and five of blue.
constexpr uint16_t SCREEN_RED = 0xF800, SCREEN_GREEN = 0x07E0, SCREEN_BLUE = 0x001F;
