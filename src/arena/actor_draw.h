// Drawing the actors. Each logic step makes a request for every row. An opaque actor is drawn there and then; a blended
// one waits for the frame's 2-D pass (btl_frame_draw).
#pragma once

// What is drawn with the body of an actor that has an attachment.
enum class Attachment { Weapon, SecondModel };
enum class ActorPass { Opaque, Blended };

// The request. One that is not enabled takes the row out of the picture.
void btl_actor_draw_immediate(bool enable, Attachment attachment, int row);
void btl_draw_requests_reset();

// The requests of the pass that are still open: those of party and enemies, and the creature's.
// In a pause the creature, whose task doesn't run, is drawn by its last request.
void btl_actors_draw(ActorPass pass);
void btl_special_actor_draw(ActorPass pass);

// Whether a member is carried by somebody. The enemies are then drawn first, so that the carrier's bones are this
// frame's.
bool btl_party_rides();

// Poses the actor and notes its parts and screen position; draws its overhead display, shadow and body.
// These three do nothing while packets are off (gpu_enabled).
void btl_actor_draw(int row);
void btl_actor_draw_weapon(int row);
void btl_actor_draw_model2(int row);
