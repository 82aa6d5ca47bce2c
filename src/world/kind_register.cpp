/*
 * Gathers the kinds of the folders in a builder, gives them to the engine in one go, and then
 * resolves the names in the remaining lists. The passes run over all folders one after another, so
 * a folder may give a class to a kind from a later folder. Class names are looked up among the
 * builder's rows, but culling, sleep and collision names among the engine's kinds, which exist
 * only after `add_kinds`.
 */
#include "world/kind_register.h"

#include "core/find.h"
#include "core/lifetime.h"
#include "core/log.h"
#include "core/text.h"

namespace {

struct registered_kinds {
    text_map<std::string> records;  // those that aren't the kind's own name
    std::vector<kind_id> never_culled, never_asleep;
};
run_state<registered_kinds> registered;

kind_id named_kind(std::string_view name)
{
    const kind_id kind = kind_by_name(name);
    if (!kind)
        trace_error("A folder names the kind ", name, ", which doesn't exist.");
    return kind;
}

}

// "crate:box" makes the kind "crate" with the record "box", and "crate:" one with an empty record.
// Plain "crate" stores no record, and `record_of` falls back to the name.
void kind_register_builder::add(kind_row row, std::string_view name)
{
    const std::size_t colon = name.find(':');
    // The row holds only a view, so the text needs an owner that doesn't move it when more are
    // added, as the deque does.
    row.name = texts_.emplace_back(name.substr(0, colon));
    if (!places_.emplace(row.name, rows_.size()).second)
        trace_error("Two kinds are named ", row.name, ".");
    // A row with the sprite "none" isn't empty, so it never picks up a picture by its name.
    if (const std::string sprite = "s_" + std::string(row.name); row.sprite.empty() && sprite_by_name(sprite))
        row.sprite = texts_.emplace_back(sprite);
    rows_.push_back(row);
    if (colon != name.npos)
        registered->records.emplace(row.name, name.substr(colon + 1));
}

void kind_register_builder::give_class(const kind_class& given)
{
    for (const std::string_view name : split_words(given.kinds)) {
        const auto* place = find_in(places_, name);
        if (!place)
            trace_error("A folder has a class for the kind ", name, ", which doesn't exist.");
        kind_row& row = rows_[*place];
        // A class that came with the shared row of a `kind_list` counts as the first one.
        if (row.behaviour)
            trace_error("The kind ", name, " is given two classes.");
        row.behaviour = given.behaviour;
    }
}

void register_kinds(std::span<const game_folder* const> folders)
{
    *registered = {};
    kind_register_builder kinds;
    for (const game_folder* folder : folders)
        for (const kind_list& list : folder->kinds)
            for (const std::string_view name : split_words(list.names))
                kinds.add(list.shared, name);
    for (const game_folder* folder : folders)
        if (folder->add_more_kinds)
            folder->add_more_kinds(kinds);
    for (const game_folder* folder : folders)
        for (const kind_class& given : folder->classes)
            kinds.give_class(given);
    add_kinds(kinds.rows_);

    for (const game_folder* folder : folders) {
        for (const std::string_view name : split_words(folder->never_culled))
            registered->never_culled.push_back(named_kind(name));
        for (const std::string_view name : split_words(folder->never_asleep))
            registered->never_asleep.push_back(named_kind(name));
        for (const collision_rule& rule : folder->collisions)
            on_collision(named_kind(rule.self), named_kind(rule.other), rule.body);
    }
}

// The view points into the stored records or the kind's facts; don't keep it across another
// `register_kinds`, which empties the records.
std::string_view record_of(kind_id kind)
{
    const std::string& name = facts_of(kind).name;
    const auto* found = find_in(registered->records, name);
    return found ? *found : name;
}

const std::vector<kind_id>& never_culled_kinds() { return registered->never_culled; }
const std::vector<kind_id>& never_asleep_kinds() { return registered->never_asleep; }
