#include "combat/weapons/weapon_in_hand.h"
#include "core/find.h"
#include "engine/world/camera.h"
#include "foundation/settings.h"
#include "game_ui/aim_cursor.h"
#include "game_ui/hud/radial_menu.h"
#include "game_ui/hud/screen_space.h"
#include "game_ui/hud/speech_text.h"
#include "inventory/containers/container.h"
#include "inventory/inventory.h"
#include "items/item_getters.h"
#include "items/mod_container.h"
#include "items/weapons.h"
#include "played_room.h"
#include "player/loadout.h"
#include "world/room_services.h"
#include "worldgen/objects/extraction_point.h"
#include "worldgen/objects/hub_places.h"

#include <doctest/doctest.h>

constexpr int heard_through_walls = 319;  // the number of a line that somebody out of sight can say

TEST_CASE_FIXTURE(yard, "a laser's glow goes out with its ray while the player looks at the weapon")
{
    const ref<record> mods = arm_player("akm").mods();
    loot_mod_cont_set(*mods, key("handguard"), "mod_ak74_handguard_2_b");
    loot_mod_cont_set(*mods, key("att_1"), "mod_laser_rosso");
    press('L');
    step(2);
    CHECK(was_drawn("s_glow_laser"));
    player_action_weapon_closeup();
    step(60);
    CHECK_FALSE(was_drawn("s_glow_laser"));
}

TEST_CASE_FIXTURE(yard, "the HUD counts the rounds and shows the quick slots that hold something")
{
    empty_inventory();
    arm_player("ak_74u_1").set_ammo_quantity(12);
    inventory_add_item("bandage", 1, 100, key("quick slot 2"));
    step(2);
    CHECK(count_drawn("s_ammo_counter_small", 0) == 12);
    CHECK(count_drawn("s_ammo_counter_small", 1) == 18);
    CHECK(count_drawn("s_hud_quickbar_slot", 0) == 1);

    step(90);
    feed_button(buttons::left, true);
    CHECK(until([] { return was_drawn("s_ammo_counter_fired_small"); }, 30));

    const std::string kind_of_round = sprite_name(item_get_sprite_inv(item_weapon_get_ammo("ak_74u_1")));
    CHECK(was_drawn(kind_of_round));
    settings_set("show_ammo_icon", false);
    settings_set("show_quickbar", false);
    step();
    CHECK_FALSE(was_drawn(kind_of_round));
    CHECK_FALSE(was_drawn("s_hud_quickbar_slot"));
}

TEST_CASE_FIXTURE(yard, "worn gear is warned of by bands, and its icon tells what the wear does")
{
    const loot gun = arm_player("ak_74u_1");
    const auto icon_at = [&](double durability) {
        gun.set_durability(durability);
        move_cursor_screen({170, 14});
        step(2);
        const drawn* icon = find_drawn("s_status_weapon");
        return icon ? icon->tint : 0;
    };
    CHECK(icon_at(50) == 0);
    CHECK(icon_at(49.9) == rgb(255, 220, 25));
    CHECK(was_drawn("Weapon worn (49%)"));
    CHECK(was_drawn("Jams: 1.0% of shots"));
    CHECK(icon_at(20) == rgb(255, 144, 18));
    CHECK(icon_at(19) == rgb(224, 48, 48));
    settings_set("show_durability", false);
    CHECK(icon_at(19) == 0);
}

TEST_CASE_FIXTURE(yard, "a load that slows or stops the player is warned of")
{
    empty_inventory();
    inventory_add_item("rope", 1);
    const auto warns_at = [&](double above_limit, std::string_view words) {
        inventory_find_loot(placement::grid).set_quantity((local_player()->max_weight + above_limit) / item_get_weight("rope"));
        step(31);
        move_cursor_screen({170, 14});
        step();
        return was_drawn("s_status_overloaded") && find_drawn(words);
    };
    CHECK_FALSE(warns_at(-1, ""));
    CHECK(warns_at(1, "too heavy to run"));
    CHECK(warns_at(6, "too heavy to walk"));
}

TEST_CASE_FIXTURE(yard, "a wound keeps the health bar from its end; bleeding is counted and reddens the screen")
{
    local_player()->hp = 1000;
    step(2);
    CHECK(count_drawn("s_hp_bar", 1) == 4);  // the fills of health and breath, and the end of each
    local_player()->wound = 10;
    step(2);
    CHECK(count_drawn("s_hp_bar", 1) == 3);

    for (const auto& [bleed, alpha] : {std::pair{0.15, 0.0}, {0.5, 0.3}, {1.5, 0.6}, {2.5, 0.85}}) {
        local_player()->bleed = bleed;
        step();
        CHECK(was_drawn(to_text(std::ceil(bleed))));
        CHECK((was_drawn("s_hud_bleed") ? find_drawn("s_hud_bleed")->alpha : 0) == alpha);
    }
}

