/*
 * Keeps the stack of layers as a vector with the topmost at index 0, and adds, moves, finds and
 * removes layers in it. A new layer gets its tree from make_root, which runs a file or takes a
 * finished root. That may change the stack, so positions are looked up after it and not carried
 * across. Searches by priority expect the numbers to fall from the front to the back. Tooltips use
 * the same adding and moving functions, but must be asked for again each frame: keep_tooltip
 * renews a flag that the layer's Step uses up, and a layer whose flag was not renewed expires.
 */
#include "ui/work.h"

#include "core/data_formats.h"
#include "ui/building.h"
#include "ui/files.h"

#include <algorithm>
#include <cmath>

namespace {

key random_name() { return key(random_uuid()); }

std::string numbers_of(double priority, int sensitivity)
{
    return "priority=" + to_text(priority) + ", sensitivity=" + std::to_string(sensitivity);
}

}

// Layers

uiClassOnionLayer::uiClassOnionLayer(ref<uiClassRoot> root, key name, double priority, int sensitivity)
    : root(std::move(root)), name(name), priority(priority), sensitivity(sensitivity)
{
    // The parameter `root` hides the member and has been moved from by now, hence `this->root`.
    uiTrace("Created onion layer \"" + name.str() + "\" for root struct " + this->root->toString() + " ("
        + numbers_of(priority, sensitivity) + ")");
}

void uiClassOnionLayer::StepTree()
{
    // Cleared before the tree runs, so that StepNewLayers, if called from within it, passes over
    // this layer.
    is_new_ = false;
    ui().layer = name;
    uiStep(*root);
    // Children that came while the tree was stepped run their `init` in the same frame, also inactive ones.
    const ui_root_scope at_work(*root);
    // By index and with the size read anew each time, because an `init` that adds children may
    // move the vector's storage. Children added that way are reached too.
    for (std::size_t i = 0; i < root->children_.size(); ++i)
        ui_element(root->children_[i])->perform_init();
    ui().layer = {};
}

// The life of a tooltip: a TooltipEnsure call sets kept_alive_, this step takes it back, and a
// later step that finds it still false marks the layer as expired. The test comes after the tree
// has run, so a call from the tooltip's own elements counts as well. A call from a layer stepped
// later in the frame counts for the next frame.
void uiClassOnionLayer::Step()
{
    StepTree();
    // StepTree doesn't set this, as StepNewLayers calls it too. A layer opened after the stack's
    // Step therefore still gets no hover in the next frame's input.
    may_hover_ = true;
    if (volatile_ && !std::exchange(kept_alive_, false))
        expired_ = true;
}

// An element may name the element that a push leads to. A push of less than 0.2 counts as letting go, whatever the threshold of
// InputDirection is.
void uiClassOnionLayer::HoverDirectionalOverrideCheck(point push)
{
    if (std::hypot(push.x, push.y) < 0.2)
        root->direction_held = false;
    else if (const uiClassCommon* hovered = root->direction_held ? nullptr : root->hover.get()) {
        const value& target = hovered->directional_override[static_cast<std::size_t>(ui_side_of(push))];
        // Without an override the push is left to uiInputDirection, which the stack's feed calls
        // afterwards.
        if (target.text().empty())
            return;
        uiHoverSet(*root, root->Find(target), false);
        // One push follows one override. Without this, a push that is held would run on through
        // the override of the element just reached, one per frame. It ends when the push drops
        // below 0.2: (0.1, 0.1) has a length of about 0.14 and lets go.
        root->direction_held = true;
    }
}

// Keeps the present hover if there is one and searches only otherwise, so it can be called every
// frame without moving the selection.
void uiClassOnionLayer::HoverFirst()
{
    ui_element hovered = root->hover.lock();
    if (!hovered)
        hovered = root->HoverSearchFirst(true);
    if (!hovered)
        return;
    // The pointer follows the selection, 8 units left of and above the centre: an element centred
    // on (100, 50) puts it at (92, 42). It stays where it is during a drag.
    if (!root->dragged && hovered->centreOnHover)
        root->pointer = hovered->world.centre() - point{8, 8};
    uiHoverSet(*root, hovered.get(), true, true);
}

// The stack

uiClassOnion::uiClassOnion(key name) : name_(name ? name : random_name()) { uiTrace("Created " + toString()); }

