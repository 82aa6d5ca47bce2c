#include "game/raid/raid_result.h"

#include "core/clock.h"
#include "dialogue/guidance.h"
#include "dialogue/services.h"
#include "dialogue/story_actions.h"
#include "engine/audio/audio.h"
#include "engine/input/input.h"
#include "engine/world/rooms.h"
#include "engine/world/sleep.h"
#include "environment/sound/radio.h"
#include "environment/time/time_played.h"
#include "foundation/difficulty.h"
#include "foundation/save_files.h"
#include "foundation/settings.h"
#include "game/menu/leaving.h"
#include "game/menu/quit_prompts.h"
#include "game/raid/departure.h"
#include "game_ui/inventory/screen.h"
#include "inventory/inventory.h"
#include "inventory/inventory_target.h"
#include "inventory/pre_raid_backup.h"
#include "mods/enabled_mods.h"
#include "mods/mod_events.h"
#include "player/input/gamepad.h"
#include "player/item_arms.h"
#include "player/local_player.h"
#include "player/vitals.h"
#include "progression/achievements.h"
#include "progression/hub_base.h"
#include "progression/masteries.h"
#include "progression/player_skills.h"
#include "progression/statistics.h"
#include "quests/factions.h"
#include "quests/quest_progress.h"
#include "quests/quest_state.h"
#include "ui/layers.h"
#include "world/families.h"
#include "world/location.h"
#include "world/raid_tally.h"
#include "world/room_services.h"
#include "worldgen/objects/train_skin.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

constexpr double opacity_gain = 0.015, kept_after_death = 0.5;
constexpr int sound_fade = 60, steps_of_bar = 50;
enum : int { timer_target, timer_number, timer_bar };
constexpr const char *prologue = "prologue", *open_choice = "difficulty is to be chosen";

void count_survival(const raid_outcome& raid)
{
    stat_increment("tot_hunt_survived");
    stat_increment("survival_streak_now");
    stat_max_value("survival_streak_max", stat_get_value("survival_streak_now"));
    quest_count_survival(raid);
    stat_max_value("most_roubles_raid", raid.value_made);
    stat_max_value("most_exp_raid", raid.xp);
}

void count_weapons(bool survived)
{
    for (std::size_t i = 0; i < weapon_class_names.size(); ++i) {
        const std::string name(weapon_class_names[i]);
        const auto used = std::exchange(raid_tally_now().classes[i], {});  // or masteries would count it twice
        stat_add_value(name + "_kill_count", survived ? used.kill_count : 0);
        stat_add_value(name + "_exp", used.exp * (survived ? 1 : kept_after_death));
    }
    skills_update_masteries();
}

void count_raid(bool survived, double value_made)
{
    stat_increment("tot_hunt");
    if (survived)
        count_survival({get_map_now().value_or(area_id{}), raid_tally_now().xp_survive, value_made});
    else
        stat_set_value("survival_streak_now", 0);
}

void count_death()
{
    set_free_kit_due(true);
    steam_stat_increment("playerdeaths");
}

void save_progress(bool survived)
{
    save_skill_and_base();
    save_time();
    save_stat();
    radio_save();
    train_skin_save();
    save_player_skills();
    mods_save_enabled_mods();
    if (!survived)  // after a death the slot keeps the rest as it was at the last departure
        return;
    restore_free_kit_right();
    save_player_status();
    save_unique_action();
    faction_save();
    quest_save();
}

bool slot_is_lost(bool survived) { return !survived && difficulty_get(difficulty::hardcore_perma_death) != 0; }

}

exit_screen* raid_result_show(bool survived)
{
    static constinit kind_ref kind{"exit_screen"};
    if (exists(kind))
        return nullptr;
    exit_screen& screen = create_as<exit_screen>(kind, {});
    screen.depth = -9999;
    player_follow_local(screen);  // far from the player it would fall asleep before its first step
    screen.survived = survived;
    last_run_succeeded() = survived && !map_is(area_id::prologue);
    screen.factor_survived = survived ? 1 : kept_after_death;
    raid_tally_now().last_run_survival = milliseconds() - raid_tally_now().run_start_time;
    if (slot_is_lost(survived))
        db_file_delete("shared");  // at once, so that ending the program now doesn't keep the slot
    return &screen;
}

void end_raid(raid_end how)
{
    exit_screen* const screen = raid_result_show(how != raid_end::died);
    if (screen && how == raid_end::story_told) {
        screen->a = 1;                 // the credits have ended in black
        last_run_succeeded() = false;  // only an extraction counts as a successful run
    }
}

bool raid_result_is_saved()
{
    const exit_screen* const screen = first_as<exit_screen>(family::exit_screen);
    return screen && screen->can_leave();
}

bool difficulty_awaits_choice() { return db_read_ext("general", prologue, open_choice).truthy(); }
void difficulty_was_chosen() { db_write_ext("general", prologue, open_choice, false); }

