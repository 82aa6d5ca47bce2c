// What would spoil a raid on a built map.

#include "core/json.h"
#include "engine/space/collision.h"
#include "environment/hazards/anomaly_emitters.h"
#include "inventory/containers/container.h"
#include "player/local_player.h"
#include "player/player.h"
#include "quests/quest_database.h"
#include "survey.h"
#include "walk.h"
#include "world/families.h"
#include "world/gamedata.h"
#include "world/kind_register.h"
#include "worldgen/objects/doors.h"
#include "worldgen/objects/extraction_point.h"
#include "worldgen/steps/cells.h"

#include <algorithm>

using namespace worldgen;

namespace {

// How near the walk has to come to a box, a goal or an entrance to count as having got there;
// exits allow 1.5 tiles.
constexpr double within_reach = 16;

std::string where(point place) { return join_text({value(place.x), value(", "), value(place.y)}); }
const std::string& name_of(const instance& thing) { return facts_of(thing.kind()).name; }
std::string described(const instance& thing) { return name_of(thing) + " at " + where(thing.position()); }

// Searches the JSON text for the id with its quotes, at whatever depth it stands. The quotes keep
// a short id from matching inside a longer one: "key_1" isn't found in "key_10".
bool names(const value& data, std::string_view id)
{
    return json_write_compact(data).find('"' + std::string(id) + '"') != std::string::npos;
}

bool comes_with_a_quest(std::string_view item)
{
    return std::ranges::any_of(quest_database(), [&](const quest_def& quest) {
        return std::ranges::any_of(quest.initial_item, [&](const auto& gift) { return gift.item.view() == item; });
    });
}

// Looks at the first special item alone. An entry with a chance may fail to turn up, so only one
// without any counts as certain.
bool surely_holds(const value& container, std::string_view item)
{
    const value special = container["special_items"].at(0);
    return special["item"].text() == item && special["chance"].is_undefined();
}

// Rabbits are let loose on any open cell, also beyond the fence around a map. They hop out of what stands there, or die in it.
bool is_rabbit(const instance& thing)
{
    // A dead rabbit is a container and known by its tipo, a live one by the name of its kind.
    const auto* const body = dynamic_cast<const container*>(&thing);
    return body ? body->tipo == "rabbit" : name_of(thing) == "enemy_rabbit";
}

// Stashes and the crystals of anomalies are strewn wherever there is ground, also across the water.
bool is_a_goal(kind_id kind)
{
    const std::string& name = facts_of(kind).name;
    // Chests are settled here, so the name prefixes below matter only for other kinds.
    if (is_a(kind, family::chest_general))
        return name != "chest_map" && !name.starts_with("chest_cristallo_");
    return name.starts_with("dcm_") || name.starts_with("interact_")
        || (name.starts_with("quest_") && !is_a(kind, family::decor_parent));
}

// Collects the faults of one map, with a single walk shared by all checks. The walk has to set out
// and get through the doors before leaks, entrances, exits and goals are looked at, since these
// ask only how far it came.
class inspection {
public:
    explicit inspection(const map_generator& map) : map_(map), feet_(map) {}

    std::vector<std::string> run()
    {
        look_at_the_water();
        look_at_the_people();
        // Without a start nothing can be walked, so that one fault is returned in place of the
        // list.
        const instance* start = first(kind_by_name(map_.plan.area_player_train_spawn ? "train_stop" : "spawner_player_100"));
        if (!start)
            return {"nowhere to start"};
        feet_.set_out_from(start->position());
        // A second start where the map has this place: whatever can be reached from either one
        // counts as reached.
        if (const instance* scene = first(kind_by_name("quest_outer_deity_teleport_position")))
            feet_.set_out_from(scene->position());
        unlock_doors();
        look_for_leaks();
        try_the_entrances();
        try_the_exits(start->position());
        try_the_goals();
        return faults_;
    }

private:
    void look_at_the_water()
    {
        each_cell(whole(map_.grid_tile), [&](cell c) {
            // This check runs first, so the list is empty until it finds something itself. That
            // limits it to one report, however many cells are wet.
            if (faults_.empty() && map_.is_walkable(c) && map_.is_water(c))
                faults_.push_back("walkable water at " + where(c.corner()));
        });
    }

    void look_at_the_people()
    {
        for (const instance& who : each(family::npc_parent)) {
            const instance* trap =
                at_point(who.position(), {family::solid, anomaly_fire_kind, anomaly_gas_kind}, {.seen = who::asleep_too});
            const cell ground = cell_at(who.position());
            // Water is asked for only above map_height, because the rows below belong to the
            // interiors. When several things apply, an overlapping object is named before water,
            // and water before the void.
            const bool swims = who.y() < map_.map_height && map_.is_water(ground);
            const std::string place = trap ? name_of(*trap) : swims ? "water" : is_void(ground) ? "the void" : "";
            if (!place.empty() && !is_rabbit(who))
                faults_.push_back(described(who) + " stands in " + place);
        }
    }

