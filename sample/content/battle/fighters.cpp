#include "sample/content/battle/fighters.h"

#include "sample/battle_figure.h"
#include "sample/content/battle/battlefield.h"
#include "sample/content/battle/limits/acts.h"
#include "sample/content/battle/person_moves.h"
#include "sample/content/battle/scripts.h"
#include "sample/content/battle/weapons.h"
#include "sample/content/content.h"
#include "sample/content/kernel/kernel.h"
#include "sample/formats/battle_header.h"

namespace sample {
namespace {

struct Fighter {
    Appearance appearance;
    float size;
    FightingStyle style;
    BattleSound hit_sound;
};

// Skin, hair, eyes, shirt, scarf, trousers and boots.
constexpr Look look_of(std::array<uint32_t, 7> hex, bool cropped = false, bool bearded = false) {
    return {rgb(hex[0]), rgb(hex[1]), rgb(hex[2]), rgb(hex[3]), rgb(hex[4]),
            rgb(hex[5]), rgb(hex[6]), false,       cropped,     bearded};
}

// As in their portraits.
constexpr Look ILSA_LOOK = look_of({0xF8D8C0, 0xE0E0F0, 0x4870C0, 0x4058C0, 0xD8E4F8, 0x303868, 0x8C6848});
constexpr Look CORVIN_LOOK = look_of({0xC89068, 0x383044, 0x604020, 0x484050, 0xA03058, 0x302C3C, 0x584038}, true);
constexpr Look PELL_LOOK = look_of({0xF8D0A8, 0xE07830, 0x508030, 0x90C840, 0xE85040, 0xC8A868, 0x6C4828}, true);
constexpr Look ODILE_LOOK = look_of({0xA86C48, 0xC8C8D0, 0x503018, 0x7848B8, 0xF0C858, 0x483068, 0x583828}, true);
constexpr Look HOLLIS_LOOK =
    look_of({0xE0B090, 0xA8A0A0, 0x405870, 0xB86834, 0xE8DCC0, 0x48607C, 0x483428}, true, true);
constexpr Look JUNIA_LOOK = look_of({0x985C38, 0x342434, 0x704818, 0xF8C440, 0xD84838, 0xF0E8D8, 0x884828});
constexpr Look WICK_LOOK = look_of({0xE8D0B8, 0x584038, 0xA87820, 0x3C5478, 0x68C8B8, 0x283048, 0x584838}, true);

constexpr Fighter FIGHTERS[] = {
    {{LEADER_LOOK}, 1, FightingStyle::Swing, SOUND_CUT},
    {{FRIEND_LOOK, 0, 1.3f}, 1.12f, FightingStyle::Swing, SOUND_THUMP},
    {{ILSA_LOOK, LONG_HAIR | CIRCLET | QUIVER, 0.9f}, 1.02f, FightingStyle::Bow, SOUND_PIERCE},
    {{CORVIN_LOOK, GLASSES | CLOAK, 0.95f}, 1.07f, FightingStyle::Blade, SOUND_CUT},
    {{PELL_LOOK, CURLS | FEATHERED_CAP}, 0.82f, FightingStyle::Sling, SOUND_THUMP},
    {{ODILE_LOOK, BUN | ROBE, 1.08f}, 0.94f, FightingStyle::Bell, SOUND_RING},
    {{HOLLIS_LOOK, 0, 1.15f}, 1.1f, FightingStyle::Thrust, SOUND_PIERCE},
    {{JUNIA_LOOK, CURLS | CIRCLET}, 1, FightingStyle::Blade, SOUND_CUT},
    {{WICK_LOOK, HOOD | ROBE, 0.92f}, 0.92f, FightingStyle::Staff, SOUND_THUMP},
};

// A further model of a character.
struct Variant {
    const char* stem;
    int number;  // among the party's models
    int character;
    float hue;
    bool changed_shape = false;
};

constexpr Variant VARIANTS[] = {
    {"PC10", 10, WICK, 130},       {"PC01B", 11, TOBRIK, 100},    {"PC01C", 12, TOBRIK, 180},
    {"PC01D", 13, TOBRIK, 260},    {"PC07B", 14, JUNIA, 110},     {"PC07C", 15, JUNIA, 200},
    {"PC16", 16, MAREN, 170},      {"FRM0", 7, JUNIA, 70, true},  {"FRM1", 7, JUNIA, 150, true},
    {"FRM2", 7, JUNIA, 230, true}, {"FRM3", 7, JUNIA, 310, true},
};

Appearance recoloured(Appearance appearance, float hue, bool changed_shape = false) {
    for (Colour Look::*colour : {&Look::hair, &Look::eyes, &Look::shirt, &Look::scarf, &Look::trousers})
        appearance.look.*colour = hue_turned(appearance.look.*colour, hue);
    if (hue != 0) appearance.look.hair = mix(appearance.look.hair, rgb(0x484048), 0.6f);  // no beard of grass green
    if (changed_shape) {
        appearance.look.skin = mix(appearance.look.shirt, BLACK, 0.25f);
        appearance.dress = HORNS | LONG_HAIR | CLOAK;
        appearance.girth = 1.3f;
    }
    return appearance;
}

// The poses are made for a person of size 1.
void add_animation(BattleModel& model, const Figure& figure, const std::vector<Pose>& poses, float size) {
    Keyframes &body = model.animations.emplace_back(), &weapon = model.weapon_animations.emplace_back();
    for (const Pose& pose : poses) {
        body.push_back(figure_keyframe(figure, pose));
        weapon.push_back(held_keyframe(figure, pose, GRIP));
        for (Keyframe* frame : {&body.back(), &weapon.back()}) frame->root_translation = frame->root_translation * size;
    }
}

// Only the animations, which all models of a character share.
BattleModel moves_of(const Fighter& fighter, int count) {
    const Figure figure = person_figure(fighter.appearance);
    BattleModel model;
    for (int move = 0; move < std::min<int>(count, MOVE_COUNT); move++)
        add_animation(model, figure, person_move(figure, fighter.style, Move(move)), fighter.size);
    for (auto* animations : {&model.animations, &model.weapon_animations})
        animations->resize(count, Keyframes{animations->front().front()});
    return model;
}

Manner manner_of(const Fighter& fighter, const Figure& figure) {
    if (strikes_from_afar(fighter.style))
        return {.approach = Approach::None,
                .sound = fighter.style == FightingStyle::Bow ? SOUND_BOWSTRING : SOUND_SWING};
    const int length = fighter.style == FightingStyle::Blade ? 650 : BLADE_LENGTH;
    return {.reach = length, .trail_part = part_number(figure, GRIP), .trail_length = length, .sound = SOUND_SWING};
}

ModelHeader header_of(const Figure& figure) {
    ModelHeader header = {
        .armed = true, .camera_offsets = {{{{5500, -1500, 0}, {}}, {{4000, -900, -3500}, {}}}}, .focus_height = 430};
    for (auto [special, limb] : {std::pair(PART_CHEST, "chest"),
                                 {PART_WEAPON_HAND, "r_hand"},
                                 {PART_SOURCE, "r_hand"},
                                 {PART_FREE_HAND, "l_hand"},
                                 {PART_MOUTH, "mouth"},
                                 {PART_BREATH, "mouth"},
                                 {PART_TOP, "head"},
                                 {PART_RIGHT_FOOT, "r_foot"},
                                 {PART_LEFT_FOOT, "l_foot"}})
        header.special_parts[special] = uint8_t(part_number(figure, limb));
    return header;
}

// Gives `model`, which has the moves, all the rest.
BattleModel dressed(BattleModel model, const Variant& variant, bool party) {
    const Fighter& fighter = FIGHTERS[variant.character];
    const Appearance appearance = recoloured(fighter.appearance, variant.hue, variant.changed_shape);
    Figure figure = scaled(person_figure(appearance), fighter.size);
    bake_light(figure, party ? SUN_ON_PARTY : SUN_ON_ENEMIES);

    Manner manner = manner_of(fighter, figure);
    manner.changed_shape = variant.changed_shape;
    ModelHeader header = header_of(figure);
    header.number = variant.number;
    header.scripts = party ? party_scripts(manner) : enemy_scripts(manner);
    for (const LimitAct& act : limit_acts_of(variant.character))
        if (party && !act.script.empty()) header.scripts.at(FIRST_LIMIT_SCRIPT + act.place) = act.script;

    model.party = party;
    model.bones = figure_bones(figure);
    model.data = encode_model_header(header);
    model.textures = {open_eye(appearance.look.eyes)};
    model.weapons = weapons_of(variant.character);
    if (!party) model.weapons.resize(1);
    return model;
}

Bytes limit_animations(const Fighter& fighter, const LimitAct& act) {
    const Figure figure = person_figure(fighter.appearance);
    Routine routine(style_of(fighter.style));
    act.moves(routine);
    BattleModel model;
    add_animation(model, figure, poses_of(routine.stances(), figure), fighter.size);
    return encode_limit_animations(model.animations, model.weapon_animations);
}

void add_models_of(Game& game, size_t character) {
    const BattleModel own = fighter_model(int(character));
    add_battle_model(game, "PC0" + std::to_string(character), own);
    for (const Variant& variant : VARIANTS)
        if (variant.character == int(character)) add_battle_model(game, variant.stem, dressed(own, variant, true));

    for (const LimitAct& act : limit_acts_of(int(character)))
        if (act.moves)
            add_member(game, MAGIC_ARCHIVE, (act.id < 10 ? "LIMIT/lb0" : "LIMIT/lb") + std::to_string(act.id) + ".a00",
                       limit_animations(FIGHTERS[character], act));
}

}  // namespace

std::array<int, 3> weapon_sounds(int character) {
    const int hit = FIGHTERS[character].hit_sound;
    return {hit, hit + 1, SOUND_MISS};
}

BattleModel fighter_model(int character) {
    return dressed(moves_of(FIGHTERS[character], PARTY_ANIMATIONS), {"", character, character, 0}, true);
}

void add_person_model(Game& game, int number, int character, float hue) {
    add_battle_model(game, enemy_stem(number),
                     dressed(moves_of(FIGHTERS[character], ENEMY_ANIMATIONS), {"", 0, character, hue}, false));
}

Look fighter_look(int character) { return FIGHTERS[character].appearance.look; }

void add_party_models(Game& game) { add_pieces(game, std::size(FIGHTERS), add_models_of); }

}  // namespace sample
