/*
 * Steps a small world frame by frame and checks which handlers run, in what order and with what
 * effect. Talkers write their handler calls into the shared list `said`, and a test steers them
 * through the static hook `act`; both outlive a test, so talking_world resets them. The usual path
 * is to build a world, add instances, step once and compare the lines of that frame with an
 * expected list. Other tests look at timers, sleep, room changes and fields reached by name, and
 * the last one runs the frame pacing against a simulated clock.
 */
#include "engine/graphics/recording.h"
#include "engine/system/window.h"
#include "engine/world/pace.h"
#include "engine/world/test_world.h"

#include <doctest/doctest.h>

#include <functional>
#include <string>
#include <vector>

namespace {
std::vector<std::string> said;  // what the instances of a test did, in order

using lines = std::vector<std::string>;

// Says its name with each handler, and does what the test has put into `act`.
class talker : public instance {
public:
    std::string name = "it";
    // One hook serves all talkers, so a test tells them apart by self.name. It gets the bare word
    // of the handler, such as "step" or "timer 0", without the name in front.
    static inline std::function<void(talker&, const std::string&)> act;

    // The line is written before the hook runs, so whatever the hook causes is listed after the
    // handler that caused it. A hook may call say() itself, which enters the hook again with the
    // new word; it must not react to that word in the same way, or it would recurse without end.
    void say(const std::string& what)
    {
        said.push_back(name + " " + what);
        if (act)
            act(*this, what);
    }
    void on_create() override { say("create"); }
    void on_begin_step() override { say("begin"); }
    void on_timer(int number) override { say("timer " + std::to_string(number)); }
    void on_step() override { say("step"); }
    void on_end_step() override { say("end"); }
    // Drawing is const, but the hook takes a talker it may change; the cast lets a test set a
    // timer from the draw handler too.
    void on_draw() const override { const_cast<talker*>(this)->say("draw"); }
    void on_destroy() override { say("destroy"); }
    void on_clean_up() override { say("clean"); }
    void on_room_start() override { say("room start"); }
    void on_room_end() override { say("room end"); }
    // Makes the member reachable as "name", which add() needs to hand the name over in a record
    // and set_field() to change it later.
    static void list_fields(field_table& fields) { fields.add("name", &talker::name); }
};

// Leaves `said` alone and counts its timer events instead. Its hook belongs to the single
// instance, unlike that of talker, so one quiet can act on another while the other does nothing.
class quiet : public instance {
public:
    int fired = 0;
    std::uint64_t fired_in = 0;
    std::function<void(quiet&)> act;
    void on_timer(int) override
    {
        ++fired;
        // Overwritten by each firing, so it names the frame of the latest one only.
        fired_in = frame_number();
        if (act)
            act(*this);
    }
};

// The strings must match the names in the table of talking_world. Being constant-initialised, the
// references don't depend on the order in which static objects are set up.
constinit kind_ref talker_kind{"talker"}, child_kind{"child"}, quiet_kind{"quiet"};

// The child kind names no behaviour of its own and gets that of its parent, which is why add() may
// cast its instances to talker as well.
struct talking_world : test_world {
    talking_world()
        : test_world({{.name = "talker", .behaviour = class_of<talker>}, {.name = "child", .parent = "talker"},
            {.name = "quiet", .behaviour = class_of<quiet>}})
    {
        said.clear();
        talker::act = nullptr;
    }
    // Runs before the base class is torn down. Locals that a hook has captured by reference, such
    // as `when` in the timer test, are declared after the world and already gone by then, so no
    // handler may reach the hook any more.
    ~talking_world() { talker::act = nullptr; }

    // The cast is unchecked: pass talker_kind or child_kind, not quiet_kind. Called from inside a
    // handler it runs the create handler of the new instance at once, before the caller goes on.
    talker& add(const char* name, kind_id kind = talker_kind)
    {
        const auto fields = make_ref<record>();
        fields->set("name", name);
        return static_cast<talker&>(create(kind, {}, fields));
    }
    // Plays one frame and returns a copy of its lines, which later frames leave untouched. Lines
    // from before the call, such as those of add(), are dropped.
    lines step_and_listen()
    {
        said.clear();
        step();
        return said;
    }
};
}

