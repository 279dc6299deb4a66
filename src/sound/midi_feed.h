// The MIDI player's stream, and the six buffers that keep it fed with a song. The stream's callback refills them on
// another thread; everything here is called from the main one.
#pragma once

#include <cstdint>
#include <optional>

#include "sound/midi_song.h"

enum class MidiPlayState { Stopped, Playing, Paused };

bool midi_stream_open(int device_id);
void midi_stream_stop();   // returns when every buffer is back
void midi_stream_close();  // returns when the stream is gone

// Queues the song's start on the open stream; midi_stream_resume sets it going.
bool midi_stream_queue_song(MidiSong song);
bool midi_stream_resume();
void midi_stream_pause();

// These fail without an open stream.
std::optional<uint32_t> midi_device_volume_get();
bool midi_device_volume_set(uint32_t volume);
bool midi_stream_tempo_set(uint32_t tempo);

uint32_t midi_song_tempo();
MidiPlayState midi_play_state();

// Set when a refilled buffer could not be queued: the music is over.
bool midi_stream_dead();
void midi_stream_revive();
