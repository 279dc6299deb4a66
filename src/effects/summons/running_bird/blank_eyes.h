// The creature's eyes, which are its third and fourth textured groups, lose their pictures for so many frames.
#pragma once

void eff_blank_eyes(int runs);
