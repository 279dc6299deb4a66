// Build mode: a mesh from its two texts, one of polygons and one of surfaces.
#include "model/builder.h"
#include "model/convert.h"
#include "model/loading.h"
#include "model/tim.h"
#include "platform/path.h"

namespace {

// Types 0 to 3 all carry eight numbers, but 2 and 3 are read without being built. Any other type
// is a single number with nothing after it.
constexpr int TYPE_TRIANGLE = 0, TYPE_QUAD = 1, TYPE_LAST = 3;
constexpr std::string_view KIND_LETTERS = "cgtdh";  // in the order of PolygonKind

using Images = std::span<const std::shared_ptr<TimImage>>;

std::vector<Vec3> read_vectors(int count, float scale, TokenReader& in) {
    std::vector<Vec3> vectors(count);
    // Braces evaluate their parts from left to right, so x, y and z are read in the order of the
    // text. Parentheses would not promise that.
    for (Vec3& vector : vectors) vector = Vec3{in.number(), in.number(), in.number()} * scale;
    return vectors;
}

SourcePolygon read_polygon(TokenReader& in) {
    int type = in.integer();
    SourcePolygon polygon = {.built = type == TYPE_TRIANGLE || type == TYPE_QUAD, .quad = type == TYPE_QUAD};
    // An entry that isn't built still takes its place in the list, because surfaces are matched to
    // polygons by number.
    if (type < 0 || type > TYPE_LAST) return polygon;
    // Triangles hold four vertices and four normals in the text too, so all eight are read
    // whatever the shape.
    for (int32_t& vertex : polygon.vertices) vertex = in.integer();
    for (int32_t& normal : polygon.normals) normal = in.integer();
    return polygon;
}

// "1,5,9", "2-4" or "7". Numbers outside 0 .. count - 1 are left out.
std::vector<int> parse_polygon_list(std::string_view text, int count) {
    std::vector<int> numbers;
    // The search starts at the second character so that a minus sign in front isn't taken for a
    // range. A text with a comma is read as a list.
    if (size_t dash = text.find('-', 1); dash != text.npos && text.find(',') == text.npos) {
        int last = std::min(token_parse_int(text.substr(dash + 1)), count - 1);
        // Both ends are clamped before the loop, so a huge range costs no more than `count` steps.
        // With a count of 4, "2-4" gives 2 and 3; "4-2" gives nothing.
        for (int number = std::max(token_parse_int(text), 0); number <= last; number++) numbers.push_back(number);
        return numbers;
    }
    while (!text.empty()) {
        if (int number = token_parse_int(text); number >= 0 && number < count) numbers.push_back(number);
        // Drops one number and its comma: "1,5,9" becomes "5,9". Without a comma, size - 1 + 1
        // drops all that is left and ends the loop.
        text.remove_prefix(std::min(text.find(','), text.size() - 1) + 1);
    }
    return numbers;
}

uint32_t plyp_parse_colour(TokenReader& in) {
    // Read into variables first, since the order in which call arguments are evaluated is not
    // fixed.
    int red = in.integer(), green = in.integer(), blue = in.integer();
    return colour_rgb(red, green, blue);
}

TexCoord plyp_parse_uv(TokenReader& in) { return {in.number() / 256, in.number() / 256}; }

// A page's outermost texels are avoided, where filtering would reach round to its other side.
TexCoord plyp_parse_uv_tim(const TimImage& image, TokenReader& in) {
    auto texel = [&] {
        int value = in.integer();
        return float(value == 0 ? 1 : value == 255 ? 254 : value);
    };
    // The padded size is the divisor: texel 32 in a padded width of 64 gives 0.5.
    return {texel() / float(image.padded_width), texel() / float(image.padded_height)};
}

void read_texturing(Images images, TokenReader& in, PolygonSurface& surface) {
    surface.textured = true;
    surface.texture_number = in.integer();
    // As size_t a negative number becomes a huge one, so one comparison covers both ends. A null
    // entry in `images` also falls back to 256ths.
    const TimImage* image =
        size_t(surface.texture_number) < images.size() ? images[surface.texture_number].get() : nullptr;
    for (TexCoord& coord : surface.tex_coords) coord = image ? plyp_parse_uv_tim(*image, in) : plyp_parse_uv(in);
}

PolygonSurface read_surface(Images images, TokenReader& in) {
    PolygonSurface surface;
    std::string_view flags = in.text();
    surface.flags = token_parse_hex(flags.starts_with("0x") || flags.starts_with("0X"), flags);
    surface.blend_mode = plyp_surface_blend_mode(surface.flags);
    in.text();
    std::string_view letter = in.text();
    size_t kind = letter.empty() ? letter.npos : KIND_LETTERS.find(ascii_lower(letter[0]));
    if (kind == letter.npos) return surface;

    surface.kind = PolygonKind(kind);
    // Texturing stands before the colours in the text. An "h" entry thus has 1 texture number, 8
    // coordinates and 12 colour parts; a "d" entry ends with 3 colour parts instead, and a "t"
    // entry has none.
    if (kind >= POLY_KIND_TEXTURED) read_texturing(images, in, surface);
    if (kind == POLY_KIND_FLAT || kind == POLY_KIND_TEXTURED_FLAT) surface.colours.fill(plyp_parse_colour(in));
    if (kind == POLY_KIND_GOURAUD || kind == POLY_KIND_TEXTURED_GOURAUD)
        for (uint32_t& colour : surface.colours) colour = plyp_parse_colour(in);
    return surface;
}

std::optional<std::vector<PolygonSurface>> read_surfaces(int polygon_count, Images images, const TokenList& text) {
    TokenReader in = {text, 1};
    std::vector<PolygonSurface> surfaces(polygon_count);
    for (int entries = in.integer(); entries > 0; entries--) {
        std::vector<int> numbers = parse_polygon_list(in.text(), polygon_count);
        PolygonSurface surface = read_surface(images, in);
        // Checked after every entry, so a count far larger than the text stops as soon as the
        // words run out.
        if (!in.has(0)) return std::nullopt;
        // A later entry replaces an earlier one for the same polygon. Polygons that no entry names
        // keep the default surface: flat, untextured, colours 0.
        for (int number : numbers) surfaces[number] = surface;
    }
    return surfaces;
}

}  // namespace

