#pragma once
// The kinds of monsters that are more than a definition and a row of habits, and what their deaths leave.

#include "npc/actors/monster.h"

namespace monsters {

class wolf : public monster {
public:
    void on_step() override;
};

class zombie_boar : public monster {
public:
    static void list_fields(field_table& fields);
    void on_create() override;
    void on_end_step() override;

    sprite_id sprite_frenata;

protected:
    sprite_id shown_sprite() const override;

    sprite_id sprite_pawing_;  // in place of the living boar's
};

// Slides farther, and is never silent for long.
class boar : public zombie_boar {
public:
    static void list_fields(field_table& fields);
    void on_create() override;
    void on_step() override;

    int sound_attack_timer = 0, sound_attack_timer_max = 90;
};

class rabbit : public monster {
public:
    void on_create() override;
};

class crow : public monster {
public:
    void on_create() override;
    void on_end_step() override;
    void on_destroy() override { npc::on_destroy(); }  // no carcass
};

class ghoul : public monster {
public:
    void on_step() override;

private:
    npc_key definition() const override;
};

class spider : public monster {
public:
    void on_step() override;
};

class big : public monster {
public:
    void on_create() override;
};

// Comes with a guard of ghouls.
class port_nest : public monster {
public:
    void on_create() override;
};

// A wraith has no picture: it is particles and a light, around a mask.
class electric_wraith : public monster {
public:
    void on_create() override;
    void on_step() override;
};

class fire_wraith : public monster {
public:
    void on_create() override;
    void on_step() override;
    void on_destroy() override;
};

class violet_crystal : public monster {
public:
    void on_create() override;
    void on_step() override;
    void on_destroy() override;
};

// A ghoul by the lighthouse, only to be looked at. When there are too many, some go.
class ghoul_dead : public instance {
public:
    void on_create() override;
    void on_timer(int) override;
};

class wraith_fire_dead : public instance {
public:
    void on_create() override { set_timer(0, 60); }
    void on_timer(int) override { destroy(id()); }
    void on_step() override;
};

}
