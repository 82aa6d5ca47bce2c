#pragma once
// The roaming groups of one raid. Time is counted in roaming steps, 60 a second of play.
//
// A member lives as long as its slot of the roster holds its NPC, awake or asleep. Mods may add groups and kill NPCs from
// inside any event, so groups never move in memory, and members and claims are shared.

#include "ai/roaming/config.h"
#include "engine/world/instance.h"
#include "quests/factions.h"

#include <deque>
#include <memory>

class container;
class npc;

namespace ai {

struct roaming_member {
    handle<::npc> npc;
    int roster_index = -1;
    bool path_failed = false;
    double max_hp = 0, alerted_speed = 0;
    int claim_duty_count = 0;  // how many claims it owns; above 0 it takes no part in its group's travel
    bool is_static = false;    // it owns a claim, but belongs to no group
    bool left_group = false;
    point home;  // of a static one

    ::npc* living() const;  // null once it has died or left the map
};
using member_ref = std::shared_ptr<roaming_member>;

enum class group_state { travelling, resting, waiting_for_path, arriving, count };
enum class motive { none, aggressive, patient, scavenger };  // why a group goes where the shots are

struct roaming_group {
    int group_id = 0;
    std::string template_name;
    bool keeps_roaming = true;
    std::vector<member_ref> members;

    group_state state = group_state::travelling;
    int rest_until_step = 0;
    std::optional<int> first_member_finished_step;
    point destination;
    int members_waiting_for_path = 0, members_given_path = 0, failed_destination_count = 0;
    std::optional<double> next_rest_seconds;  // in place of a drawn one

    motive noise_motive = motive::none;  // none: it doesn't react to noise
    int noise_cooldown_until_step = 0;
    std::vector<int> noise_spot_ids_considered;
    bool on_noise_trip = false;

    bool in_combat = false;
    int last_contact_step = 0;
    handle<> aiming_player;
    int aiming_player_until_step = 0;
};

struct roaming_path_request {
    roaming_group* group;  // null for a walk of the member's own
    member_ref member;
    point destination;
};

struct roaming_arrival_schedule {
    int groups_left = 0;
    double interval_seconds_min = 0, interval_seconds_max = 0, interval_multiplier = 1;
    int max_living_groups = 0;
    int cluster_size_min = 1, cluster_size_max = 1;
    double cluster_gap_seconds = 0;
    int groups_left_in_cluster = 0;
    int next_arrival_step = 0;
};

struct roaming_arrival {
    roaming_group* group;
    std::vector<point> spawn_points;
    int members_left;
};

struct roaming_noise_spot {
    int spot_id;
    point place;
    int last_shot_step;
    int shot_count = 1, responder_count = 0;
};

struct roaming_departure {
    member_ref member;
    bool walks_to_exit;
    int deadline_step;
};

struct roaming_claim;

struct roaming_recent_body {
    handle<container> body;
    point place;
    int dropped_step;
    bool looted = false;
};

// For the developers' display and for the tests.
struct roaming_counts {
    int roamers_at_start = 0, arrived_group_count = 0, noise_response_count = 0, departed_count = 0, regroup_count = 0;
    int claim_looted_count = 0, claim_hostile_count = 0, claim_items_taken = 0;
    int offscreen_loot_count = 0, offscreen_fight_deaths = 0;
    int routes_given = 0, failed_searches = 0;
    double slowest_path_ms = 0;
};

struct roaming_room_state : roaming_counts {
    roaming_config config;
    bool roster_is_bound = false;
    int step_count = 0;
    std::optional<point> player;  // at the last step

    std::deque<roaming_group> groups;  // by their ids; none is ever removed
    std::size_t next_group_to_check = 0;
    std::deque<roaming_path_request> path_queue;
    std::vector<int> last_roster_visit_step, next_offscreen_fight_step;  // by the roster's slots

    bool spawned_from_json = false;
    std::string preset_name = "normal", character_name = "standard", character_detail, rhythm_name;
    weight_table template_weights, arrival_weights;
    std::optional<roaming_arrival_schedule> arrivals;
    std::optional<roaming_arrival> arriving;

    std::vector<roaming_noise_spot> noise_spots;
    int next_noise_spot_id = 0;
    std::vector<point> exits;
    std::vector<roaming_departure> departing;

    std::vector<std::shared_ptr<roaming_claim>> claims;
    std::deque<roaming_recent_body> recent_bodies;
    std::vector<member_ref> static_owners;

    int in_seconds(double seconds) const;  // the step that lies so far ahead
    double seconds_since(int step) const;
};

// A file can't ask for more than this, as a frame might otherwise never end.
constexpr int most_roaming_groups = 200, most_roaming_tries = 1000, most_group_members = 20;
int whole_up_to(double number, int most);

}

ai::roaming_room_state& ai_roaming_state();           // made at its first use in a room
ai::roaming_room_state* ai_roaming_existing_state();  // null before that
int ai_roaming_seconds_to_steps(double seconds);

ai::roaming_group& ai_roaming_group_create(std::string_view template_name);
ai::member_ref ai_roaming_group_add_member(ai::roaming_group& group, npc& who);
ai::roaming_group* ai_roaming_group_of(const npc& who);  // null when it is in none
void ai_roaming_group_remove_dead_members(ai::roaming_group& group);
int ai_roaming_living_group_count(const ai::roaming_room_state& state);

void ai_roaming_member_store_npc_values(ai::roaming_member& member);
void ai_roaming_roster_add(ai::roaming_member& member);  // for those who come after the roster was made

double ai_roaming_full_hp(const npc& who);  // on the present difficulty
bool ai_roaming_npc_has_contact(const npc& who);
