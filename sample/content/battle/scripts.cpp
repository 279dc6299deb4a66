#include "sample/content/battle/scripts.h"

#include "sample/content/battle/battlefield.h"
#include "sample/content/battle/moves.h"
#include "sample/formats/battle_header.h"
#include "sample/formats/battle_script.h"

namespace sample {
namespace {

enum PartyScript {
    STANDS,
    IS_WEAK,
    LIES,
    STEPS_FORWARD,
    CHANGES_BACK = STEPS_FORWARD,  // for a changed shape, which never takes that step
    STEPS_BACK,
    IS_HURT,
    IS_HURT_BADLY,
    IS_THROWN,
    DODGES,
    COVERS,
    LEARNS,
    CHEERS = 12,
    RUNS_ON_THE_SPOT,
    RUNS_OFF,
    IS_SHAKEN,
    HAS_CHANGED_BACK = HAS_CHANGED_SHAPE + 1,
    IS_STRUCK_DOWN,
    GUARDS,
    FIRST_BLOW,
    BLOW_AT_ALL,
    LEAPING_BLOW = 28,
    CASTS,
    USES_SKILL,
    SUMMONS,
    GIVES_ITEM,
    THROWS_ITEM,
    FIRST_PAIRED_BLOW,
    LAST_PAIRED_BLOW = 45,
};

constexpr int FROG_HURT = IS_HURT;
constexpr int LOW_HOP = 1, FLIGHT_FRAMES = 4, FALL_FRAMES = 3, LEAP_HEIGHT = -900;
constexpr int CUT_TO_HOME_VIEW = 60;
constexpr int COVERED_DISTANCE = 250;

// ---- Reactions

Bytes party_reaction(Move move) { return BattleScript().play(move).face_by_layout().end(); }
Bytes enemy_reaction(Move move) { return BattleScript().play(move).die_if_down().face_by_layout().end(); }
Bytes idling(Move move) { return BattleScript().play(move).idle(); }

Bytes covering() {
    return BattleScript()
        .take_place_of_covered(COVERED_DISTANCE)
        .play(MOVE_GUARD)
        .send_covered_home()
        .go_home()
        .face_by_layout()
        .end();
}

// ---- Blows

BattleScript approaching(const Manner& manner) {
    BattleScript script;
    if (manner.approach == Approach::Run) script.run_to_focus(manner.reach, RUN_FRAMES).play(MOVE_RUN);
    if (manner.approach == Approach::Hop) script.hop_to_focus(manner.reach, LOW_HOP).play(MOVE_RUN);
    return script.play(MOVE_WIND_UP);
}

BattleScript leaping(const Manner& manner) {
    if (manner.approach == Approach::None) return approaching(manner);
    BattleScript script;
    // Only the view of the whole field is high enough for a giant in the air.
    if (manner.giant) script.camera_shot(CUT_TO_HOME_VIEW);
    return script
        .jump_to_focus(manner.reach, manner.giant ? LEAP_HEIGHT / 2 : LEAP_HEIGHT, LEAP_FRAMES - FALL_FRAMES - 1,
                       FALL_FRAMES)
        .play(MOVE_LEAP);
}

Bytes blow(const Manner& manner, const BattleScript& approach, Move strike) {
    const bool from_afar = manner.approach == Approach::None;
    BattleScript script = BattleScript().face_focus();
    if (manner.pulls_face) script.blend_list(0);
    script.then(approach).sound_after(0, manner.sound);
    // A quick strike's trail would be a single flat triangle.
    if (manner.trail_part && strike == MOVE_SWEEP) script.trail(manner.trail_part, manner.trail_length, 128, 104, 8);
    script.hit_after(from_afar ? FLIGHT_FRAMES : strike == MOVE_SWEEP ? 2 : 0).play(strike);
    if (!from_afar) script.move_home(0, RETURN_FRAMES);
    return script.play(MOVE_RETURN).go_home().face_by_layout().end();
}

// It turns aside a little, so that the right hand comes down on the victim.
Bytes lifting(const Manner& manner) {
    constexpr int ASIDE = 250;
    BattleScript script = BattleScript().face_focus().show_name().turn(ASIDE, RUN_FRAMES).then(approaching(manner));
    script.play(MOVE_STRIKE).pick_up(manner.hand).hit_after(SHAKE_FRAMES - 2).play(MOVE_SWEEP).drop();
    return script.move_home(0, RETURN_FRAMES).play(MOVE_RETURN).go_home().face_by_layout().end();
}

Bytes making_off() {
    constexpr int HALF_TURN = 2048, STRIDES = 4, SPEED = 230;
    BattleScript script = BattleScript().face_home().turn(HALF_TURN, 4).run_away(-SPEED, STRIDES * RUN_FRAMES);
    for (int stride = 0; stride < STRIDES; stride++) script.play(MOVE_RUN);
    return script.vanish().end();
}

// ---- What an effect program shows

BattleScript stepping_out() {
    return BattleScript().preload_effect().face_focus().play(MOVE_STEP_FORWARD).step_forward();
}
Bytes stepping_in(BattleScript script) { return script.play(MOVE_STEP_BACK).go_home().face_by_layout().end(); }

BattleScript conjuring() {
    return BattleScript()
        .show_name()
        .play(MOVE_CAST_BEGIN)
        .play(MOVE_CAST_HOLD)
        .play(MOVE_CAST_HOLD)
        .start_effect()
        .play(MOVE_CAST_RELEASE);
}

Bytes casting(Aura aura) { return stepping_in(stepping_out().aura(aura).then(conjuring())); }

Bytes using_item(Move move) {
    BattleScript script = BattleScript().preload_effect().face_focus().show_name().play(MOVE_DRAW_ITEM);
    return script.start_item_effect().play(move).face_by_layout().end();
}

}  // namespace

std::vector<Bytes> party_scripts(const Manner& manner) {
    std::vector<Bytes> scripts(PARTY_SCRIPTS, BattleScript().end());
    scripts[STANDS] = idling(MOVE_STAND);
    scripts[IS_WEAK] = idling(MOVE_WEAK);
    scripts[LIES] = BattleScript().play(MOVE_FALL).repeat(MOVE_LIE);
    scripts[STEPS_FORWARD] = BattleScript().play(MOVE_STEP_FORWARD).step_forward().make_home_here().end();
    scripts[STEPS_BACK] = BattleScript().play(MOVE_STEP_BACK).step_back().make_home_here().end();

    scripts[IS_HURT] = scripts[IS_SHAKEN] = scripts[LEARNS] = party_reaction(MOVE_FLINCH);
    scripts[IS_HURT_BADLY] = scripts[IS_THROWN] = scripts[IS_STRUCK_DOWN] = party_reaction(MOVE_STAGGER);
    scripts[DODGES] = party_reaction(MOVE_DODGE);
    scripts[GUARDS] = party_reaction(MOVE_GUARD);
    scripts[COVERS] = covering();
    scripts[HAS_CHANGED_SHAPE] = BattleScript().go_home().play(MOVE_CHEER).face_by_layout().end();
    // A shape fades away on its knees, and its member comes back so. Only then somebody falls. MOVE_WEAK and a frame
    // are as long as the fade.
    scripts[HAS_CHANGED_BACK] = BattleScript().go_home().play(MOVE_WEAK).face_by_layout().end();
    if (manner.changed_shape)
        scripts[CHANGES_BACK] =
            BattleScript().fade_out().play(MOVE_WEAK).wait(1).change_shape(OWN_SHAPE, HAS_CHANGED_BACK);

    scripts[CHEERS] = BattleScript().face_home().play(MOVE_CHEER).repeat(MOVE_CHEER_HOLD);
    scripts[RUNS_ON_THE_SPOT] = idling(MOVE_FLEE);
    scripts[RUNS_OFF] = BattleScript().face_home().run_away(230, 28).repeat(MOVE_FLEE);

    const Bytes at_one = blow(manner, approaching(manner), MOVE_STRIKE),
                at_all = blow(manner, approaching(manner), MOVE_SWEEP);
    for (int index = FIRST_BLOW; index < LEAPING_BLOW; index++) scripts[index] = index == BLOW_AT_ALL ? at_all : at_one;
    for (int index = FIRST_PAIRED_BLOW; index <= LAST_PAIRED_BLOW; index++)
        scripts[index] = index % 2 ? at_all : at_one;
    scripts[LEAPING_BLOW] = blow(manner, leaping(manner), MOVE_STRIKE);

    scripts[CASTS] = casting(AURA_SPELL);
    scripts[USES_SKILL] = casting(AURA_SKILL);
    scripts[SUMMONS] = casting(AURA_SUMMON);
    scripts[GIVES_ITEM] = using_item(MOVE_OFFER);
    scripts[THROWS_ITEM] = using_item(MOVE_THROW);
    std::fill(scripts.begin() + FIRST_LIMIT_SCRIPT, scripts.end(), casting(AURA_LIMIT));
    return scripts;
}

std::vector<Bytes> enemy_scripts(const Manner& manner) {
    std::vector<Bytes> scripts(ENEMY_SCRIPTS, blow(manner, approaching(manner), MOVE_STRIKE));
    scripts[ENEMY_STANDS] = idling(MOVE_STAND);
    // The blow that ends a frog's spell leaves the enemy in its own shape, with the frog's reaction still to play.
    scripts[ENEMY_HURT] = scripts[FROG_HURT] = enemy_reaction(MOVE_FLINCH);
    scripts[ENEMY_DODGES] = enemy_reaction(MOVE_DODGE);
    scripts[ENEMY_EFFECT] = BattleScript().preload_effect().face_focus().then(conjuring()).face_by_layout().end();
    scripts[ENEMY_SECOND_BLOW] = blow(manner, BattleScript().show_name().then(leaping(manner)), MOVE_STRIKE);
    scripts[ENEMY_MAKES_OFF] = making_off();
    if (manner.hand) scripts[ENEMY_LIFTS] = lifting(manner);
    return scripts;
}

std::vector<Bytes> frog_scripts(const Manner& manner) {
    std::vector<Bytes> scripts = party_scripts(manner);
    for (auto [index, move] :
         {std::pair<int, Move>(ENEMY_HURT, MOVE_FLINCH), {ENEMY_DODGES, MOVE_DODGE}, {FROG_HURT, MOVE_FLINCH}})
        scripts[index] = BattleScript().by_side(scripts[index], enemy_reaction(move));
    return scripts;
}

}  // namespace sample
