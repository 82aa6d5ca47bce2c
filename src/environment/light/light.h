#pragma once
// Lights take darkness away where they stand and shine in their colour. They draw nothing themselves: the light controller does.
//
//     create_light("weapon_shoot", muzzle);
//     create_as<light_enemy_torch>(kind_by_name("light_enemy_torch"), position()).id_linked = *this;

#include "engine/world/instance.h"

#include <optional>

class light : public instance {
public:
    enum timer : int { timer_apply_kind, timer_shrink, timer_end, timer_colour };
    static void list_fields(field_table& fields);

    void on_create() override;
    void on_timer(int number) override;
    void on_step() override;

    // A row of light_kinds.cpp. It fills the fields below one frame after the creation, so the creator may still change it.
    key light_id{"none"};
    std::optional<colour> own_color;  // takes the place of the row's

    sprite_id light_sprite;
    double scale_start = 0, scale = 0, light_direction = 0;
    double alpha_togliere = 0, alpha_mettere = 1;  // how much darkness it takes away, and how much of its colour it adds
    bool shines = true;
    colour light_color = 0xffffff;
    double flickering_amount = 0, flickering_range = 0;
};

light& create_light(std::string_view light_id, point place);

// The faint light by which the player sees without any lamp.
class light_general : public light {
public:
    static void list_fields(field_table& fields);
    void on_end_step() override;

    handle<> follow_id;
};

// A lamp on the head: it points where its wearer aims.
class light_torch : public light_general {
public:
    void on_end_step() override;
};

// The torch of an NPC, which fades and ends with him.
class light_enemy_torch : public light {
public:
    static void list_fields(field_table& fields);
    void on_end_step() override;

    handle<> id_linked;
};

// A light that is fixed to a vehicle, and ends with it.
class light_mounted : public light {
public:
    void on_end_step() override;

    handle<> carrier;
    point offset;
};
light& mount_light(std::string_view light_id, instance& carrier, point offset);

// The light of a wraith. It belongs to the one at whose place it was created, and ends with it.
class light_wraith : public light {
public:
    void on_step() override;

private:
    void find_wraith();

    handle<> wraith_;
};

// The light of a spark, or of a fire wraith that died. It shines, shrinks and ends.
class light_dying : public light {
public:
    void on_create() override;
    void on_timer(int number) override;
    void on_step() override;

private:
    int shrinking_frames_ = 0;
    bool shrinks_ = false;
};
