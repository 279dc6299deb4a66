/*
 * Types a dialogue text into its window a little each frame. msgwin_print adds to a budget and
 * lets a Typist take step after step until the budget is used up or a step answers false. A step
 * first types what an earlier code inserted, such as a name or number, and only then reads the
 * next code at print.source. Codes that make the window wait set its state. Source, budget, boost
 * and unfinished insert live in MessagePrintState, so typing resumes there on the next frame.
 */
#include "ui/typing.h"

#include <algorithm>

#include "engine/input.h"
#include "engine/log.h"
#include "state/save_vars.h"
#include "state/text.h"

namespace {

constexpr size_t NAME_GLYPHS = 9;

// Takes the whole view if it has no end mark.
Bytes until_end(ByteView text) { return {text.begin(), std::ranges::find(text, TEXT_END)}; }

// The offset is clamped because subspan must not start beyond the end. The count is cut to what is
// left of the banks, and to 255.
Bytes variable_text(size_t offset, size_t count) {
    ByteView rest = ByteView(save_record.banks).subspan(std::min(offset, save_record.banks.size()));
    return until_end(rest.first(std::min<size_t>({count, rest.size(), 255})));
}

// One frame's typing into one window. Each step answers whether the frame's typing goes on.
struct Typist {
    MessageWindow& window;
    MessagePrintState& print;
    const DialogueHost& host;
    int cost;  // of a glyph

    // Reading past the texts gives an end mark, so a text without one still ends.
    uint8_t byte(int ahead) const {
        const size_t place = size_t{print.source} + ahead;
        return place < host.texts.size() ? host.texts[place] : TEXT_END;
    }
    uint16_t word(int ahead) const { return byte(ahead) | byte(ahead + 1) << 8; }

    // A code_length of 0 leaves the source on the code, which is then read again when typing
    // resumes. The false answer stops the loop in msgwin_print.
    bool wait(MessageState state, int code_length) {
        print.source += code_length;
        window.state = state;
        print.speed_boost = 1;
        print.budget = 0;
        return false;
    }

    // A full buffer ends the page, and the code is read again on the next.
    bool append(ByteView bytes, int glyphs, int code_length) {
        // The comparison keeps one byte free for the end mark that msgwin_print writes after the
        // text.
        if (window.text_length + bytes.size() >= window.text.size()) return wait(MESSAGE_WAITS_FOR_PAGE, 0);
        std::ranges::copy(bytes, &window.text[window.text_length]);
        window.text_length += bytes.size();
        window.glyph_count += glyphs;
        print.source += code_length;
        return true;
    }

    bool type(ByteView glyph, int code_length) {
        if (!append(glyph, 1, code_length)) return false;
        // Paid only once the glyph is in the buffer; a glyph put off to the next page costs
        // nothing yet.
        print.budget -= cost;
        return true;
    }

    bool insert(const Bytes& glyphs, int code_length) {
        // Stored back to front, so that step can take the next glyph off the end. Nothing is
        // overwritten, as codes are read only while the insert is empty.
        print.insert.assign(glyphs.rbegin(), glyphs.rend());
        print.source += code_length;
        return true;
    }

    bool insert_number(const char* format) {
        Bytes glyphs;
        // Glyph codes are ASCII less 32: '7' becomes 23, and the padding blanks of "%5u" become 0.
        for (char digit : eng_format(format, msgwin_next_value(print, host))) glyphs.push_back(digit - ' ');
        if (print.var_cursor < print.variables.size()) print.var_cursor++;
        return insert(glyphs, 2);
    }

    // With 3 visible lines and first_line 0 the limit is 2: two breaks make three lines, and a
    // third break waits without being consumed.
    bool new_line() {
        // At least, not exactly: lines that wrap by themselves count too.
        if (window.line_count >= msgwin_visible_lines(window) + print.first_line - 1) return wait(MESSAGE_PAGE_FULL, 0);
        const uint8_t code[] = {CODE_NEW_LINE};
        if (!append(code, 0, 1)) return false;
        window.line_count++;
        return true;
    }

    bool extended_code() {
        const uint8_t code[] = {CODE_EXTENDED, byte(1)};
        // These codes go into the window's text for the drawing to read. They count as no glyph
        // and cost no budget.
        if ((code[1] >= EXT_FIRST_COLOUR && code[1] <= EXT_RAINBOW) || code[1] == EXT_FIXED_PITCH) {
            return append(code, 0, 2);
        }
        switch (code[1]) {
        case EXT_WAIT: return wait(MESSAGE_WAITS_TO_GO_ON, 2);
        case EXT_SCROLL_PAGE: return wait(MESSAGE_WAITS_TO_SCROLL, 2);
        case EXT_DECIMAL: return insert_number("%u");
        case EXT_HEXADECIMAL: return insert_number("%X");
        case EXT_FIVE_PLACES: return insert_number("%5u");
        // Bytes 2-3 hold the offset and bytes 4-5 the count, low byte first, which makes the code
        // 6 bytes long.
        case EXT_VARIABLE_TEXT: return insert(variable_text(word(2), word(4)), 6);
        // Does not go through wait, so the budget and the boost outlast the pause.
        case EXT_PAUSE:
            print.pause_frames = word(2);
            print.source += 4;
            window.state = MESSAGE_PAUSED;
            return false;
        default: return type(code, 2);
        }
    }

