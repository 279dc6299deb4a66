// Textures. OpenGL has no palettes, so each palette row becomes a 32-bit texture of its own when it is first drawn.

#include <algorithm>
#include <cstring>

#include "engine/log.h"
#include "graphics/gl/state.h"

namespace {

constexpr size_t TEXEL_BYTES = 4;

// A texture object's `driver_data`.
struct GlTextureNames {
    std::weak_ptr<void> context;  // takes the textures along if it goes first
    std::vector<GLuint> names;    // one for each row, or just one; 0: not made yet
    int row = 0;                  // the one that is drawn

    // glDeleteTextures ignores names that are 0, so rows that were never drawn need no test. Once
    // the context is gone its textures are gone too, and no call is made.
    ~GlTextureNames() {
        if (!context.expired()) glDeleteTextures(GLsizei(names.size()), names.data());
    }
};

GlTextureNames* names_of(TextureObject* texture) {
    return texture ? static_cast<GlTextureNames*>(texture->driver_data.get()) : nullptr;
}

// Only logs; the caller carries on. glGetError clears the error it returns, so the label names the
// first check after the failure, which may come from an earlier call.
void gl_check_error(const char* label, std::optional<GLuint> value = {}) {
    GLenum error = glGetError();
    if (error == GL_NO_ERROR) return;
    if (value)
        eng_log("%s\nGL ERROR: %d %d \n", label, int(error), int(*value));
    else
        eng_log("%s\nGL ERROR: %d \n", label, int(error));
}

// Leaves the new texture bound.
GLuint gl_texture_create(int width, int height, const uint8_t* texels) {
    GLuint name = 0;
    glGenTextures(1, &name);
    glBindTexture(GL_TEXTURE_2D, name);
    gl_check_error("glBindTexture", name);
    // 0 also marks a row as not made yet, so after a failure the next use of the row tries again.
    if (name == 0) return 0;

    gl_wrap_or_clamp(GL_TEXTURE_WRAP_S, true);
    gl_check_error("gl_wrap_or_clamp_u");
    gl_wrap_or_clamp(GL_TEXTURE_WRAP_T, true);
    gl_check_error("gl_wrap_or_clamp_v");
    gl_perspective_correction(true);
    gl_check_error("gl_perspective_correction");
    // The minifying filter must be set: OpenGL's default expects mipmaps, and with level 0 alone
    // the texture would count as incomplete and not be drawn.
    gl_bilinear_filter(false);
    gl_check_error("gl_bilinear_filter");
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, texels);
    gl_check_error("glTexImage2D");
    return name;
}

// Only exact black loses its alpha: 0, 0, 0, 255 becomes 0, 0, 0, 0, while 1, 0, 0 stays opaque.
void make_black_transparent(Bytes& texels) {
    for (size_t at = 0; at < texels.size(); at += TEXEL_BYTES) {
        if ((texels[at] | texels[at + 1] | texels[at + 2]) == 0) texels[at + 3] = 0;
    }
}

void turn_upside_down(ptrdiff_t pitch, Bytes& texels) {
    // Rows are swapped in place from both ends until they meet. With 3 rows of 8 bytes, those at 0
    // and 16 change places, then both iterators stand at 8 and the middle row stays.
    for (auto upper = texels.begin(), lower = texels.end() - pitch; upper < lower; upper += pitch, lower -= pitch) {
        std::swap_ranges(upper, upper + pitch, lower);
    }
}

// Into the set's `converted_pixels`, through its current palette row.
void gl_texture_convert(TextureSet& set, const TextureFormat& target) {
    Bytes& texels = set.converted_pixels;
    texels.resize(size_t(target.pitch) * set.format.height);
    d3d_texset_convert_pixels(set, target, texels.data());
    if (!set.format.paletted && set.color_key && set.keep_black) make_black_transparent(texels);
    if (set.bottom_up) turn_upside_down(target.pitch, texels);
}

void bind_current_row(GlTextureNames& rows, TextureObject& texture) {
    // A reference, so that a texture made below is remembered in its row and only bound the next
    // time.
    GLuint& name = rows.names[rows.row];
    if (name != 0) {
        glBindTexture(GL_TEXTURE_2D, name);
    } else {
        TextureSet& set = *texture.texture_set;
        // The conversion reads its colours through the set's current palette row, so that has to
        // be set first.
        set.palette_index = rows.row;
        gl_texture_convert(set, texture.format);
        name = gl_texture_create(set.format.width, set.format.height, set.converted_pixels.data());
    }
    texture.handle = name;
}

