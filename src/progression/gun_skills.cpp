#include "progression/gun_skills.h"

#include "core/lifetime.h"
#include "core/log.h"
#include "inventory/inventory.h"
#include "items/weapons.h"
#include "player/player.h"
#include "world/gamedata.h"

#include <algorithm>
#include <array>
#include <vector>

namespace {

struct placed_skills {
    placed_skills() { NOT_BUILT("placing the gun skills of the save"); }

    std::array<std::vector<key>, std::size(gun_skill_names)> weapon_types;  // by skill
};
room_state<placed_skills> placed;

bool is_placed_for(const std::vector<key>& types, item_id weapon)
{
    return std::ranges::find(types, item_weapon_get_type(weapon)) != types.end();
}

}

bool skill_active(gun_skill skill)
{
    const std::vector<key>& types = placed->weapon_types[skill.index];
    return !types.empty() && local_player() && is_placed_for(types, local_player()->arma_now);
}

bool skill_active_slot(gun_skill skill, int slot)
{
    const std::vector<key>& types = placed->weapon_types[skill.index];
    return !types.empty()
        && is_placed_for(types, inventory_find_loot(slot == 1 ? placement::weapon_1 : placement::weapon_2).item());
}

void skill_place(gun_skill skill, key weapon_type) { placed->weapon_types[skill.index].push_back(weapon_type); }

gun_skill_record skills_data(gun_skill skill)
{
    const value numbers = gamedata("skills").records->get(skill.name());
    return {numbers["value_1"].number(), numbers["value_2"].number(), numbers["value_3"].number()};
}

double get_mastery_bonus(key, mastery_stat)
{
    NOT_BUILT("weapon masteries");
    return 1;
}

double skills_hunter_data(std::string_view perk, std::string_view field)
{
    return gamedata("skills_hunter").records->get(perk)[field].number();
}
