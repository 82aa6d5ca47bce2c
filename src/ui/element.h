#pragma once
// An element of a screen: an object with typed members to the game, a record to scripts. Widgets derive from it.
//
// All places are pixels of the 1920 x 1080 screen, x to the right and y down, never rounded. Times are frames.

#include "core/geometry.h"
#include "ui/callbacks.h"
#include "ui/classes.h"

#include <array>
#include <string>
#include <vector>

class uiClassRoot;
using ui_element = ref<uiClassCommon>;

// Points at an element without keeping it alive, and at nothing once the element is destroyed.
class ui_reference {
public:
    ui_reference() = default;
    ui_reference(uiClassCommon* element);
    uiClassCommon* get() const;
    ref<uiClassCommon> lock() const { return ref<uiClassCommon>(get()); }  // keeps it alive through callbacks
    uiClassCommon* operator->() const { return get(); }
    explicit operator bool() const { return get() != nullptr; }

private:
    weak<uiClassCommon> element_;
};

enum class ui_side : std::uint8_t { right, up, left, down };  // a direction in degrees / 90
constexpr double ui_degrees(ui_side side) { return 90.0 * static_cast<int>(side); }
constexpr ui_side opposite(ui_side side) { return static_cast<ui_side>((static_cast<int>(side) + 2) % 4); }

struct ui_layout {
    enum class kind : std::uint8_t { none, vertical_list, horizontal_list, grid } type = kind::none;
    value alignment;
    double spacing = 0;
    bool link_children = false;  // up and down, for the pad
    double cell_width = 0, cell_height = 0;
};

// The whole plane: a search without clipping.
constexpr rectangle ui_everywhere{-HUGE_VAL, -HUGE_VAL, HUGE_VAL, HUGE_VAL};

class uiClassCommon : public record {
public:
    static constexpr std::string_view class_name = "__uiClassCommon";
    static void list_members(ui_class& members);

    // Elements are made by uiOpen and uiCreate (ui/building.h) or by a screen's `build`. They have no parent yet while they are
    // constructed.
    uiClassCommon();
    ~uiClassCommon() override;

    // Identity
    value identifier;  // the name by which Find finds it; may be changed at any time
    std::string toString() const;
    std::string_view GetType() const { return type_.view(); }
    key type() const { return type_; }
    bool is_root() const { return is_root_; }
    const value& file_origin() const { return file_origin_; }  // path of the file that has returned it; else undefined

    // Tree
    uiClassCommon* parent() const { return parent_.get(); }
    const std::vector<ui_element>& children() const { return children_; }
    bool HasChildren() const { return !children_.empty(); }
    std::size_t ChildrenCount() const { return children_.size(); }
    int ChildFindIndex(const uiClassCommon* child) const;  // -1 when it is none
    uiClassCommon* ChildPrevious(const uiClassCommon* child) const;
    uiClassCommon* ChildNext(const uiClassCommon* child) const;
    void ChildrenClear();
    void ParentChange(uiClassCommon* new_parent);  // null takes it out of its parent, which parent() still returns
    uiClassCommon* Find(const value& identifier);  // the element itself, then depth first
    void FindType(std::vector<ui_element>& found, key type);
    uiClassCommon& FindRoot();  // the topmost ancestor
    uiClassRoot* root();        // the same, when it is a root

    bool destroyed() const { return destroyed_; }
    void Destroy();

    // `local` is the rectangle that screens set, relative to the parent's top left corner. From it follow `world`, the place on
    // the screen, at each step, and `drawn`, the place to draw at, at each drawing.
    rectangle local, world, drawn;
    double x() const { return (local.left + local.right) / 2; }
    double y() const { return (local.top + local.bottom) / 2; }
    double width() const { return local.right - local.left; }
    double height() const { return local.bottom - local.top; }
    void move_to(double centre_x, double centre_y);
    void move_by(double dx, double dy);
    void resize(double width, double height);  // about the centre
    double PercentageWidth(const value& v);    // a number, or "50%" of the parent's width now
    double PercentageHeight(const value& v);

    // Rectangles that only touch collide too. With a margin they collide when they overlap by that much on both axes.
    bool RectangleCollides(const rectangle& area, double margin = 0) const;
    uiClassCommon* RectangleCollidesWithChildren(
        const rectangle& area, const uiClassCommon* exclude = nullptr, double margin = 0) const;
    bool CollidesWith(const uiClassCommon* other, double margin = 0) const;
    bool CollidesWithSiblings(double margin = 0) const;

