// A value by the frame, like a Ramp, but whose keys are reached along the camera paths' ease curves.
//
//     constexpr Eased HEIGHT = {{0, -9000}, {30, -2000, 640}, {50, -2000}, {60, 0, -511}};  // {frame, value, ease}
#pragma once

#include <array>
#include <initializer_list>

struct EasedKey {
    int frame = 0, value = 0;
    int ease = 0;  // above 0 the way to it starts fast, below 0 slowly (camera_path.h)
};

struct Eased {
    static constexpr int MAX_KEYS = 6;
    std::array<EasedKey, MAX_KEYS> keys = {};
    int key_count = 1;

    constexpr Eased(int always = 0) : keys{EasedKey{0, always}} {}
    constexpr Eased(std::initializer_list<EasedKey> in_order) : key_count(0) {
        for (const EasedKey& key : in_order) keys.at(key_count++) = key;
    }

    int operator()(int frame) const;  // before and beyond its keys it stands still
};

// From 0 to 4096 in so many frames.
inline int eff_eased(int frame, int frames, int ease) { return Eased{{0, 0}, {frames, 4096, ease}}(frame); }
