/*
 * Keeps the container types in the "chests" table usable and answers questions about them. When
 * the table is loaded, complete() gives each type the fields it lacks and swaps the name of a
 * shared item list for its rows; chest_resolve_entry() does the same for a single type and also
 * converts its sprite. The getters then go through read(), which looks the type up again at each
 * call, so they see later changes. They expect a known type, which chest_type_exists() can tell
 * beforehand.
 */
#include "inventory/containers/chest_types.h"

#include "core/log.h"
#include "inventory/containers/chest_items.h"
#include "mods/api/sprites_api.h"
#include "mods/mod_assets.h"
#include "progression/skill_factors.h"
#include "world/gamedata.h"

#include <algorithm>
#include <cmath>

namespace {

namespace field {
const key name("name"), sprite("sprite"), sound_type("sound_type"), items("items"), special_items("special_items");
const key chance_uncommon("chance_uncommon"), chance_rare("chance_rare"), chance_epic("chance_epic");
const key chance_legendary("chance_legendary"), item_min("item_min"), item_max("item_max");
const key is_drop("is_drop"), from_enemy("from_enemy"), max_durability("max_durability"), always_seen("always_seen");
const key decay_items("decay_items"), destroy_when_empty("destroy_when_empty");
}

// Stands for a number of items that the hub's modules produce.
struct count_placeholder {
    std::string_view text;
    double items;  // for each point of the factor
    sk factor;
};
// clang-format off
constexpr count_placeholder placeholders[] = {
    {"{skill_scrap_ammo}", 5, sk::provide_scrap_ammo},
    {"{skill_scrap_food}", 6, sk::provide_scrap_food},
    {"{skill_scrap_material}", 10, sk::provide_scrap_material},
    {"{skill_random_item}", 20, sk::provide_random_item},
};
// clang-format on

constexpr std::string_view hidden_stash = "{hidden_stash}", human_general = "{human_general}";

value read(key type, key name)
{
    const record* const found = chest_find_type(type);
    if (!found)
        trace_error("Chest \"", type, "\" not recognised");
    return found->get(name);
}

// Returns the type's own array, so a change to it changes the type. If the field holds no array,
// the caller gets an empty one to loop over, which is not stored in the type.
ref<array> read_rows(key type, key name)
{
    const ref<array> rows(read(type, name).as_array());
    return rows ? rows : make_ref<array>();
}

double read_count(key type, key name)
{
    constexpr double limit = 1e6;  // a mod may have stored any number
    const value count = read(type, name);
    // NaN has to be caught before the clamp, which would let it through because every comparison
    // with it is false. Negative counts are kept down to -1000000.
    if (!count.is_text())
        return std::isnan(count.number()) ? 0 : std::clamp(count.number(), -limit, limit);
    // The text stays in the record and is worked out at each read, so the count follows the factor
    // as it changes. With a factor of 0.5, "{skill_scrap_food}" gives 6 * 0.5 = 3. The result is
    // not rounded.
    for (const count_placeholder& placeholder : placeholders)
        if (placeholder.text == count.text())
            return placeholder.items * sk_k(placeholder.factor);
    trace("Chest \"", type, "\" returned invalid .", name, " string \"", count, "\"");
    return 0;
}

void complete(key id, record& type)
{
    // Built once, at the first call, and shared by all later ones. It must therefore stay
    // unchanged, which is why values are copied out of it below.
    static const ref<record> start_values = chest_new_type();
    for (const record::member& start : start_values->members()) {
        if (type.find(start.name))
            continue;
        trace("Chest \"", id, "\" has no .", start.name);
        // Without the deep copy, the types that lack `items` would all share the one array of
        // start_values.
        type.set(start.name, deep_copy(start.content));
    }
    // Read after the loop, when the field is sure to exist. Once the list's name has been replaced
    // by rows, completing the type again leaves them alone.
    const value items = type.get(field::items);
    if (items.text() == hidden_stash)
        chest_setup_hidden_stash(type);
    else if (items.text() == human_general)
        chest_setup_human_general(type);
}

}

