// The light surface holds, for red, green and blue apart, the share of the room that the dark hides. That share is taken from the
// picture and filled with the colour of the dark. A light lessens it in its own colour, so its colour falls on things instead of
// hanging in the air as a haze.

#include "environment/light/light_controller.h"

#include "combat/weapons/grenade.h"
#include "combat/weapons/scope.h"
#include "combat/weapons/weapon_in_hand.h"
#include "combat/weapons/weapon_lights.h"
#include "core/lifetime.h"
#include "engine/graphics/draw.h"
#include "engine/world/camera.h"
#include "engine/world/frame.h"
#include "engine/world/rooms.h"
#include "environment/light/cloud_shadows.h"
#include "environment/light/fireflies.h"
#include "environment/light/light.h"
#include "environment/light/moonlight.h"
#include "environment/light/post_processing.h"
#include "environment/light/scenery_light.h"
#include "environment/time/day_cycle.h"
#include "environment/time/time_played.h"
#include "environment/weather/forecast.h"
#include "environment/weather/weather_data.h"
#include "foundation/settings.h"
#include "game_ui/aim_cursor.h"
#include "items/item_definitions.h"
#include "player/player.h"
#include "progression/perks.h"
#include "world/families.h"
#include "worldgen/ground/power_plant/shining_ground.h"
#include "worldgen/ground/swamp/foxfire.h"
#include "worldgen/ground/wild/night_growth.h"
#include "worldgen/map_generator.h"
#include "worldgen/steps/cells.h"

namespace {

constexpr int surface_columns = 480, surface_rows = 270;
constexpr double easing = 0.01, bunker_darkness = 0.7, too_faint_to_see = 1.0 / 512;
constexpr double night_vision_glare = 0.95, full_moon = 1.6, moon_behind_clouds = 0.8;

// A light, a torch or a glow of the night vision.
struct glow {
    sprite_id sprite;
    point place;
    double scale = 1, direction = 0;
    double takes = 0, adds = 0;
    colour tint = white;
    bool shines = true;

