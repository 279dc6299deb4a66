// The floor sinks into a bowl, in which two layers of sand turn and grains whirl up. It stays for 60 frames and closes.
#include "effects/enemy/sand_pit/pit.h"

#include "effects/kit/camera_path.h"
#include "effects/kit/ground_picture.h"
#include "effects/kit/held.h"
#include "effects/kit/kit.h"
#include "engine/context.h"

enum { SAND };
EffectFiles sand_pit_files("WEAPON/WEAPON2", {packet_picture("ANT1.TIM").shaded()}, {{261, 383, 638}});

namespace {

using namespace camera_tracks;

// clang-format off
const CameraPath CAMERA = {
    focus.wait_hidden(4), eye.wait_hidden(4),
    eye.set({-3000, -7000, 10000}), focus.set({0, 0, 1000}), eye.wait(30), focus.wait(30),
    eye.move(60, {-8000, -3000, -2000}), focus.move(60, {0, 1000, 0}),
    eye.move(35, {-10000, -5000, -2000}), focus.move(35, {0, 0, 0}), eye.wait(10), focus.wait(10)};
// clang-format on

constexpr int SPOKES = 16, RADIUS = 4032, DEPTH = 1000, LAST_RING = SandPit::RINGS - 1;
constexpr int OPENED = 30, CLOSES = 90;
constexpr Ramp OPENING = {{0, 0}, {OPENED, PSX_ONE}, {CLOSES, PSX_ONE}, {SandPit::FRAMES, 0}};

// Its bottom is flat and dark, and its wall steep. The outermost ring stays as the floor is.
void shape(SandPit& pit, int frame) {
    pit.open = OPENING(frame);
    const int sunk = frame < OPENED ? eff_camscript_ease_a(pit.open, 1023) : pit.open;
    const int darkest = eff_mix(FULL_TINT, 48, sunk);
    for (int ring = 0; ring < LAST_RING; ring++) {
        const int up = eff_camscript_ease_a(ring * PSX_ONE / (LAST_RING - 1), -1023);
        pit.depths[ring] = eff_mix(sunk * DEPTH / PSX_ONE, 0, up);
        pit.greys[ring] = eff_mix(darkest, FULL_TINT, sunk * up / PSX_ONE);
    }
    pit.greys[LAST_RING] = FULL_TINT;
}

// `corner` is given a vertex of the pit at its full size, and its grey.
void draw_layer(const SandPit& pit, const Pen& pen, auto corner) {
    const auto at = [&](int ring, int spoke) {
        const int radius = std::min(ring * SandPit::RING_STEP, RADIUS);
        return corner(eff_on_ring(spoke * PSX_TURN / SPOKES, radius, pit.depths[ring]), pit.greys[ring]);
    };
    for (int ring = 0; ring < LAST_RING; ring++)
        for (int spoke = 0; spoke < SPOKES; spoke++)
            pen.quad(at(ring, spoke), at(ring, spoke + 1), at(ring + 1, spoke), at(ring + 1, spoke + 1));
}

void draw_floor(const SandPit& pit, const GroundPicture& ground) {
    if (!ground.texture()) return;
    const Pen pen({.at = SandPit::CENTRE, .scale = pit.open}, {.texture = ground.texture()});
    draw_layer(pit, pen,
               [&](Xyz at, int grey) { return ground.corner(at, SandPit::CENTRE + at.scaled(pit.open), grey); });
}

// It lies a little higher, or the floor's edges would cut through it as it turns. The software driver would add it
// at full light whatever its tint, and so takes the picture's second palette row, which is dim.
void draw_sand(const SandPit& pit, int angle) {
    constexpr int LIFT = 70, MIDDLE_TEXEL = 128, UNITS_A_TEXEL = 32, DIM_PALETTE = 0x7840;
    const bool untinted = eng_context_get()->driver_type == DriverType::Software;
    const Pen pen(
        {.at = SandPit::CENTRE.with_y(-LIFT * pit.open / PSX_ONE), .angles = {0, angle, 0}, .scale = pit.open},
        {.texture = sand_pit_files.texture(SAND), .palette = untinted ? DIM_PALETTE : 0});
    draw_layer(pit, pen, [&](Xyz at, int grey) {
        return Corner{at, grey * pit.open / (2 * PSX_ONE), MIDDLE_TEXEL + at.x / UNITS_A_TEXEL,
                      MIDDLE_TEXEL - at.z / UNITS_A_TEXEL};
    });
}

struct Grain {
    Xyz at;  // from the pit's centre
    int speed = -rand_from(200, 100);

    bool run(int frame) {
        constexpr Rgb COLOUR = {128, 128, 64};
        constexpr int FADES_FROM = 10;
        const Pen pen({.at = SandPit::CENTRE}, {frame < FADES_FROM ? Blend::Opaque : Blend::Add});
        pen.dot({at, COLOUR.scaled(dimming(FADES_FROM, 5)(frame), FULL_TINT)}, 2);
        at = eff_turned(at + Xyz(0, speed, 0), {0, 128, 0});
        speed = speed * 7 / 8;
        return frame + 1 < 15;
    }
};

// Its height is looked up as if the pit lay in the middle of the field.
Grain grain(const SandPit& pit) {
    const Xyz at = rand_on_ring(rand_below(pit.open));
    return {at.with_y(pit.height_at(at))};
}

void open_pit(RowMask targets) {
    const auto pit = std::make_shared<SandPit>();
    const Held stage;
    stage.hide_stage(STAGE_HIDE_GROUND_DEPTH);
    eff_timeline(SandPit::FRAMES, [=, stage = stage, ground = GroundPicture(SandPit::CENTRE, RADIUS),
                                   grains = Swarm<Grain>()](Frame frame) {
        shape(*pit, frame);
        draw_floor(*pit, ground);
        for (int speed : {256, 128}) draw_sand(*pit, speed * frame);
        for (int n = 3 * pit->open / PSX_ONE; n > 0; n--) grains.add(grain(*pit));
    });
    eff_sand_pit_take_party(pit, targets);
    eff_sound_play_list(0);
}

}  // namespace

int SandPit::height_at(Xyz point) const {
    if (open == 0) return 0;
    const int distance = eff_length((point - CENTRE).on_floor()) * PSX_ONE / open, ring = distance / RING_STEP;
    if (ring >= LAST_RING) return 0;
    return eff_mix(depths[ring], depths[ring + 1], distance % RING_STEP * PSX_ONE / RING_STEP);
}

void eff_enemy149_start(const Cast& cast) {
    eff_camscript_start(CAMERA, {.frame = eff_matrix({}, SandPit::CENTRE), .actor = cast.attacker});
    const Held screen;
    screen.take_screen();
    eff_timeline(126, [=, screen = screen](Frame frame) {
        if (frame.at(5)) open_pit(cast.targets);
        if (frame.at(125)) eff_sound_release_list(0);
    });
}