TEST_CASE("each phase goes over all, the older first; drawing goes by depth")
{
    talking_world world;
    world.add("a").depth = -5;
    world.add("b").depth = 5;
    world.add("c").depth = -5;
    CHECK(said == lines{"a create", "b create", "c create"});  // the given fields stand before the create handler runs
    const lines unseen{"a begin", "b begin", "c begin", "a step", "b step", "c step", "a end", "b end", "c end"};
    lines seen = unseen;
    // The greatest depth is drawn first: b with 5, then a and c, which share -5 and keep their
    // order of creation.
    seen.insert(seen.end(), {"b draw", "a draw", "c draw"});
    CHECK(world.step_and_listen() == seen);
    close_window();      // which another test may have left open
    pretend_window({});  // minimised
    CHECK(world.step_and_listen() == unseen);
    pretend_window({1920, 1080});
    // Hidden frames leave out the drawing and nothing else. Two steps use up the count, and the
    // third draws again.
    hide_frames(2);
    CHECK(world.step_and_listen() == unseen);
    CHECK(world.step_and_listen() == unseen);
    CHECK(world.step_and_listen() == seen);
}

TEST_CASE("a new instance takes part from the next phase on")
{
    talking_world world;
    world.add("mother");
    talker::act = [&](talker& self, const std::string& what) {
        if (self.name == "mother" && what == "step" && count(talker_kind) == 1)
            world.add("child");
    };
    // The child is created while the step phase is under way and gets no step line, but it takes
    // part in the end phase of the same frame.
    CHECK(world.step_and_listen()
        == lines{"mother begin", "mother step", "child create", "mother end", "child end", "mother draw", "child draw"});
}

TEST_CASE("destroying ends an instance for every question, and runs each last handler once")
{
    talking_world world;
    talker& victim = world.add("victim");
    const handle<talker> held = victim;
    // destroy() runs both last handlers before it returns, so the checks that follow it in the
    // step branch see an instance already gone. The call in the destroy branch is nested in the
    // first one and must neither add lines nor start over.
    talker::act = [&](talker& self, const std::string& what) {
        if (what == "destroy") {
            CHECK(exists(self));  // until clean-up is done
            destroy(self);        // once is enough
        }
        if (what == "step") {
            destroy(self);
            CHECK(is_gone(self.id()));
            CHECK(!exists(talker_kind));
            CHECK(!held.living());
            self.depth = 7;                                       // the running handler may go on with its own fields
            CHECK(get_field(held, key("depth")).is_undefined());  // everybody else sees nothing
        }
    };
    CHECK(world.step_and_listen() == lines{"victim begin", "victim step", "victim destroy", "victim clean"});
    CHECK(world.step_and_listen().empty());

    // The quiet farewell leaves out the destroy handler but not the clean-up. The instance ends
    // inside its own create handler, and add() still returns a reference that can be asked whether
    // it has gone.
    talker::act = [](talker& self, const std::string& what) {
        if (what == "create")
            destroy(self, farewell::quiet);
    };
    said.clear();
    CHECK(world.add("unborn").has_gone());
    world.step();
    CHECK(said == lines{"unborn create", "unborn clean"});
}

TEST_CASE("an instance goes even when its last handler fails")
{
    talking_world world;
    talker& failing = world.add("failing");
    talker::act = [](talker&, const std::string& what) {
        if (what == "destroy")
            throw fatal_error("no");
    };
    // The exception reaches whoever called destroy(), yet the instance is gone afterwards and no
    // later phase visits it.
    CHECK_THROWS_AS(destroy(failing), fatal_error);
    CHECK(failing.has_gone());
    CHECK(world.step_and_listen().empty());
}

TEST_CASE("walks go over a snapshot of a kind and its descendants")
{
    talking_world world;
    world.add("a");
    talker& b = world.add("b", child_kind);
    world.add("c");
    lines met;
    // The snapshot holds a, b and c. The first pass destroys b, which is then skipped, and each of
    // the two passes adds a "late" that is not visited; walking the live list instead would never
    // come to an end. That leaves a, c and two "late", so 4.
    for (instance& i : each(talker_kind)) {
        met.push_back(static_cast<talker&>(i).name);
        destroy(b);
        world.add("late");
    }
    CHECK(met == lines{"a", "c"});
    CHECK(count(talker_kind) == 4);
    CHECK(count(child_kind) == 0);
    // Counting starts at 0 in order of creation: a, c, late, late. Index 4 is past the end and
    // gives null.
    CHECK(nth(talker_kind, 1) != &b);
    CHECK(static_cast<talker*>(nth(talker_kind, 1))->name == "c");
    CHECK(!nth(talker_kind, 4));
}

