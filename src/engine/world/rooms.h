#pragma once
// Rooms and the way from one to the next.
//
// A change takes place at the end of the frame; the code after the call still runs and the last request wins. Then:
// on_room_end of the active instances, with the old state still usable; clean-up of every instance that does not persist,
// sleeping ones too; the end of all `room_state`; the new room's layers, tiles and placed instances; its creation code;
// on_room_start of persistent instances. No destroy handlers.

#include "core/geometry.h"
#include "core/value.h"
#include "engine/world/assets.h"

#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

struct placed_instance {
    std::string kind;
    double x = 0, y = 0;
    std::string layer = {};
    ref<record> fields = {};
};

struct room_plan {
    std::string name;
    double width = 480, height = 270;
    std::function<void()> prepare = {};        // layers and tile maps, before any instance
    std::vector<placed_instance> placed = {};  // created in this order
    std::function<void()> on_create = {};      // runs after the placed instances, before the first frame
};

// Rooms are numbered from 0 in the order of registration. As a value a room is an asset.
int add_room(room_plan plan);
int room_count();
int room_by_name(std::string_view name);  // -1 when unknown
const room_plan& plan_of(int room);       // valid until the next add_room
void forget_rooms();

const std::string& current_room_name();
double room_width();
double room_height();
// Sets the size of the current room until it ends. Usually called from the on_create of a placed instance.
void set_room_size(double width, double height);

void go_to_room(int room);
void go_to_room(std::string_view name);  // an unknown name is a fatal error
void restart_room();
void end_game();
bool room_change_waits();  // true when another room or the game's end was asked for
