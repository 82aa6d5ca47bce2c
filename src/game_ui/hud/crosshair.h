#pragma once
// The mark that shows the aim point: the weapon's spread, how well it reaches that far, and whether a wall is in the way. On
// screens it is the pointer. Its kind is `mouse`.

#include "engine/world/instance.h"

class player;

class crosshair : public instance {
public:
    static constexpr int pointer_frame = 4, aim_frame = 8;

    static void list_fields(field_table& fields);

    void on_create() override;
    void on_step() override;
    void on_end_step() override;
    void on_draw() const override {}  // or its mark would also lie in the room, below every screen
    void on_gui_draw() const override;
    void on_gui_end() const override;

    double previous_x = 0, previous_y = 0;   // before this frame's step
    bool linea_libera_gun_mouse = true;      // no wall between it and the muzzle
    double alpha_dot = 1, alpha_factor = 1;  // the pulse of the beyond-range mark

private:
    void measure_spread(const player& who);
    void draw_spread(point at) const;

    double tick_offset_ = 0;    // px from the centre
    double effectiveness_ = 1;  // of a shot at this distance, 0 to 1
    bool beyond_range_ = false;
};

crosshair* the_crosshair();  // null in the menu
