// Starting script functions. The higher a function's number, up to 5, the more others it may interrupt.
#pragma once

// Of a model; the first three of the system too.
enum ModelFunction {
    FUNCTION_START,
    FUNCTION_EXIT,
    FUNCTION_IDLE,
    FUNCTION_TOUCHED,
    FUNCTION_CONFIRMED,
    FUNCTION_LEFT
};
enum SystemFunction { SYSTEM_START, SYSTEM_AIRSHIP_MENU = 6, SYSTEM_CAUGHT, SYSTEM_TRACK_FOUND, SYSTEM_CRATER };

// These move the focus to the one who is called. Without an entity of that model, the call goes to the focus as it is.
void wm_call_entity(int model, int function);
void wm_call_system(int function);

void wm_call_focus(int system_function);

// Once an update: calls the mesh's function when the player has stepped onto trigger ground.
void wm_mesh_trigger();
