// Places the things that the held quests need on this map: containers, targets and spots. Marks them with circles on the PDA.

#include "dialogue/story_actions.h"
#include "engine/space/collision.h"
#include "engine/world/rooms.h"
#include "environment/hazards/anomalies.h"
#include "game_ui/minimap/markers.h"
#include "npc/actors/npc.h"
#include "quests/quest_state.h"
#include "quests/tables/map_rules.h"
#include "world/families.h"
#include "world/kind_register.h"
#include "world/room_services.h"
#include "worldgen/steps/cells.h"
#include "worldgen/steps/ground_tests.h"
#include "worldgen/steps/steps.h"
#include "worldgen/steps/walking_range.h"
#include "worldgen/tables/map_object_table.h"

namespace worldgen {

namespace {

// Turns the objectives of the held quests into things in the room and circles on the PDA. For each
// objective a short-lived placement first acts on the objective's type, creating, choosing or
// marking its thing, and then on the rows of the rule table that name it. Cells are drawn at
// random and tested, up to a fixed number of tries; when they run out, the thing is left out
// without a message. All placements share one search of the walkable ground.
constexpr int tries_for_container = 5500, tries_for_spot = 50000, tries_beside_anomaly = 500, tries_for_target = 75000;
constexpr int container_margin = 7, target_margin = 20;  // cells from the map's edge
constexpr int road_margin = 5;                           // pieces of road
// The margin is measured in the units of positions, not in cells or pieces of road like the two
// above.
constexpr double marked_margin = 400, road_percent = 25;

// A copy, because the rules create and destroy instances while they go through it.
std::vector<instance*> all_of(kind_id kind)
{
    std::vector<instance*> found;
    if (kind)
        for (instance& thing : each(kind, who::asleep_too))
            found.push_back(&thing);
    return found;
}

instance* first_of(kind_id kind) { return kind ? first(kind, who::asleep_too) : nullptr; }
instance* first_of(const char* name) { return first_of(kind_by_name(name)); }

// Creates a thing for an objective. There is none when its kind is unknown, as in a damaged save.
instance* put(kind_id kind, point at) { return kind ? &create(kind, at) : nullptr; }

// The cells that the player can walk to. They are searched only when an objective needs a place.
class ground_in_reach {
public:
    explicit ground_in_reach(const map_generator& map) : map_(map) {}

    bool contains(cell c)
    {
        // City and power plant are entered through tunnels, not on foot from the train.
        if (map_.area == area_id::city || map_.area == area_id::power_plant)
            return map_.is_inside_the_ring(c);
        // The first question pays for the search, and later ones reuse its result. Changes made to
        // the map after that are not seen here.
        if (!range_)
            range_.emplace(map_);
        return range_->reached.get(c);
    }

private:
    const map_generator& map_;
    std::optional<walking_range> range_;
};

// Handles one objective. It keeps references to the map, the ground and the place, so it must not
// outlive them, and the place must have an objective.
class placement {
public:
    placement(map_generator& map, ground_in_reach& ground, const quest_objective_place& place)
        : map_(map), ground_(ground), place_(place), asked_(*place.objective)
    {
    }

    void apply_type_rule() const;
    void apply(const quest_map_rule& rule) const;

private:
    // Stricter than is_for_this_map(): the objective must name exactly this map, so one that holds
    // for any map is not due here.
    bool is_due_here() const { return place_.is_open() && asked_.map == int(map_.area); }
    bool is_open(cell c) const;
    template <typename Test> std::optional<cell> find_cell(int margin, int tries, Test suits) const;
    std::optional<cell> find_open_cell(int margin, int tries) const;
    void mark(point at, int radius, int objective) const;
    void mark(const instance* thing) const;

    void hide_container() const;
    const instance* find_anomaly(bool on_dry_ground) const;
    void lose_analyzer() const;
    void set_analyzer_spot() const;
    void fill_hiding_place() const;
    void choose_target() const;
    void set_spot(kind_id marked) const;
    bool is_well_inside(point at) const;
    std::optional<point> choose_road() const;
    void choose_marked_object() const;

