#include "sample/formats/midi.h"

#include <algorithm>

namespace sample {
namespace {

void put_big_endian(Writer& out, size_t value, int width) {
    for (int shift = 8 * (width - 1); shift >= 0; shift -= 8) out.u8(value >> shift & 0xFF);
}

void put_varlen(Writer& out, size_t value) {
    for (int shift = 21; shift > 0; shift -= 7)
        if (value >> shift) out.u8((value >> shift & 0x7F) | 0x80);
    out.u8(value & 0x7F);
}

Bytes meta(int type, const Bytes& data) {
    Writer out;
    put_varlen(out.u8(0xFF).u8(type), data.size());
    return out.append(data).bytes;
}

Bytes encode_track(MidiTrack& track) {
    std::ranges::stable_sort(track.events, {}, &MidiTrack::Event::tick);
    Writer out;
    int tick = 0, status = 0;
    for (const MidiTrack::Event& event : track.events) {
        put_varlen(out, event.tick - tick);
        bool running = event.bytes[0] == status && status < 0xF0;
        out.append(std::span(event.bytes).subspan(running ? 1 : 0));
        tick = event.tick;
        status = event.bytes[0];
    }
    return out.u8(0).append(meta(0x2F, {})).bytes;
}

}  // namespace

MidiTrack& MidiTrack::raw(int tick, Bytes bytes) {
    events.push_back({tick, std::move(bytes)});
    return *this;
}

MidiTrack& MidiTrack::note(int tick, int length, int channel, int key, int velocity) {
    raw(tick, Writer().u8(0x90 | channel).u8(key).u8(velocity).bytes);
    return raw(tick + length, Writer().u8(0x90 | channel).u8(key).u8(0).bytes);
}

MidiTrack& MidiTrack::program(int tick, int channel, int program) {
    return raw(tick, Writer().u8(0xC0 | channel).u8(program).bytes);
}

MidiTrack& MidiTrack::control(int tick, int channel, int controller, int value) {
    return raw(tick, Writer().u8(0xB0 | channel).u8(controller).u8(value).bytes);
}

MidiTrack& MidiTrack::tempo(int tick, int microseconds_per_quarter) {
    Writer data;
    put_big_endian(data, microseconds_per_quarter, 3);
    return raw(tick, meta(0x51, data.bytes));
}

MidiTrack& MidiTrack::marker(int tick, std::string_view text) { return raw(tick, meta(0x06, bytes_of(text))); }

Bytes encode_midi(std::vector<MidiTrack> tracks, int division) {
    Writer out;
    put_big_endian(out.text("MThd"), 6, 4);
    for (size_t word : {size_t{1}, tracks.size(), static_cast<size_t>(division)}) put_big_endian(out, word, 2);
    for (MidiTrack& track : tracks) {
        Bytes data = encode_track(track);
        put_big_endian(out.text("MTrk"), data.size(), 4);
        out.append(data);
    }
    return out.bytes;
}

}  // namespace sample
