#pragma once
// Behaviour trees. A definition is compiled once into a flat tree, which any number of users run, each through a context with
// one slot for every node. Nothing here knows of the game.
//
//     const ai::bt_tree tree = ai_bt_tree(ai_bt_priority("dog", {
//         ai_bt_branch(is_hungry, ai_bt_timeout("meal", 8, ai_bt_action("eat", nullptr, eat, nullptr))),
//         ai_bt_branch(always, ai_bt_action("sleep", lie_down, sleep, get_up))}));
//     ai::bt_context context = ai_bt_context(tree, &dog);
//     ai_bt_tick(context, step, step % 8 == 0);

#include "core/clock.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace ai {

enum class bt_status : std::uint8_t { running, success, failure };
enum class bt_kind : std::uint8_t { action, condition, sequence, selector, priority, guard, timeout, cooldown };

// Every entry of an action gets a new token, from 1. Work that is bound to an older one is stale.
using bt_token = int;
constexpr bt_token no_token = 0;
constexpr int no_node = -1;
constexpr double step_seconds = 1.0 / frames_a_second;

// Why a node finished. Callers of `ai_bt_abort` and `ai_bt_complete` may pass reasons of their own. They must be string
// literals, as the text is never copied.
using bt_reason = std::string_view;
namespace reasons {
constexpr bt_reason success = "success", failure = "failure", preempted = "preempted", guard_failed = "guard_failed",
                    timeout = "timeout", cooldown = "cooldown", cancelled = "cancelled";
}

struct bt_context;
struct bt_slot;
using bt_enter = std::function<void(bt_context&, bt_slot&)>;
using bt_update = std::function<bt_status(bt_context&, bt_slot&)>;
using bt_exit = std::function<void(bt_context&, bt_slot&, bt_reason reason)>;
using bt_check = std::function<bool(bt_context&)>;

// A node without its children.
struct bt_behaviour {
    bt_kind kind = bt_kind::action;
    std::string name;  // need not be unique
    int tag = 0;       // for the user, who can then tell actions apart without comparing names
    bt_enter enter;
    bt_update update;
    bt_exit exit;
    bt_check check;                // of a condition or a guard
    std::vector<bt_check> checks;  // of a priority, one for each child
    double seconds = 0;            // of a timeout or a cooldown
};

// Definitions are values, so none can contain itself.
struct bt_definition : bt_behaviour {
    std::vector<bt_definition> children;
};

struct bt_branch {
    bt_check check;
    bt_definition child;
};

struct bt_node : bt_behaviour {
    std::vector<int> children;
};

struct bt_tree {
    std::vector<bt_node> nodes;  // depth first; the root is node 0
};

// Users derive the scratch data of their actions from this.
struct bt_data {
    virtual ~bt_data() = default;
};

struct bt_slot {
    bool active = false;
    int cursor = 0;              // the current child of a sequence or a selector
    int child_index = no_node;   // the node being run
    bool child_entered = false;  // for a cooldown: its child has run in this activation
    double started_at = 0;
    double cooldown_until = 0;
    bt_token token = no_token;
    std::shared_ptr<bt_data> data;  // emptied at every entry of the action, and kept until the next
    std::optional<bt_status> pending_status;
    bt_reason pending_reason;
};

// The state of one user of a tree. Only the functions below write here, except that actions fill the slots' `data`.
struct bt_context {
    const bt_tree* tree = nullptr;
    void* user_data = nullptr;
    double now = 0;
    bt_status last_result = bt_status::failure;
    bt_reason last_reason;
    std::vector<bt_slot> slots;
    std::optional<int> last_step;
    bt_token next_token = no_token;  // the last one handed out
    int active_action = no_node;
    bool busy = false;  // inside a tick or an abort

    // Null between actions.
    const bt_node* active_node() const { return active_action == no_node ? nullptr : &tree->nodes[active_action]; }
    const bt_slot* active_slot() const { return active_action == no_node ? nullptr : &slots[active_action]; }
    bt_slot* active_slot() { return active_action == no_node ? nullptr : &slots[active_action]; }
};

struct bt_inspection {
    std::string_view active_action = {};  // empty between actions
    bt_token active_token = no_token;
    std::vector<std::string_view> active_path = {};  // from the root down
    double now = 0;
    bt_status last_result = bt_status::failure;
    bt_reason last_reason;
};

}

ai::bt_definition ai_bt_action(std::string name, ai::bt_enter enter, ai::bt_update update, ai::bt_exit exit);
ai::bt_definition ai_bt_condition(std::string name, ai::bt_check check);
// A sequence runs its children in turn until one fails, a selector until one succeeds.
ai::bt_definition ai_bt_sequence(std::string name, std::vector<ai::bt_definition> children);
ai::bt_definition ai_bt_selector(std::string name, std::vector<ai::bt_definition> children);
// Runs the first branch whose check holds. Priorities and guards call their checks
// when they are entered, and when a decision is due.
ai::bt_definition ai_bt_priority(std::string name, std::vector<ai::bt_branch> branches);
ai::bt_branch ai_bt_branch(ai::bt_check check, ai::bt_definition child);
ai::bt_definition ai_bt_guard(std::string name, ai::bt_check check, ai::bt_definition child);
ai::bt_definition ai_bt_timeout(std::string name, double seconds, ai::bt_definition child);
ai::bt_definition ai_bt_cooldown(std::string name, double seconds, ai::bt_definition child);

ai::bt_tree ai_bt_tree(const ai::bt_definition& root);                   // a faulty definition is fatal
ai::bt_context ai_bt_context(const ai::bt_tree& tree, void* user_data);  // the tree must outlive it

// A callback may call neither of these two on its own context.
void ai_bt_tick(ai::bt_context& context, int step, bool decision_due);
void ai_bt_abort(ai::bt_context& context, ai::bt_reason reason = ai::reasons::cancelled);

// Makes the active action end when the tree visits it next. False when the token is stale, when such an end is already waiting,
// or when `status` is `running`.
bool ai_bt_complete(ai::bt_context& context, ai::bt_token token, ai::bt_status status, ai::bt_reason reason = {});
ai::bt_inspection ai_bt_inspect(const ai::bt_context& context);

// True when the deadline has come. It allows for the rounding errors of a clock that adds up sixtieths of a second.
inline bool ai_bt_due(double now, double deadline) { return now - deadline + 1e-9 >= 0; }
