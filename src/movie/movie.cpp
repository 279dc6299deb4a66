#include "movie/movie.h"

#include "engine/config.h"
#include "engine/log.h"
#include "movie/target.h"
#include "sound/media_names.h"

namespace {

// A machine this slow stops waiting for the frames of the listed movies, once they have got going.
constexpr double SLOW_FRAMES_PER_SECOND = 15;
constexpr int ASYNC_AFTER_FRAME = 25, ASYNC_AFTER_FRAME_SOFTWARE = 50;

constexpr int PENDING_WAIT_MS = 10;

struct MoviePlayer {
    std::unique_ptr<MovieStream> stream;  // null while no movie is open
    std::unique_ptr<MovieTarget> target;
    MovieStep step = MovieStep::Ready;  // the answer to the last request for a frame
    bool loop = false;
    bool async_listed = false;
    bool playing = false;
    bool paused = false;
    bool ended = false;
};

// Never destroyed: at the program's exit the mixer and the clock may be gone before an open movie.
MoviePlayer& player = *new MoviePlayer;
MovieOpener open_stream = movie_stream_open;

bool movie_check_async_list(std::string_view path) {
    return path.starts_with(app_paths.movie_path) && movie_is_async(path.substr(app_paths.movie_path.size()));
}

// Gives a frame that was asked for without waiting a moment to come, and deals with the movie's end.
void finish_request() {
    if (player.step == MovieStep::Pending) player.step = player.stream->next(false);
    if (player.step == MovieStep::Pending) {
        clock_sleep_ms(PENDING_WAIT_MS);
        player.step = player.stream->next(false);
    }
    if (player.step == MovieStep::Pending) movie_log("Waiting for frame to update...\n");
    if (player.step != MovieStep::End) return;
    if (player.loop)
        player.stream->seek_start();
    else
        player.ended = true;
}

void request_frame(const EngineContext& ctx) {
    int threshold = player.target->texture_path ? ASYNC_AFTER_FRAME : ASYNC_AFTER_FRAME_SOFTWARE;
    bool async =
        player.async_listed && ctx.frames_per_second < SLOW_FRAMES_PER_SECOND && movie_current_frame() > threshold;
    player.step = player.stream->next(!async);
}

}  // namespace

void movie_log(const char*, ...) {}

void movie_system_init() {}
void movie_system_shutdown() {}

bool movie_create(const std::string& path, bool loop) {
    movie_close();
    EngineContext& ctx = *eng_context_get();
    if (ctx.driver_type == DriverType::OpenGL) return true;

    std::unique_ptr<MovieStream> stream = open_stream(path);
    if (!stream) {
        eng_log("Failed to open movie file %s\n", path.c_str());
        return false;
    }
    MoviePicture picture = stream->picture();
    movie_log("Movie dimensions: %ux%u\n", picture.width, picture.height);
    std::unique_ptr<MovieTarget> target = movie_target_create(picture.height, ctx);
    if (!target) return false;

    player = {.stream = std::move(stream),
              .target = std::move(target),
              .loop = loop,
              .async_listed = movie_check_async_list(path)};
    return true;
}

void movie_close() {
    movie_stop();
    player = {};
}

bool AMStart() {
    if (!player.stream) player.ended = true;
    if (!player.stream || player.playing) return true;
    player.stream->run();
    player.playing = true;
    player.step = player.stream->next(true);
    return true;
}

bool AMBlt() {
    if (!player.playing) return false;
    EngineContext& ctx = *eng_context_get();
    player.ended = false;
    finish_request();
    if (!movie_target_show(player.stream->picture(), *player.target, ctx)) return false;
    if (player.step != MovieStep::Pending) request_frame(ctx);
    return player.target->texture_path;
}

bool movie_stop() {
    if (player.playing) player.stream->stop();
    player.playing = player.paused = player.ended = false;
    return true;
}

void movie_pause() {
    if (!player.playing) return;
    player.stream->stop();
    player.paused = true;
}

void movie_resume() {
    if (player.paused) player.stream->run();
    player.paused = false;
}

bool movie_is_paused() { return player.paused; }

bool movie_restore_surface() { return !player.target || movie_target_restore(*player.target); }

int movie_current_frame() { return player.playing ? player.stream->frame() : 0; }
bool movie_is_stopped() { return !player.playing; }
bool movie_has_ended() { return player.ended; }
bool movie_is_open() { return player.stream != nullptr; }

void movie_set_opener(MovieOpener opener) { open_stream = opener ? std::move(opener) : movie_stream_open; }
