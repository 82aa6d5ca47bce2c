#pragma once
// A run without a player, for looking at the game from a script or a test. MORVAST_SCRIPT in the environment names a file
// with one line for each thing that happens, the frame first, counted from the start of the loop:
//
//     30 key D down            a character, or the number of a key from input.h; down, up or tap
//     60 pointer 640 360       in pixels of the window
//     61 button 1 tap          1 left, 2 right, 3 middle
//     70 wheel -1              up is positive
//     90 pad left_x 0.5        or left_y, right_x, right_y; `pad 3 down` is a button by its number in input.h
//     100 drawing off          or on; frames are far quicker without
//     120 picture /tmp/a.png   saves a screenshot of the last frame
//     120 say Here we are      writes that to the log
//     121 end                  ends the game
//
// Lines that make no sense are logged and left out. Together with MORVAST_HEADLESS=1 it needs no display and never waits.

#include <cstdint>
#include <functional>
#include <map>

class scripted_run {
public:
    scripted_run();  // as the environment says; made by run_frames

    void frame_is_over();  // what the script has for that frame happens, and the next one sees it

private:
    std::multimap<std::uint64_t, std::function<void()>> events_;  // by frame
    std::uint64_t frames_ = 0;
};
