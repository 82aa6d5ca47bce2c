/*
 * Plays through the game's screens in one language and gathers texts that don't fit, and texts
 * with Latin words that the language's own table doesn't use. A picture folder changes the mode:
 * without one, drawing is recorded and measure(place) examines each open screen; with one,
 * measure(place) returns at once and look() saves screenshots. The chapters open screens and reach
 * the measuring mainly through look, point_at_everything and choose_each. They share one running
 * game, so they put the quest slot they borrow back, and the order of the table in chapters()
 * matters. The results gather in public containers that keep the first place of each finding.
 */
#include "proofreader.h"

#include "misfits.h"
#include "tour.h"

#include "core/text.h"
#include "dialogue/speaker_table.h"
#include "dialogue/speakers.h"
#include "engine/world/frame.h"
#include "engine/world/rooms.h"
#include "foundation/language.h"
#include "foundation/string_table.h"
#include "game/raid/raid_result.h"
#include "items/item_definitions.h"
#include "npc/actors/npc.h"
#include "player/interact/screen_actions.h"
#include "player/player.h"
#include "quests/quest_database.h"
#include "quests/quest_state.h"
#include "ui/building.h"
#include "ui/layers.h"
#include "ui/state.h"

#include <algorithm>
#include <regex>

namespace {

// Gives the names of the texts to go through. The wording that is measured comes from
// language_get_string, in the chosen language.
constexpr const char* english_table = "ZU_vuvudad/texts/english.csv";
// The HUD's own layout, a quarter of 1920 x 1080 each way. Calls measured against it must not have
// been enlarged.
constexpr rectangle whole_hud{0, 0, 480, 270};

// Depth first, with each parent ahead of its children, added to what the list already holds.
void collect(uiClassCommon& element, std::vector<ui_element>& all)
{
    all.emplace_back(&element);
    for (const ui_element& child : element.children())
        collect(*child, all);
}

// What the pointer can rest on in the uppermost screen that takes input.
std::vector<ui_element> pointer_targets()
{
    std::vector<ui_element> all;
    const auto& layers = uiDefaultOnion().layers();
    // The search takes the first match, so layers that are less than modal are passed over. If
    // there is no modal layer the list stays empty, and callers simply have nothing to point at.
    const auto top = std::ranges::find_if(layers, [](const ui_layer& l) { return l->sensitivity >= ui_sensitivity::modal; });
    if (top != layers.end())
        collect(*(*top)->root, all);
    // One of the two callbacks is enough to stay in the list. An element is dropped only when it
    // has neither.
    std::erase_if(
        all, [](const ui_element& e) { return !e->CallbackExists(ui_slot::hover_start) && !e->CallbackExists(ui_slot::hover); });
    return all;
}

// Without codes such as "M4A1", and without what stands in brackets: placeholders, and the names of keys.
std::set<std::string> latin_words(const std::string& text)
{
    // A word is a letter followed by at least one small letter. "Load M4A1 [Reload]" gives only
    // "Load": the brackets go first, and the code has no small letters. Capitals count, so "Door"
    // and "door" are two words.
    static const std::regex bracketed(R"(\[[^\]]*\])"), word("[A-Za-z][a-z]+");
    // A space takes the place of the brackets, so that "Open[F]door" doesn't run together into one
    // word.
    const std::string bare = std::regex_replace(text, bracketed, " ");
    return {std::sregex_token_iterator(bare.begin(), bare.end(), word), std::sregex_token_iterator()};
}

// Returns copies of the names, not the elements, so the list outlives a screen that changes when
// one of its buttons is chosen. An empty prefix matches every name.
std::vector<std::string> button_names(const std::string& prefix)
{
    std::vector<std::string> names;
    for (const ui_element& button : pointer_targets())
        if (button->identifier.text().starts_with(prefix))
            names.emplace_back(button->identifier.text());
    return names;
}

}

proofreader::proofreader(const std::string& language, const std::string& picture_folder)
    : craftsman(picture_folder.empty() ? display_mode::recorded : display_mode::headless), language_(language),
      picture_folder_(picture_folder)
{
    set_window_fullscreen(false);
    set_window_size(1280, 720);
    // Has to come before the room is entered, or the people there would be named in the former
    // language.
    language_set_new_language(language);
    go_to_room(hub_room);  // people get their names when they are created
    step(60);
    // For pictures drawing stays off from here on, and look() turns it on just long enough for a
    // screenshot.
    set_drawing(picture_folder.empty());
    // value() throws if the table can't be loaded, so no reader exists without its list of words.
    const string_table texts = load_string_table(std::string(language_get_records()->get(language)["csv"].text())).value();
    for (const auto& [name, text] : texts)
        own_latin_words_.merge(latin_words(text));
}

