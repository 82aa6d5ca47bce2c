#pragma once
// Everything that can be looted: boxes, shelves, crystals, bodies, and piles of what the player threw away. A container fills
// itself two frames after it was made, so its creator has the rest of the frame to say what it is:
//
//     container& body = container_create(position(), key("bandit_rookie_normal"));
//     body.arma_drop = weapon;
//
// Most kinds below `chest_general` only say which type the container starts with; container_kinds.h has the others. The
// contents are stored in the database "all loot", in a section for each container.

#include "engine/world/instance.h"
#include "items/loot.h"
#include "items/mod_container.h"

#include <string>
#include <vector>

class container : public instance {
public:
    static void list_fields(field_table& fields);

    void on_create() override;
    void on_timer(int number) override;
    void on_step() override;

    void generate_loot();         // once; the timer calls it
    void lie_as(sprite_id dead);  // a body shows the dead from its first frame on
    std::string name() const;     // as the player reads it

    key tipo;                     // the chest type
    std::string name_chest;       // a key of the language tables, in place of the type's name
    sprite_id chest_sprite;       // in place of the type's
    bool already_looted = false;  // the player has opened it; perhaps he took nothing
    bool loot_generation_started = false;

    // The equipment of the dead, for a body.
    bool create_item_in_chest = true;  // false: nothing of the equipment, and most of the rest is spoilt
    item_id arma_drop = no_item, ammo_drop = no_item, armor_drop = no_item, backpack_drop = no_item;
    double armor_dur = 100;
    ref<record> mod_container = loot_mod_cont_create();  // the attachments of `arma_drop`
    ref<array> extra_items = make_ref<array>();          // stacks that were carried: laid out first, never spoilt
    bool strip_equipment = false, strip_weapon = false, strip_armor = false, strip_backpack = false;
    bool armor_rolled = false;  // it is drawn already whether `armor_drop` is ruined; `strip_armor` removes a ruined one
    key chest_npc_id;
    value chest_faction = 0;
    instance_id id_of_the_killer;

    bool crow_spawned = false;
    int timer_visible = 0, timer_visible_max = 30;  // frames out of the player's sight, and how many before it fades
    double a_gain = 0.1;

protected:
    enum timer : int { timer_generate, timer_of_kind };

private:
    void look_for_crow();
    void fade();

    double crow_time_ = 0;  // ms of unpaused_milliseconds()
    key resolved_type_;     // the type for which `draws_crows_` was worked out
    bool draws_crows_ = false;
};

container& container_create(point at, key type);

// A pile of the type "discard" with these very stacks, which keep their cells.
container& container_create_discard(point at, ref<array> stacks);
// A pile of this one stack at the local player's feet. Null, and nothing happens, without a player.
container* container_drop_at_feet(const loot& stack);

// The stored list itself: a change to its stacks is a change of the contents. A new empty list when there is none.
ref<array> container_get_items(instance_id which);
void container_set_items(const instance& which, ref<array> stacks);
void container_forget_items(instance_id which);

// These depend on the difficulty: the chance in percent that armour is left on a body, its condition there, and the chance that
// an NPC has its backpack at all.
struct durability_range {
    double minimum, maximum;
};
double armor_get_chance_to_drop(item_id armor);
durability_range armor_get_durability_on_drop(item_id armor);
double backpack_get_chance_to_drop(item_id backpack);
