/*
 * Checks where light comes from, how long it lasts and what it lets the player see. Lights are
 * created bare, by their bearers or by the map, and after a counted number of frames the tests
 * read their scale, their position or whether they still exist. Darkness is read through the light
 * controller, which combines the hour with the light level of interiors. What reaches the screen
 * is judged from recorded draw calls, so recording has to be on before the frame in question is
 * stepped.
 */
#include "combat/weapons/weapon_lights.h"
#include "engine/audio/audio.h"
#include "engine/graphics/recording.h"
#include "engine/world/scenery.h"
#include "engine/world/sleep.h"
#include "environment/effects/blood.h"
#include "environment/hazards/anomalies.h"
#include "environment/light/colour_parameters.h"
#include "environment/light/fog_of_war.h"
#include "environment/light/holiday_lights.h"
#include "environment/light/light_controller.h"
#include "environment/light/scenery_light.h"
#include "environment/light/static_shadows.h"
#include "foundation/settings.h"
#include "inventory/inventory.h"
#include "npc/actors/npc.h"
#include "player/equipment.h"
#include "scene.h"
#include "world/room_services.h"
#include "zone.h"

namespace {

constexpr const char* lamp_yard = R"(
    ..........
    ..P....a..
    ..........)";

// The cast to a reference throws when the kind is no light, so a wrong name ends the test here.
light& put_light(const scene& room, const char* kind) { return dynamic_cast<light&>(room.put(kind, 'a')); }

}

TEST_CASE("lights live as long as their kind says, or as their bearer")
{
    scene room(lamp_yard);
    // The list holds ids instead of references, because an id can still be asked about after its
    // light is gone.
    const std::pair<instance_id, int> lives[] = {{create_light("weapon_shoot", {}), 5}, {put_light(room, "light_flashbang"), 10},
        {put_light(room, "light_electric_spark"), 15}, {put_light(room, "light_wraith_fire_dead"), 120},
        {put_light(room, "light_wraith_fire"), 1}};
    const light& fire = create_light("fire_barrel", {});
    // An id without an entry still gives a light, one with scale 0, and not a failure.
    const light& unknown = create_light("will-o'-the-wisp", {});
    for (int frame = 1; frame <= 120; ++frame) {
        room.step();
        // Exact to the frame: a life of 15 means the light is there after 14 steps and gone after
        // the 15th.
        for (const auto& [id, life] : lives)
            REQUIRE(is_gone(id) == (frame >= life));
        // The barrel's fire flickers within a tenth of full scale and has to outlast the whole
        // loop.
        REQUIRE(std::abs(fire.scale - 1) < 0.1001);
    }
    CHECK(unknown.scale == 0);

    instance& bearer = room.put("solid", 'a');
    bearer.alpha = 0.5;
    auto& torch = create_as<light_enemy_torch>(kind_by_name("light_enemy_torch"), {});
    // Taken while the torch lives; its reference can't be used after it goes with its bearer.
    const instance_id torch_id = torch;
    torch.id_linked = bearer;
    room.step(2);
    // The torch fades with its bearer: three quarters of the alpha of 0.5.
    CHECK(torch.scale == 0.375);
    CHECK(torch.position() == bearer.position());
    destroy(bearer);
    room.step();
    CHECK(is_gone(torch_id));
}

TEST_CASE("a wraith that jumps out of a wall keeps its light, and takes it along when it dies")
{
    scene room(lamp_yard);
    for (const auto& [kind, shine] :
        {std::pair("enemy_anomaly_fire", "light_wraith_fire"), {"enemy_anomaly_electric", "light_wraith_electricity"}}) {
        instance& wraith = room.put(kind, 'a');
        room.step(2);
        // A jump of 64 px at once, much farther than a step. The light has to be back within 4 px
        // of the wraith two frames later.
        wraith.move_by(-64, 0);
        room.step(2);
        const instance* const glow = first(kind_by_name(shine));
        REQUIRE(glow);
        CHECK(distance(glow->position(), wraith.position()) < 4);
        as_npc(&wraith)->hp = 0;
        room.step();
        CHECK(count(kind_by_name(shine)) == 1);  // the light of its death takes a frame
        room.step();
        CHECK(count(kind_by_name(shine)) == 0);
    }
}

TEST_CASE("the two chains of holiday lights take turns")
{
    scene room(lamp_yard);
    const light &one = put_light(room, "light_natale_1"), &two = put_light(room, "light_natale_2");
    room.step(3);
    // Before the chains are switched on, both stay dark.
    CHECK(one.scale + two.scale == 0);
    // Each row gives the mode, the frames since the restart and the first chain's scale. Mode 1
    // switches hard: full after 4 frames, dark after 5, full again by 11. Mode 2 fades by 0.2 a
    // frame: 0.4 after 2, full after 5, dark after 10. The second chain has the rest to 1.
    for (const auto& [mode, frames, first] :
        {std::tuple{1, 4, 1.0}, {1, 5, 0.0}, {1, 11, 1.0}, {2, 2, 0.4}, {2, 5, 1.0}, {2, 10, 0.0}}) {
        luci_natale() = {.built = true, .on = true, .mode = mode, .timer = 0};
        // The state is shared between tests and rows, so each row sets it whole and restarts the
        // lights to begin at frame 0.
        luci_natale_restart();
        room.step(frames);
        CHECK(one.scale == doctest::Approx(first));
        CHECK(two.scale == doctest::Approx(1 - first));
    }
}

