// Plays the effects that scripts put on models: tints, lights, translucency, hidden parts, water and the glow.
#pragma once

#include "field/people/model_fx/glow.h"
#include "field/people/model_fx/water.h"
#include "field/people/scene.h"

// Beside each, its operands: b a byte, w a signed word. A command is 0 to set up and 1 to run; the byte after it is
// not used. Other modes end at once.
enum EffectMode : int {
    EFFECT_NONE = -1,          // shows all parts
    EFFECT_EYES = 0,           // done by the opcode itself
    EFFECT_RELIGHT = 1,        // b translucent
    EFFECT_COLOUR_OFFSET = 2,  // w red, green, blue
    EFFECT_LIGHT_BLOCK = 3,    // b ambient red, green, blue; three times b red, green, blue; three times w x, y, z
    EFFECT_NOTHING = 4,
    EFFECT_POINT_LIGHT = 5,         // w x, y, z, radius; w red, green, blue of the light, and of the ambient
    EFFECT_COLOUR_FADE = 6,         // b command, b; w red, green, blue of the start, the target and the step
    EFFECT_STORED_LIGHT_BLOCK = 7,  // b command, b; as EFFECT_LIGHT_BLOCK. Once running, it never ends
    EFFECT_WATER = 8,               // b command, b; w sign, red, green, blue; b options. Never ends
    EFFECT_WATER_TOO = 9,
    EFFECT_PARTS = 10,  // b count; so many times b part, b shown
    EFFECT_GLOW = 13,   // b 2 to stop, else to run. Only the stop ends
};

struct ColourFade {
    ColourOffset value{}, target{}, step{};
    bool reached = false;
};

struct LightBlock {
    uint32_t ambient = 0;
    std::array<Light, 3> lights;
};

enum class GlowState { Idle, Starting, Running };

struct PastEffect {
    int mode = 0;
    uint32_t operands = 0;  // in the script block
};

// A model's effects. Like the scripts' own state this outlasts a battle, while the model itself is loaded anew.
struct FieldModelEffect {
    int mode = EFFECT_EYES;
    bool active = false;  // a run command has come since the last set-up: any other command goes on with the run

    ColourFade fade;
    LightBlock light_block;
    WaterParams water;
    GlowState glow_state = GlowState::Idle;
    std::optional<Glow> glow;  // none: the next step sets it up

    std::array<int, 2> eyes = {EYE_OPEN, EYE_OPEN};
    std::vector<PastEffect> past;  // the last of each mode, oldest first
};
inline std::array<FieldModelEffect, FIELD_MAX_MODELS> fent_effects;

// Whenever the field module begins: every glow starts over with its wait, and lights its model anew.
void fld_field_begin_defaults();

// These two are for slots whose model has a player.
// One frame of the chosen effect, whose operands stand at that place of the script block. True when it has finished.
bool fent_model_effect_step(int slot, uint32_t operands, EngineContext& ctx);
// Gives a freshly loaded model the looks that its past effects left. A running one goes on where it was.
void fent_model_effects_replay(int slot, EngineContext& ctx);
