// The scripts of the deep and the small map, and the texts of all three.
#include "sample/content/world/phrases.h"
#include "sample/content/world/world.h"
#include "sample/formats/world_tables.h"

namespace sample::world {
namespace {

// The menu shows text n as the place for region n.
constexpr std::pair<Region, const char*> REGION_NAMES[] = {
    {DOWNS, "Tallow Downs"},        {LARKMEAD, "Larkmead"},     {OPEN_SEA, "The Wide Water"},
    {WASTE, "Sallow Waste"},        {TANGLE, "The Tangle"},     {HUSHWOOD, "Hushwood's Edge"},
    {TETHER_ISLES, "Tether Isles"}, {RIDGE, "Hoarfrost Ridge"}, {BOWL_RIM, "Hoarfrost Bowl"},
    {BOWL, "Hoarfrost Bowl"}};

// Creates the party and the submarine, which the game then boards.
Script deep_script(Texts& texts) {
    // Each model scripted below is created here, and SUBMARINE besides, whose distance the wreck's
    // script measures.
    Script script;
    script.system(START) = party_on_foot();
    for (int model : {WRECK, SUNKEN_ARCH, GIANT_CLAM, SUNKEN_BELL, OTHER_SUBMARINE, JELLYFISH, SUBMARINE})
        script.system(START).run(Op::Create, {model});
    script.system(START).run(Op::SubmarineTint, {1});

    // The other places are offsets from the wreck's, so a new WRECK_PLACE moves the whole scene.
    const auto [x, z] = WRECK_PLACE;
    add_sight(script, WRECK, WRECK_PLACE, 40);
    add_sight(script, SUNKEN_ARCH, {x - 4, z - 5});
    add_sight(script, GIANT_CLAM, {x + 3, z - 1}, TO_SOUTH);
    add_sight(script, SUNKEN_BELL, {x - 3, z + 3});
    script.model(JELLYFISH, START) = put({x + 1, z + 6}, TO_SOUTH).run(Op::Height, {-3500});
    script.model(JELLYFISH, IDLE) = circling(18, 6);
    script.model(OTHER_SUBMARINE, START) = put({x - 9, z}, TO_SOUTH).run(Op::Height, {-3450});
    script.model(OTHER_SUBMARINE, IDLE) = circling(45, 10);

    // The wreck's idle code wants this flag clear and sets it before it speaks. The text therefore
    // comes once, when the submarine is first nearer than 260, for as long as the scratch byte
    // keeps its value.
    const Value seen = scratch_byte(0);
    script.model(WRECK, IDLE)
        .when(both(distance_to(SUBMARINE) < 260, !seen),
              Code().set(seen, 1).then(say(texts, "The wreck of the {FE D8}Punctual{FE D9},\nforty years overdue.")));
    return script;
}

Script snowfield_script(Texts& texts) {
    Script script;
    // Zero in ENTRY_KIND counts as a new arrival. Only then is the party put at SNOWFIELD_ARRIVAL
    // and given the hint; the view, the light and the exit are set up either way.
    const Value is_new = !special(ENTRY_KIND);
    script.system(START) =
        party_on_foot().run(Op::View, {0}).when(is_new, put(SNOWFIELD_ARRIVAL, TO_NORTH).run(Op::CameraAngle, {0}));
    script.system(START).then(light_zone(0, SNOWFIELD_ARRIVAL, 60, {120, 140, 190}, {0, 0, 0}, {0, 0, 0}));  // dusk
    // Any of models 0 to 2 may be leading, so all three carry the hint.
    for (int walker = 0; walker <= 2; walker++) {
        script.model(walker, START)
            .when(is_new, Code().wait(30).then(
                              say(texts,
                                  "Gusts will turn you round. Look for the\ntrack: it leads to the hut, and home.\n"
                                  "Confirm plants a pole.")));
    }
    add_door(script, SNOWFIELD_EXIT, fade_and_reenter(ENTRY_PASS));
    return script;
}

}  // namespace

void add_scripts(Game& game) {
    Texts texts;
    // The names take texts 0 to BOWL, so their room is made before a script adds its own. The loop
    // below writes without a check: a region above BOWL needs a larger size here.
    texts.all.resize(BOWL + 1);
    for (auto [region, name] : REGION_NAMES) texts.all[region] = name;

    Script island;
    add_island_script(island, texts);
    add_member(game, WORLD_ARCHIVE, "wm0.ev", encode_script(island));
    add_member(game, WORLD_ARCHIVE, "wm2.ev", encode_script(deep_script(texts)));
    add_member(game, WORLD_ARCHIVE, "wm3.ev", encode_script(snowfield_script(texts)));
    // This comes last, because building the scripts is what adds their texts to `texts`.
    add_member(game, WORLD_ARCHIVE, "mes", encode_world_texts(texts.all));
}

}  // namespace sample::world
