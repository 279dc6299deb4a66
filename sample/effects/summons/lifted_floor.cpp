// The high drake and its show.
#include "sample/effects/sheets.h"
#include "sample/effects/summons/bodies.h"

namespace sample {
namespace {

using namespace sfx;

constexpr ColourRamp CLOUD = {{0x5068A8, 0x90A8D8, 0xD8E0F4, 0xFFFFFF}};
constexpr ColourRamp STORM = {{0x0C1018, 0x2C3448, 0x586078, 0x98A0B0}};

// Crimson, with four wings. However it moves, its mouth stays where its show has the breath start.
BattleModel high_drake() {
    constexpr Colour HIDE = rgb(0xB82838), WEBS = rgb(0xF08848);
    // This is the fixed point that the shift of each frame is worked out from.
    constexpr Point3 MOUTH = {0, -2700, -2400};
    Figure figure = dragon_figure({.height = 4200,
                                   .girth = 1.1f,
                                   .wing = 1.25f,
                                   .hide = HIDE,
                                   .belly = rgb(0xF0D8A0),
                                   .webs = WEBS,
                                   .horns = rgb(0x383040),
                                   .eyes = rgb(0x70F8FF)});
    // The prefix gives the second pair limbs of its own, such as "aftwing". Poses for "wing" leave
    // them alone, and they can beat to their own time.
    add_wings(
        figure, "body",
        {.shoulder = {300, -1750, 400}, .span = 3200, .colour = HIDE, .tips = WEBS, .leathern = true, .prefix = "aft"});

    // The head turns back against the forward tilt of the body, to keep the face up.
    const Pose hovering = paired({{"leg", {15, 0, 0}}, {"leg_low", {30, 0, 0}}, {"aftwing", {0, 0, 25}}}) +
                          Pose{.turns = {{"neck0", {10, 0, 0}}, {"head", {-28, 0, 0}}}, .tilt = {24, 0, 0}};
    const Pose gaping =
        hovering + paired({{"arm", {-20, -30, -30}}}) + Pose{{{"head", {-16, 0, 0}}, {"jaw", {42, 0, 0}}}};
    // Each pose builds on the one before, so its numbers are changes and not totals. By now the
    // head stands at -28 - 16 - 10 = -54, the neck at 32 and the tilt at 12. A change to
    // `hovering` carries through to all three.
    const Pose breathing = gaping + paired({{"leg", {-60, 0, 0}}, {"wing", {0, 30, 0}}}) +
                           Pose{.turns = {{"neck0", {22, 0, 0}}, {"head", {-10, 0, 0}}}, .tilt = {-12, 0, 0}};
    const Act act = {{378, hovering}, {398, gaping}, {428, gaping}, {436, breathing}};
    return performing(figure, 207, 519, [&](int frame) {
        // Both pairs beat every 24 frames, and the aft pair runs 6 frames ahead, a quarter of a
        // beat.
        Pose pose = pose_at(act, frame) + beating(frame, 24, 26) + beating(frame + 6, 24, 20, "aft") +
                    winding("tail", 5, {6, 10, 0}, frame, 36);
        // The jaw is measured with all the turns in place but no shift yet. Anything added to the
        // pose after this would carry the mouth away from its place.
        const Placed jaw = limb_placed(figure, pose, "jaw");
        // The height comes from the hinge and the reach from the tip, so the drop of the opening
        // jaw doesn't push the whole drake upwards. A hinge at y = -3500 would give a shift of 800
        // down.
        pose.shift = MOUTH - Point3{0, jaw.joint.y, jaw.tip.z};
        return pose;
    });
}

// Round and level. `point` is given the billows' height there, and how far out it is, both from 0 to 1.
Form cloud_layer(float radius, float billow_width, const ColourRamp& colours,
                 const std::function<std::pair<float, float>(float billow, float out)>& y_and_level) {
    return surface(40, 20, colours, [&](float u, float v) {
        // The rings crowd towards the middle: v = 0.5 lies at 0.35 of the radius.
        const float out = v * (0.4f + 0.6f * v), x = radius * out * std::cos(360 * DEGREE * u),
                    z = radius * out * std::sin(360 * DEGREE * u);
        // The noise is read by place and not by angle, so no seam shows where the circle closes.
        const auto [y, level] = y_and_level(rough_noise(x / billow_width + 40, z / billow_width + 40), out);
        return SurfacePoint{{x, y, z}, level};
    });
}

// A lumpy roll about the z axis.
Form cloud_bank() {
    return surface(24, 20, STORM, [](float u, float v) {
        // Each repeat equals the number of noise steps in one turn, 8 and 16, so the lumps meet
        // where u = 1 comes back to u = 0.
        const float billow = 0.6f * noise(8 * u, 11 * v, 8) + 0.4f * noise(16 * u, 20 * v, 16);
        // The sixth power keeps the roll nearly full along most of its length, with 99% left at v
        // = 0.25, and closes it to a point at both ends.
        const float radius = (4000 + 1500 * billow) * std::sqrt(1 - std::pow(2 * v - 1, 6.0f));
        return SurfacePoint{
            {radius * std::cos(360 * DEGREE * u), radius * std::sin(360 * DEGREE * u), 30000 * (v - 0.5f)},
            1.3f * billow - 0.15f};
    });
}

// Three sleeves within each other, from the mouth along -z. They are clear above and below, where the camera looks
// through them at the end.
Form breath() {
    const auto sleeve = [](float radius, const ColourRamp& colours, float gain) {
        return surface(16, 8, colours, [&](float u, float v) {
            // Squaring v puts more rows near the mouth, where the shape changes fastest. A sleeve
            // starts at 15% of its width and is full after 0.3 of its length, which is 2700.
            const float along = v * v, width = radius * (0.15f + 0.85f * ramp(0, 0.3f, along));
            // This is 1 at the sides and 0 straight above and below. The light starts only past
            // 0.4, so about 24 degrees to either side of the vertical stay clear.
            const float aside = std::abs(std::cos(360 * DEGREE * u));
            return SurfacePoint{{width * std::cos(360 * DEGREE * u), width * std::sin(360 * DEGREE * u), -9000 * along},
                                gain * ramp(0.4f, 1, aside) * ramp(1, 0.75f, along)};
        });
    };
    return sleeve(1400, EMBER, 0.25f) + sleeve(900, FIRE, 0.25f) + sleeve(450, GOLD, 0.4f);
}

// Two pages with the same frames: a halo that is half blended, and its opaque core.
void add_bolts(EffectFolder& folder) {
    constexpr int FRAMES = 6, WIDTH = 32, HEIGHT = 176;
    // Keeps only what is brighter than `least`. The bolt has the same settings both times, so the
    // core from 0.6 up lies exactly within the halo from 0.14 up.
    const auto above = [](float least, const ColourRamp& colours) {
        const Art whole =
            bolt({.texels = WIDTH, .height = HEIGHT, .frames = FRAMES, .colours = colours, .steady = true});
        // The style is taken over whole, so the frames and size stay those of the bolt. The inner
        // function holds its own copy of `whole`, which is gone once this returns.
        return Art{whole.style, [=](const Texel& t) {
                       const float level = whole.level(t);
                       return level > least ? level : 0;
                   }};
    };
    folder.page("VESK2_1").paint_strip({0, 0}, above(0.14f, {{0x3020C0, 0x5060FF, 0x90B0FF, 0xE0F0FF}}));
    folder.page("VESK2_N").paint_strip({0, 0}, above(0.6f, {{0xB0C8FF, 0xB0C8FF, 0xE0F0FF, 0xFFFFFF}}));
    // The pieces name places only and no page. Frame 5, for example, starts at x = 160. They fit
    // both pages because the two strips are laid out alike.
    SpriteFrames frames;
    for (int frame = 0; frame < FRAMES; frame++)
        frames.push_back({piece({WIDTH * frame, 0, WIDTH, HEIGHT}, Anchor::Foot)});
    folder.sprites("ELEC_1", frames);
}

void add_sky(EffectFolder& folder) {
    folder.model("SKY_A", 500, cloud_bank());
    // Towards the rim the billows flatten to y = 30 and the colour goes to full white, so the edge
    // is even.
    folder.model("SKY_B", 500, cloud_layer(11000, 800, CLOUD, [](float billow, float out) {
                     return std::pair(30 + 600 * (1 - billow) * (1 - out),
                                      std::lerp(1.6f * billow - 0.25f, 1.0f, ramp(0.6f, 1, out)));
                 }));
    // This layer fades out at its rim instead, over the last three tenths.
    folder.model("SKY_C", 500, cloud_layer(7000, 600, STORM, [](float billow, float out) {
                     return std::pair(200 * billow, (1.4f * billow - 0.1f) * ramp(1, 0.7f, out));
                 }));
    folder.model("MASK", 220, lathe({{900, 0, 0}, {1400, 0, 0.3f}, {2200, 0, 0.55f}}, {.colours = MIST}));
    // With two columns and three rows, only the middle line is lit, at 0.6 and 0.3 on the inner
    // rows. The foot at v = 0 is kept dark, or the beam would start with a hard bright edge.
    folder.model("LINE_1", 500, surface(2, 3, GOLD, [](float u, float v) {
                     return SurfacePoint{{(2 * u - 1) * (120 + 160 * v), 7000 * v - 600, 0},
                                         u == 0.5f && v > 0 ? 0.9f * (1 - v) : 0};
                 }));
}

void add_sounds(EffectFolder& folder) {
    folder.sound(648, crackle(86, 3));
    folder.sound(649, later(1.3, boom(38, 1.6) + quake(31, 5)));
    folder.sound(650, later(5, whoosh(46, 4)) + later(8.6, rise(64, 2.4)));
    folder.sound(651, sparkle(79, 2));
    folder.sound(653, later(11, roar(40, 2.4)));
    // The rise lasts 2.8 and the boom is put off by 2.8, so one runs into the other. Change both
    // together.
    folder.sound(655, later(2.8, boom(44, 1.4) + roar(34, 5.8)) + rise(56, 2.8));
    folder.sound(656, later(6.8, shatter(50, 1.9)));
    folder.sound(658, later(0.4, fall(72, 1.5)));
    folder.sound(659, later(1.8, thud(40, 0.5) + quake(33, 0.9)));
}

}  // namespace

void high_drake_creature(EffectFolder& folder) { folder.creature("HIDRAKE", high_drake()); }

void lifted_floor(EffectFolder& folder) {
    add_bolts(folder);
    add_sky(folder);
    folder.sprites("SMOKE", sheet_strip(PUFF_STRIP, LEAF_ROW));
    folder.sprites("TAMA1", {"VESK2_00"}, glow({.texels = 48, .colours = GOLD}));
    // The number also serves as the seed, which gives each rock a shape of its own.
    for (int kind : {1, 2, 3})
        folder.model("ROCK_" + std::to_string(kind), 200,
                     rock({.radius = 2600, .colours = kind == 2 ? STONE : EARTH, .seed = kind}));
    folder.model("BRESS_1", 200, breath());
    folder.model("SONIC_1", 200, facing_eye(flat_ring({.radius = 4200, .inner = 2800, .colours = AMBER})));
    folder.model("FLASH_1", 200, glow_disc({.radius = 800, .colours = FIRE}));
    folder.model("FLASH_2", 200, glow_disc({.radius = 1500, .colours = AMBER}));
    add_sounds(folder);
}

}  // namespace sample