ref<uiClassRoot> uiClassOnion::make_root(const value& screen)
{
    // A layer is a tree of its own, even when a callback asks for it while elements of another tree are open.
    const ui_changed alone(ui().open, {});
    const value made = screen.is_text() ? uiFileExecute(std::string(screen.text())) : screen;
    // Only a file that failed gives an empty result. An undefined value passed in as the screen
    // itself goes on to the error below.
    if (screen.is_text() && made.is_undefined()) {
        trace("UI: no layer for \"", screen, "\", as it failed");
        return {};
    }
    uiClassCommon* element = ui_element_in(made);
    if (!element || !element->is_root())
        uiError("Unsupported datatype for layer root (", element ? element->GetType() : type_name(made), ")");
    // The cast is unchecked and relies on the is_root test above.
    return ref<uiClassRoot>(static_cast<uiClassRoot*>(element));
}

// The first layer that is not higher gives the place, so a new layer lies above its equals. With
// priorities 10, 5, 5, 1, a new 5 goes to index 1 and a new 0 to the end, index 4.
std::size_t uiClassOnion::place_for(double priority) const
{
    return std::find_if(layers_.begin(), layers_.end(), [=](const ui_layer& l) { return l->priority <= priority; })
        - layers_.begin();
}

// Names can occur twice, since LayerAddTop and LayerAddOver don't look for an existing one. The
// search runs from the front, so the topmost is found.
std::size_t uiClassOnion::find(key name) const
{
    return std::find_if(layers_.begin(), layers_.end(), [=](const ui_layer& l) { return l->name == name; }) - layers_.begin();
}

std::size_t uiClassOnion::place_of(key name) const
{
    const std::size_t place = find(name);
    if (place == layers_.size())
        uiError("Layer \"", name, "\" doesn't exist for ", toString());
    return place;
}

std::size_t uiClassOnion::place_of_target(key name) const
{
    const std::size_t place = find(name);
    if (place == layers_.size())
        uiError("Target layer \"", name, "\" doesn't exist for ", toString());
    return place;
}

// The screen is built first: while it is, it may add and remove layers itself.
key uiClassOnion::LayerAdd(const value& screen, key name, double priority, int sensitivity)
{
    if (!name)
        name = random_name();
    // The exchange stands first so that it always runs: the permission for one call is used up
    // even when overwriting is always allowed, when no layer has the name, or when the file then
    // fails.
    const bool may_replace = std::exchange(overwrite_next_, false) || overwrite_always_;
    if (LayerExists(name) && !may_replace)
        uiError("Layer \"", name, "\" already exists for ", toString());
    const ref<uiClassRoot> root = make_root(screen);
    if (!root)
        return {};
    // Looked up only now, because the screen's own code may have changed the stack. It also means
    // that a file that fails leaves the old layer in place.
    if (const std::size_t old = find(name); old < layers_.size())
        layers_.erase(layers_.begin() + old);
    const auto layer = make_ref<uiClassOnionLayer>(root, name, priority, sensitivity);
    // place_for has to run after the erase above, or the place would still count the old layer.
    layers_.insert(layers_.begin() + place_for(priority), layer);
    uiTrace("Added " + layer->toString() + ", " + numbers_of(priority, sensitivity));
    return name;
}

key uiClassOnion::LayerAddTop(const value& screen, key name, int sensitivity, double priority_offset)
{
    const ref<uiClassRoot> root = make_root(screen);
    if (!root)
        return {};
    // On an empty stack the offset is ignored and the priority is 0. Over a top layer of priority
    // 10, an offset of 5 gives 15.
    const double priority = layers_.empty() ? 0 : layers_.front()->priority + priority_offset;
    const auto layer = make_ref<uiClassOnionLayer>(root, name ? name : random_name(), priority, sensitivity);
    layers_.insert(layers_.begin(), layer);
    uiTrace("Added " + layer->toString() + " to the top, " + numbers_of(priority, sensitivity));
    return layer->name;
}

