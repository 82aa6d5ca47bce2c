#pragma once
// Find a sprite by the name that a mod uses. The mod's own sprite of that name comes before the game's. A value that is a
// sprite already is returned as it is.

#include "engine/graphics/sprites.h"

sprite_id mods_sprite_find(const value& name);  // none when there is no such sprite; reports nothing
sprite_id mods_sprite_get(const value& name);   // the same, but a missing one is reported as the mod's mistake

// The same as a value, for `SpriteGet`: it is false, and not "none", when the sprite is missing.
value mods_sprite_value(const value& name);

bool mods_sprite_is_own(sprite_id sprite);  // true when the current mod has loaded it
