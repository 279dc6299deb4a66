// The ride's targets, what flies off them, the cart and the sky.
#include <algorithm>

#include "sample/content/minigames/coaster_track.h"
#include "sample/shading.h"

namespace sample::flyer {
namespace {

// Two flat glows crossed at a right angle: where one is seen edge-on, the other is seen in full.
Faces halo(float radius, Colour colour) { return glow(radius, colour) + moved(glow(radius, colour), {}, heading(90)); }

// Two pyramids base to base. As in the other turned shapes here, a ring is a height and a radius,
// and heights grow downwards, so the first ring is the top.
Faces gem(float radius, Colour top, Colour middle, int sides = 3) {
    return turned({{-radius, 0, top}, {0, 0.8f * radius, middle}, {radius, 0, dimmed(middle, 0.6f)}}, sides);
}

Faces lantern(Colour colour) {
    const Colour lit = mix(colour, CREAM, 0.7f), cap = rgb(0x502838);
    return turned({{-175, 0, cap},
                   {-140, 85, dimmed(colour, 0.7f)},
                   {0, 160, lit, mix(colour, CREAM, 0.3f)},
                   {140, 85, colour},
                   {215, 0, cap}},
                  6) +
           halo(390, dimmed(colour, 0.42f));
}

Faces balloon(Colour colour) {
    Faces faces = turned({{-250, 0, mix(colour, WHITE, 0.6f), WHITE},
                          {-170, 175, colour, CREAM},
                          {0, 215, colour, CREAM},
                          {230, 0, dimmed(colour, 0.4f), dimmed(AMBER, 0.8f)}},
                         8);
    // The basket begins at 215, a little above the balloon's lowest point at 230, so no gap shows
    // between them.
    return faces + turned({{215, 0, CREAM}, {300, 45, rgb(0xC08850)}, {370, 0, rgb(0x684830)}}, 3);
}

// It is never turned to the car, so it has a face on every side.
Faces kite(Colour first, Colour second) {
    Faces faces = turned({{-260, 0, CREAM}, {-70, 240, first, second}, {300, 0, dimmed(second, 0.8f), first}}, 4);
    // The bows of the tail hang below the kite's tip at 300. They are 95 apart and 84 high, so
    // they do not touch, and the sine sways them: x is about 0, 50, -13 and -46.
    for (int bow = 0; bow < 4; bow++)
        faces =
            faces + moved(gem(42, CREAM, bow % 2 ? first : second), {50 * std::sin(bow * 1.7f), 350.0f + 95 * bow, 0});
    return faces;
}

// It looks along -z.
Faces owl() {
    const Colour feather = rgb(0xF0E8F8), grey = rgb(0x9890C0);
    Faces faces = turned({{-170, 0, feather}, {-110, 100, feather}, {30, 120, rgb(0xD8C0A0)}, {170, 0, grey}}, 5);
    // One pass for each side, with x mirrored by the sign. The two leaves of a wing share the
    // elbow and the rear corner, so they must change together or the wing comes apart.
    for (float side : {-1, 1}) {
        const Corner shoulder = {{side * 60, -70, -30}, feather}, elbow = {{side * 260, -170, 0}, feather};
        add_leaf(faces, {{shoulder, elbow, {{side * 80, 70, 90}, grey}}});
        add_leaf(faces, {{elbow, {{side * 420, -40, 60}, grey}, {{side * 80, 70, 90}, grey}}});
        faces = faces + moved(gem(30, AMBER, AMBER), {side * 42, -100, -95});
    }
    return faces;
}

// Modelled upright, with its mouth at the top and the tail fins below. The fins start at 190,
// inside the body that ends at 230, so they look joined to it.
Faces fish() {
    Faces faces =
        turned({{-300, 0, CREAM}, {-150, 125, AMBER, CREAM}, {60, 110, rgb(0xFF7030), AMBER}, {230, 20, ROSE}}, 6);
    for (float side : {-1, 1}) {
        add_leaf(faces, {{Corner{{0, 190, 0}, ROSE}, {{side * 170, 380, 0}, CREAM}, {{0, 290, 0}, AMBER}}});
        add_leaf(faces,
                 {{Corner{{side * 90, -120, 0}, ROSE}, {{side * 230, 20, 0}, CREAM}, {{side * 90, -10, 0}, AMBER}}});
        faces = faces + moved(gem(30, rgb(0x201830), rgb(0x201830)), {side * 80, -195, 0});
    }
    return faces;
}

// Rings that face along z.
Faces disc(const std::vector<Ring>& rings, int sides) {
    // The three vectors are where x, y and z go: y becomes z, so a ring at -70 comes out in front,
    // towards -z. Sending z to -y keeps this a turn; a mirroring would leave the faces inside out.
    return moved(turned(rings, sides), {}, {{1, 0, 0}, {0, 0, 1}, {0, -1, 0}});
}

Faces gong() {
    return disc({{-70, 0, CREAM},
                 {-35, 80, ROSE},
                 {-30, 90, CREAM},
                 {-15, 180, AMBER},
                 {0, 260, ROSE},
                 {40, 0, dimmed(AMBER, 0.5f)}},
                10);
}

Faces moon_sign() {
    Faces faces;
    // Both curves have the same heights and differ only in their bulge, so they meet at the tips
    // and enclose a crescent. At step 3 the outer one is at x 163 and the inner one at -3.
    auto edge = [](int step, float bulge) {
        const float angle = 180 * DEGREE * step / 7;
        return Corner{{bulge * std::sin(angle) - 110, -250 * std::cos(angle), 0}, bulge > 200 ? CREAM : AMBER};
    };
    // The sign is flat, so each piece is added twice, once for either side. At the tips two
    // corners of a quad coincide.
    for (int step = 0; step < 7; step++)
        for (float side : {-1, 1})
            add_quad(faces, {edge(step, 280), edge(step + 1, 280), edge(step + 1, 110), edge(step, 110)}, {0, 0, side});
    return faces + moved(star(2, 90, 0.4f, WHITE, AZURE), {-130, 0, 0});
}

Faces pinwheel(int blades, float radius, bool flashing) {
    Faces faces = moved(gem(radius / 5, WHITE, AMBER, 4), {0, 0, -30});
    for (int blade = 0; blade < blades; blade++) {
        // The step is a part of one blade's angle and the share a part of the radius. With 5
        // blades a blade has 72 degrees, and its trailing corner lies at 61.2 degrees and 0.7 of
        // the radius, which leaves gaps between blades.
        auto rim = [&](float step, float share) {
            const float angle = 360 * DEGREE * (blade + step) / blades;
            return Point3{std::sin(angle), std::cos(angle), 0} * (radius * share);
        };
        const Colour colour = flashing ? WHITE : FESTIVE[blade % 5];
        add_leaf(faces, {{Corner{{}, CREAM}, {rim(0, 1), colour}, {rim(0.85f, 0.7f), dimmed(colour, 0.6f)}}});
    }
    return faces;
}

// It floats at the origin, which is at the water's level.
Faces buoy() {
    // The outline ends open at level 0 with a radius of 300, where the water covers the underside.
    return turned({{-820, 0, CREAM},
                   {-680, 150, AMBER},
                   {-560, 70, CREAM},
                   {-200, 190, ROSE, CREAM},
                   {-140, 330, AZURE},
                   {0, 300, rgb(0x203878)}},
                  6) +
           moved(halo(480, dimmed(AMBER, 0.5f)), {0, -680, 0});
}

Faces ring() {
    Faces faces = turned({{-110, 330, BLACK}, {0, 240, AZURE}}, 10);
    // Adds each face again looking the other way, so that the ring shows from within as well. The
    // loop runs over a copy, because add_face puts more into the list that is being read.
    for (Face face : Faces(faces)) add_face(faces, face, outwards(face) * -1);
    // As everything in it glows, model_of finds nothing solid and gives the ring an empty box.
    for (Face& face : faces) face.glows = true;
    return faces;
}

Faces shard(float size, Colour colour) {
    Faces faces;
    add_leaf(faces, {{Corner{{0, -size, 0}, CREAM},
                      {{size, size / 2, size / 2}, colour},
                      {{-size, size, 0}, dimmed(colour, 0.7f)}}});
    return faces;
}

// Only its prow is in the picture. The game takes the second corners of the first two triangles for the muzzles.
Faces cart() {
    const Colour brass = rgb(0xE8B050), lacquer = rgb(0xD83050), shadow = rgb(0x501838);
    // The two barrel triangles go into one list and the rest into another. Joined in that order,
    // they come first, one for each side; a face added to the first list within the loop would
    // push the second barrel back.
    Faces faces, rest;
    for (float side : {-1, 1}) {
        const Corner muzzle = {{side * 66, -32, 320}, CREAM};
        const Corner top = {{side * 88, -44, 40}, brass}, inner = {{side * 64, -22, 40}, dimmed(brass, 0.35f)};
        add_face(faces, {{top, muzzle, inner}}, {-side, -1, 0});
        add_face(rest, {{top, muzzle, {{side * 112, -26, 40}, dimmed(brass, 0.6f)}}}, {0, -1, 0});

        // Both sides use the same prow and ridge, so the halves meet along the middle without a
        // gap.
        const Corner prow = {{0, -26, 235}, rgb(0xFF8878)}, ridge = {{0, -42, 20}, lacquer};
        const Corner cheek = {{side * 46, -16, 170}, dimmed(lacquer, side < 0 ? 0.8f : 0.55f)};
        add_quad(rest, {prow, cheek, {{side * 84, -16, 20}, shadow}, ridge}, {0, -1, 0});
    }
    return faces + rest + moved(gem(9, WHITE, AMBER, 4), {0, -34, 228});
}

// All of it glows, so that it is also the haze into which the far scenery fades. It is drawn 2500 above the eye, and
// must be nearer than the fog.
Faces sky() {
    constexpr float RADIUS = 10300;
    // Degrees above the horizon, from straight up to straight down. The bands are narrowest near
    // the horizon, where the colours change most.
    constexpr std::pair<float, Colour> BANDS[] = {
        {90, rgb(0x0C1040)}, {62, rgb(0x0C1040)},  {36, rgb(0x101450)},  {17, rgb(0x1C1C64)},  {6, rgb(0x402878)},
        {-1, rgb(0x683470)}, {-11, rgb(0x1C1C50)}, {-36, rgb(0x0C1830)}, {-62, rgb(0x0C1830)}, {-90, rgb(0x0C1830)}};
    std::vector<Ring> rings;
    for (auto [degrees, colour] : BANDS)
        rings.push_back({-RADIUS * std::sin(degrees * DEGREE), RADIUS * std::cos(degrees * DEGREE), colour});
    Faces faces;
    // The eye is inside the dome, so its faces are turned inwards.
    for (const Face& face : turned(rings, 12)) add_face(faces, face, outwards(face) * -1);

    auto hang = [&](const Faces& flat, Point3 way) {
        // Needs a direction that is not straight up or down, for which the cross product would be
        // zero.
        const Point3 across = unit(cross({0, 1, 0}, way));
        faces = std::move(faces) + moved(seen_from({0, 0, -1}, flat), way * RADIUS, {across, cross(way, across), way});
    };
    hang(star(7, 480, 1, CREAM, rgb(0xD8C898)) + glow(1700, rgb(0x404058), 10), unit(TO_THE_MOON));
    Dice dice = {59};
    for (int i = 0; i < 260; i++) {
        const Triple way = dice.direction();
        // The height is at most -0.12 before scaling, so every star hangs above the horizon,
        // whichever way the dice point.
        hang(shard(dice.between(18, 36), i % 3 ? rgb(0x90A0C0) : CREAM),
             unit(Point3{way.x, -0.12f - std::abs(way.z), way.y}));
    }
    for (Face& face : faces) face.glows = true;
    return moved(faces, {0, 2500, 0});
}

// The box takes in what is solid, and a little more.
RideModel model_of(const Faces& faces) {
    // Both corners start at the origin, so low is never above 0 and high never below it, and the
    // factor of 1.2 always widens the box: a gem of 110 reaches from -132 to 132 in height. A
    // model that only glows keeps a box of no size.
    Point3 low = {}, high = {};
    for (const Face& face : faces) {
        if (face.glows) continue;
        for (const auto& [at, colour] : face.corners) {
            low = {std::min(low.x, at.x), std::min(low.y, at.y), std::min(low.z, at.z)};
            high = {std::max(high.x, at.x), std::max(high.y, at.y), std::max(high.z, at.z)};
        }
    }
    return {ride_triangles(faces), rounded(low * 1.2f), rounded(high * 1.2f)};
}

}  // namespace

void add_models(Ride& ride) {
    // The number is the model's place in the ride, so two models given the same number would leave
    // only the later one.
    auto add = [&](int number, const Faces& faces) { ride.models[number] = model_of(faces); };
    for (int i = 0; i < 5; i++) {
        add(LANTERN + i, lantern(FESTIVE[i]));
        add(BALLOON + i, balloon(FESTIVE[i]));
    }
    for (int i = 0; i < 3; i++) {
        add(CHIP + i, shard(85, FESTIVE[i + 1]));
        // The three sparks take the first festive colour, cream and the second, as 2 / 2 is 1.
        add(SPARK + i, gem(48, WHITE, i == 1 ? CREAM : FESTIVE[i / 2]));
        add(FIREWORK + i, gem(70, WHITE, FESTIVE[i]) + glow(220, dimmed(FESTIVE[i], 0.6f), 4));
    }
    add(KITE, kite(ROSE, AMBER));
    add(KITE + 1, kite(AZURE, MINT));
    add(OWL, owl());
    add(FISH, fish());
    add(GONG, gong());
    add(MOON_SIGN, moon_sign());
    // Flat stars crossed like the glows of a halo, so that it can be seen from the side too.
    add(FALLING_STAR, star(5, 250, 0.45f, WHITE, AMBER) + moved(star(5, 250, 0.45f, WHITE, AMBER), {}, heading(90)));
    add(PINWHEEL, pinwheel(5, 280, false));
    add(BUOY, buoy());
    add(WISP, gem(110, WHITE, MINT, 4) + halo(330, dimmed(MINT, 0.6f)));
    add(ROCKET, turned({{-160, 0, WHITE}, {-60, 55, ROSE}, {520, 0, dimmed(AMBER, 0.6f)}}, 3));
    add(RING, ring());
    add(DROP, gem(55, WHITE, AZURE));
    add(SKY, sky());
    add(CART, cart());
    // Two models in a row, the plain wheel and then the white one, as false and true add 0 and 1.
    // Its ten blades go through the five colours twice.
    for (bool flashing : {false, true}) add(SUN_WHEEL + flashing, pinwheel(10, 430, flashing));
}

}  // namespace sample::flyer
