// Where the mix goes: to the sound card; or, without one and on the virtual clock, nowhere, at the same pace.
#pragma once

#include <functional>
#include <span>

#include "platform/audio/mixer.h"

// The sound card takes the mix in pieces of this size, and plays one while the next is made. With half as much, sound
// servers leave gaps on a busy machine.
constexpr int OUTPUT_DEVICE_FRAMES = 1024;
// Without a sound card a timer of this period takes the frames that are due.
constexpr int OUTPUT_TIMER_MS = 5;

// The mixer runs while at least one of these lives; effects, MIDI and movies each hold their own. Main thread only.
// The end of the last one waits for the mixer, so don't hold a lock then that a voice takes.
class AudioOutput {
public:
    AudioOutput();
    AudioOutput(const AudioOutput&) = delete;
    ~AudioOutput();
};

bool audio_output_has_device();

// The listener is given all that an output without a sound card plays; without a listener such an output only moves
// the sounds on, which costs next to nothing. Null removes it.
void audio_output_listen(std::function<void(std::span<const PcmFrame>)> listener);
