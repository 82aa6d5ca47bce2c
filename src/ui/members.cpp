// An element as scripts see it: the names of its properties and methods.

#include "core/find.h"
#include "ui/arguments.h"
#include "ui/building.h"
#include "ui/work.h"

#include <algorithm>

// A getter bound under the name comes first and is called for this element; without one, the
// property of the class answers. False means that neither took the name, and `result` is then
// untouched, so that Get can fall back to get(name).
bool uiClassCommon::read_member(key name, value& result)
{
    const bound* own = bound_.empty() ? nullptr : find_bound(name);
    if (own && own->get) {
        result = script_call_for(*own->get, value(this), {});
        return true;
    }
    const ui_class::property* property = class_->find(name);
    // A bound name hides a property that is not a field, even if it was bound without a getter. A
    // field stays readable beside such a binding.
    if (!property || (own && !property->is_field))
        return false;
    // The name is known but has no getter, as with `layoutGrid`, which is listed with a setter
    // alone. That is an error and not a missing name, so the fallback in Get is not tried.
    if (!property->get)
        uiError("Cannot get \"", name, "\"");
    result = property->get(*this);
    return true;
}

// Mirrors read_member with the setters: the bound one first, then that of the class. A name bound
// with a getter alone still lets a field be written, but for other properties the answer is false
// and Set stores the content through set(name, content).
bool uiClassCommon::write_member(key name, const value& content)
{
    const bound* own = bound_.empty() ? nullptr : find_bound(name);
    if (own && own->set) {
        script_call_for(*own->set, value(this), {&content, 1});
        return true;
    }
    const ui_class::property* property = class_->find(name);
    if (!property || (own && !property->is_field))
        return false;
    // Properties listed with read_only, such as `children`, have no setter and end here. Returning
    // false instead would make Set store a value under a name whose reads go to the getter.
    if (!property->set)
        uiError("Cannot set \"", name, "\"");
    property->set(*this, content);
    return true;
}

// Unlike read_member, this overwrites `result` even when there is no such method; it then holds a
// value made from a null pointer. Callers must go by the returned flag.
bool uiClassCommon::read_method(key name, value& result)
{
    function* method = class_->find_method(name);
    result = value(method);
    return method != nullptr;
}

// Bound getters and class properties win over whatever get(name) would find, so a name listed in
// list_members can't be shadowed by a plain variable.
value uiClassCommon::Get(key name)
{
    value result;
    return read_member(name, result) ? result : get(name);
}

void uiClassCommon::Set(key name, const value& content)
{
    if (!write_member(name, content))
        set(name, content);
}

// The result points into `bound_`, so it must not be kept across a VariableBind, which erases and
// appends entries. It is null when the name isn't bound.
const uiClassCommon::bound* uiClassCommon::find_bound(key name) const { return find_in(bound_, name, &bound::name); }

// Binding a name again replaces the whole entry: if the new call brings only a getter, the earlier
// setter is gone too. Either half may be null, and read_member and write_member test for that.
void uiClassCommon::VariableBind(key name, ref<function> getter, ref<function> setter)
{
    // Removing the old entry first keeps at most one for each name, so find_bound has no
    // duplicates to choose from.
    std::erase_if(bound_, [=](const bound& b) { return b.name == name; });
    bound_.push_back({name, std::move(getter), std::move(setter)});
}

