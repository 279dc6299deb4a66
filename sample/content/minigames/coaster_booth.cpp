// Fenna, who runs the roller coaster.
#include "sample/content/kernel/kernel.h"
#include "sample/content/minigames/booths.h"
#include "sample/content/minigames/coaster.h"

namespace sample {
namespace {

// Read as 16 bits, since the limits go up to 3000. The same value is printed and compared.
constexpr Operand SCORE = wide(saved(2, 0x62));

// The limits in the text come from the constants that result() tests, so what she promises and
// what she does change together. The game starts only after the page about the keys.
Script talk(const Attendant& fenna) {
    const std::string keys = "The cursor keys move the sight.\n" + highlight("Enter") + " fires, " + highlight("P") +
                             " pauses." + NEXT_PAGE +
                             "The beam tires while you hold it,\nso give it a breath now and then.";
    const std::string rules = "Have " + std::to_string(COASTER_GATE_SCORE) +
                              " points by half-way,\nor I pull the brake." + NEXT_PAGE + "Bring home " +
                              std::to_string(COASTER_PRIZE_SCORE) + ",\nand there is a prize.";
    return fenna.choose("The Night Flyer!", {{"Ride", fenna.say(keys).then(fenna.start_game)},
                                             {"What is there to win?", fenna.say(rules)},
                                             {"My supper says no"}});
}

// {FE DE} prints the window's next variable.
Script result(const Attendant& fenna) {
    const Script braked = fenna.say("{FE DE} points. I had to brake you.\nThe lanterns send their thanks.");
    const Script fair =
        fenna.say("{FE DE} points. Not bad at all!\nThe prize begins at " + std::to_string(COASTER_PRIZE_SCORE) + ".");
    // The item is handed over before the words, so the player has it by the time she speaks of it.
    const Script prize =
        Script()
            .item_add(ITEM_WAKEROOT, 1)
            .sound(SOUND_FANFARE)
            .then(fenna.say("{FE DE} points! My poor kites.\nHere, you have earned a " + highlight("Wakeroot") + "."));
    // All three answers print the score, so it is set once ahead of the branches. BELOW leaves out
    // the limit itself: 499 is braked, 500 and 2999 are fair, and 3000 wins the prize.
    return Script()
        .msg_var16(0, 0, SCORE)
        .if_u16(SCORE, BELOW, COASTER_GATE_SCORE, braked,
                Script().if_u16(SCORE, BELOW, COASTER_PRIZE_SCORE, fair, prize));
}

}  // namespace

Booth coaster_booth() {
    // Named fields must stay in the order in which Look declares them.
    constexpr Look FENNA = {.skin = rgb(0xD8A078),
                            .hair = rgb(0x30284C),
                            .eyes = rgb(0x7A4A2A),
                            .shirt = rgb(0xE04858),
                            .scarf = rgb(0xFFF0C8),
                            .trousers = rgb(0x38406C),
                            .boots = rgb(0x45342C)};
    return {FairGame::Coaster, "Fenna", FENNA, talk, result};
}

}  // namespace sample
