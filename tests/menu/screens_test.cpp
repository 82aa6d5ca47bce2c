// The screens of the menu, as the game opens them.

#include "core/files.h"
#include "core/json.h"
#include "dialogue/queries.h"
#include "engine/graphics/recording.h"
#include "engine/input/input_feed.h"
#include "engine/system/system.h"
#include "engine/system/window.h"
#include "engine/world/frame.h"
#include "foundation/difficulty.h"
#include "foundation/save_files.h"
#include "foundation/settings.h"
#include "game/menu/leaving.h"
#include "game_ui/input_mapping.h"
#include "npc/actors/npc.h"
#include "tour.h"
#include "ui/building.h"
#include "ui/layers.h"
#include "ui/work.h"
#include "world/gamedata.h"
#include "world/location.h"

#include <cctype>
#include <doctest/doctest.h>
#include <set>

namespace {

using elements = std::vector<ui_element>;

// Walks the tree depth first and appends each element that can be hovered, a parent before its
// children. An element that can't be hovered is still searched, since controls may lie inside it.
void list_controls(const ui_element& element, elements& controls)
{
    if (element->CanHover(true))
        controls.push_back(element);
    for (const ui_element& child : element->children())
        list_controls(child, controls);
}

// Pushes from everything that can be reached, until nothing new is found.
std::set<uiClassCommon*> reached_by_pad(running_game& game, uiClassRoot& root)
{
    // The first press gives the pad a focus to start from. If nothing is hovered after it, the
    // loop below does not run and the set comes back empty.
    game.press(pad_button::up);
    std::set<uiClassCommon*> reached;
    elements waiting{ui_element(root.hover.get())};
    while (!waiting.empty() && waiting.back()) {
        const ui_element from = waiting.back();
        waiting.pop_back();
        // An element that is already in the set is not expanded again. Without this the search
        // would circle for ever between neighbours that lead to each other.
        if (!reached.insert(from.get()).second)
            continue;
        // Each element is tried in all four directions, and whatever is hovered after the press
        // joins the stack, even if the focus has not moved.
        for (const pad_button way : {pad_button::right, pad_button::down, pad_button::left, pad_button::up}) {
            {
                // The last press may have moved the focus, so it is put back on the element under
                // test before each direction. The scope makes this root the current one just for
                // that call and ends before the frame is run.
                const ui_root_scope at_work(root);
                uiHoverSet(root, from.get(), true);
            }
            game.step(1);
            game.press(way);
            waiting.emplace_back(root.hover.get());
        }
    }
    return reached;
}

// Joins the log lines that report a fault, one to a line. The result is compared with an empty
// string rather than reduced to a bool, so that a failed check prints the lines themselves.
std::string faults(const running_game& game)
{
    std::string found;
    for (const std::string& line : game.log)
        if (line.starts_with("UI:") || line.find("Morvast script") != line.npos || line.find("Identifier") != line.npos)
            found += line + "\n";
    return found;
}

}

TEST_CASE("every screen of the menu opens without a fault, and a gamepad reaches all that is on it")
{
    running_game game;
    game.enter_menu();
    save_played_game(1, 3600);
    for (const tour_stop& stop : menu_tour()) {
        CAPTURE(std::string(stop.name));
        // Cleared before the page opens, so that a fault is counted against the stop that caused
        // it.
        game.log.clear();
        go_to(game, stop);
        CHECK(faults(game) == "");

        uiClassRoot& root = *uiDefaultOnion().GetTopLayer()->root;
        elements controls;
        // The controls are listed before the pad starts to move, and are compared with what it
        // reached by the address of the element, not by name.
        list_controls(ui_element(&root), controls);
        const auto reached = reached_by_pad(game, root);
        CHECK_FALSE(controls.empty());
        for (const ui_element& control : controls) {
            CAPTURE(ui_text(control->identifier));
            CHECK(reached.contains(control.get()));
            // What can be hovered must also take a click at some time. The version text is exempt,
            // as it may be hovered without being a button.
            CHECK((control->CanCaptureClickAnyEver() || control->GetType() == "class_ui_version_text"));
        }
    }
}

