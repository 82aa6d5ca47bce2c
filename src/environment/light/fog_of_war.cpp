#include "environment/light/fog_of_war.h"

#include "core/lifetime.h"
#include "engine/graphics/draw.h"
#include "engine/graphics/shaders.h"
#include "engine/space/collision.h"
#include "engine/world/camera.h"
#include "foundation/settings.h"
#include "game_ui/aim_cursor.h"
#include "player/camera.h"
#include "player/player.h"
#include "progression/perks.h"
#include "world/families.h"
#include "world/location.h"
#include "worldgen/ground/land/cliffs.h"
#include "worldgen/map_generator.h"
#include "worldgen/objects/train.h"
#include "worldgen/steps/cells.h"

#include <cmath>
#include <numbers>

namespace {

room_state<view_cone> cone;
constinit kind_ref fog_kind{"fog_setup"};

constexpr double fog_depth = 75;  // over the ground and its shadows, under all that stands
constexpr double plain_angle = 90, cone_length = 650, drawn_cone_length = 1000, occluder_reach = 320;
constexpr double penumbra = 14;  // degrees on either side of the cone, in which the dark begins
constexpr int penumbra_steps = 12;
constexpr int intervallo_generate_vertex = 60;
constexpr int margin = 10;  // around the view, from where the soft edges of shadows come in
constexpr int fog_columns = 480 + 2 * margin, fog_rows = 270 + 2 * margin;

// Each end stands twice: with z 1 the shader pushes it away from the player.
void add_edge(vertex_buffer& buffer, point a, point b)
{
    for (const auto& [end, z] : {std::pair{a, 0.f}, {a, 1.f}, {b, 0.f}, {a, 1.f}, {b, 0.f}, {b, 1.f}})
        buffer.add(static_cast<float>(end.x), static_cast<float>(end.y), z);
}

// The wall that closes the map can only be seen where it is rock. Elsewhere nobody would know what throws its shadow.
bool is_invisible_wall(const instance& wall)
{
    const map_generator* map = raid_map();
    if (!map || !is_exactly(wall.kind(), family::solid) || wall.y() >= map->map_height)
        return false;
    const worldgen::cell c = worldgen::cell_at(wall.position());
    return map->is_water(c) || (!map->is_inside_the_ring(c) && !worldgen::is_rock(*map, c));
}

bool train_is_leaving()
{
    const raid_train* train = the_train();
    return train && train->state == train_state::leaving && train->spd_now != 0;
}

// Returns where one of the cone's sides ends, relative to the eye. `side` is 1 or -1.
point cone_side(point eye, double side, double length, double beside = 0)
{
    return step_towards(direction(eye, aim_point()) + side * (cone->angle_fow / 2 + beside), length);
}

// A wider cone has longer sides, so that it reaches as far ahead as the plain one.
double side_length(double angle)
{
    const auto ahead = [](double opening) { return std::cos(opening / 2 * degrees_to_radians); };
    return cone_length * ahead(plain_angle) / ahead(angle);
}

void cut_out_cone(point eye, point corner)
{
    const point tip = eye - corner;
    const draw_scope scope;
    drawing().blending = blending::subtract;
    const auto end = [&](double side, double beside) { return tip + cone_side(eye, side, drawn_cone_length, beside); };
    for (int step = 1; step < penumbra_steps; ++step) {  // the dark begins and ends gently
        const double share = double(step) / penumbra_steps;
        drawing().alpha = std::sin(share * std::numbers::pi) * std::numbers::pi / 2 / penumbra_steps;
        for (const double side : {1, -1})
            draw_triangle(tip, end(side, penumbra * share), end(side, 0));
    }
    drawing().alpha = 1;
    draw_triangle(tip, end(1, 0), end(-1, 0));
    draw_sprite("s_glow_fow", 0, tip);
}

}

const view_cone& field_of_view() { return *cone; }

