// The opening: its scenes go round until a button is pressed.
#pragma once

#include "credits/opening_pictures.h"
#include "credits/service.h"

struct CreditsOpening {
    OpeningScene scene = OpeningScene::MakerLogo;
    Ticks scene_start = 0;
    bool music_started = false;
    bool explosion_missing = false;
    NameFlight flight;

    // After a button press. The scene then still draws, but stays, and starts nothing.
    bool leaving = false;
    CreditsFade leaving_fade;
};
extern CreditsOpening credits_opening;

void credits_opening_begin(OpeningScene first_scene);  // one of the two logo movies
void credits_opening_step();
void credits_opening_watch_buttons();
void credits_opening_free();
