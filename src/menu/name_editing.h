// A name while it is being entered, the letters that it can be made of, and whose it is.
#pragma once

#include <optional>

#include "state/text.h"

// The owners are the characters' records, and after them the riding bird.
constexpr int NAME_OWNER_BIRD = 9;

struct NameEdit {
    int owner = 0;
    Bytes glyphs;  // without an end mark

    int places() const { return owner == NAME_OWNER_BIRD ? 6 : 9; }
    bool is_blank() const;
    int cursor() const { return std::min<int>(glyphs.size(), places() - 1); }
};

void name_entry_default(NameEdit& name);
void name_entry_add(NameEdit& name, uint8_t glyph);  // in the last place it replaces what stands there
void name_entry_delete(NameEdit& name);
void name_entry_store(const NameEdit& name);

constexpr int NAME_GRID_COLUMNS = 10, NAME_GRID_ROWS = 7;
constexpr uint8_t NAME_GLYPH_SPACE = 0;
uint8_t name_entry_glyph(int column, int row);

// Where in the grid a key's letter stands, counted along the rows.
std::optional<int> name_entry_cell_of_key(uint32_t scan_code, bool shift);
