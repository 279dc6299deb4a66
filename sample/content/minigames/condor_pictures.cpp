// The blasts' sheet, and the help.
#include "sample/content/minigames/condor_pass.h"
#include "sample/formats/tex.h"
#include "sample/formats/tim.h"
#include "sample/shading.h"
#include "sample/space.h"

namespace sample::pass {
namespace {

// Paints two finished pictures out of code alone. The blast sheet is filled pixel by pixel from
// noise, the same routine serving fire and dust with other colours and another width. The help
// page is a scaled sheet on which the keys are written and each described unit's model is drawn as
// flat triangles, so a changed model or description shows up there by itself. Both end as encoded
// bytes, the blasts as a tex and the help as a tim.
constexpr int CELL_WIDTH = 64, CELL_HEIGHT = 32, CELLS = 8;

// A cloud that grows, cools and falls apart.
void paint_blast(Picture& sheet, Point corner, int cell, float reach, Colour hot, Colour warm, Colour cold) {
    // Age runs from 0 in the first cell to 1 in the last, hence the division by 7 and not by 8.
    const float age = float(cell) / (CELLS - 1), size = 0.4f + 0.6f * ramp(0, 0.6f, age);
    for (int y = 0; y < CELL_HEIGHT; y++) {
        for (int x = 0; x < CELL_WIDTH; x++) {
            const float billows = rough_noise(float(x) / 6, float(y + 2 * cell) / 5);
            const float out =
                std::hypot((float(x) - 31.5f) / reach, (float(y) - 15.5f) / 15) / size + 0.45f * billows - 0.1f;
            // The second test tears the holes. Its threshold climbs from -0.8 in cell 0 to 0.5 in
            // cell 7, so thin spots of the noise drop out more and more as the cloud ages.
            if (out > 1 || billows < 1.3f * age - 0.8f) continue;
            // Rounded to eighths, so that the cloud has a few flat tones instead of a smooth
            // blend.
            const float heat = std::round(8 * (1.3f - 0.8f * out - 0.9f * age + 0.3f * (billows - 0.5f))) / 8;
            sheet.set(corner.x + x, corner.y + y,
                      mix(mix(cold, warm, ramp(0, 0.4f, heat)), hot, ramp(0.45f, 0.9f, heat)));
        }
    }
}

// Seen a little from the side, the farthest triangles first.
void paint_unit(Sheet& page, Point feet, Type type) {
    const MeshGroup body = model(type, 0).groups.at(0);
    const Turn turn = turn_by({0, 20, 0}) * turn_by({12, 0, 0});
    auto seen = [&](uint16_t vertex) { return body.vertices[vertex].position * turn * (0.58f * float(page.scale)); };
    auto triangles = body.triangles;
    // There is no depth buffer, so nearer triangles must be painted later. The sum of the three z
    // values serves as the depth, and the greatest comes first.
    std::ranges::stable_sort(triangles, {}, [&](const auto& t) { return -(seen(t[0]) + seen(t[1]) + seen(t[2])).z; });
    for (const auto& triangle : triangles) {
        std::vector<Point> corners;
        for (uint16_t vertex : triangle)
            corners.push_back({feet.x * page.scale + int(std::lround(seen(vertex).x)),
                               feet.y * page.scale + int(std::lround(seen(vertex).y))});
        // One corner's colour fills the whole triangle; nothing is blended between vertices.
        fill_polygon(page.picture, corners, rgb(body.vertices[triangle[1]].colour));
    }
}

void paint_keys(Sheet& page) {
    constexpr std::pair<const char*, const char*> KEYS[] = {
        {"Enter", "buy, choose"}, {"Backspace", "back, no"}, {"Page Up", "slower"},
        {"Page Down", "faster"},  {"Tab", "watch a fight"},  {"Left, Right", "aim a shooter"},
        {"P", "pause"},           {"F12", "mouse on, off"},  {"H", "close this"},
    };
    for (int i = 0; auto [key, meaning] : KEYS) {
        // Two columns, filled row by row: entry 3, "Page Down", lands at 164, 26. The nine entries
        // end with a row at 53; a sixth row would start at 62 and run into the box that begins at
        // 63.
        const Point at = {14 + i % 2 * 150, 17 + i / 2 * 9};
        shadowed_text(page, at, key, GOLD);
        shadowed_text(page, {at.x + (i % 2 ? 62 : 50), at.y}, meaning, PAPER);
        i++;
    }
}

Bytes encode_picture_as_tim(const Picture& picture) {
    const IndexedPicture indexed = quantise(picture, 256, false);
    Tim tim = {8, picture.width, {indexed.indices.begin(), indexed.indices.end()}};
    for (Colour colour : indexed.palette) tim.palettes.push_back(tim_colour(colour));
    return encode_tim(tim);
}

}  // namespace

// Two rows of fire, and under them two of the dust that a sling's rock throws up.
Bytes blast_sheet() {
    Picture sheet(256, 256);
    for (int cell = 0; cell < CELLS; cell++) {
        const Point corner = {cell % 4 * CELL_WIDTH, cell / 4 * CELL_HEIGHT};
        paint_blast(sheet, corner, cell, 31, rgb(0xFFF8C0), rgb(0xF86818), rgb(0x484048));
        paint_blast(sheet, {corner.x, corner.y + 2 * CELL_HEIGHT}, cell, 20, rgb(0xFFF0D0), rgb(0xB09068),
                    rgb(0x605040));
    }
    return encode_tex(sheet);
}

Bytes help_picture(int scale) {
    Sheet page(scale, 320, 220, rgb(0x202848));
    shadowed_text_centred(page, {160, 5}, "CONDOR PASS: let nobody reach the mill", PAPER);
    paint_keys(page);
    page.box({6, 63, 308, 94}, rgb(0x506890));
    page.box({6, 160, 308, 56}, rgb(0x886860));
    for (int place = 0; const Description& unit : descriptions()) {
        const bool ours = unit.type < CHIEF;
        // Relies on the order of the descriptions: our ten come first and fill two rows of five,
        // then the enemies start again at the left. Place 7 stands at 160, 142. The four enemies
        // leave the fifth column, at 282, to the golden words.
        const Point feet = {38 + place % 5 * 61, ours ? 97 + place / 5 * 45 : 199};
        paint_unit(page, feet, unit.type);
        shadowed_text_centred(page, {feet.x, feet.y + 5}, unit.name, PAPER);
        place++;
    }
    for (int line = 0; const char* words : {"Fell the", "Chief, or", "them all."})
        shadowed_text_centred(page, {282, 174 + 10 * line++}, words, GOLD);
    return encode_picture_as_tim(page.picture);
}

}  // namespace sample::pass