TEST_CASE("a gamepad's focus goes to what stands beside it, and nowhere that leaves the page by accident")
{
    using enum pad_button;
    // One row is a path of choices from the menu, the element to stand on, the direction pushed
    // and the element expected afterwards. Where both names are the same, as with "begin" and
    // down, the focus must stay put.
    struct way {
        std::vector<const char*> page;
        const char* from;
        pad_button push;
        const char* to;
    };
    running_game game;
    game.enter_menu();
    for (const auto& [page, from, push, to] : {way{{"new game", "slot 3"}, "back", right, "begin"},
             {{"new game", "slot 3"}, "prologue", right, "begin"}, {{"new game", "slot 3"}, "begin", left, "back"},
             {{"new game", "slot 3"}, "begin", down, "begin"}, {{"language"}, nullptr, down, "russian"},
             {{"settings", "menu.settings.gamepad"}, "menu.settings.gamepad", right, "gamepad_aim_assist"},
             {{"settings", "menu.settings.gamepad"}, "gamepad_aim_assist", left, "menu.settings.gamepad"}}) {
        CAPTURE(std::string(to));
        go_to(game, tour_start::menu);
        game.press(up);
        for (const char* line : page)
            REQUIRE(game.choose_by_pad(line));
        game.step();
        // A row without a starting element tests the focus that the page itself gives to a pad
        // when it opens, as with "language", where one push down must land on "russian".
        if (from) {
            uiClassRoot& root = *uiDefaultOnion().GetTopLayer()->root;
            const ui_root_scope at_work(root);
            uiHoverSet(root, game.find(from), true);
        }
        game.step();
        game.press(push);
        CHECK(game.hovered() == to);
    }
}

TEST_CASE("there is a way back from every page, by gamepad and by keyboard")
{
    running_game game;
    game.enter_menu();
    save_played_game(1, 3600);
    for (const tour_stop& stop : menu_tour()) {
        // Stops that begin elsewhere than in the menu, or that need no click, have no page of the
        // menu to come back from.
        if (stop.from != tour_start::menu || stop.clicks.empty())
            continue;
        CAPTURE(std::string(stop.name));
        // The page is opened anew for each device, because the first round has already left it.
        for (const bool by_pad : {true, false}) {
            go_to(game, stop);
            // "quit" on the screen is the sign that the main menu is back. A nested page may need
            // several presses, so up to four are allowed, and pressing ends as soon as it is
            // found.
            for (int steps = 0; steps < 4 && !game.find("quit"); ++steps)
                by_pad ? game.press(pad_button::east) : game.press(keys::escape);
            CHECK(game.find("quit"));
        }
    }
}

TEST_CASE("a new game's equipment is described in the words of its record")
{
    running_game game;
    game.enter_menu();
    // The record is changed before the page is opened. The text is one that no page would contain
    // by itself, so finding it proves that the description comes from the record.
    gamedata("loadouts").records->get("equipment_3").as_record()->set("description", "Found in a lake");
    for (const char* element : {"new game", "slot 1", "equipment_3"})
        REQUIRE(game.choose(element));
    // Just the frame between the two calls is recorded, and the recording is switched off again so
    // that later tests don't go on collecting calls.
    record_drawing(true);
    game.step();
    CHECK(std::ranges::any_of(recorded(), [](const drawn& call) { return call.name == "Found in a lake"; }));
    record_drawing(false);
}

TEST_CASE("whoever only looks at the rules of a preset keeps it")
{
    running_game game;
    game.enter_menu();
    for (const char* preset : {"rookie", "standard", "survivor", "hunter"}) {
        CAPTURE(std::string(preset));
        go_to(game, {"", {"new game", "slot 1", preset, "custom"}, ""});
        // The pages are read from the data of the open screen, so a page added later is visited
        // too. There must be more than one, or the walk through them would prove little.
        array& pages = *uiGetData().get("options")["pages"].as_array();
        REQUIRE(pages.size() > 1);
        for (const value& page : pages)
            REQUIRE(game.choose(std::string(page["name"].text())));
        // After every page has been opened the name is still that of the preset. The change of a
        // single rule further down is what turns it into "custom".
        CHECK(uiGetData().get("difficulty_name").text() == preset);
        REQUIRE(game.choose("difficulty.page.enemies"));
        REQUIRE(game.choose("smart_ai"));
        CHECK(uiGetData().get("difficulty_name").text() == "custom");
    }
}

