#pragma once
// What all parts of the framework use: its start, the data store, errors and debugging aids.

#include "core/log.h"
#include "ui/host.h"

#include <memory>

class uiClassRoot;

// Starts the framework anew: without layers and files, with an empty data store and only its own names. Called before the game
// adds box types and functions.
void start_up_ui(std::unique_ptr<ui_host> host = nullptr);

// Shared by the game and all screens, which see it as `data`.
record& uiGetData();

// uiError reports a mistake in using the framework and stops the game. It joins its arguments to one text, in which elements
// appear by their identifiers.
std::string ui_text(const value& part);
[[noreturn]] void ui_error_line(const std::string& text);
void uiTrace(const std::string& text);  // to the debug output, never to the log file
template <typename... Parts> [[noreturn]] void uiError(const Parts&... parts) { ui_error_line((ui_text(value(parts)) + ...)); }

struct ui_debug_flags {
    bool show_pointer, show_skeleton, relaxed_sprites, show_navigation, show_free_navigation;
};
ui_debug_flags& ui_debug();
void uiDebugShowPointer(bool on);
void uiDebugShowSkeleton(bool on);
void uiDebugRelaxedSprites(bool on);  // screens may name sprites by text
void uiDebugShowNavigation(bool on);
void uiDebugShowFreeNav(bool on);
void uiDebugBreak();
