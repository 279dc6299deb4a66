// A driver that draws nothing and notes what it is asked for, to test what lies above the drivers.
#pragma once

#include <gtest/gtest.h>

#include <string>

#include "graphics/draw.h"
#include "graphics/state.h"
#include "graphics/texture.h"
#include "sample/formats/polygons.h"
#include "tests/support/files.h"

struct DrawnGroup {
    int index = 0;
    const RenderState* state = nullptr;
    std::optional<MATRIX> world;
    std::vector<Vertex> vertices;
};

class RecordingDriver : public testing::Test {
protected:
    RecordingDriver();
    ~RecordingDriver() override;

    // A model by way of a file, and its drawable with an identity world matrix.
    std::unique_ptr<PolygonModel> load(const sample::Mesh& mesh);
    Drawable& make_drawable(const sample::Mesh& mesh, const RsdLoadOptions& options = rsd_options_init());
    // 16 x 8 texels, with `rows` palette rows of four colours.
    std::shared_ptr<TextureSet> paletted_texture(int rows);
    std::unique_ptr<SfxBatch> make_batch(BatchKind kind, uint32_t flags = 0, int palette_rows = 1);

    EngineContext& ctx = *eng_context_create();
    GraphicsState gfx;
    TempFolder folder;
    MatrixSet matrices;
    std::unique_ptr<PolygonModel> model;
    std::unique_ptr<Drawable> drawable;

public:
    static inline std::vector<DrawnGroup> groups;
    static inline std::vector<SfxChunk> chunks;
    static inline std::vector<DepthSortItem> sorted;
    static inline std::vector<int> palette_loads;  // the first entry of each
};

// A square of 100 x 100 that faces the eye from depth z.
sample::MeshGroup square(float z, uint32_t colour = COLOUR_WHITE, int blend_mode = 4);
