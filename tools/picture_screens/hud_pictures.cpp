/*
 * Drives one running game through a single continuous session and saves a picture at each stop of
 * the HUD and the PDA. The stages hand their state on: the first starts a new game and arms the
 * player, the second takes him into the forest, and the later ones go on in that raid with
 * whatever he then carries. A stage sets values or feeds input, then steps the game so that the
 * change is drawn before the picture is saved. Calling the stages in another order would leave
 * them without the weapon or the raid they build on.
 */
#include "hud_pictures.h"

#include "engine/input/input_feed.h"
#include "environment/weather/forecast.h"
#include "game_ui/hud/overlays.h"
#include "game_ui/hud/screen_space.h"
#include "game_ui/hud/speech_text.h"
#include "game_ui/minimap/markers.h"
#include "gunnery.h"
#include "inventory/containers/container.h"
#include "inventory/inventory.h"
#include "npc/actors/npc.h"
#include "player/injectors.h"
#include "player/interact/screen_actions.h"
#include "player/loadout.h"
#include "player/player.h"
#include "tour.h"
#include "ui/layers.h"
#include "world/families.h"
#include "worldgen/objects/hub_places.h"

namespace {

struct hud_tour {
    void take(const char* name, int frames = 10)
    {
        game.step(frames);
        save_screenshot(folder + "/hud_" + name + ".png");
    }

    void aim(point gui) { game.aim_at(gui_space_to_world_space(gui)); }

    void bunker();
    void raid();
    void with_pad();
    void pda();
    void dying();

    // Both are borrowed, so the caller's game and string have to outlive the tour.
    running_game& game;
    const std::string& folder;
};

void hud_tour::bunker()
{
    // go_to leaves the new game paused, so it is resumed before the player is equipped.
    go_to(game, tour_start::pause);
    game.choose("resume");
    arm_player("ak_74u_1");
    inventory_add_item("bandage", 1, 100, key("quick slot 1"));
    inventory_add_item("injector1", 1, 100, key("quick slot 2"));
    inventory_add_item("grenade_f1", 1, 100, key("quick slot 4"));
    inventory_add_item("ammo_545x39_sub", 30);
    take("bunker", 60);
    player_action_teleport_to_npc();
    take("quick_move");
    game.choose("Shooting Range");
    take("range", 60);
    local_player()->fatigue = 20;
    uiDefaultOnion().LayerAddTop("ZU_vuvudad/ui/sleep.ui");
    // The sleep screen was laid on top directly, so the player's state is set separately to go
    // with it.
    player_set_local_state(player_state::sleep);
    take("sleep");
    game.choose("cancel");
}

void hud_tour::raid()
{
    go_on_raid(game);
    // Clearing has to wait until go_on_raid is done, as that makes the map and returns when the
    // player can move.
    destroy_all(family::npc_parent, farewell::quiet);
    game.step(2);
    destroy_all(kind_by_name("train"));
    aim({330, 100});
    take("healthy", 60);

    // Two equal bandages, the first marked as looted, so that one picture can show both states.
    container_drop_at_feet(class_loot("bandage", 1))->already_looted = true;
    container_drop_at_feet(class_loot("bandage", 1));
    aim({112, 14});
    take("prompts");
}

void hud_tour::with_pad()
{
    feed_pad(0, true);
    game.press(pad_button::down);
    game.press(pad_button::down);
    take("pad");
    // Both axes at -0.7 push the stick diagonally by about 0.99, the root of 0.49 + 0.49. It is
    // centred two frames before the shoulder is let go, so the release is seen with the stick at
    // rest.
    for (const pad_button shoulder : {pad_button::left_shoulder, pad_button::right_shoulder}) {
        feed_pad_button(0, shoulder, true);
        feed_pad_axis(0, pad_axis::left_x, -0.7);
        feed_pad_axis(0, pad_axis::left_y, -0.7);
        take(shoulder == pad_button::left_shoulder ? "radial_left" : "radial_right");
        feed_pad_axis(0, pad_axis::left_x, 0);
        feed_pad_axis(0, pad_axis::left_y, 0);
        game.step(2);
        feed_pad_button(0, shoulder, false);
        game.step(2);
    }
    game.press(pad_button::right);
    take("pda_map_pad");
    game.press(pad_button::east);
    take("pda_status_pad");
    game.press(pad_button::east);
}

void hud_tour::pda()
{
    constexpr int air_drop = 3;
    // Markers are placed in cells of 16 world units: a player at x 3200 is in cell 200, and the
    // marker goes to cell 150, 800 units to his left.
    const point cell = local_player()->position() * (1.0 / 16);
    minimap_add_interesting_marker(cell.x - 50, cell.y - 30, air_drop);
    game.press('Q');
    player_action_open_minimap();
    game.point_at(point{700, 400});
    feed_button(buttons::right, true);
    game.step(2);
    feed_button(buttons::right, false);
    take("pda_map");
    // The scroll box belongs to the open map page, so this comes before the change to the tasks.
    game.find("minimap scroll box")->Set(key("scrollY"), 2000);
    take("pda_map_south");
    game.choose("pda.page.tasks");
    take("pda_tasks");
    game.choose("close");
    // Set while the PDA is closed, so that its pages open with the kit already built.
    weather().kit_built = true;
    player_action_open_pda();
    game.choose("pda.page.weather");
    take("pda_weather");
    game.choose("close");
}

void hud_tour::dying()
{
    player& who = *local_player();
    inventory_add_item("armor_killa", 1);
    inventory_add_item("armor_loner_3", 3);
    dress_player("armor_loner_1").set_durability(45);
    player_loadout_set_durability(who.weapon_slot_now, 15);
    player_loadout_set_ammo(who.weapon_slot_now, 4);
    who.stamina = 10;
    aim({168, 14});
    take("overloaded", 40);

    injector_start("injector1");
    player_loadout_set_jammed(who.weapon_slot_now, true);
    // Set only after the picture of the load, which would show them too. The game runs on for 30
    // frames before the next picture, so the figures in it may have moved from these.
    who.hp = 22;
    who.wound = 20;
    who.bleed = 2.4;
    who.fatigue = -30;
    who.energy = 50;
    who.thirst = 10;
    who.radiation_accumulata = 1.5;
    show_flesh_hit();
    aim({380, 170});
    take("dying", 30);
    player_action_open_pda();
    take("pda_status");
    game.choose("close");
}

}

void take_the_hud(running_game& game, const std::string& folder)
{
    hud_tour tour{game, folder};
    tour.bunker();
    tour.raid();
    tour.with_pad();
    tour.pda();
    tour.dying();
}
