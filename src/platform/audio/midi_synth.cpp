/*
 * Wraps FluidSynth behind one mutex and puts off creating it until it is woken, heard or given a
 * bank. Until then, channel settings are collected, and start() replays them once the General MIDI
 * font is loaded. Afterwards messages go straight to the library, and render() writes the mix.
 * Whether the last render was heard also decides if new notes are let in.
 */
#include "platform/audio/midi_synth.h"

#include <fluidsynth.h>

#include <cstdio>
#include <map>
#include <mutex>
#include <vector>

namespace {

constexpr const char* GENERAL_MIDI_FONTS[] = {"/usr/share/sounds/sf2/TimGM6mb.sf2",
                                              "/usr/share/sounds/sf2/default-GM.sf2"};

// These must be set before the synthesizer is created from them; the sample rate has to match the
// mixer's, or the pitch would be off.
constexpr std::pair<const char*, double> SYNTH_SETTINGS[] = {
    {"synth.sample-rate", MIXER_RATE}, {"synth.gain", 0.55},        {"synth.reverb.room-size", 0.65},
    {"synth.reverb.damp", 0.35},       {"synth.reverb.width", 1.0}, {"synth.reverb.level", 0.7},
};
constexpr int POLYPHONY = 64;
constexpr int BLOCK_FRAMES = 64;  // the library renders so many at a time

int kind_of(MidiMessage message) { return message.status & 0xF0; }

// The status includes the channel. Controls match only for the same controller number, while two
// program changes on one channel match whatever their data, so the later one wins.
bool same_setting(MidiMessage a, MidiMessage b) {
    return a.status == b.status && (kind_of(a) != MIDI_CONTROL || a.data1 == b.data1);
}

// Each public method takes the mutex, and the private ones expect it held; locking again in them
// would deadlock.
class FluidSynth final : public MidiSynth {
public:
    // Before the first start this is an assumption; afterwards it tells whether creation
    // succeeded. A missing font doesn't make it false.
    bool working() override {
        std::scoped_lock lock(mutex_);
        return !awake_ || synth_;
    }

    void wake() override {
        std::scoped_lock lock(mutex_);
        start();
    }

    void reset() override {
        std::scoped_lock lock(mutex_);
        // Settings of the song that ended must not be replayed when the synthesizer starts later.
        early_settings_.clear();
        if (!synth_) return;
        // Each takes effect with the next block. A reset alone only releases the notes, and they would ring into the
        // next song.
        StereoFrame dropped[BLOCK_FRAMES];
        fluid_synth_all_sounds_off(synth_.get(), -1);
        write(dropped);
        fluid_synth_system_reset(synth_.get());
        write(dropped);
    }

    void short_msg(MidiMessage message) override {
        // A note-on with velocity 0 is a note-off, so it passes even while unheard.
        std::scoped_lock lock(mutex_);
        // Notes that nobody renders would never end.
        if (kind_of(message) == MIDI_NOTE_ON && message.data2 != 0 && !heard_) return;
        if (synth_) {
            play(message);
        } else if (kind_of(message) >= MIDI_CONTROL) {
            // Erasing the old setting and appending the new one keeps the order of arrival, so a
            // bank select still precedes the program change that depends on it. Notes and key
            // pressure have lower statuses and are dropped.
            std::erase_if(early_settings_, [&](MidiMessage old) { return same_setting(old, message); });
            early_settings_.push_back(message);
        }
    }

    void sysex(ByteView message) override {
        std::scoped_lock lock(mutex_);
        // The library wants the message without its end byte.
        if (!message.empty() && message.back() == MIDI_SYSEX_END) message = message.first(message.size() - 1);
        if (!synth_ || message.empty()) return;
        fluid_synth_sysex(synth_.get(), reinterpret_cast<const char*>(message.data()), static_cast<int>(message.size()),
                          nullptr, nullptr, nullptr, false);
    }

    bool load_bank(int bank, const std::string& path) override {
        std::scoped_lock lock(mutex_);
        // Checked before start(), so a file that is no SoundFont neither wakes the synthesizer nor
        // costs the bank its present font. If the load below fails, the old font is already gone
        // and the bank stays empty.
        if (!fluid_is_soundfont(path.c_str())) return false;
        start();
        if (!synth_) return false;
        unload(bank);
        int font = fluid_synth_sfload(synth_.get(), path.c_str(), false);
        if (font == FLUID_FAILED) return false;
        fluid_synth_set_bank_offset(synth_.get(), font, bank);
        fonts_[bank] = font;
        return true;
    }

