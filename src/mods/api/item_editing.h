#pragma once
// What the families of items, categories and weapons share. A mod's values go into an item's record as they come, and can be read
// back unchanged; item_compiler.cpp decides what the game makes of them.

#include "items/item_definitions.h"
#include "mods/api/mod_api.h"
#include "mods/mod_assets.h"

#include <algorithm>

// "medicine.wound": a part of an item's record, and a field of that part. Where the part is understood, the field alone.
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

// These report when they say no. `noun` is what the message calls the new item; `missing` completes "tried to modify ".
bool item_id_is_free(const value& id, std::string_view noun = "an item");
bool item_is_editable(const value& id, std::string_view missing = "an item that doesn't exist");
bool item_is_readable(const value& id);

// The part as it is stored. Its absence is an error of the running script.
record& stored_part(item_id id, std::string_view part);
void write_fields(item_id id, std::string_view part, item_fields fields);

// What the creators differ in.
struct new_item {
    value category;
    std::string_view scrap, sprite_ingame, sprite_inv;
    double stack_max, price, weight;
};
ref<record> unnamed_item_record(const new_item& basics);
void make_unnamed(record& item);

// The item is drawn as the undefined item until the mod gives it sprites. Developers find it among those of `spawner_category`.
void add_item_of_mod(item_id id, const ref<record>& data, std::string_view spawner_category = {});

// Every item that names this sprite shows the registered one from now on.
void register_shared_sprite(sprite_map map, const value& name, sprite_id sprite);

// A setter (id, value) that answers true.
template <field_path Path> value set_item_field(const value&, arguments given)
{
    if (!item_is_editable(argument(given, 0)))
        return {};
    write_fields(given[0], Path.part(), {{Path.field(), argument(given, 1)}});
    return true;
}
