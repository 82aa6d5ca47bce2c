#include "mods/mod_store.h"

#include "core/json.h"
#include "core/lifetime.h"
#include "core/text.h"
#include "foundation/save_database.h"
#include "mods/mod_data.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr const char* database = "general";
constexpr const char* section = "mods";
constexpr int most_levels = 64;
constexpr std::ptrdiff_t most_bytes = 4 << 20, bytes_of_a_value = 16;

struct working_copy {
    value stored;  // the copy in the slot; when the slot holds another record, it was loaded anew
    ref<record> content;
};
slot_state<std::map<std::string, working_copy, std::less<>>> copies;

bool text_fits(std::string_view text, std::ptrdiff_t& bytes_left)
{
    bytes_left -= std::ssize(text);
    return bytes_left >= 0 && find_malformed(text) == text.npos;
}

bool fits(const value& content, int level, std::ptrdiff_t& bytes_left)
{
    bytes_left -= bytes_of_a_value;
    if (bytes_left < 0 || level > most_levels)
        return false;
    if (const array* list = content.as_array())
        return std::ranges::all_of(list->items, [&](const value& item) { return fits(item, level + 1, bytes_left); });
    if (const record* members = content.as_record())
        return std::ranges::all_of(members->members(), [&](const record::member& member) {
            return text_fits(member.name.view(), bytes_left) && fits(member.content, level + 1, bytes_left);
        });
    if (content.is_text())
        return text_fits(content.text(), bytes_left);
    return content.is_undefined() || std::isfinite(content.number(NAN));
}

// Under the key "enabled", the slot has the list of mods. A mod of that name gets a slash, which no other folder's
// name can contain.
std::string key_of(std::string_view mod) { return mod == "enabled" ? "enabled/" : std::string(mod); }

bool slot_is_loaded() { return db_find(database) && db_is_loaded(database); }

working_copy& copy_of(std::string_view mod)
{
    working_copy& copy = (*copies)[std::string(mod)];
    const value stored = db_read_ext(database, section, key_of(mod));
    if (!copy.content || stored.as_record() != copy.stored.as_record())
        copy = {stored, stored.is_record() ? ref<record>(deep_copy(stored).as_record()) : make_ref<record>()};
    return copy;
}

// A mod may store something during an event that the game sends while it has a database open. No second one can be opened then,
// so the change is made directly in the data of "general", and is written to disk when the game next saves that database.
void put_into_slot(const std::string& name, const value& content)
{
    if (!db_is_open())
        return db_write_ext(database, section, name, content);
    record& sections = *db_get_data(database);
    if (!sections.get(section).is_record())
        sections.set(section, make_ref<record>());
    sections.get(section).as_record()->set(name, content);
    db_get_record(database).changed = true;
}

bool write(std::string_view mod, working_copy& copy)
{
    if (!mods_can_store(copy.content))
        return false;
    if (json_write_compact(copy.content) != (copy.stored.is_record() ? json_write_compact(copy.stored) : "{}")) {
        copy.stored = deep_copy(copy.content);
        put_into_slot(key_of(mod), copy.stored);
    }
    return true;
}

}

bool mods_can_store(const value& content)
{
    std::ptrdiff_t bytes_left = most_bytes;
    return fits(content, 0, bytes_left);
}

record* mods_store() { return mods_current() && slot_is_loaded() ? copy_of(mods_current_name()).content.get() : nullptr; }
bool mods_store_write() { return write(mods_current_name(), copy_of(mods_current_name())); }

void mods_store_note_changes()
{
    if (!slot_is_loaded())
        return;
    for (const auto& entry : *copies)
        if (!write(entry.first, copy_of(entry.first)))
            trace("Mod \"", entry.first,
                "\" changed its saved data into something that can't be saved; the slot keeps the last state.");
}
