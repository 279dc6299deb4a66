// The sprites of the display: where each lies on which sheet. Sizes and texels are those of the 320x240 sheets.
#pragma once

#include <optional>
#include <vector>

#include "graphics/quads.h"
#include "minigames/condor/directions.h"

enum CondorSheet {
    CONDOR_SHEET_PANELS,  // the picture of the lamps, but translucent
    CONDOR_SHEET_GLOWING_BLASTS,
    CONDOR_SHEET_FAINT_BLASTS,
    CONDOR_SHEET_BLASTS,
    CONDOR_SHEET_LAMPS,
    CONDOR_SHEET_POINTERS,
    CONDOR_SHEET_MESSAGES,
    CONDOR_SHEET_NAMES,  // and digits
    CONDOR_SHEET_CAPTIONS,
    CONDOR_SHEETS,
};

struct CondorSprite {
    CondorSheet sheet;
    CondorPoint size, texel;
    int palette_row;
    float depth;  // the smaller is in front

    // The one that lies so many sprites to the right and down.
    constexpr CondorSprite cell(int across, int down) const {
        return {sheet, size, texel + CondorPoint{across * size.x, down * size.y}, palette_row, depth};
    }
    constexpr CondorSprite in_row(int row) const { return {sheet, size, texel, row, depth}; }
};

struct CondorPlacedSprite {
    CondorSprite sprite;
    CondorPoint place;  // from the view's corner
    uint32_t colour = 0x80FFFFFF;
};
using CondorSpriteList = std::vector<CondorPlacedSprite>;

// Of a rectangle of a large picture, the part that lies on one of its pages.
struct CondorPagePart {
    CondorPoint offset, size;  // within the rectangle
    FloatRect texels;          // on the page
};
std::optional<CondorPagePart> condor_part_on_page(CondorPoint corner, CondorPoint size, CondorPoint page_origin);

namespace condor_sprite {

// Pointers
constexpr CondorSprite CURSOR = {CONDOR_SHEET_POINTERS, {32, 32}, {32, 48}, 6, 0.15f};
constexpr CondorSprite NOT_HERE = {CONDOR_SHEET_POINTERS, {32, 32}, {64, 48}, 6, 0.1f};
constexpr CondorSprite TARGET_POINTER = {CONDOR_SHEET_POINTERS, {32, 32}, {32, 80}, 6, 0.2f};
constexpr CondorSprite TARGET_KIND = {CONDOR_SHEET_POINTERS, {48, 16}, {144, 0}, 0, 0.3f};
constexpr CondorSprite ORDER_MARKER = {CONDOR_SHEET_POINTERS, {16, 32}, {32, 80}, 6, 0.3f};
constexpr CondorSprite MENU_CURSOR = {CONDOR_SHEET_LAMPS, {16, 16}, {208, 120}, 0, 0.15f};
constexpr CondorSprite RING_POINTER = {CONDOR_SHEET_POINTERS, {32, 32}, {96, 16}, 6, 0.2f};

// The selected unit
constexpr CondorSprite UNIT_PANEL = {CONDOR_SHEET_PANELS, {96, 48}, {0, 0}, 2, 0.5f};
constexpr CondorSprite ACTION_LAMP = {CONDOR_SHEET_LAMPS, {16, 16}, {128, 120}, 0, 0.3f};
constexpr CondorSprite ORDER_PANEL = {CONDOR_SHEET_PANELS, {64, 16}, {96, 0}, 2, 0.5f};
constexpr CondorSprite ORDER = {CONDOR_SHEET_POINTERS, {48, 16}, {192, 0}, 7, 0.5f};

// Messages
constexpr CondorSprite MESSAGE_PANEL = {CONDOR_SHEET_PANELS, {256, 32}, {0, 136}, 2, 0.4f};
constexpr CondorSprite MESSAGE = {CONDOR_SHEET_MESSAGES, {256, 16}, {0, 0}, 0, 0.3f};
constexpr CondorSprite ALERT_NAME_PANEL = {CONDOR_SHEET_PANELS, {128, 32}, {0, 112}, 2, 0.5f};
constexpr CondorSprite PROMPT_BUTTON = {CONDOR_SHEET_LAMPS, {16, 16}, {224, 168}, 5, 0.2f};
constexpr CondorSprite ANSWER_PANEL = {CONDOR_SHEET_PANELS, {96, 48}, {96, 64}, 2, 0.5f};
constexpr CondorSprite ANSWER = {CONDOR_SHEET_MESSAGES, {40, 16}, {0, 224}, 0, 0.3f};
constexpr CondorSprite PAUSE = {CONDOR_SHEET_POINTERS, {48, 16}, {0, 128}, 7, 0.3f};

// The battle's frame
constexpr CondorSprite GAUGE_FRAME = {CONDOR_SHEET_POINTERS, {16, 112}, {0, 16}, 0, 0.2f};
constexpr CondorSprite GAUGE = {CONDOR_SHEET_POINTERS, {16, 16}, {16, 0}, 0, 0.3f};  // clear, and below it 32 rows full
constexpr CondorSprite OURS = {CONDOR_SHEET_POINTERS, {32, 16}, {32, 16}, 0, 0.25f};
constexpr CondorSprite THEIRS = {CONDOR_SHEET_POINTERS, {32, 16}, {32, 32}, 0, 0.2f};
constexpr CondorSprite ALARM_LIGHT = {CONDOR_SHEET_POINTERS, {48, 16}, {32, 0}, 0, 0.18f};
constexpr CondorSprite SPEED_LAMP = {CONDOR_SHEET_LAMPS, {16, 16}, {240, 120}, 0, 0.2f};
constexpr CondorSprite FAST = {CONDOR_SHEET_LAMPS, {48, 16}, {208, 80}, 0, 0.2f};
constexpr CondorSprite SLOW = {CONDOR_SHEET_LAMPS, {48, 16}, {208, 96}, 0, 0.2f};

// Buying
constexpr CondorSprite MONEY_PANEL = {CONDOR_SHEET_PANELS, {112, 32}, {0, 200}, 2, 0.4f};
constexpr CondorSprite TYPE_PANEL = {CONDOR_SHEET_PANELS, {96, 32}, {0, 168}, 2, 0.5f};      // its halves side by side
constexpr CondorSprite PREVIEW_PANEL = {CONDOR_SHEET_PANELS, {96, 64}, {0, 48}, 2, 0.952f};  // behind the previews
constexpr CondorSprite CAPTION = {CONDOR_SHEET_CAPTIONS, {80, 32}, {0, 0}, 0, 0.3f};

// Names and figures
constexpr CondorSprite TYPE_NAME = {CONDOR_SHEET_NAMES, {64, 16}, {0, 32}, 0, 0.3f};  // six in a column
constexpr CondorSprite SERIAL_DIGIT = {CONDOR_SHEET_NAMES, {8, 16}, {128, 0}, 0, 0.3f};
constexpr CondorSprite GLYPH = {CONDOR_SHEET_NAMES, {8, 8}, {128, 16}, 0, 0.3f};
constexpr CondorSprite COINS = {CONDOR_SHEET_NAMES, {8, 7}, {216, 25}, 0, 0.3f};

constexpr CondorSprite BLAST = {CONDOR_SHEET_BLASTS, {64, 32}, {0, 0}, 0, 0.2f};

}  // namespace condor_sprite
