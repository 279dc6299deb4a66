#include "world/script/values.h"

#include <algorithm>

#include "engine/numbers.h"
#include "state/battle_words.h"
#include "world/camera.h"
#include "world/chaser.h"
#include "world/errors.h"
#include "world/light_zones.h"
#include "world/messages.h"
#include "world/random.h"
#include "world/saved_state.h"
#include "world/script/machine.h"
#include "world/view/mini_map.h"

namespace {

// The two low bits of a variable's kind are its bank.
enum Kind : uint16_t { WM_KIND_VALUE = 0x110, WM_KIND_BIT = 0x114, WM_KIND_BYTE = 0x118, WM_KIND_WORD = 0x11C };
constexpr int BANK_BITS = 3, SPECIAL_BANK = 3;

struct WmScriptValue {
    int32_t value = 0;
    uint16_t kind = WM_KIND_VALUE;
};

struct Values {
    std::array<WmScriptValue, 4> stack;
    size_t count = 0;
    std::array<uint8_t, 64> scratch{};  // banks 1 to 3
} values;

const WmEntity& focus() {
    static const WmEntity NOBODY;
    return wm_entities.focus ? *wm_entities.focus : NOBODY;
}

constexpr int32_t (*SPECIAL_VALUES[])() = {
    [] { return wm_mesh_of(focus().position).column; },
    [] { return wm_mesh_of(focus().position).row; },
    [] { return wm_local_position(focus().position).x; },
    [] { return wm_local_position(focus().position).z; },
    [] { return focus().facing_dir >> 4; },
    [] { return wm_handover.kind; },
    [] { return wm_handover.argument; },
    [] { return wm_camera.view_mode | wm_map_mode() << 2; },
    wm_player_model,
    [] { return +save_var(VAR_WM_LURE_VALUE); },
    [] { return btl_flags >> 3 & 1; },
    [] { return +wm_chaser_east_entry(); },
    wm_msg_result,
    [] { return +focus().ground.trigger; },
    wm_party_model,
    [] { return +focus().model; },
    [] { return +wm_random(); },
    [] { return wm_party_changes.joined[0]; },
    [] { return wm_party_changes.joined[1]; },
    [] { return wm_party_changes.left[0]; },
    [] { return wm_party_changes.left[1]; },
};

// Empty for what is no variable, or lies outside its bank.
std::span<uint8_t> bytes_of(const WmScriptValue& variable) {
    const int kind = variable.kind & ~BANK_BITS;
    if (kind != WM_KIND_BIT && kind != WM_KIND_BYTE && kind != WM_KIND_WORD) return {};
    if (kind == WM_KIND_WORD && variable.value % 2 != 0) wm_error(WM_ERR_ODD_WORD);
    std::span<uint8_t> bank = save_record.banks;
    if (variable.kind & BANK_BITS) bank = values.scratch;
    const size_t offset = kind == WM_KIND_BIT ? variable.value >> 3 : variable.value,
                 size = kind == WM_KIND_WORD ? 2 : 1;
    return offset + size <= bank.size() ? bank.subspan(offset, size) : std::span<uint8_t>();
}

int32_t read(const WmScriptValue& entry) {
    if (entry.kind == WM_KIND_VALUE) return entry.value;
    if ((entry.kind & BANK_BITS) == SPECIAL_BANK)
        return entry.value < std::ssize(SPECIAL_VALUES) ? SPECIAL_VALUES[entry.value]() : 0;
    ByteReader in(bytes_of(entry));
    if ((entry.kind & ~BANK_BITS) == WM_KIND_BIT) return in.u8() >> entry.value % 8 & 1;
    return in.has(2) ? in.s16() : in.u8();
}

WmScriptValue pop_entry() {
    if (values.count > 0) return values.stack[--values.count];
    wm_error(WM_ERR_STACK_EMPTY);
    return {};
}

void wm_script_assign(int32_t value) {
    const WmScriptValue variable = pop_entry();
    const int kind = variable.kind & ~BANK_BITS;
    if (kind < WM_KIND_BIT || kind > WM_KIND_WORD) wm_error(WM_ERR_NOT_REFERENCE);
    const std::span<uint8_t> bytes = bytes_of(variable);
    for (size_t i = 0; i < bytes.size(); i++) {
        const int bit = 1 << variable.value % 8;
        bytes[i] = kind != WM_KIND_BIT ? value >> 8 * i : value ? bytes[i] | bit : bytes[i] & ~bit;
    }
    wm_script_push(value, WM_KIND_VALUE);
}

int32_t distance_to_zone(int32_t zone) {
    const WmLightZone* selected = wm_zone_select(zone);
    return selected ? wm_distance(focus().position, selected->position) >> 5 : 0;
}

int32_t distance_to_entity(int32_t model) {
    const WmEntity* other = wm_entity_with(model);
    return other ? wm_distance(focus().position, other->position) >> 4 : 0;
}

int32_t distance_to_point(int32_t point) {
    if (point < 0 || point >= std::ssize(wm_script.points)) return 0;
    return wm_flat_length(wm_way(focus().position, wm_script.points[point])) >> 4;
}

int32_t direction_to_zone(int32_t zone) {
    wm_zone_select(zone);
    return wm_zone_direction(focus().position) >> 4;
}

constexpr uint16_t OPERATOR_ASSIGN = 0xE0;

constexpr std::pair<uint16_t, int32_t (*)(int32_t)> UNARY_OPERATORS[] = {
    {0x15, [](int32_t a) { return wrap32(-int64_t{a}); }},
    {0x17, [](int32_t a) { return +(a == 0); }},
    {0x18, distance_to_zone},
    {0x19, distance_to_entity},
    {0x1A, distance_to_point},
    {0x1B, direction_to_zone},
};

#define BINARY(result) [](int64_t a, int64_t b) { return wrap32(result); }
// clang-format off
constexpr std::pair<uint16_t, int32_t (*)(int64_t, int64_t)> BINARY_OPERATORS[] = {
    {0x30, BINARY(a * b)},
    {0x40, BINARY(a + b)},
    {0x41, BINARY(a - b)},
    {0x50, BINARY(a << (b & 31))},
    {0x51, BINARY(a >> (b & 31))},
    {0x60, BINARY(a < b)},
    {0x61, BINARY(a > b)},
    {0x62, BINARY(a <= b)},
    {0x63, BINARY(a >= b)},
    {0x70, BINARY(a == b)},
    {0x71, BINARY(a != b)},
    {0x80, BINARY(a & b)},
    {0xA0, BINARY(a | b)},
    {0xB0, BINARY(a && b)},
    {0xC0, BINARY(a || b)},
};
// clang-format on
#undef BINARY

}  // namespace

void wm_values_reset() { values = {}; }

void wm_values_clear() { values.count = 0; }

void wm_script_push(int32_t value, uint16_t kind) {
    if (values.count < values.stack.size()) values.stack[values.count++] = {value, kind};
}

int32_t wm_value_pop() { return read(pop_entry()); }

void wm_script_operator(uint16_t word) {
    for (const auto& [code, apply] : UNARY_OPERATORS) {
        if (code == word) return wm_script_push(apply(wm_value_pop()), WM_KIND_VALUE);
    }
    for (const auto& [code, apply] : BINARY_OPERATORS) {
        if (code != word) continue;
        const int32_t b = wm_value_pop(), a = wm_value_pop();
        return wm_script_push(apply(a, b), WM_KIND_VALUE);
    }
    if (word == OPERATOR_ASSIGN) wm_script_assign(wm_value_pop());
    // Every operator adds a value, so an assignment leaves two, and an unknown one whatever lay there.
    if (values.count < values.stack.size()) wm_script_push(values.stack[values.count].value, WM_KIND_VALUE);
}