TEST_CASE("options are changed by mouse and by pad, and kept when the window is closed among them")
{
    running_game game;
    game.enter_menu();
    go_to(game, {"", {"settings", "menu.settings.gamepad"}, ""});
    REQUIRE(game.choose_by_pad("gamepad_aim_assist"));
    game.press(pad_button::down);  // to the way back only once it is let go
    CHECK(game.hovered() == "gamepad_aim_assist");

    go_to(game, {"", {"settings", "menu.settings.sound"}, ""});
    REQUIRE(game.point_at("main volume"));
    const rectangle row = game.find("main volume")->world;
    // Takes x in the 1920 by 1080 area of the interface and converts it to the window. The pointer
    // is moved and two frames pass before the button changes, so that the press or release happens
    // at the new place.
    const auto press_at = [&](double x, bool down) {
        feed_pointer(area_to_window({x, row.centre().y}, {0, 0, 1920, 1080}));
        game.step(2);
        feed_button(buttons::left, down);
        game.step(2);
    };
    press_at(row.left + 772, true);  // the beginning of the track, then beyond its end
    CHECK(settings_get(setting::main_volume) == 0);
    // The button is still held from the call before, so this is a drag. The release lies 200
    // beyond the row, and the value must stop at 1 instead of growing with the distance.
    press_at(row.right + 200, false);
    CHECK(settings_get(setting::main_volume) == 1);

    REQUIRE(game.point_at("main volume"));
    game.press(pad_button::down);  // to the next row, which is held between two presses
    const double before = settings_get(setting::radiation_volume);
    // The first south takes hold of the row, left then lowers the value by one step of 0.05
    // instead of moving the focus, and the second south lets go.
    game.press(pad_button::south);
    game.press(pad_button::left);
    game.press(pad_button::south);
    CHECK(settings_get(setting::radiation_volume) == doctest::Approx(before - 0.05));

    // Both rounds begin on "radiation volume" and go up to "main volume". After taking hold and
    // letting go, down must move the focus again, which also leaves the second round where the
    // first one started.
    for (const bool by_pad : {true, false}) {
        CAPTURE(by_pad);
        const auto press = [&](pad_button button, int key) { by_pad ? game.press(button) : game.press(key); };
        press(pad_button::up, keys::up);
        REQUIRE(game.hovered() == "main volume");
        press(pad_button::south, keys::enter);
        press(pad_button::east, keys::escape);  // only lets go
        press(pad_button::down, keys::down);
        CHECK(game.hovered() == "radiation volume");
    }

    // The game is closed while the settings page is still open, so the value in the file can't
    // have come from leaving the page. It is the 1 that the drag above has set.
    game_close();
    CHECK(json_read(db_path("settings.json")).content["data"]["settings"]["main volume"].number() == 1);
}

TEST_CASE("the window's size is named on an upright display, and on a smaller one than the game was last played on")
{
    running_game game;
    game.enter_menu();
    // In each row the size named is larger than the display in at least one direction: 1920 wide
    // on a display of 1200, 3840 on 1920, and 1280 on 1024. The label must name it all the same.
    const struct {
        int resolution;
        point display;
        const char* name;
    } rows[] = {{1, {1200, 1920}, "1920 x 1080"}, {3, {1920, 1080}, "3840 x 2160"}, {0, {1024, 600}, "1280 x 720"}};
    for (const auto& row : rows) {
        // The setting and the display are both in place before the page is opened, so that the
        // page is built from them.
        settings_set("resolution", row.resolution);
        pretend_window(row.display, true, row.display);
        go_to(game, {"", {"settings", "menu.settings.graphics"}, ""});
        // The label is not on the option itself but on one of its children, so all of them are
        // searched.
        const auto& texts = game.find("resolution")->children();
        CHECK(std::ranges::any_of(texts, [&](const ui_element& text) { return text->Get(key("label")).text() == row.name; }));
    }
}

TEST_CASE("a gamepad can't switch itself off, which would leave a player without keyboard outside")
{
    running_game game;
    game.enter_menu();
    go_to(game, {"", {"settings", "menu.settings.gamepad"}, ""});
    // The pad can stand on the switch and press it, but the setting stays on. The same choice made
    // without the pad below does switch it off.
    REQUIRE(game.choose_by_pad("enable_gamepad_devices"));
    CHECK(settings_get(setting::enable_gamepad_devices));
    REQUIRE(game.choose("enable_gamepad_devices"));
    CHECK_FALSE(settings_get(setting::enable_gamepad_devices));
}

