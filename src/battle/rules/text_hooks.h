// What the game's texts need to know of a battle: the names and numbers that their codes stand for.
#pragma once

void btl_text_hooks_install();
