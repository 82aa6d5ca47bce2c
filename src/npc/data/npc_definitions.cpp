/*
 * Works out the value of an NPC's field and remembers it. A raw value comes from the definition,
 * is replaced by the preset's where it holds the mark `use_preset`, and then passes the rules of
 * "general", which turn labels into values. npc_get_field() caches the outcome by id and field,
 * and draws from a pool only after that, so the cache holds no drawn choice. States, aim radii and
 * speeds build on it. The shared settings, the "ai" blocks and the damage share are read from the
 * tables at each call.
 */
#include "npc/data/npc_definitions.h"

#include "core/lifetime.h"
#include "core/log.h"
#include "core/random.h"
#include "foundation/difficulty.h"
#include "foundation/language.h"
#include "npc/data/npc_references.h"
#include "world/gamedata.h"

#include <algorithm>
#include <array>
#include <unordered_map>

namespace {

// The cached values of one definition, by field; undefined until they are asked for. A pool is cached as a whole.
using answers = std::array<value, static_cast<std::size_t>(npc_field::count)>;

struct remembered_answers {
    // The key is the address of the id's text and not its letters, so this relies on equal ids
    // sharing one text.
    std::unordered_map<const shared_text*, answers> by_id;
    npc_key last_id;  // an NPC asks many times in a row
    // Points into `by_id`. An unordered_map doesn't move its elements when it grows, so the
    // pointer survives new ids, but not the emptying of the map. All three members are therefore
    // reset together.
    answers* last = nullptr;
};
run_state<remembered_answers> state;

value definition_or_none(npc_key id) { return gamedata("npc").records->get(id); }
value preset_or_none(key id) { return gamedata("npc_preset").records->get(id); }

value preset_named_by(const value& definition)
{
    const value preset = definition["npc_preset"];
    return preset.is_text() ? preset_or_none(key(preset.as_text())) : value();
}

// Reads the definition alone, without preset or aliases. The steps after each check depend on
// trace_error() not returning.
value raw_value(npc_key id, key field)
{
    const value definition = definition_or_none(id);
    if (!definition.is_record())
        trace_error("NPC \"", id.view(), "\" not recognised");
    if (!definition.as_record()->has(field))
        trace_error("NPC \"", id, "\" has no .", field, " data");
    return definition[field];
}

npc_state state_in(npc_key id, npc_field field)
{
    const value name = npc_get_field(id, field);
    const std::optional<npc_state> found = npc_state_by_name(name.text());
    if (!found)
        trace_error("State \"", name, "\" unhandled");
    return *found;
}

double aim_radius(npc_key id, npc_field field)
{
    const double radius = npc_get_field(id, field).number();
    // The factor is applied after the cache, so a new difficulty counts from the next call. A
    // radius of 20 with a factor of 1.5 gives 30 for a person and stays 20 for a mutant.
    return npc_get_faction(id) == factions::mutants ? radius : radius * difficulty_get(difficulty::enemy_human_aim_spread);
}

// Settings are found by their place in __npc_data_shared_fields(), so its order has to match the
// indexes 0 to 3 used by the getters below. The raw value 0 gives way to the number that "general"
// holds as its rule.
double shared_number(std::size_t index) { return preset_general_get_value(__npc_data_shared_fields()[index], 0).number(); }

}

value npc_get_field(npc_key id, npc_field field)
{
    remembered_answers& known = *state;
    // A run of questions about the same NPC skips the search in the map.
    if (!known.last || known.last_id != id) {
        known.last_id = id;
        known.last = &known.by_id[id.text()];
    }
    value& answer = (*known.last)[static_cast<std::size_t>(field)];
    if (answer.is_undefined())
        answer = npc_sound_value(id, field);
    if (!answer.is_array())
        return answer;
    const value* drawn = game_random().pick(answer.as_array()->items);
    // An empty pool gives undefined.
    return drawn ? *drawn : value();
}

value npc_get_unchecked(npc_key id, npc_field field)
{
    const value raw = raw_value(id, npc_field_name(field));
    // A pool in the definition itself is returned before the rules of "general", which could
    // replace it with a forced value or stop the game for want of a rule. A pool inherited from
    // the preset does pass through them.
    if (raw.is_array() && (field == npc_field::arma || field == npc_field::chest_dropped))
        return raw;
    return npc_get_general(id, raw, npc_field_name(field));
}

