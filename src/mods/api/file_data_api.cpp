/*
 * Keeps values for mods in the record that mods_store gives, which is null while no save slot is
 * loaded. Every function asks for the store anew. Reading treats a missing store like an empty
 * one, while writing reports it. A change goes into the record first and is then handed to
 * mods_store_write.
 */
#include "foundation/helpers.h"
#include "mods/api/mod_api.h"
#include "mods/mod_store.h"

namespace {

key key_of(const value& name) { return key(to_text(name)); }

void report_refusal(const value& name, std::string_view reason)
{
    mods_report_misuse(concat("tried to save \"", to_text(name), "\", ", reason));
}

void write_data(value name, value content)
{
    record* const store = mods_store();
    if (!store)
        return report_refusal(name, "but no save slot is loaded.");
    const key member = key_of(name);
    // Whether the key existed is kept apart from its old value, because the way back differs: an
    // old key gets its value again, a new one has to go.
    const bool existed = store->has(member);
    const value before = store->get(member);
    store->set(member, content);
    if (mods_store_write())
        return;
    // The record was changed before the write was tried, so a refusal has to undo it. If "gold"
    // held 5 and the new content is refused, it holds 5 again.
    if (existed)
        store->set(member, before);
    else
        store->erase(member);
    report_refusal(name, "but only texts, finite numbers, booleans, and arrays and records of those can be saved, up to 4 MB.");
}

value read_data(value name, value otherwise)
{
    const record* const store = mods_store();
    const value* const found = store ? store->find(key_of(name)) : nullptr;
    // The test is on the pointer and not on the value, so a stored 0 or false is returned and
    // doesn't turn into the default.
    return found ? *found : otherwise;
}

bool data_exists(value name) { return mods_store() && mods_store()->has(key_of(name)); }

bool delete_data(value name)
{
    // Without a store or without the key nothing has changed, so nothing is written.
    if (!mods_store() || !mods_store()->erase(key_of(name)))
        return false;
    mods_store_write();
    return true;
}

// clang-format off
constexpr mod_function file_data_functions[] = {
    {"FileDataWrite(key, value)", "Keeps a text, a number, a boolean, or an array or record of those. In the hub a change writes the slot's "
        "file at once, so don't make one in every frame; in a raid it goes with the next save.", mod_call<write_data>},
    {"FileDataRead(key, default = undefined)", "What is kept under the key, else the default.", mod_call<read_data>},
    {"FileDataExists(key)", "True when something is kept under the key.", mod_call<data_exists>},
    {"FileDataDelete(key)", "Forgets the key. False when there was none.", mod_call<delete_data>},
};
// clang-format on

}

extern constexpr mod_api_family file_data_api{"Saved data",
    "Each mod has data of its own in the player's save slot, and a new game begins without any. Read and write from an event such as "
    "\"player_spawn\", not while `init.script` runs. When the game starts, no slot is loaded yet. At a *Reload* there is one, which need "
    "not be the one that is played next, and `FileDataWrite` changes it.",
    file_data_functions};
