// Every screen of the game, looked at as a whole.

#include "game_ui/game_screens.h"

#include "script/parser.h"

#include <set>

namespace {

// The bare names of a screen: those that it gives a content to become members of its elements, the others have to be there.
struct screen_names {
    struct use {
        std::string name, place;
    };
    std::vector<use> read;
    std::set<std::string> written;
    std::vector<const ui_class*> boxes;

    void collect(const syntax_node& node, const std::string& path)
    {
        if (node.kind == syntax::name)
            read.push_back({std::string(node.content.text()), path + ":" + std::to_string(node.place.line)});
        if (node.kind == syntax::build && node.parts[0]->kind == syntax::name)
            if (const ui_class* box = uiFindBoxType(node.parts[0]->content.text()))
                boxes.push_back(box);
        if (node.kind == syntax::assign) {
            const syntax_node& target = *node.parts[0];
            written.insert(std::string((target.kind == syntax::index ? *target.parts[1] : target).content.text()));
        }
        for (const syntax_node* part : node.parts)
            if (part)
                collect(*part, path);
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

    std::string unknown;
    for (const auto& [name, place] : names.read) {
        const bool known = names.written.contains(name) || uiScriptGetEnvironment().find(key(name))
            || std::ranges::any_of(
                names.boxes, [&](const ui_class* box) { return box->find(key(name)) || box->find_method(key(name)); });
        if (!known)
            unknown += place + ": " + name + "\n";
    }
    CHECK(unknown == "");
}
