// make_sounds SOURCES FOLDER [NAME...]
// Makes all sounds of the game and their list, sounds.json, unless SOURCES are the same as last time. With names it makes only
// those whose name begins so, for listening while one works on them; the list stays as it is.

#include "core/data_formats.h"
#include "core/files.h"
#include "core/json.h"
#include "ogg_file.h"
#include "sound_book.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <fstream>
#include <iostream>
#include <set>
#include <stdexcept>
#include <thread>

namespace {

constexpr double ceiling = 0.57;  // the encoder overshoots a little: -3 dB in the end

sound_book all_sounds()
{
    sound_book book;
    // The order only decides the order of the work. Each sound is seeded by its name, so adding or
    // moving a group leaves the others as they were.
    for (const auto add : {add_music, add_ambience, add_weather, add_shots, add_explosions, add_animals, add_things, add_body,
             add_gun_handling, add_impacts, add_steps, add_interface})
        add(book);
    return book;
}

// Peaks above the knee bend towards the ceiling.
float limited(double sample)
{
    constexpr double knee = 0.45;
    const double size = std::abs(sample);
    if (size <= knee)
        return float(sample);
    // What is over the knee goes through tanh, scaled to the 0.12 between knee and ceiling. It
    // leaves the knee with slope 1, so there is no kink, and never passes the ceiling: 0.57
    // becomes about 0.541, 1.0 about 0.57. copysign gives the sign back.
    return float(std::copysign(knee + (ceiling - knee) * std::tanh((size - knee) / (ceiling - knee)), sample));
}

void set_level(recording& sound, double loudness)
{
    // The louder side sets one gain for both, so the balance between left and right stays.
    const double average = std::max(sound.left.average_level(), sound.right.average_level());
    if (average <= 0)
        return;  // meant to be silent
    // From decibels to a factor: -20 means an average of 0.1, so a sound that averages 0.05 is
    // doubled. Bent peaks can leave the result a little below that.
    const double gain = std::pow(10, loudness / 20) / average;
    for (wave* side : {&sound.left, &sound.right})
        for (float& sample : *side)
            sample = limited(sample * gain);
}

std::string file_of(const sound_recipe& recipe) { return recipe.name + ".ogg"; }

std::uint32_t seed_of(const std::string& name)
{
    // An FNV-1a hash, which relies on unsigned overflow wrapping round. It depends on the name
    // alone, so a sound comes out the same whichever thread makes it and whatever is made beside
    // it.
    std::uint32_t seed = 2166136261u;
    for (const unsigned char c : name)
        seed = (seed ^ c) * 16777619u;
    return seed;
}

// The sound's length in seconds.
double make_one(const sound_recipe& recipe, const std::string& folder)
{
    random_source random(seed_of(recipe.name));
    recording sound = recipe.make(random);
    if (sound.left.size() == 0 || (sound.stereo() && sound.left.size() != sound.right.size()))
        throw std::runtime_error("it is empty, or its sides differ in length");
    set_level(sound, recipe.loudness);

    const std::string bytes = write_ogg(sound);
    if (!std::ofstream(folder + "/" + file_of(recipe), std::ios::binary).write(bytes.data(), std::streamsize(bytes.size())))
        throw std::runtime_error("its file can't be written");
    return sound.left.seconds();
}

// Their lengths, in the order of the book; throws when one fails.
std::vector<double> make_all(const std::vector<sound_recipe>& recipes, const std::string& folder)
{
    std::vector<double> lengths(recipes.size());
    std::vector<std::string> errors(recipes.size());
    // Hands every index to exactly one worker, so each writes only its own slots in lengths and
    // errors and no lock is needed. Recipes run side by side and must not change anything they
    // share.
    std::atomic<std::size_t> next = 0;
    const auto work = [&] {
        for (std::size_t i = next++; i < recipes.size(); i = next++) {
            try {
                lengths[i] = make_one(recipes[i], folder);
            } catch (const std::exception& e) {
                // An exception that left the thread would end the program. Kept here, it lets the
                // other sounds finish, and all failures are reported together.
                errors[i] = recipes[i].name + ": " + e.what() + '\n';
            }
        }
    };
    // hardware_concurrency may return 0 when it doesn't know, and without a worker nothing would
    // be made.
    std::vector<std::jthread> workers(std::max(1u, std::thread::hardware_concurrency()));
    for (std::jthread& worker : workers)
        worker = std::jthread(work);
    // Only after the joins may errors and lengths be read.
    for (std::jthread& worker : workers)
        worker.join();

    std::string all;
    for (const std::string& error : errors)
        all += error;
    if (!all.empty())
        throw std::runtime_error(all);
    return lengths;
}

std::string digest_of(const std::string& sources)
{
    std::string all;
    // The name goes in with the contents, so renaming a file counts as a change too.
    for (const std::string& file : list_folder(sources).files)
        all += file + '\n' + read_file(sources + "/" + file).value_or("") + '\n';
    return md5(all);
}

void delete_old_sounds(const std::string& folder, const std::vector<sound_recipe>& recipes)
{
    std::set<std::string> wanted;
    for (const sound_recipe& recipe : recipes)
        wanted.insert(file_of(recipe));
    // Needs the full list of recipes: with a shortened one it would delete good sounds. Files
    // other than .ogg stay.
    for (const std::string& file : list_folder(folder).files)
        if (file.ends_with(".ogg") && !wanted.contains(file))
            delete_file(folder + "/" + file);
}

void make(const std::string& sources, const std::string& folder, const std::vector<std::string>& names)
{
    const std::string list = folder + "/sounds.json", mark = folder + "/.sources", digest = digest_of(sources);
    std::vector<sound_recipe> recipes = all_sounds().recipes();
    create_folder(folder);
    if (!names.empty()) {
        // Keeps a recipe if any of the names begins it: "snd_ui" keeps snd_ui_pda_click and
        // snd_ui_pop_up_text.
        std::erase_if(recipes, [&](const sound_recipe& recipe) {
            return std::none_of(
                names.begin(), names.end(), [&](const std::string& name) { return recipe.name.starts_with(name); });
        });
        make_all(recipes, folder);
        return;
    }
    if (const auto old = read_file(list); old && read_file(mark) == digest) {
        write_file(list, *old);  // newer than the program, or the build asks again
        return;
    }

    // The mark goes first and comes back last. If a run fails in between, there is no mark to
    // match, and the next one makes everything again.
    delete_file(mark);
    const std::vector<double> lengths = make_all(recipes, folder);
    delete_old_sounds(folder, recipes);

    const ref<record> sounds = make_ref<record>();
    for (std::size_t i = 0; i < recipes.size(); ++i) {
        // Two recipes of one name would share a file and an entry in the list.
        if (sounds->has(recipes[i].name))
            throw std::runtime_error(recipes[i].name + " is made twice");
        sounds->set(recipes[i].name,
            make_ref<record>(std::initializer_list<std::pair<std::string_view, value>>{
                {"file", file_of(recipes[i])}, {"group", recipes[i].group}, {"gain", 1}, {"length", lengths[i]}}));
    }
    // The order matters: the mark is written only once the list has been.
    if (!write_file(list, json_write_pretty(sounds)) || !write_file(mark, digest))
        throw std::runtime_error("cannot write " + list);
}

}

int main(int count, char** words)
{
    if (count < 3) {
        std::cerr << "make_sounds SOURCES FOLDER [NAME...]\n";
        return 2;
    }
    try {
        // Without names the two pointers are equal and the vector is empty, which asks for the
        // full run.
        make(words[1], words[2], {words + 3, words + count});
    } catch (const std::exception& e) {
        std::cerr << "make_sounds: " << e.what() << '\n';
        return 1;
    }
}
