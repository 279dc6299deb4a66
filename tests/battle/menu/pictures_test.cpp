// Every window over a battlefield, with each driver in each mode. The pictures are saved for a person to look at.
#include "arena/scene.h"
#include "battle/menu/lists.h"
#include "battle/menu/module.h"
#include "battle/menu/series.h"
#include "battle/menu/textures.h"
#include "battle/rules/host.h"
#include "battle/rules/list_states.h"
#include "engine/input.h"
#include "engine/lgp.h"
#include "sample/content/menu/menu_pictures.h"
#include "state/battle_words.h"
#include "state/kernel.h"
#include "state/save_vars.h"
#include "tests/arena/fixture/battlefield.h"
#include "tests/battle/driver/driver.h"
#include "tests/battle/menu/desk.h"

namespace {

constexpr uint16_t WHITE = 0xFFFF;
enum { AT_REELS, AT_SLOTS, AT_LIST };  // the members, by their limits

void ask_series(Desk&) {
    std::vector<uint32_t> table(128 * 21);
    for (size_t i = 0; i < table.size(); i++) table[i] = (i * 8 % 21 + 3) << 24;
    btl_host.series_table(table);
    save_var_set(VAR_SERIES_SCORE, 1250);
    for (btlmenu_series.bout = 0; btlmenu_series.bout < 6; btlmenu_series.bout++) bmw_series_open();
    btl_host.open_prompt(PROMPT_SERIES);
}

void hurt_the_party(Desk& desk) {
    party_battle_records[0].hp = 40;
    party_battle_records[1].hp = 480;
    party_battle_records[2].hp = 0;
    btl_displays[0].status = STATUS_VENOM | STATUS_WRATH;
    btl_displays[1].status = STATUS_UNTOUCHED;
    btl_displays[2].status = STATUS_FALLEN;
    btl_masks.taking_part &= ~row_bit(2);
    desk.steps(50);
}

template <int MODE>
void preview(Desk& desk) {
    hurt_the_party(desk);
    kernel_data.attacks[0].effect.condition = MODE;
}

void show_overlong_message(Desk&) {
    GameText text = text_from_ascii("A message that begins with a highlight and is far too long for its line");
    text.insert(text.begin(), {0xF8, 2});
    bmenu_set_info_text(256 + text_msg_store(text, {}));
}

const struct Scene {
    const char* name;
    int actor;
    const char* keys;
    std::optional<WinPoint> hand;  // at 640x480
    void (*before)(Desk&) = [](Desk&) {};
    bool spins = false;
} SCENES[] = {
    {"rows",
     NO_ACTOR,
     "H",
     {},
     [](Desk& desk) {
         hurt_the_party(desk);
         bmenu_show_action_name(COMMAND_SCATTER, 12300);
     }},
    {"overlong", NO_ACTOR, "", {}, show_overlong_message},
    {"commands", AT_LIST, "rd H", {{212, 378}}},
    {"few-commands", AT_LIST, "d", {{108, 378}}, [](Desk&) { party_battle_records[AT_LIST].command_columns = 1; }},
    {"change", AT_LIST, "dl", {{12, 378}}},
    {"defend", AT_LIST, "rrrr", {{486, 354}}},
    {"magic", AT_LIST, "dA r H", {{150, 364}}},
    {"summons", AT_LIST, "ddA d", {{60, 396}}},
    {"skills", AT_LIST, "rA rdd", {{240, 428}}},
    {"items", AT_LIST, "uA d", {{40, 396}}, [](Desk&) { btl_items.pairs = 8; }},
    {"coins", AT_LIST, "rddA d", {}},
    {"limits", AT_LIST, "rrrA d", {{124, 400}}},
    {"coaxed", 5, "d", {{64, 388}}},
    {"preview-hp", AT_REELS, "dA A H", {}, preview<PREVIEW_HP>},
    {"preview-mp", AT_REELS, "dA A", {}, preview<PREVIEW_MP>},
    {"preview-status", AT_REELS, "dA A W H", {}, preview<PREVIEW_STATUS>},
    {"not-now", AT_LIST, "A", {}, [](Desk&) { bmenu_view.effect_sequence = true; }},
    {"paused", AT_LIST, "P", {{108, 354}}},
    {"dimmed", NO_ACTOR, "", {}, [](Desk&) { bmenu_view.dimmed = true, bmenu_view.dim_alpha = 160; }},
    {"question", NO_ACTOR, ". r", {{130, 410}}, [](Desk&) { btl_host.open_prompt(PROMPT_FALL_BACK); }},
    {"reels", AT_REELS, "rrrA . A", {}, [](Desk&) {}, true},
    {"slots", AT_SLOTS, "rrrA A A A", {}, [](Desk&) {}, true},
    {"series-begins", NO_ACTOR, ".", {}, ask_series},
    {"series-choice", NO_ACTOR, ". A r", {{184, 410}}, ask_series},
    {"series-announcement", NO_ACTOR, ". A A", {}, ask_series},
    {"series-roulette", NO_ACTOR, ". A A A", {}, ask_series, true},
    {"series-result", NO_ACTOR, ". A A A A A", {}, ask_series},
};

class MenuPictures : public testing::TestWithParam<std::tuple<DriverType, GraphicsMode>> {
protected:
    const GraphicsMode mode = std::get<1>(GetParam());
    const BattlefieldSetup setup = {.mode = mode, .driver = std::get<0>(GetParam()), .party = {6, 2, 0}};
    Battlefield field{setup};
    std::optional<Desk> desk;

