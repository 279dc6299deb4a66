// The portraits and the picture behind the title's choices. They are drawn large and shrunk, which smooths the edges.
#include <algorithm>
#include <cmath>

#include "sample/content/menu/menu_pictures.h"
#include "sample/font.h"
#include "sample/formats/tex.h"
#include "sample/sheet.h"

namespace sample {
namespace {

// A unit is three pixels while drawing, so a person is 252 by 288 before shrinking.
constexpr int ZOOM = 3;

// Each pixel is the mean of those that it covers.
Picture shrink(const Picture& large, int width, int height) {
    Picture small(width, height);
    for (int y = 0; y < height; y++) {
        for (int x = 0; x < width; x++) {
            // A pixel's block ends where the next begins, so nothing is skipped or counted twice
            // when the sizes don't divide. From 252 to 40 columns, pixel 2 takes columns 12 to 17
            // and pixel 3 takes 18 to 24. The result must not be larger than the source, or a
            // block is empty and count is 0 in the division.
            int red = 0, green = 0, blue = 0, count = 0;
            for (int v = y * large.height / height; v < (y + 1) * large.height / height; v++) {
                for (int u = x * large.width / width; u < (x + 1) * large.width / width; u++, count++) {
                    const Colour pixel = large.at(u, v);
                    red += pixel.r, green += pixel.g, blue += pixel.b;
                }
            }
            // Opacity isn't averaged, so the source must be painted all over, as the washes see
            // to.
            small.set(x, y, {uint8_t(red / count), uint8_t(green / count), uint8_t(blue / count)});
        }
    }
    return small;
}

// The picture stands in the top left of a square texture, whose side must be at least the
// picture's, or crop cuts it off.
void add_texture(Game& game, const std::string& name, const Picture& picture, int texture_size) {
    game.archives[MENU_ARCHIVE].push_back(
        {name + ".tex", encode_tex(crop(picture, {0, 0, texture_size, texture_size}))});
}

// Units of the drawing, and also the pixels of the larger portrait. Faces are built around x 42,
// the middle of WIDTH.
constexpr int WIDTH = 84, HEIGHT = 96;
constexpr Colour OUTLINE = rgb(0x201828), GOLD = rgb(0xE8C060);

Colour darker(Colour colour) { return mix(colour, OUTLINE, 0.28f); }
Colour lighter(Colour colour) { return mix(colour, WHITE, 0.25f); }

// A look has one style. CROPPED and BALD add nothing behind the head; the others do, unless a hood
// is worn.
enum Hair { CROPPED, BOBBED, LONG, BUN, CURLY, BALD };
// One bit each, so that a look can have several: CAP | FRECKLES is 40. The next one must be 64.
enum Extra { BEARD = 1, GLASSES = 2, HOOD = 4, CAP = 8, CIRCLET = 16, FRECKLES = 32 };

struct Look {
    uint32_t ground, skin, hair, eyes, clothes;
    Hair style;
    // An int, since joining two flags with | gives an int, which C++ won't turn back into the enum
    // by itself.
    int extras = 0;
};

// The place in this list is the number in the texture's name, from face0 to face10. A look put in
// the middle renumbers all that follow, the bird included.
constexpr Look LOOKS[] = {
    {0x4888A8, 0xF0C8A0, 0xA04828, 0x307858, 0x286858, BOBBED},                    // Maren
    {0xB87840, 0xE8B088, 0xC06820, 0x486888, 0x585868, BALD, BEARD},               // Tobrik
    {0x6868B8, 0xF8D8C0, 0xE0E0F0, 0x4870C0, 0x384890, LONG, CIRCLET},             // Ilsa
    {0x80A078, 0xC89068, 0x302838, 0x604020, 0x703048, CROPPED, GLASSES},          // Corvin
    {0xD8B050, 0xF8D0A8, 0xD07030, 0x508030, 0x488040, CURLY, CAP | FRECKLES},     // Pell
    {0xA86898, 0x986040, 0xB8B8C0, 0x503018, 0x583888, BUN},                       // Odile
    {0x708898, 0xE0B090, 0x989090, 0x405870, 0x885030, CROPPED, BEARD},            // Hollis
    {0xD07860, 0x885030, 0x281C28, 0x704818, 0xE0B040, CURLY, CIRCLET},            // Junia
    {0x50A098, 0xE8D0B8, 0x584038, 0xA87820, 0x304058, CROPPED, HOOD | FRECKLES},  // Wick
    {0x90A8C0, 0xF0C8A0, 0x705030, 0x405870, 0x686048, BOBBED, CAP},               // the two guests
    {0x887898, 0xD8A078, 0x403038, 0x607038, 0x802838, LONG, HOOD},
};

void draw_ground(Sheet& sheet, Colour ground) {
    // The wash covers the whole sheet, so it has to come first.
    sheet.wash({0, 0, WIDTH, HEIGHT}, ground, mix(ground, OUTLINE, 0.6f));
    sheet.oval({6, 7, 72, 72}, lighter(ground));
}

void draw_behind_head(Sheet& sheet, const Look& look) {
    const Colour hair = darker(rgb(look.hair)), clothes = rgb(look.clothes);
    // The hood wins over the hair style: the last look is LONG, yet only the front of its hair is
    // drawn, by draw_head_wear.
    if (look.extras & HOOD) {
        sheet.oval({11, 6, 62, 78}, clothes);
        sheet.oval({17, 14, 50, 64}, mix(clothes, OUTLINE, 0.7f));
    } else if (look.style == LONG) {
        sheet.oval({15, 11, 54, 56}, hair);
        sheet.shape({{15, 40}, {69, 40}, {73, 88}, {11, 88}}, hair);
    } else if (look.style == BOBBED) {
        sheet.oval({15, 11, 54, 54}, hair);
        sheet.shape({{15, 38}, {69, 38}, {68, 64}, {58, 69}, {26, 69}, {16, 64}}, hair);
    } else if (look.style == BUN) {
        sheet.oval({32, 3, 20, 18}, hair);
    } else if (look.style == CURLY) {
        // Mirrored pairs about x 42: the curl at 13 ends 30 units from the left edge, and the one
        // at 54 starts 30 from the right.
        for (Point curl : {Point{13, 36}, {12, 25}, {18, 14}, {28, 8}, {39, 8}, {49, 14}, {55, 25}, {54, 36}})
            sheet.oval({curl.x, curl.y, 17, 17}, hair);
    }

    // The shoulders cover the ends of long hair. Their oval runs down to y 125, past the bottom at
    // 96, so only its upper part shows.
    sheet.oval({4, 75, 76, 50}, clothes);
    sheet.shape({{28, 74}, {56, 74}, {59, 78}, {42, 94}, {25, 78}}, lighter(clothes));
    // The neck starts at y 62 and the head, drawn later, reaches down to 72, so no gap shows
    // between them.
    sheet.shape({{34, 62}, {50, 62}, {51, 77}, {42, 86}, {33, 77}}, darker(rgb(look.skin)));
    sheet.oval({39, 87, 6, 6}, GOLD);
}

void draw_face(Sheet& sheet, const Look& look) {
    const Colour skin = rgb(look.skin), hair = rgb(look.hair);
    for (int x : {18, 58}) sheet.oval({x, 41, 8, 12}, darker(skin));
    sheet.oval({22, 17, 40, 55}, mix(skin, OUTLINE, 0.12f));
    // The same corner as the oval before, but 3 units narrower and 2 shorter, which leaves a
    // shaded rim at the right and below.
    sheet.oval({22, 17, 37, 53}, skin);
    for (int x : {25, 50}) sheet.oval({x, 52, 9, 5}, mix(skin, rgb(0xE05050), 0.2f));
    // Darkened twice, a freckle keeps 0.72 x 0.72, about half, of the skin's own colour.
    if (look.extras & FRECKLES)
        for (Point spot : {Point{28, 53}, {31, 55}, {33, 52}, {50, 52}, {52, 55}, {55, 53}})
            sheet.box({spot.x, spot.y, 1, 1}, darker(darker(skin)));
    if (look.extras & BEARD) {
        sheet.shape(
            {{22, 47}, {27, 58}, {42, 56}, {57, 58}, {62, 47}, {61, 66}, {52, 79}, {42, 83}, {32, 79}, {23, 66}}, hair);
        // A clearing in the beard for the mouth, which is drawn last, at y 61 to 64.
        sheet.oval({35, 60, 14, 6}, skin);
    }

    // Both eyes are the same picture, so the glint is at the upper left in each. They cover x 28
    // to 38 and 46 to 56, mirrored about 42. The lenses go first, since they would hide the eye.
    for (int x : {28, 46}) {
        if (look.extras & GLASSES) {
            sheet.oval({x - 3, 38, 16, 15}, GOLD);
            sheet.oval({x - 2, 39, 14, 13}, lighter(skin));
        }
        sheet.oval({x, 41, 10, 7}, OUTLINE);
        // One unit lower than the dark oval, of which a line remains along the top as the lid.
        sheet.oval({x, 42, 10, 7}, WHITE);
        sheet.oval({x + 2, 42, 6, 7}, rgb(look.eyes));
        sheet.oval({x + 3, 43, 4, 4}, OUTLINE);
        sheet.oval({x + 3, 43, 2, 2}, WHITE);
        sheet.shape({{x - 1, 39}, {x + 5, 36}, {x + 11, 39}, {x + 5, 38}}, darker(hair));
    }
    // The rims end at x 41 and start again at 43, so the bridge overlaps each by a unit.
    if (look.extras & GLASSES) sheet.box({40, 44, 4, 1}, GOLD);
    sheet.shape({{43, 48}, {45, 55}, {42, 57}, {39, 55}, {43, 54}}, darker(skin));
    sheet.shape({{36, 61}, {42, 62}, {48, 61}, {45, 64}, {39, 64}}, mix(skin, rgb(0x881830), 0.7f));
}

void draw_head_wear(Sheet& sheet, const Look& look) {
    const Colour hair = rgb(look.hair), clothes = rgb(look.clothes);
    // The fringe is the lower edge of the hair, and the points added here run back over the top
    // from left to right. If both ran the same way, the outline would cross itself. It is taken by
    // value, because it grows.
    auto crown = [&](std::vector<SheetPoint> fringe) {  // from right to left
        for (Point top : {Point{19, 32}, {23, 21}, {31, 14}, {42, 12}, {53, 14}, {61, 21}, {65, 32}})
            fringe.push_back({top.x, top.y});
        sheet.shape(fringe, hair);
        sheet.shape({{26, 24}, {32, 17}, {41, 15}, {33, 20}}, lighter(hair));
    };
    switch (look.style) {
    case CROPPED:
        crown({{62, 44}, {58, 30}, {50, 27}, {44, 31}, {43, 27}, {34, 31}, {34, 27}, {26, 31}, {22, 44}});
        break;
    case BOBBED: crown({{65, 58}, {60, 52}, {58, 35}, {51, 25}, {42, 32}, {26, 37}, {24, 52}, {19, 58}}); break;
    case LONG: crown({{66, 74}, {60, 58}, {57, 35}, {42, 22}, {27, 35}, {24, 58}, {18, 74}}); break;
    case BUN: crown({{63, 43}, {55, 31}, {42, 24}, {29, 31}, {21, 43}}); break;
    case CURLY:
        for (Point curl : {Point{18, 24}, {24, 16}, {35, 14}, {46, 16}, {52, 24}})
            sheet.oval({curl.x, curl.y, 14, 14}, hair);
        break;
    case BALD: sheet.oval({30, 21, 12, 6}, lighter(rgb(look.skin))); break;
    }
    if (look.extras & CIRCLET) {
        sheet.shape({{22, 28}, {42, 31}, {62, 28}, {62, 30}, {42, 33}, {22, 30}}, GOLD);
        sheet.shape({{42, 28}, {45, 32}, {42, 36}, {39, 32}}, rgb(0x40B8D8));
    }
    if (look.extras & CAP) {
        // The feather goes first, so that the cap hides its lower end.
        sheet.shape({{54, 20}, {62, 7}, {75, 2}, {69, 13}}, rgb(0xF0E8D8));
        sheet.oval({17, 7, 50, 22}, clothes);
        sheet.shape({{18, 22}, {66, 22}, {65, 29}, {42, 27}, {19, 29}}, darker(clothes));
    }
    // The outline follows the outer edge from left to right and comes back along the inner one,
    // which leaves the face open.
    if (look.extras & HOOD)
        sheet.shape({{16, 42}, {17, 24}, {28, 11}, {42, 8}, {56, 11}, {67, 24}, {68, 42}, {59, 26}, {42, 19}, {25, 26}},
                    lighter(clothes));
}

Picture person(const Look& look) {
    Sheet sheet(ZOOM, WIDTH, HEIGHT);
    draw_ground(sheet, rgb(look.ground));
    draw_behind_head(sheet, look);
    draw_face(sheet, look);
    draw_head_wear(sheet, look);
    return sheet.picture;
}

Picture riding_bird() {
    constexpr Colour FEATHERS = rgb(0x5878A8), PLUME = rgb(0xD85848), BEAK = rgb(0x484050);
    Sheet sheet(ZOOM, WIDTH, HEIGHT);
    draw_ground(sheet, rgb(0xA8B878));
    // Plume and beak come before the head, which hides their roots.
    sheet.shape({{36, 26}, {6, 18}, {22, 30}, {5, 34}, {28, 40}}, PLUME);
    sheet.shape({{24, 40}, {46, 44}, {42, 66}, {56, HEIGHT}, {12, HEIGHT}, {24, 68}}, darker(FEATHERS));
    sheet.shape({{38, 50}, {45, 48}, {42, 66}, {56, HEIGHT}, {38, HEIGHT}, {35, 68}}, rgb(0xE8E8E0));
    sheet.shape({{50, 32}, {80, 44}, {48, 46}}, BEAK);
    sheet.oval({23, 22, 32, 29}, FEATHERS);
    sheet.oval({39, 30, 9, 9}, GOLD);
    sheet.oval({42, 32, 5, 5}, OUTLINE);
    return sheet.picture;
}

void add_portrait(Game& game, int number, const Picture& large) {
    auto add = [&](const char* ending, int width, int height, int texture_size) {
        // Both sizes are made from the large drawing, so the small one isn't smoothed twice. The
        // frame is added after shrinking and stays sharp.
        Picture portrait = shrink(large, width, height);
        draw_frame(portrait, {0, 0, width, height}, OUTLINE);
        add_texture(game, "face" + std::to_string(number) + ending, portrait, texture_size);
    };
    add("", WIDTH, HEIGHT, 128);
    add("_l", 40, 48, 64);
}

// A watchtower over a lake at dusk. Its top stays dark, because the title's choices stand there.
Picture night_scene(int size) {
    constexpr Colour GLOW = rgb(0xF8B070), ROCK = rgb(0x181830), LAMP = rgb(0xFFE890);
    Sheet sheet(ZOOM, size, size);
    // Each band of the sky starts in the colour that the last one ended in, so no seam shows. The
    // waterline is at 98. Only the right and lower edges follow size; other places are fixed, and
    // the last wash needs a size above 128.
    sheet.wash({0, 0, size, 30}, BLACK, rgb(0x080820));
    sheet.wash({0, 30, size, 35}, rgb(0x080820), rgb(0x484098));
    sheet.wash({0, 65, size, 33}, rgb(0x484098), GLOW);
    for (Point star : {Point{30, 48}, {46, 39}, {64, 46}, {82, 37}, {118, 44}, {128, 58}, {20, 62}, {72, 58}})
        sheet.box({star.x, star.y, 1, 1}, WHITE);
    sheet.oval({40, 54, 22, 22}, rgb(0xFFF4D8));
    sheet.shape({{0, 98}, {0, 84}, {20, 72}, {36, 84}, {46, 79}, {66, 92}, {84, 78}, {124, 70}, {size, 86}, {size, 98}},
                rgb(0x584888));
    sheet.wash({0, 98, size, 30}, rgb(0x9870A0), rgb(0x101038));
    sheet.wash({0, 128, size, size - 128}, rgb(0x101038), BLACK);
    // Each ripple is 3 units lower and 2 narrower, and odd ones are pushed 2 to the right, so the
    // light wavers. The fifth starts at x 45 and is 10 wide. Dividing by a float matters: whole
    // numbers would give 0 until the last.
    for (int ripple = 0; ripple < 5; ripple++)
        sheet.oval({41 + ripple + ripple % 2 * 2, 100 + 3 * ripple, 18 - 2 * ripple, 1}, mix(LAMP, GLOW, ripple / 4.f));
    sheet.shape({{70, 108}, {84, 98}, {92, 88}, {112, 86}, {126, 94}, {size, 98}, {size, 112}}, ROCK);
    sheet.shape({{95, 90}, {97, 64}, {94, 60}, {102, 46}, {110, 60}, {107, 64}, {109, 90}}, ROCK);
    sheet.box({100, 62, 4, 5}, LAMP);
    sheet.box({101, 75, 2, 3}, GLOW);
    return shrink(sheet.picture, size, size);
}

}  // namespace

void add_portraits(Game& game) {
    int number = 0;
    for (const Look& look : LOOKS) add_portrait(game, number++, person(look));
    // The loop has left number at 11, so the bird is face11.
    add_portrait(game, number, riding_bird());
}

void add_load_picture(Game& game) {
    constexpr int SIZE = 150;
    Picture picture = night_scene(SIZE);
    for (int y = 0; y < SIZE; y++) {  // fades into the black screen
        for (int x = 0; x < SIZE; x++) {
            // The distance is 1 on an ellipse that reaches 74 pixels sideways and 62 up and down.
            // Up to 0.6 the picture is untouched, at 0.8 it is half black, and from 1 on it is
            // black. Row 20 is black all along, since (20 - 82) / 62 is -1.
            const float from_middle = std::hypot((x - 75) / 74.f, (y - 82) / 62.f);
            picture.set(x, y, mix(picture.at(x, y), BLACK, std::clamp((from_middle - 0.6f) / 0.4f, 0.f, 1.f)));
        }
    }
    constexpr std::string_view TITLE = "VELMORA";
    const int left = (SIZE - text_width(TITLE, 2)) / 2;
    // The title comes after the fade, which would dim it, and its shadow before the letters that
    // stand on it.
    draw_text(picture, {left + 1, 119}, TITLE, OUTLINE, 2);
    draw_text(picture, {left, 118}, TITLE, rgb(0xFFE090), 2);
    add_texture(game, "loadpic", picture, 256);
}

}  // namespace sample
