// The ending: the names scroll up between black bars, the closing picture is uncovered, and a last movie plays.
#pragma once

#include "credits/name_list.h"

enum class EndingState { Scroll, Reveal, FadeOut, Movie };

struct CreditsEnding {
    EndingState state = EndingState::Scroll;
    std::vector<CreditsLine> lines;
    CreditsFonts fonts;
    int top_line = 0;
    int scroll_position = 0;  // the top line's y: 0 or less
    int reveal_frame = 0;
};
extern CreditsEnding credits_ending;

void credits_ending_begin();
void credits_ending_step();
void credits_ending_draw(EngineContext& ctx);
void credits_ending_scroll();
void credits_ending_free();
