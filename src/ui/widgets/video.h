#pragma once
// A video, or a sprite where none can be shown. All videos share one player, which shows the one that was opened last.

#include "ui/widgets/widget.h"

class uiClassVideo : public uiClassWidget {
public:
    static constexpr std::string_view class_name = "uiClassVideo";
    static void list_members(ui_class& members);
    uiClassVideo();

    void set_source(std::string file);
    bool loop = true;
    bool queue_video = false;  // the file is opened when the timer, in frames, has run out
    double queue_buffer_time = 1, queue_buffer_timer = 0;
    sprite_id backup_image;

private:
    void draw();
    void open_when_due();

    std::string source_;
    int openings_ = 0;  // times that the file was opened since it last showed a picture
};
