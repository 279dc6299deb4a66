// The sample's scripts and cameras together. Each row of the saved sheets is one action.
#include <gtest/gtest.h>

#include "arena/camera/view.h"
#include "arena/placement.h"
#include "arena/screen.h"
#include "sample/content/battle/battlefield.h"
#include "state/battle_commands.h"
#include "tests/arena/fixture/sheets.h"
#include "tests/battle/show/playhouse.h"

namespace {

constexpr int COLUMNS = 8;

struct Action {
    int attacker, script, camera;
    RowMask targets;
    int command = COMMAND_ATTACK, program = 0xFF;
    int frames_a_cell = 3;
};

bool cuts_between(const PsxSVector& eye, const PsxSVector& next) {
    return std::hypot(next.x - eye.x, next.y - eye.y, next.z - eye.z) > 4000;
}

// Whoever begins to flinch must be in the picture, and no place is shown for a single frame.
void play(const Action& action, int shot, Playhouse& playhouse, Pictures& sheet) {
    SCOPED_TRACE(testing::Message() << "row " << action.attacker << ", script " << action.script << ", shot " << shot);
    const int flinch = row_is_member(action.attacker) ? 1 : 5;
    playhouse.reset();
    bcam_reset();
    playhouse.drawn_frame(false);
    btl_frame_tick = uint8_t(shot);
    playhouse.list({.actor = action.attacker,
                    .kind = RESULT_ACTION,
                    .camera = action.camera,
                    .script = action.script,
                    .command = action.command,
                    .action_id = action.program},
                   action.targets, EFFECT_HIT, flinch);

    const size_t end_of_row = sheet.size() + COLUMNS;
    RowMask unhurt = action.targets;
    PsxSVector eye = bcam_eye;
    bool was_cut = false;
    for (int frame = 1; frame < 200 && (unhurt || sheet.size() < end_of_row); frame++) {
        const bool kept = frame % action.frames_a_cell == 0 && sheet.size() < end_of_row;
        if (playhouse.drawn_frame(kept)) btl_results = {};
        const bool is_cut = cuts_between(std::exchange(eye, bcam_eye), bcam_eye);
        EXPECT_FALSE(is_cut && was_cut) << "in frame " << frame;
        was_cut = is_cut;
        if (kept) sheet.push_back(view_of(playhouse.field.screen.picture()));
        for (int row : RowsOf{unhurt}) {
            if (btl_actor(row).script.index != flinch) continue;
            EXPECT_TRUE(in_view(btl_actor(row).screen_position)) << "row " << row << " in frame " << frame;
            unhurt &= ~row_bit(row);
        }
    }
    EXPECT_EQ(unhurt, 0);
}

void play_all_shots(const std::string& name, const BattlefieldSetup& setup, const std::vector<Action>& actions) {
    Playhouse playhouse(setup);
    Pictures sheet;
    for (const Action& action : actions)
        for (int shot = 0; shot < BCAM_STREAM_COUNT; shot++) play(action, shot, playhouse, sheet);
    save_sheet(name, sheet, COLUMNS);
}

using namespace sample;

const BattlefieldSetup WOOD = {.mode = GRAPHICS_MODE_LOW,
                               .foes = {{MOSSLING, -1500}, {DUSKMOTH, 0}, {THORNBACK, 1500}}};
const BattlefieldSetup MOOR = {.mode = GRAPHICS_MODE_LOW,
                               .stage = STAGE_MOOR,
                               .party = {6, 7, 8},
                               .foes = {{STRAWMAN, -1900}, {BARROW_WARDEN, 0}}};
constexpr int KINDLE = 27;

TEST(SampleActions, TheVictimOfABlowIsInThePicture) {
    play_all_shots("blows", WOOD,
                   {{0, 20, CAMERA_BLOW, row_bit(6)}, {2, 20, CAMERA_BLOW, row_bit(4)}, {1, 21, CAMERA_BLOW, 0x70}});
}

TEST(SampleActions, TheVictimOfASpellLimitOrItemIsInThePicture) {
    play_all_shots("spells", WOOD,
                   {{0, 29, CAMERA_SPELL_ON_ONE, row_bit(6), COMMAND_MAGIC, KINDLE, 6},
                    {2, 29, CAMERA_SPELL_ON_ALL, 0x70, COMMAND_MAGIC, KINDLE, 6},
                    {1, 29, CAMERA_TALL_SPELL, 0x70, COMMAND_MAGIC, KINDLE, 6},
                    {0, 60, CAMERA_LIMIT, row_bit(4), COMMAND_LIMIT, 0, 7},
                    {2, 33, CAMERA_ITEM, row_bit(4), COMMAND_ITEM, 20}});
}

TEST(SampleActions, TheVictimOfAMonsterIsInThePicture) {
    play_all_shots("monster_attacks", WOOD,
                   {{4, ENEMY_BLOW, CAMERA_MONSTER_ATTACK, row_bit(2)},
                    {6, ENEMY_SECOND_BLOW, CAMERA_MONSTER_ATTACK, row_bit(0)},
                    {5, ENEMY_EFFECT, CAMERA_MONSTER_ATTACK, 0x07, COMMAND_MAGIC, KINDLE, 4}});
}

TEST(SampleActions, TheGiantAndHisVictimAreInThePicture) {
    play_all_shots("on_the_moor", MOOR,
                   {{5, ENEMY_BLOW, CAMERA_MONSTER_ATTACK, row_bit(0)},
                    {5, ENEMY_SECOND_BLOW, CAMERA_MONSTER_ATTACK, row_bit(2)},
                    {5, ENEMY_LIFTS, CAMERA_WHOLE_FIELD, row_bit(1)},
                    {0, 28, CAMERA_BLOW, row_bit(5)}});
}

// The frog has one table for both sides, where 1 and 2 mean other things to an enemy than to a member.
TEST(SampleActions, AFrogOfEitherSideReactsAndOnlyAnEnemyFadesAway) {
    struct Case {
        int row, reaction;
    };
    for (auto [row, reaction] : {Case{FOE, ENEMY_HURT}, {FOE, ENEMY_DODGES}, {FOE, 5}, {HERO, 5}, {HERO, 8}}) {
        SCOPED_TRACE(testing::Message() << "row " << row << ", script " << reaction);
        Playhouse playhouse;
        BattleActor& frog = btl_actor(row);
        frog.look.frog = true;
        frog.look.statuses = STATUS_FROG;
        (row == FOE ? btl_enemy_actor_setup : btl_party_actor_setup)(row);
        ASSERT_EQ(frog.model, btl_actor_slot_model(row));
        ASSERT_FALSE(frog.has_attachment);

        playhouse.list({.actor = OTHER_FOE, .kind = RESULT_ACTION, .script = ENEMY_BLOW}, row_bit(row),
                       EFFECT_HIT | EFFECT_FELLED, reaction);
        btl_results.effects[0].status = STATUS_FROG;
        EXPECT_GT(playhouse.play_list(100), 0);
        EXPECT_EQ(frog.flags.on_field, row == HERO);
    }
}

}  // namespace