    void clear_bank(int bank) override {
        std::scoped_lock lock(mutex_);
        unload(bank);
    }

    void render(std::span<StereoFrame> out, bool heard) override {
        std::scoped_lock lock(mutex_);
        // Recorded even for an empty span, so a caller can announce a change of hearing before it
        // sends notes. While unheard, `out` is left untouched.
        heard_ = heard;
        if (heard) start();
        if (heard && synth_ && !out.empty()) write(out);
    }

private:
    void write(std::span<StereoFrame> out) {
        // Left and right go to the same buffer at offsets 0 and 1 with a stride of 2, which relies
        // on StereoFrame being two adjacent floats.
        fluid_synth_write_float(synth_.get(), static_cast<int>(out.size()), out.data(), 0, 2, out.data(), 1, 2);
    }

    void start() {
        if (awake_) return;
        // Set before anything can fail, so a failed start is not tried again.
        awake_ = true;

        // The mixer is the only output, and probing the library's own drivers is slow and noisy.
        const char* no_drivers[] = {nullptr};
        fluid_audio_driver_register(no_drivers);
        for (int level : {FLUID_ERR, FLUID_WARN, FLUID_INFO}) fluid_set_log_function(level, nullptr, nullptr);

        settings_.reset(new_fluid_settings());
        if (!settings_) return;
        for (auto [name, value] : SYNTH_SETTINGS) fluid_settings_setnum(settings_.get(), name, value);
        fluid_settings_setint(settings_.get(), "synth.polyphony", POLYPHONY);
        // The mutex of this class already keeps calls apart, so the library's own locking is
        // turned off.
        fluid_settings_setint(settings_.get(), "synth.threadsafe-api", false);
        fluid_settings_setint(settings_.get(), "synth.lock-memory", false);
        synth_.reset(new_fluid_synth(settings_.get()));
        if (!synth_) return;

        load_general_midi();
        // After the fonts, so that program changes find their presets.
        for (MidiMessage message : early_settings_) play(message);
    }

    void load_general_midi() {
        for (const char* path : GENERAL_MIDI_FONTS)
            if (fluid_synth_sfload(synth_.get(), path, true) != FLUID_FAILED) return;
        std::fprintf(stderr, "The music is silent, since %s is missing.\n", GENERAL_MIDI_FONTS[0]);
    }

    void unload(int bank) {
        // Extracting forgets the font as it is unloaded, so a second call does nothing. An entry
        // exists only once there is a synthesizer.
        if (auto font = fonts_.extract(bank)) fluid_synth_sfunload(synth_.get(), font.mapped(), true);
    }

    void play(MidiMessage message) {
        fluid_synth_t* synth = synth_.get();
        // Data bytes are cut to 7 bits. A pitch bend sends its low half first: 0 and 64 make 64 <<
        // 7 = 8192, the centre.
        int channel = message.status & 0x0F, first = message.data1 & 0x7F, second = message.data2 & 0x7F;
        switch (kind_of(message)) {
        case MIDI_NOTE_OFF: fluid_synth_noteoff(synth, channel, first); break;
        case MIDI_NOTE_ON: fluid_synth_noteon(synth, channel, first, second); break;
        case MIDI_KEY_PRESSURE: fluid_synth_key_pressure(synth, channel, first, second); break;
        case MIDI_CONTROL: fluid_synth_cc(synth, channel, first, second); break;
        case MIDI_PROGRAM: fluid_synth_program_change(synth, channel, first); break;
        case MIDI_CHANNEL_PRESSURE: fluid_synth_channel_pressure(synth, channel, first); break;
        case MIDI_PITCH_BEND: fluid_synth_pitch_bend(synth, channel, first | second << 7); break;
        }
    }

    std::mutex mutex_;
    bool awake_ = false;
    bool heard_ = false;
    std::vector<MidiMessage> early_settings_;  // the last of each kind that came before the synthesizer was made
    std::map<int, int> fonts_;                 // by bank
    // Declared before the synthesizer and so destroyed after it, since the synthesizer uses these
    // settings while it lives.
    std::unique_ptr<fluid_settings_t, decltype(&delete_fluid_settings)> settings_{nullptr, delete_fluid_settings};
    std::unique_ptr<fluid_synth_t, decltype(&delete_fluid_synth)> synth_{nullptr, delete_fluid_synth};
};

}  // namespace

std::shared_ptr<MidiSynth> midi_synth_fluid() { return std::make_shared<FluidSynth>(); }
