#pragma once
// Sprites and sounds that mods put in place of the game's own. The game asks here wherever game data names one.

#include "core/value.h"
#include "engine/graphics/sprites.h"

// What a sprite is looked up for. In the world and in inventories an item has its sprite under its own id.
enum class sprite_map { ingame, inventory, armor, backpack, consumable_animation, weapon_scopes };
constexpr int sprite_map_count = 6;

// What a mod registered, else the game's own of that name, else none.
sprite_id mods_find_sprite(sprite_map map, key name);
asset_id mods_find_sound(key name);

// An item's definition sees its new sprite after `item_compile`.
void mods_register_sprite(sprite_map map, key name, sprite_id sprite);
void mods_register_sound(key name, asset_id sound);
void mods_forget_registered();  // whenever the game data is loaded: mods register again after it

// What mods load from their files lives until they are loaded again.
void mods_keep_sprite(sprite_id sprite);
void mods_keep_sound(asset_id stream);
void mods_free_assets();
