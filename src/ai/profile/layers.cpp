/*
 * Writes one JSON layer after another into a single `layered_profile`, so that a later layer wins
 * for the keys it names and leaves the others alone. `__ai_profile_apply` checks the layer as a
 * whole, hands its fields to `apply_field`, which picks a reader by name, and last lays the
 * layer's weapon overrides on top. The readers share the config and the audit record of `built`.
 * They don't stop at a bad value but report it and usually put a built-in one in its place, so
 * what an earlier layer had set there is gone.
 */
#include "ai/profile/layers.h"

#include "ai/profile/tuning_keys.h"
#include "core/find.h"

#include <algorithm>

using namespace ai;

namespace {

// A name's position here is its index in `trait_ranges`, so the order must stay that of
// `trait_values`.
constexpr std::string_view __ai_profile_trait_names[trait_count] = {
    "aggression", "risk_tolerance", "patience", "reposition_preference", "teamwork"};
// The complaint in `__ai_profile_pool` spells this number out, so the two must change together.
constexpr std::size_t most_styles = 32;

std::string below(const std::string& path, key name) { return path + "." + name.str(); }

// Calls `visit(name, content)` for every member except notes, whose names begin with "_".
template <typename Visit> void for_each_field(const value& object, Visit visit)
{
    for (const record::member& member : object.as_record()->members())
        if (!__ai_profile_is_note(member.name))
            visit(member.name, member.content);
}

// A default range is not the same as none: it counts as named, so `lay_over` replaces earlier
// ranges with 0.5 to 0.5.
void name_all_traits(trait_ranges& traits) { traits.fill(trait_range{}); }

// A known key with a bad value gets its fallback, even if an earlier layer had set a good one.
// Keys that aren't given keep what they had, and an unknown key leaves nothing but a complaint.
void __ai_profile_group(layered_profile& built, const tuning_group& group, const value& given, const std::string& path)
{
    if (!given.is_record()) {
        __ai_profile_error(built.audit, path, "expected an object; using safe group defaults");
        return group.reset(built.config);
    }
    // Held back until the loop ends, so that it wins over `chase_chance` in the same object,
    // whichever comes first.
    std::optional<double> sniper_chase_chance;
    for_each_field(given, [&](key name, const value& content) {
        const tuning_key* const row = group.find(name);
        if (row && row->takes(content)) {
            row->write(built.config, content.number());
        } else if (row) {
            __ai_profile_error(built.audit, below(path, name), "invalid type or range; using safe default");
            row->write(built.config, row->fallback);
        } else if (group.name.view() != "pursuit" || name.view() != "sniper_chase_chance") {
            __ai_profile_error(built.audit, below(path, name), "unknown field");
        } else if (__ai_profile_between(content, 0, 1)) {
            sniper_chase_chance = content.number();
        } else {
            __ai_profile_error(built.audit, below(path, name), "expected chance in [0,1]");
        }
    });
    // With a `chase_chance` of 0.8 and a `sniper_chase_chance` of 0.2, a sniper ends up with 0.2
    // and other weapon types with 0.8.
    if (sniper_chase_chance && built.weapon_type == "sniper")
        built.config.pursuit.chase_chance = *sniper_chase_chance;
}

// A single number becomes a range without width: 0.7 gives 0.7 to 0.7.
std::optional<trait_range> read_trait(const value& given)
{
    if (__ai_profile_between(given, 0, 1))
        return trait_range{given.number(), given.number()};
    const value low = given.at(0), high = given.at(1);
    // The lower bound is tested first because its number then limits the upper one: [0.2, 0.6]
    // passes, [0.6, 0.2] doesn't.
    if (given.is_array() && given.size() == 2 && __ai_profile_between(low, 0, 1) && __ai_profile_between(high, low.number(), 1))
        return trait_range{low.number(), high.number()};
    return {};
}

// Returns the traits that the object names.
trait_ranges __ai_profile_traits(const value& given, audit_record& audit, const std::string& path)
{
    trait_ranges traits;
    if (!given.is_record()) {
        __ai_profile_error(audit, path, "expected a traits object; using safe traits");
        name_all_traits(traits);
        return traits;
    }
    for_each_field(given, [&](key name, const value& content) {
        const auto known = std::ranges::find(__ai_profile_trait_names, name.view());
        if (known == std::end(__ai_profile_trait_names))
            return __ai_profile_error(audit, below(path, name), "unknown trait");
        const std::optional<trait_range> range = read_trait(content);
        if (!range)
            __ai_profile_error(audit, below(path, name), "expected a number or ordered two-number range in [0,1]");
        // A bad range still counts as named and becomes 0.5 to 0.5, while an unknown trait has
        // already left above.
        traits[known - std::begin(__ai_profile_trait_names)] = range.value_or(trait_range{});
    });
    return traits;
}

// Returns a style even when it is flawed, since `__ai_profile_pool` notices the new complaints and
// drops the whole pool. `given` must be an object, which that caller checks. `earlier` holds the
// styles already read from the same array.
personality_style read_style(
    const value& given, std::span<const personality_style> earlier, audit_record& audit, const std::string& path)
{
    for_each_field(given, [&](key name, const value&) {
        if (name.view() != "id" && name.view() != "weight" && name.view() != "traits")
            __ai_profile_error(audit, below(path, name), "unknown style field");
    });
    personality_style style{std::string(given["id"].text()), 0};
    if (style.id.empty() || contains(earlier, style.id, &personality_style::id))
        __ai_profile_error(audit, path + ".id", "expected a unique nonempty string");
    if (__ai_profile_number(given["weight"]) && given["weight"].number() > 0)
        style.weight = given["weight"].number();
    else
        __ai_profile_error(audit, path + ".weight", "expected a positive finite number");
    if (given.as_record()->has("traits"))
        style.traits = __ai_profile_traits(given["traits"], audit, path + ".traits");
    else
        __ai_profile_error(audit, path + ".traits", "missing traits object");
    return style;
}

// Reads the styles from which a personality is drawn. The result is empty when anything is wrong with one of them.
std::vector<personality_style> __ai_profile_pool(const value& given, audit_record& audit, const std::string& path)
{
    if (!given.is_array() || given.size() > most_styles) {
        __ai_profile_error(audit, path, "expected an array with at most 32 styles; using empty pool");
        return {};
    }
    // The audit record may already hold complaints from earlier layers, so only an increase shows
    // that this pool has a flaw.
    const int errors_before = audit.errors;
    std::vector<personality_style> pool;
    double total_weight = 0;
    for (std::size_t index = 0; index < given.size(); ++index) {
        const std::string place = path + "[" + std::to_string(index) + "]";
        if (!given.at(index).is_record()) {
            __ai_profile_error(audit, place, "expected a style object");
            continue;
        }
        // `read_style` has finished with its view of `pool` before `push_back` can move the
        // elements.
        pool.push_back(read_style(given.at(index), pool, audit, place));
        total_weight += pool.back().weight;
    }
    // Finite weights can still add up to infinity, as two of 1e308 do, and `draw_style` multiplies
    // its random number by this sum.
    if (std::isinf(total_weight))
        __ai_profile_error(audit, path, "total weight overflow; using empty pool");
    if (audit.errors > errors_before)
        pool.clear();
    return pool;
}

void apply_tree(layered_profile& built, const value& given, const std::string& path)
{
    const bool idles = given.text() == "test_idle";
    if (!idles && given.text() != "human_basic")
        __ai_profile_error(built.audit, path, "unknown tree; using human_basic");
    // `tree` is only a view, so it is set from literals and doesn't depend on how long the JSON
    // text lives.
    built.config.tree = idles ? "test_idle" : "human_basic";
}

void apply_training(layered_profile& built, const value& given, const std::string& path)
{
    const std::optional<training_tier> tier = ai_profile_training_named(given.text());
    if (!tier)
        __ai_profile_error(built.audit, path, "unknown training tier; using rookie");
    // An unknown name means the lowest tier, not the tier that an earlier layer had set.
    built.config.training = tier.value_or(training_tier::rookie);
}

void apply_traits(layered_profile& built, const value& given, const std::string& path, layer_source source)
{
    const trait_ranges named = __ai_profile_traits(given, built.audit, path);
    lay_over(built.config.traits, named);
    // `draw_personality` lays these over the drawn style once more. Traits from the registry don't
    // get that, so the style wins over them.
    if (source == layer_source::npc)
        lay_over(built.explicit_traits, named);
}

void apply_field(layered_profile& built, key field, const value& given, const std::string& path, layer_source source)
{
    const std::string_view name = field.view();
    if (const tuning_group* const group = find_tuning_group(field))
        return __ai_profile_group(built, *group, given, path);
    if (name == "tree")
        return apply_tree(built, given, path);
    if (name == "training")
        return apply_training(built, given, path);
    if (name == "traits")
        return apply_traits(built, given, path, source);

    if (name == "personality_pool") {
        // The pool is replaced as a whole, so styles of an earlier layer don't survive, even if
        // the new array is empty.
        built.config.personality_pool = __ai_profile_pool(given, built.audit, path);
    } else if (name == "profile") {
        // The name is only checked here, as `selected_name` has chosen the profile before the
        // first layer is applied.
        if (given.text().empty())
            __ai_profile_error(built.audit, path, "expected a nonempty profile name");
    } else if (name == "weapon_overrides") {
        // Only the type is checked here. `__ai_profile_apply` lays the matching entry over the
        // profile after the other fields.
        if (!given.is_record())
            __ai_profile_error(built.audit, path, "expected weapon-type overrides object");
    } else if (name != "schema_version" && !(name == "id" && source == layer_source::registry)) {
        __ai_profile_error(built.audit, path, "unknown field");
    }
}

// Called for a layer that can't be read. The profile goes back to the built-in
// values, so what earlier layers have set is lost, too.
void reject_layer(layered_profile& built, const std::string& path, layer_source source)
{
    __ai_profile_error(built.audit, path, "expected an AI object with schema version 1; using safe defaults");
    // The name has to survive the reset because `restrict_abandonment` and `settle_training` go by
    // it later.
    const std::string selected = built.config.profile;
    built.config = ai_profile_defaults();
    built.config.profile = selected;
    // Without this, traits from earlier NPC blocks would still win when the personality is drawn.
    if (source == layer_source::npc)
        name_all_traits(built.explicit_traits);
}

}

