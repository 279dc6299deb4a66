// The pictures of the betting screen and the results. Each class has a colour and a name of its own.
#include "sample/capitals.h"
#include "sample/content/minigames/zandrel_parts.h"
#include "sample/font.h"
#include "sample/formats/tex.h"

namespace sample::race {

void draw_portrait(Sheet& sheet, Point at, int runner) {
    const Colour plumage = PLUMAGES[runner];
    const auto shape = [&](std::vector<SheetPoint> corners, Colour colour) {
        for (SheetPoint& corner : corners) corner = {at.x + corner.x, at.y + corner.y};
        sheet.shape(corners, colour);
    };
    sheet.plate({at.x, at.y, 20, 24}, CREAM, rgb(0x384068), INK);
    shape({{9, 9}, {15, 9}, {18, 22}, {11, 22}}, mix(plumage, BLACK, 0.2f));
    shape({{10, 5}, {18, 2}, {15, 9}}, mix(plumage, BLACK, 0.35f));
    shape({{1, 11}, {8, 7}, {8, 12}}, HORN);
    sheet.oval({at.x + 6, at.y + 4, 10, 9}, plumage);
    sheet.oval({at.x + 9, at.y + 7, 2, 2}, INK);
    sheet.text({at.x + 3, at.y + 15}, std::to_string(runner + 1), CREAM);
}

void add_both_sizes(std::vector<ArchiveMember>& members, const std::string& large, const std::string& small,
                    const Painter& paint) {
    members.push_back({large + ".tex", paint(2)});
    members.push_back({small + ".tex", paint(1)});
}

namespace {

struct Class {
    const char *name, *first_large, *first_small;
    Colour colour;
};
constexpr Class CLASSES[] = {{"Clover Stakes", "AU", "RM", rgb(0x308858)},
                             {"Harbour Plate", "AK", "RI", rgb(0x3868B0)},
                             {"Ember Trophy", "AA", "RE", rgb(0xB04838)},
                             {"Lantern Crown", "BE", "RQ", rgb(0x7048A8)}};
constexpr Colour MEDALS[] = {rgb(0xC88048), rgb(0xD0D8E0), GOLD};

Picture backdrop(Colour colour) {
    return picture_of(128, 128,
                      [&](int x, int y) { return mix(colour, INK, 0.25f + float(y) / 400 + (x / 8 % 2 ? 0.12f : 0)); });
}

Picture panel(Colour rim, Colour top, Colour bottom) {
    Sheet sheet(1, 128, 128);
    sheet.plate({0, 0, 128, 128}, rim, top, bottom);
    return sheet.picture;
}

Picture banner(std::string_view title, Colour colour, float stretch) {
    Picture picture(256, 64);
    fill_gradient(picture, {0, 0, 256, 64}, mix(colour, INK, 0.55f), INK);
    for (int y : {0, 60}) fill_rect(picture, {0, y, 256, 4}, GOLD);
    draw_capitals_centred(picture, 128, 47, title,
                          {.size = 31, .top = WHITE, .bottom = GOLD, .stretch = stretch, .weight = 1.2f});
    return picture;
}

void add_numbered_disc(Sheet& sheet, Rect bounds, int runner) {
    sheet.oval(bounds, INK);
    sheet.oval({bounds.x + 1, bounds.y + 1, bounds.width - 2, bounds.height - 2}, PLUMAGES[runner]);
    sheet.text_centred({bounds.x + bounds.width / 2, bounds.y + (bounds.height - FONT_HEIGHT) / 2},
                       std::to_string(runner + 1), INK);
}

// One for each pair of birds, four in a row.
Bytes cards(bool bought, int scale) {
    Sheet sheet(scale, 128, 128);
    int card = 0;
    for (int first = 0; first < 6; first++) {
        for (int second = first + 1; second < 6; second++, card++) {
            const int x = card % 4 * 32, y = card / 4 * 32;
            // Not too light: the software driver shows the chosen card by lighting it up.
            sheet.plate({x + 1, y + 1, 30, 30}, bought ? CREAM : INK, bought ? GOLD : rgb(0xB8A888),
                        bought ? rgb(0xD06820) : rgb(0x907C60));
            add_numbered_disc(sheet, {x + 3, y + 4, 13, 13}, first);
            add_numbered_disc(sheet, {x + 16, y + 4, 13, 13}, second);
            if (bought) sheet.text_centred({x + 16, y + 20}, "*", WHITE);
        }
    }
    return encode_tex(sheet.picture);
}

Bytes words(int scale) {
    constexpr const char* LINES[] = {"Dash",
                                     "Stamina",
                                     "Name",
                                     "Coins",
                                     "Enter: a card   P: start",
                                     "Page Up, Down: the birds",
                                     "Good luck!",
                                     "Enter: go on",
                                     "1st",
                                     "2nd",
                                     "3rd",
                                     "4th",
                                     "5th",
                                     "6th",
                                     "P: start"};
    Sheet sheet(scale, 128, 128);
    for (int y = 0; const char* line : LINES) sheet.text({0, std::exchange(y, y + 8)}, line, CREAM);
    return encode_tex(sheet.picture);
}

// The three grades of prize, `step` apart.
Bytes medals(Sheet sheet, Rect first, Point step) {
    for (Colour metal : MEDALS) {
        sheet.oval(first, INK);
        sheet.oval({first.x + 1, first.y + 1, first.width - 2, first.height - 2}, metal);
        sheet.oval({first.x + 3, first.y + 3, first.width - 6, first.height - 6}, mix(metal, INK, 0.3f));
        sheet.oval({first.x + 4, first.y + 4, first.width - 8, first.height - 8}, mix(metal, WHITE, 0.3f));
        first.x += step.x;
        first.y += step.y;
    }
    return encode_tex(sheet.picture);
}

// The portraits, and the digits where the game looks for them.
Bytes portraits_and_digits(int scale) {
    Sheet sheet(scale, 256 / scale, 256 / scale);
    for (int runner = 0; runner < 6; runner++) draw_portrait(sheet, {20 * runner, 0}, runner);
    for (int digit = 0; digit < 10; digit++) {
        const Point cell =
            scale == 1 || digit < 7 ? Point{16 * digit + 8, scale == 1 ? 128 : 107} : Point{16 * (digit - 7) + 60, 40};
        sheet.text({cell.x + 4, cell.y + 1}, std::to_string(digit), INK, 2);
        sheet.text({cell.x + 3, cell.y}, std::to_string(digit), GOLD, 2);
    }
    return encode_tex(sheet.picture);
}

Picture stage() {
    Picture picture(128, 128);
    const Season& season = MEADOWS.season;
    fill_gradient(picture, {0, 0, 128, 76}, season.sky, season.horizon);
    fill_ellipse(picture, {-30, 54, 110, 50}, season.hill);
    fill_ellipse(picture, {56, 60, 100, 40}, mix(season.hill, season.mountains, 0.4f));
    fill_gradient(picture, {0, 76, 128, 52}, season.grass, season.hill);
    fill_ellipse(picture, {20, 90, 98, 26}, mix(season.sand, INK, 0.4f));
    fill_ellipse(picture, {20, 87, 98, 26}, season.sand);
    draw_frame(picture, {0, 0, 128, 128}, GOLD);
    return picture;
}

}  // namespace

std::vector<ArchiveMember> betting_pictures() {
    // Whatever has lettering comes in two sizes. In a class's large set it lies at `slot`.
    const std::pair<int, Painter> lettered[] = {{4, [](int scale) { return cards(true, scale); }},
                                                {5, [](int scale) { return cards(false, scale); }},
                                                {6, words},
                                                {8, [](int scale) {
                                                     return medals({scale, 32, 128}, {9, 19, 14, 14}, {0, 34});
                                                 }}};
    std::vector<ArchiveMember> members;
    for (int number = 0; const auto& [slot, paint] : lettered) {
        const Bytes sizes[] = {paint(1), paint(2)};
        for (const Class& each : CLASSES)
            add_both_sizes(members, file_name(each.first_large, slot), file_name(each.first_small, number),
                           [&](int scale) { return sizes[scale - 1]; });
        number++;
    }
    for (const auto& [name, first, first_small, colour] : CLASSES) {
        const std::pair<int, Bytes> plain[] = {{0, encode_tex(backdrop(colour))},
                                               {1, encode_tex(panel(GOLD, mix(colour, INK, 0.7f), INK))},
                                               {2, encode_tex(banner(name, colour, 0.62f))},
                                               {3, encode_tex(panel(GOLD, colour, mix(colour, INK, 0.4f)))},
                                               {7, words(2)},
                                               {9, encode_tex(banner("Results", colour, 0.85f))}};
        for (const auto& [slot, file] : plain) members.push_back({file_name(first, slot) + ".tex", file});
    }

    members.push_back({"BP.tex", encode_tex(stage())});
    add_both_sizes(members, "BO", "RU", portraits_and_digits);
    add_both_sizes(members, "BR", "RW", [](int scale) { return medals({scale, 64, 16}, {1, 1, 14, 14}, {16, 0}); });
    add_both_sizes(members, "BQ", "RV", [](int scale) {
        Sheet sheet(scale, 128, 16);
        for (int runner = 0; runner < 6; runner++) add_numbered_disc(sheet, {16 * runner + 1, 0, 13, 13}, runner);
        return encode_tex(sheet.picture);
    });
    return members;
}

}  // namespace sample::race
