// A movie file as a run of pictures paced by the clock. Its sound plays by itself, as a voice of the mixer.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>

struct MoviePicture {
    int width = 0, height = 0;
    std::span<const uint16_t> pixels;  // R5G6B5, top row first, no padding
};

enum class MovieStep { Ready, Pending, End };

// An interface, so that tests can stand in for the decoder.
class MovieStream {
public:
    virtual ~MovieStream() = default;

    // The movie's time and its sound move only between run and stop; stop keeps the position.
    virtual void run() = 0;
    virtual void stop() = 0;
    virtual void seek_start() = 0;

    // Makes the next picture the current one, passing over those whose time has gone by. One that isn't due yet is
    // waited for, or without `wait` answered by Pending. End comes when the last picture has had its time.
    // A stopped movie answers Pending at once.
    virtual MovieStep next(bool wait) = 0;

    virtual MoviePicture picture() const = 0;  // black until the first next; valid until the following one
    virtual int frame() const = 0;             // the current picture's number, from 0
};

// Null for a file that is missing or holds no pictures that FFmpeg can read.
std::unique_ptr<MovieStream> movie_stream_open(const std::string& path);
