// Chapters of the proofreader about texts that no screen file has: those of the HUD, and the quests that are drawn each morning.

#include "misfits.h"
#include "proofreader.h"

#include "engine/world/frame.h"
#include "foundation/difficulty.h"
#include "foundation/language.h"
#include "foundation/save_files.h"
#include "foundation/string_table.h"
#include "game_ui/aim_cursor.h"
#include "game_ui/hud/raid_hud.h"
#include "game_ui/message_box.h"
#include "inventory/inventory.h"
#include "items/item_getters.h"
#include "npc/actors/npc.h"
#include "player/interact/screen_actions.h"
#include "player/player.h"
#include "player/player_status.h"
#include "quests/daily_quests.h"
#include "quests/quest_database.h"
#include "quests/quest_state.h"

namespace {

constexpr double hud_scale = 4;  // screens are laid out on 1920 x 1080, the HUD on 480 x 270

// A HUD area of 10, 20, 110, 30 becomes 40, 80, 440, 120.
rectangle enlarged(const rectangle& area)
{
    return {area.left * hud_scale, area.top * hud_scale, area.right * hud_scale, area.bottom * hud_scale};
}

}

// Records just what the given function draws, then enlarges it to the size of the screens, so that
// the HUD is judged by the same measure as they are. It takes no pictures, so with a folder there
// is nothing to do.
void proofreader::measure_hud(const std::string& place, const std::function<void()>& draw)
{
    if (!picture_folder_.empty())
        return;
    record_drawing(true);
    draw();
    // A copy, since the areas and positions are changed below.
    std::vector<drawn> calls = recorded();
    for (drawn& call : calls) {
        call.area = enlarged(call.area);
        call.position = call.position * hud_scale;
    }
    measure(calls, whole_screen, place);
}

void proofreader::read_hud()
{
    player& me = *local_player();
    const auto read_icon = [&](double x, const std::string& place) {
        // The pointer rests on the middle of the icon, half its width from the left and from the
        // top.
        move_cursor_screen({x + status_w / 2, status_y + status_w / 2});
        measure_hud(place, [] {
            raid_hud_draw_under_screens();
            raid_hud_draw_over_screens();
        });
    };
    step(2);
    for (int i = 0; i < player_status_count; ++i) {
        const int rated = player_status_levels()[i];
        for (int level = 0; level < status_level_count; ++level) {
            // No step runs between setting the level and drawing it, so the game can't rate the
            // player anew in the meantime. The true level is put back after the last one.
            player_status_levels()[i] = level;
            read_icon(status_x + (status_w + status_off) * i, std::string(status_of(player_status(i)).texts[level]));
        }
        player_status_levels()[i] = rated;
    }

    constexpr double first_warning = 160, warning_pitch = 18;
    const loot rifle = wear("ak_74", placement::weapon_1), vest = wear("armor_police", placement::armor);
    // Enough rope to exceed the limit by 10: with a limit of 50 and a rope of 0.5, (50 + 10) / 0.5
    // gives 120 ropes.
    give("rope", (me.max_weight + 10) / item_get_weight("rope"));
    for (const double durability : {10, 30, 45, 60}) {
        rifle.set_durability(durability);
        vest.set_durability(durability);
        step(31);  // the load is weighed twice a second
        // The three places are 160, 178 and 196 pixels from the left.
        for (int icon = 0; icon < 3; ++icon)
            read_icon(first_warning + warning_pitch * icon, "warning at " + to_text(durability) + "%");
    }
}

// What fits into one line makes its own box.
void proofreader::read_messages()
{
    constexpr double widest_line = 442;
    const string_table texts = load_string_table("ZU_vuvudad/texts/english.csv").value();
    for (const auto& [name, english] : texts) {
        const bool is_message = name.starts_with("message.") || name.starts_with("achievement.");
        // Only texts at least as wide as the widest line are shown; shorter ones can't stick out
        // of a box made to their measure.
        if (!is_message || language_string_width(language_get_string(name), 0) < widest_line)
            continue;
        draw_text_with_box(name);
        step(60);
        measure_hud(name, [] {
            // The drawing event is called directly on the boxes, so the recording holds them
            // without the rest of the HUD.
            for (const instance& box : each(kind_by_name("draw_something")))
                box.on_gui_end();
        });
    }
}

void proofreader::read_daily_quests()
{
    constexpr int mornings = 12;
    for (const quest_def& quest : quest_database())
        quest_mark_complete(quest.id);  // so that every map and target can be drawn
    const class_quest_state held = quest_slots()[0];
    player_action_open_pda();
    for (int i = 0; i < mornings; ++i) {
        // Emptying the list and clearing the saved mark makes generate_dailies draw again, as on a
        // new morning. Without both, the same quests could be measured twelve times.
        daily_quests() = {};
        db_write_ext("general", "quest", "daily generated", false);
        generate_dailies();
        for (int number = 0; number < daily_quest_count; ++number)
            measure_task({.id = daily_quest_id(number), .giver = "daily_quest_giver"});
    }
    look("daily quest");
    choose("close");
    quest_slots()[0] = held;

    // The offers looked at here are those of the last morning drawn above.
    walk_up_to("networker");
    talk();
    choose("task");
    choose_each("offer ", "daily offers");
    look("daily offers");
    choose("back");
    choose("back");
}