TEST_CASE("a language chosen in a pause is that of the whole menu and of the people who wait below it")
{
    running_game game;
    game.enter_menu();
    go_to(game, {"", {"settings", "menu.settings.game"}, "", tour_start::pause});
    const auto shows = [](const char* text) {
        const std::vector<ui_element> labels = uiFindAllType(*uiDefaultOnion().GetTopLayer()->root, "class_ui_version_text");
        return labels.at(0)->Get(key("label")).text().find(text) != std::string_view::npos;
    };
    // Looks among the sleeping people too, since those in the room don't act during a pause.
    // Returns null when nobody has the id, so the three that are used are required to exist before
    // their names are asked for.
    const auto person = [](const char* id) {
        for (npc& who : each_npc(who::asleep_too))
            if (who.npc_id == id)
                return &who;
        // The cast gives both returns the same type, without which the lambda's return type could
        // not be deduced.
        return static_cast<npc*>(nullptr);
    };
    const auto name_of = [&](const char* id) { return npc_dialogue_get_name(person(id)->id()); };
    const char* const numbered = "hub_green_army";
    REQUIRE((person("barman") && person("hub_loner") && person(numbered)));
    // A name with a number has no translation as a whole: the word must change and the digits,
    // with their leading zero, must stay.
    person(numbered)->npc_name = "Watcher 012345";
    // Copies, taken before the language changes, to be compared with the names after it has been
    // changed back.
    const std::string barman = name_of("barman"), loner = name_of("hub_loner");
    CHECK(shows("NO CLOUD"));
    REQUIRE(game.choose_by_pad("language"));
    game.step(2);
    CHECK(shows("НЕТ ОБЛАКА"));
    CHECK(name_of("barman") == "Бармен Глеб");
    // This name is not known beforehand, so it is just checked for Latin letters. The cast is
    // needed because isalpha is undefined for negative values, which the bytes of Cyrillic text
    // can be where char is signed.
    CHECK(std::ranges::none_of(name_of("hub_loner"), [](char c) { return std::isalpha(static_cast<unsigned char>(c)); }));
    CHECK(name_of(numbered) == "Наблюдатель 012345");
    CHECK(game.hovered() == "language");
    CHECK_FALSE(db_get_save_on_close("local settings"));  // the page still writes once, when it is left
    // The focus is still on "language", so one more press brings back the first language, and with
    // it exactly the names from before.
    game.press(pad_button::south);
    CHECK(name_of("barman") == barman);
    CHECK(name_of("hub_loner") == loner);
}

TEST_CASE("rules that are changed in a pause are kept when the window is closed among them")
{
    running_game game;
    game.enter_menu();
    go_to(game, {"", {"difficulty", "custom", "difficulty.page.enemies"}, "", tour_start::pause});
    const bool before = difficulty_get(difficulty::smart_ai);
    REQUIRE(game.choose("smart_ai"));
    // Closed on the page of rules itself, without a step back that could have stored them. The
    // second start then has to find the changed rule in what was saved.
    game_close();
    game.start_again();
    game.enter_menu();
    REQUIRE(game.choose("continue"));
    REQUIRE(game.reach(hub_room));
    // Compared with the value read at the beginning rather than with a fixed one, so the test
    // holds whichever way the rule stands by default.
    CHECK(difficulty_get(difficulty::smart_ai) != before);
}

TEST_CASE("a pause names the difficulty in force, and leads from one's own rules back to a preset")
{
    running_game game;
    game.enter_menu();
    // Changing "smart_ai" turns the rules into one's own, and "back" leads to the cards, where the
    // tick must now be on "custom".
    go_to(game, {"", {"difficulty", "custom", "difficulty.page.enemies", "smart_ai", "back"}, "", tour_start::pause});
    const auto has_tick = [&](const char* card) { return game.find(card)->Get(key("chosen")).truthy(); };
    CHECK(has_tick("custom"));
    // Choosing a preset over one's own rules asks first. "no" must leave the tick where it was,
    // and "yes" moves it and stores the preset's name under "shared".
    REQUIRE(game.choose("survivor"));
    REQUIRE(game.choose("no"));
    game.step(2);
    CHECK(has_tick("custom"));
    REQUIRE(game.choose("survivor"));
    REQUIRE(game.choose("yes"));
    game.step(2);
    CHECK(has_tick("survivor"));
    CHECK_FALSE(has_tick("custom"));
    CHECK(db_read_ext("shared", "difficulty", "__preset_name").text() == "survivor");
}

