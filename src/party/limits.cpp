#include "party/limits.h"

#include "party/levels.h"
#include "state/battle_commands.h"
#include "state/battle_deeds.h"
#include "state/battle_statuses.h"
#include "state/kernel.h"
#include "state/party_battle_record.h"

namespace {

constexpr uint8_t SELF = 0;
constexpr uint8_t ONE_FOE = TARGET_CHOSEN | TARGET_FOES | TARGET_FIXED_SIDE, ALL_FOES = ONE_FOE | TARGET_WHOLE_SIDE;
constexpr uint8_t ALL_FRIENDS = TARGET_CHOSEN | TARGET_WHOLE_SIDE | TARGET_FIXED_SIDE;

// The kernel's abilities that end two of the limits, where they usually lie. Each is known by its effect program.
constexpr uint8_t WHIRLWIND_FALL = 123, RICOCHET = 125;
constexpr int WHIRLWIND_FALL_PROGRAM = 77, RICOCHET_PROGRAM = 79;
constexpr int FIRST_ABILITY = FIRST_SKILL + SKILL_COUNT, LAST_ABILITY = 127;

constexpr int WHIRLWIND = 5;  // its targets leave the usual view
constexpr int TALL_SHOWS[] = {29, 30, 32, 34, 36, 38, 40, 41, 51, 53, 55};
constexpr int CLOSE_BLOWS[] = {0, 1, 3, 10, 49}, BLESSINGS[] = {14, 16, 19, 39};

constexpr uint16_t RESTORATIVE = 1 << 9;
constexpr uint8_t SURELY_INFLICT = 0x3F, SURELY_REMOVE = 0x7F, NO_STATUS_CHANGE = 0xFF, NO_ADDED_EFFECT = 0xFF;
constexpr uint16_t LIMIT_CAMERA = 5, WHIRLWIND_CAMERA = 6, TALL_CAMERA = 8, CLOSE_CAMERA = 11, KIND_CAMERA = 12;
constexpr uint16_t NO_SOUND = 0xFFFF;

constexpr Statuses AILMENTS = STATUS_DROWSY | STATUS_VENOM | STATUS_MUDDLED | STATUS_HUSHED | STATUS_SLUGGISH |
                              STATUS_HALTED | STATUS_FROG | STATUS_SMALL | STATUS_HARDENING | STATUS_STONE |
                              STATUS_FRENZY | STATUS_NUMB | STATUS_DAZZLED;

constexpr ActionEffect deed(uint8_t targets, Formula formula = FOR_CERTAIN, uint8_t power = 0) {
    return {.target_flags = targets,
            .formula = formula,
            .power = power,
            .condition = 0xFF,
            .status_change = NO_STATUS_CHANGE,
            .added_effect = NO_ADDED_EFFECT,
            .special_flags = 0xFFFF};
}

constexpr ActionEffect with(ActionEffect effect, AddedEffect added, uint8_t parameter = 0) {
    effect.added_effect = added;
    effect.added_effect_parameter = parameter;
    return effect;
}

constexpr ActionEffect changing(ActionEffect effect, Statuses statuses, uint8_t how = SURELY_INFLICT) {
    effect.status_change = how;
    effect.statuses = static_cast<int32_t>(statuses);
    return effect;
}

constexpr ActionEffect healing(Formula formula, uint8_t power) {
    ActionEffect effect = deed(ALL_FRIENDS, formula, power);
    effect.elements = RESTORATIVE;
    return effect;
}

constexpr ActionEffect strikes(uint8_t count, uint8_t power) {
    return with(deed(ALL_FOES | TARGET_RANDOM, BLOW, power), RANDOM_HITS, count);
}

constexpr ActionEffect SLOT_STRIKES = with(deed(ONE_FOE), PLAYS_SLOTS);

// Seven to a character, weakest first.
constexpr ActionEffect TECHNIQUES[] = {
    // 0
    deed(ONE_FOE, BLOW, 48),
    changing(deed(ONE_FOE, BLOW, 52), STATUS_NUMB),
    with(deed(ONE_FOE, BLOW, 56), THEN_THE_OTHERS, RICOCHET),
    deed(ONE_FOE, BLOW, 70),
    strikes(4, 24),
    with(deed(ALL_FOES, BLOW, 24), THEN_SAME_TARGETS, WHIRLWIND_FALL),
    strikes(15, 12),
    // 7
    deed(ONE_FOE, BLOW, 52),
    changing(deed(ONE_FOE, BLOW, 44), STATUS_HUSHED),
    deed(ALL_FOES, BLOW, 56),
    changing(deed(ONE_FOE, BLOW, 64), STATUS_SLUGGISH),
    deed(ALL_FOES, BLOW, 84),
    strikes(18, 8),
    strikes(10, 20),
    // 14
    healing(SURE_SHARE_OF_MAXIMUM, 16),
    changing(deed(ALL_FOES), STATUS_HALTED | STATUS_HUSHED),
    changing(deed(ALL_FRIENDS), AILMENTS, SURELY_REMOVE),
    changing(deed(ALL_FOES, MAGICAL, 40), STATUS_NUMB),
    with(deed(ALL_FRIENDS), FILLS_LIMIT_GAUGES),
    with(healing(SURE_FULL_RECOVERY, 1), RAISES_THE_FALLEN),
    with(changing(healing(SURE_SHARE_OF_MAXIMUM, 32), STATUS_UNTOUCHED), RAISES_THE_FALLEN),
    // 21: the slots choose among the kernel's abilities
    SLOT_STRIKES,
    SLOT_STRIKES,
    SLOT_STRIKES,
    SLOT_STRIKES,
    SLOT_STRIKES,
    SLOT_STRIKES,
    SLOT_STRIKES,
    // 28
    deed(ONE_FOE, BLOW, 50),
    deed(ONE_FOE, MAGICAL, 56),
    deed(ONE_FOE, BLOW, 72),
    deed(ALL_FOES, BLOW, 60),
    strikes(6, 20),
    strikes(8, 18),
    strikes(18, 11),
    // 35
    deed(ONE_FOE, BLOW, 48),
    changing(deed(ALL_FRIENDS), STATUS_QUICK),
    deed(ONE_FOE, BLOW, 68),
    strikes(10, 10),
    changing(healing(SURE_SHARE_OF_MAXIMUM, 8), STATUS_BLOW_GUARD | STATUS_SPELL_GUARD),
    strikes(5, 30),
    deed(ALL_FOES, BLOW, 124),
    // 42: games of chance
    deed(ONE_FOE, DICE, 1),
    with(deed(ALL_FOES), PLAYS_REELS),
    deed(SELF),
    // 45: four shapes
    with(deed(SELF), TRANSFORMS, 0),
    with(deed(SELF), TRANSFORMS, 1),
    with(deed(SELF), TRANSFORMS, 2),
    with(deed(SELF), TRANSFORMS, 3),
    // 49
    deed(ONE_FOE, BLOW, 50),
    deed(ONE_FOE, MAGICAL, 52),
    deed(ALL_FOES, BLOW, 54),
    strikes(10, 10),
    deed(ALL_FOES, MAGICAL, 72),
    strikes(15, 10),
    deed(ALL_FOES, BLOW, 128),
};

// Each shows the effect program of its own number, which brings its sounds and marks.
constexpr std::array<AttackRecord, 128> limit_records() {
    std::array<AttackRecord, 128> records{};
    for (size_t id = 0; id < records.size(); id++) {
        records[id] = {.accuracy = 255,
                       .impact_effect = 0xFF,
                       .impact_presentation = NO_SOUND,
                       .camera_single = LIMIT_CAMERA,
                       .camera_several = LIMIT_CAMERA,
                       .effect = id < std::size(TECHNIQUES) ? TECHNIQUES[id] : deed(SELF)};
        records[id].effect.presentation = id < std::size(TECHNIQUES) ? id : 0xFF;
    }
    const auto film = [&](int id, uint16_t camera) { records[id].camera_single = records[id].camera_several = camera; };
    film(WHIRLWIND, WHIRLWIND_CAMERA);
    for (int id : TALL_SHOWS) film(id, TALL_CAMERA);
    for (int id : CLOSE_BLOWS) film(id, CLOSE_CAMERA);
    for (int id : BLESSINGS) film(id, KIND_CAMERA);
    return records;
}

// From the end, as most of the others are asked for by their numbers.
void find_second_half(ActionEffect& limit) {
    const int program = limit.added_effect == THEN_SAME_TARGETS ? WHIRLWIND_FALL_PROGRAM : RICOCHET_PROGRAM;
    for (int id = LAST_ABILITY; id >= FIRST_ABILITY; id--) {
        if (kernel_attack(id).effect.presentation != program) continue;
        limit.added_effect_parameter = id;
        return;
    }
    limit.added_effect = NO_ADDED_EFFECT;  // the first half is all there is
}

}  // namespace

constinit const std::array<AttackRecord, 128> LIMIT_RECORDS = limit_records();

void party_limits_rebuild() {
    for (int row = 0; row < PARTY_ROWS; row++) {
        const CharacterRecord* character = save_party_member(row);
        if (!character) continue;
        int record_index = CHARACTER_RECORD_OF_ID[save_record.party[row]];
        PartyLimits& limits = party_battle_records[row].limits;
        for (int place = 0; place < LIMITS_OF_A_LEVEL; place++) {
            int id = btl_char_limit_of(record_index, LIMITS_OF_A_LEVEL * (character->limit_level - 1) + place);
            limits.ids[place] = id < std::ssize(LIMIT_RECORDS) ? id : NO_LIMIT;
            AttackRecord& record = limits.records[place] = LIMIT_RECORDS[limits.ids[place]];
            if (record.effect.added_effect == THEN_SAME_TARGETS || record.effect.added_effect == THEN_THE_OTHERS)
                find_second_half(record.effect);
        }
    }
}