void choose_row(int row, GlTextureNames& rows, TextureObject& texture) {
    // A row outside the range falls back to 0: with 3 rows, asking for 3 or -1 gives 0. Row 0
    // exists because gl_texture_load makes room for at least one name.
    rows.row = row >= 0 && row < std::ssize(rows.names) ? row : 0;
    texture.texture_set->palette_index = rows.row;
    bind_current_row(rows, texture);
}

}  // namespace

std::shared_ptr<TextureObject> gl_texture_load(std::shared_ptr<TextureObject> texture, std::shared_ptr<TextureSet> set,
                                               const TextureFormat& format) {
    // gl_texture_create uploads four bytes for each texel, so no other size is accepted.
    if (!set || !d3d_texset_has_pixels(*set) || format.bytes_per_pixel != TEXEL_BYTES) return nullptr;
    if (!texture) texture = d3d_texture_alloc();
    auto rows = std::make_shared<GlTextureNames>();
    rows->context = eng_context_get()->gfx->driver_data;
    rows->names.resize(std::max(set->palette_count, 1));

    // Set, format and names have to be in place before choose_row, which converts and uploads from
    // them. For a texture that is loaded again, this assignment lets go of its former names.
    texture->driver_data = rows;
    texture->texture_set = set;
    texture->format = format;
    // The pitch passed in is replaced, for the upload expects rows without gaps: 64 texels make
    // 256 bytes.
    texture->format.pitch = set->format.width * format.bytes_per_pixel;
    // The first row is made at once instead of at the first draw, so that a failure shows up as a
    // null result.
    choose_row(set->palette_index, *rows, *texture);
    texture->palette_index = rows->row;
    return texture->handle != 0 ? texture : nullptr;
}

void gl_texture_unload(TextureObject& texture) {
    // Letting go of the names deletes the textures through ~GlTextureNames. The object can still
    // be passed to gl_texture_use, which finds no names and switches texturing off.
    texture.driver_data.reset();
    texture.handle = 0;
}

// The row comes from the texture's own palette_index; the other arguments play no part. A texture
// without names is no failure.
bool gl_set_palette(int, int, int, Palette*, TextureObject* texture) {
    if (GlTextureNames* rows = names_of(texture)) choose_row(texture->palette_index, *rows, *texture);
    return true;
}

bool gl_write_palette(int first, int count, std::span<const uint32_t> colours, int destination, Palette*,
                      TextureObject* texture) {
    GlTextureNames* rows = names_of(texture);
    if (!rows) return false;
    TextureSet& set = *texture->texture_set;
    count = palette_entries_within(count, first, colours.size());
    count = palette_entries_within(count, destination, set.format.palette.size());
    // Besides an empty copy this stops a division by zero below.
    if (count == 0 || set.entries_per_palette < 1) return false;
    std::memmove(&set.format.palette[destination], &colours[first], count * sizeof colours[0]);  // they may overlap

    // Every row that the written entries touch is found. With 256 entries in a row, 10 entries
    // from 250 on end at 259, so rows 0 and 1 are dropped. Palette rows beyond the names are left
    // out.
    int last_row = std::min((destination + count - 1) / set.entries_per_palette, int(rows->names.size()) - 1);
    for (int row = destination / set.entries_per_palette; row <= last_row; row++) {
        // A row is not converted again here. Its name goes back to 0, and bind_current_row makes
        // it anew from the changed palette when it is next used.
        glDeleteTextures(1, &rows->names[row]);
        rows->names[row] = 0;
    }
    return true;
}

void gl_texture_use(TextureObject* texture) {
    GlTextureNames* rows = names_of(texture);
    if (!rows) return glDisable(GL_TEXTURE_2D);
    glEnable(GL_TEXTURE_2D);
    bind_current_row(*rows, *texture);
}

void gl_bilinear_filter(bool on) {
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, on ? GL_LINEAR : GL_NEAREST);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, on ? GL_LINEAR : GL_NEAREST);
}

// Plain GL_CLAMP would filter a black border into the edges.
void gl_wrap_or_clamp(GLenum axis, bool wrap) {
    glTexParameteri(GL_TEXTURE_2D, axis, wrap ? GL_REPEAT : GL_CLAMP_TO_EDGE);
}

// The hint belongs to the context and not to the bound texture, so it holds for whatever is drawn
// next.
void gl_perspective_correction(bool on) { glHint(GL_PERSPECTIVE_CORRECTION_HINT, on ? GL_NICEST : GL_FASTEST); }
