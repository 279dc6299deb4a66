#include "sound/midi.h"

#include <algorithm>
#include <cstdlib>

#include "engine/config.h"
#include "engine/lgp.h"
#include "engine/log.h"
#include "platform/clock.h"
#include "sound/media_names.h"
#include "sound/midi_banks.h"
#include "sound/midi_feed.h"
#include "sound/midi_setup.h"
#include "sound/sound.h"

namespace {

constexpr int CROSSFADE_VOLUME = 15;  // where one song gives way to the next
constexpr int LEAST_TRANSITION_STEPS = 10;
constexpr uint32_t MOST_SONG_BYTES = 84'992;
constexpr const char *SONG_ENDING = ".mid", *VARIANT_ENDING = "_AWE.mid";

// clang-format off
constexpr uint16_t MIDI_VOLUME_CURVE[SOUND_VOLUME_FULL + 1] = {
        0,  7611, 13965, 19384, 24011, 27970, 31363, 34278, 36789, 38959, 40839, 42475, 43905, 45160, 46268, 47251,
    48128, 48916, 49629, 50277, 50872, 51422, 51933, 52411, 52861, 53289, 53697, 54088, 54465, 54830, 55185, 55359,
    55531, 55702, 55871, 56038, 56204, 56369, 56532, 56695, 56856, 57016, 57176, 57335, 57493, 57650, 57807, 57964,
    58120, 58275, 58430, 58584, 58738, 58892, 59046, 59199, 59352, 59505, 59657, 59810, 59962, 60114, 60265, 60417,
    60569, 60720, 60871, 61023, 61174, 61174, 61325, 61325, 61476, 61476, 61626, 61626, 61777, 61777, 61928, 61928,
    62079, 62079, 62229, 62229, 62380, 62380, 62530, 62530, 62681, 62681, 62831, 62831, 62981, 62981, 63132, 63132,
    63282, 63282, 63432, 63432, 63583, 63583, 63733, 63733, 63883, 63883, 64033, 64033, 64184, 64184, 64334, 64334,
    64484, 64484, 64634, 64634, 64784, 64784, 64934, 64934, 65085, 65085, 65235, 65235, 65385, 65385, 65535, 65535,
};
// clang-format on

// Unlike a Transition of the wave music, it loses no part of a unit between two steps.
struct VolumeGlide {
    bool active = false;
    int rate = 1;             // volume units in a second, toward the target
    int64_t thousandths = 0;  // of a unit, left over from the last step
    uint32_t last_step_ms = 0;
};

struct MidiPlayer {
    bool initialised = false;
    int device_id = MIDI_MAPPER;
    std::optional<AudioOutput> output;  // held from the first song on, so the sound card stays open between songs
    MidiBanks banks;
    MusicNames listed_names;

    bool use_curve = false;
    bool volume_supported = false;
    uint16_t saved_device_volume = 0;
    int master = 100;  // percent
    int volume = SOUND_VOLUME_FULL;
    int target = SOUND_VOLUME_FULL;
    VolumeGlide glide;

    bool stop_after_fade = false;
    bool crossfade_pending = false;
    int queued_song = 0;
    int fade_in_steps = 0;

