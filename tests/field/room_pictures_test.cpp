// The pictures of the square and the wood, from the painter through the field file's sections onto the screen.
#include "sample/content/rooms/rooms.h"
#include "sample/formats/tex.h"
#include "tests/field/backdrop.h"

namespace {

using sample::Colour, sample::Picture;

// The screen's pixels that aren't those of the painting from its column `left` on, or black around it.
int wrong_pixels(const VideoPicture& shown, const Picture& painted, int left = 0, int steps = 1) {
    const auto& [scale, origin, size] = std::tie(fld_display.scale, fld_display.origin, fld_display.size);
    int wrong = 0;
    for (int y = -origin.y; y < shown.height - origin.y; y++) {
        for (int x = -origin.x; x < shown.width - origin.x; x++) {
            bool inside = x >= 0 && y >= 0 && x < size.x && y < size.y;
            uint16_t expected = inside ? sample::pixel_565(painted.at(left + x / scale, y / scale)) : 0;
            wrong += !is_close(shown.at(origin.x + x, origin.y + y), expected, steps);
        }
    }
    return wrong;
}

// The software driver drops the lowest bit of both colours that it adds.
int steps_with_light() { return fld_cpu_renderer ? 2 : 1; }

// `light` repeats across the picture, from its column `shift` on.
Picture with_light(Picture picture, const Picture& light, int shift = 0) {
    for (int y = 0; y < picture.height; y++) {
        for (int x = 0; x < picture.width; x++) {
            Colour sum = picture.at(x, y), more = light.at((x + shift) % light.width, y);
            for (auto channel : {&Colour::r, &Colour::g, &Colour::b})
                sum.*channel = std::min(sum.*channel + more.*channel, 255);
            picture.set(x, y, sum);
        }
    }
    return picture;
}

void for_each_display(const std::function<void(Backdrop&, std::string name)>& test) {
    const struct {
        const char* name;
        DriverType driver;
        bool cache = false, half_texel = false;
    } DEVICES[] = {
        {"d3d", DriverType::Direct3D},
        {"software", DriverType::Software},
        {"opengl", DriverType::OpenGL},
        {"d3d-cache", DriverType::Direct3D, true},
        {"d3d-half-texel", DriverType::Direct3D, true, true},
    };
    for (const auto& device : DEVICES) {
        for (GraphicsMode mode : {GRAPHICS_MODE_LOW, GRAPHICS_MODE_CENTRED, GRAPHICS_MODE_HIGH}) {
            std::string name = device.name + ("-" + std::to_string(mode));
            SCOPED_TRACE(name);
            fld = {};
            Backdrop backdrop({mode, device.driver, device.cache});
            backdrop.screen.ctx.sprite_half_texel = device.half_texel;
            test(backdrop, name);
        }
    }
}

TEST(RoomPictures, TheSquareIsShownAsPaintedAndItsDoorAndGlowComeAndGo) {
    const sample::SquarePicture square = sample::square_picture();
    const sample::FieldPictures sections = sample::square_sections();
    const Picture &plain = square.painting.picture, glowing = with_light(plain, square.lamp_glow);
    Picture open = plain;
    draw_picture(open, {0, 0}, square.open_door);

    for_each_display([&](Backdrop& backdrop, std::string name) {
        ASSERT_TRUE(backdrop.load(sections));
        for (auto [group, expected] :
             {std::pair{sample::GROUP_DOOR, &std::as_const(open)}, {sample::GROUP_LAMP, &glowing}}) {
            fld.bg_group_state[group] = 1;
            backdrop.draw();
            EXPECT_EQ(wrong_pixels(backdrop.shown, *expected, 0, expected == &glowing ? steps_with_light() : 1), 0)
                << group;
            EXPECT_GT(wrong_pixels(backdrop.shown, plain), 200) << group;

            fld.bg_group_state[group] = 0xFE;
            backdrop.draw();
            EXPECT_EQ(wrong_pixels(backdrop.shown, plain), 0) << group;
        }
        backdrop.screen.save("square-" + name);
    });
}

TEST(RoomPictures, TheWoodIsShownAsPaintedWhereverViewAndMistAre) {
    const sample::WoodPicture wood = sample::wood_picture();
    const sample::FieldPictures sections = sample::wood_sections();
    fld_file.triggers.layer3.size = {512, 256};

    for_each_display([&](Backdrop& backdrop, std::string name) {
        ASSERT_TRUE(backdrop.load(sections));
        for (int16_t left : {0, 1, 160, 247, 320}) {
            fld_view.layer_pos[0].x = left;
            backdrop.draw();
            EXPECT_EQ(wrong_pixels(backdrop.shown, wood.painting.picture, left), 0) << left;
        }

        fld.bg_group_state[sample::GROUP_MIST] = 1;
        for (int16_t mist_left : {-351, 13, 671}) {  // as far as the layer's position ever goes
            fld_view.layer_pos[2].x = mist_left;
            backdrop.draw();
            Picture misty = with_light(wood.painting.picture, wood.mist, mist_left - 320 + 1024);
            EXPECT_EQ(wrong_pixels(backdrop.shown, misty, 320, steps_with_light()), 0) << mist_left;
            EXPECT_GT(wrong_pixels(backdrop.shown, wood.painting.picture, 320), 2000);
        }
        backdrop.screen.save("wood-" + name);
    });
}

}  // namespace