    bool step() {
        if (!print.insert.empty()) {
            // Removed only after it was typed, since a full page refuses it and it must then open
            // the next one. The length is 0 because the source has already passed the inserting
            // code.
            if (!type({&print.insert.back(), 1}, 0)) return false;
            print.insert.pop_back();
            return true;
        }
        const uint8_t code = byte(0), bytes[] = {code, byte(1)};
        if (code == TEXT_END) return wait(MESSAGE_ENDED, 0);
        // Must be tested before the prefixes, whose range from 0xFA up includes 0xFE.
        if (code == CODE_EXTENDED) return extended_code();
        if (code >= CODE_FIRST_PREFIX) return type(bytes, 2);
        if (code == CODE_NEW_LINE) return new_line();
        if (code == CODE_END_OF_PAGE || code == CODE_END_OF_PAGE_2) return wait(MESSAGE_WAITS_FOR_PAGE, 1);
        // Written in one go and free of cost. Where the host has no shorthands, these codes fall
        // through and are typed as plain glyphs.
        if (host.shorthands && code >= CODE_FIRST_SHORTHAND && code <= CODE_LAST_SHORTHAND) {
            return append(msgwin_shorthand(code), msgwin_shorthand(code).size(), 1);
        }
        if (code >= CODE_FIRST_NAME && code < CODE_FIRST_PARTY_NAME)
            return insert(msgwin_name_of(code - CODE_FIRST_NAME, host), 1);
        // 0xF4 gives the name of whoever is in party place 1.
        if (code >= CODE_FIRST_PARTY_NAME && code <= CODE_LAST_PARTY_NAME) {
            return insert(msgwin_name_of(save_var(VAR_FIELD_PARTY)[code - CODE_FIRST_PARTY_NAME], host), 1);
        }
        return type({&code, 1}, 1);
    }
};

}  // namespace

// The code must lie in 0xE0-0xE4, as it indexes the table unchecked. The arrays are static so that
// the returned view outlives the call.
ByteView msgwin_shorthand(uint8_t code) {
    static constexpr uint8_t BLANKS[10] = {}, COMMA[] = {0x0C, 0x00}, STOP[] = {0x0E, 0x02};
    static constexpr uint8_t TRAILING[] = {GLYPH_ELLIPSIS, 0x02};
    const ByteView shorthands[] = {BLANKS, ByteView(BLANKS).first(4), COMMA, STOP, TRAILING};
    return shorthands[code - CODE_FIRST_SHORTHAND];
}

Bytes msgwin_name_of(int character, const DialogueHost& host) {
    const CharacterRecord* record = save_character(character);
    // Without a record the name is nine of the host's glyphs for nobody.
    return record ? until_end(ByteView(record->name).first(NAME_GLYPHS)) : Bytes(NAME_GLYPHS, host.nobody_glyph);
}

uint16_t msgwin_next_value(const MessagePrintState& print, const DialogueHost& host) {
    if (print.var_cursor >= print.variables.size()) return 0;
    auto [bank, value] = print.variables[print.var_cursor];
    // Bank 0 means that the value itself is the number; other banks are looked up through the
    // host.
    if (bank == 0) return value;
    return host.variable ? host.variable(bank, value) : 0;
}

void msgwin_boost_step(MessagePrintState& print, const DialogueHost& host) {
    print.speed_boost = std::clamp(print.speed_boost + (host.held & BUTTON_CONFIRM ? 1 : -1), 1, 128);
}

void msgwin_print(MessageWindow& window, MessagePrintState& print, const DialogueHost& host) {
    int earned = 256, cost = 1;
    if (!(window.options & MESSAGE_AT_ONCE)) {
        msgwin_boost_step(print, host);
        // Speed 0 earns 6 a frame at cost 1, and speed 128 earns 2 at cost 1. Speed 255 earns 2 at
        // cost 4, so without boost a glyph comes about every second frame.
        int slowness = save_record.field_message_speed - 128;
        earned = 2 + std::max(-slowness, 0) / 32;
        cost = 1 + std::max(slowness, 0) / 32;
    }
    // What is left over carries to the next frame. Each 16 steps of boost pay for one more glyph.
    print.budget += earned + print.speed_boost / 16 * cost;

    Typist typist = {window, print, host, cost};
    while (print.budget > cost && typist.step()) continue;
    // The mark is not counted in text_length, so the next append overwrites it.
    if (window.text_length < std::ssize(window.text)) window.text[window.text_length] = TEXT_END;
}