TEST_CASE("a double click does nothing on the page or the question that its first click has brought under the mouse")
{
    running_game game;
    game.enter_menu();
    // Each row gives the place to start from, what is double clicked, an element that must be
    // there after the first click has worked, and the name of the difficulty, which would differ
    // if the second click had counted too.
    const struct {
        tour_stop from;
        const char *clicked, *leads_to, *difficulty;
    } rows[] = {
        {{"", {"language"}, ""}, "russian", "new game", ""},
        {{"", {}, "", tour_start::prologue_done}, "continue", "survivor", ""},
        {{"", {"difficulty", "custom", "difficulty.page.enemies", "smart_ai", "back"}, "", tour_start::pause}, "hunter", "yes",
            "custom"},
        {{"", {"difficulty", "rookie"}, "", tour_start::pause}, "yes", "hunter", "rookie"},  // from the same rules
    };
    for (const auto& [from, clicked, leads_to, difficulty] : rows) {
        CAPTURE(std::string(clicked));
        go_to(game, from);
        REQUIRE(game.point_at(clicked));
        // Copied before the click, since the element may be gone once the page has changed.
        const rectangle place = game.find(clicked)->world;
        game.double_click({place.left + 100, place.centre().y});
        CHECK(game.find(leads_to));
        CHECK(uiGetData().get("difficulty_name").text() == difficulty);
    }

    go_to(game, {"", {"new game", "slot 1", "equipment_3"}, ""});
    CHECK_FALSE(ui_mouse_waits());  // only a part of the page has changed
}

TEST_CASE("two quick clicks at different places of the menu both count")
{
    running_game game;
    game.enter_menu();
    for (const char* line : {"language", "russian"}) {
        REQUIRE(game.find(line));
        // The centre is looked up anew for each line, so the second click lands where "russian"
        // stands, away from the first. "new game" at the end shows that both were taken.
        feed_pointer(area_to_window(game.find(line)->world.centre(), {0, 0, 1920, 1080}));
        game.step(2);
        feed_button(buttons::left, true);
        game.step(2);
        feed_button(buttons::left, false);
        game.step(2);
    }
    CHECK(game.find("new game"));
}

TEST_CASE("a pause says of the rules that the hunt under way has settled that they count from the next one")
{
    running_game game;
    game.enter_menu();
    // Opens a page, points at the rule without choosing it, and returns a copy of its description,
    // which would otherwise be lost when the next page is opened.
    const auto help = [&](const tour_stop& stop) {
        go_to(game, stop);
        REQUIRE(game.point_at("hardcore_lose_ammo"));
        return std::string(game.find("option description")->Get(key("label")).text());
    };
    // The same rule is read twice: when a new game is set up, where the remark must be missing,
    // and in a pause, where the description must end with it.
    const std::string before = help({"", {"new game", "slot 1", "custom", "difficulty.page.death"}, ""});
    const std::string during = help({"", {"difficulty", "custom", "difficulty.page.death"}, "", tour_start::pause});
    CHECK(before.find("next hunt") == before.npos);
    CHECK(during.ends_with("\nTakes effect with the next hunt."));
}

TEST_CASE("a new version is told once, to who had an older one")
{
    running_game game;
    game.enter_menu();
    // Goes back to the menu on each call, because the notice appears as a layer when the menu
    // opens. Asking is therefore also what uses the notice up.
    const auto is_told = [&] {
        go_to(game, tour_start::menu);
        return uiDefaultOnion().LayerExists(key("game update"));
    };
    CHECK_FALSE(is_told());
    // An older version is written as the last one played. The first look after this finds the
    // notice and the second does not.
    db_write_ext("local settings", "game_version", "version", "1.4.1");
    CHECK(is_told());
    CHECK_FALSE(is_told());
}

TEST_CASE("the list of slots shows what happened to them while the player was elsewhere")
{
    running_game game;
    game.enter_menu();
    save_played_game(1, 3600);
    go_to(game, {"", {"load"}, ""});
    const auto is_empty = [&](const char* slot) { return game.find(slot)->Get(key("is_empty")).truthy(); };
    CHECK(is_empty("slot 2"));
    // The window loses the focus and gets it back while the list stays open. Slot 2 is written in
    // between, so the list has to be read again without the player leaving the page.
    for (const bool focused : {false, true}) {
        save_played_game(2, 60);
        pretend_window({1920, 1080}, focused);
        game.step(2);
    }
    CHECK_FALSE(is_empty("slot 2"));
}

