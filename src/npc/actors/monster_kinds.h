#pragma once
// The classes of monsters that need more than a definition and a row in monster.cpp, and of what two of them leave behind.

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

    sprite_id sprite_pawing_;  // drawn in place of the living boar's
};

// The living boar. It slides farther past its prey than the zombie, and grunts at short intervals.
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

// An infestation at the port, which comes with a guard of ghouls.
class port_nest : public monster {
public:
    void on_create() override;
};

// A wraith isn't a drawn body but particles and a light. Its mask says where it can be hit.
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

// The body of a ghoul that died by the lighthouse. It can't be looted. When there are too many, some disappear.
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
