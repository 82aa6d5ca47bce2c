/*
 * Keeps both skill sets together for the room and moves them between the slot and the game.
 * Loading reads the slot first, then lets the game data and each kind of skill set up their
 * entries, and marks the sets as loaded last.
 */
#include "progression/player_skills.h"

#include "core/lifetime.h"
#include "progression/gun_skills.h"
#include "progression/masteries.h"
#include "progression/perks.h"
#include "world/gamedata.h"

namespace {

struct skill_sets {
    skill_system skills, skills_hunter;
    bool loaded = false;
};
room_state<skill_sets> sets;

}

skill_system& player_skills() { return sets->skills; }
skill_system& player_skills_hunter() { return sets->skills_hunter; }
bool player_skills_loaded() { return sets->loaded; }

void load_player_skills()
{
    sets->skills.load("skills");
    sets->skills_hunter.load("skills_hunter");
    const gamedata_table& defined = gamedata("skills");
    for (const key id : defined.ids)
        sets->skills.create(id, 0, defined.records->get(id)["level_max"].number(1));
    masteries_set_up();
    gun_skills_set_up();
    perks_set_up();
    sets->loaded = true;
}

void save_player_skills()
{
    // In a room that loaded nothing the sets are empty, and saving them would replace the player's
    // progress.
    if (!sets->loaded)
        return;
    sets->skills.save("skills");
    sets->skills_hunter.save("skills_hunter");
}
