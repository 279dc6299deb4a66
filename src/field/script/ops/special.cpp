// FOP_SPECIAL: rarely used functions behind one opcode. The function's number stands in the first bank byte's place,
// so their selectors are 3 and 4.
#include "field/script/ops/op.h"
#include "field/script/texts.h"
#include "field/script/variables.h"
#include "field/service.h"
#include "party/inventory.h"
#include "state/played_game.h"
#include "state/save_record.h"

namespace {

constexpr int ORB_IDS_GIVEN = 80;

Turn name_to_bank() {
    const CharacterRecord* character = save_character(arg(0));
    if (!character) return next();
    VariableBank named = fld_bank(bank_id(4));
    bool saved_byte_bank = !named.words && named.array.data() == save_record.banks.data();
    size_t count = std::min<size_t>(arg(2), character->name.size());
    *std::copy_n(character->name.begin(), count, &save_record.banks[saved_byte_bank ? named.start : 0]) = 0xFF;
    return next();
}

Turn message_speed_get() {
    store(0, 255 - save_record.field_message_speed);
    return next();
}

Turn message_speed_set() {
    save_record.field_message_speed = 255 - arg(0);
    return next();
}

Turn every_orb() {
    for (int id = 0; id < ORB_IDS_GIVEN; id++) inv_orb_add(orb_slot(id, 0));
    return next();
}

Turn every_item() {
    for (int id = 0; id < INVENTORY_IDS; id++) inv_item_add(inventory_slot(id, MOST_OF_AN_ITEM));
    return next();
}

Turn no_items() {
    for (int id = 0; id < 512; id++) inv_item_remove(inventory_slot(id, MOST_OF_AN_ITEM));
    return next();
}

Turn keep_music() {
    played_game.keep_music = arg(0);
    return next();
}

Turn text_to_name() {
    fld_text_to_char_name(arg(0), arg(1));
    return next();
}

Turn new_game() {
    fld_game_vars_reset();
    return next();
}

// clang-format off
constexpr FieldOpcode FUNCTIONS[] = {
    {0xF5, "POINTER_OFF",       {"b", 1},      with<fop_switch, &FieldState::pointer_off>},
    {0xF6, "NAME_TO_BANK",      {"v3 b b", 1}, name_to_bank},
    {0xF7, "MESSAGE_SPEED_GET", {"d4", 1},     message_speed_get},
    {0xF8, "MESSAGE_SPEED_SET", {"v4", 1},     message_speed_set},
    {0xF9, "EVERY_ORB",         {"", 1},       every_orb},
    {0xFA, "EVERY_ITEM",        {"", 1},       every_item},
    {0xFB, "KEEP_MUSIC",        {"b", 1},      keep_music},
    {0xFC, "MOVIE_SKIP",        {"b", 1},      with<fop_switch, &FieldState::movie_skip>},
    {0xFD, "TEXT_TO_NAME",      {"b b", 1},    text_to_name},
    {0xFE, "NEW_GAME",          {"", 1},       new_game},
    {0xFF, "NO_ITEMS",          {"", 1},       no_items},
};
// clang-format on

}  // namespace

Turn fop_special() {
    const FieldOpcode* function = element(FUNCTIONS, arg(0) - FUNCTIONS[0].code);
    return function ? fld_op_run(*function) : next();
}
