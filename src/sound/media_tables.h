// The stems of the game's song, movie and camera files. They follow the data: other data needs only this file changed,
// and not even that for the songs that music.idx names.
// The sample game names its files from here too.
#pragma once

#include <string_view>

// clang-format off
// By music id. Song 81 has 7 letters at most, since its variant's name must still fit an archive.
inline constexpr std::string_view MIDI_SONG_NAMES[] = {
    "NONE", "OVERTURE", "FIRST", "MEADOW", "LANTERN", "ALARM", "CELLAR", "CLASH", "HEARTH", "MARKET", "SORROW",
    "COLOSSUS", "BROOK", "EMBERS", "HURRY", "MURMUR", "ORCHARD", "TAVERN", "WILLOW", "MIRE", "FERRY", "DUSK",
    "QUARRY", "BELFRY", "THICKET", "REVEL", "FROST", "HARBOUR", "CINDER", "VIGIL", "HOLLOW", "PARADE", "CARAVAN",
    "DUNES", "GROTTO", "ASCENT", "SUMMIT", "LULLABY", "JESTER", "WARDEN", "RAPIDS", "BEACON", "MILL", "TIDES",
    "GALLOP", "WAGER", "TRIUMPH", "SLUMBER", "OMEN", "RUINS", "CLOISTER", "FORGE", "HERON", "MOORS", "SIEGE", "RALLY",
    "ELEGY", "SECRETS", "THAW", "KITES", "SQUALL", "DEPTHS", "CORAL", "SPIRE", "WHISPER", "TEMPEST", "AURORA",
    "PILGRIM", "MASQUE", "CHASE", "ORRERY", "ROAMING", "VOYAGE", "SKYWARD", "RELIC", "FABLE", "BRAMBLE", "TWILIGHT",
    "OATH", "THRONE", "ECLIPSE", "CHOIR", "RECKON", "HOMEWARD", "GARLAND", "HARVEST", "WALTZ", "SPARROW", "BREEZE",
    "CAIRN", "LEDGER", "MOSAIC", "FERNS", "COMET", "VESPERS", "OPENING", "FAREWELL", "ECHOES", "ENDING",
};

// Field movies: ids 0-19 on every disc, then each disc's own from id 20. A camera file has its movie's stem.
inline constexpr std::string_view MOVIE_NAMES_SHARED[] = {
    "lift_up", "lift_dn", "gate_in", "gate_out", "ferry1", "ferry2", "bridge1", "bridge2", "mill_on", "mill_off",
    "beacon1", "beacon2", "tide_in", "tide_out", "kite1", "kite2", "belfry", "orrery", "sunrise", "sunset",
};
inline constexpr std::string_view MOVIE_NAMES_DISC_1[] = {
    "prologue", "meadow", "caravan", "quarry", "rockfall", "cellar", "flood", "lantern", "market", "parade",
    "thicket", "heron", "moors", "cairn", "squall", "harbour", "setsail", "reef", "dunes", "mirage", "grotto",
    "ascent", "summit", "frost", "thaw", "cloister", "vigil", "forge", "embers", "warden", "escape", "rapids",
    "willow", "parting",
};
inline constexpr std::string_view MOVIE_NAMES_DISC_2[] = {
    "voyage", "aurora", "icefloe", "pilgrim", "relic", "spire", "stairs", "masque", "unmasked", "chase", "rooftops",
    "siege", "ramparts", "breach", "rally", "retreat", "mire", "wisps", "ruins", "mosaic", "depths", "coral", "whirl",
    "surface", "skyward", "clouds", "comet", "crater", "tempest", "eye", "calm", "oath", "garland", "harvest", "omen",
    "shadow", "throne", "crown", "eclipse", "longdark", "daybreak",
};
inline constexpr std::string_view MOVIE_NAMES_DISC_3[] = {
    "hollow", "roots", "descent", "glimmer", "reckon", "collapse", "homeward", "reunion", "stars", "epilogue",
};

// The movies that a slow machine doesn't wait for.
inline constexpr std::string_view MOVIE_ASYNC_LIST[] = {
    "prologue", "caravan", "rockfall", "flood", "parade", "squall", "setsail", "escape", "rapids", "parting",
    "voyage", "chase", "siege", "breach", "whirl", "skyward", "comet", "crater", "tempest", "eclipse", "reckon",
    "collapse", "homeward", "epilogue",
};
// clang-format on
