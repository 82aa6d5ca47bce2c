/*
 * Runs web requests beside the game on curl's multi interface, or lets a test's script answer
 * them, and lists for each frame what has happened. Getting, posting and downloading go through
 * accept(), which refuses bad requests and puts the others into `running`. start_http_frame()
 * moves them on, and both kinds end in finish(), which adds the last event and empties the
 * transfer. A download goes to a .part file and is renamed only on success. The shared state in
 * transfers() has no lock, so these calls belong on one thread.
 */
#include "engine/system/http.h"

#include "core/files.h"
#include "core/log.h"

#include <curl/curl.h>

#include <algorithm>
#include <cstdio>
#include <memory>
#include <utility>

#ifdef _WIN32
// There is no list of network interfaces here, so the system counts as connected, and requests show whether it is.
#else
#include <ifaddrs.h>
#include <net/if.h>
#endif

namespace {

constexpr long seconds_to_connect = 15;
constexpr long seconds_without_data = 30;

struct transfer {
    http_request request;
    CURL* handle = nullptr;
    curl_slist* headers = nullptr;
    FILE* file = nullptr;  // of a download, beside its final place
    std::string text;
    std::int64_t expected = 0, arrived = 0, told = 0;
    // Of a scripted request:
    http_answer answer;
    int frames_left = 0;

    std::string part_file() const { return request.file + ".part"; }
    bool is_download() const { return !request.file.empty(); }
};

struct http_state {
    CURLM* multi = nullptr;
    // Held by pointer, because curl keeps the address of each transfer and the vector moves its
    // elements when it grows.
    std::vector<std::unique_ptr<transfer>> running;
    std::vector<http_event> events;
    std::function<http_answer(const http_request&)> script;
    int last_id = 0;
};

http_state& transfers()
{
    // Never destroyed, so that destructors of other static objects can still use it at exit.
    static http_state& state = *new http_state;
    return state;
}

std::size_t take_data(const char* data, std::size_t size, std::size_t count, void* target)
{
    transfer& t = *static_cast<transfer*>(target);
    const std::size_t bytes = size * count;
    t.arrived += std::int64_t(bytes);
    // Counted after unpacking. With a limit of 100 bytes, 60 and then 40 pass, and one more byte
    // fails.
    if (std::cmp_greater(t.arrived, t.request.most_bytes))
        return 0;  // ends the request
    if (t.file)
        return std::fwrite(data, 1, bytes, t.file);
    t.text.append(data, bytes);
    return bytes;
}

// Only a port may follow the number: "127.0.0.1.example.org" and "127.0.0.1:80@example.org" are other hosts.
bool is_loopback_address(std::string_view address)
{
    constexpr std::string_view loopback = "http://127.0.0.1";
    if (!address.starts_with(loopback))
        return false;
    const std::string_view port = address.substr(loopback.size(), address.find('/', loopback.size()) - loopback.size());
    return port.empty() || (port[0] == ':' && port.find_first_not_of("0123456789", 1) == port.npos);
}

bool is_web_address(const std::string& address) { return address.starts_with("https://") || is_loopback_address(address); }

// A line break in a value, such as a token from a server, would begin a header of its own.
bool breaks_lines(const http_headers& headers)
{
    return std::ranges::any_of(
        headers, [](const auto& header) { return header.second.find_first_of("\r\n") != std::string::npos; });
}

// curl copies neither the body nor the header list, and it keeps pointers to `t`, so all of these
// have to stay in place until close_transfer().
void set_up_handle(transfer& t)
{
    const auto set = [&](CURLoption option, auto setting) { curl_easy_setopt(t.handle, option, setting); };
    set(CURLOPT_URL, t.request.address.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_REDIR_PROTOCOLS_STR, "https");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, 10L);
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_NOPROXY, "127.0.0.1,localhost");
    set(CURLOPT_CONNECTTIMEOUT, seconds_to_connect);
    set(CURLOPT_LOW_SPEED_LIMIT, 1L);
    set(CURLOPT_LOW_SPEED_TIME, seconds_without_data);
    set(CURLOPT_ACCEPT_ENCODING, t.is_download() ? nullptr : "");  // a packed download would not match its stated length
    set(CURLOPT_WRITEFUNCTION, take_data);
    set(CURLOPT_WRITEDATA, &t);
    set(CURLOPT_PRIVATE, &t);
    if (t.request.method == "POST") {
        set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(t.request.body.size()));
        set(CURLOPT_POSTFIELDS, t.request.body.c_str());
        t.headers = curl_slist_append(t.headers, "Expect:");  // else the body waits a second for a go-ahead
    }
    for (const auto& [name, content] : t.request.headers)
        t.headers = curl_slist_append(t.headers, (name + ": " + content).c_str());
    set(CURLOPT_HTTPHEADER, t.headers);
}

