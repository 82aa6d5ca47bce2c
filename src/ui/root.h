#pragma once
// The top of every tree of elements, and what the player's input does to it. The layer stack calls the input functions once a
// frame; see docs/screens.md for what a screen sees of them.

#include "ui/element.h"

struct ui_capture {
    ui_reference element;  // the one that has captured `button`; it may be destroyed while the button is still held
    key button;
    bool focus = false;  // by pad: the element stays held from one press to the next
    point grabbed_at;    // the pointer's offset from the element's centre
};

class uiClassRoot final : public uiClassCommon {
public:
    static constexpr std::string_view class_name = "__uiClassRoot";
    uiClassRoot();

    void ReplaceFromFile(const std::string& path) override;
    void set_dragged(uiClassCommon* element);  // doesn't move the hover, unlike uiDraggingSet
    void hover_under_pointer();

    point pointer;                                 // infinite until there is one
    std::optional<point> pointer_start = point{};  // where the pointer was when the capture began
    ui_reference hover, last_hover, dragged;
    ui_capture capture;
    bool direction_held = false;  // this push has moved the hover already; the next move needs a release or a repeat
    std::vector<key> held_buttons, consumed_buttons;
    std::function<void()> after_destroy;  // runs once, when the screen has gone

private:
    void DestroyInner() override;
};

// Ends the hover of one element and begins that of another, or of none. `scroll` brings the new one into view.
void uiHoverSet(uiClassRoot& root, uiClassCommon* element, bool scroll, bool scroll_when_same = false);
void uiCaptureSet(uiClassRoot& root, uiClassCommon* element, key button = {});
void uiDraggingSet(uiClassRoot& root, uiClassCommon* element);

ui_side ui_side_of(point push);  // up and down when both parts are equal

struct ui_push {
    point towards;
    bool again = false;  // moves although the direction is held
    double threshold = 0.2;
    bool skip_group = false;  // passes over the hovered element's hover group
};
void uiInputPointer(uiClassRoot& root, point at);
void uiInputDirection(uiClassRoot& root, const ui_push& push);
void uiInputButtonClick(uiClassRoot& root, key button, bool pressed, bool by_pad);  // aimed at the hovered element
void uiInputButtonCast(uiClassRoot& root, key button, bool pressed, bool by_pad);   // for the element that captures it by name
void uiInputButtonClearAll(uiClassRoot& root, bool clear_hover = true);
void uiInputButtonConsume(uiClassRoot& root, key button);  // the press under way does nothing more here
void uiClick(uiClassCommon& element, const value& button);

// These answer for the root that uiCurrentRoot() returns.
point uiPointer();  // infinite without one
point uiPointerStart();
point uiPointerCapture();  // 0, 0 without one
