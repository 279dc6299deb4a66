// What each kind of orb gives its wearer by itself.
#include <algorithm>

#include "party/stat_work.h"
#include "state/battle_commands.h"

namespace {

// The orb's first data byte says which of the sums it adds to.
void add_to(std::span<int> sums, const Orb& orb, int amount) {
    if (size_t index = orb.record.data[0]; index < sums.size()) sums[index] += amount;
}

int best_amount(const Orb& orb) { return orb_best_data(orb, orb.level, 1, 0); }
int best_command(const Orb& orb) { return orb_best_data(orb, orb.level - 1, 0); }

void apply_bonus(StatWork& work, const Orb& orb) {
    const auto& data = orb.record.data;
    switch (orb.sub_type) {
    case ORB_SUB_FLAG:
        if (data[0] == ORB_GIVES_SWAP) work.record.orb_flags |= ORB_FLAG_SWAP;
        if (data[0] == ORB_GIVES_LORE) work.record.orb_flags |= ORB_FLAG_LORE;
        break;
    case ORB_SUB_AMOUNT:
        if (orb.id == ORB_COUNTER_BLOW) {
            uint8_t code = reaction_code(REACT_AS_COUNTER, REACT_WITH_BLOW);
            orb_reaction_add(work, {code, code, data[orb.level]});
        } else {
            add_to(work.percent, orb, data[orb.level]);
        }
        break;
    case ORB_SUB_LEVEL:
        if (orb.id == ORB_LONG_REACH) work.record.orb_flags |= ORB_FLAG_LONG_REACH;
        break;
    case ORB_SUB_BEST_AMOUNT: add_to(work.percent, orb, best_amount(orb)); break;
    }
}

void apply_rate(StatWork& work, const Orb& orb) {
    if (orb.sub_type == ORB_SUB_BEST_AMOUNT && orb.id == ORB_FEWER_BATTLES)
        work.encounter_lower += best_amount(orb);
    else if (orb.sub_type == ORB_SUB_BEST_AMOUNT || orb.sub_type == ORB_SUB_AMOUNT)
        add_to(work.rates, orb, best_amount(orb));

    if (orb.sub_type != ORB_SUB_AMOUNT || orb.id != ORB_FIRST_STRIKE) return;
    work.rates[RATE_FIRST_STRIKE] = std::min(work.rates[RATE_FIRST_STRIKE], MOST_FIRST_STRIKE);
    if (orb.level == ORB_TOP_LEVEL) work.first_strike_max = true;
}

void apply_attack(StatWork& work, const Orb& orb) {
    if (orb.sub_type == ORB_SUB_COMMAND && best_command(orb) != ORB_NO_DATA) work.commands[0].id = best_command(orb);
}

void apply_upgrade(StatWork& work, const Orb& orb) {
    CommandWork* command = nullptr;
    switch (orb.record.data[0]) {
    case COMMAND_DUET:
        work.magic = ListState::Upgraded;
        command = cmd_work_add(work, COMMAND_MAGIC);
        break;
    case COMMAND_CHORUS:
        work.summons = ListState::Upgraded;
        command = cmd_work_add(work, COMMAND_SUMMON);
        break;
    case COMMAND_RUMMAGE:
        command = cmd_work_find(work, COMMAND_ITEM);
        if (command) command->id = COMMAND_RUMMAGE;
        break;
    }
    if (command) command->level = orb.level;
}

void apply_nothing(StatWork&, const Orb&) {}

void apply_command(StatWork& work, const Orb& orb) { cmd_work_add(work, best_command(orb)); }

void apply_skills(StatWork& work, const Orb& orb) {
    for (int skill = 0; skill < SKILL_COUNT; skill++)
        if (orb.ap >> skill & 1) ability_entry_set(work, FIRST_SKILL + skill);
    cmd_work_add(work, COMMAND_SKILL);
}

void apply_all_commands(StatWork& work, const Orb&) {
    for (int command :
         {COMMAND_PILFER, COMMAND_STUDY, COMMAND_SCATTER, COMMAND_WHITTLE, COMMAND_GAMBLE, COMMAND_COAX, COMMAND_ECHO})
        cmd_work_add(work, command);
}

void add_list_command(StatWork& work, int command, ListState& state) {
    cmd_work_add(work, command);
    state = std::max(state, ListState::Present);
}

void apply_magic(StatWork& work, const Orb& orb) {
    for (int spell : std::span(orb.record.data).first(orb.level))
        if (spell < SPELL_COUNT) ability_entry_set(work, spell);
    add_list_command(work, COMMAND_MAGIC, work.magic);
}

void apply_all_magic(StatWork& work, const Orb&) {
    for (int spell = 0; spell < SPELL_COUNT; spell++) ability_entry_set(work, spell);
    add_list_command(work, COMMAND_MAGIC, work.magic);
}

void add_summon(StatWork& work, int attack, int uses) {
    ability_entry_set(work, attack);
    uint8_t& all_uses = work.record.abilities[attack].uses;
    all_uses = std::min<int>(all_uses + uses, UNLIMITED_USES);
    add_list_command(work, COMMAND_SUMMON, work.summons);
}

void apply_summon(StatWork& work, const Orb& orb) {
    int attack = orb.record.data[0];
    if (attack >= FIRST_SUMMON && attack < FIRST_SKILL) add_summon(work, attack, orb.level);
}

void apply_all_summons(StatWork& work, const Orb&) {
    for (int attack = FIRST_SUMMON; attack < FIRST_SKILL; attack++) add_summon(work, attack, UNLIMITED_USES);
}

// By OrbKind.
constexpr std::array EFFECTS = {apply_bonus,     apply_rate,    apply_attack,     apply_upgrade,      apply_nothing,
                                apply_nothing,   apply_command, apply_skills,     apply_all_commands, apply_magic,
                                apply_all_magic, apply_summon,  apply_all_summons};

}  // namespace

void btl_orb_apply(StatWork& work, OrbSlot word) {
    Orb orb = orb_of(word);
    if (orb.id == NO_ORB) return;
    OrbStatRow row = orb_stat_row(orb);
    for (int stat = 0; stat < STAT_COUNT; stat++) work.flat[stat] += row[stat];
    work.percent[PERCENT_MAX_HP] += row[STAT_COUNT];
    work.percent[PERCENT_MAX_MP] += row[STAT_COUNT + 1];
    if (orb.kind < std::ssize(EFFECTS)) EFFECTS[orb.kind](work, orb);
}

void orb_reaction_add(StatWork& work, SupportReaction reaction) {
    auto& reactions = work.record.support_reactions;
    if (work.reaction_count < reactions.size()) reactions[work.reaction_count++] = reaction;
}

bool orb_can_spread(int command) {
    constexpr std::array COMMANDS = {COMMAND_PILFER, COMMAND_STUDY, COMMAND_WHITTLE,
                                     COMMAND_GAMBLE, COMMAND_COAX,  COMMAND_SNATCH};
    return std::ranges::count(COMMANDS, command);
}

void orb_boost_after(StatWork& work, OrbSlot word) {
    Orb orb = orb_of(word);
    if (orb.id == NO_ORB || orb.kind != ORB_KIND_BOOST) return;
    for (PartyAbility& spell : std::span(work.record.abilities).first(SPELL_COUNT))
        if (spell.id != NO_ABILITY) spell.uses += orb.level;
    for (PartyCommand& command : work.record.commands)
        if (orb_can_spread(command.id)) command.level += orb.level;
    if (work.record.commands[0].id != COMMAND_REAP) cmd_slot_set(work, COMMAND_SWEEP, 0);
}
