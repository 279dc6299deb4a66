#include "platform/movie/movie_stream.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

#include <algorithm>
#include <cmath>
#include <deque>
#include <mutex>
#include <optional>
#include <vector>

#include "platform/audio/output.h"
#include "platform/clock.h"
#include "platform/path.h"
#include "platform/rgb565.h"

namespace {

constexpr int MOST_PIXELS = 4096 * 4096;
constexpr double USUAL_FRAME_RATE = 15;
constexpr size_t SOUND_AHEAD_FRAMES = MIXER_RATE;   // keeps the sound whole while the game is busy
constexpr size_t MOST_PACKETS_AHEAD = 64;           // of pictures that are read in search of that sound
constexpr int64_t MOST_SOUND_LAG = MIXER_RATE / 5;  // frames; well above what a sound card takes at a time
constexpr int ROW_OVERRUN = 64;                     // the scaler may write so many pixels past a row
constexpr double LONGEST_GAP_SECONDS = 30;          // a time stamp that is further off is taken for damage

template <class T, void (*release)(T**)>
using Owned = std::unique_ptr<T, decltype([](T* object) { release(&object); })>;
using Container = Owned<AVFormatContext, avformat_close_input>;
using Codec = Owned<AVCodecContext, avcodec_free_context>;
using Packet = Owned<AVPacket, av_packet_free>;
using Frame = Owned<AVFrame, av_frame_free>;
using Resampler = Owned<SwrContext, swr_free>;
using Scaler = std::unique_ptr<SwsContext, decltype([](SwsContext* scaler) { sws_freeContext(scaler); })>;

struct Track {
    AVStream* stream = nullptr;
    Codec codec;  // null when the movie has no such track
};

Track open_track(AVFormatContext& container, AVMediaType type) {
    const AVCodec* decoder = nullptr;
    int index = av_find_best_stream(&container, type, -1, -1, &decoder, 0);
    if (index < 0) return {};
    Track track{container.streams[index], Codec(avcodec_alloc_context3(decoder))};
    if (!track.codec || avcodec_parameters_to_context(track.codec.get(), track.stream->codecpar) < 0) return {};
    track.codec->max_pixels = MOST_PIXELS;
    if (avcodec_open2(track.codec.get(), decoder, nullptr) < 0) return {};
    return track;
}

// Decoded sound on its way to the mixer.
struct SoundQueue {
    std::mutex mutex;
    std::deque<StereoFrame> frames;
    int64_t passed = 0;  // frames of the movie's sound that lie before these
    bool running = false;

    void pull(std::span<StereoFrame> out) {
        std::scoped_lock lock(mutex);
        auto count = static_cast<ptrdiff_t>(running ? std::min(out.size(), frames.size()) : 0);
        std::copy_n(frames.begin(), count, out.begin());
        drop(count);
    }

    // Sound that ran dry while nobody asked for pictures, or whose card stood still, would stay late to the end.
    void catch_up(Ticks position) {
        std::scoped_lock lock(mutex);
        int64_t lag = position / TICKS_PER_MS * MIXER_RATE / 1000 - passed;
        if (lag > MOST_SOUND_LAG) drop(std::min<int64_t>(lag, std::ssize(frames)));
    }

    void clear() {
        std::scoped_lock lock(mutex);
        frames.clear();
        passed = 0;
    }

    size_t size() {
        std::scoped_lock lock(mutex);
        return frames.size();
    }

private:
    void drop(ptrdiff_t count) {
        frames.erase(frames.begin(), frames.begin() + count);
        passed += count;
    }
};

class FfmpegMovie final : public MovieStream {
public:
    bool open(const std::string& path) {
        // Whatever a file says, nothing but files is opened for it.
        AVDictionary* options = nullptr;
        av_dict_set(&options, "protocol_whitelist", "file", 0);
        AVFormatContext* opened = nullptr;
        avformat_open_input(&opened, ("file:" + path_resolve(path)).c_str(), nullptr, &options);
        av_dict_free(&options);
        container_.reset(opened);
        if (!container_ || avformat_find_stream_info(opened, nullptr) < 0) return false;

        video_ = open_track(*container_, AVMEDIA_TYPE_VIDEO);
        if (!video_.codec || !decoded_ || !upcoming_) return false;
        width_ = video_.codec->width;
        height_ = video_.codec->height;
        if (width_ <= 0 || height_ <= 0 || int64_t{width_} * height_ > MOST_PIXELS) return false;
        pixels_.resize(static_cast<size_t>(width_) * height_);
        wide_pixels_.resize(pixels_.size() + ROW_OVERRUN);

        double rate = av_q2d(av_guess_frame_rate(opened, video_.stream, nullptr));
        frame_rate_ = rate >= 1 && rate <= 240 ? rate : USUAL_FRAME_RATE;

        audio_ = open_track(*container_, AVMEDIA_TYPE_AUDIO);
        if (audio_.codec) {
            output_.emplace();
            voice_.emplace([sound = sound_](std::span<StereoFrame> out, bool) { sound->pull(out); });
        }
        return true;
    }

