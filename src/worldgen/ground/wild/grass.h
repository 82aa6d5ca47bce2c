#pragma once
// The grass of a raid, swaying in the wind. Only the regions around the view have vertex buffers.

#include "engine/graphics/vertex_buffers.h"
#include "engine/world/instance.h"
#include "worldgen/ground/wild/grass_scatter.h"

#include <map>

class vertex_grass : public instance {
public:
    void on_create() override;
    void on_draw() const override;

    const worldgen::grass_regions& regions() const { return regions_; }

private:
    void set_wind_uniforms() const;
    const vertex_buffer& buffer_of(int column, int row) const;

    std::vector<sprite_id> images_;
    worldgen::grass_regions regions_;
    mutable std::map<std::pair<int, int>, vertex_buffer> buffers_;  // by column and row
    mutable int lying_in_grass_ = 0;                                // bodies, bags and the like, when the buffers were made
};
