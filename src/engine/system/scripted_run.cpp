/*
 * Plays scripted input and other events into the game. The constructor has read_event() turn each
 * line of the file into a function and stores it by frame; an empty function stands for a line
 * that makes no sense. frame_is_over() then counts the frames and calls what is due.
 */
#include "engine/system/scripted_run.h"

#include "core/files.h"
#include "core/log.h"
#include "core/text.h"
#include "engine/input/input_feed.h"
#include "engine/system/window.h"
#include "engine/world/frame.h"
#include "engine/world/rooms.h"

#include <algorithm>
#include <cstdlib>

namespace {

// A single digit is a character too: "5" gives 53, the code of '5', while "112" gives 112.
int key_code(const std::string& name) { return name.size() == 1 ? int(upper(name)[0]) : int(parse_number(name)); }

// down, up, or both within one frame.
std::function<void()> press(void (*feed)(int, bool), int code, const std::string& how)
{
    if (how != "down" && how != "up" && how != "tap")
        return nullptr;
    return [=] {
        if (how != "up")
            feed(code, true);
        if (how != "down")
            feed(code, false);
    };
}

std::function<void()> pad_event_of(const std::string& part, const std::string& how)
{
    // The position becomes the pad_axis value, so the order has to match it: right_x is 2.
    constexpr std::string_view axes[] = {"left_x", "left_y", "right_x", "right_y"};
    const auto axis = std::find(std::begin(axes), std::end(axes), part);
    const auto with_pad = [](auto feed) {
        return [=] {
            // Asked when the event happens, not while the script is read, so the pad is connected
            // on its first use.
            if (!pad_connected(0))
                feed_pad(0, true);
            feed();
        };
    };
    if (axis != std::end(axes))
        return with_pad([=, which = pad_axis(axis - axes)] { feed_pad_axis(0, which, parse_number(how)); });
    return with_pad([=] { feed_pad_button(0, pad_button(int(parse_number(part))), how == "down"); });
}

std::function<void()> read_event(std::string_view line)
{
    const std::vector<std::string> words = split(line, " ");
    const auto word = [&](std::size_t i) { return i < words.size() ? words[i] : std::string(); };
    const std::string what = word(1), first = word(2), second = word(3);
    if (what == "key" && !first.empty())
        return press(feed_key, key_code(first), second);
    if (what == "button")
        return press(feed_button, int(parse_number(first)), second);
    if (what == "pointer")
        return [=] { feed_pointer({parse_number(first), parse_number(second)}); };
    if (what == "wheel")
        return [=] { feed_wheel(int(std::clamp(parse_number(first), -1.0, 1.0))); };
    if (what == "drawing")
        return [=] { set_drawing(first != "off"); };
    // Takes the rest of the line with its spaces, and as a string of its own, because the line is
    // gone when the event happens.
    if (what == "say")
        return [text = std::string(trim(line.substr(line.find(what) + what.size())))] { trace(text); };
    if (what == "pad" && !second.empty())
        return pad_event_of(first, second);
    if (what == "picture" && !first.empty())
        return [=] { save_screenshot(first); };
    if (what == "end")
        return end_game;
    return nullptr;
}

}

scripted_run::scripted_run()
{
    const char* const file = std::getenv("MORVAST_SCRIPT");
    if (!file || !*file)
        return;
    const auto text = read_file(file);
    if (!text) {
        trace("No script of a run: ", file);
        return;
    }
    for (const std::string& padded : split(*text, "\n")) {
        const std::string_view line = trim(padded);
        // Lines for the same frame keep their order in a multimap. Negative frames count as 0,
        // which is due after the first frame.
        if (auto happens = read_event(line))
            events_.emplace(std::uint64_t(std::max(0.0, parse_number(line.substr(0, line.find(' '))))), std::move(happens));
        else if (!line.empty())
            trace("Not understood in the script of a run: ", line);
    }
}

void scripted_run::frame_is_over()
{
    ++frames_;
    // Each event leaves the map before it is called, so it can't happen twice.
    while (!events_.empty() && events_.begin()->first <= frames_)
        events_.extract(events_.begin()).mapped()();
}
