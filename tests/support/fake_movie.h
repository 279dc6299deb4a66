// Movies without files: while a FakeMovies lives, the player opens these. The test program must link the movie library.
#pragma once

#include <string>
#include <vector>

#include "movie/movie.h"
#include "platform/clock.h"
#include "platform/movie/movie_stream.h"

struct FakeMovies {
    // Of the movies opened from now on. Every pixel is `colour`; each frame that is waited for takes `frame_ms`.
    int frames = 3;
    int frame_ms = 66;
    int width = 320, height = 224;
    uint16_t colour = 0x07E0;

    std::vector<std::string> opened;  // the paths
    int unwaited_requests = 0;

    FakeMovies() {
        movie_set_opener([this](const std::string& path) {
            opened.push_back(path);
            return std::make_unique<Stream>(*this);
        });
    }
    FakeMovies(const FakeMovies&) = delete;
    ~FakeMovies() {
        movie_close();
        movie_set_opener({});
    }

private:
    struct Stream : MovieStream {
        FakeMovies& owner;
        int frames = owner.frames, width = owner.width, height = owner.height;
        std::vector<uint16_t> pixels = std::vector<uint16_t>(width * height, owner.colour);
        int shown = 0;
        bool running = false;

        explicit Stream(FakeMovies& movies) : owner(movies) {}

        void run() override { running = true; }
        void stop() override { running = false; }
        void seek_start() override { shown = 0; }
        MovieStep next(bool wait) override {
            if (!running) return MovieStep::Pending;
            if (!wait) owner.unwaited_requests++;
            if (shown == frames) return MovieStep::End;
            if (wait && shown > 0) clock_sleep_ms(owner.frame_ms);
            shown++;
            return MovieStep::Ready;
        }
        MoviePicture picture() const override { return {width, height, pixels}; }
        int frame() const override { return shown > 0 ? shown - 1 : 0; }
    };
};
