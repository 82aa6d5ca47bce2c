// What the game tells the store and the outside services, and what it keeps to itself.

#include "foundation/settings.h"
#include "online/analytics.h"
#include "online/messages_client.h"
#include "steam_game.h"

#include <doctest/doctest.h>

namespace {

// Written out as online.json by write_settings. The tests later look for these values again in
// requests, in what the analytics client heard and in the log.
const std::string keys_file = R"({"messages_host": "api.example.org", "messages_domain_key": "abcd1234",
    "messages_game_key": "prod_key", "analytics_game_key": "game", "analytics_secret_key": "hush"})";

// Joins every call into one string, so a single comparison checks which calls came, with what
// arguments and in what order: "1.4.2;game hush;quit;" is set_build, then start, then game_quits.
struct noting_analytics final : analytics_client {
    std::string heard;

    void set_build(const std::string& version) override { heard += version + ";"; }
    void start(const std::string& game_key, const std::string& secret_key) override
    {
        heard += game_key + " " + secret_key + ";";
    }
    void game_quits() override { heard += "quit;"; }
};

// Notes the requests to the messages service, and answers as it does, quoting what it was sent.
void answer_as_service(std::vector<std::string>& requests, int session_code = 200)
{
    // The script keeps a reference to the caller's vector, so the tests declare that vector before
    // the game and it outlives it.
    set_http_script([&requests, session_code](const http_request& request) -> http_answer {
        // A request to any other service finds no connection and isn't noted, so the tests can
        // compare the whole list.
        if (request.address.find("/game/") == std::string::npos)
            return {.reached = false};
        const auto token = request.headers.find("x-session-token");
        // With a session token in the headers the token is noted, otherwise the body. An entry
        // that ends in "t0k3n" thus shows that the token from the session answer was passed on.
        requests.push_back(request.address + " " + (token == request.headers.end() ? request.body : token->second));
        // A refusal quotes the request's body, game key included, so logging the answer as it
        // stands would fail the check for secrets.
        if (request.address.ends_with("session"))
            return {session_code, session_code == 200 ? R"({"session_token": "t0k3n"})" : "refused " + request.body};
        return {200, R"({"for": "t0k3n", "messages": [{"body": "first"}, {"body": "Good hunting"}]})"};
    });
}

}

TEST_CASE("the player is asked once about statistics, and the clients stay silent either way")
{
    std::vector<std::string> requests;
    const auto analytics = std::make_shared<noting_analytics>();
    steam_game game;
    game.write_settings(keys_file);
    answer_as_service(requests);
    analytics_set_client(analytics);
    game.enter_menu();

    bool shares = false;
    // The assignment sits in its own parentheses: it stores the result of the choice, and the test
    // stops if "share" can't be chosen.
    SUBCASE("yes") { REQUIRE((shares = game.choose("share"))); }
    SUBCASE("backing out") { game.press(keys::escape); }
    game.step(10);
    CHECK(game.find("new game"));
    CHECK(game.logged("Init: Setting up LootLocker") == shares);
    CHECK(count(kind_by_name("LootLocker")) == 2);
    // Agreeing alone reaches no analytics client. Only the direct call of analytics_setup below
    // does, and then only after a yes.
    CHECK(analytics->heard == "");

    analytics_setup();
    shut_down_game();
    CHECK(analytics->heard == (shares ? "1.4.2;game hush;quit;" : "quit;"));
    CHECK(requests.empty());
    CHECK(game.steam->tickets_asked == 0);
    // Has to be checked before the next start, because start_from_steam sets this counter back to
    // zero.
    CHECK(game.steam->shutdowns == 1);

    // A second start on the same saved settings: the question must not come back, whether it was
    // answered or backed out of.
    game.start_from_steam();
    game.enter_menu();
    CHECK_FALSE(game.find("share"));
    CHECK((settings_get(setting::collect_data) != 0) == shares);
}

TEST_CASE("switched on, the messages client signs in and logs no secret")
{
    std::vector<std::string> requests;
    steam_game game;
    game.write_settings(keys_file);
    game.enter_menu();
    lootlocker_switch_on();
    // Installed only after the menu is open, so the list begins with what setup_lootlocker sends.
    answer_as_service(requests);
    setup_lootlocker();
    game.step(10);
    const std::string base = "https://abcd1234.api.example.org/game/";
    // Comparing whole vectors fixes the order too: the ticket is verified, a session opened, and
    // the messages asked for with its token. The domain key becomes the first part of the host
    // name.
    CHECK(requests
        == std::vector{base + R"(v1/player/verify {"key":"prod_key","platform":"steam","token":"0AFF007C"})",
            base + R"(v2/session {"game_key":"prod_key","platform":"steam","player_identifier":"76561190000000001",)"
                + R"("game_version":"0.0.0.1"})",
            base + "v1/messages t0k3n"});
    CHECK(std::ranges::count(game.log, "Good hunting") == 1);

    requests.clear();
    answer_as_service(requests, 403);
    setup_lootlocker();
    game.step(10);
    // Verifying still gets a 200 and the session a 403, so the third request, for the messages,
    // must not be sent.
    CHECK(requests.size() == 2);
    CHECK(game.logged("refused"));
    for (const char* secret : {"prod_key", "t0k3n", "0AFF007C"})
        CHECK_FALSE(game.logged(secret));

    shut_down_game();
    // Each of the two setups took a ticket, and both are given back, the one of the refused
    // session too.
    CHECK(game.steam->tickets_cancelled == 2);
    CHECK(game.steam->shutdowns == 1);
}

TEST_CASE("hexadecimal text")
{
    // Negative numbers come in two's complement, with at least the asked digits and more if the
    // sign needs them. One digit holds -8 as "8", but -9 takes two: 256 - 9 = 247, which is F7.
    // For -255 it is 4096 - 255 = 3841, or F01.
    const std::tuple<int, int, std::string> cases[] = {{255, 1, "FF"}, {10, 2, "0A"}, {0, 1, "0"}, {0, 0, ""}, {-1, 1, "F"},
        {-8, 1, "8"}, {-9, 1, "F7"}, {-255, 1, "F01"}, {-2, 4, "FFFE"}};
    for (const auto& [number, digits, text] : cases)
        CHECK(dec_to_hex(number, digits) == text);
}

TEST_CASE("Steam gets each screenshot once, whoever asked for it")
{
    steam_game game;
    game.enter_menu();
    game.steam->wants_screenshot = true;
    game.step();
    REQUIRE(game.steam->screenshots.size() == 1);
    CHECK(game.steam->screenshots[0].starts_with(file_root_path(file_root::save) + "screenshots/"));
    // After the path come a blank and the size of the window, as in ".png 1280x720".
    CHECK(game.steam->screenshots[0].ends_with(join_text({".png ", window_size().x, "x", window_size().y})));

    // Steam's own wish and the F12 key fall together here and must give one picture, so the count
    // goes from 1 to 2. The key alone then makes it 3.
    game.steam->wants_screenshot = true;
    game.press(keys::f1 + 11);
    CHECK(game.steam->screenshots.size() == 2);
    game.press(keys::f1 + 11);
    CHECK(game.steam->screenshots.size() == 3);
}
