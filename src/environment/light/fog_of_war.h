#pragma once
// What the player can't see is darker: the ground behind walls, and everything outside a cone towards the aim.

#include "engine/graphics/surfaces.h"
#include "engine/graphics/vertex_buffers.h"
#include "engine/world/instance.h"

constexpr double fow_minimun_dis = 35;  // nearer than this everything counts as seen

// The player sees the triangle between his own position and these two corners.
struct view_cone {
    double angle_fow = 90;
    point corner_1, corner_2;
};
const view_cone& field_of_view();

// Called after the player was moved far, when a locked door was opened, and when the map of a raid is complete. With 0 the fog is
// rebuilt before the call returns.
void fog_of_war_rebuild(int in_frames = 1);

// The player creates it.
class fog_setup : public instance {
public:
    void on_create() override;
    void on_timer(int number) override;
    void on_end_step() override;
    void on_draw() const override;

    bool fog_of_war = false;  // the setting, as of the last build

private:
    void build_occluders();
    static void soften(const owned_surface& sharp, owned_surface& soft, double reach, colour tint, double alpha);

    vertex_buffer occluders_;
    mutable owned_surface surface_shadow_, surface_soft_;
};

// For developers: shows the plain walls of its room.
class make_solid_visible : public instance {
public:
    void on_create() override { set_timer(0, 10); }
    void on_timer(int) override;
};
