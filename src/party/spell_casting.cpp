/*
 * Looks a spell up by id in a small table of healing functions and applies it to one party row or
 * to the whole party. The caster and its MP are checked first, then the spell and its target; only
 * then does a loop heal the rows and find out whether anyone needed it. MP is taken last, so a
 * cast that ends in any outcome but Cast costs none.
 */
#include "party/spell_casting.h"

#include <algorithm>

#include "party/party.h"
#include "state/battle_commands.h"

namespace {

constexpr int CASTS_FOR_FREE = 10;  // a guest

// What a spell gives to one member, and to each when it is cast on all. Without the latter it can't be.
struct Healing {
    // The power comes from the caster and leaves out the spell's own base; max_hp is the target's.
    int power, max_hp;
};
struct FieldSpell {
    int id;
    bool for_the_fallen;
    int (*on_one)(Healing);
    int (*on_all)(Healing);
};

// With a power of 180, mending<110> gives 290 to one member, or 2 * 290 / 3 = 193 to each when
// cast on all.
template <int BASE>
constexpr FieldSpell mending(int id) {
    return {id, false, [](Healing it) { return it.power + BASE; },
            [](Healing it) { return 2 * (it.power + BASE) / 3; }};
}

constexpr FieldSpell FIELD_SPELLS[] = {
    mending<110>(0),
    mending<660>(1),
    mending<1760>(2),
    {7, true, [](Healing it) { return it.max_hp / 4; }, [](Healing it) { return it.max_hp / 4 / 2; }},
    {8, true, [](Healing) { return ALL_POINTS; }, [](Healing) { return ALL_POINTS / 2; }},
    {51, false, [](Healing) { return ALL_POINTS; }, nullptr},
};

const FieldSpell* field_spell(int id) {
    const FieldSpell* found = std::ranges::find(FIELD_SPELLS, id, &FieldSpell::id);
    return found == std::end(FIELD_SPELLS) ? nullptr : found;
}

}  // namespace

bool spell_castable(int id) { return field_spell(id) != nullptr; }

CastOutcome spell_cast(int caster_row, const PartyAbility& entry, int target_row) {
    const PartyBattleRecord* caster = party_battle_record(caster_row);
    if (!caster) return CastOutcome::Refused;
    if (caster->mp < entry.cost) return CastOutcome::TooLittleMp;
    const FieldSpell* spell = field_spell(entry.id);
    bool on_all = target_row == WHOLE_PARTY;
    if (!spell || (on_all && !spell->on_all)) return CastOutcome::Nothing;

    // Magic attack 20 at level 10 makes (20 + 10) * 6 = 180.
    int power = (caster->magic_attack + save_party_member(caster_row)->level) * 6;
    bool needed = false;
    for (int row = 0; row < PARTY_ROWS; row++) {
        const PartyBattleRecord* member = party_battle_record(row);
        if (!member || !(on_all || row == target_row)) continue;
        // A spell for the fallen takes only at 0 HP, the others only above it, so a healing aimed
        // at one fallen member is refused.
        bool takes = (member->hp == 0) == spell->for_the_fallen, wounded = member->hp != member->max_hp;
        // Cast on all, a healing is paid for also when only a fallen member is wounded.
        needed |= wounded && (takes || (on_all && !spell->for_the_fallen));
        if (takes) party_hp_add(row, (on_all ? spell->on_all : spell->on_one)({power, member->max_hp}));
    }
    if (!needed) return CastOutcome::Refused;
    // Character 10 has still passed the MP check above: it must have the MP but doesn't lose it.
    if (save_record.party[caster_row] != CASTS_FOR_FREE) party_mp_sub(caster_row, entry.cost);
    return CastOutcome::Cast;
}

bool spell_can_be_wide(const PartyAbility& spell) {
    return spell.attack_flags & TARGET_WHOLE_SIDE && spell.attack_flags & TARGET_ONE_OR_ALL;
}

void spell_wide_counts_trim() {
    for (PartyBattleRecord& record : party_battle_records)
        for (PartyAbility& spell : std::span(record.abilities).first(SPELL_COUNT))
            if (spell.id != NO_ABILITY && !spell_can_be_wide(spell)) spell.uses = 0;
}
