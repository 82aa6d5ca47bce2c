/*
 * Photographs the PDA's pages for a new player, gives the same player a long career, photographs
 * them again, and ends with the base and its modules at each level. Progress is written straight
 * into the running game and not put back, so the order is binding: the new player's pages come
 * before become_seasoned, and the furniture comes last because it clears the slots of the base.
 */
#include "progress_pictures.h"

#include "foundation/helpers.h"
#include "player/interact/screen_actions.h"
#include "player/player.h"
#include "progression/experience.h"
#include "progression/gun_skills.h"
#include "progression/perks.h"
#include "progression/skills.h"
#include "progression/statistics.h"
#include "running_game.h"
#include "tour.h"
#include "training.h"

namespace {

struct progress_tour {
    void take(const std::string& name, int frames = 10)
    {
        game.step(frames);
        save_screenshot(folder + "/progress_" + name + ".png");
    }

    void pages(const std::string& who);
    void furniture();

    running_game& game;
    const std::string& folder;
};

void become_seasoned()
{
    experience() = {1400, 5};
    for (const char* perk : {"mule", "jogger", "eyeforvalue", "scout", "immortal"})
        skill_hunter_grant(key(perk));
    reach_mastery_rank("pistol", 9);
    reach_mastery_rank("rifle", 3);
    reach_mastery_rank("dmr", 7);
    // Added, not set like the two figures below, so it goes on top of what the rifle already has.
    stat_add_value("rifle_exp", 60);
    stat_set_value("tot_money", 1234567);
    stat_set_value("bandit", 48);
    gun_skill_assign(key("fast_hands"), key("mastery_pistol"), 2);
    gun_skill_assign(key("first_bullet"), key("mastery_pistol"), 5);
    gun_skill_assign(key("fast_focus"), key("mastery_dmr"), 2);
    skill_set_level(legacy_skill::fitness, 10);
    skill_set_level(legacy_skill::jogger, 4);
    skill_set_level(legacy_skill::style, 10);
    skill_set_level(legacy_skill::cooking, 2);
    build_module(base_component::med_station, 2);
    build_module(base_component::forge, 3);
    build_module(base_component::garden, 0);
}

void progress_tour::pages(const std::string& who)
{
    struct stop {
        const char *page, *chosen, *pointed_at;
    };
    // A null skips that step: perks has nothing to choose, and statistics is taken as it opens.
    constexpr stop stops[] = {{"masteries", "mastery_dmr 5", "prolonged_vision"}, {"perks", nullptr, "nightowl"},
        {"skills", "Style", "specialisation 2"}, {"base", "module 1", "install"}, {"statistics", nullptr, nullptr}};
    player_action_open_pda();
    for (const auto& [page, chosen, pointed_at] : stops) {
        game.choose(concat("pda.page.", page));
        if (chosen)
            game.choose(chosen);
        // Pointing comes after choosing, since the element may belong to what was chosen, as
        // install does to a module.
        if (pointed_at)
            game.point_at(std::string(pointed_at));
        take(concat(page, "_", who));
    }
    game.choose("close");
}

// Six modules at a time.
void progress_tour::furniture()
{
    constexpr point in_the_aisle{184, 1000};
    constexpr int highest_level = 4;
    // The groups are runs of enum values, from med_station up to forge and from forge to the end,
    // so the order of base_component decides what is in each. Both go through four levels, which
    // makes eight pictures, named after the first module of the group.
    for (const auto first : {base_component::med_station, base_component::forge}) {
        // Frees the slots that the group before has filled. Slot 0 is left as it is.
        for (int slot = 1; slot < base_slot_count; ++slot)
            base_uninstall(slot);
        for (int level = 1; level <= highest_level; ++level) {
            const int end = first == base_component::forge ? base_module_count() : static_cast<int>(base_component::forge);
            for (int kind = static_cast<int>(first); kind < end; ++kind)
                build_module(base_component(kind), level);
            // Put back for each picture, so that all are taken from the same spot even if he was
            // moved in the 90 frames before.
            local_player()->set_position(in_the_aisle);
            game.point_at(point{960, 540});
            take(concat("base_", base_component_to_name(first), "_", level), 90);
        }
    }
}

}

void take_the_progress(running_game& game, const std::string& folder)
{
    go_to(game, tour_start::pause);
    game.choose("resume");
    progress_tour tour{game, folder};
    tour.pages("new");
    become_seasoned();
    game.step(200);  // until the news of the ranks is gone
    tour.pages("seasoned");
    tour.furniture();
}
