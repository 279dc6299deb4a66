#include "sound/media_names.h"

#include <algorithm>
#include <span>

#include "engine/file.h"
#include "sound/library.h"
#include "sound/media_tables.h"

namespace {

using Names = std::span<const std::string_view>;

constexpr Names DISC_MOVIES[] = {MOVIE_NAMES_DISC_1, MOVIE_NAMES_DISC_2, MOVIE_NAMES_DISC_3};
constexpr int SHARED_MOVIES = std::size(MOVIE_NAMES_SHARED);

static_assert(std::size(MIDI_SONG_NAMES) == MUSIC_ID_COUNT && SHARED_MOVIES == 20);

std::optional<std::string_view> name_at(Names names, int index) {
    if (index < 0 || index >= std::ssize(names)) return {};
    return names[index];
}

std::optional<std::string> movie_name(int id, int disc, const char* extension) {
    std::optional<std::string_view> stem;
    if (id < SHARED_MOVIES)
        stem = name_at(MOVIE_NAMES_SHARED, id);
    else if (disc >= 1 && disc <= std::ssize(DISC_MOVIES))
        stem = name_at(DISC_MOVIES[disc - 1], id - SHARED_MOVIES);
    if (!stem) return {};
    return std::string(*stem) + extension;
}

}  // namespace

std::optional<std::string_view> midi_song_name(int id) { return name_at(MIDI_SONG_NAMES, id); }

MusicNames snd_music_index_load(const std::string& folder) {
    MusicNames names;
    size_t line = 1;
    for (uint8_t letter : file_load_whole(snd_path(folder, "music.idx")).value_or(Bytes{})) {
        if (letter == '\n' && ++line == names.size()) break;
        if (letter != '\n' && letter != '\r') names[line] += letter;
    }
    return names;
}

std::optional<std::string> movie_file_name(int id, int disc) { return movie_name(id, disc, ".avi"); }
std::optional<std::string> movie_camera_name(int id, int disc) { return movie_name(id, disc, ".cam"); }

bool movie_is_async(std::string_view file_name) {
    return std::ranges::any_of(MOVIE_ASYNC_LIST,
                               [&](std::string_view stem) { return std::string(stem) + ".avi" == file_name; });
}
