#pragma once
// Draws still scenery in two batches, props and trees. Once the map or the hub is complete, `bake` copies every such piece into
// the list of engine/world/scenery.h. A piece that blocks stays as an invisible solid, the instance of any other piece is
// destroyed. The batches write depth, so that they and everything that is drawn one by one cover each other rightly.

#include "engine/world/instance.h"
#include "worldgen/ground/wild/tree_thinning.h"

#include <map>
#include <vector>

class crowns_in_wind;
struct scenery_piece;

bool is_tree(const scenery_piece& piece);
void draw_piece(const scenery_piece& piece, const crowns_in_wind& wind);

class vertex_props : public instance {
public:
    void on_create() override { depth = -1; }
    void on_step() override;
    void on_draw() const override;

    bool built = false;
    tree_thinning thinning;

private:
    bool room_stands();
    void bake();
    void thin_trees();
    void draw_props() const;
    void draw_trees() const;

    int steps_ = 0;
    std::map<int, double> thin_trees_;  // by their numbers in the scenery, how thin they are now: from 0 to 1
    std::vector<int> in_view_;
    mutable std::vector<int> seen_;
};
