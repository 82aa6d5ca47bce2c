#pragma once
// An autopilot with a person's limits, for measuring how hard the game is. It fights only what it sees, needs time to react and
// misses; docs/balance.md says what it knows.

#include "autopilot.h"

#include "core/random.h"

class container;
class entrance;
class grenade;

struct kit {
    std::string_view name;
    std::string_view loadout = {};  // one of a new game's, or else:
    std::string_view weapon = {}, cartridge = {}, armor = {}, medkit = {};
};

struct outing {
    bool survived = false;
    std::string cause_of_death;
    double seconds = 0, containers = 0, health_lost = 0;
    double haul = 0;   // what traders pay for the finds
    double costs = 0;  // what they ask for the cartridges and medicine that were used
};

class ordinary_player : public autopilot {
public:
    explicit ordinary_player(std::uint32_t seed);
    ~ordinary_player() override;

    void take(const kit& gear);  // in the hub, in place of all that is carried
    outing go_looting();         // from the train until the result shows
    bool see_to_dangers() override;

private:
    struct approach {
        double length;
        const container* chest;
        const entrance* door = nullptr;  // none when the container lies on this side
    };

    // ordinary_player.cpp
    bool has_had_enough() const;
    std::vector<approach> ways_to_containers() const;
    void visit(const approach& way);
    void take_the_best();
    bool make_room_for(const loot& wanted);
    bool go_through(const entrance& door);
    void keep_accounts();

    // ordinary_fighting.cpp
    bool is_alarmed() const;  // by something heard
    void run_from(const grenade& thrown);
    const npc* enemy_in_sight() const;
    const npc* enemy_heard() const;
    void fight(const npc& enemy);
    void work_the_trigger(const npc& enemy, bool in_range);
    point footwork(const npc& enemy, bool in_range);
    void drop_medicine();
    bool treat_wounds();

    random_source nerves_;
    frame_function accountant_;
    outing outing_;
    double last_health_ = 0;
    std::uint64_t watch_until_ = 0, next_pull_ = 0, release_at_ = 0, deaf_until_ = 0;
    int frames_in_sight_ = 0, frames_listening_ = 0;
    point watched_, aim_error_, sidestep_;
};

loot gun_in_hand();
double cartridges_left();  // loaded and spare
loot remedy_against(bool bleeding);
