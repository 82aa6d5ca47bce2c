#pragma once
// Gun skills are placed on the pips of weapon masteries, and work while a weapon of that type is in hand:
//
//     if (skill_active("first_bullet"))
//         damage *= skills_data("first_bullet").value_1;

#include "core/value.h"
#include "progression/one_name_of.h"

#include <optional>
#include <vector>

// The gun skills that the game reads.
// clang-format off
inline constexpr std::string_view gun_skill_names[] = {
    "run_and_gun", "fast_hands", "fast_focus", "phantom_bullets", "reload_artist_scopes", "reload_artist_double_barrel",
    "reload_artist_speed_reload", "empowered_backup", "first_bullet", "suppressive_fire", "killer_reload", "steady_sniper",
    "marksman_awareness", "crosshair_myopia", "close_quarters_training", "shotgun_master", "improvised_sniper",
    "emergency_sprint", "rolling_start", "impaler_shot_1", "impaler_shot_2", "prolonged_vision", "flank_master",
    "vital_shooting", "armor_no_problem", "point_blank", "penetrating_shot",
};
// clang-format on
using gun_skill = one_name_of<gun_skill_names>;

void gun_skills_set_up();  // from the game data, after the masteries

// True when the skill is placed on the mastery of the weapon in hand. The second function asks about the weapon in slot 1 or 2.
bool skill_active(gun_skill skill);
bool skill_active_slot(gun_skill skill, int slot);

struct gun_skill_record {
    double value_1 = 0, value_2 = 0, value_3 = 0;
};
gun_skill_record skills_data(gun_skill skill);

// Choosing gun skills. A mastery has a pip for each of its ranks, which holds one skill.
// Pip 0 belongs to rank 1, and is open from that rank on.
bool mastery_pip_is_open(key mastery, int pip);
std::vector<key> get_abilities(key mastery, int pip);     // the skills that fit there: those of its rank and of all lower ones
std::vector<int> get_abilities_array_count(key mastery);  // by pip: how many skills belong to exactly its rank
// The pip's number among those that have skills, from 1; 0 for any other pip.
int skills_pip_to_skill_number(int pip, key mastery);
key gun_skill_on_pip(key mastery, int pip);                // none for an empty one
std::optional<int> gun_skill_pip(key skill, key mastery);  // where it sits on that mastery
int skill_gun_get_points();                                // open pips that wait for a choice

bool gun_skill_can_select(key skill, key mastery, int pip);
bool gun_skill_assign(key skill, key mastery, int pip);  // in the hub only; takes the place of what was there
void gun_skill_clear(key skill, key mastery, int pip);   // empties the pip, and takes that skill off the whole mastery
