#pragma once
// The base of all scenery, plain walls included. A frame after its creation scattered scenery is checked against the map, and
// every piece takes its looks from its row of the decor table.

#include "engine/world/instance.h"

#include <optional>

class decor : public instance {
public:
    enum timer { timer_finish, timer_after_finish, first_free_timer };

    void on_create() override;
    void on_timer(int number) override;
    void on_destroy() override;
    static void list_fields(field_table& fields);
    void fix_frame(int number);  // instead of one by chance

    int decor_id = 0;  // its row of the decor table; without one it keeps its kind's sprite
    bool need_to_check = true;
    bool scattered = false;         // by the generator, not placed by a designer
    bool decor_randomised = false;  // frame and mirroring are chosen
    double my_height = 25;          // decides whether thrown things fly over it

    // When it is set, the piece's depth is -y + bake_z_offset. Otherwise the lower edge of the sprite gives the depth.
    std::optional<double> bake_z_offset;
    // When the props are batched (ground/props.h), a solid becomes invisible and a piece of engine/world/scenery.h shows its
    // sprite. This is the number of that piece, or -1. The piece is removed when the solid is destroyed.
    int baked_piece = -1;

private:
    bool passes_check();  // decor_check.cpp
    void radiate() const;

    // decor_looks.cpp
    void finish();
    sprite_id sprite_drawn_from() const;
    void randomise();
    void choose_frame();

    int drawn_ = -1;  // by chance, for choose_frame(); -1 while the frame is fixed
};

// How far the ground that a piece covers reaches below its origin. Broken concrete, bricks, barrels and sandbags are drawn a
// little past their ground, so that one sees where they stop people; they cover and radiate no more for it.
double ground_below_origin(const sprite_facts& picture);

// Does scenery stand on any of these pixels? Sleeping and batched pieces count.
bool decor_stands_in(const rectangle& corners);

// Creates the scenery of that row, without a check whether it suits the place. An id without a row is fatal.
decor& place_obj_map(int decor_id, point at);

// The kind and the sprite of a row of the decor table; none when there is no such row.
kind_id decor_obj(int decor_id);
sprite_id decor_sprite(int decor_id);
