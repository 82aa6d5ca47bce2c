// picture_inventory FOLDER [WIDTH], run in content/: a picture of every inventory screen, empty and full.

#include "looter.h"

#include "core/files.h"
#include "engine/input/input_feed.h"
#include "inventory/containers/container.h"
#include "inventory/inventory.h"
#include "inventory/stash_pages.h"
#include "items/weapon_modding.h"
#include "player/player.h"

#include <iostream>

// Walks one player through the inventory screens and saves a PNG of each into the folder. The bag
// and the stash are pictured empty first; then the player is dressed and the bag filled for the
// body, the stash, its tooltips, menus and the pad. Steps build on each other, as the screens stay
// open between pictures and the stacks given early are pointed at later. At the end the game's log
// goes to standard output.
int main(int count, char** words)
{
    if (count < 2) {
        std::cerr << "picture_inventory FOLDER [WIDTH]\n";
        return 2;
    }
    const std::string folder = words[1];
    const int width = count > 2 ? std::atoi(words[2]) : 1920;
    create_folder(folder);
    looter game(display_mode::headless);
    set_window_fullscreen(false);
    // The window keeps 16:9 in whole numbers: 1920 gives 1080, and 1366 gives 768, with the
    // fraction dropped.
    set_window_size(width, width * 9 / 16);
    const auto take = [&](const std::string& name, int after_frames = 2) {
        game.step(after_frames);
        save_screenshot(folder + "/" + name + ".png");
    };

    game.open_inventory();
    take("ground_empty");
    game.close();
    game.open_stash();
    take("stash_empty");
    game.close();

    const loot rifle = game.wear("ak_74", placement::weapon_1), armor = game.wear("armor_bandit_1", placement::armor);
    rifle.set_ammo_quantity(17);
    game.wear("makarov", placement::weapon_2);
    game.wear("backpack9", placement::backpack);
    game.wear("headset_lamp1", placement::headset);
    game.wear("bandage", key("quick slot 1"), 3);
    const loot medicine = game.wear("medikit_1", key("quick slot 2"));
    game.wear("vodka", key("quick slot 3"));
    const loot letter = game.give("letter_mv2");
    // The letter has its cell by now, so these sixteen stacks at most are laid around it.
    looter::fill(*inventory_get_items(), placement::grid, 16);

    container& body = container_create(local_player()->position(), key("bandit_skilled_high"));
    body.name_chest = "Bandit";
    body.arma_drop = "mosin";
    body.ammo_drop = "ammo_762x54R";
    game.open(body);
    take("body", 85);
    // The rifle stays in the hand through both pictures and is let go by drop_at() below. Opening
    // the letter before that would meet a full hand.
    game.pick_up(rifle);
    game.move_pointer(looter::cell(placement::other_side, 4, 6));
    take("carrying");
    game.move_pointer(looter::cell(placement::grid, 4, 1));
    take("carrying_refused");
    game.drop_at({960, 60});
    game.act(letter, "faction.inter.read");
    take("letter");
    game.close();
    game.close();

    increase_storage_slot(13);
    stash_sprite_set(1, 8);
    stash_sprite_set(2, 1);
    // The page is filled and set before the stash opens, so that the screen has it from its first
    // frame.
    const ref<array> page = make_ref<array>();
    looter::fill(*page, placement::other_side);
    stash_set_page(0, page);
    game.open_stash();
    take("stash_full");
    for (const loot& stack : {rifle, armor, medicine}) {
        game.point_at(looter::place_of(stack));
        // The item's name goes into the file name, as in tooltip_ak_74.png. The 22 frames give the
        // tooltip time to appear.
        take("tooltip_" + stack.item().str(), 22);
    }
    game.point_at(point{300, 995});
    take("by_weight");
    game.open_menu(rifle);
    game.point_at("Unload");
    take("menu");
    game.choose("Scrap");
    take("scrap");
    // Declines to scrap the rifle, and so clears the question away before the next buttons are
    // chosen.
    game.choose("no");
    for (const std::string button : {"sort other inventory", "label page"}) {
        game.choose(button);
        // The picture is named by the button's first word: "sort other inventory" gives sort.png,
        // "label page" gives label.png.
        take(button.substr(0, button.find(' ')));
        game.close();
    }
    for (const pad_button button : {pad_button::left, pad_button::left, pad_button::south, pad_button::down})
        game.press(button);
    take("pad");
    for (const std::string& line : game.log)
        std::cout << line << "\n";
}
