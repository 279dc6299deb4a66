// The ending's list of names, "people.bin", and the lettering it is drawn in.
#pragma once

#include <vector>

#include "credits/stage.h"
#include "platform/bytes.h"

constexpr int CREDITS_LINE_COUNT = 539;

// Codes 0-47 are the cells of the fonts, A to Z first. Other codes than these two are skipped.
constexpr uint8_t CREDITS_CODE_MIDDLE = 48;  // moves the pen to the middle of the viewport
constexpr uint8_t CREDITS_CODE_END = 127;

struct CreditsLine {
    int style = 0;  // 0-2 large, 3-5 small
    int palette_row = 0;
    int x = 0;
    std::vector<uint8_t> text = {};  // without the end code
    int height = 0;                  // the distance to the next line
};

// Always CREDITS_LINE_COUNT lines, centred and sized for the view; those that the file doesn't hold whole are empty.
std::vector<CreditsLine> credits_lines_layout(ByteView file, const CreditsView& view);

enum CreditsFontSlot { FONT_PLAIN, FONT_UA, FONT_UB, FONT_SMALL, FONT_CLOSING_PICTURE, FONT_SLOT_COUNT };
using CreditsFonts = std::array<CreditsPicture, FONT_SLOT_COUNT>;

CreditsFonts credits_fonts_load();
void credits_load_tagline(CreditsFonts& fonts);  // a "coming soon" picture, in place of the first font
void credits_draw_text(const CreditsLine& line, int y, const CreditsView& view, const CreditsFonts& fonts);