TEST_CASE_FIXTURE(empty_forest, "prompts name what is in reach, and make way for what is said")
{
    remove_speech_texts(*local_player());
    container_drop_at_feet(class_loot("bandage", 1));
    step(3);
    CHECK(find_drawn("[F] "));
    CHECK_FALSE(was_drawn("s_hud_selector"));
    container_drop_at_feet(class_loot("bandage", 1));
    step(3);
    CHECK(was_drawn("s_hud_selector"));

    draw_npc_text(put_target(local_player()->position() + point{-70, 0}), 188)->say("Long words reach far over to the player");
    step(80);
    CHECK(find_drawn("[F] ")->position.y > find_drawn("Long words")->position.y + 20);

    draw_npc_text(*local_player(), 31)->say("Words of one's own");
    step();
    CHECK_FALSE(find_drawn("[F] "));
    arm_player("ak_74u_1");
    inventory_add_item("ammo_545x39_sub", 30);
    press('Y');
    step(20);
    const std::string cartridges = item_get_name("ammo_545x39_sub") + " (30)";
    REQUIRE(find_drawn(cartridges));
    CHECK(find_drawn(cartridges)->position.y > find_drawn("Words")->position.y + 20);
}

TEST_CASE_FIXTURE(
    empty_forest, "what is offered makes way once for those who talk beside the player, and doesn't jump back and forth")
{
    bool goes_up = false;
    SUBCASE("below him") {}
    SUBCASE("above the words, when he stands low in the view") { goes_up = true; }
    settings_set("display_ftue", false);  // a hint would be said as well
    aim_at(gui_space_to_world_space({240, goes_up ? 4.0 : 135.0}));
    step(60);
    remove_speech_texts(*local_player());
    for (int i = 0; i < 4; ++i)
        container_drop_at_feet(class_loot("bandage", 1));
    npc& talker = put_target(local_player()->position() + point{-20, 0});
    const auto place_while = [&](bool talks) {
        remove_speech_texts(talker);
        if (talks)
            draw_npc_text(talker, 188)->say("Words that reach over to the player");
        step(20);
        const drawn* const offer = find_drawn("[F] ");
        REQUIRE(offer);
        return std::round(offer->position.y);
    };
    const double usual = place_while(false), beside_words = place_while(true);
    CHECK((goes_up ? beside_words < usual : beside_words > usual));
    for (const bool talks : {false, true, false})
        CHECK(place_while(talks) == beside_words);
    for (const double away : {20, -20}) {
        local_player()->move_by(away, 0);
        step(5);
    }
    CHECK(place_while(false) == usual);  // who comes back sees them in their usual place
}

TEST_CASE_FIXTURE(empty_forest, "of several things that are offered in the same words, a frame shows the one that is meant")
{
    const auto frame = [] {
        const drawn* found = find_in(recorded(), "outline", &drawn::name);
        return found ? found->area : rectangle{};
    };
    remove_speech_texts(*local_player());
    container_drop_at_feet(class_loot("bandage", 1));
    step(3);
    CHECK(frame().width() == 0);
    local_player()->set_position(local_player()->position() + point{12, 0});
    container_drop_at_feet(class_loot("bandage", 1));
    for (const double wheel : {0, 1, -1}) {
        feed_wheel(wheel);
        step(3);
        const interaction_offer& offered = this_room().interactions;
        REQUIRE(offered.list.size() == 2);
        const instance& meant = *find_instance(offered.list[std::size_t(offered.selected)].target);
        CHECK(distance(frame().centre(), world_space_to_gui_space(meant.bounding_box().centre())) < 2);
    }
}

TEST_CASE_FIXTURE(empty_forest, "of more things in reach than the view has room for, the chosen one is always named in sight")
{
    constexpr int bodies_of_a_nest = 15;
    remove_speech_texts(*local_player());
    for (int i = 0; i < bodies_of_a_nest; ++i)
        container_drop_at_feet(class_loot("bandage", 1));
    step(3);
    const auto names_it_in_sight = [] {
        const drawn* const pointer = find_drawn("s_hud_selector");
        return pointer && pointer->area.top >= 0 && pointer->area.bottom <= hud_height;
    };
    for (int chosen = 0; chosen < bodies_of_a_nest; ++chosen) {
        CAPTURE(chosen);
        REQUIRE(this_room().interactions.selected == chosen);
        CHECK(names_it_in_sight());
        feed_wheel(1);
        step(3);
    }
    loot_mod_cont_set(*arm_player("mosin").mods(), key("scope"), "mod_scope_leupold");
    feed_button(buttons::right, true);
    move_cursor_screen({hud_width / 2, hud_height - 1});
    step(60);
    REQUIRE(world_space_to_gui_space(local_player()->position()).y < 1);
    CHECK(names_it_in_sight());
}

