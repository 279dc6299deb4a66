// The choice of the party, from the main menu or at a field's request.
#pragma once

#include <array>
#include <optional>

#include "menu/screens/controls.h"
#include "state/save_record.h"

// A row of the party, or a cell of the reserve's grid.
struct FormationPlace {
    bool in_reserve = false;
    int index = 0;
};

constexpr int RESERVE_COLUMNS = 3;

struct FormationScreen {
    bool from_field = false;
    MenuVisit visit{};
    int required = PARTY_ROWS;  // so many members, no more and no fewer
    int special_mode = 0;       // says why the company splits up

    std::array<uint8_t, CHARACTER_COUNT> reserve{};
    bool in_reserve = false;
    int party_row = 0, reserve_cell = 0;
    std::optional<FormationPlace> picked{};
    bool showing_detail = false;  // of the character under the hand

    FormationPlace hand() const { return {in_reserve, in_reserve ? reserve_cell : party_row}; }
    uint8_t& at(FormationPlace place) {
        return place.in_reserve ? reserve[place.index] : save_record.party[place.index];
    }
};
inline FormationScreen formation_screen;

void formation_screen_draw(int frame);
