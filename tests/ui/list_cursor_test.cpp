#include "ui/list_cursor.h"

#include "tests/sound/sound_fixture.h"
#include "ui/input.h"

namespace {

constexpr ListCursor ITEMS = {.visible_rows = 10, .total_rows = 320, .page_keys = true};
constexpr ListCursor ROW = {.visible_columns = 3};
constexpr ListCursor WRAPPING = {.visible_columns = 3,
                                 .visible_rows = 2,
                                 .total_rows = 5,
                                 .horizontal_mode = LIST_WRAP_COLUMNS,
                                 .vertical_mode = LIST_WRAP_ROWS};
constexpr ListCursor GRID = {.visible_columns = 3, .visible_rows = 3, .total_rows = 18, .horizontal_mode = LIST_RUN_ON};
constexpr ListCursor SLOTS = {.visible_rows = 3, .total_rows = 15};

using Place = std::array<int, 4>;  // column, row, first row, scroll counter
constexpr uint32_t UP = BUTTON_UP, DOWN = BUTTON_DOWN, LEFT = BUTTON_LEFT, RIGHT = BUTTON_RIGHT;

const struct {
    const char* what;
    ListCursor list;
    Place start;
    std::vector<uint32_t> frames;
    Place end;
    int sounds;
    void (*step)(ListCursor&) = win_list_step;
} CASES[] = {
    {"the top is silent", ITEMS, {}, {UP}, {}, 0},
    {"so is the bottom", ITEMS, {0, 9, 310}, {DOWN}, {0, 9, 310}, 0},
    {"up wins", ITEMS, {0, 5}, {UP | DOWN}, {0, 4}, 1},
    {"a scroll down is deaf and moves late", ITEMS, {0, 9}, {DOWN, UP, UP}, {0, 9, 0, -3}, 1},
    {"and ends in its third frame", ITEMS, {0, 9}, {DOWN, UP, UP, UP, UP}, {0, 8, 1}, 2},
    {"a scroll up moves at once", ITEMS, {0, 0, 5}, {UP}, {0, 0, 4, -3}, 1},
    {"and ends in its third frame", ITEMS, {0, 0, 5}, {UP, DOWN, DOWN, DOWN, DOWN}, {0, 1, 4}, 2},
    {"a whole page", ITEMS, {0, 2, 300}, {BUTTON_PAGE_DOWN}, {0, 2, 310}, 1},
    {"less than a page", ITEMS, {0, 2, 305}, {BUTTON_PAGE_DOWN}, {0, 2, 310}, 0},
    {"pages up", ITEMS, {0, 2, 15}, {BUTTON_PAGE_UP, BUTTON_PAGE_UP}, {0, 2, 0}, 1},
    {"no page keys", GRID, {}, {BUTTON_PAGE_DOWN}, {}, 0},
    {"clamped columns", ROW, {}, {LEFT, RIGHT, RIGHT, RIGHT}, {2}, 2},
    {"wrapping backwards", WRAPPING, {}, {LEFT, UP}, {2, 1}, 2},
    {"wrapping forwards", WRAPPING, {2, 1}, {RIGHT, DOWN}, {}, 2},
    {"running back", GRID, {0, 2}, {LEFT}, {2, 1}, 1},
    {"running back into a scroll", GRID, {0, 0, 1}, {LEFT}, {2, 0, 0, -3}, 1},
    {"running on into a scroll", GRID, {2, 2}, {RIGHT}, {0, 2, 0, -1}, 1},
    {"the first cell", GRID, {}, {LEFT}, {}, 0},
    {"the last cell", GRID, {2, 2, 15}, {RIGHT}, {2, 2, 15}, 0},
    {"slots scroll for seven frames", SLOTS, {0, 2}, {DOWN, 0, 0, 0, 0, 0, 0}, {0, 2, 0, -7}, 1, save_slot_list_step},
    {"slots always page", SLOTS, {}, {BUTTON_PAGE_DOWN, UP}, {0, 0, 2, -7}, 2, save_slot_list_step},
};

using ListCursorTest = SoundTest;

TEST_F(ListCursorTest, MovesAndSounds) {
    start({{1, steady(5000, false)}});
    for (const auto& test : CASES) {
        ListCursor cursor = test.list;
        cursor.column = test.start[0], cursor.row = test.start[1], cursor.first_row = test.start[2];
        int sounds = 0;
        for (uint32_t buttons : test.frames) {
            input_override(buttons);
            test.step(cursor);
            sounds += !is_silence(listen(100));
        }
        EXPECT_EQ((Place{cursor.column, cursor.row, cursor.first_row, cursor.scroll_counter}), test.end) << test.what;
        EXPECT_EQ(sounds, test.sounds) << test.what;
    }
}

}  // namespace
