#include "platform/movie/movie_stream.h"

#include <gtest/gtest.h>

#include "platform/audio/output.h"
#include "platform/clock.h"
#include "sample/formats/avi.h"
#include "tests/support/files.h"

namespace {

// Ten frames in a second. Each is blue by its number, with a red top left pixel; the sound steps up with the frames.
sample::Clip counting_clip(bool with_sound, int frames = 10) {
    sample::Clip clip{.width = 8, .height = 4, .frame_rate = 10};
    clip.palette[255] = 0xFF0000;
    for (int frame = 0; frame < frames; frame++) {
        clip.palette[frame] = frame * 8;
        clip.frames.emplace_back(8 * 4, frame)[0] = 255;
        if (with_sound) clip.sound.insert(clip.sound.end(), 2205, static_cast<int16_t>(1000 * (frame + 1)));
    }
    return clip;
}

size_t place_of(std::string_view id, const sample::Bytes& file) {
    return std::ranges::search(file, id).begin() - file.begin();
}

struct MovieFile : testing::Test {
    TempFolder folder;

    MovieFile() { clock_use_virtual(); }

    std::unique_ptr<MovieStream> open(const sample::Bytes& file) {
        write_file(folder / "a:clip.avi", file);
        return movie_stream_open(folder / "A:Clip.avi");
    }
};

TEST_F(MovieFile, PicturesComeAtTheirTimeAndAgainAfterASeek) {
    auto movie = open(sample::encode_avi(counting_clip(false)));
    ASSERT_TRUE(movie);
    movie->run();
    for (int pass = 0; pass < 2; pass++) {
        uint32_t start = clock_ms();
        for (int frame = 0; frame < 10; frame++) {
            ASSERT_EQ(movie->next(true), MovieStep::Ready);
            EXPECT_EQ(movie->frame(), frame);
            EXPECT_NEAR(clock_ms() - start, frame * 100, 1);
            MoviePicture picture = movie->picture();
            ASSERT_EQ(picture.pixels.size(), 32u);
            EXPECT_EQ(picture.pixels.front(), 0xF800);
            EXPECT_EQ(picture.pixels.back(), frame);
        }
        EXPECT_EQ(movie->next(false), MovieStep::Pending);
        EXPECT_EQ(movie->next(true), MovieStep::End);
        EXPECT_NEAR(clock_ms() - start, 1000, 1);
        EXPECT_EQ(movie->next(true), MovieStep::End);
        movie->seek_start();
    }
}

TEST_F(MovieFile, PicturesKeepStepWithTheSoundThroughDelaysAndStops) {
    int level = 0;
    audio_output_listen([&](std::span<const PcmFrame> frames) { level = frames.back().left; });
    auto movie = open(sample::encode_avi(counting_clip(true)));
    ASSERT_TRUE(movie);
    movie->run();
    movie->next(true);
    clock_sleep_ms(50);
    int first_level = level;
    EXPECT_NEAR(first_level, 1000, 300);

    clock_sleep_ms(300);
    EXPECT_EQ(movie->next(false), MovieStep::Ready);
    EXPECT_EQ(movie->frame(), 3);
    EXPECT_NEAR(level, 4 * first_level, 10);

    movie->stop();
    clock_sleep_ms(5000);
    EXPECT_EQ(level, 0);
    EXPECT_EQ(movie->next(true), MovieStep::Pending);

    movie->run();
    EXPECT_EQ(movie->next(true), MovieStep::Ready);
    clock_sleep_ms(50);
    EXPECT_EQ(movie->frame(), 4);
    EXPECT_NEAR(level, 5 * first_level, 10);
    audio_output_listen(nullptr);
}

TEST_F(MovieFile, SoundThatRanDryCatchesUpWithThePictures) {
    int level = 0;
    audio_output_listen([&](std::span<const PcmFrame> frames) { level = frames.back().left; });
    auto movie = open(sample::encode_avi(counting_clip(true, 30)));
    ASSERT_TRUE(movie);
    movie->run();
    for (int pass = 0; pass < 2; pass++) {
        movie->next(true);
        clock_sleep_ms(50);
        int first_level = level;
        clock_sleep_ms(2000);
        movie->next(true);
        movie->next(true);
        clock_sleep_ms(50);
        EXPECT_EQ(movie->frame(), 21);
        EXPECT_NEAR(level, 22 * first_level, 30);
        movie->seek_start();
    }
    audio_output_listen(nullptr);
}

TEST_F(MovieFile, SoundMayBeginLaterThanThePictures) {
    sample::Bytes file = sample::encode_avi(counting_clip(true));
    sample::put_u32(file, place_of("auds", file) + 28, 22050 / 2);  // the sound's start, in samples
    auto movie = open(file);
    ASSERT_TRUE(movie);
    for (int pass = 0; pass < 2; pass++) {
        const uint32_t start = clock_ms();
        std::optional<uint32_t> first_heard;
        audio_output_listen([&](std::span<const PcmFrame> frames) {
            if (frames.back().left != 0 && !first_heard) first_heard = clock_ms() - start;
        });
        movie->run();
        while (movie->next(true) != MovieStep::End) continue;
        movie->stop();
        audio_output_listen(nullptr);
        EXPECT_NEAR(first_heard.value_or(0), 500, 20);
        movie->seek_start();
    }
}

TEST_F(MovieFile, PicturesThatAreStoredOutOfOrderKeepTheirNumbers) {
    // MPEG-4, with the third and the fifth picture each stored before the one that it follows.
    const sample::Bytes pictures[] = {
        {0,    0,    1,    0xB0, 0xF1, 0, 0, 1,    0xB5, 0xA9, 0x13, 0,    0,    1,    0,    0, 0,
         1,    0x20, 8,    0xD4, 0x8D, 8, 0, 0x55, 0,    0x84, 2,    0x14, 0x18, 0x3F, 0,    0, 1,
         0xB3, 0,    0x10, 7,    0,    0, 1, 0xB6, 0x10, 0xC0, 0xA3, 5,    0x43, 0x6C, 0x0F, 0, 0xB5},
        {0, 0, 1, 0xB6, 0x52, 0xE0, 0x46},
        {0, 0, 1, 0xB6, 0x91, 0xC0, 0xC9, 0x7F},
        {0, 0, 1, 0xB6, 0x54, 0xC0, 0x46},
        {0, 0, 1, 0xB6, 0x93, 0xC0, 0xC9, 0x7F}};
    sample::Writer file{
        sample::encode_avi({.width = 16, .height = 16, .frame_rate = 10, .frames = {sample::Bytes(256)}})};
    file.bytes.resize(place_of("movi", file.bytes) + 4);
    for (const sample::Bytes& picture : pictures)
        file.text("00dc").u32(picture.size()).append(picture).fill(picture.size() % 2);
    sample::put_u32(file.bytes, place_of("strf", file.bytes) + 24, 0x34504D46);  // "FMP4"

    auto movie = open(file.bytes);
    ASSERT_TRUE(movie);
    movie->run();
    for (int frame = 0; frame < 5; frame++) {
        ASSERT_EQ(movie->next(true), MovieStep::Ready);
        EXPECT_EQ(movie->frame(), frame);
    }
}

TEST_F(MovieFile, DamagedFilesAreRefusedOrComeToAnEnd) {
    EXPECT_FALSE(movie_stream_open(folder / "missing.avi"));
    EXPECT_FALSE(open(sample::bytes_of("RIFF, but no more")));

    sample::Clip clip = counting_clip(true);
    clip.sound.resize(100);
    const sample::Bytes file = sample::encode_avi(clip);
    for (size_t at = 0; at < file.size(); at += 23) {
        sample::Bytes changed = file;
        changed[at] ^= 0xC4;
        for (const sample::Bytes& damaged : {changed, sample::Bytes(file.begin(), file.begin() + at)}) {
            auto movie = open(damaged);
            if (!movie) continue;
            movie->run();
            int steps = 0;
            while (movie->next(true) != MovieStep::End) ASSERT_LT(++steps, 100) << at;
        }
    }
}

}  // namespace
