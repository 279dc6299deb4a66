#include "field/file.h"

#include "field/map_settings.h"
#include "field/script/script_block.h"
#include "field/tutorial.h"
#include "sample/formats/tutorial.h"
#include "state/request.h"
#include "tests/field/archive_fixture.h"
#include "tests/support/log.h"
#include "tests/support/rooms.h"

namespace {

using namespace sample;

struct FieldFiles : testing::Test {
    TempFolder folder;
    LogCapture log;

    void open(std::vector<ArchiveMember> members) { open_archive(folder, LGP_FIELD_MAPS, encode_lgp(members)); }

    bool load(const sample::Bytes& file, size_t capacity = 100'000) {
        open({{"room", file}});
        return ffile_load("room", capacity);
    }
    bool load(const FieldSections& sections) { return load(pack_field(join_field_sections(sections))); }
};

TEST_F(FieldFiles, EveryRecordArrivesInItsPlace) {
    FieldMap map = bare_room({.scale = 640, .entities = {{}, {}}});
    map.camera = {{1, 2, 3, 4, 5, 6, 7, 8, -9}, {100'000, -2, 3}, -10, 11, 600};
    map.floor[17] = {{{{1, 2, 3}, {4, 5, 6}, {7, 8, -9}}}, {16, -1, 500}};
    map.encounters[1][11] = 0xFEDC;
    map.view = {-3, -40, -1, -2, 3, 4, 2, {5, 6, 7, 8, 9, 10}, {11, 12, 13, 14, 15, 16}};
    map.exits = {{.arrow = false}, {{1, 2, 3}, {4, 5, 6}, 700, -7, 8, 9, 192}};
    map.switches = {{}, {{1, 2, 3}, {4, 5, 6}, 7, 6, 5, 3}};
    map.markers.assign(12, {{0x10005, -6, 7}, 2});
    ASSERT_TRUE(load(encode_field(map)));

    EXPECT_EQ(fld_script_header().scale, 640);
    const FieldCamera& camera = fld_file.camera;
    EXPECT_EQ(std::tuple(camera.rotation[8], camera.translation, camera.offset, camera.zoom),
              std::tuple(-9, Point32{100'000, -2, 3}, ScreenPoint{-10, 11}, 600));
    ASSERT_EQ(fld_file.walkmesh.size(), 18u);
    EXPECT_EQ(fld_file.walkmesh[17].corners[2], (Point16{7, 8, -9}));
    EXPECT_EQ(fld_file.walkmesh[17].neighbours, (std::array<int16_t, 3>{16, -1, 500}));
    EXPECT_EQ(fld_file.encounters[1][11], 0xFEDC);

    const FieldTriggers& view = fld_file.triggers;
    EXPECT_EQ(std::tuple(view.control_direction, view.focus_height, view.left, view.top, view.right, view.bottom,
                         view.rail_mode),
              std::tuple(-3, -40, -1, -2, 3, 4, 2));
    using Pairs = std::array<ScreenPoint, 3>;
    EXPECT_EQ((Pairs{view.layer2.size, view.layer2.position, view.layer2.parallax}),
              (Pairs{{{5, 6}, {7, 8}, {9, 10}}}));
    EXPECT_EQ((Pairs{view.layer3.size, view.layer3.position, view.layer3.parallax}),
              (Pairs{{{11, 12}, {13, 14}, {15, 16}}}));

    constexpr FieldSegment SEGMENT = {{1, 2, 3}, {4, 5, 6}};
    const FieldGateway& exit = view.gateways[1];
    EXPECT_EQ(std::tuple(exit.segment, exit.map, exit.x, exit.y, exit.triangle, exit.direction, exit.arrow),
              std::tuple(SEGMENT, 700, -7, 8, 9, 192, 1));
    EXPECT_EQ(std::tuple(view.gateways[0].arrow, view.gateways[2].map), std::tuple(0, GATEWAY_UNUSED));
    const FieldTrigger& door = view.triggers[1];
    EXPECT_EQ(std::tuple(door.segment, door.parameter, door.bit, door.behaviour, door.sound),
              std::tuple(SEGMENT, 7, 6, 5, 3));
    EXPECT_EQ(std::tuple(view.arrows[11].point, view.arrows[11].kind), std::tuple(Point16{5, -6, 7}, 2));
}

TEST_F(FieldFiles, SectionsGoByTheirOffsetsInAnyOrderAndNotByTheirLengths) {
    FieldSections sections = encode_field_sections(bare_room());
    std::swap(sections[FIELD_SECTION_CAMERA], sections[FIELD_SECTION_BACKGROUND]);
    sample::Bytes joined = join_field_sections(sections);
    std::swap_ranges(&joined[6 + 4 * FIELD_SECTION_CAMERA], &joined[6 + 4 * FIELD_SECTION_CAMERA + 4],
                     &joined[6 + 4 * FIELD_SECTION_BACKGROUND]);
    put_u32(joined, 6 + 4 * FIELD_SECTION_COUNT, 0xFFFFFFFF);
    ASSERT_TRUE(load(pack_field(joined)));
    EXPECT_EQ(fld_file.camera.zoom, 500);
    EXPECT_EQ(fld_script_block.size(), sections[FIELD_SECTION_SCRIPT].size());
    EXPECT_EQ(fld_file.sections[FIELD_SECTION_BACKGROUND].size(), sections[FIELD_SECTION_CAMERA].size());
}

TEST_F(FieldFiles, ADamagedFileIsRefusedAndLeavesNoMap) {
    const FieldSections good = encode_field_sections(bare_room());
    auto expect_refused = [&](const std::string& line, const sample::Bytes& file, size_t capacity = 100'000) {
        ASSERT_TRUE(load(good));
        EXPECT_FALSE(load(file, capacity)) << line;
        EXPECT_EQ(log.take().ends_with("ERROR: FIELD FILE room " + line + " \n"), true) << line;
        EXPECT_TRUE(fld_file.bytes.empty() && fld_script_block.empty());
    };
    auto with_word = [&](size_t at, uint32_t value) {
        sample::Bytes joined = join_field_sections(good);
        put_u32(joined, at, value);
        return pack_field(joined);
    };
    sample::Bytes whole = pack_field(join_field_sections(good));
    expect_refused("CANNOT BE UNPACKED", {whole.begin(), whole.end() - 5});
    expect_refused("CANNOT BE UNPACKED", whole, 1000);
    for (const auto& file : {pack_field({}), with_word(2, 8), with_word(10, 0xFFFFFFFE), with_word(38, 50'000)})
        expect_refused("HAS A DAMAGED SECTION TABLE", file);

    const std::pair<int, size_t> cuts[] = {{0, 31}, {1, 37}, {3, 11}, {4, 4 + 18 * 30 - 5}, {7, 535}};
    for (auto [section, size] : cuts) {
        FieldSections cut = good;
        cut[section].resize(size);
        expect_refused("IS CUT SHORT IN SECTION " + std::to_string(section), pack_field(join_field_sections(cut)));
    }
    EXPECT_FALSE(ffile_load("elsewhere", 100'000));
}

TEST_F(FieldFiles, TheSectionThatNobodyReadsMayLieAnywhere) {
    const FieldSections sections = encode_field_sections(bare_room());
    for (uint32_t offset : {0u, 100u, 0xFFFFFFFFu}) {
        sample::Bytes joined = join_field_sections(sections);
        put_u32(joined, 6 + 4 * FIELD_SECTION_SPRITES, offset);
        EXPECT_TRUE(load(pack_field(joined))) << offset;
        EXPECT_EQ(fld_script_block.size(), sections[FIELD_SECTION_SCRIPT].size());
    }
}

TEST_F(FieldFiles, EncountersAndArrowsMayEndEarly) {
    FieldMap map = bare_room();
    map.encounters[0][1] = map.encounters[1][1] = 7;
    map.exits = {{}, {}};
    map.markers = {{{1, 2, 3}, 1}, {{1, 2, 3}, 1}};
    const struct {
        size_t encounters, triggers;
        std::array<int, 5> expected;  // what is there of the two tables, of the exits' arrows and of the others
    } cases[] = {
        {0, 536, {0, 0, 0, 0, 0}},
        {24, 537, {7, 0, 1, 0, 0}},
        {47, 548 + 16, {7, 0, 1, 1, 1}},
        {48, 548 + 31, {7, 7, 1, 1, 1}},
    };
    for (const auto& row : cases) {
        FieldSections sections = encode_field_sections(map);
        sections[FIELD_SECTION_ENCOUNTERS].resize(row.encounters);
        sections[FIELD_SECTION_TRIGGERS].resize(row.triggers);
        ASSERT_TRUE(load(sections)) << row.triggers;
        const FieldTriggers& triggers = fld_file.triggers;
        const int arrows = std::ranges::count(triggers.arrows, 1, &FieldArrow::kind);
        EXPECT_EQ((std::array{+fld_file.encounters[0][1], +fld_file.encounters[1][1], +triggers.gateways[0].arrow,
                              +triggers.gateways[1].arrow, arrows}),
                  row.expected)
            << row.triggers;
    }
}

TEST_F(FieldFiles, TheMapListGivesOnlyTheNamesThatItHolds) {
    const std::string longest(32, 'x');
    sample::Bytes list = encode_map_list({"green", longest, "cut"});
    list.pop_back();
    open({{"MAPLIST", list}});
    ASSERT_TRUE(ffile_maplist_load());
    EXPECT_EQ(ffile_map_name(0), "green");
    EXPECT_EQ(ffile_map_name(1), longest);
    EXPECT_FALSE(ffile_map_name(2) || ffile_map_name(-1));

    open({{"other", {1}}});
    EXPECT_FALSE(ffile_maplist_load() || ffile_map_name(0));
}

TEST_F(FieldFiles, AMapMayUnpackToItsListedSizeAndAMargin) {
    open({{"flevel.siz", Writer().u32(5).u32(0xFFFFFFFF).u16(7).bytes}});
    fld_map_sizes_load();
    EXPECT_EQ(fld_map_file_capacity(0), 2'000'005u);
    EXPECT_EQ(fld_map_file_capacity(1), 2'000'000u + size_t{0xFFFFFFFF});
    for (int map : {2, 787, -1}) EXPECT_EQ(fld_map_file_capacity(map), 2'000'000u);
}

TEST_F(FieldFiles, ATutorialGoesToTheMenuAndGoesAwayWithItsFile) {
    sample::Bytes file = encode_tutorials({{1, 2}, {3}, {4}});
    put_u16(file, 4, 200);
    open({{"school.tut", file}});
    auto chosen = [](int script) {
        fld_tutorial_choose(script);
        return sample::Bytes(menu_tutorial_script.begin(), menu_tutorial_script.end());
    };
    ASSERT_TRUE(fld_tutorial_load(149));
    for (int script : {-1, 2, 250}) EXPECT_EQ(chosen(script), sample::Bytes{});
    EXPECT_EQ(chosen(1), (sample::Bytes{3, 4, 0}));

    EXPECT_FALSE(fld_tutorial_load(150));
    EXPECT_TRUE(menu_tutorial_script.empty());
    EXPECT_EQ(chosen(1), sample::Bytes{});
    EXPECT_FALSE(fld_tutorial_load(154));  // its file is missing
}

TEST(MapSettings, AMapGetsAllOfItsExceptionsAndNoOthers) {
    const std::pair<int, float> near_distances[] = {{116, 50},  {466, 1},  {253, 56},  {657, 50}, {658, 512},
                                                    {684, 512}, {685, 50}, {154, 512}, {5000, 50}};
    for (auto [map, distance] : near_distances) EXPECT_EQ(fld_map_presentation(map).near_distance, distance) << map;

    struct Offsets {
        int map, model, y, z;
    };
    for (auto [map, model, y, z] :
         {Offsets{466, 19, 31, -16}, {154, 1, 0, 7}, {155, 1, 0, 0}, {295, 1, -12, 2}, {294, 3, -10, 0}}) {
        FieldMapPresentation settings = fld_map_presentation(map);
        EXPECT_EQ(std::pair(settings.model_y_offsets[model], settings.model_z_offsets[model]), std::pair(y, z)) << map;
    }
    EXPECT_EQ(fld_map_presentation(704).model_hidden, (std::array<bool, 20>{false, true, true}));
    EXPECT_EQ(fld_map_presentation(90).clear_colour, (std::array<float, 4>{0.09375f, 0.047f, 0, 1}));
    EXPECT_TRUE(fld_map_presentation(253).animation_hold && fld_map_presentation(169).line_lock);
    EXPECT_EQ(std::tuple(fld_map_presentation(470).scroll_setting, fld_map_presentation(694).tile_setting,
                         fld_map_presentation(370).logic_only_model, fld_map_presentation(371).logic_only_model),
              std::tuple(2, 4, 13, -1));
}

}  // namespace
