/*
 * Runs the savers of the separate systems one after another, and in the hub also forces the
 * database pre_raid to be saved.
 */
#include "game/saves/hub_savers.h"

#include "dialogue/guidance.h"
#include "dialogue/story_actions.h"
#include "environment/sound/radio.h"
#include "environment/time/time_played.h"
#include "foundation/save_files.h"
#include "mods/enabled_mods.h"
#include "player/vitals.h"
#include "progression/experience.h"
#include "progression/hub_base.h"
#include "progression/player_skills.h"
#include "progression/statistics.h"
#include "quests/factions.h"
#include "quests/quest_state.h"
#include "world/location.h"
#include "worldgen/objects/train_skin.h"

void save_hub_state()
{
    // Has to stand before the first saver: it lives until the function returns, so the forced save
    // at the end falls inside it too.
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
