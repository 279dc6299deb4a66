#include "sound/midi_feed.h"

#include <array>
#include <atomic>
#include <mutex>

#include "engine/log.h"
#include "sound/errors.h"

namespace {

constexpr size_t BUFFER_COUNT = 6;

struct MidiFeed {
    std::mutex lock;  // over the song, the buffers and their counts
    MidiSong song;
    std::array<MidiBuffer, BUFFER_COUNT> buffers;
    size_t free_buffers = BUFFER_COUNT;
    size_t callback_index = 0;  // the buffer that comes back next

    std::atomic<MidiPlayState> state = MidiPlayState::Stopped;
    std::atomic<bool> stopping = false;  // set by the main thread, cleared by the callback
    std::atomic<bool> closing = false;
    std::atomic<bool> dead = false;

    std::unique_ptr<MidiStream> stream;
};

// Never destroyed: a program that exits with a song playing would take it from under the callback.
MidiFeed& feed = *new MidiFeed;

bool midi_queue_buffer(const MidiBuffer& buffer) {
    if (!snd_mm_check(feed.stream->queue(buffer.events))) return false;
    feed.free_buffers--;
    return true;
}

// Undoes what the last song left in the channels.
bool midi_queue_prefix(MidiBuffer& buffer, MidiStatus kind, uint8_t data1, uint8_t data2) {
    buffer.events.clear();
    midi_put_all_channels(kind, data1, data2, 0, buffer);
    return midi_queue_buffer(buffer);
}

void refill_returned_buffer() {
    MidiBuffer& buffer = feed.buffers[feed.callback_index];
    feed.callback_index = (feed.callback_index + 1) % BUFFER_COUNT;
    feed.free_buffers++;

    if (midi_fill_buffer(buffer, feed.song) && !midi_queue_buffer(buffer)) {
        feed.dead = true;
        feed.song.end_of_data = true;
        d3d_log_line("KABOOM!: MIDI is HOSED - unable to recover.\n");
    }
    if (feed.free_buffers == BUFFER_COUNT) {
        feed.state = MidiPlayState::Stopped;
        feed.stopping = false;
    }
}

void midi_stream_callback(MidiNotice notice) {
    std::scoped_lock lock(feed.lock);
    if (notice == MidiNotice::Done) return refill_returned_buffer();
    feed.state = MidiPlayState::Stopped;
    feed.closing = false;
}

void wait_for_callback(const std::atomic<bool>& flag) {
    while (flag) clock_sleep_ms(1);
}

// A song that has run out leaves its stream open, but there is nothing to pause or resume.
bool has_buffers_queued() { return feed.stream && feed.free_buffers < BUFFER_COUNT; }

}  // namespace

bool midi_stream_open(int device_id) {
    auto stream = std::make_unique<MidiStream>();
    if (!snd_mm_check(stream->open(device_id, midi_stream_callback))) return false;
    feed.stream = std::move(stream);
    return true;
}

void midi_stream_stop() {
    {
        std::scoped_lock lock(feed.lock);
        if (!has_buffers_queued()) return;
        feed.song.end_of_data = true;
        feed.stopping = snd_mm_check(feed.stream->stop());
    }
    wait_for_callback(feed.stopping);
}

void midi_stream_close() {
    if (!feed.stream) return;
    {
        std::scoped_lock lock(feed.lock);
        feed.song.end_of_data = true;
        feed.closing = snd_mm_check(feed.stream->close());
    }
    wait_for_callback(feed.closing);
    feed.stream.reset();
}

bool midi_stream_queue_song(MidiSong song) {
    std::scoped_lock lock(feed.lock);
    feed.song = std::move(song);
    feed.callback_index = 0;
    if (!snd_mm_check(feed.stream->set_division(feed.song.division))) return false;
    if (!midi_queue_prefix(feed.buffers[0], MIDI_CONTROL, MIDI_EXPRESSION, 0x7F)) return false;
    if (!midi_queue_prefix(feed.buffers[1], MIDI_PITCH_BEND, 0x00, 0x40)) return false;

    for (MidiBuffer& buffer : std::span(feed.buffers).subspan(2)) {
        if (!midi_fill_buffer(buffer, feed.song)) break;
        if (!midi_queue_buffer(buffer)) return false;
    }
    return true;
}

bool midi_stream_resume() {
    {
        std::scoped_lock lock(feed.lock);
        if (!has_buffers_queued()) return false;
        feed.state = MidiPlayState::Playing;
    }
    // Not under the lock: starting the output reads the clock, and the virtual one runs the callback meanwhile.
    return snd_mm_check(feed.stream->restart());
}

void midi_stream_pause() {
    std::scoped_lock lock(feed.lock);
    if (!has_buffers_queued()) return;
    snd_mm_check(feed.stream->pause());
    feed.state = MidiPlayState::Paused;
}

std::optional<uint32_t> midi_device_volume_get() {
    std::scoped_lock lock(feed.lock);
    uint32_t volume = 0;
    if (!feed.stream || !snd_mm_check(feed.stream->get_volume(volume))) return {};
    return volume;
}

bool midi_device_volume_set(uint32_t volume) {
    std::scoped_lock lock(feed.lock);
    return feed.stream && snd_mm_check(feed.stream->set_volume(volume));
}

bool midi_stream_tempo_set(uint32_t tempo) {
    std::scoped_lock lock(feed.lock);
    return feed.stream && snd_mm_check(feed.stream->set_tempo(tempo));
}

uint32_t midi_song_tempo() {
    std::scoped_lock lock(feed.lock);
    return feed.song.tempo;
}

MidiPlayState midi_play_state() { return feed.state; }

bool midi_stream_dead() { return feed.dead; }
void midi_stream_revive() { feed.dead = false; }