void fog_of_war_rebuild(int in_frames)
{
    for (instance& fog : each(fog_kind, who::asleep_too))
        in_frames > 0 ? fog.set_timer(0, in_frames) : fog.on_timer(0);
}

void fog_setup::on_create()
{
    depth = fog_depth;
    *cone = {};
    if (!is_in_raid())  // on a raid, the generator asks for it when the map is complete
        set_timer(0, 2);
}

void fog_setup::on_timer(int)
{
    fog_of_war = settings_get(setting::fog_of_war) != 0;
    if (fog_of_war)
        build_occluders();
    set_timer(0, train_is_leaving() ? 1 : intervallo_generate_vertex);
}

void fog_setup::build_occluders()
{
    player_follow_local(*this);
    hit_list near;
    hits_in_circle(position(), occluder_reach, family::solid, near, {.compare = shapes::boxes});
    occluders_.begin(vertex_layout::position);
    for (const hit& wall : near) {
        if (is_invisible_wall(*wall.object))
            continue;
        const auto [left, top, right, bottom] = wall.object->bounding_box();
        add_edge(occluders_, {left, top}, {right, top});
        add_edge(occluders_, {left, top}, {left, bottom});
        add_edge(occluders_, {right, top}, {right, bottom});
        add_edge(occluders_, {left, bottom}, {right, bottom});
    }
    occluders_.end();
    occluders_.freeze();
}

void fog_setup::on_end_step()
{
    depth = fog_depth;
    player_follow_local(*this);
    if (!player_exists_local() || !settings_get(setting::fog_fow))
        return;
    cone->angle_fow = plain_angle + perk_bonus("doeeyed", "view_fov_bonus");
    const double length = side_length(cone->angle_fow);
    cone->corner_1 = position() + cone_side(position(), 1, length);
    cone->corner_2 = position() + cone_side(position(), -1, length);
}

// Walls throw shadows with a soft edge: the mean of the same shadows, each a little aside.
void fog_setup::soften(const owned_surface& sharp, owned_surface& soft, double reach, colour tint, double alpha)
{
    soft.ensure(fog_columns, fog_rows);
    const target_scope target(soft);
    const draw_scope scope;
    drawing().blending = blending::off;
    const shader_scope shader("shd_soften");
    set_uniform("reach", {reach});
    draw_surface(sharp, {}, 1, 1, 0, tint, alpha);
}

void fog_setup::on_draw() const
{
    const player* who = local_player();
    if (!fog_of_war || !who || camera_mode_is(camera_mode::raid_start))
        return;
    const point corner{nearest_whole(camera_view().left) - margin, nearest_whole(camera_view().top) - margin};
    if (surface_id(surface_shadow_) && !surface_shadow_.exists())
        trace("Fog: Surface recreated");
    surface_shadow_.ensure(fog_columns, fog_rows);
    {
        const target_scope target(surface_shadow_);
        const bool has_cone = settings_get(setting::fog_fow) != 0;
        clear_target(black, has_cone ? 1 : 0);
        if (has_cone)
            cut_out_cone(who->position(), corner);
        const shader_scope shader("shd_fog_new");
        set_uniform("lightPos", {who->x() - corner.x, who->y() - corner.y});
        set_uniform("camPos", {corner.x, corner.y});
        occluders_.submit();
    }
    // The dark of the city's squares and lawns is blue like the sky, so that colours stay clean in it.
    const colour dark = map_is(area_id::city) && !is_indoors(who->position()) ? rgb(0, 51, 87) : black;
    soften(surface_shadow_, surface_soft_, 6, black, 1);
    soften(surface_soft_, surface_shadow_, 3, dark, settings_get(setting::fog_of_war_alpha));
    draw_surface(surface_shadow_, corner);
}

void make_solid_visible::on_timer(int)
{
    for (instance& wall : each(family::solid, who::asleep_too))
        if (is_exactly(wall.kind(), family::solid)) {
            wall.set_sprite(wall.mask());
            wall.visible = true;
        }
}
