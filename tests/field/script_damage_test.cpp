// Scripts that make no sense must neither crash nor hang the field. The sanitizers are the main judge here.
#include <gtest/gtest.h>

#include <random>

#include "field/file.h"
#include "field/request.h"
#include "field/script/script.h"
#include "field/script/script_block.h"
#include "state/save_vars.h"
#include "tests/field/stage.h"
#include "tests/support/log.h"

namespace {

constexpr int ENTITIES = 4, CODE_SIZE = 400, LONGEST_INSTRUCTION = 16;

struct DamagedScripts : testing::Test {
    StagePeople people;
    LogCapture log;
    std::mt19937 random{1};

    // Often a small number, which names something that exists, and often a limit.
    uint8_t random_byte() {
        constexpr uint8_t LIKELY[] = {0, 0, 0, 0, 1, 1, 2, 3, 0x7F, 0x80, 0xFE, 0xFF};
        uint32_t bits = random();
        return bits % 16 < std::size(LIKELY) ? LIKELY[bits % 16] : bits >> 8;
    }

    void scramble(size_t from, size_t to) {
        for (size_t at = from; at < to; at++) stage_block[at] = random_byte();
    }

    // Three members with models and lines, and a fourth entity with neither.
    static sample::Bytes sound_block() {
        sample::ScriptBlock block = {
            .model_count = 4, .texts = {std::string(CODE_SIZE, 'x'), "{EA}\n{FE DE}"}, .songs = {1}};
        for (int member = 0; member < 3; member++) {
            sample::Script start = byte_code("A1 00 D0 00 00 F0 FF 00 00 00 00 10 00 00 00");
            block.entities.push_back({start.party_bind(member).party_add(member), sample::Script().message(member, 1)});
        }
        block.entities.emplace_back().base.code.fill(CODE_SIZE);
        return sample::encode_scripts(block);
    }

    void start() {
        static const sample::Bytes block = sound_block();
        stage_start_block(block);
        fld_file.palettes = {.row_length = 16, .row_count = 2, .colours = std::vector<uint16_t>(32 + 512, 1)};
        fld_file.encounters[0].fill(random());
    }

    void frame() {
        stage_frame(random());
        if (random() % 2) fld_request_state = REQUEST_SERVED;
        stage_sounds.clear();
    }

    static bool numbers_are_in_range() {
        bool levels = std::ranges::all_of(fld.entities, [](auto& entity) { return entity.level < SCRIPT_LEVELS; });
        return levels && fld.player_model < FIELD_MAX_MODELS && fld.scroll.model < FIELD_MAX_MODELS &&
               fld.line_count <= FIELD_MAX_LINES;
    }
};

struct RandomOperands : DamagedScripts, testing::WithParamInterface<int> {};
INSTANTIATE_TEST_SUITE_P(FromCode, RandomOperands, testing::Values(0, 64, 128, 192));

TEST_P(RandomOperands, StayWithinBounds) {
    for (int code = GetParam(); code < GetParam() + 64; code++) {
        for (int round = 0; round < 10'000; round++) {
            if (round % 500 == 0) start();
            const size_t place = fld_script_offset(ENTITIES - 1, 0) + 1;
            stage_block[place] = code;
            scramble(place + 1, place + LONGEST_INSTRUCTION);
            fld.current_entity = random() % ENTITIES;
            fld.entities[fld.current_entity].pc = place;
            const uint16_t locked = save_record.locked_mask;  // it lies right behind the banks
            fld_script_step();
            if (code != 0xCE && code != 0xCF && save_record.locked_mask != locked) FAIL() << code;
            if (round % 100 != 99) continue;
            frame();
            ASSERT_TRUE(numbers_are_in_range()) << code;
        }
    }
}

TEST_F(DamagedScripts, RandomCodeAndTextsRunForManyFrames) {
    for (int round = 0; round < 100; round++) {
        start();
        const size_t code = fld_script_offset(ENTITIES - 1, 0), texts = fld_script_header().text_table + 6;
        for (size_t at = texts; at < texts + CODE_SIZE; at++)
            stage_block[at] = random() % 2 ? random() : ~(random() % 36);
        for (size_t at = code; at < code + CODE_SIZE; at++) stage_block[at] = random() % 3 ? random_byte() : random();
        for (int count = 0; count < 200; count++) {
            fld.entities[random() % ENTITIES].pc = code + random() % CODE_SIZE;  // most soon wait for ever
            frame();
        }
        ASSERT_TRUE(numbers_are_in_range()) << round;
    }
}

TEST_F(DamagedScripts, BlocksCutShortOrFilledWithRandomBytesStart) {
    const sample::Bytes whole = sound_block();
    std::vector<sample::Bytes> blocks;
    for (size_t size = 1; size < whole.size(); size += 3) blocks.emplace_back(whole.begin(), whole.begin() + size);
    for (int round = 0; round < 40; round++) {
        std::ranges::generate(blocks.emplace_back(2000), [&] { return random_byte(); });
    }
    for (const sample::Bytes& block : blocks) {
        stage_start_block(block);
        for (int count = 0; count < 10; count++) frame();
        ASSERT_TRUE(numbers_are_in_range()) << block.size();
    }
}

}  // namespace