void exit_screen::on_create()
{
    ui_pda_close();  // an open screen would lie over the result
    raid_tally& raid = raid_tally_now();
    raid.xp_survive = (raid.xp_survive + raid.xp_loot + raid.xp_kill) * difficulty_get(difficulty::pro_reputation_multiplier);
    const double before = db_read_ext("pre_raid", "inventory_value", "pre_raid", 0).number();
    value_made_ = nearest_whole((inventory_get_total_value() - before) * difficulty_get(difficulty::trade_sell_mult));
    set_timer(timer_target, 1);
    set_timer(timer_number, 120);
    set_timer(timer_bar, 180);
}

void exit_screen::on_timer(int number)
{
    switch (number) {
    case timer_target: return find_target();
    case timer_number: exp_numero_start_ = !skipped_; return;
    case timer_bar: exp_bar_start_ = !skipped_; return;
    default: return instance::on_timer(number);
    }
}

void exit_screen::find_target()
{
    exp_numero_max_ = raid_tally_now().xp_survive * factor_survived;
    after_ = experience_after(experience(), exp_numero_max_);
}

void exit_screen::on_step()
{
    a = std::min(1.0, a + opacity_gain);
    timer_audio_ = std::min(sound_fade, timer_audio_ + 1);
    set_master_gain(std::clamp(settings_get(setting::master_volume) - timer_audio_ / double(sound_fade), 0.0, 1.0));
    player_follow_local(*this);
    count_up();
    read_button();
}

void exit_screen::count_up()
{
    if (exp_numero_start_) {
        exp_numero_ += (exp_numero_max_ - exp_numero_) / 20;
        if (exp_numero_ >= exp_numero_max_ - 0.5)
            exp_numero_ = exp_numero_max_;
    }
    if (exp_bar_start_ && !can_go_hub_)
        pay(1);
}

// Adds the experience in small steps, so that the player sees the bar fill. Rounding in the steps could lose a point, so the
// last one sets the result that find_target() has worked out.
void exit_screen::pay(int steps)
{
    for (; steps > 0 && exp_numero_max_ > 0; --steps, ++xp_steps_) {
        experience().xp += exp_numero_max_ / steps_of_bar;
        check_level();
    }
    if (exp_numero_max_ > 0 && xp_steps_ < steps_of_bar)
        return;
    if (exp_numero_max_ > 0) {
        experience() = {std::floor(after_.xp), after_.xp_level_now};
        mods_perform_event("experience_gained", exp_numero_max_, "raid");
    }
    can_go_hub_ = true;
    save();
}

void exit_screen::skip()
{
    if (exp_numero_max_ == 0)
        find_target();  // pressed before the first frame was over
    skipped_ = true;
    exp_numero_start_ = exp_bar_start_ = false;
    exp_numero_ = exp_numero_max_;
    pay(steps_of_bar - xp_steps_);
}

void exit_screen::read_button()
{
    const ActionData &confirm = gamepad_get(gamepad_input::face_south), &start = gamepad_get(gamepad_input::start);
    const bool pressed = (button_hovered() && button_pressed(buttons::left)) || confirm.released || start.released;
    if (!pressed)
        return;
    if (can_go_hub_)
        leave();
    else
        skip();
}

// Stores the outcome of the raid in the slot. This happens as soon as the experience is counted, so that a later crash costs
// nothing, and once more when the player leaves, for what has changed meanwhile, such as the clock. Statistics count up the
// first time only.
void exit_screen::save()
{
    const bool is_first = !std::exchange(saved_, true);
    save_ftue();
    if (survived || map_is(area_id::prologue)) {
        db_write_ext("general", prologue, "map_done", true);
        db_write_ext("shared settings", prologue, "at least one completed", true);
    }
    if (is_first && !survived)
        count_death();
    if (slot_is_lost(survived))
        return;
    if (map_is(area_id::prologue))
        db_write_ext("general", prologue, open_choice, true);
    else
        save_raid(is_first);
    save_exp();
    inventory_handle_pre_raid_backup(false, survived);
    if (is_first)
        db_save_if_changed("shared");
    else
        db_save_over("shared");
}

void exit_screen::save_raid(bool is_first)
{
    if (is_first)
        count_raid(survived, value_made_);
    count_weapons(survived);
    save_progress(survived);
}

void exit_screen::store()
{
    if (const player* const who = local_player())
        player_stop_using_item(*who);  // an item that he had begun to use at the exit stays in his bag
    if (can_go_hub_)
        save();
    else
        skip();  // the window was closed while the experience was being counted
}

void exit_screen::leave()
{
    store();
    inventory_set_target_db_to_pre_raid();
    stop_all_sounds();
    settings_apply("master volume");
    wake_all();
    this_room().disattiva = false;
    if (slot_is_lost(survived))
        return exit_to_main_menu_permadeath();
    uiDefaultOnion().Clear();
    go_to_room(hub_room);
}
