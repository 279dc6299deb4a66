// The pictures that are shown during a race.
#include "sample/content/minigames/zandrel_parts.h"
#include "sample/formats/tex.h"

namespace sample::race {
namespace {

// With a palette row for each of `colours`, which takes the place of `marked`.
Bytes recoloured(const Picture& picture, Colour marked, const std::vector<Colour>& colours) {
    return encode_tex_rows(quantise(picture), int(colours.size()),
                           [&](Colour drawn, int row) { return drawn == marked ? colours[row] : drawn; });
}

// It blinks in the corner of a bird's icon.
Bytes badge(const std::string& place, Colour metal, int scale) {
    Sheet sheet(scale, 32, 32);
    sheet.oval({13, 4, 11, 11}, INK);
    sheet.oval({14, 5, 9, 9}, metal);
    sheet.text_centred({18, 6}, place, INK);
    return recoloured(sheet.picture, metal, {metal, WHITE});
}

Bytes board_icons(int scale) {
    Sheet sheet(scale, 256 / scale, 32 * scale);
    for (int runner = 0; runner < 6; runner++)
        draw_portrait(sheet, scale == 2 ? Point{runner % 3 * 24 + 2, runner / 3 * 24} : Point{runner * 24 + 2, 0},
                      runner);
    if (scale == 2) return encode_tex(sheet.picture);

    // The game presses the small ones' 31 rows into 24. These are what the default and the software driver pick. OpenGL
    // picks others, which smudges the numbers; nothing suits all three.
    Picture taller(256, 32);
    for (int y = 0; y < 31; y++)
        for (int x = 0; x < 256; x++) taller.set(x, y, sheet.picture.at(x, (24 * y + 30) / 31));
    return encode_tex(taller);
}

// How a bird fares, in the colour of its dot on the map.
Bytes board_labels(int scale) {
    constexpr const char* LABELS[] = {"Rest", "Run", "Go", "Puff", "Dash", "Won", "2nd"};
    Sheet sheet(scale, 256 / scale, 32 * scale);
    for (int label = 0; const char* text : LABELS) {
        const Point cell = scale == 2 ? Point{label % 4 * 32, label / 4 * 32} : Point{label * 32, 0};
        sheet.plate({cell.x + 6, cell.y + 3, 25, 11}, WHITE, INK, INK);
        sheet.text_centred({cell.x + 18, cell.y + 5}, text, WHITE);
        label++;
    }
    return recoloured(sheet.picture, WHITE,
                      {rgb(0x68E068), rgb(0xF8E850), rgb(0x68E068), rgb(0x68D8F0), rgb(0x989898), rgb(0xF86058),
                       rgb(0x9888FF), WHITE, rgb(0xF8A0B8)});
}

Bytes minimap(const RaceCourse& course, int finish, int scale) {
    Sheet sheet(scale, 64, 32);
    sheet.plate({0, 0, 63, 31}, CREAM, INK, INK);
    const auto dot_at = [&](const RacePoint& point, int size, Colour colour) {
        const Point3 middle = (point.left + point.right) * 0.5f;
        const float x = (middle.x / 650 + 31.5f) * 0.98f - float(size) / 2,
                    y = (middle.z / 610 + 17.5f) * 0.97f - float(size) / 2;
        fill_rect(sheet.picture,
                  {int(x * float(scale) + 0.5f), int(y * float(scale) + 0.5f), size * scale, size * scale}, colour);
    };
    for (const RacePoint& point : course.points) dot_at(point, 1, WHITE);
    dot_at(course.points[finish], 3, GOLD);
    return encode_tex(sheet.picture);
}

Bytes sign(const std::string& state, const std::string& hint, Colour colour, int scale) {
    Sheet sheet(scale, 64, 64);
    sheet.plate({2, 29, 60, 25}, CREAM, colour, INK);
    sheet.text_centred({32, 33}, state, WHITE);
    sheet.text_centred({32, 43}, hint, GOLD);
    return encode_tex(sheet.picture);
}

// The stamina's bar is drawn over its slot.
Bytes gauge(Colour colour) {
    Sheet sheet(1, 16, 128);
    sheet.plate({2, 16, 12, 77}, INK, colour, mix(colour, INK, 0.4f));
    fill_rect(sheet.picture, {5, 20, 5, 69}, INK);
    fill_polygon(sheet.picture, {{7, 14}, {2, 7}, {3, 3}, {6, 3}, {7, 6}, {9, 3}, {12, 3}, {13, 7}}, PLUMAGES[3]);
    return encode_tex(sheet.picture);
}

}  // namespace

std::vector<ArchiveMember> display_pictures(const RaceCourse& long_course, const RaceCourse& short_course) {
    std::vector<ArchiveMember> members = {{"CB.tex", gauge(GOLD)}, {"CC.tex", gauge(WHITE)}};
    add_both_sizes(members, "BS", "RX", [](int scale) { return badge("1", GOLD, scale); });
    add_both_sizes(members, "BT", "RY", [](int scale) { return badge("2", rgb(0xA8B8D0), scale); });
    add_both_sizes(members, "BU", "RZ", board_icons);
    add_both_sizes(members, "BV", "SA", board_labels);
    add_both_sizes(members, "BX", "SB", [&](int scale) { return minimap(long_course, MEADOWS.finish(), scale); });
    add_both_sizes(members, "BY", "SC", [&](int scale) { return minimap(short_course, DUSK.finish(), scale); });
    add_both_sizes(members, "BZ", "SD", [](int scale) { return sign("Free rein", "H: steer", rgb(0x308858), scale); });
    add_both_sizes(members, "CA", "SE", [](int scale) { return sign("You steer", "H: let go", rgb(0xB04838), scale); });
    return members;
}

}  // namespace sample::race
