#pragma once
// Still scenery in two batches. Once the room stands, props and trees move from instances into the list of scenery.h: those that
// block stay as unseen solids, the others end as instances. The batches write depth, so that they and everything that is drawn
// one by one cover each other rightly. Tree crowns fade around the player, the crosshair and NPCs.

#include "engine/world/instance.h"

#include <vector>

class vertex_props : public instance {
public:
    void on_create() override { depth = -1; }
    void on_step() override;
    void on_draw() const override;

    bool built = false;

private:
    bool room_stands();
    void bake();
    void open_crowns();
    void set_occluders() const;
    void draw_pieces(bool trees) const;

    // Where a crown lets somebody be seen. It opens and closes with the sight of that NPC, and slowly over one who has died.
    struct crown_gap {
        handle<> who;
        point place;
        double open = 0;
    };

    std::vector<crown_gap> gaps_;
    int steps_ = 0;
    mutable std::vector<int> seen_;
};
