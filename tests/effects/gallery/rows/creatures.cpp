#include "tests/effects/gallery/rows.h"

GalleryRows creature_rows() {
    return {
        // name, frames of hits, {frame, sound}s, runs, frames of hits on three targets
    };
}
