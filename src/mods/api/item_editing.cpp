#include "mods/api/item_editing.h"

#include "foundation/helpers.h"
#include "items/item_lookups.h"
#include "mods/mod_errors.h"
#include "mods/mod_warnings.h"
#include "script/errors.h"

value report_attempt(std::string_view what, const value& id)
{
    return mods_report_misuse(concat("tried to ", what, ", \"", id, "\""));
}

bool item_id_is_free(const value& id, std::string_view noun)
{
    if (item_is_null(id))
        report_attempt(concat("create ", noun, " with an id that no item can have"), id);
    else if (item_exists_in_db(id))
        report_attempt(concat("create ", noun, " that already exists"), id);
    else
        return true;
    return false;
}

bool item_is_editable(const value& id, std::string_view missing)
{
    if (item_exists_in_db(id))
        return true;
    report_attempt(concat("modify ", missing), id);
    return false;
}

bool item_is_readable(const value& id)
{
    if (item_exists_in_db(id))
        return true;
    mods_trace_error(concat("Item \"", id, "\" not recognised"));
    return false;
}

record& stored_part(item_id id, std::string_view part)
{
    record* const stored = item_get_struct(id)->get(part).as_record();
    if (!stored)
        throw script_error(concat("Item \"", id.view(), "\" has no .", part, " data"));
    return *stored;
}

void write_fields(item_id id, std::string_view part, item_fields fields)
{
    record& stored = stored_part(id, part);
    for (const auto& [name, content] : fields) {
        const value before = stored.get(name);
        if (content.is_text() && before.is_number())
            mods_warn(concat("the ", name, " of \"", id.view(), "\" has to be a number, not the text \"", content, "\""));
        if (content.is_undefined() && (before.is_number() || before.is_text()))
            mods_warn(concat("the ", name, " of \"", id.view(), "\" is undefined"));
        if (name.find("sound") != name.npos)
            mods_expect(mod_subject::sound, content);
        stored.set(name, content);
    }
    item_compile(id);
}

ref<record> unnamed_item_record(const new_item& basics)
{
    const ref<record> basic = record_of({
        {"category", basics.category},
        {"quest_item", false},
        {"can_be_sold", true},
        {"scrap", basics.scrap},
        {"sprite_ingame", basics.sprite_ingame},
        {"sprite_inv", basics.sprite_inv},
        {"stack_max", basics.stack_max},
        {"value", basics.price},
        {"weight", basics.weight},
    });
    const ref<record> item = record_of({{"basic", basic}});
    make_unnamed(*item);
    return item;
}

void make_unnamed(record& item)
{
    record& basic = *item.get("basic").as_record();
    basic.set("name", "No Name");
    basic.set("description", "There's no description");
}

void add_item_of_mod(item_id id, const ref<record>& data, std::string_view spawner_category)
{
    for (const sprite_map map : {sprite_map::ingame, sprite_map::inventory})
        mods_register_sprite(map, id, sprite_by_name("s_item_undefined"));
    item_add(id, data);
    item_lookups_outdate();
    if (!spawner_category.empty())
        item_debug_spawner_add(id, key(spawner_category));
}

void register_shared_sprite(sprite_map map, const value& name, sprite_id sprite)
{
    if (!name.is_text() || !sprite || mods_find_sprite(map, item_id(name)) == sprite)
        return;
    mods_register_sprite(map, item_id(name), sprite);
    const auto holds_name = [&](const record::member& field) { return field.content.is_text() && field.content == name; };
    const auto part_holds_name = [&](const record::member& part) {
        return part.content.is_record() && std::ranges::any_of(part.content.as_record()->members(), holds_name);
    };
    for (const key id : item_ids())
        if (std::ranges::any_of(item_get(id).data->members(), part_holds_name))
            item_compile(id);
}
