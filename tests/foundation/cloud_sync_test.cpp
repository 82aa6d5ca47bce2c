/*
 * A save area is set up over a fake store, texts are put on the local side, the cloud side or
 * both, and a sync job is stepped until it ends. The tests then compare both copies, the backups
 * and the conflict flag. The scripted Steam lets a job finish in one step, while the slow store
 * holds its answers back until answer_all. The conflict flag outlives a job and affects later
 * saves, so tests set it before a job whose outcome they read.
 */
#include "save_area.h"

#include "foundation/cloud_sync.h"
#include "platform/scripted_steam.h"
#include "platform/slow_store.h"

#include <doctest/doctest.h>

namespace {

const std::string second_slot = "save_shared_2.dat";

// The amount tells two saves apart and the day decides which is newer. payload(2, 2) holds Amount
// 2 and the timestamp text "45002.5", one day after payload(1, 1) with "45001.5".
std::string payload(int amount, int day)
{
    return R"({"data":{"general":{"Exp":{"Amount":)" + std::to_string(amount) + R"(}}},"timestamp":")"
        + std::to_string(45000 + day) + ".5\"}";
}

// The conflict is cleared first, so the returned value comes from this job and not from an earlier
// one. A single step has to finish the job, which rules out a store that answers later.
cloud_conflict sync(cloud_sync_mode mode, std::optional<bool> used_before)
{
    set_database_cloud_conflict(cloud_conflict::none);
    set_previously_using_cloud_saves(used_before);
    db_cloud_sync_all(mode);
    db_cloud_sync_step();
    CHECK(db_cloud_sync_is_done());
    return database_cloud_conflict();
}

}

TEST_CASE("local files and cloud copies come together by who is asked and what is newer")
{
    // The text for a missing file is the one that area.text gives, so a row can compare it like
    // any content.
    const std::string none = "<missing>", older = payload(1, 1), newer = payload(2, 2);
    constexpr auto ask = cloud_sync_mode::ask, take = cloud_sync_mode::take_cloud, keep = cloud_sync_mode::keep_local;
    constexpr auto quiet = cloud_conflict::none, alone = cloud_conflict::local_only, differ = cloud_conflict::different;
    // Each row gives the mode, the earlier use of the cloud and both copies, then what must be
    // left. With ask and earlier use, a newer cloud copy replaces the local one and leaves one
    // backup. Without known earlier use the same pair is a conflict and nothing moves. payload(1,
    // 2) and newer both carry 45002.5 but differ in amount, so time can't decide and the player is
    // asked.
    struct {
        cloud_sync_mode mode;
        std::optional<bool> used_before;
        std::string local, cloud;
        cloud_conflict conflict;
        std::string local_after, cloud_after;
        int backups;
    } cases[] = {
        {ask, true, none, newer, quiet, newer, newer, 0},
        {ask, true, newer, none, alone, newer, none, 0},
        {ask, true, older, newer, quiet, newer, newer, 1},
        {ask, true, newer, older, differ, newer, older, 0},  // the last push failed: progress is never dropped unasked
        {ask, true, newer, payload(1, 2), differ, newer, payload(1, 2), 0},  // saved within a second
        {ask, true, newer, newer, quiet, newer, newer, 0},
        {ask, false, older, newer, differ, older, newer, 0},
        {ask, std::nullopt, newer, newer, quiet, newer, newer, 0},
        {ask, std::nullopt, older, newer, differ, older, newer, 0},
        {ask, true, older, "no save at all", quiet, older, "no save at all", 0},
        {ask, true, none, "{}", quiet, none, "{}", 0},
        {take, true, newer, older, quiet, older, older, 1},
        {take, true, newer, none, quiet, none, none, 1},
        {keep, true, older, newer, quiet, older, older, 1},
        {keep, true, older, none, quiet, older, older, 0},
        {keep, true, none, older, quiet, older, older, 0},
    };
    for (const auto& c : cases) {
        // The distance from the start of the table is the row's index, which a failure then shows.
        CAPTURE(&c - cases);
        const auto steam = std::make_shared<scripted_steam>();
        // A new area for each row keeps the backups of one row out of the count of the next.
        save_area area({.steam = steam, .backend = nullptr});
        if (c.local != none)
            REQUIRE(write_file(area.path(second_slot), c.local));
        if (c.cloud != none)
            steam->files[second_slot] = c.cloud;
        CHECK(sync(c.mode, c.used_before) == c.conflict);
        CHECK(area.text(second_slot) == c.local_after);
        // The lookup comes after contains, because operator[] would add an empty file to the map.
        CHECK((steam->files.contains(second_slot) ? steam->files[second_slot] : none) == c.cloud_after);
        CHECK(static_cast<int>(list_folder(area.path("backup")).files.size()) == c.backups);
    }
}

