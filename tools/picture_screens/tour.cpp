#include "tour.h"

std::span<const tour_stop> menu_tour()
{
    static const tour_stop stops[] = {
        {"title", {}, "new game"},
        {"load", {"load"}, "slot 2"},
        {"new_game_slot", {"new game"}, "slot 3"},
        {"overwrite", {"new game", "slot 1"}, "yes"},
        {"language", {"language"}, "russian"},
        {"settings_sound", {"settings"}, "radiation volume"},
        {"settings_graphics", {"settings", "menu.settings.graphics"}, "resolution"},
        {"settings_game", {"settings", "menu.settings.game"}, "auto_switch_ammo"},
        {"settings_controls", {"settings", "menu.settings.controls"}, "key 3"},
        {"new_game", {"new game", "slot 3"}, "survivor"},
        {"difficulty", {"new game", "slot 3", "custom"}, "pro_min_carry_weight"},
        {"help", {"help"}, "help.armour"},
        {"credits", {"credits"}, "back"},
        {"pause", {}, "settings", tour_start::pause},
        {"pause_difficulty", {"difficulty", "difficulty.page.death"}, "hardcore_perma_death", tour_start::pause},
        {"cloud_conflict", {}, "keep", tour_start::menu, "modal_cloud_conflict.ui"},
        {"update", {}, "continue", tour_start::menu, "modal_update.ui"},
        {"survey", {}, "open", tour_start::menu, "modal_exit_survey.ui"},
        {"sequel", {}, "exit", tour_start::menu, "modal_mv2_exit.ui"},
        {"prologue_complete", {}, "continue", tour_start::prologue_done},
        {"prologue_difficulty", {"continue"}, "survivor", tour_start::prologue_done},
    };
    return stops;
}