// Serves also as the list of fields that complete() checks, so a field added here with its start
// value is supplied to loaded types that lack it.
ref<record> chest_new_type()
{
    // clang-format off
    return ref<record>(new record{
        {"name", "chest_default"}, {"sprite", "s_chest_weapon_box_common"}, {"sound_type", "box"},
        {"items", make_ref<array>()}, {"special_items", make_ref<array>()},
        {"chance_uncommon", 0}, {"chance_rare", 0}, {"chance_epic", 0}, {"chance_legendary", 0},
        {"item_min", false}, {"item_max", false},
        {"is_drop", false}, {"from_enemy", false}, {"max_durability", false}, {"always_seen", true},
        {"decay_items", false}, {"destroy_when_empty", false},
    });
    // clang-format on
}

void chest_types_load(gamedata_table& chests)
{
    // Entries that are not records are passed over. complete() alters the records inside the table
    // but not the table itself, so the loop can go on.
    for (const record::member& chest : chests.records->members())
        if (record* const type = chest.content.as_record())
            complete(chest.name, *type);
}

bool chest_resolve_entry(key type)
{
    record* const found = chest_find_type(type);
    if (!found) {
        trace("chest_resolve_entry: chest \"", type, "\" not found in global.chest_data");
        return false;
    }
    complete(type, *found);
    // Comes after complete(), so a type without a sprite already has the default name here and
    // that is converted too.
    if (const value sprite = found->get(field::sprite); sprite.is_text())
        found->set(field::sprite, mods_sprite_value(sprite));
    return true;
}

void chest_store_type(key type, ref<record> fields)
{
    gamedata_table& chests = gamedata("chests");
    // Asked before the record is set, since afterwards the type would always be found. Storing a
    // type again replaces its record without listing its id twice. The fields go in as given;
    // chest_resolve_entry() is what completes them.
    if (!chests.records->has(type))
        chests.ids.push_back(type);
    chests.records->set(type, fields);
}

// Gives null for an empty key, an unknown type or an entry that is not a record. The table owns
// the record, so do not keep the pointer across chest_store_type(), which may replace it.
record* chest_find_type(key type) { return type ? gamedata("chests").records->get(type).as_record() : nullptr; }
bool chest_is_items_preset(std::string_view name) { return name == hidden_stash || name == human_general; }
bool chest_type_exists(key type) { return chest_find_type(type) != nullptr; }

std::string chest_get_name(key type) { return std::string(read(type, field::name).text()); }

sprite_id chest_get_sprite(key type)
{
    const value sprite = read(type, field::sprite);
    if (sprite.is_text())
        return mods_find_sprite(sprite_map::ingame, key(sprite.as_text()));
    // The field may hold a plain number or an asset; an id that matches no sprite becomes
    // no_sprite.
    const sprite_id given = sprite.is_number() ? sprite_id(sprite.whole()) : sprite_id(sprite.asset());
    return sprite_exists(given) ? given : no_sprite;
}

asset_id chest_get_open_sound(key type)
{
    // Takes two steps: the type names a row of "chest_sounds", such as "box", and the field "open"
    // of that row names the sound.
    const value sounds = gamedata("chest_sounds").records->get(read(type, field::sound_type).text());
    return mods_find_sound(key(sounds["open"].text()));
}

ref<array> chest_get_item_array(key type) { return read_rows(type, field::items); }
ref<array> chest_get_special_items_array(key type) { return read_rows(type, field::special_items); }
// The chances are returned as stored, without the limits that read_count() puts on the item
// counts.
double chest_get_chance_uncommon(key type) { return read(type, field::chance_uncommon).number(); }
double chest_get_chance_rare(key type) { return read(type, field::chance_rare).number(); }
double chest_get_chance_epic(key type) { return read(type, field::chance_epic).number(); }
double chest_get_chance_legendary(key type) { return read(type, field::chance_legendary).number(); }
double chest_get_item_count_min(key type) { return read_count(type, field::item_min); }
double chest_get_item_count_max(key type) { return read_count(type, field::item_max); }

bool chest_is_drop(key type) { return read(type, field::is_drop).truthy(); }
bool chest_is_from_enemy(key type) { return read(type, field::from_enemy).truthy(); }
bool chest_get_always_max_durability(key type) { return read(type, field::max_durability).truthy(); }
bool chest_get_always_seen(key type) { return read(type, field::always_seen).truthy(); }
bool chest_get_decay_items(key type) { return read(type, field::decay_items).truthy(); }
bool chest_get_destroy_when_empty(key type) { return read(type, field::destroy_when_empty).truthy(); }