    int song = 0;  // the last one that started
    Bytes song_file;
};

// Never destroyed, like the feed that reads its song.
MidiPlayer& player = *new MidiPlayer;

bool is_usable() { return player.initialised && !midi_stream_dead(); }

int at_most(int value, int most) { return value < 0 || value > most ? most : value; }

int song_of(int id) { return id == 1 ? 2 : id; }

int scaled_volume() { return player.volume * player.master / 100; }

uint32_t on_both_sides(uint32_t level) { return level | level << 16; }

bool send_volume() {
    int scaled = scaled_volume();
    uint32_t level = player.use_curve ? MIDI_VOLUME_CURVE[scaled] : scaled * 0xFFFF / SOUND_VOLUME_FULL;
    return player.volume_supported && midi_device_volume_set(on_both_sides(level));
}

void end_stream() {
    midi_stream_stop();
    midi_stream_close();
}

void probe_volume() {
    uint32_t volume = midi_device_volume_get().value_or(0);
    if (volume == 0) volume = 0xFFFFFFFF;
    player.volume_supported = midi_device_volume_set(volume);
    player.saved_device_volume = static_cast<uint16_t>(volume);
    eng_log("midiOutGetVolume returned: %x\n", volume);
    if (!player.volume_supported) d3d_log_line("Volume control unsupported\n");
}

// The archive has its songs under the names of music.idx, or else under ours. Empty for an unknown id.
std::string song_stem(int id) {
    std::optional<std::string_view> ours = midi_song_name(id);
    if (!ours) return "";
    const std::string& listed = player.listed_names[id];
    for (const char* ending : {SONG_ENDING, VARIANT_ENDING})
        if (lgp_find(listed + ending, LGP_MIDI)) return listed;
    return std::string(*ours);
}

bool midi_load_song(int id, const std::string& stem) {
    std::string name = stem + (midi_banks_want_variant(id, player.banks) ? VARIANT_ENDING : SONG_ENDING);
    eng_log("reading midi file: %s\n", name.c_str());

    uint32_t record = lgp_find(name, LGP_MIDI);
    if (!record) return false;
    uint32_t size = lgp_file_size(record, LGP_MIDI);
    if (size > MOST_SONG_BYTES) d3d_log_line("MIDI LGP ERROR: file size exceeds maxmimum MIDI file size\n");
    player.song_file.resize(std::min(size, MOST_SONG_BYTES));
    return lgp_read_at(record, LGP_MIDI, player.song_file);
}

bool midi_stream_start() {
    std::optional<MidiSong> song = midi_song_open(player.song_file);
    if (!song || !midi_stream_open(player.device_id)) return false;
    if (!player.output) player.output.emplace();

    eng_log("current volume: %d\n", player.volume);
    if (player.volume_supported && !send_volume()) return false;
    if (!midi_stream_queue_song(std::move(*song))) return false;
    if (player.crossfade_pending) {
        player.crossfade_pending = false;
        midi_volume_trans(SOUND_VOLUME_FULL, player.fade_in_steps);
    }
    return midi_stream_resume();
}

void step_glide(uint32_t now) {
    VolumeGlide& glide = player.glide;
    int32_t elapsed_ms = std::max(static_cast<int32_t>(now - glide.last_step_ms), 0);
    glide.last_step_ms = now;
    glide.thousandths += int64_t{elapsed_ms} * glide.rate;
    int units = static_cast<int>(std::min<int64_t>(glide.thousandths / 1000, SOUND_VOLUME_FULL));
    glide.thousandths %= 1000;
    player.volume += std::clamp(player.target - player.volume, -units, units);
    send_volume();
}

void on_target_reached() {
    player.glide.active = false;
    if (player.stop_after_fade) {
        end_stream();
        player.stop_after_fade = false;
        player.volume = player.target = SOUND_VOLUME_FULL;
        return;
    }
    if (player.crossfade_pending) {
        end_stream();
        if (player.queued_song != 0) midi_play(player.queued_song);
        player.queued_song = 0;
    }
    if (player.target == 0) midi_stop();
}

}  // namespace

bool midi_init(const std::string& folder) {
    d3d_log_line("INITIALIZING MIDI...\n");
    if (player.initialised) {
        d3d_log_line("...Again!!!\n");
        return true;
    }
    const MidiSetup setup = midi_setup_read();
    player.device_id = setup.device_id;
    player.use_curve = setup.volume_curve;
    if (setup.device.maker == MIDI_MAKER_SOUNDFONT) player.banks = midi_banks_open(player.device_id, folder);
    if (!midi_setup_open_songs(setup, folder)) return false;
    player.listed_names = snd_music_index_load(app_paths.music_path);

    player.master = 100;
    player.volume = player.target = SOUND_VOLUME_FULL;
    player.glide = {};
    player.stop_after_fade = player.crossfade_pending = false;
    midi_stream_revive();

    if (!midi_stream_open(player.device_id)) {
        d3d_log_line("MIDI INIT FAILED - SADNESS :(\n");
        return false;
    }
    probe_volume();
    player.initialised = true;
    midi_stream_close();
    d3d_log_line("MIDI INITIALIZED\n");
    return true;
}

void midi_shutdown() {
    if (!player.initialised) return;
    midi_stop();
    end_stream();  // that of a dead player, which midi_stop leaves alone

    d3d_log_line("resetting MIDI driver volume");
    if (midi_stream_open(player.device_id) && player.volume_supported)
        midi_device_volume_set(on_both_sides(player.saved_device_volume));
    midi_stream_close();
    d3d_log_line(" - OK\n");

    player.song_file = Bytes();
    player.output.reset();
    midi_banks_close(player.banks);
    lgp_close(LGP_MIDI);
    player.initialised = false;
}

void midi_update() {
    if (!is_usable()) return;
    if (player.glide.active) step_glide(clock_ms());
    if (player.volume == player.target) on_target_reached();
}

void midi_play(int id) {
    if (!is_usable()) return;
    eng_log("MIDI play: %d\n", id);
    id = song_of(id);
    if (id == player.song && midi_is_playing()) {
        if (player.stop_after_fade || player.crossfade_pending) midi_crossfade(id, 0);  // it was on its way out
        return d3d_log_line("song is already playing...\n");
    }
    if (player.stop_after_fade) midi_stop();  // or the fade would go on to silence the new song

    end_stream();  // first, or the mixer would wait at the synthesizer for as long as a bank takes to load
    const std::string stem = song_stem(id);
    midi_banks_select(id, stem, player.banks);
    if (!midi_load_song(id, stem)) {
        d3d_log_line("ERROR reading MIDI data\n");
    } else if (!midi_stream_start()) {
        end_stream();
        d3d_log_line("MIDI ERROR - playback aborted\n");
    } else {
        player.song = id;
        return d3d_log_line("MIDI is playing SUCCESSFULLY!!!\n");
    }
    player.song_file = Bytes();
}

