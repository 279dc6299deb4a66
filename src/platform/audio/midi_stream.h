// A MIDI stream: plays queued buffers of timed events on a device, exact to the frame of the mix, and hands each back.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <span>

#include "platform/audio/midi_device.h"
#include "platform/audio/output.h"
#include "platform/clock.h"

constexpr uint32_t MIDI_DEFAULT_TEMPO = 500'000;  // microseconds per quarter note

struct MidiEvent {
    enum class Kind { Short, Tempo, Long };

    uint32_t delta = 0;  // ticks since the event before it
    Kind kind = Kind::Short;
    MidiMessage message;
    uint32_t tempo = 0;
    ByteView sysex;  // what follows the 0xF0
};

enum class MidiNotice { Done, Close };

// No call waits for the callback. That runs on the timer thread with no lock of this layer held: Done once for each
// buffer in the order of the queue, Close last of all. Only `queue` may be called from there.
class MidiStream {
public:
    MidiStream() = default;
    MidiStream(const MidiStream&) = delete;
    ~MidiStream();  // waits for a callback that has begun

    // Once in a stream's life. It starts paused.
    MidiResult open(int device_id, std::function<void(MidiNotice)> callback);
    MidiResult close();

    MidiResult set_division(uint16_t division);  // as in the header of a MIDI file
    MidiResult set_tempo(uint32_t tempo);        // until the next tempo event
    MidiResult get_volume(uint32_t& volume) const;
    MidiResult set_volume(uint32_t volume);

    // The events, and the bytes they point at, must stay as they are until their Done.
    MidiResult queue(std::span<const MidiEvent> events);

    MidiResult restart();
    MidiResult pause();  // releases the notes
    MidiResult stop();   // ends the sound and hands back every buffer

private:
    struct Sequencer;

    bool is_open() const;

    MidiDevice* device_ = nullptr;
    std::shared_ptr<Sequencer> sequencer_;
    std::optional<MixerVoice> voice_;
    std::optional<AudioOutput> output_;
    TimerId timer_ = 0;
};