    void run() override {
        if (started_) return;
        read_ahead();
        started_ = clock_ticks() - played_;
        set_sound_running(true);
    }

    void stop() override {
        played_ = position();
        started_.reset();
        set_sound_running(false);
    }

    void seek_start() override {
        bool was_running = started_.has_value();
        stop();
        av_seek_frame(container_.get(), video_.stream->index, 0, AVSEEK_FLAG_BACKWARD);
        for (Track* track : {&video_, &audio_})
            if (track->codec) avcodec_flush_buffers(track->codec.get());
        packets_.clear();
        sound_->clear();
        file_ended_ = has_upcoming_ = sound_begun_ = false;
        upcoming_number_ = -1;
        number_ = 0;
        played_ = 0;
        if (was_running) run();
    }

    MovieStep next(bool wait) override {
        if (!started_) return MovieStep::Pending;
        if (!has_upcoming_) decode_upcoming();
        read_ahead();

        Ticks due = time_of(has_upcoming_ ? upcoming_number_ : upcoming_number_ + 1);
        if (position() < due) {
            if (!wait) return MovieStep::Pending;
            clock_wait_until(*started_ + due);
        }
        if (!has_upcoming_) return MovieStep::End;

        // The first picture is never passed over, however long the start took.
        Ticks now = upcoming_number_ == 0 ? 0 : position();
        do {
            std::swap(decoded_, upcoming_);
            number_ = upcoming_number_;
            decode_upcoming();
        } while (has_upcoming_ && time_of(upcoming_number_) <= now);
        sound_->catch_up(now);
        read_ahead();  // in place of what was dropped
        convert(*decoded_);
        return MovieStep::Ready;
    }

    MoviePicture picture() const override { return {width_, height_, pixels_}; }

    int frame() const override { return number_; }

private:
    Ticks position() const { return started_ ? clock_ticks() - *started_ : played_; }
    Ticks time_of(int number) const { return static_cast<Ticks>(number / frame_rate_ * TICKS_PER_SECOND); }

    // A missing time stamp comes out so far off that it is taken for damage.
    static double seconds_of(int64_t stamp, const Track& track) {
        return static_cast<double>(stamp) * av_q2d(track.stream->time_base);
    }

    void set_sound_running(bool running) {
        std::scoped_lock lock(sound_->mutex);
        sound_->running = running;
    }

    // Pictures wait as packets; sound is decoded at once.
    void read_packet() {
        Packet packet(av_packet_alloc());
        if (!packet || av_read_frame(container_.get(), packet.get()) < 0)
            file_ended_ = true;
        else if (packet->stream_index == video_.stream->index)
            packets_.push_back(std::move(packet));
        else if (audio_.codec && packet->stream_index == audio_.stream->index)
            decode_sound(*packet);
    }

    void read_ahead() {
        while (audio_.codec && !file_ended_ && packets_.size() < MOST_PACKETS_AHEAD &&
               sound_->size() < SOUND_AHEAD_FRAMES)
            read_packet();
    }

    void decode_sound(const AVPacket& packet) {
        Frame in(av_frame_alloc());
        if (!in || avcodec_send_packet(audio_.codec.get(), &packet) < 0) return;
        while (avcodec_receive_frame(audio_.codec.get(), in.get()) == 0) queue_sound(*in);
    }

