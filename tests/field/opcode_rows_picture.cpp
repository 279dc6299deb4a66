// Rows for windows, scrolling, fades, background groups and palettes.
#include "field/file.h"
#include "field/script/texts.h"
#include "sample/formats/text.h"
#include "state/field_words.h"
#include "tests/field/opcode_table.h"
#include "ui/window.h"

namespace opcode_table {
namespace {

MessageWindow& window = MessageWindows[2];
MessagePrintState& print = msgwin_print_states[2];

void shown(MessageState state, int width, int height, int owner = ME) {
    window.state = state, window.shown_width = width, window.shown_height = height, print.owner = owner;
}
void opens() { shown(MESSAGE_OPENING, 76, 18), window.text[0] = 0xFF, print.source = *fld_text_place(1); }
void ended() { shown(MESSAGE_ENDED, 304, 74); }
void ended_for_another() { shown(MESSAGE_ENDED, 304, 74, 0); }
void nearly_closed() { shown(MESSAGE_CLOSING, 76, 20); }
void closed() { shown(MESSAGE_IDLE, 0, 2, FIELD_NONE); }
void placed(int x, int y, int width, int height) {
    window.x = x, window.y = y, window.width = width, window.height = height;
}
void no_texts() { stage_block[4] = stage_block[5] = 0; }
void location(const char* name) { std::ranges::copy(sample::encode_text(name), &save_record.banks[768 + 0x68]); }

void scrolled(int mode) { fld.scroll.mode = ScrollMode(mode), fld.scroll.state = SCROLL_FINISHED; }
void held() { scrolled(4), fld.player_model = 1; }
void ordered(int mode) { fld.scroll.mode = ScrollMode(mode), fld.scroll.state = SCROLL_PENDING; }
void to_model(int mode, int model) { ordered(mode), fld.scroll.model = model, fld.scroll.frames = 300; }
void to_point(int mode, int frames) { ordered(mode), fld.scroll.target = {2, -2}, fld.scroll.frames = frames; }

void fade(int type, int level, int speed = 0, FadeColour colour = {}) {
    fld.fade = {.type = FadeType(type), .level = int16_t(level), .speed = int16_t(speed), .colour = colour};
}

void slot(int number, int first, std::initializer_list<uint16_t> colours) {
    std::ranges::copy(colours, &fld.palette_slots[number * 16 + first]);
}
void row(int number, int first, std::initializer_list<uint16_t> colours) {
    std::ranges::copy(colours, &fld_file.palettes.colours[number * 256 + first]);
}
void counted() { slot(1, 0, {1, 2, 3, 4, 5, 6}); }
void painted() { slot(1, 0, {0x001F, 0x0110, 0, 0xFFFF, 0x0421}), slot(2, 0, {9, 9, 9, 9, 9}); }

// clang-format off
const Row WINDOWS[] = {
    {"40 02 01", AS_IS,         opens,   AGAIN},
    {"40 02 01", nearly_closed, closed},
    {"40 02 01", DO(print.owner = 0), NOTHING, AGAIN},
    {"40 02 01", no_texts,      NOTHING},
    {"40 04 01", AS_IS,         NOTHING},
    {"48 05 02 01 01 03 10", AS_IS, DO(opens(), fld.control_lock = 1), AGAIN},
    {"48 05 02 01 01 03 10", ended,

        DO(temp(0x10, 3), fld.control_lock = window.cursor_on = true, window.cursor_x = 5, window.cursor_y = 54),
        AGAIN},
    {"48 05 02 01 01 03 10", DO(nearly_closed(), fld.control_lock_saved = 2), DO(closed(), fld.control_lock = 2)},
    {"48 05 04 01 01 03 10", AS_IS, NOTHING},
    {"2E 02", AS_IS, NOTHING},
    {"2E 02", ended,             DO(shown(MESSAGE_CLOSING, 228, 56)),  AGAIN},
    {"2E 02", ended_for_another, DO(window.state = MESSAGE_CLOSING),   AGAIN},
    {"2E 02", DO(shown(MESSAGE_WAITS_FOR_PAGE, 304, 74)), NOTHING,     AGAIN},
    {"54 02", ended, DO(window.state = MESSAGE_CLOSING)},
    {"54 02", opens, NOTHING, AGAIN},
    {"2F 02 0A 00 14 00 64 00 32 00", AS_IS, DO(placed(10, 20, 100, 50))},
    {"2F 02 0A 00 14 00 64 00 32 00", ended, DO(shown(MESSAGE_CLOSING, 228, 56)), AGAIN},
    {"2F 02 0A 00 14 00 64 00 32 00", ended_for_another, NOTHING, AGAIN},
    {"50 02 FE FF 07 00 64 00 32 00", AS_IS, DO(placed(8, 8, 100, 50))},
    {"50 02 2C 01 C8 00 64 00 32 00", AS_IS, DO(placed(212, 174, 100, 50))},
    {"50 04 2C 01 C8 00 64 00 32 00", AS_IS, NOTHING},
    {"51 02 F0 FF 00 01", AS_IS, DO(placed(-8, 405, 304, 74))},
    {"52 02 01 03", AS_IS, DO(window.style = 1, window.options = 3)},
    {"53 02", DO(ended(), placed(1, 2, 3, 4), window.options = window.number_digits = 1, print.variables[7] = {5, 5}),
              DO(shown(MESSAGE_IDLE, 1, 1, 255), placed(8, 149, 304, 74), window.options = 0, window.number_digits = 6,
                 print.variables[7] = {})},
    {"53 01", DO(MessageWindows[1].y = 50), DO(MessageWindows[1].y = 8)},
    {"55 02 03", AS_IS, DO(window.height = 57)}, {"55 02 FF", AS_IS, DO(window.height = -7)},
    {"36 02 01 C8 05", AS_IS, DO(window.extra_kind = MESSAGE_EXTRA_CLOCK, window.extra_x = 200, window.extra_y = 5)},
    {"37 05 02 A0 86 00 00 08", AS_IS, DO(window.number = 100'000, window.number_digits = 8)},
    {"41 53 02 06 F0",    AS_IS, DO(print.variables[7] = {3, 0xF0})},
    {"41 03 02 08 F0",    AS_IS, NOTHING},
    {"42 00 02 01 2C 01", AS_IS, DO(print.variables[1] = {0, 300})},
    {"56 56 15 01 10 20 30", DO(win_corner_colour(2) = {7, 8, 9}),
        DO(temp(0x10, 7), saved(1, 0x20, {8}), temp(0x30, 9))},
    {"56 06 15 04 10 20 30", AS_IS, NOTHING},
    {"57 05 05 03 10 20 30", AS_IS, DO(win_corner_colour(3) = {0x11, 0x20, 0x31})},
    {"57 05 05 04 10 20 30", AS_IS, NOTHING},
    {"43 01", AS_IS, DO(location("A, Ren.\"{A9}\""))},
    {"43 02", AS_IS, DO(location("Twenty-two glyphs long"))},
    {"43 03", AS_IS, DO(location("This one is 24 glyphs.."))},
    {"43 FF", DO(location("Inn")), DO(location(""))},
    {"43 00", no_texts, NOTHING},
};

const Row CAMERA[] = {
    {"65",                held, DO(ordered(0), fld.scroll.model = 1)},
    {"62 00 2C 01 02",    held, DO(to_model(2, 1))},
    {"63 00 2C 01 03 03", held, DO(to_model(3, 2))}, {"63 00 2C 01 01 03", held, NOTHING},
    {"6F 06 10 00 01 02", DO(held(), temp16(0x10, 300)), DO(to_model(2, 2))}, {"6F 00 2C 01 02 02", held, NOTHING},
    {"64 50 01 00 FE FF",          held, DO(to_point(4, 0))},
    {"68 50 05 01 00 FE FF 1D 00", held, DO(to_point(5, 30))},
    {"66 50 50 01 00 FE FF 2C 01", held, DO(to_point(6, 300))},
    {"67", DO(fld.scroll.state = SCROLL_RUNNING), NOTHING, AGAIN},
    {"67", DO(scrolled(0)), DO(ordered(0))},
    {"67", DO(scrolled(2)), DO(ordered(1))}, {"67", DO(scrolled(3)), DO(ordered(1))},
    {"67", DO(scrolled(5)), DO(ordered(4))}, {"67", DO(scrolled(6)), DO(ordered(4))},
    {"6A 00 D8 FF 09 00 00", DO(fld.focus = {1, 2, 3, 4, 5, CURVE_LINEAR}), DO(fld.focus = {-40})},
    {"6A 50 27 00 09 01 02", DO(fld.focus = {1, 2, 3, 4, 5}), DO(fld.focus = {1, 1, 40, 9, 0, CURVE_SMOOTH}), REST},
    {"5E 50 05 03 C7 02 03 04", AS_IS, DO(fld.shake_x = {.on = true, .amplitude = 200, .frames = 2},
                                          fld.shake_y = {.on = true, .amplitude = 3, .frames = 5})},
    {"5E 00 00 02 01 02 03 04", DO(fld.shake_x.on = true),
                                DO(fld.shake_x.on = false, fld.shake_y = {.on = true, .amplitude = 3, .frames = 4})},

    {"6B 50 05 13 00 DB 08 01 FF", AS_IS, DO(fade(1, 256, 8, {20, 0, 220}))},
    {"6B 00 00 00 00 80 08 02 05", AS_IS, DO(fade(2, 5, 8, {0, 0, 128}), fld.fade.mid_tone = true)},
    {"6B 00 00 00 00 80 08 03 05", DO(fade(0, 9)), DO(fade(3, 9, 8, {0, 0, 128}))},
    {"6B 00 00 00 00 80 08 05 05", AS_IS, DO(fade(5, 6, 8, {0, 0, 128}))},
    {"6B 00 00 00 00 00 08 06 05", AS_IS, DO(fade(6, 5, 8))},
    {"6B 00 00 00 00 00 08 07 05", AS_IS, DO(fade(7, 6, 8), fld.fade.direct = true)},
    {"6B 00 00 00 00 00 08 08 05", AS_IS, DO(fade(8, 5, 8), fld.fade.direct = true)},
    {"6B 00 00 00 00 00 08 09 05", AS_IS, DO(fade(9, 6, 8))},
    {"6B 00 00 00 00 00 08 0A 05", AS_IS, DO(fade(10, 5, 8))},
    {"6B 00 00 FF FF FF 08 01 05", DO(fld_current_map_id = 332), DO(fade(0, 6, 8, {255, 255, 255}))},
    {"6B 00 00 FF FF FF 08 01 05", DO(fld_current_map_id = 720), DO(fade(0, 6, 8, {255, 255, 255}))},
    {"6B 00 00 FF FF FE 08 01 05", DO(fld_current_map_id = 720), DO(fade(1, 6, 8, {255, 255, 254}))},
    {"6B 00 00 FA FA FA 08 02 05", DO(fld_current_map_id = 139), DO(fade(0, 5, 8, {250, 250, 250}))},
    {"25 50 50 0B 01 F0 03 2C 01", DO(fade(0, 9)), DO(fade(11, 0, 300), fld.fade.target = {2, 240, 4})},
    {"6C", DO(fade(0, 5)),     NOTHING}, {"6C", DO(fade(4, 5)),     NOTHING},
    {"6C", DO(fade(2, 255)),   NOTHING}, {"6C", DO(fade(10, 254)),  NOTHING, AGAIN},
    {"6C", DO(fade(1, 0, 8)),  NOTHING}, {"6C", DO(fade(9, 1, 1)),  NOTHING, AGAIN},
    {"6C", DO(fade(11, 8, 8)), NOTHING}, {"6C", DO(fade(3, 0, 8)),  NOTHING, AGAIN},
};

const Row BACKGROUND[] = {
    {"E0 50 3E 01", DO(fld.bg_group_state[63] = 1),   DO(fld.bg_group_state[63] = 3)},
    {"E0 00 01 09", AS_IS, NOTHING}, {"E0 00 40 01", AS_IS, NOTHING},
    {"E1 05 01 20", DO(fld.bg_group_state[1] = 3),    DO(fld.bg_group_state[1] = 1)},
    {"E2 05 00",    DO(fld.bg_group_state[1] = 0x81), DO(fld.bg_group_state[1] = 0x02)},
    {"E3 05 00",    DO(fld.bg_group_state[1] = 0x81), DO(fld.bg_group_state[1] = 0x40)},
    {"E4 05 00",    DO(fld.bg_group_state[1] = 0x81), DO(fld.bg_group_state[1] = 0)},
    {"2D 50 02 01 00 FE FF", AS_IS, DO(fld.layer2.scroll = {2, -2})},
    {"2D 05 03 01 00 02 00", AS_IS, DO(fld.layer3.scroll = {1, 3})},
    {"2D 00 01 01 00 02 00", AS_IS, NOTHING},
    {"2C 50 02 07 00", AS_IS, DO(fld.layer2.depth = 8)}, {"2C 05 03 2C 01", AS_IS, DO(fld.layer3.depth = 300)},

    {"E5 50 00 02 1F", AS_IS, DO(for (int n = 0; n < 32; n++) fld.palette_slots[32 + n] = 0x1100 + n)},
    {"E5 00 04 02 01", AS_IS, NOTHING},
    {"E5 00 00 3F 10", AS_IS, NOTHING},
    {"EB 03 02 05 01", AS_IS,   DO(slot(2, 5, {0x1305, 0x1306}))},
    {"E6 05 01 01 02", counted, DO(row(2, 0, {1, 2, 3}))},
    {"E6 00 01 04 02", counted, NOTHING},
    {"EC 01 00 02 01", counted, DO(row(0, 2, {3, 4}))},
    {"E7 50 00 02 02", counted, DO(slot(2, 0, {1, 2, 3}))},
    {"E7 00 01 40 02", counted, NOTHING},
    {"ED 50 05 01 02 01 07 01",    counted, DO(slot(2, 7, {3, 4, 5}))},
    {"E8 50 05 00 02 00 03",       counted, DO(slot(2, 0, {4, 1, 2, 3}))},
    {"EE 05 05 01 02 02 00 02",    counted, DO(slot(2, 2, {6, 3, 4, 5}))},
    {"ED 00 00 01 01 00 01 02",    counted, DO(slot(1, 0, {1, 1, 2, 3}))},
    {"E8 00 00 01 01 01 03",       counted, DO(slot(1, 0, {4, 1, 2, 3}))},
    {"E9 00 00 00 01 02 00 00 E1 02",    painted, DO(slot(2, 0, {0x8000, 0x0100, 0}))},
    {"E9 00 00 00 01 02 00 00 00 10",    painted, DO(slot(2, 0, {0x001F, 0x0110, 0, 0xFFFF, 0x0421}), slot(3, 0, {9}))},
    {"E9 50 50 50 00 02 01 C8 00 03",    painted, DO(slot(2, 0, {0x081F, 0x0811, 0x0801, 0xFC1F}))},
    {"EF 50 50 05 01 02 02 FF 00 03 00", painted, DO(slot(2, 3, {0xFBFF, 0x0044}))},
    {"EA 00 00 00 01 02 40 40 40 04",    painted, DO(slot(2, 0, {0x001F, 0x0110, 9, 0xFFFF, 0x0421}))},
    {"EA 00 00 00 01 02 00 00 00 01",    painted, DO(slot(2, 0, {0x8000, 0x8000}))},
    {"DF 50 50 00 01 02 00 40 7F 40 00", painted, DO(slot(2, 1, {0x0230}))},
    {"DF 00 00 00 01 02 04 FF 40 80 00", painted, DO(slot(2, 4, {0x0C22}))},
};
// clang-format on

}  // namespace

const Rows WINDOW_ROWS = WINDOWS, CAMERA_ROWS = CAMERA, BACKGROUND_ROWS = BACKGROUND;

}  // namespace opcode_table
