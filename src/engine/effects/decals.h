#pragma once
// Marks that stay on the ground until the room ends: blood, debris, scorches. Each room with a controller has one map, over the
// snow and under the shadows. The marks are painted into one surface, so drawing them costs the same whatever their number.

#include "core/grid.h"
#include "engine/graphics/room_pictures.h"
#include "engine/graphics/sprites.h"
#include "engine/world/depth_pictures.h"

#include <vector>

class decal_map final : public depth_picture {
public:
    decal_map(double room_width, double room_height);

    void stamp(sprite_id sprite, double frame, point at, double x_scale = 1, double y_scale = 1, double angle = 0,
        colour tint = rgb(255, 255, 255), double alpha = 1);
    std::size_t count() const { return marks_.size(); }

    bool shows_anything() const override { return !marks_.empty(); }
    void draw() override;

private:
    struct mark {
        sprite_id sprite;
        float frame, x, y, x_scale, y_scale, angle, alpha;
        colour tint;
        rectangle area;  // in which it surely lies
    };
    void paint(const rectangle& area, std::size_t first) const;

    std::vector<mark> marks_;  // all of them: a lost chunk of the surface is stamped again
    std::size_t drawn_ = 0;    // so many are painted; the later ones wait for the next draw phase
    grid<char> touched_;       // by chunk: 1 when a mark touches it
    room_picture picture_;
};
