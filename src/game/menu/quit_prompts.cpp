/*
 * Decides what comes between the quit button and the end of the program. The first
 * mv2_exit_request shows a prompt for the sequel, later ones perhaps a survey, and otherwise
 * game_end is called at once. Flags in the shared settings keep a prompt from coming back, and one
 * that can't be opened gives way to game_end, so quitting still goes on. The answers arrive in
 * mv2_exit_action and exit_survey_action, while quit_prompt_is_open lets game_close_by_hand see
 * that the player is already being asked.
 */
#include "game/menu/quit_prompts.h"

#include "core/find.h"
#include "core/lifetime.h"
#include "core/log.h"
#include "core/text.h"
#include "engine/graphics/sprites.h"
#include "engine/system/system.h"
#include "foundation/language.h"
#include "foundation/save_files.h"
#include "game/menu/leaving.h"
#include "game/menu/main_menu.h"
#include "game/saves/save_slots.h"
#include "online/online_settings.h"
#include "platform/platform.h"
#include "ui/layers.h"

namespace {

constexpr const char* sequel_layer = "mv2 exit prompt";
constexpr const char* survey_layer = "exit survey prompt";
constexpr double played_enough = 7200;  // seconds, in all slots together

run_state<bool> succeeded;

// The language is also part of the names of texture groups and sprites, as in tg_mv2_exit_german,
// so a new row needs pictures under the same name. It must be in lower case, because
// prompt_language lowers the current language before comparing.
struct prompt_places {
    std::string_view language;
    point wishlist, exit;
};
// clang-format off
constexpr prompt_places places[] = {
    {"english", {520.25, 871.75}, {1789.75, 997}},
    {"french", {520.25, 876.75}, {1790, 999}},
    {"german", {520.25, 871.75}, {1789, 997}},
    {"italian", {520.25, 871.75}, {1789, 997}},
    {"pt_br", {520.25, 871.75}, {1789.75, 997}},
    {"japanese", {520.25, 876.75}, {1786.5, 993.5}},
    {"korean", {520.25, 876.75}, {1788.75, 993.5}},
    {"polish", {520.25, 851.75}, {1788.5, 996.25}},
    {"russian", {545.25, 894.5}, {1790.25, 1000.75}},
    {"chinese_simplified", {520.25, 876.75}, {1787.25, 993.25}},
    {"spanish_es", {520.25, 871.75}, {1789.75, 997}},
    {"spanish_latam", {520.25, 871.75}, {1789.75, 997}},
    {"turkish", {520.25, 871.75}, {1789.25, 1004.75}},
};
// clang-format on

const prompt_places& prompt_language()
{
    const std::string current = lower(language_current());
    const auto* found = find_in(places, current, &prompt_places::language);
    // English has to stay the first row, as it stands in for a language that has none.
    return found ? *found : places[0];
}

bool other_store() { return !platform_is(platform_kind::steam); }

// The pictures are large, so they are read only now.
bool load_pictures()
{
    const std::string language(prompt_language().language);
    // On Steam the second name is empty and skipped. Elsewhere two groups are loaded, as
    // mv2_exit_assets takes the background from the egs set but the buttons from the common one.
    for (const std::string& group : {"tg_mv2_exit_" + language, other_store() ? "tg_mv2_exit_egs_" + language : std::string()})
        if (!group.empty() && !texture_group_loaded(group) && !load_texture_group(group)) {
            trace("The pictures of the exit prompt can't be read: ", group);
            return false;
        }
    return true;
}

void remember(const char* section) { db_write_ext("shared settings", section, "shown", true); }

bool was_shown(const char* section) { return db_read_ext("shared settings", section, "shown", false).truthy(); }

ref<record> place(point p) { return ref<record>(new record{{"x", p.x}, {"y", p.y}}); }

}

bool& last_run_succeeded() { return *succeeded; }

void mv2_exit_request()
{
    // The prompt already counts as shown while it is open, so without this a second press would go
    // on to the survey or end the game.
    if (uiDefaultOnion().LayerExists(key(sequel_layer)))
        return;
    if (was_shown("Morvast 2 exit prompt"))
        return review_prompt_should_show() ? review_prompt_fire() : game_end();
    // Written before the pictures are loaded, so an attempt that fails isn't repeated at the next
    // quit.
    remember("Morvast 2 exit prompt");
    if (!load_pictures() || !open_screen("modal_mv2_exit.ui", sequel_layer))
        game_end();
}

void mv2_exit_action(std::string_view answer)
{
    // The trailer is no decision to quit: the prompt stays open, and another answer can follow.
    if (answer == "trailer") {
        if (const std::string trailer = read_online_settings().sequel_trailer; !trailer.empty())
            open_url(trailer);
    } else if (answer == "wishlist" || answer == "never" || answer == "later") {
        if (const std::string store = platform_store_url_mv2(); answer == "wishlist" && !store.empty())
            open_url(store);
        game_end();
    }
}

// Reads the sizes of the sprites, so the pictures have to be loaded first, as mv2_exit_request
// does before it opens the screen.
ref<record> mv2_exit_assets()
{
    const prompt_places& where = prompt_language();
    const std::string set = "s_mv2_exit_" + std::string(where.language);
    const ref<record> pack = make_ref<record>();
    const std::string background = other_store() ? "s_mv2_exit_egs_" + std::string(where.language) : set;
    pack->set("background", value(sprite_id(background + "_background")));
    constexpr std::pair<const char*, const char*> buttons[] = {{"wishlist_normal", "_wishlist"},
        {"wishlist_pressed", "_wishlist_pressed"}, {"exit_normal", "_exit"}, {"exit_pressed", "_exit_pressed"}};
    for (const auto& [name, picture] : buttons) {
        const sprite_id sprite(set + picture);
        pack->set(name, value(sprite));
        // Half the size of the picture: 400 by 120 pixels are passed on as 200 by 60.
        pack->set(std::string(name) + "_size", place({sprite_info(sprite).width / 2.0, sprite_info(sprite).height / 2.0}));
    }
    pack->set("wishlist_center", place(where.wishlist));
    pack->set("exit_center", place(where.exit));
    pack->set("has_trailer", !read_online_settings().sequel_trailer.empty());
    return pack;
}

bool review_prompt_should_show()
{
    return !platform_survey_url().empty() && !platform_is_steam_deck() && last_run_succeeded()
        && seconds_played_in_all_slots() >= played_enough && !was_shown("leave a review prompt");
}

void review_prompt_fire()
{
    if (!open_screen("modal_exit_survey.ui", survey_layer))
        game_end();
}

void exit_survey_action(std::string_view answer)
{
    // Set only by an answer, so a survey that was closed along with the window can be offered
    // again. It has to come before game_end, which flushes the databases.
    remember("leave a review prompt");
    if (const std::string survey = platform_survey_url(); answer == "open" && !survey.empty())
        open_url(survey);
    game_end();
}

bool quit_prompt_is_open()
{
    return uiDefaultOnion().LayerExists(key(sequel_layer)) || uiDefaultOnion().LayerExists(key(survey_layer));
}
