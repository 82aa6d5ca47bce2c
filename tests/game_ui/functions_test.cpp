#include "game_ui/game_screens.h"

TEST_CASE_FIXTURE(game_screens, "numbers, dates and texts for screens")
{
    struct { const char* expression; value answer; } cases[] = {
        {"StringMinutesTo24hrClock(0)", "00:00"}, {"StringMinutesTo24hrClock(754)", "12:34"},
        {"StringMinutesTo24hrClock(1439)", "23:59"}, {"StringMinutesTo24hrClock(1439.7)", "00:00"},
        {"StringMinutesTo24hrClock(1500)", "01:00"}, {"StringMinutesTo24hrClock(3600)", "12:00"},
        {"DateTimeString(0)", "1/1/1970"}, {"DateTimeString(1736380800)", "9/1/2025"}, {"DateTimeString(1000000000000000)", "31/12/9999"},
        {"HexToDec(\"ff\")", 255}, {"HexToDec(\"no number\")", 0},
        {"StringFormat(3.14159, 3, 2)", "  3.14"}, {"StringFormat(12345, 3, 0)", "12345"}, {"StringDecimal(2)", "2.00"}, {"String3DP(0.5)", "0.500"},
        {"StringReplace(\"a-a\", \"a\", \"b\")", "b-a"}, {"StringReplaceAll(\"a-a\", \"a\", \"b\")", "b-b"},
        {"StringPos(\"е\", \"нет\")", 2}, {"StringPos(\"x\", \"нет\")", 0},
        {"StringNewsCleanup(\"  [b]News[/b]{STEAM_CLAN_IMAGE}/1.png[/img] of ’24\")", "News of 24"},
        {"GetVersionString()", "1.4.2"}, {"Translate(\"steam.no_steam\")", "NO STEAM"},
    };
    for (const auto& c : cases) {
        CAPTURE(c.expression);
        CHECK(to_text(ask(c.expression)) == to_text(c.answer));
    }
}
