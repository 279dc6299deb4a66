// The models' effects, on the sample's person. Look at the picture "field_people_effects" too.
#include <gtest/gtest.h>

#include <set>

#include "field/people/model_fx/player.h"
#include "field/script/script_block.h"
#include "graphics/draw.h"
#include "state/field_words.h"
#include "tests/field/cast.h"

namespace {

using Colours = std::vector<uint32_t>;

struct Effect {
    int mode;
    Bytes operands = {};
    int frames = 1;
};

Bytes operands(Bytes bytes, std::initializer_list<int> words, const Bytes& tail = {}) {
    for (int word : words) bytes.insert(bytes.end(), {uint8_t(word), uint8_t(word >> 8)});
    bytes.insert(bytes.end(), tail.begin(), tail.end());
    return bytes;
}

Effect offset(int red, int green, int blue) { return {EFFECT_COLOUR_OFFSET, operands({}, {red, green, blue})}; }
Effect fade(std::initializer_list<int> values) { return {EFFECT_COLOUR_FADE, operands({0, 0}, values)}; }
Effect run(int mode, int frames = 1) { return {mode, {1, 0}, frames}; }
Effect water(int sign) { return {EFFECT_WATER, operands({0, 0}, {sign, -80, -40, 90}, {0}), 5}; }

// A red ambient, and a blue first light.
Bytes light_block(Bytes head, std::initializer_list<int> direction) {
    head.insert(head.end(), {255, 0, 0, 0, 0, 255, 0, 0, 0, 0, 0, 0});
    return operands(head, direction, Bytes(12));
}

const Effect TRANSLUCENT = {EFFECT_RELIGHT, {1}};
const Effect FADE_TO_60 = fade({0, 0, 0, 60, 60, 60, 20, 20, 20});
const Effect HIDE_PART_1 = {EFFECT_PARTS, {1, 1, 0}};
const Effect GLOW = {EFFECT_GLOW, {1}, 2}, GLOW_STOP = {EFFECT_GLOW, {2}};

// With white ambient light alone, so that relighting changes no colour.
sample::FieldPerson evenly_lit() {
    sample::FieldPerson person = FieldCast::person();
    person.lights = {};
    person.ambient = {255, 255, 255};
    return person;
}

class Effects : public testing::Test {
protected:
    ~Effects() override { fld_script_block = {}; }

    // As the opcode does it.
    void start(const Effect& effect, int slot = 0) {
        fld.models[slot].fx_state = FX_RUNNING;
        fld.models[slot].fx_data = script.size();
        script.insert(script.end(), effect.operands.begin(), effect.operands.end());
        fld_script_block = script;
        fent_model_effect_set(slot, effect.mode);
    }

    void play(const std::vector<Effect>& effects) {
        for (const Effect& effect : effects) {
            start(effect);
            for (int frame = 0; frame < effect.frames; frame++) cast.frame();
        }
    }

    static Colours each_vertex(auto colour_of) {
        Colours all;
        fent_vertices_visit(
            [&](Vertex& vertex, const LightVertex& source) { all.push_back(colour_of(vertex, source)); },
            fent_models[0]);
        return all;
    }
    static Colours colours() {
        return each_vertex([](Vertex& vertex, const LightVertex&) { return vertex.colour; });
    }
    static Colours sources_plus(ColourOffset add) {
        return each_vertex([&](Vertex&, const LightVertex& source) {
            auto channel = [](float base, int more) { return std::clamp(int(base) + more, 0, 255); };
            return colour_argb(colour_alpha(source.base_packed), channel(source.base.red, add[0]),
                               channel(source.base.green, add[1]), channel(source.base.blue, add[2]));
        });
    }
    static std::vector<int> hidden_parts() {
        std::vector<int> hidden;
        for (int part = 0; part < int(fent_models[0].parts.size()); part++) {
            if (!fent_models[0].parts[part].drawable->enabled) hidden.push_back(part);
        }
        return hidden;
    }

