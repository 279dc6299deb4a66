/*
 * Supplies what the credits' forms share: the view, frame pacing, picture loading, fades and
 * movies. credits_stage_begin has to come first, as it sets the view and makes the batch that all
 * fades draw into. The rest works on credits_stage, where the module also reads the movie flag and
 * the current fade.
 */
#include "credits/stage.h"

#include <algorithm>

#include "engine/config.h"
#include "engine/lgp.h"
#include "graphics/draw.h"
#include "movie/movie.h"
#include "sound/sound.h"

CreditsStage credits_stage;

namespace {

// Indexed by CreditsMovie, so the order must follow it.
constexpr const char* MOVIE_FILES[] = {"tessarylogo.avi", "orxlogo.avi", "explode.avi", "ending3.avi"};
constexpr int MUSIC_FADE_STEPS = 60;

RsdLoadOptions batch_options(BlendMode blend_mode, uint32_t render_flags) {
    RsdLoadOptions options = rsd_options_init_sprite(blend_mode);
    options.build_mode = false;
    options.file = file_in_archive(LGP_CREDITS);
    options.folder = "";
    options.render_flags = render_flags;
    return options;
}

}  // namespace

void credits_stage_begin(EngineContext& ctx) {
    credits_stage = {};
    const auto [x, y, width, height] = app_picture_area();
    // A picture narrower than 640 gets shift 1, which halves sizes throughout the credits.
    credits_stage.view = {x, y, width, height, width < 640 ? 1 : 0};
    credits_stage.fade_batch =
        d3d_sfx_batch_create(BatchKind::FlatQuad2d, batch_options(BlendMode::Half, RENDER_VERTEX_ALPHA), "", ctx);
}

void credits_set_frame_rate(double frames_per_second) {
    credits_stage.frame_period = Ticks(TICKS_PER_SECOND / frames_per_second);
}

void credits_frame_wait() {
    // The first frame has no start to count from and doesn't wait. Later ones count from the real
    // start of the frame before, so a late frame isn't made up for by shorter ones.
    if (credits_stage.frame_start != 0) clock_wait_until(credits_stage.frame_start + credits_stage.frame_period);
    credits_stage.frame_start = clock_ticks();
}

CreditsPicture credits_picture_load(std::string_view name, BlendMode blend_mode, uint32_t load_flags) {
    RsdLoadOptions options = batch_options(blend_mode, RENDER_BLIT | RENDER_BLIT_NO_DEPTH);
    options.flags |= load_flags;
    return d3d_sfx_batch_create(BatchKind::TexturedQuad2d, options, name, *eng_context_get());
}

// Positions count from the viewport's corner. Slots aren't checked against the list.
void credits_place(std::span<const PicturePiece> pieces, std::span<const CreditsPicture> slots, uint32_t colour,
                   float z) {
    const CreditsView& view = credits_stage.view;
    for (const PicturePiece& piece : pieces) {
        FloatRect area = {view.x + piece.left, view.y + piece.top, piece.right - piece.left, piece.bottom - piece.top};
        d3d_sfx_batch_add_rect({.area = area, .uv = piece.uv, .colour = colour, .z = z}, slots[piece.slot].get());
    }
}

void credits_draw_all(std::span<const CreditsPicture> slots, EngineContext& ctx) {
    for (const CreditsPicture& picture : slots) d3d_sfx_batch_draw(picture.get(), ctx);
}

void credits_begin_pass(RenderPass pass, EngineContext& ctx) {
    gfx_set_render_pass(pass, ctx);
    gfx_set_render_state(STATE_BILINEAR, false, ctx);
}

// Both describe black laid over the area: a fade-in starts opaque and thins out, a fade-out the
// reverse.
CreditsFade credits_fade_in(int speed, const FloatRect& area) { return {area, 255, -speed, true}; }
CreditsFade credits_fade_out(int speed, const FloatRect& area) { return {area, 0, speed, true}; }

void credits_fade_draw(CreditsFade& fade) {
    if (!fade.active) return;
    fade.level += fade.step;
    const int alpha = std::clamp(fade.level, 0, 255);
    // Ends once the level has left 0-255, with the clamped value still drawn. A fade-out by 10
    // reaches 250, then 260: the 26th call draws 255 and is the last. A step of 0 never ends.
    fade.active = alpha == fade.level;
    credits_darken(fade.area, alpha);
}

void credits_darken(const FloatRect& area, int alpha) {
    d3d_sfx_batch_add_rect({.area = area, .colour = colour_argb(alpha, 0, 0, 0)}, credits_stage.fade_batch.get());
}

void credits_movie_open(CreditsMovie movie) { movie_create(app_paths.movie_path + MOVIE_FILES[int(movie)], false); }

bool credits_movie_run() {
    // Call once a frame until it returns true, and then no more: the flag is down again, so
    // another call would start the closed movie.
    if (!credits_stage.movie_playing) AMStart();
    credits_stage.movie_playing = !movie_has_ended() && !movie_is_stopped();
    if (!credits_stage.movie_playing) movie_close();
    return !credits_stage.movie_playing;
}

void credits_music_fade_out() { snd_command(SOUND_MUSIC_VOLUME_TRANS, MUSIC_FADE_STEPS, 0); }