    // Flags. An inactive element doesn't run `step` and can't be hovered. When it is inactive from the start, it usually doesn't
    // run `init` either. Its children go on, but the pad doesn't choose one of them as the first element to hover.
    bool active() const { return active_; }
    bool visible() const { return visible_; }
    void set_active(bool yes);
    void set_visible(bool yes);
    // For all below the element, not for itself. The children of one whose `__visible_nested_reactive` is off stay as they are.
    void SetVisibleWithChildren(bool yes);

    // Callbacks
    uiClassCommon& CallbackSet(ui_slot slot, ui_behaviour behaviour);
    uiClassCommon& CallbackSet(ui_slot slot, ref<function> callback);  // null: the slot does nothing any more
    bool CallbackExists(ui_slot slot) const { return tops_[static_cast<std::size_t>(slot)] >= 0; }
    bool CallbackCategoryExists(int category) const;
    value Call(ui_slot slot, const value& first = {}, const value& second = {});  // undefined when the slot is empty

    // Properties by name, as scripts see them
    value Get(key name);
    void Set(key name, const value& content);
    void VariableBind(key name, ref<function> getter, ref<function> setter);  // of this element alone

    // For animations. These change where the element is drawn and found by the pointer, and its look. `animScale` has no effect.
    double animXOffset = 0, animYOffset = 0, animScale = 1, animAlpha = 1;
    colour animBlend = 0xffffff;
    double animBlendAmount = 0;

    // Build-in animation: `buildIn` is called with 0 to `buildInLength` when a screen opens.
    double buildInLength = 60;
    void BuildIn();
    void BuildFinish() { building_ = false; }
    int GetBuilding() const { return building_; }

    // Layouts run when the element or one above it is closed.
    void set_layout(ui_layout layout);
    void LayoutAsVerticalList(const value& alignment, double spacing, bool link_children = false);

    // Pointer and pad
    bool focusable = false;       // by pad, a press takes hold of it until the next press
    bool centreOnHover = true;    // by pad, the pointer goes to its centre
    bool navigationLock = false;  // by pad, only its links lead away
    value hoverGroup;
    ref<array> category = make_ref<array>();  // names of what may be laid into it
    value tooltip_popup_text = "";
    std::array<value, 4> directional_override;                   // by ui_side, identifiers of the elements that a push leads to
    point drag_offset;                                           // where its parent's corner would be, while it is dragged
    virtual point pad_centre() const { return world.centre(); }  // where the pad's pointer goes when it isn't the centre
    virtual rectangle pointer_area() const { return world; }     // where the pointer finds it
    virtual bool keeps_hover() const { return false; }           // it stays hovered while it is held, wherever the pointer goes

    void HoverStateSet(bool hovered) { hovered_ = hovered; }
    void ButtonStateSet(key button, bool held);
    bool GetHover() const { return hovered_; }
    bool GetButton(key button = {}) const;  // without a name: any
    bool GetDragging() const { return dragging_; }
    bool GetDragSuccess() const { return drag_success_; }
    uiClassCommon* GetHoverStruct();
    uiClassCommon* GetDraggedStruct();
    bool GetAnyDragging() { return GetDraggedStruct() != nullptr; }

    void capture_click(const value& names);  // one name or a list
    void capture_cast(const value& names);
    uiClassCommon* neighbour(ui_side side) const { return neighbours_[static_cast<std::size_t>(side)].get(); }
    void set_neighbour(ui_side side, uiClassCommon* element) { neighbours_[static_cast<std::size_t>(side)] = element; }
    void NavigationLink(ui_side side, uiClassCommon* target, bool overwrite = true);  // both ways

    // Used by the input functions of the root; see ui/search.cpp
    bool CanCaptureClick(key button, bool by_pad);
    bool CanCaptureCast(key button, bool by_pad);
    bool CanCaptureClickAnyEver() const;
    bool CanHover(const value& by_pad);
    bool CanReceiveDnD(uiClassCommon& dragged);
    value OnReceiveDnD(uiClassCommon& dragged);
    value OnPlaceDnD(uiClassCommon* target);

