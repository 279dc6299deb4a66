// What is near is heard before it is seen: two loops follow the craft and the torpedoes, and the alarm the warnings.
#include <algorithm>
#include <cstdlib>

#include "minigames/submarine/rules.h"
#include "minigames/submarine/sounds.h"
#include "sound/sound.h"

namespace {

constexpr int EARSHOT = 320;
constexpr int GLIDE_STEPS = 2;

struct Noise {
    int sources = 0, loudness = 0, sideways = 0;

    // The squares of nearness are averaged over the sources, so two craft at one range are no
    // louder than one. A single source at range 0 gives 102400 / 256 / 4 = 100, and at range 160
    // only 25. With no source the division is skipped.
    int volume() const { return sources ? loudness / 256 / sources / 4 : 0; }
    int pan() const { return SOUND_PAN_CENTRE + (sources ? std::clamp(sideways / 256 / sources / 32, -64, 63) : 0); }
};

void hear(Noise& noise, const SubBearing& bearing) {
    const int nearness = EARSHOT - bearing.range;
    // What is out of earshot mustn't count as a source, or it would pull the average down for
    // those that are heard.
    if (nearness < 0) return;
    // Uses the bearing's cosine as if it were an angle: 0 to 4096 becomes 0 to a quarter turn.
    // Straight abeam gives 2048, dead ahead or astern 0, so only what lies to the side moves the
    // sound from the centre.
    const int abeam = psx_cos(std::abs(bearing.cos) / 4) >> 1;
    noise.sources++;
    noise.loudness += nearness * nearness;
    noise.sideways += (bearing.side < 0 ? -abeam : abeam) * nearness;
}

void glide(int channel, int volume_steps, int volume, int pan) {
    snd_command(SOUND_CHANNEL_VOLUME_TRANS + channel - 1, volume_steps, std::clamp(volume, 1, SOUND_VOLUME_FULL));
    snd_command(SOUND_CHANNEL_PAN_TRANS + channel - 1, GLIDE_STEPS, pan);
}

}  // namespace

void submarine_torpedo_sound(SubState& state) {
    constexpr int DYING_STEPS = 8;
    Noise noise;
    for (int slot = 0; slot < std::ssize(state.torpedoes); slot++) {
        if (!state.torpedoes[slot].runs()) continue;
        // Slots from 16 on are the enemy's. The warning is raised for any of them that runs, even
        // out of earshot.
        if (slot >= SUB_TORPEDOES_A_SIDE) state.player.status |= SUB_STATUS_TORPEDO_RUNNING;
        hear(noise, state.torpedoes[slot].bearing);
    }
    // When the last source falls silent the volume sinks over 8 steps instead of 2, down to the
    // floor of 1 set in glide.
    glide(SUB_CHANNEL_TORPEDOES, noise.sources ? GLIDE_STEPS : DYING_STEPS, noise.volume(), noise.pan());
}

void submarine_enemy_sound(SubState& state) {
    constexpr int OWN_SCREW = 24;
    Noise noise;
    for (const SubEnemy& enemy : state.enemies) {
        if (!enemy.in_play()) continue;
        if (enemy.sonar != SubSonar::None) state.player.status |= SUB_STATUS_ENEMY_SENSED;
        hear(noise, enemy.bearing);
    }
    // The player's own screw shares the channel, so it never falls below 24. One craft at range 0
    // brings it to 124.
    glide(SUB_CHANNEL_CRAFT, GLIDE_STEPS, noise.volume() + OWN_SCREW, noise.pan());
}

void submarine_warnings(SubState& state) {
    constexpr std::pair<uint32_t, int> LEVELS[] = {{SUB_STATUS_PROBE | SUB_STATUS_BLOCKED, 32},
                                                   {SUB_STATUS_MINE_NEAR, 42},
                                                   {SUB_STATUS_ENEMY_SENSED, 48},
                                                   {SUB_STATUS_TORPEDO_RUNNING, 58}};
    int level = 0;
    // Different warnings add up: a near mine and a running torpedo give 42 + 58 = 100. Rock near
    // and a blocked way share one entry and count 32 once. All four together would make 180, hence
    // the cap.
    for (auto [status, share] : LEVELS)
        if (state.player.status & status) level += share;
    submarine_alarm_set(state, std::min(level, SOUND_VOLUME_FULL));
}
