#include "tests/road/road.h"

#include <sys/wait.h>
#include <unistd.h>

#include <cstring>

#include "credits/service.h"
#include "platform/settings.h"
#include "tests/support/png.h"

namespace fs = std::filesystem;

namespace {

// For a game that hangs without reading keys or showing pictures; real seconds, below CTest's own limit.
constexpr int RUN_SECONDS = 1100;
constexpr size_t LOG_TAIL = 2000;
constexpr const char* SETTINGS_FILE = "settings.ini";

// The data are linked, which costs next to nothing; what the game may write is copied.
void lay_out_game(const fs::path& folder) {
    fs::path game = build_path("sample-game");
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(game)) {
        fs::path name = entry.path().lexically_relative(game);
        if (entry.is_directory())
            fs::create_directory(folder / name);
        else if (*name.begin() == "data")
            fs::create_symlink(entry.path(), folder / name);
        else
            fs::copy_file(entry.path(), folder / name);
    }
}

void point_settings_at(const fs::path& folder) {
    std::string settings = read_text(folder / SETTINGS_FILE);
    std::string from = fs::canonical(build_path("sample-game")), to = folder;
    for (size_t at = 0; (at = settings.find(from, at)) != settings.npos; at += to.size())
        settings.replace(at, from.size(), to);
    write_file(folder / SETTINGS_FILE, settings);
    settings_use_file(folder / SETTINGS_FILE);
}

uint32_t driver_setting(DriverType driver) {
    return static_cast<uint32_t>(std::ranges::find(DRIVER_OF_SETTING, driver) - DRIVER_OF_SETTING.begin());
}

[[noreturn]] void run_child(const std::vector<Step>& steps, const fs::path& folder, Progress& progress) {
    alarm(RUN_SECONDS);
    fs::current_path(folder);
    settings_use_file(folder / SETTINGS_FILE);
    if (!std::freopen("stderr.txt", "w", stderr)) std::abort();
    std::setvbuf(stderr, nullptr, _IONBF, 0);
    player_run(steps, folder / "road.log", progress);
    std::exit(0);  // not _exit: the leak check runs at exit
}

// Empty when the run went as the steps say.
std::string what_went_wrong(int process_status, const Progress& progress, size_t step_count) {
    if (WIFSIGNALED(process_status))
        return WTERMSIG(process_status) == SIGALRM ? "the game hangs" : strsignal(WTERMSIG(process_status));
    if (WEXITSTATUS(process_status) != 0) return "the game's process failed";
    if (!progress.game_ended) return *progress.reason ? progress.reason : "the game's process left";
    if (progress.steps_done + 1 < step_count) return "the game ended first";
    return "";
}

}  // namespace

Road::Road(GraphicsMode mode, DriverType driver) {
    lay_out_game(folder_.path());
    point_settings_at(folder_.path());
    settings_set_text(KEY_WINDOW, "Display", "none");
    settings_set_number(KEY_GRAPHICS, "Mode", mode);
    settings_set_number(KEY_GRAPHICS, "Driver", driver_setting(driver));
}

Road& Road::put_file(std::string_view name, std::span<const uint8_t> bytes) {
    fs::remove(path(name));
    write_file(path(name), bytes);
    return *this;
}

Road& Road::remove(std::string_view name) {
    EXPECT_NE(fs::remove_all(path(name)), 0u) << name << " isn't there";
    return *this;
}

Road& Road::add(std::string what, Where where, std::function<bool(Player&)> advance) {
    steps_.push_back({std::move(what), where, patience_, std::move(advance)});
    return *this;
}

Road& Road::log(std::string text, Where where) {
    return add("log \"" + text + "\"", where, [=](Player& player) {
        size_t found = player.log.find(text, player.log_position);
        if (found != text.npos) player.log_position = found + text.size();
        return found != text.npos;
    });
}

Road& Road::mode(int main_mode, Where where) {
    return add("mode " + std::to_string(main_mode), where, [=](Player&) { return app_next_mode == main_mode; });
}

Road& Road::until(std::function<bool()> condition, Where where) {
    return add("until", where, [=](Player&) { return condition(); });
}

Road& Road::frames(int count, Where where) {
    add("frames", where, [=](Player& player) { return player.frames >= count; });
    steps_.back().patience += count;
    return *this;
}

Road& Road::patience(int frames) {
    patience_ = frames;
    return *this;
}