// The array is static, so the span stays valid after the return. The main program runs the
// chapters in this order.
std::span<const proofreader::chapter> proofreader::chapters()
{
    // clang-format off
    static constexpr chapter all[] = {
        {"inventory", &proofreader::read_inventory}, {"tooltips", &proofreader::read_tooltips},
        {"workbench", &proofreader::read_workbench}, {"device", &proofreader::read_device},
        {"tasks", &proofreader::read_tasks}, {"services", &proofreader::read_services},
        {"talks", &proofreader::read_talks}, {"offers", &proofreader::read_offers},
        {"lines", &proofreader::read_single_lines}, {"results", &proofreader::read_results},
        {"hud", &proofreader::read_hud}, {"messages", &proofreader::read_messages},
        {"dailies", &proofreader::read_daily_quests}, {"menu", &proofreader::read_menu},
    };
    // clang-format on
    return all;
}

void proofreader::measure(const std::string& place)
{
    if (!picture_folder_.empty())
        return;  // with graphics, screens can be drawn only within a frame
    // Each open screen is measured by itself, so texts of two screens that lie over each other
    // aren't reported as running into one another.
    for (const std::vector<drawn>& calls : drawn_screens())
        measure(calls, whole_screen, place);
}

void proofreader::measure(std::span<const drawn> calls, const rectangle& screen, const std::string& place)
{
    // The insertion succeeds only the first time a text is seen, so its words are checked once,
    // under the place where it first appeared.
    for (const drawn& call : calls)
        if (call.kind == drawn::what::text && texts_seen.insert(call.name).second)
            note_foreign_words(call.name, place);
    // Fitting is checked on every call, also for texts seen before, since one text can fit on one
    // screen and stick out on another. Emplace keeps the first place for a repeated sentence.
    for (const std::string& misfit : find_misfits(calls, screen))
        misfits.emplace(misfit, place);
}

void proofreader::note_foreign_words(const std::string& text, const std::string& place)
{
    // Keys, languages and libraries keep their own names.
    const bool has_proper_names = place == "menu settings_controls" || place == "menu language" || place == "menu credits";
    // std::ranges::includes needs both ranges sorted, which std::set guarantees. A text without
    // Latin words yields an empty set, which is always included. "Open door" is noted as soon as
    // the table lacks one of its two words, even if it has the other.
    if (language_ != "english" && !has_proper_names && !std::ranges::includes(own_latin_words_, latin_words(text)))
        untranslated.emplace(text, place);
}

// Measures or takes a picture, depending on the mode: the measuring returns early when there is a
// folder, and the rest is skipped when there is none.
void proofreader::look(const std::string& place)
{
    step(2);
    measure(place);
    if (picture_folder_.empty())
        return;
    set_drawing(true);
    step(2);
    // The place becomes the file name, so "context menu" is saved as context_menu.png. Two looks
    // with the same place would share one file, so places have to differ.
    save_screenshot(picture_folder_ + "/" + replace_all(place, " ", "_") + ".png");
    set_drawing(false);
}

void proofreader::point_at_everything(const std::string& place)
{
    look(place);
    if (!picture_folder_.empty())
        return;
    // The list is made once, before the pointer moves. Hovering can change the screen, so an
    // element may be gone by the time its turn comes.
    for (const ui_element& button : pointer_targets()) {
        if (button->destroyed())
            continue;
        // An element further down a scroll box has to be brought into view first. The step after
        // it lets the positions follow before the centre is read.
        button->ScrollParentToSelf();
        step();
        point_at(button->world.centre());
        step(2);  // a tooltip finds its place
        measure(place);
    }
    point_at(point{0, 0});  // no tooltip stays open
    step(2);
}

// The names are collected before the first choice, and nothing is undone between choices. It suits
// buttons that remain while others are chosen, such as pages or offers; the caller leaves the
// screen afterwards.
void proofreader::choose_each(const std::string& prefix, const std::string& place)
{
    for (const std::string& name : button_names(prefix)) {
        choose(name);
        step(2);
        measure(place + ", " + name);
    }
}

void proofreader::read_inventory()
{
    const loot rifle = wear("ak_74", placement::weapon_1), letter = give("letter_mv2");
    rifle.set_ammo_quantity(17);
    open_stash();
    point_at_everything("stash");
    // The pointer was left in the corner by point_at_everything, so it has to be put on the rifle
    // again before its tooltip can open.
    point_at(place_of(rifle));
    step(30);
    look("tooltip");
    open_menu(rifle);
    look("context menu");
    choose("Scrap");
    look("scrap");
    // Declining keeps the rifle and returns to the stash, which the next buttons belong to.
    choose("no");
    for (const char* button : {"sort other inventory", "label page"}) {
        choose(button);
        look(button);
        close();
    }
    act(letter, "faction.inter.read");
    look("letter");
    // One close for the letter and one for the stash beneath it.
    close();
    close();
}

