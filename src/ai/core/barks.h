#pragma once
// The lines that people shout, called barks, and the rules for when they do. The lines come from "ai_barks.json" of the game
// and of the mods, laid over a few built-in ones.

#include "core/json.h"
#include "quests/factions.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

class npc;

namespace ai {

using bark_list = std::vector<std::string>;  // of kinds, or of language keys

// A rule that a faction doesn't set is taken from the registry's `settings`.
struct speaking_rules {
    std::optional<double> same_kind_repeat_seconds, squad_echo_radius_px, hearing_radius_px, unseen_alpha;
    std::optional<bark_list> urgent_kinds, heard_through_walls_kinds;
};

struct bark_faction : speaking_rules {
    double cooldown_scale = 1;
    std::map<std::string, bark_list, std::less<>> lines;  // by kind
};

struct bark_registry {
    speaking_rules settings;
    std::map<std::string, bark_faction, std::less<>> factions;
};

constexpr const char* bark_file = "ZU_vuvudad/gamedata/ai_barks.json";

}

const ai::bark_registry& ai_barks_load(const std::string& path = ai::bark_file);
void ai_barks_mod_autoload();  // the game's file, then those of the mods
const ai::bark_registry& ai_barks_get();
bool ai_barks_apply_file(const std::string& path, const json_result& file);  // false, and logged, when it is of the wrong shape

const ai::bark_faction& ai_barks_faction(faction_id faction);  // "default" for an unknown one
const ai::bark_list& ai_barks_lines(faction_id faction, std::string_view kind);
const ai::bark_list& ai_barks_lines_or_default(faction_id faction, std::string_view kind);
double ai_barks_cooldown_scale(faction_id faction);
bool ai_barks_is_urgent(faction_id faction, std::string_view kind);
bool ai_barks_is_heard_through_walls(faction_id faction, std::string_view kind);
std::string ai_barks_pick_line(const ai::bark_list& lines, std::string_view previous = "");

template <typename T> const T& ai_barks_speaking_rule(faction_id faction, std::optional<T> ai::speaking_rules::*rule)
{
    const std::optional<T>& own = ai_barks_faction(faction).*rule;
    return own ? *own : *(ai_barks_get().settings.*rule);
}

// Makes the NPC say a line of the kind, such as "contact" or "reload". Unless the kind is urgent, it keeps silent when it has
// only just spoken, or a neighbour is saying the same. True when it spoke.
bool ai_compat_callout(npc& self, std::string_view kind);
// Shows the line, whatever the rules say.
void ai_compat_show_bark(npc& self, std::string_view kind, const std::string& language_key);
