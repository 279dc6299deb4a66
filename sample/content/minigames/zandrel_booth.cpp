// Osric, who takes the bets and lends a bird.
#include "sample/content/minigames/booths.h"
#include "sample/content/minigames/zandrel.h"
#include "sample/formats/text.h"

namespace sample {
namespace {

// What the race reads and writes.
constexpr Operand race_byte(int index) { return saved(3, index); }
constexpr Operand COURSE = race_byte(0x07), NO_BETTING = race_byte(0x08), RIDES = race_byte(0x09);
constexpr Operand DASH_SPEED = wide(race_byte(0x0A)), TOP_SPEED = wide(race_byte(0x0C));
constexpr Operand ACCELERATION = race_byte(0x0E), COOPERATION = race_byte(0x0F), INTELLIGENCE = race_byte(0x10);
constexpr Operand BIRD_KIND = race_byte(0x11);
constexpr Operand MIRROR = race_byte(0x16), CLASS = race_byte(0x17), PLACE = race_byte(0x19);
constexpr Operand STAMINA = wide(race_byte(0x1A)), PRIZE = race_byte(0x1C);
constexpr Operand FEED_ON_THE_ISLAND = saved(4, 0x89);  // BIRD_LEVEL in the island's script
constexpr int NAME_LENGTH = 6, NO_PRIZE = 0xFF;
constexpr Operand NAME_END = race_byte(NAME_LENGTH);  // 0 until the bird is given a name

constexpr Operand PLACE_TOLD = temp(0x20), DECLINED = temp(0x21), WON = temp(0x22);
constexpr int COINS_OF_CLASS[] = {600, 1200, 1800, 3000};

// By the number that the race gives for a winning card, named as on its screens.
constexpr const char* PRIZES[] = {"Grand Cup",    "Gold Cup",    "Silver Cup", "Copper Cup",  "Red Sash",
                                  "Blue Sash",    "Green Sash",  "White Sash", "Gold Plume",  "Moon Shield",
                                  "Silver Plume", "Star Shield", "Oak Wreath", "Bay Wreath",  "Rosette",
                                  "Cockade",      "Paper Hat",   "Red Ribbon", "Blue Ribbon", "Ivy Wreath",
                                  "Gold Medal",   "Tin Medal",   "Clay Medal", "Pink Ribbon"};

Script saddle_the_bird() {
    Script script, usual_name;
    for (int index = COURSE.value; index < PRIZE.value; index += 2) script.set_u16(wide(race_byte(index)), 0);
    for (int index = 0; uint8_t letter : encode_text("Saffry", NAME_LENGTH))
        usual_name.set_u8(race_byte(index++), letter);
    script.if_u8(NAME_END, EQUALS, 0, usual_name);
    script.set_u8(ACCELERATION, LENT_ACCELERATION).set_u8(COOPERATION, LENT_COOPERATION);
    script.set_u8(BIRD_KIND, FEED_ON_THE_ISLAND);  // its colour, and the ground that it likes
    return script.set_u8(INTELLIGENCE, LENT_INTELLIGENCE).set_u8(PRIZE, NO_PRIZE);
}

Script choose_race(const Attendant& osric) {
    constexpr const char* CLASSES[] = {"Clover Stakes", "Harbour Plate", "Ember Trophy", "Lantern Crown"};
    std::vector<Answer> classes;
    for (int number = 0; const auto& [top_speed, dash_speed, stamina] : LENT_BIRDS) {
        Script script = Script().set_u8(CLASS, number).set_u16(TOP_SPEED, top_speed).set_u16(DASH_SPEED, dash_speed);
        classes.push_back({CLASSES[number++], script.set_u16(STAMINA, stamina)});
    }
    return osric
        .choose("Which course?", {{"The meadows, long"},
                                  {"The dusk run, short", Script().set_u8(COURSE, 1)},
                                  {"None, after all", Script().set_u8(DECLINED, 1)}})
        .if_u8(DECLINED, EQUALS, 0, osric.choose("Which class?", classes).then(osric.start_game));
}

Script talk(const Attendant& osric) {
    const std::string bet_keys = "Buy up to three cards. One wins\nif its two birds are first home." +
                                 std::string(NEXT_PAGE) +
                                 "One is 100 coins, and 200, 300 or\n500 in the greater classes." + NEXT_PAGE +
                                 highlight("P") + " starts the race. Once two\nare home, it skips the rest.";
    const std::string ride_keys = highlight("H") + " takes the reins. Then\nthe cursor keys steer." + NEXT_PAGE +
                                  highlight("Tab") + " and " + highlight("Backspace") + "\nset the pace. " +
                                  highlight("Enter") + " dashes." + NEXT_PAGE + highlight("T") + " and " +
                                  highlight("Page Down") + " in turn\ngive the bird its wind back.";
    const auto offer = [&](const std::string& words, Script setting, const std::string& keys) {
        return Answer{words, setting.then(osric.say(keys))};
    };
    const Answer bet = offer("Bet", {}, bet_keys), ride = offer("Ride", Script().set_u8(RIDES, 1), ride_keys);
    const Answer mirror = offer("Race the Shadow", Script().set_u8(NO_BETTING, 1).set_u8(MIRROR, 1),
                                "No cards on this one. He has\nyour bird, only better.");

    // The race follows every answer but the last, and is written once.
    const Answer no = {"Not today", Script().set_u8(DECLINED, 1)};
    return saddle_the_bird()
        .set_u8(DECLINED, 0)
        .if_u8(RIDE_WON, EQUALS, 0, osric.choose("Zandrel races!", {bet, ride, no}),
               osric.choose("Zandrel races!", {bet, ride, mirror, no}))
        .if_u8(DECLINED, EQUALS, 0, choose_race(osric));
}

// {FE DE} prints the window's next variable.
Script result(const Attendant& osric) {
    Script pay = Script().sound(SOUND_COINS), prize;
    for (int number = 0; int coins : COINS_OF_CLASS)
        pay.if_u8(CLASS, EQUALS, number++,
                  Script().money_add(coins).then(
                      osric.say("That makes " + highlight(std::to_string(coins) + " coins") + " for you.")));
    for (int number = 0; const char* name : PRIZES)
        prize.if_u8(PRIZE, EQUALS, number++,
                    osric.say("The " + highlight(name) + " is yours!\nI buy it back at once."));

    const Script won = Script().set_u8(WON, 1);
    const Script bet =
        Script().if_u8(PRIZE, EQUALS, NO_PRIZE, osric.say("The two that came in first are on\nno card of yours."), won);
    const Script ride =
        Script().if_u8(PLACE, EQUALS, 0, Script(won).set_u8(RIDE_WON, 1).then(osric.say("First place! What a ride.")),
                       osric.say("Place {FE DE}. Keep to the inside,\nand dash on the last leg."));
    return Script()
        .set_u8(PLACE_TOLD, PLACE)
        .inc_u8_sat(PLACE_TOLD)
        .msg_var8(0, 0, PLACE_TOLD)
        .set_u8(WON, 0)
        .if_u8(RIDES, EQUALS, 0, bet, ride)
        .if_u8(WON, EQUALS, 1, prize.then(pay));
}

}  // namespace

Booth zandrel_booth() {
    constexpr Look OSRIC = {.skin = rgb(0xF0C098),
                            .hair = rgb(0x987040),
                            .eyes = rgb(0x406848),
                            .shirt = rgb(0x389058),
                            .scarf = rgb(0xF8C840),
                            .trousers = rgb(0xD8D0B8),
                            .boots = rgb(0x583820),
                            .cropped = true};
    return {FairGame::Race, "Osric", OSRIC, talk, result};
}

}  // namespace sample
