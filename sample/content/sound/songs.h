// The sample game's MIDI songs: some tunes, and a few bars for every other music id.
#pragma once

#include "sample/game.h"

namespace sample {

constexpr int SONG_FIELD = 3;  // song 2, which the first map starts by itself, is the same tune
constexpr int SONG_WOOD = 18;
constexpr int SONG_BATTLE = 24, SONG_LAST_BATTLE = 11;
constexpr int SONG_VICTORY = 46, SONG_DEFEAT = 58;
constexpr int SONG_RACE = 8, SONG_BETTING = 61;
constexpr int SONG_GAME_WON = 59, SONG_RACE_LOST = 60;
constexpr int SONG_FAIR = 25, SONG_COASTER = 55;
constexpr int SONG_WORLD = 13, SONG_LATER_WORLD = 71, SONG_DEPTHS = 85, SONG_SNOW = 77;
constexpr int SONG_ZANDREL = 51, SONG_AIRSHIP = 47;
constexpr int SONG_WORLD_BATTLE = 7, SONG_LURE_BATTLE = 44;
constexpr int SONG_PASS = 54, SONG_PASS_BATTLE = 80, SONG_PASS_LOST = 10;
constexpr int SONG_DIVE = 70, SONG_HUNT = 88;
constexpr int SONG_OPENING = 95;
constexpr int SONG_ENDING = 98;

// Every song loops, but for the ditties whose id ends in 9.
Bytes make_song(int id);

void add_songs(Game& game);

}  // namespace sample
