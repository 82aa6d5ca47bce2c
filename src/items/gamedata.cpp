/*
 * Reads the game's data files into one table per usage. Loading starts at the first index, whose
 * entries are loaded in turn and may be indexes themselves. load_file() checks a file, lets the
 * table's owner prepare its data if it wants to, then stores the records and applies the file's
 * order. Owners hear that loading is done only after the last file, in the order of `usages`.
 */
#include "items/gamedata.h"

#include "core/files.h"
#include "core/json.h"
#include "core/log.h"
#include "core/text.h"

#include <algorithm>

namespace {

constexpr const char* first_index = "gamedata_order.json";

// Owners hear that all is loaded from the top down: whoever looks into another table stands below it.
struct usage_row { std::string_view name; double newest_version = 0; };
// A row without a number accepts only version 0.
constexpr usage_row usages[] = {
    {"ai_profiles"}, {"npc_preset", 1}, {"npc", 1},
    {"item_categories"}, {"caliber"}, {"mod_positions"}, {"mod_types"}, {"weapon_types"}, {"weapon_glance_stats"}, {"item"},
    {"chest_sounds"}, {"chests"}, {"trader_pages"}, {"traders"}, {"loadouts"}, {"speakers"}, {"languages"},
    {"stats"}, {"xp"}, {"skills"}, {"skills_masteries"}, {"skills_gun_passives"}, {"skills_hunter"},
    {"gamepad"}, {"weather"}, {"radio_music"},
};

// A table with its newest version and the hooks of the module that registered for it.
struct used_table { gamedata_table table; double newest_version; gamedata_owner owner; };

struct gamedata_state {                            // kept for the whole run
    gamedata_state()
    {
        for (const usage_row& row : usages)
            tables.push_back({{.usage = row.name}, row.newest_version, {}});
    }

    std::vector<used_table> tables;                // never moved: modules keep references to their tables
    std::vector<std::string> open;                 // the file being read and the indexes that led to it
};

gamedata_state& state()
{
    // Built on the first call, so it is ready even for code that runs during static
    // initialisation.
    static gamedata_state all;
    return all;
}

template <typename... Parts> [[noreturn]] void gamedata_error(const Parts&... parts) { trace_error("Gamedata:\n", parts...); }

used_table* find_table(std::string_view usage)
{
    for (used_table& used : state().tables)
        if (used.table.usage == usage)
            return &used;
    return nullptr;
}

// Takes a leading slash or a drive letter such as "C:" as absolute.
bool is_absolute(std::string_view path) { return path.starts_with('/') || (path.size() > 1 && path[1] == ':'); }
std::string on_disk(const std::string& path) { return is_absolute(path) ? path : file_root_path(file_root::working) + path; }

void load_index(const value& paths, const std::string& index)
{
    // Paths in an index are relative to its own folder. "mods/a/index.json" gives "mods/a/", and a
    // name without a slash gives an empty folder, because npos + 1 wraps to 0.
    const std::string folder = index.substr(0, index.find_last_of('/') + 1);
    for (std::size_t i = 0; i < paths.size(); ++i) {
        const std::string path = replace_all(paths.at(i).text(), "\\", "/");
        gamedata_load(is_absolute(path) ? path : folder + path);
    }
}

void store(gamedata_table& table, const record& records)
{
    table.records->reserve(table.records->size() + records.size());
    for (const record::member& member : records.members()) {
        // A later file replaces a record with the same id, but the id keeps its place in the list
        // and is not listed twice.
        if (!table.records->has(member.name))
            table.ids.push_back(member.name);
        table.records->set(member.name, member.content);
    }
}

// Ids named in the order go to the end, in the order given. The ids a, b, c, d with the order b, a
// become c, d, b, a.
void move_to_end(std::vector<key>& ids, const value& order)
{
    for (std::size_t i = 0; i < order.size(); ++i) {
        const key id(order.at(i).text());
        std::erase(ids, id);
        ids.push_back(id);
    }
}

void load_file(const std::string& path)
{
    const std::optional<std::string> text = read_file(on_disk(path));
    if (!text)
        trace_error("\"", path, "\" doesn't exist");
    trace("Gamedata: Loading \"", path, "\"");
    const json_result json = json_parse(*text);
    if (!json.ok())
        gamedata_error("\"", path, "\": ", json.error_text());
    const value &file = json.content, version = file["version"], usage = file["usage"], data = file["data"];
    if (!version.is_number() || !usage.is_text() || !(data.is_record() || data.is_array()))
        gamedata_error("\"", path, "\" needs \"version\", \"usage\" and \"data\"");

    used_table* const used = find_table(usage.text());
    // Version 0 is accepted for each usage, and another only if it equals the table's newest. An
    // index has no table, so it must have version 0.
    if (version.number() != 0 && !(used && version.number() == used->newest_version))
        gamedata_error("Version mismatch for \"", path, "\"");
    // Must come before the check for unknown usages, because "index" has no row in `usages`.
    if (usage.text() == "index")
        return load_index(data, path);
    if (!used)
        gamedata_error("Unrecognised usage \"", usage, "\"");
    // Without a prepare hook the data must already be a record. An array passes the check above
    // but ends in the error below.
    const ref<record> records = used->owner.prepare ? used->owner.prepare(file, path) : ref<record>(data.as_record());
    if (!records)
        gamedata_error("\"", path, "\": \"data\" must lead from ids to records");
    store(used->table, *records);
    // Must follow store(), so that the ids of this very file can be moved too.
    move_to_end(used->table.ids, file["order"]);
}

}

void gamedata_start_up()
{
    // The hooks are dropped first, so gamedata_clear() does not call owners from an earlier start.
    for (used_table& used : state().tables)
        used.owner = {};
    gamedata_clear();
}

void gamedata_register(std::string_view usage, gamedata_owner owner)
{
    // Called for its error: an unknown usage stops here, so the pointer below is not null.
    gamedata(usage);
    find_table(usage)->owner = std::move(owner);
}

gamedata_table& gamedata(std::string_view usage)
{
    used_table* const used = find_table(usage);
    if (!used)
        gamedata_error("Unrecognised usage \"", usage, "\"");
    return used->table;
}

void gamedata_clear()
{
    for (used_table& used : state().tables) {
        // Each table gets a new record, but the table object stays, so references from gamedata()
        // remain valid. The owner's hook runs after its table is empty.
        used.table.records = make_ref<record>();
        used.table.ids.clear();
        if (used.owner.clear)
            used.owner.clear();
    }
}

void gamedata_load(const value& source)
{
    // An array is loaded from front to back, so its later files win over earlier ones.
    if (source.is_array()) {
        for (const value& inner : source.as_array()->items)
            gamedata_load(inner);
        return;
    }
    const std::string path(source.text());
    // Only the chain of open files is searched. A file may be listed twice side by side, but an
    // index that leads back to itself would never end.
    if (std::find(state().open.begin(), state().open.end(), path) != state().open.end())
        gamedata_error("The index \"", path, "\" lists itself");
    // The destructor takes the path off the chain even if an exception leaves load_file().
    struct open_file {
        explicit open_file(const std::string& path) { state().open.push_back(path); }
        ~open_file() { state().open.pop_back(); }
    } const open(path);
    load_file(path);
}

void gamedata_initialize_and_load()
{
    gamedata_clear();
    gamedata_load(first_index);
    // A separate pass after the last file, so that an owner can rely on the tables above its own.
    for (used_table& used : state().tables)
        if (used.owner.loaded)
            used.owner.loaded(used.table);
}
