/*
 * Opens a mod's sound files, remembers them by name and plays them. load_sound fills two tables of
 * the current mod: loaded_sounds, which keeps a file from being opened twice, and sounds, which
 * maps a script's names to the opened assets. The other calls go through own_sound, which reads
 * the second table only, so a sound has to be loaded before it can be fetched or played.
 */
#include "mods/api/mod_api.h"

#include "engine/audio/audio.h"
#include "foundation/helpers.h"
#include "mods/api/mod_arguments.h"
#include "mods/mod_assets.h"
#include "mods/mod_data.h"

namespace {

// Upper limit for the gain that a script may ask for; gain_argument applies it.
constexpr double loudest_gain = 16;

value load_sound(const value&, arguments given)
{
    const std::string name = name_argument(given, 0);
    const std::string path = name_argument(given, 1);
    const std::optional<std::string> file = mods_resolve_file(path);
    // Shared way out for both failures, so that each report names the path as the script wrote it.
    const auto refuse = [&](std::string_view reason) {
        mods_report_misuse(concat("failed to load sound: \"", path, "\"\n\n", reason));
        return value("");
    };
    if (!file)
        return refuse("File not found.");

    // Each file is only opened once, even when a script loads its sounds in every step.
    const auto [loaded, is_new] = mods_current()->loaded_sounds.try_emplace(mods_source_of(name, *file));
    // A reference into the table, so the assignment below also stores the opened sound for later
    // calls. A file that failed to open keeps its entry too: the next call with the same source
    // skips the opening and is refused by the test that follows.
    asset_id& sound = loaded->second;
    if (is_new) {
        sound = open_stream(*file);
        mods_keep_sound(sound);
    }
    if (!sound_exists(sound))
        return refuse("The file is no sound.");
    // Reached only with a sound that exists. Loading another file under the same name makes the
    // name point to the new one, while the older entry stays in loaded_sounds.
    mods_current()->sounds[name] = sound;
    mods_register_sound(key(name), sound);
    return name;
}

// Reports an unknown name itself, so callers only have to answer false.
std::optional<asset_id> own_sound(arguments given)
{
    const std::string name = name_argument(given, 0);
    if (const ModData* mod = mods_current(); mod && mod->sounds.contains(name))
        return mod->sounds.at(name);
    mods_report_misuse(concat("does not have a sound named \"", name, "\""));
    return std::nullopt;
}

// Keeps the gain between 0 and 16: a script's 20 becomes 16, and -1 becomes 0.
double gain_argument(arguments given, std::size_t index)
{
    return std::clamp(bounded_argument(given, index, 1), 0.0, loudest_gain);
}

value get_sound(const value&, arguments given)
{
    const std::optional<asset_id> sound = own_sound(given);
    return sound ? value(*sound) : value(false);
}

value play(const value&, arguments given)
{
    const std::optional<asset_id> sound = own_sound(given);
    if (!sound)
        return false;
    // Argument 1, the loop flag, is never read; a fixed false goes to the player instead. Gain and
    // pitch therefore start at index 2.
    return play_sound(*sound, 0, false, gain_argument(given, 2), bounded_argument(given, 3, 1)).id;
}

value play_at(const value&, arguments given)
{
    const std::optional<asset_id> sound = own_sound(given);
    if (!sound)
        return false;
    const point place = point_argument(given, 1);
    // At least 1, so the two distances below always differ. A distance of 300 gives 150 and 300,
    // and a distance of 0 gives 0.5 and 1.
    const double reach = std::max(1.0, bounded_argument(given, 3));
    return play_sound_at(*sound, place, {reach / 2, reach, 1}, 0, false, gain_argument(given, 5), bounded_argument(given, 6, 1))
        .id;
}

// clang-format off
constexpr mod_function sound_functions[] = {
    {"SoundLoad(name, path)", "Opens a sound file of the mod under that name, and gives the name; \"\" when it fails. Under the name of a "
        "game sound it takes that sound's place for weapons, consumables, containers and the radio.", load_sound},
    {"SoundGet(name)", "The mod's own sound of that name, or `false`.", get_sound},
    {"SoundPlay(name, loop = false, gain = 1, pitch = 1)", "Plays the mod's sound once, and gives the number of the playing sound. `loop` has no effect.", play},
    {"SoundPlayAt(name, x, y, distance, loop = false, gain = 1, pitch = 1)",
        "The same from a point of the room: at full level within half the distance, silent beyond the distance.", play_at},
};
// clang-format on

}

extern constexpr mod_api_family sounds_api{"Sounds",
    "Sounds are Ogg Vorbis or WAV files in the mod's folder. A mod plays only those that it loaded itself. "
    "They follow the setting \"Music and world\", like the game's own.",
    sound_functions};
