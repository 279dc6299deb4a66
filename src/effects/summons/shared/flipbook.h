// Sprites whose frames are tables of their own, in entries that follow each other.
#pragma once

#include "effects/summons/shared/drifting.h"

// At each age it shows the first picture of the next entry, from its look's on. Its `life` is the number of entries.
struct Flipbook {
    Drifting sprite;

    explicit Flipbook(const Puff& puff, Scale kept = {}) : sprite{puff, kept} { sprite.puff.playing = still(0); }

    bool run(int age) {
        const bool goes_on = sprite.run(age);
        sprite.puff.look.entry++;
        return goes_on;
    }
};

// The sixteen entries of the birds' dust, between others.
constexpr int DUST_FRAMES = 16;
std::vector<FolderEntry> with_dust_entries(std::vector<FolderEntry> before, std::vector<FolderEntry> after = {});
