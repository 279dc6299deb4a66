// All that lies flat on the screen. Places are in a frame of 320 x 232, whatever the graphics mode.
#pragma once

#include "graphics/batch.h"
#include "minigames/zandrel/entry.h"
#include "ui/layout.h"

constexpr int ZAN_WIDTH = 320, ZAN_HEIGHT = 232;

int zan_graphics_mode();
bool zan_large_pictures();  // 640x480 has its own set of most
FloatRect zan_on_screen(WinRect area);

// In the order in which they are drawn.
enum ZanSlot : int {
    // The class's own
    ZAN_BACKDROP,
    ZAN_PANEL,
    ZAN_BANNER,
    ZAN_TRIM,
    ZAN_CARDS_BOUGHT,
    ZAN_CARDS_ON_OFFER,
    ZAN_WORDS,
    ZAN_LARGE_WORDS,  // 640x480 only
    ZAN_PRIZES,
    ZAN_RESULTS_BANNER,

    ZAN_FIGURES,  // the digits, and the birds' portraits
    ZAN_STAGE,
    ZAN_BIRD_MARKS,
    ZAN_PRIZE_MARKS,

    // The race's display
    ZAN_FIRST_BADGE,
    ZAN_SECOND_BADGE,
    ZAN_BOARD_ICONS,
    ZAN_BOARD_LABELS,
    ZAN_MINIMAP,
    ZAN_AUTOMATIC_SIGN,
    ZAN_MANUAL_SIGN,
    ZAN_GAUGE,
    ZAN_GAUGE_LIT,

    ZAN_FLAT,
    ZAN_FLAT_BLENDED,
    ZAN_SOLID_TRIM,    // where the class's own is half clear
    ZAN_CARD_SHADOWS,  // the software driver's
    ZAN_SLOTS,
};

// Null where this race has no use for one, or its picture is missing.
using ZanScreen = std::array<std::unique_ptr<SfxBatch>, ZAN_SLOTS>;
ZanScreen zan_screen_textures_load(const ZanEntry& entry, EngineContext& ctx);

// A part of a picture, in shares of its size.
constexpr TexRect zan_cell(float u, float v, float width, float height) { return {u, v, u + width, v + height}; }

struct ZanScreenItem {
    ZanSlot slot;
    WinRect area;
    float depth;
    TexRect picture = {0, 0, 1, 1};
    int palette_row = 0;
};
Reservation zan_sprite_draw(const ZanScreenItem& item, const ZanScreen& screen, uint32_t colour = COLOUR_WHITE);
void zan_quad_flat(ZanSlot slot, WinRect area, uint32_t colour, float depth, const ZanScreen& screen);

void zan_draw_number(uint32_t value, WinPoint last_digit, const ZanScreen& screen);
void zan_draw_game_text(ByteView text, WinPoint place);

void zan_screen_draw(bool front, ZanScreen& screen, EngineContext& ctx);  // the opaque slots, or the blended ones
void zan_fade_draw(int level, ZanScreen& screen, EngineContext& ctx);
