// Behind a grey veil a white shell cracks from the bottom up, and then bursts from the top down.
#include "arena/overlays.h"
#include "effects/kit/shapes.h"
#include "effects/kit/shards.h"
#include "effects/summons/thirteen_strikes/scenes.h"

namespace thirteen_strikes {
namespace {

constexpr int CRACKED = 25, CRACKING_FRAMES = 30, FLYING_FRAMES = 45;
constexpr int SHELL_RADIUS = 3840;

// Into three, round its centre.
void split(EffectMesh& mesh, int number) {
    const MeshFace whole = mesh.faces[number];
    mesh.vertices.push_back(mesh.centre_of(whole));
    for (int corner = 0; corner < 3; corner++) {
        MeshFace& part = corner == 0 ? mesh.faces[number] : mesh.faces.emplace_back(whole);
        part.corners[corner].vertex = int(mesh.vertices.size()) - 1;
    }
}

// Of 244 unequal triangles.
EffectMesh shell() {
    EffectMesh mesh = triangulated(mesh_ball({SHELL_RADIUS, SHELL_RADIUS, SHELL_RADIUS}, 15, 9));
    for (int n = 0; Xyz & vertex : mesh.vertices) {
        n++;
        vertex = eff_turned(vertex, {n * 37 % 120 - 60, n * 53 % 140 - 70, 0});
    }
    for (int face : {100, 131}) split(mesh, face);
    return mesh;
}

// A shard turns a little and shrinks in the five frames up to this one.
int crack_frame(const Shard& shard) {
    constexpr int REACH = 12300;  // above and below its middle; the shell fills only a third of that
    return CRACKED - (shard.centre.y + REACH) * CRACKED / (2 * REACH);
}

void set_flight(Shard& shard) {
    shard.delay = CRACKED + 1 - crack_frame(shard);
    shard.velocity = shard.normal.scaled(rand_from(1000, 500));
    shard.gravity = {0, -10, 0};
    shard.drag = 256;
    shard.spin = rand_in_box(256);
}

struct Crack {
    Xyz turn = rand_in_box(8);
    int shrinking = rand_from(4, 20);
};

}  // namespace

void break_shell(const Show& show) {
    Shards shards(shell(), {.life = 30, .fade = fading_out(0, 30)},
                  {.at = {0, -2000, 0}, .angles = {0, 1024, 0}, .in = show.in}, set_flight);
    const std::vector<Crack> cracks(shards.shards.size());
    eff_show(CRACKING_FRAMES + FLYING_FRAMES, [=](Frame frame) mutable {
        for (Shard& shard : shards.shards) {
            if (!frame.during(crack_frame(shard) - 4, crack_frame(shard))) continue;
            const Crack& crack = cracks[shard.number];
            shard.angles += crack.turn;
            shard.scale -= crack.shrinking;
        }
        shards.run(frame - CRACKING_FRAMES);
        const int veil = dimming(CRACKING_FRAMES, FLYING_FRAMES)(frame);
        eff_screen_flash(veil, veil, veil);
    });
}

}  // namespace thirteen_strikes
