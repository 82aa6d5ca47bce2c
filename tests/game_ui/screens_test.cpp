// Every screen of the game, looked at as a whole.

#include "game_ui/game_screens.h"

#include "core/find.h"
#include "core/text.h"
#include "script/parser.h"

#include <map>

namespace {

// The names in screens. Whatever a screen gives a content to, becomes a member of its elements.
struct screen_names {
    struct use {
        std::string name, place;
    };
    std::vector<use> read, written;
    std::map<std::string, int> mentions;  // of any word, as a text may name a member too
    std::vector<const ui_class*> boxes;

    void collect(const syntax_node& node, const std::string& path)
    {
        const use here{std::string(node.content.text()), path + ":" + std::to_string(node.place.line)};
        if (node.kind == syntax::name)
            read.push_back(here);
        ++mentions[here.name];
        if (node.kind == syntax::build && node.parts[0]->kind == syntax::name)
            if (const ui_class* box = uiFindBoxType(node.parts[0]->content.text()))
                boxes.push_back(box);
        if (node.kind == syntax::assign) {
            const syntax_node& target = *node.parts[0];
            const bool is_member = target.kind == syntax::index;
            if (!is_member || target.parts[0]->content.text() != "data")  // what lies there may be for the game
                written.push_back({std::string((is_member ? *target.parts[1] : target).content.text()), here.place});
        }
        for (const syntax_node* part : node.parts)
            if (part)
                collect(*part, path);
    }
    bool is_written(const std::string& name) const { return contains(written, name, &use::name); }
    bool is_only_written(const std::string& name) const
    {
        return std::ranges::count(written, name, &use::name) == mentions.at(name);
    }
};

}

TEST_CASE_FIXTURE(game_screens, "screens: every name is a function, a constant or a member of some element")
{
    set_file_root(file_root::working, SOURCE_ROOT "/content");
    screen_names names;
    for (const std::string& path : ui_list_screens()) {
        const std::string text = read_file(file_root_path(file_root::working) + path).value_or("");
        names.collect(*script_parse(skip_byte_order_mark(text), screen_dialect)->file, path);
    }

    const auto is_exposed = [&](const std::string& name) {
        return uiScriptGetEnvironment().find(key(name)) || std::ranges::any_of(names.boxes, [&](const ui_class* box) {
            return box->find(key(name)) || box->find_method(key(name));
        });
    };
    std::string unknown;
    for (const auto& [name, place] : names.read)
        if (!is_exposed(name) && !names.is_written(name))
            unknown += place + ": " + name + "\n";
    for (const auto& [name, place] : names.written)
        if (!is_exposed(name) && names.is_only_written(name))
            unknown += place + ": nothing reads " + name + "\n";
    CHECK(unknown == "");
}

TEST_CASE_FIXTURE(game_screens, "the first screens of the pages can be clicked, and closed with Escape")
{
    const auto first_code_of = [](const std::string& page) {
        return split(read_file(SOURCE_ROOT "/docs/" + page).value_or(""), "```").at(1);
    };
    const auto click = [&](const ui_element& button) {
        point_at(button->world.centre().x, button->world.centre().y);
        press(buttons::left);
        step();
    };
    const uiClassRoot& greeting = open(first_code_of("scripting.md"));
    step();
    const ui_element hello = greeting.children().at(0);
    click(hello);
    CHECK(hello->Get(key("label")).text() == "Clicked");
    press(keys::escape);
    CHECK_FALSE(uiDefaultOnion().HasInputReceiver());

    open(first_code_of("screens.md"));
    step();
    press(keys::escape);
    CHECK_FALSE(uiDefaultOnion().HasInputReceiver());

    const uiClassRoot& offer = open(first_code_of("screens.md"));
    step();
    click(offer.children().at(0)->children().at(1));
    CHECK(uiGetData().get(key("torch")).truthy());
    CHECK_FALSE(uiDefaultOnion().HasInputReceiver());
}
