#include "core/find.h"
#include "core/log.h"
#include "engine/audio/kept_sounds.h"
#include "engine/audio/sound_mixers.h"

#include <algorithm>
#include <functional>
#include <ranges>
#include <unordered_map>
#include <utility>
#include <vector>

namespace {

constexpr std::ptrdiff_t most_voices = 64;  // that can be heard
constexpr int frames_between_tries = 300;   // to find a sound card after one was lost

struct emitter_state {
    point at;
    falloff reach;
    double gain = 1;
};

struct playing_sound {
    std::uint32_t id = 0;
    asset_id sound;
    sound_group* group = nullptr;
    double priority = 0;
    std::uint32_t emitter = 0;    // 0 for none
    bool emitter_is_own = false;  // it ends with the sound
    bool kept = false;            // keep_sound_playing made it loop
    bool wanted = false;          // keep_sound_playing was called in this frame
    bool paused = false;
    bool gives_way = false;  // a loop plays on unheard until a voice is free: nothing would start it again
    fading_level gain;
    source_settings settings;
    std::unique_ptr<sound_source> source;
};

// Its source lives on until it has fallen silent.
struct stopped_sound {
    std::unique_ptr<sound_source> source;
    int frames_left = frames_to_fall_silent;
};

struct voice_state {
    std::unique_ptr<sound_mixer> mixer;
    std::vector<playing_sound> playing;  // the oldest first
    std::vector<stopped_sound> stopped;
    std::unordered_map<std::uint32_t, emitter_state> emitters;
    std::uint32_t last_voice = 0, last_emitter = 0;
    double master = 1;
    point listener;
    int frames_until_next_try = 0;  // 0 while nobody waits for a card
};

// Never destroyed: emitters may outlive everything else.
voice_state& state()
{
    static voice_state& state = *new voice_state;
    return state;
}

playing_sound* find_voice(voice v) { return find_in(state().playing, v.id, &playing_sound::id); }

emitter_state* find_emitter(std::uint32_t id) { return find_in(state().emitters, id); }

void update_settings(playing_sound& p)
{
    const emitter_state* emitter = find_emitter(p.emitter);
    const double level = p.gain.now() * p.group->level.now() * (emitter ? emitter->gain : 1);
    p.settings.level = p.gives_way ? 0 : std::max(0.0, level);
    p.settings.placed = emitter;
    if (emitter) {
        p.settings.away = emitter->at - state().listener;
        p.settings.reach = emitter->reach;
    }
}

void apply_settings(playing_sound& p)
{
    update_settings(p);
    p.source->apply(p.settings);
}

template <typename Condition> void stop_where(Condition condition)
{
    std::erase_if(state().playing, [&](playing_sound& p) {
        if (!condition(p))
            return false;
        if (p.emitter_is_own)
            state().emitters.erase(p.emitter);
        if (p.source) {
            p.source->pause(true);
            state().stopped.push_back({std::move(p.source)});
        }
        if (std::ssize(state().stopped) > most_voices)  // new sounds need sources, too
            state().stopped.erase(state().stopped.begin());
        return true;
    });
}

bool is_in_earshot(const playing_sound& p)
{
    const source_settings& settings = p.settings;
    return !settings.placed || settings.reach.factor < 1 || distance({}, settings.away) < settings.reach.maximum;
}

bool takes_a_voice(const playing_sound& p) { return !p.gives_way && is_in_earshot(p); }
bool all_voices_busy() { return std::ranges::count_if(state().playing, takes_a_voice) >= most_voices; }

// Makes a voice free for the new sound when all are busy. False when they play more important sounds and the new one is no loop;
// a loop then starts all the same, but unheard. Sounds out of earshot need no voice, so the fires and flies of a whole map
// silence nothing.
bool make_room(playing_sound& newcomer)
{
    if (!is_in_earshot(newcomer) || !all_voices_busy())
        return true;
    auto heard = state().playing | std::views::filter(takes_a_voice);
    const auto least = std::ranges::min_element(heard, {}, &playing_sound::priority);  // the oldest of them
    if (least->priority > newcomer.priority) {
        newcomer.gives_way = newcomer.settings.loop;
        update_settings(newcomer);
        return newcomer.gives_way;
    }
    if (least->settings.loop)
        least->gives_way = true;
    else
        stop_sound(voice{least->id});
    return true;
}

// When a voice is free, lets one loop in each frame be heard again.
void let_a_loop_return()
{
    auto waiting = state().playing | std::views::filter(&playing_sound::gives_way);
    const auto most = std::ranges::max_element(waiting, {}, &playing_sound::priority);
    if (most != waiting.end() && !all_voices_busy())
        most->gives_way = false;
}

voice start_voice(asset_id sound, double priority, bool loop, double gain, double pitch, std::uint32_t emitter, bool own)
{
    const sound_data* data = find_sound(sound);
    if (!state().mixer || !data || !data->group->loaded)
        return {};
    playing_sound p;
    p.sound = sound;
    p.group = data->group;
    p.priority = priority;
    p.emitter = emitter;
    p.emitter_is_own = own;
    p.gain = fading_level(data->gain * gain);
    p.settings.loop = loop;
    p.settings.pitch = std::clamp(pitch, 0.01, 100.0);
    update_settings(p);
    if (make_room(p))
        p.source = state().mixer->start(*data, p.settings);
    if (!p.source)
        return {};
    p.id = ++state().last_voice;
    state().playing.push_back(std::move(p));
    return {state().last_voice};
}

std::unique_ptr<sound_mixer> find_sound_card()
{
    auto card = make_card_mixer();
    if (!card)
        trace("No sound card: the game is silent.");
    return card;
}

// A lost card may come back: the sound server is started anew, or a headset plugged in again. Without a card at the start nobody
// looks for one, as OpenAL stays with the sound system that it chose then, and ALSA writes ten lines at every try.
std::unique_ptr<sound_mixer> replace_lost_card()
{
    trace("The sound card is gone.");
    auto card = find_sound_card();
    state().frames_until_next_try = card ? 0 : frames_between_tries;
    return card;
}

void look_for_a_card_again()
{
    if (state().frames_until_next_try == 0 || --state().frames_until_next_try > 0)
        return;
    if (auto card = make_card_mixer())
        change_mixer([&] { return std::move(card); });
    else
        state().frames_until_next_try = frames_between_tries;
}

// Starts the sound on the present mixer at the place that it had reached.
void start_again(playing_sound& p, double seconds)
{
    p.source = state().mixer->start(*find_sound(p.sound), p.settings);
    if (!p.source)
        return;
    p.source->seek(seconds);
    p.source->pause(p.paused);
}

}

