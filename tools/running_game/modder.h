#pragma once
// Somebody who writes mods: a working folder of its own with the game's content and a "Mods" folder. Make it before the game.
//
//     modder mods;
//     mods.add("rifle", R"(WeaponCopy("my_akm", "akm"))");
//     scene room("P");                                    // loads the mods as it starts
//     CHECK(mods.eval(R"(ItemExists("my_akm"))", "rifle").truthy());
//     CHECK(mods.errors() == "");

#include "core/value.h"

#include <set>
#include <string>

class modder {
public:
    modder();  // with one empty mod, "test"
    ~modder();
    modder(const modder&) = delete;

    void add(const std::string& mod, const std::string& init_script);
    void write(const std::string& mod, const std::string& file, std::string_view content);  // makes the folders on its way
    void copy(const std::string& from);                                                     // a mod's folder, under its name
    void switch_mod(const std::string& mod, bool on);                                       // from the next load on

    void load();  // as the manager's refresh does, so in the menu only: see scene::begin_anew for the way back

    // Runs a piece of script as code of that mod, and gives the value of its last statement. An error is reported and gives
    // undefined, but leaves the mod unmarked. File variables don't outlive the call.
    value eval(std::string_view script, const std::string& mod = "test");

    // The errors that were reported since the last call, a line each; also
    // the faults of files and init scripts, which have no window.
    std::string errors();

    const std::string& folder() const { return folder_; }  // the working folder; ends with "/"
    std::string folder_of(const std::string& mod) const { return folder_ + "Mods/" + mod; }

private:
    std::string folder_, folder_before_, errors_;
    std::set<std::string> faults_told_;
};