TEST_CASE("a timer set to n fires n frames later, once")
{
    talking_world world;
    // Fractions round up, so 2.1 becomes 3, but a tiny excess as in 2.0000000001 is taken for a
    // rounding error and stays 2. Zero and negative values count as 1, the next frame.
    struct {
        double set;
        std::uint64_t frames;
    } cases[] = {{1, 1}, {6, 6}, {0, 1}, {-3, 1}, {2.1, 3}, {2.0000000001, 2}};
    for (const auto& c : cases) {
        CAPTURE(c.set);
        quiet& q = static_cast<quiet&>(create(quiet_kind, {}));
        const std::uint64_t set_in = frame_number();
        q.set_timer(3, c.set);
        CHECK(q.timer_left(3) == int(c.frames));
        // Ten frames go beyond the longest case of 6, so a second firing would show in `fired`. An
        // idle timer reads as -1.
        world.step(10);
        CHECK(q.fired == 1);
        CHECK(q.fired_in == set_in + c.frames);
        CHECK(q.timer_left(3) == -1);
    }
}

TEST_CASE("a timer that is set is never read as idle")
{
    talking_world world;
    instance& patient = create(quiet_kind, {});
    // Far more than a 32-bit int can hold. What is read back must stay large and not wrap round to
    // a negative number, since -1 means idle.
    patient.set_timer(0, 1e12);
    CHECK(patient.timer_left(0) > 1'000'000);

    // Put to sleep in the very phase in which it was due, it fires once it is awake.
    quiet& first = create_as<quiet>(quiet_kind, {});
    quiet& second = create_as<quiet>(quiet_kind, {});
    // Both timers are due in the same frame. The older instance has its turn first and puts the
    // younger to sleep just before its timer would fire.
    first.act = [&](quiet&) { sleep(second); };
    first.set_timer(0, 1);
    second.set_timer(0, 1);
    world.step(5);
    CHECK(second.fired == 0);
    CHECK(second.timer_left(0) >= 0);
    wake(second);
    world.step(2);
    CHECK(second.fired == 1);
}

TEST_CASE("functions of every frame move an instance within that frame")
{
    talking_world world;
    instance& moved = create(quiet_kind, {});
    const frame_function mover = every_frame([&] { moved.move_by(3, 0); });
    world.step(2);
    CHECK(moved.x() == 6);
    // The second frame moves from 3 to 6, so the previous position is 3. The function has to run
    // after the frame has noted where the instance stood, or this would read 6.
    CHECK(moved.previous_position().x == 3);
    stop_every_frame(mover);
    world.step();
    CHECK(moved.x() == 6);
}

TEST_CASE("timers set inside a frame count from that frame, whatever the phase")
{
    talking_world world;
    talker& t = world.add("t");
    std::string when;
    // Clearing `when` makes the hook arm the timer a single time; otherwise the same phase of the
    // next frame would arm it again and disturb the following round.
    talker::act = [&](talker& self, const std::string& what) {
        if (what == when) {
            self.set_timer(0, 1);
            when.clear();
        }
    };
    // Timers are handled between begin and step. One set in "begin" must not fire in the same
    // frame, although its turn is still to come, and one set in "draw" must not come a frame late.
    for (const char* phase : {"begin", "step", "end", "draw"}) {
        CAPTURE(phase);
        when = phase;
        CHECK(world.step_and_listen() == lines{"t begin", "t step", "t end", "t draw"});
        CHECK(world.step_and_listen() == lines{"t begin", "t timer 0", "t step", "t end", "t draw"});
    }

    // Re-armed from its own handler it fires in every frame; stopped in the frame of its setting never.
    when = "timer 0";
    t.set_timer(0, 1);
    world.step();
    // Index 1 is the place right after "t begin". The first firing armed the timer again and
    // cleared `when`, so this second firing is the last.
    CHECK(world.step_and_listen()[1] == "t timer 0");
    t.set_timer(1, 1);
    t.stop_timer(1);
    t.set_timer(2, 1);
    t.set_timer(2, 2);  // setting again replaces
    // Four lines are the four phases without any timer: number 1 was stopped, and number 2 now
    // waits for the frame after.
    CHECK(world.step_and_listen().size() == 4);
    CHECK(world.step_and_listen()[1] == "t timer 2");

    // By instance, then by number, whatever the order of setting.
    world.add("u").set_timer(0, 1);
    t.set_timer(5, 1);
    t.set_timer(4, 1);
    const lines frame = world.step_and_listen();
    // The two begin lines take index 0 and 1. The timer of u was set first but comes last, because
    // u is younger than t.
    CHECK(lines(frame.begin() + 2, frame.begin() + 5) == lines{"t timer 4", "t timer 5", "u timer 0"});
}

