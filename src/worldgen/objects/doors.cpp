/*
 * Lets the local player open a locked door with its key. A door finds its row in the table by its
 * kind when it is created, and the row gives both its sprites and its key. Opening removes the
 * plain solids under the door, frees their cells for path finding, moves the door into the gap and
 * only then renews fog and shadows, which must see the final state.
 */
#include "worldgen/objects/doors.h"

#include "engine/audio/audio.h"
#include "engine/space/collision.h"
#include "environment/light/fog_of_war.h"
#include "environment/light/static_shadows.h"
#include "game_ui/hud/speech_text.h"
#include "inventory/inventory.h"
#include "items/item_getters.h"
#include "player/local_player.h"
#include "world/families.h"
#include "world/kind_register.h"
#include "world/raid_tally.h"
#include "worldgen/motion_grid.h"
#include "worldgen/steps/cells.h"

#include <algorithm>
#include <limits>

namespace {

struct door_look {
    const char *closed, *open;
};
constexpr door_look mesh{"s_rete_porta_close", "s_rete_porta_open"}, laboratory{"s_porta_lab_close", "s_porta_lab_open"};

// By id. A door's key is the record of its kind.
struct door_row {
    std::string_view kind;
    door_look look;
};
// clang-format off
constexpr door_row doors[] = {
    {"door_stazione_polizia_villaggio", mesh}, {"door_lab_makeshift_camp", laboratory}, {"door_lab_supply_room", laboratory},
    {"door_lab_doc_room", laboratory}, {"door_oil_blue", laboratory}, {"door_oil_green", laboratory},
    {"door_oil_violet", laboratory}, {"door_sewer", mesh}, {"door_sewer_passage", mesh}, {"door_gears", mesh},
    {"door_mall_guns_store", laboratory}, {"door_mall_skaruvski", mesh}, {"door_mall_tech_store", mesh},
    {"door_mall_u_office", mesh}, {"door_mall_u_turbine", laboratory}, {"door_mall_u_extract", mesh},
    {"door_city_police_station_armory", mesh}, {"door_lab_elevator", laboratory},
};
// clang-format on

constexpr int text_no_key = 31;
constinit kind_ref door_gears{"door_gears"}, junk_trader{"junk_trader"};

// An id is a row's position, so reordering the table changes which door an id means. Ids outside
// it are clamped: with 18 rows, -1 gives row 0 and 18 gives row 17.
const door_row& row_of(const locked_door& door) { return doors[std::clamp<int>(door.id_door, 0, std::size(doors) - 1)]; }

// The junk trader keeps his door under current.
void electrocute_player()
{
    constexpr double priority = 15, gain = 4;  // the sound is quiet, as sparks are mostly heard in dozens
    play_sound(sound_by_name("snd_electric_spark"), priority, false, gain);
    // Set before the damage, so that the source is already on record when the player dies.
    raid_tally_now().last_damage_source = "instakill_interact";
    player_damage_local(std::numeric_limits<double>::infinity());
}

// Removes the plain solids under the door, but not furniture that reaches there. Returns the place of the first one.
std::optional<point> remove_solids_under(const locked_door& door)
{
    hit_list under;
    hits_at(door, door.position(), family::solid, under);
    std::optional<point> first_place;
    for (const hit& one : under) {
        if (!is_exactly(one.object->kind(), family::solid))
            continue;
        // Read before the solid is destroyed, as both the freed cell and the returned place depend
        // on it.
        const point place = one.object->position();
        first_place = first_place.value_or(place);
        free_motion_cell(place);
        destroy(*one.object);
    }
    return first_place;
}

}

void locked_door::list_fields(field_table& fields)
{
    fields.add("id_door", &locked_door::id_door);
    fields.add("open", &locked_door::open);
}

void locked_door::on_create()
{
    // A kind that isn't in the table falls back to row 0, and so takes that row's look and key.
    const auto found = std::ranges::find(doors, std::string_view(facts_of(kind()).name), &door_row::kind);
    id_door = found == std::end(doors) ? 0 : static_cast<int>(found - doors);
    set_sprite(row_of(*this).look.closed);
    depth = -(y() + worldgen::tile_size);
}

// The key follows `id_door`, not the door's own kind.
item_id locked_door::key_item() const { return item_id(record_of(kind_by_name(row_of(*this).kind))); }

void door_open(locked_door& door)
{
    const item_id key_item = door.key_item();
    const bool has_key = inventory_get_total_of_item(key_item) > 0;
    // There is no return here, because the current below strikes with or without a key.
    if (!has_key)
        draw_npc_text(player_get_local(), text_no_key);
    const bool single_use = item_get_key_single_use(key_item);
    if (door.is_a(door_gears) && exists(junk_trader))
        electrocute_player();
    // Empty without a key, and also when no plain solid lies under the door, as after it was
    // opened. Either way the attempt ends before a key is used up.
    const std::optional<point> doorway = has_key ? remove_solids_under(door) : std::nullopt;
    if (!doorway)
        return;
    if (single_use) {
        inventory_remove_item(key_item, 1);
        inventory_clean_up_empty_items();
    }
    door.set_sprite(row_of(door).look.open);
    door.visible = true;
    // The door moves to the first solid removed, which can differ from where it stood while
    // closed.
    door.set_position(*doorway);
    door.depth = -doorway->y;
    door.open = true;
    fog_of_war_rebuild();
    repaint_static_shadows();
}
