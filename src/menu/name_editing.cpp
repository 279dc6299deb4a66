#include "menu/name_editing.h"

#include <algorithm>

#include "state/kernel.h"
#include "state/save_vars.h"

namespace {

// For whom the data name nobody.
constexpr std::string_view NAME_ENTRY_DEFAULTS[] = {"Maren", "Tobrik", "Ilsa",  "Corvin", "Pell",
                                                    "Odile", "Hollis", "Junia", "Wick",   "Tansy"};

constexpr std::string_view GRID =
    "ABCDEFGHIJ"
    "KLMNOPQRST"
    "UVWXYZ,.+-"
    "abcdefghij"
    "klmnopqrst"
    "uvwxyz:;'\""
    "0123456789";

// By scan code. A blank types nothing.
constexpr std::string_view PLAIN_KEYS = "  1234567890-   qwertyuiop    asdfghjkl;    zxcvbnm,.";
constexpr std::string_view SHIFTED_KEYS = "             +  QWERTYUIOP    ASDFGHJKL:    ZXCVBNM";

// This record is named along with the leader's.
constexpr int LEADERS_DOUBLE = 6;

void store_into(std::span<uint8_t> field, const NameEdit& name) {
    std::ranges::fill(field.first(name.places() + 1), TEXT_END);
    std::ranges::copy(name.glyphs, field.begin());
}

}  // namespace

bool NameEdit::is_blank() const { return std::ranges::count(glyphs, NAME_GLYPH_SPACE) == std::ssize(glyphs); }

void name_entry_default(NameEdit& name) {
    name.glyphs.clear();
    if (name.owner != NAME_OWNER_BIRD) text_copy(name.glyphs, kernel_character_names[name.owner], name.places());
    while (!name.glyphs.empty() && name.glyphs.back() == NAME_GLYPH_SPACE) name.glyphs.pop_back();
    if (!name.glyphs.empty()) return;
    name.glyphs = text_from_ascii(NAME_ENTRY_DEFAULTS[name.owner].substr(0, name.places()));
    name.glyphs.pop_back();
}

void name_entry_add(NameEdit& name, uint8_t glyph) {
    name.glyphs.resize(name.cursor());
    name.glyphs.push_back(glyph);
}

void name_entry_delete(NameEdit& name) {
    if (!name.glyphs.empty()) name.glyphs.pop_back();
}

void name_entry_store(const NameEdit& name) {
    if (name.owner == NAME_OWNER_BIRD) return store_into(save_var_bytes(VAR_ZANDREL_NAME), name);
    store_into(save_record.characters[name.owner].name, name);
    if (name.owner == 0) store_into(save_record.characters[LEADERS_DOUBLE].name, name);
}

uint8_t name_entry_glyph(int column, int row) { return GRID[row * NAME_GRID_COLUMNS + column] - ' '; }

std::optional<int> name_entry_cell_of_key(uint32_t scan_code, bool shift) {
    std::string_view keys = shift ? SHIFTED_KEYS : PLAIN_KEYS;
    if (scan_code >= keys.size() || keys[scan_code] == ' ') return std::nullopt;
    return GRID.find(keys[scan_code]);
}
