/*
 * Compiles nested definitions into a flat list of nodes and runs them for a context, which has one
 * slot of state for each node. A tick starts at the root and goes down through the active children
 * to an action; a running status comes back up and leaves the slots active for the next tick. Any
 * other status ends nodes from the leaf upwards and resets their slots. Ticks and aborts can't be
 * nested, but an action may be completed from outside by its token, which takes effect when it is
 * next visited. The tree holds no running state, so several contexts can share it.
 */
#include "ai/tree/behaviour_tree.h"

#include "core/log.h"

#include <algorithm>
#include <cmath>

using namespace ai;

namespace {

// Callers rely on this not coming back: they go on to use what they have just tested.
template <typename... Parts> [[noreturn]] void refuse(const Parts&... parts) { trace_error("Behavior tree: ", parts...); }

bt_definition definition_of(bt_kind kind, std::string name, std::vector<bt_definition> children = {})
{
    bt_definition made;
    made.kind = kind;
    made.name = std::move(name);
    made.children = std::move(children);
    return made;
}

void require_callable(bool callable)
{
    if (!callable)
        refuse("callback must be callable.");
}

void require_one_child(const bt_definition& definition)
{
    if (definition.children.size() != 1)
        refuse("missing definition field 'child'.");
}

// Looks at one node only; its children are validated when they are compiled. Sequences and
// selectors may be empty.
void validate(const bt_definition& definition)
{
    switch (definition.kind) {
    case bt_kind::action: return require_callable(bool(definition.update));
    case bt_kind::condition: return require_callable(bool(definition.check));
    case bt_kind::sequence:
    case bt_kind::selector: return;
    case bt_kind::priority:
        if (definition.children.empty())
            refuse("priority requires at least one branch.");
        // The two lists are read by the same index at run time, so their lengths must match.
        if (definition.checks.size() != definition.children.size())
            refuse("missing definition field 'check'.");
        return require_callable(std::ranges::all_of(definition.checks, [](const bt_check& check) { return bool(check); }));
    case bt_kind::guard: require_callable(bool(definition.check)); return require_one_child(definition);
    case bt_kind::timeout:
    case bt_kind::cooldown:
        // Zero is allowed, while NaN and infinity are refused, as no time could be compared with
        // them.
        if (!std::isfinite(definition.seconds) || definition.seconds < 0)
            refuse("duration must be a finite nonnegative number of seconds.");
        return require_one_child(definition);
    }
    refuse("unknown node kind on '", definition.name, "'.");
}

// Numbers the nodes with the parent first, so the root is 0. A root with children A and B, where A
// has one child, gives A 1, its child 2 and B 3, and the root lists 1 and 3.
int compile(const bt_definition& definition, std::vector<bt_node>& nodes)
{
    validate(definition);
    const int index = static_cast<int>(nodes.size());
    // Copies the behaviour part alone; the children are added below as indices.
    nodes.push_back({static_cast<const bt_behaviour&>(definition), {}});
    for (const bt_definition& child : definition.children) {
        const int child_index = compile(child, nodes);
        // The parent is looked up by index each time, because the recursion may grow the vector
        // and move its nodes.
        nodes[index].children.push_back(child_index);
    }
    return index;
}

bt_reason plain_reason(bt_status status) { return status == bt_status::success ? reasons::success : reasons::failure; }

// One tick or abort. The context is busy for as long as this object exists.
class run {
public:
    // Refuses before it sets the flag, so a nested call does not disturb the run that is already
    // under way.
    run(bt_context& context, bool decide) : context_(context), decide_(decide)
    {
        if (context.busy)
            refuse("tick/abort cannot be called from a runtime callback.");
        context.busy = true;
    }
    run(const run&) = delete;
    ~run() { context_.busy = false; }

    // Enters the node if it is not active, and otherwise goes on with it. Every path that ends the
    // node goes through finish, which makes the next visit an entry again.
    bt_status visit(int index)
    {
        bt_slot& slot = context_.slots[index];
        const bool entering = !slot.active;
        if (entering) {
            slot.active = true;
            slot.started_at = context_.now;
        }
        const bt_node& node = node_at(index);
        switch (node.kind) {
        case bt_kind::action: return visit_action(index, entering);
        case bt_kind::condition: return finish_plainly(index, node.check(context_) ? bt_status::success : bt_status::failure);
        case bt_kind::sequence: return visit_in_turn(index, bt_status::success);
        case bt_kind::selector: return visit_in_turn(index, bt_status::failure);
        case bt_kind::priority: return visit_priority(index, entering);
        case bt_kind::guard:
            // Between decisions the check is not asked, so a running child goes on even if its
            // guard would now fail.
            if ((entering || decide_) && !node.check(context_))
                return give_up(index, reasons::guard_failed);
            break;
        case bt_kind::timeout:
            // Tested on each visit and before the child runs. A node entered at 3 with 2 seconds
            // is due at 5, and its child gets no further update then.
            if (ai_bt_due(context_.now, slot.started_at + node.seconds))
                return give_up(index, reasons::timeout);
            break;
        case bt_kind::cooldown:
            // Asked on entry only, so a running child is not stopped by its own cooldown.
            if (entering && !ai_bt_due(context_.now, slot.cooldown_until))
                return give_up(index, reasons::cooldown);
            // Set only once the entry has passed. A refused entry therefore does not start the
            // wait anew in finish.
            slot.child_entered = true;
            break;
        }
        return run_child(index, node.children.front());
    }