TEST_CASE_FIXTURE(zone, "holiday lights keep taking turns when some were out of the player's reach for a while")
{
    enum { alternating = 1 };
    luci_natale() = {.built = true, .on = true, .mode = alternating, .timer = 3};
    luci_natale_restart();
    constexpr point bar{600, 872}, east_of_some{1060, 850};
    // From the first place some lights are out of reach and miss their frames; the second brings
    // the player back to them. They have to fall in with the rest again.
    for (const point place : {east_of_some, bar}) {
        local_player()->set_position(place);
        step(137);
    }
    for (int frame = 0; frame < 90; ++frame) {
        step();
        // Indexed by the chain's number, 1 or 2; slot 0 stays unused.
        double lit[3] = {};
        for (const instance& chain : each(kind_by_name("light_natale_parent"))) {
            const auto& lights = dynamic_cast<const light_natale&>(chain);
            lit[lights.luce_natale_numero] += lights.scale;
        }
        REQUIRE(lit[1] + lit[2] == 2);
        // With a sum of 2 and a product of 0, one chain has all the light and the other none, in
        // every frame.
        REQUIRE(lit[1] * lit[2] == 0);
    }
}

TEST_CASE_FIXTURE(zone, "the bunker has its own darkness, and interiors theirs")
{
    const auto darkness = [] { return first_as<light_controller>(kind_by_name("light_controller"))->darkness_seen(); };
    CHECK(darkness() == 0.7);
    go_on_raid();
    settings_set("fog rain", false);
    time_increment_minutes(9 * 60 + 20);
    step(500);
    const double dusk = darkness();
    // The clock starts at 10:00, so this is 19:20 plus about two and a half minutes for 500
    // frames. Dusk runs from 18 to 21 o'clock, and 1.375 of 3 hours gives 0.46.
    CHECK(dusk == doctest::Approx(0.46).epsilon(0.02));
    local_player()->set_y(raid_map_height() + 100);
    // Indoors the light level of the cell decides: 0 is full darkness, 1 the same as outside, 2
    // halfway between them, here about 0.73, and 3 fully lit.
    for (const auto& [level, expected] : {std::pair{0, 1.0}, {1, dusk}, {2, (1 + dusk) / 2}, {3, 0.0}}) {
        raid_map()->grid_light_indoor.clear(static_cast<worldgen::code>(level));
        CHECK(darkness() == expected);
    }
}

TEST_CASE_FIXTURE(zone, "at night only those are seen on whom light falls, and not by the beam of their own lamp")
{
    go_on_raid();
    const point bearer = local_player()->position() + point{200, 0};
    CHECK(share_seen_by_night(bearer) == 1);
    time_increment_minutes(13 * 60);
    // Sets full darkness at once, so that the expected shares are exact and don't depend on how
    // far the night has come.
    first_as<light_controller>(kind_by_name("light_controller"))->darkness_now = 1;
    CHECK(share_seen_by_night(bearer) == 0);

    create_light("enemy_torch", bearer).light_direction = 90;
    step(2);
    // The beam points up, where y gets smaller. Somebody 60 px ahead is seen; the bearer himself,
    // somebody behind him, beside the beam or 400 px ahead is not.
    const std::pair<point, double> places[] = {{{0, 0}, 0}, {{0, -60}, 1}, {{0, 60}, 0}, {{60, -20}, 0}, {{0, -400}, 0}};
    for (const auto& [away, seen] : places) {
        CAPTURE(away.x);
        CAPTURE(away.y);
        CHECK(share_seen_by_night(bearer + away) == seen);
    }
    create_light("fire_barrel", bearer + point{0, 40});
    step(2);
    CHECK(share_seen_by_night(bearer) == 1);

    point beside_crystal = local_player()->position() + point{-220, 60};
    // Walks right in steps of 10 px until a dark spot is found. It has to lie left of the torch
    // and the barrel, or their light could pass for that of the new crystal.
    while (share_seen_by_night(beside_crystal) > 0)  // the map has crystals of its own
        beside_crystal.x += 10;
    REQUIRE(beside_crystal.x < local_player()->x() + 200);
    add_scenery(create(kind_by_name("crystal_outcrop"), beside_crystal - point{30, 0}));
    step(1);
    CHECK(share_seen_by_night(beside_crystal) > 0.9);
}

TEST_CASE_FIXTURE(zone, "moonlight falls on what is tall under the sky, but not into houses")
{
    go_on_raid();
    player& who = *local_player();
    // The second pass moves the player down by the map's height, into the interiors, with the same
    // darkness and the same tree.
    for (const double down : {0.0, raid_map_height()}) {
        who.set_y(who.y() + down);
        camera_jump_to_player();
        first_as<light_controller>(kind_by_name("light_controller"))->darkness_now = 1;
        instance& tree = create(kind_by_name("tree"), {who.x() + 40, who.y()});
        tree.depth = -tree.y();
        record_drawing(true);
        step();
        const bool shines = std::ranges::count(recorded(), "shd_moonlight", &drawn::shader) > 0;
        CHECK(shines == (down == 0));
    }
    record_drawing(false);
}

