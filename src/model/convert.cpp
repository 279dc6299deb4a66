// Build mode: textures and animations.
#include "model/convert.h"

#include "engine/log.h"
#include "graphics/texture.h"
#include "model/animation.h"
#include "model/loading.h"
#include "model/tim.h"
#include "platform/path.h"

namespace {

// A text needs no channels at all, so its length doesn't limit what its header may ask for.
constexpr int64_t ANIMATION_ROTATIONS_MAX = 1 << 22;

struct AnimationHeader {
    // A keyword that the text lacks leaves its default here, so a text without a frame count ends
    // up with 0 frames and anm_convert_text refuses it.
    int frame_count = 0, bone_count = 0;
    RotationOrder order = {};
    float resolution = 256;  // of a full turn
};

RotationOrder parse_rotation_order(std::string_view word) {
    RotationOrder order = {};
    // Upper and lower case count alike, and a letter other than y or z becomes X. A short word
    // leaves the places after it value-initialised; letters beyond the array are ignored.
    for (size_t i = 0; i < std::min(order.size(), word.size()); i++) {
        char letter = ascii_lower(word[i]);
        order[i] = letter == 'y' ? Axis::Y : letter == 'z' ? Axis::Z : Axis::X;
    }
    return order;
}

AnimationHeader read_header(TokenReader& in) {
    AnimationHeader header;
    hrc_header_read(in, [&](HrcKeyword keyword, std::string_view value) {
        if (keyword == HrcKeyword::Frames) header.frame_count = token_parse_int(value);
        if (keyword == HrcKeyword::Channels) header.bone_count = token_parse_int(value);
        if (keyword == HrcKeyword::RotationOrder) header.order = parse_rotation_order(value);
        if (keyword == HrcKeyword::RotateResolution) header.resolution = float(token_parse_float(value));
    });
    return header;
}

// Reads blocks for as long as their keyword is one from `first` to ":RZ". `store` gets the keyword's number, counted
// from `first`, and the value in all three components.
void read_channels(HrcKeyword first, const AnimationHeader& header, TokenReader& in,
                   const std::function<void(int channel, int frame, const Vec3& value)>& store) {
    // The keyword is peeked at before it is taken, so the word that ends the run stays in the
    // reader, where read_frames takes it as the start of the next bone.
    while (plyp_keyword_index(in.peek()) >= first) {
        HrcKeyword keyword = plyp_keyword_index(in.text());
        for (int frame = 0; frame < header.frame_count; frame++) {
            float value = in.number();
            // Rotations become degrees: with 256 to the turn, 64 gives 64 / 256 x 360 = 90.
            // Keywords before RX keep their number as it stands.
            if (keyword >= HrcKeyword::RX) value = value / header.resolution * 360;
            store(int(keyword) - int(first), frame, {value, value, value});
        }
    }
}

std::unique_ptr<Animation> read_frames(const AnimationHeader& header, TokenReader& in) {
    auto animation = anm_create(header.frame_count, header.bone_count, header.order);
    // The root's block may be absent. Its run starts from TX and so takes moves as well as turns,
    // while a bone's run starts from RX.
    if (plyp_keyword_index(in.peek()) == HrcKeyword::RootCoordinate) {
        in.text();
        read_channels(HrcKeyword::TX, header, in, [&](int channel, int frame, const Vec3& value) {
            anm_set_root_channel(RootChannel(channel), frame, {value, value}, *animation);
        });
    }
    for (int bone = 0; bone < header.bone_count; bone++) {
        // The word that opens a bone's block is dropped unchecked: bones are numbered by their
        // place in the text alone.
        in.text();
        read_channels(HrcKeyword::RX, header, in, [&](int channel, int frame, const Vec3& value) {
            anm_set_bone_rotation(Component(channel), frame, bone, value, *animation);
        });
    }
    return animation;
}

bool write_texture(const RsdLoadOptions& options, std::string_view name, const std::string& path, TimImage& image) {
    // The settings must be on the image before the conversion, which is handed nothing else but
    // the name.
    image.move_transparent = !(options.flags & LOAD_KEEP_PALETTE_ORDER);
    image.conversion_flags = options.tim_flags;
    image.threshold_colour = options.tim_threshold_colour;
    std::shared_ptr<TextureSet> set = tim_to_texture_set(image, name);
    if (!set) return false;
    if (options.flags & LOAD_KEEP_BLACK) set->keep_black = true;
    return d3d_texset_save(path, *set);
}

}  // namespace

RsdTextureResult rsd_convert_texture(const RsdLoadOptions& options, std::string_view name) {
    // Under its name as given the texture would be written over its own source.
    std::string path = file_name_with_ext("TEX", name);
    RsdTextureResult result = {.set = nullptr, .image = tim_load_file(name)};
    // The set comes from the file just written, not from memory. If a step fails, `set` stays null
    // but the image is still answered.
    if (result.image && write_texture(options, name, path, *result.image))
        result.set = d3d_texset_load(options.file, path);
    if (!result.set) eng_log("ERROR: COULD NOT LOAD TEXTURE DATA FILE %s\n", std::string(name).c_str());
    return result;
}

bool anm_convert_text(std::string_view text_path, std::string_view binary_path) {
    if (!rsd_build_mode_get()) return true;
    std::optional<TokenList> tokens = token_load_file(nullptr, text_path);
    if (!tokens) {
        eng_log("ERROR: COULD NOT LOAD ANIMATION FILE %s\n", std::string(text_path).c_str());
        return false;
    }

    TokenReader in = {*tokens};
    const AnimationHeader header = read_header(in);
    // read_channels divides by this number.
    if (header.resolution <= 0) {
        eng_log("INVALID ANIMATION DEGREE RESOLUTION \n");
        return false;
    }
    // No bones is allowed, as a text may move the root alone.
    if (header.frame_count < 1 || header.bone_count < 0) return false;
    // The root counts as one more bone, and 64 bits keep large counts from wrapping past the
    // limit. 1024 frames of 4095 bones make 4,194,304 and just pass; one more bone is refused.
    if (header.frame_count * (int64_t{header.bone_count} + 1) > ANIMATION_ROTATIONS_MAX) return false;
    return anm_save(*read_frames(header, in), binary_path);
}
