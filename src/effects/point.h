// The effects' plain values. Lengths are battle units with y pointing down; 4096 is 1.0, or a full turn.
#pragma once

#include "model/fixed.h"

// A point, a step, or angles about x, y and z. It takes and gives the vectors of the layers below.
struct Xyz {
    int x = 0, y = 0, z = 0;

    constexpr Xyz() = default;
    constexpr Xyz(int across, int down, int deep) : x(across), y(down), z(deep) {}
    constexpr Xyz(const PsxSVector& v) : x(v.x), y(v.y), z(v.z) {}
    constexpr Xyz(const PsxVector& v) : x(v.x), y(v.y), z(v.z) {}
    constexpr operator PsxSVector() const { return psx_short(x, y, z); }
    constexpr operator PsxVector() const { return {x, y, z}; }
    constexpr bool operator==(const Xyz&) const = default;

    constexpr Vec3 floats() const { return {float(x), float(y), float(z)}; }
    constexpr Xyz with_y(int height) const { return {x, height, z}; }
    constexpr Xyz on_floor() const { return {x, 0, z}; }
    // x factor / divisor, cut toward zero
    constexpr Xyz scaled(int factor, int divisor = PSX_ONE) const {
        const auto part = [&](int value) { return int(int64_t{value} * factor / (divisor ? divisor : 1)); };
        return {part(x), part(y), part(z)};
    }
};

constexpr Xyz operator+(Xyz a, Xyz b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
constexpr Xyz operator-(Xyz a, Xyz b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
constexpr Xyz operator-(Xyz a) { return {-a.x, -a.y, -a.z}; }
constexpr Xyz operator*(Xyz a, int factor) { return a.scaled(factor, 1); }
constexpr Xyz operator/(Xyz a, int divisor) { return a.scaled(1, divisor); }  // 0 counts as 1
constexpr Xyz operator>>(Xyz a, int bits) { return {a.x >> bits, a.y >> bits, a.z >> bits}; }
constexpr Xyz& operator+=(Xyz& a, Xyz b) { return a = a + b; }
constexpr Xyz& operator-=(Xyz& a, Xyz b) { return a = a - b; }

// One number for all axes, or one each.
struct Scale {
    int x = PSX_ONE, y = PSX_ONE, z = PSX_ONE;

    constexpr Scale() = default;
    constexpr Scale(int all) : x(all), y(all), z(all) {}
    constexpr Scale(int across, int down, int deep) : x(across), y(down), z(deep) {}
};

// A grey, or three channels. Whatever lies outside 0-255 is drawn as the nearer of the two.
struct Rgb {
    int r = 0, g = 0, b = 0;

    constexpr Rgb() = default;
    constexpr Rgb(int grey) : r(grey), g(grey), b(grey) {}
    constexpr Rgb(int red, int green, int blue) : r(red), g(green), b(blue) {}
    constexpr bool operator==(const Rgb&) const = default;

    constexpr Rgb scaled(int factor, int divisor = PSX_ONE) const {
        const Xyz all = Xyz(r, g, b).scaled(factor, divisor);
        return {all.x, all.y, all.z};
    }
};

constexpr int FULL_TINT = 128;  // leaves a texture or a model as it is

// `share` runs from 0, all `from`, to 4096, all `to`.
constexpr int eff_mix(int from, int to, int share) { return from + int(int64_t{to - from} * share / PSX_ONE); }
constexpr Xyz eff_mix(Xyz from, Xyz to, int share) { return from + (to - from).scaled(share); }
constexpr Rgb eff_mix(Rgb from, Rgb to, int share) {
    return {eff_mix(from.r, to.r, share), eff_mix(from.g, to.g, share), eff_mix(from.b, to.b, share)};
}

// The sine or cosine times `length`.
inline int eff_sin(int angle, int length) { return int(int64_t{psx_sin(angle)} * length >> 12); }
inline int eff_cos(int angle, int length) { return int(int64_t{psx_cos(angle)} * length >> 12); }
// A point on a level ring round the origin. Angle 0 is +z, and a quarter turn +x.
inline Xyz eff_on_ring(int angle, int radius, int y = 0) { return {eff_sin(angle, radius), y, eff_cos(angle, radius)}; }

Xyz eff_xyz(const Vec3& v);  // cut toward zero
int eff_length(Xyz v);
Xyz eff_with_length(Xyz v, int length = PSX_ONE);  // 0 stays 0
