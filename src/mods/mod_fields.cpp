#include "mods/mod_fields.h"

#include "core/find.h"
#include "core/lifetime.h"
#include "core/text.h"
#include "engine/world/world_parts.h"
#include "foundation/helpers.h"
#include "inventory/containers/chest_types.h"
#include "items/item_definitions.h"
#include "mods/api/mod_api.h"
#include "mods/api/sprites_api.h"
#include "mods/mod_objects.h"
#include "mods/mod_stacks.h"
#include "mods/mod_store.h"
#include "npc/data/npc_definitions.h"
#include "quests/factions.h"
#include "world/gamedata.h"

namespace {

// The largest number for fields without a rule. A larger place, time or amount is a mistake, and loops over it
// could take minutes.
constexpr double largest_number = 1e9;

// The value to be stored, which may differ from the given one. Nothing when the given value is refused.
using accepted = std::optional<value>;

struct field_rule {
    std::string_view names;  // separated by blanks
    accepted (*accept)(const instance& of, const value& given);
    std::string_view wanted;  // says in the report which values the field takes
};

accepted when(bool fits, const value& given) { return fits ? accepted(given) : std::nullopt; }
bool is_item_of(const value& given, std::string_view category)
{
    return item_exists_in_db(given) && item_fits_category(given, category);
}
bool is_no_item(const value& given) { return given.is_text() && item_is_null(given); }

template <const char* Category> accepted item_or_none(const instance&, const value& given)
{
    return when(is_no_item(given) || is_item_of(given, Category), given);
}

template <int Least, int Most> accepted between(const instance&, const value& given)
{
    return when(given.number(NAN) >= Least && given.number() <= Most, given);
}

accepted stacks(const instance&, const value& given)
{
    return given.is_array() ? accepted(mods_sound_stacks(given)) : std::nullopt;
}
accepted goods(const instance&, const value& given)
{
    return given.is_array() ? accepted(mods_sound_goods(given)) : std::nullopt;
}
// Takes a sprite or its name. The value false stands for no sprite, because `SpriteGet` returns it, after a report,
// for an unknown name.
accepted sprite(const instance&, const value& given)
{
    if (given == value(-1) || (given.is_boolean() && !given.truthy()))
        return asset_id(no_sprite);
    const sprite_id found = mods_sprite_find(given);
    return found ? accepted(asset_id(found)) : std::nullopt;
}
accepted attachments(const instance&, const value& given)
{
    return given.is_record() ? accepted(mods_sound_attachments(given)) : std::nullopt;
}
accepted npc_name(const instance&, const value& given) { return when(given.is_text() && npc_get_exists(given.text()), given); }
accepted speaker(const instance&, const value& given)
{
    return when(given.text() == "no_speaker" || gamedata("speakers").records->has(given.text()), given);
}
accepted trader(const instance&, const value& given) { return when(gamedata("traders").records->has(given.text()), given); }
accepted faction(const instance&, const value& given) { return when(faction_exists(given.text()), given); }
accepted chest_type(const instance&, const value& given) { return when(chest_type_exists(key(given.text())), given); }
accepted of_mod_objects(const instance& of, const value& given) { return when(mods_is_own_object(of), given); }
accepted never(const instance&, const value&) { return std::nullopt; }

constexpr char weapon[] = "weapon", ammo[] = "ammo", armor[] = "armor", backpack[] = "backpack", headset[] = "headset",
               grenade[] = "grenade";

// clang-format off
constexpr field_rule rules[] = {
    {"arma_now arma_drop weapon_used", item_or_none<weapon>, "the id of a weapon"},
    {"ammo_id_now ammo_drop ammo_id_used", item_or_none<ammo>, "the id of ammunition"},
    {"armor_id armor_now armor_drop", item_or_none<armor>, "the id of an armour"},
    {"backpack_now backpack_drop", item_or_none<backpack>, "the id of a backpack"},
    {"headset_now", item_or_none<headset>, "the id of a headset"},
    {"grenade_id", item_or_none<grenade>, "the id of a grenade"},
    {"npc_id chest_npc_id", npc_name, "the id of an NPC"},
    {"npc_speaker_id speaker_id", speaker, "the id of a speaker, or \"no_speaker\""},
    {"trader_id", trader, "the id of a trader"},
    {"faction", faction, "the id of a faction"},
    {"tipo roaming_loot_tier", chest_type, "the id of a chest"},
    {"carried_loot extra_items", stacks, "an array of stacks"},
    {"loot_array", goods, "an array of stacks"},
    {"mod_container", attachments, "a record of attachments"},
    {"sprite_index mask_index sprite_idle sprite_move sprite_dead chest_sprite", sprite, "a sprite or its name, or -1 for none"},
    {"x y", between<-1'000'000, 1'000'000>, "a number from -1000000 to 1000000"},
    {"speed x_speed y_speed hspd vspd throw_speed image_xscale image_yscale image_speed", between<-1000, 1000>, "a number from -1000 to 1000"},
    {"weapon_slot_now next_weapon_slot weapon_slot_before_switch", between<1, 2>, "1 or 2"},
    {"persistent", of_mod_objects, "nothing, except on an object of a mod"},
    {"mp_index roaming_group_id quest_contract_grid_pos quest_max quest_array decor_id ano_id torch_holder", never, "nothing"},
};
// clang-format on

struct rule_index {
    rule_index()
    {
        for (const field_rule& rule : rules)
            for (const std::string_view name : split_words(rule.names))
                by_name[key(name).text()] = &rule;
    }
    std::unordered_map<const shared_text*, const field_rule*> by_name;
};
run_state<rule_index> known_rules;

const field_rule* rule_of(key name)
{
    const auto* found = find_in(known_rules->by_name, name.text());
    return found ? *found : nullptr;
}

bool is_own_field(const instance& of, key name)
{
    const record* const spill = core_of(of).spill.get();
    return spill && spill->has(name);
}

bool is_field_of_the_game(const instance& of, key name) { return !is_own_field(of, name) && has_field(of, name); }
bool is_sane_number(const value& given) { return std::abs(given.number(NAN)) <= largest_number; }

// For fields without a rule, and values that are neither booleans nor numbers within the limit. A field that holds a number
// refuses them. One that holds -1 takes texts, instances and sprites, because that may stand for "no instance" or "no sprite".
accepted of_the_same_type(const value& present, const value& given)
{
    if (given.is_array() || given.is_record())
        return mods_can_store(given) && !present.is_number() ? accepted(deep_copy(given)) : std::nullopt;
    if (given.is_number() || given.is_function())
        return std::nullopt;
    if (given.is_text() && !mods_can_store(given))
        return std::nullopt;
    return when(given.is_boolean() || !present.is_number() || present.number() == -1, given);
}

}

// Returns lists and records of the game as copies. A script has to assign the changed copy to the field.
value mods_get_field(const instance& of, key name)
{
    const value content = get_field(of, name);
    return (content.is_array() || content.is_record()) && !is_own_field(of, name) ? deep_copy(content) : content;
}

bool mods_field_is_read_only(key name) { return rule_of(name) && rule_of(name)->accept == never; }

void mods_set_field(instance& of, key name, const value& content)
{
    const field_rule* const rule = rule_of(name);
    if ((!rule && is_sane_number(content)) || !is_field_of_the_game(of, name))
        return set_field(of, name, content);
    if (const accepted taken = rule ? rule->accept(of, content) : of_the_same_type(get_field(of, name), content))
        return set_field(of, name, *taken);
    mods_report_misuse(concat("tried to give the field \"", name.view(), "\" of \"", facts_of(of.kind()).name,
        "\" a value that it can't take", rule ? concat(": it takes ", rule->wanted, ".") : "."));
}
