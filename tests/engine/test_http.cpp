/*
 * Sends requests to a small local server and, in the later tests, to a script that answers in
 * place of the network. A request returns its id at once, or 0 if it is turned down, and its
 * results arrive as events that start_http_frame() brings in and http_events() lists until the
 * next frame. The server tests wait with outcome() for the last event of a request, while the
 * script tests step by hand to see the exact frame. Each test keeps its requests between
 * start_up_http() and shut_down_http().
 */
#include "core/files.h"
#include "engine/system/http.h"
#include "small_server.h"
#include "test_folder.h"

#include <doctest/doctest.h>

#include <chrono>
#include <thread>

namespace {

// "/echo" sends the request back as the body, so a test can read the method, headers and body as
// they arrived. It gives no length; the closing of the connection marks the end.
void answer(int connection, const std::string& path, const std::string& request)
{
    const auto say = small_server::say;
    if (path == "/echo")
        return say(connection, "HTTP/1.1 200 OK\r\nConnection: close\r\n\r\n" + request);
    if (path == "/broken")  // ends before all was sent
        return say(connection, "HTTP/1.1 200 OK\r\nContent-Length: 1000\r\n\r\nfirst");
    if (path != "/slow")
        return say(connection, "HTTP/1.1 404 Not Found\r\nContent-Length: 4\r\nConnection: close\r\n\r\ngone");
    say(connection, "HTTP/1.1 200 OK\r\nContent-Length: 10\r\nConnection: close\r\n\r\nfirst");
    // The pause lets the first 5 of 10 bytes arrive on their own, so that the download reports
    // progress before it is complete.
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    say(connection, "other");
}

// Steps until the request is over; the events before its last one go to `progress`.
http_event outcome(int id, std::vector<http_event>* progress = nullptr)
{
    // Gives up with a default event after at least five seconds instead of hanging. Events of
    // other requests are passed over and lost with the next frame, so wait for one request at a
    // time.
    for (int frame = 0; frame < 5000; ++frame) {
        start_http_frame();
        for (const http_event& event : http_events())
            if (event.id == id && event.status != http_status::progress)
                return event;
            else if (event.id == id && progress)
                progress->push_back(event);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return {};
}

}

TEST_CASE("requests to a server")
{
    start_up_http();
    const small_server server(answer);

    const int id = http_get(server.address("/echo"), {{"Accept", "application/json"}});
    CHECK(id > 0);
    const http_event got = outcome(id);
    CHECK(got.status == http_status::complete);
    CHECK(got.code == 200);
    CHECK(got.text.starts_with("GET /echo"));
    CHECK(got.text.find("Accept: application/json\r\n") != std::string::npos);

    const std::string body(300'000, 'x');
    const http_event posted = outcome(http_post(server.address("/echo"), body));
    CHECK(posted.text.ends_with("\r\n\r\n" + body));
    // The call names no content type and the body is nothing but x, so this match comes from a
    // header that http_post() adds itself.
    CHECK(posted.text.find("application/json") != std::string::npos);

    const http_event missing = outcome(http_get(server.address("/nothing")));
    // An answer with an error code still counts as complete; failed means that no whole answer
    // came, as with the refused connection below, whose code is 0.
    CHECK(missing.status == http_status::complete);
    CHECK(missing.code == 404);
    CHECK(missing.text == "gone");

    const http_event refused = outcome(http_get("http://127.0.0.1:1/"));
    CHECK(refused.status == http_status::failed);
    CHECK(refused.code == 0);
    CHECK(http_get("file:///etc/passwd") == 0);
    shut_down_http();
}

TEST_CASE("a download appears only when it is whole")
{
    start_up_http();
    const small_server server(answer);
    const std::string folder = new_test_folder(), target = folder + "/file";
    std::vector<http_event> progress;
    const int id = http_download(server.address("/slow"), target);
    const http_event done = outcome(id, &progress);
    CHECK(done.status == http_status::complete);
    REQUIRE(!progress.empty());
    CHECK(progress[0].content_length == 10);
    CHECK(progress[0].size_downloaded == 5);
    CHECK(read_file(target) == "firstother");
    // Removed so that the checks below can't find the file of this download.
    delete_file(target);

    for (const char* path : {"/broken", "/nothing"}) {
        CAPTURE(path);
        // Unlike http_get(), a download fails on a 404, or the text "gone" would end up in the
        // target file. Neither the target nor its ".part" may be left behind.
        CHECK(outcome(http_download(server.address(path), target)).status == http_status::failed);
        CHECK_FALSE(file_exists(target));
        CHECK_FALSE(file_exists(target + ".part"));
    }
    CHECK(http_download(server.address("/echo"), "/nowhere/file") == 0);
    delete_folder(folder);
    shut_down_http();
}

TEST_CASE("a script in place of the network")
{
    start_up_http();
    set_http_script([](const http_request& request) -> http_answer {
        if (request.method == "POST")
            return {.reached = false};
        // With `frames` at 3 the answer comes with the third start_http_frame(). The failing post
        // sets none and comes with the first, ahead of the get that was sent before it.
        return {.text = "from " + request.address, .frames = 3};
    });
    const std::string folder = new_test_folder(), target = folder + "/picture.png";
    const int get = http_get("https://example.org/news"), post = http_post("https://example.org/", "{}");
    const int file = http_download("https://example.org/picture.png", target);
    start_http_frame();
    REQUIRE(http_events().size() == 1);
    CHECK(http_events()[0].id == post);
    CHECK(http_events()[0].status == http_status::failed);
    start_http_frame();
    CHECK(http_events().empty());
    start_http_frame();
    REQUIRE(http_events().size() == 2);
    CHECK(http_events()[0].id == get);
    CHECK(http_events()[0].text == "from https://example.org/news");
    CHECK(http_events()[1].id == file);
    CHECK(read_file(target) == "from https://example.org/picture.png");
    delete_folder(folder);
    shut_down_http();
}

TEST_CASE("plain http goes to the loopback address only, and a header can't bring another")
{
    start_up_http();
    set_http_script([](const http_request&) { return http_answer{}; });
    // The second address only begins like the loopback address. In the last two it stands before
    // the @, where a user name goes, and the host is example.org.
    for (const char* address : {"http://example.org/", "http://127.0.0.1.example.org/", "http://127.0.0.1:80@example.org/",
             "http://127.0.0.1@example.org"})
        CHECK_MESSAGE(http_get(address) == 0, address);
    // The line break in the value would end this header and begin a second one, "Host: other".
    CHECK(http_get("https://example.org/", {{"x-token", "1\r\nHost: other"}}) == 0);
    // Here the @ comes after the slash and belongs to the path, so the host is still the loopback
    // address.
    CHECK(http_get("http://127.0.0.1:8080/a@b") > 0);
    shut_down_http();
}
