// One plain module for the main modes that have none of their own yet. It logs the mode's name and hands back.
#pragma once

#include "engine/context.h"

// Stands in for the mode that `app_next_mode` holds when it begins.
extern const ModuleCallbacks STANDIN_MODULE;
