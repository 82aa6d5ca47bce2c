// export_templates CONTENT            turns the plans in CONTENT/plans into the templates' files and their index
// export_templates CONTENT --check    looks inside those files, and names what would not work in the game

#include "core/files.h"
#include "core/log.h"
#include "game/folders.h"
#include "items/item_definitions.h"
#include "npc/data/npc_database.h"
#include "plan_file.h"
#include "template_check.h"
#include "world/gamedata.h"
#include "world/kind_register.h"
#include "worldgen/templates/template_index.h"

#include <filesystem>
#include <iostream>

namespace {

int check(const std::string& content)
{
    register_gamedata_usages();
    gamedata_load("gamedata_order.json");
    items_load(gamedata("item"));
    npc_data_loaded(gamedata("npc"));
    building_index_load(content + "/template_index.json");
    const std::vector<std::string> findings = check_templates();
    for (const std::string& finding : findings)
        std::cout << finding << '\n';
    std::cout << building_filename_dict().size() << " templates checked, " << findings.size() << " findings\n";
    return !findings.empty();
}

}

// It needs the game's kinds and the sizes of their sprites, and nothing else: no window, no settings, no save.
int main(int count, char** words)
{
    const bool checks = count == 3 && std::string_view(words[2]) == "--check";
    if (count != 2 && !checks) {
        std::cerr << "export_templates CONTENT [--check]\n";
        return 2;
    }
    try {
        const std::string content = std::filesystem::absolute(words[1]);
        set_log_echo(false);
        set_file_root(file_root::working, content);
        if (!load_sprites(content + "/art/sprites.json"))
            trace_error("The art has not been made yet.");
        register_kinds(game_folders());
        if (checks)
            return check(content);
        export_templates(read_plan_folder(content + "/plans"), content);
        std::cout << "Export complete!\n";
        return 0;
    } catch (const fatal_error& error) {
        std::cerr << "error: " << error.what() << '\n';
        return 1;
    }
}
