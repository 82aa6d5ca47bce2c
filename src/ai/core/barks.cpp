/*
 * Keeps the lines that people call out and the rules for speaking them, by faction. The registry
 * starts from the built-in lines; then the general file and the file of each mod are laid over it,
 * and a later one wins for every rule or kind that it names. Lookups load the registry at their
 * first use and fall back to the default faction for one that is unknown. They return references
 * into the registry, which must not be kept across another load.
 */
#include "ai/core/barks.h"

#include "ai/profile/mod_files.h"
#include "ai/profile/value_checks.h"
#include "core/files.h"
#include "core/find.h"
#include "core/lifetime.h"
#include "core/log.h"
#include "core/random.h"
#include "mods/mod_data.h"
#include "mods/mod_warnings.h"

#include <algorithm>
#include <cmath>

using namespace ai;

namespace {

constexpr const char* default_faction = "default";

// Empty until the first load, which ai_barks_get starts when needed.
run_state<std::optional<bark_registry>> registry;

bark_registry built_in_registry()
{
    const bark_list here = {"npc.text.here", "npc.text.he_s_here"};
    bark_registry made;
    made.settings = {
        .same_kind_repeat_seconds = 8,
        .squad_echo_radius_px = 200,
        .hearing_radius_px = 280,
        .unseen_alpha = 0.55,
        .urgent_kinds = bark_list{"grenade_out", "danger", "flash", "aimed_at_neutral", "aimed_at_ally"},
        .heard_through_walls_kinds = bark_list{},
    };
    // clang-format off
    made.factions[default_faction].lines = {
        {"contact", here},
        {"reload_spotted", here},
        {"push", {"npc.text.i_m_pushing", "npc.text.i_m_chasing", "npc.text.coward", "npc.text.go_go_go",
            "npc.text.yeah_keep_running_bitch"}},
        {"reload", {"npc.text.reload"}},
        {"danger", {"npc.text.grenade", "npc.text.fuck_a_grenade", "npc.text.run", "npc.text.get_out_of_here"}},
        {"flash", {"npc.text.aaaaaaa", "npc.text.i_am_blinded", "npc.text.i_can_t_see_anything", "npc.text.my_eyes"}},
        {"aimed_at_neutral", {"npc.text.be_careful_what_you_do", "npc.text.don_t_screw_up_hunter",
            "npc.text.put_down_that_weapon", "npc.text.watch_out_hunter", "npc.text.be_careful_with_that"}},
        {"aimed_at_ally", {"npc.text.be_careful_with_that", "npc.text.watch_out_hunter"}},
        {"body_warning", {"npc.bark.default.body_warning_1"}},
        {"body_looting", {"npc.bark.default.body_looting_1"}},
    };
    // clang-format on
    return made;
}

void complain(std::string_view before, std::string_view name, std::string_view after)
{
    // The names come from files, so control characters are taken out before they reach a log.
    const std::string line = without_control_characters(join_text({"Barks: ", before, "\"", name, "\"", after}));
    if (mods_current())
        mods_log_file_fault(mods_current_name(), line);
    else
        trace(line);
}

// The value must be an array, as the result of as_array() is used untested. Entries that are empty
// or no text are dropped without a complaint.
bark_list texts_of(const value& list)
{
    bark_list texts;
    for (const value& entry : *list.as_array())
        if (entry.is_text() && !entry.text().empty())
            texts.emplace_back(entry.text());
    return texts;
}

void read_rules(const value& given, speaking_rules& rules)
{
    // Only a number from 0 to `highest` replaces a rule. A missing or unfit one leaves what an
    // earlier file or the built-in rules have set.
    const auto read_number = [&](const char* name, std::optional<double>& rule, double highest = HUGE_VAL) {
        if (__ai_profile_between(given[name], 0, highest))
            rule = given[name].number();
    };
    // An empty array counts as given and empties the rule, so a file can switch off all urgent
    // kinds.
    const auto read_kinds = [&](const char* name, std::optional<bark_list>& rule) {
        if (given[name].is_array())
            rule = texts_of(given[name]);
    };
    read_number("same_kind_repeat_seconds", rules.same_kind_repeat_seconds);
    read_number("squad_echo_radius_px", rules.squad_echo_radius_px);
    read_number("hearing_radius_px", rules.hearing_radius_px);
    read_number("unseen_alpha", rules.unseen_alpha, 1);
    read_kinds("urgent_kinds", rules.urgent_kinds);
    read_kinds("heard_through_walls_kinds", rules.heard_through_walls_kinds);
}

void read_faction(const std::string& name, const value& given, bark_faction& faction)
{
    // Zero is refused here, unlike in the rules, where it is allowed.
    if (const value scale = given["cooldown_scale"]; __ai_profile_number(scale) && scale.number() > 0)
        faction.cooldown_scale = scale.number();
    // A faction holds the same keys as the general settings, directly beside its lines.
    read_rules(given, faction);
    const value lines = given["lines"];
    if (!lines.is_record())
        return;
    for (const auto& [kind, list] : lines.as_record()->members()) {
        // A list replaces the earlier lines of its kind as a whole and adds nothing to them.
        if (list.is_array())
            faction.lines[kind.str()] = texts_of(list);
        else
            complain("", name + "." + kind.str(), " is not a list of lines, ignored");
    }
}

void ai_barks_apply_data(bark_registry& barks, const value& data)
{
    read_rules(data["settings"], barks.settings);
    const value factions = data["factions"];
    if (!factions.is_record())
        return;
    // Indexing creates a faction that isn't known yet. A known one keeps whatever the file doesn't
    // name.
    for (const auto& [name, given] : factions.as_record()->members())
        if (given.is_record())
            read_faction(name.str(), given, barks.factions[name.str()]);
}

}