    void queue_sound(AVFrame& in) {
        Frame out(av_frame_alloc());
        if (!out || !resampler_) return;
        if (in.ch_layout.order == AV_CHANNEL_ORDER_UNSPEC)
            av_channel_layout_default(&in.ch_layout, in.ch_layout.nb_channels);
        av_channel_layout_default(&out->ch_layout, 2);
        out->format = AV_SAMPLE_FMT_FLT;
        out->sample_rate = MIXER_RATE;
        // The resampler sets itself up from the first frame it sees, and after a close from the next one.
        if (swr_convert_frame(resampler_.get(), out.get(), &in) < 0) return swr_close(resampler_.get());

        auto* frames = reinterpret_cast<const StereoFrame*>(out->data[0]);
        const size_t silence = sound_begun_ ? 0 : silence_before(in);
        sound_begun_ = true;
        std::scoped_lock lock(sound_->mutex);
        sound_->frames.resize(sound_->frames.size() + silence);
        sound_->frames.insert(sound_->frames.end(), frames, frames + out->nb_samples);
    }

    // Sound may begin later than the pictures.
    size_t silence_before(const AVFrame& first_sound) const {
        double seconds =
            seconds_of(first_sound.best_effort_timestamp, audio_) - seconds_of(video_.stream->start_time, video_);
        return seconds > 0 && seconds < LONGEST_GAP_SECONDS ? static_cast<size_t>(seconds * MIXER_RATE) : 0;
    }

    // A packet that can't be decoded is passed over.
    void decode_upcoming() {
        AVCodecContext* codec = video_.codec.get();
        while (!(has_upcoming_ = avcodec_receive_frame(codec, upcoming_.get()) == 0)) {
            while (packets_.empty() && !file_ended_) read_packet();
            if (!packets_.empty()) {
                avcodec_send_packet(codec, packets_.front().get());
                packets_.pop_front();
            } else if (avcodec_send_packet(codec, nullptr) < 0) {
                return;  // it has given up the pictures that it held back, too
            }
        }
        upcoming_number_ = number_of(*upcoming_);
    }

    // A file may leave out frames that repeat the one before. They count from the first picture, since an AVI file
    // stamps pictures that were stored out of their order with a later time than the start.
    int number_of(const AVFrame& picture) {
        int following = upcoming_number_ + 1;
        double time = seconds_of(picture.best_effort_timestamp, video_);
        if (following == 0) first_picture_time_ = time;
        double gap = std::round((time - first_picture_time_) * frame_rate_) - following;
        return gap > 0 && gap < LONGEST_GAP_SECONDS * frame_rate_ ? following + static_cast<int>(gap) : following;
    }

    // By way of 32 bits: the scaler's own road to 16 goes through YUV and smears the colours.
    void convert(const AVFrame& picture) {
        scaler_.reset(sws_getCachedContext(scaler_.release(), picture.width, picture.height,
                                           static_cast<AVPixelFormat>(picture.format), width_, height_,
                                           AV_PIX_FMT_RGB32, SWS_POINT, nullptr, nullptr, nullptr));
        if (!scaler_) return;
        uint8_t* planes[4] = {reinterpret_cast<uint8_t*>(wide_pixels_.data())};
        int pitches[4] = {width_ * 4};
        sws_scale(scaler_.get(), picture.data, picture.linesize, 0, picture.height, planes, pitches);
        std::ranges::transform(std::span(wide_pixels_).first(pixels_.size()), pixels_.begin(), rgb_to_565);
    }

    Container container_;
    bool file_ended_ = false;

    Track video_;
    int width_ = 0, height_ = 0;
    double frame_rate_ = USUAL_FRAME_RATE;
    std::deque<Packet> packets_;
    Frame decoded_{av_frame_alloc()};
    int number_ = 0;
    Frame upcoming_{av_frame_alloc()};
    bool has_upcoming_ = false;
    int upcoming_number_ = -1;       // at the end, the last picture's
    double first_picture_time_ = 0;  // by the file, in seconds
    Scaler scaler_;
    std::vector<uint32_t> wide_pixels_;
    std::vector<uint16_t> pixels_;

    Track audio_;
    Resampler resampler_{swr_alloc()};
    bool sound_begun_ = false;
    std::shared_ptr<SoundQueue> sound_ = std::make_shared<SoundQueue>();
    std::optional<AudioOutput> output_;
    std::optional<MixerVoice> voice_;

    std::optional<Ticks> started_;  // while it runs: when its time was 0
    Ticks played_ = 0;              // while it doesn't
};

}  // namespace

std::unique_ptr<MovieStream> movie_stream_open(const std::string& path) {
    av_log_set_level(AV_LOG_QUIET);
    auto movie = std::make_unique<FfmpegMovie>();
    if (!movie->open(path)) return nullptr;
    return movie;
}
