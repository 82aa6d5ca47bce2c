// Installing from the workshop and uploading to it, against a store that is slow, fails and answers out of order.

#include "mod_menu.h"

#include "core/data_formats.h"
#include "core/json.h"
#include "engine/system/system.h"
#include "engine/world/rooms.h"
#include "game/saves/save_slots.h"
#include "mods/workshop/installer.h"
#include "ui/state.h"
#include "world/location.h"

namespace {

constexpr int check_frames = 80, patience = 1600;
// One byte short of its total and still marked as needing an update, yet the tests expect an item
// in this state to be installed once it has a folder: neither figure may hold that up.
constexpr workshop_download whole{.needs_update = true, .bytes_downloaded = 999, .bytes_total = 1000};

// The base has already entered the menu when the store is connected, so every test starts there
// with a network and no subscriptions.
struct subscriber : mod_menu {
    subscriber() { connect(); }

    // Null when there are no more than rank boxes, which the tests use to check that a box is
    // gone. Ranks move up when an earlier box closes.
    static ugc_steamworks_installer* installer(int rank = 0)
    {
        return static_cast<ugc_steamworks_installer*>(nth(kind_by_name("ugc_steamworks_installer"), rank));
    }
    value entry(int place) const { return json_parse(file("installed_mods.json")).content.at(place); }
};

struct author : subscriber {
    static value status(const char* field) { return uiGetData().get("ugc_upload_status")[field]; }
    std::string id_in_meta(const char* key) const { return ini_file(file("Mods/mine/meta.ini")).get("leave blank", key); }
};

}

TEST_CASE_FIXTURE(subscriber, "a subscription is downloaded, installed and loaded, also while the player is in the bunker")
{
    game.step(check_frames);
    CHECK(file("installed_mods.json") == "none");

    // The id is above 2147483647, so it would come out changed in the file if it passed through a
    // signed 32-bit integer on the way.
    store.subscribed = {3456789012};
    store.downloads[3456789012] = {true, true, 250, 1000};
    game.step(2 * check_frames);
    REQUIRE(installer());
    CHECK_FALSE(installer(1));
    CHECK(installer()->download_string == "Downloaded 250 of 1000");
    CHECK(file("installed_mods.json") == R"([{"workshop_id":3456789012,"installed":0,"folder":""}])");
    // A click must not close the box of a download that is still running.
    game.click(installer()->box().centre());
    REQUIRE(installer());

    saveslot_assign(3);
    saveslot_new();
    REQUIRE(game.reach(hub_room));
    game.step(60);
    // The download ends while the player is in the bunker: state and folder change together, and
    // three frames later the item has to be entered as installed.
    store.downloads[3456789012] = whole;
    store.folders[3456789012] = store_folder(3456789012, "Shovel");
    game.step(3);
    CHECK(entry(0)["installed"].whole() == 1);
    CHECK(file("store/3456789012/meta.ini").find("workshop_id=\"3456789012\"") != std::string::npos);
    // Installed on disk but not loaded yet; the list shows the mod after "reload" further down.
    CHECK(ask("UiModGetAnyDirty").truthy());

    go_to_room(menu_room);
    game.step(2 * check_frames);
    CHECK_FALSE(installer());
    REQUIRE(game.choose("refuse"));  // with a store the menu first asks about sharing data
    REQUIRE(game.choose("mods"));
    REQUIRE(game.choose("reload"));
    CHECK(listed() == "Shovel");

    // The store lists it for a while after the unsubscribe.
    ask("UiModDelete", {0});
    // The scripted unsubscribe merely notes the item, so store.subscribed holds it through all
    // these frames, nearly five times check_frames. The entry must not come back in that time.
    game.step(399);
    CHECK(file("installed_mods.json") == "[]");
}