void midi_crossfade(int id, int steps) {
    if (!is_usable()) return;
    eng_log("MIDI cross fade: %d, time: %d\n", id, steps);
    player.crossfade_pending = player.stop_after_fade = false;
    id = song_of(id);
    if (!player.volume_supported) return id == 0 ? midi_stop() : midi_play(id);

    if (id == 0) {
        player.stop_after_fade = true;
        midi_volume_trans(0, steps);
    } else if (!midi_is_playing()) {
        player.volume = CROSSFADE_VOLUME;
        midi_volume_trans(SOUND_VOLUME_FULL, steps);
        midi_play(id);
    } else if (id == player.song) {
        midi_volume_trans(SOUND_VOLUME_FULL, steps);
    } else {
        player.crossfade_pending = true;
        player.fade_in_steps = steps / 2;
        player.queued_song = id;
        midi_volume_trans(CROSSFADE_VOLUME, steps / 2);
    }
}

void midi_stop() {
    if (!is_usable()) return;
    d3d_log_line("MIDI stop");
    // A fade to silence has nothing left to stop; still standing, it would stop the next song.
    player.crossfade_pending = player.stop_after_fade = false;
    end_stream();
    player.song_file = Bytes();
    d3d_log_line(" - OK\n");
    player.volume = player.target = SOUND_VOLUME_FULL;
}

void midi_pause() {
    if (!is_usable()) return;
    d3d_log_line("MIDI pause\n");
    midi_stream_pause();
}

void midi_resume() {
    if (!is_usable()) return;
    d3d_log_line("MIDI resume\n");
    midi_stream_resume();
}

bool midi_is_playing() { return midi_play_state() == MidiPlayState::Playing; }

bool midi_volume_supported() { return player.volume_supported; }

bool midi_set_volume(int volume) {
    if (!is_usable() || !player.volume_supported) return false;
    eng_log("MIDI set volume: %d\n", volume);
    player.volume = player.target = at_most(volume, SOUND_VOLUME_FULL);
    eng_log("%d%% of %d = %d\n", player.master, player.volume, scaled_volume());
    return send_volume();
}

void midi_set_master_volume(int percent) {
    if (!player.initialised) return;
    player.master = at_most(percent, 100);
    eng_log("MIDI set master volume: %d\n", player.master);
    midi_set_volume(player.volume);
}

void midi_volume_trans(int target, int steps) {
    if (!is_usable()) return;
    target = at_most(target, SOUND_VOLUME_FULL);
    if (steps == 0) {
        if (target == 0) return midi_stop();
        midi_set_volume(target);
        return;
    }
    if (player.glide.active)
        step_glide(clock_ms());  // to where the old rate has brought it, and on from there
    else
        player.glide = {.active = true, .last_step_ms = clock_ms()};
    eng_log("MIDI set volume trans: %d->%d; step=%d\n", player.volume, target, steps);
    player.target = target;

    int rate = 0;
    if (steps >= LEAST_TRANSITION_STEPS) {
        rate = static_cast<int>(std::abs(target - player.volume) / (steps / 60.0));
    } else {
        midi_set_volume(target);
        if (target == 0) midi_stop();
    }
    player.glide.rate = std::max(rate, 1);
    midi_update();
}

void midi_volume_fade(int steps, int from, int to) {
    if (!is_usable()) return;
    eng_log("MIDI fade volume: %d->%d, step=%d\n", from, to, steps);
    midi_set_volume(at_most(from, SOUND_VOLUME_FULL));
    midi_volume_trans(to, steps);
}

void midi_set_tempo(int tempo) {
    if (!is_usable()) return;
    int change = static_cast<int8_t>(tempo);
    double factor = change >= 0 ? 1 - change * 0.5 / 127 : 1 + change / -128.0;
    d3d_log_line("MIDI set tempo");
    bool set = midi_stream_tempo_set(static_cast<uint32_t>(midi_song_tempo() * factor));
    d3d_log_line(set ? " - OK\n" : " - FAILED\n");
}

void midi_tempo_trans(int tempo, int) {
    if (!is_usable()) return;
    d3d_log_line("MIDI set tempo trans - NOT IMPLEMENTED\n");
    midi_set_tempo(tempo);
}

void midi_tempo_fade(int, int, int to) {
    if (!is_usable()) return;
    d3d_log_line("MIDI fade tempo - NOT IMPLEMENTED\n");
    midi_set_tempo(to);
}
