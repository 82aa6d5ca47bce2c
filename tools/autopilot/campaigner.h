#pragma once
// The autopilot plays the story: the prologue, the barman's road to the power plant, and the quests that let it join an army.
// It is given gear and health. All progress is earned by keys and mouse, and has to outlast a quit after every raid.
//
//     campaigner pilot(factions::crimson, 7);
//     pilot.begin();
//     while (pilot.play_a_round()) {}

#include "autopilot.h"

#include "quests/quest_state.h"

class campaigner : public autopilot {
public:
    campaigner(faction_id army, std::uint32_t seed, display_mode display = display_mode::recorded);

    void begin();         // a new game, through the prologue
    bool play_a_round();  // the givers, a raid, a quit; false when the last quest has been turned in

    // For a campaign that is played in several runs: these copy the slot's file out and in.
    void hand_over(const std::string& path);
    void take_over(const std::string& path);

    std::function<void(const std::string&)> report = [](const std::string&) {};

private:
    // campaigner.cpp
    void call_on(std::string_view giver_kind);
    void check_the_end() const;
    void visit(std::string_view giver_kind);
    void join_the_army();
    void make_room();
    void refit();
    void go_on_a_raid(std::string_view quest, area_id area);
    void quit_and_continue(bool closes_the_program);
    void leave_for_the_menu();
    void continue_from_menu();
    void desert_a_raid(area_id area);

    // missions.cpp
    void work_on(const quest_objective_place& place);
    bool get_to(const instance& target, double within);
    bool unlock_a_door();
    void bring_down(handle<npc> target);
    void hunt(const quest_objective_place& place);
    void fetch(item_id item);
    void operate(const quest_objective_place& place);
    void follow_the_railway();

    faction_id army_;
    std::uint32_t seed_;
    int raids_ = 0;
    std::string last_goal_;  // the quest of the last raid, and how many raids it has had
    int tries_ = 0;
};