    // Outdoor rows never count as void; the row is tested first, so the indoor floor is read only
    // for rows from grid_tile_h on.
    bool is_void(cell c) const { return c.row >= map_.grid_tile_h && map_.layer_tileset_floor_indoor->get(c) == void_tile; }

    // A key that lies on this map for sure has to be fetched; any other must be in some loot, on sale, or a quest's gift.
    bool has_key(std::string_view key_item) const
    {
        const ref<record>& chests = gamedata("chests").records;
        bool lies_here = false;
        for (const instance& box : each(family::chest_general)) {
            if (!surely_holds(chests->get(record_of(box.kind())), key_item))
                continue;
            // One box within reach is enough, even if others with the same key are out of reach.
            if (feet_.comes_within(within_reach, box.position()))
                return true;
            lies_here = true;
        }
        // A key that lies here out of reach gives false for now, even if traders sell it too. The
        // answer can change once another door is open, so unlock_doors() asks again.
        return !lies_here
            && (names(chests, key_item) || names(gamedata("traders").records, key_item) || comes_with_a_quest(key_item));
    }

    void unlock_doors()
    {
        std::vector<const instance*> shut;
        for (const instance& door : each(family::door_parent))
            shut.push_back(&door);
        // Opens the door as a side effect of the test. An opened door is erased from the list, so
        // none is opened twice.
        const auto unlocks = [&](const instance* door) {
            const bool opens = has_key(record_of(door->kind()));
            if (opens)
                feet_.open_door(*door);
            return opens;
        };
        // Repeats until a round opens nothing, as one door may hide the key to the next. Say B's
        // key lies behind door A: the first round opens A, go_on() walks through, the second opens
        // B, and a round without success ends it. What is left in the list then can't be opened.
        while (std::erase_if(shut, unlocks) > 0)
            feet_.go_on();
        for (const instance* door : shut)
            faults_.push_back("no key can be had for " + described(*door));
    }

    void look_for_leaks()
    {
        const cell_area band{0, map_.grid_tile_h, map_.g_indoor_w - 1, map_.g_indoor_h - 1};
        // A flag of its own, as the list may already hold other faults. One leak is reported, not
        // each cell of the void that can be walked on.
        bool leaks = false;
        each_cell(band, [&](cell c) {
            if (!leaks && is_void(c) && feet_.comes_within(0, c.middle())) {
                leaks = true;
                faults_.push_back("one can walk into the void, as far as " + where(c.corner()));
            }
        });
    }

    void try_the_entrances()
    {
        constexpr double beside = 2 * tile_size;
        const std::vector<const entrance*> ways = all_entrances();
        for (const entrance* way : ways) {
            const point arrival = way->arrival();
            // There is a way back when some entrance stands less than two tiles from the point of
            // arrival.
            const auto leads_back = [&](const entrance* other) { return distance(other->position(), arrival) < beside; };
            // Each entrance gets one report at most, the first that applies. Whether it can be
            // reached is tested only for those outdoors, above map_height.
            if (!way->leads_somewhere())
                faults_.push_back(described(*way) + " leads nowhere");
            else if (const instance* trap = overlap_at(*local_player(), arrival, {family::solid, family::solid_can_see}))
                faults_.push_back("an entrance leads into " + name_of(*trap) + " at " + where(arrival));
            else if (std::ranges::none_of(ways, leads_back))
                faults_.push_back("no way back from " + where(arrival));
            else if (way->y() < map_.map_height && !feet_.comes_within(within_reach, way->position() + point{8, 8}))
                faults_.push_back("no way to the entrance at " + where(way->position()));
        }
    }

    void try_the_exits(point start)
    {
        for (const instance& exit : each(extraction_point_kind))
            if (!feet_.comes_within(1.5 * tile_size, exit.position()))
                faults_.push_back("no way from " + where(start) + " to the exit at " + where(exit.position()));
        if (map_.area != area_id::prologue && !exists(extraction_point_kind))  // the prologue's story makes its own
            faults_.push_back("no exit");
    }

    void try_the_goals()
    {
        for (kind_id kind{0}; kind.index < kind_count(); ++kind.index) {
            if (!is_a_goal(kind))
                continue;
            // Going through a kind also yields the kinds derived from it. Comparing the exact kind
            // keeps a thing from being reported again under its parent, and lets its own name
            // decide whether it is a goal.
            for (const instance& thing : each(kind))
                if (thing.kind() == kind && !is_rabbit(thing) && !feet_.comes_within(within_reach, thing.position()))
                    faults_.push_back("no way to " + described(thing));
        }
    }

    // Only referred to, so the map has to outlive the inspection.
    const map_generator& map_;
    walk feet_;
    std::vector<std::string> faults_;
};

}

// Every call starts a new walk with all doors shut. An empty list means that no fault was found.
std::vector<std::string> map_faults(const map_generator& map) { return inspection(map).run(); }