void proofreader::read_tooltips()
{
    // One key serves all items: the layer is deleted under it before the next is added, so only
    // one tooltip is open when it is measured.
    const key layer("item under review");
    for (const item_id item : item_ids()) {
        uiGetData().set("tooltip_loot", class_loot(item, 1).data());
        uiDefaultOnion().LayerAddTop("ZU_vuvudad/ui/tooltip_item.ui", layer);
        step();
        measure("tooltip of " + item.str());
        uiDefaultOnion().LayerDelete(layer);
    }
}

void proofreader::read_workbench()
{
    // The rifle has to be there before the weapon tab below, where it is picked for modding.
    wear("m4a1", placement::weapon_2).set_durability(40);
    for (const char* tab : {"ammunition", "medication", "food", "repair_kit", "repair_gear", "modules_tier_1", "modules_tier_2",
             "modules_tier_3", "container", "extras"}) {
        open_workbench(tab);
        const std::string place = "workbench " + std::string(tab);
        measure(place);
        for (const loot& stack : listed("craft inventory")) {
            pick(stack.item());
            measure(place + ", " + stack.item().str());
        }
        // Measures once more with the last item picked. With a folder this is the step that leaves
        // one picture of each tab.
        look(place);
    }
    open_workbench("mod_weapons");
    pick("m4a1");
    point_at_everything("modding");
    choose("scope");
    look("modding scope");
    // The number of windows left open can differ, so it closes only while something modal is up,
    // and at most three times so that the loop ends in any case.
    for (int open = 0; open < 3 && uiDefaultOnion().HasModal(); ++open)
        close();
}

void proofreader::read_device()
{
    player_action_open_pda();
    step(30);
    for (const std::string& page : button_names("pda.page.")) {
        choose(page);
        point_at_everything(page);
        if (page == "pda.page.base")
            choose_each("module ", page);
        if (page != "pda.page.masteries" && page != "pda.page.skills")
            continue;
        // Skills have no prefix of their own, so on that page every named button is taken and the
        // page tabs and the close button are sorted out below.
        for (const std::string& name : button_names(page == "pda.page.masteries" ? "mastery_" : "")) {
            // An earlier choice may have changed the page, so a name from the list is looked up
            // again before it is chosen.
            if (name.starts_with("pda.page.") || name == "close" || !find(name))
                continue;
            choose(name);
            point_at_everything(page + " chosen");
        }
    }
    choose("close");
}

void proofreader::measure_task(const class_quest_state& task)
{
    // Overwrites the first slot, so callers keep a copy and put it back. Leaving for the status
    // page and returning opens the log again with the new task in it.
    quest_slots()[0] = task;
    choose("pda.page.status");
    choose("pda.page.tasks");
    step();
    measure("task " + task.id);
}

void proofreader::read_tasks()
{
    const class_quest_state held = quest_slots()[0];
    player_action_open_pda();
    for (const quest_def& quest : quest_database())
        measure_task({.id = quest.id, .giver = "barman"});
    look("task");
    choose("close");
    quest_slots()[0] = held;
}

void proofreader::read_services()
{
    // Set before the visits, because the topics heal and repair_armor deal with these values.
    local_player()->energy = local_player()->hp = 60;
    wear("armor_police", placement::armor).set_durability(40);
    struct visit {
        const char* kind;
        std::vector<const char*> topics;
    };
    const visit visits[] = {{"tradr_bar", {"barman_refill", "task"}}, {"trader_medic", {"heal", "repair_armor"}},
        {"capotreno", {"train_skin", "choose_map"}}};
    for (const auto& [kind, topics] : visits) {
        walk_up_to(kind).speaker_tables = lista_text();
        talk();
        look("talk " + std::string(kind));
        for (const char* topic : topics) {
            // Each topic is tried with both prefixes. Where no button has the prefix, the list is
            // empty and nothing is chosen.
            choose(topic);
            choose_each("offer ", topic);
            choose_each("stop ", topic);
            point_at_everything(topic);
            choose("back");
        }
        choose("back");
    }
    trade_with("tradr_bar");
    choose_each("page ", "trade");
    point_at_everything("trade");
    close();
}

