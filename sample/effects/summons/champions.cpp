// The thirteen champions. Each has its hips at its origin, and one animation, in which its blow lands on time.
#include "sample/effects/folder.h"
#include "sample/effects/summons/wielding.h"

namespace sample {
namespace {

enum class Arms { Sword, Glaive, Staff };  // a glaive has a blade at either end
enum class Stroke { Chop, Sweep, Thrust, Spell };

struct Champion {
    Arms arms;
    // From the hand to the tip. A glaive reaches as far the other way.
    float reach;
    // The number that the grip gets in figure_of.
    int weapon_bone;
    Stroke stroke;
    int lands;  // the frame of its animation
    uint32_t cloth, trim;
    int attire;
    // These hold for the rows that end early.
    float height = 2100, girth = 1.25f;
    float sunk = 0;  // below its origin, where the view would cut off its head
};

constexpr uint32_t SILVER = 0xC8D0E0, GILT = 0xF0C040, BRONZE = 0xC07838, SOOT = 0x505060;
constexpr int KNIGHT = HELM | PAULDRONS, SAGE = GOWN | MANTLE;

// The place in the list decides the number in the name of the creature, so a new row in the middle
// would rename all that follow.
constexpr Champion CHAMPIONS[] = {
    {Arms::Sword, 2000, 33, Stroke::Chop, 50, 0x3060C8, SILVER, KNIGHT | MANTLE},
    {Arms::Glaive, 2400, 47, Stroke::Sweep, 50, 0x38A058, BRONZE, KNIGHT},
    {Arms::Staff, 1480, 30, Stroke::Spell, 26, 0xD84020, GILT, SAGE | BEARD, 2300, 1},
    {Arms::Sword, 2129, 43, Stroke::Sweep, 52, 0xE8A020, SOOT, PAULDRONS | RAM_HORNS | BARE_CHEST, 1900, 1.6f, 500},
    {Arms::Sword, 2709, 33, Stroke::Thrust, 35, 0xE8E8F0, GILT, KNIGHT | MANTLE},
    {Arms::Sword, 2007, 43, Stroke::Chop, 14, 0x9038B0, SILVER, KNIGHT | RAM_HORNS},
    {Arms::Staff, 590, 30, Stroke::Spell, 30, 0x70C0F0, SILVER, SAGE | TRESSES | CROWN, 2500, 0.9f},
    {Arms::Glaive, 2340, 47, Stroke::Sweep, 26, 0xC02848, SOOT, KNIGHT | MANTLE, 1600},
    {Arms::Staff, 1410, 30, Stroke::Spell, 71, 0x806040, BRONZE, SAGE | BEARD | RAM_HORNS, 1500, 1.2f},
    {Arms::Glaive, 2320, 47, Stroke::Thrust, 51, 0x20A8A0, SILVER, KNIGHT},
    {Arms::Sword, 1952, 43, Stroke::Sweep, 56, 0x404880, GILT, PAULDRONS | TRESSES | MANTLE, 2600},
    {Arms::Sword, 1818, 33, Stroke::Chop, 56, 0xE86890, BRONZE, KNIGHT | BARE_CHEST, 2100, 1.5f},
    {Arms::Sword, 6160, 48, Stroke::Chop, 94, 0xA01830, GILT, PAULDRONS | MANTLE | CROWN | BEARD, 5250, 1.35f},
};

void add_weapon(Figure& figure, const Champion& champion) {
    // Has to agree with the direction handed to wielding in champions().
    constexpr Point3 AHEAD = {0, 0, -1};
    const Point3 hand = add_grip(figure), way = AHEAD * champion.reach;
    const Colour steel = rgb(0xE8F0FF), trim = rgb(champion.trim);
    MeshGroup weapon, gem;
    if (champion.arms == Arms::Sword)
        add_sword(weapon, hand, AHEAD, champion.reach, steel, trim);
    else
        add_rod(weapon, hand - way * 0.9f, hand + way * 0.9f, 36, 36, trim, 5);
    // A glaive of reach 2400 has blades from 1320 to 2400 at either end, and its shaft goes on to
    // 2160, well into them.
    for (float end : {-1.0f, 1.0f})
        if (champion.arms == Arms::Glaive)
            add_feather(weapon, hand + way * (0.55f * end), hand + way * end, {0, 170, 0}, steel);
    // This replaces all groups of the grip, so the gem can only be added afterwards.
    limb_of(figure, "grip").groups = {weapon};
    if (champion.arms != Arms::Staff) return;
    add_ball(gem, hand + way, {140, 140, 140}, 6, mix(rgb(champion.cloth), WHITE, 0.4f));
    shape_on(figure, "grip") = glowing(gem);
}

Figure figure_of(const Champion& champion) {
    // A helm over a bare chest doesn't count, so the twelfth champion keeps the colour of flesh
    // while the other helmed ones are steel all over.
    const bool armoured = champion.attire & HELM && !(champion.attire & BARE_CHEST);
    Figure figure = giant_figure({.height = champion.height,
                                  .girth = champion.girth,
                                  .attire = champion.attire,
                                  .skin = rgb(armoured ? 0x8890A8 : 0xE0B090),
                                  .cloth = rgb(champion.cloth),
                                  .trim = rgb(champion.trim),
                                  .hair = rgb(champion.attire & HELM ? champion.cloth : 0xE8E8E0),
                                  .eyes = rgb(0x60E0FF)});
    add_weapon(figure, champion);
    add_mark(figure, "chest", "body", {0, -0.7f * champion.height, 0});
    // A limb without a shape, only there to carry a number at the end of the left forearm.
    figure.limbs.push_back({"palm", "l_forearm", limb_of(figure, "l_forearm").tip});
    std::map<std::string, int> numbers = {{"chest", 3}, {"grip", champion.weapon_bone}};
    // No number is given twice: a staff's grip already has 30, while with a sword of 33 the palm
    // takes it.
    if (champion.weapon_bone != 30) numbers["palm"] = 30;
    number_parts(figure, numbers);
    return figure;
}

// The head turns back by half of the body's lean and twist, so it keeps looking roughly ahead. The
// forward leg bends further as the body leans: at 22 degrees its knee is at 67. The right arm gets
// no turn here.
Pose stance(float lean, float twist, float free_arm) {
    return {{{"body", {lean, twist, 0}},
             {"head", {-lean / 2, -twist / 2, 0}},
             {"l_arm", {free_arm, 0, -30}},
             {"l_forearm", {-35, 0, 0}},
             {"l_leg", {-25 - lean, 0, -6}},
             {"l_leg_low", {45 + lean, 0, 0}},
             {"r_leg", {15, 0, 6}},
             {"r_leg_low", {20, 0, 0}}}};
}

// On guard, wound up, halfway, landed, and followed through.
std::vector<Swing> swings_of(Stroke stroke, int lands) {
    // The frames have to rise. A blow that lands at 14 has its guard at 0 instead of -26, then 8,
    // 11, 14 and 20; one that lands at 50 has 10, 44, 47, 50 and 56.
    const Swing guard = {std::max(lands - 40, 0), {-0.5f, 0.5f, -0.5f}, {-0.5f, -1, -0.4f}, stance(0, 0, -20)};
    const int wound = lands - 6, halfway = lands - 3, over = lands + 6;
    switch (stroke) {
    case Stroke::Chop:
        return {guard,
                {wound, {-0.3f, -0.9f, 0.2f}, {-0.2f, -0.6f, 1}, stance(-15, 15, -70)},
                {halfway, {-0.1f, -0.7f, -0.7f}, {0, -1, -0.5f}, stance(0, 0, -40)},
                {lands, {0.2f, 0.2f, -0.95f}, {0.15f, 0.3f, -1}, stance(22, -15, 20)},
                {over, {0.3f, 0.7f, -0.6f}, {0.4f, 1, -0.5f}, stance(30, -25, 40)}};
    // The trunk twists from 45 through 15 and -20 to -55, so it is still turning as the blow
    // lands.
    case Stroke::Sweep:
        return {guard,
                {wound, {-0.9f, -0.2f, 0.3f}, {-0.6f, -0.3f, 1}, stance(0, 45, -70)},
                {halfway, {-0.8f, 0, -0.5f}, {-1, -0.1f, -0.4f}, stance(8, 15, -40)},
                {lands, {0.1f, 0.1f, -0.98f}, {0.3f, 0, -1}, stance(15, -20, 10)},
                {over, {0.7f, 0.1f, -0.6f}, {1, 0.1f, 0.3f}, stance(12, -55, 35)}};
    // Wound up 10 frames ahead instead of 6, so `lands` must be above 10. There is no
    // follow-through: the last frame is the hit.
    case Stroke::Thrust:
        return {guard,
                {wound - 4, {-0.5f, 0.1f, 0.7f}, {0, -0.3f, -1}, stance(-5, 45, -80)},
                {halfway, {-0.5f, 0.3f, 0}, {0, -0.1f, -1}, stance(10, 20, -40)},
                {lands, {0.1f, 0, -1}, {0, 0, -1}, stance(30, -30, 45)}};
    // Stands for Spell, the one stroke without a case. It has no halfway step and also ends as it
    // lands.
    default:
        return {guard,
                {wound, {-0.5f, -0.8f, 0}, {0.5f, -1, 0.4f}, stance(-12, 10, -150)},
                {lands, {-0.1f, -0.1f, -0.98f}, {0, -1, -0.8f}, stance(10, -15, -85)}};
    }
}

}  // namespace

void champions(EffectFolder& folder) {
    for (int number = 1; const Champion& champion : CHAMPIONS) {
        const Figure figure = figure_of(champion);
        const std::vector<Swing> swings = swings_of(champion.stroke, champion.lands);
        // The root's y is negative, so this lowers the figure until its root is at 0, and by
        // `sunk` beyond that. Only the fourth champion has one, of 500.
        const Pose hips_at_origin = {.lift = figure.root.y - champion.sunk};
        // The last swing sets the length, so a chop or a sweep runs 6 frames past its landing.
        BattleModel model = performing(figure, -1, swings.back().frame, [&](int frame) {
            return wielding(figure, {0, 0, -1}, swings, frame) + hips_at_origin;
        });
        // The zero keeps two digits, from PALDEN01 to PALDEN13.
        folder.creature((number < 10 ? "PALDEN0" : "PALDEN") + std::to_string(number), std::move(model));
        number++;
    }
}

}  // namespace sample
