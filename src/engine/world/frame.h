#pragma once
// The frame: 60 steps a second, each drawn once, each phase over all active instances before the next phase begins.
//
//   start        input is sampled, events are delivered, previous positions are copied, free-standing functions run
//   begin step · timers · step
//   motion       velocity and paths move instances; neither looks for walls
//   collision    on_collision handlers, by pairs, in the order of creation
//   end step
//   draw · draw end · post draw · GUI draw · GUI end
//   end          animations advance, on_animation_end; destroyed instances are freed; a room change takes place
//
// Inside a phase the older instance comes first, when drawing the deeper. A new one takes part from the next phase on.

#include <array>
#include <cstdint>
#include <functional>

// No instance, no room, no every_frame function; kinds and room plans stay. Both are called between two frames.
void start_up_world();
void shut_down_world();  // game-end handlers, then clean-up of every instance

void step_frame();
bool game_has_ended();         // after end_game()
std::uint64_t frame_number();  // frames since the start of the program

// Steps until the game ends. A late frame slows the game and never doubles a step.
void run_frames();
void set_frame_rate(double steps_a_second);  // 60 unless set
double frame_rate();

// Functions bound to no instance, run at the start of every frame in the order of their registration. They survive rooms.
using frame_function = int;
frame_function every_frame(std::function<void()> body);
void stop_every_frame(frame_function which);

// Off leaves the drawing phases out altogether. On unless set.
void set_drawing(bool on);

// How long each phase of the last frame took, in milliseconds of real time, for benchmarks.
struct phase_time {
    const char* name;
    double milliseconds;
};
using frame_profile = std::array<phase_time, 9>;
const frame_profile& last_frame_profile();
