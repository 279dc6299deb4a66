// Items and key items. In battle each item shows the effect program of its own number.
#include "sample/content/battle/battlefield.h"
#include "sample/content/kernel/deeds.h"
#include "sample/content/kernel/kernel.h"

namespace sample {
namespace {
using namespace deeds;

struct BattleItem {
    const char *name, *description;
    Deed deed;
    bool also_in_menu = false;  // the menu goes by the id, so the deed must be what the menu does
    int camera = CAMERA_ITEM;
};

constexpr Deed pelting(int targets, int twenties) { return deed(targets, TWENTY_TIMES, twenties); }
constexpr Deed greens(int twenties) { return healing(FOE, TWENTY_TIMES, twenties); }

constexpr BattleItem BATTLE_ITEMS[BATTLE_ITEM_COUNT] = {
    // 0
    {"Salve", "Restores 100 HP", healing(FRIEND, TWENTY_TIMES, 5), true},
    {"Strong Salve", "Restores 500 HP", healing(FRIEND, TWENTY_TIMES, 25), true},
    {"Queen's Salve", "Restores all HP", healing(FRIEND, SHARE_OF_MAXIMUM, 32), true},
    {"Dewdrop", "Restores 100 MP", refreshing(FRIEND, TWENTY_TIMES, 5), true},
    {"May Dew", "Restores all MP", refreshing(FRIEND, SHARE_OF_MAXIMUM, 32), true},
    {"Cordial", "Restores all HP and MP", healing(FRIEND, FULL_RECOVERY, 1), true},
    {"Feast Cordial", "Restores everyone's HP and MP", healing(ALL_FRIENDS, FULL_RECOVERY, 1), true},
    {"Wakeroot", "Brings a fallen friend round", reviving(FRIEND, 8), true},
    {"Bitterleaf", "Draws out venom", curing(FRIEND, VENOM)},
    {"Rally Horn", "Fills the others' limit gauges", deed(SELF, FOR_CERTAIN).adding(FILLS_LIMIT_GAUGES)},
    // 10
    {"Lily Pad", "Turns a frog back", curing(FRIEND, FROG)},
    {"Beanstalk Tea", "Makes the small big again", curing(FRIEND, SMALL)},
    {"Honey Drop", "Gives the voice back", curing(FRIEND, HUSHED)},
    {"Pepper Snuff", "Lifts gloom, or stirs wrath", granting(FRIEND, WRATH), true},
    {"Poppy Tea", "Calms wrath, or brings gloom", granting(FRIEND, GLOOM), true},
    {"Allheal", "Cures most ailments", curing(FRIEND, AILMENTS)},
    {"Puffball", "Smoke to slip away in", deed(SELF, FOR_CERTAIN).adding(ENDS_THE_BATTLE)},
    {"Hare's Foot", "Hastens a friend", granting(FRIEND, QUICK)},
    {"Stout Ale", "Raises attack and defence", deed(FRIEND).adding(ALL_STATS_BY, 130)},
    {"Moss Poultice", "Wounds close by themselves", granting(FRIEND, MENDING)},
    // 20
    {"Squib", "A small bang", deed(FOE, FIXED_BUT_DEFENDED, 8)},
    {"Gravel Bag", "Gravel, thrown at all foes", deed(ALL_FOES, FIXED_BUT_DEFENDED, 20), false, CAMERA_TALL_SPELL},
    {"Cobblestones", "Heavy stones, thrown at all foes", deed(ALL_FOES, FIXED_BUT_DEFENDED, 90), false,
     CAMERA_TALL_SPELL},
    {"Stopped Watch", "May halt all foes", deed(ALL_FOES).inflicts(HALTED, 72)},
    {"Passing Bell", "May fell a foe outright", deed(FOE).inflicts(FALLEN, 72), false, CAMERA_TALL_SPELL},
    {"Cobweb", "Slows all foes", deed(ALL_FOES).inflicts(SLUGGISH, 120)},
    {"Hop Pillow", "Sends all foes to sleep", deed(ALL_FOES).inflicts(DROWSY, 120)},
    {"Sealing Wax", "Hushes all foes", deed(ALL_FOES).inflicts(HUSHED, 120)},
    {"War Drum", "Drives the party into a frenzy", granting(ALL_FRIENDS, FRENZY)},
    {"Madcap", "Muddles all foes", deed(ALL_FOES).inflicts(MUDDLED, 120), false, CAMERA_TALL_SPELL},
    // 30
    {"Live Coal", "Fire on all foes", pelting(ALL_FOES, 10).of(FIRE)},
    {"Yule Log", "A great fire on all foes", pelting(ALL_FOES, 40).of(FIRE)},
    {"Icicle", "Frost on all foes", pelting(ALL_FOES, 10).of(FROST)},
    {"Glacier Chip", "A great frost on all foes", pelting(ALL_FOES, 40).of(FROST)},
    {"Amber Rod", "Lightning on all foes", pelting(ALL_FOES, 10).of(LIGHTNING)},
    {"Weathercock", "A great storm on all foes", pelting(ALL_FOES, 40).of(LIGHTNING)},
    {"Molehill", "Rocks under all foes", pelting(ALL_FOES, 12).of(EARTH)},
    {"Quarry Wedge", "Crags under all foes", pelting(ALL_FOES, 44).of(EARTH)},
    {"Bad Egg", "Venom on all foes", pelting(ALL_FOES, 8).of(POISON).inflicts(VENOM, 100)},
    {"Bog Bottle", "Strong venom on all foes", pelting(ALL_FOES, 36).of(POISON).inflicts(VENOM, 100)},
    // 40
    {"Star Stone", "Four falling stars", pelting(ALL_FOES | AT_RANDOM, 15).adding(RANDOM_HITS, 4)},
    {"Leech Jar", "Draws HP from a foe", pelting(FOE, 6).with(DRAINING)},
    {"Moth Lamp", "Draws MP from a foe", pelting(FOE, 2).with(DRAINING | ON_MP)},
    {"Adder Stone", "May turn a foe to stone", deed(FOE).inflicts(STONE, 72)},
    {"Pot Lid", "Halves the harm of blows", granting(ALL_FRIENDS, BLOW_GUARD)},
    {"Lace Curtain", "Halves the harm of spells", granting(ALL_FRIENDS, SPELL_GUARD)},
    {"Looking Glass", "Throws spells back", granting(ALL_FRIENDS, MIRROR)},
    {"Tinderbox", "Takes away a foe's blessings", deed(FOE).removes(GUARDS | QUICK | MENDING)},
    {"Bellows", "A gust at all foes", pelting(ALL_FOES, 20).of(WIND)},
    {"Soap Cake", "Water on all foes", pelting(ALL_FOES, 20).of(WATER)},
    // 50
    {"Frogspawn", "May turn a foe into a frog", deed(FOE).inflicts(FROG, 100)},
    {"Thimble", "May make a foe small", deed(FOE).inflicts(SMALL, 100)},
    {"Rowan Twig", "Keeps a friend just as they are", granting(FRIEND, STEADFAST)},
    {"Spill", "Sets a foe alight", pelting(FOE, 4).of(FIRE)},
    {"Nettles", "May numb a foe", deed(FOE).inflicts(NUMB, 100)},
    {"Sky Rocket", "Flies at one foe", pelting(FOE, 30)},
    {"Lead Plumb", "Takes a quarter of a foe's HP", deed(FOE, SHARE_OF_CURRENT, 8).of(WEIGHT)},
    {"Anvil", "Takes half of all foes' HP", deed(ALL_FOES, SHARE_OF_CURRENT, 16).of(WEIGHT)},
    {"Soot Bag", "Dazzles a foe", deed(FOE).inflicts(DAZZLED, 120)},
    {"Tin Whistle", "A shriek at all foes", pelting(ALL_FOES, 10).of(NOISE)},
    // 60
    {"Blasting Cap", "A blast among all foes", pelting(ALL_FOES, 50)},
    {"Stinkhorn", "Brings many ailments on all foes", deed(ALL_FOES).inflicts(DROWSY | VENOM | HUSHED, 80)},
    {"Turnip", "Fodder, for whoever will have it", greens(1)},
    {"Carrot", "Fodder, for whoever will have it", greens(2)},
    {"Leek", "Fodder, for whoever will have it", greens(3)},
    {"Cabbage", "Good fodder", greens(4)},
    {"Radish", "Good fodder", greens(5)},
    {"Beetroot", "Good fodder", greens(6)},
    {"Marrow", "The best of fodder", greens(8)},
    {"Pumpkin", "The best of fodder", greens(10)},
};

constexpr struct {
    int id;
    const char *name, *description;
    int restrictions = 0;
} MENU_ITEMS[] = {
    {ITEM_BEDROLL, "Bedroll", "A full rest, where one may save"},
    {ITEM_FIRST_TONIC, "Oat Tonic", "Might, for good"},
    {ITEM_FIRST_TONIC + 1, "Bark Tonic", "Stamina, for good"},
    {ITEM_FIRST_TONIC + 2, "Sage Tonic", "Wit, for good"},
    {ITEM_FIRST_TONIC + 3, "Rue Tonic", "Will, for good"},
    {ITEM_FIRST_TONIC + 4, "Mint Tonic", "Speed, for good"},
    {ITEM_FIRST_TONIC + 5, "Clover Tonic", "Luck, for good"},
    {ITEM_MARENS_MANUAL, "Ferry Log", "The ferrywoman's last limit"},
    {ITEM_TOBRIKS_MANUAL, "Mill Ledger", "Teaches Tobrik his last limit"},
    {ITEM_WAYSTONE, "Waystone", "Hums, but not on this island", NOT_SOLD},
    {ITEM_KEEPSAKE, "Pressed Flower", "Not for sale at any price", NOT_SOLD | NOT_IN_MENU},
};

constexpr std::pair<const char*, const char*> KEY_ITEM_LIST[] = {
    {"Ferry Token", "Good for one crossing"},      {"Mill Key", "Heavy, and white with flour"},
    {"Pedlar's Map", "Most of it is guesswork"},   {"Letter", "The address has run in the rain"},
    {"Brass Button", "From somebody's best coat"},
};

}  // namespace

void add_items(Kernel& kernel) {
    for (Item& item : kernel.items) item.restrictions = NOT_IN_BATTLE | NOT_IN_MENU | NOT_THROWN;
    for (int id = 0; id < BATTLE_ITEM_COUNT; id++) {
        const BattleItem& item = BATTLE_ITEMS[id];
        describe(kernel, ITEMS, id, item.name, item.description);
        kernel.items[id] = {.camera = item.camera,
                            .restrictions = NOT_THROWN | (item.also_in_menu ? 0 : NOT_IN_MENU),
                            .effect = item.deed.changed(&Effect::presentation, id).effect};
    }
    for (const auto& item : MENU_ITEMS) {
        describe(kernel, ITEMS, item.id, item.name, item.description);
        kernel.items[item.id].restrictions = NOT_IN_BATTLE | NOT_THROWN | item.restrictions;
    }
    for (int id = 0; id < std::ssize(KEY_ITEM_LIST); id++)
        describe(kernel, KEY_ITEMS, id, KEY_ITEM_LIST[id].first, KEY_ITEM_LIST[id].second);
}

}  // namespace sample
