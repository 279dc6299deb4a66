// Build mode and the mesh builder.
#include "model/convert.h"

#include "graphics/texture.h"
#include "model/animation.h"
#include "model/builder.h"
#include "model/sprite_table.h"
#include "sample/formats/tim.h"
#include "tests/model/model_files.h"

namespace {

class BuildMode : public ModelFiles {
protected:
    // ModelFiles has already filled options by the time this body runs, so they are made again
    // once build mode is on.
    BuildMode() {
        rsd_build_mode_set(true);
        rsd_texture_converter_set(rsd_convert_texture);
        options = rsd_options_init();
    }
    // The converter is a global hook, so it is taken away before the next test.
    ~BuildMode() override { rsd_texture_converter_set(nullptr); }
};

// Four vertices, one normal and four polygon rows. Only the two rows of kind 1 become quads; the
// rows of kinds 9 and 2 add nothing to the mesh, not even an error for vertex 7, which doesn't
// exist.
constexpr const char* TWO_QUADS = R"(@POLYGONS # vertices, normals, polygons
    4 1 4
    -50 -50 200  50 -50 200  -50 50 200  50 50 200
    0 0 -1
    1  0 1 2 3  0 0 0 0
    9
    2  7 7 7 7  7 7 7 7
    1  0 1 2 3  0 0 0 0)";

TEST(Builder, GroupsComeByKindBlendModeAndTexture) {
    const Vec3 positions[] = {{0, 0, 0}, {1, 0, 0}, {2, 0, 0}, {3, 0, 0}};
    // The fourth number belongs to quads only, so 99 does no harm in a triangle although there are
    // four positions.
    const SourcePolygon triangle = {.vertices = {0, 1, 2, 99}};
    // Three of these eight must vanish: number 5 names position 4, which is past the end, number 6
    // has blend mode 7, and number 7 has no surface, as only seven are given.
    const SourcePolygon polygons[] = {triangle, triangle, {true, true, {3, 2, 1, 0}, {4, 5, 6, 7}},
                                      triangle, triangle, {.vertices = {0, 1, 4}},
                                      triangle, triangle};
    const PolygonSurface surfaces[] = {
        {.kind = POLY_KIND_TEXTURED, .textured = true, .texture_number = 2},
        {.kind = POLY_KIND_TEXTURED, .textured = true, .texture_number = 0},
        {.kind = POLY_KIND_GOURAUD, .colours = {10, 11, 12, 13}},
        {.blend_mode = BlendMode::None, .colours = {20, 21, 22}},
        {.blend_mode = BlendMode::Add, .flags = SURFACE_BLENDED | 1 << SURFACE_BLEND_SHIFT | SURFACE_TWO_SIDED},
        {.blend_mode = BlendMode::None},
        {.blend_mode = BlendMode(7)},
    };
    auto model = plyp_create(true, VertexType::Lit);
    plyp_build_from_sources(positions, polygons, surfaces, *model);
    plyp_build_finish(*model);

    std::vector<std::array<uint32_t, 5>> groups;
    for (const PolygonGroup& group : model->groups)
        groups.push_back(
            {group.kind, group.texture_number, group.first_polygon, group.vertex_count, group.first_tex_coord});
    // Untextured groups come first, additive before unblended, then the shaded quad as six
    // vertices, then texture 0 before texture 2 although the source has them the other way round.
    // The last group's texture coordinates start at 3, after the three of the group before it.
    EXPECT_EQ(groups,
              (decltype(groups){{0, 0, 0, 3, 0}, {0, 0, 1, 3, 0}, {1, 0, 2, 6, 0}, {2, 0, 4, 3, 0}, {2, 2, 5, 3, 3}}));
    // The flat triangle repeats its first colour, 20, and ignores 21 and 22. The quad is cut into
    // corners 0 1 2 and 1 3 2, which gives 10 11 12 and 11 13 12. Textured vertices are white.
    EXPECT_EQ(std::vector(&model->vertex_colours[3], &model->vertex_colours[13]),
              (std::vector<uint32_t>{20, 20, 20, 10, 11, 12, 11, 13, 12, COLOUR_WHITE}));
    EXPECT_EQ(std::vector(&model->normal_indices[6], &model->normal_indices[12]), (std::vector{3, 2, 1, 2, 0, 1}));
    // Polygon 3 is the quad's second half. Its vertices count from the start of its group, and its
    // normals 5 7 6 are corners 1 3 2 of the source's 4 5 6 7.
    EXPECT_EQ(model->polygons[3].vertices, (std::array<uint16_t, 3>{3, 4, 5}));
    EXPECT_EQ(model->polygons[3].normals, (std::array<uint16_t, 3>{5, 7, 6}));

    // The states run parallel to the groups: 0 is the additive triangle, 2 the shaded quad and 4
    // the triangle with texture 2.
    const auto& states = model->render_states;
    EXPECT_EQ(std::tie(states[0].values, states[0].change_mask, states[0].blend_mode),
              std::tuple(0x3C600, 0x20402, BlendMode::Add));
    EXPECT_EQ(std::tie(states[2].values, states[2].shade_mode), std::tuple(0x38200, ShadeMode::Gouraud));
    EXPECT_EQ(std::tie(states[4].values, states[4].texture_number), std::tuple(0x3820E, 2));
}

