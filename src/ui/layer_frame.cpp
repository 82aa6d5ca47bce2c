// A frame of the layer stack: input from the top down, then every layer steps; and drawing, from the bottom up.

#include "core/find.h"
#include "ui/building.h"
#include "ui/work.h"

uiClassOnion& uiClassOnion::InputPointer(double x, double y)
{
    InputSetMode(false);
    pointer_ = {x, y};
    return *this;
}

uiClassOnion& uiClassOnion::InputDirection(double dx, double dy, bool again, double threshold, bool skip_group)
{
    InputSetMode(true);
    push_ = {{dx, dy}, again, threshold, skip_group};
    return *this;
}

void uiClassOnion::InputSetMode(bool directional)
{
    if (directional == directional_)
        return;
    if (directional) {
        uiTrace("Highlighting first element");
        for (const ui_layer& layer : std::vector(layers_)) {
            const ui_root_scope at_work(*layer->root);
            if (layer->may_hover_)
                layer->HoverFirst();
        }
    }
    // The mouse lets go of a slider that the pad holds, or the slider would follow the next click, wherever that is. An element
    // that is being dragged stays held.
    if (!directional)
        for (const ui_layer& layer : std::vector(layers_))
            if (uiClassRoot& root = *layer->root; root.capture.focus && !root.dragged) {
                const ui_root_scope at_work(root);
                uiCaptureSet(root, nullptr);
            }
    directional_ = directional;
    uiTrace(std::string("Set input mode to ") + (directional ? "directional" : "pointer"));
}

// The first declaration of a name decides whether it is a click or a cast.
void uiClassOnion::declare(key name, bool cast, bool pressed)
{
    if (button* known = find_in(buttons_, name, &button::name))
        known->pressed = pressed;
    else
        buttons_.push_back({name, cast, pressed});
}

uiClassOnion& uiClassOnion::InputButtonTarget(key button, bool pressed)
{
    declare(button, false, pressed);
    return *this;
}
uiClassOnion& uiClassOnion::InputButtonCast(key button, bool pressed)
{
    declare(button, true, pressed);
    return *this;
}

void uiClassOnion::InputButtonForget(key button)
{
    for (auto& b : buttons_)
        if (b.name == button)
            b.pressed = false;
}

void uiClassOnion::InputLetGo()
{
    for (const ui_layer& layer : std::vector(layers_))
        uiInputButtonClearAll(*layer->root, false);
}

void uiClassOnion::feed(uiClassOnionLayer& layer)
{
    uiClassRoot& root = *layer.root;
    const ui_root_scope at_work(root);
    ui().layer = layer.name;
    if (!directional_)
        root.pointer = pointer_;
    // Nothing is hovered in a screen's first frame. The screen is still being filled then, so an element might light up, make
    // its sound and lose the pointer at once. And a button that was held before would press whatever opened under the pointer.
    if (layer.may_hover_ && directional_) {
        layer.HoverDirectionalOverrideCheck(push_.towards);
        layer.HoverFirst();
        uiInputDirection(root, push_);
    } else if (layer.may_hover_) {
        uiInputPointer(root, pointer_);
    }
    for (std::size_t i = 0; i < buttons_.size(); ++i) {
        const button b = buttons_[i];
        (b.cast ? uiInputButtonCast : uiInputButtonClick)(root, b.name, b.pressed, directional_);
    }
}

void uiClassOnion::Step()
{
    // A copy, as callbacks open and close layers; its memory is kept.
    std::vector<ui_layer> layers = std::exchange(at_work_, {});
    layers = layers_;
    {
        const ui_changed now(ui().onion, ref<uiClassOnion>(this));
        bool blocked = false;
        for (const ui_layer& layer : layers) {
            if (layer->sensitivity <= ui_sensitivity::none)
                continue;
            if (blocked) {
                ui().layer = layer->name;
                uiInputButtonClearAll(*layer->root, !directional_);
                continue;
            }
            feed(*layer);
            blocked = layer->sensitivity > ui_sensitivity::input;
        }
        for (const ui_layer& layer : layers)
            layer->Step();
        std::erase_if(layers_, [](const ui_layer& l) { return l->expired_ || l->root->destroyed(); });
    }
    push_.again = false;
    if (directional_)
        push_.towards = {};
    for (button& b : buttons_)
        b.pressed = false;
    layers.clear();
    at_work_ = std::move(layers);
}

void uiClassOnion::StepNewLayers()
{
    const ui_changed now(ui().onion, ref<uiClassOnion>(this));
    for (const ui_layer& layer : std::vector(layers_))
        if (layer->is_new_ && !layer->root->destroyed())
            layer->StepTree();
}

void uiClassOnion::Draw()
{
    const ui_changed now(ui().onion, ref<uiClassOnion>(this));
    for (std::size_t i = layers_.size(); i-- > 0 && i < layers_.size();) {
        const ui_layer layer = layers_[i];
        ui().layer = layer->name;
        uiDraw(*layer->root);
    }
}