    void draw(colour in, double alpha) const
    {
        if (alpha > 0)
            draw_sprite(sprite, 0, place, scale, scale, direction, in, alpha);
    }
};

bool is_nightowl() { return skill_hunter_obtained("nightowl"); }
double nightowl(std::string_view field) { return skills_hunter_data("nightowl", field); }
std::size_t weapon_slot_of(const player& who) { return who.weapon_slot_now == 2 ? 2 : 1; }

// Returns how strongly a glow lights a place. Its picture fades from its origin, which for a beam lies at its edge.
double brightness_at(const glow& lit, point place)
{
    constexpr double bearer = 10, soft_edge = 8;  // nobody stands in the beam of his own lamp
    const sprite_facts& picture = sprite_info(lit.sprite);
    const double length = picture.width * lit.scale, away = distance(lit.place, place);
    double share = 1 - away / (length / 2);
    if (picture.origin.x == 0) {
        const double off_axis = angle_difference(direction(lit.place, place), lit.direction) * degrees_to_radians;
        const double along = away * std::cos(off_axis), across = away * std::abs(std::sin(off_axis));
        const double half_width = along * picture.height / picture.width / 2;
        share = along < bearer ? 0 : (1 - along / length) * std::clamp((half_width - across) / soft_edge, 0.0, 1.0);
    }
    return lit.tint == black ? 0 : std::max(0.0, share) * (lit.takes + lit.adds);  // a black one is a patch of darkness
}

void add_lights(std::vector<glow>& glows, const rectangle& view)
{
    static const key general{"general"};
    each_as<light>(family::light, [&](const light& lamp) {
        const double reach = sprite_info(lamp.light_sprite).width * lamp.scale;
        if (reach <= 0 || !square_around(lamp.position(), reach).overlaps(view))
            return;
        glow& added = glows.emplace_back(glow{lamp.light_sprite, lamp.position(), lamp.scale, lamp.light_direction,
            lamp.alpha_togliere, lamp.alpha_mettere, lamp.light_color, lamp.shines});
        if (lamp.light_id == general && is_nightowl()) {
            added.scale = nightowl("vision_scale");
            added.takes = nightowl("vision_alpha");
        }
    });
}

// On the plant's calm ground, their light ends in clear steps.
sprite_id light_of_crystals()
{
    const map_generator* map = raid_map();
    return map && map->area == area_id::power_plant ? "s_floor_crystal_light" : "s_glow_128x128_2";
}

void add_crystals(std::vector<glow>& glows)
{
    constexpr double takes = 0.16, adds = 0.3;
    const sprite_id round = light_of_crystals();
    for (const scenery_light& crystal : crystals_around(camera_view()))
        glows.push_back({round, crystal.place, 2 * crystal.reach / sprite_info(round).width, 0, takes, adds, rgb(170, 84, 255)});
}

void add_weapon_torches(std::vector<glow>& glows, const player& who)
{
    if (!who.weapon_holder->is_visible)
        return;
    for (const class_torch& mounted : who.torch_container_array[weapon_slot_of(who)]) {
        const item_definition* item = mounted.have && mounted.on ? item_find(mounted.mod_id) : nullptr;
        if (const torch_part* torch = item ? item->part<torch_part>() : nullptr)
            glows.push_back({torch->sprite, who.position() + point{mounted.x, mounted.y}, torch->scale,
                who.weapon_pointing_direction, torch->alpha_togliere, torch->alpha_mettere, torch->color});
    }
}

// The player stands out of the dark, without seeing any further for it.
void add_halo(std::vector<glow>& glows, const player& who)
{
    if (who.visible)
        glows.push_back({.sprite = "s_glow_wall_lamp", .place = who.position(), .adds = 0.25, .tint = rgb(255, 232, 200)});
}

// A live grenade has to be seen, also by those who don't hear it land. It shows nobody else.
void add_grenades(std::vector<glow>& glows)
{
    each_as<grenade>(family::grenade_parent, [&](const grenade& live) {
        if (live.throw_type != grenade_throw_no_move && !is_hidden_by_scenery(live.position()))
            glows.push_back({.sprite = "s_glow_wall_lamp",
                .place = live.position() - point{0, live.lob_height()},
                .scale = 0.4,
                .takes = 0.9});
    });
}

bool is_beam(const glow& lit) { return sprite_info(lit.sprite).origin.x == 0 && lit.tint != black && lit.adds > 0; }

// A lamp also lights the ground right before it, so that one sees where its beam begins.
void add_stray_light(std::vector<glow>& glows)
{
    constexpr double ahead = 20;
    const sprite_id round = "s_glow_wall_lamp";
    for (std::size_t i = 0, count = glows.size(); i < count; ++i)
        if (const glow lit = glows[i]; is_beam(lit))
            glows.push_back({.sprite = round,
                .place = lit.place + step_towards(lit.direction, ahead),
                .scale = 0.7,
                .adds = 0.35 * lit.adds,
                .tint = lit.tint});
}

// Fungi light the ground around them, and show nobody either.
void add_foxfire(std::vector<glow>& glows)
{
    const sprite_id round = "s_glow_128x128_2";
    for (const point place : foxfire_around(camera_view()))
        glows.push_back({.sprite = round, .place = place, .scale = 0.85, .adds = 0.48, .tint = rgb(96, 172, 255)});
}

// So do the fungi and moon flowers of other maps, and fireflies in clear weather.
void add_night_life(std::vector<glow>& glows, double clear_sky)
{
    struct shine {
        double strength;
        colour tint;
    };
    constexpr shine by_plant[] = {
        {0.4, rgb(70, 165, 255)}, {0.3, rgb(150, 165, 255)}, {0.42, rgb(60, 200, 210)}, {0.55, rgb(50, 190, 200)}};
    constexpr double on_the_ground = 0.45;  // dim, since beasts on it stay hidden
    const sprite_id round = "s_glow_128x128_2";
    for (const night_group& group : night_growth_around(camera_view())) {
        const auto& [strength, tint] = by_plant[std::size_t(group.kind)];
        glows.push_back({.sprite = round, .place = group.place, .scale = 1.1, .adds = on_the_ground * strength, .tint = tint});
        glows.push_back({.sprite = round, .place = group.place, .scale = 0.45, .adds = 0.7 * strength, .tint = tint});
    }
    for (const point swarm : swarms_around(camera_view()))
        glows.push_back({.sprite = round, .place = swarm, .scale = 1.4, .adds = 0.16 * clear_sky, .tint = rgb(225, 200, 90)});
}

// So do the plant's violet pools and faults. Around its crystals the light reaches farther over the ground than to people.
void add_shining_ground(std::vector<glow>& glows)
{
    if (!map_is(area_id::power_plant))
        return;
    const sprite_id round = light_of_crystals();
    constexpr double farther = 2;
    // Lights are looked for up to 64 px around an area, but some of these reach twice as far.
    constexpr double beyond = 64;
    const rectangle seen = camera_view(), view = seen.grown(beyond);
    const auto add = [&](const shining_place& lit) {
        glows.push_back({.sprite = round, .place = lit.place, .scale = lit.scale, .adds = lit.strength, .tint = lit.tint});
    };
    for (const scenery_light& crystal : crystals_around(view))
        add({crystal.place, farther * 2 * crystal.reach / sprite_info(round).width, 0.14, rgb(164, 92, 255)});
    for (const shining_place& lit : shining_ground_in(view))
        add(lit);
}

// A few people hide in the houses. Their candles and the last signs light the wall around them and a piece of the street.
void add_house_lights(std::vector<glow>& glows)
{
    constexpr int blink = 9;  // frames
    const sprite_id round = "s_glow_128x128_2";
    const double now = double(frame_number());
    const auto add = [&](const scenery_light& lit, double scale, double strength, colour tint) {
        glows.push_back({.sprite = round, .place = lit.place, .scale = scale * lit.reach / 32, .adds = strength, .tint = tint});
    };
    for (const scenery_light& candle : house_lights_around(camera_view(), &sprite_facts::windows)) {
        const double draught = std::sin(now / 7 + candle.place.x) * std::sin(now / 17 + candle.place.y);
        add(candle, 0.24, 0.6 + 0.06 * draught, rgb(255, 206, 128));
        add(candle, 1.2, 0.24 + 0.03 * draught, rgb(255, 156, 76));
    }
    for (const scenery_light& sign : house_lights_around(camera_view(), &sprite_facts::signs))
        if (std::sin(std::floor(now / blink) * 12.9 + std::floor(sign.place.y)) > -0.8)
            add(sign, 0.5, 0.17, rgb(110, 235, 205));
}

void add_night_vision(std::vector<glow>& glows, const player& who)
{
    constexpr double second_pass = 0.4;
    for (glow& seen : glows) {
        seen.tint = white;
        seen.adds = night_vision_glare;
    }
    const surface_aim* scope = who.aiming ? scope_view() : nullptr;
    const point aim = scope ? scope->position() : aim_point();
    const bool owl = is_nightowl();
    const sprite_id wide = "s_glow_night_vision", narrow = "s_glow_night_vision_aim";
    glows.push_back(
        {wide, who.position(), owl ? nightowl("nightvision_scale") : 1, 0, owl ? nightowl("nightvision_alpha") : 0.6});
    glows.push_back({narrow, aim, 1, 0, 0.7});
    glows.push_back({wide, who.position(), 1, 0, second_pass});
    glows.push_back({narrow, aim, 1, 0, second_pass});
}

// Everybody whom the night may hide is lit by the same lights, so they are gathered once a frame.
struct frame_lights {
    std::uint64_t frame = 0;
    std::vector<glow> glows;
};
room_state<frame_lights> lights;

const std::vector<glow>& lights_now(const player& who)
{
    if (lights->frame != frame_number()) {
        *lights = {frame_number(), {}};
        add_lights(lights->glows, {0, 0, room_width(), room_height()});
        add_crystals(lights->glows);
        add_weapon_torches(lights->glows, who);
    }
    return lights->glows;
}

// The look of complete darkness, which depends on the place.
struct gloom {
    colour left = black;  // the share of red, green and blue that is seen even then
    colour fill = black;  // takes the place of what is hidden
    double shine = 0;     // how strongly lights brighten what they fall on
    bool has_twilight = false;
};
constexpr colour deep_night = rgb(8, 7, 15);
// Little more than outlines are left on the ground.
constexpr gloom under_the_sky{rgb(28, 34, 54), deep_night, 2, true};
constexpr gloom under_a_roof{black, deep_night, 2, true};
constexpr gloom underground{black, black, 0.9};
constexpr gloom in_night_vision{black, night_colour, 0.25};  // the lens amplifies lights once more

const gloom& gloom_around(const player* who)
{
    if (night_vision_in_use())
        return in_night_vision;
    if (is_inside_bunker())
        return underground;
    return who && is_indoors(who->position()) ? under_a_roof : under_the_sky;
}

// In the twilight red fades first and blue last.
colour hidden_share(const gloom& place, double darkness)
{
    const double twilight = place.has_twilight ? darkness * (1 - darkness) : 0;
    const auto share = [&](int left, double lead) {
        return static_cast<int>(nearest_whole((255 - left) * (darkness + lead * twilight)));
    };
    return rgb(share(red(place.left), 0.1), share(green(place.left), 0.05), share(blue(place.left), -0.2));
}

void paint_darkness(const std::vector<glow>& glows, colour hidden, double moonlight)
{
    clear_target(hidden);
    if (moonlight > 0)
        draw_moonlight(hidden, moonlight);
    drawing().blending = blending::filter;
    for (const glow& lit : glows) {
        lit.draw(white, lit.takes);
        lit.draw(lit.tint, lit.adds);
    }
    drawing().blending = blending::normal;
    for (const glow& lit : glows)
        if (lit.tint == black)  // a patch of darkness
            lit.draw(white, lit.adds);
}

void paint_shine(const std::vector<glow>& glows)
{
    clear_target(black);
    drawing().blending = blending::normal;
    for (const glow& lit : glows)
        if (lit.shines)
            lit.draw(lit.tint, lit.adds);
}

// The surface stays clear, so that it only adds to the view.
void paint_fill(surface_id dark, colour tint, double alpha)
{
    const rectangle view = visible_area();
    clear_target(black, 0);
    drawing().blending = blending::additive;
    draw_surface_stretched(dark, view.left, view.top, view.width(), view.height(), tint, alpha);
}

template <typename Paint> void paint_view(owned_surface& surface, Paint paint)
{
    surface.ensure(surface_columns, surface_rows);
    const target_scope target(surface);
    const draw_scope scope;
    set_target_view(camera_view());
    paint();
}

void lay_over_view(surface_id surface, blending how, double alpha = 1)
{
    const rectangle view = camera_view();
    const draw_scope scope;
    drawing().blending = how;
    draw_surface_stretched(surface, view.left, view.top, view.width(), view.height(), white, alpha);
}

// The glass of each lamp shines in the dark.
void draw_lenses(const std::vector<glow>& glows, double darkness)
{
    const sprite_id round = "s_glow_wall_lamp";
    const draw_scope scope;
    drawing().blending = blending::additive;
    for (const glow& lit : glows)
        if (is_beam(lit)) {
            const double strength = std::min(1.0, 1.6 * lit.adds) * darkness;
            draw_sprite(round, 0, lit.place, 0.22, 0.22, 0, lit.tint, 0.2 * strength);
            draw_sprite(round, 0, lit.place, 0.06, 0.06, 0, white, 0.9 * strength);
        }
}

void draw_laser_glow(const laser_ray& ray)
{
    constexpr double alpha = 0.3;
    const double length = distance(ray.start, ray.end), heading = direction(ray.start, ray.end);
    const sprite_id sprite = "s_glow_laser";
    const sprite_facts& picture = sprite_info(sprite);
    const double stretch = (length + picture.width) / picture.width;
    const point origin = ray.start + step_towards(heading, length / 2 + (picture.origin.x - picture.width / 2.0) * stretch);
    draw_sprite(sprite, 0, origin, stretch, 1, heading, ray.tint, alpha);
}

const light_controller* controller_of_room()
{
    static constinit kind_ref kind{"light_controller"};
    return first_as<light_controller>(kind);
}

double share_of_clear_sky(key weather) { return weather.view() == "sun_1" ? 1 : weather.view() == "cloud_1" ? 0.6 : 0; }

double darkness_in_interior(const map_generator& map, point place, double outdoors)
{
    enum light_level { dark, as_outdoors, dim, lit };
    switch (map.grid_light_indoor.get(worldgen::cell_at(place))) {
    case dark: return 1;
    case dim: return (outdoors + 1) / 2;
    case lit: return 0;
    default: return outdoors;
    }
}

}