TEST_CASE("asleep nothing happens, and timers stand still")
{
    talking_world world;
    talker& sleeper = world.add("sleeper");
    const handle<talker> held = sleeper;
    sleeper.set_timer(0, 3);
    sleeper.set_velocity({1, 0});
    world.step();  // two frames left
    sleep(sleeper);
    CHECK(!exists(sleeper));
    CHECK(!is_gone(sleeper.id()));
    CHECK(!exists(talker_kind));
    // Plain questions such as exists() and count() pass over sleepers; they have to be asked for
    // with who::asleep_too. A handle tells the two apart with active() and living().
    CHECK(count(talker_kind, who::asleep_too) == 1);
    CHECK(!held.active());
    CHECK(held.living()->name == "sleeper");  // fields stay open
    sleeper.set_timer(1, 2);                  // from outside: stands still as well
    CHECK(world.step_and_listen().empty());
    world.step(20);
    CHECK(sleeper.timer_left(0) == 2);
    CHECK(sleeper.x() == 1);

    wake(sleeper);
    CHECK(world.step_and_listen() == lines{"sleeper begin", "sleeper step", "sleeper end", "sleeper draw"});
    const lines due = world.step_and_listen();
    // Timer 0 had two frames left and timer 1 was set to 2 during sleep, so both fire in the
    // second waking frame, by number.
    CHECK(lines(due.begin() + 1, due.begin() + 3) == lines{"sleeper timer 0", "sleeper timer 1"});
    // One move before the sleep and two after it; the 21 frames asleep added nothing.
    CHECK(sleeper.x() == 3);

    // Asleep and awake again between two phases: nothing doubles.
    sleep_all();
    wake_all();
    CHECK(world.step_and_listen().size() == 4);
    CHECK(count(talker_kind) == 1);

    sleep(sleeper);
    said.clear();
    destroy(sleeper);  // like any other
    CHECK(said == lines{"sleeper destroy", "sleeper clean"});
}

TEST_CASE("rooms change at the end of the frame, in order")
{
    talking_world world;
    room_plan next{.name = "next", .width = 1000, .height = 800};
    const auto name = make_ref<record>();
    name->set("name", "placed");
    next.placed.push_back({"talker", 10, 20, {}, name});
    next.on_create = [] { said.push_back("room code"); };
    add_room(next);
    world.add("goes");
    world.add("stays").persistent = true;
    talker& sleeper = world.add("sleeper");
    sleep(sleeper);
    create_layer("old", 3);
    talker::act = [](talker& self, const std::string& what) {
        if (self.name == "goes" && what == "end") {
            go_to_room("test");
            go_to_room("next");   // the last request wins
            self.say("goes on");  // and the code after it still runs
        }
    };
    const lines frame = world.step_and_listen();
    // The first four lines are begin and step of "goes" and "stays". Leaving with the room runs
    // clean-up without the destroy handler, for the sleeper as well, which hears no room end. The
    // placed instances exist before the room code runs, and the persistent one hears of the start
    // last. This frame has no draw lines.
    CHECK(lines(frame.begin() + 4, frame.end())
        == lines{"goes end", "goes goes on", "stays end", "goes room end", "stays room end", "goes clean", "sleeper clean",
            "placed create", "room code", "stays room start"});
    CHECK(current_room_name() == "next");
    CHECK(room_width() == 1000);
    CHECK(!layer_exists("old"));
    CHECK(count(talker_kind, who::asleep_too) == 2);

    // The first talker is "stays", being older than "placed". The restart is only a request until
    // the step carries it out, and then leaves just a newly placed instance.
    static_cast<talker*>(first(talker_kind))->persistent = false;  // switched off, it goes with the room
    talker::act = nullptr;
    restart_room();
    world.step();
    CHECK(count(talker_kind) == 1);
    CHECK(static_cast<talker*>(first(talker_kind))->name == "placed");
}

namespace {
class counter : public instance {
public:
    std::int64_t played_ms = 0;
    std::uint32_t word = 0;
    std::uint8_t share = 0;
    static void list_fields(field_table& fields)
    {
        fields.add("played_ms", &counter::played_ms);
        fields.add("word", &counter::word);
        fields.add("share", &counter::share);
    }
};
}