// Called for the first real request, so a run with only scripted ones never starts curl.
// shut_down_http() undoes it.
void open_network()
{
    if (transfers().multi)
        return;
    curl_global_init(CURL_GLOBAL_DEFAULT);
    transfers().multi = curl_multi_init();
}

bool start_transfer(transfer& t)
{
    if (t.is_download() && !(t.file = std::fopen(t.part_file().c_str(), "wb"))) {
        trace("Download: ", t.request.file, " can't be written.");
        return false;
    }
    open_network();
    t.handle = curl_easy_init();
    if (!t.handle)
        return false;
    set_up_handle(t);
    return curl_multi_add_handle(transfers().multi, t.handle) == CURLM_OK;
}

// Works at any stage, even before there is a handle. The handle leaves the multi handle before it
// is freed, and the headers go last, since curl may read them until then.
void close_transfer(transfer& t)
{
    if (t.handle) {
        curl_multi_remove_handle(transfers().multi, t.handle);
        curl_easy_cleanup(t.handle);
    }
    curl_slist_free_all(t.headers);
    if (t.file)
        std::fclose(t.file);
    // A complete download has been renamed by now, so this removes what a failed or dropped one
    // has left.
    if (t.is_download())
        delete_file(t.part_file());
    // The id becomes 0, which tells start_http_frame() to erase the transfer.
    t = {};
}

int accept(http_request request)
{
    if (!is_web_address(request.address)) {
        trace("Not an address of the web: ", request.address);
        return 0;
    }
    if (breaks_lines(request.headers)) {
        trace("A header of the request to ", request.address, " holds a line break.");
        return 0;
    }
    auto t = std::make_unique<transfer>();
    t->request = std::move(request);
    // The script sees the id already, but the count goes up only on success: after 4, a request
    // that can't start leaves 5 to the next one.
    t->request.id = transfers().last_id + 1;
    if (transfers().script) {
        t->answer = transfers().script(t->request);
        t->frames_left = std::max(1, t->answer.frames);
    } else if (!start_transfer(*t)) {
        close_transfer(*t);
        return 0;
    }
    transfers().running.push_back(std::move(t));
    return ++transfers().last_id;
}

void tell_progress(transfer& t)
{
    if (!t.is_download() || t.arrived == t.told)
        return;
    curl_off_t expected = 0;
    curl_easy_getinfo(t.handle, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &expected);
    // curl gives -1 for an unknown length, which becomes 0 here.
    t.expected = std::max<std::int64_t>(0, expected);
    t.told = t.arrived;
    transfers().events.push_back({t.request.id, http_status::progress, 0, {}, t.expected, t.arrived});
}

// Puts a download into its place. Empty when that worked, else the reason.
std::string keep_download(transfer& t)
{
    // Closing writes out what is still buffered, so a full disk may show only now. The null left
    // behind keeps close_transfer() from closing the file again.
    const bool written = std::fclose(std::exchange(t.file, nullptr)) == 0;
    return written && rename_file(t.part_file(), t.request.file) ? "" : "the file can't be written";
}

void finish(transfer& t, int code, std::string failure)
{
    // With a 404, a download fails and its file keeps what it had, while a get or post completes
    // and hands over the body.
    if (failure.empty() && t.is_download())
        failure = code >= 400 ? "the server answered " + std::to_string(code) : keep_download(t);
    const http_status status = failure.empty() ? http_status::complete : http_status::failed;
    http_event event{t.request.id, status, code, {}, t.expected, t.arrived};
    if (!failure.empty())
        trace("Request to ", t.request.address, " failed: ", failure);
    event.text = !failure.empty() ? failure : t.is_download() ? t.request.file : std::move(t.text);
    transfers().events.push_back(std::move(event));
    close_transfer(t);
}

