#pragma once
// Helpers for items_api.cpp, item_categories_api.cpp and weapons_api.cpp. The values of a mod are stored unchanged in an item's
// record, so that the mod can read them back. item_compiler.cpp checks them and makes the definition that the game uses.

#include "items/item_definitions.h"
#include "mods/api/mod_api.h"
#include "mods/mod_assets.h"

#include <algorithm>

// Names a part of an item's record and a field of that part, such as "medicine.wound".
struct field_path {
    consteval field_path(const char* path) { std::ranges::copy(std::string_view(path), letters); }
    constexpr std::string_view part() const { return whole().substr(0, whole().find('.')); }
    constexpr std::string_view field() const { return whole().substr(whole().find('.') + 1); }
    constexpr std::string_view whole() const { return letters; }

    char letters[40] = {};
};

using item_fields = std::initializer_list<std::pair<std::string_view, value>>;
inline ref<record> record_of(item_fields fields) { return ref<record>(new record(fields)); }

// Reports 'Mod "<mod>" tried to <what>, "<id>"'.
value report_attempt(std::string_view what, const value& id);

// These report a mistake of the mod when they return false. `noun` is the word for the new item in the message. `missing` comes
// after "tried to modify ".
bool item_id_is_free(const value& id, std::string_view noun = "an item");
bool item_is_editable(const value& id, std::string_view missing = "an item that doesn't exist");
bool item_is_readable(const value& id);

// Returns a part of an item's stored record. If the item has no such part, it raises an error in the running script.
record& stored_part(item_id id, std::string_view part);
void write_fields(item_id id, std::string_view part, item_fields fields);

// The values of a new item that depend on its category.
struct new_item {
    value category;
    std::string_view scrap, sprite_ingame, sprite_inv;
    double stack_max, price, weight;
};
ref<record> unnamed_item_record(const new_item& basics);
void make_unnamed(record& item);

// Adds a new item. Until the mod gives it sprites, it is drawn as the undefined item. With a `spawner_category`, developers
// find it there in the item spawner.
void add_item_of_mod(item_id id, const ref<record>& data, std::string_view spawner_category = {});

// Registers a sprite under a name. All items with that name in their record show it from now on.
void register_shared_sprite(sprite_map map, const value& name, sprite_id sprite);

// An API function that sets this field of an item. It takes the item's id and the value, and returns true, or undefined for an
// unknown item.
template <field_path Path> value set_item_field(const value&, arguments given)
{
    if (!item_is_editable(argument(given, 0)))
        return {};
    write_fields(given[0], Path.part(), {{Path.field(), argument(given, 1)}});
    return true;
}