double share_seen_by_night(point place)
{
    constexpr double enough = 0.2;
    const auto* const controller = is_in_raid() ? controller_of_room() : nullptr;
    const player* const who = local_player();
    if (!controller || !who || &gloom_around(who) != &under_the_sky)
        return 1;
    double brightness = 1 - controller->darkness_seen();
    if (brightness >= enough)
        return 1;
    for (const glow& lit : lights_now(*who))
        brightness += brightness_at(lit, place);
    return std::min(1.0, brightness / enough);
}

double share_of_sun_now()
{
    const light_controller* const controller = controller_of_room();
    return controller ? controller->clear_sky_now : 0;
}

void light_controller::on_step()
{
    const double of_weather = settings_get(setting::fog_rain) ? weather_get_darkness(weather_get_weather_now()) : 0;
    const double of_hour = darkness_at(time_get_hours_fraction());
    darkness_now = mix(darkness_now, std::clamp(of_hour + of_weather, 0.0, 1.0), easing);
    clear_sky_now = mix(clear_sky_now, share_of_clear_sky(weather_get_weather_now()), easing);
}

double light_controller::darkness_seen() const
{
    const player* who = local_player();
    double darkness = is_inside_bunker() ? bunker_darkness : darkness_now;
    if (who && is_indoors(who->position()))
        darkness = darkness_in_interior(*raid_map(), who->position(), darkness);
    if (night_vision_in_use())
        darkness = 1;
    if (is_nightowl())
        darkness *= nightowl("nighttime_reduction");
    return std::clamp(darkness, 0.0, 1.0);
}

