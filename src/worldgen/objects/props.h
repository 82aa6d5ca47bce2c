#pragma once
// Scenery with a small rule of its own. Scenery that follows the quests is in quest_props.h.

#include "engine/audio/audio.h"
#include "worldgen/objects/decor.h"

// These three become half transparent when they would hide the player. The trees also do so over NPCs and containers.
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

// Scenery that lies flat or towers over the ground, so that its depth can't be taken from its lower edge.
class set_back_prop : public decor {
public:
    void on_create() override;
};

class fly_blown_bodies : public set_back_prop {
public:
    void on_create() override;
};

// A dead member of a faction, in one of its uniforms at random.
class faction_corpse : public decor {
public:
    static void list_fields(field_table& fields);
    void on_timer(int number) override;

    asset_id corpse_sprite;
};

// A manhole through which the junk trader can be heard.
class junk_manhole : public set_back_prop {
public:
    void on_create() override;
    void on_timer(int number) override;

private:
    static constexpr int timer_mutter = first_free_timer;
};

// Creates two containers beside itself, and the wraith that guards them.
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

// A marker that creates a container in a fifth to a quarter of all cases.
class chest_spawner : public instance {
public:
    void on_create() override;
    void on_timer(int) override { destroy(*this); }
};
