#pragma once
// An NPC looks for its contact in every step, and for new enemies every few steps.

#include "ai/perception/cues.h"
#include "ai/perception/hearing.h"
#include "ai/perception/knowledge.h"
#include "ai/perception/sight.h"
#include "ai/perception/tracking.h"

#include <vector>

namespace ai {

// A contact that another one has pushed aside.
struct previous_contact {
    knowledge_record knowledge;
    bool escape_valid = false;
    double escape_direction = 0;
    double until = 0;  // the end of its search window
};

struct perception_record {
    // The schedule.
    int last_step = -1;
    double next_probe = 0, last_probe = 0;
    int scan_cursor = 0;

    // Sight checks and line tests of this step.
    int checks = 0, los_checks = 0;

    std::vector<previous_contact> previous;  // oldest first
    int resumed_step = -1;                   // the step in which one of them was taken back
    double switch_at = long_ago;             // the last change of target by sight or by such a return
    double told_at = long_ago;               // the last change by a friend's report, a near miss or the sound of a shot

    // How the contact moves: the last sample, the direction that follows from it, and its place at the last revision.
    point motion;
    double motion_at = 0;
    bool escape_valid = false;
    double escape_direction = 0;
    point revision_place;

    double search_until = 0;  // 0 while no search has begun

    // The last direct sighting.
    handle<> last_direct_target;
    int last_direct_step = -1000;
    double last_direct_at = long_ago;
    point last_direct;

    // The exposure, an unbroken run of steps with the target in sight, from which the first shot is timed.
    int sight_serial = 0, visible_steps = 0;
    bool expected = false;  // the NPC was waiting for the target to show itself there
    double expected_until = 0;
    double reaction_angle = 0;      // between weapon and target when it began
    bool reaction_alerted = false;  // the target was the contact already
    double close_ready_until = 0;

    // The meter that a player in view fills before being noticed.
    double alert = 0;
    handle<> alert_target;
    bool alert_visible = false;

    // What the NPC has seen the target do.
    handle<> reload_target;
    bool reload_seen = false, heal_seen = false;
    int reload_frame = -1;

    std::optional<wound_cue> wound;
    std::optional<flash_cue> flash;
    std::optional<aim_cue> aim_threat, aim_ally;
    int aim_ally_step = -1;

    hearing_record hearing;
    tracking_record tracking;

    std::string_view last_reason = "initial";  // why the last contact ended
};

}

void ai_perception_step(ai::execution_record& execution);  // a second call in one step does nothing
