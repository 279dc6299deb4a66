// Puts one row of the gallery through its casts, and draws its contact sheet.
//
// The sheet shows one target (1), three (3), and the cast from the other side (X). With VELMORA_GALLERY set to words
// out of "large", "centred", "software" and "opengl" it is drawn in that mode and with that driver.
#pragma once

#include "tests/effects/gallery/rows.h"

// What is wrong with the program, in sentences.
std::vector<std::string> gallery_faults(const GalleryRow& row);

// The field for a row, in the mode and with the driver that VELMORA_GALLERY names.
BattlefieldSetup gallery_setup(const GalleryRow& row);
