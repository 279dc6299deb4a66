// A list screen without content, which can only be left.
#pragma once

#include "ui/layout.h"

void placeholder_screen_enter();
void placeholder_screen_update(const Layout& layout);