    void SetUp() override {
        ASSERT_TRUE(load_sample_new_game());
        set_battle_records(setup);
        save_character(6)->limit_level = 2;
        save_character(2)->limit_level = 4;
        save_character(2)->learned_limits = 0b1011011011;
        btl_text_hooks.attack_name = [](int index) {
            static const GameText NAMES[] = {text_from_ascii("Nip"), text_from_ascii("Moss Poultice")};
            return index == NO_ATTACK ? ByteView() : ByteView(NAMES[index == 11]);
        };

        ASSERT_TRUE(lgp_open(build_path("sample-game") / sample::MENU_ARCHIVE, LGP_MENU));
        menu_batches_create();
        bmenu_textures_load();
        bmenu_scene_textures_load(eff_battle_scene->window_batches,
                                  btl_scene_window_options(*eff_battle_scene).instance_pool,
                                  btl_scene_pool(*eff_battle_scene));
        field.after_pools = [] {
            bmenu_top_texts(eff_battle_scene->window_batches);
            if (btlmenu_window_selector == BMWIN_COMMAND)
                bmenu_countdown_draw(eff_battle_scene->window_batches, 16, 16, 758);
        };
        field.after_scene = [] {
            bmenu_step([] { input_override(0); });
            bmenu_draw_layers();
        };
        menu_set_draw_enabled(false);
        field.frames(2);
    }

    void TearDown() override {
        bmenu_textures_free();
        menu_textures_free();
        lgp_close(LGP_MENU);
    }

    void begin(
        int actor, void (*before)(Desk&) = [](Desk&) {}) {
        desk.emplace(mode, save_record.party);
        set_battle_records(setup);
        save_record.options = 0;
        for (int row : RowsOf{ALL_ROWS}) {
            const BattleActor& actor = btl_actor(row);
            bmenu_view.actors[row] = {actor.screen_position.x, actor.screen_position.y, actor.home_facing != 0};
        }
        for (int row : RowsOf{MEMBER_ROWS}) {
            PartyBattleRecord& member = party_battle_records[row];
            member.gauge = row == actor ? 0xFFFF : 20000 * (row + 1);
            member.shown_limit = 0xFF00 >> row;
            member.status_bars = {uint16_t(255 >> row), uint16_t(90 * row)};
            member.abilities[1] = {1, 5, UNLIMITED_USES, 0, 3, 0, ENTRY_TAKES_ALL};
            member.abilities[FIRST_SUMMON + 1].uses = 2;
        }
        before(*desk);
        if (actor != NO_ACTOR) desk->ready(actor);
        btlmenu_frame = 64;
    }

