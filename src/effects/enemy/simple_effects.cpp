// The attacks that are no more than one of the kit's routines and a hit on all targets. They make no sound.
#include "effects/enemy/thrown_stone.h"
#include "effects/kit/kit.h"
#include "effects/kit/moving_models.h"
#include "effects/kit/pen.h"
#include "effects/programs.h"

namespace {

// So many entries, whose names are counted up from 1 between a stem and an ending.
template <int COUNT>
std::array<std::string, COUNT> counted(const std::string& stem, const std::string& ending) {
    std::array<std::string, COUNT> names;
    // The numbers have no leading zeros: n = 0 gives "LINK1.SPT" and n = 12 gives "LINK13.SPT".
    for (int n = 0; n < COUNT; n++) names[n] = stem + std::to_string(n + 1) + ending;
    return names;
}

const auto LINK_NAMES = counted<13>("LINK", ".SPT");
const auto SKIN_NAMES = counted<10>("SKIN", ".RSD");

// The lambda is called on the spot, so LINK_NAMES must be defined above it: objects of one source
// file are initialised in the order in which they stand. The names are static too, which keeps the
// pointers from c_str() valid after the list is built.
EffectFiles flare_files("SPECIAL/FLARE", [] {
    std::vector<FolderEntry> links;
    for (const std::string& name : LINK_NAMES) links.push_back(sprites("LINKS.TIM", name.c_str()));
    return links;
}());
EffectFiles embers_files("SPECIAL/EMBERS", {sprites("CHIPS.TIM", "CHIPS.SPT")});
EffectFiles splinters_files("SPECIAL/SPLINTER", {sprites("CHIPS.TIM", "CHIPS.SPT")});
// petals() asks for these by number, the petals as 0 and the leaves as 1.
EffectFiles petals_files("SPECIAL/PETALS", {sprites("PETALS.TIM", "PETALS.SPT"), sprites("PETALS.TIM", "LEAVES.SPT")});
EffectFiles fountain_files("SPECIAL/FOUNTAIN", {sprites("DROP.TIM", "DROP.SPT")});
EffectFiles lantern_files("SPECIAL/LANTERN", {glow_model("LANTERN.RSD"), sprites("LIGHTS.TIM", "WISP.SPT"),
                                              sprites("LIGHTS.TIM", "RING.SPT"), sprites("LIGHTS.TIM", "SPARK.SPT"),
                                              sprites("LIGHTS.TIM", "TWINKLE.SPT")});
// The order follows the enum in swelling(): the core is 0, the glare 1, and the ten skins take 2
// to 11. The skins go last and in the order of their numbers, because swelling() names just the
// first of them.
EffectFiles swelling_files("SPECIAL/SWELLING", [] {
    std::vector<FolderEntry> entries = {glow_model("CORE.RSD"), sprites("GLARE.TIM", "GLARE.SPT")};
    for (const std::string& name : SKIN_NAMES) entries.push_back(glow_model(name.c_str()));
    return entries;
}());
EffectFiles spiral_files("SPECIAL/SPIRAL", {solid_model("SEED.RSD"), sprites("POP.TIM", "POP.SPT")});
EffectFiles whirl_files("SPECIAL/WHIRL", {glow_model("FUNNEL.RSD"), glow_model("ARMS.RSD")});
EffectFiles shatter_files("SPECIAL/SHATTER", {packet_picture("STONE.TIM").for_triangles()});
EffectFiles seal_files("SPECIAL/SEAL", {packet_picture("SEAL.TIM")});

// The targets play no part in the flare itself. They matter only to the hit that direct() adds.
void lens_flare(const Cast& cast) { eff_sprite_chain_task(flare_files, 0, eff_hit_point(cast.attacker), {60, 0, 0}); }

// Eight at each target.
void scatter(const Cast& cast, auto piece) {
    // decltype finds out what `piece` returns without calling it, so one function serves for both
    // debris and petals. A single swarm takes the pieces of all the targets: three targets give
    // 24.
    const Swarm<decltype(piece(Xyz{}, Xyz{}))> pieces;
    for (int row : RowsOf{cast.targets})
        for (int n = 0; n < 8; n++) pieces.add(piece(eff_hit_point(row), eff_random_point_near(-250, 100)));
}

// The kind and the files are template arguments, not parameters. That leaves a plain function of a
// Cast, which direct() can take as its ROUTINE, and the lambda can use both without capturing
// them.
template <const DebrisKind& KIND, EffectFiles& FILES>
void debris(const Cast& cast) {
    scatter(cast, [](Xyz at, Xyz velocity) {
        return eff_debris_sprite_task(KIND, FILES.sprite(0), rand_below(7), at, velocity);
    });
}

void petals(const Cast& cast) {
    scatter(cast, [](Xyz at, Xyz velocity) {
        return eff_falling_sprite_task(petals_files.sprite(0), petals_files.sprite(1), rand_below(9), at, velocity);
    });
}

void fountain(const Cast& cast) {
    eff_fountain_task(fountain_files.sprite(0), eff_special_point(cast.attacker, SPECIAL_MUZZLE));
}

void play_once(SpriteLook look, Xyz at, int angle = 0) {
    eff_task_add(Puff{.look = look, .at = at, .scale = 8192, .angles = {0, 0, angle}});
}

void lantern(const Cast& cast) {
    // These are indices into lantern_files and must keep the order of its entries.
    enum { LANTERN, WISP, RING, SPARK, TWINKLE };
    const Xyz from = eff_hit_point(cast.attacker);
    // The velocity is a twentieth of the way to the middle of the targets, so the lantern needs
    // about 20 frames to get there. The division drops the remainder: 3010 along one axis gives
    // 150 a frame, which is 10 short after 20 frames.
    eff_glow_model_task({.model = lantern_files.model(LANTERN),
                         .circling = lantern_files.sprite(WISP),
                         .at = from,
                         .velocity = (eff_targets_part_centroid(cast.targets) - from) / 20,
                         .ring = [](Xyz at, int angle) { play_once(lantern_files.sprite(RING), at, angle); },
                         .sparks = {[](Xyz at) { play_once(lantern_files.sprite(SPARK), at); },
                                    [](Xyz at) { play_once(lantern_files.sprite(TWINKLE), at); }}});
}

void swelling(const Cast& cast) {
    enum { CORE, GLARE, SKINS };
    eff_growing_model_task({swelling_files.model(CORE), swelling_files.model(SKINS), swelling_files.sprite(GLARE),
                            eff_targets_part_centroid(cast.targets)});
}

void spiral(const Cast& cast) {
    enum { SEED, POP };
    for (int row : RowsOf{cast.targets}) {
        // y grows downwards, so subtracting 3990 puts the centre above the target's hit point.
        eff_spiral_model_task({.model = spiral_files.model(SEED),
                               .centre = eff_hit_point(row) - Xyz(0, 3990, 0),
                               .radius = 600,
                               .landed = [](Xyz at) { play_once(spiral_files.sprite(POP), at); }});
    }
}

void whirl(const Cast& cast) {
    for (int row : RowsOf{cast.targets})
        eff_whirl_model_task(whirl_files.model(0), whirl_files.model(1), eff_position(row));
}

void shatter(const Cast& cast) {
    for (int row : RowsOf{cast.targets}) eff_stone_shatter(shatter_files.texture(0), eff_hit_point(row));
}

void seal(const Cast& cast) {
    constexpr int REACH = 900, TEXELS = 127;
    // The lambda runs long after seal() has returned, so it holds its own copy of the cast. It
    // asks for the positions again in each of the 15 frames, which keeps the seal under a target
    // that moves.
    eff_show(15, [=](Frame) {
        for (int row : RowsOf{cast.targets}) {
            // Starting at -900 with sides of 1800 puts the middle of the square on the target.
            Pen({.at = eff_position(row).on_floor(), .facing = Facing::Floor}, {.texture = seal_files.texture(0)})
                .rectangle(-REACH, -REACH, 2 * REACH, 2 * REACH, FULL_TINT, {0, 0, TEXELS, TEXELS});
        }
    });
}

// Wraps a routine that only shows something into a complete attack. Both arguments are fixed at
// compile time, so each row of the table below gets a function of its own that needs no state.
template <EffectStart& ROUTINE, int HIT_FRAME>
void direct(const Cast& cast) {
    ROUTINE(cast);
    // The hit counts its frames from the start of the attack and doesn't wait for the routine's
    // tasks to end. Whoever changes a routine's speed must therefore change HIT_FRAME too. The
    // cast is captured by copy, as this function returns long before the hit.
    eff_after(HIT_FRAME, [=] { eff_hit_all(cast.targets); });
}

}  // namespace

