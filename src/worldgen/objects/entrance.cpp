/*
 * Links the doorways of a room in pairs and removes those that the story has closed. A doorway
 * looks for its partner one frame after creation, because the partner may not exist yet while the
 * first is being made. Until then its target is 0, 0, which leads_somewhere reads as nowhere. The
 * ways into the city share one flag: note_use sets it, and each of them destroys itself at its
 * next step.
 */
#include "worldgen/objects/entrance.h"

#include "core/lifetime.h"
#include "dialogue/end_game.h"
#include "worldgen/raid_map.h"

namespace {

// clang-format off
constexpr struct {
    std::string_view kind, label;
} labels[] = {
    {"indoor_specific_city_block_apartment_1st_floor_stair_1", "Stairs"},
    {"indoor_specific_city_headquarter_to_plant", "Towards Nuclear Power Plant"},
    {"indoor_specific_city_start_block", "Apartment block"},
    {"indoor_specific_city_start_central", "Central area"},
    {"indoor_specific_city_start_construction", "Construction area"},
    {"indoor_specific_lab_elevator", "Take Elevator"},
};
// clang-format on

room_state<bool> has_started_in_city;

}

void entrance::on_create() { depth = 50 - y(); }

point entrance::arrival() const
{
    constexpr double doorstep = 4;  // px nearer to the door, for a player who comes out
    return {tele_x, tele_y - (is_indoors(position()) ? doorstep : 0)};
}

void entrance::list_fields(field_table& fields)
{
    fields.add("tele_x", &entrance::tele_x);
    fields.add("tele_y", &entrance::tele_y);
    fields.add("custom_text", &entrance::custom_text);
}

void paired_entrance::on_create()
{
    entrance::on_create();
    // Replaces the depth that the base has just set, so it has to come after the base call.
    depth = 100 - y();
    for (const auto& [name, label] : labels)
        if (name == facts_of(kind()).name)
            custom_text = label;
    set_timer(timer_pair, 1);
}

void paired_entrance::on_timer(int)
{
    constexpr double to_the_middle = 8;
    for (instance& one : each(kind(), who::asleep_too)) {
        // Kinds derived from this one are passed over too, as only an exact match is a partner.
        if (&one == this || one.kind() != kind())
            continue;
        auto& other = static_cast<entrance&>(one);
        other.tele_x = x() + to_the_middle;
        other.tele_y = y() + to_the_middle;
        tele_x = other.x() + to_the_middle;
        tele_y = other.y() + to_the_middle;
    }
}

void way_to_the_plant::on_create()
{
    paired_entrance::on_create();
    set_timer(timer_end_game, 30);
}

void way_to_the_plant::on_timer(int number)
{
    // The base pairs on whatever number it gets, so the end-game timer is kept from it. The ending
    // is looked up once, 30 frames after creation.
    if (number != timer_end_game)
        paired_entrance::on_timer(number);
    else if (end_game_choice() != -1)
        destroy(*this);
}

void city_start::on_step()
{
    if (city_map_started())
        destroy(*this);
}

void city_start::note_use() { city_map_started() = true; }

bool& city_map_started() { return *has_started_in_city; }
