// The script's statements: the words from 0x300 on.
#pragma once

#include "world/script/statement_words.h"

enum class WmTurn { GoOn, Yield };

// A word that is no statement does nothing, and so does any statement while there is no focus.
WmTurn wm_script_statement(WmStatement word);