void light_controller::draw_darkness(double darkness) const
{
    const player* who = local_player();
    const gloom& place = gloom_around(who);
    std::vector<glow> glows;
    add_lights(glows, camera_view());
    add_crystals(glows);
    if (!night_vision_in_use()) {  // in which they would glare like lamps
        if (&place == &under_the_sky)
            add_night_life(glows, clear_sky_now);
        add_foxfire(glows);
        add_shining_ground(glows);
        add_grenades(glows);
    }
    add_house_lights(glows);
    if (who) {
        add_weapon_torches(glows, *who);
        if (night_vision_in_use())
            add_night_vision(glows, *who);
        else
            add_halo(glows, *who);
    }
    if (!night_vision_in_use())
        add_stray_light(glows);
    const double moonlight =
        &place == &under_the_sky ? mix(moon_behind_clouds, full_moon, clear_sky_now) * darkness * darkness : 0;
    paint_view(surface_light_, [&] { paint_darkness(glows, hidden_share(place, darkness), moonlight); });
    paint_view(surface_shine_, [&] { paint_shine(glows); });
    lay_over_view(surface_light_, blending::filter);
    const double on_snow = 1 - 0.6 * snow_in_view();                        // or the light of a torch would bleach it
    for (double left = place.shine * darkness * on_snow; left > 0; --left)  // each pass can at most double the brightness
        lay_over_view(surface_shine_, blending::brighten, std::min(left, 1.0));
    if (place.fill != black) {  // the fill grows with the darkness, so that the twilight stays clear
        paint_view(surface_shine_, [&] { paint_fill(surface_light_, place.fill, darkness); });
        lay_over_view(surface_shine_, blending::normal);
    }
    if (!night_vision_in_use())
        draw_lenses(glows, darkness);
    if (&place == &under_the_sky && !night_vision_in_use())
        draw_fireflies(clear_sky_now * darkness);
}

void light_controller::on_draw() const
{
    if (raid_is_being_built())
        return;
    const draw_scope scope;
    drawing().depth_test = false;  // light falls on everything, and is drawn much faster so
    const player* who = local_player();
    const double sunshine = clear_sky_now * (1 - darkness_at(time_get_hours_fraction()));
    if (sunshine > too_faint_to_see && is_in_raid() && who && !is_indoors(who->position()))
        draw_cloud_shadows(sunshine, darkness_now);
    if (const double darkness = darkness_seen(); darkness > too_faint_to_see)
        draw_darkness(darkness);
    if (const double daylight = 1 - darkness_at(time_get_hours_fraction());
        daylight > too_faint_to_see && map_is(area_id::power_plant) && who && !is_indoors(who->position()))
        draw_breaks_in_clouds(daylight);
    if (!who || who->state != player_state::move || who->arms_holder || night_vision_in_use())  // as their rays are drawn
        return;
    for (int attachment = 0; attachment < std::ssize(who->laser_container_array[0]); ++attachment)
        if (const auto ray = laser_ray_of(*who, attachment))
            draw_laser_glow(*ray);
}
