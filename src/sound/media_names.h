// The names of the songs, movies and camera files. They follow the game's data.
#pragma once

#include <array>
#include <optional>
#include <string>
#include <string_view>

constexpr int MUSIC_ID_COUNT = 99;

// The song's stem, in upper case; "NONE" for id 0, nothing for an id beyond the table.
std::optional<std::string_view> midi_song_name(int id);

// The stems that music.idx gives, by music id: its lines are those of 1 to 98. Empty where it gives none.
using MusicNames = std::array<std::string, MUSIC_ID_COUNT>;
MusicNames snd_music_index_load(const std::string& folder);

// Ids 0-19 are the same on every disc, the others differ for discs 1-3. Nothing for an id that the disc lacks.
std::optional<std::string> movie_file_name(int id, int disc);    // "stem.avi"
std::optional<std::string> movie_camera_name(int id, int disc);  // "stem.cam"

// Whether a slow machine lets this movie ("stem.avi") run on without waiting for each frame.
bool movie_is_async(std::string_view file_name);