bool plyp_parse_sources(float scale, Images images, PolygonModel& model, const TokenList& polygon_text,
                        const TokenList& surface_text) {
    TokenReader in = {polygon_text, 1};
    auto count = [&] { return std::max(in.integer(), 0); };
    int position_count = count(), normal_count = count(), polygon_count = count();
    // Checked before anything is allocated by these counts. A polygon needs at least its type, so
    // 8 positions, 6 normals and 6 polygons ask for 3 x 14 + 6 = 48 words.
    if (!in.has(3 * (int64_t{position_count} + normal_count) + polygon_count)) return false;

    std::vector<Vec3> positions = read_vectors(position_count, scale, in);
    std::vector<Vec3> normals = read_vectors(normal_count, 1, in);
    std::vector<SourcePolygon> polygons(polygon_count);
    for (SourcePolygon& polygon : polygons) polygon = read_polygon(in);
    auto surfaces = read_surfaces(polygon_count, images, surface_text);
    // The first check allowed one word a polygon, but types 0 to 3 take nine, so the end is
    // checked again. The model is untouched up to here.
    if (!in.has(0) || !surfaces) return false;

    plyp_build_from_sources(positions, polygons, *surfaces, model);
    // Added in the order of the text, because polygons refer to normals by number.
    for (const Vec3& normal : normals) plyp_add_normal(normal, model);
    return true;
}

std::unique_ptr<PolygonModel> plyp_convert_sources(float scale, const RsdDescription& description,
                                                   VertexType vertex_type, std::string_view surface_path,
                                                   std::string_view polygon_path, std::string_view binary_path) {
    std::optional<TokenList> polygon_text = token_load_file(rsd_comment_prepass, polygon_path);
    std::optional<TokenList> surface_text = token_load_file(rsd_comment_prepass, surface_path);
    if (!polygon_text || !surface_text) return nullptr;

    auto model = plyp_create(true, vertex_type);
    // A failed parse returns before the save, so it writes no binary file.
    if (!plyp_parse_sources(scale, description.images, *model, *polygon_text, *surface_text)) return nullptr;
    plyp_build_finish(*model);
    plyp_save_merged(binary_path, *model);
    plyp_build_lists_free(*model);
    return model;
}
