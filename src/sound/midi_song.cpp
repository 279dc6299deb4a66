#include "sound/midi_song.h"

#include <algorithm>

#include "engine/log.h"

namespace {

constexpr size_t BUFFER_FILL_BYTES = 824;
constexpr size_t EVENT_BYTES = 12;
constexpr size_t BUFFER_MOST_EVENTS = BUFFER_FILL_BYTES / EVENT_BYTES + MIDI_CHANNELS;

enum MetaType : uint8_t { META_MARKER = 0x06, META_END_OF_TRACK = 0x2F, META_TEMPO = 0x51 };

uint32_t read_big_endian(ByteReader& in, int width) {
    uint32_t value = 0;
    for (int i = 0; i < width; i++) value = value << 8 | in.u8();
    return value;
}

uint32_t midi_read_varlen(ByteReader& in) {
    uint32_t value = 0;
    uint8_t byte;
    do {
        byte = in.u8();
        value = value << 7 | (byte & 0x7F);
    } while (byte & 0x80);
    return value;
}

void read_delta(MidiTrack& track) { track.next_tick += midi_read_varlen(track.cursor); }

MidiTrack* midi_next_track(MidiSong& song) {
    MidiTrack* next = nullptr;
    for (MidiTrack& track : song.tracks)
        if (!track.ended && (!next || track.next_tick < next->next_tick)) next = &track;
    return next;
}

// An event that was cut off is left out.
void write_event(MidiEvent event, const MidiTrack& track, MidiBuffer& buffer, MidiSong& song) {
    if (!track.cursor.ok()) return;
    event.delta = track.next_tick - song.written_tick;
    song.written_tick = track.next_tick;
    buffer.events.push_back(event);
    buffer.bytes_used += EVENT_BYTES;
    if (event.kind == MidiEvent::Kind::Long) buffer.bytes_used += (event.sysex.size() + 4) / 4 * 4;
}

void midi_loop_back(uint32_t loop_end_tick, MidiBuffer& buffer, MidiSong& song) {
    midi_put_all_channels(MIDI_CONTROL, MIDI_ALL_NOTES_OFF, 0, loop_end_tick - song.written_tick, buffer);
    song.written_tick = song.loop_start_tick;
    std::ranges::copy(song.loop_snapshot, song.tracks.begin());
}

// Reads the delta that follows, too: a loop keeps and restores the tracks between two events.
void put_marker(std::string_view text, MidiTrack& track, MidiBuffer& buffer, MidiSong& song) {
    uint32_t tick = track.next_tick;
    read_delta(track);
    if (text == "loopStart") {
        song.loop_start_tick = tick;
        song.loop_snapshot = song.tracks;
    } else if (text.starts_with("loopEnd") && !song.loop_snapshot.empty() && tick > song.loop_start_tick) {
        midi_loop_back(tick, buffer, song);
    }
}

void put_meta(MidiTrack& track, MidiBuffer& buffer, MidiSong& song) {
    uint8_t type = track.cursor.u8();
    ByteReader data(track.cursor.bytes(midi_read_varlen(track.cursor)));
    if (type == META_END_OF_TRACK) {
        track.ended = track.cursor.ok();
        return;
    }
    if (type == META_MARKER) return put_marker(data.text(data.remaining()), track, buffer, song);
    if (type == META_TEMPO && data.has(3)) {
        song.tempo = read_big_endian(data, 3);
        write_event({.kind = MidiEvent::Kind::Tempo, .tempo = song.tempo}, track, buffer, song);
    }
    read_delta(track);
}

void put_sysex(MidiTrack& track, MidiBuffer& buffer, MidiSong& song) {
    ByteView data = track.cursor.bytes(midi_read_varlen(track.cursor));
    auto end = std::ranges::find(data, uint8_t{MIDI_SYSEX_END});
    if (end != data.end()) data = {data.begin(), end + 1};
    write_event({.kind = MidiEvent::Kind::Long, .sysex = data}, track, buffer, song);
}

void put_channel_message(uint8_t status, MidiTrack& track, MidiBuffer& buffer, MidiSong& song) {
    int kind = status & 0xF0;
    MidiMessage message{.status = status, .data1 = track.cursor.u8()};
    if (kind != MIDI_PROGRAM && kind != MIDI_CHANNEL_PRESSURE) message.data2 = track.cursor.u8();
    write_event({.message = message}, track, buffer, song);
}

void skip_system_message(uint8_t status, ByteReader& in) {
    constexpr uint8_t TIME_CODE = 0xF1, SONG_POSITION = 0xF2, SONG_SELECT = 0xF3;
    if (status == MIDI_SYSEX_END) in.skip(midi_read_varlen(in));  // in a file it brings raw bytes
    if (status == TIME_CODE || status == SONG_SELECT) in.skip(1);
    if (status == SONG_POSITION) in.skip(2);
}

void midi_put_event(MidiTrack& track, MidiBuffer& buffer, MidiSong& song) {
    size_t start = track.cursor.position();
    uint8_t status = track.cursor.u8();
    if (status < MIDI_NOTE_OFF) {
        if (track.running_status == 0) return;
        status = track.running_status;
        track.cursor.seek(start);
    }
    track.running_status = status;

    if (status == MIDI_META) return put_meta(track, buffer, song);
    if (status == MIDI_SYSEX)
        put_sysex(track, buffer, song);
    else if (status < MIDI_SYSEX)
        put_channel_message(status, track, buffer, song);
    else
        skip_system_message(status, track.cursor);
    read_delta(track);
}

}  // namespace

std::optional<MidiSong> midi_song_open(ByteView file) {
    ByteReader in(file);
    if (in.text(4) != "MThd") return {};
    in.skip(4 + 2);  // the header's length and the format
    uint32_t track_count = read_big_endian(in, 2);
    MidiSong song{.division = static_cast<uint16_t>(read_big_endian(in, 2))};
    if (!in.ok()) return {};

    while (song.tracks.size() < track_count && in.text(4) == "MTrk") {
        size_t length = read_big_endian(in, 4);
        song.tracks.push_back({.cursor = ByteReader(in.bytes(std::min(length, in.remaining())))});
        read_delta(song.tracks.back());
    }
    song.loop_snapshot.reserve(song.tracks.size());
    song.end_of_data = song.tracks.empty();
    return song;
}

bool midi_fill_buffer(MidiBuffer& buffer, MidiSong& song) {
    buffer.events.clear();
    buffer.events.reserve(BUFFER_MOST_EVENTS);
    buffer.bytes_used = 0;

    MidiTrack* track = song.end_of_data ? nullptr : midi_next_track(song);
    while (track && buffer.bytes_used < BUFFER_FILL_BYTES) {
        midi_put_event(*track, buffer, song);
        if (!track->ended && !track->cursor.ok()) {
            eng_log("MIDI track %td is cut off\n", track - song.tracks.data());
            track->ended = true;
        }
        track = midi_next_track(song);
    }
    song.end_of_data = !track;
    return !buffer.events.empty();
}

void midi_put_all_channels(MidiStatus kind, uint8_t data1, uint8_t data2, uint32_t delta, MidiBuffer& buffer) {
    for (int channel = 0; channel < MIDI_CHANNELS; channel++)
        buffer.events.push_back(
            {.delta = channel == 0 ? delta : 0, .message = midi_message(kind, channel, data1, data2)});
    buffer.bytes_used += MIDI_CHANNELS * EVENT_BYTES;
}
