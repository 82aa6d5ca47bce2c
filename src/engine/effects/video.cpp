/*
 * Keeps the one open video and gives out a surface with the picture that is due. Opening notes the
 * clock, and video_frame asks the player for the picture at the time passed since then. The loop
 * setting is kept outside the player, so it also holds for videos opened later.
 */
#include "engine/effects/video.h"

#include "core/clock.h"
#include "core/log.h"
#include "engine/effects/video_player.h"
#include "engine/system/window.h"

namespace {

struct video_state {
    std::unique_ptr<video_player> player;
    bool loop = false;
    double start = 0;   // milliseconds of the game's clock
    double drawn = -1;  // time of the picture in the surface
    owned_surface surface;
};

video_state video;

}

bool multiplat_video_open(const std::string& file)
{
    video_close();
    if (window_mode() != display_mode::window)
        return false;
    auto player = std::make_unique<video_player>(file);
    if (!player->ok()) {
        trace("Video ", file, " can't be played: ", player->error());
        return false;
    }
    player->set_loop(video.loop);
    video.player = std::move(player);
    // Taken after the file is open, so the time that opening took doesn't skip pictures.
    video.start = milliseconds();
    return true;
}

void video_close()
{
    video.player.reset();
    video.surface.free();
    video.drawn = -1;
}

void video_set_loop(bool loop)
{
    video.loop = loop;
    if (video.player)
        video.player->set_loop(loop);
}

double video_duration() { return video.player ? video.player->duration() : 0; }

video_view video_frame()
{
    if (!video.player)
        return {};
    const video_picture* picture = video.player->picture_at(milliseconds() - video.start);
    if (!picture)
        return {0, {}};
    // The game may ask many times during one picture, so its pixels are written again only for a
    // new time or when ensure reports true.
    if (video.surface.ensure(picture->width, picture->height) || video.drawn != picture->time) {
        write_surface(video.surface, picture->pixels.data());
        video.drawn = picture->time;
    }
    return {0, video.surface};
}
