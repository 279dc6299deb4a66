// How the sample's battlefield looks. Each test checks what can be counted, and saves a sheet in pictures/looks.
#include <gtest/gtest.h>

#include <ranges>

#include "arena/action.h"
#include "arena/camera/view.h"
#include "arena/fades.h"
#include "arena/files/model.h"
#include "arena/files/names.h"
#include "arena/overlays.h"
#include "arena/placement.h"
#include "arena/screen.h"
#include "arena/stage_motion.h"
#include "sample/content/battle/battlefield.h"
#include "sample/content/battle/moves.h"
#include "state/battle_rows.h"
#include "state/party_battle_record.h"
#include "tests/arena/fixture/battlefield.h"
#include "tests/arena/fixture/sheets.h"
#include "tests/support/drivers.h"
#include "tests/support/log.h"
#include "tests/support/pixels.h"

namespace {

constexpr int FIRST_FOE = 4;
constexpr std::array<int, 3> NOBODY = {NO_MEMBER, NO_MEMBER, NO_MEMBER};

VideoPicture next_view(Battlefield& field) { return view_of(field.next_picture()); }

// The actors are posed in these frames, but nothing is drawn.
void skip(int frames, Battlefield& field) {
    field.present = false;
    field.show_scenery(false);
    field.frames(frames);
    field.show_scenery(true);
    field.present = true;
}

// Only the very middle of a shadow is as black as the cleared screen.
int holes(const VideoPicture& view) { return int(std::ranges::count(view.pixels, 0)); }

// How many pixels of a 320-wide view the actor covers.
int pixels_of(int row, Battlefield& field) {
    for (BattleActor& actor : btl_actors) actor.animation.frozen = true;
    btl_stage_flags = STAGE_HIDE_RAIN | STAGE_HIDE_ALL_BUT_GROUND;
    const VideoPicture with = next_view(field);
    btl_actor(row).flags.hidden = true;
    const VideoPicture without = next_view(field);
    btl_actor(row).flags.hidden = false;
    return pixels_apart(with, without) / (btl_pixel_scale * btl_pixel_scale);
}

class Looks : public testing::TestWithParam<DriverType> {
protected:
    static std::string named(const std::string& name) { return name + "_" + driver_name(GetParam()); }
};

INSTANTIATE_TEST_SUITE_P(Drivers, Looks, testing::ValuesIn(DRIVERS),
                         [](const auto& info) { return driver_name(info.param); });

TEST_P(Looks, AllNineAndEveryMonsterStandOnTheStagesInEveryMode) {
    const BattlefieldSetup fights[] = {
        {.stage = sample::STAGE_CLEARING, .party = {0, 1, 2}, .foes = {{0, -1500}, {1, 0}, {2, 1500}}},
        {.stage = sample::STAGE_SERIES, .party = {3, 4, 5}, .foes = {{3, -1500}, {0, 0}, {3, 1500}}},
        {.stage = sample::STAGE_MOOR, .party = {6, 7, 8}, .foes = {{1, -2400, -900}, {4, 0}, {0, 2000, -1100}}},
    };
    Pictures sheet;
    for (GraphicsMode mode : {GRAPHICS_MODE_HIGH, GRAPHICS_MODE_LOW, GRAPHICS_MODE_CENTRED}) {
        Battlefield field({.mode = mode, .driver = GetParam()});
        for (const BattlefieldSetup& fight : fights) {
            SCOPED_TRACE(testing::Message() << "mode " << mode << ", stage " << fight.stage);
            field.load(fight);
            skip(2, field);
            sheet.push_back(next_view(field));
            EXPECT_LT(holes(sheet.back()), 10 * btl_pixel_scale * btl_pixel_scale);
            if (mode != GRAPHICS_MODE_LOW) continue;
            for (int row : {0, 1, 2, 4, 5, 6}) EXPECT_GT(pixels_of(row, field), 200) << "row " << row;
        }
    }
    save_sheet(named("peopled"), sheet, 3);
}

TEST_P(Looks, OneOfAKindIsTintedAndAnotherHalfFaded) {
    Battlefield field(
        {.driver = GetParam(), .foes = {{0, -1200}, {0, 0}, {0, 1200}}, .view = {{7000, -2400, 4600}, {0, 0, 0}}});
    skip(2, field);
    for (BattleActor& actor : btl_actors) actor.animation.frozen = true;
    const VideoPicture before = next_view(field);

    btl_actor(FIRST_FOE).tint = {248, 0, 0};
    btl_actor(FIRST_FOE).fade_level = PSX_ONE / 2;
    btl_actor(FIRST_FOE + 2).requests.fade_out = btl_actor(1).requests.fade_out = true;
    skip(BTL_FADE_FRAMES / 2 - 1, field);
    const VideoPicture after = next_view(field);
    save_sheet(named("tint_and_fade"), {before, after}, 1);

    auto changed = [&](int row) {
        const PsxPoint chest = btl_actor(row).screen_position;
        return before.at(chest.x, chest.y) != after.at(chest.x, chest.y);
    };
    EXPECT_TRUE(changed(FIRST_FOE));
    EXPECT_FALSE(changed(FIRST_FOE + 1));
    EXPECT_TRUE(changed(FIRST_FOE + 2));
}

TEST_P(Looks, CurtainsOpenOnTheRain) {
    Battlefield field({.driver = GetParam(), .stage = sample::STAGE_MOOR, .foes = {{sample::BARROW_WARDEN}}});
    skip(90, field);  // until the first drops are down
    eff_curtain_task_add();
    Pictures sheet;
    for (int frames : {3, 7, 7, 7}) {
        skip(frames - 1, field);
        sheet.push_back(next_view(field));
    }
    save_sheet(named("curtains_and_rain"), sheet, 2);
    auto green_near_the_top = [](const VideoPicture& view) { return view.at(320, 40) & 0x07E0; };
    EXPECT_LT(green_near_the_top(sheet[0]), green_near_the_top(sheet[3]));

    for (BattleActor& actor : btl_actors) actor.animation.frozen = true;
    const VideoPicture wet = next_view(field);
    btl_stage_flags = STAGE_HIDE_RAIN;
    EXPECT_GT(pixels_apart(cut_out(wet, 0, 160, 640, 170), cut_out(next_view(field), 0, 160, 640, 170)), 30);
}

// ---- Cameras

// Runs the shot on without drawing, and shows where it has got to.
VideoPicture shot_after(int frames, int stream, Battlefield& field) {
    bcam_stream = stream;
    for (int i = 0; i < frames; i++) bcam_frame(bcam_selector);
    bcam_show_stream(stream);
    btl_special_parent_update();
    return next_view(field);
}

TEST_P(Looks, NeitherAnEntranceNorTheHighestViewShowsAHoleInGroundOrSky) {
    constexpr int INTROS = 103;
    Battlefield field({.mode = GRAPHICS_MODE_LOW, .driver = GetParam()});
    Pictures sheet;
    for (int stage : {sample::STAGE_SERIES, sample::STAGE_MOOR, sample::STAGE_WAGON}) {
        field.load({.stage = stage, .party = NOBODY, .foes = {}, .view = {{12500, -4500, 3000}, {600, 0, 100}}});
        for (bcam_intro_id = stage % 2; bcam_intro_id < INTROS; bcam_intro_id += 2) {
            bcam_restart(CAMERA_INTRO);
            for (int frames : {1, 40}) {
                const VideoPicture view = shot_after(frames, 0, field);
                EXPECT_LT(holes(view), 10) << "stage " << stage << ", intro " << bcam_intro_id;
                if (frames == 1 && bcam_intro_id < 30) sheet.push_back(view);
            }
        }
        // A summon's, which zooms out for it.
        field.load({.stage = stage, .party = NOBODY, .foes = {}, .view = {{0, -30000, 4700}, {0, 0, 1700}}});
        btl_projection_distance = 256;
        sheet.push_back(next_view(field));
        EXPECT_LT(holes(sheet.back()), 10) << "stage " << stage;
    }
    save_sheet(named("entrances"), sheet, 6);
}

// How far the row has moved to the right from one picture to the next.
int drift(const VideoPicture& before, const VideoPicture& after, int row) {
    constexpr int REACH = 160;
    const auto difference = [&](int shift) {
        int sum = 0;
        for (int x = REACH; x < before.width - REACH; x++)
            sum += std::abs((before.at(x, row) >> 5 & 63) - (after.at(x + shift, row) >> 5 & 63));
        return sum;
    };
    return std::ranges::min(std::views::iota(-REACH, REACH), {}, difference);
}

TEST(SampleStages, TheFieldsBesideTheWagonRushBackInEveryFrame) {
    Battlefield field(
        {.stage = sample::STAGE_WAGON, .party = NOBODY, .foes = {}, .view = {{-3000, -3000, 0}, {3000, 0, 0}}});
    skip(20, field);
    VideoPicture before = next_view(field);
    for (int frame = 0; frame < 30; frame++) {
        VideoPicture after = next_view(field);
        EXPECT_NEAR(drift(before, after, 100), -85, 10) << "frame " << frame;
        before = std::move(after);
    }
}

TEST(SampleShots, EachEndsOnWhomItIsAboutAndShowsNoHole) {
    struct Action {
        int selector, attacker, target;
    };
    constexpr Action ACTIONS[] = {{sample::CAMERA_BLOW, 0, 5},
                                  {sample::CAMERA_SPELL_ON_ONE, 1, 4},
                                  {sample::CAMERA_SPELL_ON_ALL, 2, SEVERAL_TARGETS},
                                  {sample::CAMERA_ITEM, 1, 0},
                                  {sample::CAMERA_MONSTER_ATTACK, 4, 1},
                                  {sample::CAMERA_LIMIT, 0, 6},
                                  {CAMERA_VICTORY, 0, 1}};
    // OpenGL is the driver that drops triangles.
    Battlefield field({.mode = GRAPHICS_MODE_LOW, .driver = DriverType::OpenGL});
    for (auto [layout, z] : {std::pair(LAYOUT_FACE_TO_FACE, -1700), {LAYOUT_AMBUSH, 1700}, {LAYOUT_SURROUNDING, 0}}) {
        field.load({.layout = layout, .foes = {{0, -1500, z}, {1, 0, z}, {2, 1500, z}}});
        Pictures sheet;
        for (const Action& action : ACTIONS) {
            for (int stream = 0; stream < BCAM_STREAM_COUNT; stream++) {
                SCOPED_TRACE(testing::Message()
                             << "layout " << layout << ", selector " << action.selector << ", shot " << stream);
                bcam_reset();
                skip(1, field);
                btl_idle = false;
                btl_attacker_row = action.attacker;
                btl_target_mask = 0x70;
                btl_action_aim_at(action.target);
                if (action.selector == CAMERA_VICTORY)
                    for (int row : RowsOf{ENEMY_SIDE}) btl_actor(row).flags.hidden = true;
                bcam_restart(action.selector);
                for (int frames : {5, 55}) {
                    sheet.push_back(shot_after(frames, stream, field));
                    EXPECT_LT(holes(sheet.back()), 10);
                }
                for (int row : RowsOf{action.target == SEVERAL_TARGETS ? btl_target_mask : RowMask(1 << action.target)})
                    EXPECT_TRUE(in_view(btl_actor(row).screen_position)) << "row " << row;
            }
        }
        save_sheet("shots_layout_" + std::to_string(layout), sheet, 6);
    }
}

// ---- Moves

// Plays the moves one after the other, and keeps every so many frames of the view's middle.
void add_strip(Pictures& sheet, Battlefield& field, int row, std::initializer_list<sample::Move> moves, int every,
               const std::function<void()>& check) {
    int count = 0;
    for (sample::Move move : moves) {
        field.play(row, move);
        for (int frame = 0; frame < b3d_animation(false, move, btl_actor(row).model)->frame_count(); frame++) {
            if (count++ % every == 0) {
                sheet.push_back(cut_out(next_view(field), 80, 0, 160, 140));
            } else {
                skip(1, field);
            }
            check();
        }
    }
}

TEST(SampleMoves, TheWeaponStaysInTheHand) {
    using namespace sample;
    constexpr int GRIP_PART = 32, COLUMNS = 13;
    constexpr const char* A_LIMIT_OF[] = {"LB00", "LB07", "LB21", "LB14", "LB28", "LB35", "LB42", "LB45", "LB55"};
    Battlefield field({.mode = GRAPHICS_MODE_LOW});
    Pictures sheet;
    for (int character = 0; character < 9; character++) {
        field.load(
            {.party = {character, NO_MEMBER, NO_MEMBER}, .foes = {}, .view = {{7600, -1500, 300}, {0, 0, 1400}}});
        skip(1, field);
        auto check = [&] {
            const PsxMatrix hand = btl_actor_bone_matrix(0, GRIP_PART), weapon = btl_actor_bone_matrix(0, WEAPON_BONE);
            const PsxVector apart = {hand.t[0] - weapon.t[0], hand.t[1] - weapon.t[1], hand.t[2] - weapon.t[2]};
            EXPECT_LT(std::hypot(apart.x, apart.y, apart.z), 8) << "character " << character;
        };
        add_strip(sheet, field, 0, {MOVE_WIND_UP, MOVE_STRIKE, MOVE_RETURN}, 2, check);
        for (Move move : {MOVE_CAST_HOLD, MOVE_CHEER_HOLD}) add_strip(sheet, field, 0, {move}, 99, check);

        b3d_limit_model_load(false, btl_actor(0).model, A_LIMIT_OF[character]);
        ASSERT_TRUE(b3d_animation(true, 0, btl_actor(0).model));
        field.play(0, 0, true);
        skip(12, field);
        sheet.push_back(cut_out(next_view(field), 80, 0, 160, 140));
        check();
        sheet.resize((character + 1) * COLUMNS);
    }
    save_sheet("strikes", sheet, COLUMNS);
}

TEST(SampleModels, EveryFurtherShapeOfThePartyLoadsAndIsSeen) {
    std::vector<std::string_view> names = {"FROG.DAT"};
    names.insert(names.end(), B3D_PARTY_MODEL_NAMES.begin() + 10, B3D_PARTY_MODEL_NAMES.end());
    names.insert(names.end(), BAS_SWAP_MODEL_NAMES.begin(), BAS_SWAP_MODEL_NAMES.begin() + 4);

    // Maren begins, with her second weapon.
    Battlefield field(
        {.party = {0, NO_MEMBER, NO_MEMBER}, .weapons = {1}, .foes = {}, .view = {{5500, -1400, -2800}, {0, 0, 1600}}});
    Pictures sheet = {cut_out(next_view(field), 160, 0, 320, 280)};
    EXPECT_TRUE(btl_actor(0).pose.weapon_matrix);
    party_battle_records[0].weapon.model = 0;
    for (std::string_view name : names) {
        LogCapture log;
        ASSERT_TRUE(btl_model_slot_load(0, name)) << name;
        btl_party_actor_setup(0);
        EXPECT_EQ(log.text(), "");
        sheet.push_back(cut_out(next_view(field), 160, 0, 320, 280));
        EXPECT_GT(pixels_of(0, field), 400) << name;
        btl_stage_flags = 0;
    }
    save_sheet("further_shapes", sheet, 5);
}

TEST(SampleMoves, NoMonsterLeavesThePlaceOfItsShadow) {
    using namespace sample;
    constexpr int COLUMNS = 12;
    Battlefield field({.mode = GRAPHICS_MODE_LOW});
    Pictures sheet;
    for (int monster = 0; monster < MONSTER_KINDS; monster++) {
        const int16_t distance = monster == BARROW_WARDEN ? 11000 : 7500;
        field.load({.party = NOBODY, .foes = {{monster, 0, -10}}, .view = {{distance, -1600, 2500}, {0, 0, 250}}});
        skip(1, field);
        add_strip(sheet, field, FIRST_FOE,
                  {MOVE_FLINCH, MOVE_RUN, MOVE_WIND_UP, MOVE_STRIKE, MOVE_RETURN, MOVE_CAST_BEGIN}, 3, [&] {
                      const PsxSVector root = eff_actor_part_position(FIRST_FOE, ROOT_PART);
                      EXPECT_LT(std::hypot(root.x, root.z), 400) << "monster " << monster;
                      EXPECT_LT(root.y, 0) << "monster " << monster;
                  });
        sheet.resize((monster + 1) * COLUMNS);
    }
    save_sheet("monsters", sheet, COLUMNS);
}

}  // namespace
