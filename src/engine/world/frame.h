#pragma once
// The frame: 60 steps a second, each drawn once where the machine is quick enough, each phase over all active instances before
// the next phase begins.
//
//   start        input is sampled, events are delivered, previous positions are copied, free-standing functions run
//   begin step · timers · step
//   motion       velocity and paths move instances; neither looks for walls
//   collision    on_collision handlers, by pairs, in the order of creation
//   end step
//   draw · draw end · post draw · GUI draw · GUI end
//   end          animations advance, on_animation_end; destroyed instances are freed; a room change takes place
//
// Inside a phase the older instance comes first, and in drawing phases the deeper one. A new instance takes
// part from the next phase on.

#include <array>
#include <cstdint>
#include <functional>
#include <string_view>

// Leaves no instance, no room and no `every_frame` function; kinds and room plans stay. Call both functions between frames.
void start_up_world();
void shut_down_world();  // game-end handlers, then clean-up of every instance

void step_frame();
bool game_has_ended();         // after end_game()
std::uint64_t frame_number();  // frames since the start of the program

// Runs frames until the game ends. While pictures take too long, some frames have no drawing phases, and the game keeps its
// speed.
void run_frames();
void set_frame_rate(double steps_a_second);  // 60 unless set
double frame_rate();

// These functions belong to no instance. They run at the start of every frame, in the order of their registration, and
// stay when the room changes.
using frame_function = int;
frame_function every_frame(std::function<void()> body);
void stop_every_frame(frame_function which);

// Drawing is on at first. When it is off, and while the window is minimised, frames have no drawing phases.
void set_drawing(bool on);

// The shader of all instances that have no handler for drawing and only show their sprite; none unless set. It leaves out
// sprites that `load_sprite` has read from files, as those of mods are.
void draw_instances_through(std::string_view shader);

// For a room that isn't ready to be seen: the next frames have no drawing phases either, so the window goes on showing the last
// picture. The last frame of every room has none.
void hide_frames(int count);

// How long each phase of the last frame took, in milliseconds of real time, for benchmarks.
struct phase_time {
    const char* name;
    double milliseconds;
};
using frame_profile = std::array<phase_time, 9>;
const frame_profile& last_frame_profile();
