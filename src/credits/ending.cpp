#include "credits/ending.h"

#include "engine/lgp.h"
#include "graphics/draw.h"
#include "sound/sound.h"

CreditsEnding credits_ending;

namespace {

constexpr double SCROLL_FRAMES_PER_SECOND = 39, REVEAL_FRAMES_PER_SECOND = 10;
constexpr int ENDING_MUSIC = 98;
constexpr int FADE_SPEED = 10;

// At 640 x 480
constexpr int BAR_HEIGHT = 62;
constexpr int SCROLL_SPEED = 2;

constexpr int LINES_SHOWN = 11;
constexpr int LAST_TOP_LINE = CREDITS_LINE_COUNT - LINES_SHOWN;

constexpr int STRIP_COUNT = 76;

// The closing picture, and the black strips that cover it.
struct ClosingLayout {
    PicturePiece pieces[2];
    int strip_left, strip_width;
};
constexpr ClosingLayout CLOSING_LARGE = {{{FONT_CLOSING_PICTURE, 131, 224, 331, 256, {0, 0, 0.78125f, 0.25f}},
                                          {FONT_CLOSING_PICTURE, 324, 224, 511, 256, {0, 0.25f, 0.73046875f, 0.5f}}},
                                         131,
                                         5};
constexpr ClosingLayout CLOSING_SMALL = {{{FONT_CLOSING_PICTURE, 67, 112, 167, 128, {0, 0.5f, 0.390625f, 0.625f}},
                                          {FONT_CLOSING_PICTURE, 162, 112, 256, 128, {0, 0.625f, 0.3671875f, 0.75f}}},
                                         66,
                                         3};

const ClosingLayout& closing() { return credits_stage.view.small() ? CLOSING_SMALL : CLOSING_LARGE; }

// A negative height takes the bars away again.
void add_bars(int height) {
    CreditsView& view = credits_stage.view;
    const int bar = height >> view.shift;
    view.y += bar;
    view.height -= 2 * bar;
}

void end_scroll() {
    credits_ending.state = EndingState::Reveal;
    add_bars(-BAR_HEIGHT);
    credits_set_frame_rate(REVEAL_FRAMES_PER_SECOND);
    credits_music_fade_out();
}

void credits_scroll_draw() {
    int y = credits_ending.scroll_position;
    for (const CreditsLine& line : std::span(credits_ending.lines).subspan(credits_ending.top_line, LINES_SHOWN)) {
        credits_draw_text(line, y, credits_stage.view, credits_ending.fonts);
        y += line.height;
    }
}

void credits_draw_after() { credits_place(closing().pieces, credits_ending.fonts, COLOUR_WHITE); }

// The further left a strip lies, the sooner it clears. False when none is left.
bool credits_strips_draw(int frame) {
    const CreditsView& view = credits_stage.view;
    const ClosingLayout& layout = closing();
    const int top = view.y + layout.pieces[0].top, height = layout.pieces[0].bottom - layout.pieces[0].top;
    bool any = false;
    for (int strip = 0; strip < STRIP_COUNT; strip++) {
        const int alpha = 255 + frame * ((strip - 80) >> 1);
        if (alpha < 1) continue;
        credits_darken({view.x + layout.strip_left + strip * layout.strip_width, top, layout.strip_width, height},
                       alpha);
        any = true;
    }
    return any;
}

}  // namespace

void credits_ending_begin() {
    const std::optional<Bytes> file = lgp_load("people.bin", LGP_CREDITS);
    add_bars(BAR_HEIGHT);
    credits_ending = {.lines = credits_lines_layout(file.value_or(Bytes{}), credits_stage.view),
                      .fonts = credits_fonts_load()};
    credits_set_frame_rate(SCROLL_FRAMES_PER_SECOND);
    snd_command(SOUND_MUSIC_VOLUME, SOUND_VOLUME_FULL);
    snd_command(SOUND_MUSIC_PLAY, ENDING_MUSIC);
    if (!file) end_scroll();
}

void credits_ending_step() {
    CreditsEnding& ending = credits_ending;
    switch (ending.state) {
    case EndingState::Scroll: return credits_scroll_draw();
    case EndingState::Reveal:
        credits_draw_after();
        if (credits_strips_draw(ending.reveal_frame++)) return;
        credits_stage.frame_period = 0;
        credits_stage.fade = credits_fade_out(FADE_SPEED, credits_stage.view.area());
        ending.state = EndingState::FadeOut;
        return;
    case EndingState::FadeOut:
        if (credits_stage.fade.active) return credits_draw_after();
        credits_movie_open(CreditsMovie::Ending);
        ending.state = EndingState::Movie;
        return;
    case EndingState::Movie: credits_stage.leave = credits_movie_run();
    }
}

void credits_ending_draw(EngineContext& ctx) {
    credits_begin_pass(RenderPass::Scene3d, ctx);
    credits_draw_all(credits_ending.fonts, ctx);
    credits_begin_pass(RenderPass::Overlay2d, ctx);
}

void credits_ending_scroll() {
    CreditsEnding& ending = credits_ending;
    if (ending.state != EndingState::Scroll) return;
    ending.scroll_position -= SCROLL_SPEED >> credits_stage.view.shift;
    if (ending.scroll_position > -ending.lines[ending.top_line].height) return;
    ending.scroll_position = 0;
    if (ending.top_line == LAST_TOP_LINE)
        end_scroll();
    else
        ending.top_line++;
}

void credits_ending_free() { credits_ending = {}; }
