#pragma once
// What all of the framework shares, and how it starts.

#include "core/log.h"
#include "ui/host.h"

#include <memory>

class uiClassRoot;

// Begins afresh: no layers, no files, an empty data store, the framework's own names. Before any box type or function is added.
void start_up_ui(std::unique_ptr<ui_host> host = nullptr);

// Shared by the game and all screens, which see it as `data`.
record& uiGetData();

// A mistake in using the framework: stops the game with what its parts say, elements by their identifiers.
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
