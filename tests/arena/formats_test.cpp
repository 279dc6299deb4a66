// Names, animation streams, meshes and data blocks, from bytes that are written by hand where that is possible.
#include "arena/files/amp.h"
#include "arena/files/lmd_textures.h"
#include "arena/files/model_header.h"
#include "arena/files/names.h"
#include "arena/files/parts.h"
#include "graphics/texture.h"
#include "sample/formats/battle_header.h"
#include "sample/formats/lmd.h"
#include "tests/arena/printing.h"
#include "tests/support/files.h"
#include "tests/support/log.h"

namespace {

TEST(Names, SplitFilesHaveFourLettersInTheArchive) {
    const std::pair<const char*, const char*> CASES[] = {
        {"ENEMY012.D", "AMAA"},
        {"ENEMY000.A00", "AADA"},
        {"ENEMY369.B", "OFAB"},
        {"STAGE00.T09", "OGAL"},
        {"STAGE05.P03", "OLAP"},
        {"FROG.P49", "RSCJ"},
        {"PC00.W15", "RTCZ"},
        {"PC10.D", "SAAA"},
        {"PC01.D", "SBAA"},
        {"PC01C.D", "SDAA"},
        {"PC01X.D", "SEAA"},
        {"PC07B.D", "SGAA"},
        {"PC16.D", "SIAA"},
        {"FRM3.D", "SMAA"},
        // These would be somebody else's files.
        {"ENEMY370.D", ""},
        {"STAGE01.T10", ""},
        {"ENEMY1.D", ""},
        {"TROLL.D", ""},
    };
    for (auto [name, letters] : CASES) EXPECT_EQ(b3d_archive_name_map(name), letters) << name;

    LogCapture log;
    EXPECT_EQ(b3d_archive_name_map("FROG.X"), "RSAA");
    EXPECT_EQ(log.text(), "ERROR: EXTENSION NOT SUPPORTED FROG.X \n");
}

// The length is that of the bits unless it is given.
Bytes stream_of(std::string_view bits, int shift, int length = -1) {
    Bytes packed;
    for (int count = 0; char bit : bits) {
        if (bit == ' ') continue;
        if (count % 8 == 0) packed.push_back(0);
        packed.back() |= (bit == '1') << (7 - count++ % 8);
    }
    return sample::Writer().u16(0).u16(length < 0 ? packed.size() : length).u8(shift).append(packed).bytes;
}

// At (1, 100, -2), turned by (1, -1, 0) steps of 16.
const std::string FIRST_FRAME = "0000000000000001 0000000001100100 1111111111111110 00000001 11111111 00000000 ";
const std::string STILL_FRAME = "00000000 00000000 00000000 0 0 0 ";

TEST(Amp, BitsBecomeFrames) {
    const auto first = amp_animation_build(true, 1, stream_of(FIRST_FRAME, 4));
    ASSERT_EQ(first->frame_count(), 1);
    EXPECT_EQ(first->frames[0].root.translation, (Vec3{1, -100, -2}));
    EXPECT_EQ(first->frames[0].root.rotation, (Vec3{psx_degrees(16), psx_degrees(4080), 0}));
    EXPECT_EQ(amp_animation_build(false, 1, stream_of(FIRST_FRAME, 4))->frames[0].root.translation.y, 100);

    const struct {
        const char *x, *turn_z;
        int moved, turned;
    } CASES[] = {
        {"0 0111111", "0", 63, 0},
        {"0 1000000", "1 000", -64, -1},
        {"1 0000001111101000", "1 001 0", 1000, 1},
        {"1 0111111111111111", "1 001 1", -32769, -2},  // the sum wraps
        {"0 0000000", "1 011 011", 0, 7},
        {"0 0000000", "1 110 100000", 0, -64},
        {"0 0000000", "1 111 01000000", 0, 64},
    };
    for (const auto& [x, turn_z, moved, turned] : CASES) {
        const auto animation =
            amp_animation_build(true, 1, stream_of(FIRST_FRAME + x + "00000000 00000000 0 0" + turn_z, 4));
        ASSERT_EQ(animation->frame_count(), 2) << turn_z;
        EXPECT_EQ(animation->frames[1].root.translation.x, 1 + moved) << x;
        EXPECT_EQ(animation->frames[1].root.rotation.z, psx_degrees(turned * 16 & 4095)) << turn_z;
    }
}

TEST(Amp, AStreamEndsAtWhateverLimitComesFirst) {
    const std::string three = FIRST_FRAME + STILL_FRAME + STILL_FRAME;
    const struct {
        Bytes stream;
        int entries, frame_limit, frames;
    } CASES[] = {
        {stream_of(three, 4), 1, 9, 3},        {stream_of(three, 4), 1, 2, 2},  {stream_of(three, 4, 0), 1, 9, 1},
        {stream_of(three, 4, 60000), 1, 9, 3}, {stream_of("0101", 4), 1, 9, 0}, {stream_of(three, 12), 1, 9, 0},
        {Bytes(300), AMP_ENTRIES_MAX, 9, 1},   {Bytes(300), 51, 9, 0},          {Bytes(300), 0, 9, 0},
    };
    for (int i = 0; const auto& [stream, entries, frame_limit, frames] : CASES) {
        const auto animation = amp_animation_build(true, entries, stream, frame_limit);
        EXPECT_EQ(animation ? animation->frame_count() : 0, frames) << "case " << i++;
    }
}

TEST(Amp, AFileFillsWhatThereIsRoomForAndGoesOnPastABadStream) {
    const Bytes good = stream_of(FIRST_FRAME, 4);
    sample::Writer file;
    const Bytes short_block(good.begin(), good.end() - 1);  // the frame reaches beyond it
    file.u32(4).u32(1).u32(1).u32(short_block.size()).append(short_block);
    for (int entries : {77, 1, 1}) file.u32(entries).u32(1).u32(good.size()).append(good);
    TempFolder folder;
    write_file(folder / "x.A00", file.bytes);

    LogCapture log;
    std::array<std::unique_ptr<Animation>, 3> animations;
    amp_file_load(true, animations, {}, folder / "x.DAT");
    EXPECT_TRUE(animations[0] && !animations[1] && animations[2]);
    EXPECT_TRUE(log.has("x.A00 IS MISSING OR DAMAGED"));
}

TEST(Description, HasAHundredTexturesWhereNamesAreNotMapped) {
    TempFolder folder;
    write_file(folder / "x.D", sample::Writer().fill(24).u32(12).fill(24).bytes);
    const FileNameHook archive = [](std::string_view path) { return std::string(path); };
    EXPECT_EQ(b3d_desc_load({}, folder / "x.DAT")->texture_count, 12);
    EXPECT_EQ(b3d_desc_load({.name_hook = archive}, folder / "x.DAT")->texture_count, 10);
}

const std::vector<sample::Point3> CORNERS = {{0, 0, 0}, {10, 0, 0}, {0, 10, 0}, {10, 10, -5}};

std::unique_ptr<PolygonModel> built(const sample::LmdPolygon& polygon, int page = 0) {
    return b3d_lmd_build(b3d_lmd_parse(sample::encode_lmd({CORNERS, {polygon}, page})).value(), nullptr);
}

TEST(Lmd, PolygonsGetTheirColoursAndBlending) {
    const std::vector<sample::Point> texels = {{0, 0}, {8, 0}, {0, 8}, {8, 8}};
    for (auto [brightness, grey] : {std::pair{0, 0}, {64, 127}, {128, 255}, {200, 143}}) {
        const auto quad = built({.corners = {0, 1, 2, 3}, .texels = texels, .brightness = brightness});
        EXPECT_EQ(quad->vertex_colours, std::vector(4, colour_rgb(grey, grey, grey)));
        EXPECT_EQ(quad->polygons.size(), 2u);
        EXPECT_EQ(quad->positions.back(), (Vec3{10, 10, -5}));
    }

    const struct {
        int page;
        bool semi_transparent;
        BlendMode mode;
    } CASES[] = {{0x40, true, BlendMode::Subtract},
                 {0x20, true, BlendMode::Add},
                 {0, true, BlendMode::Half},
                 {0x20, false, BlendMode::None}};
    for (auto [page, semi_transparent, mode] : CASES) {
        sample::LmdPolygon shaded = {{0, 1, 2}, {{1, 2, 3}, {4, 5, 6}, {7, 8, 9}}}, textured = {{0, 1, 2}};
        textured.texels.assign(texels.begin(), texels.end() - 1);
        shaded.semi_transparent = textured.semi_transparent = semi_transparent;
        EXPECT_EQ(built(shaded, page)->render_states[0].blend_mode, mode) << page;
        EXPECT_EQ(built(textured, page)->render_states[0].blend_mode, mode) << page;
        EXPECT_EQ(built(shaded, page)->vertex_colours[2], colour_rgb(7, 8, 9));
    }
}

TEST(Lmd, AMeshIsWholeButForPolygonsWithStrayCorners) {
    const std::vector<sample::Colour> colours(3);
    const Bytes whole = sample::encode_lmd({CORNERS, {{{0, 1, 3}, colours}}});
    EXPECT_TRUE(b3d_lmd_parse(whole));
    for (size_t size = 0; size < whole.size(); size++) EXPECT_FALSE(b3d_lmd_parse(ByteView(whole).first(size))) << size;
    const sample::LmdPolygon stray = {{0, 1, 4}, colours};
    EXPECT_EQ(b3d_lmd_parse(sample::encode_lmd({CORNERS, {stray, {{0, 1, 3}, colours}}}))->primitives.size(), 1u);
    EXPECT_FALSE(b3d_lmd_parse(sample::encode_lmd({CORNERS, {stray}})));
    EXPECT_FALSE(b3d_lmd_parse(sample::encode_lmd({CORNERS, {}})));
}

TEST(Lmd, OnlyTheFirstListHasAPageWord) {
    Bytes block = sample::encode_lmd({CORNERS, {{{0, 1, 3}, std::vector<sample::Colour>(3)}}});
    const size_t second_list = 4 + 8 * CORNERS.size() + 4;
    sample::put_u16(block, second_list + 2, 0x1234);
    EXPECT_TRUE(b3d_lmd_parse(block));
}

TEST(Lmd, TexturesAreCutToWhatTheirPolygonsUse) {
    // Two pages of 4 bits and two palettes. Each texel of the second page is its column's number.
    TimImage picture = {.palettes = TimBlock{0, 480, 16, 2, Bytes(64)},
                        .palette_count = 2,
                        .image = {0, 0, 128, 256, Bytes(256 * 256)},
                        .bits_per_pixel = 4,
                        .width = 512,
                        .height = 256};
    for (int at = 0; at < 256 * 256; at++) picture.image.data[at] = at % 256 < 128 ? 0 : at % 8 * 0x22 + 0x10;
    picture.palettes->data[32 + 2 * 4] = 0x1F;  // colour 4 of the second palette is red

    LmdContext context = {.widen_first = true};
    const auto collect = [&](int page, int palette_row, LmdTexel from, LmdTexel to) {
        const LmdPrimitive triangle = {
            .textured = true, .palette = uint16_t((480 + palette_row) << 6), .texels = {from, to, to}};
        lmd_textures_collect({.page = uint16_t(page), .primitives = {triangle}}, context);
    };
    collect(0, 0, {10, 10}, {150, 150});
    collect(1, 1, {6, 20}, {12, 30});
    collect(1, 1, {18, 24}, {12, 36});
    collect(0, 1, {0, 0}, {0, 8});
    const auto sets = lmd_textures_extract(context, picture, "x");

    ASSERT_EQ(sets.size(), 3u);
    EXPECT_EQ(sets[0]->format.width, 256);
    EXPECT_EQ(std::pair(sets[1]->format.width, sets[1]->format.height), std::pair(16, 16));
    EXPECT_EQ(sets[1]->pixels[0], 4);  // from a whole word on
    EXPECT_EQ(sets[1]->format.palette[4] & 0xF0FFFF, 0xF00000u);
    const auto texels_at = [&](int texture, LmdTexel texel) {
        const TexCoord at = lmd_texture_coordinates(texel, context.textures[texture]);
        return std::pair(at.u * sets[texture]->format.width, at.v * sets[texture]->format.height);
    };
    EXPECT_EQ(texels_at(1, {6, 20}), std::pair(2.0f, 0.5f));
    EXPECT_EQ(texels_at(1, {18, 36}), std::pair(13.5f, 15.5f));
    EXPECT_EQ(texels_at(2, {0, 4}), std::pair(0.0f, 4.0f));  // no half texel where there is no width
}

TEST(DataBlocks, TheHeaderAndTheScriptsAreFound) {
    sample::ModelHeader written = {
        .number = 7, .armed = true, .death_type = 17, .shadow_offset = 55, .camera_scale = 40000};
    written.special_parts[15] = 9;
    written.camera_offsets[1] = {{1, 2, 3}, {4, 5, -6}};
    written.focus_height = -70;
    written.blend_lists = {{0xAA}, {0xBB}};
    written.scripts.assign(sample::ENEMY_SCRIPTS, {0x11});
    written.scripts.back() = Bytes(256, 0x22);
    const ModelData data = b3d_data_parse(sample::encode_model_header(written), DataBlockKind::Enemy, "x");

    const ModelHeader& header = data.header;
    EXPECT_EQ(std::tie(header.number, header.has_attachment, header.death_type, header.size, header.shadow.offset,
                       header.icon_height, header.marker_height, header.special_parts[15]),
              std::tuple(7, true, 17, 300, 55, -1200, -1500, 9));
    EXPECT_EQ(header.framing.scale.z, 40000);
    EXPECT_EQ(header.framing.offsets[1].focus, (PsxSVector{4, 5, -6}));
    EXPECT_EQ(header.framing.focus_height, -70);
    EXPECT_EQ(b3d_script(data, 0)[0], 0x11);
    EXPECT_EQ(b3d_script(data, 31).size(), 256u);
    EXPECT_TRUE(b3d_script(data, 32).empty() && b3d_script(data, -1).empty());
    EXPECT_EQ(std::pair(b3d_blend_list(data, 1)[0], b3d_blend_list(data, 8)[0]),
              (std::pair<uint8_t, uint8_t>(0xBB, 0xAA)));

    Bytes creature = sample::encode_creature_data({{0x33}, {0x44}});
    sample::put_u32(creature, 8, 9999);
    const ModelData scripts = b3d_data_parse(creature, DataBlockKind::Creature, "x");
    EXPECT_EQ(b3d_script(scripts, 1)[0], 0x44);
    EXPECT_TRUE(b3d_script(scripts, 2).empty());

    const ModelData cut = b3d_data_parse(Bytes(100, 0x7F), DataBlockKind::Party, "x");
    EXPECT_EQ(std::pair(cut.header.size, cut.header.framing.scale.x), std::pair(0, 256));
}

}  // namespace
