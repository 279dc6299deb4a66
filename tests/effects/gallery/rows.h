// The gallery's table: what each program must do, where it differs from the rule, and what a run of it needs.
// Each family has its rows in rows/. A program may have several, for other ids or circumstances.
#pragma once

#include <string>

#include "effects/program.h"

struct BattlefieldSetup;

// Frames count from the program's frame 0; what its start function does is frame 0 too.
struct Heard {
    int frame, sound;
    auto operator<=>(const Heard&) const = default;
};

// Who gets a hit or a reflection.
enum class WhoIsHit {
    Each,   // every target once
    First,  // the lowest row once
    Nobody,
    Listed,    // every entry of the target list once, by its index
    AsItLikes  // only the frames of the row are checked
};

enum Differs : int {
    NO_PICTURE = 0x01,
    CHANGES_ACTORS = 0x02,  // for good
    CHANGES_STAGE = 0x04,   // its flags or fade, the flash, the camera or the projection, for good
    OUTLIVES = 0x08,        // leaves a task in the second pool, with all that this holds
    BY_CHANCE = 0x10,       // its hits' frames depend on random numbers, or on how long its sprites live
    SPARE_ENTRIES = 0x20,   // some entries of its folder are drawn only by other rows
    WRITES_TO_THE_LOG = 0x40,
};

enum class Aimed { AtOpponents, AtOwnSide, AtItself };

struct GalleryAction {
    int kind = COMMAND_NOTHING, id = 0;
};

struct GalleryRow {
    std::string name;  // of the program; "name.variant" for further rows, and any name for one with a `start`

    // With one target. No hits: unchecked, if it has any.
    std::vector<int> hits = {};
    std::vector<Heard> sounds = {};
    int runs = 0;                         // of the main pool until it is empty; 0: unchecked
    std::vector<int> hits_on_three = {};  // unchecked if empty

    std::vector<int> sheet = {};  // the frames on its contact sheet; else twelve, evenly spread
    Aimed aimed = Aimed::AtOpponents;
    WhoIsHit who = WhoIsHit::Each;
    int results = 1;  // for each target, in the target list
    int differs = 0;

    GalleryAction action = {};  // else the program's first, and then its others are tried in short
    GalleryAction before = {};  // runs to its end before each cast
    void (*set_up)(BattlefieldSetup& setup) = nullptr;  // another stage, party or foes; rows 4-6 must hold foes
    void (*prepare)(const Cast& cast) = nullptr;        // before each start: result flags, places, dice, the seed
    void (*each_frame)(const Cast& cast, int frame) = nullptr;  // where the attacker's script would act
    EffectStart* start = nullptr;                               // for what no action reaches
};
using GalleryRows = std::vector<GalleryRow>;

// With a plain row for every program of the list that has none.
const GalleryRows& gallery_rows();
