#include "sample/formats/audio.h"

#include <algorithm>
#include <cmath>

namespace sample {
namespace {

constexpr int EFFECT_COUNT = 750;
constexpr size_t EMPTY_RECORD_SIZE = 42;
constexpr int FORMAT_ADPCM = 2;

constexpr int PREDICTORS[][2] = {{256, 0}, {512, -256}, {0, 0}, {192, 64}, {240, 0}, {460, -208}, {392, -232}};
constexpr int STRAIGHT_LINE = 1;  // the predictor that suits soft tones; the only one used here
constexpr int STEP_FACTORS[] = {230, 230, 230, 230, 307, 409, 512, 614, 768};  // by the size of the code
constexpr int SMALLEST_STEP = 16;

// What the decoder will know of one channel.
struct Channel {
    int step, last, before_last;
};

size_t frame_count(const Sound& sound) { return sound.samples.size() / sound.channels; }
size_t block_size(const Sound& sound) { return (7 + (sound.block_frames - 2) / 2.0) * sound.channels; }

int encode_sample(Channel& channel, int wanted) {
    int predicted = 2 * channel.last - channel.before_last;
    int code = std::clamp<int>(std::lround(static_cast<float>(wanted - predicted) / channel.step), -8, 7);
    channel.before_last = channel.last;
    channel.last = std::clamp(predicted + code * channel.step, -32768, 32767);
    channel.step = std::max(channel.step * STEP_FACTORS[std::abs(code)] / 256, SMALLEST_STEP);
    return code & 15;
}

void encode_block(Writer& out, std::span<const int16_t> samples, size_t channel_count) {
    auto at = [&](size_t index) { return index < samples.size() ? samples[index] : 0; };
    std::vector<Channel> channels;
    for (size_t i = 0; i < channel_count; i++) {
        int first = at(i), second = at(i + channel_count), third = at(i + 2 * channel_count);
        channels.push_back({std::max(std::abs(third - 2 * second + first) / 4, SMALLEST_STEP), second, first});
    }
    out.fill(channel_count, STRAIGHT_LINE);
    for (const Channel& channel : channels) out.u16(channel.step);
    for (const Channel& channel : channels) out.u16(channel.last);
    for (const Channel& channel : channels) out.u16(channel.before_last);
    for (size_t i = 2 * channel_count; i < samples.size(); i += 2) {
        int high = encode_sample(channels.front(), at(i));
        out.u8(high << 4 | encode_sample(channels.back(), at(i + 1)));
    }
}

void write_chunk(Writer& out, std::string_view id, const Bytes& body) {
    out.text(id).u32(body.size()).append(body).fill(body.size() % 2);
}

}  // namespace

Bytes encode_adpcm(const Sound& sound) {
    Writer out;
    for (std::span rest(sound.samples); !rest.empty();) {
        size_t count = std::min(rest.size(), sound.block_frames * sound.channels);
        encode_block(out, rest.first(count), sound.channels);
        rest = rest.subspan(count);
    }
    return out.bytes;
}

Bytes encode_adpcm_format(const Sound& sound) {
    Writer out;
    out.u16(FORMAT_ADPCM).u16(sound.channels).u32(sound.rate).u32(sound.rate * block_size(sound) / sound.block_frames);
    out.u16(block_size(sound)).u16(4).u16(4 + 4 * std::size(PREDICTORS));
    out.u16(sound.block_frames).u16(std::size(PREDICTORS));
    for (auto [last, before_last] : PREDICTORS) out.u16(last).u16(before_last);
    return out.bytes;
}

EffectBank encode_effect_bank(const std::map<int, Sound>& effects) {
    Writer index, data;
    for (int id = 1; id <= EFFECT_COUNT; id++) {
        if (!effects.contains(id)) {
            index.fill(EMPTY_RECORD_SIZE);
            continue;
        }
        const Sound& sound = effects.at(id);
        Bytes compressed = encode_adpcm(sound);
        SoundLoop loop = sound.loop.value_or(SoundLoop{});
        index.u32(compressed.size()).u32(data.size()).u8(sound.loop.has_value()).fill(7);
        index.u32(loop.start * sound.channels * 2).u32(loop.end * sound.channels * 2);
        index.append(encode_adpcm_format(sound));
        data.append(compressed);
    }
    return {index.bytes, data.bytes};
}

Bytes encode_wave(const Sound& sound) {
    Writer body;
    body.text("WAVE");
    write_chunk(body, "fmt ", encode_adpcm_format(sound));
    write_chunk(body, "fact", Writer().u32(frame_count(sound)).bytes);
    write_chunk(body, "data", encode_adpcm(sound));
    if (sound.loop) {
        Writer sampler;
        sampler.fill(28).u32(1).fill(12).u32(sound.loop->start).u32(sound.loop->end).fill(8);
        write_chunk(body, "smpl", sampler.bytes);
    }
    Writer out;
    write_chunk(out, "RIFF", body.bytes);
    return out.bytes;
}

}  // namespace sample
