// Does a scattered piece of scenery suit its place?

#include "engine/space/collision.h"
#include "environment/weather/weather_runtime.h"
#include "world/families.h"
#include "worldgen/map_generator.h"
#include "worldgen/objects/decor.h"
#include "worldgen/steps/cells.h"
#include "worldgen/tables/building_table.h"

#include <algorithm>

using namespace worldgen;

namespace {

// Rows of the decor table.
// clang-format off
enum : int {
    living_tree = 1, dead_tree, tree_distrutto, bush, rock_big = 8, concrete_16x32, concrete_32x16, concrete_32x48, truck = 16,
    car, container_distrutto_big = 290, container_distrutto_small, carrello_spesa = 339, tree_snow = 631,
};
// clang-format on

constinit kind_ref anomaly_gas{"anomaly_gas"}, train_stop{"train_stop"}, indoor{"indoor"}, prevent_spawn_48{"prevent_spawn_48"},
    cristallo_viola{"cristallo_viola"}, house_dark{"house_dark"}, house_dark3{"house_dark3"},
    house_dark_police{"house_dark_police"}, enemy_spawner_zazuz{"enemy_spawner_zazuz"};

bool is_beside(const instance& piece, kind_id kind, double reach)
{
    const instance* other = nearest(kind, piece.position(), &piece);
    return other && gap(piece, *other) < reach;
}

bool is_near_the(const instance& piece, kind_id kind, double reach)
{
    const instance* one = first(kind);
    return one && distance(piece.position(), one->position()) < reach;
}

// Judges a scattered piece. The rules that may draw random numbers run even when the piece is condemned already.
class verdict {
public:
    verdict(decor& piece, const map_generator& map)
        : piece_(piece), map_(map), cell_(cell_at(piece.position())), floor_(map.grid_floor2.get(cell_)), id_(piece.decor_id)
    {
    }

    // The row that belongs there: its own, another one, or 0 for nothing. The piece may be moved a little.
    int reach()
    {
        grow_trees();
        keep_ways_clear();
        look_at_the_floor();
        if (map_.area == area_id::mall)
            litter_the_mall();
        const bool is_wreck = id_ == container_distrutto_big || id_ == container_distrutto_small;
        condemn_if(is_wreck && floor_ == floor_kind::concrete);
        if (is_road_at(piece_.position()))
            litter_the_road();
        return condemned_ || is_in_the_way() ? 0 : id_;
    }

private:
    void condemn_if(bool unfit) { condemned_ = condemned_ || unfit; }

    void grow_trees()
    {
        constexpr double deadly_radiation = 100;
        if (id_ == living_tree || id_ == dead_tree)
            piece_.move_by({double(draw_whole(-8, 8)), double(draw_whole(-8, 8))});
        // Only the ground's own radiation counts. That of radioactive rain passes, and would kill every tree of the map.
        if (id_ == living_tree && radiation_at(piece_.position()) - weather_radiation_now() > deadly_radiation)
            id_ = dead_tree;
        if (id_ <= tree_distrutto && map_.grid_snow.get(cell_))
            id_ += tree_snow - living_tree;
        condemn_if(id_ == bush && is_beside(piece_, anomaly_gas, 32));
    }

    void keep_ways_clear()
    {
        const cell way = cell_at(piece_.position(), way_size);
        condemn_if(map_.is_rail(way) || is_near_the(piece_, train_stop, 128) || is_beside(piece_, indoor, 32)
            || is_beside(piece_, prevent_spawn_48, 64) || is_near_the(piece_, cristallo_viola, 264));
    }

    void look_at_the_floor()
    {
        condemn_if(map_.is_water(cell_) || map_.grid_fence.get(cell_) || floor_ == floor_kind::no_decor);
        const bool needs_soil = id_ == living_tree || id_ == dead_tree || id_ == bush || id_ == rock_big;
        if (!needs_soil || floor_ != floor_kind::concrete)
            return;
        if (map_.area == area_id::mall && draw_chance(30))
            id_ = car;
        else
            condemned_ = true;
    }

