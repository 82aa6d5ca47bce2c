// Takes a picture of every screen of a talk and of a trade. Run it in content/:
//     picture_talks FOLDER

#include "customer.h"

#include "dialogue/speakers.h"
#include "engine/system/window.h"
#include "npc/actors/npc.h"
#include "player/player.h"

#include <filesystem>
#include <iostream>

// Leads a player through talks with a barman, a medic and a train conductor, and saves a PNG of
// each topic chosen and of a trade. A wounded player with worn armor and a pistol to sell is
// prepared before the first talk. Each talk has to be left before the player walks up to the next
// speaker.
int main(int count, char** arguments)
{
    if (count != 2) {
        std::cerr << "picture_talks FOLDER\n";
        return 2;
    }
    const std::string folder = arguments[1];
    std::filesystem::create_directories(folder);
    customer game(display_mode::headless);
    const auto shoot = [&](const std::string& name) {
        game.step(3);
        save_screenshot(folder + "/" + name + ".png");
    };
    // The picture is named by the topic even when a line below it is chosen too: "choose_map" with
    // "stop 1" gives choose_map.png. The "back" returns to the list, where the next topic is
    // looked for.
    const auto show = [&](const char* topic, const char* line = nullptr) {
        game.choose(topic);
        if (line)
            game.choose(line);
        shoot(topic);
        game.choose("back");
    };
    local_player()->energy = local_player()->hp = 60;
    game.wear("armor_police", placement::armor).set_durability(40);
    const loot pistol = game.give("makarov");
    game.give("prologue_letter", 1, 4, 0);

    game.walk_up_to("tradr_bar").speaker_tables = lista_text();
    game.talk();
    shoot("barman");
    show("question", "question 3");
    show("barman_refill", "drink");
    show("task");
    game.choose("trade");
    game.quick_move(pistol);
    game.click(game.place_of(game.in_stock("bread")));
    // The page has to be turned before the ammunition is clicked, because a stack has a place on
    // the screen only while it is shown.
    game.choose("page ammo");
    game.click(game.place_of(game.in_stock("ammo_9x18")));
    shoot("trade");
    game.close();

    game.walk_up_to("trader_medic");
    game.talk();
    show("heal");
    show("repair_armor");
    // show() has gone back to the topics already; this one leaves the talk itself.
    game.choose("back");

    game.walk_up_to("capotreno");
    game.talk();
    show("train_skin");
    show("choose_map", "stop 1");
    game.choose("back");
    game.press('H');
    shoot("quick_move");
}
