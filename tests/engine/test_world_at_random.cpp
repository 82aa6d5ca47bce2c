// Whatever happens to instances in whatever order, lists and queries agree with a plain list of what should be there.

#include "engine/test_shapes.h"

#include "core/random.h"

#include <doctest/doctest.h>

#include <algorithm>
#include <vector>

namespace {
// What the plain list knows of one living instance. It holds no position, sprite or scale: compare
// reads those from the instance, so steps may move things without telling the list.
struct expected {
    instance_id id;
    kind_id kind;
    bool asleep = false, persistent = false;
};

// Does random things to itself and others in its step, as the game does.
class busy : public instance {
public:
    // Must be set before the first step of any busy instance. It points to the crowd's own source,
    // so both draw from one sequence.
    static inline random_source* dice = nullptr;
    void on_step() override { move_by(dice->real(-20, 20), dice->real(-20, 20)); }
};

// Does each thing twice, once to the world and once to a plain list, and then compares the two.
class crowd {
public:
    // Looks up "busy" by name, so that kind has to be added before a crowd is made.
    crowd() : kinds_{wall, corner_wall, body, small_body, marker, kind_by_name("busy")} {}

    void act()
    {
        // In the cases for destroying, sleeping and waking this only tells whether there is
        // anyone; they pick again for themselves. Position, scale and sprite are changed on this
        // one.
        instance* someone = all_.empty() ? nullptr : find_instance(pick().id);
        // Three numbers in ten add and one destroys, so at six acts a frame the crowd grows by 1.2
        // on average (1.8 made, 0.6 gone) until the room changes.
        switch (random.whole(0, 9)) {
        case 0:
        case 1:
        case 2: add(); break;
        case 3:
            if (someone)
                destroy(pick_and_forget());
            break;
        case 4:
            if (someone) {
                expected& e = pick();
                sleep(e.id);
                e.asleep = true;
            }
            break;
        case 5:
            if (someone) {
                expected& e = pick();
                wake(e.id);
                e.asleep = false;
            }
            break;
        case 6:
            if (someone)
                someone->set_position(place());
            break;
        case 7:
            if (someone)
                someone->set_scale(random.real(0.5, 4), random.real(-4, 4));
            break;
        case 8:
            if (someone)
                someone->set_sprite(random.chance(50) ? sprite_id("s_corner") : no_sprite);
            break;
        case 9: cull(); break;
        }
    }
    // The list is cut at once, but the world has to step before the two are compared.
    void change_room()
    {
        restart_room();
        std::erase_if(all_, [](const expected& e) { return !e.persistent; });
    }
    // Checks lists and counts for each kind, then one query along a segment and one in a
    // rectangle, at a random place of up to 200 x 200.
    void compare()
    {
        for (const kind_id kind : kinds_) {
            std::vector<std::uint64_t> awake, listed;
            int living = 0;
            for (const expected& e : all_)
                if (is_a(e.kind, kind)) {
                    ++living;
                    if (!e.asleep)
                        awake.push_back(e.id.id);
                }
            for (const instance& i : each(kind))
                listed.push_back(i.id().id);
            // Compares the order as well: the older come first in both.
            REQUIRE(listed == awake);
            REQUIRE(count(kind, who::asleep_too) == living);
            REQUIRE(count(kind) == int(awake.size()));
        }
        const point p = place();
        const rectangle area{p.x, p.y, p.x + random.real(200), p.y + random.real(200)};
        const kind_filter asked{wall, body};
        std::size_t touched = 0, inside = 0;
        for (const expected& e : all_) {
            const instance& i = *find_instance(e.id);
            // Sleeping barriers are still found by queries, other sleepers aren't.
            if (!asked.has(e.kind) || (e.asleep && !facts_of(e.kind).barrier))
                continue;
            touched += touches_segment(i, {area.left, area.top}, {area.right, area.bottom});
            // The query takes in the pixels on its right and bottom edges, hence the 1 added: an
            // area from 10 to 20 reaches up to 21.
            inside += i.has_mask() && i.bounding_box().overlaps({area.left, area.top, area.right + 1, area.bottom + 1});
        }
        hits_on_segment({area.left, area.top}, {area.right, area.bottom}, asked, hits_);
        REQUIRE(hits_.size() == touched);
        hits_in_rectangle(area, asked, hits_, {.compare = shapes::boxes});
        REQUIRE(hits_.size() == inside);
    }

    // A fixed seed, so that a failure comes again on the next run.
    random_source random{11};

private:
    // Up to 100 beyond each side of the room, so that places outside it are tried too.
    point place() { return {random.real(-100, 1100), random.real(-100, 1100)}; }
    expected& pick() { return *random.pick(all_); }
    // The list must not be empty. The id is copied first, as erasing ends the entry; erasing in
    // place keeps the others in order of age.
    instance_id pick_and_forget()
    {
        const auto which = all_.begin() + random.whole(0, std::int64_t(all_.size()) - 1);
        const instance_id id = which->id;
        all_.erase(which);
        return id;
    }
    void add()
    {
        const kind_id kind = *random.pick(kinds_);
        const point p = place();
        instance& made = create(kind, p);
        made.persistent = random.chance(20);
        all_.push_back({made.id(), kind, false, made.persistent});
    }
    void cull()
    {
        const point p = place();
        const rectangle area{p.x, p.y, p.x + 500, p.y + 400};
        sleep_outside(area);
        wake_inside(area);
        for (expected& e : all_) {
            const instance& i = *find_instance(e.id);
            // Asks the instance and not its kind, since a changed sprite may have given or taken
            // its mask. The state before doesn't matter: after both calls the area alone decides.
            e.asleep = i.has_mask() ? !i.bounding_box().overlaps(area) : !area.contains(i.position());
        }
    }

    std::vector<kind_id> kinds_;
    std::vector<expected> all_;  // the older first
    hit_list hits_;
};
}

TEST_CASE("lists and queries agree with what happened")
{
    shape_world world(1000, 1000);
    const kind_row row{.name = "busy", .parent = "body", .behaviour = class_of<busy>};
    add_kinds({&row, 1});
    crowd people;
    busy::dice = &people.random;
    for (int frame = 0; frame < 1500; ++frame) {
        for (int i = 0; i < 6; ++i)
            people.act();
        // Compared both before and after the step, which tells trouble from acts between frames
        // apart from trouble caused by the step.
        people.compare();
        if (people.random.chance(0.5))
            people.change_room();
        world.step();
        people.compare();
    }
}
