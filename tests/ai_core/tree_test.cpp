/*
 * Plays short scripts through behaviour trees and compares what the callbacks wrote down with the
 * expected text. The stage travels as the user data of a context: a word of the script fills its
 * maps before the tick, checks and actions read them during it, and actions add to its diary. The
 * order of events is thus compared as plain text. Another test ends an action from outside by its
 * token, and the last one runs trees that have to throw.
 */
#include "ai/tree/behaviour_tree.h"
#include "core/log.h"

#include <doctest/doctest.h>

#include <cctype>
#include <cmath>
#include <map>

using namespace ai;

namespace {

// Actions and checks are letters. A script of one word a tick sets them, and the diary tells what the tree did:
//     script:  "p" check p holds from now on, "P" it fails; "a1" action a succeeds in this tick, "a2" fails; "!" a decision is
//     due diary:   "+a" entered, "a" updated, "-a:reason" left, "|" the end of a tick
struct stage {
    // These last from word to word. A letter that was not mentioned yet reads as false, so a check
    // fails until its small letter turns up.
    std::map<char, bool> holds;
    // Good for one tick only. An action without an entry gets the zero status, which keeps it
    // running.
    std::map<char, bt_status> answers;
    std::string diary;

    void play(bt_context& context, std::string_view word)
    {
        answers.clear();
        // "Pqb1" makes p fail and q hold, and lets b succeed. The digit is then visited on its own
        // as well and leaves a false entry under '1', which no check asks for.
        for (std::size_t i = 0; i < word.size(); ++i) {
            if (i + 1 < word.size() && std::isdigit(word[i + 1]))
                answers[word[i]] = static_cast<bt_status>(word[i + 1] - '0');
            else
                holds[static_cast<char>(std::tolower(word[i]))] = std::islower(word[i]);
        }
        // The step is one more than the last, or 1 for a context that has not ticked yet. The '!'
        // counts only as the last character of the word.
        ai_bt_tick(context, context.last_step.value_or(0) + 1, word.ends_with('!'));
        diary += "|";
    }
};

// Needs a context that was made with a stage. The faulty trees further down get a null pointer, so
// they have to throw before a lettered callback runs.
stage& stage_of(bt_context& context) { return *static_cast<stage*>(context.user_data); }

bt_check check(char name)
{
    return [=](bt_context& context) { return stage_of(context).holds[name]; };
}

// The update notes its letter before it looks up the answer, so it shows even in the tick that
// ends the action: "+aa-a:success" is a whole life within one tick.
bt_definition act(char letter)
{
    const std::string name(1, letter);
    return ai_bt_action(
        name, [=](bt_context& context, bt_slot&) { stage_of(context).diary += "+" + name; },
        [=](bt_context& context, bt_slot&) {
            stage_of(context).diary += name;
            return stage_of(context).answers[letter];
        },
        [=](bt_context& context, bt_slot&, bt_reason reason) {
            stage_of(context).diary += "-" + name + ":" + std::string(reason);
        });
}

bt_definition choice() { return ai_bt_priority("", {ai_bt_branch(check('p'), act('a')), ai_bt_branch(check('q'), act('b'))}); }

}

TEST_CASE("every kind of node enters, updates and leaves its children as it should")
{
    using enum bt_status;
    struct example {
        bt_definition root;
        std::vector<std::string_view> script;
        std::string_view diary;
        bt_status result;
        bt_reason reason;
    };
    // An action entered in tick 1 under this timeout is updated in ticks 1 and 2 and left in tick
    // 3 without an update. A cooldown of the same length blocks tick 2 and lets tick 3 through.
    const double two_ticks = 2 * step_seconds;
    // clang-format off
    const example examples[] = {
        {ai_bt_sequence("", {}), {""}, "|", success, "success"},
        {ai_bt_selector("", {}), {""}, "|", failure, "failure"},
        {ai_bt_sequence("", {act('a'), act('b')}), {"a1", "", "b2"}, "+aa-a:success+bb|b|b-b:failure|", failure, "failure"},
        {ai_bt_selector("", {ai_bt_condition("", check('p')), act('a'), act('b')}), {"", "pa1"}, "+aa|a-a:success|", success, "success"},
        {choice(), {"q", "p", "!", "a1"}, "+bb|b|-b:preempted+aa|a-a:success|", success, "success"},
        {choice(), {"p", "P", "!"}, "+aa|a|-a:guard_failed|", failure, "guard_failed"},
        {choice(), {"pa2", "Pqb1"}, "+aa-a:failure|+bb-b:success|", success, "success"},
        {ai_bt_guard("", check('p'), act('a')), {"", "p", "P", "!"}, "|+aa|a|-a:guard_failed|", failure, "guard_failed"},
        {ai_bt_timeout("", 0, act('a')), {""}, "|", failure, "timeout"},
        {ai_bt_timeout("", two_ticks, choice()), {"p", "", ""}, "+aa|a|-a:timeout|", failure, "timeout"},
        {ai_bt_cooldown("", two_ticks, act('a')), {"a1", "", "a1", ""}, "+aa-a:success||+aa-a:success||", failure, "cooldown"},
        {ai_bt_guard("", check('p'), ai_bt_cooldown("", 1, act('a'))), {"p", "P!", "p"}, "+aa|-a:guard_failed||", failure, "cooldown"},
    };
    // clang-format on
    for (const example& each : examples) {
        CAPTURE(each.diary);
        const bt_tree tree = ai_bt_tree(each.root);
        stage scene;
        bt_context context = ai_bt_context(tree, &scene);
        for (const std::string_view word : each.script)
            scene.play(context, word);
        CHECK(scene.diary == each.diary);
        CHECK(context.last_result == each.result);
        CHECK(context.last_reason == each.reason);
        // Each script has to end with the tree at rest, or the action still running would show up
        // here.
        CHECK(ai_bt_inspect(context).active_path.empty());
    }
}