    struct hover_question {
        point at;
        ui_reference dragged;
        value by_pad;  // handed on to the `canHover` callbacks
    };
    struct direction_question {
        point from, towards;  // a unit vector
        const uiClassCommon* current;
        ui_reference dragged;
        value group_to_skip;
    };
    struct candidate {
        ui_element element;
        double distance = HUGE_VAL;
    };
    ui_element FindCaptureCast(key button, bool by_pad);
    ui_element HoverSearch(const hover_question& asked, rectangle clip = ui_everywhere);
    ui_element HoverSearchFirst(bool by_pad);
    void HoverSearchInDirection(const direction_question& asked, candidate& best, rectangle clip = ui_everywhere);
    bool holds(const uiClassCommon* element) const;                   // true for the element itself and for all below it
    double HoverFreeSearchDistance(point from, point towards) const;  // infinite when it isn't ahead
    void HoverFreeSearchDebug(const direction_question& asked, std::vector<candidate>& found, rectangle clip = ui_everywhere);

    // Step, Draw and Draw_End go through the element and all below it. `x` and `y` are the parent's top left corner. Scroll boxes
    // override them.
    virtual void Step(double x, double y, bool run_callbacks);
    virtual void Draw(double x, double y, bool drag_pass);
    virtual void Draw_End(double x, double y, bool drag_pass);
    virtual void ScrollTo(uiClassCommon& below);  // a scroll box brings what lies below it into view
    void ScrollParentToSelf();
    virtual void ReplaceFromFile(const std::string& path);

    // How scripts reach all of the above by name
    bool read_member(key name, value& result) final;
    bool write_member(key name, const value& content) final;
    bool read_method(key name, value& result) final;

protected:
    // Pieces of the passes, for elements that move or clip their children.
    void step_self(double x, double y, bool run_callbacks);  // animation, world rectangle, init and step callbacks
    void step_children(double x, double y, bool run_callbacks);
    bool draw_self(double x, double y, bool drag_pass);  // draw rectangle and callback; false: skip the children
    void draw_children(double x, double y, bool drag_pass);
    bool draw_end_self(double x, double y, bool drag_pass);
    void draw_end_children(double x, double y, bool drag_pass);
    virtual void DestroyInner();  // marks it and all below it as destroyed, and frees what they own

    bool clip_children_ = false;  // children can be hovered only inside this element
    bool is_root_ = false;

private:
    friend class ui_reference;
    friend class ui_builder;  // building.cpp
    friend class uiClassOnionLayer;
    friend class uiClassRoot;
    friend void uiInputButtonClick(uiClassRoot& root, key button, bool pressed, bool by_pad);
    friend value uiCallInherited();

    struct callback {
        ui_behaviour behaviour;
        ref<function> written;
        std::int32_t below;
    };
    struct bound {
        key name;
        ref<function> get, set;
    };

    uiClassCommon& push_callback(ui_slot slot, callback c);
    value run_callback(int place, const value& first, const value& second);
    void lose_input();
    void add_child(uiClassCommon& child, bool silent);
    void remove_child(uiClassCommon& child);
    void show_children_to_scripts();
    ref<array> children_for_scripts();
    void perform_init();
    bool place_for_drawing(double x, double y, bool drag_pass);
    void run_layout();
    void build_in_tick();
    bool hides(rectangle& clip) const;
    bool agrees_to_capture(const std::vector<key>& names, key button, bool by_pad);
    bool takes(const ui_reference& dragged);
    bool in_skipped_group(const value& group) const;
    const bound* find_bound(key name) const;

    const ui_class* class_;
    key type_;
    weak<uiClassCommon> parent_;
    std::vector<ui_element> children_;
    ref<array> shown_children_;  // the list that scripts get as `children`
    std::vector<callback> callbacks_;
    std::array<std::int32_t, ui_slot_count> tops_;  // by slot, the index of its newest callback; -1 when it is empty
    ui_layout layout_;
    std::vector<key> click_buttons_, cast_buttons_, held_buttons_;
    std::array<ui_reference, 4> neighbours_;
    std::vector<bound> bound_;
    value file_origin_;
    double build_time_ = 0;
    bool destroyed_ = false, active_ = true, visible_ = true, passes_visibility_on_ = true;
    bool hovered_ = false, dragging_ = false, drag_success_ = false;
    bool building_ = false, init_performed_ = false;
};

inline uiClassCommon* ui_reference::get() const
{
    uiClassCommon* element = element_.get();
    return element && !element->destroyed_ ? element : nullptr;
}

// The element that a value holds, null when it holds none.
uiClassCommon* ui_element_in(const value& v);