TEST_CASE_FIXTURE(empty_forest, "news of a reload and of a jam doesn't lie over the words of whoever stands beside the player")
{
    remove_speech_texts(*local_player());
    arm_player("ak_74u_1");
    draw_npc_text(put_target(local_player()->position() + point{14, 4}), 6)->say("The doctor will like these.");
    step(40);
    const auto is_beside_words = [](const char* news) {
        const drawn *const label = find_drawn(news), *const words = find_drawn("The doctor");
        REQUIRE((label && words));
        return !label->area.overlaps(words->area);
    };
    local_player()->reloading = true;
    step();
    CHECK(is_beside_words("Reloading"));
    local_player()->reloading = false;
    player_loadout_set_jammed(local_player()->weapon_slot_now, true);
    step();
    CHECK(is_beside_words("Clear the jam"));
}

TEST_CASE_FIXTURE(empty_forest, "neither words nor a list of cartridges hide behind the bars or the quick slots")
{
    const auto is_readable = [](const std::string& text) {
        const drawn* const line = find_drawn(text);
        return line && !line->area.overlaps(vitals_area) && !line->area.overlaps(quickbar_area);
    };
    const auto is_readable_at = [&](const rectangle& panel) {
        const handle<npc> speaker = &put_target(gui_space_to_world_space(panel.centre() + point{0, 20}));
        draw_npc_text(*speaker.active(), heard_through_walls)->say("From the edge");
        step(40);
        const bool readable = is_readable("From the edge");
        destroy(*speaker.active(), farewell::quiet);
        return readable;
    };
    CHECK(is_readable_at(vitals_area));
    CHECK(is_readable_at(quickbar_area));
    settings_set("show_quickbar", false);
    CHECK_FALSE(is_readable_at(quickbar_area));  // nothing is there to make way for
    settings_set("show_quickbar", true);

    arm_player("ak_74u_1");
    const char* const kinds[] = {"ammo_545x39_sub", "ammo_545x39_hp", "ammo_545x39_bp", "ammo_545x39_bt"};
    for (const char* kind : kinds)
        inventory_add_item(kind, 30);
    aim_at(gui_space_to_world_space({240, 4}));  // so the player stands low in the view
    step(60);
    speech_text& own = *draw_npc_text(*local_player(), 31);
    own.say("Words of one's own");
    press('Y');
    step(20);
    for (const char* kind : kinds) {
        const std::string line = item_get_name(kind) + " (30)";
        CAPTURE(line);
        REQUIRE(is_readable(line));
        CHECK_FALSE(find_drawn(line)->area.overlaps(own.place_in_gui()));
    }
}

TEST_CASE_FIXTURE(empty_forest, "what is said at the edges of the view can be read in full, also beside the column of rounds")
{
    constexpr std::string_view words = "I'll get him from behind.";
    arm_player("ak_74u_1");
    for (const point edge : {point{4, 200}, {hud_width - 4, 200}, {-30, 200}, {hud_width + 30, 200}, {hud_width - 4, 4}}) {
        CAPTURE(edge.x);
        CAPTURE(edge.y);
        const handle<npc> speaker = &put_target(gui_space_to_world_space(edge));
        draw_npc_text(*speaker.active(), heard_through_walls)->say(std::string(words));
        step(80);
        const drawn *const line = find_drawn(words), *const round = find_drawn("s_ammo_counter_small");
        REQUIRE((line && round));
        CHECK(line->area.left >= round->area.right);
        CHECK(line->area.right <= hud_width);
        CHECK(line->area.top >= 0);
        destroy(*speaker.active(), farewell::quiet);
    }
}

TEST_CASE_FIXTURE(empty_forest, "the player's own words stay in the view while he looks far up or down through a scope and walks")
{
    constexpr int no_key = 31, hint_below_him = 220;
    loot_mod_cont_set(*arm_player("mosin").mods(), key("scope"), "mod_scope_leupold");
    feed_button(buttons::right, true);
    for (const double looks_at : {1.0, hud_height - 1}) {
        CAPTURE(looks_at);
        move_cursor_screen({hud_width / 2, looks_at});
        step(60);
        for (const int way : {'W', 'S'}) {
            feed_key(way, true);
            for (const int text : {no_key, hint_below_him}) {
                draw_npc_text(*local_player(), text)->say("Words of one's own");
                step(20);
                const drawn* const line = find_drawn("Words");
                REQUIRE(line);
                CHECK((line->area.top >= 0 && line->area.bottom <= hud_height));
            }
            feed_key(way, false);
        }
    }
}

