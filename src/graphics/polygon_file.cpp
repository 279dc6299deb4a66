// The .P file: a header of counts, then the arrays that it counts.
#include <cstring>

#include "engine/file.h"
#include "engine/log.h"
#include "graphics/polygon_model.h"

namespace {

constexpr uint32_t FILE_VERSION = 1;

struct Header {
    uint32_t version, second_word;
    VertexType vertex_type;
    int32_t vertices, normals, aux_vectors, tex_coords, vertex_colours, aux_words, polygons;
    int32_t aux_records24, aux_records3, render_states, groups, aux_records28;
    uint32_t has_normal_indices;
    uint32_t unused_slots[14];
    uint32_t spare_word;
    uint32_t unused_slot;
};
static_assert(sizeof(Header) == 128 && sizeof(Polygon) == 24 && sizeof(Vec3) == 12 && sizeof(TexCoord) == 8);

struct StoredState {
    uint32_t driver_word, compile_states, values, change_mask;
    int32_t texture_number;
    uint32_t unused_texture;
    uint32_t texture_words[3];
    ShadeMode shade_mode;
    uint32_t ambient, spare0, unused_lighting;
    BlendFactor source_factor, destination_factor;
    uint32_t spare1, alpha_reference;
    BlendMode blend_mode;
    uint32_t depth_sort, polygon_sort, spare2, spare3, spare4;
    int32_t blend_alpha;
    uint32_t blend_word;
};
static_assert(sizeof(StoredState) == 100);

struct StoredGroup {
    PolygonKind kind;
    uint32_t first_polygon, polygon_count, first_vertex, vertex_count;
    std::array<uint32_t, 6> spare;
    uint32_t first_tex_coord, textured, texture_number;
};
static_assert(sizeof(StoredGroup) == 56);

// All records but these two are in memory as they are in the file.
template <class Record>
Record stored(const Record& record) {
    return record;
}

template <class Record>
Record live(const Record& record) {
    return record;
}

StoredState stored(const RenderState& s) {
    return {s.driver_word,
            s.compile_states,
            s.values,
            s.change_mask,
            s.texture_number,
            0,
            {s.texture_words[0], s.texture_words[1], s.texture_words[2]},
            s.shade_mode,
            s.ambient,
            s.spare_words[0],
            0,
            s.source_factor,
            s.destination_factor,
            s.spare_words[1],
            s.alpha_reference,
            s.blend_mode,
            s.depth_sort,
            s.polygon_sort,
            s.spare_words[2],
            s.spare_words[3],
            s.spare_words[4],
            s.blend_alpha,
            s.blend_word};
}

RenderState live(const StoredState& s) {
    return {.driver_word = s.driver_word,
            .compile_states = s.compile_states != 0,
            .values = s.values,
            .change_mask = s.change_mask,
            .texture_number = s.texture_number,
            .texture = nullptr,
            .texture_words = {s.texture_words[0], s.texture_words[1], s.texture_words[2]},
            .shade_mode = s.shade_mode,
            .ambient = s.ambient,
            .source_factor = s.source_factor,
            .destination_factor = s.destination_factor,
            .alpha_reference = s.alpha_reference,
            .blend_mode = s.blend_mode,
            .depth_sort = s.depth_sort != 0,
            .polygon_sort = s.polygon_sort != 0,
            .blend_alpha = s.blend_alpha,
            .blend_word = s.blend_word,
            .spare_words = {s.spare0, s.spare1, s.spare2, s.spare3, s.spare4}};
}

StoredGroup stored(const PolygonGroup& g) {
    return {g.kind,  g.first_polygon,   g.polygon_count, g.first_vertex,  g.vertex_count,
            g.spare, g.first_tex_coord, g.textured,      g.texture_number};
}

PolygonGroup live(const StoredGroup& g) {
    return {g.kind,  g.first_polygon,   g.polygon_count, g.first_vertex,  g.vertex_count,
            g.spare, g.first_tex_coord, g.textured != 0, g.texture_number};
}

// Calls visit(array, count) in the order of the file.
void for_each_array(const Header& header, auto& model, auto visit) {
    visit(model.positions, header.vertices);
    visit(model.normals, header.normals);
    visit(model.aux_vectors, header.aux_vectors);
    visit(model.tex_coords, header.tex_coords);
    visit(model.vertex_colours, header.vertex_colours);
    visit(model.polygon_colours, header.polygons);
    visit(model.aux_words, header.aux_words);
    visit(model.polygons, header.polygons);
    visit(model.aux_records24, header.aux_records24);
    visit(model.aux_records3, header.aux_records3);
    visit(model.render_states, header.render_states);
    visit(model.groups, header.groups);
    visit(model.aux_records28, header.aux_records28);
    if (header.has_normal_indices) visit(model.normal_indices, header.vertices);
}

// The caller has made sure that it is there.
template <class Record>
Record read_record(ByteReader& in) {
    std::array<uint8_t, sizeof(Record)> bytes = {};
    std::ranges::copy(in.bytes(bytes.size()), bytes.begin());
    return std::bit_cast<Record>(bytes);
}

template <class Record>
void write_record(const Record& record, Bytes& out) {
    size_t at = out.size();
    out.resize(at + sizeof record);
    std::memcpy(&out[at], &record, sizeof record);
}

// An array that the file is too short for stays empty, and so do all after it.
template <class Record>
void read_array(int32_t count, ByteReader& in, std::vector<Record>& array) {
    using Stored = decltype(stored(Record{}));
    if (count <= 0) return;
    if (!in.has(count, sizeof(Stored))) return in.fail();
    array.reserve(count);
    for (int32_t i = 0; i < count; i++) array.push_back(live(read_record<Stored>(in)));
}

// What the model lacks is written as zeros, so that the file holds all that its header counts.
template <class Record>
void write_array(int32_t count, const std::vector<Record>& array, Bytes& out) {
    size_t end = out.size() + count * sizeof stored(Record{});
    for (const Record& record : array) write_record(stored(record), out);
    out.resize(end);
}

Header header_of(const PolygonModel& model) {
    auto count = [](const auto& array) { return int32_t(array.size()); };
    return {.version = FILE_VERSION,
            .second_word = model.second_word,
            .vertex_type = model.vertex_type,
            .vertices = count(model.positions),
            .normals = count(model.normals),
            .aux_vectors = count(model.aux_vectors),
            .tex_coords = count(model.tex_coords),
            .vertex_colours = count(model.vertex_colours),
            .aux_words = count(model.aux_words),
            .polygons = count(model.polygons),
            .aux_records24 = count(model.aux_records24),
            .aux_records3 = count(model.aux_records3),
            .render_states = count(model.render_states),
            .groups = count(model.groups),
            .aux_records28 = count(model.aux_records28),
            .has_normal_indices = model.has_normal_indices,
            .unused_slots = {},
            .spare_word = model.spare_word,
            .unused_slot = 0};
}

}  // namespace