void ai::lay_over(trait_ranges& traits, const trait_ranges& named)
{
    for (int trait = 0; trait < trait_count; ++trait)
        if (named[trait])
            traits[trait] = named[trait];
}

void __ai_profile_apply(layered_profile& built, const value& layer, const std::string& path, layer_source source)
{
    if (layer.is_undefined())
        return;
    if (!layer.is_record())
        return reject_layer(built, path, source);
    // A layer without a version is accepted, but a version that is given must be the number 1.
    if (layer.as_record()->has("schema_version") && !__ai_profile_between(layer["schema_version"], 1, 1))
        return reject_layer(built, path + ".schema_version", source);
    for_each_field(layer, [&](key name, const value& content) { apply_field(built, name, content, below(path, name), source); });
    // This comes after the loop so that a weapon's values win wherever the table stands in the
    // object.
    __ai_profile_weapon_layer(built, layer["weapon_overrides"], path + ".weapon_overrides");
}

void __ai_profile_weapon_layer(layered_profile& built, const value& table, const std::string& table_path)
{
    if (built.weapon_type.empty() || !table.is_record() || !table.as_record()->has(built.weapon_type))
        return;
    const value layer = table[built.weapon_type];
    const std::string path = below(table_path, key(built.weapon_type));
    // Unlike a bad group, a bad entry resets nothing, so the general values stay in force.
    if (!layer.is_record())
        return __ai_profile_error(built.audit, path, "expected a weapon tuning object");
    for_each_field(layer, [&](key name, const value& content) {
        const tuning_group* const group = find_tuning_group(name);
        // Routines are a group like the others but can't be tuned by weapon type.
        if (group && name.view() != "routines")
            __ai_profile_group(built, *group, content, below(path, name));
        else if (name.view() != "id")
            __ai_profile_error(built.audit, below(path, name), "unknown weapon tuning group");
    });
}
