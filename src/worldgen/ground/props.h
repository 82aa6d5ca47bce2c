#pragma once
// Draws still scenery in two batches, props and trees. Once the map or the hub is complete, `bake` copies every such piece into
// the list of engine/world/scenery.h. A piece that blocks stays as an invisible solid, the instance of any other piece is
// destroyed. The batches write depth, so that they and everything that is drawn one by one cover each other rightly. Tree
// crowns fade around the player, the crosshair and NPCs.

#include "engine/graphics/draw.h"
#include "engine/world/instance.h"

#include <vector>

class crowns_in_wind;
struct scenery_piece;

bool is_tree(const scenery_piece& piece);
void draw_piece(const scenery_piece& piece, const crowns_in_wind& wind);

// While it lasts, the tree shader draws only what the gaps take from the crowns, as a thin veil.
struct veil_scope {
    veil_scope();
    ~veil_scope();
    draw_scope scope;
};

class vertex_props : public instance {
public:
    void on_create() override { depth = -1; }
    void on_step() override;
    void on_draw() const override;

    // Gives the tree shader the points around which crowns open: the player, the NPCs that he sees, and maybe the crosshair.
    void set_occluders(double radius, bool crosshair_too) const;
    bool is_near_a_gap(const rectangle& area) const;  // one of the points that were given last

    bool built = false;

private:
    bool room_stands();
    void bake();
    void open_crowns();
    void draw_pieces(bool trees, bool only_at_gaps = false) const;

    // A place where tree crowns fade, so that the player sees an NPC below them. The gap opens and closes as the NPC comes into
    // the player's sight and leaves it. Over an NPC that has died it closes slowly.
    struct crown_gap {
        handle<> who;
        point place;
        double open = 0;
    };

    std::vector<crown_gap> gaps_;
    double players_gap_ = 0;
    int steps_ = 0;
    mutable std::vector<int> seen_;
    mutable std::vector<rectangle> gaps_shown_;
};
