#pragma once
// The looks of the trains. The story unlocks them for all save slots at once; which one is chosen belongs to the slot.

#include "core/geometry.h"
#include "engine/graphics/sprites.h"
#include "world/screen_call.h"

#include <span>
#include <string>
#include <string_view>

struct train_skin {
    std::string_view id;
    const char* sprite;
    std::span<const point> particle;  // where smoke rises: leftwards and upwards from the origin
    std::string_view flag;            // the unlock that it needs; the first skin needs none
};
const train_skin& find_train_skin(std::string_view id);  // the first for an unknown id

std::string get_train_skin_type();  // chosen in this slot
sprite_id get_train_skin_sprite(std::string_view id);
bool get_train_skin_appliable(std::string_view id);
void train_skin_apply(std::string_view id);  // locked or not

void sync_train_skin_data();  // at the start: loads the unlocks, and gathers them once from the slots of older versions
void train_skin_sync();       // unlocks what the running game has earned
void train_skin_save();

// These count only the skins that have to be earned. They are false until the unlocks are loaded.
bool train_skin_any_unlocked();
bool train_skin_all_unlocked();

function_table train_skin_functions();
