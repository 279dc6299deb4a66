// The result player, and what it sets going: reactions, deaths, numbers and messages.
#include <gtest/gtest.h>

#include "arena/screen.h"
#include "arena/tasks.h"
#include "battle/rules/action.h"
#include "battle/rules/actors.h"
#include "battle/rules/host.h"
#include "battle/show/deaths.h"
#include "battle/show/messages.h"
#include "battle/show/numbers.h"
#include "effects/events.h"
#include "effects/programs.h"
#include "effects/script_tasks.h"
#include "model/packet.h"
#include "state/battle_commands.h"
#include "state/battle_display.h"
#include "state/game_clock.h"
#include "state/save_record.h"
#include "tests/battle/show/playhouse.h"

namespace {

BattleActor &hero = btl_actors[HERO], &foe = btl_actors[FOE];
constexpr int HURT = 1, SPELL_SCRIPT = 29, SKILL_SCRIPT = 30;
const Bytes QUICK_BLOW = {0xF7, 0, 0xEE};

TEST(ResultPlayer, AnEntryWaitsForTheLastAndIsNotSkipped) {
    Playhouse house;
    house.give_script(HERO, OWN_SCRIPT, {0xD8, 0, 1, 0, 0xF4, 3, 0xF3, 0xEE});
    eff_actor_resize_start(FOE, 2048, 4);  // somebody is still busy when the list begins
    house.frame();
    house.list({.actor = NOBODYS_ROW, .kind = RESULT_MESSAGE, .delay = 1, .cue = true});
    house.list({.actor = HERO, .kind = RESULT_ACTION});
    house.list({.actor = HERO, .kind = RESULT_RESIZE, .size = 32, .frames = 2});
    house.frames(4);
    EXPECT_EQ(house.sounds, std::vector{727});
    EXPECT_EQ(house.play_list(), 4 + 3 + 1);
    EXPECT_EQ(house.sounds, (std::vector{727, 1}));
    EXPECT_EQ(std::pair(foe.scale, hero.scale), std::pair(2048, 8192));
}

TEST(ResultPlayer, AHitOfAnEffectsLastFrameStillFindsItsOwnAction) {
    Playhouse house;
    house.give_script(HERO, OWN_SCRIPT, QUICK_BLOW);
    house.list({.actor = HERO, .kind = RESULT_ACTION}, row_bit(FOE), EFFECT_HIT | EFFECT_FELLED);
    house.list({.actor = HERO, .kind = RESULT_ACTION}, row_bit(OTHER_FOE));
    EXPECT_GT(house.play_list(), 14);
    EXPECT_EQ(house.sounds, (std::vector{100 + FOE, 22, 100 + OTHER_FOE}));
    EXPECT_TRUE(!foe.flags.on_field && btl_actors[OTHER_FOE].flags.on_field);
}

TEST(ResultPlayer, NothingStartsOrEndsInAPause) {
    Playhouse house;
    house.list({.actor = HERO, .kind = RESULT_EFFECT, .command = COMMAND_MAGIC, .action_id = 27}, row_bit(FOE));
    btl_paused = true;
    EXPECT_EQ(house.play_list(5), -1);
    EXPECT_TRUE(house.sounds.empty());
    btl_paused = false;
    EXPECT_GT(house.play_list(), 10);
    EXPECT_EQ(house.sounds, (std::vector{9, 100 + FOE}));
    btl_paused = true;
    EXPECT_FALSE(house.frame());
}

TEST(ResultPlayer, AnActionWithTheScriptForStandingEnds) {
    Playhouse house;
    house.list({.actor = FOE, .kind = RESULT_ACTION}, row_bit(HERO));
    btl_results.entries[0].script = POSE_STAND;
    EXPECT_GT(house.play_list(100), 0);
}

TEST(ResultPlayer, TheSpellThatTakesEverybodyAwayEnds) {
    constexpr int SHATTER = 25;
    Playhouse house;
    house.list(
        {.actor = HERO, .kind = RESULT_ACTION, .script = SPELL_SCRIPT, .command = COMMAND_MAGIC, .action_id = SHATTER},
        MEMBER_ROWS);
    int frames = 0;
    while (!house.drawn_frame(false)) ASSERT_LT(++frames, 300);
    EXPECT_TRUE(hero.flags.hidden);
}

TEST(ResultPlayer, TheHareComesBackToACasterWhoIsItsTarget) {
    constexpr int HARES_HOP = 18;
    Playhouse house;
    house.list({.actor = HERO,
                .kind = RESULT_ACTION,
                .script = SKILL_SCRIPT,
                .command = COMMAND_SKILL,
                .action_id = HARES_HOP},
               row_bit(HERO));
    int frames = 0;
    while (!house.drawn_frame(false)) ASSERT_LT(++frames, 300);
    EXPECT_EQ(house.sounds.back(), 100 + HERO);
}

TEST(ResultPlayer, WhoActsAfterASummonHasComeBackFirst) {
    constexpr int SUMMONS = 18, NEXT = 2;
    Playhouse house;
    house.give_script(NEXT, OWN_SCRIPT, QUICK_BLOW);
    for (int summon = 0; summon < SUMMONS; summon++) {
        SCOPED_TRACE(summon);
        house.reset();
        house.list({.actor = HERO, .kind = RESULT_EFFECT, .command = COMMAND_SUMMON, .action_id = summon},
                   row_bit(FOE));
        house.list({.actor = NEXT, .kind = RESULT_ACTION}, row_bit(FOE));
        for (int frame = 0; btl_attacker_row != NEXT; frame++) {
            house.frame();
            ASSERT_LT(frame, 2000);
        }
        EXPECT_FALSE(btl_actors[NEXT].flags.hidden || btl_actors[NEXT].flags.blended);
        EXPECT_GT(house.play_list(), 0);
    }
}

TEST(ResultPlayer, TheTargetsDecideWhereTheActionAims) {
    Playhouse house;
    house.list({.actor = HERO, .kind = RESULT_ACTION}, row_bit(FOE) | row_bit(OTHER_FOE));
    house.frame();
    EXPECT_EQ(std::tuple(btl_first_target_row, btl_focus_row, btl_multi_target), std::tuple(15, 15, true));

    house.reset();
    house.list({.actor = FOE, .kind = RESULT_ACTION}, row_bit(HERO), EFFECT_HIT, REACTION_COVER);
    btl_results.effects[0].source = 2;
    house.frame();
    EXPECT_EQ(std::tuple(btl_first_target_row, btl_focus_row, btl_event_row), std::tuple(HERO, 2, 2));
}

TEST(ResultPlayer, WhoThrowsASpellBackGoesOnLyingThere) {
    Playhouse house;
    btl_displays[HERO].status = STATUS_FALLEN;
    house.frames(30);
    house.list({.actor = FOE, .kind = RESULT_EFFECT, .script = SPELL_SCRIPT, .command = COMMAND_MAGIC, .action_id = 27},
               row_bit(FOE));
    btl_results.effects[0].source = HERO;
    const int lying = hero.animation.number;
    for (int frame = 0; frame < 4; frame++) {
        house.frame();
        EXPECT_EQ(std::tuple(btl_attacker_row, hero.animation.number), std::tuple(HERO, lying));
    }
}

TEST(HitReactions, AMemberIsSeenToHaveFallenWhenTheHitHasLanded) {
    Playhouse house;
    house.give_script(FOE, OWN_SCRIPT, {0xF4, 3, 0xF3, 0xF7, 0, 0xEE});
    house.list({.actor = FOE, .kind = RESULT_ACTION}, row_bit(HERO), EFFECT_HIT | EFFECT_FELLED);
    btl_results.effects[0].status = btl_record(HERO).status = STATUS_FALLEN;  // the rules are ahead of the show
    hero.requests.update_look = true;                                         // as at the end of a fade
    house.frames(3);
    EXPECT_EQ(btl_displays[HERO].status, 0);
    house.frames(3);
    EXPECT_EQ(btl_displays[HERO].status, STATUS_FALLEN);
}

TEST(HitReactions, TheTargetFlinchesTowardItsAttackerAndFallsIfFelled) {
    Playhouse house;
    house.give_script(HERO, OWN_SCRIPT, {0xFC, 0xF7, 0, 0xEE});
    house.list({.actor = HERO, .kind = RESULT_ACTION}, row_bit(OTHER_FOE), EFFECT_HIT | EFFECT_FELLED, HURT);
    btl_results.effects[0].status = STATUS_VENOM;
    house.frames(2);
    const BattleActor& target = btl_actors[OTHER_FOE];
    EXPECT_EQ(std::tuple(target.script.index, target.look.statuses), std::tuple(HURT, STATUS_VENOM));
    EXPECT_TRUE(target.rotation.y == target.direction && target.direction != target.home_facing);
    house.frames(30);
    EXPECT_FALSE(target.flags.on_field);

    house.give_script(FOE, OWN_SCRIPT, QUICK_BLOW);
    house.list({.actor = FOE, .kind = RESULT_ACTION}, row_bit(FOE), EFFECT_HIT | EFFECT_FELLED);
    house.frames(50);
    EXPECT_TRUE(foe.flags.on_field && !btl_show.scripts.broken_logged) << "while it is dying";
    house.list({.actor = FOE, .kind = RESULT_ACTION}, row_bit(FOE), EFFECT_HIT | EFFECT_FELLED, HURT);
    house.frames(50);
    EXPECT_FALSE(foe.flags.on_field) << "by its own hand";
}

TEST(HitReactions, WhoFallsWithoutFlinchingFadesInRed) {
    for (int death_type : {0, 1}) {
        Playhouse house;
        house.give_script(HERO, OWN_SCRIPT, {0xFC, 0xF7, 0, 0xEE});
        house.list({.actor = HERO, .kind = RESULT_ACTION}, row_bit(FOE), EFFECT_HIT | EFFECT_FELLED);
        btl_displays[FOE].death_type = death_type;
        house.frames(6);
        EXPECT_TRUE(btl_deaths_running() && foe.tint.r > 128 && foe.fade_level > PSX_ONE / 2) << death_type;
    }
}

TEST(HitReactions, AnEnemysMissHasItsOwnSoundAndAStrayHitNone) {
    Playhouse house;
    house.give_script(FOE, OWN_SCRIPT, QUICK_BLOW);
    house.list({.actor = FOE, .kind = RESULT_ACTION}, row_bit(HERO));
    btl_results.damages[0].number = NUMBER_MISS;
    eff_hit_post(0);
    eff_event_post({.kind = EFF_EVENT_HIT_LISTED, .index = 1});
    house.play_list();
    EXPECT_EQ(house.sounds, std::vector{5});
}

TEST(Deaths, EachTypeRunsItsCourse) {
    struct Case {
        int type, frames, sound, red, fade_level;
        PsxSVector position;
    };
    const Case CASES[] = {
        {0, 14, 22, 24, 3840, {0, 0, -1700}},  {1, 14, 22, 24, 3840, {0, 0, -1700}},
        {2, 14, 22, 24, 3840, {0, 0, -1700}},  {3, 14, 22, 24, 3840, {0, 0, -1700}},
        {7, 16, 22, 0, 2048, {0, 0, -1700}},   {8, 16, 22, 0, 2048, {0, -2048, -1700}},
        {10, 14, 22, 24, 3840, {0, 0, -1700}}, {18, 63, 448, 0, 4096, {0, 0, -1700}},
    };
    Playhouse house;
    for (const Case& test : CASES) {
        SCOPED_TRACE(test.type);
        house.reset();
        foe.look.frozen = true;
        bas_death_effect_start(FOE, test.type, true);
        house.frames(test.frames);
        EXPECT_TRUE(btl_deaths_running() && foe.flags.on_field && foe.flags.blended);
        house.frame();
        EXPECT_FALSE(btl_deaths_running() || foe.flags.on_field);
        EXPECT_EQ(house.sounds, std::vector{test.sound});
        EXPECT_EQ(std::tuple(+foe.tint.r, foe.fade_level, foe.position),
                  std::tuple(test.red, test.fade_level, test.position));

        house.frames(2);  // a great one's shudder outlasts its death
        house.list({.actor = HERO, .kind = RESULT_EFFECT}, row_bit(FOE), EFFECT_HIT, REACTION_ENEMY_REVIVED);
        eff_event_post({.kind = EFF_EVENT_HIT, .row = FOE});
        house.play_list();
        EXPECT_TRUE(foe.flags.on_field && foe.position == foe.home) << "raised";
    }
    house.reset();
    bas_death_effect_start(FOE, 5, true);
    EXPECT_FALSE(btl_deaths_running());
}

// The foe's fade and tint in each frame of its death.
std::vector<std::tuple<int, int, int, int>> death_under(Playhouse& house, int command, int id, int reaction,
                                                        Statuses statuses) {
    house.reset();
    house.list({.actor = HERO, .kind = RESULT_EFFECT, .command = command, .action_id = id}, row_bit(FOE),
               EFFECT_HIT | EFFECT_FELLED, reaction);
    btl_results.effects[0].status = statuses;
    std::vector<std::tuple<int, int, int, int>> looks;
    for (int frame = 0; frame < 1000 && !house.frame(); frame++)
        if (btl_deaths_running()) looks.emplace_back(foe.fade_level, foe.tint.r, foe.tint.g, foe.tint.b);
    return looks;
}

TEST(Deaths, LookTheSameUnderEveryShow) {
    constexpr int PLAIN_SPELL = 27;
    Playhouse house;
    const auto usual = death_under(house, COMMAND_MAGIC, PLAIN_SPELL, REACTION_NONE, 0);
    ASSERT_EQ(usual.size(), 14u);
    for (const EffectProgram& program : eff_programs()) {
        for (const auto& [kind, ids] : program.actions) {
            if (kind != COMMAND_MAGIC && kind != COMMAND_SKILL) continue;
            for (int id : ids) {
                if (kind == COMMAND_MAGIC && (id == 25 || id == 26)) continue;  // they take their targets away
                for (auto [reaction, statuses] : {std::pair(REACTION_NONE, Statuses{}), {HURT, STATUS_VENOM}})
                    EXPECT_EQ(death_under(house, kind, id, reaction, statuses), usual)
                        << program.name << ", kind " << kind << ", id " << id << ", reaction " << reaction;
            }
        }
    }
}

TEST(Numbers, ShowTheLastFourDigitsAboutTheirPoint) {
    const auto digits_of = [](int value, uint16_t flags = 0) {
        std::vector<std::pair<int, int>> places;  // x and texel column
        for (const NumberSprite& sprite : eff_damage_number_sprites(value, flags))
            places.push_back({sprite.offset.x, sprite.texels.x});
        return places;
    };
    using Places = std::vector<std::pair<int, int>>;
    EXPECT_EQ(digits_of(0), (Places{{-4, 152}}));
    EXPECT_EQ(digits_of(21204), (Places{{8, 184}, {-1, 152}, {-10, 168}, {-19, 160}}));
    EXPECT_EQ(digits_of(10234), (Places{{8, 184}, {-1, 176}, {-10, 168}, {-19, 152}}));
    EXPECT_EQ(digits_of(12, DAMAGE_TO_MP), (Places{{9, 128}, {0, 168}, {-9, 160}}));
    EXPECT_EQ(digits_of(NUMBER_FULL_RECOVERY), (Places{{-24, 32}, {8, 32}}));
}

TEST(Messages, WaitTheirDelayAndFollowEachOther) {
    static int shown;
    btl_host.info_text = [](int message) { shown = message; };
    gpu_set_enabled(true);
    save_record.battle_message_speed = 0;
    eff_msg_queue_push(7, 3, 2, false);
    eff_msg_queue_push(8, 1, 0, false);
    for (int expected : {-1, -1, 7, 7, 7, 8, 8, 8, 8, 8, -1}) {
        btl_effects_run = false;
        if (expected == -1) eff_msg_queue_frame();  // a paused frame counts nothing
        btl_effects_run = true;
        eff_msg_queue_frame();
        EXPECT_EQ(std::pair(shown, btl_show.message_up), std::pair(expected, expected != -1));
    }

    for (int id = 0; id < 65; id++) eff_msg_queue_push(id, 0, 1, false);
    EXPECT_EQ(btl_show.messages.size(), 64u);
    EXPECT_EQ(btl_show.messages[0].delay, 255);
}

}  // namespace
