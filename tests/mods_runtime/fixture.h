/*
 * Lets the mod tests look at what a load or a script left behind: variables of an init script, the
 * crash report and the error windows.
 */
#pragma once

#include "modder.h"

#include "core/files.h"
#include "engine/system/system.h"
#include "mods/mod_data.h"
#include "script/script.h"

#include <doctest/doctest.h>

#include <algorithm>

// A variable of the mod's init script.
inline value variable(std::string_view mod, std::string_view name)
{
    return static_cast<script_function&>(*mods_find(mod)->init).file().variables()->get(name);
}

// Gives the first report that the folder listing has, or an empty text if none was written.
inline std::string crash_report(const modder& mods)
{
    for (const std::string& name : list_folder(mods.folder()).files)
        if (name.starts_with("CrashReport_"))
            return *read_file(mods.folder() + name);
    return "";
}

inline int windows_shown() { return int(std::ranges::count(shown_texts(), shown_text::kind::error, &shown_text::what)); }
inline doctest::String shown(const std::string& text) { return text.c_str(); }
