#pragma once
// Achievements and statistics on Epic. They are counted in the machine's settings first, and the server is brought up to date
// from there. When a total differs from the server's, the larger one counts.

#include "platform/epic/login.h"

#include <set>

namespace epic {

class progress {
public:
    progress(login& session, client& services) : login_(session), services_(services) {}

    void unlock(const std::string& id);
    bool is_unlocked(const std::string& id);
    void increment(const std::string& name, double amount);
    void reset(bool achievements_too);

    void update();
    void flush();
    void save_if_dirty();
    void replay_unlocks();

private:
    struct upload {
        double next_attempt = 0, backoff = 0;
    };

    void store_load();
    void store_save();
    double total(const std::string& name) const;
    void add_pending(const std::string& id);
    void send_unlock(const std::string& id, bool replay);
    void ingest_dirty_stats();
    void ingest(const std::string& name);
    void ingest_answered(const std::string& name, double sent, int status);
    void reconcile();  // compares with the server, once the login is ready and the settings are loaded
    void stats_answered(int status);
    void merge_server_stats();
    void definitions_answered(int status);
    void achievements_answered(int status);

    login& login_;
    client& services_;

    bool loaded_ = false, dirty_ = false, reconciled_ = false;
    std::map<std::string, double> unlocked_;  // the server's unlock time, or 1 for an unlock made here
    std::map<std::string, double> stats_;
    std::vector<std::string> pending_unlocks_;  // unlocks that the server has not confirmed yet

    double store_last_save_ = 0, stat_ingest_last_ = 0;
    std::map<std::string, upload> stats_dirty_;
    bool store_open_warned_ = false;
    std::set<std::string> unlock_logged_, stat_ingest_logged_;
};

}
