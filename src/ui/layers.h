// How a menu frame reaches the screen: its batches in their order, and the black overlay of the fades.
#pragma once

#include "engine/context.h"

// Around a frame's drawing. When the first answers false there is no scene, and nothing may be drawn.
bool menu_scene_begin(bool clear_screen, EngineContext& ctx);
void menu_frame_finish(EngineContext& ctx);  // also without a scene: the statistics and the sound

void menu_pools_reset(EngineContext& ctx);
void menu_draw_layers(bool all_portraits, EngineContext& ctx);  // the nine characters' portraits, or the party's
void menu_viewport_apply(EngineContext& ctx);

// Draws and empties the characters' portraits now, under the clip in force.
void menu_draw_portraits();

// Darkens whatever lies no nearer than `depth`.
void menu_fade_overlay(int alpha, float depth);

// Darkens everything by the fade that the screens share, and then moves it. Answers the alpha that it drew.
int menu_fade_step(int delta);

// Of a screen that runs without the main menu.
enum class FadePhase { In, Running, Out, Finished };
FadePhase menu_fade_phase_step(FadePhase phase, int speed);  // answers the next step's phase