// Ends in finish() as a real answer does, so the same codes make a download fail.
void finish_scripted(transfer& t)
{
    t.text = t.answer.text;
    t.expected = t.arrived = std::int64_t(t.text.size());
    if (t.answer.reached && t.is_download() && t.answer.code < 400 && (t.file = std::fopen(t.part_file().c_str(), "wb")))
        std::fwrite(t.text.data(), 1, t.text.size(), t.file);
    finish(t, t.answer.reached ? t.answer.code : 0, t.answer.reached ? "" : "not reached");
}

void take_finished()
{
    int left = 0;
    while (const CURLMsg* message = curl_multi_info_read(transfers().multi, &left)) {
        if (message->msg != CURLMSG_DONE)
            continue;
        // finish() removes the handle, and the message dies with it, so everything is read out
        // first.
        const CURLcode result = message->data.result;
        transfer* t = nullptr;
        long code = 0;
        curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &t);
        curl_easy_getinfo(message->easy_handle, CURLINFO_RESPONSE_CODE, &code);
        finish(*t, int(code), result == CURLE_OK ? "" : curl_easy_strerror(result));
    }
}

// Is there a connection at all?
bool is_online()
{
#ifdef _WIN32
    return true;
#else
    ifaddrs* first = nullptr;
    if (getifaddrs(&first) != 0)
        return false;
    const std::unique_ptr<ifaddrs, decltype(&freeifaddrs)> list(first, freeifaddrs);
    for (const ifaddrs* each = first; each; each = each->ifa_next) {
        // An interface may have no address at all. Running isn't enough here: it also needs an
        // IPv4 or IPv6 address.
        const int family = each->ifa_addr ? each->ifa_addr->sa_family : AF_UNSPEC;
        const bool leads_out = (each->ifa_flags & IFF_RUNNING) && !(each->ifa_flags & IFF_LOOPBACK);
        if (leads_out && (family == AF_INET || family == AF_INET6))
            return true;
    }
    return false;
#endif
}

}

int http_get(const std::string& address, const http_headers& headers, std::size_t most_bytes)
{
    return accept({0, "GET", address, {}, {}, headers, most_bytes});
}

int http_post(const std::string& address, const std::string& body, const http_headers& headers)
{
    return accept({0, "POST", address, body, {}, headers});
}

int http_download(const std::string& address, const std::string& file, std::size_t most_bytes)
{
    return accept({0, "GET", address, {}, file, {}, most_bytes});
}

// The list holds until the next start_http_frame(), so copy what is needed longer. Starting a
// request adds no event and may be done while going through them.
const std::vector<http_event>& http_events() { return transfers().events; }

void start_up_http()
{
    // This also drops a script, so set_http_script() has to come after start_up_http().
    shut_down_http();
    if (!is_online())
        trace("No network.");
}

void shut_down_http()
{
    for (const auto& t : transfers().running)
        close_transfer(*t);
    transfers().running.clear();
    transfers().events.clear();
    transfers().script = nullptr;
    if (transfers().multi) {
        curl_multi_cleanup(std::exchange(transfers().multi, nullptr));
        curl_global_cleanup();
    }
}

void start_http_frame()
{
    // Done before the early return, or the last events would show up again in each frame without
    // requests.
    transfers().events.clear();
    if (transfers().running.empty())
        return;
    if (int still_running = 0; transfers().multi)
        curl_multi_perform(transfers().multi, &still_running);
    // Finishing empties a transfer but leaves it in the vector, so the loop isn't disturbed.
    // Progress is told before take_finished(), which closes the handles it is read from.
    for (const auto& t : transfers().running)
        if (t->handle)
            tell_progress(*t);
        else if (--t->frames_left <= 0)
            finish_scripted(*t);
    if (transfers().multi)
        take_finished();
    std::erase_if(transfers().running, [](const auto& t) { return t->request.id == 0; });
}

// Concerns later requests only: those already running keep their handle or their prepared answer.
void set_http_script(std::function<http_answer(const http_request&)> script) { transfers().script = std::move(script); }

bool network_connected()
{
    ifaddrs* interfaces = nullptr;
    if (transfers().script || getifaddrs(&interfaces) != 0)
        return true;
    bool connected = false;
    for (const ifaddrs* one = interfaces; one; one = one->ifa_next)
        connected |= (one->ifa_flags & IFF_RUNNING) && !(one->ifa_flags & IFF_LOOPBACK);
    freeifaddrs(interfaces);
    return connected;
}
