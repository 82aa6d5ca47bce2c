/*
 * Reads JSON files into tables that are kept by usage. A load starts from a path or an array of
 * paths: `gamedata_load` guards against indexes that lead back to themselves, and `load_file`
 * parses and checks the file. An index sends its paths back to `gamedata_load`; other files are
 * merged into the table of their usage. That usage must be registered before its files are read,
 * and the `loaded` functions run after the whole tree of indexes, so they may look into other
 * tables.
 */
#include "world/gamedata.h"

#include "core/files.h"
#include "core/find.h"
#include "core/json.h"
#include "core/log.h"
#include "core/text.h"

#include <deque>

namespace {

constexpr const char* first_index = "gamedata_order.json";

struct used_table {
    gamedata_table table;
    gamedata_usage owner;
};

// Lasts longer than a run of the game, as modules keep references to their tables.
struct gamedata_state {
    // `push_back` on a deque leaves references to its elements valid, which callers of
    // `gamedata()` depend on; a vector would break them.
    std::deque<used_table> tables;  // never moved
    std::vector<std::string> open;  // the file being read and the indexes that led to it
};

gamedata_state& state()
{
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

// True for "/data/a.json" and for a drive such as "C:/data/a.json", false for "data/a.json".
bool is_absolute(std::string_view path) { return path.starts_with('/') || (path.size() > 1 && path[1] == ':'); }
std::string on_disk(const std::string& path) { return is_absolute(path) ? path : file_root_path(file_root::working) + path; }

void load_index(const value& paths, const std::string& index)
{
    // Relative paths start from the index's own folder: "mods/a/order.json" gives "mods/a/".
    // Without a slash `npos + 1` wraps to 0 and the folder is empty.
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
        // An id that comes again gets the new record but keeps its place in `ids`, so a later file
        // can replace a record without listing it twice.
        if (!table.records->has(member.name))
            table.ids.push_back(member.name);
        table.records->set(member.name, member.content);
    }
}

// With ids a, b, c and the order c, a the result is b, c, a: what the order leaves out stays in
// front.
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
    // Version 0 passes for any usage. If `newest_version` is 2, then 0 and 2 load and 1 is fatal.
    if (version.number() != 0 && !(used && version.number() == used->owner.newest_version))
        gamedata_error("Version mismatch for \"", path, "\"");
    if (usage.text() == "index")
        return load_index(data, path);
    if (!used)
        gamedata_error("Unrecognised usage \"", usage, "\"");
    // An array as "data" passes the check above because indexes and `prepare` may take one. A null
    // result is fatal here.
    const ref<record> records = used->owner.prepare ? used->owner.prepare(file, path) : ref<record>(data.as_record());
    if (!records)
        gamedata_error("\"", path, "\": \"data\" must lead from ids to records");
    store(used->table, *records);
    move_to_end(used->table.ids, file["order"]);
}

}

// The table keeps a view of the first name, so the characters behind it must last as long as the
// state. A repeated registration leaves the records and ids alone.
void gamedata_register(const gamedata_usage& usage)
{
    if (used_table* const used = find_table(usage.name))
        used->owner = usage;
    else
        state().tables.push_back({{.usage = usage.name}, usage});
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
        // The table gets a new record instead of having the old one emptied, so a copy of the old
        // `ref` doesn't see what is loaded next.
        used.table.records = make_ref<record>();
        used.table.ids.clear();
        if (used.owner.clear)
            used.owner.clear();
    }
}

void gamedata_load(const value& source)
{
    if (source.is_array()) {
        for (const value& inner : source.as_array()->items)
            gamedata_load(inner);
        return;
    }
    const std::string path(source.text());
    // Only files that are still open count. The same file may be listed in two places and is then
    // loaded twice.
    if (contains(state().open, path))
        gamedata_error("The index \"", path, "\" lists itself");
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
    for (used_table& used : state().tables)
        if (used.owner.loaded)
            used.owner.loaded(used.table);
}
