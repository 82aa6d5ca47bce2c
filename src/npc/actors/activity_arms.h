#pragma once
// While a person eats, smokes or throws, the gun is hidden, and an instance with moving arms is drawn over the body.

#include "engine/audio/audio.h"
#include "npc/actors/npc.h"

enum class activity { drink, eat, smoke, guitar, work, grenade, count };

// The arms live as long as their NPC is in the activity's state, in its sub-state of the weighted AI, or in the
// action of the tree that started them.
class activity_arms : public instance {
public:
    static void list_fields(field_table& fields);

    void on_create() override;
    void on_step() override;
    void on_draw() const override;

    void keep_to(const npc& owner);  // moves the arms with their owner; called in every frame

    activity doing = activity::drink;
    handle<npc> linked_id;
    int ai_token = 0;  // of the tree's action that plays them; 0 for the older AI

private:
    void puff_smoke() const;

    std::optional<sound_emitter> emitter_sound;  // only a guitar has one
};

// The code that creates it also sets the sprite of the throw and the fields below.
class arms_grenade : public activity_arms {
public:
    static void list_fields(field_table& fields);

    void on_animation_end() override;

    item_id grenade_id = no_item;
    point target;
    faction_id faction = "";
};

activity_arms& npc_create_animation(npc& self, activity kind);  // creates the arms, and hides the gun
void npc_arms(npc& self, npc_state state, activity kind);       // does the same, and enters the state

// Run one frame of an activity. Each time its animation ends, the activity may end too, by chance.
void npc_arms_animation(npc& self, activity kind);  // for the weighted AI: sets `state_finito`
void npc_state_arms(npc& self, activity kind);      // for the states: enters the next one, also when the NPC notices somebody

bool guitar_is_played();  // true while any NPC that is awake plays
