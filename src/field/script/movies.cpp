#include "field/script/movies.h"

#include "engine/config.h"
#include "engine/lgp.h"
#include "engine/log.h"
#include "field/service.h"
#include "movie/movie.h"
#include "sound/media_names.h"
#include "state/modes.h"
#include "state/played_game.h"
#include "state/request.h"
#include "state/save_vars.h"

namespace {

constexpr size_t CAMERA_RECORD_SIZE = 40;

// These have no camera file.
struct SpecialMovie {
    int disc, id;
    bool loops;
};
constexpr SpecialMovie SPECIAL_MOVIES[] = {{1, 36, false}, {2, 42, true}, {3, 20, true},
                                           {3, 21, true},  {3, 23, true}, {3, 28, true}};

struct MovieCameraFeed {
    Bytes records;
    size_t fed = 0;
} feed;

const SpecialMovie* find_special(int disc, int id) {
    for (const SpecialMovie& movie : SPECIAL_MOVIES) {
        if (movie.disc == disc && movie.id == id) return &movie;
    }
    return nullptr;
}

// A movie may well have none.
void load_camera(const std::string& name) {
    feed.records = lgp_load(name, LGP_MOVIE_CAMERAS).value_or(Bytes{});
    if (feed.records.size() % CAMERA_RECORD_SIZE != 0) eng_log("movie camera: %s is cut short\n", name.c_str());
}

void movie_open_field(int id) {
    int disc = save_var(VAR_DISC);
    const SpecialMovie* special = find_special(disc, id);
    bool loops = special && special->loops;
    if (disc == 2 || disc == 3) fld_movie_loops = loops;

    std::optional<std::string> name = movie_file_name(id, disc);
    if (!name) return movie_close_field();
    movie_camera_free();
    if (!special) load_camera(*movie_camera_name(id, disc));

    std::string path = app_paths.movie_path + *name;
    movie_log("Opening movie: %s\n", path.c_str());
    if (!movie_create(path, loops)) movie_close_field();
}

// False when nothing plays afterwards.
bool movie_play_field() {
    if (movie_is_stopped()) AMStart();
    if (!movie_is_stopped()) return true;
    if (movie_is_open()) movie_close_field();
    return false;
}

}  // namespace

void movie_field_step() {
    ModeRequest request = app_mode_request;
    fld.movie_active = false;
    if (request == REQ_MOVIE_CLOSE || (movie_has_ended() && !movie_is_stopped())) {
        movie_close_field();
        if (request == REQ_MOVIE_CLOSE || request == REQ_MOVIE_PLAY) fld_request_state = REQUEST_SERVED;
    } else if (request == REQ_MOVIE_OPEN) {
        if (fld_request_state == REQUEST_RAISED && !movie_is_open()) movie_open_field(app_mode_request_arg);
        fld.movie_unseen = false;
        fld_request_state = REQUEST_SERVED;
    } else if (request == REQ_MOVIE_PLAY) {
        fld.movie_active = movie_play_field();
        fld.movie_unseen = !fld.movie_active;
        fld_request_state = fld.movie_active ? REQUEST_BEING_SERVED : REQUEST_SERVED;
    }
}

void movie_close_field() {
    movie_camera_free();
    movie_close();
    fld.movie_active = false;
    app_current_mode = MAIN_MODE_FIELD_MENU_OP;
}

void movie_camera_free() { feed = {}; }

FieldCamera movie_camera_step() {
    size_t count = feed.records.size() / CAMERA_RECORD_SIZE, frame = movie_current_frame();
    if (played_game.movie_camera == 1 || movie_is_stopped() || feed.fed >= count || frame >= count) return {};
    feed.fed++;
    ByteReader in(feed.records, frame * CAMERA_RECORD_SIZE);
    return ffile_camera_read(in);
}
