// Every limit with its owner's script, its animation and the sample's cameras. Each row of the saved sheets is one.
#include "party/limits.h"

#include <gtest/gtest.h>

#include "arena/camera/view.h"
#include "sample/content/battle/battlefield.h"
#include "state/battle_commands.h"
#include "state/battle_deeds.h"
#include "state/battle_display.h"
#include "tests/arena/fixture/sheets.h"
#include "tests/battle/show/playhouse.h"

namespace {

using namespace sample;

constexpr int COLUMNS = 8, FIRST_SCRIPT = 60, HOMEWARD_SCRIPT = 71, ILSA = 2;
constexpr int FLINCH = 1;
constexpr RowMask FOES = 0x70;

struct Repertoire {
    const char* name;
    int character, first_id, count;
};

class LimitsOf : public testing::TestWithParam<Repertoire> {};
INSTANTIATE_TEST_SUITE_P(, LimitsOf,
                         testing::Values(Repertoire{"maren", 0, 0, 7}, Repertoire{"tobrik", 1, 7, 7},
                                         Repertoire{"ilsa", ILSA, 21, 7}, Repertoire{"corvin", 3, 14, 7},
                                         Repertoire{"pell", 4, 28, 7}, Repertoire{"odile", 5, 35, 7},
                                         Repertoire{"hollis", 6, 42, 1}, Repertoire{"junia", 7, 45, 4},
                                         Repertoire{"wick", 8, 49, 7}),
                         [](auto& row) { return row.param.name; });

RowMask targets_of(const ActionEffect& effect) {
    const bool several = effect.target_flags & TARGET_WHOLE_SIDE;
    if (effect.target_flags & TARGET_FOES) return several ? FOES : row_bit(OTHER_FOE);
    return several ? MEMBER_ROWS : row_bit(HERO);
}

// As the rules would, for the limit and whatever follows it.
void list_limit(Playhouse& playhouse, const Repertoire& owner, int place) {
    const int id = owner.first_id + place;
    const ActionEffect& effect = LIMIT_RECORDS[id].effect;
    const auto list = [&](int script, int program, RowMask targets, int camera = CAMERA_SECOND_HALF) {
        playhouse.list({.actor = HERO,
                        .kind = RESULT_ACTION,
                        .camera = camera,
                        .script = script,
                        .command = COMMAND_LIMIT,
                        .action_id = program},
                       targets, EFFECT_HIT, targets & FOES ? FLINCH : REACTION_NONE);
    };
    playhouse.reset();
    bcam_reset();
    btl_dice_faces = {0x10, 0x32, 0x54, 0xFF};
    const int strike_camera = place < 3 ? CAMERA_STRIKE : CAMERA_HIGH_STRIKE;
    list(FIRST_SCRIPT + place, id, targets_of(effect),
         owner.character == ILSA ? strike_camera : LIMIT_RECORDS[id].camera_single);
    for (int hit = 3; effect.added_effect == RANDOM_HITS && hit < effect.added_effect_parameter; hit++)
        btl_results.effects[btl_results.effect_count++ - 1] = btl_results.effects[hit % 3];
    if (id == 2) list(FIRST_SCRIPT + place, 79, FOES & ~row_bit(OTHER_FOE));
    if (id == 5) list(FIRST_SCRIPT + place, 77, FOES);
    if (owner.character == ILSA) list(HOMEWARD_SCRIPT, id, 0, CAMERA_DEFAULT);
}

TEST_P(LimitsOf, ReachTheirVictimsAndLeaveEverybodyAtHome) {
    const Repertoire& owner = GetParam();
    Playhouse playhouse({.mode = GRAPHICS_MODE_LOW,
                         .party = {(owner.character + 1) % 9, owner.character, (owner.character + 2) % 9},
                         .foes = {{MOSSLING, -1500}, {STRAWMAN, 0}, {THORNBACK, 1500}}});
    Pictures sheet;
    for (int place = 0; place < owner.count; place++) {
        SCOPED_TRACE(testing::Message() << "limit " << owner.first_id + place);
        list_limit(playhouse, owner, place);
        int length = 0;
        while (!playhouse.drawn_frame(false)) ASSERT_LT(++length, 1000);

        list_limit(playhouse, owner, place);
        RowMask unhurt = targets_of(LIMIT_RECORDS[owner.first_id + place].effect) & FOES;
        bool done = false;
        for (int frame = 0, cell = 0; !done || cell < COLUMNS; frame++) {
            ASSERT_LT(frame, 2 * length);
            const bool kept = cell < COLUMNS && frame == (cell + 1) * length / (COLUMNS + 1);
            done |= playhouse.drawn_frame(kept || capture_is_due());
            if (done) btl_results = {};
            if (kept) sheet.push_back(view_of(playhouse.field.screen.picture()));
            cell += kept;
            for (int row : RowsOf{unhurt})
                if (btl_actor(row).script.index == FLINCH) unhurt &= ~row_bit(row);
        }
        EXPECT_EQ(unhurt, 0);
        for (int row : RowsOf{MEMBER_ROWS | FOES}) {
            const BattleActor& actor = btl_actor(row);
            EXPECT_TRUE(actor.position == actor.home) << "row " << row;
            EXPECT_TRUE(actor.rotation == psx_short(0, actor.home_facing, 0)) << "row " << row;
        }
        EXPECT_FALSE(btl_effect_sequence);
    }
    save_sheet(std::string("limits_of_") + owner.name, sheet, COLUMNS);
}

}  // namespace
