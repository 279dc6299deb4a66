#include "platform/audio/midi_stream.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <deque>
#include <mutex>
#include <utility>

namespace {

constexpr int NOTICE_PERIOD_MS = 4;
constexpr size_t TAIL_FRAMES = 512;      // a stopped song dies away over so many frames, where a cut would click
constexpr float GAIN_STEP = 1.0f / 512;  // the most that the volume moves in one frame
constexpr uint16_t DIVISION_BY_FRAMES = 0x8000;

StereoFrame gain_of(uint32_t volume) {
    return {static_cast<float>(volume & 0xFFFF) / 0xFFFF, static_cast<float>(volume >> 16) / 0xFFFF};
}

void approach(float& value, float target) { value += std::clamp(target - value, -GAIN_STEP, GAIN_STEP); }

// The tail outlives its stream: it sounds until it has run out, and its voice goes with the next stop.
void play_tail(std::vector<StereoFrame> frames) {
    static auto* voice = new std::optional<MixerVoice>;  // never destroyed: the mixer may be gone first at exit
    voice->emplace([frames = std::move(frames), played = size_t{0}](std::span<StereoFrame> out, bool) mutable {
        size_t count = std::min(out.size(), frames.size() - played);
        std::copy_n(frames.data() + played, count, out.data());
        played += count;
    });
}

}  // namespace

// Shared by the stream's owner, the mixer and the timer. All but `pull` and `notify` want the mutex held.
struct MidiStream::Sequencer {
    std::mutex mutex;
    std::shared_ptr<MidiSynth> synth;
    std::function<void(MidiNotice)> callback;

    std::deque<std::span<const MidiEvent>> buffers;  // each less the events that have been played
    uint16_t division = 96;
    uint32_t tempo = MIDI_DEFAULT_TEMPO;
    double ticks_waited = 0;  // since the last event
    bool running = false;
    bool sounding = false;  // from the first restart to the stop
    bool heard = false;
    StereoFrame gain, wanted_gain;

    int done_due = 0;
    std::atomic<bool> closed = false;
    bool close_due = false;

    double frames_per_tick() const {
        if (division & DIVISION_BY_FRAMES)  // minus the film frames in a second, and the ticks in each
            return double{MIXER_RATE} / (-static_cast<int8_t>(division >> 8) * (division & 0xFF));
        return std::max(tempo, 1u) * (MIXER_RATE / 1e6) / division;
    }

    void play(const MidiEvent& event) {
        switch (event.kind) {
        case MidiEvent::Kind::Short: synth->short_msg(event.message); break;
        case MidiEvent::Kind::Tempo: tempo = event.tempo; break;
        case MidiEvent::Kind::Long: synth->sysex(event.sysex); break;
        }
    }

    // Plays the events that are due, and moves on to the next one, by `limit` frames at most. Answers how far.
    size_t advance(size_t limit) {
        while (running && !buffers.empty()) {
            std::span<const MidiEvent>& events = buffers.front();
            if (events.empty()) {
                buffers.pop_front();
                done_due++;
                continue;
            }
            double frames_left = std::round((events[0].delta - ticks_waited) * frames_per_tick());
            if (frames_left >= 1) {
                double frames = std::min(frames_left, static_cast<double>(limit));
                ticks_waited += frames / frames_per_tick();
                return static_cast<size_t>(frames);
            }
            ticks_waited -= events[0].delta;  // the fraction stays, so rounding never adds up
            play(events[0]);
            events = events.subspan(1);
        }
        return limit;
    }

    void apply_gain(std::span<StereoFrame> frames) {
        for (StereoFrame& frame : frames) {
            approach(gain.left, wanted_gain.left);
            approach(gain.right, wanted_gain.right);
            frame = {frame.left * gain.left, frame.right * gain.right};
        }
    }

    void pull(std::span<StereoFrame> out, bool is_heard) {
        std::scoped_lock lock(mutex);
        if (!sounding) return;
        if (std::exchange(heard, is_heard) != is_heard) synth->render({}, heard);  // it must know before a note comes
        for (std::span<StereoFrame> rest = out; !rest.empty();) {
            size_t count = advance(rest.size());
            synth->render(rest.first(count), heard);
            rest = rest.subspan(count);
        }
        if (heard) apply_gain(out);
    }

    // Answers what is left of the sound.
    std::vector<StereoFrame> stop() {
        done_due += static_cast<int>(buffers.size());
        buffers.clear();
        ticks_waited = 0;
        running = false;
        if (!std::exchange(sounding, false)) return {};

        std::vector<StereoFrame> tail(heard ? TAIL_FRAMES : 0);
        synth->render(tail, heard);
        for (size_t i = 0; i < tail.size(); i++) {
            float fade = 1 - static_cast<float>(i + 1) / TAIL_FRAMES;
            tail[i] = {tail[i].left * gain.left * fade, tail[i].right * gain.right * fade};
        }
        synth->reset();
        return tail;
    }