TEST_CASE("a gamepad stays on its slot when the list is drawn up anew, so that the press that follows takes no other")
{
    running_game game;
    game.enter_menu();
    save_played_game(1, 3600);
    go_to(game, tour_start::menu);
    REQUIRE(game.choose_by_pad("load"));
    game.step(5);
    REQUIRE(game.hovered() == "slot 1");
    game.press(pad_button::down);
    REQUIRE(game.hovered() == "slot 2");
    // Losing and regaining the focus makes the list be drawn up anew, with new elements in place
    // of the hovered one. The focus must be found again by slot.
    for (const bool focused : {false, true}) {
        pretend_window({1920, 1080}, focused);
        game.step(2);
    }
    game.step(5);
    CHECK(game.hovered() == "slot 2");
    // The slot is kept just while the page is open: left and opened again, the list begins with
    // slot 1.
    game.press(pad_button::east);
    REQUIRE(game.choose_by_pad("load"));
    game.step(5);
    CHECK(game.hovered() == "slot 1");
}

TEST_CASE("a gamepad stays on the page that it has chosen, and begins each pause with the way back to the game")
{
    running_game game;
    game.enter_menu();
    // Each pair is a line of the pause and a page below it. East from the page returns to the
    // line, and south on the line opens the page again with the focus on the page chosen before.
    for (const auto& [line, page] : {std::pair{"help", "help.armour"}, {"settings", "menu.settings.graphics"}}) {
        CAPTURE(std::string(page));
        go_to(game, tour_start::pause);
        game.press(pad_button::up);
        CHECK(game.hovered() == "resume");
        REQUIRE(game.choose_by_pad(line));
        REQUIRE(game.choose_by_pad(page));
        game.step(5);
        CHECK(game.hovered() == page);
        game.press(pad_button::east);
        game.step(5);
        CHECK(game.hovered() == line);
        game.press(pad_button::south);
        game.step(5);
        CHECK(game.hovered() == page);
    }
}

TEST_CASE("gamepad and arrow keys begin on the difficulty in force, so that a hasty second press changes nothing")
{
    running_game game;
    game.enter_menu();
    // Pointers to the two methods, so that pad and arrow keys go through the same steps from both
    // starting places.
    for (const auto choose : {&running_game::choose_by_pad, &running_game::choose_by_arrows})
        for (const auto& [start, line] : {std::pair{tour_start::pause, "difficulty"}, {tour_start::prologue_done, "continue"}}) {
            CAPTURE(std::string(line));
            go_to(game, start);
            // Set before the list is opened, because the focus is chosen when it opens. "hunter"
            // must then be hovered without any further push.
            uiGetData().set("difficulty_name", "hunter");
            REQUIRE((game.*choose)(line));
            game.step(5);
            CHECK(game.hovered() == "hunter");
        }
}

TEST_CASE("whoever thinks better of quitting leaves the picture of the sequel with Escape")
{
    running_game game;
    game.enter_menu();
    REQUIRE(game.choose("quit"));
    game.step(5);
    REQUIRE(game.find("exit"));
    game.press(keys::escape);
    CHECK_FALSE(game_has_ended());
    REQUIRE(game.choose("quit"));  // it is shown once
    CHECK(game_has_ended());
}

TEST_CASE("the prompt about the sequel offers a trailer when there is one, and the game goes on after it")
{
    // Each round has a game of its own, as the prompt is shown once. The file is written before
    // the menu is entered, so that the trailer is known by the time of quitting.
    for (const std::string trailer : {"", "https://example.org/trailer"}) {
        running_game game;
        if (!trailer.empty())
            write_file(file_root_path(file_root::save) + "online.json", R"({"sequel_trailer": ")" + trailer + R"("})");
        game.enter_menu();
        REQUIRE(game.choose("quit"));
        game.step(5);
        REQUIRE(game.find("exit"));
        // Without a trailer there is nothing to choose, so the choice itself must fail. The number
        // of texts shown with its address is compared with the same condition and is thus 0 or 1.
        CHECK(game.choose("trailer") == !trailer.empty());
        CHECK(std::ranges::count(shown_texts(), trailer, &shown_text::text) == !trailer.empty());
        CHECK(game.find("exit"));
        CHECK(game.choose("word"));
        CHECK(game_has_ended());
    }
}
