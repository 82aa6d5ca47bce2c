/*
 * Lets mods put sprites and sounds in place of the game's own. A lookup tries the mods' table
 * first and then the game. The tables of names and the lists of loaded files are emptied
 * separately, by mods_forget_registered and mods_free_assets.
 */
#include "mods/mod_assets.h"

#include "core/find.h"
#include "core/lifetime.h"
#include "engine/audio/audio.h"

#include <array>
#include <unordered_map>
#include <vector>

namespace {

struct asset_registers {
    // Keyed by the address of the text and not by its characters, so equal names must share one
    // text.
    std::array<std::unordered_map<const shared_text*, sprite_id>, sprite_map_count> sprites;
    std::unordered_map<const shared_text*, asset_id> sounds;
    std::vector<sprite_id> loaded_sprites;
    std::vector<asset_id> loaded_sounds;
};
run_state<asset_registers> registers;

// The last purpose has the value 5, so a new one also needs a larger sprite_map_count.
auto& sprites_of(sprite_map map) { return registers->sprites[static_cast<std::size_t>(map)]; }

}

sprite_id mods_find_sprite(sprite_map map, key name)
{
    const auto* found = find_in(sprites_of(map), name.text());
    return found ? *found : sprite_by_name(name.view());
}

asset_id mods_find_sound(key name)
{
    const auto* found = find_in(registers->sounds, name.text());
    return found ? *found : sound_by_name(name.view());
}

void mods_register_sprite(sprite_map map, key name, sprite_id sprite) { sprites_of(map)[name.text()] = sprite; }
void mods_register_sound(key name, asset_id sound) { registers->sounds[name.text()] = sound; }

void mods_forget_registered()
{
    registers->sprites = {};
    registers->sounds.clear();
}

void mods_keep_sprite(sprite_id sprite) { registers->loaded_sprites.push_back(sprite); }
void mods_keep_sound(asset_id stream) { registers->loaded_sounds.push_back(stream); }

void mods_free_assets()
{
    // The list is emptied before the loop, so a second call doesn't free a sprite again. The name
    // tables keep their entries.
    for (const sprite_id sprite : std::exchange(registers->loaded_sprites, {}))
        free_sprite(sprite);
    for (const asset_id sound : std::exchange(registers->loaded_sounds, {}))
        free_stream(sound);
}
