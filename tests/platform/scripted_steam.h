/*
 * Answers the Steam interface out of plain members, which a test fills beforehand and inspects
 * afterwards. Stats, achievements and files are changed within the call, so nothing has to be
 * pumped on this side. Pads and tickets are derived: a pad's handle is its index in
 * controller_types, and a ticket is due while fewer were given than asked for.
 */
#pragma once
// A Steam client that a test writes: what it answers are its members.

#include "platform/steam.h"

#include <map>
#include <set>
#include <utility>

struct scripted_steam final : steam_client {
    bool running = true, cloud = true;
    // Returned as it is by file_write. Above 0 the text is stored; at 0 or below the files stay
    // untouched.
    int write_answer = 1;
    std::map<std::string, std::string> files;
    std::map<std::string, double> stats;
    std::set<std::string> achievements;
    std::vector<int> controller_types;  // of the connected ones
    int shutdowns = 0;
    bool wants_screenshot = false;
    std::vector<std::string> screenshots;  // "file widthxheight"
    int tickets_asked = 0, tickets_given = 0, tickets_cancelled = 0;

    bool initialised() override { return running; }
    void shutdown() override { ++shutdowns; }
    std::string user_id() override { return "76561190000000001"; }
    std::string persona_name() override { return "Hunter"; }
    void set_achievement(const std::string& id) override { achievements.insert(id); }
    bool achievement(const std::string& id) override { return achievements.contains(id); }
    // Asking for an unknown stat enters it with 0, so stats is no longer empty after such a
    // question.
    double stat(const std::string& name) override { return stats[name]; }
    void set_stat(const std::string& name, double amount) override { stats[name] = amount; }
    void reset_stats(bool achievements_too) override
    {
        stats.clear();
        if (achievements_too)
            achievements.clear();
    }
    bool cloud_enabled_for_account() override { return cloud; }
    bool cloud_enabled_for_game() override { return cloud; }
    bool file_exists(const std::string& name) override { return files.contains(name); }
    // A missing file reads as empty text and exists from then on; ask file_exists first where the
    // difference matters.
    std::string file_read(const std::string& name) override { return files[name]; }
    int file_write(const std::string& name, const std::string& text) override
    {
        if (write_answer > 0)
            files[name] = text;
        return write_answer;
    }
    bool file_delete(const std::string& name) override { return files.erase(name) > 0; }
    std::vector<std::uint64_t> controllers() override
    {
        std::vector<std::uint64_t> handles;
        // The index serves as the handle, so handles go stale when a test replaces
        // controller_types. controller_type then throws for one past the end.
        for (std::size_t i = 0; i < controller_types.size(); ++i)
            handles.push_back(i);
        return handles;
    }
    std::uint32_t app_id() override { return 4711; }
    // Reading the wish clears it, so one request gives one screenshot.
    bool screenshot_requested() override { return std::exchange(wants_screenshot, false); }
    void add_screenshot(const std::string& file, int width, int height) override
    {
        screenshots.push_back(file + " " + std::to_string(width) + "x" + std::to_string(height));
    }
    void request_auth_ticket() override { ++tickets_asked; }
    std::optional<steam_ticket> ticket_response() override
    {
        if (tickets_given == tickets_asked)
            return std::nullopt;
        // The second field numbers the tickets from 0. With two asked for, the calls give 0, then
        // 1, then nothing.
        return steam_ticket{true, tickets_given++, {0x0a, 0xff, 0x00, 0x7c}};
    }
    // Adds 1 before the shutdown and 0 after it, so a cancel that comes too late is missing from
    // the count.
    void cancel_auth_ticket(int) override { tickets_cancelled += shutdowns == 0; }
    int controller_type(std::uint64_t handle) override { return controller_types.at(handle); }
};
