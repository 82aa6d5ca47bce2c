#pragma once
// Watches the people of one fight: what they chose and how it ended, which way they went, and what no person should ever do.

#include "ai/core/execution.h"

#include <map>
#include <string>
#include <vector>

using ending_counts = std::map<std::string, int>;  // by how it ended, such as "moved" or "preempted"

struct trail_point {
    int frame;
    point place;
    ai::action doing;
};

struct shot_line {
    point from, to;
};

struct fighter_story {
    handle<npc> who;
    std::string name;
    int side = 0;
    std::vector<trail_point> trail;
    std::vector<shot_line> shots;
    bool fell = false;
};

struct fight_story {
    std::map<std::string, ending_counts> tactics;  // those that were chosen
    std::map<std::string, ending_counts> actions;  // those that the tree starts without a choice
    std::vector<fighter_story> fighters;
    std::vector<point> player_trail;
    std::map<std::uint64_t, point> grenades;  // by id, where each came to lie
    std::vector<std::string> faults;
    std::vector<std::string> diary;  // a line for each action that ended, and each turn of an investigation
    int frames = 0;
};

class referee {
public:
    referee();
    ~referee();  // gives the fighters their own tree back
    referee(const referee&) = delete;

    void add(npc& fighter, int side);
    void watch();  // after each frame
    int standing(int side) const;

    fight_story story;

private:
    // The counts of a fighter at the moment when something began.
    struct mark {
        int frame = 0;
        point place;
        int shots = 0, grenades = 0;
    };
    struct notes {
        std::optional<ai::tactic> tactic;  // that is being carried out
        std::string_view inquiry;          // the last reason of its investigation
        mark action_began, last_effect;
        int shots = 0, last_fire_step = -1;
        int shots_into_walls = 0, first_into_wall = 0;  // in a row, and the frame of the first
        int endings = 0;                                // in this second
    };
    struct flight {
        handle<> bullet;
        std::size_t shooter;
        point start, place, step;
        double range;  // to what it was aimed at
    };

    std::size_t index_of(instance_id fighter) const;
    mark mark_of(std::size_t index) const;
    void action_ended(ai::execution_record& e, ai::action action, ai::bt_reason reason);
    void write_down(const ai::execution_record& e, const std::string& what, int since_frame);
    void watch_fighter(std::size_t index, npc& self);
    void watch_bullets();
    void bullet_ended(const flight& flown);
    void blame(std::size_t index, const std::string& fault);

    ai::bt_tree tree_;  // the people's own, with every action reporting here
    std::vector<notes> notes_;
    std::vector<flight> flights_;
};
