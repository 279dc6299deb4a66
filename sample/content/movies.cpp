/*
 * Draws a short clip of a star shining over a sea and enters it in the game under many movie
 * names. add_movies has make_star_clip build one version with sound and one without, and encodes
 * both. Each build works out the palette and the sky once, then draw_frame adds the light that
 * changes with time and mirrors the result in the water. The sky list and the pixels share one row
 * order, which draw_frame relies on. The remaining names are links to the encoded clip, and the
 * disc movies also get a camera file with one entry per frame.
 */
#include "sample/content/movies.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "sample/formats/cam.h"
#include "src/sound/media_tables.h"

namespace sample {
namespace {

constexpr int WIDTH = 320, HORIZON = 150, STAR_X = 160, STAR_Y = 82;
constexpr float PI = std::numbers::pi_v<float>;

// A pixel is a brightness: from night through violet and rose to gold and white.
std::array<uint32_t, 256> dawn_palette() {
    constexpr int STOPS[][3] = {{0, 0, 0},       {14, 20, 64},    {58, 48, 128},  {150, 78, 146},
                                {240, 136, 112}, {255, 208, 128}, {255, 255, 244}};
    std::array<uint32_t, 256> palette{};
    for (int i = 0; i < 256; i++) {
        // Six spans join the seven stops. Brightness 100 gives 600, so stop 2 and part 88 of 256,
        // and its red is (58 * 168 + 150 * 88) / 256 = 89. The highest stop is 5, so stop + 1
        // stays within the table.
        int stop = i * 6 / 256, part = i * 6 % 256;
        for (int channel = 0; channel < 3; channel++)
            palette[i] =
                palette[i] << 8 | (STOPS[stop][channel] * (256 - part) + STOPS[stop + 1][channel] * part) / 256;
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
            // The fixed seed and the wrapping 32-bit arithmetic give the same specks every time.
            // The top byte is 0 for about one pixel in 256, and the next byte then sets the
            // brightness, which fades toward the horizon.
            random = random * 1664525 + 1013904223;
            float speck = random >> 24 == 0 ? (random >> 16 & 0xFF) * 0.6f * (1 - height) : 0;

            // The sum of roots is smallest along the axes, which makes the long rays: 40 pixels to
            // the side the first term below is about 164, on a diagonal only about 21. The short
            // rays use the same idea turned by 45 degrees.
            float long_rays = std::sqrt(dx * 0.8f) + std::sqrt(dy);
            float short_rays = std::sqrt(std::abs(dx - dy)) + std::sqrt(dx + dy);
            float star = 420 * std::exp(-long_rays * long_rays / 34) + 150 * std::exp(-short_rays * short_rays / 36) +
                         120 / (1 + distance * distance / 1500);
            sky.push_back({22 + 62 * height * height * height + speck, star, static_cast<int>(distance)});
        }
    return sky;
}

float ease(float value) {
    value = std::clamp(value, 0.0f, 1.0f);
    return value * value * (3 - 2 * value);
}

Bytes draw_frame(const std::vector<SkyPoint>& sky, int height, int frame) {
    // Time stays strictly between 0 and 1, so neither the first nor the last frame is fully black.
    // The exposure is whole from 1/6 to 4/5 of the clip.
    float time = (frame + 1.0f) / (CLIP_FRAMES + 1);
    float exposure = ease(time * 6) * ease((1 - time) * 5), shine = ease(time * 2.2f);
    float ring[WIDTH];
    for (int distance = 0; distance < WIDTH; distance++) {
        // The ring's radius grows with time: halfway it is 63 pixels, and 5 pixels off that the
        // light is halved.
        float off = (distance - (time - 0.2f) * 210) / 5;
        ring[distance] = 60 * (1 - time) / (1 + off * off);
    }

    // The height must be at least HORIZON, since the sky fills that many rows whatever the height
    // is.
    Bytes pixels(WIDTH * height);
    for (size_t i = 0; i < sky.size(); i++) {
        float light = sky[i].night + sky[i].star * shine + ring[sky[i].distance];
        // Capping at 255 before the exposure keeps the value within a byte.
        pixels[i] = static_cast<uint8_t>(std::min(light, 255.0f) * exposure);
    }
    // The sea mirrors the sky, row by row shifted and dimmed by waves that grow toward the viewer.
    for (int depth = 0; depth < height - HORIZON; depth++) {
        float phase = 9 * std::sqrt(depth + 1.0f) - time * 4 * PI;
        int shift = static_cast<int>(std::sin(phase) * (1 + depth * 0.09f));
        int gloss = static_cast<int>(186 + 22 * std::cos(phase));
        // Each row down moves the source 1.6 rows up: depth 50 reads row 69. The source is always
        // a sky row, so the loop never reads what it has written.
        const uint8_t* mirrored = &pixels[std::max(HORIZON - 1 - depth * 8 / 5, 0) * WIDTH];
        for (int x = 0; x < WIDTH; x++)
            pixels[(HORIZON + depth) * WIDTH + x] = mirrored[std::clamp(x + shift, 0, WIDTH - 1)] * gloss / 256;
    }
    return pixels;
}

// Bells, one after the other up a major ninth chord.
std::vector<int16_t> make_chime(int rate, int length) {
    constexpr float PITCHES[] = {293.66f, 440.0f, 659.26f, 739.99f, 1174.66f};
    std::vector<int16_t> sound(length);
    for (int bell = 0; bell < std::ssize(PITCHES); bell++)
        for (int start = bell * rate / 7, i = start; i < length; i++) {
            float age = static_cast<float>(i - start) / rate, phase = 2 * PI * PITCHES[bell] * age;
            // A bell swells in 5 milliseconds and then decays, and the last quarter of the sound
            // fades to silence. Five bells at 4200 add up to 21000 at most, which fits 16 bits.
            float level = std::min(age * 200, 1.0f) * std::exp(-2 * age) * ease(4.0f * (length - i) / length);
            sound[i] += static_cast<int16_t>(4200 * level * std::sin(phase + level * std::sin(2 * phase)));
        }
    return sound;
}

// The frame's number is in the translation's x, where a test can find it.
Bytes make_camera_file() {
    std::vector<MovieCamera> frames(CLIP_FRAMES);
    for (int frame = 0; frame < CLIP_FRAMES; frame++) frames[frame].translation = {frame, 0, 2000};
    return encode_cam(frames);
}

}  // namespace

Clip make_star_clip(int height, bool with_sound) {
    Clip clip{.width = WIDTH, .height = height, .palette = dawn_palette()};
    std::vector<SkyPoint> sky = make_sky();
    for (int frame = 0; frame < CLIP_FRAMES; frame++) clip.frames.push_back(draw_frame(sky, height, frame));
    // Multiplying before dividing gives the sound the length of the frames without rounding the
    // samples per frame.
    if (with_sound) clip.sound = make_chime(clip.sound_rate, clip.sound_rate * CLIP_FRAMES / clip.frame_rate);
    return clip;
}

void add_movies(Game& game) {
    const std::string folder = "data/movies/", clip = folder + "star.avi";
    game.files[clip] = encode_avi(make_star_clip(224, true));
    game.files[folder + "silent.avi"] = encode_avi(make_star_clip(240, false));
    for (const char* stem : {"tessarylogo", "orxlogo", "explode", "ending2", "ending3"})
        game.links[folder + stem + ".avi"] = clip;

    Bytes camera = make_camera_file();
    using Names = std::span<const std::string_view>;
    for (Names names :
         std::initializer_list<Names>{MOVIE_NAMES_SHARED, MOVIE_NAMES_DISC_1, MOVIE_NAMES_DISC_2, MOVIE_NAMES_DISC_3})
        for (std::string_view stem : names) {
            // The clip is stored once however many names there are, while the camera bytes go into
            // the archive anew for each name.
            game.links[folder + std::string(stem) + ".avi"] = clip;
            game.archives["data/cd/moviecam.lgp"].push_back({std::string(stem) + ".cam", camera});
        }
}

}  // namespace sample