    // Does nothing for a missing or inactive node, which is what ends the descent of give_up at
    // the leaf.
    void cancel(int index, bt_reason reason)
    {
        if (index != no_node && context_.slots[index].active)
            give_up(index, reason);
    }

private:
    const bt_node& node_at(int index) const { return context_.tree->nodes[index]; }

    // Resets the slot before the exit callback runs, so the callback finds the node inactive, with
    // its data and token still in place.
    bt_status finish(int index, bt_status status, bt_reason reason)
    {
        const bt_node& node = node_at(index);
        bt_slot& slot = context_.slots[index];
        // The wait counts from the end of the child, whether it succeeded, failed or was
        // cancelled. A child that runs from 10 to 14 with 5 seconds may start again at 19.
        if (slot.child_entered)
            slot.cooldown_until = context_.now + node.seconds;
        slot.active = false;
        slot.cursor = 0;
        slot.child_index = no_node;
        slot.child_entered = false;
        slot.pending_status.reset();
        slot.pending_reason = {};
        context_.last_reason = reason;
        if (node.kind == bt_kind::action) {
            context_.active_action = no_node;
            if (node.exit)
                node.exit(context_, slot, reason);
        }
        return status;
    }

    bt_status finish_plainly(int index, bt_status status) { return finish(index, status, plain_reason(status)); }

    // Ends the node with a failure, after the child that it runs. So exits are
    // called from the leaf up, all with the same reason.
    bt_status give_up(int index, bt_reason reason)
    {
        // The child goes first, as finish forgets its index.
        cancel(context_.slots[index].child_index, reason);
        return finish(index, bt_status::failure, reason);
    }

    // The child's index is stored before the visit so that a later cancel can find it. When the
    // child ends, this node ends with the same status and the reason that the child left.
    bt_status run_child(int index, int child)
    {
        context_.slots[index].child_index = child;
        const bt_status status = visit(child);
        return status == bt_status::running ? status : finish(index, status, context_.last_reason);
    }

    bt_status visit_action(int index, bool entering)
    {
        const bt_node& node = node_at(index);
        bt_slot& slot = context_.slots[index];
        if (entering) {
            slot.data.reset();
            // A new token for every entry lets a late completion for an earlier run be told apart
            // and refused.
            slot.token = ++context_.next_token;
            context_.active_action = index;
            if (node.enter)
                node.enter(context_, slot);
        }
        // Asked before the update, so an action completed in its enter callback, or since the last
        // tick, gets no update. The values are passed as copies, because finish clears those in
        // the slot.
        if (slot.pending_status)
            return finish(index, *slot.pending_status, slot.pending_reason);
        const bt_status status = node.update(context_, slot);
        // Relies on failure being the last valid value of the enum.
        if (status > bt_status::failure)
            refuse("action '", node.name, "' returned an invalid status.");
        return status == bt_status::running ? status : finish_plainly(index, status);
    }

    // Serves sequences and selectors, which differ only in the status that leads to the next
    // child. An empty sequence thus succeeds and an empty selector fails.
    bt_status visit_in_turn(int index, bt_status goes_on)
    {
        const std::vector<int>& children = node_at(index).children;
        bt_slot& slot = context_.slots[index];
        // The cursor is kept between ticks: if the second of three children is running, the next
        // tick starts with it and does not repeat the first. Several children can end within one
        // tick.
        for (; slot.cursor < std::ssize(children); ++slot.cursor) {
            slot.child_index = children[slot.cursor];
            const bt_status status = visit(slot.child_index);
            if (status == bt_status::running)
                return status;
            if (status != goes_on)
                return finish(index, status, context_.last_reason);
        }
        return finish_plainly(index, goes_on);
    }

    // The order of the branches is their rank: the first check that holds wins, and later ones are
    // not called.
    int first_open_branch(const bt_node& node)
    {
        for (std::size_t branch = 0; branch < node.checks.size(); ++branch)
            if (node.checks[branch](context_))
                return node.children[branch];
        return no_node;
    }