std::unique_ptr<PolygonModel> plyp_load(const FileOpenOptions& options, bool with_build_lists, std::string_view path) {
    std::optional<Bytes> bytes = file_load(options, path);
    if (!bytes || bytes->size() < sizeof(Header)) return nullptr;
    ByteReader in(*bytes);
    const Header header = read_record<Header>(in);
    if (header.version != FILE_VERSION) {
        eng_log("ERROR: INVALID VERSION IN POLYGON FILE %s \n", std::string(path).c_str());
        return nullptr;
    }

    auto model = plyp_create(with_build_lists, header.vertex_type);
    model->second_word = header.second_word;
    model->has_normal_indices = header.has_normal_indices != 0;
    model->spare_word = header.spare_word;
    for_each_array(header, *model, [&](auto& array, int32_t count) { read_array(count, in, array); });
    if (!in.ok()) eng_log("ERROR: POLYGON FILE %s IS CUT SHORT \n", std::string(path).c_str());
    if (plyp_drop_strays(*model)) eng_log("ERROR: INDEX OUT OF RANGE IN POLYGON FILE %s \n", std::string(path).c_str());
    return model;
}

bool plyp_save(bool skip_merge, std::string_view path, PolygonModel& model) {
    if (!skip_merge) plyp_merge_vertices(model);
    const Header header = header_of(model);
    Bytes out;
    write_record(header, out);
    for_each_array(header, model, [&](const auto& array, int32_t count) { write_array(count, array, out); });
    return file_save(path, out);
}

bool plyp_save_merged(std::string_view path, PolygonModel& model) { return plyp_save(false, path, model); }