namespace {

using element = uiClassCommon;

key key_at(arguments given, std::size_t place) { return key(to_text(argument(given, place))); }
ref<function> callback(arguments given, std::size_t place) { return ref<function>(argument(given, place).as_function()); }
// Takes the first four arguments as left, top, right and bottom. Methods that use it read their
// further arguments from place 4 on.
rectangle area(arguments given) { return {number(given, 0), number(given, 1), number(given, 2), number(given, 3)}; }

value list_of(std::initializer_list<value> items) { return make_ref<array>(items); }

// Moves an edge of the world rectangle, and that of the local one by the same distance.
template <double rectangle::*Edge> void move_edge(element& e, double to)
{
    // The local edge has to move first, because the distance is measured from the old world edge.
    // With local 10, world 110 and a target of 130, local becomes 30 and world 130. Setting the
    // world edge alone would not last, since step_self works it out again from `local`.
    e.local.*Edge += to - e.world.*Edge;
    e.world.*Edge = to;
}

// `Resolve` turns a percentage into pixels of the parent's width or height.
template <double rectangle::*Edge, double (element::*Resolve)(const value&)>
void list_edge(ui_class& m, std::string_view local, std::string_view world, std::string_view drawn)
{
    // Writing the local edge moves that edge alone, so the size changes with it. The world edge
    // follows in the next step, whereas a write to the world name changes both at once.
    m.bind<element>(
        local, [](element& e) { return e.local.*Edge; }, [](element& e, const value& v) { e.local.*Edge = (e.*Resolve)(v); });
    m.bind<element>(
        world, [](element& e) { return e.world.*Edge; }, [](element& e, const value& v) { move_edge<Edge>(e, (e.*Resolve)(v)); });
    // The drawn edge can't be written, as place_for_drawing sets it again in each drawing pass
    // from the local rectangle.
    m.read_only<element>(drawn, [](element& e) { return e.drawn.*Edge; });
}

void list_edges(ui_class& m)
{
    // The resolver has to fit the axis: left and right are shares of the parent's width, top and
    // bottom of its height.
    list_edge<&rectangle::left, &element::PercentageWidth>(m, "left", "worldLeft", "drawLeft");
    list_edge<&rectangle::top, &element::PercentageHeight>(m, "top", "worldTop", "drawTop");
    list_edge<&rectangle::right, &element::PercentageWidth>(m, "right", "worldRight", "drawRight");
    list_edge<&rectangle::bottom, &element::PercentageHeight>(m, "bottom", "worldBottom", "drawBottom");
    // Reading builds a new array, so a script that changes an item of it does not move the
    // element. It has to write the whole list back, in the order left, top, right, bottom.
    m.bind<element>(
        "ltrb",
        [](element& e) {
            return list_of({e.local.left, e.local.top, e.local.right, e.local.bottom});
        },
        [](element& e, const value& v) {
            e.local = {
                e.PercentageWidth(v.at(0)), e.PercentageHeight(v.at(1)), e.PercentageWidth(v.at(2)), e.PercentageHeight(v.at(3))};
        });
}

void list_size(ui_class& m)
{
    // One dimension is changed by passing the present value of the other to resize, so both go
    // through the same call as `size`.
    m.bind<element>(
        "width", [](element& e) { return e.width(); },
        [](element& e, const value& v) { e.resize(e.PercentageWidth(v), e.height()); });
    m.bind<element>(
        "height", [](element& e) { return e.height(); },
        [](element& e, const value& v) { e.resize(e.width(), e.PercentageHeight(v)); });
    m.bind<element>(
        "size",
        [](element& e) {
            return list_of({e.width(), e.height()});
        },
        [](element& e, const value& v) { e.resize(e.PercentageWidth(v.at(0)), e.PercentageHeight(v.at(1))); });
    m.read_only<element>("drawWidth", [](element& e) { return e.drawn.width(); });
    m.read_only<element>("drawHeight", [](element& e) { return e.drawn.height(); });
}

void list_centre(ui_class& m)
{
    // As with the size, the coordinate that isn't written is passed on as it stands, and move_to
    // gets a complete centre each time.
    m.bind<element>(
        "x", [](element& e) { return e.x(); }, [](element& e, const value& v) { e.move_to(e.PercentageWidth(v), e.y()); });
    m.bind<element>(
        "y", [](element& e) { return e.y(); }, [](element& e, const value& v) { e.move_to(e.x(), e.PercentageHeight(v)); });
    m.bind<element>(
        "xy",
        [](element& e) {
            return list_of({e.x(), e.y()});
        },
        [](element& e, const value& v) { e.move_to(e.PercentageWidth(v.at(0)), e.PercentageHeight(v.at(1))); });
    m.bind<element>(
        "worldX", [](element& e) { return e.world.centre().x; },
        [](element& e, const value& v) {
            // The distance is fixed before either edge moves, because the centre shifts as soon as
            // the first one has. With world edges 100 and 140 the centre is 120; a target of 150
            // gives 30, hence 130 and 170. Both edges move equally, so the width stays, and
            // move_edge takes the local rectangle along.
            const double by = e.PercentageWidth(v) - e.world.centre().x;
            move_edge<&rectangle::left>(e, e.world.left + by);
            move_edge<&rectangle::right>(e, e.world.right + by);
        });
    m.bind<element>(
        "worldY", [](element& e) { return e.world.centre().y; },
        [](element& e, const value& v) {
            // The same as for `worldX`: measured once, then applied to top and bottom, so the
            // height is kept.
            const double by = e.PercentageHeight(v) - e.world.centre().y;
            move_edge<&rectangle::top>(e, e.world.top + by);
            move_edge<&rectangle::bottom>(e, e.world.bottom + by);
        });
    m.read_only<element>("drawX", [](element& e) { return e.drawn.centre().x; });
    m.read_only<element>("drawY", [](element& e) { return e.drawn.centre().y; });
}

// How far the children reach; without any, the element's own edge.
template <double rectangle::*Edge, bool Largest> double reach_of_children(element& e)
{
    // Each child in the list counts, also hidden and inactive ones, since only the local edges are
    // compared.
    const auto& children = e.children();
    // With an empty list both iterators would be the end, which must not be dereferenced below.
    if (children.empty())
        return e.local.*Edge;
    const auto nearer = [](const ui_element& a, const ui_element& b) { return a->local.*Edge < b->local.*Edge; };
    // One comparison serves both directions, and `Largest` picks the result. Children with left
    // edges 5, -3 and 12 give -3 for `childMinLeft`.
    const auto [least, most] = std::minmax_element(children.begin(), children.end(), nearer);
    return (Largest ? *most : *least)->local.*Edge;
}

// Lists a navigation link twice: as a property that goes straight to set_neighbour, and as a
// method that goes through NavigationLink and takes a further flag.
template <ui_side Side> void list_neighbour(ui_class& m, std::string_view property, std::string_view method)
{
    m.bind<element>(
        property, [](element& e) { return value(e.neighbour(Side)); },
        [](element& e, const value& v) { e.set_neighbour(Side, ui_element_in(v)); });
    // The flag counts as true when the second argument is left out. The size is tested first, so
    // that `g[1]` is read only if it exists.
    m.method<element>(method,
        [](element& e, arguments g) { e.NavigationLink(Side, ui_element_in(argument(g, 0)), g.size() < 2 || g[1].truthy()); });
}

// The slot is a template argument because m.callback needs it at compile time; list_members
// supplies the slots one by one.
template <std::size_t Slot> void list_callback(ui_class& m)
{
    constexpr auto slot = static_cast<ui_slot>(Slot);
    const ui_slot_names& names = ui_names_of(slot);
    // Some slots may have no property name. Those can be set through the method alone.
    if (!names.property.empty())
        m.callback<slot>(names.property);
    // CallbackSet returns an element by reference, and its address goes back to the script, so
    // that calls can be chained.
    m.method<element>("CallbackSet" + std::string(names.setter),
        [](element& e, arguments g) { return value(&e.CallbackSet(slot, callback(g, 0))); });
}

void list_methods(ui_class& m)
{
    m.method<element>("toString", [](element& e, arguments) { return e.toString(); });
    m.method<element>("GetType", [](element& e, arguments) { return e.type(); });
    m.method<element>("Destroy", [](element& e, arguments) { e.Destroy(); });
    m.method<element>(
        "SetVisibleWithChildren", [](element& e, arguments g) { e.SetVisibleWithChildren(argument(g, 0).truthy()); });
    m.method<element>("ReplaceFromFile", [](element& e, arguments g) { e.ReplaceFromFile(to_text(argument(g, 0))); });

    // These go through the public Get and Set, so scripts that pass a name as text meet the same
    // bound getters, setters and fallbacks.
    m.method<element>("Get", [](element& e, arguments g) { return e.Get(key_at(g, 0)); });
    m.method<element>("Set", [](element& e, arguments g) { e.Set(key_at(g, 0), argument(g, 1)); });
    m.method<element>(
        "VariableBind", [](element& e, arguments g) { e.VariableBind(key_at(g, 0), callback(g, 1), callback(g, 2)); });
    m.method<element>("CallbackSet", [](element& e, arguments g) {
        // The number comes from a script, so its range is checked before the cast. A slot of -1 or
        // one equal to `ui_slot::count` is reported by uiError.
        const int slot = argument(g, 0).whole(-1);
        if (slot < 0 || slot >= static_cast<int>(ui_slot::count))
            uiError("Unhandled call type ", slot);
        return value(&e.CallbackSet(static_cast<ui_slot>(slot), callback(g, 1)));
    });

    m.method<element>("GetHover", [](element& e, arguments) { return e.GetHover(); });
    m.method<element>("GetHoverStruct", [](element& e, arguments) { return value(e.GetHoverStruct()); });
    m.method<element>("GetDragging", [](element& e, arguments) { return e.GetDragging(); });
    m.method<element>("GetDragSuccess", [](element& e, arguments) { return e.GetDragSuccess(); });
    m.method<element>("GetDraggedStruct", [](element& e, arguments) { return value(e.GetDraggedStruct()); });
    m.method<element>("GetAnyDragging", [](element& e, arguments) { return e.GetAnyDragging(); });
    m.method<element>("GetButton", [](element& e, arguments g) { return e.GetButton(name(g, 0)); });
    // Hands the element back for chaining, which ButtonStateSet below does not.
    m.method<element>("HoverStateSet", [](element& e, arguments g) {
        e.HoverStateSet(argument(g, 0).truthy());
        return value(&e);
    });
    m.method<element>("ButtonStateSet", [](element& e, arguments g) { e.ButtonStateSet(key_at(g, 0), argument(g, 1).truthy()); });

    m.method<element>("BuildIn", [](element& e, arguments) { e.BuildIn(); });
    m.method<element>("BuildFinish", [](element& e, arguments) { e.BuildFinish(); });
    m.method<element>("GetBuilding", [](element& e, arguments) { return e.GetBuilding(); });
    m.method<element>("LayoutAsVerticalList",
        [](element& e, arguments g) { e.LayoutAsVerticalList(argument(g, 0), number(g, 1), argument(g, 2).truthy()); });

    m.method<element>("Find", [](element& e, arguments g) { return value(e.Find(argument(g, 0))); });
    // The script passes its own array first and the type second. What is found is added behind the
    // items already there, so one array can collect the results of several calls. If the first
    // argument is no array, the results are dropped.
    m.method<element>("FindType", [](element& e, arguments g) {
        std::vector<ui_element> found;
        e.FindType(found, key_at(g, 1));
        if (array* list = argument(g, 0).as_array())
            list->items.insert(list->items.end(), found.begin(), found.end());
    });
    m.method<element>("HasChildren", [](element& e, arguments) { return e.HasChildren(); });
    m.method<element>("ChildrenCount", [](element& e, arguments) { return e.ChildrenCount(); });
    m.method<element>("ChildrenClear", [](element& e, arguments) { e.ChildrenClear(); });
    m.method<element>(
        "ChildPrevious", [](element& e, arguments g) { return value(e.ChildPrevious(ui_element_in(argument(g, 0)))); });
    m.method<element>("ChildNext", [](element& e, arguments g) { return value(e.ChildNext(ui_element_in(argument(g, 0)))); });
    m.method<element>("ChildFindIndex", [](element& e, arguments g) {
        const int place = e.ChildFindIndex(ui_element_in(argument(g, 0)));
        // A negative place means that the element is not among the children, and scripts get an
        // empty value for it. Place 0 is a real result, so a script must not test the answer for
        // truth.
        return place < 0 ? value() : value(place);
    });
    m.method<element>("ParentChange", [](element& e, arguments g) { e.ParentChange(ui_element_in(argument(g, 0))); });

    m.method<element>("RectangleCollides", [](element& e, arguments g) { return e.RectangleCollides(area(g), number(g, 4)); });
    // The element comes at place 4 here and the number at place 5, while RectangleCollides has its
    // number at place 4.
    m.method<element>("RectangleCollidesWithChildren", [](element& e, arguments g) {
        return value(e.RectangleCollidesWithChildren(area(g), ui_element_in(argument(g, 4)), number(g, 5)));
    });
    m.method<element>(
        "CollidesWith", [](element& e, arguments g) { return e.CollidesWith(ui_element_in(argument(g, 0)), number(g, 1)); });
    m.method<element>("CollidesWithSiblings", [](element& e, arguments g) { return e.CollidesWithSiblings(number(g, 0)); });
}

}