EffectPrograms eff_simple_programs() {
    using namespace action_ids;
    // The files in a row must be the ones that its routine reads, and nothing checks that they
    // match. The two rows with debris name theirs twice, once as the template argument and once as
    // the pointer.
    return {
        // name, actions, the routine and the frame of the hit, files
        {"simple_flare", {enemy(0, 57)}, direct<lens_flare, 14>, &flare_files},
        {"simple_embers", {enemy(1, 58, 108)}, direct<debris<DEBRIS_MIXED, embers_files>, 10>, &embers_files},
        {"simple_splinters", {enemy(66, 76)}, direct<debris<DEBRIS_BRIEF, splinters_files>, 10>, &splinters_files},
        {"simple_petals", {enemy(88, 89), item(54)}, direct<petals, 10>, &petals_files},
        {"simple_fountain", {enemy(81, 82)}, direct<fountain, 60>, &fountain_files},
        {"simple_lantern", {enemy(23, 65), item(41, 42)}, direct<lantern, 50>, &lantern_files},
        {"simple_swelling", {enemy(18, 98)}, direct<swelling, 20>, &swelling_files},
        {"simple_spiral", {enemy(29, 68)}, direct<spiral, 30>, &spiral_files},
        {"simple_whirl", {enemy(103)}, direct<whirl, 30>, &whirl_files},
        {"simple_shatter", {enemy(10, 33, 95)}, direct<shatter, 4>, &shatter_files},
        {"simple_seal", {enemy(157)}, direct<seal, 8>, &seal_files},
    };
}
