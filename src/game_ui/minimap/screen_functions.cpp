// The functions with which the map page gets the markers. Places are in minimap pixels, except that a new custom marker is set
// at a place on the screen. For a wrong index they return undefined.

#include "game_ui/map_marks.h"
#include "game_ui/minimap/map_page.h"
#include "game_ui/minimap/markers.h"
#include "player/local_player.h"
#include "quests/quest_database.h"

namespace {

using markers = minimap_markers;

// These overloads bring each kind of marker to minimap pixels, whatever unit its list uses. Pins
// are stored that way, an extraction at room pixel 800 becomes 200, and a place in cell 50 becomes
// 200 as well.
point on_map(const markers::pin& pin) { return pin.at; }
point on_map(point extraction) { return extraction * (1 / room_pixels_a_minimap_pixel); }
point on_map(const markers::objective& objective) { return on_map(objective.at); }
point on_map(const markers::place_of_interest& place) { return place.cell * minimap_pixels_a_cell; }

// A pin has no name, so its id serves as the text. The page needs it to remove the pin.
value text_of(const markers::pin& pin) { return pin.id; }
value text_of(const markers::place_of_interest& place) { return marker_kind_of(place.kind).text; }

value text_of(const markers::objective& objective)
{
    // An unknown quest id gives undefined, as a wrong index does.
    const quest_def* const quest = quest_definition(objective.quest_id);
    return quest ? value(quest->name) : value();
}

// A missing index becomes -1 and so gives null like any other index outside the list. The pointer
// leads into the vector and holds only until the list changes, so callers use it at once.
template <auto List> const auto* entry(arguments given)
{
    const auto& list = minimap_markers_now().*List;
    const int index = argument(given, 0).whole(-1);
    return index >= 0 && index < std::ssize(list) ? &list[index] : nullptr;
}

template <auto List> value count_of(const value&, arguments) { return double((minimap_markers_now().*List).size()); }

// The list and the axis are template arguments, so each table row gets a function of its own. The
// type of the entry selects the matching on_map.
template <auto List, double point::*Axis> value place_of(const value&, arguments given)
{
    const auto* found = entry<List>(given);
    return found ? value(on_map(*found).*Axis) : value();
}

// Works only for lists whose entries have a text_of. Extractions are plain points without one, so
// a row for their names would not compile.
template <auto List> value name_of(const value&, arguments given)
{
    const auto* found = entry<List>(given);
    return found ? text_of(*found) : value();
}

template <double point::*Axis> value player_place(const value&, arguments)
{
    // Fractions are cut off: room pixel 803 is 200.75 on the map and gives 200. Without a local
    // player the result is minus infinity, which is no place on the map, so the page should ask
    // MinimapGetPlayerOnMap first.
    return player_exists_local() ? std::trunc(on_map(player_map_position()).*Axis) : -HUGE_VAL;
}

// clang-format off
constexpr ui_exposed_function rows[] = {
    {"MinimapGetPlayerOnMap", call<player_exists_local>},
    {"MinimapGetPlayerX", player_place<&point::x>},
    {"MinimapGetPlayerY", player_place<&point::y>},

    {"MinimapAddCustomMarker", call<minimap_add_custom_marker>},
    {"MinimapRemoveCustomMarker", call<minimap_remove_custom_marker>},
    {"MinimapGetCustomMarkerCount", count_of<&markers::pins>},
    {"MinimapGetCustomMarkerX", place_of<&markers::pins, &point::x>},
    {"MinimapGetCustomMarkerY", place_of<&markers::pins, &point::y>},
    {"MinimapGetCustomMarkerID", name_of<&markers::pins>},

    {"MinimapGetExtractionMarkerCount", count_of<&markers::extractions>},
    {"MinimapGetExtractionMarkerX", place_of<&markers::extractions, &point::x>},
    {"MinimapGetExtractionMarkerY", place_of<&markers::extractions, &point::y>},

    {"MinimapGetInterestingMarkerCount", count_of<&markers::places>},
    {"MinimapGetInterestingMarkerX", place_of<&markers::places, &point::x>},
    {"MinimapGetInterestingMarkerY", place_of<&markers::places, &point::y>},
    {"MinimapGetInterestingMarkerText", name_of<&markers::places>},

    {"MinimapGetQuestMarkerCount", count_of<&markers::objectives>},
    {"MinimapGetQuestMarkerX", place_of<&markers::objectives, &point::x>},
    {"MinimapGetQuestMarkerY", place_of<&markers::objectives, &point::y>},
    {"MinimapGetQuestMarkerText", name_of<&markers::objectives>},
};
// clang-format on

}

function_table minimap_functions() { return rows; }
