// Lights, fog and mesh effects.
#include "graphics/raster_helpers.h"
#include "tests/graphics/recording_driver.h"

namespace {

constexpr uint32_t BASE = 0xC0FF8040;

struct VertexColours : RecordingDriver {
    VertexColours() {
        options.flags = LOAD_VERTEX_LIGHTING;
        options.texture_load_flags = PALETTE_FLOAT_COPY;
    }
    const Vertex& vertex(int index = 0, int group = 0) { return drawable->dp_groups[group].vertices[index]; }
    RsdLoadOptions options = rsd_options_init();
};

TEST_F(VertexColours, LightsFloorAndTint) {
    make_drawable({{square(0, BASE)}}, options);
    // The square's normal is (0, 0, -1). The ambient light is 0.2.
    LightSet lights = light_set_build({{{0, 0, -1}, {1, 0, 0}, {}}}, {0xFFFF9900, 0xFF0000FF, 0}, 0xFF333333);
    lights.tint = 0xFF80FF00;
    const struct {
        float turn;
        uint32_t flags, colour;
    } cases[] = {{0, 0, colour_argb(0xC0, 255, 102, 13)},
                 {0, LIGHT_TINT, colour_argb(0xC0, 128, 102, 0)},
                 {-90, 0, colour_argb(0xC0, 51, 26, 77)},
                 {180, 0, colour_argb(0xC0, 0, 0, 13)},
                 {180, LIGHT_AMBIENT_FLOOR, colour_argb(0xC0, 51, 26, 13)},
                 {180, LIGHT_AMBIENT_FLOOR | LIGHT_TINT, colour_argb(0xC0, 26, 26, 0)}};
    for (const auto& [turn, flags, colour] : cases) {
        lights.flags = LIGHT_LIGHTING | flags;
        light_set_prepare_transposed(mat_rotation_y(turn), lights);
        gfx_light_drawable(drawable.get(), &lights);
        EXPECT_EQ(vertex().colour, colour) << turn << " " << flags;
    }

    gfx_light_drawable(&make_drawable({.groups = {square(0, BASE)}, .normals = false}, options), &lights);
    EXPECT_EQ(vertex().colour, BASE);
}

TEST_F(VertexColours, ASharedVertexKeepsTheNormalOfItsFirstPolygon) {
    model = load({{square(0)}});
    model->polygons[1].normals = {3, 3, 3};
    EXPECT_EQ(light_vertex_records_create(nullptr, *model)[1].normal, &model->normals[1]);
}

TEST_F(VertexColours, FogRisesWithDepth) {
    make_drawable({{square(0, BASE), square(50), square(100)}}, options);
    LightSet lights;
    lights.flags = LIGHT_FOG;
    const MATRIX away = mat_translation({0, 0, 100});
    light_set_fog_linear(100, 200, &away, 0x00FF0040, lights);
    gfx_light_drawable(drawable.get(), &lights);
    EXPECT_EQ(std::tuple(vertex().specular, vertex(0, 1).specular, vertex(0, 2).specular, vertex().colour),
              std::tuple(COLOUR_BLACK, 0xFF800020, 0x00FF0040u, BASE));

    lights.fog.mode = FogMode::PerObject;
    lights.fog.object_depth = 150;
    gfx_light_drawable(drawable.get(), &lights);
    EXPECT_EQ(vertex().specular, 0xFF800020);
}

TEST_F(VertexColours, EffectKinds) {
    using enum MeshEffectKind;
    make_drawable({{square(0, BASE)}}, options);
    const struct {
        MeshEffectKind kind;
        uint32_t colour, result;
    } cases[] = {{SetAlpha, 0x33FFFFFF, 0x33010203},
                 {SetColour, 0x33445566, 0x33445566},
                 {DarkenOpaque, 0x80000000, 0xFF804020},
                 {Fade, 0x00445566, 0x10445566},
                 {Fade, 0x3300FF00, 0x1033E60D},
                 {Darken, 0x33FFFFFF, 0x10331A0D},
                 {PaletteDarken, 0xFF000000, 0x10FF8040},
                 {PaletteTint, 0x0080FF00, 0x10808000},
                 {Restore, 0, BASE},
                 {MeshEffectKind(2), 0, 0x10010203}};
    for (const auto& [kind, colour, result] : cases) {
        d3d_mesh_colour_set_all(0x10010203, drawable.get());
        d3d_mesh_effect_apply({.kind = kind, .colour = colour}, drawable.get());
        EXPECT_EQ(vertex().colour, result) << int(kind);
    }
}

TEST_F(VertexColours, WholeDrawableChangesCanBecomeTheBase) {
    make_drawable({{square(0, BASE)}}, options);
    d3d_mesh_modulate_all(0x0080FF00, drawable.get());
    d3d_mesh_add_colour_all({.blue = 0.2f, .green = -1, .red = 0.9f}, drawable.get());
    EXPECT_EQ(vertex().colour, 0xC0FF0033);
    d3d_mesh_colours_save(drawable.get());
    d3d_mesh_base_grey(0x0F00, drawable.get());
    d3d_mesh_colours_restore(drawable.get());
    EXPECT_EQ(vertex().colour, 0xC0030333);
}

TEST_F(VertexColours, TexturedGroupsFadeTheirPaletteRowAndScroll) {
    sample::MeshGroup textured = square(0, BASE);
    textured.texture = 0;
    textured.vertices[0].u = 0.75;
    make_drawable({{textured}}, options);
    d3d_mesh_effect_apply({.kind = MeshEffectKind::PaletteDarken,
                           .uv_operation = UvOperation::Scroll,
                           .v_operation = VOperation::Mirror,
                           .colour = 0x80000000,
                           .u_scroll = 1.5,
                           .v_scroll = 0.75,
                           .palette_rows = {1}},
                          drawable.get());

    const Palette& palette = *model->render_states[0].texture->palette;
    EXPECT_EQ(std::tuple(palette.colours[3], palette.colours[4], vertex().colour),
              std::tuple(0xFF204080, 0xFF102040, BASE));
    EXPECT_EQ(palette_loads, (std::vector{4}));
    EXPECT_EQ(std::pair(vertex().u, vertex(1).v), std::pair(1.25f, -0.25f));
}

TEST_F(VertexColours, DeferredGroupsGetTheEffectOfTheirOwnDraw) {
    static std::vector<float> called_at;
    make_drawable({{square(0, BASE, 0)}}, options);
    for (uint32_t turn : {1, 2}) {
        d3d_mesh_effect_apply({.kind = MeshEffectKind::SetColour,
                               .use_callback = true,
                               .colour = turn,
                               .callback = [](const MATRIX& m) { called_at.push_back(m[3][0]); }},
                              drawable.get());
        matrices.world = mat_translation({float(turn), 0, 0});
        gfx_draw(drawable.get(), ctx);
    }
    gfx_deferred_draw(ctx);
    ASSERT_EQ(groups.size(), 2u);
    EXPECT_EQ(std::pair(groups[0].vertices[0].colour, groups[1].vertices[0].colour), std::pair(1u, 2u));
    EXPECT_EQ(called_at, (std::vector<float>{1, 2}));
}

TEST(RasterHelpers, TranslucencyTables) {
    const TextureFormat format = d3d_pixel_format_from_desc(PIXELS_RGB_565);
    auto pixel = [&](uint32_t colour) { return d3d_pixel_from_argb(colour, format); };
    EXPECT_EQ(gfx_trans_table_scaled(0.5, 16, format)[0xFFFF], pixel(0xFF7F7F7F));
    EXPECT_TRUE(gfx_trans_table_scaled(1, 16, format).empty());
    EXPECT_EQ(gfx_trans_table_doubled(16, format)[pixel(0xFFC04000)], pixel(0xFFFF8000));
    EXPECT_EQ(gfx_trans_table_doubled_masked(16, format)[pixel(0xFFC04000)], pixel(0xFF008000));
}

TEST(RasterHelpers, RowsAreWrittenInWholeWords) {
    Bytes filled(16), copied(12);
    mem_fill_rows(gfx_replicate_word(0x0201), 7, 2, 1, filled.data());
    EXPECT_EQ(filled, (Bytes{1, 2, 1, 2, 0, 0, 0, 0, 1, 2, 1, 2, 0, 0, 0, 0}));
    mem_copy_rows(4, 2, 4, 2, filled.data(), copied.data());
    EXPECT_EQ(copied, (Bytes{1, 2, 1, 2, 0, 0, 1, 2, 1, 2, 0, 0}));
}

}  // namespace
