// Build mode (rsd_build_mode_set): the binary files are made from their sources on disk before they are loaded.
#pragma once

#include "engine/token.h"
#include "model/rsd.h"

// A TIM image to its .TEX file, which is then loaded. The application hands this to rsd_texture_converter_set.
RsdTextureResult rsd_convert_texture(const RsdLoadOptions& options, std::string_view name);

// A text animation to its .A file. Outside build mode: true, and neither file is touched.
bool anm_convert_text(std::string_view text_path, std::string_view binary_path);

// A polygon text and a surface text to the .P file `binary_path`; answers the mesh, or null.
std::unique_ptr<PolygonModel> plyp_convert_sources(float scale, const RsdDescription& description,
                                                   VertexType vertex_type, std::string_view surface_path,
                                                   std::string_view polygon_path, std::string_view binary_path);

// Into the model's build lists. A texture that has an image in `images` is addressed by that image's texels, any other
// in 256ths. False when the texts count more than they hold.
bool plyp_parse_sources(float scale, std::span<const std::shared_ptr<TimImage>> images, PolygonModel& model,
                        const TokenList& polygon_text, const TokenList& surface_text);
