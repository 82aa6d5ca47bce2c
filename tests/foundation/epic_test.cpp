/*
 * Tests act as the game does, let time pass and then look at what the server holds, what the log
 * says and how the requests ended. server.script lists the outcomes of the next requests of one
 * type, and when they are used up the server answers normally again. The fixture keeps its server
 * between launches, so a second log_in shows what was stored or is still owed.
 */
#include "epic_machine.h"

#include <doctest/doctest.h>

TEST_CASE_FIXTURE(epic_machine, "Epic: a login ends one way or the other, and tells no secret")
{
    const struct {
        const char* type;
        int outcome;
        const char* line;
    } cases[] = {
        {epic::auth_login_result, 7, "FAILED: auth (7)"},
        {epic::auth_login_result, scripted_epic::silence, "FAILED: timeout in AUTH_PENDING"},
        {epic::connect_login_result, 7, "FAILED: connect (7)"},
        {epic::create_user_result, 7, "FAILED: create_user (7)"},
        {epic::create_user_result, epic::will_retry, "READY puid=p1"},
    };
    // The rows share one server, and each sets the outcome for the step it is about. Only the last
    // row ends logged in, and the renewal below needs that session.
    for (const auto& c : cases) {
        CAPTURE(c.line);
        server.script[c.type] = {c.outcome};
        launch();
        // This is long enough for the silent login to run into its timeout.
        pass(32);
        CHECK(platform_login_settled());
        CHECK(platform_ready() == (c.outcome == epic::will_retry));
        CHECK(logged(c.line));
        CHECK_FALSE(logged("secret"));
    }

    // The session is renewed after 50 minutes. The first attempt gets no answer, the second is
    // refused and the third succeeds, all within the 160 seconds that are added.
    server.script[epic::connect_login_result] = {scripted_epic::silence, 7};
    pass(50 * 60 + 160);
    CHECK(logged("#1 via fallback-50min"));
    CHECK(logged("#3 via retry"));
    CHECK(logged("re-login ok"));
}

TEST_CASE_FIXTURE(epic_machine, "Epic: a developer logs in by the settings, and a notice renews the login once")
{
    launch_with(parse_launcher_options({"-epicdev"}));
    // There is no epic.json yet, so this login has to fail before the file supplies the host and
    // the credential.
    pass(3);
    CHECK(logged("FAILED: no credentials"));
    REQUIRE(write_file(folder + "epic.json", R"({"dev_host": "localhost:6547", "dev_credential": "secret name"})"));
    launch_with(parse_launcher_options({"-epicdev"}));
    pass(3);
    CHECK(platform_ready());
    CHECK_FALSE(logged("secret"));

    for (const char* type : {epic::expiration_notice, epic::login_status_notice}) {
        const int logins = server.requests[epic::connect_login_result];
        const ref<record> notice(new record{{"type", type}, {"previous_status", 2}, {"current_status", 0}});
        // The same notice comes twice before a frame has passed, and the two must lead to a single
        // login request.
        platform_async_event(notice);
        platform_async_event(notice);
        pass(1);
        CHECK(server.requests[epic::connect_login_result] == logins + 1);
    }
}

TEST_CASE_FIXTURE(epic_machine, "Epic: a refused total is sent again after ever longer waits")
{
    log_in();
    // The first six sends are refused, so the seventh is the one that counts. The waits double
    // from 30 seconds and stop growing at 300, which puts that send about 1050 seconds after the
    // first.
    server.script[epic::ingest_stat_result] = {7, 7, 7, 7, 7, 7};
    platform_stat_increment("totalkills");
    platform_flush();
    for (const int wait : {30, 60, 120, 240, 300, 300}) {
        const int sent = server.requests[epic::ingest_stat_result];
        int seconds = 0;
        for (; server.requests[epic::ingest_stat_result] == sent && seconds < 400; ++seconds)
            pass(1);
        // Seconds are counted whole and answers take time, hence the margin of 3.
        CHECK(std::abs(seconds - wait) <= 3);
    }
    pass(1);
    CHECK(server.stats["totalkills"] == 1);
}