TEST_CASE_FIXTURE(
    subscriber, "an installation that fails says so, is not entered as installed, and is tried again in the next run")
{
    // A list that breaks off in the middle. It must not stop the installer, and the checks of
    // entry() below need a readable one in its place.
    write_file(mods.folder() + "installed_mods.json", "[{");
    store.subscribed = {1, 2, 3, 4};
    // Four ways to be unfinished: 1 has no download state at all, 2 is downloaded but has no
    // folder, 3 has a folder without a mod's files in it, and 4 waits with 0 of 1000 bytes.
    store.downloads = {{2, whole}, {3, whole}, {4, {true, false, 0, 1000}}};
    store.folders = {{3, mods.folder()}};
    REQUIRE(game.until([] { return installer(); }));
    // One frame short of the limit the first box must still be waiting; the four frames after that
    // take it past 1600, and the error has to be there.
    game.step(patience - 1);
    CHECK_FALSE(installer(0)->error());
    game.step(4);
    CHECK(installer(0)->error_string == "Steam failed to download? (maybe an empty mod?)");
    CHECK(installer(1)->error_string == "Steam failed to install? (maybe an empty mod?)");
    CHECK(installer(2)->error_string == "Important file missing from mod.");
    CHECK(installer(3)->error_string == "Steam failed to download? (maybe an empty mod?)");
    CHECK(installer(1)->box().top - installer(0)->box().top == 117.5);

    // The fourth only stood in the store's queue.
    store.downloads[4] = whole;
    store.folders[4] = store_folder(4, "Late");
    // An error isn't final: when the store delivers after all, the same box recovers. Only place 3
    // in the list turns to installed.
    game.step(3);
    CHECK_FALSE(installer(3)->error());
    for (int place = 0; place < 4; ++place)
        CHECK(entry(place)["installed"].whole() == (place == 3));

    // A closed box makes the next one the first, so rank 0 is clicked four times. Items 1 to 3 are
    // still not installed, but their boxes must stay away for the rest of the run.
    for (int boxes = 0; boxes < 4; ++boxes)
        game.click(installer()->box().centre());
    game.step(check_frames);
    CHECK_FALSE(installer());

    store.downloads[1] = whole;
    store.folders[1] = store_folder(1, "First");
    // The store belongs to the fixture and keeps its subscriptions over the restart, but it has to
    // be connected again. Items 1, 2 and 3 get boxes; 4 was installed before and gets none.
    game.start_again();
    game.enter_menu();
    connect();
    game.step(check_frames);
    CHECK(entry(0)["installed"].whole() == 1);
    CHECK(count(kind_by_name("ugc_steamworks_installer")) == 3);
}

TEST_CASE_FIXTURE(subscriber, "boxes over the menu take their clicks, and leave a player with a pad in peace")
{
    store.subscribed = {1, 2, 3};
    // Item 3 has no download state, so its box, the third, stays busy until the test completes it.
    store.downloads[1] = store.downloads[2] = whole;
    for (const workshop_item item : {1, 2})
        store.folders[item] = store_folder(item, "Mod");
    game.step(2 * check_frames);
    const rectangle settings = game.find("settings")->world;
    REQUIRE(installer(2));
    // Without this overlap the clicks below would miss the menu and prove nothing.
    REQUIRE(installer(2)->box().bottom > game.find("new game")->world.top);
    // Ten pixels into the menu's column and one above the lower edge of the box. The menu must not
    // react to a click there, whether the box is busy and stays or is finished and closes.
    const point both{settings.left + 10, installer(2)->box().bottom - 1};
    game.click(both);
    CHECK(game.find("settings"));
    REQUIRE(installer(2));

    store.downloads[3] = whole;
    store.folders[3] = store_folder(3, "Last");
    game.step(3);
    game.click(both);
    CHECK(game.find("settings"));
    CHECK_FALSE(installer(2));

    // After a press on the pad finished boxes leave without a click: still there after 500 frames,
    // gone after 700.
    game.press(pad_button::down);
    game.step(500);
    CHECK(installer());
    game.step(200);
    CHECK_FALSE(installer());
}

