// Scripted play: a test lists what a player would wait for and do, and play() runs the whole game through that list,
// in a process of its own, unseen and on the virtual clock. README.md beside this file shows how.
#pragma once

#include <gtest/gtest.h>

#include <source_location>

#include "engine/config.h"
#include "state/modes.h"
#include "tests/road/player.h"
#include "tests/support/buttons.h"
#include "tests/support/files.h"
#include "tests/support/shared.h"

struct RoadRun {
    int status = -1;     // what the game's entry answered
    std::string log;     // every line, whatever the log switches say
    std::string errors;  // what went to stderr
};

inline bool contains(const std::string& text, const std::string& part) { return text.find(part) != text.npos; }

class Road {
    using Where = std::source_location;

public:
    // A fresh run folder with the sample game. From here on the settings_* calls reach the run's settings file.
    explicit Road(GraphicsMode mode = GRAPHICS_MODE_HIGH, DriverType driver = DriverType::Direct3D);
    ~Road() { EXPECT_TRUE(steps_.empty()) << "the last steps have no play()"; }

    // The run folder, which lasts from one play() to the next. Names are as in sample::Game: "data/kernel/kernel.bin".
    // Change the files below "data/" only through these: they are links into the game that all tests share.
    std::filesystem::path path(std::string_view name) const { return folder_.path() / name; }
    Road& put_file(std::string_view name, std::span<const uint8_t> bytes);
    Road& remove(std::string_view name);

    // Waiting. The run fails when a wait takes longer than the patience, which is counted in frames.
    Road& log(std::string text, Where = Where::current());  // later than what the last log() found
    Road& mode(int main_mode, Where = Where::current());    // until app_next_mode is this
    Road& until(std::function<bool()> condition, Where = Where::current());
    Road& frames(int count, Where = Where::current());  // pictures shown
    Road& patience(int frames);                         // for the steps that follow

    // From the start of the game, or any point of the opening, to the title. The opening is left at once,
    // without the second of fading that a button press would cost every test.
    Road& to_title(Where = Where::current());

    // Playing. Buttons go in through the keys that the game's button map has for them.
    // A poll is one read of the keyboard: as a rule one step of the game's logic.
    Road& press(uint32_t buttons, int times = 1, Where = Where::current());  // one poll down, one up
    Road& hold(uint32_t buttons, int polls, Where = Where::current());
    Road& hold_until(uint32_t buttons, std::function<bool()> condition, Where = Where::current());
    Road& steer(std::function<uint32_t()> buttons, std::function<bool()> until, Where = Where::current());
    Road& press_until(uint32_t buttons, std::function<bool()> condition, Where = Where::current());
    Road& key(uint8_t scan_code, Where = Where::current());          // whatever it is bound to; one poll down, one up
    Road& message(WindowMessage message, Where = Where::current());  // and waits until the game has had it
    Road& ctrl_q(Where = Where::current());

    // Looking. These run inside the game's process, where EXPECT_* works too; use Shared<> to bring values out.
    Road& check(std::function<bool()> condition, Where = Where::current());  // must hold now
    Road& then(std::function<void()> action, Where = Where::current());
    Road& look(std::function<void(const Picture&)> viewer, Where = Where::current());  // at the next picture
    Road& picture(std::string name, Where = Where::current());  // saves it as pictures/<name>.png in the build folder

    // As the last step: the game must now end by itself. Without it the window is closed after the last step.
    Road& ends(Where = Where::current());

    // Runs the steps and forgets them. Fails the test unless all were done and the game ended with that status.
    RoadRun play(int expected_status = 0, Where = Where::current());

private:
    Road& add(std::string what, Where where, std::function<bool(Player&)> advance);

    TempFolder folder_;
    std::vector<Step> steps_;
    int patience_ = 3600;
};
