/*
 * Turns a key or button code into its display name by searching a table of consecutive runs.
 */
#include "menu/key_names.h"

#include <vector>

namespace {

// Names for the codes from `first` on.
struct Run {
    // The code of a name is this number plus its place in the list, so a name inserted in the
    // middle shifts all that follow in its run.
    uint32_t first;
    std::vector<std::string_view> names;
};

// Runs must not overlap, as the first match wins. Names may repeat: 200 and 227 are both "UP".
const Run KEY_SOURCE_NAMES[] = {
    {1, {"ESCAPE", "1", "2", "3", "4", "5", "6", "7", "8", "9", "0", "MINUS", "EQUALS", "BACK SPACE", "TAB"}},
    {16, {"Q", "W", "E", "R", "T", "Y", "U", "I", "O", "P", "LEFT BRACKET", "RIGHT BRACKET", "RETURN"}},
    {29, {"LEFT CONTROL", "A", "S", "D", "F", "G", "H", "J", "K", "L", "SEMICOLON", "APOSTROPHE", "GRAVE"}},
    {42, {"LEFT SHIFT", "BACK SLASH", "Z", "X", "C", "V", "B", "N", "M", "COMMA", "PERIOD", "SLASH"}},
    {54, {"RIGHT SHIFT", "MULTIPLY", "LEFT ALT", "SPACE", "CAPS LOCK"}},
    {59, {"F1", "F2", "F3", "F4", "F5", "F6", "F7", "F8", "F9", "F10", "NUMLOCK", "SCROLL"}},
    {71, {"NUMPAD7", "NUMPAD8", "NUMPAD9", "SUBTRACT", "NUMPAD4", "NUMPAD5", "NUMPAD6", "ADD"}},
    {79, {"NUMPAD1", "NUMPAD2", "NUMPAD3", "NUMPAD0", "DECIMAL"}},
    {87, {"F11", "F12"}},
    {100, {"F13", "F14", "F15"}},
    {112, {"KANA"}},
    {121, {"CONVERT"}},
    {123, {"NOCONVERT"}},
    {125, {"YEN"}},
    {141, {"NUMPADEQUALS"}},
    {144, {"CIRCUMFLEX", "AT", "COLON", "UNDERLINE", "KANJI", "STOP", "AX", "UNLABELED"}},
    {156, {"NUMPADENTER", "RIGHT CONTROL"}},
    {179, {"NUMPADCOMMA"}},
    {181, {"DIVIDE"}},
    {183, {"SYSRQ", "RIGHT ALT"}},
    {199, {"HOME", "UP", "PAGE UP"}},
    {203, {"LEFT"}},
    {205, {"RIGHT"}},
    {207, {"END", "DOWN", "PAGE DOWN", "INSERT", "DELETE"}},
    {219, {"LEFT WIN", "RIGHT WIN", "APPS"}},
    {223, {"MOUSE_B1", "MOUSE_B2", "MOUSE_B3"}},
    {227, {"UP", "DOWN", "LEFT", "RIGHT"}},
    {235, {"BUTTON 1", "BUTTON 2", "BUTTON 3", "BUTTON 4", "BUTTON 5"}},
    {240, {"BUTTON 6", "BUTTON 7", "BUTTON 8", "BUTTON 9", "BUTTON 10"}},
};

}  // namespace

std::string_view key_source_name(uint32_t source) {
    // The subtraction is unsigned, so a code below the run wraps to a huge number and fails the
    // same comparison as one above it. Code 17 in the run from 16 gives 1, "W".
    for (const Run& run : KEY_SOURCE_NAMES)
        if (source - run.first < run.names.size()) return run.names[source - run.first];
    // Codes in the gaps between runs end here, as does 0.
    return "NONE";
}
