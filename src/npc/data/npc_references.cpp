/*
 * Checks that the things an NPC's fields name exist, driven by one table that pairs a field with
 * its test and a replacement. npc_broken_reference() walks the table and returns the first fault.
 * npc_sound_value() runs the same test for a single field and swaps a broken value for the
 * replacement. The check of AI profiles stands apart from the table and only reports.
 */
#include "npc/data/npc_references.h"

#include "ai/profile/registry.h"
#include "core/find.h"
#include "engine/graphics/sprites.h"
#include "foundation/helpers.h"
#include "inventory/containers/chest_types.h"
#include "items/item_definitions.h"
#include "mods/mod_errors.h"
#include "npc/data/npc_definitions.h"
#include "world/gamedata.h"

#include <algorithm>

namespace {

// A pool's entries, or the one value.
std::span<const value> choices(const value& content)
{
    // The span points into `content`, which has to outlive it. An empty pool gives no choices and
    // so no fault.
    return content.is_array() ? std::span<const value>(content.as_array()->items) : std::span(&content, 1);
}

bool is_of_category(const value& item, std::string_view category)
{
    return item_exists_in_db(item) && item_get_category(item) == category;
}

bool is_none_or(const value& item, std::string_view category)
{
    return item.is_text() && (item_is_null(item) || is_of_category(item, category));
}

bool is_in_table(const value& id, std::string_view usage) { return id.is_text() && gamedata(usage).records->has(id.text()); }

bool is_weapon(npc_key, const value& item) { return is_none_or(item, "weapon"); }
bool is_armor(npc_key, const value& item) { return is_none_or(item, "armor"); }
bool is_backpack(npc_key, const value& item) { return is_none_or(item, "backpack"); }
bool is_chest(npc_key, const value& type) { return type.is_text() && chest_type_exists(key(type.as_text())); }
bool is_speaker(npc_key, const value& id) { return id.text() == "no_speaker" || is_in_table(id, "speakers"); }
bool is_trader(npc_key, const value& id) { return id.text() == "no_trader" || is_in_table(id, "traders"); }

bool is_sprite(npc_key wearer, const value& sprite)
{
    if (sprite.text() != use_armor)
        return sprite_exists(sprite.is_text() ? sprite_by_name(sprite.text()) : sprite_id(sprite.asset()));
    const value armor = npc_get_unchecked(wearer, npc_field::armor);
    // The sprite will come from whichever armour the NPC wears, so each one in the pool has to be
    // real armour. That is stricter than is_armor(), which also accepts a null item.
    return std::ranges::all_of(choices(armor), [](const value& item) { return is_of_category(item, "armor"); });
}

// `exists` judges a single choice, not a whole pool. `stand_in` is handed out without a check, so
// it has to name something that the game's own data contains.
struct reference {
    npc_field field;
    const char* called;
    bool (*exists)(npc_key, const value&);
    const char* stand_in;
};

// clang-format off
constexpr reference references[] = {
    {npc_field::arma,          "weapon",         is_weapon,   "makarov"},
    {npc_field::armor,         "armour",         is_armor,    "no_item"},
    {npc_field::backpack,      "backpack",       is_backpack, "no_item"},
    {npc_field::chest_dropped, "chest",          is_chest,    "general"},
    {npc_field::speaker_id,    "speaker",        is_speaker,  "no_speaker"},
    {npc_field::trader_id,     "trader",         is_trader,   "no_trader"},
    {npc_field::sprite_idle,   "idle sprite",    is_sprite,   "s_hunter_idle"},
    {npc_field::sprite_move,   "moving sprite",  is_sprite,   "s_hunter_run"},
    {npc_field::sprite_dead,   "dead sprite",    is_sprite,   "s_hunter_dead"},
};
// clang-format on

std::string fault_in(npc_key id, const reference& checked, const value& content)
{
    // One missing choice is enough: in a pool of two weapons where the second doesn't exist, the
    // fault names the second.
    for (const value& choice : choices(content))
        if (!checked.exists(id, choice))
            return choice.text() == use_armor ? concat("it has no armour to take its ", checked.called, " from")
                                              : concat("its ", checked.called, " \"", choice, "\" does not exist");
    return {};
}

}

std::string npc_broken_reference(npc_key id)
{
    for (const reference& checked : references)
        if (std::string fault = fault_in(id, checked, npc_get_unchecked(id, checked.field)); !fault.empty())
            return fault;
    return {};
}

value npc_sound_value(npc_key id, npc_field field)
{
    const value content = npc_get_unchecked(id, field);
    // A field without a row in the table, such as `hp`, gives null here and is returned unchecked.
    const auto* checked = find_in(references, field, &reference::field);
    const std::string fault = checked ? fault_in(id, *checked, content) : "";
    if (fault.empty())
        return content;
    mods_trace_error(concat("NPC \"", id, "\" is incomplete: ", fault));
    // The replacement takes the place of the whole pool, so the choices that do exist are lost
    // with the broken one.
    return checked->stand_in;
}

void mods_check_npc_ai_profiles()
{
    const gamedata_table& npcs = gamedata("npc");
    // The loop goes on after a fault, so one run reports all affected NPCs. A profile that comes
    // from the preset is not looked at here.
    for (const key id : npcs.ids) {
        const value block = npcs.records->get(id)["ai"];
        if (block.is_record() && block.as_record()->has("profile") && !ai_profile_exists(block["profile"]))
            mods_trace_error(
                concat("NPC \"", id, "\" uses the AI profile \"", block["profile"], "\", which is not in ai_profiles.json"));
    }
}
