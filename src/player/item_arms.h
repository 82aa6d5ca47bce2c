#pragma once
// The arms of a player who eats, drinks, smokes, dresses a wound or throws a grenade. They replace the weapon in his hands and
// apply what the item does. When the trigger cancels the use, the item goes back to the inventory, except for medicine.

#include "engine/audio/audio.h"
#include "engine/world/instance.h"
#include "items/loot.h"

class player;

struct nourishment {
    double energy = 0, thirst = 0, fatigue = 0, radiation = 0;

    void give_to(player& who) const;
};

class class_player_arms {
public:
    class_player_arms(player& owner, const loot& unit, sprite_id animation);

    void func_step();
    void func_draw() const;
    void func_destroy();
    void cancel();  // food and grenades go back to the inventory, medicine is spent

    bool is_medication() const;
    bool is_grenade() const;
    int medication_frames_left() const { return medication_frames_; }

    ::item_id item_id;
    bool destroyed = false;  // the use is over
    nourishment reward;      // given at the end

private:
    static void enter_state(player& who);
    void apply_medication(player& who) const;
    void finish_medication(player& who);
    void blow_smoke(const player& who) const;
    void advance(player& who);
    void func_animation_end(player& who);
    void throw_grenade(const player& who) const;

    handle<player> follow_id_;
    loot unit_;  // stays in the inventory until it is eaten, thrown or put back; medicine is spent when its use begins
    sprite_id sprite_;
    const struct arms_animation* animation_;
    voice sound_;  // of the meal
    double frame_ = 0, speed_ = 0.5;
    int frames_to_state_ = 3, medication_frames_ = 0;
    int loops_ = 0;
    double player_bleed_ = 0, skill_multiplier_ = 1;
};

bool player_is_medicating(const player& who);
void player_stop_using_item(const player& who);  // cancels the use of an item, if there is one
// Saves the vitals when the player is in the hub and uses nothing, so that no saved game lacks both an item and its effect.
void player_save_item_effect();
void set_state_after_consumable(player& who);