TEST_CASE("the player is asked again until every file has followed his answer")
{
    const auto steam = std::make_shared<scripted_steam>();
    save_area area({.steam = steam, .backend = nullptr});
    REQUIRE(write_file(area.path(second_slot), payload(1, 1)));
    // The unreadable copy goes first: the question must stay open and using_cloud off, although
    // the job has ended. Only the second round, with a readable copy, may close the question and
    // turn the setting on.
    for (const bool readable : {false, true}) {
        steam->files[second_slot] = readable ? payload(2, 2) : "no save at all";
        set_database_cloud_conflict(cloud_conflict::different);
        db_cloud_sync_all(cloud_sync_mode::take_cloud);
        db_cloud_sync_step();
        CHECK((database_cloud_conflict() == cloud_conflict::none) == readable);
        CHECK(db_read_ext("local settings", "cloud", "using_cloud").truthy() == readable);
    }
}

TEST_CASE("a file that comes from the cloud is the one in memory too")
{
    const auto steam = std::make_shared<scripted_steam>();
    save_area area({.steam = steam, .backend = nullptr});
    // The slot is opened while the cloud is still empty, so the 7 can reach memory only if the job
    // reloads the open slot.
    area.open_slot(2);
    steam->files[second_slot] = payload(7, 1);
    sync(cloud_sync_mode::ask, true);
    CHECK(db_read_ext("general", "Exp", "Amount").whole() == 7);

    store("general", "Exp", "Amount", 8);
    CHECK(steam->files[second_slot] == area.text(second_slot));  // every save is pushed
    // Deleting takes the open slot's file, and its cloud copy has to go with it.
    db_file_delete("shared");
    CHECK_FALSE(steam->files.contains(second_slot));
}

TEST_CASE("a game that the player gave up for the cloud doesn't come back as an empty one")
{
    const auto steam = std::make_shared<scripted_steam>();
    save_area area({.steam = steam, .backend = nullptr});
    area.open_slot(2);
    store("general", "Exp", "Amount", 8);
    // With the cloud copy gone, taking the cloud's side means deleting the local file, while the
    // slot is still open in memory. A later write to that slot must not create the file again
    // until the slot is opened anew.
    steam->files.erase(second_slot);
    sync(cloud_sync_mode::take_cloud, true);
    store("shared", "difficulty", "smart_ai", true);  // as the menu may
    CHECK(area.text(second_slot) == "<missing>");
    area.open_slot(2);  // a new game
    store("general", "Exp", "Amount", 1);
    CHECK(file_exists(area.path(second_slot)));
}

