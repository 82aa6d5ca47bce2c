#pragma once
// Sprites and sounds with which mods replace those of the game. The game looks here for most of the sprites and sounds that its
// game data names.

#include "core/value.h"
#include "engine/graphics/sprites.h"

// The purpose for which a sprite is needed. Each has a table of its own. `ingame` and `inventory` go by the item's id.
enum class sprite_map { ingame, inventory, armor, backpack, consumable_animation, weapon_scopes };
constexpr int sprite_map_count = 6;

// Returns the sprite or sound that a mod has registered under this name, else the game's own one, else none.
sprite_id mods_find_sprite(sprite_map map, key name);
asset_id mods_find_sound(key name);

// Replace a sprite or sound. To show an item's new sprite, the game also needs a call of `item_compile` for that item.
void mods_register_sprite(sprite_map map, key name, sprite_id sprite);
void mods_register_sound(key name, asset_id sound);
void mods_forget_registered();  // called before the game data is loaded; mods register again after that

// Sprites and sounds that mods have loaded from files are kept until the mods are loaded again.
void mods_keep_sprite(sprite_id sprite);
void mods_keep_sound(asset_id stream);
void mods_free_assets();
