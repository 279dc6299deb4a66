#include "sample/formats/avi.h"

namespace sample {
namespace {

constexpr uint32_t HAS_INDEX = 0x10, INTERLEAVED = 0x100, KEY_FRAME = 0x10;

// Every chunk written here has an even length, so none needs padding.
Bytes chunk(std::string_view id, const Bytes& data) { return Writer().text(id).u32(data.size()).append(data).bytes; }

Bytes stream_list(std::string_view type, int rate, size_t length, int sample_size, const Bytes& format) {
    Writer header;
    header.text(type).fill(16);  // no handler, flags, priority or first frames
    header.u32(1).u32(rate).u32(0).u32(length).u32(0).u32(-1).u32(sample_size).fill(8);
    return chunk("LIST", Writer().text("strl").append(chunk("strh", header.bytes)).append(chunk("strf", format)).bytes);
}

Bytes video_list(const Clip& clip) {
    Writer format;
    format.u32(40).u32(clip.width).u32(clip.height).u16(1).u16(8).u32(0).u32(clip.width * clip.height);
    format.u32(0).u32(0).u32(256).u32(0);
    for (uint32_t colour : clip.palette) format.u32(colour);
    return stream_list("vids", clip.frame_rate, clip.frames.size(), 0, format.bytes);
}

Bytes sound_list(const Clip& clip) {
    Bytes format = Writer().u16(1).u16(1).u32(clip.sound_rate).u32(clip.sound_rate * 2).u16(2).u16(16).bytes;
    return stream_list("auds", clip.sound_rate, clip.sound.size(), 2, format);
}

Bytes header_list(const Clip& clip) {
    Writer main;
    main.u32(1'000'000 / clip.frame_rate).u32(0).u32(0).u32(HAS_INDEX | INTERLEAVED).u32(clip.frames.size()).u32(0);
    main.u32(clip.sound.empty() ? 1 : 2).u32(0).u32(clip.width).u32(clip.height).fill(16);

    Writer list;
    list.text("hdrl").append(chunk("avih", main.bytes)).append(video_list(clip));
    if (!clip.sound.empty()) list.append(sound_list(clip));
    return chunk("LIST", list.bytes);
}

Bytes bottom_up(const Clip& clip, const Bytes& frame) {
    Writer out;
    for (int y = clip.height - 1; y >= 0; y--) out.append(std::span(frame).subspan(y * clip.width, clip.width));
    return out.bytes;
}

Bytes sound_of_frame(const Clip& clip, size_t frame) {
    Writer out;
    size_t samples = clip.sound.size(), frames = clip.frames.size();
    for (size_t i = samples * frame / frames; i < samples * (frame + 1) / frames; i++) out.u16(clip.sound[i]);
    return out.bytes;
}

}  // namespace

Bytes encode_avi(const Clip& clip) {
    Writer movie, index;
    movie.text("movi");
    auto add = [&](std::string_view id, const Bytes& data) {
        index.text(id).u32(KEY_FRAME).u32(movie.size()).u32(data.size());
        movie.append(chunk(id, data));
    };
    for (size_t frame = 0; frame < clip.frames.size(); frame++) {
        add("00db", bottom_up(clip, clip.frames[frame]));
        if (!clip.sound.empty()) add("01wb", sound_of_frame(clip, frame));
    }

    Writer file;
    file.text("AVI ").append(header_list(clip)).append(chunk("LIST", movie.bytes)).append(chunk("idx1", index.bytes));
    return chunk("RIFF", file.bytes);
}

}  // namespace sample
