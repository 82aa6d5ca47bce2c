#pragma once
// Screens lie on top of each other as layers. Input goes from the top down and ends at the first modal layer; drawing goes from
// the bottom up. The game has one stack of layers, "master".
//
// A frame: InputPointer or InputDirection, then InputButtonTarget and InputButtonCast for each button, then Step; later
// StepNewLayers and Draw, with the GUI set to 1920 x 1080.

#include "ui/root.h"

#include <memory>

class uiClassOnion;

namespace ui_sensitivity {
constexpr int none = 0, input = 1, modal = 2;  // above 1 no layer below gets input
}

class uiClassOnionLayer final : public record {
public:
    uiClassOnionLayer(ref<uiClassRoot> root, key name, double priority, int sensitivity);
    std::string toString() const { return "<layer " + name.str() + ">"; }

    const ref<uiClassRoot> root;
    const key name;
    double priority;  // higher is nearer the top
    int sensitivity;

private:
    friend class uiClassOnion;
    void Step();
    void StepTree();
    void HoverDirectionalOverrideCheck(point push);
    void HoverFirst();

    bool volatile_ = false, kept_alive_ = true;  // a tooltip is volatile: it ends in the frame in which nobody asked for it
    bool expired_ = false;
    bool is_new_ = true;      // not yet stepped
    bool may_hover_ = false;  // from its second frame on
};
using ui_layer = ref<uiClassOnionLayer>;

class uiClassOnion final : public record {
public:
    explicit uiClassOnion(key name = {});
    std::string toString() const { return "<onion " + name_.str() + ">"; }

    // `screen` is the path of a file, or a root element that was built before. Without a name a layer gets a random one. All
    // three return the layer's name, or an empty one when the file failed; the log says why.
    key LayerAdd(const value& screen, key name, double priority, int sensitivity = ui_sensitivity::modal);
    key LayerAddTop(const value& screen, key name = {}, int sensitivity = ui_sensitivity::modal, double priority_offset = 0);
    key LayerAddOver(const value& screen, key name, key target, int sensitivity = ui_sensitivity::modal);
    uiClassOnion& OverwriteNext(bool yes = true)
    {
        overwrite_next_ = yes;
        return *this;
    }  // the next LayerAdd may replace a layer of the same name
    uiClassOnion& OverwriteAlways(bool yes)
    {
        overwrite_always_ = yes;
        return *this;
    }

    // Call one of them every frame for as long as the tooltip is to be seen.
    key TooltipEnsure(const std::string& path, key name, double priority, int sensitivity = ui_sensitivity::input);
    key TooltipEnsureTop(const std::string& path, key name, int sensitivity = ui_sensitivity::input, double priority_offset = 0);
    key TooltipEnsureOver(const std::string& path, key name, key target, int sensitivity = ui_sensitivity::input);

    void LayerMove(key name, double priority);
    void LayerMoveTop(key name, double priority_offset = 0);
    void LayerMoveOver(key name, key target);
    void LayerSensitivity(key name, int sensitivity);
    void LayerDelete(key name);  // nothing when there is none
    void Clear();

    uiClassOnionLayer* GetLayer(key name) const;  // the topmost of that name; null when there is none
    uiClassRoot* GetStruct(key name) const;
    uiClassOnionLayer* GetTopLayer() const { return layers_.empty() ? nullptr : layers_.front().get(); }
    const std::vector<ui_layer>& layers() const { return layers_; }  // top first
    bool LayerExists(key name) const { return GetLayer(name) != nullptr; }
    key LayerFindName(const uiClassRoot* root) const;
    bool HasInputReceiver() const;
    bool HasModal() const;
    bool reaches(const uiClassRoot& root) const;  // whether input gets down to it

    // The frame's input
    uiClassOnion& InputPointer(double x, double y);
    uiClassOnion& InputDirection(double dx, double dy, bool again = false, double threshold = 0.3, bool skip_group = false);
    uiClassOnion& InputButtonTarget(key button, bool pressed);  // a click: aimed at the hovered element
    uiClassOnion& InputButtonCast(key button, bool pressed);    // sent to the element that captures it
    void InputButtonForget(key button);                         // counts as not pressed for the rest of the frame
    void InputLetGo();                                          // releases all buttons without a click; dragged things go back
    bool directional() const { return directional_; }           // the pad is in use
    void InputSetMode(bool directional);

    void Step();
    void StepNewLayers();  // those opened since Step, because many texts and places are only set by an element's `step`
    void Draw();

    bool read_method(key name, value& result) override;

private:
    struct button {
        key name;
        bool cast, pressed;
    };

    ref<uiClassRoot> make_root(const value& screen);
    std::size_t find(key name) const;  // the number of layers when there is none
    std::size_t place_for(double priority) const;
    std::size_t place_of(key name) const;  // a missing one is a fatal error
    std::size_t place_of_target(key name) const;
    void move(std::size_t from, std::size_t to, double priority, const std::string& how);
    void declare(key name, bool cast, bool pressed);
    bool keep_tooltip(const std::string& path, key name);
    key mark_tooltip(key name);
    void feed(uiClassOnionLayer& layer);

    key name_;
    std::vector<ui_layer> layers_, at_work_;
    std::vector<button> buttons_;
    point pointer_;
    ui_push push_;
    bool directional_ = false;
    bool overwrite_next_ = false, overwrite_always_ = false;
};

ref<uiClassOnion> uiOnionCreate(key name = {});
uiClassOnion& uiDefaultOnion();  // "master"
uiClassOnion* uiOnionCurrent();  // the one that is stepped or drawn now
key uiOnionCurrentLayer();
bool uiOnionCurrentLayerIsTop();
uiClassRoot* uiLayerGetRoot(key name);  // of "master"; null when there is none
bool uiPointerIsDirectional();
