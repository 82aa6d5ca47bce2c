/*
 * Keeps a table of factions with their facts and standings, and turns a standing into hostile,
 * neutral or friendly. Mods may add to the table of a new game before the first faction_load,
 * which keeps a copy as the starting point of every slot. Each load lays the saved values over
 * that copy and derives the room's table from the result. faction_set_rep and faction_add_rep
 * change the lasting table alone, so the room sees their effect after the next load. Joining an
 * army uses the same path, whose cap can press the rival into the hostile range. faction_save
 * writes nothing until a slot has been loaded.
 */
#include "quests/factions.h"

#include "core/find.h"
#include "core/lifetime.h"
#include "dialogue/end_game.h"
#include "foundation/language.h"
#include "foundation/save_database.h"
#include "game_ui/message_box.h"
#include "mods/mod_events.h"
#include "npc/actors/npc.h"
#include "player/local_player.h"
#include "quests/quest_offers.h"
#include "world/interactions.h"

#include <algorithm>

namespace {

// Both bounds belong to the neutral range: 250 and 600 are neutral, 249 is hostile and 601
// friendly.
constexpr double best_standing = 1000, hostile_below = 250, friendly_above = 600;
// The cap lies just under hostile_below, so a rival held at it counts as hostile. It is also too
// low for joining.
constexpr double standing_to_join = 450, cap_with_the_rival = 249;

// The place in the array becomes the faction's index, because add_faction numbers by the size of
// the table. The order must therefore match the columns of `standings`, all_friend_index,
// watcher_index and the tables by index in old saves.
struct built_in_faction {
    const char* id;
    // Without an army the player's standing stops one below rep_amount_no_join: 600 allows 599,
    // which is still neutral. A value of 1000 leaves the whole range open.
    double rep_hit, rep_amount_no_join, rep_daily;
    std::array<int, 10> standings;  // toward the first ten, in this order
};

// clang-format off
constexpr built_in_faction built_in[] = {
    {"Player",               0, 1000,  8, {1000,  300,  300,  300,  300,    0,    0,    0, 1000,    0}},
    {"Loners",              -1, 1000,  8, { 300, 1000,    0,    0,  300,    0,    0,    0, 1000,    0}},
    {"Green Army",          -1,  600,  8, { 300,    0, 1000,    0,  300,    0,    0,    0, 1000,    0}},
    {"Crimson Corporation", -1,  600,  8, { 300,    0,    0, 1000,  300,    0,    0,    0, 1000,    0}},
    {"Scientists",          -1, 1000, 15, { 300,  300,  300,  300, 1000,    0,    0,    0, 1000,    0}},
    {"Bandits",             -1, 1000,  8, {   0,    0,    0,    0,    0, 1000,    0,    0, 1000,    0}},
    {"Mutants",             -1, 1000,  8, {   0,    0,    0,    0,    0,    0, 1000,    0, 1000,    0}},
    {"All Enemy",           -1, 1000,  8, {   0,    0,    0,    0,    0,    0,    0,    0, 1000,    0}},
    {"All Friend",           0, 1000,  8, {1000, 1000, 1000, 1000, 1000, 1000, 1000, 1000, 1000, 1000}},
    {"Watcher",              0, 1000,  8, {   0,    0,    0,    0,    0,    0,    0,    0, 1000, 1000}},
};
// clang-format on
constexpr int last_base_faction = 9, all_friend_index = 8, watcher_index = 9;

// Both ids must be spelled as in `built_in`, because standings are looked up by them. The last two
// texts are shown by the army that the player is in already, not by the one that was asked.
struct army {
    const char *id, *rival;
    const char *leader, *first_quest;
    const char *welcome, *already_joined, *refusal_of_the_rival;
};

// clang-format off
constexpr army armies[] = {
    {"Green Army", "Crimson Corporation", "leader_faction1", "find_convoy_ga", "You've enlisted with the Green Army",
        "You have already enlisted with the Green Army", "You have already joined the Green Army"},
    {"Crimson Corporation", "Green Army", "leader_crimson_base", "cctv_camera", "You've joined the Crimson Corporation",
        "You have already joined the Crimson Corporation", "You have already joined the Crimson Corporation"},
};
// clang-format on

const key relationship{"relationship"};

// Null for a faction that is no army, and while the player has joined none.
const army* army_of(faction_id id) { return find_in(armies, id.view(), &army::id); }

// Horizon has no row in `built_in`, so it is named here; otherwise merge_saved would treat it as a
// faction of a mod.
bool is_built_in(faction_id id) { return id == factions::horizon || contains(built_in, id.view(), &built_in_faction::id); }

// The copy has to be deep: with shared "relationship" records, an attack in the room would lower
// the lasting standing too.
ref<record> copy_of(const ref<record>& table) { return ref<record>(deep_copy(table).as_record()); }

// Null both when the member is missing and when it isn't a record, so it serves as the test for
// whether a faction exists.
record* member_record(const record& of, key name)
{
    const value* member = of.find(name);
    return member ? member->as_record() : nullptr;
}

// Any missing link gives 0, which relation_of_standing counts as hostile.
double standing_in(const record& table, faction_id a, faction_id b)
{
    const record* faction = member_record(table, a);
    const record* standings = faction ? member_record(*faction, relationship) : nullptr;
    const value* standing = standings ? standings->find(b) : nullptr;
    return standing ? standing->number() : 0;
}

// `a` must be in the table, since its record is dereferenced unchecked. `b` needs no record of its
// own.
void set_one_way(record& table, faction_id a, faction_id b, double standing)
{
    record& faction = *member_record(table, a);
    if (!member_record(faction, relationship))
        faction.set(relationship, make_ref<record>());
    member_record(faction, relationship)->set(b, standing);
}

bool has_both(const record& table, faction_id a, faction_id b) { return member_record(table, a) && member_record(table, b); }

// Writes the standing as it is, without clamping it to 0 to 1000; change_standings is the way that
// clamps.
void set_pair(record& table, faction_id a, faction_id b, double standing)
{
    if (!has_both(table, a, b))
        return;
    set_one_way(table, a, b, standing);
    set_one_way(table, b, a, standing);
}

void add_faction(record& table, faction_id id, double rep_hit = 0, double rep_amount_no_join = 1000, double rep_daily = 0)
{
    if (member_record(table, id))
        return;
    // The index is the size before the insertion: the first faction gets 0, and Horizon gets 10
    // after the ten built-in ones.
    table.set(id,
        ref<record>(new record{{"id", id}, {"name", id}, {"index", table.size()}, {"rep_hit", rep_hit},
            {"rep_amount_no_join", rep_amount_no_join}, {"rep_daily", rep_daily}, {"relationship", make_ref<record>()}}));
    // Writes only the new faction's side. The others get no entry toward it, which reads as 0 as
    // well.
    for (const record::member& other : table.members())
        if (other.name != id)
            set_one_way(table, id, other.name, 0);
}

// Older saves hold the standings as a table by number, which ends before Horizon.
void add_horizon(record& table)
{
    // Leaves an existing Horizon alone, but the two pairs below are set either way. That restores
    // them after a conversion has replaced all standings.
    add_faction(table, factions::horizon);
    set_pair(table, factions::horizon, factions::horizon, best_standing);
    set_pair(table, factions::all_friend, factions::horizon, best_standing);
}

ref<record> table_of_a_new_game()
{
    const ref<record> table = make_ref<record>();
    for (const built_in_faction& faction : built_in)
        add_faction(*table, faction.id, faction.rep_hit, faction.rep_amount_no_join, faction.rep_daily);
    // Must run before Horizon is added: the table by number has ten rows, so it holds nothing for
    // index 10.
    hotfix_convert_factions_to_structs(*table, init_faction_rep());
    add_horizon(*table);
    return table;
}

// The order of the members matters: of_the_room is copied from `lasting`, which has to be built
// first.
struct faction_tables {
    ref<record> lasting = table_of_a_new_game();
    ref<record> of_the_room = copy_of(lasting);
    ref<record> before_any_slot;  // with what mods added at start-up; none until the first loading
    faction_id joined;
};
run_state<faction_tables> state;

value fact_of(faction_id id, std::string_view name) { return state->lasting->get(id)[name]; }

// The other one of a pair that holds the player; none for other pairs.
faction_id facing_the_player(faction_id a, faction_id b)
{
    if (a == factions::player)
        return b;
    return b == factions::player ? a : faction_id();
}

// The result is never negative, as std::clamp in change_standings needs an upper bound that isn't
// below 0.
double cap_toward_the_player(faction_id faction)
{
    // Asked first, so that this wish lifts even the cap of a joined army's rival.
    if (end_game_has_wished(enum_p_int::end_peace))
        return best_standing;
    if (const army* joined = army_of(state->joined))
        return faction.view() == joined->rival ? cap_with_the_rival : best_standing;
    const double limit = fact_of(faction, "rep_amount_no_join").number(best_standing);
    return limit == best_standing ? best_standing : std::max(0.0, limit - 1);
}

// The cap can also lower a standing: whatever lies above it is cut down to it, even if the caller
// adds nothing.
void change_standings(faction_id a, faction_id b, double a_toward_b, double b_toward_a, double cap)
{
    if (!has_both(*state->lasting, a, b))
        return;
    const faction_id other = facing_the_player(a, b);
    const double before = faction_get_rep(factions::player, other);
    set_one_way(*state->lasting, a, b, std::clamp(a_toward_b, 0.0, cap));
    set_one_way(*state->lasting, b, a, std::clamp(b_toward_a, 0.0, cap));
    // Reports the values that were really stored, after both directions are written. With a cap of
    // 599, adding 20 to 590 reports 590 and 599; adding more at 599 reports nothing. Pairs without
    // the player raise no event.
    if (const double after = faction_get_rep(factions::player, other); after != before)
        mods_perform_event("reputation_changed", other, before, after);
}

// Of built-in factions only the standings count, so that an old save doesn't undo a correction of their other values.
void merge_saved(record& table, const record& saved)
{
    for (const record::member& faction : saved.members()) {
        if (!faction.content.is_record())
            continue;
        // A faction that only the save knows gets an empty record to merge into, so it stays in
        // the slot even if no mod has created it in this run.
        if (!member_record(table, faction.name))
            table.set(faction.name, make_ref<record>());
        record& known = *member_record(table, faction.name);
        if (!is_built_in(faction.name))
            deep_merge(known, *deep_copy(faction.content).as_record());
        else if (const value standings = faction.content[relationship]; standings.is_record())
            deep_merge(known, record{{"relationship", deep_copy(standings)}});
    }
}

// The oldest saves have a table by index, which may end before the last factions. This extends it to all of them, and gives "All
// Friend" and "Watcher" the standings of a new game, whatever the save holds.
ref<array> completed_relations(const value& saved, std::size_t faction_count)
{
    const ref<array> rows = make_ref<array>();
    for (std::size_t i = 0; i < faction_count; ++i) {
        const ref<array> row = make_ref<array>();
        for (std::size_t j = 0; j < faction_count; ++j) {
            // Tested before the Watcher, because the two overlap: the pair of "All Friend" and
            // "Watcher" must get 1000, not 0.
            if (i == all_friend_index || j == all_friend_index)
                row->push(best_standing);
            else if (i == watcher_index || j == watcher_index)
                row->push(i == j ? best_standing : 0);
            else
                row->push(saved.at(i).at(j).number());
        }
        rows->push(row);
    }
    return rows;
}

void enlist(const army& chosen)
{
    // Has to be set before faction_add_rep below, which picks the cap by the joined army.
    state->joined = chosen.id;
    quest_assign_new(chosen.leader, chosen.first_quest);
    for (npc& person : each_npc())
        if (person.npc_id.view() == chosen.leader)
            person.set_timer(npc::timer_quest_offers, 1);
    player_set_local_state(player_state::move);
    draw_text_with_box(chosen.welcome);
    // Adding 0 is enough to apply the new cap: a rival at 300 drops to 249 and becomes hostile.
    // Once peace was wished for, the cap is 1000 and nothing changes.
    faction_add_rep(factions::player, chosen.rival, 0);
    faction_save();  // the leader's offer is stored already: without this a crash would leave both armies open
}

relation relation_of_standing(double standing)
{
    if (standing < hostile_below)
        return relation::hostile;
    return standing > friendly_above ? relation::friendly : relation::neutral;
}

}

