// What the makers of the race's files share.
#pragma once

#include "sample/formats/lgp.h"
#include "sample/formats/zandrel.h"
#include "sample/sheet.h"
#include "sample/space.h"

namespace sample::race {

// Files have names of two letters, and a row of related ones follows the alphabet.
std::string file_name(std::string_view first, int places_on);

struct Stretch {
    int first, last;
    bool holds(int point) const { return point >= first && point <= last; }
};

struct Season {
    Colour sand, grass, hill, leaves, other_leaves;
    Colour mountains, horizon, sky;
};

enum class Motif { Bush, Oak, Poplar, Pennant, Onlookers, Glow };

// Sprites that the game draws with one picture. They are spread over a stretch, on both sides of the track.
struct SpriteRow {
    Stretch numbers;
    int picture;
    Motif motif;
    bool standing;  // as the game has it for these numbers
    Stretch stretch;
};

struct PointEvent {
    int point, number;
};

struct CoursePlan {
    int points;
    std::vector<Point3> waypoints;  // from the finish on, turning right
    Season season;
    Stretch mud, ford;
    int camera_spacing;
    std::vector<PointEvent> sounds, objects, triggers;
    bool has_arch;  // among its objects
    std::vector<SpriteRow> sprites;
    const char *first_large_sprite, *first_small_sprite;
    int sprite_pictures;

    int finish() const { return points - 9; }
};
extern const CoursePlan MEADOWS, DUSK;

constexpr float HALF_WIDTH = 550;

RaceCourse lay_track(const CoursePlan& plan);                  // zandrel_courses.cpp
void add_scenery(const CoursePlan& plan, RaceCourse& course);  // zandrel_scenery.cpp
std::vector<ArchiveMember> sprite_pictures(const CoursePlan& plan);
std::vector<ArchiveMember> figures();
std::vector<ArchiveMember> betting_pictures();
std::vector<ArchiveMember> display_pictures(const RaceCourse& long_course, const RaceCourse& short_course);

// The six runners as the game tints them. The first is green, or yellow when it is the lent one.
constexpr Colour PLUMAGES[] = {rgb(0x9CD050), rgb(0x6888E0), rgb(0xF098B0),
                               rgb(0xE04840), rgb(0xA860E0), rgb(0xF0F0F0)};
constexpr Colour INK = rgb(0x201828), CREAM = rgb(0xFFF4D8), GOLD = rgb(0xF8C840), HORN = rgb(0xE09040);

void draw_portrait(Sheet& sheet, Point at, int runner);  // 20 x 24

// 640 x 480 has its own set of most pictures.
using Painter = std::function<Bytes(int scale)>;
void add_both_sizes(std::vector<ArchiveMember>& members, const std::string& large, const std::string& small,
                    const Painter& paint);

}  // namespace sample::race
