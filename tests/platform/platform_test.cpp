/*
 * Drives the platform layer through its public functions, with no store at all, with a scripted
 * Steam client and with a store that answers late. A test that needs a running platform makes a
 * run, which points the save area at a new folder, collects the log and then starts the platform.
 * From there platform_pump moves time on, and the checks read request results, the log and the
 * members of the scripted client. Two tests call plain parsing functions and need no run.
 */
#include "scripted_steam.h"
#include "slow_store.h"

#include "core/files.h"
#include "core/log.h"
#include "engine/system/system.h"
#include "engine/world/frame.h"

#include <doctest/doctest.h>

#include <filesystem>

#include <unistd.h>

namespace {

// A fresh run with a save area of its own.
struct run {
    explicit run(std::vector<const char*> options = {}, platform_set_up set_up = {})
    {
        // mkdtemp writes the chosen name over the six X's, so it needs a writable buffer. The
        // slash is added because file names are simply appended to folder.
        std::string name = (std::filesystem::temp_directory_path() / "morvast_platform_XXXXXX").string();
        folder = std::string(mkdtemp(name.data())) + "/";
        set_file_root(file_root::save, folder);
        set_log_echo(false);
        // The listener holds this, so a run must stay where it was made, and the destructor has to
        // take the listener away before log is gone.
        set_log_listener([this](const std::string& line) { log += line + "\n"; });
        // The program's name comes first, as in argv, so the options under test start at index 1.
        options.insert(options.begin(), "morvast");
        set_launch_arguments(static_cast<int>(options.size()), options.data());
        // Comes last: the save root, the listener and the arguments have to be in place before the
        // platform starts.
        platform_start_up(std::move(set_up));
    }
    ~run()
    {
        set_log_listener(nullptr);
        delete_folder(folder);
    }

    std::string folder, log;
};

platform_set_up with(const std::shared_ptr<scripted_steam>& steam) { return {.steam = steam, .backend = nullptr}; }

}

TEST_CASE("without a store the game plays offline and says so once")
{
    run r({"-AUTH_PASSWORD=secret"});
    CHECK(platform_user_id() == "offline");
    CHECK(platform_target() == platform_kind::none);
    const cloud_request write = platform_cloud_write("a", "text");
    // With no backend the request is finished inside the call, so it can be read without a pump
    // and nothing is left pending.
    CHECK(write->done);
    CHECK_FALSE(write->ok);
    CHECK(write->error == "no backend");
    CHECK(platform_cloud_pending() == 0);
    platform_pump();
    platform_pump();
    // The first and the last place of these words are the same, so the second pump added no
    // further line.
    CHECK(r.log.find("update no-op") == r.log.rfind("update no-op"));

    // The exchange code reaches neither log.
    const std::string file = read_file(r.folder + "platform.log").value();
    CHECK(file.find("AUTH_PASSWORD=<redacted>") != std::string::npos);
    CHECK((file + r.log).find("secret") == std::string::npos);
}

TEST_CASE("started by Epic's launcher without its services, the game goes on at once in the account's folder")
{
    run r({"-AUTH_TYPE=exchangecode", "-AUTH_PASSWORD=secret", "-epicuserid=anna"});
    platform_pump();
    platform_pump();
    CHECK(platform_is(platform_kind::epic));
    CHECK(platform_login_settled());
    CHECK(platform_user_id() == "anna");
    CHECK(platform_cloud_write("a", "text")->error == "not logged in");
    // After start-up and two pumps the password is no longer kept in the options either.
    CHECK(platform_launcher_options().auth_password.empty());
    CHECK(r.log.find("secret") == std::string::npos);
}

TEST_CASE("launchers pass their options as prefixes")
{
    const launcher_options options =
        parse_launcher_options({"-epicuserid=a", "-epicuserid=b", "-AUTH_TYPE=exchangecode", "-epiclocale=pt_BR", "-epicdev"});
    // Of two options with the same prefix the later one wins.
    CHECK(options.epicuserid == "b");
    CHECK(options.epiclocale == "pt_BR");
    CHECK(options.epicdev);
    CHECK(options.launched_by_epic());
    // The developer flag alone does not count as a start by Epic, whereas -EpicPortal alone does.
    CHECK_FALSE(parse_launcher_options({"-epicdev"}).launched_by_epic());
    CHECK(parse_launcher_options({"-EpicPortal"}).launched_by_epic());
}

