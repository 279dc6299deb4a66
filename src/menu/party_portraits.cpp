// A change of the party while the menu shows it.
#include "menu/module.h"
#include "party/party.h"
#include "ui/textures.h"

void party_refresh_with_portraits() {
    menu_portraits_free();
    party_changed();
    for (int row = 0; row < PARTY_ROWS; row++)
        if (save_party_member(row)) menu_portrait_load(save_record.party[row], row);
}
