#pragma once
// Publishes a folder of "Mods" in the workshop, as a new item or as an update of the one that its "meta.ini" names. It does one
// step in each frame, and stores its progress for the screen in `data.ugc_upload_status`.

#include "engine/world/instance.h"
#include "platform/workshop.h"

class ugc_steamworks_uploader : public instance {
public:
    // The status for the screen counts these from 1. Some states do nothing but show their text for a frame before the work
    // begins.
    enum class state {
        creating,
        created,
        reading,
        gathering,
        gathered,
        making_page,
        describing,
        described,
        submitting,
        submitted,
        sending,
        finished,
        failed,
    };

    void start(const std::string& mod_folder, workshop_item item);  // 0 creates a new item
    bool is_working() const { return status_ < state::finished; }

    void on_step() override;
    void on_draw() const override {}
    void on_clean_up() override;

private:
    void hear(const workshop_event& event);
    void read_meta();
    void describe_item();
    void follow_transfer();
    void fail(std::string why);
    void publish_status() const;

    std::string folder_, path_;
    workshop_item workshop_id_ = 0;
    state status_ = state::creating;
    int workshop_id_connection_ = 0;  // the id of the request to the store, which its answer bears
    std::uint64_t update_handle_ = 0;
    std::string meta_name_, meta_description_, meta_version_, meta_tags_;
    bool upload_started_ = false, upload_in_progress_ = false;
    std::string upload_status_, error_string_;
    double upload_processed_ = 0, upload_total_ = 0;  // bytes
    int commit_polls_ = 0;
};

// Starts an upload and returns true. If that isn't possible, it tells the player why, and returns -1 when the store can't be
// used, -2 when ugc_pre_check() finds something missing, or -3 while another upload runs.
value ugc_upload(const std::string& folder);
void ugc_end_uploads();  // the store may still publish an upload that was submitted
