#pragma once
// Cloud files in Epic's player data storage. One transfer runs at a time. A write that is requested within ten seconds after the
// file's last one waits until they are over, and the waiting writes of a file are merged into one. Requests may overtake each
// other in the queue, but the writes and deletes of one file keep their order.

#include "platform/epic/login.h"

#include <set>

namespace epic {

class cloud {
public:
    cloud(login& session, client& services) : login_(session), services_(services) {}

    void exists(const cloud_request& request);
    void read(const cloud_request& request);
    void write(const cloud_request& request);
    void remove(const cloud_request& request);

    void pump();
    void flush();  // lets waiting writes and retries start without their pause

private:
    enum class operation { exists, read, write, remove };
    struct pds_queue_entry {
        cloud_request req;
        operation op;
        int order = 0;  // of arrival
        std::string staging = {};
        std::vector<cloud_request> riders = {};  // later writes of the same file, merged into this one
        double not_before = 0, started = 0;
        std::optional<int> status = {};
        bool finished = false, auth_retried = false;

        const std::string& name() const { return req->name; }
        std::string label() const { return "pds " + req->op + " " + req->name; }
    };
    using entry = std::shared_ptr<pds_queue_entry>;

    bool accept(const cloud_request& request);
    entry enqueue(const cloud_request& request, operation op);
    entry last_change_of(const std::string& name) const;
    bool may_start(const pds_queue_entry& waiting) const;
    void start(const entry& job);
    void put_back(const entry& job, double wait);
    void answered(const entry& job, int status);
    void conclude(const entry& job, int status);
    void time_out(const entry& job);
    void finish(const entry& job, bool ok, const std::string& error = {});
    void leave_cancelling(const std::string& name, const std::string& reason);

    login& login_;
    client& services_;

    std::vector<entry> pds_queue_;
    entry pds_active_;
    int arrivals_ = 0;
    // By file name, in milliseconds:
    std::map<std::string, double> write_last_;  // when the file's last write finished
    std::map<std::string, double> cancelling_;  // when a transfer or delete timed out; blocks the file for up to 15 s
    std::set<std::string> busy_logged_;
};

}
