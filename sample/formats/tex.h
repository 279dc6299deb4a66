// Encoder of .TEX textures.
#pragma once

#include <functional>

#include "sample/formats/bytes.h"
#include "sample/quantise.h"

namespace sample {

struct TexOptions {
    std::vector<ColourRow> more_rows;  // after the picture's own palette; each is cut or padded to its length
    bool colour_key = true;            // index 0 is transparent
    Bytes row_keys;                    // if given, 1 or 0 for each row, in place of `colour_key`
    Point palette_origin = {0, 0};     // places in the console's video memory
    Point image_origin = {0, 0};
};

// 8-bit indices.
Bytes encode_tex(const IndexedPicture& picture, const TexOptions& options = {});
inline Bytes encode_tex(const Picture& picture) { return encode_tex(quantise(picture)); }

// The same with `rows` palette rows, which are made from the picture's own. Index 0 stays clear.
Bytes encode_tex_rows(IndexedPicture picture, int rows,
                      const std::function<Colour(Colour drawn, int row)>& colour_in_row);

// 5-6-5. In a picture with clear pixels those become 0, the colour key, and its black is made a little lighter.
Bytes encode_tex16(const Picture& picture);

uint16_t pixel_565(Colour colour);  // to the nearest

}  // namespace sample
