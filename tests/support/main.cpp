// Every test program starts here. Wherever it is started, what it leaves in its current folder (the engine's log, for
// one) lands in the build folder.
#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/input.h"
#include "engine/log.h"
#include "engine/random.h"
#include "platform/devices.h"
#include "platform/window.h"
#include "sound/sound.h"
#include "state/battle_random.h"
#include "state/battle_words.h"
#include "state/game_clock.h"
#include "state/kernel.h"
#include "state/party_battle_record.h"
#include "state/played_game.h"
#include "state/save_record.h"
#include "tests/support/files.h"
#include "tests/support/fresh_start.h"

// This compiler's leak check misjudges, about once in a thousand runs, where the thread-local data of a library that
// was loaded later (the OpenGL driver) lie, and crashes on them. It finds them by their allocation all the same.
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }

// Newer versions of the MIDI synthesizer load a library that never gives its types back.
extern "C" const char* __lsan_default_suppressions() { return "leak:libglib-2.0\n"; }

// As in a program that has just started.
void start_afresh() {
    eng_log_listen(nullptr);
    snd_command_listen(nullptr);
    snd_effect_listen(nullptr);
    keyboard_watch_reads(nullptr);
    window_watch_frames(nullptr);
    for (int key = 0; key < 256; key++) keyboard_feed(uint8_t(key), false);
    input_override(0);
    eng_srand(1);
    app_paused = btl_paused = false;
    kernel_data = {};
    save_record = {};
    party_battle_records = {};
    btl_party_rates = {};
    app_clear_battle_request();
    btl_random = {};
    played_game = {};
}

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    // The tests run unseen everywhere. With a display named, SDL also loads the message bus, which leaks.
    for (const char* display : {"DISPLAY", "WAYLAND_DISPLAY"}) unsetenv(display);
    std::filesystem::current_path(build_path("tests"));
    before_each_test(start_afresh);
    return RUN_ALL_TESTS();
}