    map_generator& map_;
    ground_in_reach& ground_;
    const quest_objective_place& place_;
    const quest_objective& asked_;
};

// Reserved cells pass, as only occupied ones are refused.
bool placement::is_open(cell c) const { return is_clear_of_walls(map_, c) && map_.grid_building.get(c) != occupied; }

// Draws may repeat, so an empty result means that the tries ran out, not that no cell suits. The
// test for reach comes first, so the caller's test sees only cells that the player can get to.
template <typename Test> std::optional<cell> placement::find_cell(int margin, int tries, Test suits) const
{
    const cell_area among = cell_area{0, 0, map_.grid_tile_w, map_.grid_tile_h}.grown(-margin);
    for (int i = 0; i < tries; ++i)
        if (const cell drawn = draw_cell(among); ground_.contains(drawn) && suits(drawn))
            return drawn;
    return {};
}

std::optional<cell> placement::find_open_cell(int margin, int tries) const
{
    return find_cell(margin, tries, [&](cell c) { return is_open(c); });
}

void placement::mark(point at, int radius, int objective) const
{
    add_objective_map_to_list(at, place_.slot, place_.quest->id, radius, objective);
}

// Null is allowed and gives no circle, so the results of put() and first_of() can be passed on
// unchecked.
void placement::mark(const instance* thing) const
{
    if (thing)
        mark(thing->position(), asked_.marker_radius, place_.index);
}

void placement::hide_container() const
{
    const auto found =
        find_cell(container_margin, tries_for_container, [&](cell c) { return is_open(c) && !at_point(c.corner(), all_kinds); });
    if (!found)
        return;
    // This is not a cell but a pair of numbers used as a shift in room units: {3, -5} moves the
    // container by 3 in x and -5 in y, so that it doesn't sit exactly in the middle of its cell.
    const cell offset = draw_cell({-8, -8, 8, 8});
    mark(put(asked_.chest, found->middle() + point{double(offset.column), double(offset.row)}));
}

// Prefers an anomaly that already stands outdoors and creates one only if there is none. The
// demand for dry ground applies to a new one alone; a standing one is taken as it is.
const instance* placement::find_anomaly(bool on_dry_ground) const
{
    if (!map_object_exists(asked_.anomaly_generator_id))
        return nullptr;
    const map_object_def& anomaly = map_object(asked_.anomaly_generator_id);
    const kind_id generator = kind_by_name(anomaly.place_obj);
    // Indoors no cell counts as walkable.
    if (const instance* const standing = anomaly_suited_for_quest(generator); standing && !is_indoors(standing->position()))
        return standing;
    const auto found = find_cell(0, tries_for_spot, [&](cell c) {
        const cell_area square = area_of(c).grown(anomaly.place_radius);
        return !holds(map_.grid_building, square, occupied) && !holds(map_.grid_tile, square, wall)
            && !(on_dry_ground && holds(map_.grid_water, square, water));
    });
    return found ? put(generator, found->corner()) : nullptr;
}

void placement::lose_analyzer() const
{
    const instance* const anomaly = find_anomaly(true);
    for (int i = 0; anomaly && i < tries_beside_anomaly; ++i) {
        // The container lies halfway between the middle and the edge of the field: a radius of 6
        // cells puts it 3 tiles out. Only the angle changes from try to try.
        const double half_radius = map_object(asked_.anomaly_generator_id).place_radius * tile_size / 2.0;
        const point at = anomaly->position() + step_towards(draw_whole(0, 360), half_radius);
        // The motion grid can't tell: it keeps walkers out of the whole field.
        if (const cell c = cell_at(at); map_.is_walkable(c) && !at_point(at, family::solid))
            return mark(put(asked_.chest, at));
    }
}

void placement::set_analyzer_spot() const
{
    if (const instance* const anomaly = find_anomaly(false))
        mark(put(asked_.object, anomaly->position()));
}

// Runs without asking whether the objective is due here; where no hiding places stand, no
// container is made. The container must be put before the loop destroys the spots, because its
// position is read from one of them.
void placement::fill_hiding_place() const
{
    const std::vector<instance*> spots = all_of(asked_.temp_prop);
    if (instance* const* const chosen = game_random().pick(spots))
        put(asked_.chest, (*chosen)->position());
    for (instance* const spot : spots)
        destroy(*spot);
    mark(first_of(asked_.marker_object));
}

void placement::choose_target() const
{
    // The spy comes again until his dog tag has been taken. His death is an objective that is met already, and such a one shows
    // no circle on the map, so the circle is that of the tag's objective.
    constexpr int dog_tag = 1;
    const bool is_wanted =
        place_.is_open() || (place_.quest->id == "eliminate_the_spy" && quest_slots()[place_.slot].amount_now[dog_tag] == 0);
    const auto mark_target = [&](const instance* target) {
        if (target)
            mark(target->position(), asked_.marker_radius, place_.is_open() ? place_.index : dog_tag);
    };
    const bool is_dead = place_.quest->id == "old_man" && story_actions_done()[story_forest_trader_killed];
    if (!is_wanted || is_dead || !asked_.is_for_this_map())
        return;
    // Makes a candidate the target. Only an NPC of exactly this kind counts, and each can be the target of one quest only.
    const auto tag = [&](instance* candidate) {
        // The cast also turns down null, so the result of put() can be handed in directly. A
        // second quest that wants the same kind skips the tagged NPC and takes another.
        auto* const target = dynamic_cast<npc*>(candidate);
        if (!target || target->kind() != asked_.object || target->quest_contract_is_me)
            return false;
        target->quest_contract_is_me = true;
        target->quest_contract_grid_pos = place_.slot;
        return true;
    };
    for (instance* const candidate : all_of(asked_.object)) {
        const bool outdoors = candidate->y() < map_.map_height;
        // An indoor candidate counts only if the objective says that it was created already. It
        // then becomes the target without a circle, and no second one is made.
        if ((outdoors || asked_.already_created) && tag(candidate))
            return mark_target(outdoors ? candidate : nullptr);
    }
    if (const auto found = find_open_cell(target_margin, tries_for_target))
        if (instance* const made = put(asked_.object, found->corner()); tag(made))
            mark_target(made);
}

// An objective that holds for any map is marked wherever its object stands, but the object is never created for it.
void placement::set_spot(kind_id marked) const
{
    // The object is looked up again below, so one created here is marked in the same pass. The
    // thing that gets the circle may be of another kind than the object.
    if (is_due_here() && !first_of(asked_.object))
        if (const auto found = find_open_cell(0, tries_for_spot))
            put(asked_.object, found->corner());
    if (place_.is_open() && asked_.is_for_this_map() && first_of(asked_.object) && asked_.marker_radius != 0)
        mark(first_of(marked));
}

bool placement::is_well_inside(point at) const
{
    // The lower limit comes from the map's height, not the room's, because the room goes on below
    // the outdoor map.
    return marked_margin < at.x && at.x < room_width() - marked_margin && marked_margin < at.y
        && at.y < map_.map_height - marked_margin;
}

std::optional<point> placement::choose_road() const
{
    std::optional<point> last;
    for (int column = road_margin; column < map_.grid_strada.columns() - road_margin; ++column)
        for (int row = road_margin; row < map_.grid_strada.rows() - road_margin; ++row) {
            const point at{double(column * way_size), double(row * way_size)};
            if (!map_.is_road({column, row}) || !is_well_inside(at))
                continue;
            // Each piece of road that fits ends the search with a chance of 25 percent: the first
            // is taken in 25 percent of cases, the second in 18.75. If all are passed over, the
            // last one is used, so the result is empty only when none fits.
            last = at;
            if (draw_chance(road_percent))
                return last;
        }
    return last;
}

void placement::choose_marked_object() const
{
    // An object that stands anywhere prevents a new one, even if it is too near the edge to be
    // chosen below.
    if (const auto road = first_of(asked_.object) ? std::nullopt : choose_road())
        put(asked_.object, *road);
    for (const instance* const thing : all_of(asked_.object))
        if (is_well_inside(thing->position())) {
            this_room().marked_object_id = thing->id();
            return mark(asked_.marker_radius != 0 ? thing : nullptr);
        }
}

// The types in the first switch do without the common test, since they check for themselves or
// only look for what stands on the map. Moving a case to the second switch would limit it to open
// objectives of exactly this map.
void placement::apply_type_rule() const
{
    switch (asked_.type) {
    case objective_type::retrieve_equipment: return mark(first_of(asked_.marker_object));
    case objective_type::collect_marker: return fill_hiding_place();
    case objective_type::contract: return choose_target();
    case objective_type::approach: return set_spot(asked_.object);
    case objective_type::interact_obj: return set_spot(asked_.marker_object);
    default: break;
    }
    if (!is_due_here())
        return;
    switch (asked_.type) {
    case objective_type::retrieve: return hide_container();
    case objective_type::retrieve_analyzer: return lose_analyzer();
    case objective_type::place_analyzer: return set_analyzer_spot();
    case objective_type::place_marker: return choose_marked_object();
    default: break;
    }
}

void placement::apply(const quest_map_rule& rule) const
{
    if (rule.quest != place_.quest->id || rule.objective != place_.index || !place_.is_open())
        return;
    const int radius = rule.marker_radius == objectives_own_radius ? asked_.marker_radius : rule.marker_radius;
    for (instance* const thing : all_of(kind_by_name(rule.object))) {
        if (rule.marker_radius != unmarked)
            mark(thing->position(), radius, place_.index);
        // An ordinary rule stops after the first instance. A placeholder rule goes on and replaces
        // each one; kind and position must be read before the placeholder is destroyed.
        if (!rule.is_placeholder)
            return;
        put(kind_by_name(record_of(thing->kind())), thing->position());
        destroy(*thing);
    }
}

void open_portal()
{
    const instance* const portal = first_of("quest_outer_deity_interact");
    const instance* const far_side = first_of("quest_outer_deity_teleport_position");
    if (!portal || !far_side)
        return;
    set_field(*portal, key("tele_x"), far_side->x());
    set_field(*portal, key("tele_y"), far_side->y());
}

}

void place_quest_objectives(map_generator& map)
{
    ground_in_reach ground(map);
    for (const quest_objective_place& place : quest_objectives_held()) {
        const placement here(map, ground, place);
        here.apply_type_rule();
        for (const quest_map_rule& rule : quest_map_rules)
            here.apply(rule);
        // Comes last, so that it can find instances which the rules above have just put.
        if (place.quest->id == "outer_deity" && place.is_open())
            open_portal();
    }
}

}