Road& Road::to_title(Where where) {
    return add("to_title", where, [](Player&) {
        EngineContext* ctx = eng_context_get();
        if (ctx && ctx->module.frame == credits_frame) eng_request_module(app_main_module, *ctx);
        return app_next_mode == MAIN_MODE_TITLE;
    });
}

Road& Road::press(uint32_t buttons, int times, Where where) {
    while (times-- > 0) hold(buttons, 1, where);
    return *this;
}

Road& Road::hold(uint32_t buttons, int polls, Where where) {
    add("hold", where, [=](Player& player) {
        player.hold_buttons(player.polls < polls ? buttons : 0);
        return player.polls > polls;
    });
    steps_.back().patience += polls;
    return *this;
}

Road& Road::key(uint8_t scan_code, Where where) {
    return add("key", where, [=](Player& player) {
        player.keys_down.assign(player.polls == 0, scan_code);
        return player.polls > 1;
    });
}

Road& Road::hold_until(uint32_t buttons, std::function<bool()> condition, Where where) {
    add("hold_until", where, [=](Player& player) {
        player.hold_buttons(buttons);
        return condition();
    });
    return hold(0, 0, where);
}

Road& Road::steer(std::function<uint32_t()> buttons, std::function<bool()> until, Where where) {
    add("steer", where, [=](Player& player) {
        player.hold_buttons(buttons());
        return until();
    });
    return hold(0, 0, where);
}

Road& Road::press_until(uint32_t buttons, std::function<bool()> condition, Where where) {
    add("press_until", where, [=](Player& player) {
        player.hold_buttons(player.polls % 2 == 0 ? buttons : 0);
        return condition();
    });
    return hold(0, 0, where);
}

Road& Road::message(WindowMessage message, Where where) {
    then([=] { window_post(message); }, where);
    return add("message", where, [](Player&) { return !window_has_message(); });
}

Road& Road::ctrl_q(Where where) {
    constexpr WindowMessage KEYS[] = {
        {WM_KEYDOWN, VK_CONTROL}, {WM_KEYDOWN, VK_Q}, {WM_CHAR, 0x11}, {WM_KEYUP, VK_Q}, {WM_KEYUP, VK_CONTROL}};
    return then([=] { std::ranges::for_each(KEYS, window_post); }, where);
}

Road& Road::check(std::function<bool()> condition, Where where) {
    return add("check", where, [=](Player& player) {
        if (!condition()) player.give_up("it doesn't hold");
        return true;
    });
}

Road& Road::then(std::function<void()> action, Where where) {
    return add("then", where, [=](Player&) {
        action();
        return true;
    });
}

Road& Road::look(std::function<void(const Picture&)> viewer, Where where) {
    return frames(1, where).add("look", where, [=](Player& player) {
        viewer(player.picture);
        return true;
    });
}

Road& Road::picture(std::string name, Where where) {
    return look([=](const Picture& shown) { save_picture(name, shown.width, shown.height, shown.pixels); }, where);
}

Road& Road::ends(Where where) {
    return add("ends", where, [](Player&) { return false; });
}

RoadRun Road::play(int expected_status, Where where) {
    if (steps_.empty() || steps_.back().what != "ends") then([] { window_post({WM_CLOSE}); }, where).ends(where);
    std::vector<Step> steps = std::exchange(steps_, {});

    Shared<Progress> progress;
    std::fflush(nullptr);
    pid_t child = fork();
    if (child == 0) run_child(steps, folder_.path(), *progress);
    int process_status = -1;
    EXPECT_TRUE(child > 0 && waitpid(child, &process_status, 0) == child);
    settings_reload();

    RoadRun run{progress->status, read_text(path("road.log")), read_text(path("stderr.txt"))};
    std::string fault = what_went_wrong(process_status, *progress, steps.size());
    if (fault.empty() && run.status != expected_status) fault = "exit status " + std::to_string(run.status);
    if (fault.empty() && progress->expectation_failed && !testing::Test::HasFailure()) fault = "an expectation failed";
    if (!fault.empty()) {
        const Step& step = steps[progress->steps_done];
        ADD_FAILURE_AT(step.where.file_name(), step.where.line())
            << "At step " << step.what << ": " << fault << "\n--- the end of the log\n"
            << run.log.substr(run.log.size() - std::min(run.log.size(), LOG_TAIL)) << "--- stderr\n"
            << run.errors;
    }
    return run;
}