bool ai_barks_apply_file(const std::string& path, const json_result& file)
{
    // Called for its effect: the registry must be filled before it is dereferenced below. Within
    // ai_barks_load it is filled already, so the two don't call each other in circles.
    ai_barks_get();
    if (!file.ok()) {
        complain("could not read ", path, ". " + file.error_text());
        return false;
    }
    if (file.content["usage"] != value("ai_barks") || !file.content["data"].is_record()) {
        complain("", path, " is not an ai_barks file, ignored");
        return false;
    }
    ai_barks_apply_data(**registry, file.content["data"]);
    return true;
}

const bark_registry& ai_barks_load(const std::string& path)
{
    *registry = built_in_registry();
    // A path that begins with a slash is taken as it is; any other is relative to the working
    // directory.
    const std::optional<std::string> text = read_file(path.starts_with('/') ? path : file_root_path(file_root::working) + path);
    // On failure the registry simply stays as built in, so the caller gets usable lines in any
    // case.
    if (!text || !ai_barks_apply_file(path, json_parse(*text)))
        trace("Barks: using the built-in generic lines");
    return **registry;
}

void ai_barks_mod_autoload()
{
    // Starts over from the built-in lines, so that a second call doesn't stack mods on the results
    // of the first.
    ai_barks_load();
    for (const mod_file& file : ai_read_mod_files("ai_barks.json")) {
        // While the scope lasts, complain() writes to the log of this mod.
        const current_mod_scope scope(mods_find(file.mod_name), "gamedata/ai_barks.json");
        ai_barks_apply_file(file.path, file.json);
    }
}

const bark_registry& ai_barks_get() { return *registry ? **registry : ai_barks_load(); }

const bark_faction& ai_barks_faction(faction_id faction)
{
    const auto& factions = ai_barks_get().factions;
    const auto* found = find_in(factions, faction.view());
    // The default faction is always there, because the built-in registry creates it and files can
    // only add or change factions.
    return found ? *found : factions.at(default_faction);
}

const bark_list& ai_barks_lines(faction_id faction, std::string_view kind)
{
    // Static, because the function returns a reference that must outlive the call.
    static const bark_list silence;
    const auto* found = find_in(ai_barks_faction(faction).lines, kind);
    return found ? *found : silence;
}

const bark_list& ai_barks_lines_or_default(faction_id faction, std::string_view kind)
{
    // A list that is present but empty falls back as well, so a faction can't silence a kind
    // through this function.
    const bark_list& own = ai_barks_lines(faction, kind);
    return own.empty() ? ai_barks_lines(default_faction, kind) : own;
}

double ai_barks_cooldown_scale(faction_id faction) { return ai_barks_faction(faction).cooldown_scale; }

bool ai_barks_is_urgent(faction_id faction, std::string_view kind)
{
    return contains(ai_barks_speaking_rule(faction, &speaking_rules::urgent_kinds), kind);
}

bool ai_barks_is_heard_through_walls(faction_id faction, std::string_view kind)
{
    return contains(ai_barks_speaking_rule(faction, &speaking_rules::heard_through_walls_kinds), kind);
}

std::string ai_barks_pick_line(const bark_list& lines, std::string_view previous)
{
    if (lines.empty())
        return {};
    const std::string& picked = *cosmetic_random().pick(lines);
    if (picked != previous)
        return picked;
    // Takes the line after the repeated one and wraps round at the end: with three lines and the
    // last one spoken before, (2 + 1) % 3 gives the first. A single line repeats itself.
    return lines[(std::ranges::find(lines, previous) - lines.begin() + 1) % lines.size()];
}
