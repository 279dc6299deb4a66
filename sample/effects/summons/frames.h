// For the programs that have a sprite table for each frame of a look.
#pragma once

#include "sample/effects/folder.h"

namespace sample {

// The frames from `first` on, one for each name.
inline void add_single_frames(EffectFolder& folder, const std::vector<std::string>& tables, const std::string& page,
                              const Art& look, int first = 0) {
    for (const std::string& table : tables) folder.sprites(table, {{folder.place(page, look, first++)}});
}

// Each frame on a page of its own, which is named as its table is: "<stem>1", "<stem>2", ...
inline void add_numbered_frames(EffectFolder& folder, const std::string& stem, const Art& look) {
    for (int frame = 0; frame < look.style.frames; frame++) {
        const std::string name = stem + std::to_string(frame + 1);
        add_single_frames(folder, {name}, name, look, frame);
    }
}

}  // namespace sample
