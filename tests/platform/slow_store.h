/*
 * Puts each cloud request into a queue as a closure, and looks up, stores and finishes nothing
 * until answer_all runs. Queue, files and counters lie in a slow_store_facts owned by the test,
 * because the store itself is handed over to the platform. The facts must therefore outlive the
 * store.
 */
#pragma once
// A store whose cloud answers only when the test lets it.

#include "platform/platform.h"

#include <map>

struct slow_store_facts {
    std::map<std::string, std::string> files;
    std::vector<std::function<void()>> answers;  // that are due
    bool reachable = true;                       // else asking for a file fails
    int shutdowns = 0;

    void answer_all()
    {
        // The queue is emptied before the first answer runs. An answer that leads to a new request
        // thus queues it for the next call and does not change the list being walked.
        for (const auto& answer : std::exchange(answers, {}))
            answer();
    }
};

class slow_store final : public platform_backend {
public:
    explicit slow_store(slow_store_facts& facts) : facts_(facts) {}

    platform_kind kind() const override { return platform_kind::epic; }
    void update() override {}
    void shutdown() override { ++facts_.shutdowns; }
    std::string user_id() override { return "../../etc"; }
    void achievement_unlock(const std::string&) override {}
    void stat_increment(const std::string&, double) override {}
    void debug_reset_stats() override {}
    void debug_reset_stats_and_achievements() override {}
    bool cloud_available() override { return true; }
    void cloud_exists(const cloud_request& request) override
    {
        // The request is captured by copy, but the store by pointer, so the answers may run just
        // while the store lives.
        later([this, request] {
            request->exists = facts_.files.contains(request->name);
            request->finish(facts_.reachable);
        });
    }
    void cloud_read(const cloud_request& request) override
    {
        later([this, request] {
            // Reading a missing file succeeds with empty text and leaves an entry behind.
            request->text = facts_.files[request->name];
            request->finish(true);
        });
    }
    void cloud_write(const cloud_request& request) override
    {
        later([this, request] {
            facts_.files[request->name] = request->text;
            request->finish(true);
        });
    }
    void cloud_delete(const cloud_request& request) override
    {
        // Deleting a file that is not there finishes as a failure.
        later([this, request] { request->finish(facts_.files.erase(request->name) > 0); });
    }
    void input_init() override {}
    controller_type_record controller_type() override { return {}; }

private:
    void later(std::function<void()> answer) { facts_.answers.push_back(std::move(answer)); }
    slow_store_facts& facts_;
};