relation get_relation(faction_id a, faction_id b) { return relation_of_standing(faction_get_rep_temp(a, b)); }
relation get_relation_permanent(faction_id a, faction_id b) { return relation_of_standing(faction_get_rep(a, b)); }

double faction_get_rep(faction_id a, faction_id b) { return standing_in(*state->lasting, a, b); }
double faction_get_rep_temp(faction_id a, faction_id b) { return standing_in(*state->of_the_room, a, b); }

// Uses the full range, so unlike faction_add_rep it can lift a rival above 249.
void faction_set_rep(faction_id a, faction_id b, double standing) { change_standings(a, b, standing, standing, best_standing); }
void faction_set_rep_temp(faction_id a, faction_id b, double standing) { set_pair(*state->of_the_room, a, b, standing); }

void faction_add_rep(faction_id a, faction_id b, double delta)
{
    const faction_id other = facing_the_player(a, b);
    const double cap = other ? cap_toward_the_player(other) : best_standing;
    // The delta is added to each direction on its own, so two unequal standings stay unequal
    // unless a limit evens them out.
    change_standings(a, b, faction_get_rep(a, b) + delta, faction_get_rep(b, a) + delta, cap);
}

void faction_create(faction_id id)
{
    // Going through all three tables makes the faction usable at once and keeps it when the next
    // load starts again from before_any_slot. That table is skipped while there is none, as the
    // first load copies `lasting` into it.
    for (const ref<record>& table : {state->lasting, state->of_the_room, state->before_any_slot})
        if (table)
            add_faction(*table, id);
}