    void notify() {
        std::unique_lock lock(mutex);
        int done = std::exchange(done_due, 0);
        bool close = std::exchange(close_due, false);
        lock.unlock();

        for (int i = 0; i < done; i++) callback(MidiNotice::Done);
        if (close) callback(MidiNotice::Close);
    }
};

MidiStream::~MidiStream() {
    timer_stop(timer_);
    close();  // a pull that has begun must not find the owner's buffers
}

MidiResult MidiStream::open(int device_id, std::function<void(MidiNotice)> callback) {
    if (sequencer_) return MIDI_BAD_HANDLE;
    device_ = midi_device_find(device_id);
    if (!device_) return MIDI_BAD_DEVICE_ID;
    if (!device_->synth->working()) return MIDI_NO_DRIVER;

    sequencer_ = std::make_shared<Sequencer>();
    sequencer_->synth = device_->synth;
    sequencer_->callback = std::move(callback);
    sequencer_->wanted_gain = gain_of(device_->volume);
    timer_ = timer_start(NOTICE_PERIOD_MS, [sequencer = sequencer_] { sequencer->notify(); });
    return MIDI_OK;
}

MidiResult MidiStream::close() {
    if (MidiResult result = stop()) return result;
    std::scoped_lock lock(sequencer_->mutex);
    sequencer_->closed = sequencer_->close_due = true;
    return MIDI_OK;
}

MidiResult MidiStream::set_division(uint16_t division) {
    if (!is_open()) return MIDI_BAD_HANDLE;
    if ((division & DIVISION_BY_FRAMES ? division & 0xFF : division) == 0) return MIDI_BAD_PARAMETER;
    std::scoped_lock lock(sequencer_->mutex);
    sequencer_->division = division;
    return MIDI_OK;
}

MidiResult MidiStream::set_tempo(uint32_t tempo) {
    if (!is_open()) return MIDI_BAD_HANDLE;
    std::scoped_lock lock(sequencer_->mutex);
    sequencer_->tempo = tempo;
    return MIDI_OK;
}

MidiResult MidiStream::get_volume(uint32_t& volume) const {
    if (!is_open()) return MIDI_BAD_HANDLE;
    if (!device_->has_volume) return MIDI_NOT_SUPPORTED;
    volume = device_->volume;
    return MIDI_OK;
}

MidiResult MidiStream::set_volume(uint32_t volume) {
    if (!is_open()) return MIDI_BAD_HANDLE;
    if (!device_->has_volume) return MIDI_NOT_SUPPORTED;
    device_->volume = volume;
    std::scoped_lock lock(sequencer_->mutex);
    sequencer_->wanted_gain = gain_of(volume);
    return MIDI_OK;
}

MidiResult MidiStream::queue(std::span<const MidiEvent> events) {
    if (!is_open()) return MIDI_BAD_HANDLE;
    if (!sequencer_->synth->working()) return MIDI_NO_DRIVER;
    std::scoped_lock lock(sequencer_->mutex);
    sequencer_->buffers.push_back(events);
    return MIDI_OK;
}

MidiResult MidiStream::restart() {
    if (!is_open()) return MIDI_BAD_HANDLE;
    if (!output_) output_.emplace();
    if (audio_output_has_device()) sequencer_->synth->wake();  // here, lest the sound card's thread fall behind
    if (!voice_)
        voice_.emplace(
            [sequencer = sequencer_](std::span<StereoFrame> out, bool heard) { sequencer->pull(out, heard); });

    std::scoped_lock lock(sequencer_->mutex);
    if (!std::exchange(sequencer_->sounding, true)) sequencer_->gain = sequencer_->wanted_gain;
    sequencer_->running = true;
    return MIDI_OK;
}

MidiResult MidiStream::pause() {
    if (!is_open()) return MIDI_BAD_HANDLE;
    std::scoped_lock lock(sequencer_->mutex);
    if (!std::exchange(sequencer_->running, false)) return MIDI_OK;
    for (int channel = 0; channel < MIDI_CHANNELS; channel++)
        for (MidiControl control : {MIDI_SUSTAIN, MIDI_ALL_NOTES_OFF})
            sequencer_->synth->short_msg(midi_message(MIDI_CONTROL, channel, control, 0));
    return MIDI_OK;
}

MidiResult MidiStream::stop() {
    if (!is_open()) return MIDI_BAD_HANDLE;
    std::unique_lock lock(sequencer_->mutex);
    std::vector<StereoFrame> tail = sequencer_->stop();
    lock.unlock();

    if (!tail.empty()) play_tail(std::move(tail));
    return MIDI_OK;
}

bool MidiStream::is_open() const { return sequencer_ && !sequencer_->closed; }
