// The parts of the credits archive, and for the tests the pictures as they are before they are cut up.
#pragma once

#include "sample/formats/lgp.h"
#include "sample/picture.h"

namespace sample {

using Archive = std::vector<ArchiveMember>;

void add_opening_pictures(Archive& archive);
void add_flying_names(Archive& archive);
void add_ending(Archive& archive);

// Whole screens, 320 x 240 or 640 x 480, in colours that a texture keeps exactly.
Picture opening_background(bool small);
Picture opening_logo(bool small);  // with the tagline
Picture end_screen_picture(bool small);

}  // namespace sample
