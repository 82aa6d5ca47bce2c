/*
 * Writes skills, mastery experience and hub modules straight into the progression data, then has
 * the game work out what follows from them.
 */
#include "training.h"

#include "foundation/helpers.h"
#include "foundation/save_database.h"
#include "progression/hub_base.h"
#include "progression/masteries.h"
#include "progression/player_skills.h"
#include "progression/skill_factors.h"
#include "progression/statistics.h"
#include "world/gamedata.h"

void skill_place(std::string_view gun_skill, key weapon_type)
{
    skill_system_skill& skill = *player_skills().get_data(key(gun_skill));
    skill.value = 1;
    skill.meta_skill_mastery.push_back({weapon_type, key("mastery_" + weapon_type.str()), 0});
}

void reach_mastery_rank(std::string_view weapon_type, int rank)
{
    const value thresholds = gamedata("skills_masteries").records->get("exp_rank")["total"];
    // Entry 0 is the threshold of rank 1, so rank 3 reads entry 2; rank 0 reads none and sets 0.
    stat_set_value(concat(weapon_type, "_exp"), rank > 0 ? thresholds.at(rank - 1).number() : 0);
    skills_update_masteries();
}

void build_module(base_component module, int level)
{
    constexpr int occupied = 2;
    save_skill_and_base();
    // base_load() brings in the slot just written, after which the module counts as installed and
    // the loop ends. One that is installed already skips the loop.
    for (int slot = 0; slot < base_slot_count && !base_module_get_installed(module); ++slot) {
        if (!base_get_free(slot))
            continue;
        db_write_ext("general", "Base slot", std::to_string(slot), static_cast<int>(module));
        db_write_ext("general", "Base slot occupato", std::to_string(slot), occupied);
        base_load();
    }
    base_module_set_level(module, level);
    lista_skill_factor();
}
