/*
 * Loads a mod's images as sprites and resolves sprite names for scripts and for other code. load
 * keeps two tables of the current mod: loaded_sprites, by source and settings, so that a repeated
 * call finds the same sprite, and sprites, by the name that the script chose. Lookups build on
 * each other: own_sprite sees the mod's names only, mods_sprite_find adds the game's, and
 * mods_sprite_get also reports a miss. Measuring and setting the speed are limited to the mod's
 * own sprites, while the origin can be changed on the game's too.
 */
#include "mods/api/sprites_api.h"

#include "core/find.h"
#include "engine/graphics/images.h"
#include "engine/graphics/sprite_speed.h"
#include "foundation/helpers.h"
#include "mods/api/mod_api.h"
#include "mods/mod_assets.h"
#include "mods/mod_data.h"
#include "mods/mod_warnings.h"

#include <algorithm>
#include <cmath>

namespace {

// Limits a sprite's origin or speed. Positions and frame numbers of instances are calculated with these, and must stay finite.
double within_reason(const value& given)
{
    constexpr double limit = 16384;  // the longest side of an image
    const double number = given.number();
    // NaN needs its own case, because clamp would hand it back unchanged. Infinity becomes 16384,
    // and -20000 becomes -16384.
    return std::isnan(number) ? 0 : std::clamp(number, -limit, limit);
}

// Silent on a miss, since mods_sprite_find still has the game's sprites to try. Code that runs
// outside a mod finds nothing here.
sprite_id own_sprite(const value& name)
{
    const ModData* const mod = mods_current();
    if (!mod)
        return no_sprite;
    const auto* found = find_in(mod->sprites, to_text(name));
    return found ? *found : no_sprite;
}

sprite_id required_own_sprite(const value& name)
{
    const sprite_id sprite = own_sprite(name);
    if (!sprite)
        mods_report_misuse(concat("does not have a sprite named \"", name, "\""));
    return sprite;
}

value load(const value&, arguments given)
{
    const value name = argument(given, 0), path = argument(given, 1);
    const auto refuse = [&](std::string_view reason) {
        mods_report_misuse(concat("failed to load sprite: \"", path, "\"\n\n", reason));
        return value("");
    };
    const std::optional<std::string> file = mods_resolve_file(path.text());
    if (!file)
        return refuse("File not found.");

    const int frames = argument(given, 2).whole(1);
    const bool remove_back = argument(given, 3).truthy();
    // The origin isn't part of the source key below: loading the same file with another origin
    // moves the existing sprite's origin. Another number of frames or another remove_back does
    // make a separate sprite.
    const point origin{within_reason(argument(given, 4)), within_reason(argument(given, 5))};
    // Each file is only loaded once. Otherwise a script that loads its sprites in every step would fill the memory.
    const std::string source = concat(mods_source_of(to_text(name), *file), " ", frames, " ", remove_back);
    // A reference into the table, created empty for a new source. If loading fails it stays empty,
    // so the next call tries the file again.
    sprite_id& sprite = mods_current()->loaded_sprites[source];
    if (sprite) {
        // A sprite that is found again gets the requested origin and the default speed, as after a
        // fresh load, whatever SpriteSetSpeed or SpriteSetOrigin did in between.
        set_sprite_origin(sprite, origin.x, origin.y);
        set_sprite_speed(sprite, sprite_facts().speed);
    } else {
        sprite = load_sprite(*file, frames, remove_back, false, origin);
        if (!sprite)
            return refuse("The file is not a readable image.");
        // The sprite stays usable; this is only a warning. An image 100 pixels wide with 3 frames
        // leaves a remainder of 1 and brings it, while 96 pixels give 32 each. The max keeps a
        // frame count of 0 from dividing by zero.
        if (const auto size = image_size(*file); size && size->first % std::max(frames, 1) != 0)
            mods_warn(concat("\"", path, "\" is ", size->first, " pixels wide, which ", frames, " frames can't share evenly"));
        mods_keep_sprite(sprite);
    }
    // Loading under a name already in use points the name to the new sprite.
    mods_current()->sprites.insert_or_assign(to_text(name), sprite);
    return name;
}

// One body for both width and height: the pointer to a member picks the field when the table below
// instantiates it. An unknown name is reported and gives false.
template <int sprite_facts::*Side> value measure(const value&, arguments given)
{
    const sprite_id sprite = required_own_sprite(argument(given, 0));
    return sprite ? value(sprite_info(sprite).*Side) : value(false);
}

value set_speed(const value&, arguments given)
{
    set_sprite_speed(required_own_sprite(argument(given, 0)), within_reason(argument(given, 1)));
    return false;
}

value set_origin(const value&, arguments given)
{
    // Looks further than set_speed does: through mods_sprite_get a name can also reach a sprite of
    // the game.
    set_sprite_origin(mods_sprite_get(argument(given, 0)), within_reason(argument(given, 1)), within_reason(argument(given, 2)));
    return {};
}

// clang-format off
constexpr mod_function sprite_functions[] = {
    {"SpriteLoad(name, path, frames = 1, remove_back = false, x_origin = 0, y_origin = 0)",
        "Loads an image from the mod's folder as a sprite, with its frames side by side. `remove_back` makes the colour of the bottom-left "
        "pixel transparent. Returns `name`, or \"\" when the file can't be loaded.", load},
    {"SpriteGet(name)", "The mod's own sprite of that name, else the game's, else false.",
        [](const value&, arguments given) { return mods_sprite_value(argument(given, 0)); }},
    {"SpriteGetWidth(name)", "The width in pixels of one frame of one of the mod's own sprites.", measure<&sprite_facts::width>},
    {"SpriteGetHeight(name)", "The height in pixels of one of the mod's own sprites.", measure<&sprite_facts::height>},
    {"SpriteSetSpeed(name, speed)", "How many frames one of the mod's own sprites advances in each step of the game. Always returns false.", set_speed},
    {"SpriteSetOrigin(name, x, y)", "Moves the origin of a sprite. A change to one of the game's sprites lasts until the game is closed.", set_origin},
};
// clang-format on

}

