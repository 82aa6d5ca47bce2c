// picture_workbench FOLDER, run in content/: a picture of each tab of the workbench.

#include "craftsman.h"
#include "training.h"

#include "core/files.h"
#include "items/attachments.h"
#include "items/item_definitions.h"

#include <iostream>

// Opens the workbench on one tab after another, picks an entry in each and saves a PNG named by
// the tab. A med station, materials, worn gear and weapon mods are supplied first, so that the
// tabs have something to list. Tracking a recipe and modding a weapon come last, as they take
// several clicks each.
int main(int count, char** words)
{
    if (count < 2) {
        std::cerr << "picture_workbench FOLDER\n";
        return 2;
    }
    const std::string folder = words[1];
    create_folder(folder);
    craftsman game(display_mode::headless);
    set_window_fullscreen(false);
    set_window_size(1920, 1080);
    const auto take = [&](const std::string& name, int after_frames = 2) {
        game.step(after_frames);
        save_screenshot(folder + "/" + name + ".png");
    };

    build_module(base_component::med_station, 1);
    game.give_materials("medikit_1");
    game.wear("ak_74", placement::weapon_1).set_durability(40);
    game.stash("armor_bandit_1").set_durability(70);
    game.stash("mosin");
    // One of each mod that fits the rifle goes into the stash, for the modding pictures at the
    // end.
    for (const item_id item : item_ids())
        if (item_mod_fits_weapon(item, "ak_74"))
            game.stash(item);

    game.open_workbench("ammunition");
    take("ammunition");
    // Only the first pair names its type. That settles the element type of the list, and the bare
    // braces after it are converted to the same.
    for (const auto& [tab, item] :
        {std::pair{"medication", "medikit_1"}, {"food", "bread"}, {"repair_kit", "repair_weapon1_high"}, {"repair_gear", "ak_74"},
            {"modules_tier_1", "base_bed_1"}, {"modules_tier_2", "base_kitchen_2"}, {"modules_tier_3", "base_forge_3"},
            {"container", "container_scrap_armor"}, {"extras", "weather_kit"}}) {
        game.open_workbench(tab);
        game.pick(item);
        // Parks the pointer near the corner, so that it doesn't hover over the entry just picked.
        game.point_at(point{60, 60});
        take(tab);
    }
    game.open_workbench("medication");
    game.pick("medikit_2");
    game.choose("track");
    // The second argument says in which list to look, here among the requirements of the tracked
    // recipe.
    game.pick("scrap_med", "requirements inventory");
    take("tracked", 30);
    game.point_at(point{60, 60});
    game.step(2);
    game.open_workbench("mod_weapons");
    game.pick("ak_74");
    take("modding");
    game.choose("scope");
    take("modding_scope");
}