TEST_CASE_FIXTURE(epic_machine, "Epic: another account meets nothing of the remembered one")
{
    log_in();
    // The launcher names no user in the next run, so it starts as the remembered anna although the
    // server's account is boris. What is earned and saved in that run must not reach his account,
    // and the cloud stays closed. The run after it starts as boris.
    server.account = "boris";
    log_in("");
    platform_achievement_unlock("first");
    save(1);
    pass(20);
    CHECK(platform_user_id() == "anna");
    CHECK_FALSE(platform_cloud_available());
    CHECK(server.files.empty());
    CHECK(server.achievements.empty());
    log_in("");
    CHECK(platform_user_id() == "boris");
    CHECK(platform_cloud_available());
}

TEST_CASE_FIXTURE(epic_machine, "Epic: progress is merged with the server's and stays owed until it is confirmed")
{
    server.stats["totalkills"] = 5;
    server.achievements = {"elsewhere"};
    launch();
    // The login isn't finished yet, so these 3 are counted locally and then meet the server's 5.
    // The larger total wins instead of the sum, and the two later kills make it 7.
    platform_stat_increment("totalkills", 3);
    pass(3);
    CHECK(logged("totalkills=3/5→5"));
    CHECK(platform_achievement_is_unlocked("elsewhere"));

    platform_stat_increment("totalkills");
    platform_flush();
    platform_stat_increment("totalkills");  // while the upload is unanswered
    pass(5);
    CHECK(server.stats["totalkills"] == 7);

    platform_achievement_unlock("last");
    // No frame passes between the unlock and the shutdown, so the next run has to deliver it.
    platform_shutdown();
    log_in();
    CHECK(server.achievements.contains("last"));
}

TEST_CASE_FIXTURE(epic_machine, "Epic: after a developer's reset everything can be earned again, also in the next run")
{
    log_in();
    platform_achievement_unlock("first");
    platform_stat_increment("totalkills", 3);
    pass(5);
    // This reset leaves achievements alone, while the next one clears them as well.
    platform_debug_reset_stats();
    CHECK(platform_achievement_is_unlocked("first"));
    platform_debug_reset_stats_and_achievements();
    CHECK_FALSE(platform_achievement_is_unlocked("first"));

    // The server's side has to be emptied too, since a login merges what it finds there.
    server.achievements.clear();  // on the store's portal
    server.stats.clear();
    platform_shutdown();
    log_in();
    CHECK_FALSE(platform_achievement_is_unlocked("first"));
    platform_achievement_unlock("first");
    platform_stat_increment("totalkills");
    pass(5);
    CHECK(server.achievements.contains("first"));
    // A total of 1 shows that the 3 kills from before the reset weren't sent again.
    CHECK(server.stats["totalkills"] == 1);
}

TEST_CASE_FIXTURE(epic_machine, "Epic: the cloud ends with what was asked for last")
{
    log_in();
    // Nothing was written shortly before, so this goes out within the second. Writes that follow
    // closely have to wait.
    platform_cloud_write("a", "first");
    pass(1);
    SUBCASE("writes wait their turn as one, or until a flush")
    {
        const cloud_request second = platform_cloud_write("a", "second");
        const cloud_request third = platform_cloud_write("a", "third");
        pass(5);
        CHECK(server.files["a"] == "first");
        platform_flush();
        pass(1);
        CHECK((second->ok && third->ok));
        CHECK(server.files["a"] == "third");
        // One upload was for "first" and one for "third". The second request is still answered as
        // ok, because the newer text stands in for its own.
        CHECK(server.requests[epic::write_file_result] == 2);
    }
    SUBCASE("a delete drops the write before it, not the one after it")
    {
        platform_cloud_write("a", "second");
        platform_cloud_delete("a");
        pass(20);
        CHECK(server.files.empty());
        // The refused delete has to be tried again, and the write that was asked for after it must
        // still come last.
        server.script[epic::delete_file_result] = {epic::invalid_auth};
        platform_cloud_delete("a");
        platform_cloud_write("a", "third");
        pass(40);
        CHECK(server.files["a"] == "third");
    }
    SUBCASE("a delete that was given up, but is still carried out, spares the next game's save")
    {
        // The game stops waiting for this delete, but the server carries it out afterwards. Had
        // the new text been sent too early, the late delete would remove it.
        server.script[epic::delete_file_result] = {scripted_epic::late};
        platform_cloud_delete("a");
        platform_cloud_write("a", "second");
        pass(80);
        CHECK(server.files["a"] == "second");
    }
    SUBCASE("a write that is put back is not passed by a newer one")
    {
        // The old text is put back twice, first as busy and then for the login. The new one
        // arrives 2.25 seconds in, and an old text sent after it would win.
        server.script[epic::write_file_result] = {epic::busy, epic::invalid_auth};
        platform_cloud_write("b", "old");
        pass(2.25);
        platform_cloud_write("b", "new");
        pass(40);
        CHECK(server.files["b"] == "new");
    }
    SUBCASE("a deleted save leaves no copy behind, although its transfer was to be tried again")
    {
        server.script[epic::write_file_result] = {epic::invalid_auth};
        platform_cloud_write("b", "secret");
        pass(1);
        // The text lies in a local file for as long as its transfer may be repeated, so a delete
        // has to remove that file too.
        CHECK(file_exists(folder + "pds/up_b"));
        platform_cloud_delete("b");
        pass(1);
        CHECK_FALSE(file_exists(folder + "pds/up_b"));
    }
    SUBCASE("a read fails rather than giving an empty text")
    {
        server.loses_downloads = true;
        // The silence is meant for the first read. The second gets an answer but no content, and
        // the third asks for a file that was never written.
        server.script[epic::read_file_result] = {scripted_epic::silence};
        const cloud_request unanswered = platform_cloud_read("a");
        const cloud_request lost = platform_cloud_read("a");
        const cloud_request missing = platform_cloud_read("b");
        pass(70);
        CHECK(unanswered->error == "timeout");
        CHECK(missing->error == "missing");
        // The lost download is still open after 70 seconds and fails only in the ten that follow.
        CHECK_FALSE(lost->done);
        pass(10);
        CHECK(lost->error == "read (staging)");
    }
    // Whatever the subcase did, no request may be left waiting.
    CHECK(platform_cloud_pending() == 0);
}

