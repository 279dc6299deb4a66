// The creature that a summon or another program brings into row 3, and figures that a program poses itself.
#pragma once

#include <memory>

#include "effects/events.h"
#include "effects/kit/placement.h"
#include "effects/programs.h"

struct B3dModel;

// For programs. The creature appears in the battle's next frame, and holds the action open until it is hidden.
void eff_creature_show(Xyz point, int facing);
void eff_creature_hide();

// For the battle, with either of the two events.
void eff_creature_event_read(const EffectEvent& event);

// The start of a program with a creature, which fades out when it is hidden.
void eff_start_model_action(const EffectProgram& program, const Cast& cast);

// For the summon's sequence: the two halves of that, before and after the program's start.
enum class CreatureExit { FadesOut, PartyReturns };
void eff_extra_model_load(const CreatureFile& file);
void eff_creature_actor_setup(CreatureExit exit);

// A battle model of an effect's folder, as "SUMMON/KNIGHTS/FIRST"; null when it is missing.
std::shared_ptr<B3dModel> eff_model_create(const char* path, BlendMode blend = BlendMode::Keep);
// Poses and draws it at once, in a frame of its first animation, faded towards `far_colour`. Row 3 takes its bones.
void eff_model_draw_at(const std::shared_ptr<B3dModel>& model, int frame, const Placement& placement, int fade = 0,
                       Rgb far_colour = {});
