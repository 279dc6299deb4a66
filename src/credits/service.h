// What MAIN uses of the credits. They come in two forms: the opening, which repeats until a button is pressed and
// leads to the title, and the ending, which can't be skipped and ends the program.
#pragma once

#include "engine/context.h"

enum class OpeningScene {
    MakerLogo,  // a movie; the round begins here, and so does the opening after the end screen
    Overture,   // music on a black screen
    Names,
    Explosion,  // a movie, under the game's logo
    Logo,
    Tagline,
    FadeOut,
    PublisherLogo,  // a movie; only after the program's start
};

// Before the module begins. Its archive must be open in LGP_CREDITS; the module closes it.
void credits_set_ending(bool ending);
void credits_set_first_scene(OpeningScene scene);

void credits_begin(EngineContext& ctx);
void credits_end(EngineContext& ctx);
void credits_frame(EngineContext& ctx);
void credits_on_mouse(const WindowMessage& message, EngineContext& ctx);
void credits_on_key(const WindowMessage& message, EngineContext& ctx);
