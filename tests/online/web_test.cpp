// News and images from a real server on this machine, which also answers badly.

#include "core/json.h"
#include "engine/graphics/images.h"
#include "engine/system/http.h"
#include "engine/system/system.h"
#include "game_ui/news_text.h"
#include "modder.h"
#include "online/news.h"
#include "online/sprite_downloader.h"
#include "small_server.h"
#include "steam_game.h"
#include "ui/widgets/text.h"

#include <doctest/doctest.h>

#include <chrono>

namespace {

// The announced length is separate from the body, so a test can promise more bytes than it sends.
// The status is put in as it stands and may bring further header lines, as the redirect to
// /image.php does.
std::string reply(const std::string& body, std::size_t announced, const std::string& status = "200 OK")
{
    return "HTTP/1.1 " + status + "\r\nContent-Length: " + std::to_string(announced) + "\r\nConnection: close\r\n\r\n" + body;
}

std::string reply(const std::string& body) { return reply(body, body.size()); }
std::string feed(const std::string& items) { return R"({"appnews": {"newsitems": [)" + items + "]}}"; }

// The first item has markup and a line break to clean up. The second has an address that isn't a
// web page, which a click must not open.
const std::string two_items = R"(
    {"title": "[b]Patch[/b] 1.4", "date": 1736380800, "url": "https://example.org/patch", "contents": "[h1]Fixes[/h1]\n for all"},
    {"title": "Older", "date": 1704067200, "url": "file:///etc/passwd", "contents": "Words"})";

// Steps with real time between the frames, until some request has ended.
bool await_answer(running_game& game)
{
    // The server answers in real time while the game counts frames, so each look waits a
    // millisecond. Any end counts, a failed request as well as a good one; only progress doesn't.
    const auto ended = [] {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        return std::ranges::any_of(http_events(), [](const http_event& event) { return event.status != http_status::progress; });
    };
    game.step();  // the events of the last frame are those of an earlier request
    return game.until(ended, 5000);
}

// Goes through the element and then its children in order, and ends each label with "|", so a test
// sees where one text stops. No element gives an empty text, which lets a missing news panel be
// compared with "".
std::string texts_below(const uiClassCommon* element)
{
    if (!element)
        return {};
    const auto* const text = dynamic_cast<const uiClassText*>(element);
    std::string all = text ? text->label() + "|" : "";
    for (const ui_element& child : element->children())
        all += texts_below(child.get());
    return all;
}

// Boots with a server that gives this reply, up to the menu with its news. Gives the path that was asked for.
std::string boot_with_news(steam_game& game, const std::string& answer)
{
    std::string asked;
    {
        // The server lives only in this block. By the time the menu opens it is gone, so what the
        // menu shows was fetched during the start.
        const small_server server([&](int connection, const std::string& path, const std::string&) {
            asked = path;
            small_server::say(connection, answer);
        });
        // The fixture has already started once without this address, so the settings are written
        // first and the game is started again to read them.
        game.write_settings(R"({"news_host": ")" + server.address("") + "\"}");
        game.start_from_steam();
        REQUIRE(await_answer(game));
    }
    game.enter_menu();
    // The question about statistics comes up only until it is answered, so later boots of the same
    // game skip this.
    if (game.find("refuse"))
        game.choose("refuse");
    game.step(60);
    return asked;
}

std::string png(int width, int height, const std::string& scratch)
{
    // Goes through a file because save_image writes to one. The scratch file is overwritten by
    // each call, but the bytes are returned as a copy.
    save_image(scratch, width, height, make_image(width, height).pixels.get());
    return read_file(scratch).value();
}

}

TEST_CASE("the menu shows the store's news, and a click opens one")
{
    steam_game game;
    CHECK(news_get_recent()->size() == 0);
    CHECK(boot_with_news(game, reply(feed(two_items)))
        == "/ISteamNews/GetNewsForApp/v0002/?appid=4711&count=2&maxlength=0&format=json&feeds=steam_community_announcements");
    // Two labels: the title without its markup, then date and text together. 1736380800 is
    // midnight UTC on 9 January 2025, written day first. The line break inside the contents is
    // dropped, the blank after it stays.
    CHECK(texts_below(game.find("news 0")) == "Patch 1.4|9/1/2025\nFixes for all|");
    // The button must land on "new game" and not on a news item, so no page is opened.
    game.press(pad_button::south);
    CHECK(game.hovered() == "new game");
    CHECK(shown_texts().empty());
    // Chosen first, the item with the file address must open nothing. After the click on "news 0"
    // exactly one text is there, and it is that item's address.
    REQUIRE(game.choose("news 1"));
    REQUIRE(game.choose("news 0"));
    REQUIRE(shown_texts().size() == 1);
    CHECK(shown_texts()[0].text == "https://example.org/patch");

    REQUIRE(game.choose("settings"));
    game.step(2);
    // The element still exists under the settings, it is only hidden.
    CHECK_FALSE(game.find("news 0")->visible());
}

