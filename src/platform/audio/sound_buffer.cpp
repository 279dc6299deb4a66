#include "platform/audio/sound_buffer.h"

#include <algorithm>
#include <cmath>

namespace {

std::mutex buffers_lock;  // guards the list and everything that changes in any buffer

// Never destroyed: buffers that are globals may end after it.
std::vector<SoundBuffer*>& playing_buffers() {
    static auto* buffers = new std::vector<SoundBuffer*>;
    return *buffers;
}

// What a 16-bit sample is multiplied with on its way into the mix.
float gain_of(int volume) { return volume <= BUFFER_VOLUME_SILENT ? 0 : std::pow(10.0f, volume / 2000.0f) / 32768; }

bool set_in_range(int& setting, int value, int lowest, int highest) {
    if (value < lowest || value > highest) return false;
    std::lock_guard guard(buffers_lock);
    setting = value;
    return true;
}

template <class Value>
Value read_locked(const Value& value) {
    std::lock_guard guard(buffers_lock);
    return value;
}

}  // namespace

std::unique_ptr<SoundBuffer> SoundBuffer::create(size_t size, PcmFormat format) {
    if (format.channels != 1 && format.channels != 2) return nullptr;
    if (format.rate < BUFFER_FREQUENCY_MIN || format.rate > BUFFER_FREQUENCY_MAX) return nullptr;
    if (size < format.frame_size()) return nullptr;
    std::unique_ptr<SoundBuffer> buffer(new SoundBuffer);
    buffer->samples_ = std::make_shared<std::vector<int16_t>>(size / format.frame_size() * format.channels);
    buffer->format_ = format;
    buffer->frequency_ = format.rate;
    return buffer;
}

SoundBuffer::~SoundBuffer() { stop(); }

std::unique_ptr<SoundBuffer> SoundBuffer::duplicate() const {
    std::lock_guard guard(buffers_lock);
    std::unique_ptr<SoundBuffer> copy(new SoundBuffer(*this));
    copy->playing_ = false;
    copy->position_ = 0;
    return copy;
}

BufferLock SoundBuffer::lock(size_t offset, size_t count) {
    if (offset >= size() || count > size()) return {};
    std::span bytes(reinterpret_cast<uint8_t*>(samples_->data()), size());
    size_t before_wrap = std::min(count, size() - offset);
    return {bytes.subspan(offset, before_wrap), bytes.first(count - before_wrap), std::unique_lock(buffers_lock)};
}

void SoundBuffer::play(bool loop) {
    std::lock_guard guard(buffers_lock);
    looping_ = loop;
    set_playing(true);
}

void SoundBuffer::stop() {
    std::lock_guard guard(buffers_lock);
    set_playing(false);
}

bool SoundBuffer::seek(size_t offset) {
    if (offset >= size()) return false;
    std::lock_guard guard(buffers_lock);
    position_ = offset / format_.frame_size() * MIXER_RATE;
    return true;
}

void SoundBuffer::hand_over(SoundBuffer& loop, size_t loop_start) {
    std::lock_guard guard(buffers_lock);
    uint64_t start = loop_start / format_.frame_size() * MIXER_RATE;
    loop.position_ = position_ > start ? (position_ - start) % loop.end() : 0;
    loop.looping_ = true;
    loop.set_playing(true);
    set_playing(false);
}

size_t SoundBuffer::cursor() const { return read_locked(position_) / MIXER_RATE * format_.frame_size(); }
bool SoundBuffer::playing() const { return read_locked(playing_); }
int SoundBuffer::frequency() const { return read_locked(frequency_); }

bool SoundBuffer::set_volume(int volume) { return set_in_range(volume_, volume, BUFFER_VOLUME_SILENT, 0); }
bool SoundBuffer::set_pan(int pan) { return set_in_range(pan_, pan, -BUFFER_PAN_RIGHT, BUFFER_PAN_RIGHT); }
bool SoundBuffer::set_frequency(int frequency) {
    return set_in_range(frequency_, frequency, BUFFER_FREQUENCY_MIN, BUFFER_FREQUENCY_MAX);
}

void SoundBuffer::mix_all(std::span<StereoFrame> out) {
    std::lock_guard guard(buffers_lock);
    for (const SoundBuffer* buffer : playing_buffers()) buffer->mix(out);
    advance_all(out.size());
}

void SoundBuffer::skip_all(size_t frames) {
    std::lock_guard guard(buffers_lock);
    advance_all(frames);
}

// The rest runs with the lock held.

uint64_t SoundBuffer::end() const { return size() / format_.frame_size() * MIXER_RATE; }

void SoundBuffer::set_playing(bool playing) {
    if (playing == playing_) return;
    playing_ = playing;
    if (playing) {
        playing_buffers().push_back(this);
    } else {
        std::erase(playing_buffers(), this);
    }
}

// Resamples along the straight line between two frames.
void SoundBuffer::mix(std::span<StereoFrame> out) const {
    const float left_gain = gain_of(volume_ - std::max(pan_, 0));
    const float right_gain = gain_of(volume_ + std::min(pan_, 0));
    const std::vector<int16_t>& samples = *samples_;
    const size_t channels = format_.channels;
    const uint64_t limit = end();

    uint64_t position = position_;
    for (StereoFrame& frame : out) {
        size_t here = position / MIXER_RATE * channels;
        size_t next = here + channels;
        if (next == samples.size()) next = looping_ ? 0 : here;
        float part = static_cast<int>(position % MIXER_RATE) * (1.0f / MIXER_RATE);
        auto sample = [&](size_t channel) {
            return samples[here + channel] + (samples[next + channel] - samples[here + channel]) * part;
        };
        frame.left += sample(0) * left_gain;
        frame.right += sample(channels - 1) * right_gain;

        position += frequency_;
        if (position < limit) continue;
        if (!looping_) return;
        position %= limit;
    }
}

void SoundBuffer::advance(size_t frames) {
    position_ += frames * frequency_;
    if (position_ < end()) return;
    position_ = looping_ ? position_ % end() : 0;
    playing_ = looping_;
}

void SoundBuffer::advance_all(size_t frames) {
    for (SoundBuffer* buffer : playing_buffers()) buffer->advance(frames);
    std::erase_if(playing_buffers(), [](const SoundBuffer* buffer) { return !buffer->playing_; });
}
