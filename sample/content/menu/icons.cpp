// The window sheet's icons: the kinds of things, orb slots, stars and small signs.
#include "sample/content/menu/sheet.h"

namespace sample {
namespace {

// Later shapes paint over earlier ones, so a tool is built from back to front: here glass, dark
// liquid, lighter liquid a unit smaller, then the glint. No tool draws its own edge, because
// thing_icon hands the finished picture to outlined.
void flask(Sheet& icon) {
    icon.box({6, 3, 3, 4}, SILVER);
    icon.oval({3, 6, 9, 9}, SILVER);
    icon.oval({4, 8, 7, 6}, DARK_MOSS);
    icon.oval({4, 8, 6, 5}, MOSS);
    icon.box({5, 8, 1, 2}, WHITE);
    icon.box({6, 1, 3, 2}, OAK);
}

void sword(Sheet& icon) {
    icon.shape({{14, 1}, {14, 4}, {7, 11}, {4, 8}, {11, 1}}, STEEL);
    // The light half shares the blade's upper edge and stops at the middle of its base: between
    // (4, 8) and (7, 11) that is (5.5, 9.5).
    icon.shape({{14, 1}, {5.5, 9.5}, {4, 8}, {11, 1}}, WHITE);
    icon.stroke({{5, 10}, {2, 13}}, 2, OAK);
    icon.stroke({{3, 7.5}, {7.5, 12}}, 1.5, BRASS);
}

void glove(Sheet& icon) {
    icon.oval({3, 3, 10, 9}, WINE);
    // Fingers start at x 4, 7 and 10 and are three units wide, so they touch without overlapping.
    for (int finger = 0; finger < 3; finger++) icon.oval({4 + 3 * finger, 2, 3, 6}, CRIMSON);
    icon.oval({2, 6, 6, 4}, CRIMSON);
    icon.box({5, 11, 6, 3}, BRASS);
}

void club(Sheet& icon) {
    icon.stroke({{10, 5}, {2.5, 13}}, 2, OAK);
    icon.shape({{8, 1}, {14, 7}, {11, 10}, {5, 4}}, STEEL);
    icon.shape({{8, 1}, {14, 7}, {12.5, 8.5}, {6.5, 2.5}}, SILVER);
}

void pike(Sheet& icon) {
    icon.stroke({{10, 5}, {2, 13}}, 1.5, OAK);
    icon.shape({{14, 1}, {12, 7}, {9, 6}, {8, 3}}, SILVER);
    icon.stroke({{8, 7}, {9, 10}}, 1.5, CRIMSON);
}

void staff(Sheet& icon) {
    icon.stroke({{10, 6}, {3, 13}}, 1.5, OAK);
    icon.oval({8, 1, 6, 6}, SEA);
    icon.oval({9, 2, 3, 3}, SKY);
}

void sling(Sheet& icon) {
    icon.stroke({{3, 3}, {7.5, 6}, {12, 3}}, 1, CREAM);
    icon.stroke({{3, 2}, {4, 7}, {7.5, 9}, {11, 7}, {12, 2}}, 2, OAK);
    icon.stroke({{7.5, 9}, {7.5, 13}}, 2, DARK_OAK);
}

void bell(Sheet& icon) {
    icon.box({7, 1, 2, 4}, OAK);
    icon.oval({7, 12, 3, 3}, STEEL);
    icon.oval({4, 4, 8, 9}, BRASS);
    icon.shape({{4, 9}, {12, 9}, {14, 13}, {2, 13}}, BRASS);
    icon.box({2, 12, 12, 1}, DARK_BRASS);
    icon.box({6, 6, 1, 4}, CREAM);
}

void bow(Sheet& icon) {
    icon.stroke({{4.5, 2}, {4.5, 13}}, 0.5, SILVER);
    icon.stroke({{4.5, 2}, {8, 3.5}, {10, 7.5}, {8, 11.5}, {4.5, 13}}, 1.5, OAK);
    icon.stroke({{2, 7.5}, {12, 7.5}}, 1, CREAM);
    icon.shape({{11, 5}, {15, 7.5}, {11, 10}}, SILVER);
}

void dagger(Sheet& icon) {
    icon.shape({{8, 15}, {5.5, 10}, {6, 6}, {10, 6}, {10.5, 10}}, STEEL);
    icon.shape({{8, 15}, {5.5, 10}, {6, 6}, {8, 6}}, WHITE);
    icon.box({7, 1, 2, 4}, WINE);
    icon.box({4, 5, 8, 1}, BRASS);
}

void coat(Sheet& icon) {
    icon.shape({{5, 2}, {8, 4}, {11, 2}, {15, 5}, {13, 8}, {12, 7}, {12, 14}, {4, 14}, {4, 7}, {3, 8}, {1, 5}}, SEA);
    icon.shape({{5, 2}, {8, 4}, {8, 14}, {4, 14}, {4, 7}, {3, 8}, {1, 5}}, SKY);
    icon.box({4, 10, 8, 1}, BRASS);
}

void ring(Sheet& icon) {
    icon.oval({3, 5, 10, 10}, DARK_BRASS);
    icon.oval({3, 5, 9, 9}, BRASS);
    // CLEAR cuts through both golds. The hole takes 6 of the ring's 10 units, which leaves a band
    // of 2 on either side.
    icon.oval({5, 7, 6, 6}, CLEAR);
    icon.shape({{8, 1}, {11, 4}, {8, 7}, {5, 4}}, CRIMSON);
    icon.box({7, 3, 1, 1}, WHITE);
}

// A socket lies over its orb, so its middle is open.
Picture socket(int scale, Colour bright, Colour dark) {
    // Unlike a star, it gets no outline. The bright disc is a unit smaller than the dark one, so
    // the rim is bright from x 1 to 3 on the left, but half bright and half dark from 12 to 14 on
    // the right.
    Sheet socket(scale, 16, 16);
    socket.oval({1, 0, 13, 13}, dark);
    socket.oval({1, 0, 12, 12}, bright);
    socket.oval({3, 2, 9, 9}, CLEAR);
    return socket.picture;
}

Picture star(int scale, Colour colour) {
    Sheet star(scale, 16, 16);
    star.star({6.5, 7}, 6, colour, 5, 0.5f);
    return outlined(star.picture);
}

void draw_orb_signs(Sheet& sheet) {
    sheet.put({112, 32}, socket(sheet.scale, STEEL, SLATE));
    sheet.put({128, 48}, socket(sheet.scale, WHITE, STEEL));
    sheet.box({112 + 4, 48 + 4, 5, 5}, SLATE);  // the link, which stands six units left of a socket
    // The bright rows 53 and 55 go over the dark block, of which rows 52, 54 and 56 remain.
    sheet.box({112 + 4, 48 + 5, 5, 1}, WHITE);
    sheet.box({112 + 4, 48 + 7, 5, 1}, SILVER);
    sheet.put({144, 32}, star(sheet.scale, INK));
    sheet.put({144, 48}, star(sheet.scale, SLATE));
}

void draw_volume_signs(Sheet& sheet) {
    // Both signs are 16 units wide and stand at x 50 and 66, side by side with no gap, so widening
    // one means moving the other.
    Sheet notes(sheet.scale, 16, 16), horn(sheet.scale, 16, 16);
    notes.stroke({{5.5, 11}, {5.5, 3}, {12.5, 2}, {12.5, 10}}, 1.5, BRASS);
    notes.oval({1, 10, 5, 4}, BRASS);
    notes.oval({8, 9, 5, 4}, BRASS);
    sheet.put({50, 64}, outlined(notes.picture));
    horn.shape({{1, 6}, {4, 6}, {9, 2}, {9, 14}, {4, 10}, {1, 10}}, SILVER);
    horn.stroke({{11.5, 4}, {13.5, 8}, {11.5, 12}}, 1, SKY);
    sheet.put({66, 64}, outlined(horn.picture));
}

void draw_small_signs(Sheet& sheet) {
    Sheet times(sheet.scale, 8, 8), arrow(sheet.scale, 8, 8), marker(sheet.scale, 8, 8), endless(sheet.scale, 16, 8);
    times.stroke({{1.5, 1.5}, {5.5, 5.5}}, 1, INK);
    times.stroke({{5.5, 1.5}, {1.5, 5.5}}, 1, INK);
    sheet.put({120, 8}, outlined(times.picture));
    arrow.shape({{1, 3}, {3, 3}, {3, 0.5}, {7, 3.5}, {3, 6.5}, {3, 4}, {1, 4}}, INK);
    sheet.put({icon_cell(218).x, icon_cell(218).y}, outlined(arrow.picture));
    marker.shape({{1, 1}, {7, 4}, {1, 7}, {2.5, 4}}, INK);
    sheet.put({128, 8}, outlined(marker.picture));
    // The rings cover x 4 to 10 and 9 to 15, so they share a unit in the middle. Each hole leaves
    // a rim 2 units thick.
    for (int x : {4, 9}) endless.oval({x, 1, 6, 6}, INK);
    for (int x : {6, 11}) endless.oval({x, 3, 2, 2}, CLEAR);
    sheet.put({144, 96}, outlined(endless.picture));
}

}  // namespace

// The battle handicaps use these pictures too, at a larger scale, so a change to a tool shows in
// both places.
Picture thing_icon(int scale, ThingKind kind) {
    // The kind's number is the index, so the order must follow ThingKind exactly, and a new kind
    // needs its drawing here before Count grows.
    constexpr void (*DRAW[])(Sheet&) = {flask, sword, glove, club, pike, staff, sling, bell, bow, dagger, coat, ring};
    Sheet icon(scale, 16, 16);
    DRAW[int(kind)](icon);
    return outlined(icon.picture);
}

void draw_icons(Sheet& sheet) {
    // Two columns, filled row by row: kind 5 goes to x 96 + 16 = 112 and y 112 + 32 = 144.
    for (int kind = 0; kind < int(ThingKind::Count); kind++)
        sheet.put({96 + 16 * (kind % 2), 112 + 16 * (kind / 2)}, thing_icon(sheet.scale, ThingKind(kind)));
    draw_orb_signs(sheet);
    draw_volume_signs(sheet);
    draw_small_signs(sheet);
}

}  // namespace sample
