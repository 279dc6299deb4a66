#include "tests/graphics/recording_driver.h"
#include "tests/support/log.h"

namespace {

// The file of two squares, the second textured: where its arrays start.
constexpr size_t POLYGONS_AT = 128 + 8 * 12 * 2 + 4 * 8 + 8 * 4 + 4 * 4;
constexpr size_t STATES_AT = POLYGONS_AT + 4 * 24, GROUPS_AT = STATES_AT + 2 * 100;

struct PolygonFile : RecordingDriver {
    PolygonFile() {
        sample::Mesh mesh = {{square(1, 0xFF102030), square(2, COLOUR_WHITE, 3)}};
        mesh.groups[1].texture = 5;
        bytes = sample::encode_polygons(mesh);
    }
    std::unique_ptr<PolygonModel> load_bytes(const sample::Bytes& file) {
        write_file(folder / "a.p", file);
        return plyp_load({}, false, folder / "a.p");
    }
    sample::Bytes bytes;
};

TEST_F(PolygonFile, IsReadAndWrittenBackToTheByte) {
    for (size_t word : {0, 6, 7, 8, 10, 11, 15, 16, 20, 21, 22, 24})
        sample::put_u32(bytes, STATES_AT + 4 * word, 100 + word);
    auto read = load_bytes(bytes);
    ASSERT_TRUE(read);
    EXPECT_EQ(read->positions[7], (Vec3{50, 50, 2}));
    EXPECT_EQ(read->tex_coords[1], (TexCoord{0, 1}));
    EXPECT_EQ(read->vertex_colours[0], 0xFF102030);
    EXPECT_EQ(read->polygons[3].normals, (std::array<uint16_t, 3>{5, 6, 7}));
    EXPECT_EQ(read->groups[1].first_vertex, 4u);
    EXPECT_EQ(read->render_states[0].alpha_reference, 116u);
    EXPECT_EQ(read->render_states[1].texture_number, 5);
    EXPECT_EQ(read->render_states[1].blend_mode, BlendMode::AddQuarter);
    ASSERT_TRUE(plyp_save(true, folder / "b.p", *read));
    EXPECT_EQ(read_file(folder / "b.p"), bytes);
}

TEST_F(PolygonFile, AnotherVersionIsRefusedWithALine) {
    LogCapture log;
    sample::put_u32(bytes, 0, 2);
    EXPECT_FALSE(load_bytes(bytes));
    EXPECT_TRUE(log.has("ERROR: INVALID VERSION IN POLYGON FILE"));
}

TEST_F(PolygonFile, WhatPointsElsewhereIsLeftOutWithALine) {
    const std::pair<size_t, int64_t> cases[] = {{POLYGONS_AT + 2, 4},          // a vertex of the next group
                                                {GROUPS_AT + 8, 5},            // the polygon count
                                                {GROUPS_AT + 12, 0xFFFFFFFE},  // a first vertex that wraps round
                                                {GROUPS_AT + 56 + 44, 1}};     // the second's texture coordinates
    for (const auto& [at, value] : cases) {
        LogCapture log;
        sample::Bytes odd = bytes;
        sample::put_u32(odd, at, value);
        auto read = load_bytes(odd);
        EXPECT_TRUE(log.has("INDEX OUT OF RANGE")) << at;
        ASSERT_TRUE(read) << at;
        EXPECT_FALSE(plyp_drop_strays(*read)) << at << ": something was left";
        EXPECT_EQ(read->polygons[3].vertices, (std::array<uint16_t, 3>{1, 2, 3})) << at;
        EXPECT_EQ(read->groups[1].polygon_count, 2u) << at;
    }
}

TEST_F(PolygonFile, ACutFileLacksItsLaterArrays) {
    auto cut = load_bytes({bytes.begin(), bytes.begin() + POLYGONS_AT + 30});
    ASSERT_TRUE(cut);
    EXPECT_EQ(cut->positions.size(), 8u);
    EXPECT_TRUE(cut->polygons.empty() && cut->groups.empty() && cut->normal_indices.empty());
    EXPECT_FALSE(load_bytes({bytes.begin(), bytes.begin() + 127}));
}

// Wrong counts shift or starve the arrays, and any index may lie outside.
TEST_F(PolygonFile, WhateverItsNumbersSayItCanBeDrawn) {
    RsdLoadOptions options = rsd_options_init();
    options.flags = LOAD_VERTEX_LIGHTING;
    LightSet lights;
    for (size_t at = 8; at < bytes.size(); at += 4) {
        if (at == 64) at = POLYGONS_AT;
        for (int64_t value : {-1, 0, 1, 0x7FFFFFFF}) {
            sample::Bytes damaged = bytes;
            sample::put_u32(damaged, at, value);
            auto read = load_bytes(damaged);
            ASSERT_TRUE(read) << at;
            for (const PolygonGroup& group : read->groups) {
                const size_t coords_end = group.textured ? size_t{group.first_tex_coord} + group.vertex_count : 0;
                EXPECT_LE(coords_end, read->tex_coords.size()) << at;
                for (const Polygon& own : std::span(read->polygons).subspan(group.first_polygon, group.polygon_count))
                    EXPECT_LT(std::ranges::max(own.vertices), group.vertex_count) << at;
            }
            auto made = gfx_create_drawable(nullptr, nullptr, read.get(), options, ctx);
            ASSERT_TRUE(made) << at;
            gfx_light_drawable(made.get(), &lights);
            d3d_mesh_effect_apply({.kind = MeshEffectKind::Fade, .uv_operation = UvOperation::Scroll}, made.get());
            gfx_draw(made.get(), ctx);
            plyp_polygon_colours(*read);
            plyp_merge_vertices(*read);
        }
    }
}

TEST_F(PolygonFile, ABuiltModelIsMergedWithinGroupsAndSavedWhole) {
    auto built = plyp_create(true, VertexType::Lit);
    const Vec3 a = {1, 0, 0}, b = {0, 1, 0};
    int number = 0;
    for (const Vec3& position : {a, a, b}) plyp_add_vertex(number++, COLOUR_WHITE, {}, {}, position, *built);
    for (float u : {0, 1, 0, 2}) plyp_add_vertex(number++, COLOUR_WHITE, TexCoord{u, 0}, {}, a, *built);
    plyp_add_polygon({.vertices = {0, 1, 2}}, *built);
    plyp_add_polygon({.vertices = {1, 2, 3}}, *built);
    plyp_add_group({.polygon_count = 1, .vertex_count = 3}, *built);
    plyp_add_group({.first_polygon = 1, .polygon_count = 1, .first_vertex = 3, .vertex_count = 4, .textured = true},
                   *built);
    plyp_build_finish(*built);
    ASSERT_TRUE(plyp_save_merged(folder / "b.p", *built));

    auto read = plyp_load({}, false, folder / "b.p");
    ASSERT_TRUE(read);
    EXPECT_EQ(read->positions, (std::vector{a, b, a, a, a}));
    EXPECT_EQ(read->normal_indices, (std::vector{0, 2, 3, 4, 6}));
    EXPECT_EQ(read->tex_coords, (std::vector<TexCoord>{{0, 0}, {1, 0}, {2, 0}}));
    EXPECT_EQ(read->polygons[0].vertices, (std::array<uint16_t, 3>{0, 0, 1}));
    EXPECT_EQ(read->polygons[1].vertices, (std::array<uint16_t, 3>{1, 0, 2}));
    EXPECT_EQ(std::pair(read->groups[1].first_vertex, read->groups[1].vertex_count), std::pair(2u, 3u));
    EXPECT_EQ(read->polygon_colours, (std::vector<uint32_t>{0, 0}));

    read->vertex_colours = {0, 0, 0xFF000100, 0xFF000103, 0xFF000003};
    plyp_polygon_colours(*read);
    EXPECT_EQ(read->polygon_colours[1], 0xFF000102);
}

using BlendModes = RecordingDriver;

TEST_F(BlendModes, AreWrittenIntoAState) {
    LogCapture log;
    RenderState state;
    plyp_set_blend_mode(false, BlendMode::AddQuarter, state);
    EXPECT_TRUE(state.has(STATE_BLEND));
    EXPECT_EQ(std::tuple(state.blend_alpha, state.source_factor, state.destination_factor),
              std::tuple(64, BlendFactor::SourceAlpha, BlendFactor::One));

    plyp_set_blend_mode(true, BlendMode::Keep, state);
    EXPECT_EQ(state.blend_mode, BlendMode::AddQuarter);
    EXPECT_EQ(state.blend_alpha, 128) << "the driver's";

    plyp_set_blend_mode(true, BlendMode::None, state);
    EXPECT_FALSE(state.has(STATE_BLEND) || state.changes(STATE_BLEND));
    EXPECT_TRUE(gfx.blend_presets[4].changes(STATE_BLEND));
    EXPECT_FALSE(log.has("BLEND MODE NOT FOUND"));
    plyp_set_blend_mode(true, BlendMode(5), state);
    EXPECT_TRUE(log.has("BLEND MODE NOT FOUND"));
}

}  // namespace
