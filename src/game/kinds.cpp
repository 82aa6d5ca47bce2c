/*
 * Builds the full set of kinds from three sources and hands them to the engine in one go. The
 * hand-written lists come first, then the containers and marks of the contract places, then the
 * decor table, which skips names that are already taken. Along the way register_builder fills in
 * each row's sprite and behaviour and puts differing record names into a shared map. record_of()
 * reads that map, so register_kinds() has to run before it.
 */
#include "game/kinds.h"

#include "core/log.h"
#include "core/text_map.h"
#include "game/kind_behaviours.h"
#include "game/kind_lists.h"
#include "worldgen/decor_table.h"

#include <algorithm>
#include <deque>
#include <memory>
#include <string>
#include <unordered_set>
#include <vector>

namespace {

using record_names = text_map<std::string>;
// Null until register_kinds() has run. A kind without an entry is its own record, while an entry
// with empty text means that it has none.
std::unique_ptr<record_names> records;             // those that aren't the kind's own name

// Collects rows until finish() passes them on together. The rows and the set of names hold views,
// so the text behind them must outlive the builder's work: literals do, and names put together at
// run time go through keep().
class register_builder {
public:
    // A picture that is named like the kind is the kind's.
    void add(kind_row row)
    {
        // The insert both tests and records the name, so has() knows about it from here on.
        if (!names_.insert(row.name).second)
            trace_error("Two kinds are named ", row.name, ".");
        const std::string picture = "s_" + std::string(row.name);
        // Only an empty sprite is filled in. A row that says none, or names another sprite, keeps
        // its choice even if a picture with the kind's own name exists. This lookup is why the
        // sprites have to be loaded first.
        if (row.sprite.empty() && sprite_by_name(picture))
            row.sprite = keep(picture);
        row.behaviour = behaviour_of(row.name);
        rows_.push_back(row);
    }

    void add(const kind_list& list)
    {
        constexpr std::string_view blanks = " \n";
        for (std::size_t at = list.names.find_first_not_of(blanks); at != list.names.npos;) {
            // The last name usually has no blank after it, so the search gives npos and min turns
            // that into the length. For "solid solid_can_see" the first name runs from 0 to 5 and
            // the second from 6 to 19, after which no further name is found and the loop ends.
            const std::size_t end = std::min(list.names.find_first_of(blanks, at), list.names.size());
            add_with_record(list.shared, list.names.substr(at, end - at));
            at = list.names.find_first_not_of(blanks, end);
        }
    }

    bool has(std::string_view name) const { return names_.contains(name); }
    void finish() { add_kinds(rows_); }

    // The name may have its record behind a colon.
    void add_with_record(kind_row row, std::string_view name)
    {
        const std::size_t colon = name.find(':');
        // Without a colon the count is npos and substr takes the whole text.
        row.name = name.substr(0, colon);
        add(row);
        // For chest_bag:bag the record is bag. For loner_enemy: the colon is the last character,
        // so an empty record is stored, which record_of() can tell apart from having no entry.
        if (colon != name.npos)
            records->emplace(row.name, name.substr(colon + 1));
    }
    // A deque, because adding at its end leaves earlier strings where they are. In a vector,
    // growth would move short strings and break the views already handed out.
    std::string_view keep(std::string text) { return texts_.emplace_back(std::move(text)); }

private:
    std::vector<kind_row> rows_;
    std::unordered_set<std::string_view> names_;
    std::deque<std::string> texts_;                // rows point at these
};

// Has to run after the other sources: has() then lets a row from the lists win over the decor
// table, and of several decor rows for one kind the first counts.
void add_decor(register_builder& kinds)
{
    for (const auto& [id, kind, traits] : decor_rows()) {
        if (kinds.has(kind))                       // two kinds have two rows
            continue;
        kind_row row{.name = kind, .parent = "decor_parent", .sprite = traits.sprite};
        if (traits.solid)
            row.parent = "solid", row.mask = "none";       // its own shape blocks, not a cell
        // Comes after the test for solid on purpose. A solid anomaly ends up below
        // anomaly_emitter_parent but keeps the mask none set just before.
        if (kind.starts_with("anomaly_"))
            row.parent = "anomaly_emitter_parent";
        kinds.add(row);
    }
}

// Each place has a container and, where it can stand, a mark.
void add_contract_places(register_builder& kinds)
{
    for (const std::string_view place : contract_places()) {
        const std::string name(place);
        // For sewer_1 this gives dcm_chest_quest_sewer_1 with the record quest_dcm_sewer_1. The
        // mark below names the container as its record, so going from a mark to the container's
        // type takes two calls of record_of().
        kinds.add_with_record({.parent = "chest_general"}, kinds.keep("dcm_chest_quest_" + name + ":quest_dcm_" + name));
        if (place != "zazuz_23")
            kinds.add_with_record({.sprite = "none", .visible = false}, kinds.keep("dcm_" + name + ":dcm_chest_quest_" + name));
    }
}

}

void register_kinds()
{
    // Has to come before the first add, since add_with_record writes into this map. A second call
    // would replace it and leave views from earlier record_of() calls dangling.
    records = std::make_unique<record_names>();
    register_builder kinds;
    for (const kind_list& list : kind_lists())
        kinds.add(list);
    add_contract_places(kinds);
    add_decor(kinds);
    kinds.finish();
}

std::string_view record_of(kind_id kind)
{
    const std::string& name = facts_of(kind).name;
    const auto found = records->find(name);
    // Both branches are stored strings, so the view points at lasting text and not at a temporary.
    return found == records->end() ? name : found->second;
}
