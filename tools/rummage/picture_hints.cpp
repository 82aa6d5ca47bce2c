// Takes pictures of the hints that a newcomer is given. Run it in content/:
//     picture_hints FOLDER

#include "customer.h"

#include "engine/system/window.h"
#include "engine/world/frame.h"
#include "foundation/settings.h"
#include "game_ui/hud/speech_text.h"
#include "player/camera.h"
#include "player/player.h"

#include <filesystem>
#include <iostream>

// Plays the opening of a game without a window and saves one PNG for each hint. The order matters:
// each jump puts the player where the next line is waited for, then come the letter, a forest
// raid, and a death whose line is heard back home. Drawing is off except around each screenshot.
int main(int count, char** arguments)
{
    if (count != 2) {
        std::cerr << "picture_hints FOLDER\n";
        return 2;
    }
    const std::string folder = arguments[1];
    std::filesystem::create_directories(folder);
    customer game(display_mode::headless);
    set_drawing(false);
    const auto shoot = [&](const std::string& name) {
        // Drawing comes on three frames ahead, so that the screenshot finds a freshly drawn
        // picture and not one from before the wait.
        set_drawing(true);
        game.step(3);
        save_screenshot(folder + "/" + name + ".png");
        set_drawing(false);
    };
    const auto hear = [&](int text, const std::string& name) {
        constexpr int typing_frames = 125;
        // A line that doesn't come is only reported: its picture is taken all the same, and the
        // run goes on.
        if (!game.until([text] { return speech_text_shown(text); }))
            std::cerr << "Never said: " << name << '\n';
        game.step(typing_frames);
        shoot(name);
    };
    const auto go_to = [&](point place) {
        local_player()->set_position(place);
        camera_jump_to_player();
    };

    go_to({640, 945});
    hear(187, "barman_calls");
    hear(188, "see_barman");
    go_to({900, 660});
    hear(190, "way_out");
    go_to({660, 1290});
    hear(191, "conductor");

    const loot letter = game.give("letter_mv2");
    game.open_inventory();
    game.step(30);
    shoot("controls");
    game.act(letter, "faction.inter.read");
    shoot("letter");
    // One close for the letter, one for the inventory beneath it.
    game.close();
    game.close();

    game.leave_for(area_id::forest, 7);
    hear(194, "no_gun");
    game.come_home(false);
    hear(200, "first_death");

    go_to({640, 945});
    settings_set("display_npc_marker", false);
    game.step(30);
    shoot("no_markers");
}