TEST_CASE_FIXTURE(author, "a mod goes to the workshop from the manager, and the next upload updates it")
{
    add("mine", "tags=guns, maps\n");
    mods.load();
    game.log.clear();
    REQUIRE(game.choose_by_pad("mods"));
    REQUIRE(game.choose_by_pad("upload 0"));
    REQUIRE(game.choose_by_pad("yes"));
    // An answer to a request that nobody made. The upload has to pass it over and go on waiting
    // for its own.
    store.answer_creation(store.last_request + 1, 555);
    game.step(30);
    CHECK(label("progress") == "Connecting to Steam...");
    // -3 while another upload is in progress.
    CHECK(ask("ugc_upload", {"mine"}).whole() == -3);

    store.answer_creation(store.last_request, 3456789012);
    // 300 of 1200 is the 0.25 that upload_dec shows below.
    store.progress = {3, "Uploading", 300, 1200};
    game.step(12);
    CHECK(id_in_meta("workshop_id") == "3456789012");
    CHECK(id_in_meta("author_id") == "76561190000000001");
    CHECK(store.updated == 3456789012);
    CHECK(store.content.title == "The mine");
    // Tags are split at the comma alone, so the second keeps its space.
    CHECK(store.content.tags == std::vector<std::string>{"guns", " maps"});
    CHECK(store.content.preview_file == mods.folder_of("mine") + "/icon.png");
    CHECK(store.change_note == "1.2");
    CHECK(status("upload_dec").number() == 0.25);

    // Idle counts as success because committing was seen before it. In the test of mishaps below,
    // idle without committing ends as "Steam returned invalid".
    store.progress = {workshop_progress::committing, "Committing"};
    game.step(200);
    store.progress = {workshop_progress::idle, "Invalid"};
    game.step(2);
    CHECK(label("progress") == "Mod successfully uploaded to Steamworks.");
    CHECK(status("upload_progress_string").text() == "1200 of 1200");
    REQUIRE(game.choose_by_pad("page"));
    CHECK(shown_texts().back().text.ends_with("id=3456789012"));
    REQUIRE(game.choose_by_pad("close"));
    CHECK(json_write_compact(uiGetData().get("ugc_upload_status")) == R"({"in_progress":false})");
    CHECK(screen_faults() == "");

    // Cleared so that the check below can't pass on the first upload's value. The id now comes
    // from meta.ini, and items_created stays at 1.
    store.updated = 0;
    CHECK(ask("ugc_upload", {"mine"}).truthy());
    game.step(10);
    CHECK(store.updated == 3456789012);
    CHECK(store.items_created == 1);
}

TEST_CASE_FIXTURE(author, "an upload that can't begin creates nothing")
{
    add("mine");
    add("theirs", "[leave blank]\nauthor_id=76561190000000002\n");
    // A folder without meta.ini and icon is refused with -2, and so is a path, even one that leads
    // to a complete mod.
    mods.add("bare", "");
    mods.load();
    CHECK(ask("ugc_upload", {"bare"}).whole() == -2);
    CHECK(ask("ugc_upload", {"../Mods/mine"}).whole() == -2);

    REQUIRE(game.choose("mods"));
    REQUIRE(game.choose("upload 2"));
    CHECK(label("question") == "Cannot upload: This mod belongs to another account");
    CHECK_FALSE(game.find("yes"));

    steam->online = false;
    CHECK(ask("ugc_upload", {"mine"}).whole() == -1);
    CHECK(store.last_request == 0);
}

TEST_CASE_FIXTURE(author, "an upload that goes wrong ends with its reason")
{
    struct mishap {
        const char* reason;
        std::function<void()> happens;
    };
    // clang-format off
    const mishap mishaps[] = {
        {"mods.upload.not_created", [&] { store.events[0].succeeded = false; }},
        {"mods.upload.not_created", [&] { store.events[0].published_file_id = 0; }},
        {"Missing 'author' in mod meta file", [&] { mods.write("mine", "meta.ini", "[mod]\nname=Mine\nversion=1\n"); }},
        {"Failed to find mod meta file", [&] { delete_file(mods.folder_of("mine") + "/meta.ini"); }},
        {"Error: Folder of mod not found", [&] { game.step(3); delete_folder(mods.folder_of("mine")); }},
        {"Warning: Problem getting progress", [&] { store.progress.reset(); }},
        {"Notice: Steam stopped replying", [&] { store.progress = {workshop_progress::committing, "Committing"}; }},
        {"Steam returned invalid", [&] { store.progress = {workshop_progress::idle, "Invalid"}; }},
    };
    // clang-format on
    for (const mishap& m : mishaps) {
        CAPTURE(std::string(m.reason));
        // Written anew in each round because some mishaps delete or replace the files;
        // workshop_id=0 makes the upload ask for a new item. The store's progress isn't reset, so
        // the mishaps that change it come last and each sets its own.
        add("mine", "[leave blank]\nworkshop_id=0\n");
        REQUIRE(ask("ugc_upload", {"mine"}).truthy());
        // The answer is queued before the mishap, since the first two alter events[0]. Its number
        // is last_request, so ugc_upload must have made its request by the time it returns.
        store.answer_creation(store.last_request, 42);
        m.happens();
        game.step(220);
        CHECK(status("error_string").text().starts_with(m.reason));
        CHECK(status("status").whole() == 13);
        CHECK(status("show_button_1").truthy());
        CHECK_FALSE(status("show_button_2").truthy());
        // An upload that got no id must not have written one into the mod.
        if (status("workshop_id").is_undefined())
            CHECK(id_in_meta("workshop_id") == "0");
    }
}
