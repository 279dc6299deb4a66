#include "field/picture/arrows.h"

#include "field/picture/camera.h"
#include "field/picture/sprites.h"
#include "model/projection.h"
#include "sample/formats/tex.h"
#include "state/save_vars.h"
#include "tests/field/backdrop.h"

namespace {

const uint16_t EXIT_BODY = sample::pixel_565(sample::rgb(0xFFB030)),
               SPOT_BODY = sample::pixel_565(sample::rgb(0x50D8A0));

// The sample's marks over an empty room.
class Marks {
public:
    explicit Marks(GraphicsMode mode) : backdrop({.mode = mode}) {
        sample::Game game;
        sample::add_hand_pictures(game);
        for (const auto& [name, bytes] : game.archives.begin()->second)
            write_file(backdrop.screen.folder / name, bytes);
        RsdLoadOptions options = rsd_options_init_sprite(BlendMode::None);
        options.folder = backdrop.screen.folder.path();
        fld_sprite_batch_create(options, backdrop.screen.ctx);

        fld_camera_record = {{4096, 0, 0, 0, -2896, -2896, 0, 2896, -2896}, {0, 0, 1200}, {}, 500};
        psx_set_geom_screen(500);
        fld_file.triggers = {};
        save_var_set(VAR_FIELD_POINTER, MARKS_ON);
    }
    ~Marks() { fld_sprite_batch_free(); }

    std::optional<std::pair<int, int>> frame(uint16_t colour = EXIT_BODY) {
        backdrop.draw([&] {
            fld_gateway_arrows_draw();
            fld_sprite_batch_draw(backdrop.screen.ctx);
        });
        fld_sprite_batch_reset();
        return tip(colour);
    }

    // The last pixel of that colour: just above an arrow's tip. In the picture's pixels from its middle.
    std::optional<std::pair<int, int>> tip(uint16_t colour) const {
        const VideoPicture& shown = backdrop.shown;
        auto last = std::find_if(shown.pixels.rbegin(), shown.pixels.rend(),
                                 [&](uint16_t pixel) { return is_close(pixel, colour); });
        if (last == shown.pixels.rend()) return {};
        int at = shown.pixels.rend() - last - fld_display.scale;
        return std::pair((at % shown.width - fld_display.origin.x) / fld_display.scale - CENTRED_VIEW.x,
                         (at / shown.width - fld_display.origin.y) / fld_display.scale - CENTRED_VIEW.y);
    }

    Backdrop backdrop;
};

constexpr FieldGateway EAST_EXIT = {.segment = {{300, -50}, {300, 50}}, .map = 118, .arrow = 1};

TEST(Arrows, BobOverTheirPlacesInEveryMode) {
    for (GraphicsMode mode : {GRAPHICS_MODE_LOW, GRAPHICS_MODE_CENTRED, GRAPHICS_MODE_HIGH}) {
        SCOPED_TRACE(mode);
        Marks marks(mode);
        fld_file.triggers.gateways[11] = EAST_EXIT;
        fld_file.triggers.arrows[3] = {{-120, 0, 0}, 2};
        fld_view.bg_offset = {-10, 20};
        std::string drops;  // of a whole round, which begins anywhere
        for (int frame = 0; frame < 16; frame++) {
            const int drop = marks.frame().value_or(std::pair(0, 0)).second - (20 + 4);
            EXPECT_EQ(marks.tip(EXIT_BODY), std::pair(125 - 10, 20 + 4 + drop));
            EXPECT_EQ(marks.tip(SPOT_BODY), std::pair(-50 - 10, 20 + 4 + drop));
            drops += std::to_string(drop);
        }
        EXPECT_NE((drops + drops).find("0000111133331111"), std::string::npos) << drops;
    }
}

TEST(Arrows, ShowByThePlayersOptionAndTheControlLock) {
    Marks marks(GRAPHICS_MODE_LOW);
    fld_file.triggers.arrows[0] = {{120, 0, 0}, 7};
    for (auto [option, lock, shown] :
         {std::tuple{0, 0, false}, {1, 0, true}, {1, 1, false}, {2, 1, true}, {3, 1, true}, {3, 0, true}}) {
        save_var_set(VAR_FIELD_POINTER, option);
        fld.control_lock = lock;
        EXPECT_EQ(marks.frame().has_value(), shown) << option << " " << lock;
    }
}

TEST(Arrows, OnlyUsedAndFlaggedExitsAwayFromTheOriginHaveOne) {
    Marks marks(GRAPHICS_MODE_LOW);
    auto& gateways = fld_file.triggers.gateways;
    gateways[0] = gateways[1] = gateways[2] = EAST_EXIT;
    gateways[0].arrow = 2;
    gateways[1].map = GATEWAY_UNUSED;
    gateways[2].segment = {{-50, 1, 9}, {49, 0, 9}};
    EXPECT_FALSE(marks.frame());
}

}  // namespace