TEST_CASE("bad news leave the menu as it is")
{
    const std::string good = feed(two_items);
    // Each case is served to a fresh start of the same game. "Cut" announces one byte more than it
    // sends. "Huge" is a valid document followed by 2 << 20 = 2097152 blanks, so only its size can
    // rule it out. Of the four odd items just the one with a text as its title is left.
    const struct {
        const char* what;
        std::string answer;
        // Left out where no news may appear at all. "Bare|\n|" is a title, then a label whose date
        // and contents are both empty around the line break.
        std::string shown = {};
    } cases[] = {
        {"cut", reply(good, good.size() + 1)},
        {"huge", reply(good + std::string(2 << 20, ' '))},
        {"no http", "\x01\x02 nonsense"},
        {"half a document", reply(good.substr(0, 90))},
        {"nested without end", reply(std::string(100000, '['))},
        {"no list", reply(R"({"appnews": {"newsitems": "none"}})")},
        {"odd items", reply(feed(R"(7, null, {"title": []}, {"title": "Bare", "date": "soon", "contents": {}, "url": 1})")),
            "Bare|\n|"},
        {"markup without end", reply(feed(R"({"title": "A [b", "contents": ")" + std::string(900000, '[') + "\"}")), "A |\n|"},
    };
    steam_game game;
    for (const auto& bad : cases) {
        INFO(std::string(bad.what));
        boot_with_news(game, bad.answer);
        CHECK(texts_below(game.find("news 0")) == bad.shown);
        CHECK_FALSE(game.find("news 1"));
        CHECK(game.find("new game"));
        CHECK(shown_texts().empty());
    }
}

TEST_CASE("the markup of the store goes from a text")
{
    // Carriage return and line feed vanish without a blank in their place, so the words on either
    // side join.
    CHECK(string_news_cleanup("[b]Patch[/b] 1.4\r\nFixes") == "Patch 1.4Fixes");
    // A closed image tag goes together with its address, and the text after it stays. The blanks
    // in front go too, the tab is kept, and the é, which isn't ASCII, is dropped.
    CHECK(string_news_cleanup(" [img]{STEAM_CLAN_IMAGE}/1.png[/img] Hello\tcafé") == "Hello\tcaf");
    // Without a closing tag nothing tells where the image address ends, so the rest of the text is
    // cut from there.
    CHECK(string_news_cleanup("Look {STEAM_CLAN_IMAGE}/1.png and more") == "Look ");
}

TEST_CASE("an image from the web becomes a sprite, and a bad one an error")
{
    const modder working_folder;
    running_game game;
    game.enter_menu();
    const std::string folder = working_folder.folder() + "downloaded";
    const std::string scratch = working_folder.folder() + "scratch.png", good = png(24, 10, scratch);
    // One answer for each path. The long one is a good image with 9 << 20 = 9437184 zero bytes
    // behind it, the wide one a real image of 5000 by 1, so both fail on their size and not on
    // their format.
    const std::map<std::string, std::string> answers{
        {"/good.PNG?size=1.5", reply(good)}, {"/image.php", reply(good)}, {"/cut.png", reply(good.substr(0, 40), good.size())},
        {"/half.png", reply(good.substr(0, 40))}, {"/page.png", reply("<html>")},
        {"/long.png", reply(good + std::string(9 << 20, '\0'))}, {"/wide.png", reply(png(5000, 1, scratch))},
        {"/gone.png", reply(good, good.size(), "404 Not Found")},
        {"/moved.png", reply("", 0, "302 Found\r\nLocation: /image.php")},  // to plain http
    };
    const small_server server(
        [&](int connection, const std::string& path, const std::string&) { small_server::say(connection, answers.at(path)); });
    // Counts along with the downloader, which numbers its fetches from 0. A failed fetch uses up a
    // number as well.
    int next = 0;
    const auto fetch = [&](const std::string& path) {
        spr_sprite_downloader_fetch(server.address(path));
        // Looked at before any frame has passed, so nothing can have arrived yet.
        CHECK(spr_sprite_downloader_downloadAmount(next) == 0);
        REQUIRE(await_answer(game));
        return next++;
    };

    const int picture = fetch("/good.PNG?size=1.5");
    CHECK(spr_sprite_downloader_downloadAmount(picture) == 1);
    CHECK(sprite_info(spr_sprite_downloader_get(picture)).width == 24);
    // The name is made of the number and the ending of the path, in small letters and without the
    // query: "/good.PNG?size=1.5" becomes 0.png. The second address has no image ending and gives
    // just "1".
    CHECK(sprite_name(spr_sprite_downloader_get(picture)) == folder + "/0.png");
    // The sprite is in memory by now, and the file it came from must already be deleted.
    CHECK(list_folder(folder).files.empty());

    // The next sprite takes the number of the cleared one, and must not be cleared in its place.
    spr_sprite_downloader_clear(picture);
    const int second = fetch("/image.php");
    // Clears the first number a second time on purpose. If the downloader still held the old
    // sprite number, this would delete the second picture.
    spr_sprite_downloader_clear(picture);
    CHECK_FALSE(spr_sprite_downloader_isSafe(picture));
    CHECK(sprite_name(spr_sprite_downloader_get(second)) == folder + "/1");

    for (const std::string path : {"/cut.png", "/half.png", "/page.png", "/long.png", "/wide.png", "/gone.png", "/moved.png"}) {
        CAPTURE(path);
        // Emptied for each path, so the last line can't be an error left from the path before.
        game.log.clear();
        const int bad = fetch(path);
        CHECK(game.log.back().starts_with("Error in Sprite Downloader - "));
        CHECK_FALSE(spr_sprite_downloader_isDownloaded(bad));
        CHECK_FALSE(spr_sprite_downloader_get(bad));
    }
    // Refused on the spot, as the log shows without a frame in between.
    spr_sprite_downloader_fetch("http://example.org/plain.png");
    CHECK(game.log.back() == "File url DID NOT WORK: 0");
    CHECK_FALSE(spr_sprite_downloader_get(next + 1));

    spr_sprite_downloader_clearAllBrutal();
    CHECK_FALSE(spr_sprite_downloader_isSafe(second));
    CHECK_FALSE(folder_exists(folder));
}