TEST_CASE("a slot that was deleted while the cloud was off stays deleted, and takes no later game with it")
{
    const auto steam = std::make_shared<scripted_steam>();
    save_area area({.steam = steam, .backend = nullptr});
    sync(cloud_sync_mode::ask, true);
    area.open_slot(2);
    store("general", "Exp", "Amount", 8);
    // The delete can't reach the cloud now, so the copy stays there. The next sync after the
    // restart has to know of the deletion, or it would fetch the old game back.
    steam->cloud = false;
    db_file_delete("shared");
    REQUIRE(steam->files.contains(second_slot));
    steam->cloud = true;

    std::string expected = "<missing>";
    SUBCASE("nobody has played since") {}
    // This timestamp is 85000.5, far beyond the deletion, so the save counts as a later game and
    // must come down to the local side.
    SUBCASE("another machine has begun a new game") { steam->files[second_slot] = expected = payload(1, 40'000); }
    area.restart();
    CHECK(sync(cloud_sync_mode::ask, false) == cloud_conflict::none);
    CHECK(area.text(second_slot) == expected);
    // Both sides have to agree: the old copy is gone from the cloud too, or the new game is on
    // both.
    CHECK(steam->files.contains(second_slot) == file_exists(area.path(second_slot)));
}

TEST_CASE("the job waits for a slow store without holding up the frame")
{
    // The facts are kept outside the backend, which the area takes over, so the test can still
    // answer requests and look at the files. They are declared first and therefore outlive it.
    slow_store_facts store;
    store.files[second_slot] = payload(7, 1);
    save_area area({.steam = nullptr, .backend = std::make_unique<slow_store>(store)});
    set_previously_using_cloud_saves(true);
    db_cloud_sync_all();
    int frames = 0;
    // The limit turns a job that never ends into a failed check instead of a hanging test.
    for (; !db_cloud_sync_is_done() && frames < 100; ++frames) {
        db_cloud_sync_step();
        // The job may have no more than one answer outstanding at a time.
        CHECK(store.answers.size() <= 1);
        store.answer_all();
    }
    CHECK(frames < 20);
    CHECK(area.text(second_slot) == payload(7, 1));
}

TEST_CASE("an answer that can't be followed is told, costs neither copy, and holds back later saves")
{
    slow_store_facts store;
    save_area area({.steam = nullptr, .backend = std::make_unique<slow_store>(store)});
    const std::string ours = payload(1, 1), theirs = payload(2, 2);
    REQUIRE(write_file(area.path(second_slot), ours));
    store.files[second_slot] = theirs;
    // A plain file under the folder's name keeps a backup from being written there.
    const auto block_backups = [&] {
        delete_folder(area.path("backup"));
        REQUIRE(write_file(area.path("backup"), "no folder"));
    };

    cloud_sync_mode answer = cloud_sync_mode::take_cloud;
    SUBCASE("the cloud doesn't answer") { store.reachable = false; }
    SUBCASE("our file can't be backed up before it is replaced") { block_backups(); }
    SUBCASE("or before it is deleted")
    {
        store.files.erase(second_slot);
        block_backups();
    }
    SUBCASE("the cloud's copy can't be backed up")
    {
        answer = cloud_sync_mode::keep_local;
        block_backups();
    }
    // The copy is taken after the subcase has made its changes, so it holds the state that the
    // failed job must leave.
    const auto cloud_before = store.files;
    set_database_cloud_conflict(cloud_conflict::different);
    db_cloud_sync_all(answer);
    // All 100 frames are run, even if the job ends sooner, so that a repeated message would show
    // up in the count below.
    for (int frame = 0; frame < 100; ++frame) {
        db_cloud_sync_step();
        store.answer_all();
    }
    CHECK(area.text(second_slot) == ours);
    CHECK(database_cloud_conflict() == cloud_conflict::different);
    REQUIRE(area.told_and_warned().size() == 1);
    CHECK(area.told.front().starts_with("Your saves could not be matched"));

    area.open_slot(2);
    // While the conflict is open, a save still goes to the local file but must not be pushed. The
    // cloud keeps their copy, or stays empty where the subcase erased it.
    db_write_ext("general", "Exp", "Amount", 8);
    store.answer_all();
    CHECK(area.text(second_slot) != ours);
    CHECK(store.files.contains(second_slot) == cloud_before.contains(second_slot));
    CHECK((!store.files.contains(second_slot) || store.files[second_slot] == theirs));
    // The flag would otherwise hold back the pushes of tests that run later.
    set_database_cloud_conflict(cloud_conflict::none);
}

TEST_CASE("a useless file that only the cloud has doesn't keep the question open")
{
    const auto steam = std::make_shared<scripted_steam>();
    save_area area({.steam = steam, .backend = nullptr});
    steam->files[second_slot] = "no save at all";
    // There is no local file here, so neither answer has anything to carry over and both close the
    // question. With a local file beside the useless copy, take_cloud leaves it open.
    for (const cloud_sync_mode answer : {cloud_sync_mode::take_cloud, cloud_sync_mode::keep_local}) {
        set_database_cloud_conflict(cloud_conflict::different);
        db_cloud_sync_all(answer);
        db_cloud_sync_step();
        CHECK(database_cloud_conflict() == cloud_conflict::none);
    }
}
