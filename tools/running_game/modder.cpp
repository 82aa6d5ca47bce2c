/*
 * Gives mods a temporary working folder in which the game's content is linked, and collects the
 * errors they cause. The constructor builds the folder, points the working root at it and starts
 * listening; the destructor undoes all three. Files written through add(), write() or copy() take
 * effect with a load. Errors gather in one string, from the listener, from eval() and from the
 * mods' compile faults, until errors() hands it over.
 */
#include "modder.h"

#include "core/files.h"
#include "core/log.h"
#include "mods/load_order.h"
#include "mods/mod_data.h"
#include "mods/mod_errors.h"
#include "mods/mod_runtime.h"
#include "script/script.h"

#include <stdlib.h>

#include <filesystem>

namespace fs = std::filesystem;

namespace {

// What a developer's own runs leave in the content folder.
bool is_left_by_mods(const std::string& name)
{
    return name == "Mods" || name.starts_with("mods_") || name.starts_with("installed_mods") || name.starts_with("CrashReport_");
}

}

modder::modder() : folder_before_(file_root_path(file_root::working))
{
    // mkdtemp() replaces the six X's in place and makes the folder. The closing slash is needed
    // because paths are made by plain joining.
    folder_ = (fs::temp_directory_path() / "morvast_mods_XXXXXX").string();
    folder_ = std::string(mkdtemp(folder_.data())) + "/";
    for (const fs::directory_entry& entry : fs::directory_iterator(fs::absolute(folder_before_ + ".")))
        if (const std::string name = entry.path().filename().string(); !is_left_by_mods(name))
            fs::create_symlink(entry.path(), folder_ + name);
    set_file_root(file_root::working, folder_);
    // The listener holds this object's address, so it must be removed before the object goes; that
    // is also why a modder can't be copied.
    set_mod_error_listener([this](const std::string& message) { errors_ += message + "\n"; });
    add("test", "");
}

modder::~modder()
{
    set_mod_error_listener({});
    // The root is turned back before the folder is deleted. remove_all() deletes the links
    // themselves, not the content they point to.
    set_file_root(file_root::working, folder_before_);
    fs::remove_all(folder_);
}

void modder::add(const std::string& mod, const std::string& init_script) { write(mod, "init.script", init_script); }

void modder::write(const std::string& mod, const std::string& file, std::string_view content)
{
    const fs::path path = folder_of(mod) + "/" + file;
    fs::create_directories(path.parent_path());
    write_file(path.string(), content);
}

void modder::copy(const std::string& from)
{
    // canonical() settles the name first: "../rifle/" would otherwise end in an empty one. The
    // "Mods" folder exists by now, as the constructor has added "test".
    fs::copy(from, folder_of(fs::canonical(from).filename().string()), fs::copy_options::recursive);
}

void modder::switch_mod(const std::string& mod, bool on)
{
    const ref<record> flags = mods_enabled_read();
    flags->set(mod, on);
    mods_enabled_write(flags);
}

void modder::load()
{
    // Forgotten here, so that a fault still there after the reload is told again.
    faults_told_.clear();
    mods_reload_gamedata();
}

value modder::eval(std::string_view script, const std::string& name)
{
    const ref<ModData> mod(mods_find(name));
    if (!mod)
        trace_error("The mod \"", name, "\" isn't loaded");
    // Kept and put back after an error, rather than cleared, so that a mod that had already failed
    // to load keeps its own fault.
    const bool had_failed = mod->failed_to_compile;
    const std::optional<std::string> fault_before = mod->compile_error;
    value result;
    // The result is written from inside the call; when the script fails before that, it stays
    // undefined.
    const auto run = make_function("",
        [&](arguments) { return result = script_compile(*script_parse(script, mod_dialect), mods_environment())->call({}, {}); });
    if (const auto error = mods_run({run, mod}, "eval")) {
        errors_ += *error + "\n";
        mod->failed_to_compile = had_failed;
        mod->compile_error = fault_before;
    }
    return result;
}

std::string modder::errors()
{
    for (const auto& [name, mod] : mods_known().Mods_Data) {
        // A fault is added once per load and mod, and not when the listener has already brought
        // the same text. The insertion comes before that search, so such a fault counts as told
        // too.
        const std::string fault = mod->compile_error.value_or("");
        if (!fault.empty() && faults_told_.insert(name + fault).second && errors_.find(fault) == errors_.npos)
            errors_ += "Mod \"" + name + "\" failed: " + fault + "\n";
    }
    return std::exchange(errors_, {});
}
