// The pictures of the opening and where they go. The `draw` calls fill batches; credits_opening_draw shows them.
#pragma once

#include "credits/flight.h"
#include "credits/stage.h"

// The background and the names are loaded, or else the logo; never both.
void credits_pictures_load();
void credits_logo_load();
void credits_pictures_free();

void credits_draw_background();
void credits_pieces_draw(const FlightView& view);
void credits_draw_logo(int alpha);
void credits_draw_tagline();
FloatRect credits_tagline_area();

void credits_opening_draw(EngineContext& ctx);
