/*
 * Gives mod scripts the functions that create types of chest and change them. The table at the end
 * pairs each signature and its help text with a function. Plain fields go through store, rows of
 * items through add_row, and both write into the type's record, which required_type finds by the
 * id in the first argument. A type must exist before a setter can change it; an unknown id is
 * reported and nothing is stored.
 */
#include "core/find.h"
#include "foundation/helpers.h"
#include "inventory/containers/chest_types.h"
#include "mods/api/mod_api.h"
#include "mods/api/sprites_api.h"
#include "mods/mod_data.h"
#include "mods/mod_warnings.h"
#include "world/gamedata.h"

namespace {

key id_of(arguments given) { return key(to_text(argument(given, 0))); }

// Returns null, and reports that, when there is no such type.
record* required_type(arguments given)
{
    // The callers write through this pointer, so what they set is changed in the type itself.
    record* const type = chest_find_type(id_of(given));
    if (!type)
        mods_report_misuse(concat("doesn't have a chest with the ID \"", id_of(given), "\""));
    return type;
}

// Stores the arguments after the id in these fields, one argument in each.
value store(arguments given, std::initializer_list<std::string_view> fields)
{
    // Places are counted from 1 because argument 0 is the id. With {"item_min", "item_max"},
    // argument 1 goes to item_min and argument 2 to item_max. The order of the names must
    // therefore match the signature in the table, as with the drop chances, where legendary
    // precedes epic. The values are stored as given, without a test of their type or range.
    if (record* const type = required_type(given))
        for (std::size_t place = 1; const std::string_view field : fields)
            type->set(field, argument(given, place++));
    return {};
}

// Adds a record with the item to one of the type's lists. `detail` is a second member of that record, unless it is undefined.
value add_row(arguments given, std::string_view list, std::string_view detail_name, const value& detail)
{
    record* const type = required_type(given);
    if (!type)
        return {};
    // Whatever stands there but is no array, be it a text or nothing at all, gives way to an empty
    // list, so that the push below has something to work on.
    if (!type->get(list).is_array())
        type->set(list, make_ref<array>());
    const ref<record> row(new record{{"item", argument(given, 1)}});
    // This doesn't decide whether the row is kept: it is added below in either case.
    mods_expect(mod_subject::item, argument(given, 1));
    // An undefined detail leaves the member out altogether, instead of storing an undefined value
    // under its name.
    if (!detail.is_undefined())
        row->set(detail_name, detail);
    // The list is read from the type again, since it may have been put there only a few lines
    // above.
    type->get(list).as_array()->push(row);
    return {};
}

value create_chest(const value&, arguments given)
{
    const key id = id_of(given);
    // A type that exists is left as it is, whether it came from the game or a mod. To change one,
    // a script calls the setters without creating it first.
    if (chest_type_exists(id))
        return mods_report_misuse(concat("already has a chest with the ID \"", id, "\""));
    chest_store_type(id, chest_new_type());
    return {};
}

value set_sprite(const value&, arguments given)
{
    const value sprite = argument(given, 1);
    // Only a text is translated, by mods_sprite_value; any other value is stored unchanged. The
    // translation happens after the type was found, so a wrong id doesn't get that far.
    if (record* const type = required_type(given))
        type->set("sprite", sprite.is_text() ? mods_sprite_value(sprite) : sprite);
    return {};
}

value set_sound_type(const value&, arguments given)
{
    const value type = argument(given, 1);
    // This only warns: the name is stored all the same. The test also comes before the one for the
    // chest, so a call with two wrong names gives both messages.
    if (!gamedata("chest_sounds").records->has(type.text()))
        mods_warn(concat("\"", type, "\" is no pair of sounds, so \"", id_of(given), "\" opens in silence"));
    return store(given, {"sound_type"});
}

value set_items_preset(const value&, arguments given)
{
    record* const type = required_type(given);
    if (!type)
        return {};
    const value preset = argument(given, 1);
    // The preset is tested before anything is written, so an unknown name leaves the present items
    // in place.
    if (chest_is_items_preset(preset.text())) {
        type->set("items", preset);
        // This has to follow the line above, because it works from the id alone and would
        // otherwise meet the old items.
        chest_resolve_entry(id_of(given));
    } else {
        mods_log_file_fault(mods_current_name(),
            concat("Mod \"", mods_current_name(), "\" tried to set an unknown item preset \"", preset, "\" on chest \"",
                id_of(given), "\"; leaving items unchanged"));
    }
    return {};
}

value add_item(const value&, arguments given)
{
    const value rarity = argument(given, 2);
    // An empty rarity is allowed and brings no warning. An unknown one does, but its row is still
    // added with the rarity as written.
    if (!rarity.text().empty() && !contains(chest_rarities, rarity.text()))
        mods_warn(concat("\"", rarity, "\" is no rarity, so \"", argument(given, 1), "\" is never drawn"));
    // An empty text becomes undefined here, which add_row leaves out. With "" the row holds just
    // the item; with "rare" it holds the item and the rarity "rare".
    return add_row(given, "items", "rarity", rarity == value("") ? value() : rarity);
}

// clang-format off
constexpr mod_function chest_functions[] = {
    {"ChestCreate(id)", "Makes a type of container that looks like a weapon box and holds nothing yet.", create_chest},
    {"ChestExists(id)", "True when the game or a mod has a type of that id.",
        [](const value&, arguments given) -> value { return chest_type_exists(id_of(given)); }},
    {"ChestSetName(id, name)", "The title of the loot window: a language key or plain text.",
        [](const value&, arguments given) { return store(given, {"name"}); }},
    {"ChestSetSprite(id, sprite)", "What it looks like: a sprite, or the name of one.", set_sprite},
    {"ChestSetSoundType(id, sound_type)", "The sound of opening it, such as \"box\". It closes in silence.", set_sound_type},
    {"ChestSetItemsPreset(id, preset)", "Replaces the items that it draws from with the list \"{hidden_stash}\" or \"{human_general}\".", set_items_preset},
    {"ChestAddItem(id, item, rarity = \"\")",
        "Adds an item to those it draws from, as \"common\" (the default), \"uncommon\", \"rare\", \"epic\" or \"legendary\".", add_item},
    {"ChestAddSpecialItem(id, item, chance = 100)", "Adds an item that has a roll of its own, with that chance in percent.",
        [](const value&, arguments given) { return add_row(given, "special_items", "chance", argument(given, 2)); }},
    {"ChestSetItemCount(id, min, max)", "How many items it draws, before skills and difficulty change the number.",
        [](const value&, arguments given) { return store(given, {"item_min", "item_max"}); }},
    {"ChestSetItemDropChance(id, uncommon, rare, legendary, epic)",
        "The chance in percent that a draw is of each rarity. Mind the order: legendary comes before epic.",
        [](const value&, arguments given) { return store(given, {"chance_uncommon", "chance_rare", "chance_legendary", "chance_epic"}); }},
    {"ChestSetIsDrop(id, flag)", "It is what an NPC leaves behind: the weapon and the ammunition of the dead come first.",
        [](const value&, arguments given) { return store(given, {"is_drop"}); }},
    {"ChestSetFromEnemy(id, flag)", "It is a body, to which a crow may fly in a raid.",
        [](const value&, arguments given) { return store(given, {"from_enemy"}); }},
    {"ChestSetItemsDecay(id, flag)", "Some containers of this type lose part of their loot.",
        [](const value&, arguments given) { return store(given, {"decay_items"}); }},
    {"ChestSetAlwaysSeen(id, flag)", "Its items are shown at once. Otherwise the player has to search for each.",
        [](const value&, arguments given) { return store(given, {"always_seen"}); }},
    {"ChestSetDestroyWhenEmpty(id, flag)", "The container disappears once the player has emptied it.",
        [](const value&, arguments given) { return store(given, {"destroy_when_empty"}); }},
};
// clang-format on

}

// A constexpr variable at namespace scope is by itself private to its file; extern makes this one
// visible to the rest of the program.
extern constexpr mod_api_family chests_api{"Chests",
    "A type of chest says what a container looks like and how its loot is drawn. The setters work on the game's own types too, and "
    "reach the containers that are filled afterwards. A row with an unknown item or rarity is left out, and the manager says so.\n\n"
    "A type of your own comes into the world as the body of an NPC, by `NpcSetChestDropped`, or as a container that a script makes "
    "beside another one. In a function for \"loot_generated\", "
    "`let box = InstanceCreate(container.x, container.y + 20, container.kind)` makes one, which `box.tipo = \"my_box\"` gives your "
    "type before it is filled. It is filled with that event, too, so look at the event's `type` first.\n\n"
    "A mod may also carry `gamedata/chest.json`, laid out like the game's `containers.json`. It is read after all init hooks; each "
    "entry needs all seventeen fields, and replaces a type of the same id whole.",
    chest_functions};
