#pragma once
// Scenery with a small rule of its own. What hangs on quests stands in quest_props.h.

#include "engine/audio/audio.h"
#include "worldgen/objects/decor.h"

// These three turn see-through when they would hide somebody.
class outpost_wall : public decor {
public:
    void on_step() override;
};

class swamp_tree : public decor {
public:
    void on_step() override;
};

class snowy_tree : public decor {
public:
    void on_create() override;
    void on_timer(int number) override;

private:
    static constexpr int timer_look = first_free_timer;
    bool hides_something() const;
};

// Lies flat or towers over the ground, so that its lower edge is the wrong measure for its depth.
class set_back_prop : public decor {
public:
    void on_create() override;
};

class fly_blown_bodies : public set_back_prop {
public:
    void on_create() override;
};

// One of an army's dead, in any of its uniforms.
class faction_corpse : public decor {
public:
    static void list_fields(field_table& fields);
    void on_timer(int number) override;

    asset_id corpse_sprite;
};

// The junk trader can be heard through it.
class junk_manhole : public set_back_prop {
public:
    void on_create() override;
    void on_timer(int number) override;

private:
    static constexpr int timer_mutter = first_free_timer;
};

// Comes with two containers and the wraith that guards them.
class radio_tower : public instance {
public:
    void on_create() override;
};

class campfire : public instance {
public:
    void on_create() override;
    void on_step() override;

private:
    point hearth() const;

    sound_emitter crackling_;
};

// Leaves a container, or more often nothing.
class chest_spawner : public instance {
public:
    void on_create() override;
    void on_timer(int) override { destroy(*this); }
};
