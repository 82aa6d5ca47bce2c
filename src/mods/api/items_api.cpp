// The functions for the game's version, the fields that all items have, ammunition and calibres.

#include "game_ui/game_version.h"
#include "mods/api/item_editing.h"
#include "mods/api/sprites_api.h"
#include "mods/mod_warnings.h"
#include "world/gamedata.h"

namespace {

int mod_api_version() { return 3; }

template <field_path Path> value get_item_field(const value&, arguments given)
{
    return item_is_readable(argument(given, 0)) ? stored_part(given[0], Path.part()).get(Path.field()) : value();
}

value get_name(const value&, arguments given)
{
    return item_is_readable(argument(given, 0)) ? value(item_get_name(given[0])) : value();
}

value get_category(const value& self, arguments given)
{
    return item_is_null(argument(given, 0)) ? value("none") : get_item_field<"basic.category">(self, given);
}

template <sprite_map Map> value set_sprite(const value&, arguments given)
{
    if (!item_is_editable(argument(given, 0), "an item that does not exists"))
        return {};
    if (const sprite_id sprite = mods_sprite_get(argument(given, 1))) {
        mods_register_sprite(Map, item_id(given[0]), sprite);
        item_compile(given[0]);
    }
    return {};
}

value set_consumable_sound(const value&, arguments given)
{
    if (!item_is_editable(argument(given, 0)))
        return {};
    mods_expect(mod_subject::sound, argument(given, 1));
    item_set(given[0], "consumable", "sound", argument(given, 1));
    return {};
}

record& calibers() { return *gamedata("caliber").records; }
bool caliber_exists(const value& id) { return id.is_text() && calibers().has(id.text()); }

// Stores a calibre with its name. It doesn't add it to the table's list of ids, which only has those of the game's data files.
void name_caliber(const value& id, const value& name)
{
    if (id.is_text())
        calibers().set(id.text(), record_of({{"name", name}}));
}

void create_caliber(const value& id)
{
    if (caliber_exists(id))
        report_attempt("create a caliber that already exists", id);
    else
        name_caliber(id, id);
}

value create_item(const value&, arguments given)
{
    const new_item basics{argument_or(given, 1, "none"), "none", "s_item_undefined", "s_item_undefined", 1, 0, 0.5};
    if (item_id_is_free(argument(given, 0)))
        add_item_of_mod(given[0], unnamed_item_record(basics));
    return {};
}

value create_ammo(const value&, arguments given)
{
    if (!item_id_is_free(argument(given, 0)))
        return {};
    const value caliber = argument_or(given, 1, "");
    const ref<record> item = unnamed_item_record({"ammo", "none", "s_item_book_cardio", "s_item_book_cardio", 100, 0, 0.05});
    const item_fields usual = {{"caliber", ""}, {"acc", 0}, {"damage", 0}, {"dur", 0.015}, {"eff_range", "rifle"}, {"number", 1},
        {"pen", 25}, {"recoil", 0}, {"shell", 0}};
    item->set("ammo", record_of(usual));
    add_item_of_mod(given[0], item, "ammo");
    for (std::size_t i = 1; const auto& [name, otherwise] : usual)
        write_fields(given[0], "ammo", {{name, argument_or(given, i++, otherwise)}});
    if (!caliber_exists(caliber))
        name_caliber(caliber, caliber);
    return {};
}

// clang-format off
constexpr mod_function item_functions[] = {
    {"GameGetVersion()", "The game's version as a text, such as \"1.4.2\".", mod_call<game_version>},
    {"ModApiGetVersion()", "The version of these functions, a number.", mod_call<mod_api_version>},

    {"ItemCreate(id, category = \"none\")",
        "Makes a plain item that does nothing. Medicine, armour and the like have creators of their own.", create_item},
    {"ItemCreateAmmo(id, caliber = \"\", acc = 0, damage = 0, dur = 0.015, eff_range = \"rifle\", number = 1, pen = 25, recoil = 0, shell = 0)",
        "Makes ammunition, and its calibre if that is new. `acc`, `damage` and `recoil` are percent, `dur` is the weapon's wear for "
        "each shot, `eff_range` a glance type or \"{use_weapon}\", `number` the projectiles of a shot (up to 100), `pen` the "
        "penetration and `shell` the frame of the casing.", create_ammo},
    {"ItemExists(id)", "True when the game or a mod has such an item.", mod_call<item_exists_in_db>},
    {"ItemGetName(id)", "The name in the player's language.", get_name},
    {"ItemGetDescription(id)", "The description as it is stored, not translated.", get_item_field<"basic.description">},
    {"ItemGetCategory(id)", "The category, such as \"weapon\" or \"medication\"; \"none\" for \"no_item\".", get_category},
    {"ItemGetPriceValue(id)", "The base price.", get_item_field<"basic.value">},
    {"ItemGetWeight(id)", "The kilograms of one unit, without what a container holds.", get_item_field<"basic.weight">},
    {"ItemGetStackLimit(id)", "How many units make a full stack.", get_item_field<"basic.stack_max">},
    {"ItemCanBeSold(id)", "Whether traders take it.", get_item_field<"basic.can_be_sold">},
    {"ItemIsQuestItem(id)", "Whether it belongs to a quest.", get_item_field<"basic.quest_item">},
    {"ItemSetName(id, name)", "A plain text or a key of the language tables.", set_item_field<"basic.name">},
    {"ItemSetDescription(id, description)", "A plain text or a key of the language tables.", set_item_field<"basic.description">},
    {"ItemSetWeight(id, kilograms)", "The weight of one unit.", set_item_field<"basic.weight">},
    {"ItemSetPriceValue(id, price)", "The base price, from which traders work out theirs.", set_item_field<"basic.value">},
    {"ItemSetStackLimit(id, units)", "How many units make a full stack; less than 1 counts as 1.", set_item_field<"basic.stack_max">},
    {"ItemSetSpriteInventory(id, sprite)",
        "The sprite in inventories. Each 16 pixels of its width and height take one cell.", set_sprite<sprite_map::inventory>},
    {"ItemSetSpriteIngame(id, sprite)",
        "The sprite in the world: a weapon in the hand, held at the origin and drawn at 0.4 of its size if `SpriteLoad` has loaded "
        "it, an attachment on its weapon, a grenade in flight.",
        set_sprite<sprite_map::ingame>},
    {"ItemSetConsumableSound(id, sound)", "The name of the sound of using it, for an item of any category.", set_consumable_sound},

    {"CaliberCreate(id)", "Makes a calibre that is named like its id.", mod_call<create_caliber>},
    {"CaliberExists(id)", "True when the game or a mod has such a calibre.", mod_call<caliber_exists>},
    {"CaliberSetName(id, name)", "Names a calibre, and makes it if it is new.", mod_call<name_caliber>},
};
// clang-format on

}

extern constexpr mod_api_family items_api{"Items",
    "An item is known by its id, a text. Any mod may change any item, also the game's own, until the mods are loaded again. A new "
    "item is called \"No Name\" and shows a placeholder until it is given a name and sprites. A value that makes no sense "
    "where it stands, such as a text for a weight, is kept and read back, while the game plays with a default. When a mod is "
    "switched off, its items disappear from a saved game as that is loaded; what its weapons held of "
    "the game's attachments and rounds is put into the stash. The player is told, and [a copy](saves.md#updating) of the saved game as it was is "
    "kept.",
    item_functions};
