#include "sample/formats/ai_script.h"

#include <stdexcept>

#include "sample/formats/text.h"

namespace sample {
namespace {

enum Opcode {
    PUSH_ADDRESS = 0x10,
    PUSH_BYTE = 0x60,
    PUSH_WORD,
    PUSH_LONG,
    JUMP_UNLESS = 0x70,
    JUMP = 0x72,
    END,
    STORE = 0x90,
    ACT = 0x92,
    SAY,
    STORY_BYTE = 0x95,
};

constexpr int SECTIONS = 16;

// Answers where the target is to be filled in.
size_t add_jump(AiScript& script, Opcode opcode) {
    script.jumps.push_back(script.code.u8(opcode).size());
    script.code.u16(0);
    return script.jumps.back();
}

void land_here(AiScript& script, size_t jump) { put_u16(script.code.bytes, jump, script.code.size()); }

void push_address(Writer& code, AiVariable variable) {
    code.u8(PUSH_ADDRESS + int{variable.size}).u16(variable.address);
}

Bytes encode_mind(const AiMind& mind) {
    Writer out;
    out.fill(2 * SECTIONS, 0xFF);
    for (const auto& [event, script] : mind) {
        put_u16(out.bytes, 2 * event, out.size());
        out.append(encode_ai_script(script));
    }
    return out.fill(out.size() % 2).bytes;
}

}  // namespace

AiValue::AiValue(int number) {
    Writer out;
    if (number <= 0xFF)
        out.u8(PUSH_BYTE).u8(number);
    else if (number <= 0xFFFF)
        out.u8(PUSH_WORD).u16(number);
    else
        out.u8(PUSH_LONG).u16(number & 0xFFFF).u8(number >> 16);
    code = out.bytes;
}

AiValue::AiValue(AiVariable variable) : code(Writer().u8(variable.size).u16(variable.address).bytes) {}

AiValue::AiValue(std::initializer_list<AiValue> operands, int opcode) {
    Writer out;
    for (const AiValue& operand : operands) out.append(operand.code);
    code = out.u8(opcode).bytes;
}

AiScript& AiScript::raw(std::initializer_list<int> bytes) {
    for (int byte : bytes) code.u8(byte);
    return *this;
}

AiScript& AiScript::then(const AiScript& more) {
    size_t start = code.size();
    code.append(more.code.bytes);
    for (size_t jump : more.jumps) {
        const Bytes& bytes = more.code.bytes;
        put_u16(code.bytes, start + jump, start + (bytes[jump] | bytes[jump + 1] << 8));
        jumps.push_back(start + jump);
    }
    return *this;
}

AiScript& AiScript::when(const AiValue& condition, const AiScript& body, const AiScript& otherwise) {
    code.append(condition.code);
    size_t open = add_jump(*this, JUMP_UNLESS);
    then(body);
    if (otherwise.code.size() > 0) {
        size_t past_the_other = add_jump(*this, JUMP);
        land_here(*this, open);
        then(otherwise);
        open = past_the_other;
    }
    land_here(*this, open);
    return *this;
}

AiScript& AiScript::set(AiVariable variable, const AiValue& value) {
    push_address(code, variable);
    code.append(value.code).u8(STORE);
    return *this;
}

AiScript& AiScript::set_for(AiVariable actors, AiVariable field, const AiValue& value) {
    push_address(code, actors);
    return set(field, value);
}

AiScript& AiScript::story_read(int index) {
    code.append(AiValue({0, index}, STORY_BYTE).code);
    return *this;
}

AiScript& AiScript::story_write(int index) {
    code.append(AiValue({1, index}, STORY_BYTE).code);
    return *this;
}

AiScript& AiScript::act(int command, const AiValue& id) {
    code.append(AiValue({command, id}, ACT).code);
    return *this;
}

AiScript& AiScript::say(std::string_view text) {
    code.u8(SAY).append(encode_text(text));
    return *this;
}

Bytes encode_ai_script(const AiScript& script) { return Writer(script.code).u8(END).bytes; }

Bytes encode_ai_area(const std::vector<AiMind>& owners, size_t size) {
    Writer out;
    out.fill(2 * owners.size(), 0xFF);
    for (size_t owner = 0; owner < owners.size(); owner++) {
        if (owners[owner].empty()) continue;
        put_u16(out.bytes, 2 * owner, out.size());
        out.append(encode_mind(owners[owner]));
    }
    if (out.size() > size)
        throw std::length_error("the battle scripts need " + std::to_string(out.size()) + " bytes, and have " +
                                std::to_string(size));
    return out.fill(size - out.size(), 0xFF).bytes;
}

}  // namespace sample
