#pragma once
// The definitions of all items. Each is a record of the game data, which mods may change through `item_set`. The game itself
// reads structs that are compiled from the record.
//
//     if (item_ammo_get_pen(stack.item()) > item_armor_get_class(worn) * 10)
//
// The getters stand in items/item_getters.h, items/weapons.h and items/attachments.h.

#include "items/item_parts.h"

#include <tuple>

struct item_definition {
    key id;
    ref<record> data;
    basic_part basic;
    sprite_id sprite_ingame, sprite_inv;  // those of a mod, if it replaced them
    std::tuple<std::optional<ammo_part>, std::optional<armor_part>, std::optional<backpack_part>,
        std::optional<base_upgrade_part>, std::optional<cassette_part>, std::optional<consumable_part>,
        std::optional<container_part>, std::optional<document_part>, std::optional<grenade_part>, std::optional<headset_part>,
        std::optional<injector_part>, std::optional<key_part>, std::optional<medicine_part>, std::optional<repair_part>,
        std::optional<weapon_part>, std::optional<weapon_mod_part>, std::optional<laser_part>, std::optional<torch_part>>
        parts;
    bool complete = true;  // false when it lacks a part that its category needs, or a calibre; then no table offers it

    template <typename Part> const Part* part() const
    {
        if constexpr (std::is_same_v<Part, basic_part>) {
            return &basic;
        } else {
            const auto& found = std::get<std::optional<Part>>(parts);
            return found ? &*found : nullptr;
        }
    }
};

void items_load(struct gamedata_table& items);  // compiles the definitions, after the game data was loaded
void items_forget();

// Both stay valid until the game data is loaded again.
const item_definition* item_find(item_id id);                            // null for an unknown id
const item_definition& item_get(item_id id);                             // fatal for an unknown id
template <typename Part> const Part& item_part(item_id id);              // fatal without the part, too
template <typename Part> const Part* item_part_of_category(item_id id);  // null for no item and for any other category

inline bool item_exists_in_db(item_id id) { return item_find(id) != nullptr; }
const std::vector<key>& item_ids();  // sorted, with those that mods made at the end
unsigned item_revision();            // grows with each change to a definition, so that caches notice it

key item_get_category(item_id id);  // "none" for no item
bool item_fits_category(item_id id, std::string_view category);
std::string item_get_name(item_id id);  // in the player's language
ref<record> item_get_struct(item_id id);
double item_get_weight(item_id id);  // of one unit

sprite_id item_get_sprite_ingame(item_id id);
sprite_id item_get_sprite_inv(item_id id);  // its size in cells of 16 px is the room that the item takes
void item_draw(item_id id, double x, double y, double scale = 4);

bool item_is_compatible(item_id a, item_id b);  // an attachment or ammunition and its weapon, in either order
bool item_ammo_fits_weapon(item_id ammo, item_id weapon);

// For mods. An incomplete definition is logged, and its missing fields have the values of item_parts.h.
void item_add(key id, ref<record> data);  // replaces the item if there is one
void item_set(item_id id, std::string_view part, std::string_view field, const value& content);  // adds a missing part
void item_compile(item_id id);  // after a change to the record itself

[[noreturn]] void item_error_unknown(item_id id);
[[noreturn]] void item_error_without(item_id id, std::string_view what);

template <typename Part> const Part& item_part(item_id id)
{
    const Part* const part = item_get(id).template part<Part>();
    if (!part)
        item_error_without(id, Part::part_name);
    return *part;
}

template <typename Part> const Part* item_part_of_category(item_id id)
{
    const item_definition* const item = item_exists(id) ? &item_get(id) : nullptr;
    return item && item->basic.category == Part::guard_category ? item->template part<Part>() : nullptr;
}
