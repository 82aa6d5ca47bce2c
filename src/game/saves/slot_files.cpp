/*
 * Finds how long a slot was played and when it was saved, by parsing the slot's file and, as long
 * as that gives nothing, its backups one after another. What a path gave is remembered for the run
 * together with the file's modification time, so asking again costs a look at the time and no
 * parsing.
 */
#include "game/saves/slot_files.h"

#include "core/files.h"
#include "core/find.h"
#include "core/lifetime.h"
#include "core/text_map.h"
#include "foundation/save_files.h"
#include "foundation/save_payload.h"

#include <optional>

namespace {

struct seen_file {
    std::int64_t modified;
    std::optional<slot_facts> facts;
};
run_state<text_map<seen_file>> seen_files;

// Nothing when the file holds no game.
std::optional<slot_facts> facts_in(const std::string& path)
{
    const auto modified = file_modified(path);
    if (!modified)
        return std::nullopt;
    const auto* seen = find_in(*seen_files, path);
    if (seen && seen->modified == *modified)
        return seen->facts;

    const auto text = read_file(path);
    if (!text)
        return std::nullopt;  // not remembered: the next read may work
    // Stays empty for a damaged file and is remembered like that, so the file isn't parsed again
    // until its time changes.
    std::optional<slot_facts> facts;
    const read_payload_result payload = read_payload(*text, {"general"});
    if (payload)
        facts = slot_facts{.seconds_played = payload.data->get("general")["Real time played"]["seconds"].number(),
            .saved_at = payload_time(*payload.root)};
    seen_files->insert_or_assign(path, seen_file{*modified, facts});
    return facts;
}

}

slot_facts read_slot_facts(int slot)
{
    const std::string file = slot_file_name(slot);
    // Without the main file `exists` stays false, and the backups aren't looked at.
    if (!file_exists(db_path(file)))
        return {};
    std::optional<slot_facts> facts = facts_in(db_path(file));
    for (int backup = 1; !facts && backup <= db_backup_count; ++backup)
        facts = facts_in(db_backup_path(backup, file));
    slot_facts found = facts.value_or(slot_facts{});
    found.exists = true;
    found.is_sound = facts.has_value();
    return found;
}
