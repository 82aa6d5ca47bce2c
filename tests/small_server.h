/*
 * Listens on the loopback address and answers requests one after another on a thread of its own.
 * Each connection is read until its request is whole, handed to the answerer with the path cut
 * out, and closed when the answerer returns. Since the answerer runs on that thread, what it
 * shares with the test needs its own protection.
 */
#pragma once
// A web server on a free port of this machine, for as long as it lives.

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <functional>
#include <string>
#include <thread>
#include <utility>

class small_server {
public:
    // It runs on the server's thread, and sends the whole reply, head and body.
    using answerer = std::function<void(int connection, const std::string& path, const std::string& request)>;

    // Port 0 in the zeroed address lets the system choose a free port, which getsockname then
    // reads back. The socket listens before the constructor returns, so a client may connect at
    // once.
    explicit small_server(answerer answer) : answer_(std::move(answer)), socket_(socket(AF_INET, SOCK_STREAM, 0))
    {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        bind(socket_, reinterpret_cast<sockaddr*>(&address), size);
        getsockname(socket_, reinterpret_cast<sockaddr*>(&address), &size);
        listen(socket_, 8);
        port_ = ntohs(address.sin_port);
        thread_ = std::thread([this] { run(); });
    }
    ~small_server()
    {
        // On Linux this wakes the waiting accept, which fails and ends the loop. The socket is
        // closed only after the join, so that the thread can't meet a reused descriptor.
        shutdown(socket_, SHUT_RDWR);
        thread_.join();
        close(socket_);
    }

    std::string address(const std::string& path) const { return "http://127.0.0.1:" + std::to_string(port_) + path; }

    // With MSG_NOSIGNAL a client that has hung up doesn't end the tests by SIGPIPE.
    static void say(int connection, const std::string& text) { send(connection, text.data(), text.size(), MSG_NOSIGNAL); }

private:
    void run()
    {
        for (int connection; (connection = accept(socket_, nullptr, nullptr)) >= 0; close(connection)) {
            const std::string request = read_request(connection);
            // For "GET /a HTTP/1.1" the path starts at 4 and the next space is at 6, which leaves
            // "/a". An empty request gives an empty path, since npos + 1 is 0.
            const std::size_t path = request.find(' ') + 1;
            answer_(connection, request.substr(path, request.find(' ', path) - path), request);
        }
    }

    static std::string read_request(int connection)
    {
        std::string request;
        char part[4096];
        const auto whole = [&] {
            const auto head = request.find("\r\n\r\n"), length = request.find("Content-Length: ");
            // The head ends with 4 characters, and 16 is the length of "Content-Length: ". With
            // the head's end at 60 and a length of 5, the request is whole at 69 characters. The
            // name counts only inside the head, and without it no body is awaited.
            return head != std::string::npos
                && request.size() >= head + 4 + (length < head ? std::stoul(request.substr(length + 16)) : 0);
        };
        while (!whole()) {
            const auto count = recv(connection, part, sizeof part, 0);
            if (count <= 0)
                break;
            request.append(part, std::size_t(count));
        }
        return request;
    }

    answerer answer_;
    int socket_, port_ = 0;
    std::thread thread_;
};
