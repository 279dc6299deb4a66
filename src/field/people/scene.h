// What scripts and movement ask of the scene. Models are named by their slots; a slot that holds none is harmless
// everywhere.
#pragma once

#include <cstdint>
#include <span>

int fent_model_count();  // as the map's list has them

// False, and nothing changes, when the model has no such animation.
bool fent_model_anim_set(int model, int animation);
int fent_model_anim_count(int model);
int fent_model_current_anim(int model);
int fent_model_frame_count(int model);                  // of its current animation; 0 without one
int fent_model_speed_factor(int model, int animation);  // 0 without that animation

void fent_model_show(int model, bool visible);

// Chooses the effect that runs while the model's `fx_state` is FX_RUNNING. False when the slot holds no model.
bool fent_model_effect_set(int model, int mode);

void fent_effects_forget();  // when the scripts start afresh

enum EyeState { EYE_OPEN = 1, EYE_CLOSED };
bool fld_eye_textures_set(int model, int first_eye, int second_eye);

// The frame that is being run will not be drawn.
bool fld_frame_is_late();

// Copy 15-bit colours from and to a palette row of the background, beginning at its colour `first`. A load reaches the
// tiles at once. Colours that the palettes don't have are passed over.
void fbg_palette_rows_store(int palette, int first, std::span<uint16_t> out);
void fbg_palette_rows_load(int palette, int first, std::span<const uint16_t> colours);
