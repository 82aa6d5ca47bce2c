/*
 * Keeps the registered room plans and carries out the change from one room to the next. A request
 * is only noted in `state`. change_room() takes it up later: it lets the old room end, frees what
 * does not persist, and builds the new room through empty_room() and enter_room(). The size in
 * `state` is a copy of the plan's, so set_room_size() leaves the plan alone and the next entry
 * starts from the planned size again.
 */
#include "engine/world/rooms.h"

#include "core/lifetime.h"
#include "core/log.h"
#include "engine/space/space.h"
#include "engine/world/frame.h"
#include "engine/world/instance.h"
#include "engine/world/world_parts.h"

#include <algorithm>

namespace {
constexpr double usual_width = 480, usual_height = 270;

enum class request { none, room, end };

struct {
    std::vector<room_plan> plans;
    int current = -1;
    double width = usual_width, height = usual_height;
    request asked = request::none;
    int next = -1;
    bool ended = false;
} state;

void place(const placed_instance& placed)
{
    const kind_id kind = kind_by_name(placed.kind);
    if (!kind)
        trace_error("Room ", current_room_name(), " places an unknown kind: ", placed.kind);
    if (placed.layer.empty())
        create(kind, {placed.x, placed.y}, placed.fields);
    else
        create_on(placed.layer, kind, {placed.x, placed.y}, placed.fields);
}

// Drops everything that belongs to the old room and is no instance, and takes over the size of the next one.
void empty_room(int next)
{
    drop_state(lifetime::room);
    forget_layers();
    forget_tile_maps();
    forget_room_path_grid();
    forget_scenery();
    reset_camera();
    // The layers are gone, so a number kept by a persistent instance would point at nothing, or at
    // whichever layer of the next room gets the same number.
    for (instance& survivor : each(everybody, who::asleep_too))
        core_of(survivor).layer = -1;
    state.current = next;
    // leave_rooms() passes -1, for which there is no plan to read.
    state.width = next < 0 ? usual_width : state.plans[next].width;
    state.height = next < 0 ? usual_height : state.plans[next].height;
    resize_space(state.width, state.height);
}

void enter_room(int next)
{
    empty_room(next);
    // Copied, because add_room() may move the plans to new memory and a reference would then
    // dangle.
    const room_plan plan = state.plans[next];  // its code may register further rooms
    if (plan.prepare)
        plan.prepare();
    for (const placed_instance& placed : plan.placed)
        place(placed);
    if (plan.on_create)
        plan.on_create();
    // Runs last, so that handlers find the room complete. Persistent instances that this room has
    // just placed are included.
    each_in_phase(static_cast<int>(handler::room_start), [](instance& i) {
        if (i.persistent)
            i.on_room_start();
    });
}
}

int add_room(room_plan plan)
{
    state.plans.push_back(std::move(plan));
    return room_count() - 1;
}

int room_count() { return static_cast<int>(state.plans.size()); }

int room_by_name(std::string_view name)
{
    const auto found = std::ranges::find(state.plans, name, &room_plan::name);
    return found == state.plans.end() ? -1 : static_cast<int>(found - state.plans.begin());
}

const room_plan& plan_of(int room)
{
    // Stands in for numbers out of range, so current_room_name() is empty while no room is
    // entered.
    static const room_plan none;
    return room >= 0 && room < room_count() ? state.plans[room] : none;
}

void forget_rooms()
{
    // Comes first, so that `current` is -1 before the plans it indexes are gone.
    leave_rooms();
    state.plans.clear();
}

const std::string& current_room_name() { return plan_of(state.current).name; }

double room_width() { return state.width; }
double room_height() { return state.height; }

void set_room_size(double width, double height)
{
    state.width = width;
    state.height = height;
    resize_space(width, height);
}

void go_to_room(int room)
{
    if (room < 0 || room >= room_count())
        trace_error("There is no room ", room, ".");
    state.asked = request::room;
    state.next = room;
}

void go_to_room(std::string_view name)
{
    const int room = room_by_name(name);
    if (room < 0)
        trace_error("No room is named ", name, ".");
    go_to_room(room);
}

void restart_room() { go_to_room(state.current); }
void end_game() { state.asked = request::end; }
bool room_change_waits() { return state.asked != request::none; }
bool game_has_ended() { return state.ended; }

void change_room()
{
    // A room may ask for another one while it begins. The limit finds rooms that do so without end.
    constexpr int most_in_a_row = 100;
    for (int rooms = 0; state.asked == request::room; ++rooms) {
        // Cleared before handlers run, with the number copied below. A request from on_room_end or
        // creation code therefore survives: the room at hand is still entered, then the loop goes
        // on to the newer one.
        state.asked = request::none;
        const int next = state.next;
        // `rooms` counts finished changes, so 100 go through and the 101st stops here.
        if (rooms == most_in_a_row)
            trace_error("Room ", plan_of(next).name, " is asked for again and again while rooms begin.");
        each_in_phase(static_cast<int>(handler::room_end), [](instance& i) { i.on_room_end(); });
        clean_up_instances(false);
        free_destroyed();
        enter_room(next);
    }
    // Once set, this lasts until leave_rooms(), even if another room is asked for later.
    state.ended |= state.asked == request::end;
}

void leave_rooms()
{
    state.asked = request::none;
    state.ended = false;
    empty_room(-1);
}
