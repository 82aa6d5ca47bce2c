/*
 * Imitates the service in two parts: epic_server holds the account's lasting state, and
 * scripted_epic is the client for one run of the game. Each request goes through ask, which
 * chooses an outcome and queues an answer by its due time; tick then hands over what is due and
 * does the work at that moment. A test can drop the client and make another on the same server,
 * which must outlive both.
 */
#pragma once
// Epic's services as a test writes them: they answer late, out of order, with failures, or never.

#include "core/clock.h"
#include "core/files.h"
#include "platform/epic.h"

#include <algorithm>
#include <deque>
#include <map>
#include <random>
#include <set>

// What outlasts a run of the game.
struct epic_server {
    std::string account = "anna";
    // While false, connect_login answers invalid_user; create_user turns it on.
    bool has_product_user = false;
    std::map<std::string, std::string> files;
    std::map<std::string, double> stats;  // the largest value received
    std::set<std::string> achievements;

    // Starts from the generator's default seed, so runs repeat unless a test seeds it differently.
    std::mt19937 random;
    int longest_delay = 0;                          // milliseconds
    int trouble = 0;                                // percent of the requests
    // Each request takes one entry from the front of its type's queue; once that is empty, trouble
    // decides.
    std::map<std::string, std::deque<int>> script;  // by type of result: how the next requests end
    // Requests turned away as busy are counted too.
    std::map<std::string, int> requests;            // counted by type of result
    // A download then reports success but leaves no file at its path.
    bool loses_downloads = false;
};

class scripted_epic final : public epic::client {
public:
    // In a script, beside the statuses and epic::busy. An answer that gets lost tells nobody that the work was done; a late one
    // comes when the game has given it up.
    static constexpr int silence = -1, lost_answer = -3, late = -4;

    explicit scripted_epic(epic_server& server) : server_(server) {}

    std::vector<value> tick() override
    {
        std::vector<value> results;
        // Calling the stored function carries out the work and builds the result. Entries with
        // equal times come out in the order they were queued.
        while (!due_.empty() && due_.begin()->first <= milliseconds()) {
            results.push_back(due_.begin()->second());
            due_.erase(due_.begin());
        }
        return results;
    }

    epic::request_id auth_login(epic::credential, text, text) override { return ask(epic::auth_login_result); }
    std::string copy_auth_token(text) override { return "secret token"; }
    epic::request_id connect_login(text) override
    {
        return ask(epic::connect_login_result, [this] { return server_.has_product_user ? epic::success : epic::invalid_user; });
    }
    epic::request_id create_user() override
    {
        return change(epic::create_user_result, [this] { server_.has_product_user = true; });
    }

    epic::request_id ingest_stat(text, text name, double total) override
    {
        // Answers can come out of order, so the larger total is kept: 5 followed by a delayed 3
        // stays 5.
        return change(epic::ingest_stat_result, [=, this] { server_.stats[name] = std::max(server_.stats[name], total); });
    }
    epic::request_id query_stats(text) override { return ask(epic::query_stats_result); }
    // A stat that was never received reads as 0, not as absent.
    std::optional<double> copy_stat(text, text name) override { return server_.stats[name]; }
    epic::request_id query_definitions(text) override { return ask(epic::definitions_result); }
    std::vector<std::string> copy_definitions() override { return {server_.achievements.begin(), server_.achievements.end()}; }
    epic::request_id query_player_achievements(text) override { return ask(epic::player_achievements_result); }
    std::optional<double> copy_unlock_time(text, text) override { return 1000; }
    epic::request_id unlock_achievement(text, text id) override
    {
        return change(epic::unlock_result, [=, this] { server_.achievements.insert(id); });
    }

    epic::request_id query_file(text, text name) override
    {
        return ask(epic::query_file_result, [=, this] { return found(name); });
    }
    epic::request_id read_file(text, text name, text path) override
    {
        return ask(epic::read_file_result, [=, this] {
            if (server_.files.contains(name) && !server_.loses_downloads)
                ::write_file(path, server_.files[name]);
            return found(name);
        });
    }
    epic::request_id write_file(text, text name, text path) override
    {
        // The source file is read when the answer is due, not when the upload is asked for, so it
        // must still exist then, and its content at that later time is what gets stored.
        return change(epic::write_file_result, [=, this] { server_.files[name] = ::read_file(path).value(); });
    }
    epic::request_id delete_file(text, text name) override
    {
        // erase gives the number of files removed, so deleting an unknown name ends in not_found.
        return ask(epic::delete_file_result, [=, this] { return server_.files.erase(name) ? epic::success : epic::not_found; });
    }

private:
    epic::status found(text name) const { return server_.files.contains(name) ? epic::success : epic::not_found; }
    // Gives 0 up to below - 1, so below must be greater than zero.
    int roll(int below) { return static_cast<int>(server_.random() % below); }

    int outcome_of(text type)
    {
        if (auto& script = server_.script[type]; !script.empty()) {
            const int outcome = script.front();
            script.pop_front();
            return outcome;
        }
        constexpr int troubles[] = {epic::no_connection, epic::invalid_auth, epic::will_retry, silence, lost_answer, epic::busy};
        const bool transfer = type == epic::read_file_result || type == epic::write_file_result;
        // At trouble 0 the roll is never below it and each unscripted request succeeds; at 100
        // none does. roll(5) leaves out the last entry, busy, which only file transfers can draw.
        return roll(100) < server_.trouble ? troubles[roll(transfer ? 6 : 5)] : epic::success;
    }

    // Wraps work that can't fail by itself, so that it ends in success once it is carried out.
    epic::request_id change(const char* type, const std::function<void()>& work)
    {
        return ask(type, [work] {
            work();
            return epic::success;
        });
    }

    // The work is done when the answer is due.
    epic::request_id ask(
        const char* type, const std::function<int()>& work = [] { return 0; })
    {
        ++server_.requests[type];
        const int outcome = outcome_of(type);
        // Busy is returned in place of an identifier, and no answer follows.
        if (outcome == epic::busy)
            return epic::busy;
        const epic::request_id id = ++last_id_;
        const auto result = [=, this](int status) -> value {
            return ref<record>(new record{{"type", type}, {"identifier", id}, {"status", status}, {"account_id", server_.account},
                {"local_user_id", "p1"}});
        };
        // This request is answered twice under one identifier: will_retry at the next tick, then
        // the final status. Being queued first, will_retry stays ahead even when the delay is 0.
        if (outcome == epic::will_retry)
            due_.emplace(milliseconds(), [=] { return result(outcome); });
        const bool works = outcome == epic::success || outcome == epic::will_retry || outcome == late;
        // A lost answer does its work at once and queues nothing; silence does neither. Otherwise
        // the delay is 0 to longest_delay, so requests made at 1000 with delays of 40 and 10 are
        // answered in reverse, at 1040 and 1010. The queued function holds its own copy of work,
        // as the parameter is gone by then.
        if (outcome == lost_answer)
            work();
        else if (outcome != silence)
            due_.emplace(milliseconds() + (outcome == late ? 70'000 : roll(server_.longest_delay + 1)),
                [=] { return result(works ? work() : outcome); });
        return id;
    }

    epic_server& server_;
    // Keyed by due time in milliseconds. What is still queued when the client goes is never
    // carried out on the server.
    std::multimap<double, std::function<value()>> due_;
    epic::request_id last_id_ = 0;
};
