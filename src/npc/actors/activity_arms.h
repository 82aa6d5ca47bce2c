#pragma once
// While a person eats, smokes or throws, the gun is hidden and a pair of arms plays over the body.

#include "engine/audio/audio.h"
#include "npc/actors/npc.h"

enum class activity { drink, eat, smoke, guitar, work, grenade };

// The arms live as long as their NPC is in the activity's state, in its sub-state of the weighted AI, or in the
// action of the tree that started them.
class activity_arms : public instance {
public:
    static void list_fields(field_table& fields);

    void on_create() override;
    void on_step() override;
    void on_draw() const override;

    void keep_to(const npc& owner);  // once a frame

    activity doing = activity::drink;
    handle<npc> linked_id;
    int ai_token = 0;  // of the tree's action that plays them; 0 for the older AI

private:
    void puff_smoke() const;

    std::optional<sound_emitter> emitter_sound;  // of the guitar
};

// Its creator gives it the sprite of the grenade's throw, and the rest.
class arms_grenade : public activity_arms {
public:
    static void list_fields(field_table& fields);

    void on_animation_end() override;

    item_id grenade_id = no_item;
    point target;
    faction_id faction = "";
};

activity_arms& npc_create_animation(npc& self, activity kind);  // and hides the gun
void npc_arms(npc& self, npc_state state, activity kind);       // and enters the state

// One frame of an activity, which ends by chance when the animation does.
void npc_arms_animation(npc& self, activity kind);  // for the weighted AI: sets `state_finito`
void npc_state_arms(npc& self, activity kind);      // for the states: leads to the next one, also when somebody comes

bool guitar_is_played();  // by anybody awake
