#include "sample/content/opening/movies.h"

#include <algorithm>
#include <cmath>
#include <functional>

#include "sample/capitals.h"
#include "sample/formats/cam.h"
#include "sample/numbers.h"
#include "src/sound/media_tables.h"

namespace sample {
namespace {

constexpr int WIDTH = 320, HORIZON = 150, STAR_X = 160, STAR_Y = 82;

// A pixel is a brightness, which the palette takes from black through a clip's own colours to white.
using PaletteStops = std::array<uint32_t, 7>;
constexpr PaletteStops DAWN = {0x000000, 0x0E1440, 0x3A3080, 0x964E92, 0xF08870, 0xFFD080, 0xFFFFF4};
constexpr PaletteStops LAGOON = {0x000000, 0x04202C, 0x0A4C64, 0x14849C, 0x48BCBC, 0xA8E8DC, 0xFFFFFF};
constexpr PaletteStops EMBERS = {0x000000, 0x300808, 0x781810, 0xC04414, 0xF08C28, 0xFFD078, 0xFFFFEC};

std::array<uint32_t, 256> palette_through(const PaletteStops& stops) {
    std::array<uint32_t, 256> palette{};
    for (int i = 0; i < 256; i++) {
        int stop = i * 6 / 256, part = i * 6 % 256;
        for (int shift : {0, 8, 16}) {
            uint32_t from = stops[stop] >> shift & 0xFF, to = stops[stop + 1] >> shift & 0xFF;
            palette[i] |= (from * (256 - part) + to * part) / 256 << shift;
        }
    }
    return palette;
}

// What doesn't change from frame to frame is worked out once.
struct SkyPoint {
    float night, star;
    int distance;  // from the star
};

std::vector<SkyPoint> make_sky() {
    std::vector<SkyPoint> sky;
    uint32_t random = 7;
    for (int y = 0; y < HORIZON; y++)
        for (int x = 0; x < WIDTH; x++) {
            float dx = std::abs(x - STAR_X), dy = std::abs(y - STAR_Y), distance = std::hypot(dx, dy);
            float height = static_cast<float>(y) / HORIZON;
            random = random * 1664525 + 1013904223;
            float speck = random >> 24 == 0 ? (random >> 16 & 0xFF) * 0.6f * (1 - height) : 0;

            float long_rays = std::sqrt(dx * 0.8f) + std::sqrt(dy);
            float short_rays = std::sqrt(std::abs(dx - dy)) + std::sqrt(dx + dy);
            float star = 420 * std::exp(-long_rays * long_rays / 34) + 150 * std::exp(-short_rays * short_rays / 36) +
                         120 / (1 + distance * distance / 1500);
            sky.push_back({22 + 62 * height * height * height + speck, star, static_cast<int>(distance)});
        }
    return sky;
}

float time_of(int frame) { return (frame + 1.0f) / (CLIP_FRAMES + 1); }
float exposure_at(float time) { return ease(time * 6) * ease((1 - time) * 5); }  // out of black and back into it

Bytes draw_frame(const std::vector<SkyPoint>& sky, int height, int frame) {
    float time = time_of(frame), exposure = exposure_at(time), shine = ease(time * 2.2f);
    float ring[WIDTH];
    for (int distance = 0; distance < WIDTH; distance++) {
        float off = (distance - (time - 0.2f) * 210) / 5;
        ring[distance] = 60 * (1 - time) / (1 + off * off);
    }

    Bytes pixels(WIDTH * height);
    for (size_t i = 0; i < sky.size(); i++) {
        float light = sky[i].night + sky[i].star * shine + ring[sky[i].distance];
        pixels[i] = static_cast<uint8_t>(std::min(light, 255.0f) * exposure);
    }
    // The sea mirrors the sky, row by row shifted and dimmed by waves that grow toward the viewer.
    for (int depth = 0; depth < height - HORIZON; depth++) {
        float phase = 9 * std::sqrt(depth + 1.0f) - time * 4 * PI;
        int shift = static_cast<int>(std::sin(phase) * (1 + depth * 0.09f));
        int gloss = static_cast<int>(186 + 22 * std::cos(phase));
        const uint8_t* mirrored = &pixels[std::max(HORIZON - 1 - depth * 8 / 5, 0) * WIDTH];
        for (int x = 0; x < WIDTH; x++)
            pixels[(HORIZON + depth) * WIDTH + x] = mirrored[std::clamp(x + shift, 0, WIDTH - 1)] * gloss / 256;
    }
    return pixels;
}

// Bells, one after the other.
void add_chime(const std::vector<float>& pitches, Clip& clip) {
    const int rate = clip.sound_rate, length = rate * CLIP_FRAMES / clip.frame_rate;
    std::vector<int16_t>& sound = clip.sound;
    sound.resize(length);
    for (int bell = 0; bell < std::ssize(pitches); bell++)
        for (int start = bell * rate / 7, i = start; i < length; i++) {
            float age = static_cast<float>(i - start) / rate, phase = 2 * PI * pitches[bell] * age;
            float level = std::min(age * 200, 1.0f) * std::exp(-2 * age) * ease(4.0f * (length - i) / length);
            sound[i] += static_cast<int16_t>(4200 * level * std::sin(phase + level * std::sin(2 * phase)));
        }
}

// A pixel of a logo: it flashes up at its own time, and settles at its brightness.
struct LogoPoint {
    float brightness = 0, time = 0;
};
using Logo = std::function<LogoPoint(float x, float y)>;  // from the middle of the picture

// The name comes in from the left.
Clip make_logo_clip(const Logo& emblem, std::string_view name, float baseline, const Lettering& lettering,
                    const PaletteStops& colours) {
    Clip clip{.width = WIDTH, .palette = palette_through(colours)};
    clip.frames.assign(CLIP_FRAMES, Bytes(WIDTH * clip.height));
    Picture letters(WIDTH, clip.height, BLACK);
    draw_capitals_centred(letters, WIDTH / 2, clip.height / 2 + baseline, name, lettering);

    for (int i = 0; i < WIDTH * clip.height; i++) {
        const float x = i % WIDTH + 0.5f - WIDTH / 2, y = i / WIDTH + 0.5f - clip.height / 2, ink = letters.pixels[i].r;
        const LogoPoint point = ink > 0 ? LogoPoint{ink * 0.85f, 0.3f + x / 800} : emblem(x, y);
        for (int frame = 0; point.brightness > 0 && frame < CLIP_FRAMES; frame++) {
            const float time = time_of(frame), age = time - point.time;
            const float light = point.brightness * ease(age * 14) * (1.6f - 0.6f * ease(age * 5));
            clip.frames[frame][i] = static_cast<uint8_t>(std::min(light, 255.0f) * exposure_at(time));
        }
    }
    return clip;
}

// Five by five stones that stand on a corner, laid from the middle outward.
LogoPoint mosaic(float x, float y) {
    constexpr float STONE = 22, RISE = 24;
    const float across = (x + y + RISE) / STONE, along = (x - y - RISE) / STONE;
    const float column = std::round(across), row = std::round(along);
    if (std::max(std::abs(column), std::abs(row)) > 2) return {};
    const float inside = 0.44f - std::max(std::abs(across - column), std::abs(along - row));
    const float ring = std::abs(column) + std::abs(row);
    return {ease(inside * 14) * (210 - 30 * ring - 40 * (across - column)), 0.03f + 0.07f * ring};
}

// A glowing ring, drawn clockwise from the top.
LogoPoint halo(float x, float y) {
    const float off = std::abs(std::hypot(x, y) - 76);
    return {190 * ease((3 - off) / 2) + 70 * ease(1 - off / 16), 0.25f - 0.22f * std::atan2(x, y) / PI};
}

Clip make_publisher_clip() {
    Clip clip = make_logo_clip(mosaic, "Tessary", 72, {.size = 26, .spacing = 0.3f}, LAGOON);
    add_chime({1046.5f, 783.99f, 1318.51f}, clip);
    return clip;
}

Clip make_maker_clip() {
    Clip clip = make_logo_clip(halo, "ORX", 17, {.size = 34, .weight = 1.2f}, EMBERS);
    add_chime({146.83f, 220.0f, 349.23f, 293.66f}, clip);
    return clip;
}

// The frame's number is in the translation's x, where a test can find it.
Bytes make_camera_file() {
    std::vector<MovieCamera> frames(CLIP_FRAMES);
    for (int frame = 0; frame < CLIP_FRAMES; frame++) frames[frame].translation = {frame, 0, 2000};
    return encode_cam(frames);
}

}  // namespace

Clip make_star_clip(int height, bool with_sound) {
    Clip clip{.width = WIDTH, .height = height, .palette = palette_through(DAWN)};
    std::vector<SkyPoint> sky = make_sky();
    for (int frame = 0; frame < CLIP_FRAMES; frame++) clip.frames.push_back(draw_frame(sky, height, frame));
    if (with_sound) add_chime({293.66f, 440.0f, 659.26f, 739.99f, 1174.66f}, clip);  // up a major ninth chord
    return clip;
}

void add_movies(Game& game) {
    const std::string folder = "data/movies/", clip = folder + "star.avi";
    add_pieces(game, {[&](Game& own) { own.files[clip] = encode_avi(make_star_clip(224, true)); },
                      [&](Game& own) { own.files[folder + "silent.avi"] = encode_avi(make_star_clip(240, false)); },
                      [&](Game& own) { own.files[folder + "tessarylogo.avi"] = encode_avi(make_publisher_clip()); },
                      [&](Game& own) { own.files[folder + "orxlogo.avi"] = encode_avi(make_maker_clip()); }});
    for (const char* stem : {"explode", "ending2", "ending3"}) game.links[folder + stem + ".avi"] = clip;

    Bytes camera = make_camera_file();
    using Names = std::span<const std::string_view>;
    for (Names names :
         std::initializer_list<Names>{MOVIE_NAMES_SHARED, MOVIE_NAMES_DISC_1, MOVIE_NAMES_DISC_2, MOVIE_NAMES_DISC_3})
        for (std::string_view stem : names) {
            game.links[folder + std::string(stem) + ".avi"] = clip;
            game.archives["data/cd/moviecam.lgp"].push_back({std::string(stem) + ".cam", camera});
        }
}

}  // namespace sample