    // Chooses on entry and when a decision is due, and otherwise stays with the running branch. A
    // branch that ends also ends this node, so a failure does not fall through to the next branch.
    bt_status visit_priority(int index, bool entering)
    {
        const int running = context_.slots[index].child_index;
        const int chosen = entering || decide_ ? first_open_branch(node_at(index)) : running;
        // Also stops the running branch when its own check and all others have ceased to hold.
        if (chosen == no_node)
            return give_up(index, reasons::guard_failed);
        // The old branch leaves before the new one enters, so its exit callback can't undo what
        // the new action has set up.
        if (chosen != running)
            cancel(running, reasons::preempted);
        return run_child(index, chosen);
    }

    bt_context& context_;
    bool decide_;
};

}

// The enter and exit callbacks may be empty, but compiling refuses an action without an update.
bt_definition ai_bt_action(std::string name, bt_enter enter, bt_update update, bt_exit exit)
{
    bt_definition made = definition_of(bt_kind::action, std::move(name));
    made.enter = std::move(enter);
    made.update = std::move(update);
    made.exit = std::move(exit);
    return made;
}

bt_definition ai_bt_condition(std::string name, bt_check check)
{
    bt_definition made = definition_of(bt_kind::condition, std::move(name));
    made.check = std::move(check);
    return made;
}

bt_definition ai_bt_sequence(std::string name, std::vector<bt_definition> children)
{
    return definition_of(bt_kind::sequence, std::move(name), std::move(children));
}

bt_definition ai_bt_selector(std::string name, std::vector<bt_definition> children)
{
    return definition_of(bt_kind::selector, std::move(name), std::move(children));
}

// Splits each branch into two parallel lists, with the most important branch first.
bt_definition ai_bt_priority(std::string name, std::vector<bt_branch> branches)
{
    bt_definition made = definition_of(bt_kind::priority, std::move(name));
    for (bt_branch& branch : branches) {
        made.checks.push_back(std::move(branch.check));
        made.children.push_back(std::move(branch.child));
    }
    return made;
}

bt_branch ai_bt_branch(bt_check check, bt_definition child) { return {std::move(check), std::move(child)}; }

bt_definition ai_bt_guard(std::string name, bt_check check, bt_definition child)
{
    bt_definition made = definition_of(bt_kind::guard, std::move(name), {std::move(child)});
    made.check = std::move(check);
    return made;
}

bt_definition ai_bt_timeout(std::string name, double seconds, bt_definition child)
{
    bt_definition made = definition_of(bt_kind::timeout, std::move(name), {std::move(child)});
    made.seconds = seconds;
    return made;
}

bt_definition ai_bt_cooldown(std::string name, double seconds, bt_definition child)
{
    bt_definition made = definition_of(bt_kind::cooldown, std::move(name), {std::move(child)});
    made.seconds = seconds;
    return made;
}

// The nodes are copies, so the definition is not needed afterwards. Faults in it are refused here
// and not at the first tick.
bt_tree ai_bt_tree(const bt_definition& root)
{
    bt_tree tree;
    compile(root, tree.nodes);
    return tree;
}

// The context points to the tree, so the tree must outlive it and stay at the same address.
bt_context ai_bt_context(const bt_tree& tree, void* user_data)
{
    bt_context context;
    context.tree = &tree;
    context.user_data = user_data;
    context.slots.resize(tree.nodes.size());
    return context;
}

// Time moves on only when the step number changes, so a second tick in the same step sees the same
// time. Once the root has ended, the next tick enters it afresh.
void ai_bt_tick(bt_context& context, int step, bool decision_due)
{
    run tick(context, decision_due);
    if (context.last_step != step) {
        context.last_step = step;
        context.now += step_seconds;
    }
    context.last_result = tick.visit(0);
}

// Exit callbacks run from the leaf up with the given reason. If nothing is active none are called,
// but the result and reason are still recorded.
void ai_bt_abort(bt_context& context, bt_reason reason)
{
    run abort(context, false);
    abort.cancel(0, reason);
    context.last_result = bt_status::failure;
    context.last_reason = reason;
}

// Only notes the outcome, so unlike a tick it may be called from a callback. It returns false for
// a status that does not end an action, for an outdated token and for a second completion; the
// first one stands.
bool ai_bt_complete(bt_context& context, bt_token token, bt_status status, bt_reason reason)
{
    bt_slot* const slot = context.active_slot();
    const bool ends = status == bt_status::success || status == bt_status::failure;
    if (!ends || !slot || slot->token != token || slot->pending_status)
        return false;
    slot->pending_status = status;
    slot->pending_reason = reason.empty() ? plain_reason(status) : reason;
    return true;
}

bt_inspection ai_bt_inspect(const bt_context& context)
{
    bt_inspection seen{.now = context.now, .last_result = context.last_result, .last_reason = context.last_reason};
    if (const bt_node* const action = context.active_node()) {
        seen.active_action = action->name;
        seen.active_token = context.active_slot()->token;
    }
    // Follows the active children down from the root. An action has no child, so the path ends
    // there.
    for (int index = 0; index != no_node && context.slots[index].active; index = context.slots[index].child_index)
        seen.active_path.push_back(context.tree->nodes[index].name);
    return seen;
}
