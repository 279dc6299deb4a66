// What a support does for the orb in the slot that is linked to its own.
#include <algorithm>

#include "party/stat_work.h"
#include "state/battle_commands.h"

namespace {

constexpr int MOST_STRENGTH = 5;

struct Link {
    StatWork& work;
    const Orb& support;
    const Orb& partner;
    OrbSide side;
};

bool gives_spells(const Orb& orb) { return orb.kind == ORB_KIND_MAGIC || orb.kind == ORB_KIND_MAGIC_ALL; }
bool gives_commands(const Orb& orb) { return orb.kind == ORB_KIND_COMMAND || orb.kind == ORB_KIND_COMMANDS_ALL; }

// The entries of the spells or summons that the partner gives.
std::vector<PartyAbility*> abilities_of(const Link& link) {
    auto& abilities = link.work.record.abilities;
    std::vector<PartyAbility*> found;
    auto take_range = [&](int first, int end) {
        for (int index = first; index < end; index++) found.push_back(&abilities[index]);
    };
    auto take_named = [&](int end) {
        for (int index : std::span(link.partner.record.data).first(link.partner.level))
            if (index < end) found.push_back(&abilities[index]);
    };
    switch (link.partner.kind) {
    case ORB_KIND_MAGIC: take_named(SPELL_COUNT); break;
    case ORB_KIND_MAGIC_ALL: take_range(0, SPELL_COUNT); break;
    case ORB_KIND_SUMMON: take_named(std::ssize(abilities)); break;
    case ORB_KIND_SUMMON_ALL: take_range(FIRST_SUMMON, FIRST_SKILL); break;
    }
    return found;
}

// Of a command orb's later commands only these two count.
CommandWork* second_command_of(const Link& link) {
    int id = link.partner.record.data[1];
    return id == COMMAND_SCATTER || id == COMMAND_SNATCH ? cmd_work_find(link.work, id) : nullptr;
}

void spread(const Link& link) {
    if (!gives_spells(link.partner)) return;
    for (PartyAbility* spell : abilities_of(link)) spell->uses += link.support.level;
}

void react(const Link& link, ReactionTime time) {
    const Orb& partner = link.partner;
    auto add = [&](ReactionDeed deed, int target) {
        orb_reaction_add(link.work, {reaction_code(time, deed), static_cast<uint8_t>(target),
                                     link.support.record.data[link.support.level]});
    };
    int first = partner.record.data[0];
    switch (partner.kind) {
    case ORB_KIND_COMMAND:
        if (first >= COMMAND_PILFER && first <= COMMAND_ECHO && first != COMMAND_SCATTER &&
            cmd_work_find(link.work, first))
            add(REACT_WITH_COMMAND, first);
        if (const CommandWork* second = second_command_of(link)) add(REACT_WITH_COMMAND, second->id);
        break;
    case ORB_KIND_COMMANDS_ALL: add(REACT_WITH_COMMAND, ANY_COMMAND); break;
    case ORB_KIND_MAGIC:
        if (int spell = orb_best_data(partner, partner.level - 1, 0); spell != ORB_NO_DATA)
            add(REACT_WITH_SPELL, spell);
        break;
    case ORB_KIND_MAGIC_ALL: add(REACT_WITH_SPELL, ANY_SPELL); break;
    case ORB_KIND_SUMMON: add(REACT_WITH_SPELL, first); break;
    case ORB_KIND_SUMMON_ALL: add(REACT_WITH_SPELL, ANY_SUMMON); break;
    }
}

void strengthen(const Link& link) {
    for (PartyAbility* ability : abilities_of(link)) {
        int strength = std::min(support_strength(ability->flags) + link.support.level, MOST_STRENGTH);
        ability->flags = (ability->flags & ((1 << SUPPORT_STRENGTH_SHIFT) - 1)) | strength << SUPPORT_STRENGTH_SHIFT;
    }
}

void add_flag(const Link& link, uint8_t flag) {
    for (PartyAbility* ability : abilities_of(link)) ability->flags |= flag;
    if (link.partner.kind == ORB_KIND_COMMANDS_ALL)
        for (CommandWork& command : link.work.commands) command.flags |= flag;
    if (link.partner.kind == ORB_KIND_COMMAND)
        for (CommandWork* command : {cmd_work_find(link.work, link.partner.record.data[0]), second_command_of(link)})
            if (command) command->flags |= flag;
}

void add_element(const Link& link) {
    if (link.partner.record.element >= ELEMENT_COUNT) return;
    PartyBattleRecord& record = link.work.record;
    int guard = std::min<int>(link.support.level, std::ssize(record.guard_elements)) - 1;
    uint16_t& elements = link.side == OrbSide::Weapon ? record.attack_elements : record.guard_elements[guard];
    elements |= 1 << link.partner.record.element;
}

void add_statuses(const Link& link) {
    const auto& bytes = link.partner.record.statuses;
    PartyBattleRecord& record = link.work.record;
    uint32_t& statuses = link.side == OrbSide::Weapon ? record.attack_statuses : record.guard_statuses;
    statuses |= bytes[0] | bytes[1] << 8 | bytes[2] << 16;
}

void volley(const Link& link) {
    std::vector<PartyAbility*> abilities = abilities_of(link);
    if (link.partner.kind == ORB_KIND_SUMMON && abilities.size() > 1) abilities.resize(1);
    for (PartyAbility* ability : abilities) {
        ability->link_count++;
        ability->link_uses += link.support.level;
    }
}

void apply_support(const Link& link) {
    switch (link.support.record.data[0]) {
    case ORB_SUPPORT_SPREAD: return spread(link);
    case ORB_SUPPORT_COMMAND_COUNTER:
        if (gives_commands(link.partner)) react(link, REACT_AS_COUNTER);
        return;
    case ORB_SUPPORT_MAGIC_COUNTER:
        if (!gives_commands(link.partner)) react(link, REACT_AS_COUNTER);
        return;
    case ORB_SUPPORT_OPENING: return react(link, REACT_AT_START);
    case ORB_SUPPORT_LAST_WORD: return react(link, REACT_ON_FALLING);
    case ORB_SUPPORT_STRENGTHEN: return strengthen(link);
    case ORB_SUPPORT_DRAIN_MP: return add_flag(link, SUPPORT_DRAIN_MP);
    case ORB_SUPPORT_DRAIN_HP: return add_flag(link, SUPPORT_DRAIN_HP);
    case ORB_SUPPORT_ADDED_BLOW: return add_flag(link, SUPPORT_ADDED_BLOW);
    case ORB_SUPPORT_PILFER: return add_flag(link, SUPPORT_PILFER);
    case ORB_SUPPORT_ELEMENT: return add_element(link);
    case ORB_SUPPORT_STATUS: return add_statuses(link);
    case ORB_SUPPORT_VOLLEY: return volley(link);
    }
}

// Equipment has two kinds of linked pair, and each has a number for its left slot and one for its right.
bool slots_linked(int left, int right) { return (left == 2 && right == 3) || (left == 6 && right == 7); }

}  // namespace

void orb_pairs_link(StatWork& work, const OrbSlotKinds& kinds, const EquipmentOrbs& orbs, OrbSide side) {
    for (size_t slot = 0; slot < orbs.size(); slot += 2) {
        Orb left = orb_of(orbs[slot]), right = orb_of(orbs[slot + 1]);
        if (!slots_linked(kinds[slot], kinds[slot + 1]) || left.id == NO_ORB || right.id == NO_ORB) continue;
        bool left_supports = left.kind == ORB_KIND_SUPPORT, right_supports = right.kind == ORB_KIND_SUPPORT;
        if (left_supports && !right_supports) apply_support({work, left, right, side});
        if (right_supports && !left_supports) apply_support({work, right, left, side});
    }
}
