#pragma once
// The record of each known mod, and the current mod, whose code is running. Every function of the API acts for the current mod.

#include "core/value.h"
#include "engine/graphics/sprites.h"
#include "mods/mod_events.h"

#include <array>
#include <map>
#include <optional>
#include <string>
#include <vector>

struct ModData final : counted {
    ModData(std::string name, std::string folder) : mod_name(std::move(name)), file_path(std::move(folder)) {}

    std::string mod_name;   // that of a workshop mod may be any text, so no path may be made from it
    std::string file_path;  // its folder, without a separator at the end
    std::vector<std::string> files, scripts_to_compile;
    std::map<std::string, ref<function>, std::less<>> scripts;  // by their paths inside the folder
    std::map<std::string, sprite_id, std::less<>> sprites;
    // Loaded files, by mods_source_of. They stay here when the name in `sprites` or `sounds` stands for a newer file.
    std::map<std::string, sprite_id, std::less<>> loaded_sprites;
    std::map<std::string, asset_id, std::less<>> sounds;
    std::map<std::string, asset_id, std::less<>> loaded_sounds;
    bool compiled = false, failed_to_compile = false, enabled = true;
    std::optional<std::string> compile_error;
    ref<function> init;
    std::array<ref<function>, std::size(mod_event_names)> event_functions;
};

// A function that a mod gave the game to call later, and the mod for which it runs.
struct mod_callback {
    ref<function> func;
    ref<ModData> context;
};

struct known_mods {
    std::map<std::string, ref<ModData>, std::less<>> Mods_Data;
    std::vector<std::string> Mods_Data_Array;  // all mods, in the order in which they get events
    std::vector<std::string> Mods_Order, Mods_Off;
    std::map<std::string, ref<function>, std::less<>> Mods_Scripts;  // functions that all mods can call
    std::map<std::string, mod_callback, std::less<>> Mods_Rooms;
    std::string room_to_load;             // its function runs when the empty room for mods starts
    bool Mods_Failed_To_Compile = false;  // an init script failed in this load
    bool Mods_Is_Dirty = true;            // a workshop item was installed since the last load
};
known_mods& mods_known();
ModData* mods_find(std::string_view name);  // null for an unknown one
void mods_note_event_functions();           // has to be called after a change of any mod's `event_functions`

ModData* mods_current();  // null outside the code of mods
std::string_view mods_current_name();
std::string_view mods_current_file();

// Makes a mod the current one while an object of this class exists. Error windows name the running code by the label, whose
// text must exist as long.
class current_mod_scope {
public:
    current_mod_scope(ModData* mod, std::string_view label);
    ~current_mod_scope();
    current_mod_scope(const current_mod_scope&) = delete;
    current_mod_scope& operator=(const current_mod_scope&) = delete;

private:
    ref<ModData> mod_before_;
    std::string_view label_before_;
};

// Returns the full path of a file of the current mod. Nothing when the file is missing, or lies outside the mod's folder. The
// target of a link counts.
std::optional<std::string> mods_resolve_file(std::string_view relative);
std::optional<std::string> mods_file_inside(const std::string& mod_folder, std::string_view relative);  // the same for any mod

// Returns a text that changes with the name, the path and the time of the file. With it, a file that a modder has changed is
// loaded again, and any other only once.
std::string mods_source_of(std::string_view name, const std::string& file);

// Returns the function that a mod has given. For any other value, returns one that raises an error when called.
ref<function> mods_as_function(const value& given);

// Runs a callback with its mod as the current one. It throws nothing: when the callback fails, the result is the error's text.
std::optional<std::string> mods_run(
    const mod_callback& code, std::string_view label, arguments given = {}, const value& self = {});
