/*
 * Writes a count of sprites, then each as its number of pieces and the pieces themselves. The
 * mirror flags share one word, where both together give 3.
 */
#include "sample/formats/sprites.h"

namespace sample {

Bytes encode_sprites(const std::vector<std::vector<SpritePiece>>& sprites) {
    Writer out;
    out.u8(0x23).u8(0x20).u16(0).u32(sprites.size());
    for (const auto& sprite : sprites) {
        out.u16(0).u16(sprite.size());
        for (const SpritePiece& piece : sprite) {
            out.u32(piece.mirror_x | piece.mirror_y << 1).u16(piece.offset.x).u16(piece.offset.y);
            out.u16(piece.texels.x).u16(piece.texels.y).u16(piece.page).u16(piece.palette_row * 64);
            out.u16(piece.texels.width).u16(piece.texels.height);
        }
    }
    return out.bytes;
}

}  // namespace sample