void proofreader::read_talks()
{
    walk_up_to("tradr_bar");
    talk();
    const string_table texts = load_string_table(english_table).value();
    for (const auto& [name, text] : texts) {
        // Of the names that start with "speaker.", only those containing "answer" or ending in
        // ".hello" are shown as speech.
        const bool is_said = name.find("answer") != std::string::npos || name.ends_with(".hello");
        if (name.starts_with("speaker.") && is_said) {
            // One open conversation serves for all lines: its text is swapped and measured, which
            // spares a talk for each of them.
            uiGetData().set("npc_says", language_get_string(name));
            step();
            measure(name);
        }
    }
    choose("question");
    choose("question 3");
    look("question");
    choose("back");
    choose("back");

    walk_up_to("capotreno");
    local_player()->set_position(local_player()->position() + point{0, 48});
    for (const auto& row : speaker_rows()) {
        const std::string speaker(row.id);
        npc& stranger = meet(speaker.c_str());
        if (talk()) {
            measure("talk " + speaker);
            // The question is chosen only if it was found. Each level that was entered is left
            // with its own "back", so the talk is closed before the next speaker.
            if (find("question") && choose("question")) {
                measure("questions " + speaker);
                choose("back");
            }
            choose("back");
        }
        // Removed before the next one is met, so that talk() doesn't reach the previous stranger.
        destroy(stranger);
    }
}

void proofreader::read_offers()
{
    npc& barman = walk_up_to("tradr_bar");
    const class_quest_state held = quest_slots()[0];
    for (const quest_def& quest : quest_database()) {
        // The barman's first offer and the player's first slot hold the same quest, with the
        // barman as its giver, when the talk begins.
        barman.quest_array->set(0, quest.id);
        quest_slots()[0] = {.id = quest.id, .giver = barman.npc_id.str()};
        talk();
        choose("task");
        choose_each("offer ", quest.id);
        choose("back");
        choose("back");
    }
    quest_slots()[0] = held;
}

// What is said above heads, and what the prologue and the loading screen tell, is never wrapped.
void proofreader::read_single_lines()
{
    struct family {
        std::string_view prefix;
        double room;  // in pixels of the HUD
    };
    // The first prefix that matches decides, so a longer one must stand before its shorter
    // relative: "tutorial.ftue.x" gets 476 pixels, but would get 400 if "tutorial." came first.
    constexpr family families[] = {{"npc.text.", 476}, {"npc.bark.", 476}, {"npc.dialogue.", 476}, {"dialogue.", 476},
        {"misc.", 476}, {"tutorial.ftue.", 476}, {"tutorial.", 400}, {"faction.inter.", 220}, {"map.generation.", 360}};
    const string_table texts = load_string_table(english_table).value();
    for (const auto& [name, english] : texts) {
        const auto kin =
            std::ranges::find_if(families, [&, &name = name](const family& f) { return name.starts_with(f.prefix); });
        if (kin == std::end(families))
            continue;
        const std::string text = language_get_string(name);
        texts_seen.insert(text);
        // A text exactly as wide as its room still fits. Wrapping isn't considered, so the whole
        // text counts as one line.
        if (language_string_width(text, 0) > kin->room)
            misfits.emplace("\"" + text + "\" is too long for one line", name);
    }
}

// The result is no screen of the layers: it is drawn with the frame.
void proofreader::read_results()
{
    for (const bool survived : {true, false}) {
        exit_screen* result = raid_result_show(survived);
        step(250);
        const std::string place = survived ? "survived" : "died";
        look(place);
        record_drawing(true);
        step();
        const std::span<const drawn> frame = recorded();
        const auto is_curtain = [](const drawn& call) {
            // The curtain is known by its right edge at 481, one pixel beyond the HUD. Calls
            // before it belong to the picture behind the result and are left out; without a
            // curtain the range is empty.
            return call.kind == drawn::what::shape && call.area.right == whole_hud.right + 1;
        };
        measure({std::ranges::find_if(frame, is_curtain), frame.end()}, whole_hud, place);
        // Each result is removed before the next is shown, so the second frame doesn't contain
        // both.
        destroy(*result);
        step();
    }
}

void proofreader::read_menu()
{
    // This chapter ends in the menu and doesn't go back to the hub, so it has to stay the last one
    // in chapters().
    start_again();  // without a game under way
    enter_menu();
    // The game has just been started anew, so language and drawing are set again as in the
    // constructor.
    language_set_new_language(language_);
    set_drawing(picture_folder_.empty());
    save_played_game(1, 45000);
    save_played_game(2, 3900);
    for (const tour_stop& stop : menu_tour()) {
        go_to(*this, stop);
        step(20);
        // These places are compared literally in note_foreign_words, which excuses "menu credits",
        // for instance. Renaming a stop of the tour means changing them there too.
        point_at_everything("menu " + std::string(stop.name));
        for (const std::string& page : button_names("difficulty.page.")) {
            choose(page);
            point_at_everything(page);
        }
        if (find("menu.settings.gamepad") && choose("menu.settings.gamepad"))
            point_at_everything("menu settings_gamepad");
    }
}
