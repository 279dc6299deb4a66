/*
 * Runs the opening as a chain of scenes, with its state in credits_opening. In each step
 * advance_scene checks whether the scene is over and, if so, prepares the next one; draw_scene
 * then fills the batches for whichever scene is current. A button, looked for after the frame,
 * sets `leaving`: from then on fade_to_leave takes the place of advance_scene, until it raises
 * credits_stage.leave for the module to act on.
 */
#include "credits/opening.h"

#include <algorithm>
#include <utility>

#include "engine/input.h"
#include "movie/movie.h"
#include "sound/sound.h"

CreditsOpening credits_opening;

namespace {

constexpr double FRAMES_PER_SECOND = 61;
constexpr int OPENING_MUSIC = 95;
constexpr int OVERTURE_MS = 3000, LOGO_MS = 3000, TAGLINE_MS = 16000;
constexpr int QUICK_FADE = 10, SLOW_FADE = 4;

// The logo comes in with the explosion's frames. Beyond the thirtieth its alpha wraps.
constexpr double LOGO_ALPHA_PER_FRAME = 8.5;
constexpr int EXPLOSION_FRAMES = 30, EXPLOSION_FRAME_RATE = 15;

Ticks scene_time() { return clock_ticks() - credits_opening.scene_start; }
bool has_lasted(int ms) { return scene_time() > ms * TICKS_PER_MS; }

// Restarts the scene's clock. Callers load pictures and open movies first, so that the time this
// takes doesn't count towards the new scene.
void enter(OpeningScene scene) {
    credits_opening.scene = scene;
    credits_opening.scene_start = clock_ticks();
}

// Without the movie its frames are counted by the clock.
int explosion_frame() {
    if (!credits_opening.explosion_missing) return movie_current_frame();
    // One second gives frame 15; from two seconds on it stays at 30, which ends the scene.
    return int(std::min<Ticks>(scene_time() * EXPLOSION_FRAME_RATE / TICKS_PER_SECOND, EXPLOSION_FRAMES));
}

void credits_restart() {
    credits_movie_open(CreditsMovie::MakerLogo);
    // Brings back the background and the names, which credits_logo_load had dropped.
    credits_pictures_load();
    enter(OpeningScene::MakerLogo);
}

// Moves on when the scene is over.
void advance_scene() {
    // At most one scene change a call. `fade` is a reference: assigning to it starts the stage's
    // fade, which the module draws in the same frame.
    CreditsOpening& opening = credits_opening;
    CreditsFade& fade = credits_stage.fade;
    const FloatRect screen = credits_stage.view.area();

    switch (opening.scene) {
    case OpeningScene::PublisherLogo:
        if (!credits_movie_run()) return;
        credits_movie_open(CreditsMovie::MakerLogo);
        return enter(OpeningScene::MakerLogo);
    case OpeningScene::MakerLogo:
        if (!credits_movie_run()) return;
        // Built anew each round, since the last flight ended with its group count used up. The
        // music flag is reset for the same reason.
        opening.flight = credits_pieces_build(credits_stage.view.shift);
        opening.music_started = false;
        // The round before has faded the music down to 0.
        snd_command(SOUND_MUSIC_VOLUME, SOUND_VOLUME_FULL);
        return enter(OpeningScene::Overture);
    case OpeningScene::Overture:
        if (!std::exchange(opening.music_started, true)) snd_command(SOUND_MUSIC_PLAY, OPENING_MUSIC);
        if (!has_lasted(OVERTURE_MS)) return;
        fade = credits_fade_in(QUICK_FADE, screen);
        return enter(OpeningScene::Names);
    case OpeningScene::Names:
        // Reached when credits_group_fade has finished the last group.
        if (opening.flight.group < CREDITS_GROUP_COUNT) return;
        credits_movie_open(CreditsMovie::Explosion);
        opening.explosion_missing = !movie_is_open();
        credits_logo_load();
        return enter(OpeningScene::Explosion);
    case OpeningScene::Explosion:
        if (opening.explosion_missing ? explosion_frame() < EXPLOSION_FRAMES : !credits_movie_run()) return;
        return enter(OpeningScene::Logo);
    case OpeningScene::Logo:
        if (!has_lasted(LOGO_MS)) return;
        // Covers the tagline's area alone, so the logo above it stays bright while the black
        // lifts.
        fade = credits_fade_in(SLOW_FADE, credits_tagline_area());
        return enter(OpeningScene::Tagline);
    case OpeningScene::Tagline:
        if (!has_lasted(TAGLINE_MS)) return;
        fade = credits_fade_out(QUICK_FADE, screen);
        credits_music_fade_out();
        return enter(OpeningScene::FadeOut);
    case OpeningScene::FadeOut:
        if (fade.active) return;
        snd_command(SOUND_MUSIC_STOP);
        return credits_restart();
    }
}

void draw_names() {
    credits_draw_background();
    // The view points into the flight, so the move has to come after the drawing.
    const FlightView view = credits_group_fade(clock_ticks(), credits_opening.flight);
    credits_pieces_draw(view);
    credits_pieces_move(view, credits_opening.flight);
}

void draw_scene() {
    switch (credits_opening.scene) {
    case OpeningScene::PublisherLogo:
    case OpeningScene::MakerLogo:
    case OpeningScene::Overture: return;
    case OpeningScene::Names: return draw_names();
    // Frame 20 gives alpha 170 and frame 30 gives 255; frame 31 would give 263, cut to 7.
    case OpeningScene::Explosion: return credits_draw_logo(uint8_t(int(explosion_frame() * LOGO_ALPHA_PER_FRAME)));
    case OpeningScene::Logo: return credits_draw_logo(255);
    case OpeningScene::FadeOut:
        // Happens while leaving, when the scene can't move on: the picture is already black and
        // the logo must not come back.
        if (!credits_stage.fade.active) return;
        [[fallthrough]];
    case OpeningScene::Tagline: credits_draw_logo(255); return credits_draw_tagline();
    }
}

void fade_to_leave() {
    credits_fade_draw(credits_opening.leaving_fade);
    // With steps of 4 the fade ends on its 64th frame, and that frame is still drawn fully black.
    if (credits_opening.leaving_fade.active) return;
    credits_stage.leave = true;
    snd_command(SOUND_MUSIC_STOP);
}

}  // namespace

void credits_opening_begin(OpeningScene first_scene) {
    credits_opening = {};
    credits_set_frame_rate(FRAMES_PER_SECOND);
    const bool from_the_start = first_scene == OpeningScene::PublisherLogo;
    credits_movie_open(from_the_start ? CreditsMovie::PublisherLogo : CreditsMovie::MakerLogo);
    credits_pictures_load();
    enter(first_scene);
}

void credits_opening_step() {
    if (credits_opening.leaving)
        fade_to_leave();
    else
        advance_scene();
    draw_scene();
}

void credits_opening_watch_buttons() {
    if (credits_opening.leaving || !input_pressed(~0u)) return;
    credits_opening.leaving = true;
    credits_opening.leaving_fade = credits_fade_out(SLOW_FADE, credits_stage.view.area());
    // A fade-in stops at the darkness it has reached; a fade-out has a positive step and carries
    // on.
    credits_stage.fade.step = std::max(credits_stage.fade.step, 0);  // nothing gets brighter from here on
    credits_music_fade_out();
}

void credits_opening_free() { credits_pictures_free(); }