    FieldCast cast;
    Bytes script;
};

TEST_F(Effects, LeaveTheseColoursAndPartsAlsoAfterABattle) {
    struct Case {
        const char* what;
        std::vector<Effect> effects;
        ColourOffset added;
        EffectState state = FX_FINISHED;
        std::vector<int> hidden = {};
    };
    const Case CASES[] = {
        {"modes that do nothing", {{EFFECT_EYES}, {EFFECT_NOTHING}, {11}, {200}}, {}},
        {"offset", {offset(20, -60, 255)}, {20, -60, 255}},
        {"offsets don't add up", {offset(20, 20, 20), offset(0, -5, 0)}, {0, -5, 0}},
        {"offset out of range", {offset(256, 10, 10)}, {}},
        {"operands cut off by the block's end", {{EFFECT_COLOUR_OFFSET, {30}}}, {30, 0, 0}},
        {"fade set up", {FADE_TO_60}, {}},
        {"fade under way", {FADE_TO_60, run(EFFECT_COLOUR_FADE, 3)}, {40, 40, 40}, FX_RUNNING},
        {"fade at its end", {FADE_TO_60, run(EFFECT_COLOUR_FADE, 4)}, {60, 60, 60}},
        {"fade down, and not past the target",
         {fade({0, 0, 5, -60, -30, 5, 20, 25, 0}), run(EFFECT_COLOUR_FADE, 3)},
         {-40, -30, 5},
         FX_RUNNING},
        {"no such command", {FADE_TO_60, {EFFECT_COLOUR_FADE, {3, 0}}}, {}},
        {"the later of two modes", {FADE_TO_60, run(EFFECT_COLOUR_FADE, 4), offset(1, 2, 3)}, {1, 2, 3}},
        {"... and the other way", {offset(1, 2, 3), FADE_TO_60, run(EFFECT_COLOUR_FADE, 4)}, {60, 60, 60}},
        {"light block, across the light", {{EFFECT_LIGHT_BLOCK, light_block({}, {0, 0, 0})}}, {0, -255, -255}},
        {"light block stored", {{EFFECT_STORED_LIGHT_BLOCK, light_block({0, 0}, {0, 0, 0})}}, {}},
        {"... and run",
         {{EFFECT_STORED_LIGHT_BLOCK, light_block({0, 0}, {0, 0, 0})}, run(EFFECT_STORED_LIGHT_BLOCK, 3)},
         {0, -255, -255},
         FX_RUNNING},
        {"point light without reach",
         {{EFFECT_POINT_LIGHT, operands({}, {0, 0, 1100, -1, 255, 255, 255, 0, 0, 0})}},
         {-255, -255, -255}},
        {"parts", {{EFFECT_PARTS, {4, 1, 0, 3, 0, 2, 1, 13, 0}}}, {}, FX_FINISHED, {1, 3}},
        {"parts start from all shown", {HIDE_PART_1, {EFFECT_PARTS, {1, 2, 0}}}, {}, FX_FINISHED, {2}},
        {"tint and parts", {offset(9, 9, 9), HIDE_PART_1}, {9, 9, 9}, FX_FINISHED, {1}},
        {"water on a dry map", {water(1), run(EFFECT_WATER, 2)}, {}, FX_RUNNING},
        {"glow told to stop", {HIDE_PART_1, GLOW, GLOW_STOP}, {}, FX_RUNNING},
        {"... a frame later", {offset(9, 9, 9), GLOW, {EFFECT_GLOW, {2}, 2}}, {}},
    };
    for (const Case& row : CASES) {
        SCOPED_TRACE(row.what);
        ASSERT_TRUE(cast.load({evenly_lit()}));
        play(row.effects);
        auto check = [&](const char* when) {
            EXPECT_TRUE(colours() == sources_plus(row.added)) << when;
            EXPECT_EQ(hidden_parts(), row.hidden) << when;
            EXPECT_EQ(fld.models[0].fx_state, row.state) << when;
        };
        check("before the battle");
        if (row.state == FX_RUNNING) continue;  // these go on, and have the next test
        ASSERT_TRUE(cast.reload());
        cast.frame();
        check("after it");
    }
}

TEST_F(Effects, APersonLooksTheSameWithAndWithoutABattleInBetween) {
    const std::vector<Effect> CASES[] = {
        {TRANSLUCENT},
        {offset(80, -40, -40), HIDE_PART_1},
        {{EFFECT_POINT_LIGHT, operands({}, {60, -60, 1100, 600, 255, 255, 0, 40, 40, 90})}},
        {fade({0, 0, 0, 200, 0, 0, 10, 0, 0}), run(EFFECT_COLOUR_FADE, 4)},
        {{EFFECT_STORED_LIGHT_BLOCK, light_block({0, 0}, {4096, 0, 0})}, run(EFFECT_STORED_LIGHT_BLOCK)},
        {water(1), run(EFFECT_WATER)},
    };
    fld_current_map_id = 429;
    for (const std::vector<Effect>& effects : CASES) {
        auto picture = [&](bool with_effects, bool with_battle) {
            EXPECT_TRUE(cast.load(1));
            cast.place(0, 0, -250);
            fld.models[0].blink_mode = 1;
            fld_eye_textures_set(0, EYE_OPEN, EYE_CLOSED);
            if (with_effects) play(effects);
            if (with_battle) cast.reload();
            cast.frame();
            cast.frame();
            return cast.screen.picture().pixels;
        };
        EXPECT_TRUE(picture(true, true) == picture(true, false)) << &effects - CASES;
        EXPECT_FALSE(picture(true, true) == picture(false, true)) << &effects - CASES;
    }
}

TEST_F(Effects, TranslucentPeopleShowWhatIsBehindThem) {
    ASSERT_TRUE(cast.load(1));
    fld.models[0].blink_mode = 1;
    play({{EFFECT_RELIGHT, {1}, 3}});
    for (uint32_t colour : colours()) ASSERT_EQ(colour_alpha(colour), 0xC0);

    uint16_t on_black = cast.screen.picture().at(320, 200);
    gfx_set_background_color({1, 1, 1, 1}, cast.screen.ctx);
    cast.frame();
    EXPECT_GT(cast.screen.picture().at(320, 200), on_black);
    EXPECT_LT(cast.screen.picture().at(320, 200), 0xFFFF);
}

TEST_F(Effects, TurningSolidAgainAndPreparingAFadeLeaveTheColours) {
    ASSERT_TRUE(cast.load(1));
    cast.frame();
    const Colours before = colours();
    play({TRANSLUCENT, {EFFECT_RELIGHT, {0}}, FADE_TO_60});
    EXPECT_TRUE(colours() == before);
}

TEST_F(Effects, EndAtAnyDistanceAndWithoutAPlayer) {
    ASSERT_TRUE(cast.load({evenly_lit(), {.hierarchy = "NONE.HRC"}}));
    cast.place(0, 0, 30000);
    start(offset(5, 5, 5));
    start(GLOW, 1);
    start(GLOW, 2);
    cast.pass();
    for (int slot = 0; slot < 3; slot++) EXPECT_EQ(fld.models[slot].fx_state, FX_FINISHED) << slot;
    EXPECT_TRUE(colours() == sources_plus({5, 5, 5}));
}

TEST_F(Effects, HiddenPartsStayHiddenOutOfViewAndBack) {
    ASSERT_TRUE(cast.load(1));
    fld_current_map_id = 461;  // where only the named parts are shown
    play({{EFFECT_PARTS, {1, 0, 1}}});
    fent_model_show(0, false);
    cast.pass();
    fent_model_show(0, true);
    cast.pass();
    EXPECT_EQ(hidden_parts().size(), fent_models[0].parts.size() - 1);
    EXPECT_EQ(hidden_parts().at(0), 1);
}

TEST_F(Effects, LightsFallOnTheSideThatFacesThemAndWeakenWithDistance) {
    ASSERT_TRUE(cast.load({evenly_lit()}));
    auto blue_towards = [&](int side) {
        int sum = 0;
        fent_vertices_visit(
            [&](Vertex& vertex, const LightVertex& source) {
                if (source.normal->x * side > 0.5f) sum += colour_blue(vertex.colour);
            },
            fent_models[0]);
        return sum;
    };
    play({{EFFECT_LIGHT_BLOCK, light_block({}, {4096, 0, 0})}});
    EXPECT_GT(blue_towards(1), 0);
    EXPECT_EQ(blue_towards(-1), 0);

    auto lit_from = [&](int x) {
        play({{EFFECT_POINT_LIGHT, operands({}, {x, 0, 1200, 1000, 0, 0, 255, 0, 0, 0})}});
        return blue_towards(1);
    };
    int strong = lit_from(500);
    EXPECT_EQ(blue_towards(-1), 0);
    EXPECT_GT(strong, 0);
    EXPECT_NEAR(lit_from(750), strong / 2, strong / 10);
    EXPECT_EQ(lit_from(1100), 0);
}

TEST_F(Effects, TheGlowWaitsSweepsPausesAndSweeps) {
    ASSERT_TRUE(cast.load(1));
    play({GLOW});
    std::vector<int> still_for = {1};  // the runs of frames with equal colours
    Colours last = colours();
    for (int frame = 1; frame < 250; frame++) {
        cast.pass();
        if (std::exchange(last, colours()) != colours()) still_for.push_back(0);
        still_for.back()++;
    }
    std::vector<int> expected = {101};
    for (int rest : {10, 100}) {
        expected.insert(expected.end(), 17, 1);
        expected.insert(expected.end(), {rest, 1});
    }
    still_for.resize(expected.size());
    EXPECT_EQ(still_for, expected);
}

TEST_F(Effects, AGlowStartsOverWhenTheFieldBegins) {
    for (bool from_battle : {false, true}) {
        ASSERT_TRUE(cast.load(1));
        play({GLOW});
        Colours waiting = colours();
        cast.pass(105);
        ASSERT_FALSE(colours() == waiting);

        fld_field_begin_defaults();
        if (from_battle) cast.reload();
        cast.pass(102);
        EXPECT_TRUE(colours() == waiting) << from_battle;
        cast.pass();
        EXPECT_FALSE(colours() == waiting) << from_battle;
    }
}

TEST_F(Effects, AGlowGivesWayToNoOtherEffectButEndsWithItsMap) {
    ASSERT_TRUE(cast.load({evenly_lit()}));
    play({GLOW, HIDE_PART_1});
    EXPECT_EQ(fld.models[0].fx_state, FX_RUNNING);
    EXPECT_TRUE(hidden_parts().empty());

    ASSERT_TRUE(cast.load({evenly_lit()}));
    play({HIDE_PART_1});
    EXPECT_EQ(fld.models[0].fx_state, FX_FINISHED);
    EXPECT_EQ(hidden_parts().size(), 1u);
}

TEST(Glow, KnowsModelsByTheirParts) {
    const std::pair<std::vector<PartSize>, GlowPreset> CASES[] = {
        {{{54, 9}}, {32, 16, 1024, 4, 4, 9, 0}},
        {{{95, 62}}, {16, 100, 224, 6, 6, 7, 0}},
        {{{95, 64}}, {}},
        {{{80, 76}}, {12, 100, 1024, 7, 7, 7, 0}},
        {{{54, 9}, {1, 1}}, {24, 100, 1024, 5, 5, 5, 16}},
        {{{35, 1}, {36, 1}, {}, {}}, {24, 100, 1024, 5, 5, 6, 40}},
        {{{35, 1}, {42, 1}, {}, {}}, {}},
        {{}, {}},
    };
    for (const auto& row : CASES) EXPECT_EQ(fent_glow_preset(row.first), row.second) << &row - CASES;
}

TEST(Water, LiesWhereEachMapsFormulaSays) {
    struct Case {
        int map;
        ScreenPoint anchor;
        int sign;
        float height, first_height;
        std::optional<double> surface;
        float first_y = -1350;
    };
    const Case CASES[] = {
        {449, {0, 16}, 1, 51, 0, -74.082},
        {449, {0, 16}, -2, 62, 135, 88.152},
        {449, {0, 15}, 1, 51, 0, {}},
        {449, {0, 16}, 0, 51, 0, {}},
        {88, {30, 0}, 10, 0, 139, -15.506},
        {88, {30, 0}, 1, 0, 240, -2.77649},
        {88, {29, 0}, 1, 0, 0, {}},
        {429, {0, -65}, 2, 0, -164, 170.1},
        {429, {0, -65}, 1, 0, -186, 205.52},
        {429, {0, -66}, 1, 0, 0, {}},
        {430, {}, 1, 0, 100, -89},
        {430, {}, 1, 0, -129, -120.9},
        {430, {}, 1, 0, -300, -233},
        {430, {}, 3, 0, 0, -3000},
        {430, {}, 3, 0, 0, {}, -1349},
        {435, {}, 2, 0, 0, -152.8},
        {641, {}, -7, 0, 0, 543},
        {116, {}, 1, 0, 0, {}},
    };
    for (const Case& row : CASES) {
        auto surface = fent_water_surface(fent_water_kind_select(row.map, row.anchor), row.sign, row.height,
                                          {0, row.first_y, 0}, row.first_height);
        EXPECT_NEAR(surface.value_or(1e6), row.surface.value_or(1e6), 0.001) << &row - CASES;
    }
}

// On this map the surface lies 170 below the camera's axis, which cuts the legs of a person at y -270.
constexpr int WET_MAP = 429, WADING_Y = -270;

TEST_F(Effects, WaterTintsWhatIsUnderItAndSplashesRoundThoseWhoMove) {
    ASSERT_TRUE(cast.load({evenly_lit()}));
    fld_current_map_id = WET_MAP;
    cast.place(0, 0, WADING_Y);
    fld.models[0].blink_mode = 1;
    play({water(1), run(EFFECT_WATER, 2)});

    Colours now = colours(), dry = sources_plus({}), wet = sources_plus({-80, -40, 90});
    for (size_t i = 0; i < now.size(); i++) ASSERT_TRUE(now[i] == dry[i] || now[i] == wet[i]) << i;
    EXPECT_EQ(now.front(), dry.front());  // the chest
    EXPECT_EQ(now.back(), wet.back());    // a foot

    VideoPicture standing = cast.screen.picture();
    fld.models[0].anim = ANIMATION_WALK;
    cast.frame();
    VideoPicture moving = cast.screen.picture();
    std::set<int> rows;
    for (size_t i = 0; i < moving.pixels.size(); i++) {
        if (moving.pixels[i] != standing.pixels[i]) rows.insert(i / moving.width);
    }
    ASSERT_FALSE(rows.empty());
    constexpr int SURFACE_ROW = 224 + 170 * 1000 / 990;
    EXPECT_NEAR(*rows.begin(), SURFACE_ROW - 12, 14);
    EXPECT_NEAR(*rows.rbegin(), SURFACE_ROW + 12, 14);
}

TEST_F(Effects, TheBlueWaterIsEquallyBlueEverywhere) {
    ASSERT_TRUE(cast.load({evenly_lit()}));
    fld_current_map_id = 641;
    fld.no_cull = 1;
    cast.place(0, 0, -1000);
    play({water(0), run(EFFECT_WATER)});
    EXPECT_TRUE(colours() == sources_plus({-80, -40, 120}));
}

TEST_F(Effects, AWaterSetUpThatStaysDoesNotDarkenThePerson) {
    ASSERT_TRUE(cast.load(1));
    play({water(1)});
    Colours first = colours();
    cast.pass(20);
    EXPECT_TRUE(colours() == first);
}

TEST_F(Effects, AllTogetherMakeAPicture) {
    const std::vector<Effect> CASES[] = {
        {},
        {TRANSLUCENT},
        {offset(90, -50, -50)},
        {{EFFECT_LIGHT_BLOCK, light_block({}, {4096, 0, 0})}},
        {{EFFECT_POINT_LIGHT, operands({}, {100, -100, 1100, 900, 255, 255, 160, 60, 60, 110})}},
        {fade({0, 0, 0, 160, 160, 160, 20, 20, 20}), run(EFFECT_COLOUR_FADE)},
        {water(1), run(EFFECT_WATER)},
        {HIDE_PART_1},
        {GLOW},
    };
    ASSERT_TRUE(cast.load(std::size(CASES)));
    fld_current_map_id = WET_MAP;
    gfx_set_background_color({0.42f, 0.33f, 0.27f, 1}, cast.screen.ctx);
    for (int slot = 0; slot < fld.model_count; slot++) {
        cast.place(slot, -260 + 65 * slot, WADING_Y);
        fld.models[slot].anim = ANIMATION_WALK;
        for (const Effect& effect : CASES[slot]) {
            start(effect, slot);
            cast.frame();
        }
    }
    cast.frame();
    VideoPicture picture = cast.screen.save("field_people_effects");
    EXPECT_NE(picture.at(320, 380), picture.at(0, 0));
}

}  // namespace