void npc_forget_answers() { *state = {}; }

value npc_get_general(npc_key id, const value& raw, key field)
{
    if (raw.text() != use_preset)
        return preset_general_get_value(field, raw);
    const key preset = npc_get_preset(id);
    if (preset == no_preset)
        trace_error("NPC \"", id, "\" has {use_preset} on ", field, "but has no_preset as preset");
    return preset_get_value(preset, field);
}

value preset_get_value(key preset, key field)
{
    const value entry = preset_or_none(preset);
    if (!entry.is_record())
        trace_error("Preset \"", preset.view(), "\" not recognised");
    if (!entry.as_record()->has(field))
        trace_error("Preset \"", preset, "\" has no .", field, " data");
    // The preset's value goes straight to the rules, so a preset can't hand the question on to
    // another preset.
    return preset_general_get_value(field, entry[field]);
}

// The rule in "general" decides. The mark `use_preset` passes `raw` on, and a plain value replaces
// it for everyone. A record is a table of labels: with {"low": 2}, the text "low" gives 2, while
// "high" and the number 5 come back unchanged. A pool isn't text, so labels inside it aren't
// replaced.
value preset_general_get_value(key field, const value& raw)
{
    static const key general{"general"};
    const value rule = preset_or_none(general)[field];
    if (rule.is_undefined())
        trace_error("Preset general \" has no .", field, " data");
    if (rule.text() == use_preset)
        return raw;
    if (!rule.is_record())
        return rule;
    const value* labelled = raw.is_text() ? rule.as_record()->find(key(raw.as_text())) : nullptr;
    return labelled ? *labelled : raw;
}

std::string npc_get_name(npc_key id) { return language_get_string_iterative(npc_get_base_name(id).view()); }
npc_state npc_get_state_patrol(npc_key id) { return state_in(id, npc_field::state_patrol); }
npc_state npc_get_state_alert(npc_key id) { return state_in(id, npc_field::state_alert); }
key npc_get_preset(npc_key id) { return key(raw_value(id, key("npc_preset")).text()); }

key npc_get_speaker_id(npc_key id, bool allowed)
{
    if (!allowed)
        trace_error("Do not use this function!\nInstead read the .npc_speaker_id variable for the instance");
    return npc_getter<key>{npc_field::speaker_id}(id);
}

// The multiplier stays out of the cache, so it may differ at each call.
double npc_get_spd_alerted(npc_key id, double multiplier)
{
    return npc_get_field(id, npc_field::spd_alerted).number() * multiplier;
}

double npc_get_spd_not_alerted(npc_key id, double multiplier)
{
    return npc_get_field(id, npc_field::spd_not_alerted).number() * multiplier;
}

double npc_get_recoil_radius_min(npc_key id) { return aim_radius(id, npc_field::recoil_radius_min); }
double npc_get_recoil_radius_max(npc_key id) { return aim_radius(id, npc_field::recoil_radius_max); }

// Unlike the other getters, this one takes a missing field as inherited, without any mark, and
// doesn't stop the game. A field in the definition wins even when it isn't a number, and then
// gives 0 instead of the preset's share. A share of 1.5 is cut to 1.
double npc_get_damage_reduction_from_npcs(npc_key id)
{
    static const key field{"damage_reduction_from_npcs"};
    const value definition = definition_or_none(id);
    if (!definition.is_record())
        return 0;
    const value share = definition.as_record()->has(field) ? definition[field] : preset_named_by(definition)[field];
    return share.is_number() ? std::clamp(share.number(), 0.0, 1.0) : 0;
}

double npc_get_alert_visual_distance_h() { return shared_number(0); }
double npc_get_recoil_crosshair_speed() { return shared_number(1); }
double npc_get_recoil_crosshair_speed_max() { return shared_number(2); }
double npc_get_recoil_radius_decrease() { return shared_number(3); }

// A caller may change the copy without altering the table that later calls read.
value npc_get_ai_override(npc_key id) { return deep_copy(definition_or_none(id)["ai"]); }
value npc_get_ai_preset(npc_key id) { return deep_copy(preset_named_by(definition_or_none(id))["ai"]); }

bool npc_get_exists(npc_key id) { return gamedata("npc").records->has(id); }

std::vector<npc_key> npc_get_ids()
{
    const std::vector<key>& ids = gamedata("npc").ids;
    return {ids.begin(), ids.end()};
}
