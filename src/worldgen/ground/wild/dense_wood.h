#pragma once
// The trees on top of the rock. They are only drawn: nobody can go there. All of them are one batch, which writes depth, so that
// they cover what stands behind them; before people they turn thin.

#include "engine/world/instance.h"
#include "worldgen/ground/wild/wood_places.h"
#include "worldgen/steps/cells.h"

#include <functional>
#include <optional>
#include <vector>

class map_generator;
struct scenery_piece;

class dense_wood : public instance {
public:
    void on_create() override;
    void on_draw() const override;
    // Those in view, without a shader; if `opacity` is given, it tells how opaque each is, or 0 to leave it out.
    void draw_trees(const std::function<double(const scenery_piece&)>& opacity = {}) const;

private:
    struct plant {
        point foot;
        int frame;
        colour tint;
        double over;          // how much nearer than its foot it is drawn
        bool is_old = false;  // one of the large pictures
    };

    using plants = std::vector<plant>;  // from left to right

    class edge;

    static double foot_x(const plant& p) { return p.foot.x; }

    static void plant_tree(
        const map_generator& map, worldgen::cell c, const std::vector<place_in_wood>& places, random_source& looks, plants& row);
    static void plant_before_rock(const map_generator& map, worldgen::cell c, random_source& looks, plants& row);
    static void plant_place(const place_in_wood& place, int row_of_cells, plants& row);
    const plants& plants_in(int row) const;

    mutable std::optional<std::vector<place_in_wood>> places_;
    mutable std::vector<std::optional<plants>> rows_;  // of cells, each planted when it is first seen
};
