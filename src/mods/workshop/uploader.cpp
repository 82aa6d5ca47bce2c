/*
 * Uploads one mod folder as a chain of states, at most one piece of work in each step.
 * ugc_upload() checks that an upload is possible, clears away an earlier uploader and calls
 * start(). on_step() first hears the store's answers, then works on the current state, and then
 * publishes a record for the screen. fail() can end the chain from several places, and the
 * uploader then stays, so that its error can be read, until ugc_end_uploads() or the next upload.
 */
#include "mods/workshop/uploader.h"

#include "core/files.h"
#include "core/text.h"
#include "foundation/helpers.h"
#include "foundation/language.h"
#include "foundation/store_account.h"
#include "game_ui/message_box.h"
#include "mods/manager/mod_meta.h"
#include "mods/mod_folder.h"
#include "mods/workshop/installed_mods.h"
#include "platform/platform.h"
#include "ui/state.h"

#include <algorithm>

namespace {

constinit kind_ref uploader_kind{"ugc_steamworks_uploader"};
// Counted in steps during the phase "commit"; the 201st one fails the upload.
constexpr int most_commit_polls = 200;
constexpr int status_count = 12;

// The text for the screen in each state. Two of them have none.
// clang-format off
constexpr const char* display_texts[] = {
    "Connecting to Steam...", nullptr, nullptr, "Gathering files...", "Gathering files...",
    "Making Workshop Page...", "Making Workshop Page...", "Uploading...", "Uploading...", "Uploading...", "Uploading...",
    "Finished", "Error Happened",
};
// clang-format on

value refuse(int answer, std::string_view reason)
{
    draw_text_with_box(language_get_string("mods.upload.cannot") + language_get_string(reason), false);
    return answer;
}

}

value ugc_upload(const std::string& folder)
{
    if (const value store = steam_ok(); store["value"].number() <= 0)
        return refuse(-1, store["error"].text());
    if (const value check = ugc_pre_check(folder); check["value"].number() != 0)
        return refuse(-2, check["error"].text());
    // Only an uploader at work blocks a new one. One that has finished or failed is still there
    // for its screen, and is removed below.
    if (const auto* other = first_as<ugc_steamworks_uploader>(uploader_kind); other && other->is_working())
        return refuse(-3, "mods.upload.busy");
    ugc_end_uploads();

    const std::optional<ini_file> meta = mod_meta_read(local_mod_folder(folder));
    // Without a meta file or a valid id this is 0, which makes start() create a new item.
    const workshop_item item = meta ? workshop_item_of(meta->get(meta_store_section, "workshop_id")) : 0;
    create_as<ugc_steamworks_uploader>(uploader_kind, {}).start(folder, item);
    return true;
}

void ugc_end_uploads() { destroy_all(uploader_kind); }

// An update already knows its id and begins with reading, without waiting for the store. A new
// item stays in `creating` until hear() gets its id.
void ugc_steamworks_uploader::start(const std::string& mod_folder, workshop_item item)
{
    workshop_client& store = platform_workshop();
    folder_ = mod_folder;
    path_ = local_mod_folder(mod_folder);
    workshop_id_ = item;
    if (item) {
        workshop_id_connection_ = store.request_item(store.application_id(), item);
        status_ = state::reading;
        mod_meta_write_id(path_, "author_id", platform_user_id());
    } else {
        workshop_id_connection_ = store.create_item(store.application_id());
    }
}

void ugc_steamworks_uploader::on_step()
{
    // Answers to other requests are dropped here. Hearing comes before the switch, so a new id
    // moves the work on in the same step.
    for (const workshop_event& event : platform_workshop().take_events())
        if (event.id == workshop_id_connection_)
            hear(event);

    switch (status_) {
    case state::creating:
    case state::finished:
    case state::failed: break;
    case state::reading: read_meta(); break;
    case state::describing: describe_item(); break;
    case state::submitting:
        platform_workshop().submit_update(update_handle_, meta_version_);
        status_ = state::submitted;
        break;
    case state::sending: follow_transfer(); break;
    // The states without work of their own just move to the next one, so the order of the enum is
    // the order of the work. A state put between two others runs between them.
    default: status_ = static_cast<state>(static_cast<int>(status_) + 1);
    }
    publish_status();
}

void ugc_steamworks_uploader::hear(const workshop_event& event)
{
    if (event.event_type == workshop_event::type::ugc_update_item)
        return trace("Note: Updating mod with the ID: ", std::to_string(workshop_id_));
    // Only the answer to a creation changes anything. The answer to start()'s request for a known
    // item arrives in a later state and ends here.
    if (status_ != state::creating)
        return;
    if (!event.succeeded || !event.published_file_id)
        return fail("mods.upload.not_created");
    workshop_id_ = event.published_file_id;
    trace("Note: Steam gave this mod the ID: ", std::to_string(workshop_id_));
    status_ = state::created;
    // Written at once and not after the upload, so if a later step fails, the next try updates
    // this item instead of creating a second one.
    mod_meta_write_id(path_, "workshop_id", std::to_string(workshop_id_));
    mod_meta_write_id(path_, "author_id", platform_user_id());
}

