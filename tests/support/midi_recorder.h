// A synthesizer that writes down what it is sent. Its sound is a steady 0.5, so that the mix shows the volume.
#pragma once

#include <algorithm>
#include <atomic>
#include <mutex>
#include <ostream>
#include <vector>

#include "platform/audio/midi_device.h"

class MidiRecorder : public MidiSynth {
public:
    struct Entry {
        size_t frame;  // since the last reset, which ends every song
        MidiMessage message;
    };
    struct Note {
        int ms;
        int key;
        bool operator==(const Note&) const = default;
        friend std::ostream& operator<<(std::ostream& out, Note note) { return out << note.key << "@" << note.ms; }
    };

    std::atomic<bool> broken = false;

    // Puts a new one behind every MIDI device.
    static std::shared_ptr<MidiRecorder> install() {
        auto recorder = std::make_shared<MidiRecorder>();
        for (MidiDevice& device : midi_devices()) device.synth = recorder;
        return recorder;
    }

    std::vector<Entry> entries() {
        std::scoped_lock lock(mutex_);
        return entries_;
    }
    std::vector<Note> notes() {
        std::vector<Note> notes;
        for (auto [frame, message] : entries())
            if ((message.status & 0xF0) == MIDI_NOTE_ON && message.data2 != 0)
                notes.push_back({static_cast<int>((frame * 1000 + MIXER_RATE / 2) / MIXER_RATE), message.data1});
        return notes;
    }
    std::vector<Bytes> sysexes() {
        std::scoped_lock lock(mutex_);
        return sysexes_;
    }

    bool working() override { return !broken; }
    void wake() override {}
    void reset() override {
        std::scoped_lock lock(mutex_);
        frame_ = 0;
    }
    void short_msg(MidiMessage message) override {
        std::scoped_lock lock(mutex_);
        entries_.push_back({frame_, message});
    }
    void sysex(ByteView message) override {
        std::scoped_lock lock(mutex_);
        sysexes_.emplace_back(message.begin(), message.end());
    }
    bool load_bank(int, const std::string&) override { return true; }
    void clear_bank(int) override {}
    void render(std::span<StereoFrame> out, bool) override {
        std::scoped_lock lock(mutex_);
        frame_ += out.size();
        std::ranges::fill(out, StereoFrame{0.5f, 0.5f});
    }

private:
    std::mutex mutex_;
    size_t frame_ = 0;
    std::vector<Entry> entries_;
    std::vector<Bytes> sysexes_;
};
