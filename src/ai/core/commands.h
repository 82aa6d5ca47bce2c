#pragma once
// Actions of the tree move the NPC and fire its gun only by these commands. Each command takes the token
// of its action, and works only while that action runs and owns the commands; otherwise it changes
// nothing. To face one way and walk another, aim first and then move.

#include "ai/spatial/request.h"
#include "ai/tree/behaviour_tree.h"

namespace ai {

enum class path_status : std::uint8_t { idle, deferred, moving, yielding, arrived, failed, count };
enum class reload_status : std::uint8_t { running, complete, failed };
std::string_view name_of(path_status status);

constexpr double standing_speed = 0.001;  // px a frame; also the tolerance on the walking speed

// Keeps an NPC from firing at the player while it is outside the screen, or has only just come into view.
struct camera_gate {
    handle<> target;
    std::optional<double> first_seen_at = {};
    bool in_view = false, fired_in_view = false;
    double until = -1;  // the time until which it may finish a burst after leaving the view
    bool allowed = true;
    std::string_view reason = "not_player";
};

struct range_gate {
    struct step {
        double distance = 0, factor = 0;
    };
    item_id weapon, ammo;
    std::vector<step> points = {};
    double full_damage_end = -1;
};

// The last reload that the AI has started. It is kept when it has ended, so that the
// NPC's timer can tell it from a reload of the older states.
struct reload_operation {
    bt_token token = no_token;
    item_id weapon;
    ref<record> mods;
    bool active = true, cancelled = false;
    bool complete_action = true;  // a successful reload also ends the action
};

struct command_record {
    bt_token token = no_token;  // of the action that owns the commands

    bool moving = false, path_started = false;
    ai::path_status path_status = ai::path_status::idle;
    point goal;
    point progress;
    double progress_at = 0;
    double retry_at = 0;  // there is no new search for the same goal before this time
    std::optional<double> crowd_wait_at, deferred_at;
    int crowd_failures = 0;  // moves given up because somebody stood in the way, all near that place
    point crowd_failed_at;

    int motion_step = -1;
    point sampled;
    double motion_distance = 0;  // between the last two samples

    bool aim = false;
    point aim_point;
    int last_aim_step = -1, last_fire_check = -1, last_fire_step = -1;

    // The NPC's reaction to a target that has come into sight: how many steps it has
    // seen it, and how many it needs before the first shot.
    handle<> reflex_target;
    int reflex_serial = -1, reflex_steps = 0;
    double reflex_required = 0;
    std::string_view reflex_reason = "none";

    // The target at whose last known place the NPC keeps its gun.
    handle<> watch_target;
    double watch_since = 0;
    int watch_step = -1000;

    camera_gate camera_fire;
    std::optional<ai::range_gate> range_gate;
    std::optional<ai::reload_operation> reload_operation;
};

}

void ai_halt(npc& self);  // ends every kind of motion

void ai_commands_init(ai::execution_record& execution);
// True while the token's action runs and the NPC lives.
bool ai_commands_active(const ai::execution_record& execution, ai::bt_token token);
bool ai_commands_owned(const ai::execution_record& execution, ai::bt_token token);
bool ai_commands_begin(ai::execution_record& execution, ai::bt_token token);
bool ai_commands_stop(ai::execution_record& execution, ai::bt_token token);
bool ai_commands_release(ai::execution_record& execution, ai::bt_token token);
void ai_commands_cancel(ai::execution_record& execution);

// Speeds are px a frame.
void ai_commands_sample_motion(ai::execution_record& execution);
double ai_commands_motion_speed(ai::execution_record& execution);
double ai_commands_walk_speed(const ai::execution_record& execution);
double ai_commands_transfer_speed(const ai::execution_record& execution, const ai::spatial_result& result, bool sprint = true);
double ai_commands_travel_seconds(const ai::execution_record& execution, const ai::spatial_result& result, bool sprint = true,
    double minimum = 0, double margin = 0.75);

// Call it in every step until it answers `arrived` or `failed`.
ai::path_status ai_commands_move(
    ai::execution_record& execution, ai::bt_token token, point goal, double move_speed, double arrive_px = 4);
ai::path_status ai_commands_move_position(
    ai::execution_record& execution, ai::bt_token token, ai::spatial_result& result, double move_speed, double arrive_px = 4);

// Turns the gun towards the place. True when it points there, within 8 degrees. Only the first call in a step turns it.
bool ai_commands_turn(ai::execution_record& execution, point place);
bool ai_commands_aim(ai::execution_record& execution, ai::bt_token token, point place);

// True when a shot left the gun. Call them in every step in which one should.
bool ai_commands_fire(ai::execution_record& execution, ai::bt_token token);        // at the contact; aim first
bool ai_commands_cover_fire(ai::execution_record& execution, ai::bt_token token);  // at the point of `combat.covering`
bool ai_commands_prefire(ai::execution_record& execution, ai::bt_token token);     // at that of `combat.hunter.prefire`

bool ai_commands_camera_step(ai::execution_record& execution);  // true when the gate allows fire
// True when the target came into sight where it had just been heard.
bool ai_commands_heard_ready(const ai::execution_record& execution);
// Returns how many steps the NPC must see the target before its first shot.
double ai_commands_reflex_required(ai::execution_record& execution);
bool ai_commands_in_effective_range(ai::execution_record& execution, point place);
bool ai_commands_cover_lane(const ai::execution_record& execution, point place, bool walking = false);  // no friend is in the way

// Call it in every step of the reload. The NPC's timer ends it, through `ai_commands_reload_complete`.
ai::reload_status ai_commands_reload(ai::execution_record& execution, ai::bt_token token, bool complete_action = true);
