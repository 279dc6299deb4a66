// What each enemy can do and how it thinks.
#include "sample/content/battle/enemies.h"

#include <bit>

#include "sample/content/kernel/kernel.h"

namespace sample {
namespace {
using namespace deeds;

enum ScriptCommand { CAST = 2, USE_SKILL = 13, USE_OWN_ATTACK = 32, CALL_SECTION = 34, AWAIT_MESSAGES = 36 };

constexpr AiVariable NEXT_IN_TURN = ai_local(0);
constexpr int ANYBODYS_ACCURACY = 95;

constexpr Affinity affinity(AffinityClass reaction, unsigned element) { return {reaction, std::countr_zero(element)}; }

AiValue somebody() { return any_of(AI_FOES); }

// One of the kernel's attacks, which the enemy must list to have a script for it.
void add_borrowed(Enemy& enemy, int id) {
    constexpr int IMPS_WHEEL = FIRST_SKILL_ATTACK + 21;  // its hand goes round everybody
    const CameraSelector camera = id == IMPS_WHEEL ? CAMERA_WHOLE_FIELD : CAMERA_MONSTER_ATTACK;
    enemy.attacks.push_back({.id = id, .script = ENEMY_EFFECT, .camera = camera});
}

// Its second attack one time in `chances`, otherwise its first.
AiScript mostly_the_first(const Enemy& enemy, int chances) {
    return AiScript().when(one_in(chances), uses(enemy, 1, somebody()), uses(enemy, 0, somebody()));
}

Creature mossling() {
    Enemy it = {.id = MOSSLING, .name = "Mossling", .level = 3, .hp = 60, .mp = 10, .strength = 12, .defence = 4};
    it.dexterity = 35;
    it.affinities = {affinity(WEAK_TO, FIRE)};
    it.exp = 16, it.ap = 4, it.money = 12;
    it.loot = {{ITEM_SALVE, 16}, {ITEM_SALVE, 32, true}};
    it.whittled_into = ITEM_SALVE;
    add_blow(it, "Bump", blow(FOE, 16));
    add_blow(it, "Tumble", blow(FOE, 22), ENEMY_SECOND_BLOW);
    it.mind = {{AI_TURN, mostly_the_first(it, 4)}};
    return {it, MOSSLING};
}

Creature duskmoth() {
    Enemy it = {.id = DUSKMOTH, .name = "Duskmoth", .level = 4, .hp = 45, .mp = 20, .strength = 10, .magic = 4};
    it.evade = 8;
    it.affinities = {affinity(WEAK_TO, WIND), affinity(IGNORES, EARTH)};
    it.exp = 20, it.ap = 5, it.money = 18;
    it.loot = {{ITEM_DEWDROP, 6}, {ITEM_DEWDROP, 24, true}};
    it.whittled_into = ITEM_DEWDROP;
    add_blow(it, "Flutter", blow(FOE, 16));
    add_show(it, "Wing Dust", spell(FOE, 4).inflicts(DAZZLED, 32), 111);
    it.mind = {{AI_TURN, mostly_the_first(it, 3)}};
    return {it, DUSKMOTH};
}

// It goes for the weakest, and may turn on whoever strikes it.
Creature thornback() {
    Enemy it = {.id = THORNBACK, .name = "Thornback", .level = 5, .hp = 110, .strength = 18, .defence = 12};
    it.dexterity = 30;
    it.affinities = {affinity(WEAK_TO, FROST)};
    it.exp = 38, it.ap = 8, it.money = 30;
    it.loot = {{ITEM_WAKEROOT, 8}, {FIRST_ARMOUR + ARMOUR_SCALE, 12, true}};
    add_blow(it, "Gore", blow(FOE, 18));
    add_blow(it, "Bristle", blow(FOE, 8), ENEMY_SECOND_BLOW);
    it.mind = {{AI_TURN, uses(it, 0, any_of(lowest_in(among(AI_FOES, AI_HP))))},
               {AI_HIT_BY_BLOW, AiScript().when(one_in(3), uses(it, 1, own(AI_LAST_ATTACKER)))}};
    return {it, THORNBACK};
}

Creature strawman(int id, const char* name, AffinityClass to_fire, float hue) {
    Enemy it = {.id = id, .name = name, .level = 20, .hp = 29999, .mp = 999, .strength = 5};
    it.affinities = {affinity(to_fire, FIRE)};
    it.proof_against = to_fire == IGNORES ? FALLEN | STONE : 0;
    it.exp = it.ap = it.money = 1;
    it.loot = {{ITEM_SALVE, 63, true}};
    add_blow(it, "Flop", blow(FOE, 16));
    return {it, STRAWMAN, NONE, hue};
}

// Half beaten, it swells and casts a spell at all, and from then on it picks people up. It has last words.
Creature warden() {
    constexpr AiVariable HAS_RAGED = ai_local(1);
    Enemy it = {.id = BARROW_WARDEN, .name = "Barrow Warden", .level = 10, .hp = 900, .mp = 200, .strength = 26};
    it.defence = it.magic_defence = 16, it.magic = 10, it.dexterity = 45;
    it.affinities = {affinity(WEAK_TO, SUNLIGHT), affinity(RESISTS, FROST), affinity(IGNORES, WEIGHT)};
    it.proof_against = FALLEN | STONE | HARDENING | FROG | SMALL | MUDDLED;
    it.exp = 400, it.ap = 60, it.money = 500;
    it.loot = {{FIRST_WEAPON + WEAPON_EEL_SPEAR, 63}};
    add_blow(it, "Stone Fist", blow(FOE, 20));
    add_blow(it, "Backhand", blow(FOE, 12).adding(CHANGES_ROW), ENEMY_SECOND_BLOW);
    add_show(it, "Barrow Fire", spell(ALL_FOES, 12).of(FIRE), 117);
    add_blow(it, "Shakedown", blow(FOE, 16), ENEMY_LIFTS);
    it.attacks.back().attack.effect.presentation = 0;  // no plain blow, or somebody would step in too late
    for (EnemyAttack& attack : it.attacks) attack.camera = CAMERA_WHOLE_FIELD;  // seen from close by, it has no head
    AiScript rage = AiScript().set(HAS_RAGED, 1).say("The barrow glows from within").set_for(AI_SELF, AI_SIZE, 20);
    rage.act(AWAIT_MESSAGES, 0).then(uses(it, 2, AI_FOES));
    const AiScript blows = mostly_the_first(it, 3);
    const AiScript raging = AiScript().when(one_in(3), uses(it, 3, somebody()), blows);
    AiScript turn =
        AiScript().when(HAS_RAGED, raging, AiScript().when(below(own(AI_HP) * 2, own(AI_MAX_HP)), rage, blows));
    it.mind = {{AI_TURN, turn}, {AI_FALLS, AiScript().say("The warden lies down at last")}};
    return {it, BARROW_WARDEN};
}

// Now and then one calls on the whole pack to bite.
Creature barrow_hound() {
    constexpr int CALLED = 8;
    Enemy it = {.id = BARROW_HOUND, .name = "Barrow Hound", .level = 7, .hp = 130, .strength = 20, .defence = 10};
    it.affinities = {affinity(FELLED_BY, HEALING), affinity(RESTORED_BY, POISON)};
    it.exp = 50, it.ap = 10, it.money = 40;
    add_blow(it, "Cold Bite", blow(FOE, 16).with(DRAINING));
    add_blow(it, "Grave Breath", blow(FOE, 10).inflicts(VENOM, 60), ENEMY_SECOND_BLOW);
    AiScript call = AiScript().say("A howl goes up").set(AI_TARGETS, AI_FRIENDS).act(CALL_SECTION, CALLED);
    it.mind = {{AI_TURN, AiScript().when(one_in(4), call, mostly_the_first(it, 3))}, {CALLED, uses(it, 0, somebody())}};
    return {it, THORNBACK, NONE, 190};
}

// He makes off with what he has got, and the battle is over. As a frog he has to stay.
Creature footpad() {
    constexpr int MAKES_OFF = 3;
    Enemy it = {.id = FOOTPAD, .name = "Footpad", .level = 6, .hp = 240, .strength = 14, .dexterity = 60, .evade = 5};
    it.exp = 60, it.ap = 10, it.money = 120;
    it.loot = {{FIRST_ACCESSORY + ACCESSORY_KNOT, 40, true}, {ITEM_SALVE, 63, true}, {ITEM_RALLY_HORN, 63}};
    it.whittled_into = FIRST_WEAPON + WEAPONS_TO_THROW[5];
    add_blow(it, "Cutpurse", blow(FOE, 8).adding(STEALS_COINS));
    add_blow(it, "Pickpocket", blow(FOE, 0).adding(STEALS_AN_ITEM));
    add_blow(it, "Backstab", blow(FOE, 12).adding(FROM_BEHIND), ENEMY_SECOND_BLOW);
    add_blow(it, "Make Off", deed(SELF).adding(ENDS_THE_BATTLE), ENEMY_MAKES_OFF);
    AiScript turn = AiScript().when(equal(NEXT_IN_TURN, MAKES_OFF), AiScript().say("\"You have been most generous!\""));
    turn.then(uses_all_in_turn(it));
    it.mind = {{AI_TURN, AiScript().when(own(ai_status(std::countr_zero(FROG))), uses(it, 0, AI_FOES), turn)}};
    return {it, NONE, PELL, 150};
}

// It has all the tricks that nobody else has, and keeps the worst for the end of its round. Its captives go free when
// its next turn comes.
Creature tallyman() {
    Enemy it = {.id = TALLYMAN, .name = "Tallyman", .level = 8, .hp = 1500, .mp = 100, .strength = 10, .magic = 4};
    it.dexterity = 90;
    it.exp = 200, it.ap = 30, it.money = 77;
    add_show(it, "Tally Up", deed(FOE, KILL_COUNT, 1), 46);
    add_show(it, "Clock Watch", deed(FOE, PLAY_TIME, 1), 47);
    add_show(it, "Fair Shares", deed(ALL_FOES, SHARED_OUT, 60), 23);
    it.attacks.back().attack.impact_presentation = SOUND_THUMP;  // the show makes no sound of its own
    add_show(it, "Black Mark", deed(FOE).inflicts(MARKED | WANING), 54);
    add_blow(it, "Sidestep", blow(FOE, 8).adding(OWN_EVADE_BY, 150));
    add_blow(it, "Warm Up", blow(FOE, 8).adding(OWN_ATTACK_BY, 130), ENEMY_SECOND_BLOW);
    add_show(it, "Slow Set", deed(FOE).inflicts(HARDENING), 87);
    add_show(it, "In Pawn", deed(FOE).inflicts(CAPTIVE), 51);
    add_show(it, "Orb Tax", deed(FOE, ORBS_WORN, 1), 53);
    add_show(it, "Write Off", deed(FOE).inflicts(FALLEN).adding(SWALLOWS_A_MEMBER), 52);
    add_show(it, "Turn Out", deed(FOE).inflicts(FALLEN).adding(BLOWS_A_MEMBER_AWAY), 48);

    AiScript free_captives = AiScript().set_for(AI_PARTY, ai_status(std::countr_zero(CAPTIVE)), 0);
    AiScript greet = AiScript().story_read(TALLY_STORY_BYTE);
    greet.when(equal(AI_STORY_BYTE, 0), AiScript().say("\"A new name for my book!\""),
               AiScript().say("\"You again. I have you down already.\""));
    greet.when(below(AI_STORY_BYTE, 255), AiScript().set(AI_STORY_BYTE, AI_STORY_BYTE + 1));
    it.mind = {{AI_START, greet.story_write(TALLY_STORY_BYTE)},
               {AI_TURN, AiScript(free_captives).then(uses_all_in_turn(it))},
               {AI_FALLS, free_captives}};
    return {it, NONE, CORVIN, 200};
}

// Each has twelve of the skills, too feeble to hurt much. The pupil is whoever stands first, and is raised when fallen.
Creature teacher(int id, const char* name, int first_skill, int character) {
    constexpr int LESSONS = 12;
    Enemy it = {.id = id, .name = name, .level = 1, .hp = 400, .mp = 9999, .strength = 4, .dexterity = 70};
    it.proof_against = FALLEN;
    it.exp = 30, it.ap = 20, it.money = 10;
    add_blow(it, "Rap", blow(FOE, 16));
    add_borrowed(it, SPELL_RECALL);
    for (int lesson = 0; lesson < LESSONS; lesson++) add_borrowed(it, FIRST_SKILL_ATTACK + first_skill + lesson);

    AiScript teach = AiScript()
                         .set(AI_TARGETS, AI_FOES & ~(AI_FOES - 1))
                         .act(USE_SKILL, NEXT_IN_TURN + (FIRST_SKILL_ATTACK + first_skill))
                         .set(NEXT_IN_TURN, (NEXT_IN_TURN + 1) % LESSONS);
    AiScript raise = AiScript().set(AI_TARGETS, any_of(AI_FALLEN_FOES)).act(CAST, SPELL_RECALL);
    it.mind = {{AI_TURN, AiScript().when(AI_FALLEN_FOES, raise, teach)}};
    return {it, NONE, character, 120};
}

// His last deed is the show in which he breaks up, and which needs him in the first place of his formation. Who coaxed
// him could ask for it at any time.
Creature winged_king() {
    constexpr int BREAKS_UP = 147;
    Enemy it = {.id = WINGED_KING, .name = "Winged King", .level = 9, .hp = 600, .strength = 18, .magic = 8};
    it.dexterity = 40;
    it.proof_against = FALLEN | STONE | HARDENING | FROG | SMALL | COAXED;
    it.exp = 331, it.ap = 50, it.money = 331;
    add_blow(it, "Sceptre", blow(FOE, 16));
    add_show(it, "King's Ire", spell(ALL_FOES, 8), 117);
    add_show(it, "Unmade", deed(ALL_FOES), BREAKS_UP);
    it.mind = {{AI_TURN, mostly_the_first(it, 3)}, {AI_FALLS, uses(it, 2, AI_FOES)}};
    return {it};
}

}  // namespace

void add_blow(Enemy& enemy, const char* name, const Deed& deed, EnemyScript script) {
    Attack attack = attack_of(deed.hitting(ANYBODYS_ACCURACY), NONE, CAMERA_MONSTER_ATTACK);
    attack.impact_effect = 43;  // a burst
    attack.impact_presentation = SOUND_THUMP;
    enemy.attacks.push_back({attack_id(enemy.id, enemy.attacks.size()), name, attack, script, CAMERA_MONSTER_ATTACK});
}

void add_show(Enemy& enemy, const char* name, const Deed& deed, int program) {
    Attack attack = attack_of(deed, program, CAMERA_WHOLE_FIELD);
    enemy.attacks.push_back({attack_id(enemy.id, enemy.attacks.size()), name, attack, ENEMY_EFFECT, attack.camera});
}

AiScript uses(const Enemy& enemy, const AiValue& index, const AiValue& targets) {
    return AiScript().set(AI_TARGETS, targets).act(USE_OWN_ATTACK, index + attack_id(enemy.id, 0));
}

// An attack for one foe picks its own among those it is given.
AiScript uses_all_in_turn(const Enemy& enemy) {
    return uses(enemy, NEXT_IN_TURN, AI_FOES).set(NEXT_IN_TURN, (NEXT_IN_TURN + 1) % int(enemy.attacks.size()));
}

std::vector<Creature> creatures() {
    std::vector<Creature> all = {
        mossling(),
        duskmoth(),
        thornback(),
        strawman(STRAWMAN, "Dry Straw Man", WEAK_TO, 0),
        strawman(KILN_STRAWMAN, "Kiln Straw Man", ABSORBS, -40),
        strawman(WET_STRAWMAN, "Wet Straw Man", IGNORES, 150),
        warden(),
        barrow_hound(),
        winged_king(),
        footpad(),
        tallyman(),
        teacher(OLD_TEACHER, "Hedge Master", 0, WICK),
        teacher(YOUNG_TEACHER, "Hedge Mistress", 12, ODILE),
    };
    for (int number = 0; number < MUMMER_COUNT; number++) all.push_back(mummer(number));
    std::ranges::copy(great_players(), std::back_inserter(all));
    return all;
}

void add_enemy_models(Game& game) {
    const std::vector<Creature> all = creatures();
    add_pieces(game, all.size(), [&](Game& piece, size_t index) {
        const Creature& creature = all[index];
        if (creature.enemy.id < MONSTER_KINDS) return;  // the battlefield has those
        if (creature.monster != NONE)
            add_monster_model(piece, creature.enemy.id, Monster(creature.monster), creature.hue);
        else if (creature.character != NONE)
            add_person_model(piece, creature.enemy.id, creature.character, creature.hue);
    });
}

}  // namespace sample
