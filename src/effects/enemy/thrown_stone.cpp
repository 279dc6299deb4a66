// A stone is lobbed onto each target's head, and breaks there.
#include "effects/enemy/thrown_stone.h"

#include "effects/kit/aim.h"
#include "effects/kit/kit.h"
#include "effects/kit/shards.h"

// Positions in the list below, so the two must keep the same order.
enum { STONE, FADING_STONE, SPARK };
EffectFiles thrown_stone_files("SPECIAL/TOSEKI",
                               {solid_packet_picture("ISI.TIM").for_triangles(),
                                packet_picture("ISI.TIM").for_triangles(), sprites("HIT1.TIM", "HIT1.SPT")});

namespace {

EffectFiles& files = thrown_stone_files;

// The spin is per frame. eff_stone_shatter uses all three as well, so that the shards take over
// from the flying stone without a jump.
constexpr int FLIGHT = 20, SCALE = 2560, SPIN = -128;

// The texel belongs to the corner, not to the vertex: vertex 0 is at 70, 44 in one triangle and at
// 61, 0 in another.
struct StoneCorner {
    int vertex, u, v;
};
constexpr StoneCorner TRIANGLES[][3] = {
    {{11, 61, 126}, {9, 65, 55}, {10, 126, 77}}, {{11, 61, 126}, {8, 0, 56}, {9, 65, 55}},
    {{11, 62, 126}, {7, 104, 80}, {8, 27, 62}},  {{11, 75, 0}, {6, 66, 55}, {7, 0, 24}},
    {{11, 75, 0}, {10, 126, 56}, {6, 66, 55}},   {{5, 32, 103}, {1, 111, 90}, {10, 73, 126}},
    {{5, 105, 2}, {10, 126, 77}, {9, 65, 55}},   {{4, 66, 76}, {5, 0, 59}, {9, 25, 126}},
    {{4, 66, 76}, {9, 25, 126}, {8, 105, 109}},  {{3, 126, 36}, {4, 66, 76}, {8, 105, 109}},
    {{3, 72, 0}, {8, 27, 62}, {7, 104, 80}},     {{2, 126, 23}, {3, 72, 0}, {7, 104, 80}},
    {{2, 8, 88}, {7, 0, 24}, {6, 66, 55}},       {{1, 81, 126}, {2, 8, 88}, {6, 66, 55}},
    {{1, 81, 126}, {6, 66, 55}, {10, 126, 56}},  {{0, 70, 44}, {1, 111, 90}, {5, 32, 103}},
    {{0, 61, 0}, {5, 0, 59}, {4, 66, 76}},       {{0, 61, 0}, {4, 66, 76}, {3, 126, 36}},
    {{0, 70, 44}, {3, 65, 0}, {2, 126, 31}},     {{0, 70, 44}, {2, 126, 31}, {1, 111, 90}},
};
// TRIANGLES refers to these by index, from 0 to 11, so their order matters.
constexpr Xyz VERTICES[] = {{0, -312, -27},    {0, -181, -225},   {212, -111, -69},  {131, -188, 145},
                            {-131, -111, 180}, {-212, -111, -69}, {131, 61, -180},   {212, 111, 69},
                            {0, 46, 209},      {-212, 111, 69},   {-131, 111, -180}, {0, 268, -5}};

// Built once, before any throw, and shared by the stone in flight and its shards, which therefore
// have the same faces.
const EffectMesh MESH = [] {
    EffectMesh mesh = {{std::begin(VERTICES), std::end(VERTICES)}};
    for (const auto& triangle : TRIANGLES) {
        // The reference holds only until the next face is added, as the vector may then move.
        MeshFace& face = mesh.faces.emplace_back(MeshFace{.textured = true});
        for (int n = 0; n < 3; n++) face.corners[n] = {triangle[n].vertex, FULL_TINT, triangle[n].u, triangle[n].v};
    }
    return mesh;
}();

// The velocity is cut by a quarter, as much as the drag takes: the 80 upwards at the throw starts
// as 60.
void add_spark(Xyz at, Xyz velocity) {
    eff_task_add(Puff{
        .look = files.sprite(SPARK), .at = at, .velocity = velocity.scaled(3, 4), .drag = PSX_ONE / 4, .scale = 8192});
}

void throw_at(int attacker, int row) {
    // Both ends are fixed when the stone is thrown, so it doesn't follow a target that moves.
    const Aim aim = {eff_special_point(attacker, SPECIAL_MOUTH_B), eff_top_point(row)};
    add_spark(aim.from, {0, -80, 0});
    eff_timeline(30, [=](Frame frame) {
        const Xyz straight = aim.from + aim.step(FLIGHT) * frame;
        if (frame < FLIGHT) {
            // The arc is laid over the straight path. 102 units a frame make 2040 in 20 frames,
            // almost half a turn, so the stone is 2000 higher midway and nearly back on the line
            // when it lands.
            eff_draw_mesh(MESH, {.texture = files.texture(STONE)},
                          {.at = straight - Xyz(0, eff_sin(102 * frame, 2000), 0),
                           .angles = {SPIN * frame, 0, 0},
                           .scale = SCALE});
        }
        // The stone is last drawn in frame 19, and the shards take its place in this one. Each
        // target is hit as its own stone lands.
        if (frame.at(FLIGHT)) {
            eff_stone_shatter(files.texture(FADING_STONE), straight);
            for (int n = 0; n < 10; n++) add_spark(aim.to, rand_on_ball(400));
            eff_hit_post(row);
            eff_sound_play(20, btl_actor_pan(row));
        }
    });
}

}  // namespace

void eff_stone_shatter(EffectTexture texture, Xyz at) {
    // The fade takes the whole life, so the shards are gone from sight when they end.
    const ShardLook look = {.life = 8, .fade = fading_out(0, 8), .draw = {.texture = texture}};
    eff_task_add(
        Shards(MESH, look, {.at = at, .angles = {SPIN * (FLIGHT - 1), 0, 0}, .scale = SCALE}, [](Shard& shard) {
            shard.velocity = rand_on_ball(600);
            shard.spin = {256, 0, 0};
        }));
}

void eff_enemy146_start(const Cast& cast) {
    // The closure copies the cast, so a later throw doesn't depend on this function's argument.
    eff_fan_out(cast.targets, 4, [=](int row) { throw_at(cast.attacker, row); });
    // Sounded once for the whole attack, whereas each landing has a sound of its own.
    eff_sound_play(355, btl_actor_pan(cast.attacker));
}
