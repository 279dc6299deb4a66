// Hald, who lends the submarine.
#include <algorithm>

#include "sample/content/minigames/booths.h"

namespace sample {
namespace {

constexpr Operand MISSION = saved(4, 0x5D), RESULT = saved(4, 0x5E);

constexpr struct {
    const char* name;
    int pay;
} MISSIONS[] = {{"The chase", 300}, {"The three sounds", 600}, {"The canyons", 900},
                {"The basin", 500}, {"The pillars", 1200},     {"The ridges", 1500}};

std::string keys() {
    return "The cursor keys steer. " + highlight("Space") + " and\n" + highlight("Backspace") + " change your speed." +
           NEXT_PAGE + highlight("Page Up") + " rises, " + highlight("C") + " sinks.\n" + highlight("T") + " and " +
           highlight("Page Down") + " change the view." + NEXT_PAGE +
           "Two pings find a craft. Turn to it\nuntil its box is red." + NEXT_PAGE + "Only then will " +
           highlight("Tab") + " fire.\n" + highlight("P") + " pauses, and shows the keys." + NEXT_PAGE +
           "Stuck on a rock? Go astern.\nThe pink columns carry mines.";
}

Script talk(const Attendant& hald) {
    std::vector<Answer> answers;
    for (int number = 0; const auto& mission : MISSIONS) {
        const std::string order =
            number == 0 ? "Sink the red leader right behind\nyou. Ten minutes, no giving up!"
                        : "Sink them all in ten minutes.\nTo give up: pause, then " + highlight("H") + ".";
        answers.push_back({mission.name, hald.say(order).set_u8(MISSION, number++).then(hald.start_game)});
    }
    // The first can't be given up. Where the hand stands, it would shut in whoever only presses Enter.
    std::ranges::rotate(answers, answers.begin() + 1);
    answers.push_back({"None, after all"});
    const Script dive = hald.say("A craft must be pinged twice and\nlie ahead before you can shoot.")
                            .then(hald.choose("Which waters?", answers));
    return hald.choose("The Deep Lantern!",
                       {{"Dive", dive}, {"How is she steered?", hald.say(keys())}, {"I like it dry"}});
}

Script result(const Attendant& hald) {
    Script paid;
    for (int number = 0; const auto& mission : MISSIONS) {
        const Script praise =
            hald.say("Well hunted, captain!\nYour pay comes to " + highlight(std::to_string(mission.pay)) + ".");
        paid.if_u8(MISSION, EQUALS, number++, Script().money_add(mission.pay).sound(SOUND_COINS).then(praise));
    }
    return Script().if_u8(RESULT, EQUALS, 1, paid, hald.say("They are still down there.\nDry off, and come again."));
}

}  // namespace

Booth submarine_booth() {
    constexpr Look HALD = {.skin = rgb(0xE0B090),
                           .hair = rgb(0xD8D8D0),
                           .eyes = rgb(0x386888),
                           .shirt = rgb(0x284878),
                           .scarf = rgb(0xFFD030),
                           .trousers = rgb(0xC8C0A8),
                           .boots = rgb(0x282830)};
    return {FairGame::Submarine, "Hald", HALD, talk, result};
}

}  // namespace sample