key uiClassOnion::LayerAddOver(const value& screen, key name, key target, int sensitivity)
{
    // Checked for its error alone, so that a wrong target is reported before the screen is built.
    // The place is looked up again afterwards, since building may shift or remove the target.
    place_of_target(target);
    const ref<uiClassRoot> root = make_root(screen);
    if (!root)
        return {};
    const std::size_t place = place_of_target(target);
    const ui_layer below = layers_[place];
    const auto layer = make_ref<uiClassOnionLayer>(root, name ? name : random_name(), below->priority, sensitivity);
    // Inserting at the target's index pushes the target down by one, so the new layer lies
    // directly above it, with the same priority.
    layers_.insert(layers_.begin() + place, layer);
    uiTrace("Added " + layer->toString() + " over " + below->toString() + ", " + numbers_of(below->priority, sensitivity));
    return layer->name;
}

// `to` is an index in the stack without the moved layer, as that is erased before it is inserted
// again. In A, B, C, moving from 0 to 2 gives B, C, A. The priority is set even if the place stays
// the same.
void uiClassOnion::move(std::size_t from, std::size_t to, double priority, const std::string& how)
{
    const ui_layer layer = layers_[from];
    layer->priority = priority;
    layers_.erase(layers_.begin() + from);
    layers_.insert(layers_.begin() + to, layer);
    if (from != to)
        uiTrace("Moved " + layer->toString() + how);
}

void uiClassOnion::LayerMove(key name, double priority)
{
    const std::size_t from = place_of(name);
    // Counted without the layer itself.
    std::size_t to = 0;
    // Passes over the layer itself and stops at the first other one that is not higher. With A 10,
    // B 5, C 1, moving A to 3 counts only B and gives B, A, C; moving A to 5 counts none, so A
    // stays above B.
    for (std::size_t i = 0; i < layers_.size() && (i == from || layers_[i]->priority > priority); ++i)
        to += i != from;
    move(from, to, priority, " to priority=" + to_text(priority));
}

void uiClassOnion::LayerMoveTop(key name, double priority_offset)
{
    const std::size_t from = place_of(name);
    // A layer on top keeps its priority. TooltipEnsureTop comes here every frame, and the offset
    // would otherwise be added to the layer's own priority each time.
    if (from == 0)
        return;
    const double priority = layers_.front()->priority + priority_offset;
    move(from, 0, priority, " to the top, priority=" + to_text(priority));
}

void uiClassOnion::LayerMoveOver(key name, key target)
{
    if (name == target)
        return;
    const std::size_t from = place_of(name), over = place_of_target(target);
    // Already directly above the target: nothing changes, not even a priority that differs from
    // the target's.
    if (from + 1 == over)
        return;
    const ui_layer below = layers_[over];
    // Taking out a layer that lay above the target moves the target up by one. In A, B, C, D,
    // moving A over C goes to index 1 and gives B, A, C, D; moving D over B needs no correction
    // and gives A, D, B, C.
    move(from, from < over ? over - 1 : over, below->priority,
        " over " + below->toString() + ", priority=" + to_text(below->priority));
}

void uiClassOnion::LayerSensitivity(key name, int sensitivity) { layers_[place_of(name)]->sensitivity = sensitivity; }

void uiClassOnion::LayerDelete(key name)
{
    const std::size_t place = find(name);
    if (place == layers_.size())
        return;
    const ui_layer layer = layers_[place];
    layers_.erase(layers_.begin() + place);
    // Destroyed only after it has left the stack, so whatever this sets off no longer finds the
    // layer by name. `layer` keeps it alive for the trace.
    layer->root->Destroy();
    uiTrace("Deleted " + layer->toString());
}

void uiClassOnion::Clear()
{
    // The stack is emptied before the first root is destroyed. The loop walks the vector taken
    // out, so a layer added meanwhile neither disturbs it nor gets destroyed.
    for (const ui_layer& layer : std::exchange(layers_, {}))
        layer->root->Destroy();
}

// Questions

uiClassOnionLayer* uiClassOnion::GetLayer(key name) const
{
    const std::size_t place = find(name);
    return place < layers_.size() ? layers_[place].get() : nullptr;
}

uiClassRoot* uiClassOnion::GetStruct(key name) const
{
    const uiClassOnionLayer* layer = GetLayer(name);
    return layer ? layer->root.get() : nullptr;
}

key uiClassOnion::LayerFindName(const uiClassRoot* root) const
{
    const auto found = std::find_if(layers_.begin(), layers_.end(), [=](const ui_layer& l) { return l->root.get() == root; });
    return found == layers_.end() ? key() : (*found)->name;
}

