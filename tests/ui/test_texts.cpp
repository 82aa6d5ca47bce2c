/*
 * Checks how texts are clipped, split, aligned and translated, first by the plain functions and
 * then by the widgets built on them. Nearly all expected sizes are measured with text_width,
 * text_height and text_size instead of being written down, so the tests don't depend on the font's
 * exact measures. The fixture starts the fonts before any screen exists.
 */
#include "screen_test.h"

#include "core/text.h"
#include "engine/text/text_layout.h"
#include "ui/text_fitting.h"
#include "ui/widgets/text.h"

namespace {

struct texts : screen_test {
    texts()
        : screen_test([] {
              // Done within the argument for the base, because the base is built before this
              // constructor's body would run. The nullptr means that no host of its own is given.
              start_up_fonts();
              return nullptr;
          }())
    {
    }
};

std::vector<std::string> lines_of(const std::string& text)
{
    // Begins with one line, so an empty text gives one empty line, and a break at the very end
    // gives an empty last one. Blanks are kept.
    std::vector<std::string> lines(1);
    for (const char c : text)
        c == '\n' ? void(lines.emplace_back()) : lines.back().push_back(c);
    return lines;
}

}

TEST_CASE_FIXTURE(texts, "a text that doesn't fit its box keeps the longest beginning that does")
{
    const std::string text = "Leave before dark, or stay for ever";
    const double line = text_height("A"), half = text_width(text) / 2;
    CHECK(string_clip(2000, line, text, {}) == text);
    // The dots are returned even where nothing fits, so a caller can get more than the width it
    // asked for.
    CHECK(string_clip(0, line, text, {}) == "...");
    const std::string one_line = string_clip(half, line, text, {}), two_lines = string_clip(half, 2 * line, text, {});
    REQUIRE(one_line.ends_with("..."));
    CHECK(text.starts_with(one_line.substr(0, one_line.size() - 3)));
    CHECK(text_width(one_line) <= half);
    // Together with the check before, this proves that the cut is the longest possible: size() - 3
    // characters were kept, and size() - 2 would be one more. Bytes serve as characters here
    // because the text is plain ASCII.
    CHECK(text_width(text.substr(0, one_line.size() - 2) + "...") > half);
    CHECK(two_lines.size() > one_line.size());
    // The first letter takes two bytes in UTF-8, so the cut has to fall between whole characters.
    CHECK(string_clip(text_width("Ж..."), line, "Жёлтая вода", {}) == "Ж...");
}

TEST_CASE_FIXTURE(texts, "texts break after a blank, and a hard break cuts words")
{
    CHECK(text_split("two words", 1000) == "two words");
    // The blank stays at the end of its line, so no character of the text is lost by the break.
    CHECK(text_split("two words", text_width("two word")) == "two \nwords");
    CHECK(text_split("a\nline", 1000) == "a\nline");
    const double width = text_width("abcdef");
    // Without a hard break a word wider than the limit stays whole and sticks out.
    CHECK(text_split("radioactivity", width) == "radioactivity");
    const std::string pieces = text_split("so radioactivity it is", width, true);
    std::string joined;
    for (const std::string& line : lines_of(pieces)) {
        // The blank at the end of a line isn't counted in the width, so it is trimmed for
        // measuring. The lines are joined untrimmed, which must give the text back exactly.
        CHECK(text_width(trim(line)) <= width);
        joined += line;
    }
    CHECK(joined == "so radioactivity it is");
}

TEST_CASE_FIXTURE(texts, "what a drawn text covers depends on the alignment")
{
    const auto size = text_size("cover");
    CHECK(text_find_draw_area(100, 50, "cover") == rectangle{100, 50, 100 + size.x, 50 + size.y});
    const draw_scope scope;
    drawing().align_x = horizontal::centre;
    drawing().align_y = vertical::bottom;
    // The given point is now the middle of the lower edge, so the text spreads half its width to
    // both sides and lies wholly above 50.
    CHECK(text_find_draw_area(100, 50, "cover") == rectangle{100 - size.x / 2, 50 - size.y, 100 + size.x / 2, 50});
}

TEST_CASE("Roman numerals")
{
    struct {
        int number;
        const char* roman;
    } const cases[] = {{0, "0"}, {4, "IV"}, {9, "IX"}, {14, "XIV"}, {40, "XL"}, {99, "XCIX"}, {400, "CCCC"}, {-3, ""}};
    for (const auto& c : cases)
        CHECK(number_to_roman(c.number) == c.roman);
}

TEST_CASE_FIXTURE(texts, "a text is as large as what it says, about its centre")
{
    uiClassRoot& root = open(R"(
        build UiRoot {
            build UiText { identifier = "silent" }
            build UiText { identifier = "plain" xy = [500, 300] label = "Leave before dark" margin = 5 }
            build UiText { identifier = "wrapped" label = "Leave before dark" wrapWidth = 60 wrap = true }
            build UiTextBoxed { identifier = "boxed" font = "default" wrapWidth = 60 label = "Leave before dark" wrapWidth = 2000 }
        })");
    const auto size = text_size("Leave before dark");
    CHECK(find(root, "silent").width() == 0);
    const uiClassCommon& plain = find(root, "plain");
    // The margin of 5 is added on both sides, and x stays at 500 as the box grows about its
    // centre.
    CHECK(plain.width() == size.x + 10);
    CHECK(plain.height() == size.y + 10);
    CHECK(plain.x() == 500);
    CHECK(find(root, "wrapped").width() <= 60);
    CHECK(find(root, "wrapped").height() > size.y);
    // The breaks are for drawing; the label is given back as it was set.
    CHECK(find(root, "wrapped").Get(key("label")) == value("Leave before dark"));
    CHECK_MESSAGE(find(root, "boxed").width() == size.x, "a wider box lets the text run on again");
    CHECK_THROWS_WITH(
        find(root, "plain").Set(key("hAlign"), "middle"), doctest::Contains("Unhandled value for .hAlign \"middle\""));
}

TEST_CASE("labels are translated unless the screen says no")
{
    struct shouting : ui_host {
        std::string translate(std::string_view text) override { return std::string(text) + "!"; }
    };
    screen_test test(std::make_unique<shouting>());
    uiClassRoot& root = test.open(R"(
        build UiRoot {
            build UiText { identifier = "text" label = "run" translateLabel = false }
            build UiTextButton { label = "hide" }
        })");
    uiClassCommon& text = find(root, "text");
    CHECK(text.Get(key("label")) == value("run!"));
    text.Set(key("label"), "run");
    CHECK(text.Get(key("label")) == value("run"));
    CHECK(root.children()[1]->Get(key("label")) == value("hide!"));
}
