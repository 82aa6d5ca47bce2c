/*
 * Answers in place of the Steam client and its workshop, from plain members that a test fills in
 * or reads. create_item and request_item return nothing but a request number; the result reaches
 * the caller later, as an event that answer_creation queues and take_events hands over. Uploads go
 * another way: start_update and submit_update record what they were given, and update_progress
 * repeats whatever the test last put in progress.
 */
#pragma once
// A workshop that a test writes: what it answers are its members, and it answers a request when the test says so.

#include "platform/steam.h"
#include "platform/workshop.h"

#include <map>
#include <utility>

struct scripted_workshop final : workshop_client {
    std::vector<workshop_item> subscribed, unsubscribed;
    std::map<workshop_item, workshop_download> downloads;
    std::map<workshop_item, std::string> folders;
    std::vector<workshop_event> events;
    std::optional<workshop_progress> progress = workshop_progress{1, "Preparing"};

    // Both kinds of request draw on one counter: the first gets 1, and 0 means that nothing was
    // asked.
    int last_request = 0, items_created = 0;
    workshop_item updated = 0;
    workshop_content content;
    std::optional<std::string> change_note;  // once submitted

    std::vector<workshop_item> subscribed_items() override { return subscribed; }
    void unsubscribe(workshop_item item) override { unsubscribed.push_back(item); }
    std::optional<workshop_download> download_state(workshop_item item) override
    {
        return downloads.contains(item) ? std::optional(downloads[item]) : std::nullopt;
    }
    std::optional<workshop_installation> installation(workshop_item item) override
    {
        return folders.contains(item) ? std::optional(workshop_installation{folders[item]}) : std::nullopt;
    }

    int create_item(std::uint32_t) override
    {
        ++items_created;
        return ++last_request;
    }
    int request_item(std::uint32_t, workshop_item) override { return ++last_request; }
    // The exchange leaves the queue empty, so an event is delivered once.
    std::vector<workshop_event> take_events() override { return std::exchange(events, {}); }
    std::uint64_t start_update(std::uint32_t, workshop_item item, const workshop_content& given) override
    {
        updated = item;
        content = given;
        return 1;
    }
    void submit_update(std::uint64_t, const std::string& note) override { change_note = note; }
    std::optional<workshop_progress> update_progress(std::uint64_t) override { return progress; }

    // Item 0 makes the answer a failure.
    void answer_creation(int request, workshop_item item)
    {
        events.push_back({request, workshop_event::type::ugc_create_item, item != 0, item});
    }
};

struct steam_with_workshop final : steam_client {
    scripted_workshop items;
    bool online = true;

    bool initialised() override { return true; }
    bool logged_on() override { return online; }
    std::string user_id() override { return "76561190000000001"; }
    workshop_client* workshop() override { return &items; }
};
