/*
 * Encodes a camera frame as 40 bytes; the zero word after the nine rotation elements brings the
 * 32-bit translation to a multiple of four.
 */
#include "sample/formats/cam.h"

namespace sample {

Bytes encode_cam(const std::vector<MovieCamera>& frames) {
    Writer out;
    for (const MovieCamera& camera : frames) {
        for (int element : camera.rotation) out.u16(element);
        out.u16(0);
        for (int coordinate : camera.translation) out.u32(coordinate);
        out.u16(camera.offset_x).u16(camera.offset_y).u16(camera.distance).u16(0);
    }
    return out.bytes;
}

}  // namespace sample
