/*
 * Checks message boxes, links, launch arguments and call stacks without showing anything, by means
 * of kept texts and a log listener.
 */
#include "core/log.h"
#include "engine/system/system.h"

#include <doctest/doctest.h>

#include <algorithm>

TEST_CASE("boxes and browser are kept for tests")
{
    std::vector<std::string> lines;
    // The listener holds a reference to a local vector, so it is taken off before the test ends.
    set_log_listener([&](const std::string& line) { lines.push_back(line); });
    keep_shown_texts(true);
    message_box("Hello");
    error_box("Missing font: face.otb");
    CHECK(open_url("https://example.org/a?b=c&d"));
    for (const char* bad :
        {"file:///etc/passwd", "javascript:alert(1)", "https://example.org/ -x", "example.org", "https://a\nb", ""})
        CHECK_FALSE(open_url(bad));
    set_log_listener(nullptr);

    // Two boxes and one link: the refused links must leave no trace here.
    REQUIRE(shown_texts().size() == 3);
    CHECK(shown_texts()[0].text == "Hello");
    CHECK(shown_texts()[1].what == shown_text::kind::error);
    CHECK(shown_texts()[2].text == "https://example.org/a?b=c&d");
    CHECK(lines[0] == "Hello");
    CHECK(lines[1] == "Missing font: face.otb");
    keep_shown_texts(false);
}

// Not inlined, and with text added after the call, so that the call can't become a jump: both keep
// this function's own entry on the stack.
[[gnu::noinline]] std::string stack_of_a_named_function(int entries) { return call_stack(entries) + "end"; }

TEST_CASE("launch arguments leave out the program")
{
    const char* given[] = {"morvast", "-log_to_file", ""};
    set_launch_arguments(3, given);
    // Only the first one is dropped; an empty argument stays.
    CHECK(launch_arguments() == std::vector<std::string>{"-log_to_file", ""});
    set_launch_arguments(0, nullptr);
    CHECK(launch_arguments().empty());
    CHECK(call_stack(0) == "");
    const std::string two = stack_of_a_named_function(2);
    CHECK(two.find("stack_of_a_named_function") != std::string::npos);
    CHECK(std::count(two.begin(), two.end(), '\n') == 2);
}
