#pragma once
// All people of a room share these: the frame counter of the AI, the budgets that keep their searches within a fixed cost, and
// the tests of places and ways.

#include "core/clock.h"
#include "core/geometry.h"
#include "core/value.h"

#include <string>

class instance;
class path;

namespace ai {

struct execution_record;

struct world_record {
    int frame = 0;
    int candidates = 0, paths = 0, hearing_checks = 0;  // taken in this frame
};

// The part of the budgets that one NPC has taken.
struct query_budget {
    int frame = -1;  // the frame in which it was taken
    int candidates = 0, paths = 0;
};

enum class path_answer : std::uint8_t { found, deferred, no_result };

}

ai::world_record& ai_world_get();
inline int ai_world_frame() { return ai_world_get().frame; }
inline double ai_world_age(int frame) { return static_cast<double>(ai_world_frame() - frame) / frames_a_second; }  // seconds
int ai_world_frame_after(double seconds);

// False when the room or the NPC has had its share of this frame.
bool ai_world_take_candidate(ai::execution_record& execution);
bool ai_world_take_path(ai::execution_record& execution);
bool ai_world_take_path();  // for roaming NPCs: their long ways count only against the room's budget
bool ai_world_take_hearing();

// True when the place is inside the room and the NPC's home, and clear of walls, water and anomalies.
bool ai_world_position_valid(const ai::execution_record& execution, point place);
// Finds a way that stays inside the NPC's home. From a start outside of it, the way must lead back without a detour outwards.
// After `deferred`, ask again in the next frame.
ai::path_answer ai_world_path(ai::execution_record& execution, path& way, point from, point to);
point ai_world_path_start(point place);  // `place`, or the middle of the nearest free cell when its own is blocked
bool ai_world_motion_clear(point from, point to);
bool ai_world_step_clear(point from, point to);  // the same, but an NPC that was put against a wall may step away from it

void ai_world_begin_step();  // begins a frame, in which nothing of the budgets is taken yet
// Suspends the people outside of the area, or all of them, before they are put to sleep.
void ai_human_before_cull(const rectangle& area, bool all = false);
