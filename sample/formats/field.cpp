/*
 * Encodes a field map in three stages that encode_field runs in turn: encode_field_sections makes
 * nine separate sections, join_field_sections puts them behind a table of offsets, and pack_field
 * compresses the whole. The floor's neighbours are written as they stand, so join_triangles has to
 * run earlier if they are to come from the shape of the floor. The map list and the map sizes are
 * files apart from this path.
 */
#include "sample/formats/field.h"

#include "sample/formats/lzss.h"

namespace sample {
namespace {

constexpr size_t PLACES = 12;  // for exits, switches and markers
constexpr int UNUSED_MAP = 0x7FFF, UNUSED_PARAMETER = 255;
constexpr size_t SIZED_MAPS = 787;

Writer& put(Writer& out, FieldPoint point) { return out.u16(point.x).u16(point.y).u16(point.z); }

template <class Record>
std::vector<Record> filled_up(std::vector<Record> records, const Record& unused) {
    // The tables have a fixed length, so a short list is padded with `unused`; a list of more than
    // twelve is cut.
    records.resize(PLACES, unused);
    return records;
}

Bytes encode_people(const std::vector<FieldPerson>& people) {
    Writer out;
    out.u16(0).u16(people.size()).u16(0);
    for (const FieldPerson& person : people) {
        out.u16(person.name.size()).text(person.name).u16(0);
        out.text(person.hierarchy, 8).text(person.scale, 4).u16(person.animations.size());
        for (const FieldLight& light : person.lights) {
            for (int channel : light.colour) out.u8(channel);
            put(out, light.direction);
        }
        for (int channel : person.ambient) out.u8(channel);
        for (const std::string& name : person.animations) out.u16(name.size()).text(name).u16(person.speed_factor);
    }
    return out.bytes;
}

Bytes encode_floor(const std::vector<FloorTriangle>& floor) {
    Writer out;
    out.u32(floor.size());
    for (const FloorTriangle& triangle : floor)
        for (FieldPoint corner : triangle.corners) put(out, corner).u16(0);
    // The neighbours form a second table behind all the corners, which take 24 bytes a triangle;
    // with two triangles it starts at 4 + 48 = 52.
    for (const FloorTriangle& triangle : floor)
        for (int neighbour : triangle.neighbours) out.u16(neighbour);
    return out.bytes;
}

Bytes encode_encounters(const FieldMap& map) {
    Writer out;
    for (const auto& table : map.encounters)
        for (int word : table) out.u16(word);
    return out.bytes;
}

void put_view(Writer& out, const FieldView& view) {
    const FieldLayer &lower = view.lower, &upper = view.upper;
    out.fill(9).u8(view.control_direction).u16(view.focus_height);
    out.u16(view.left).u16(view.top).u16(view.right).u16(view.bottom).u8(view.rail_mode).fill(3);
    out.u16(lower.width).u16(lower.height).u16(upper.width).u16(upper.height);
    out.u16(lower.scroll_x).u16(lower.scroll_y).u16(upper.scroll_x).u16(upper.scroll_y);
    out.u16(lower.parallax_x).u16(lower.parallax_y).u16(upper.parallax_x).u16(upper.parallax_y).fill(8);
}

Bytes encode_triggers(const FieldMap& map) {
    Writer out;
    put_view(out, map.view);
    // Kept for a second pass: the arrow flags form their own table behind the switches and must
    // match the padded exits one by one.
    auto exits = filled_up(map.exits, {.map = UNUSED_MAP, .arrow = false});
    for (const FieldExit& exit : exits) {
        put(put(out, exit.from), exit.to);
        out.u16(exit.x).u16(exit.y).u16(exit.triangle).u16(exit.map).u8(exit.direction).fill(3);
    }
    for (const FieldSwitch& line : filled_up(map.switches, {.parameter = UNUSED_PARAMETER})) {
        put(put(out, line.from), line.to);
        out.u8(line.parameter).u8(line.bit).u8(line.behaviour).u8(line.sound);
    }
    for (const FieldExit& exit : exits) out.u8(exit.arrow);
    for (const auto& [place, kind] : filled_up(map.markers, {.kind = 0}))
        out.u32(place.x).u32(place.y).u32(place.z).u32(kind);
    return out.bytes;
}

// Direction counts, and the third edge leads from corner 2 back to corner 0.
bool has_edge(const FloorTriangle& triangle, FieldPoint from, FieldPoint to) {
    for (int corner = 0; corner < 3; corner++)
        if (triangle.corners[corner] == from && triangle.corners[(corner + 1) % 3] == to) return true;
    return false;
}

}  // namespace

// All triangles wind the same way, so a shared edge runs backwards in the neighbour.
void join_triangles(std::vector<FloorTriangle>& floor) {
    for (FloorTriangle& triangle : floor)
        for (int edge = 0; edge < 3; edge++)
            for (int other = 0; other < std::ssize(floor); other++)
                if (has_edge(floor[other], triangle.corners[(edge + 1) % 3], triangle.corners[edge]))
                    triangle.neighbours[edge] = other;
}

FieldSections encode_field_sections(const FieldMap& map) {
    Bytes sprite_map;  // nothing reads it
    // A section is known by its place in this list, so the empty one must stay. Scripts, palettes
    // and background arrive already encoded.
    return {map.scripts,
            encode_cam({map.camera}),
            encode_people(map.people),
            map.pictures.palettes,
            encode_floor(map.floor),
            sprite_map,
            encode_encounters(map),
            encode_triggers(map),
            map.pictures.background};
}

Bytes join_field_sections(const FieldSections& sections) {
    Writer out;
    out.u16(0).u32(sections.size());
    size_t table = out.size();
    out.fill(4 * sections.size());
    for (const Bytes& section : sections) {
        // The offset leads to the section's length, not to its contents. With nine sections the
        // head takes 6 bytes and the table 36, so the first offset is 42.
        put_u32(out.bytes, table, out.size());
        table += 4;
        out.u32(section.size()).append(section);
    }
    return out.bytes;
}

// The length counts one last byte that is never unpacked.
Bytes pack_field(std::span<const uint8_t> joined) {
    Bytes packed = encode_lzss(joined);
    // Must come before the length is stored, which leaves out its own four bytes: 100 bytes from
    // encode_lzss become 101, and the length 97.
    packed.push_back(0);
    put_u32(packed, 0, packed.size() - 4);
    return packed;
}

Bytes encode_field(const FieldMap& map) { return pack_field(join_field_sections(encode_field_sections(map))); }

Bytes encode_map_list(const std::vector<std::string>& names) {
    Writer out;
    out.u16(names.size());
    // The fixed width puts name n, counted from 0, at 2 + 32 * n; a longer name is cut.
    for (const std::string& name : names) out.text(name, 32);
    return out.bytes;
}

// Four zero bytes for each of the 787 maps, 3148 in all.
Bytes encode_map_sizes() { return Bytes(4 * SIZED_MAPS); }

}  // namespace sample
