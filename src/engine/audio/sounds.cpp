/*
 * Keeps the register of sounds and their groups. A JSON list and opened streams add sounds, and an
 * asset_id carries a sound's place in the deque. Loading a group queues its sounds, and
 * start_audio_frame takes one a frame to prepare. Sounds, voices and the queue refer to each other
 * by plain pointers, so entries must keep their address until start_up_sounds drops them all.
 */
#include "engine/audio/sounds.h"

#include "core/clock.h"
#include "core/find.h"
#include "core/json.h"
#include "core/log.h"
#include "core/text_map.h"
#include "engine/audio/sound_files.h"

#include <deque>
#include <map>
#include <utility>

namespace {

struct sound_state {
    // A deque, as push_back leaves the addresses of its elements alone: the pointers in
    // `unprepared` outlive the opening of a stream.
    std::deque<sound_data> sounds;  // by number; those of the list come first
    text_map<int> numbers;
    // Map nodes stay where they are when others are added, so sound_data and voices can point at
    // their group.
    std::map<std::string, sound_group> groups;
    int listed = 0;
    std::deque<const sound_data*> unprepared;
};

sound_state& sound_register()
{
    static sound_state state;
    return state;
}

asset_id sound_id(int index) { return {std::uint32_t(asset_category::sound), index}; }

sound_data* find(asset_id sound) { return const_cast<sound_data*>(find_sound(sound)); }

// A name that is already listed keeps its number and gets the new data, so ids handed out before
// stay valid.
void add_listed(const std::string& folder, const std::string& name, const value& entry)
{
    sound_data sound;
    sound.name = name;
    sound.file = folder + std::string(entry["file"].text());
    sound.group = &sound_register().groups[std::string(entry["group"].text("main"))];
    sound.gain = entry["gain"].number(1);
    sound.length = entry["length"].number();
    // The file is opened to measure it only when the list gives no positive length.
    if (sound.length <= 0)
        sound.length = sound_file(sound.file).length();
    const auto [place, added] = sound_register().numbers.emplace(name, int(sound_register().sounds.size()));
    if (added) {
        sound_register().sounds.push_back(std::move(sound));
        ++sound_register().listed;
    } else {
        sound_register().sounds[place->second] = std::move(sound);
    }
}

}

void fading_level::set(double goal, double milliseconds)
{
    const double frames = milliseconds * frames_a_second / 1000;
    goal_ = goal;
    // At 60 frames a second, a fade from 1 to 0 in 500 ms takes 30 steps of -1/30. A fade of one
    // frame or less has no step and jumps to the goal at once.
    step_ = frames > 1 ? (goal - now_) / frames : 0;
    if (step_ == 0)
        now_ = goal;
}

bool fading_level::next_frame()
{
    if (step_ == 0)
        return false;
    now_ += step_;
    // The product is positive once the level has passed the goal, whether it rises or falls. With
    // goal 0 and step -0.25, a level of 0.1 becomes -0.15 and is set to exactly 0.
    if ((now_ - goal_) * step_ >= 0) {
        now_ = goal_;
        step_ = 0;
    }
    return true;
}

const sound_data* find_sound(asset_id sound)
{
    const auto& sounds = sound_register().sounds;
    if (!is_asset(sound, asset_category::sound) || sound.index >= int(sounds.size()) || !sounds[sound.index].exists)
        return nullptr;
    return &sounds[sound.index];
}

const sound_data* next_unprepared_sound()
{
    if (sound_register().unprepared.empty())
        return nullptr;
    const sound_data* sound = sound_register().unprepared.front();
    sound_register().unprepared.pop_front();
    return sound;
}

// Leaves every pointer to a sound or group dangling, so voices must be stopped first, as
// shut_down_audio does.
void start_up_sounds() { sound_register() = {}; }

void each_sound_group(const std::function<void(sound_group&)>& visit)
{
    for (auto& [name, group] : sound_register().groups)
        visit(group);
}

bool load_sound_list(const std::string& file)
{
    const json_result list = json_read(file);
    const record* sounds = list.content.as_record();
    if (!sounds) {
        trace("No sounds from ", file, ": ", list.ok() ? "it is no record" : list.error_text());
        return false;
    }
    // "data/sounds.json" gives "data/"; without a slash, npos + 1 wraps to 0 and the folder is
    // empty.
    const std::string folder = file.substr(0, file.find_last_of('/') + 1);
    for (const record::member& entry : sounds->members())
        add_listed(folder, entry.name.str(), entry.content);
    return true;
}

asset_id sound_by_name(std::string_view name)
{
    // Streams are not entered in `numbers`, so only listed sounds are found by name.
    const auto* found = find_in(sound_register().numbers, name);
    return found ? sound_id(*found) : no_asset(asset_category::sound);
}

std::string sound_name(asset_id sound)
{
    const sound_data* data = find_sound(sound);
    return data ? data->name : std::string();
}

int sound_count() { return sound_register().listed; }
bool sound_exists(asset_id sound) { return find_sound(sound); }

double sound_length(asset_id sound)
{
    const sound_data* data = find_sound(sound);
    return data ? data->length : 0;
}

double sound_gain(asset_id sound)
{
    const sound_data* data = find_sound(sound);
    return data ? data->gain : 0;
}

asset_id open_stream(const std::string& file)
{
    const sound_file opened(file);
    if (!opened.ok()) {
        trace("Sound ", file, " can't be played: ", opened.error());
        return no_asset(asset_category::sound);
    }
    sound_data sound;
    sound.name = sound.file = file;
    // start_voice refuses sounds of a group that is not loaded, so a stream plays only once "main"
    // is.
    sound.group = &sound_register().groups["main"];
    sound.length = opened.length();
    sound.stream = true;
    sound_register().sounds.push_back(std::move(sound));
    return sound_id(int(sound_register().sounds.size()) - 1);
}

void free_stream(asset_id sound)
{
    sound_data* data = find(sound);
    if (!data || !data->stream)
        return;
    // Voices must end while the sound exists: start_again dereferences what find_sound returns.
    // The entry itself stays, so that later numbers don't shift.
    stop_sound(sound);
    data->exists = false;
}

void load_sound_group(const std::string& group)
{
    sound_group& loading = sound_register().groups[group];
    // Only the first call goes on, so no sound is queued twice.
    if (std::exchange(loading.loaded, true))
        return;
    for (const sound_data& sound : sound_register().sounds)
        if (sound.group == &loading)
            sound_register().unprepared.push_back(&sound);
}

bool sound_group_loaded(const std::string& group)
{
    const auto* found = find_in(sound_register().groups, group);
    return found && found->loaded;
}

void set_sound_group_gain(const std::string& group, double gain, double milliseconds)
{
    // Creates an unknown group, so a gain can be set before the list is loaded. start_audio_frame
    // moves the fade on.
    sound_register().groups[group].level.set(gain, milliseconds);
}
