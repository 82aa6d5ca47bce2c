#pragma once
// The shadows of everything that never moves, painted once for the whole room and laid over its floor. The dead soil around
// anomalies lies below them, and what shines on the ground by day lies on top.

#include "engine/graphics/room_pictures.h"
#include "engine/world/instance.h"

#include <memory>

class object_shadow : public instance {
public:
    void on_create() override;
    void on_timer(int) override { can_draw_surface = true; }
    void on_draw() const override;

    void repaint();

    bool can_draw_surface = false;  // true once the room is complete

private:
    std::unique_ptr<room_picture> shadows_;
};

// Called after something that casts such a shadow was added, removed or moved: furniture of the hub, a door, a gate.
void repaint_static_shadows();
