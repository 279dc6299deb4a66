// Wystan, who keeps the painted pass and lends the purse to defend it with.
#include "sample/content/minigames/booths.h"
#include "sample/content/minigames/condor.h"

namespace sample {
namespace {

// Builds the two scripts around the battle and keeps the player's own money out of it. talk asks
// whether to fight and whom, writes the choice to STAGE, puts the player's money aside and leaves
// only the lent coins before the game starts. result gives the money back, then reports the counts
// from the saved bytes and pays for a win. What talk puts aside must stay untouched until result
// has run.
constexpr Operand STAGE = saved(1, 0xA9), ROSTER = saved(1, 0xB3);
constexpr Operand UNITS_LEFT = saved(1, 0xAA), ENEMIES_BEATEN = saved(1, 0xAB), LOST = saved(1, 0xAC);
constexpr Operand ENEMIES_LEFT = saved(1, 0xAF);
constexpr int EVERY_UNIT = 3;

// The prize goes by the enemies felled, and not by the challenge: the pause lets the player change the stage.
constexpr int BOUNTY = 25;
// Wide, since 11 felled enemies at 25 a head already make 275, more than a byte holds.
constexpr Operand PRIZE = wide(temp(0x22));

constexpr Operand DECLINED = temp(0x21);

struct Challenge {
    const char* name;
    int stage;
};
constexpr Challenge CHALLENGES[] = {{"A raiding party", 0}, {"A war band", 2}, {"The whole horde", 6}};

// The amount comes as two 16-bit halves, both at their largest. Both callers add coins right
// afterwards and count on starting from nothing.
Script empty_purse() { return Script().money_sub(0xFFFF, 0xFFFF); }

Script talk(const Attendant& wystan) {
    const std::string keys = "I lend you " + std::to_string(CONDOR_PURSE) + " coins.\nLet nobody reach the mill." +
                             NEXT_PAGE + highlight("Enter") + " buys, and gives orders.\n" + highlight("Backspace") +
                             " starts the battle." + NEXT_PAGE + "In it the page keys set the pace,\n" +
                             highlight("P") + " pauses, and " + highlight("H") + " tells the rest.";
    std::vector<Answer> answers;
    for (const Challenge& challenge : CHALLENGES)
        answers.push_back({challenge.name, Script().set_u8(STAGE, challenge.stage)});
    answers.push_back({"None, after all", Script().set_u8(DECLINED, 1)});
    // The player's money has to be read before the purse is emptied, or there would be nothing to
    // give back.
    const Script play = wystan.say(keys)
                            .set_u8(ROSTER, EVERY_UNIT)
                            .money_get(OWN_MONEY_LOW, OWN_MONEY_HIGH)
                            .then(empty_purse())
                            .money_add(CONDOR_PURSE)
                            .then(wystan.start_game);
    // DECLINED is cleared before the question, or an earlier refusal could still stand and keep
    // play from running.
    const Script hold =
        Script().set_u8(DECLINED, 0).then(wystan.choose("Which foe?", answers)).if_u8(DECLINED, EQUALS, 0, play);
    return wystan.choose("Condor Pass!", {{"I will hold it", hold}, {"Let it fall"}});
}

// {FE DE} prints the window's next variable.
Script result(const Attendant& wystan) {
    Script won = Script()
                     .msg_var8(0, 1, UNITS_LEFT)
                     .then(wystan.say("Held! You felled {FE DE},\nand {FE DE} of yours still stand."));
    won.set_u16(PRIZE, ENEMIES_BEATEN).mul_u16(PRIZE, BOUNTY).money_add(PRIZE, 0).sound(SOUND_COINS);
    won.msg_var16(0, 0, PRIZE)
        .then(wystan.say("The purse I take back. At " + std::to_string(BOUNTY) + "\na head, {FE DE} coins are yours."));
    const Script lost = Script()
                            .msg_var8(0, 1, ENEMIES_LEFT)
                            .then(wystan.say("Lost! You felled {FE DE},\nand {FE DE} got at my flour."));
    // What is left of the loan goes before the player's own money returns, and the prize comes on
    // top of that. Variable 0 is filled here because both outcomes print it first.
    return empty_purse()
        .money_add(OWN_MONEY_LOW, OWN_MONEY_HIGH)
        .msg_var8(0, 0, ENEMIES_BEATEN)
        .if_u8(LOST, EQUALS, 0, won, lost);
}

}  // namespace

Booth condor_booth() {
    constexpr Look WYSTAN = {.skin = rgb(0xE8B490),
                             .hair = rgb(0xC05828),
                             .eyes = rgb(0x486888),
                             .shirt = rgb(0xE89830),
                             .scarf = rgb(0xF8F0E0),
                             .trousers = rgb(0x584838),
                             .boots = rgb(0x382C28)};
    return {FairGame::Condor, "Wystan", WYSTAN, talk, result};
}

}  // namespace sample
