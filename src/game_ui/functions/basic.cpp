// Screen functions of general use: lists, fonts, sounds, messages, the version and the credits.

#include "world/screen_call.h"

#include "core/clock.h"
#include "core/log.h"
#include "engine/audio/audio.h"
#include "engine/input/input.h"
#include "engine/system/system.h"
#include "engine/system/window.h"
#include "foundation/language.h"
#include "game_ui/game_version.h"
#include "game_ui/message_box.h"
#include "npc/actors/npc_setup.h"
#include "platform/platform.h"
#include "ui/building.h"
#include "ui/state.h"
#include "ui/widgets/text.h"
#include "world/debug_mode.h"

#include <cmath>
#include <list>

namespace {

constexpr double button_priority = 10;

// Any list can be sorted: numbers come first, then texts, then the rest.
bool comes_before(const value& a, const value& b)
{
    // Booleans share the rank of numbers, so `true` is sorted among them by its number.
    const auto rank = [](const value& v) { return v.is_number() || v.is_boolean() ? 0 : v.is_text() ? 1 : 2; };
    if (rank(a) != rank(b))
        return rank(a) < rank(b);
    // Reached only for equal ranks. The number 10 comes before the text "2" by rank, but the text
    // "10" comes before "2" because texts are compared character by character.
    return a.is_text() ? a.text() < b.text() : a.number() < b.number();
}

// The screen's comparison returns less than 0 when its first argument belongs before the second, and more than 0 when it
// belongs after it. One of the two is enough, as in `a > b`. Unlike std::sort, std::list::sort is safe with a comparison that
// contradicts itself.
value sort(const value& self, arguments given)
{
    const ref<array> items(argument(given, 0).as_array());
    if (!items)
        return {};
    // The sorting works on a copy, so a comparison written in a script sees the list in its old
    // order throughout. If it throws, the list stays as it was.
    std::list<value> sorted(items->begin(), items->end());
    if (const ref<function> compare{argument(given, 1).as_function()}) {
        sorted.sort([&](const value& a, const value& b) {
            // The second call serves comparisons that never go below 0. With `a > b`, 1 and 2 give
            // 0, which decides nothing; swapped they give 1, so 1 belongs first. With `a - b` the
            // first call gives -1 and the second is skipped.
            const value both[] = {a, b}, swapped[] = {b, a};
            return compare->call(self, both).number() < 0 || compare->call(self, swapped).number() > 0;
        });
    } else {
        const bool ascending = argument(given, 1).boolean(true);
        // Descending order swaps the operands. Negating the result instead would make equal items
        // each come before the other, which a sort doesn't allow.
        sorted.sort([=](const value& a, const value& b) { return ascending ? comes_before(a, b) : comes_before(b, a); });
    }
    // Fills the same list again, so whoever holds it sees the new order; the screen gets no list
    // back.
    items->items.assign(sorted.begin(), sorted.end());
    return {};
}

// A sound given by name is played only while the debug option `relaxed_sprites` is on; otherwise
// the call does nothing.
value play(const value&, arguments given)
{
    const value sound = argument(given, 0);
    if (sound.is_asset())
        play_sound(sound.asset(), button_priority);
    else if (ui_debug().relaxed_sprites)
        play_sound(sound_by_name(sound.text()), button_priority);
    return {};
}

// An element that isn't found leaves the hover as it is.
value focus(const value&, arguments given)
{
    uiClassRoot* root = uiCurrentRoot();
    if (uiClassCommon* element = uiFindRelaxed(root, argument(given, 0)))
        uiHoverSet(*root, element, true);
    return {};
}

// Takes a font's name or its asset; either way the language has the last word on which font is
// used.
asset_id resolved_font(const value& font)
{
    return font.is_text() ? language_resolve_font(font.text()) : language_resolve_font(font_id(font.asset()));
}

value message(const value&, arguments given)
{
    draw_text_with_box(to_text(argument(given, 0)), argument(given, 1).boolean(true));
    return {};
}

int sprite_frames(sprite_id sprite) { return sprite_info(sprite).frames; }
void set_font(asset_id font) { draw_set_font_language(font_id(font)); }

// The switch is handed over as a function, so that npc_translate_names_over() can run it between
// its own steps. The open screens come last, as they need the new language in force.
void set_language(const std::string& name)
{
    npc_translate_names_over([&] { language_set_new_language(name); });
    ui_retranslate_open_screens();
}

constexpr ui_exposed_function basic_rows[] = {
    {"ArraySort", sort},
    {"SpriteGetNumber", call<sprite_frames>},
    {"DrawSetFontLanguage", call<set_font>},
    {"LanguageResolveFont", call<resolved_font>},
    {"LanguageSet", call<set_language>},

    {"IsDebug", [](const value&, arguments) -> value { return general_debug(); }},
    {"Log",
        [](const value&, arguments g) -> value {
            // Rounded down to drop the fraction of a millisecond.
            debug_output(to_text(std::floor(milliseconds())) + ": " + to_text(argument(g, 0)));
            return value();
        }},
    {"ShowMessage",
        [](const value&, arguments g) -> value {
            message_box(to_text(argument(g, 0)));
            return value();
        }},
    {"PopUpMessage", message},
    {"AudioPlay", play},
    {"UiFocusElement", focus},
    {"UrlOpen", call<open_url>},
    {"GameInFocus", call<window_focused>},

    {"GetVersionString", call<game_version>},
    {"GetFullVersionString", call<full_game_version>},

    {"EndGameCreditsActive", [](const value&, arguments) -> value { return uiGetData().get("end_game_credits_active"); }},
    {"EndGameCreditsComplete",
        [](const value&, arguments) -> value {
            // Only leaves a request in the record; `end_game_credits_active` isn't touched here.
            uiGetData().set("end_game_credits_finish_requested", true);
            return value();
        }},
};

}

function_table basic_functions() { return basic_rows; }