bool uiClassOnion::HasInputReceiver() const
{
    return std::any_of(layers_.begin(), layers_.end(), [](const ui_layer& l) { return l->sensitivity > ui_sensitivity::none; });
}

bool uiClassOnion::HasModal() const
{
    return std::any_of(layers_.begin(), layers_.end(), [](const ui_layer& l) { return l->sensitivity > ui_sensitivity::input; });
}

bool uiClassOnion::reaches(const uiClassRoot& root) const
{
    // Stops at the first layer that is either the one asked for or modal. With A input, B modal
    // and C input, A and B are reached, but the search for C ends at B. Step hands out input by
    // the same rule.
    const auto last = std::find_if(layers_.begin(), layers_.end(),
        [&](const ui_layer& l) { return l->root.get() == &root || l->sensitivity > ui_sensitivity::input; });
    return last != layers_.end() && (*last)->root.get() == &root && (*last)->sensitivity > ui_sensitivity::none;
}

// Tooltips

// True when the tooltip is open already, and keeps it for another frame. One of that name from another file is removed.
bool uiClassOnion::keep_tooltip(const std::string& path, key name)
{
    if (!name)
        uiError("Tooltips must be given a layer name");
    uiClassOnionLayer* layer = GetLayer(name);
    if (!layer)
        return false;
    if (layer->root->file_origin() == value(path)) {
        // Only the flag is renewed. A layer of this name and file that was opened with LayerAdd
        // does not become volatile and stays open without further calls.
        layer->kept_alive_ = true;
        return true;
    }
    uiTrace("Tooltip filename for layer \"" + name.str() + "\" has changed from \"" + to_text(layer->root->file_origin())
        + "\" to \"" + path + "\"");
    // The old one must go before the caller adds the new one, as LayerAdd refuses a name that
    // exists.
    layers_.erase(layers_.begin() + find(name));
    return false;
}

key uiClassOnion::mark_tooltip(key name)
{
    // The name is empty when the file failed; it is then passed back as it came.
    if (uiClassOnionLayer* layer = name ? GetLayer(name) : nullptr) {
        uiTrace("Layer \"" + name.str() + "\" marked as volatile");
        layer->volatile_ = layer->kept_alive_ = true;
    }
    return name;
}

key uiClassOnion::TooltipEnsure(const std::string& path, key name, double priority, int sensitivity)
{
    if (keep_tooltip(path, name)) {
        // Moved in every frame, so a changed priority takes effect. Among layers of equal priority
        // the one asked for last ends up highest.
        LayerMove(name, priority);
        return name;
    }
    return mark_tooltip(LayerAdd(path, name, priority, sensitivity));
}

key uiClassOnion::TooltipEnsureTop(const std::string& path, key name, int sensitivity, double priority_offset)
{
    if (keep_tooltip(path, name)) {
        LayerMoveTop(name, priority_offset);
        return name;
    }
    return mark_tooltip(LayerAddTop(path, name, sensitivity, priority_offset));
}

key uiClassOnion::TooltipEnsureOver(const std::string& path, key name, key target, int sensitivity)
{
    if (keep_tooltip(path, name)) {
        LayerMoveOver(name, target);
        return name;
    }
    return mark_tooltip(LayerAddOver(path, name, target, sensitivity));
}

// Accessors

ref<uiClassOnion> uiOnionCreate(key name) { return make_ref<uiClassOnion>(name); }
// Needs ui().default_onion to be set beforehand.
uiClassOnion& uiDefaultOnion() { return *ui().default_onion; }
uiClassOnion* uiOnionCurrent() { return ui().onion.get(); }
key uiOnionCurrentLayer() { return ui().layer; }

bool uiOnionCurrentLayerIsTop()
{
    const uiClassOnionLayer* top = uiOnionCurrent() ? uiOnionCurrent()->GetTopLayer() : nullptr;
    // Compares names, so a lower layer that shares the top one's name counts as top too. Without a
    // current stack the answer is false.
    return top && top->name == ui().layer;
}

// Looks in the default stack, even when called while another one is being stepped or drawn.
uiClassRoot* uiLayerGetRoot(key name) { return uiDefaultOnion().GetStruct(name); }
bool uiPointerIsDirectional() { return uiDefaultOnion().directional(); }
