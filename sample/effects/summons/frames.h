// For the programs that have a sprite table for each frame of a look.
#pragma once

#include "sample/effects/folder.h"

namespace sample {

// The frames from `first` on, one for each name.
inline void add_single_frames(EffectFolder& folder, const std::vector<std::string>& tables, const std::string& page,
                              const Art& look, int first = 0) {
    const ArtStyle& style = look.style;
    for (int frame = first; const std::string& table : tables) {
        const Point at = folder.page(page).find_room(style.texels, style.rows());
        folder.page(page).paint(at, look, frame++);
        folder.sprites(table, {{piece({at.x, at.y, style.texels, style.rows()}, style.anchor)}});
    }
}

}  // namespace sample
