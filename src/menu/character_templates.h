// Two characters' records serve guests until they join, and are made anew when they are named.
#pragma once

void name_entry_template(int character);  // does nothing for the others
