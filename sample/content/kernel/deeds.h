// The words in which the sample's attacks and items say what they do:
//
//     spell(FOE | OR_ALL, 8).of(FIRE).inflicts(DROWSY, 30)
#pragma once

#include "sample/formats/kernel_records.h"
#include "src/state/battle_deeds.h"

namespace sample::deeds {

// At whom.
constexpr int SELF = 0, FRIEND = 0x01, FOE = 0x03;
constexpr int OR_ALL = 0x0C, ONLY = 0x10, IN_REACH = 0x20, AT_RANDOM = 0x80;
constexpr int ALL_FRIENDS = 0x15, ALL_FOES = 0x17, EVERYONE = 0x45;

enum Element {
    FIRE = 1 << 0,
    FROST = 1 << 1,
    LIGHTNING = 1 << 2,
    EARTH = 1 << 3,
    POISON = 1 << 4,
    WEIGHT = 1 << 5,
    WATER = 1 << 6,
    WIND = 1 << 7,
    SUNLIGHT = 1 << 8,
    HEALING = 1 << 9,
    CUT = 1 << 10,
    KNOCK = 1 << 11,
    STAB = 1 << 12,
    SHOT = 1 << 13,
    NOISE = 1 << 14,
};

constexpr uint32_t FALLEN = 1 << 0, DROWSY = 1 << 2, VENOM = 1 << 3, GLOOM = 1 << 4, WRATH = 1 << 5, MUDDLED = 1 << 6;
constexpr uint32_t HUSHED = 1 << 7, QUICK = 1 << 8, SLUGGISH = 1 << 9, HALTED = 1 << 10, FROG = 1 << 11;
constexpr uint32_t SMALL = 1 << 12, HARDENING = 1 << 13, STONE = 1 << 14, MENDING = 1 << 15, BLOW_GUARD = 1 << 16;
constexpr uint32_t SPELL_GUARD = 1 << 17, MIRROR = 1 << 18, MARKED = 1 << 19, WARDED = 1 << 20, DOOMED = 1 << 21;
constexpr uint32_t COAXED = 1 << 22, FRENZY = 1 << 23, UNTOUCHED = 1 << 24, NUMB = 1 << 25, DAZZLED = 1 << 26;
constexpr uint32_t WANING = 1 << 27, DEATHLESS = 1 << 28, STEADFAST = 1 << 29, KEEN = 1 << 30, CAPTIVE = 1u << 31;
constexpr uint32_t GUARDS = BLOW_GUARD | SPELL_GUARD | MIRROR | WARDED;
constexpr uint32_t AILMENTS =
    DROWSY | VENOM | MUDDLED | HUSHED | FROG | SMALL | HARDENING | STONE | FRENZY | NUMB | DAZZLED | WANING;

// Bits that are cleared in the special flags.
enum Feature {
    ON_MP = 1 << 0,
    DRAINING = 1 << 4,
    PAST_ALL_GUARDS = 1 << 7,
    ON_THE_FALLEN = 1 << 8 | 1 << 11,
    REFLECTED = 1 << 9,
    PAST_DEFENCE = 1 << 10,
};

struct Deed {
    Effect effect;
    int accuracy = 255;

    // What the battle's menu previews of a friend.
    enum Preview { HP, MP, STATUSES };

    constexpr Deed of(int elements) const { return changed(&Effect::elements, effect.elements | elements); }
    constexpr Deed with(int features) const {
        return changed(&Effect::special_flags, effect.special_flags & ~features);
    }
    constexpr Deed previewing(Preview preview) const { return changed(&Effect::condition, preview); }
    constexpr Deed hitting(int percent) const { return {effect, percent}; }
    constexpr Deed adding(AddedEffect added, int parameter = 0) const {
        return changed(&Effect::added_effect, added).changed(&Effect::added_effect_parameter, parameter);
    }

    constexpr Deed inflicts(uint32_t statuses, int percent = 252) const { return changing(statuses, percent / 4); }
    constexpr Deed removes(uint32_t statuses) const { return changing(statuses, 0x7F); }
    constexpr Deed toggles(uint32_t statuses, int percent = 252) const {
        return changing(statuses, 0x80 | percent / 4);
    }

    constexpr Deed changing(uint32_t statuses, int how) const {
        return changed(&Effect::statuses, static_cast<int32_t>(statuses)).changed(&Effect::status_change, how);
    }
    constexpr Deed changed(int Effect::*field, int value) const {
        Deed deed = *this;
        deed.effect.*field = value;
        return deed;
    }
};

constexpr Deed deed(int targets, int formula = STATUS_ONLY, int power = 0) {
    return {{.targets = targets, .formula = formula, .power = power}};
}
constexpr Deed blow(int targets, int power) { return deed(targets, BLOW, power); }
constexpr Deed spell(int targets, int power) { return deed(targets, MAGICAL, power); }
constexpr Deed healing(int targets, Formula formula, int power) {
    return deed(targets, formula, power).of(HEALING).previewing(Deed::HP);
}
constexpr Deed refreshing(int targets, Formula formula, int power) {
    return healing(targets, formula, power).with(ON_MP).previewing(Deed::MP);
}
constexpr Deed reviving(int targets, int share) {
    return healing(targets, SHARE_OF_MAXIMUM, share).removes(FALLEN).with(ON_THE_FALLEN);
}
constexpr Deed curing(int targets, uint32_t statuses) {
    return deed(targets).removes(statuses).previewing(Deed::STATUSES);
}
constexpr Deed granting(int targets, uint32_t statuses) {
    return deed(targets).inflicts(statuses).previewing(Deed::STATUSES);
}

// The attack that does the deed and shows that effect program.
constexpr Attack attack_of(const Deed& deed, int program, int camera, int mp_cost = 0) {
    return {.accuracy = deed.accuracy,
            .mp_cost = mp_cost,
            .camera = camera,
            .effect = deed.changed(&Effect::presentation, program).effect};
}

// What can't be done with a thing.
enum Restriction { NOT_SOLD = 0x01, NOT_IN_BATTLE = 0x02, NOT_IN_MENU = 0x04, NOT_THROWN = 0x08 };

}  // namespace sample::deeds