void change_mixer(const std::function<std::unique_ptr<sound_mixer>()>& make)
{
    stop_where([](const playing_sound& p) { return !p.settings.loop; });
    std::vector<double> reached;
    for (playing_sound& p : state().playing) {
        reached.push_back(p.source->position());
        p.source.reset();  // before the mixer that it plays on
    }
    state().stopped.clear();
    state().mixer.reset();  // before the next one is made, as its end resets OpenAL's current context
    state().mixer = make();
    if (!state().mixer)
        state().mixer = make_silent_mixer();
    state().mixer->set_master(state().master);
    for (std::size_t i = 0; i < reached.size(); ++i)
        start_again(state().playing[i], reached[i]);
    stop_where([](const playing_sound& p) { return !p.source; });
}

void start_up_audio(sound_output output)
{
    shut_down_audio();
    if (output == sound_output::card)
        change_mixer(find_sound_card);
    else
        change_mixer(output == sound_output::mixed ? make_frame_mixer : make_silent_mixer);
}

void shut_down_audio()
{
    stop_all_sounds();  // before the mixer that they play on
    state().stopped.clear();
    state().mixer.reset();
    state().master = 1;
    state().listener = {};
    state().frames_until_next_try = 0;
    start_up_sounds();
}

void start_audio_frame()
{
    if (!state().mixer)
        return;
    if (const sound_data* sound = next_unprepared_sound())  // one a frame, so that none of them is late
        state().mixer->prepare(*sound);
    each_sound_group([](sound_group& group) { group.level.next_frame(); });
    let_a_loop_return();
    for (playing_sound& p : state().playing) {
        p.gain.next_frame();
        if (p.kept && !std::exchange(p.wanted, false))
            p.kept = p.settings.loop = false;
        apply_settings(p);
    }
    if (!state().mixer->next_frame())
        change_mixer(replace_lost_card);
    look_for_a_card_again();
    std::erase_if(state().stopped, [](stopped_sound& s) { return --s.frames_left == 0; });
    stop_where([](playing_sound& p) { return !p.source->next_frame(); });
}

