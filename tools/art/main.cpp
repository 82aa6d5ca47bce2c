// Draws every picture of the game.
//
//   make_art SOURCES OUT                       draws all, unless OUT was made from the same sources
//   make_art SOURCES --look FOLDER [SUBJECT]   writes contact sheets and the palette, of one subject or of all
//   make_art SOURCES --scenes FOLDER           writes scenes put together from all of them
//   make_art SOURCES --missing                 names everything that nothing draws

#include "binder.h"
#include "look.h"
#include "scenes.h"
#include "subjects.h"

#include "core/data_formats.h"
#include "core/files.h"

#include <fmt/format.h>

#include <chrono>
#include <exception>

namespace {

// Folds a folder into one digest, its subfolders by recursion. Names go in as well as contents, so
// renaming a file changes it, while a new date alone does not. A file that can't be read counts as
// empty. The order is that of list_folder.
std::string digest_of(const std::string& folder)
{
    const folder_list list = list_folder(folder);
    std::string all;
    for (const std::string& file : list.files)
        all += file + md5(read_file(folder + "/" + file).value_or(""));
    for (const std::string& below : list.folders)
        all += below + digest_of(folder + "/" + below);
    return md5(all);
}

// The plan lies outside the sources, two folders up. Without it the text is empty.
std::string hub_plan(const std::string& sources) { return read_file(sources + "/../../content/rooms/hub.txt").value_or(""); }

// Every subject draws, even if one alone is wanted: only goes no further than finish(). The plan
// has to be set before the first subject draws, and the name before each one, as both are handed
// over through the album.
album draw_all(const std::string& sources, std::string_view only = {})
{
    album art(sources + "/names");
    art.hub_plan = hub_plan(sources);
    for (const subject& s : subjects()) {
        art.current_subject = s.name;
        s.draw(art);
    }
    art.finish(only);
    return art;
}

void report(const album& art, bool by_name)
{
    std::map<std::string, int> by_group;
    int stand_ins = 0;
    for (const auto& [name, s] : art.sheets())
        if (s.stand_in && s.same_as.empty()) {
            ++stand_ins;
            ++by_group[s.group];
            if (by_name)
                fmt::print("{}\n", name);
        }
    fmt::print("art: {} sprites, {} of them stand-ins", art.sheets().size(), stand_ins);
    const char* separator = ": ";
    for (const auto& [group, count] : by_group) {
        fmt::print("{}{} {}", separator, group, count);
        separator = ", ";
    }
    fmt::print("{}\n", stand_ins && !by_name ? " (make_art --missing names them)" : "");
}

void make(const std::string& sources, const std::string& out)
{
    // The plan is hashed apart, since the digest of the folder doesn't reach it. The digest is
    // taken before drawing: a source changed meanwhile leaves an old stamp, and the next run draws
    // again.
    const std::string digest = digest_of(sources) + md5(hub_plan(sources)), stamp = out + "/made_from";
    // Without a stamp there is nothing to compare, which counts as different, so a first run goes
    // on.
    if (read_file(stamp) == digest && file_exists(out + "/sprites.json"))
        return;
    const auto start = std::chrono::steady_clock::now();
    const album art = draw_all(sources);  // a mistake in a picture leaves the old ones in place
    // The whole folder goes, with the old stamp, so nothing else can be kept there.
    delete_folder(out);
    create_folder(out);
    bind(art, out);
    // Written after everything is bound: if binding throws, there is no stamp, and the next run
    // starts afresh.
    write_file(stamp, digest);
    report(art, false);
    fmt::print("art: drawn in {:.1f} s\n", std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
}

}

int main(int count, char** words)
{
    const std::vector<std::string> arguments(words + 1, words + count);
    try {
        // The order of the tests matters: --missing comes with two arguments, as does the plain
        // call, and must be asked first.
        if (arguments.size() >= 3 && arguments[1] == "--look") {
            create_folder(arguments[2]);
            // The palette needs no subject, so it is there even if drawing fails afterwards.
            write_palette(arguments[2] + "/palette.png");
            const std::string only = arguments.size() > 3 ? arguments[3] : "";
            write_contact_sheets(draw_all(arguments[0], only), arguments[2], only);
        } else if (arguments.size() == 3 && arguments[1] == "--scenes") {
            create_folder(arguments[2]);
            write_scenes(draw_all(arguments[0]), arguments[2]);
        } else if (arguments.size() == 2 && arguments[1] == "--missing")
            report(draw_all(arguments[0]), true);
        else if (arguments.size() == 2)
            make(arguments[0], arguments[1]);
        else {
            fmt::print(stderr, "make_art SOURCES OUT | --look FOLDER [SUBJECT] | --scenes FOLDER | --missing\n");
            // 2 stands for a wrong call, 1 for a failure while working.
            return 2;
        }
    } catch (const std::exception& failure) {
        fmt::print(stderr, "make_art: {}\n", failure.what());
        return 1;
    }
}