// Fills the table in which read_member, write_member and read_method look names up. Members listed
// with `add` are named by pointer; those with `bind` run code on access, which is needed wherever
// a write has to do more than store.
void uiClassCommon::list_members(ui_class& m)
{
    list_edges(m);
    list_size(m);
    list_centre(m);
    list_methods(m);
    // Expands to one call of list_callback for each slot from 0 to ui_slot_count - 1. An ordinary
    // loop could not do it, since its counter is no constant expression.
    [&]<std::size_t... Slots>(std::index_sequence<Slots...>) { (list_callback<Slots>(m), ...); }
    (std::make_index_sequence<ui_slot_count>());

    m.add<&uiClassCommon::identifier>("identifier");
    m.add<&uiClassCommon::file_origin_>("__fileOrigin");
    // Writing goes through set_active, and for `visible` through set_visible, instead of storing
    // into the member directly.
    m.bind<element>(
        "active", [](element& e) { return e.active_; }, [](element& e, const value& v) { e.set_active(v.truthy()); });
    m.bind<element>(
        "visible", [](element& e) { return e.visible_; }, [](element& e, const value& v) { e.set_visible(v.truthy()); });
    m.add<&uiClassCommon::passes_visibility_on_>("__visible_nested_reactive");
    m.read_only<element>("children", [](element& e) { return e.children_for_scripts(); });
    m.read_only<element>("parent", [](element& e) { return value(e.parent()); });
    m.read_only<element>("childMinLeft", [](element& e) { return reach_of_children<&rectangle::left, false>(e); });
    m.read_only<element>("childMinTop", [](element& e) { return reach_of_children<&rectangle::top, false>(e); });
    m.read_only<element>("childMaxRight", [](element& e) { return reach_of_children<&rectangle::right, true>(e); });
    m.read_only<element>("childMaxBottom", [](element& e) { return reach_of_children<&rectangle::bottom, true>(e); });
    m.bind<element>(
        "category", [](element& e) { return e.category; },
        [](element& e, const value& v) {
            // A category is kept as an array in either case: a single value "a" becomes a list
            // with that one item. A given list is copied into a new array, so later changes to the
            // script's own list don't reach the element.
            const array* list = v.as_array();
            e.category = list ? make_ref<array>(list->items) : make_ref<array>(std::initializer_list<value>{v});
        });
    m.add<&uiClassCommon::tooltip_popup_text>("tooltip_popup_text");

    // Expects a list with the alignment first and the spacing second. The method of the same
    // purpose also takes a third argument, which is not given here.
    m.write_only<element>(
        "layoutVerticalList", [](element& e, const value& v) { e.LayoutAsVerticalList(v.at(0), v.at(1).number()); });
    m.write_only<element>("layoutHorizontalList", [](element& e, const value& v) {
        e.set_layout({.type = ui_layout::kind::horizontal_list, .alignment = v.at(0), .spacing = v.at(1).number()});
    });
    // Here the two items are the width and height of a cell, and the alignment stays empty.
    m.write_only<element>("layoutGrid", [](element& e, const value& v) {
        e.set_layout(
            {.type = ui_layout::kind::grid, .alignment = {}, .cell_width = v.at(0).number(), .cell_height = v.at(1).number()});
    });

    m.write_only<element>("captureClick", [](element& e, const value& v) { e.capture_click(v); });
    m.write_only<element>("captureCast", [](element& e, const value& v) { e.capture_cast(v); });
    list_neighbour<ui_side::right>(m, "navigationRight", "NavigationLinkRight");
    list_neighbour<ui_side::up>(m, "navigationUp", "NavigationLinkUp");
    list_neighbour<ui_side::left>(m, "navigationLeft", "NavigationLinkLeft");
    list_neighbour<ui_side::down>(m, "navigationDown", "NavigationLinkDown");
    m.add<&uiClassCommon::navigationLock>("navigationLock");
    m.add<&uiClassCommon::hoverGroup>("hoverGroup");
    m.add<&uiClassCommon::focusable>("focusable");
    m.add<&uiClassCommon::centreOnHover>("centreOnHover");

    m.add<&uiClassCommon::buildInLength>("buildInLength");
    m.add<&uiClassCommon::animXOffset>("animXOffset");
    m.add<&uiClassCommon::animYOffset>("animYOffset");
    m.add<&uiClassCommon::animScale>("animScale");
    m.add<&uiClassCommon::animAlpha>("animAlpha");
    m.add<&uiClassCommon::animBlend>("animBlend");
    m.add<&uiClassCommon::animBlendAmount>("animBlendAmount");
}
