#pragma once
// The player's base in the bunker: seven slots, and twelve kinds of modules to put into them. A level belongs to the kind of
// module, and stays when the module is taken out.

#include "engine/graphics/sprites.h"

#include <optional>
#include <string>
#include <string_view>

// Saves, screens and mods know them by number.
enum class base_component : int {
    none = -1,  // in a free slot
    not_a_base,
    med_station,
    storage,
    bed,
    kitchen,
    recycling,
    gym,
    shooting_range,
    forge,
    scavenger,
    garden,
    ammo,
    workshop
};
constexpr int base_module_count() { return 13; }  // with `not_a_base`
constexpr int base_slot_count = 7;                // the first always holds the storage

std::optional<base_component> base_find_component(std::string_view name);  // for names from outside
std::string_view base_component_to_name(base_component module);

void base_reset();           // nothing built but the first storage
void base_load();            // from the slot
void save_skill_and_base();  // stores the skills as well

// Both work in the hub only, and tell the player why they don't elsewhere. They save at once.
bool base_install(base_component module, int slot, bool announce = true);  // into a free slot
bool base_uninstall(int slot);

// A slot or a module that doesn't exist is fatal.
base_component base_get_module(int slot);
bool base_get_free(int slot);
bool base_get_occupied(int slot);
std::optional<int> base_find_slot(base_component module);

bool base_module_get_installed(base_component module);
int base_module_get_level(base_component module);
int base_module_get_max_level(base_component module);
bool base_is_complete();                                       // every module has its highest level
void base_module_set_level(base_component module, int level);  // up to its maximum; the slots show it from the next frame on

// In the player's language.
std::string base_module_get_name(base_component module);
std::string base_module_get_description(base_component module);
std::string base_module_get_description_level(base_component module);  // of its level, and of the next
sprite_id base_module_get_sprite(base_component module);
