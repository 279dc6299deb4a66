// What both forms of the credits stand on: the viewport, the pace, pictures, fades and movies.
#pragma once

#include <memory>
#include <span>

#include "graphics/batch.h"
#include "platform/clock.h"

using CreditsPicture = std::unique_ptr<SfxBatch>;  // null when its file is missing

struct CreditsView {
    int x = 0, y = 0, width = 0, height = 0;
    int shift = 0;  // 1 in the 320 x 240 layouts, where all sizes are halved

    bool small() const { return shift != 0; }
    FloatRect area() const { return {x, y, width, height}; }
};

// Black over an area, getting denser or thinner with each frame. Once it has ended it draws nothing.
struct CreditsFade {
    FloatRect area;
    int level = 0, step = 0;
    bool active = false;
};

struct CreditsStage {
    CreditsView view;
    Ticks frame_period = 0;  // 0: no pacing
    Ticks frame_start = 0;
    bool movie_playing = false;
    bool leave = false;  // hand back to MAIN at the end of this frame
    CreditsFade fade;    // the scenes' own
    std::unique_ptr<SfxBatch> fade_batch;
};
extern CreditsStage credits_stage;

void credits_stage_begin(EngineContext& ctx);
void credits_set_frame_rate(double frames_per_second);
void credits_frame_wait();  // until one period after the last call; a late frame is not made up for

// A piece of a picture and its place: in pixels from the viewport's corner.
struct PicturePiece {
    int slot;
    int left, top, right, bottom;
    TexRect uv;
};
constexpr float CREDITS_DEPTH = 0.1f;  // of all but the background, the bright names and the fades

CreditsPicture credits_picture_load(std::string_view name, BlendMode blend_mode, uint32_t load_flags = 0);
void credits_place(std::span<const PicturePiece> pieces, std::span<const CreditsPicture> slots, uint32_t colour,
                   float z = CREDITS_DEPTH);
void credits_draw_all(std::span<const CreditsPicture> slots, EngineContext& ctx);
void credits_begin_pass(RenderPass pass, EngineContext& ctx);

CreditsFade credits_fade_in(int speed, const FloatRect& area);
CreditsFade credits_fade_out(int speed, const FloatRect& area);
void credits_fade_draw(CreditsFade& fade);  // one step further
void credits_darken(const FloatRect& area, int alpha);

enum class CreditsMovie { PublisherLogo, MakerLogo, Explosion, Ending };
void credits_movie_open(CreditsMovie movie);
// Starts the open movie, and answers true once, when it is over and closed. One that can't play is over at once.
bool credits_movie_run();

void credits_music_fade_out();
