/*
 * Makes a short video with ffmpeg and checks which picture the player gives for which time, and
 * how it answers for files it can't play. Times are in milliseconds, and a picture is shown every
 * 50 of them. Decoding runs beside the test, so pictures are fetched through wait_for, which asks
 * until one is late enough.
 */
#include "core/files.h"
#include "engine/effects/video.h"
#include "engine/effects/video_player.h"
#include "test_folder.h"

#include <doctest/doctest.h>

#include <chrono>
#include <cstdlib>
#include <thread>

namespace {

// Half a second of red, then half a second of blue, 20 pictures a second.
std::string make_video(const std::string& folder)
{
    const std::string file = folder + "/short.mp4";
    const std::string command =
        "ffmpeg -v error -y -f lavfi -i color=red:s=64x48:r=20:d=0.5 -f lavfi -i color=blue:s=64x48:r=20:d=0.5 "
        "-filter_complex '[0][1]concat=n=2' -c:v libx264 -pix_fmt yuv420p "
        + file;
    // Without ffmpeg the test stops here, as nothing after it could hold.
    REQUIRE(std::system(command.c_str()) == 0);
    return file;
}

// The decoder works beside the test, so the picture of a time may take a moment.
const video_picture* wait_for(video_player& player, double from, double to)
{
    // Asks for the picture at "to" until its time has reached "from", at most 2000 times with a
    // millisecond's sleep between. After that it returns what it last got, which may be too early
    // or null.
    const video_picture* picture = nullptr;
    for (int tries = 0; tries < 2000 && !(picture && picture->time >= from); ++tries) {
        picture = player.picture_at(to);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return picture;
}

// Compression shifts colours a little, so limits are used, not exact values.
bool is_red(const video_picture& picture) { return picture.pixels[0] > 200 && picture.pixels[2] < 50; }

}

TEST_CASE("pictures of a video by their time")
{
    const std::string folder = new_test_folder(), file = make_video(folder);
    video_player player(file);
    REQUIRE(player.ok());
    CHECK(player.duration() == doctest::Approx(1000).epsilon(0.01));
    // Pictures lie at 50, 100 and 150, so only the one at 100 falls between 99 and 110.
    const video_picture* picture = wait_for(player, 99, 110);
    REQUIRE(picture);
    CHECK((picture->width == 64 && picture->height == 48));
    CHECK(picture->time == doctest::Approx(100));
    CHECK(is_red(*picture));
    CHECK_FALSE(is_red(*wait_for(player, 899, 901)));
    CHECK(wait_for(player, 949, 5000)->time == doctest::Approx(950));  // the last one stays

    video_player round(file);
    round.set_loop(true);
    wait_for(round, 949, 999);
    // Times go on counting in the second round: 1200 is 200 into it, and red again.
    CHECK(is_red(*wait_for(round, 1199, 1201)));
    delete_folder(folder);
}

TEST_CASE("videos that can't be played")
{
    const std::string folder = new_test_folder(), file = make_video(folder);
    const std::string whole = *read_file(file);
    // ffmpeg writes an MP4's index at the end by default, so the first third lacks it.
    write_file(folder + "/cut.mp4", whole.substr(0, whole.size() / 3));
    write_file(folder + "/text.mp4", "no video at all");
    for (const char* name : {"/cut.mp4", "/text.mp4", "/missing.mp4"}) {
        CAPTURE(name);
        video_player player(folder + name);
        CHECK_FALSE(player.ok());
        CHECK(player.duration() == 0);
        CHECK(player.picture_at(0) == nullptr);
    }
    multiplat_video_open(file);  // nobody waits for it without a window
    CHECK(video_duration() == 0);
    CHECK(video_frame().status == -1);
    video_close();
    // Nothing is open any more by the second call, which must do no harm.
    video_close();
    delete_folder(folder);
}
