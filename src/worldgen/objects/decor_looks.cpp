// What a piece of scenery shows. Much of it follows from the place where it stands.

#include "core/random.h"
#include "engine/space/masks.h"
#include "worldgen/ground/swamp/bog_trees.h"
#include "worldgen/ground/swamp/moorland.h"
#include "worldgen/ground/swamp/reeds.h"
#include "worldgen/ground/town/container_rows.h"
#include "worldgen/ground/wild/light_on_scenery.h"
#include "worldgen/ground/wild/overgrowth.h"
#include "worldgen/ground/wild/scenery_looks.h"
#include "worldgen/ground/wild/tree_stands.h"
#include "worldgen/map_generator.h"
#include "worldgen/objects/decor.h"
#include "worldgen/steps/cells.h"
#include "worldgen/tables/decor_table.h"

#include <algorithm>

namespace {

constinit kind_ref tree{"tree"}, tree_dead{"tree_dead"}, tree_swamp{"tree_swamp"}, small_rock{"rock_small"};

// The place alone chooses the frames of these.
struct placed_look {
    kind_ref kind;
    int (*frame_at)(point foot, int frames);
};
constinit placed_look placed_looks[] = {{kind_ref("swamp_erba_alta"), reeds_at}, {kind_ref("erba_alta_swamp"), reeds_at},
    {kind_ref("container"), long_container_at}, {kind_ref("container_end"), container_at},
    {kind_ref("container_big"), container_stack_at}, {kind_ref("ind_tank1"), tank_at}, {kind_ref("hangar"), hangar_at},
    {kind_ref("scrap_heap"), scrap_heap_at}, {kind_ref("sandbag_wall"), sandbag_wall_at},
    {kind_ref("wood_pile_orizzontale"), timber_stack_at}};

// What stands side by side takes its frames in turn, so that one never sees twins: at the power plant, and buses in the city.
struct look_in_turn {
    kind_ref kind;
    double apart;  // pixels from one to the next
    int next_row;  // how many frames further the next one down the view is
    bool also_in_the_city = false;
};
constinit look_in_turn looks_in_turn[] = {{kind_ref("tree_dead"), 48, 12}, {kind_ref("bus_right"), 104, 4, true},
    {kind_ref("bus_left"), 104, 4, true}, {kind_ref("watcher_shrine"), 192, 1}, {kind_ref("cnpp_corridoio"), 160, 1},
    {kind_ref("ind_tank3"), 96, 1}, {kind_ref("waste_cask"), 32, 2}};

int frame_in_turn(point foot, const look_in_turn& look, int frames)
{
    const int turn = cell_of(foot.x, look.apart) + look.next_row * cell_of(foot.y, look.apart);
    return (turn % frames + frames) % frames;
}

// What a map shows in place of a kind's own sprite, with as many variants and the same box.
struct local_sprite {
    area_id area;
    std::string_view kind, sprite;
    int in_water = 0;        // how many of the first frames also stand in water
    bool lies_flat = false;  // people stand on it
};
constexpr local_sprite local_sprites[] = {
    {area_id::power_plant, "tree_dead", "s_tree_dead_ash"},  // the same trees, bleached, which stand out from dark ground
    {area_id::power_plant, "crystal_shards", "s_crystal_flowers", 0, true},
    {area_id::power_plant, "traliccio_1", "s_high_pylon_steel"},
    {area_id::power_plant, "traliccio_2", "s_high_pylon_steel"},
    {area_id::power_plant, "traliccio_3", "s_high_pylon_red"},
    {area_id::city, "crystal_shards", "s_crystal_flowers", 0, true},
    {area_id::swamp, "crystal_shards", "s_crystal_flowers", 0, true},
    {area_id::swamp, "container_distrutto_big", "s_bog_shack_big", 5},
    {area_id::swamp, "container_distrutto_small", "s_bog_shack_small", 5},
};

const local_sprite* local_look(kind_id kind)
{
    for (const local_sprite& row : local_sprites)
        if (map_is(row.area) && facts_of(kind).name == row.kind)
            return &row;
    return nullptr;
}

bool stands_in_water(const rectangle& area)
{
    const map_generator* map = raid_map();
    const worldgen::cell left = worldgen::cell_at({area.left, area.bottom - 1}),
                         right = worldgen::cell_at({area.right - 1, area.bottom - 1});
    return map && (map->is_water(left) || map->is_water(right));
}

bool is_high_grass(const decor& piece) { return piece.kind() == tree && !is_in_hub() && is_lost_in_grass(piece.position()); }

// Dead trees along streets have come back to life.
bool is_fruit_tree(const decor& piece)
{
    const bool may_be_one = piece.kind() == tree || (piece.kind() == tree_dead && stands_on_an_avenue(piece.position()));
    return may_be_one && !is_in_hub() && is_in_blossom(piece.position());
}

// Among the frames of dead trees is high grass.
sprite_id picture_of(const decor& piece)
{
    if (is_fruit_tree(piece))
        return "s_tree_in_blossom";
    const local_sprite* local = local_look(piece.kind());
    return is_high_grass(piece) ? "s_tree_dead" : local ? sprite_id(local->sprite) : decor_sprite(piece.decor_id);
}

}