TEST_CASE_FIXTURE(empty_forest, "the countdown of an exit stays in sight, and so does what is said and offered there")
{
    container_drop_at_feet(class_loot("bandage", 1));
    create(extraction_point_kind, local_player()->position());
    const auto is_beside_countdown = [](const char* text) {
        const drawn *const line = find_drawn(text), *const countdown = find_drawn("Leaving in");
        REQUIRE((line && countdown));
        return !line->area.overlaps(countdown->area);
    };
    for (const double aimed_at : {170, 200}) {
        aim_at(gui_space_to_world_space({240, aimed_at}));
        remove_speech_texts(*local_player());
        step(30);
        CHECK(is_beside_countdown("[F] Loot"));
        draw_npc_text(*local_player(), 31)->say("Words of one's own");
        step(40);
        CHECK(is_beside_countdown("Words of"));
    }

    // A long list high in the view has no room above the words.
    for (int i = 0; i < 3; ++i)
        container_drop_at_feet(class_loot("bandage", 1));
    aim_at(gui_space_to_world_space({240, 266}));
    step(40);
    speech_text& own = *draw_npc_text(*local_player(), 31);
    own.say("Words of one's own");
    own.suppress_prompts = false;
    step(10);
    int offers = 0;
    for (const drawn& line : recorded()) {
        if (!line.name.starts_with("[F] "))
            continue;
        ++offers;
        CHECK(line.area.top >= vitals_area.bottom);
        CHECK_FALSE(line.area.overlaps(own.place_in_gui()));
    }
    CHECK(offers == 4);
}

TEST_CASE_FIXTURE(map_survey, "the bunker points to its people, but not to closed wings and not in the shooting range")
{
    settings_set("display_ftue", false);  // a pin gives way to a hint
    record_drawing(true);
    step(30);
    teleport_to("Stash");
    step(120);
    for (const char* name : {"Barman", "Doctor", "Networker", "Train"})
        CHECK(was_drawn(name));
    CHECK_FALSE(was_drawn("Green Army"));
    aim_at(local_player()->position() - point{400, 0});  // brings the edge near, where the pins stand close
    step(120);
    for (const drawn& pin : recorded())
        if (pin.name == "s_minimap_marker")
            CHECK(distance(pin.position, find_drawn("Doctor")->position) > 14);
    teleport_to("Barman");
    step(60);
    REQUIRE(find_drawn("Train"));
    CHECK(find_drawn("Train")->position.y < 135);  // the door to the yard is in the north
    teleport_to("Conductor");
    step(30);
    CHECK(count_drawn("s_minimap_marker", 0) == 0);  // it makes way for the offer to talk
    local_player()->move_by(-40, 0);
    step(30);
    CHECK(count_drawn("s_minimap_marker", 0) == 1);
    aim_at(local_player()->position() + point{160, 0});
    create_radial_menu({});
    step(60);
    REQUIRE(radial_menu_is_open());
    CHECK_FALSE(was_drawn("s_minimap_marker"));  // it would lie over the menu's pictures
    destroy_all(kind_by_name("radial_menu"));
    settings_set("display_npc_marker", false);
    step();
    CHECK_FALSE(was_drawn("s_minimap_marker"));
    settings_set("display_npc_marker", true);
    teleport_to("Shooting Range");
    step(30);
    CHECK_FALSE(was_drawn("s_minimap_marker"));
    record_drawing(false);
}

TEST_CASE_FIXTURE(map_survey, "a stuck player is told the way out for the device in hand, and no pin covers the advice")
{
    settings_set("display_ftue", false);
    record_drawing(true);
    step(30);
    teleport_to("Stash");
    step(120);
    REQUIRE(was_drawn("Doctor"));
    create(family::solid, local_player()->position() - point{8, 8}, 0);
    step(2);
    CHECK(find_drawn("Ctrl"));
    CHECK_FALSE(was_drawn("Doctor"));

    feed_pad(0, true);
    press(pad_button::up);
    CHECK(find_drawn("left stick"));
    CHECK_FALSE(find_drawn("Ctrl"));
    for (int flick = 0; flick < 8 && find_drawn("left stick"); ++flick)
        for (const double tilt : {1, 0}) {
            feed_pad_axis(0, pad_axis::left_y, tilt);
            step(3);
        }
    CHECK_FALSE(find_drawn("left stick"));
    CHECK(was_drawn("Doctor"));
    record_drawing(false);
}

TEST_CASE("a ray leaves the view at the margin")
{
    const rectangle view{100, 100, 580, 370};
    CHECK(distance(clip_to_view_edge({300, 200}, {300, -900}, view, 16), {300, 116}) < 0.01);
    CHECK(distance(clip_to_view_edge({340, 235}, {1340, 335}, view, 16), {564, 257.4}) < 0.01);
}