TEST_CASE("Epic: delays, failures and restarts lose no progress and bring back no old or deleted save")
{
    for (unsigned seed = 1; seed <= 28; ++seed) {
        CAPTURE(seed);
        epic_machine game;
        // Both generators start from the seed, so a failing seed can be run again with the same
        // actions and the same trouble.
        std::mt19937 random(seed);
        game.server.random.seed(seed);
        game.server.longest_delay = 4000;
        game.server.trouble = 20;
        std::set<std::string> unlocked;
        // saves never goes back, so a number isn't used twice. After saves 1 and 2 and a delete,
        // the next save is 3, and an old save that came back would be recognised by its number.
        int kills = 0, saves = 0, progress = 0;  // no progress: no slot

        for (int run = 0; run < 10; ++run) {
            game.boot();
            // Whatever the last run left unfinished, the game must open with the latest progress,
            // or with 0 after a delete.
            REQUIRE(game.saved() == progress);
            for (int action = 0; action < 15; ++action) {
                // Of ten values two unlock a medal, four count a kill, three save and one deletes
                // the slot.
                const unsigned choice = random() % 10;
                if (choice < 2) {
                    // insert gives the stored name whether or not it is new, so a medal may be
                    // unlocked again.
                    platform_achievement_unlock(*unlocked.insert("medal" + std::to_string(random() % 40)).first);
                } else if (choice < 6) {
                    platform_stat_increment("totalkills");
                    ++kills;
                } else if (choice < 9) {
                    progress = ++saves;
                    game.save(progress);
                } else {
                    db_file_delete("shared");
                    game.open_slot(1);
                    progress = 0;
                }
                // Between 0 and 5 seconds pass. With 0 the next action follows before the platform
                // has had a frame.
                game.pass(random() % 6);
            }
            platform_shutdown();  // the window is closed on whatever is under way
        }

        // Trouble is still on, so a boot can end without leave to change the slot in the cloud. It
        // is repeated until the slot may be synced, as the cloud could not catch up otherwise.
        do
            game.boot();
        while (!db_cloud_may_change(slot_file));
        game.server.trouble = 0;
        // An hour without trouble leaves room for several retries, even at the longest wait of 300
        // seconds.
        game.pass(60 * 60);
        CHECK(game.saved() == progress);
        CHECK(game.server.achievements == unlocked);
        CHECK(game.server.stats["totalkills"] == kills);
        // After a final delete the cloud must have no file either, and otherwise its text must
        // equal the local one.
        CHECK(game.server.files.contains(slot_file) == (progress > 0));
        if (progress > 0)
            CHECK(game.server.files[slot_file] == game.text(slot_file));
    }
}
