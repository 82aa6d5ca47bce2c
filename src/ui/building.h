#pragma once
// Building trees of elements, from screens and from code alike. An open element is the parent of those that are made until it
// is closed:
//
//     const auto panel = uiOpen<uiClassRectangle>();
//     panel->resize(200, 100);
//     uiCreate<uiClassText>()->Set("label", "hello");
//     uiClose();
//
// With nothing open only a root can be made.

#include "ui/root.h"

ui_element uiCreate(const value& constructor);  // a class, or a function that makes an element
ui_element uiOpenExisting(ui_element element);
ui_element uiClose();  // closes the element opened last: lays it out and starts its animation

template <typename T> ref<T> uiCreate() { return ref<T>(static_cast<T*>(uiCreate(value(&ui_class::of<T>())).get())); }
template <typename T> ref<T> uiOpen()
{
    const ref<T> made = uiCreate<T>();
    uiOpenExisting(made);
    return made;
}

uiClassCommon* uiCurrentOpen();
uiClassRoot* uiCurrentRoot();  // of the tree that is being built, stepped, drawn or fed input

void uiStep(uiClassCommon& root);
void uiDraw(uiClassCommon& root);

uiClassCommon& uiFind(uiClassCommon* root, const value& identifier);         // stops the game when it is missing
uiClassCommon* uiFindRelaxed(uiClassCommon* root, const value& identifier);  // null when it or the root is missing
std::vector<ui_element> uiFindAllType(uiClassCommon& root, std::string_view type);
