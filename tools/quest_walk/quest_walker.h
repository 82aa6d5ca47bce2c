#pragma once
// Plays quests through. The walker is put beside people and things instead of walking there, can't be hurt, hits hard and is
// given ordinary goods. It never writes the progress of a quest but earns it: it talks, shoots, loots, interacts and extracts,
// only where a player could have walked, and with the keys that quests gave it. Where it can't go on, it throws `fatal_error`.

#include "customer.h"
#include "walk.h"

#include "engine/world/frame.h"
#include "quests/quest_state.h"
#include "world/interactions.h"

#include <optional>

class quest_walker : public customer {
public:
    explicit quest_walker(std::uint32_t seed = 1, display_mode display = display_mode::recorded);
    ~quest_walker();

    // Takes every quest on offer until `goal` is held, or without one until only "last_quest" is left. On the way it joins
    // `army`.
    void follow_the_story(faction_id army, std::string_view goal = {});

    void open_offers(std::string_view giver_kind);  // of a giver who is here

    void depart(area_id area);
    void work_on(const quest_objective_place& place);  // as far as this raid allows
    void extract(std::optional<point> exit = {});      // else by the first on the PDA's map
    void clear_pockets();                              // of all that no quest needs

    int raids = 0;
    std::vector<std::string> faults;  // of daily quests: one that can't be done stops no other
    std::function<void(const std::string&)> report = [](const std::string&) {};
    std::function<void(std::string_view what)> on_arrival = [](std::string_view) {};  // of the walker, or of the wave

private:
    // quest_walker.cpp
    bool visit(std::string_view giver_kind);  // true when something was accepted or turned in
    void do_the_rounds();
    void work_in_the_hub();
    void join_if_due();
    void raid(area_id area);
    std::optional<area_id> next_map() const;

    // field_work.cpp
    std::optional<point> spot_near(point place, double pixels) const;
    bool unlock_a_door();
    void stand_near(point place, double pixels, std::string_view what);
    void clear_surroundings();
    void use(std::function<bool(const interaction&)> is_it, std::string_view what);
    void use(const instance& thing, enum_p_int code);
    void shoot(npc& victim);
    void hunt(const quest_objective_place& place);
    void earn_experience(double wanted);
    void fetch(item_id item);
    void play_scene(const std::string& quest);
    void hold_the_lighthouse();

    std::uint32_t seed_;
    faction_id army_;
    frame_function nurse_;
    std::optional<walk> feet_;  // of the raid's map, with the doors that have been unlocked
};

// Where an open objective is done. None for the hub, and for what can be had anywhere.
std::optional<area_id> map_for(const quest_objective_place& place);

// Draws the daily quests of so many mornings at each stage of the story and each level, and names what a player could not do.
std::vector<std::string> survey_daily_quests(int mornings);
// Takes a morning's eight from the networker with all maps open, and does those objectives that need something on a map.
void walk_daily_quests(quest_walker& walker);
void walk_hiding_places(quest_walker& walker);  // fetches from every place that a daily quest can name
