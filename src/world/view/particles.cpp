#include "world/view/particles.h"

#include <algorithm>

#include "world/camera.h"
#include "world/entities/shadows.h"
#include "world/view/textures.h"
#include "world/view/trails.h"

namespace {

constexpr size_t MOST_PARTICLES = 32;
constexpr int FULL = 128, SIGHT = 30000, HALF_UNIT = 8;

struct Particles {
    std::vector<WmParticle> active;  // the newest first
    size_t retired = 0;              // their records are free again one update later
    ParticleFrames frames = wm_particle_frames();
} particles;

void draw(const WmParticle& particle) {
    WmVector middle = wm_from_focus(particle.position);
    if (std::abs(middle.x) >= SIGHT || std::abs(middle.z) >= SIGHT) return;
    middle.y -= wm_curvature_drop(middle);

    const WmParticleFrame& frame = particles.frames[particle.frame];
    const WmSprite sprite = {
        wm_textures.particles[int(frame.blend)].get(),
        {frame.column * PARTICLE_CELL, frame.row * PARTICLE_CELL, PARTICLE_CELL - 1, PARTICLE_CELL - 1},
        colour_argb(particle.alpha, particle.shade, particle.shade, particle.shade)};
    const int half = HALF_UNIT * frame.size;
    if (wm_particle_is_flat(particle.kind)) return wm_ground_quad(middle, half, half, particle.direction, sprite);
    auto corner = [centre = wm_view_point(psx_floats(middle))](int x, int y) {
        return centre + Vec3{float(x), float(y), 0};
    };
    wm_view_quad_draw({corner(-half, -half), corner(-half, half), corner(half, -half), corner(half, half)}, sprite);
}

void follow_mode(WmParticle& particle, WmParticleFrame& frame) {
    auto darken = [&](int by) { particle.shade = std::max(particle.shade - by, 0); };
    switch (frame.mode) {
    case ParticleMode::Plain: break;
    case ParticleMode::FadeOut:
        // What is added fades by its brightness, a dark mark by its alpha.
        if (frame.blend == BlendMode::Add) particle.shade = uint8_t(particle.shade - 1);
        if (frame.blend != BlendMode::Add) particle.alpha--;
        break;
    case ParticleMode::Grow:
        darken(12);
        frame.size += 16;
        break;
    case ParticleMode::FadeInAndOut:
        darken(particle.peaked ? 8 : -8);
        particle.peaked |= particle.shade >= FULL;
        break;
    case ParticleMode::Jump:
        if (std::exchange(particle.peaked, true)) break;
        particle.velocity.y = 200;
        particle.fall_rate = 30;
        break;
    case ParticleMode::FadeFast: darken(16); break;
    case ParticleMode::Fade: darken(8); break;
    case ParticleMode::Loop: frame.size += frame.size > 31 ? 0 : frame.size % 16 != 0 ? 3 : -5; break;
    }
}

// False when its run is over.
bool step(WmParticle& particle) {
    particle.position = wm_wrap_position(particle.position + particle.velocity);
    particle.velocity.y -= particle.fall_rate;
    WmParticleFrame& frame = particles.frames[particle.frame];
    follow_mode(particle, frame);
    if (--particle.frames_left > 0) return true;

    if (++particle.frame == std::ssize(particles.frames) || particles.frames[particle.frame].first) {
        if (frame.mode != ParticleMode::Loop) return false;
        particle.frame = wm_particle_first_frame(particle.kind);
    }
    particle.frames_left = particles.frames[particle.frame].length;
    return true;
}

}  // namespace

void wm_particles_reset() {
    particles = {};
    wm_trails_reset();
}

void wm_particle_spawn(int kind, const Emitter& emitter, int offset_angle, int velocity_angle) {
    if (particles.active.size() + particles.retired >= MOST_PARTICLES) return;
    const int frame = wm_particle_first_frame(kind);
    const WmParticleFrame& first = particles.frames[frame];
    particles.active.insert(particles.active.begin(),
                            {.kind = kind,
                             .position = emitter.base + wm_turn_vector(emitter.offset, offset_angle),
                             .velocity = wm_turn_vector(emitter.velocity, velocity_angle),
                             .direction = emitter.direction + HALF_TURN,
                             .fall_rate = emitter.fall_rate,
                             .frame = frame,
                             .frames_left = first.length,
                             .shade = first.mode == ParticleMode::FadeOut ? 0 : FULL,
                             .alpha = FULL});
}

void wm_particle_size_reset(int kind) {
    const int frame = wm_particle_first_frame(kind);
    particles.frames[frame].size = wm_particle_frames()[frame].size;
}

void wm_effects_update() {
    std::ranges::for_each(particles.active, draw);
    std::vector<WmParticle> living;
    for (WmParticle& particle : particles.active) {
        if (step(particle)) living.push_back(particle);
    }
    particles.retired = particles.active.size() - living.size();
    particles.active = std::move(living);
    wm_emitters_step();
}

const std::vector<WmParticle>& wm_particles() { return particles.active; }