TEST_CASE_FIXTURE(zone, "houses have light at their doors, and patches of fire and gas glow for as long as they last")
{
    const auto lights_of = [](std::string_view light_id) {
        int found = 0;
        // Lights far from the player sleep, so they are counted too, or most doorways could be
        // missed.
        for (instance& lamp : each(family::light, who::asleep_too))
            found += dynamic_cast<light&>(lamp).light_id.view() == light_id;
        return found;
    };
    go_on_raid();
    CHECK(lights_of("doorway") > 5);
    for (const auto& [patch, glow] : {std::pair{"anomaly_fire", "embers"}, {"anomaly_gas", "fumes"}}) {
        CAPTURE(patch);
        // The map may have such lights already, so only the difference counts. The patch lives 3
        // frames, and after 4 its glow has to be gone with it.
        const auto before = lights_of(glow);
        create_anomaly_emitter(kind_by_name(patch), local_player()->position(), 3);
        CHECK(lights_of(glow) == before + 1);
        step(4);
        CHECK(lights_of(glow) == before);
    }
}

TEST_CASE("a house shines before it wakes, so that puddles mirror it right behind a door")
{
    scene room(lamp_yard);
    const instance& house = room.put("city_block_cafe_2", 'a');
    const auto signs = [&] { return house_lights_around(square_around(house.position(), 300), &sprite_facts::signs).size(); };
    const std::size_t awake = signs();
    // Without a sign while awake, the comparison after falling asleep would prove nothing.
    REQUIRE(awake > 0);
    sleep(house);
    CHECK(signs() == awake);
}

TEST_CASE_FIXTURE(zone, "a carved pumpkin on the head laughs and throws its grin")
{
    inventory_add_item("headset_pumpkin", 1, 100, placement::headset);
    player_init_load_items();
    REQUIRE(player_action_toggle_headset());
    CHECK(is_playing(sound_by_name("snd_headset_pumpkin")));
    step(2);
    CHECK(dynamic_cast<const light*>(local_player()->torch_holder.living())->light_sprite == "s_glow_pumpkin");
}

TEST_CASE("the cone of view opens towards the aim, and is drawn on open ground too")
{
    scene room(lamp_yard);
    room.put("fog_setup", 'P');
    record_drawing(true);
    room.aim_at(room.place('a'));
    room.step(3);
    const view_cone& cone = field_of_view();
    // At 100 px ahead, 90 px to the side is inside and 110 px outside, so the cone opens about 45
    // degrees to either side of the aim.
    CHECK(point_in_triangle(room.place('P') + point{100, 90}, room.place('P'), cone.corner_1, cone.corner_2));
    CHECK_FALSE(point_in_triangle(room.place('P') + point{100, 110}, room.place('P'), cone.corner_1, cone.corner_2));
    CHECK(was_drawn("s_glow_fow"));
    settings_set("fog of war", false);
    room.step(60);
    CHECK_FALSE(was_drawn("s_glow_fow"));
    record_drawing(false);
}

TEST_CASE("a colour parameter reaches its goal exactly, also when the goal changes on the way")
{
    pp_colour saturation;
    saturation.change(0.8, 4);
    saturation.update();
    // From 1 to 0.8 in 4 frames is 0.05 a frame, so one update leaves 0.95.
    CHECK(saturation.value == doctest::Approx(0.95));
    saturation.change(0.1, 3);
    for (int frame = 0; frame < 5; ++frame)
        saturation.update();
    // Compared without tolerance: the last step has to land on the goal itself, and the two
    // updates beyond the third may not overshoot it.
    CHECK(saturation.value == 0.1);
}

TEST_CASE("drops of blood end as stains")
{
    scene room(lamp_yard);
    part_create_blood(room.place('a'), 0, 360, 7);
    room.step(300);
    CHECK(this_room().debris_decal_map->count() == 7);
    CHECK_FALSE(exists(kind_by_name("blood")));
}

TEST_CASE_FIXTURE(zone, "a mod's solid, which may move and go, leaves no shadow on the floor")
{
    instance& cart = create(kind_by_name("mod_generic_solid"), local_player()->position() + point{40, 0});
    cart.set_sprite("s_truck");
    cart.visible = true;
    repaint_static_shadows();
    record_drawing(true);
    step();
    // A call with a target paints onto a surface and not straight to the screen, which is how the
    // shadows are told from the truck itself.
    const auto is_shadow = [](const drawn& call) { return call.target && call.kind == drawn::what::sprite; };
    // Some shadows have to be painted at all, or the next check would pass for nothing.
    CHECK(std::ranges::any_of(recorded(), is_shadow));
    CHECK(std::ranges::none_of(recorded(), [&](const drawn& call) { return is_shadow(call) && call.name == "s_truck"; }));
    record_drawing(false);
}