const std::int16_t* mixed_samples() { return state().mixer ? state().mixer->samples() : nullptr; }

voice play_sound(asset_id sound, double priority, bool loop, double gain, double pitch, const sound_emitter* emitter)
{
    return start_voice(sound, priority, loop, gain, pitch, emitter ? emitter->id() : 0, false);
}

voice play_sound_at(asset_id sound, point at, falloff reach, double priority, bool loop, double gain, double pitch)
{
    const std::uint32_t emitter = ++state().last_emitter;
    state().emitters[emitter] = {at, reach};
    const voice started = start_voice(sound, priority, loop, gain, pitch, emitter, true);
    if (!started)
        state().emitters.erase(emitter);
    return started;
}

void keep_sound_playing(asset_id sound, double priority)
{
    playing_sound* const playing = find_in(state().playing, sound, &playing_sound::sound);
    playing_sound* const p = playing ? playing : find_voice(play_sound(sound, priority));
    if (p && (p->kept || !p->settings.loop))
        p->kept = p->wanted = p->settings.loop = true;
}

bool is_playing(asset_id sound) { return contains(state().playing, sound, &playing_sound::sound); }

bool is_playing(voice v) { return find_voice(v); }
void stop_sound(asset_id sound)
{
    stop_where([&](const playing_sound& p) { return p.sound == sound; });
}
void stop_sound(voice v)
{
    stop_where([&](const playing_sound& p) { return p.id == v.id; });
}
void stop_all_sounds()
{
    stop_where([](const playing_sound&) { return true; });
}

void pause_all_sounds()
{
    for (playing_sound& p : state().playing)
        p.source->pause(p.paused = true);
}

void resume_all_sounds()
{
    for (playing_sound& p : state().playing)
        p.source->pause(p.paused = false);
}

void set_voice_gain(voice v, double gain, double milliseconds)
{
    if (playing_sound* p = find_voice(v)) {
        p->gain.set(gain, milliseconds);
        apply_settings(*p);
    }
}

double voice_gain(voice v)
{
    const playing_sound* p = find_voice(v);
    return p ? p->gain.now() : 0;
}

void set_voice_loop(voice v, bool loop)
{
    if (playing_sound* p = find_voice(v)) {
        p->settings.loop = loop;
        apply_settings(*p);
    }
}

double voice_position(voice v)
{
    playing_sound* p = find_voice(v);
    return p ? p->source->position() : 0;
}

void set_voice_position(voice v, double seconds)
{
    if (playing_sound* p = find_voice(v))
        p->source->seek(std::clamp(seconds, 0.0, sound_length(p->sound)));
}

asset_id voice_sound(voice v)
{
    const playing_sound* p = find_voice(v);
    return p ? p->sound : no_asset(asset_category::sound);
}

void set_master_gain(double gain)
{
    state().master = std::clamp(gain, 0.0, 1.0);
    if (state().mixer)
        state().mixer->set_master(state().master);
}

double master_gain() { return state().master; }

void move_listener(point at) { state().listener = at; }

sound_emitter::sound_emitter(point at, falloff reach) : id_(++state().last_emitter) { state().emitters[id_] = {at, reach}; }
sound_emitter::sound_emitter(sound_emitter&& other) noexcept : id_(std::exchange(other.id_, 0)) {}

sound_emitter& sound_emitter::operator=(sound_emitter&& other) noexcept
{
    std::swap(id_, other.id_);
    return *this;
}

sound_emitter::~sound_emitter()
{
    if (id_ && state().emitters.erase(id_))
        stop_where([&](const playing_sound& p) { return p.emitter == id_; });
}

// Voices follow at the start of the next frame; an emitter that falls silent does so at once.
void sound_emitter::move(point at)
{
    if (emitter_state* emitter = find_emitter(id_))
        emitter->at = at;
}

void sound_emitter::set_falloff(falloff reach)
{
    if (emitter_state* emitter = find_emitter(id_))
        emitter->reach = reach;
}

void sound_emitter::set_gain(double gain)
{
    if (emitter_state* emitter = find_emitter(id_)) {
        emitter->gain = gain;
        for (playing_sound& p : state().playing)
            if (p.emitter == id_)
                apply_settings(p);
    }
}

point sound_emitter::position() const
{
    const emitter_state* emitter = find_emitter(id_);
    return emitter ? emitter->at : point{};
}