TEST_CASE("a completion ends only the activation that it was meant for, and only in its own context")
{
    const bt_tree tree = ai_bt_tree(ai_bt_timeout("limit", 9, act('a')));
    stage scene, other_scene;
    bt_context context = ai_bt_context(tree, &scene), other = ai_bt_context(tree, &other_scene);
    other_scene.play(other, "");
    scene.play(context, "");
    ai_bt_abort(context);
    // The abort has already ended activation 1, so its late answer finds nothing to complete.
    CHECK_FALSE(ai_bt_complete(context, 1, bt_status::success));
    scene.play(context, "");
    // The same action was entered again and got a new token, which is how answers to the two
    // activations are told apart.
    CHECK(ai_bt_inspect(context).active_token == 2);
    CHECK(ai_bt_inspect(context).active_path == std::vector<std::string_view>{"limit", "a"});
    CHECK_FALSE(ai_bt_complete(context, 1, bt_status::success));
    // Running is no result, so it is refused even with the right token, and token 2 stays open for
    // the next line.
    CHECK_FALSE(ai_bt_complete(context, 2, bt_status::running));
    CHECK(ai_bt_complete(context, 2, bt_status::success, "done"));
    CHECK_FALSE(ai_bt_complete(context, 2, bt_status::failure));
    scene.play(context, "");
    // After the completion the action is left with the given reason and is not updated once more:
    // no "a" stands before "-a:done".
    CHECK(scene.diary == "+aa|-a:cancelled+aa|-a:done|");
    CHECK(ai_bt_inspect(other).active_action == "a");
}

TEST_CASE("faulty trees and callbacks stop the game, and say why")
{
    const auto aborts = [](bt_context& context, bt_slot&) { ai_bt_abort(context); };
    const auto answers_three = [](bt_context&, bt_slot&) { return static_cast<bt_status>(3); };
    const std::pair<bt_definition, std::string> examples[] = {
        {ai_bt_action("a", nullptr, nullptr, nullptr), "callback must be callable."},
        {ai_bt_priority("", {ai_bt_branch(nullptr, act('a'))}), "callback must be callable."},
        {ai_bt_priority("", {}), "priority requires at least one branch."},
        {ai_bt_timeout("", -1, act('a')), "duration must be a finite nonnegative number of seconds."},
        {ai_bt_cooldown("", NAN, act('a')), "duration must be a finite nonnegative number of seconds."},
        {ai_bt_action("odd", nullptr, answers_three, nullptr), "action 'odd' returned an invalid status."},
        {ai_bt_action("a", aborts, answers_three, nullptr), "tick/abort cannot be called from a runtime callback."},
    };
    for (const auto& [root, message] : examples) {
        // Declared outside the lambda so that it outlives the throw and can be examined
        // afterwards.
        bt_context context;
        // Some faults show when the tree is built and others only in the tick, so all steps are
        // run under the same check.
        const auto run = [&] {
            const bt_tree tree = ai_bt_tree(root);
            context = ai_bt_context(tree, nullptr);
            ai_bt_tick(context, 1, true);
        };
        CHECK_THROWS_WITH_AS(run(), doctest::Contains(("Behavior tree: " + message).c_str()), fatal_error);
        // A throw from within a callback must not leave the context marked as busy.
        CHECK_FALSE(context.busy);
    }
}
