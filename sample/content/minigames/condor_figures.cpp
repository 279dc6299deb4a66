// The models, one for each frame. A unit of theirs is 0.8 pixels; a person is about 42 high and looks along -z.
#include "sample/battle_figure.h"
#include "sample/content/minigames/condor_pass.h"
#include "sample/formats/rsd.h"

namespace sample::pass {
namespace {

// Builds a small mesh for each frame of each type and packs them as the archive's model files.
// model_files walks this table, model asks shape_of for the shape and bakes the light into it, and
// shape_of picks a builder by type and frame. The builders put parts together around a convenient
// origin and then move what the group holds so far, so the order of the calls decides which parts
// turn together. Up is -y throughout, and several choices compare types or frames by their order
// in the enums.
constexpr int FRAMES_OF_TYPE[] = {9, 25, 23, 26, 13, 16, 16, 15, 19, 1, 1, 5, 28, 20, 1,
                                  1, 16, 19, 15, 13, 1,  1,  1,  1,  6, 1, 1, 3,  6};

constexpr Colour SKIN = rgb(0xF0B890), STEEL = rgb(0xD0D8E8), WOOD = rgb(0x946038), LEATHER = rgb(0x4C3428);
constexpr Colour STONE = rgb(0x909098), BONE = rgb(0xF8ECD0), FLAME = rgb(0xFF9020), BLUE = rgb(0x3868D8);

void add_stick(MeshGroup& group, Point3 from, Point3 to, float radius, Colour colour) {
    add_rod(group, from, to, radius, radius, colour, 4);
}

void add_lump(MeshGroup& group, Point3 centre, float radius, Colour colour) {
    add_ball(group, centre, {radius, radius, radius}, 6, colour);
}

// A flat disc would be seen edge on.
void add_shadow(MeshGroup& group, float radius) { add_ball(group, {}, {radius, 1.6f, radius}, 8, rgb(0x484034)); }

// Weapons are held at the origin and point up. Outfits sit on a body whose hips are at the origin.
void sword(MeshGroup& g) {
    add_plate(g, {{-1.8f, -2, 0}, {0, -20, 0}, {1.8f, -2, 0}}, {0, 0, 1.4f}, WHITE);
    add_stick(g, {-3, -2, 0}, {3, -2, 0}, 1, GOLD);
}
void pike(MeshGroup& g) {
    add_stick(g, {0, 12, 0}, {0, -24, 0}, 1.1f, WOOD);
    add_cone(g, {0, -23, 0}, {0, -33, 0}, 2.6f, WHITE);
}
void maul(MeshGroup& g) {
    add_stick(g, {0, 4, 0}, {0, -16, 0}, 1.2f, WOOD);
    // The head lies askew between x and z, so that it is not seen end on from the front or from
    // the side.
    add_rod(g, {-3, -17, 3}, {3, -17, -3}, 4, 4, STEEL, 5);
}
void bow(MeshGroup& g) {
    for (float end : {-13, 13}) add_rod(g, {2, 0, -2}, {-1, end, 3}, 1.5f, 0.9f, GOLD, 4);
}
void posy(MeshGroup& g) {
    add_stick(g, {0, 12, 0}, {0, -14, 0}, 1, WOOD);
    add_lump(g, {0, -16, 0}, 3.6f, rgb(0x70E870));
}
void bomb(MeshGroup& g) {
    add_lump(g, {0, -3, 0}, 4.8f, rgb(0x303040));
    add_cone(g, {0, -7, 0}, {1, -12, 0}, 1.6f, FLAME);
}
void club(MeshGroup& g) { add_rod(g, {0, 3, 0}, {0, -17, 0}, 1.2f, 4, LEATHER, 5); }
void claws(MeshGroup& g) {
    for (float side : {-2, 2}) add_cone(g, {}, {side, -10, -2}, 1.5f, BONE);
}
void axe(MeshGroup& g) {
    add_stick(g, {0, 6, 0}, {0, -20, 0}, 1.2f, LEATHER);
    add_plate(g, {{0, -15, 0}, {-6, -23, -4}, {-8, -15, -6}, {-6, -8, -4}}, {1, 0, -1}, STEEL);
}

void helmet(MeshGroup& g) {
    // The rings run from the top down, and the first has no radius, which closes the helmet in a
    // point. The head is a ball of 5.4 around y -20, so the rim of 6.4 at -22.5 stands clear of
    // it.
    add_tube(g, {{{0, -29, 0}}, {{0, -26, 0}, 4.6f, 4.6f}, {{0, -22.5f, 0}, 6.4f, 6.4f}}, 6, STEEL);
}
void helmet_and_shield(MeshGroup& g) {
    helmet(g);
    // On the side away from the weapon, which person puts at -x. As a part of the outfit it bends
    // with the body but does not follow the arm's swing.
    add_ball(g, {8, -6, -5}, {5.5f, 7, 1.8f}, 6, GOLD);
}
void plume(MeshGroup& g) {
    helmet(g);
    add_cone(g, {0, -27, 0}, {0, -35, 3}, 2.4f, WHITE);
}
// The height counts from the hips and not from the head, whose top is at 25.4: a hat of 28 rises
// 2.6 above it. It has to be more than 25, where the next ring lies.
void hat(MeshGroup& g, float brim, float height, Colour colour) {
    add_tube(g, {{{0, -height, 1}}, {{0, -25, 0}, 4.8f, 4.8f}, {{0, -22.5f, 0}, brim, brim}}, 6, colour);
}
void hood(MeshGroup& g) { hat(g, 6.2f, 33, rgb(0x288878)); }
void kerchief(MeshGroup& g) {
    hat(g, 6.2f, 28, WHITE);
    // This falls to 12 below the hips, over most of the legs, and bends with the body rather than
    // with them.
    add_tube(g, {{{0, -2, 0}, 5.4f, 4.4f}, {{0, 12, 0}, 8.5f, 7.5f}}, 6, rgb(0xC8E0FF));
}
void wide_hat(MeshGroup& g) { hat(g, 9.5f, 28, GOLD); }
void wings(MeshGroup& g) {
    for (float side : {-1, 1})
        add_plate(g, {{2 * side, -13, 4}, {12 * side, -24, 6}, {19 * side, -8, 7}, {8 * side, -4, 5}}, {0, 0, 1},
                  rgb(0x50203C));
    add_cone(g, {0, -20, -4}, {0, -18, -10}, 2, GOLD);
}
void tusks(MeshGroup& g) {
    for (float side : {-1, 1}) add_cone(g, {3 * side, -18, -3}, {11 * side, -26, -6}, 2.2f, BONE);
    for (float y : {-22, -14, -7}) add_cone(g, {0, y, 3}, {0, y - 5, 10}, 2.6f, LEATHER);
}
void topknot(MeshGroup& g) { add_cone(g, {0, -24, 0}, {0, -32, 2}, 3, INK); }
void horns_and_cape(MeshGroup& g) {
    for (float side : {-1, 1}) add_cone(g, {4 * side, -23, 0}, {10 * side, -32, 0}, 2.2f, GOLD);
    add_plate(g, {{-7, -15, 5}, {7, -15, 5}, {10, 10, 9}, {-10, 10, 9}}, {0, 0, 1.5f}, rgb(0xE02020));
}

// The girth is about half the trunk's width and also sets the shoulders apart. The size scales the
// finished figure, its weapon and shadow included.
struct Person {
    Type type;
    Colour coat, skin;
    float girth, size;
    void (*weapon)(MeshGroup&);
    void (*outfit)(MeshGroup&);
};

// The defenders wear blues, and the enemy reds.
constexpr Person PEOPLE[] = {
    {GUARD, BLUE, SKIN, 6, 1, sword, helmet_and_shield},
    {PIKEMAN, rgb(0x48A8F0), SKIN, 5.5f, 1, pike, plume},
    {MAULER, rgb(0x3040A8), SKIN, 8, 1.05f, maul, helmet},
    {ARCHER, rgb(0x30A8B0), SKIN, 5, 0.95f, bow, hood},
    {HERBALIST, rgb(0x78A0F8), SKIN, 5, 0.95f, posy, kerchief},
    {SAPPER, rgb(0x5878B0), SKIN, 6, 0.92f, bomb, wide_hat},
    {CHIEF, rgb(0x403040), rgb(0xA84838), 8.5f, 1.2f, axe, horns_and_cape},
    {RAIDER, rgb(0xE83858), rgb(0xB02848), 4.5f, 0.9f, claws, wings},
    {TUSKER, rgb(0xD86820), rgb(0x985030), 9, 0.82f, claws, tusks},
    {BRUTE, rgb(0xA82020), rgb(0xD87868), 8, 1.02f, club, topknot},
};

// Degrees: how far the legs are apart, the weapon's arm is raised, the weapon tipped forward, and the body bent.
struct Posture {
    // The arm hangs straight down at 0 and is level at 90. sink is not in degrees: it is how far
    // the hips drop, in units.
    float stride = 0, arm = 25, weapon = 10, bend = 0, sink = 0;
};

// A frame without a case of its own is taken for a stride.
Posture posture_in(int frame) {
    switch (frame) {
    case STANDING: return {};
    case BREATHING: return {.arm = 32, .sink = 0.9f};
    case WINDING_UP: return {15, 160, -45, -12};
    case STRIKING: return {-30, 70, 105, 24, 2};
    case REELING: return {20, 70, -30, -28, 1};
    case STOOPING: return {12, 40, 50, 38, 3};
    case RAISING: return {0, 150, 0, -6};
    }
    // The strides share out one full wave, and WINDING_UP, the frame after the last of them, would
    // be its beginning again. So the walk loops without showing a posture twice in a row. A
    // quarter of the way through, swing is 1: the stride is 38, the arm at 8 and the hips 1.6
    // lower.
    const float swing = std::sin(360 * DEGREE * float(frame - FIRST_STRIDE) / float(WINDING_UP - FIRST_STRIDE));
    return {38 * swing, 28 - 20 * swing, 15, 5, 1.6f * std::abs(swing)};
}

// Where the end of a limb lies from its joint. Forward is -z, and beyond 90 degrees the end rises
// above the joint: an arm of 10 raised by 160 ends 9.4 higher and 3.4 forward. Negative degrees
// point backwards.
Point3 hanging(float length, float degrees_forward) {
    return {0, length * std::cos(degrees_forward * DEGREE), -length * std::sin(degrees_forward * DEGREE)};
}

// Works from the hand outwards: the weapon is tipped and put into the hand, the upper body is
// added around it and bent at the hips, and the legs and shadow come last so that they stay on the
// ground.
MeshGroup person(const Person& who, const Posture& posture) {
    constexpr float LEG = 15, ARM = 10;
    MeshGroup g;
    const Point3 shoulder = {-who.girth - 0.5f, -12, 0}, other = {who.girth + 0.5f, -12, 0};
    const Point3 hand = shoulder + hanging(ARM, posture.arm) - Point3{2, 0, 0};
    who.weapon(g);
    // This moves the whole group, so the weapon has to be the only thing in it yet.
    place_from(g, 0, turn_by({posture.weapon, 0, -10}), hand);
    add_stick(g, shoulder, hand, 2.1f, who.skin);
    add_stick(g, other, other + hanging(ARM, 10 + posture.stride * 0.7f) + Point3{2, 0, 0}, 2.1f, who.skin);
    add_tube(g,
             {{{0, -16, 0}},
              {{0, -13, 0}, who.girth + 1, 4.8f},
              {{0, -3, 0}, who.girth - 0.6f, 4.2f},
              {{0, 3, 0}, who.girth + 0.6f, 5}},
             6, who.coat);
    add_lump(g, {0, -20, 0}, 5.4f, who.skin);
    for (float side : {-2, 2}) add_cone(g, {side, -20, -3.6f}, {side, -20, -6.2f}, 1.3f, INK);
    who.outfit(g);
    // With no sink the hips are 16 above the ground, which brings the top of the head to 41.4.
    const Point3 hips = {0, posture.sink - LEG - 1, 0};
    place_from(g, 0, turn_by({posture.bend, 0, 0}), hips);

    for (float side : {-1, 1}) {
        // Only the leg that trails gives a negative number here, so its foot is lifted: by 3.2 at
        // a stride of 38.
        const Point3 top = hips + Point3{3 * side, 0, 0}, lifted = {0, std::min(side * posture.stride / 12, 0.0f), 0};
        add_stick(g, top, top + hanging(LEG - 1, side * posture.stride) + lifted, 2.5f, LEATHER);
    }
    add_shadow(g, who.girth + 4);
    return scaled(g, who.size);
}

// A slope with one stone or three on it.
MeshGroup chute(int stones, int frame) {
    MeshGroup g;
    // 9 for one stone and 17 for three. Three lie at -10, 0 and 10 and are 5.5 in radius, so they
    // reach 15.5 and stay on the board.
    const float half = 5 + 4 * float(stones);
    add_plate(g, {{-half, -17, 9}, {half, -17, 9}, {half, -2, -11}, {-half, -2, -11}}, {0, -1, -1}, WOOD);
    for (float x : {-half, half}) {
        add_stick(g, {x, -19, 9}, {x, -3, -11}, 1.8f, BLUE);
        add_stick(g, {x, -22, 9}, {x, 0, 9}, 1.8f, LEATHER);
    }
    // The stones wait at the upper end while LOADED, then show near the lower edge. After
    // LETTING_GO they are gone, as a projectile takes over.
    const Point3 stone = frame == LOADED ? Point3{0, -20, 4} : Point3{0, -11, -7};
    for (int i = 0; i < stones && frame <= LETTING_GO; i++)
        add_lump(g, stone + Point3{10 * (float(i) - float(stones - 1) / 2), 0, 0}, 5.5f, STONE);
    add_shadow(g, half + 5);
    return g;
}

// An arm that swings over a trestle.
MeshGroup lobber(Colour load, int frame) {
    // The arm's tilt in each frame, forward being positive. An engine's frame must stay below 5,
    // or this is read past its end.
    constexpr float SWING[] = {-50, -10, 30, -35, -20};
    MeshGroup g;
    add_stick(g, {0, 7, 0}, {0, -24, 0}, 1.8f, WOOD);
    add_lump(g, {0, 8, 0}, 5, LEATHER);
    if (frame <= LETTING_GO) add_lump(g, {0, -26, -2}, 5.5f, load);
    // The arm and its load are modelled around the pivot, then tilted and set on the axle at 19
    // above the ground. The trestle is added afterwards and so keeps still.
    place_from(g, 0, turn_by({SWING[frame], 0, 0}), {0, -19, 0});
    add_stick(g, {-8, -19, 0}, {8, -19, 0}, 1.6f, load == FLAME ? GOLD : STEEL);
    for (float side : {-1, 1})
        for (float z : {-9, 9}) add_stick(g, {7 * side, -20, 0}, {12 * side, -1, z}, 2, BLUE);
    add_shadow(g, 16);
    return g;
}

MeshGroup engine(int type, int frame) {
    // Relies on the order of the types: those up to ROCKSLIDE are chutes, and the ones after it
    // throw.
    MeshGroup g =
        type <= ROCKSLIDE ? chute(type == CHUTE ? 1 : 3, frame) : lobber(type == SLING ? STONE : FLAME, frame);
    // Tilts the finished engine about the middle of its foot.
    if (frame == SHAKEN) place_from(g, 0, turn_by({-8, 0, 9}), {});
    return g;
}

MeshGroup star(Point3 centre, float radius) {
    MeshGroup g;
    // Four directions, each taken both ways, make eight spikes.
    for (Point3 way : {Point3{1, 0.3f, 0.5f}, {-0.3f, 1, 0}, {0.6f, -0.6f, 0.6f}, {0.5f, 0.6f, -0.8f}})
        for (float side : {-radius, radius}) add_cone(g, centre, centre + way * side, radius / 4, rgb(0xFFF8A0));
    return glowing(g);
}

MeshGroup projectile(int frame) {
    enum { FIRE = 3, ARROW = 4 };
    MeshGroup g;
    // Frames 0 to 2 are stones and 3 is the burning one. From 4 on it is an arrow that flies along
    // -z.
    if (frame < ARROW) {
        add_rock(g, {}, {6.5f, 6.5f, 6.5f}, frame, frame == FIRE ? FLAME : STONE, frame == FIRE ? GOLD : STEEL);
        return g;
    }
    add_stick(g, {0, 0, 10}, {0, 0, -8}, 1, PAPER);
    add_cone(g, {0, 0, -7}, {0, 0, -13}, 2, WHITE);
    return glowing(g);
}

// The lane is as long as a chute's stone rolls. The patch lies where a lobbed shot hurts.
MeshGroup aim_marker(int frame) {
    MeshGroup g;
    std::vector<Point3> outline = {{-5, 0, -6},  {5, 0, -6},     {5, 0, -100}, {14, 0, -100},
                                   {0, 0, -120}, {-14, 0, -100}, {-5, 0, -100}};
    // The arrow's outline turns inwards where the shaft meets the head, so it is laid as two
    // simple pieces: a straight shaft to 100 ahead and a triangle from there to 120.
    if (frame == 0) {
        add_plate(g, {outline[0], outline[1], outline[2], outline[6]}, {0, 0.5f, 0}, WHITE);
        outline = {outline[3], outline[4], outline[5]};
    } else {
        // An oval whose middle is 20 ahead, so it begins at the marker's own place and ends 40
        // ahead.
        outline = cycle_of(16, [](float angle) { return Point3{22 * std::sin(angle), 0, 20 * std::cos(angle) - 20}; });
    }
    add_plate(g, outline, {0, 0.5f, 0}, WHITE);
    return g;
}

// No group for a frame that nothing shows.
MeshGroup shape_of(int type, int frame) {
    MeshGroup g;
    if (const Person* who = std::ranges::find(PEOPLE, type, &Person::type); who != std::end(PEOPLE)) {
        if (frame == SPARK) return star({0, -16, -22}, 8);
        // The frames before NOTHING are common to both sides. Those between SPARK and RAISING are
        // for the types before CHIEF alone, so the enemy has no stooping or raising.
        if (frame < NOTHING || (frame > SPARK && frame <= RAISING && type < CHIEF))
            return person(*who, posture_in(frame));
    }
    if (type >= CHUTE && type <= FIREPOT && frame <= SHAKEN) return engine(type, frame);
    if (type == PROJECTILE) return projectile(frame);
    if (type == AIM_MARKER && frame < 2) return aim_marker(frame);
    if (type == BOMB && frame < 2) {
        // The spark sits just past the fuse's tip at y -12. It is made before the bomb joins the
        // group, so that glowing is applied to the spark and not to the bomb.
        g = frame == 0 ? star({1, -13, 0}, 4) : g;
        bomb(g);
    }
    if (type == SELECTION_MARKER)
        add_plate(g, {{0, 7, 0}, {6, -5, 0}, {0, -3, 0}, {-6, -5, 0}}, {0, 0, 2}, rgb(0xFFFF70));
    return g;
}

}  // namespace

Mesh model(int type, int frame) {
    const bool turned_away = type >= CHIEF && type <= BRUTE;
    Mesh mesh = {{shape_of(type, frame)}};
    // Baked light turns with the figure. For the types from CHIEF to BRUTE its x and z change
    // sign, as they would in a half turn, so that both sides look lit from about the same
    // direction on the map.
    bake_light(mesh.groups, turned_away ? Point3{0.5f, -0.8f, 0.33f} : Point3{-0.5f, -0.7f, -0.5f});
    return mesh;
}

std::vector<ArchiveMember> model_files() {
    MeshGroup speck;
    add_cone(speck, {}, {0, 0.01f, 0}, 0.01f, INK);
    std::vector<ArchiveMember> files = {{"speck.p", encode_polygons({{speck}})}};
    // Counts on across the types, and the names follow from it: the second type begins at 9, which
    // is aj, and the third at 34, which is bi. A change to one count in the table renames the
    // files of the types after it. Two letters last for 676 frames.
    int number = 0;
    for (int type = 0; type < std::ssize(FRAMES_OF_TYPE); type++) {
        for (int frame = 0; frame < FRAMES_OF_TYPE[type]; frame++, number++) {
            const std::string name = {char('a' + number / 26), char('a' + number % 26)};
            const Mesh mesh = model(type, frame);
            files.push_back({name + ".rsd", encode_rsd(mesh.groups.empty() ? "speck" : name)});
            if (!mesh.groups.empty()) files.push_back({name + ".p", encode_polygons(mesh)});
        }
    }
    return files;
}

}  // namespace sample::pass