void decor::finish()
{
    if (const sprite_id look = picture_of(*this); look && !is_in_hub())
        set_sprite(look);
    if (!std::exchange(decor_randomised, true))
        randomise();
    else if (drawn_ >= 0 && (kind() == tree || kind() == tree_dead || kind() == tree_swamp))
        choose_frame();  // now that everything stands there which it mustn't hide
    const sprite_facts& picture = sprite_info(sprite());
    const local_sprite* local = local_look(kind());
    const double back = local && local->lies_flat ? picture.height : 0;
    depth = bake_z_offset ? *bake_z_offset - y() : back - (y() - picture.origin.y + picture.height);
    my_height = decor_traits_of(decor_id).height;
    radiate();
}

// What a piece draws its frame from. High grass and fruit trees draw the same number as the tree that they stand for.
sprite_id decor::sprite_drawn_from() const
{
    return !is_high_grass(*this) && !is_fruit_tree(*this) ? sprite() : kind() == tree ? "s_tree" : "s_tree_dead";
}

// The frame is drawn from game_random(), because it decides where a house has its door. The place alone decides what has grown
// over it.
void decor::randomise()
{
    const sprite_id own = sprite_drawn_from();
    const int all = sprite_info(own).frames, frames = kind() == tree_swamp ? bog_trees_among(all) : all;
    drawn_ = int(game_random().whole(0, frames / looks_of_scenery(own) - 1));
    choose_frame();
    if (decor_traits_of(decor_id).mirrored && game_random().whole(0, 1)) {
        const sprite_facts& picture = sprite_info(sprite());
        set_scale(-1, 1);
        move_by(picture.width - 2 * picture.origin.x, 0);  // covers the same ground as before
    }
}

void decor::choose_frame()
{
    bool is_grass = is_high_grass(*this);
    const bool is_fruit = is_fruit_tree(*this);
    const sprite_id own = sprite_drawn_from();
    const int variants = sprite_info(own).frames / looks_of_scenery(own);
    frame = drawn_;
    if (is_grass && grows_among_crystals(int(frame) % (variants / 2), position())) {
        is_grass = false;
        set_sprite(own);
    }
    const sprite_facts& picture = sprite_info(sprite());
    if (is_grass) {
        frame = frame_of_high_grass(position(), int(frame), picture.frames / looks_of_scenery(sprite()));
        tint = light_on_high_grass(position());
    } else if (scattered && variants < picture.frames) {
        const point left_foot = position() - point{double(picture.origin.x), 0};
        frame = frame_of_scenery_at(left_foot, sprite(), int(frame), variants);
        tint = light_on_scenery_at(left_foot, sprite(), int(frame));
    }
    if (const local_sprite* local = local_look(kind()); local && local->in_water && stands_in_water(picture_area(*this)))
        frame = int(frame) % local->in_water;
    if (is_fruit)
        frame = fruit_tree_at(int(frame) % picture.frames, position());
    else if (kind() == tree && !is_grass) {
        const int living = std::max(picture.frames / 2, 1);  // a mod's picture may have a single frame
        frame = tree_of_stand(int(frame) % living, living, position());
        tint = light_on_tree(int(frame), living, position());
    }
    if (kind() == small_rock && map_is(area_id::swamp))
        tint = worldgen::tint_of_small_rocks(position());
    if (kind() == tree_swamp)
        frame = bog_tree_at(position(), drawn_, picture.frames);
    for (const auto& [own_kind, frame_at] : placed_looks)
        if (kind() == own_kind)
            frame = frame_at(position(), picture.frames);
    for (const look_in_turn& look : looks_in_turn)
        if (kind() == look.kind && (map_is(area_id::power_plant) || (look.also_in_the_city && map_is(area_id::city))))
            frame = frame_in_turn(position(), look, sprite_info(sprite()).frames);
}