// Takes an asset as well as a name. An asset is only tested for existence and never looked up by
// name; a name is tried among the mod's own sprites before the game's. Reports nothing, so it
// suits callers for whom a miss is no mistake.
sprite_id mods_sprite_find(const value& name)
{
    if (name.is_asset())
        return sprite_exists(name.asset()) ? sprite_id(name.asset()) : no_sprite;
    const sprite_id own = own_sprite(name);
    return own ? own : sprite_by_name(name.text());
}

sprite_id mods_sprite_get(const value& name)
{
    const sprite_id sprite = mods_sprite_find(name);
    if (!sprite)
        mods_report_misuse(concat("and Morvast both do not have a sprite named \"", name, "\""));
    return sprite;
}

// Compares the sprites and not their names, so it goes through the mod's whole table. False when
// no mod is current.
bool mods_sprite_is_own(sprite_id sprite)
{
    const ModData* const mod = mods_current();
    return mod && std::ranges::any_of(mod->sprites, [&](const auto& named) { return named.second == sprite; });
}

// Turns the result into what scripts expect: the asset, or false after mods_sprite_get has
// reported the miss.
value mods_sprite_value(const value& name)
{
    const sprite_id sprite = mods_sprite_get(name);
    return sprite ? value(static_cast<asset_id>(sprite)) : value(false);
}

extern constexpr mod_api_family sprites_api{"Sprites",
    "Names of sprites belong to the mod that loaded them: two mods may use the same name. Wherever a function takes the name of a "
    "sprite, the mod's own is looked for first, then the game's. Paths start in the mod's folder and can't leave it.",
    sprite_functions};
