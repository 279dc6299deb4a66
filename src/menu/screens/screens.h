// The screens that the main menu opens, and those that a field asks for by themselves.
#pragma once

// From the main menu: `enter` is called when the fade is at its darkest, `update` once in every step.
struct ScreenCallbacks {
    void (*enter)();
    void (*update)(int frame);
};

extern const ScreenCallbacks ITEMS_SCREEN, MAGIC_SCREEN, ORB_SCREEN, EQUIP_SCREEN, STATUS_SCREEN;
extern const ScreenCallbacks LIMITS_SCREEN, CONFIG_SCREEN, FORMATION_SCREEN;
extern const ScreenCallbacks LIST6_SCREEN, LIST12_SCREEN, EMPTY_SCREEN;

// From a field: one step each. They set themselves up in their first, and raise the leave request in their last.
void name_entry_frame(int character);
void formation_frame(int argument);
void formation_entry_reset();
void shop_frame(int shop);
