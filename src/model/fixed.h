// Fixed-point numbers: 4096 is 1.0, and an angle of 4096 is a full turn.
#pragma once

int psx_sin(int angle);
int psx_cos(int angle);
