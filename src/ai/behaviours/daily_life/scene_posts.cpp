/*
 * Gives a few NPCs, picked by their id, a fixed part at their post. Creation matches the id
 * against the table, and an NPC without a row keeps the kind `none` and is never ready. While the
 * action runs, each update stops the NPC, checks readiness again and does what its kind asks:
 * speak, greet, watch the lighthouse or look about. The working scientist also borrows the routine
 * record, because the arms it holds depend on it.
 */
#include "ai/behaviours/daily_life/scene_posts.h"

#include "ai/behaviours/actions_in_common.h"
#include "ai/behaviours/daily_life/return_home.h"
#include "ai/core/execution.h"
#include "npc/states/manners.h"
#include "player/local_player.h"
#include "player/player.h"
#include "quests/unique_flags.h"

using ai::bt_status;
using ai::scene_kind;

namespace {

struct post {
    std::string_view npc_id;
    scene_kind kind;
    bool holds_the_line = false;
};

// clang-format off
constexpr post posts[] = {
    {"scientist",                     scene_kind::scientist_idle},
    {"scientist_2",                   scene_kind::scientist_working},
    {"guardia_crimson_base",          scene_kind::crimson_gate},
    {"green_army_quest_swamp",        scene_kind::swamp_guard, true},
    {"green_army_quest_swamp_leader", scene_kind::swamp_guard},
};
// clang-format on

bool sees_a_player(const ai::execution_record& e, double max_distance)
{
    return ai_routines_visible(e, player_nearest_instance(e.npc.position()), max_distance);
}

// The pause starts before the line is tried, so a remark that can't be spoken waits eight seconds
// as well.
void comment_on_the_work(ai::execution_record& e)
{
    constexpr double audience_px = 160, pause_seconds = 8;
    if (e.now < e.scene.next_text || !sees_a_player(e, audience_px))
        return;
    e.scene.next_text = e.now + pause_seconds;
    ai_routines_text(e, npc_line::interesting);
}

// Marked as welcomed only if the line was really spoken. A guard who is already talking tries
// again at the next update.
void welcome_the_player(ai::execution_record& e)
{
    constexpr int cleanup_quest = 70;
    constexpr double gate_px = 48;
    if (!e.scene.welcomed && quest_unique_done(cleanup_quest) && sees_a_player(e, gate_px))
        e.scene.welcomed = ai_routines_text(e, npc_line::welcome_back);
}

// Aims at the lighthouse. False in a room without one.
bool watch_the_lighthouse(ai::execution_record& e, ai::bt_token token)
{
    static constinit kind_ref lighthouse{"faro"};
    constexpr point lantern{0, -150};
    const instance* const tower = first(lighthouse);
    if (tower)
        ai_commands_aim(e, token, tower->position() + lantern);
    return tower != nullptr;
}

// Draws a new point once a second, up to 15 degrees to either side of the present aim. As each
// draw starts from where the last one led, the gaze wanders and does not return to a fixed
// direction.
void look_around(ai::execution_record& e, ai::bt_token token)
{
    constexpr double drift_degrees = 15, ahead_px = 32;
    ai::scene_record& scene = e.scene;
    if (e.now >= scene.next_look) {
        scene.next_look = e.now + 1;
        const double heading = e.npc.weapon_pointing_direction + ai_random_range(e.rng, -drift_degrees, drift_degrees);
        scene.look = e.npc.position() + step_towards(heading, ahead_px);
    }
    ai_commands_aim(e, token, scene.look);
}

}

void ai_scene_assignments_create(ai::execution_record& e)
{
    // Cleared first, so an NPC whose id isn't in the table has no scene and no greeting left over.
    e.scene = {};
    for (const post& row : posts)
        if (e.npc_id == row.npc_id)
            e.scene = {.kind = row.kind, .holds_the_line = row.holds_the_line};
}

// Holds only for the row marked so, and only against a contact in sight: at 149 px it is true, at
// 150 no longer.
bool ai_scene_assignments_force_shoot(const ai::execution_record& e)
{
    constexpr double close_px = 150;
    return e.scene.holds_the_line && e.knowledge.valid && e.knowledge.visible
        && distance(e.npc.position(), e.knowledge.place) < close_px;
}

// Also asked at every update, so a contact, a path to follow or a departure from home ends the
// scene.
bool ai_scene_assignments_ready(const ai::execution_record& e)
{
    const npc& self = e.npc;
    return e.scene.kind != scene_kind::none && self.state == npc_state::human_general && !e.knowledge.valid && !self.follow_path
        && !self.force_moving_towards_player && ai_human_at_home(e);
}

void ai_scene_assignments_enter(ai::execution_record& e, ai::bt_slot& slot)
{
    ai_human_action_enter(e, slot);
    e.scene.active = true;
    // Makes the first look due at once, so the NPC doesn't aim at a point left from an earlier
    // run.
    e.scene.next_look = e.now;
    ai_commands_stop(e, slot.token);
    if (e.scene.kind != scene_kind::scientist_working)
        return;
    // The arms destroy themselves at their next step unless the routine record is active and names
    // them, so the scientist fills it in before starting them.
    e.routines.active = true;
    e.routines.token = slot.token;
    e.routines.kind = ai::routine_kind::scientist_working;
    ai_routines_start_arms(e, e.routines.kind, slot.token);
}

bt_status ai_scene_assignments_update(ai::execution_record& e, ai::bt_slot& slot)
{
    if (!ai_commands_active(e, slot.token) || !ai_scene_assignments_ready(e))
        return bt_status::failure;
    ai_commands_stop(e, slot.token);
    switch (e.scene.kind) {
    case scene_kind::scientist_working: comment_on_the_work(e); break;
    case scene_kind::swamp_guard:
        if (!watch_the_lighthouse(e, slot.token))
            look_around(e, slot.token);
        break;
    case scene_kind::crimson_gate: welcome_the_player(e); [[fallthrough]];
    default: look_around(e, slot.token);
    }
    return bt_status::running;
}

void ai_scene_assignments_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason)
{
    // Only this kind took over the routine record. Cancelling removes its arms and frees the
    // record for ordinary routines.
    if (e.scene.kind == scene_kind::scientist_working)
        ai_routines_cancel(e);
    e.scene.active = false;
    ai_human_action_exit(e, slot, reason);
}
