#include "engine/input.h"
#include "tests/battle/menu/desk.h"

namespace {

constexpr uint32_t UP = BUTTON_UP, DOWN = BUTTON_DOWN, LEFT = BUTTON_LEFT, RIGHT = BUTTON_RIGHT, ALL = BUTTON_PAGE_UP;

// Two members on the right and one far left; the enemies between them, or on both sides of the party.
//
//                 4              0
//     2      5
//                    6           1
constexpr std::pair<int, WinPoint> POINTS[] = {{0, {500, 100}}, {1, {500, 220}}, {2, {20, 160}},
                                               {4, {240, 100}}, {5, {150, 160}}, {6, {280, 220}}};
constexpr std::array<RowMask, 3> ROUND_THE_ENEMIES = {0x03, 0x70, 0x04}, ROUND_THE_PARTY = {0x30, 0x07, 0x40};

const struct {
    const char* what;
    int flags;
    std::vector<uint32_t> steps;
    RowMask targets;
    BattleLayout layout = LAYOUT_FACE_TO_FACE;
    RowMask present = 0x77;
    int user = 1;
} CASES[] = {
    {"oneself, whatever is pressed", 0x00, {UP, LEFT, ALL}, 0x02},
    {"the first enemy there is", 0x03, {}, 0x20, LAYOUT_FACE_TO_FACE, 0x67},
    {"or a member, if there is none", 0x03, {}, 0x01, LAYOUT_FACE_TO_FACE, 0x07},
    {"the nearest that way", 0x03, {LEFT}, 0x20},
    {"not the nearest of all", 0x03, {RIGHT}, 0x01},
    {"downwards", 0x03, {DOWN}, 0x40},
    {"on the slant", 0x03, {DOWN | LEFT}, 0x20},
    {"nobody there", 0x03, {UP}, 0x10},
    {"opposite ways", 0x03, {LEFT | RIGHT | DOWN}, 0x10},
    {"across to the party", 0x03, {LEFT, LEFT}, 0x04},
    {"not with the side fixed", 0x13, {LEFT, LEFT}, 0x20},
    {"nor from the party", 0x11, {LEFT}, 0x04},

    {"all enemies", 0x07, {}, 0x70},
    {"the other side", 0x07, {LEFT}, 0x07},
    {"and back", 0x07, {RIGHT, RIGHT}, 0x70},
    {"fixed", 0x17, {RIGHT}, 0x70},
    {"everybody", 0x47, {RIGHT, ALL}, 0x77},
    {"one becomes his side", 0x0B, {RIGHT, ALL}, 0x07},
    {"all become one, who can cross", 0x0F, {ALL, RIGHT}, 0x01},
    {"or can't", 0x1F, {ALL, RIGHT, RIGHT}, 0x10},
    {"only where the action allows it", 0x03, {ALL}, 0x10},

    {"a party in two groups", 0x05, {}, 0x03, LAYOUT_SURROUNDING},
    {"the user's group", 0x05, {}, 0x04, LAYOUT_SURROUNDING_WIDE, 0x77, 2},
    {"right to the other", 0x05, {RIGHT}, 0x04, LAYOUT_SURROUNDING},
    {"and on to the enemies", 0x05, {RIGHT, RIGHT}, 0x70, LAYOUT_SURROUNDING},
    {"and home", 0x05, {RIGHT, RIGHT, RIGHT}, 0x03, LAYOUT_SURROUNDING_MIRRORED},
    {"left the other way round", 0x05, {LEFT, LEFT}, 0x04, LAYOUT_SURROUNDING},
    {"right counts first", 0x05, {LEFT | RIGHT}, 0x04, LAYOUT_SURROUNDING},
    {"an empty group bars the way", 0x05, {RIGHT, RIGHT}, 0x03, LAYOUT_SURROUNDING, 0x73},
    {"a fixed side changes groups", 0x15, {LEFT}, 0x04, LAYOUT_SURROUNDING},
    {"if it has two", 0x17, {LEFT}, 0x70, LAYOUT_SURROUNDING},

    {"enemies in two groups", 0x07, {}, 0x30, LAYOUT_SURROUNDED},
    {"right to the party", 0x07, {RIGHT}, 0x07, LAYOUT_SURROUNDED},
    {"and beyond", 0x07, {RIGHT, RIGHT}, 0x40, LAYOUT_SURROUNDED},
    {"here left counts first", 0x07, {LEFT | RIGHT}, 0x40, LAYOUT_SURROUNDED},
    {"one becomes his group", 0x0B, {DOWN, ALL}, 0x40, LAYOUT_SURROUNDED},

    {"a coaxed enemy's foe", 0x03, {}, 0x01, LAYOUT_FACE_TO_FACE, 0x77, 6},
    {"its own side", 0x05, {}, 0x70, LAYOUT_FACE_TO_FACE, 0x77, 6},
};

TEST(Targets, FlagsLayoutAndKeysGiveTheMask) {
    for (auto [row, point] : POINTS) bmenu_view.actors[row] = {point.x, point.y};
    for (const auto& test : CASES) {
        btl_formation.setup.layout = test.layout;
        btl_masks = {.targetable = test.present,
                     .groups = test.layout == LAYOUT_SURROUNDED ? ROUND_THE_PARTY : ROUND_THE_ENEMIES};
        TargetCursor cursor;
        bmenu_target_begin(cursor, test.flags, test.user);
        for (uint32_t buttons : test.steps) {
            input_override(buttons);
            bmenu_target_frame(cursor);
        }
        EXPECT_EQ(bmenu_target_mask(cursor), test.targets) << test.what;
        EXPECT_TRUE(row_in(test.targets, cursor.pointed_at)) << test.what;
    }
}

TEST(Targets, ThePointerGoesRoundOncePerPictureAndLeavesWhoFalls) {
    btl_masks.targetable = 0x277;
    TargetCursor cursor;
    bmenu_target_begin(cursor, TARGET_FOES | TARGET_WHOLE_SIDE, 0);
    std::vector<int> visited;
    for (int step = 1; step <= 20; step++) {
        if (step == 17) btl_masks.targetable &= ~row_bit(4);
        menu_set_draw_enabled(step % 4 == 0);
        bmenu_target_frame(cursor);
        if (step % 4 == 1) visited.push_back(cursor.pointed_at);
    }
    EXPECT_EQ(visited, std::vector({4, 5, 6, 9, 5}));
}

}  // namespace
