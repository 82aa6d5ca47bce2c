#include "game/saves/hub_savers.h"

#include "dialogue/guidance.h"
#include "dialogue/story_actions.h"
#include "environment/sound/radio.h"
#include "environment/time/time_played.h"
#include "foundation/save_files.h"
#include "inventory/inventory_target.h"
#include "mods/enabled_mods.h"
#include "player/vitals.h"
#include "progression/experience.h"
#include "progression/hub_base.h"
#include "progression/player_skills.h"
#include "progression/skills.h"
#include "progression/statistics.h"
#include "quests/factions.h"
#include "quests/quest_state.h"
#include "world/location.h"
#include "worldgen/objects/train_skin.h"

namespace {

std::string action_key(int action) { return "az_" + std::to_string(action); }

}

void save_exp()
{
    db_open("general");
    db_write("Exp", "Amount", experience().xp);
    db_write("Exp", "Livello", experience().xp_level_now);
    db_close();
}

void save_player_status()
{
    const auto vitals = player_get_vitals();
    if (!vitals)
        return;
    db_open(inventory_target_db());
    db_write("player", "hp_max", vitals->hp_max);
    db_write("player", "hp", vitals->hp);
    db_write("player", "stamina_max", vitals->stamina_max);
    db_write("player", "wound", vitals->wound);
    db_write("player", "fatigue", vitals->fatigue);
    db_write("player", "energy", vitals->energy);
    db_write("player", "thirst", vitals->thirst);
    db_write("player", "radiation", vitals->radiation);
    db_write("stats", "money", player_money());
    if (is_in_hub()) {
        db_write("player", "x", vitals->place.x);
        db_write("player", "y", vitals->place.y);
    }
    db_close();
}

void save_skill_and_base()
{
    db_open("general");
    skills_write();
    base_write();
    db_close();
}

void save_stat()
{
    db_open("general");
    db_write("Statistics", "data", deep_copy(statistics()));
    db_close();
}

void save_time()
{
    const time_played played = get_time_played();
    db_open("general");
    db_write("Game time played", "seconds", played.game_date);
    db_write("Real time played", "seconds", played.real_seconds);
    db_close();
}

void save_unique_action()
{
    const auto& done = story_actions_done();
    db_open("general");
    for (int action = 0; action < story_action_count; ++action)
        db_write("unique_action", action_key(action), done[action]);
    db_close();
}

void save_hub_state()
{
    const db_batch batch;
    save_skill_and_base();
    save_exp();
    radio_save();
    train_skin_save();
    save_ftue();
    save_time();
    quest_save();
    save_unique_action();
    save_stat();
    save_player_status();
    faction_save();
    save_player_skills();
    mods_save_enabled_mods();
    if (is_in_hub())
        db_force_save("pre_raid");  // with it the whole slot
}

void load_unique_action()
{
    auto& done = story_actions_done();
    for (int action = 0; action < story_action_count; ++action)
        done[action] = db_read_ext("general", "unique_action", action_key(action), false).truthy();
}
