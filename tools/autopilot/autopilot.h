#pragma once
// Plays a new game by keys and mouse, and looks at the game's state to decide. Where it can't go on, it throws `fatal_error`.
//
//     autopilot pilot;
//     pilot.depart(area_id::forest, 7);
//     const raid_report raid = pilot.play_raid();
//     pilot.come_home();
//     pilot.run_errands();

#include "customer.h"
#include "goods.h"

#include "engine/world/frame.h"
#include "player/input/input_actions.h"
#include "world/interactions.h"

struct raid_orders {
    int containers = 3;     // to be emptied before it makes for an exit
    bool long_way = false;  // to the farthest exit instead of the nearest
    // These two change the player's health directly. Everything else is done by keys.
    bool hardy = false;   // its health is topped up, so that it sees the whole road
    bool doomed = false;  // after the looting it bleeds to death
};

struct raid_report {
    bool survived = false;
    std::string cause_of_death;
    int frames = 0, containers = 0, shots = 0, reloads = 0, treatments = 0;
    goods looted, carried_at_end;

    std::string text() const;
};

struct trade_report {
    goods sold, bought;
    double earned = 0, spent = 0;

    std::string text() const;
};

struct ending_orders {
    enum_p_int wish = enum_p_int::end_peace;            // `end_leave` is the code word
    enum { hardy, mortal, unresisting } fight = hardy;  // with the crystal; on the way there it is always hardy
    bool pauses = false;                                // in the speech, before the wish and after it
};

struct ending_report {
    raid_report way, fight;
    double health_lost = 0;  // in the fight, unless it was hardy

    std::string text() const;
};

// The maps that a train goes to.
constexpr area_id raid_maps[] = {area_id::forest, area_id::makeshift_camp, area_id::industrial_area, area_id::swamp,
    area_id::mall, area_id::city, area_id::power_plant};

class autopilot : public customer {
public:
    explicit autopilot(display_mode display = display_mode::recorded);
    virtual ~autopilot();

    void start_again();  // starts the program again, which drops the functions that run in every frame

    // Leaves through the conductor, and returns when the player is on foot. Without a seed the game draws one.
    void depart(area_id area, std::optional<std::uint32_t> seed);
    raid_report play_raid(raid_orders orders = {});  // until the result shows
    void board();                                    // from the loading of a map until the player is on foot
    void come_home();
    trade_report run_errands();  // the doctor; then the barman, who buys the haul and sells cartridges and a meal

    // These two don't use keys. They bring the story to where every wish
    // can be made, and give the player what he may own by then.
    void skip_to_last_quest();
    void equip_for_the_plant();  // in place of all that is carried
    // Plays from anywhere on the power plant until the result shows. The player is given cartridges and medkits on the way.
    ending_report play_ending(ending_orders orders = {});
    void check_ending_kept(enum_p_int wish) const;

    void begin_with_prologue(const std::string& loadout, std::uint32_t seed);  // starts the program again, in another slot
    // Plays until the player stands in the bunker. An impatient player
    // loots early, walks off during a speech and throws no bolt.
    void play_prologue(bool impatient = false);

    void wait_for_stage(int wanted);
    void take_all_from(std::string_view kind);
    void take_up_a_weapon();

    void tap(input_action action);  // its key as it is bound, or its button
    void rebind_keys();             // walking, and every key that the prologue teaches
    bool by_pad = false;            // only the prologue can be played so

    std::string first_fault() const;  // of the log; empty when there is none

protected:
    // walking.cpp
    static instance& the(std::string_view kind);                                       // the first of that kind, asleep or not
    bool walk_to(const instance& target, double within, int most_places = 2'000'000);  // false without a way, or after the raid
    bool follow(const std::vector<struct waypoint>& route);
    bool interact(enum_p_int what, instance_id target);

    // fighting.cpp
    virtual bool see_to_dangers();  // true when that took a frame or more
    const npc* nearest_threat() const;
    void fire_at(const npc& enemy);
    bool see_to_weapon(bool in_a_fight);
    bool see_to_wounds();

    // hands.cpp
    void steer(point way, bool run = false);
    void aim(point room);
    bool is_aimed_at(point room) const;
    void pull_trigger(bool down);
    void scroll_offers(bool up);
    void throw_bolt();
    void go_back();
    void must_choose(const std::string& name);
    bool light_by_pad(const loot& stack);
    void send_across(const loot& stack);
    bool use(const loot& stack);

    // prologue.cpp, in this order
    void learn_to_load(bool impatient);
    void learn_to_heal(bool impatient);
    void learn_to_trade();
    void learn_to_read_the_map();
    void pass_the_anomalies(bool impatient);
    void leave_the_prologue();

    // ending.cpp
    void take_late_gear();
    void restock();
    void walk_up_and_use(std::string_view kind, enum_p_int what);
    void open_the_great_door();
    void circle_and_fire(const npc& enemy, point centre);
    double fight_the_crystal(bool resisting);
    void take_a_break();
    void make_a_wish(enum_p_int wish, bool pauses);

    // autopilot.cpp
    void call_the_nurse();
    void begin_raid(raid_orders orders);
    bool raid_is_over() const;
    void next_frame();
    void close_inventory();
    static std::vector<instance_id> nearest_first(kind_id kind);
    void loot_something();
    void empty_open_container();
    void extract();
    raid_report await_result();

    // hub_errands.cpp
    void talk_to(std::string_view kind);
    trade_report trade();

    frame_function nurse_;  // keeps a hardy player whole
    raid_orders orders_;
    raid_report report_;
    std::uint64_t raid_began_ = 0, next_treatment_ = 0;
    std::vector<instance_id> passed_over_;  // containers that were tried, and enemies that won't fall
    std::vector<point> snags_;              // places of this walk that looked free and could not be reached
    instance_id opponent_;
    int frames_on_opponent_ = 0;
};

void check_log(autopilot& pilot);  // throws its first fault, or empties it
