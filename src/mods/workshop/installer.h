#pragma once
// Waits until the store has downloaded and installed one workshop item, and then notes that in the item's entry of
// "installed_mods.json", which the checker has made. A box in the main menu shows the progress. The instance survives changes of
// room until it has finished.

#include "engine/world/instance.h"
#include "platform/workshop.h"

class ugc_steamworks_installer : public instance {
public:
    enum class stage { connecting, downloading, installing, finishing, finished };

    void on_create() override;
    void on_begin_step() override;
    void on_step() override;
    void on_draw() const override {}
    void on_gui_draw() const override;

    rectangle box() const;  // in a GUI of 1920 x 1080
    bool error() const { return !error_string.empty(); }

    workshop_item workshop_id = 0;
    stage mod_status = stage::connecting;
    double download_decimal = 0;  // 0 to 1
    std::string download_string, error_string;
    std::string path, mod_name;  // empty until the store has installed it

private:
    void follow_download();
    void end_download(const char* outcome);
    void follow_installation();
    void finish();
    bool is_pointed_at() const;

    int waiting_for_download_frames_ = 0, waiting_for_install_frames_ = 0, frames_read_ = 0;
};

void ugc_install_workshop_id(workshop_item item);