    VideoPicture picture(const std::string& name = "") {
        menu_set_draw_enabled(true);
        field.frame();
        menu_set_draw_enabled(false);
        if (name.empty()) return field.screen.picture();
        return field.screen.save("battle-menu-" + name + "-" + std::to_string(int(setup.driver)) +
                                 std::to_string(mode));
    }

    static uint16_t pixel(const VideoPicture& picture, WinPoint place) {
        const WinPoint there = at(menu_layout(), place) + win_origin(menu_layout());
        return picture.at(there.x, there.y);
    }

    static bool shows_hand(const VideoPicture& picture, WinPoint corner, int palm_x = 18) {
        return pixel(picture, corner + WinPoint(palm_x, 8)) == WHITE &&
               pixel(picture, corner + WinPoint(palm_x, 12)) == WHITE;
    }

    // Above and below the wide windows, but for the headings of the gauges.
    static bool same_around_window(const VideoPicture& a, const VideoPicture& b) {
        for (int y : {334, 336, 338, 460, 464, 470})
            for (int x = 0; x < 550; x += 2)
                if (pixel(a, {x, y}) != pixel(b, {x, y})) return false;
        return true;
    }
};

int pixels_outside_the_picture(const VideoPicture& picture) {
    const auto [left, top, width, height] = menu_viewport;
    int count = 0;
    for (int y = 0; y < picture.height; y++)
        for (int x = 0; x < picture.width; x++) {
            if (x == left && y >= top && y < top + height) x += width;
            if (x < picture.width) count += picture.pixels[y * picture.width + x] != 0;
        }
    return count;
}

TEST_P(MenuPictures, AllWindowsStayInTheirPlacesWithTheHandAtItsEntry) {
    begin(NO_ACTOR);
    const VideoPicture plain = picture();
    for (const Scene& scene : SCENES) {
        SCOPED_TRACE(scene.name);
        begin(scene.actor, scene.before);
        desk->keys(scene.keys);
        const VideoPicture seen = picture(scene.name);
        EXPECT_EQ(pixels_outside_the_picture(seen), 0);
        const bool further_left = menu_layout_lo && row_is_enemy(scene.actor);
        EXPECT_TRUE(!scene.hand || shows_hand(seen, *scene.hand + WinPoint(further_left ? -20 : 0, 0)));
        EXPECT_TRUE(!scene.spins || same_around_window(seen, plain));
    }

    begin(AT_LIST);
    desk->keys("dA dd");
    const VideoPicture still = picture();
    desk->steps(2, BUTTON_DOWN);
    EXPECT_TRUE(same_around_window(picture("scrolling"), still));

    for (auto [keys, row] : {std::pair{"A", 5}, {"dA A", +AT_LIST}}) {
        begin(AT_LIST);
        desk->keys(keys);
        const BattleMenuView::Actor actor = bmenu_view.actors[row];
        const int factor = HI.scale / menu_layout().scale;
        const WinPoint origin = win_origin(menu_layout());
        const WinPoint point = {(actor.x - origin.x) * factor & ~1, (actor.y - origin.y) * factor & ~1};
        const VideoPicture seen = picture("pointer-" + std::to_string(row));
        EXPECT_TRUE(actor.turned ? shows_hand(seen, point, 28) : shows_hand(seen, point + WinPoint(-48, 0))) << row;
    }
}

INSTANTIATE_TEST_SUITE_P(
    , MenuPictures,
    testing::Combine(testing::Values(DriverType::Direct3D, DriverType::Software, DriverType::OpenGL),
                     testing::Values(GRAPHICS_MODE_LOW, GRAPHICS_MODE_CENTRED, GRAPHICS_MODE_HIGH)));

}  // namespace
