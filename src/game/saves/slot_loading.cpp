#include "game/saves/slot_loading.h"

#include "core/lifetime.h"
#include "core/log.h"
#include "crafting/recipes.h"
#include "dialogue/end_game.h"
#include "dialogue/story_actions.h"
#include "engine/world/rooms.h"
#include "environment/sound/radio.h"
#include "environment/time/time_played.h"
#include "foundation/save_files.h"
#include "game/saves/save_slots.h"
#include "progression/experience.h"
#include "progression/hub_base.h"
#include "progression/player_skills.h"
#include "progression/skill_factors.h"
#include "progression/skills.h"
#include "progression/statistics.h"
#include "quests/daily_quests.h"
#include "quests/factions.h"
#include "quests/quest_offers.h"
#include "quests/quest_state.h"
#include "world/location.h"
#include "world/raid_tally.h"
#include "world/seeds.h"

#include <utility>

namespace {

room_state<bool> prepared;

// Rooms of mods have no slot of their own, so they get the first one.
void fall_back_to_first_slot()
{
    if (is_in_hub_or_in_raid() || current_room_name() == test_room || slot_selected() == 1)
        return;
    trace("Warning! Resetting save slot to slot 1");
    saveslot_assign(1);
    saveslot_open_selected();
}

// Later calls need what earlier ones have loaded: daily quests the level,
// quests and factions; the skill factors skills and base.
void load_slot_state()
{
    experience_load();
    quest_load();
    faction_load();
    radio_load();
    generate_dailies();
    load_unique_action();
    skills_load();
    base_load();
    lista_skill_factor();
    lista_craft();
    quest_line_update();
    load_end_game_choice();
    stat_import(db_read_ext("general", "Statistics", "data"));
    load_player_skills();
    time_played_load();
}

}

void prepare_played_room()
{
    if (std::exchange(*prepared, true))
        return;
    db_soft_saves_begin(is_in_hub());  // weather, traders and quest givers draw what a new day brings: one write, not a dozen
    fall_back_to_first_slot();
    if (is_in_raid())
        seed_from_clock();
    else
        choose_map_seed();
    load_slot_state();
    if (is_in_raid())
        choose_map_seed();  // last, so that a raid's map depends on its seed alone
    db_clear("all loot");   // the containers of an earlier raid
    raid_tally_begin();
}
