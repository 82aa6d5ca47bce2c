#pragma once
// The store's workshop as we need it. Every call returns at once with the state as it is now. The functions here answer as if
// there were no store; a build with the store's own library overrides them, and tests put a scripted workshop in their place.

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

using workshop_item = std::uint64_t;  // 0 is no item

struct workshop_download {
    bool needs_update = false, is_downloading = false;
    double bytes_downloaded = 0, bytes_total = 0;
};

struct workshop_installation {
    std::string folder;
    double size_on_disk = 0;
    bool legacy_item = false;
};

// Everything that an update of an item sets.
struct workshop_content {
    std::string title, description;
    int visibility = 0;  // public
    std::vector<std::string> tags;
    std::string preview_file, folder;
};

struct workshop_progress {
    static constexpr int idle = 0, committing = 5;  // the store's codes; those between them are phases of the transfer

    int status_code = idle;
    std::string status_string;
    double bytes_processed = 0, bytes_total = 0;
};

// The answer to a request. It comes on a later frame, and answers may come in another order than their requests.
struct workshop_event {
    enum class type { ugc_create_item, ugc_update_item };

    int id = 0;  // of the request
    type event_type = type::ugc_create_item;
    bool succeeded = false;
    workshop_item published_file_id = 0;
};

class workshop_client {
public:
    virtual ~workshop_client() = default;

    virtual std::vector<workshop_item> subscribed_items() { return {}; }
    virtual void unsubscribe(workshop_item) {}
    virtual std::optional<workshop_download> download_state(workshop_item) { return std::nullopt; }
    virtual std::optional<workshop_installation> installation(workshop_item) { return std::nullopt; }

    // create_item and request_item return the id of their request, which its event will bear.
    virtual std::uint32_t application_id() { return 0; }
    virtual int create_item(std::uint32_t /*application*/) { return 0; }
    virtual int request_item(std::uint32_t /*application*/, workshop_item) { return 0; }
    virtual std::vector<workshop_event> take_events() { return {}; }  // those that came since the last call

    // start_update returns the handle that the other two take.
    virtual std::uint64_t start_update(std::uint32_t /*application*/, workshop_item, const workshop_content&) { return 0; }
    virtual void submit_update(std::uint64_t /*handle*/, const std::string& /*change_note*/) {}
    virtual std::optional<workshop_progress> update_progress(std::uint64_t /*handle*/) { return std::nullopt; }
};

workshop_client& platform_workshop();  // one that does nothing unless the game runs under Steam
