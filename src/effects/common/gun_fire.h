// Automatic fire from a weapon: muzzle flashes, their light on the floor, and spent cases. Nobody waits for it.
#pragma once

constexpr int MGUN_NO_CASE = 0x80;  // added to the frames

// The muzzle lies `length` along the bone's -z. It flashes in every other one of the frames.
void eff_mgun_fire(int row, int bone, int length, int first_frame, int frames);

// From the actor's two weapon bones, with the lengths that its script has set.
void eff_mgun_fire_bone_a(int row, int first_frame, int frames);
void eff_mgun_fire_bone_b(int row, int first_frame, int frames);
void eff_mgun_fire_both(int row, int first_frame, int frames);
