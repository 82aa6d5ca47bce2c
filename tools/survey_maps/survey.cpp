#include "survey.h"

#include "engine/space/collision.h"
#include "engine/world/rooms.h"
#include "engine/world/scenery.h"
#include "game/raid/departure.h"
#include "game/saves/save_slots.h"
#include "player/local_player.h"
#include "player/player.h"
#include "world/families.h"
#include "world/seeds.h"
#include "worldgen/objects/decor.h"
#include "worldgen/objects/entrance.h"
#include "worldgen/objects/extraction_point.h"
#include "worldgen/steps/cells.h"

#include <algorithm>

using namespace worldgen;

namespace {

constexpr int frames_for_all_restarts = 3000;

bool stays_shut(const instance& barrier)
{
    const auto* piece = dynamic_cast<const decor*>(&barrier);
    const std::string& name = facts_of(barrier.kind()).name;
    return !(piece && piece->scattered) && name != "train" && !name.starts_with("solid_prologue") && !name.starts_with("npp_door")
        && !overlap(barrier, family::door_parent);
}

// By the middles of the cells: the player is narrower than one.
grid<bool> open_cells(const map_generator& map)
{
    grid<bool> open(map.g_indoor_w, map.g_indoor_h, false, false);
    each_cell(whole(open), [&](cell c) {
        open.set(c.column, c.row,
            c.row < map.grid_tile_h ? map.is_walkable(c.column, c.row)
                                    : map.layer_tileset_floor_indoor->get(c.column, c.row) != void_tile);
    });
    for (const instance& barrier : each(family::solid)) {
        if (!stays_shut(barrier))
            continue;
        const rectangle box = barrier.bounding_box();
        const cell first = cell_at({box.left, box.top}), last = cell_at({box.right, box.bottom});
        each_cell({first.column, first.row, last.column, last.row}, [&](cell c) {
            if (touches_point(barrier, c.middle()))
                open.set(c.column, c.row, false);
        });
    }
    return open;
}

template <typename Visit> void each_entrance(Visit visit)
{
    for (const char* family : {"indoor", "indoor_specific_parent"})
        each_as<entrance>(kind_by_name(family), visit);
}

class walk {
public:
    explicit walk(const map_generator& map) : open_(open_cells(map)), reached_(open_.columns(), open_.rows(), false, false) {}

    bool comes_near(point place) const { return holds(reached_, area_of(cell_at(place)).grown(1), true); }

    // As far as the feet carry, and on through every entrance on the way.
    void set_out_from(point start)
    {
        spread_from(start);
        for (bool went_on = true; went_on;) {
            went_on = false;
            each_entrance([&](const entrance& door) {
                if (comes_near(door.position()) && spread_from({door.tele_x, door.tele_y}))
                    went_on = true;
            });
        }
    }

private:
    bool spread_from(point start)
    {
        std::vector<cell> queue;
        const auto visit = [&](cell c) {
            if (!open_.get(c.column, c.row) || reached_.get(c.column, c.row))
                return;
            reached_.set(c.column, c.row, true);
            queue.push_back(c);
        };
        visit(cell_at(start));
        for (std::size_t next = 0; next < queue.size(); ++next)
            for (const cell heading : headings)
                visit(queue[next] + heading);
        return !queue.empty();
    }

    grid<bool> open_, reached_;
};

std::string where(point place) { return join_text({value(place.x), value(", "), value(place.y)}); }

// The player can't walk out of a solid.
void find_traps(std::vector<std::string>& faults)
{
    each_entrance([&](const entrance& way) {
        const point arrival = way.arrival();
        if (const instance* trap = overlap_at(*local_player(), arrival, {family::solid, family::solid_can_see}))
            faults.push_back("an entrance leads into " + facts_of(trap->kind()).name + " at " + where(arrival));
    });
}

}

map_survey::map_survey(display_mode display) : running_game(display)
{
    enter_menu();
    saveslot_new();
    reach(hub_room);
}

void map_survey::leave_for(area_id area, std::uint32_t seed)
{
    if (player* surveyor = local_player())
        surveyor->radiation_accumulata = 0;  // radiation sickness draws random numbers between the steps
    set_next_raid_seed(seed);
    go_to_map(area, is_in_raid());
    step();
}

map_generator& map_survey::build(area_id area, std::uint32_t seed, int state)
{
    leave_for(area, seed);
    return build_until(state);
}

map_generator& map_survey::build_until(int state)
{
    if (!until([=] { return raid_map() && raid_map()->state >= state; }, frames_for_all_restarts))
        trace_error("The map never came to state ", state);
    return *raid_map();
}

void map_survey::go_in()
{
    build_until(map_generator::waiting_for_player);
    press(keys::space);
    build_until(map_generator::playable);
}

std::vector<std::string> map_faults(const map_generator& map)
{
    std::vector<std::string> faults;
    each_cell(whole(map.grid_tile), [&](cell c) {
        if (faults.empty() && map.is_walkable(c.column, c.row) && map.is_water(c.column, c.row))
            faults.push_back("walkable water at " + where(c.corner()));
    });

    find_traps(faults);

    const instance* start = first(kind_by_name(map.plan.area_player_train_spawn ? "train_stop" : "spawner_player_100"));
    if (!start)
        return {"nowhere to start"};
    walk feet(map);
    feet.set_out_from(start->position());
    for (const instance& exit : each(extraction_point_kind))
        if (!feet.comes_near(exit.position()))
            faults.push_back("no way from " + where(start->position()) + " to the exit at " + where(exit.position()));
    if (map.area != area_id::prologue && !exists(extraction_point_kind))  // the prologue's story makes its own
        faults.push_back("no exit");
    return faults;
}

std::uint64_t map_fingerprint(const map_generator& map)
{
    std::uint64_t print = 0;
    const auto mix_in = [&](auto... numbers) {
        ((print = (print ^ std::uint64_t(std::int64_t(numbers))) * 0x100000001b3u + 1), ...);
    };
    each_cell(whole(map.grid_tile), [&](cell c) {
        mix_in(map.grid_tile.get(c.column, c.row), map.grid_building.get(c.column, c.row), map.grid_floor2.get(c.column, c.row),
            map.grid_snow.get(c.column, c.row));
    });
    for (int number = 0; number < scenery_count(); ++number)
        if (const scenery_piece* piece = scenery(number))
            mix_in(piece->kind.index, piece->place.x, piece->place.y, piece->frame, piece->x_scale);
    for (const kind_id kind : {kind_id(family::chest_general), kind_id(extraction_point_kind), kind_by_name("indoor")})
        for (const instance& thing : each(kind, who::asleep_too))
            mix_in(thing.kind().index, thing.x(), thing.y());
    mix_in(map.airdrop_x, map.airdrop_y, count(family::npc_parent, who::asleep_too));
    return print;
}