TEST(Builder, AGroupIsSplitBeforeItsVertexNumbersOverflow) {
    // 21845 triangles use 65535 vertices, numbered 0 to 65534. One more would need number 65536,
    // which 16 bits can't hold, so it opens a second group and is numbered from 0 again.
    constexpr size_t FITTING = 0x10000 / 3;
    auto model = plyp_create(true, VertexType::Lit);
    plyp_build_from_sources(std::vector<Vec3>(1), std::vector<SourcePolygon>(FITTING + 1),
                            std::vector<PolygonSurface>(FITTING + 1), *model);
    // Without a call to plyp_build_finish the result is still in the build lists, so it is read
    // from there.
    const PolygonBuildLists& lists = *model->build_lists;
    ASSERT_EQ(lists.groups.size(), 2u);
    EXPECT_EQ(
        std::tuple(lists.groups[1].first_polygon, lists.groups[1].first_vertex, lists.polygons.back().vertices[2]),
        std::tuple(FITTING, 3 * FITTING, 2));
}

TEST_F(BuildMode, AModelIsMadeFromItsSourcesAndLoadsAgainWithoutThem) {
    write("a.rsd", sample::encode_rsd("a", {"t.tim"}));
    write("a.ply", TWO_QUADS);
    // The polygon lists may run past the mesh: 77 and the end of 1-9 name nothing. Polygon 0 gets
    // the texture and polygon 3 the red.
    write("a.sur", "@SURFACES 2\n 0,77 0 x t 0  0 0  255 0  0 3  4 3\n 1-9 0x0 x C 255 0 0");
    std::vector<uint16_t> palette(16, 0x7C00);
    palette[3] = 0;
    write("t.tim", sample::encode_tim({4, 12, std::vector<uint32_t>(48), palette}));
    options.flags |= LOAD_KEEP_BLACK;
    ASSERT_TRUE(rsd_load_file(options, "a.rsd", ctx));

    // The first load wrote the built model; with build mode off this one has to read that, not the
    // texts.
    options.build_mode = false;
    auto model = rsd_load_file(options, "a.rsd", ctx);
    const PolygonModel& mesh = *model->description->mesh;
    EXPECT_EQ(std::tuple(mesh.groups.size(), mesh.positions.size(), mesh.normals.size()), std::tuple(2, 8, 1));
    // The untextured group is sorted first, so vertex 3 belongs to the red quad.
    EXPECT_EQ(mesh.vertex_colours[3], 0xFFFF0000);
    // The texture is 12 x 4, but u is divided by 16. Coordinates on the rim move in by one, so 0
    // becomes 1 and 255 becomes 254, while 4 and 3 stay: 4/16 is .25 and 3/4 is .75.
    EXPECT_EQ(mesh.tex_coords,
              (std::vector<TexCoord>{{1 / 16.f, .25f}, {254 / 16.f, .25f}, {1 / 16.f, .75f}, {.25f, .75f}}));
    const TextureSet& set = *model->description->texture_sets.at(0);
    // Entry 3 was the black one. With black kept, the first texel changes from 0 to 3 and entry 3
    // now holds blue, so the picture looks the same.
    EXPECT_EQ(std::tie(set.keep_black, set.pixels[0], set.format.palette[3]), std::tuple(true, 3, 0xFF0000FF));
}

