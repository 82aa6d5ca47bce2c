#pragma once
// Requests to the web. They run beside the game, and each frame gets a list of what has happened to them.

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <vector>

using http_headers = std::map<std::string, std::string>;

constexpr std::size_t longest_http_answer = 64 << 20;

// Returns an id above 0, or 0 when the request can't be sent. The address has to be https, or plain http to
// 127.0.0.1, and no header may hold a line break. An answer of more than `most_bytes` makes the request fail.
int http_get(const std::string& address, const http_headers& headers = {}, std::size_t most_bytes = longest_http_answer);
int http_post(
    const std::string& address, const std::string& body, const http_headers& headers = {{"Content-Type", "application/json"}});
// Downloads into a file, which appears only when all of it has arrived.
int http_download(const std::string& address, const std::string& file, std::size_t most_bytes = longest_http_answer);

enum class http_status : int { failed = -1, complete = 0, progress = 1 };

struct http_event {
    int id = 0;
    http_status status = http_status::complete;
    int code = 0;                     // the server's answer, such as 404; 0 when it gave none
    std::string text;                 // the body; of a download the file; of a failure the reason
    std::int64_t content_length = 0;  // of a download: expected (0 when unknown) and arrived so far
    std::int64_t size_downloaded = 0;
};

// The events of this frame. An answer with an error code such as 404 counts as complete, but makes a download fail.
const std::vector<http_event>& http_events();

void start_up_http();
void shut_down_http();  // drops what still runs
void start_http_frame();

// Tests can replace the network by a function that gets each request and returns its answer, which arrives after some frames.
struct http_request {
    int id;
    std::string method, address, body, file;
    http_headers headers;
    std::size_t most_bytes = longest_http_answer;
};
struct http_answer {
    int code = 200;
    std::string text = {};
    int frames = 1;
    bool reached = true;
};
void set_http_script(std::function<http_answer(const http_request&)> script);  // null: the network again

bool network_connected();  // some interface other than the loopback is up; always true while a script answers requests