void faction_set_name(faction_id id, std::string_view name)
{
    for (const ref<record>& table : {state->lasting, state->of_the_room, state->before_any_slot})
        if (record* const faction = table ? member_record(*table, id) : nullptr)
            faction->set("name", name);
}

void faction_force_rep(faction_id a, faction_id b, double standing)
{
    set_pair(*state->lasting, a, b, standing);
    set_pair(*state->of_the_room, a, b, standing);
}

bool faction_exists(faction_id id) { return member_record(*state->lasting, id); }
std::string faction_get_name(faction_id id) { return std::string(fact_of(id, "name").text(id.view())); }
double faction_get_rep_hit(faction_id id) { return fact_of(id, "rep_hit").number(); }
double faction_get_rep_daily(faction_id id) { return fact_of(id, "rep_daily").number(); }

faction_id faction_joined() { return state->joined; }

army_offer faction_first_offer()
{
    const army* const joined = army_of(state->joined);
    return joined ? army_offer{joined->leader, joined->first_quest} : army_offer{};
}

bool faction_join(faction_id id)
{
    const army* const chosen = army_of(id);
    if (!chosen)
        return false;
    const army* const joined = army_of(state->joined);
    // Comes before the check for a joined army, since a rival is normally capped at 249 and ends
    // here with its refusal. The player's own army, if below 450, shows the required standing
    // instead.
    if (faction_get_rep(factions::player, id) < standing_to_join) {
        if (joined && joined != chosen)
            draw_text_with_box(joined->refusal_of_the_rival);
        else
            draw_text_with_box(
                language_get_string("ui.popup.minimum_required_reputation") + ": " + to_text(standing_to_join), false);
        return false;
    }
    if (joined) {
        draw_text_with_box(joined->already_joined);
        return false;
    }
    enlist(*chosen);
    return true;
}

