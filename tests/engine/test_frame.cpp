#include "engine/test_world.h"

#include <doctest/doctest.h>

#include <string>
#include <vector>

namespace {
std::vector<std::string> said;                     // what the instances of a test did, in order

void say(const std::string& what) { said.push_back(what); }

class talker : public instance {
public:
    std::string name = "talker";
    void on_create() override { say(name + " create"); }
    void on_begin_step() override { say(name + " begin"); }
    void on_step() override { say(name + " step"); }
    void on_end_step() override { say(name + " end"); }
    void on_draw() override { say(name + " draw"); }
    void on_destroy() override { say(name + " destroy"); }
    void on_clean_up() override { say(name + " clean"); }
    static void list_fields(field_table& fields) { fields.add("name", &talker::name); }
};

// Creates, in its step, one more that steps.
class mother : public instance {
public:
    void on_step() override
    {
        if (!child)
            child = create(kind_by_name("talker"), 0, 0);
        say("mother step");
    }
    handle<> child;
};

const kind_row rows[] = {{.name = "talker", .behaviour = class_of<talker>}, {.name = "mother", .behaviour = class_of<mother>}};

struct talking_world : test_world {
    talking_world() : test_world({rows[0], rows[1]}) { said.clear(); }
};
}

TEST_CASE("a new instance takes part from the next phase on")
{
    talking_world world;
    create(kind_by_name("mother"), 0, 0);
    world.step();
    CHECK(said == std::vector<std::string>{"talker create", "mother step", "talker end", "talker draw"});
}
