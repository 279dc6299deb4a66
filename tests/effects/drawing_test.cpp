// What must look alike with every driver and in every mode.
#include <gtest/gtest.h>

#include "arena/camera/view.h"
#include "arena/scene.h"
#include "arena/screen.h"
#include "effects/kit/ground_picture.h"
#include "effects/kit/kit.h"
#include "effects/kit/morph.h"
#include "effects/kit/shapes.h"
#include "effects/summons/shared/flipbook.h"
#include "effects/weapons/throw.h"
#include "engine/lgp.h"
#include "sample/content/menu/menu_pictures.h"
#include "tests/effects/gallery/sheet.h"
#include "tests/effects/own_folder.h"
#include "tests/support/drivers.h"
#include "ui/textures.h"

namespace {

// At 320 across.
VideoPicture small(const VideoPicture& view) {
    const int step = view.width / BTL_VIEW_WIDTH;
    VideoPicture less = {BTL_VIEW_WIDTH, BTL_VIEW_HEIGHT};
    for (int y = 0; y < less.height; y++)
        for (int x = 0; x < less.width; x++) less.pixels.push_back(view.at(x * step, y * step));
    return less;
}

// Where and how much a picture has changed. It doesn't depend on how a driver filters.
struct Change {
    double share = 0, x = 0, y = 0;