// Also drops before_any_slot, so factions of mods are gone until they are created again, and
// saving is off until the next load.
void init_factions() { *state = {}; }

void faction_load()
{
    // Taken once, at the first load, when `lasting` still holds what a new game and the mods have
    // put there and nothing from a slot.
    if (!state->before_any_slot)
        state->before_any_slot = copy_of(state->lasting);
    // Begins anew each time. Otherwise a slot that doesn't know a mod's faction yet would take
    // over its standings from the slot that was played before.
    state->lasting = copy_of(state->before_any_slot);
    if (const value saved = db_read_ext("general", "factions", "struct"); saved.is_record())
        merge_saved(*state->lasting, *saved.as_record());

    record& table = *state->lasting;
    // Follows the merge, because table.size() must count the factions that the save brought, and
    // the conversion replaces the standings merged above.
    if (const value relations = db_read_ext("general", "factions", "relationships"); relations.is_array())
        hotfix_convert_factions_to_structs(table, completed_relations(relations, table.size()));
    add_horizon(table);
    // Copied last, so that the room starts with the merged, converted and completed standings.
    state->of_the_room = copy_of(state->lasting);

    const value joined = db_read_ext("general", "factions", "joined");
    state->joined = joined.text().empty() ? faction_id() : faction_id(joined.text());
}

void faction_save()
{
    if (!state->before_any_slot)
        return;  // no slot was loaded, so the table belongs to none
    db_open("general");
    // Not an array, so the next load skips the old table by index. Left in place, that table would
    // override the standings in "struct".
    db_write("factions", "relationships", -1);
    db_write("factions", "joined", state->joined.view());
    db_write("factions", "struct", copy_of(state->lasting));
    db_close();
}

ref<array> init_faction_rep()
{
    const ref<array> rows = make_ref<array>();
    for (const built_in_faction& faction : built_in)
        rows->push(make_ref<array>(value_list(faction.standings.begin(), faction.standings.end())));
    return rows;
}

void hotfix_convert_factions_to_structs(record& table, const value& relations)
{
    if (!relations.at(0).is_array())
        return;
    // A faction without an index gets -1 and is skipped below, which leaves it without standings.
    const auto index_of = [](const record::member& faction) { return faction.content["index"].whole(-1); };
    for (const record::member& faction : table.members()) {
        record* const facts = faction.content.as_record();
        if (!facts)
            continue;
        const ref<record> standings = make_ref<record>();
        for (const record::member& other : table.members()) {
            // One of the two has to be among the first ten: indices 11 and 1 are read from the
            // table, while 11 and 12 get no entry and read as 0.
            const int row = index_of(faction), column = index_of(other);
            // Relations between two factions of mods were never in the table.
            if (row >= 0 && column >= 0 && std::min(row, column) <= last_base_faction)
                standings->set(other.name, relations.at(row).at(column));
        }
        // Replaces the whole record instead of merging, so standings that the table by index
        // doesn't cover are lost here.
        facts->set(relationship, standings);
    }
}
