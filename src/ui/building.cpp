/*
 * Makes, opens and closes the elements of a screen, and steps or searches the trees they form.
 * Open elements are a stack: uiCreate hangs a new element under the top one, or puts it in the
 * place of ui().replaced if that is set. Creating doesn't open, so uiOpenExisting has to follow
 * before an element can get children this way. uiClose takes the top one off and then settles the
 * layout of everything below it in the tree. While a screen's file executes, its self follows the
 * stack.
 */
#include "ui/work.h"

#include "core/text.h"
#include "engine/graphics/draw.h"
#include "ui/building.h"

#include <algorithm>
#include <cmath>

// The steps of making and closing an element that need its private members.
class ui_builder {
public:
    static ui_element make(ui_class& wanted)
    {
        const bool is_root = &wanted == &ui_class::of<uiClassRoot>();
        // Taken out at once, so elements that the callbacks below create don't replace the same
        // target again.
        ui_element target = std::exchange(ui().replaced, {});
        if (!target && !uiCurrentOpen() && !is_root)
            uiError("First UI element must be made using UiRoot / uiClassRoot");

        ui_element made(wanted.make());
        // This has to wait until `made` holds the element, or the count could reach zero here.
        made->release();  // the reference that its constructor took
        made->class_ = &wanted;
        made->type_ = key(wanted.name());
        if (target)
            take_place(*made, *target);
        else
            append(*made);
        // Callbacks run only now that the element has its place, class and identifier.
        made->Call(ui_slot::parent_changed, value(made->parent()));
        if (const ui_element parent{made->parent()})
            parent->Call(ui_slot::children_changed);
        return made;
    }

    // Each pass runs all layouts, parents first, and then checks them from the last to the first.
    // One that gives no answer counts as settled. After three passes the result stays as it is, so
    // layouts that keep upsetting each other can't loop forever. Inner elements were laid out at
    // their own close and take part again here.
    static void close(uiClassCommon& element)
    {
        std::vector<ui_element> order;
        list_layouts(element, order);
        constexpr int most_passes = 3;
        for (int pass = 0; pass < most_passes; ++pass) {
            for (const ui_element& e : order)
                e->Call(ui_slot::layout_execute);
            const auto unsettled = [](const ui_element& e) { return !e->Call(ui_slot::layout_check).boolean(true); };
            if (std::none_of(order.rbegin(), order.rend(), unsettled))
                break;
        }
        element.BuildIn();
    }

private:
    static void append(uiClassCommon& made)
    {
        uiClassCommon* parent = uiCurrentOpen();
        if (!parent) {
            made.identifier = made.type_;
            return;
        }
        // The count is read before the child is added, so the first one gets [0] and the third
        // [2].
        name(made, *parent, parent->ChildrenCount());
        parent->add_child(made, true);
    }

    static void take_place(uiClassCommon& made, uiClassCommon& target)
    {
        uiClassCommon* parent = target.parent();
        if (target.is_root() && !made.is_root())
            uiError("Can't replace a root UI element with a non-root UI element");
        if (!parent)
            uiError("Target \"", value(&target), "\" has no parent");
        const int place = parent->ChildFindIndex(&target);
        if (place < 0)
            uiError("Cannot find \"", value(&target), "\" on alleged parent \"", value(parent), "\"");
        // This drops the parent's reference to the target, which lives on because make() still
        // holds it. Siblings keep their places.
        parent->children_[place] = ui_element(&made);
        made.parent_ = ui_element(parent);
        parent->show_children_to_scripts();
        made.identifier = target.identifier;
    }

    static void name(uiClassCommon& made, const uiClassCommon& parent, std::size_t place)
    {
        made.identifier = parent.toString() + "[" + std::to_string(place) + "] -> " + std::string(made.GetType());
    }

    static void list_layouts(uiClassCommon& element, std::vector<ui_element>& order)
    {
        if (element.CallbackExists(ui_slot::layout_execute) || element.CallbackExists(ui_slot::layout_check))
            order.emplace_back(&element);
        for (const ui_element& child : element.children_)
            list_layouts(*child, order);
    }
};

ui_element uiCreate(const value& constructor)
{
    function* make = constructor.as_function();
    if (!make)
        uiError("Box constructor \"", constructor, "\" not recognised");
    if (auto* wanted = dynamic_cast<ui_class*>(make))
        return ui_builder::make(*wanted);
    // Such a function has created its element through uiCreate or found one itself, so it isn't
    // given a place here.
    ui_element made(ui_element_in(make->call({}, {})));
    if (!made)
        uiError("Box constructor \"", constructor, "\" not recognised");
    return made;
}

ui_element uiOpenExisting(ui_element element)
{
    if (element->is_root())
        ui().roots.emplace_back(static_cast<uiClassRoot*>(element.get()));
    ui_opened opened{element, {}};
    // The file is kept in the entry, so uiClose pops the self from the one it was pushed on,
    // whichever file runs by then.
    if (script_file* script = ui().executes_file ? running_script() : nullptr) {
        opened.script = ref<script_file>(script);
        script->push_self(element);
    }
    ui().open.push_back(std::move(opened));
    return element;
}

ui_element uiClose()
{
    auto& open = ui().open;
    if (open.empty())
        uiError("Box stack already empty - check number of open/close command matches");
    // A copy, since callbacks may open elements and so move the entries of the stack. It also
    // keeps the element alive after the pop.
    const ui_element element = open.back().element;
    {
        const ui_open_scope balanced;
        // The element is still on top of the stack, so what its callbacks create goes into it.
        element->Call(ui_slot::on_close);
        if (open.size() > 1)
            element->Call(ui_slot::layout_execute);
    }
    if (uiCurrentOpen() != element.get())
        uiError("\"", value(element), "\" was closed by its own callback");

    const ui_opened closed = std::move(open.back());
    open.pop_back();
    if (closed.script)
        closed.script->pop_self();
    ui_builder::close(*element);
    // The root leaves only after its layout and BuildIn, which can still find it with
    // uiCurrentRoot.
    if (!ui().roots.empty() && ui().roots.back().get() == element.get())
        ui().roots.pop_back();
    return element;
}

uiClassCommon* uiCurrentOpen() { return ui().open.empty() ? nullptr : ui().open.back().element.get(); }
uiClassRoot* uiCurrentRoot() { return ui().roots.empty() ? nullptr : ui().roots.back().get(); }

void uiStep(uiClassCommon& root)
{
    // Keeps the root alive if a callback drops the last other reference during the step.
    const ui_element alive(&root);
    std::optional<ui_root_scope> at_work;
    if (root.is_root())
        at_work.emplace(static_cast<uiClassRoot&>(root));
    root.Step(0, 0, true);
}

// Finding

uiClassCommon* uiFindRelaxed(uiClassCommon* root, const value& identifier) { return root ? root->Find(identifier) : nullptr; }

// Raises an error where uiFindRelaxed gives null, so callers needn't check the result.
uiClassCommon& uiFind(uiClassCommon* root, const value& identifier)
{
    if (!root)
        uiError("Root struct invalid (datatype=undefined)");
    uiClassCommon* found = root->Find(identifier);
    if (!found)
        uiError("Identifier \"", identifier, "\" not found for root \"", value(root), "\"");
    return *found;
}

std::vector<ui_element> uiFindAllType(uiClassCommon& root, std::string_view type)
{
    std::vector<ui_element> found;
    root.FindType(found, key(type));
    return found;
}