    Change(const VideoPicture& before, const VideoPicture& after) {
        for (int i = 0; i < std::ssize(after.pixels); i++) {
            if (std::abs((after.pixels[i] >> 6 & 31) - (before.pixels[i] >> 6 & 31)) < 7) continue;
            share++;
            x += i % after.width;
            y += i / after.width;
        }
        x /= share;
        y /= share;
        share /= double(after.pixels.size());
    }
};

struct Screen {
    const char* name;
    DriverType driver;
    GraphicsMode mode;
};
constexpr Screen SCREENS[] = {{"Direct3D", DriverType::Direct3D, GRAPHICS_MODE_LOW},
                              {"centred", DriverType::Direct3D, GRAPHICS_MODE_CENTRED},
                              {"large", DriverType::Direct3D, GRAPHICS_MODE_HIGH},
                              {"software", DriverType::Software, GRAPHICS_MODE_HIGH},
                              {"OpenGL", DriverType::OpenGL, GRAPHICS_MODE_HIGH},
                              {"OpenGL centred", DriverType::OpenGL, GRAPHICS_MODE_CENTRED}};

BattlefieldSetup setup_on(const Screen& screen) {
    BattlefieldSetup setup = studio_setup();
    setup.driver = screen.driver;
    setup.mode = screen.mode;
    return setup;
}

struct Moment {
    int kind, id, frame;
    int captured = 0;              // the frame of which the program takes a picture
    EffectStart* start = nullptr;  // in place of the action's
};

// A thrown spear's are only a few pixels wide.
void ribbons_before_the_eye(const Cast&) {
    eff_trail_ribbons({.from = eff_mix(bcam_focus, bcam_eye, 3000), .velocity = {0, 0, -60}});
}

void expect_alike_on_all_screens(const std::string& name, const std::vector<Moment>& moments) {
    ContactSheet sheet;
    std::vector<Change> first;
    for (const Screen& screen : SCREENS) {
        Studio studio(setup_on(screen));
        for (size_t n = 0; auto [kind, id, frame, captured, start] : moments) {
            const Outcome shown = studio.cast(
                {.cast = {THREE_FOES, 1, kind, id}, .pictures = {-1, captured, frame}, .stop_at = frame + 1},
                {.start = start});
            studio.reset();
            sheet.cells.emplace_back(screen.name, small(shown.pictures.at(frame)));
            const Change change(small(shown.pictures.at(-1)), sheet.cells.back().second);
            if (first.size() == n) first.push_back(change);
            const Change& should = first[n++];
            EXPECT_NEAR(change.share / should.share, 1, 0.3) << screen.name << ", id " << id;
            EXPECT_LT(std::hypot(change.x - should.x, change.y - should.y), 8) << screen.name << ", id " << id;
        }
    }
    sheet.save(name, int(moments.size()));
}

TEST(Drawing, ProgramsAgreeOnAllScreens) {
    expect_alike_on_all_screens("on_all_screens", {{COMMAND_MAGIC, 27, 7},
                                                   {COMMAND_MAGIC, 47, 62},
                                                   {COMMAND_MAGIC, 22, 14},
                                                   {COMMAND_MAGIC, 25, 22},
                                                   {COMMAND_MAGIC, 25, 36},
                                                   {COMMAND_MAGIC, 0, 15}});
}

TEST(Drawing, SoDoThoseThatDrawOnTheScreenOrChangeAPalette) {
    expect_alike_on_all_screens("on_all_screens_2", {{COMMAND_HURL, 85, 7, 0, ribbons_before_the_eye},
                                                     {COMMAND_SKILL, 21, 5},
                                                     {COMMAND_SKILL, 7, 18},
                                                     {COMMAND_SKILL, 22, 66},
                                                     {COMMAND_MAGIC, 52, 40},
                                                     {COMMAND_MAGIC, 26, 24},
                                                     {COMMAND_SKILL, 23, 227, 225}});
}

// Those that draw with pens, captures and changing palettes.
struct AttackScene {
    const char* row;
    int attack, frame;
};
class AttackOnAllScreens : public testing::TestWithParam<AttackScene> {};

TEST_P(AttackOnAllScreens, ChangesTheSamePartOfThePicture) {
    const auto [name, attack, frame] = GetParam();
    const GalleryRow& row = *std::ranges::find(gallery_rows(), name, &GalleryRow::name);
    ContactSheet sheet;
    std::optional<Change> first;
    for (const Screen& screen : SCREENS) {
        BattlefieldSetup setup = setup_on(screen);
        if (row.set_up) row.set_up(setup);
        Studio studio(setup);
        const Outcome shown = studio.cast({.cast = {MEMBER_ROWS, LONE_FOE, COMMAND_ENEMY_ATTACK, attack},
                                           .drawing = Drawing::Off,
                                           .pictures = {-1, 0, 1, 5, 6, frame - 1, frame},
                                           .stop_at = frame + 1},
                                          row);
        sheet.cells.emplace_back(screen.name, small(shown.pictures.at(frame)));
        const Change change(small(shown.pictures.at(-1)), sheet.cells.back().second), should = first.value_or(change);
        first = should;
        EXPECT_NEAR(change.share / should.share, 1, 0.3) << screen.name;
        const int leeway = screen.driver == DriverType::Software ? 25 : 8;  // it leaves textures unshaded
        EXPECT_LT(std::hypot(change.x - should.x, change.y - should.y), leeway) << screen.name;
    }
    sheet.save(std::string("on_all_screens_") + name + "_" + std::to_string(frame), std::size(SCREENS));
}

constexpr AttackScene ATTACK_SCENES[] = {{"flood_wave", 72, 12},      {"sand_pit", 149, 50},
                                         {"burrowers_rise", 150, 48}, {"card_hole", 52, 125},
                                         {"swelling_sun", 143, 36},   {"swelling_sun", 143, 1112}};
INSTANTIATE_TEST_SUITE_P(Drawing, AttackOnAllScreens, testing::ValuesIn(ATTACK_SCENES),
                         [](const auto& scene) { return scene.param.row + ("_" + std::to_string(scene.param.frame)); });

TEST(Drawing, CapturesAtRestCannotBeToldFromWhatTheyShow) {
    ContactSheet sheet;
    for (const Screen& screen : SCREENS) {
        Studio studio(setup_on(screen));
        const VideoPicture bare = small(studio.view());
        const GroundPicture ground({500, 0, -300}, 3500);
        const ActorPicture boss(6);
        const EffectMesh patch = ground.mapped(mesh_grid(7000, 7000, 14, 14), {.at = {500, 0, -300}});
        btl_actor(6).flags.hidden = true;
        const auto show = [&](int lift) {
            studio.on_queued = [&] {
                eff_draw_mesh(patch, {.texture = ground.texture()}, {.at = {500, 0, -300 + lift}});
                boss.draw(-64, -64, 128, 128, {lift / 100, 0, 0});
            };
            return Change(bare, sheet.cells.emplace_back(screen.name, small(studio.view())).second).share;
        };
        const double at_rest = show(0);
        EXPECT_LT(at_rest, 0.02) << screen.name;
        EXPECT_GT(show(2000), 3 * at_rest) << screen.name;
        studio.on_queued = nullptr;
    }
    sheet.save("captures");
}

TEST(Drawing, WhereThereIsNoFloorItsCaptureDrawsNothing) {
    constexpr Xyz BEYOND_THE_STAGE = {20000, 0, 0};
    for (const Screen& screen : SCREENS) {
        Studio studio(setup_on(screen));
        const VideoPicture bare = studio.view();
        const GroundPicture ground(BEYOND_THE_STAGE, 2000);
        const EffectMesh patch = ground.mapped(mesh_grid(4000, 4000, 4, 4), {.at = BEYOND_THE_STAGE});
        studio.on_queued = [&] { eff_draw_mesh(patch, {.texture = ground.texture()}, {.at = {0, -100, 0}}); };
        studio.view();
        EXPECT_LT(difference(studio.view(), bare), 0.001) << screen.name;
    }
}

// As the battle menu's loader does.
void load_window_pictures() {
    ASSERT_TRUE(lgp_open(build_path("sample-game") / sample::MENU_ARCHIVE, LGP_MENU));
    RsdLoadOptions options = menu_batch_options(BlendMode::None, RENDER_BLIT_SCALED);
    options.instance_pool = btl_scene_window_options(*eff_battle_scene).instance_pool;
    for (auto [slot, large] : {std::pair{1, "btl_win_b_l.tim"}, {2, "btl_win_c_l.tim"}})
        eff_battle_scene->window_batches[slot] =
            d3d_sfx_batch_create(true, BatchKind::TexturedQuad2d, options,
                                 btl_pixel_scale == 2 ? large : "btl_win_l.tim", btl_scene_pool(*eff_battle_scene));
    lgp_close(LGP_MENU);
}

TEST(Drawing, CountersIconsAndTheMarkerFloatOverTheirActors) {
    const std::pair<int, void (*)(bool on)> rows_and_signs[] = {
        {0, [](bool on) { btl_displays[0].status = on * STATUS_DOOMED; }},
        {1, [](bool on) { btl_actor(1).look.statuses = on * STATUS_DROWSY; }},
        {4, [](bool on) { btl_actor(4).look.statuses = on * STATUS_HUSHED; }},
        {2, [](bool on) { btl_turn_marker_rows = on ? row_bit(2) : 0; }},
    };
    ContactSheet sheet;
    for (const Screen& screen : SCREENS) {
        Studio studio(setup_on(screen));
        load_window_pictures();
        btl_displays[0].doom_countdown = 147;
        const VideoPicture bare = small(studio.view());
        for (const auto& [row, show_sign] : rows_and_signs) {
            const BattleActor& actor = btl_actor(row);
            ScreenSpot top;
            studio.on_queued = [&] { top = *eff_project(Xyz(actor.position).with_y(actor.icon_height)); };
            show_sign(true);
            const Change change(bare, sheet.cells.emplace_back(screen.name, small(studio.view())).second);
            show_sign(false);
            EXPECT_LT(std::hypot(change.x - top.x, change.y - top.y), 20) << screen.name << ", row " << row;
        }
    }
    sheet.save("overhead");
}

enum { PANEL, SPRITE, PACKETS, SMALL_PANEL, FLIPBOOK };
constexpr Placement IN_FRONT = {.at = {0, 0, 1000}, .in = in_camera()};
constexpr sample::ColourRamp RED = {{0xFF0000, 0xFF0000, 0xFF0000, 0xFF0000}}, BLUE = {{0xFF, 0xFF, 0xFF, 0xFF}};

// All are red on the left and blue on the right, but the second texture and the second palette row are blue all over.
void two_colours(sample::EffectFolder& folder) {
    const auto plain = [](const sample::ColourRamp& colours) {
        return sample::Art{{.texels = 16, .colours = colours, .to_the_edge = true},
                           [](const sample::Texel&) { return 1.0f; }};
    };
    folder.page("BOTH").paint({0, 0}, plain(RED));
    folder.page("BOTH").paint({16, 0}, plain(BLUE));
    folder.page("BOTH").palette_row(1, BLUE);
    folder.page("OTHER").paint({0, 0}, plain(BLUE));
    folder.sprites("BOTH", {{sample::piece({0, 0, 32, 16})}});
    folder.sprites("TWO", {{sample::piece({0, 0, 32, 16})}, {}});
    folder.model("PANEL", 25, sample::textured(sample::panel(256, 128), "BOTH", 0.99f));
}

// The colours left and right of the view's focus: 'r', 'b', or '.' for any other.
std::string colours_of(const VideoPicture& view) {
    std::string seen;
    for (int x : {130, 190}) {
        const int red = view.at(x, 120) >> 11, green = view.at(x, 120) >> 6 & 31, blue = view.at(x, 120) & 31;
        seen += green > 3 ? '.' : red > 26 && blue < 4 ? 'r' : blue > 26 && red < 4 ? 'b' : '.';
    }
    return seen;
}

TEST(Drawing, MirrorsPalettesAndTexturesWithEveryDriver) {
    static EffectFiles files(
        "TEST", {solid_model("PANEL.RSD").with_second_texture("OTHER.TIM"), solid_sprites("BOTH.TIM", "BOTH.SPT"),
                 solid_packet_picture("BOTH.TIM"), solid_model("PANEL.RSD", 5), solid_sprites("BOTH.TIM", "TWO.SPT")});
    static constexpr Placement MIRRORED = {.at = IN_FRONT.at, .mirror = MIRROR_X, .in = in_camera()};
    const std::pair<const char*, void (*)()> cases[] = {
        {"rb",
         [] {
             eff_draw_sprite({files.sprite(SPRITE), 99}, IN_FRONT);
         }},
        {"br", [] { eff_draw_sprite({files.sprite(SPRITE)}, MIRRORED); }},
        {"rb",
         [] { Flipbook({.look = files.sprite(FLIPBOOK), .at = IN_FRONT.at, .life = 9, .in = in_camera()}).run(1); }},
        {"bb", [] { eff_draw_sprite({files.sprite(SPRITE).with_palette(64)}, IN_FRONT); }},
        {"bb",
         [] {
             eff_draw_sprite_quad({files.texture(SPRITE), {-16, -8, 0, 0, 32, 16, 0x7840}}, IN_FRONT);
         }},
        {"rb", [] { eff_draw_model({files.model(PANEL)}, IN_FRONT); }},
        {"br", [] { eff_draw_model({files.model(PANEL)}, MIRRORED); }},
        {"bb", [] { eff_draw_model({.model = files.model(PANEL), .second_texture = true}, IN_FRONT); }},
        {"bb", [] { eff_draw_model({.model = files.model(PANEL), .palette = 64}, IN_FRONT); }},
        {"rb", [] { eff_draw_model({files.model(PANEL)}, IN_FRONT); }},
        {"..",
         [] {
             eff_draw_model({files.model(PANEL), Fade{2048}}, IN_FRONT);
         }},
        {".r", [] { eff_draw_model({.model = files.model(PANEL), .offset = Xyz(128, 0, 0)}, IN_FRONT); }},
        {"br",
         [] {
             Pen(MIRRORED, {.texture = files.texture(PACKETS)})
                 .rectangle(-128, -64, 256, 128, FULL_TINT, {0, 0, 32, 16});
         }},
        {".r",
         [] {
             Pen::on_screen({.blend = Blend::Opaque})
                 .line({{200, 120, 0}, {255, 0, 0}}, {{170, 120, 0}, {255, 0, 0}}, 3);
         }},
        {"b.",
         [] {
             eff_morph(files.model(PANEL), [](Xyz own) { return own - Xyz(128, 0, 0); });
             eff_draw_model({files.model(PANEL)}, IN_FRONT);
         }},
        {"..",
         [] {
             eff_morph(files.model(PANEL), files.model(SMALL_PANEL), PSX_ONE);
             eff_draw_model({files.model(PANEL)}, IN_FRONT);
         }},
        {"rb",
         [] {
             eff_morphs_undo(&files);
             eff_draw_model({files.model(PANEL)}, IN_FRONT);
         }},
    };
    const OwnFolder own(two_colours);
    for (DriverType driver : DRIVERS) {
        Studio studio(own.setup(driver));
        eff_files_load(files);
        for (int n = 0; const auto& [colours, draw] : cases) {
            studio.on_queued = draw;
            EXPECT_EQ(colours_of(studio.view()), colours) << "driver " << int(driver) << ", case " << n;
            n++;
        }
    }
}

TEST(Drawing, AModelCanWearTheFloorItLiesOn) {
    static EffectFiles files("TEST", {solid_model("PANEL.RSD")});
    constexpr Placement LYING = {.at = {0, -10, 0}, .angles = {1024, 0, 0}, .scale = 12 * PSX_ONE};
    const OwnFolder own(two_colours);
    for (DriverType driver : DRIVERS) {
        Studio studio(own.setup(driver));
        eff_files_load(files);
        const VideoPicture bare = studio.view();
        const GroundPicture ground({}, 2000);
        const auto changed_by = [&](EffectTexture texture) {
            studio.on_queued = [&] { eff_draw_model({.model = files.model(PANEL), .texture = texture}, LYING); };
            return Change(bare, studio.view()).share;
        };
        ground.map(files.model(PANEL), LYING);
        EXPECT_LT(changed_by(ground.texture()), 0.01) << "driver " << int(driver);
        EXPECT_GT(changed_by({}), 0.03) << "driver " << int(driver);
        studio.on_queued = nullptr;
    }
}

}  // namespace