TEST_CASE("whole fields take what fits into them and stop at their ends")
{
    test_world world({{.name = "counter", .behaviour = class_of<counter>}});
    counter& c = create_as<counter>(kind_by_name("counter"), {});
    set_field(c, key("played_ms"), 5e12);
    CHECK(c.played_ms == 5'000'000'000'000);
    set_field(c, key("word"), 4294967295.0);
    CHECK(c.word == 4294967295u);
    // Clamped and not wrapped: cutting 300 down to 8 bits would give 44, and -3 would give 253.
    set_field(c, key("share"), 300.9);
    CHECK(c.share == 255);
    set_field(c, key("share"), -3);
    CHECK(c.share == 0);
    // Beyond the 64-bit range, where a plain conversion from double is undefined in C++, so the
    // value has to be limited first.
    set_field(c, key("played_ms"), 1e300);
    CHECK(c.played_ms > 9'000'000'000'000'000'000);
}

TEST_CASE("rooms may send on to the next at once, but not in a circle")
{
    talking_world world;
    add_room({.name = "door", .on_create = [] { go_to_room("hall"); }});
    add_room({.name = "hall"});
    // This room asks for itself whenever it is created. The step has to give up with an error
    // instead of changing rooms forever.
    add_room({.name = "circle", .on_create = restart_room});
    go_to_room("door");
    world.step();
    CHECK(current_room_name() == "hall");
    go_to_room("circle");
    set_log_echo(false);
    CHECK_THROWS_AS(world.step(), fatal_error);
    set_log_echo(true);
}

TEST_CASE("fields by name: typed members first, unknown names are kept")
{
    talking_world world;
    talker& t = world.add("t");
    // `name` is listed by talker and `x` belongs to the instance itself, while `mood` is known to
    // neither and exists only once it has been set.
    const key name("name"), mood("mood"), x("x");
    set_field(t, name, "new");
    CHECK(t.name == "new");
    set_field(t, x, 5);
    CHECK(t.x() == 5);
    CHECK(!has_field(t, mood));
    CHECK(get_field(t, mood).is_undefined());
    set_field(t, mood, value());
    CHECK(has_field(t, mood));                                // holding undefined differs from being absent
    CHECK(get_field(t, key("sprite_index")).number() == -1);  // no sprite, as scripts see it
    destroy(t);
    CHECK(!has_field(t, name));
    // Writing to a destroyed instance raises no error and has no effect; reading gives undefined.
    set_field(t, name, "ghost");
    CHECK(get_field(t, name).is_undefined());
}

TEST_CASE("a machine that draws slowly shows fewer pictures of a game that keeps its speed")
{
    using std::chrono::milliseconds;
    using std::chrono::microseconds;
    // Full speed is 600 frames of 16,667 microseconds, so 10 s. Drawing for 22 ms fits if two
    // frames in three are shown: 400 x 22 ms + 600 x 1 ms = 9.4 s. At 200 ms even one in four is
    // too much: 150 x 200 ms + 600 x 1 ms = 30.6 s.
    struct {
        microseconds drawing, work;
        int pictures;  // at least, of 600 frames
        double seconds;
    } const machines[] = {
        {microseconds(16'950), microseconds(0), 600, 10.2},  // waits for a display of 59 Hz
        {milliseconds(22), milliseconds(1), 400, 10}, {milliseconds(45), milliseconds(1), 200, 10},
        {milliseconds(9), milliseconds(10), 400, 10},     // only both together take too long
        {milliseconds(200), milliseconds(1), 150, 30.5},  // one in four is shown, whatever it takes
        {milliseconds(2), milliseconds(100), 600, 61.2},  // without a picture it would hardly be quicker
    };
    for (const auto& machine : machines) {
        // Time moves only by the additions below, so the result doesn't depend on the machine that
        // runs the test.
        const pace::clock::time_point start;
        pace::clock::time_point now = start;
        pace keeper(now);
        int pictures = 0;
        for (int frame = 0; frame < 600; ++frame) {
            const microseconds drawing = keeper.shows_next() ? machine.drawing : microseconds(0);
            pictures += keeper.shows_next();
            now += machine.work + drawing;
            // next() gives the time at which the next frame is due and settles whether that one is
            // shown, so both calls of shows_next() have to come before it. A frame that is already
            // late starts at once, as time can't go back.
            now = std::max(now, keeper.next(now, drawing, microseconds(16'667)));
        }
        CAPTURE(machine.drawing.count());
        CHECK(pictures >= machine.pictures);
        CHECK(std::chrono::duration<double>(now - start).count() == doctest::Approx(machine.seconds).epsilon(0.03));
    }
}
