// A room that can't be loaded ends the game with a sentence, at a new game and on the way from another room.
#include <random>

#include "sample/content/people/people.h"
#include "sound/media_names.h"
#include "tests/road/rooms.h"
#include "tests/support/rooms.h"

namespace {

using namespace sample;

constexpr const char* ARCHIVE = "data/field/flevel.lgp";

sample::Bytes packed(const FieldSections& sections) { return pack_field(join_field_sections(sections)); }

sample::Bytes cut_short(int section) {
    FieldSections sections = encode_field_sections(without_picture(square_room()));
    sections[section].resize(std::min<size_t>(sections[section].size() / 2, 30));
    return packed(sections);
}

void expect_sentence(Road& road, int map, const std::string& file) {
    std::string errors = skip_to_new_game(road).ends().play(1).errors;
    std::string sentence = "Map " + std::to_string(map) + " could not be loaded: the file \"" + file + "\"";
    EXPECT_NE(errors.find(sentence), errors.npos) << errors;
}

TEST(DamagedRooms, EachSectionCutShort) {
    Road road(GRAPHICS_MODE_LOW);
    for (int section : {0, 1, 2, 3, 4, 7, 8}) {
        SCOPED_TRACE(section);
        expect_sentence(road.put_file(ARCHIVE, field_archive({{MAP_SQUARE, cut_short(section)}})), MAP_SQUARE, "green");
    }
}

TEST(DamagedRooms, AMapBeyondTheListIsNamedByItsNumber) {
    Road road(GRAPHICS_MODE_LOW);
    sample::Bytes astray = encode_field(bare_room({.entities = {{.base = Script().map_change(700, 0, 0, 0, 0)}}}));
    road.put_file(ARCHIVE, field_archive({{MAP_SQUARE, astray}}));
    std::string errors = skip_to_new_game(road).ends().play(1).errors;
    EXPECT_NE(errors.find("Map 700 could not be loaded: the game has no map of that number."), errors.npos) << errors;
}

TEST(DamagedRooms, TheSentenceNamesWhatIsMissing) {
    Road road(GRAPHICS_MODE_LOW);
    sample::Bytes to_the_wood =
        encode_field(bare_room({.entities = {{.base = Script().map_change(MAP_WOOD, 0, 0, 0, 0)}}}));
    expect_sentence(road.put_file(ARCHIVE, field_archive({{MAP_SQUARE, to_the_wood}})), MAP_WOOD, "hushwood");
    expect_sentence(road.put_file(ARCHIVE, field_archive({{MAP_SQUARE, to_the_wood}}, {})), MAP_SQUARE, "MAPLIST");

    FieldMap map = without_picture(square_room());
    map.people.back().hierarchy = "NONE.HRC";
    expect_sentence(road.put_file(ARCHIVE, field_archive({{MAP_SQUARE, encode_field(map)}})), MAP_SQUARE, "NONE.HRC");
}

TEST(DamagedRooms, WhoWaitsForAMoviesFrameGoesOnWhenItCantBeShown) {
    for (DriverType driver : {DriverType::Direct3D, DriverType::OpenGL}) {
        Road road(GRAPHICS_MODE_LOW, driver);
        constexpr int MOVIE = 10, FOP_MOVIE_FRAME = 0xFA;
        constexpr Operand FRAME = wide(temp(0));
        const ScriptEntity showman = {.base = Script().control_lock(true).movie_set(MOVIE).movie_play()};
        const ScriptEntity watcher = {.base =
                                          Script().loop(Script()
                                                            .raw({FOP_MOVIE_FRAME, FRAME.bank, FRAME.value})
                                                            .if_u16(FRAME, ABOVE, 12, Script().control_lock(false)))};
        road.put_file(ARCHIVE,
                      field_archive({{MAP_SQUARE, encode_field(bare_room({.entities = {showman, watcher}}))}}));
        if (driver == DriverType::Direct3D) road.remove("data/movies/" + *movie_file_name(MOVIE, 1));
        skip_to_new_game(road).patience(300).until([] { return fld.control_lock; });
        road.until([] { return !fld.control_lock; });
        road.check([] { return fld.field_music == 2; }).play();  // which that movie would have brought
    }
}

// These load, and must then be harmless to walk about in.
TEST(DamagedRooms, NonsenseInAWholeFileDoesNoHarm) {
    FieldMap map = without_picture(square_room());
    map.exits.clear();
    const FieldSections good = encode_field_sections(map);
    std::vector<FieldSections> rooms;

    std::mt19937 random(1);
    for (int section : {1, 4, 6, 7}) {
        sample::Bytes& bytes = rooms.emplace_back(good)[section];
        std::generate(bytes.begin() + 4, bytes.end(), [&] { return static_cast<uint8_t>(random()); });
    }
    for (FloorTriangle& triangle : map.floor) triangle.neighbours.fill(&triangle == &map.floor[0] ? 1 : 0);
    rooms.push_back(encode_field_sections(map));
    map.floor.clear();
    rooms.push_back(encode_field_sections(map));

    Road road(GRAPHICS_MODE_LOW);
    for (const FieldSections& room : rooms) {
        SCOPED_TRACE(&room - rooms.data());
        road.put_file(ARCHIVE, field_archive({{MAP_SQUARE, packed(room)}}));
        skip_to_new_game(road).log("Field Start").hold(Up | Cancel, 8).hold(Left | Cancel, 8).play();
    }
}

}  // namespace
