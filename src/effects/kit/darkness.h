// What the dark orbs and spheres share. Their folders all begin with these entries.
#pragma once

#include "effects/kit/kit.h"

// DARK is the half blended picture: its table is the orb's trail, and the sphere and the dot lie in it.
enum DarkEntry { BURST, BURST_PAGE_2, BURST_PAGE_3, DARK, DARK_ENTRIES };
std::vector<FolderEntry> darkness_entries(const char* burst_table, const char* trail_table,
                                          std::vector<FolderEntry> more = {});

constexpr int DARK_ORB_FLIGHT = 8;  // frames

// From the attacker to the target, leaving a trail of that scale.
void darkness_throw_orb(EffectFiles& files, int attacker, int target, int scale);

SpriteLook darkness_dot(EffectFiles& files);
void darkness_sphere(EffectFiles& files, int row, int life, Ramp scale, Ramp brightness);
// Twelve frames of crackling, over and over.
void darkness_burst(EffectFiles& files, const Placement& place, int life, Ramp brightness, int first_frame = 0);

// In over five frames, and out over the last five.
constexpr Ramp coming_and_going(int life) { return {{0, 0}, {5, FULL_TINT}, {life - 5, FULL_TINT}, {life, 0}}; }