    void litter_the_mall()
    {
        constexpr cell_area grounds{50, 48, 250, 197}, building{81, 59, 232, 129};
        if (grounds.contains(cell_) && draw_chance(20))
            id_ = carrello_spesa;
        condemn_if(building.contains(cell_) && draw_chance(20));
    }

    void litter_the_road()
    {
        constexpr int debris[] = {concrete_16x32, concrete_32x16, car};
        if (draw_chance(map_.area == area_id::city ? 65 : 80)) {
            condemned_ = true;
        } else if (map_.area == area_id::city) {
            id_ = car;
        } else {
            id_ = *game_random().pick(debris);
            if (draw_chance(35))
                id_ = concrete_32x48;
            if (draw_chance(15))
                id_ = truck;
        }
        if (map_.area == area_id::forest)  // the village's street stays clear
            for (const kind_id house : {kind_id(house_dark), kind_id(house_dark3), kind_id(house_dark_police)})
                condemn_if(is_beside(piece_, house, 128));
    }

    bool is_in_the_way() const
    {
        if (overlap(piece_, family::chest_general))
            return true;
        if (!parent_is(decor_obj(id_), family::solid))
            return false;
        piece_.set_sprite(decor_sprite(id_));
        return overlap(piece_, {family::solid, family::chest_general, family::npc_parent}) || covers_a_spawner()
            || covers_the_platform() || is_a_house_on_a_way() || has_a_blocked_door();
    }

    // The whole sprite counts, since a roof can hide a road or the rails that the house's corner lies beside.
    bool is_a_house_on_a_way() const
    {
        const sprite_facts& picture = sprite_info(piece_.sprite());
        const point corner = piece_.position() - picture.origin;
        const cell from = cell_at(corner, way_size);
        const cell to = cell_at(corner + point{double(picture.width), double(picture.height)}, way_size);
        bool is_on_a_way = false;
        each_cell(
            {from.column, from.row, to.column, to.row}, [&](cell way) { is_on_a_way |= map_.is_road(way) || map_.is_rail(way); });
        return is_on_a_way && find_building(id_);
    }

    // A long piece reaches the place where the player gets off, although its origin is far enough from the stop.
    bool covers_the_platform() const
    {
        constexpr double platform_radius = 80;
        const instance* stop = first(train_stop);
        return stop && gap(piece_.bounding_box(), stop->position()) < platform_radius;
    }

    // The waves of the city appear on markers in its streets.
    bool covers_a_spawner() const
    {
        const rectangle ground = piece_.bounding_box();
        const instance* marker = nearest(enemy_spawner_zazuz, ground.centre());
        return marker && gap(ground, marker->position()) < tile_size / 2;
    }

    // A player who came out into a rock or a pond could never move again. The frame is not chosen yet, so every door counts.
    bool has_a_blocked_door() const
    {
        const building_def* building = find_building(id_);
        return building && std::ranges::any_of(building->entrances, [&](const std::optional<point>& door) {
            return door && !has_room_to_stand(piece_.position() + *door + before_the_door);
        });
    }

    bool has_room_to_stand(point place) const
    {
        const cell_area around = area_of(cell_at(place)).grown(1);
        hit_list solids;
        hits_in_circle(place, tile_size, family::solid, solids);
        return !holds(map_.grid_tile, around, wall) && !holds(map_.grid_water, around, water)
            && std::ranges::all_of(solids, [&](const hit& one) { return one.object == &piece_; });
    }

    decor& piece_;
    const map_generator& map_;
    const cell cell_;  // where it fell, before any move
    const floor_kind floor_;
    int id_;
    bool condemned_ = false;
};

}

// Scenery without a row was put there by a designer, and stays.
bool decor::passes_check()
{
    const map_generator* map = raid_map();
    if (!map && !is_in_hub())
        return false;
    const int fitting = map && decor_id > 0 ? verdict(*this, *map).reach() : decor_id;
    if (fitting == decor_id) {
        need_to_check = false;
        return true;
    }
    destroy(*this);
    if (fitting != 0)
        place_obj_map(fitting, position()).scattered = true;
    return false;
}
