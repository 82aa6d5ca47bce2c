/*
 * Sorts the items into tables for weapons, the attachments that fit them, ammunition by calibre
 * and the developers' groups. The getters for the first three rebuild those tables when they are
 * marked outdated, while the developers' table is read as it stands. A rebuild clears the tables,
 * so don't keep a reference from a getter across it.
 */
#include "items/item_lookups.h"

#include "core/find.h"
#include "core/lifetime.h"
#include "items/attachments.h"
#include "items/weapons.h"
#include "world/gamedata.h"

#include <algorithm>
#include <unordered_map>

namespace {

struct lookup_tables {  // of the items as they are now
    std::vector<key> weapons;
    std::unordered_map<const shared_text*, class_weapon_possible_mods> possible_mods;
    std::unordered_map<const shared_text*, std::vector<key>> ammo;  // by calibre
    std::map<std::string, std::vector<key>, std::less<>> debug_spawners;
    bool outdated = false;
};
run_state<lookup_tables> tables;

// These belong to one NPC's fixed set and are never drawn at random.
bool is_reserved(key attachment)
{
    return attachment == "mod_m1a_handguard_ghillie" || attachment == "mod_silencer_762x51_ghillie";
}

// Incomplete items are passed on too, so the visitor has to decide about them.
template <typename Visit> void each_item(std::string_view category, Visit visit)
{
    for (const key id : item_ids())
        if (const item_definition& item = item_get(id); item.basic.category == category)
            visit(id, item.complete);
}

// Weapons go first, because the pass over the attachments reads both tables that they fill.
void build_weapons()
{
    tables->weapons.clear();
    tables->possible_mods.clear();
    each_item("weapon", [](key id, bool complete) {
        if (complete)
            tables->weapons.push_back(id);
        // An incomplete weapon gets an entry too, though it isn't in `weapons`. Attachments that
        // list it by id can reach it, but those for all weapons go through `weapons` and pass it
        // by.
        tables->possible_mods.emplace(id.text(), class_weapon_possible_mods(id));
    });
    each_item("w_mod", [](key attachment, bool complete) {
        if (!complete || is_reserved(attachment))
            return;
        const std::span<const key> listed = item_mod_get_weapon_array(attachment);
        for (const key weapon : item_mod_get_weapon_all(attachment) ? std::span<const key>(tables->weapons) : listed)
            if (auto* possible = find_in(tables->possible_mods, weapon.text()))
                if (item_mod_fits_weapon(attachment, weapon))
                    possible->AddMod(attachment);
    });
}

void build_ammo()
{
    tables->ammo.clear();
    each_item("ammo", [](key id, bool complete) {
        if (complete)
            tables->ammo[item_ammo_get_caliber(id).text()].push_back(id);
    });
    // Ids are sorted by their text. A calibre that the game data don't list keeps its ammunition
    // in item order.
    for (const key caliber : gamedata("caliber").ids)
        if (auto* found = find_in(tables->ammo, caliber.text()))
            std::ranges::sort(*found, {}, &key::view);
}

void build_debug_spawners()
{
    tables->debug_spawners.clear();
    for (const key id : item_ids())
        item_debug_spawner_add(id, item_get_category(id));
}

const lookup_tables& current_tables()
{
    if (tables->outdated)
        item_lookups_build_after_mods();
    return *tables;
}

}

void item_lookups_build_weapons()
{
    // Cleared before the build, so a getter called during it reads the tables as they are instead
    // of starting another build.
    tables->outdated = false;
    build_weapons();
}

void item_lookups_build_sorted()
{
    build_ammo();
    build_debug_spawners();
}

void item_lookups_build_after_mods()
{
    item_lookups_build_weapons();
    build_ammo();
}

void item_lookups_outdate() { tables->outdated = true; }

const std::vector<key>& item_all_weapon_array() { return current_tables().weapons; }

const class_weapon_possible_mods& item_possible_mod_data(item_id weapon)
{
    const auto* found = find_in(current_tables().possible_mods, weapon.text());
    if (!found)
        trace_error("Item \"", weapon, "\" is not a weapon that can be given attachments");
    return *found;
}

const std::vector<key>& caliber_ammo_data(key caliber)
{
    static const std::vector<key> none;
    const auto* found = find_in(current_tables().ammo, caliber.text());
    return found ? *found : none;
}

const std::map<std::string, std::vector<key>, std::less<>>& item_debug_spawner_data() { return tables->debug_spawners; }

void item_debug_spawner_add(item_id id, key category)
{
    // A group with a true `moddable_only` takes just moddable weapons. Nothing looks for
    // duplicates, so a second call lists the item twice.
    const value group = gamedata("item_categories").records->get(category);
    if (group["debug_spawner"].is_text() && (!group["moddable_only"].truthy() || item_weapon_get_moddable(id)))
        tables->debug_spawners[std::string(group["debug_spawner"].text())].push_back(id);
}
