// What the application uses of the field. Its shared words are in state/field_words.h.
#pragma once

#include <string>

#include "engine/context.h"
#include "state/played_game.h"

// Once, at the start.
void fld_display_setup(bool software_driver, int graphics_mode);
void fld_setup(const std::string& field_folder, EngineContext& ctx);

// At the end, also after a start that failed before the two above: the running map, and then the rest.
void fld_quit(EngineContext& ctx);
void fld_shutdown();
void movie_camera_free();

// The module. It has no end callback.
void fld_begin(EngineContext& ctx);
void fld_frame(EngineContext& ctx);
void fld_on_key(const WindowMessage& message, EngineContext& ctx);

bool fld_has_map(int map);
FieldPlace fld_player_place();
void fld_game_vars_reset();  // for a new game