TEST_CASE("pads are known by what they call themselves")
{
    // An empty or unknown description falls back to Xbox, and "XInput" outweighs the "ps" that
    // stands later in the same text.
    struct {
        const char* description;
        gamepad_family family;
    } cases[] = {
        {"", gamepad_family::xbox},
        {"XInput pad, ps layout", gamepad_family::xbox},
        {"Sony DualSense", gamepad_family::playstation},
        {"Wireless Controller", gamepad_family::playstation},
        {"Nintendo Switch Pro Controller", gamepad_family::nintendo},
        {"Flight stick", gamepad_family::xbox},
    };
    for (const auto& c : cases)
        CHECK(gamepad_family_from_description(c.description) == c.family);
}

TEST_CASE("Steam answers for itself")
{
    const auto steam = std::make_shared<scripted_steam>();
    run r({}, with(steam));
    CHECK(platform_is(platform_kind::steam));
    CHECK(platform_user_id() == "76561190000000001");
    platform_stat_increment("kills");
    platform_stat_increment("kills", 4);
    // One without an amount and then four more: 1 + 4 = 5.
    CHECK(steam->stats["kills"] == 5);
    platform_achievement_unlock("first_blood");
    CHECK(platform_achievement_is_unlocked("first_blood"));
    platform_debug_reset_stats();
    CHECK(steam->stats.empty());
    // The first reset clears the stats and spares the achievements; the second one below takes
    // both.
    CHECK(platform_achievement_is_unlocked("first_blood"));
    platform_debug_reset_stats_and_achievements();
    CHECK_FALSE(platform_achievement_is_unlocked("first_blood"));

    CHECK(platform_cloud_read("save")->error == "missing");
    // The scripted client answers within the call, so ok and error can be read straight from the
    // returned request.
    CHECK(platform_cloud_write("save", "text")->ok);
    CHECK(platform_cloud_read("save")->text == "text");
    // Zero makes the client refuse to store the text, and the same number has to turn up in the
    // error.
    steam->write_answer = 0;
    CHECK(platform_cloud_write("save", "other")->error == "steam_file_write=0");

    CHECK(platform_input_controller_type().handles.empty());
    steam->controller_types = {3, 13};
    CHECK(platform_input_controller_type().family == gamepad_family::playstation);
    steam->controller_types = {14};
    CHECK(platform_input_controller_type().is_steam_deck);
    CHECK(platform_input_controller_type().family == gamepad_family::xbox);
}

TEST_CASE("a quit waits for the cloud, but not for ever")
{
    slow_store_facts facts;
    run r({}, {.steam = nullptr, .backend = std::make_unique<slow_store>(facts)});
    CHECK(platform_user_id() == "offline");  // an id that leads out of the save area names no folder
    int told = 0;
    const cloud_request write = platform_cloud_write("save", "text");
    // Adds 1 for a successful finish and 0 for a failed one, so told also shows whether the
    // callback came twice.
    write->on_done = [&](PlatformCloudRequest& done) { told += done.ok; };

    for (int frame = 0; frame < 5; ++frame)
        platform_pump();
    platform_request_quit(3);
    platform_pump();
    platform_pump();
    // With a deadline of 3, two pumps after the request are not enough. The third, below, shuts
    // the store down in both subcases.
    CHECK(facts.shutdowns == 0);
    SUBCASE("until the answer") { facts.answer_all(); }
    SUBCASE("until the deadline") {}
    platform_pump();
    CHECK(facts.shutdowns == 1);
    // Answered, the write is done and told is 1. At the deadline it is not done and told stays 0.
    CHECK(told == static_cast<int>(write->done));
    // The log speaks of a timeout exactly when the write was left unfinished.
    CHECK((r.log.find("timed out with 1 requests") != std::string::npos) == !write->done);
    // One more pump must neither repeat the callback nor shut the store down again.
    platform_pump();
    CHECK(told == static_cast<int>(write->done));
    CHECK(facts.shutdowns == 1);
}
