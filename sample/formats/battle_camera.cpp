#include "sample/formats/battle_camera.h"

namespace sample {
namespace {

constexpr uint32_t ADDRESS_BASE = 0x801A0000;
constexpr int ORBIT_UNIT = 8;

struct Commands {
    int place_at_point;
    int place[2], move[2], follow[2];  // by CameraSubject
};
constexpr Commands POSITION_COMMANDS = {0xF9, {0xF0, 0xF7}, {0xE4, 0xE5}, {0xE7, 0xE9}};
constexpr Commands FOCUS_COMMANDS = {0xFA, {0xF9, 0xF8}, {0xE4, 0xE5}, {0xE8, 0xEA}};

constexpr const Commands& commands_of(CameraPoint point) {
    return point == CameraPoint::Position ? POSITION_COMMANDS : FOCUS_COMMANDS;
}

// Writes the table's address at `entry`, and the table and its scripts at the end.
void add_table(Writer& out, size_t entry, std::span<const CameraShots> sets, Bytes CameraShot::*script) {
    std::vector<Bytes> scripts;
    for (const CameraShots& shots : sets)
        for (const CameraShot& shot : shots) scripts.push_back(shot.*script);
    out.fill(-out.size() % 4);
    const size_t table = out.size();
    put_u32(out.bytes, entry, ADDRESS_BASE + table);
    out.fill(4 * scripts.size());
    append_listed(out, table, scripts, ADDRESS_BASE);
}

}  // namespace

template <CameraPoint POINT>
CameraScript<POINT>& CameraScript<POINT>::raw(std::initializer_list<int> bytes) {
    for (int byte : bytes) code.u8(byte);
    return *this;
}

template <CameraPoint POINT>
CameraScript<POINT>& CameraScript<POINT>::wait(int frames) {
    return raw({0xF5, frames, 0xF4});
}

template <CameraPoint POINT>
Bytes CameraScript<POINT>::stop() {
    return raw({0xFF}).code.bytes;
}

template <CameraPoint POINT>
CameraScript<POINT>& CameraScript<POINT>::from_view() {
    return raw({0xD9});
}

template <CameraPoint POINT>
CameraScript<POINT>& CameraScript<POINT>::place(Point3 point) {
    put_short_point(code.u8(commands_of(POINT).place_at_point), point);
    return *this;
}

template <CameraPoint POINT>
CameraScript<POINT>& CameraScript<POINT>::place(CameraSubject subject, Point3 offset) {
    put_short_point(code.u8(commands_of(POINT).place[subject]).u8(0), offset);
    return *this;
}

template <CameraPoint POINT>
CameraScript<POINT>& CameraScript<POINT>::move(Point3 point, int frames) {
    put_short_point(code.u8(0xE6), point).u8(frames);
    return *this;
}

template <CameraPoint POINT>
CameraScript<POINT>& CameraScript<POINT>::move(CameraSubject subject, Point3 offset, int frames) {
    put_short_point(code.u8(commands_of(POINT).move[subject]).u8(0), offset).u8(frames);
    return *this;
}

template <CameraPoint POINT>
CameraScript<POINT>& CameraScript<POINT>::follow(CameraSubject subject, Point3 offset, int frames) {
    put_short_point(code.u8(commands_of(POINT).follow[subject]).u8(0), offset).u8(frames);
    return *this;
}

template <CameraPoint POINT>
CameraScript<POINT>& CameraScript<POINT>::orbit(int angle, int angle_step, int radius, int radius_step, int height_step,
                                                int frames) requires IS_POSITION {
    code.u8(0xF8).u16(angle_step).u16(radius / ORBIT_UNIT).u16(angle).u16(radius_step / ORBIT_UNIT);
    code.u16(height_step).u16(frames);
    return *this;
}

template struct CameraScript<CameraPoint::Position>;
template struct CameraScript<CameraPoint::Focus>;

Bytes encode_camera_file(const std::vector<CameraShots>& by_selector, const CameraShots& victory) {
    Writer out;
    out.fill(16);
    add_table(out, 0, by_selector, &CameraShot::position);
    add_table(out, 4, by_selector, &CameraShot::focus);
    add_table(out, 8, {&victory, 1}, &CameraShot::position);
    add_table(out, 12, {&victory, 1}, &CameraShot::focus);
    return out.bytes;
}

}  // namespace sample
