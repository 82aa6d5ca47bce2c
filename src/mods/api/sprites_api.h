#pragma once
// How a mod names a sprite: its own of that name comes first, then the game's. A sprite itself stands for itself.

#include "engine/graphics/sprites.h"

sprite_id mods_sprite_find(const value& name);  // none when there is no such sprite, without a word
sprite_id mods_sprite_get(const value& name);   // the same, but a missing one is reported as the mod's mistake

// What `SpriteGet` answers: the sprite, or false after the report.
value mods_sprite_value(const value& name);

bool mods_sprite_is_own(sprite_id sprite);  // the current mod has loaded it
