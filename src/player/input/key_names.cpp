/*
 * Gives key codes their display names through a table of 256 entries that is built at compile
 * time. The runs list the names compactly, and a lambda spreads them over the codes. key_map()
 * then needs one lookup, and its answer "Error" also tells the rebinding code that a key can't be
 * chosen.
 */
#include "player/input/key_bindings.h"

#include <array>

namespace {

// The names of codes that follow each other, one on each line. A code with an empty line has no name.
struct name_run {
    int first;
    std::string_view names;
};
// clang-format off
constexpr name_run runs[] = {
    {3, "Mouse Wheel\nMouse4\nMouse5\nMouse6\nMouse7\nBackspace\nTab"},
    {12, "NumLock\nEnter"},
    {16, "Shift\nControl left\nAlt left\nPause\nCapsLock"},
    {27, "Escape"},
    {32, "Space\nPageUp\nPageDown\nEnd\nHome\nArrow Left\nArrow up\nArrow right\nArrow Down\n"
         "Select\nPrint\nExecute\nF13\nInsert\nDelete"},
    {48, "0\n1\n2\n3\n4\n5\n6\n7\n8\n9\nPeriod\nSemicolom\nBackquote\nEqual\n\nMinus"},
    {65, "A\nB\nC\nD\nE\nF\nG\nH\nI\nJ\nK\nL\nM\nN\nO\nP\nQ\nR\nS\nT\nU\nV\nW\nX\nY\nZ\n"
         "Windows left\nWindows right\nMenu Key\n\nSleep"},
    {96, "Numpad0\nNumpad1\nNumpad2\nNumpad3\nNumpad4\nNumpad5\nNumpad6\nNumpad7\nNumpad8\nNumpad9\nNumpadMultiply\nNumpadAdd\n"
         "NumpadDecimal\nNumpadSubtract\nNumpadDecimal\nNumpadDivide"},
    {112, "F1\nF2\nF3\nF4\nF5\nF6\nF7\nF8\nF9\nF10\nF11\nF12\nF13\nF14\n"
          "F15\nF16\nF17\nF18\nF19\nF20\nF21\nF22\nF23\nF24\nF25\nF26\nF27"},
    {144, "NumLock\nScrollLock"},
    {160, "L Shift\nR Shift\nL Ctrl\nR Ctrl\nL alt\nR alt\nPage backward\nPage forward\nRefresh\n)\n*\n+\nHome\n-\nVolume Down\n"
          "Volume Up\nNext\nPrevious\nStop\nPlay/pause\n\nMute\nVolume Down\nVolume Up"},
    {186, "Semicolon\nEqual\nComma\nMinus\nPeriod\n/\nBackquote\nIntlRo\nNumpadComma"},
    {219, "[\nBackslash\n]\n'\nBackquote\nNumpadComma\nAlt Right"},
};
// clang-format on

constexpr auto names = [] {
    std::array<std::string_view, 256> table{};
    // Copies the run, so that the loop can advance the code and shorten the text.
    for (auto [code, rest] : runs)
        for (std::size_t end = 0; end != rest.npos; rest.remove_prefix(end == rest.npos ? 0 : end + 1)) {
            end = rest.find('\n');
            // The code advances for an empty line too: in the run from 48, the gap leaves 62
            // without a name and puts Minus on 63. A code above 255 would not compile.
            table[code++] = rest.substr(0, end);
        }
    return table;
}();

}

std::string_view key_map(int code)
{
    // The range comes first, since codes are also read from stored settings.
    return code >= 0 && code < int(names.size()) && !names[code].empty() ? names[code] : "Error";
}
