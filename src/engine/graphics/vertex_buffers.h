#pragma once
// Triangles that are built once and drawn often: grass, props, trees, the edges that cast fog.

#include "engine/graphics/textures.h"

#include <cstdint>
#include <memory>
#include <vector>

enum class vertex_layout : std::uint8_t {
    position,  // x, y, z
    scenery,   // x, y, z, two texture coordinates, one more number for the shader
};

// Frees itself with its owner. Drawn in room coordinates, with z as the depth, at the draw state's depth and blending
// settings.
class vertex_buffer {
public:
    vertex_buffer();
    vertex_buffer(vertex_buffer&&) noexcept;
    vertex_buffer& operator=(vertex_buffer&&) noexcept;
    ~vertex_buffer();

    void begin(vertex_layout layout);  // forgets what it held
    void add(float x, float y, float z) { data_.insert(data_.end(), {x, y, z}); }
    void add(float x, float y, float z, float u, float v, float extra) { data_.insert(data_.end(), {x, y, z, u, v, extra}); }
    // Adds two triangles: top left, top right, bottom left, top right, bottom right, bottom left.
    void add_quad(float left, float top, float right, float bottom, float z, float u1, float v1, float u2, float v2, float extra)
    {
        add(left, top, z, u1, v1, extra);
        add(right, top, z, u2, v1, extra);
        add(left, bottom, z, u1, v2, extra);
        add(right, top, z, u2, v1, extra);
        add(right, bottom, z, u2, v2, extra);
        add(left, bottom, z, u1, v2, extra);
    }
    void end();
    void freeze();  // it won't change: the device may keep it where it is fastest
    void free();

    bool built() const { return built_; }
    std::size_t vertices() const { return data_.size() / (layout_ == vertex_layout::position ? 3 : 6); }

    void submit(texture_id page = {}) const;  // as a list of triangles; an empty one draws nothing

private:
    std::vector<float> data_;  // kept, so that a lost device gets it back
    vertex_layout layout_ = vertex_layout::position;
    bool built_ = false, frozen_ = false;
    mutable unsigned buffer_ = 0, array_ = 0;  // names on the device, made when first drawn
    mutable unsigned device_ = 0;              // which device they belong to
};