TEST_F(BuildMode, DamagedMeshTextsGiveNoModel) {
    // Counts far beyond the data, a polygon row that breaks off, a face range of two thousand
    // million and an empty text must all be refused, without first making room for what the counts
    // promise.
    const std::pair<const char*, const char*> cases[] = {
        {"@ 2000000000 2000000000 2000000000", "@ 0"},
        {"@ 1 0 1  0 0 0  1 0 0", "@ 0"},
        {TWO_QUADS, "@ 2000000000 0-2000000000 0 x c 1 2 3"},
        {TWO_QUADS, "@ 1 0 0 x h 0 1 2"},
        {TWO_QUADS, ""},
    };
    for (auto [polygons, surfaces] : cases) {
        write("a.ply", polygons);
        write("a.sur", surfaces);
        EXPECT_FALSE(plyp_convert_sources(1, {}, VertexType::Lit, "a.sur", "a.ply", "a.p")) << polygons << surfaces;
    }
}

TEST_F(BuildMode, ATextureFailsWhenItCantBeWrittenAndNeverReplacesItsSource) {
    const sample::Bytes source = sample::encode_tim({16, 1, {0x1F}});
    write("t.tim", source);
    options.flags |= LOAD_NAMES_AS_GIVEN;
    EXPECT_TRUE(rsd_load_texture(options, "t.tim").set);
    // With names as given, the converted texture must not land on the .tim it came from.
    EXPECT_EQ(read_file(screen.folder / "t.tim"), source);

    write("u.tim", source);
    // A file inside u.TEX makes that name a folder, so the converted texture can't be written
    // there.
    write("u.TEX/in_the_way", "");
    EXPECT_FALSE(rsd_load_texture(options, "u.tim").set);
    EXPECT_TRUE(log.has("ERROR: COULD NOT LOAD TEXTURE DATA FILE u.tim\n"));
}

TEST_F(BuildMode, TextAnimations) {
    write("a.txt",
          ":HEADER_BLOCK 4 :FRAMES 2 :CHANNELS 2 :ROTATION_ORDER zYx :ROTATE_RESOLUTION 4096\n"
          "root_coordinate :TX 1 2 :RY 0 1024\nfirst\nsecond :RZ 0 2048 :RX 0 -512");
    ASSERT_TRUE(anm_convert_text("a.txt", "a.a"));
    // A header of 36 bytes, then two frames of four vectors of 12 bytes: root translation, root
    // rotation and two bones.
    EXPECT_EQ(read_file(screen.folder / "a.a").size(), 36u + 2 * 48);
    auto animation = anm_load_file("a.a");
    const AnimFrame& frame = animation->frames[1];
    EXPECT_EQ(animation->rotation_order, (RotationOrder{Axis::Z, Axis::Y, Axis::X}));
    // 4096 units make a full turn, so 1024 is 90 degrees, -512 is -45 and 2048 is 180. The bone
    // without channels stays at zero.
    EXPECT_EQ(std::tuple(frame.root.translation, frame.root.rotation, frame.bone_rotations[0], frame.bone_rotations[1]),
              std::tuple(Vec3{2, 0, 0}, Vec3{0, 90, 0}, Vec3{}, Vec3{-45, 0, 180}));

    // Every text ends with the empty string, so where no message is given only the refusal counts.
    const std::pair<const char*, const char*> refused[] = {
        {"", "ERROR: COULD NOT LOAD ANIMATION FILE a.txt\n"},
        {":HEADER_BLOCK 2 :FRAMES 1 :ROTATE_RESOLUTION 0", "INVALID ANIMATION DEGREE RESOLUTION \n"},
        {":FRAMES 1", ""},
        {":HEADER_BLOCK 2 :FRAMES 2000000000 :CHANNELS 2000000000", ""},
    };
    for (auto [text, message] : refused) {
        write("a.txt", text);
        EXPECT_FALSE(anm_convert_text("a.txt", "b.a")) << text;
        EXPECT_TRUE(log.take().ends_with(message)) << text;
    }
    rsd_build_mode_set(false);
    // Outside build mode both calls report success without doing anything: the absent source isn't
    // missed, and no b.a can be loaded afterwards.
    EXPECT_TRUE(anm_convert_text("absent.txt", "b.a") && anm_save(*animation, "b.a"));
    EXPECT_FALSE(anm_load_file("b.a"));
}

TEST_F(BuildMode, ASpriteTableIsCompiledFromItsByteList) {
    write("fx/a.spt", "char a[] = {\n0x23,0x10,0x00,0x00, 0x01,0x00,0x00,0x00,\n0x00,0x00,0x00,0x00\n};");
    // The name passed below is bare; the folder in the options leads to fx/a.spt.
    options.folder = "fx";
    auto table = shp_spt_load("a.spt", options);
    ASSERT_TRUE(table);
    EXPECT_EQ(table->sprites.size(), 1u);
}

}  // namespace