void ugc_steamworks_uploader::read_meta()
{
    const std::optional<ini_file> meta = mod_meta_read(path_);
    if (!meta)
        return fail("Failed to find mod meta file");
    // Has to come before the loop, because fail() sets the state as well and would be undone by a
    // later line.
    status_ = state::gathering;
    // The loop goes on after a missing key, so the last message wins: without "name" and
    // "version", the screen names 'version'. Tags may be missing.
    for (const char* key : {"name", "description", "version", "author"})
        if (!meta->find(meta_section, key))
            fail(concat("Missing '", key, "' in mod meta file"));
    meta_name_ = meta->get(meta_section, "name");
    meta_description_ = meta->get(meta_section, "description");
    meta_version_ = meta->get(meta_section, "version");
    meta_tags_ = meta->get(meta_section, "tags");
}

void ugc_steamworks_uploader::describe_item()
{
    trace("Trying to upload this folder: ", path_);
    if (!folder_exists(path_))
        return fail("Error: Folder of mod not found or not readable.");
    // Tags are split at commas, so "maps,guns" gives two. An empty text gives an empty list.
    const workshop_content content{
        .title = meta_name_,
        .description = meta_description_,
        .tags = meta_tags_.empty() ? std::vector<std::string>() : split(meta_tags_, ","),
        .preview_file = path_ + "/icon.png",
        .folder = path_,
    };
    workshop_client& store = platform_workshop();
    // The handle ties the later steps together: the submission and the questions about progress
    // both use it.
    update_handle_ = store.start_update(store.application_id(), workshop_id_, content);
    status_ = state::described;
}

// Follows the upload until the store reports no phase after the phase "commit". That is the end, since there is no
// status for "done".
void ugc_steamworks_uploader::follow_transfer()
{
    upload_started_ = true;
    const std::optional<workshop_progress> progress = platform_workshop().update_progress(update_handle_);
    if (!progress)
        return fail("Warning: Problem getting progress from Steam. (may still have uploaded)");
    upload_in_progress_ = true;
    upload_status_ = progress->status_string;
    // Keeps the largest numbers seen, so the bar doesn't jump back when a phase reports less.
    // After 700 of 1000, an answer of 0 of 0 leaves 700 of 1000.
    upload_processed_ = std::max(upload_processed_, progress->bytes_processed);
    upload_total_ = std::max(upload_total_, progress->bytes_total);

    // The counter has two uses: it limits the wait, and above 0 it shows that the commit has been
    // seen, which the check for the end below needs.
    if (progress->status_code == workshop_progress::committing && ++commit_polls_ > most_commit_polls)
        return fail("Notice: Steam stopped replying, unable to find status.");
    if (progress->status_code != workshop_progress::idle)
        return;
    // No phase before a commit only means that the transfer hasn't begun, so the next step asks
    // again, unless the store calls the update invalid.
    if (commit_polls_ > 0) {
        status_ = state::finished;
        upload_in_progress_ = false;
        upload_status_ = "Done";
        upload_processed_ = upload_total_;
    } else if (lower(upload_status_) == "invalid") {
        fail("Steam returned invalid during upload. Maybe Steam Cloud storage is full or mod/icon is too big?");
    }
}

// Doesn't leave the calling method; callers that must stop return right after it. No state leads
// out of `failed`.
void ugc_steamworks_uploader::fail(std::string why)
{
    error_string_ = std::move(why);
    status_ = state::failed;
}

void ugc_steamworks_uploader::publish_status() const
{
    const int number = static_cast<int>(status_);
    const bool finished = status_ == state::finished;
    // The share is 0 outside the transfer and while the total is unknown. 250 of 1000 bytes give
    // 0.25; a finished upload is published as 1 whatever the bytes say.
    const double share = status_ == state::sending && upload_total_ > 0 ? upload_processed_ / upload_total_ : 0;
    // Built anew in each step, also after the end. `in_progress` is true as long as the uploader
    // exists, even after a failure, and `show_button_1` tells the screen that the work has ended.
    const ref<record> status(new record{
        {"in_progress", true},
        {"status", number + 1},
        {"status_count", status_count},
        {"status_of", concat(number + 1, " of ", status_count)},
        {"status_string", display_texts[number] ? value(display_texts[number]) : value(0)},
        {"mod_name", folder_},
        {"workshop_id", workshop_id_ ? value(workshop_id_) : value()},
        {"upload_started", upload_started_},
        {"upload_in_progress", upload_in_progress_},
        {"upload_finished", finished},
        {"upload_status", upload_status_},
        {"upload_dec", finished ? 1 : share},
        {"upload_processed", upload_processed_},
        {"upload_total", upload_total_},
        {"upload_progress_string", concat(upload_processed_, " of ", upload_total_)},
        {"error_string", error_string_},
        {"final_string", finished ? "Mod successfully uploaded to Steamworks." : ""},
        {"show_button_1", !is_working()},
        {"show_button_2", finished},
    });
    uiGetData().set("ugc_upload_status", status);
}

void ugc_steamworks_uploader::on_clean_up()
{
    // Replaces the whole record, so texts and numbers of this upload don't remain for the screen.
    uiGetData().set("ugc_upload_status", ref<record>(new record{{"in_progress", false}}));
}
