/*
 * Tests the search for misplaced texts on a few hand-made drawings, then lets the proofreader go
 * through the real screens in both languages. The drawings are given in the order in which they
 * are drawn, and that order counts: a panel hides what was drawn before it.
 */
#include "misfits.h"
#include "proofreader.h"

#include <doctest/doctest.h>

namespace {

drawn text(const char* words, const rectangle& area)
{
    return {.kind = drawn::what::text, .name = words, .position = {area.left, area.top}, .area = area};
}

drawn panel(const rectangle& area) { return {.name = "panel", .position = {area.left, area.top}, .area = area}; }

// One line for each finding and nothing for an empty map, so that comparing with "" prints the
// whole list when it fails.
std::string listed(const std::map<std::string, std::string>& findings)
{
    std::string lines;
    for (const auto& [finding, place] : findings)
        lines += place + ": " + finding + "\n";
    return lines;
}

}

TEST_CASE("a text that leaves its panel or the screen, or meets another, is noticed")
{
    const auto found = [](const std::vector<drawn>& calls) { return find_misfits(calls, {0, 0, 1920, 1080}).size(); };
    const drawn ground = panel({100, 100, 400, 200}), label = text("label", {110, 110, 300, 146});
    // The lower text starts at 146, just where the label ends; touching edges are no overlap.
    CHECK(found({ground, label, text("below", {110, 146, 390, 182})}) == 0);
    CHECK(found({ground, text("wide", {110, 110, 420, 146})}) == 1);
    CHECK(found({ground, text("tall", {110, 110, 300, 254})}) == 1);
    CHECK(found({text("outside", {1800, 0, 2000, 36})}) == 1);
    // The label reaches to 300 and the value starts at 280, so they overlap by 20.
    CHECK(found({ground, label, text("value", {280, 110, 390, 146})}) == 1);
    // The panel is drawn over the label, so the new text has nothing visible to meet.
    CHECK(found({label, ground, text("on top", {280, 110, 390, 146})}) == 0);
    // Here the panel comes last and starts at 100, so it covers the end of a title that reaches to
    // 120.
    CHECK(found({text("title", {20, 110, 120, 146}), ground}) == 1);
}

TEST_CASE("texts fit their places in both languages, and no English is left on Russian screens")
{
    const std::set<std::string_view> long_chapters{"workbench", "device", "offers", "menu"};  // left to the tool
    for (const std::string language : {"english", "russian"}) {
        CAPTURE(language);
        proofreader reader(language);
        for (const auto& [name, read] : proofreader::chapters())
            if (!long_chapters.contains(name))
                (reader.*read)();
        // Guards the two checks below, which would also pass if the reader had seen no texts.
        CHECK(reader.texts_seen.size() > 2000);
        CHECK(listed(reader.misfits) == "");
        CHECK(listed(reader.untranslated) == "");
    }
}
