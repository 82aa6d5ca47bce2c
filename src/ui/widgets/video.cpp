/*
 * Plays a file through the shared player and falls back to a picture while there is no frame to
 * show. Each draw counts down the timer, opens the file if it is queued and due, and then asks for
 * a frame. A negative status queues the file again, up to a limit that a shown frame resets.
 */
#include "ui/widgets/video.h"

#include "engine/effects/video.h"
#include "ui/host.h"

namespace {

constexpr int most_openings = 3;  // of a file that shows nothing

}

void uiClassVideo::list_members(ui_class& m)
{
    uiClassWidget::list_members(m);
    m.bind<uiClassVideo>(
        "source", [](uiClassVideo& v) { return v.source_.empty() ? value() : value(v.source_); },
        [](uiClassVideo& video, const value& v) { video.set_source(std::string(v.text())); });
    m.add<&uiClassVideo::loop>("loop");
    m.add<&uiClassVideo::queue_video>("queue_video");
    m.add<&uiClassVideo::queue_buffer_time>("queue_buffer_time");
    m.add<&uiClassVideo::queue_buffer_timer>("queue_buffer_timer");
    m.add<&uiClassVideo::backup_image>("backup_image");
}

uiClassVideo::uiClassVideo() : backup_image(sprite_by_name("spr_videoreplacement_mainmenu"))
{
    CallbackSet(ui_slot::draw, ui_method<&uiClassVideo::draw>);
    CallbackSet(ui_slot::on_close, [](uiClassCommon&, const value&, const value&) {
        video_close();
        return value();
    });
}

void uiClassVideo::set_source(std::string file)
{
    source_ = std::move(file);
    // A new source gets its full number of tries.
    openings_ = 0;
}

void uiClassVideo::open_when_due()
{
    // Runs once per draw, and while nothing is queued too.
    queue_buffer_timer = std::max(0.0, queue_buffer_timer - 1);
    if (!queue_video || queue_buffer_timer > 0)
        return;
    queue_video = false;
    ++openings_;
    multiplat_video_open(source_);
    video_set_loop(loop);
}

void uiClassVideo::draw()
{
    const bool playable = uiHost().plays_videos() && !source_.empty();
    if (playable)
        open_when_due();
    const video_view now = playable ? video_frame() : video_view{};
    if (now.status == 0 && surface_exists(now.surface)) {
        openings_ = 0;
        draw_surface_stretched(now.surface, drawn.left, drawn.top, width(), height(), blended(color), opacity());
        return;
    }
    ui_draw_picture(*this, backup_image, 0, true, blended(color), opacity());
    // Without the test of `queue_video`, each draw would restart the timer, and a wait of 30 would
    // never run out. With a wait of 1, the next draw opens the file.
    if (playable && now.status < 0 && !queue_video && openings_ < most_openings) {
        queue_buffer_timer = queue_buffer_time;
        queue_video = true;
    }
}
