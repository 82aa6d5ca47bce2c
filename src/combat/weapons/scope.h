#pragma once
// Aiming through an optic, that is a scope with a picture of its own.

#include "engine/world/instance.h"
#include "items/item_id.h"

class player;

void player_handle_scope_aiming(player& self);  // called last in the move state
bool player_has_slug_ammo();
item_id scope_in_hand(const player& self);  // an optic or another sight; "no_item" without one

// Blacks out all but the scope's image. Its position is the scope point, which trails the cursor.
class surface_aim : public instance {
public:
    static void list_fields(field_table& fields);

    void on_create() override;
    void on_step() override;
    void on_end_step() override;
    void on_draw() const override;

    bool display_scope = false;
    double animation_pos = 0;  // of the fade-in, 0 to 1

private:
    void draw_marks(point half_size, colour reticle, double opacity) const;

    double effectiveness_ = 1;  // of a shot at the scope point
    bool beyond_range_ = false;
    double alpha_dot = 1, alpha_factor = 1;  // the pulse of the beyond-range mark
};
surface_aim* scope_view();  // null in rooms without one

// A short animation at the scope point, which ends by itself.
class aim_pointer_ani : public instance {
public:
    void on_create() override;
    void on_step() override;
    void on_animation_end() override;
};

// The cartridge that leaves the HUD's ammunition counter. Its creator sets the sprite and the place, in a GUI of 480 x 270.
class ammo_counter_fired : public instance {
public:
    void on_create() override;
    void on_animation_end() override;
    void on_draw() const override {}
    void on_gui_draw() const override;

    double dx = 0, dy = 0;
};
