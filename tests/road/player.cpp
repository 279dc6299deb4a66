#include "tests/road/player.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <algorithm>
#include <fstream>
#include <mutex>

#include "app/app.h"
#include "engine/input.h"
#include "engine/log.h"
#include "engine/main_loop.h"
#include "platform/devices.h"
#include "tests/support/png.h"

namespace {

Player player;
const std::vector<Step>* script;
Progress* shared_progress;
bool stepping = false;  // a step may itself make the game read keys or show a picture

// Any thread of the game may log.
std::mutex log_mutex;
std::string fresh_log;
std::ofstream log_file;

void hear_line(std::string_view line) {
    std::lock_guard lock(log_mutex);
    fresh_log += line;
    log_file << line << std::flush;
}

void take_fresh_log() {
    std::lock_guard lock(log_mutex);
    player.log += fresh_log;
    fresh_log.clear();
}

void advance_steps() {
    if (stepping) return;
    stepping = true;
    take_fresh_log();
    for (size_t& done = shared_progress->steps_done; done < script->size(); done++) {
        const Step& step = (*script)[done];
        if (!step.advance(player)) {
            if (std::max(player.polls, player.frames) > step.patience)
                player.give_up("not done after " + std::to_string(step.patience) + " frames");
            break;
        }
        player.polls = player.frames = 0;
    }
    stepping = false;
}

// Only at a read, or the game would take a key that a step let go of at once for a short tap.
void feed_keys() {
    static std::vector<uint8_t> keys_fed;
    for (uint8_t key : keys_fed)
        if (std::ranges::count(player.keys_down, key) == 0) keyboard_feed(key, false);
    for (uint8_t key : player.keys_down) keyboard_feed(key, true);
    keys_fed = player.keys_down;
}

// Counted afterwards: a poll that a step counts is one that has seen the step's keys.
void on_keyboard_read() {
    advance_steps();
    feed_keys();
    player.polls++;
}

void on_frame(const Frame565& frame) {
    Picture& picture = player.picture;
    picture.width = frame.width;
    picture.height = frame.height;
    picture.pixels.resize(frame.width * frame.height);
    for (int y = 0; y < frame.height; y++)
        std::copy_n(frame.pixels + y * frame.pitch, frame.width, &picture.pixels[y * frame.width]);
    player.frames++;
    advance_steps();
}

// 0 when the map has no key for the button.
uint8_t key_of_button(size_t bit) {
    for (const auto& row : input_button_map())
        if (row[bit] != SOURCE_NONE && row[bit] <= SOURCE_LAST_KEY) return static_cast<uint8_t>(row[bit]);
    return 0;
}

}  // namespace

void Player::hold_buttons(uint32_t buttons) {
    std::vector<uint8_t> keys;
    for (size_t bit = 0; bit < input_button_map()[0].size(); bit++) {
        if (!(buttons >> bit & 1)) continue;
        keys.push_back(key_of_button(bit));
        if (keys.back() == 0) give_up("the button map has no key for bit " + std::to_string(bit));
    }
    keys_down = keys;
}

void Player::give_up(const std::string& reason) {
    std::string text = reason;
    if (!picture.pixels.empty()) {
        const testing::TestInfo* test = testing::UnitTest::GetInstance()->current_test_info();
        std::string name = std::string("failed-") + test->test_suite_name() + "." + test->name();
        std::ranges::replace(name, '/', '-');
        text += "; last picture: " + save_picture(name, picture.width, picture.height, picture.pixels).string();
    }
    text.copy(shared_progress->reason, sizeof shared_progress->reason - 1);
    std::fflush(nullptr);
    _exit(0);
}

void player_run(const std::vector<Step>& steps, const std::string& log_path, Progress& progress) {
    script = &steps;
    shared_progress = &progress;
    log_file.open(log_path);
    player.log.reserve(1 << 20);  // so that its growth doesn't look like a leak of the game
    clock_use_virtual();
    eng_log_listen(hear_line);
    keyboard_watch_reads(on_keyboard_read);
    window_watch_frames(on_frame);

    progress.status = eng_win_main(app_setup);
    progress.game_ended = true;
    progress.expectation_failed = testing::Test::HasFailure();
    eng_log_listen(nullptr);
}
