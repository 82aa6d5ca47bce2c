/*
 * Runs the sound engine frame by frame without a clock. Known tones go into a fresh folder, the
 * engine starts on them, and after some frames the tests look at the voices or at the mixed
 * samples. Silent output serves the questions about sounds and voices; mixed output also lets
 * heard() measure levels. A frame is a sixtieth of a second, 800 samples a side at 48000 Hz, so 60
 * steps use up a one-second sound. Each test owns a started_audio, which has to outlive its calls
 * into the engine.
 */
#include "core/files.h"
#include "engine/audio/audio.h"
#include "engine/audio/kept_sounds.h"
#include "engine/audio/sound_mixers.h"
#include "test_folder.h"

#include <doctest/doctest.h>

#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

namespace {

// A folder with a steady tone of each kind, at half its level on the right side, and a list of them.
struct test_sounds {
    test_sounds()
    {
        write("mono.wav", 1, 1, SF_FORMAT_WAV | SF_FORMAT_PCM_16);
        write("stereo.wav", 1, 2, SF_FORMAT_WAV | SF_FORMAT_PCM_16);
        // 0.995 s are 59.7 frames, so the end falls inside the sixtieth frame and in the middle of
        // a swing.
        write("uneven.wav", 0.995, 1, SF_FORMAT_WAV | SF_FORMAT_PCM_16);  // ends within a frame
        write("long.ogg", 10, 2, SF_FORMAT_OGG | SF_FORMAT_VORBIS);
        // Begins with the four letters of a real Ogg file, so a look at the start alone would not
        // find it out.
        write_file(folder + "/damaged.ogg", "OggS and then nothing of use");
        // The gain of 0.5 belongs to the list entry, not to mono.wav: the same file opened as a
        // stream is heard at full level. Nothing writes missing.ogg.
        write_file(folder + "/sounds.json", R"({
            "snd_mono": {"file": "mono.wav", "group": "main", "gain": 0.5, "length": 1},
            "snd_stereo": {"file": "stereo.wav", "group": "main", "length": 1},
            "snd_uneven": {"file": "uneven.wav", "group": "main", "length": 0.995},
            "snd_long": {"file": "long.ogg", "group": "music", "gain": 1},
            "snd_damaged": {"file": "damaged.ogg", "group": "main", "length": 1},
            "snd_missing": {"file": "missing.ogg", "group": "main"}})");
    }
    ~test_sounds() { delete_folder(folder); }

    void write(const std::string& name, double seconds, int channels, int format) const
    {
        SF_INFO info{};
        info.samplerate = 48000;
        info.channels = channels;
        info.format = format;
        SNDFILE* file = sf_open((folder + "/" + name).c_str(), SFM_WRITE, &info);
        std::vector<float> second(48000 * channels);
        // One second of 480 Hz, 100 samples to a swing. Samples of the sides alternate, so i /
        // channels is the moment and i % channels the side: peaks are 0.5 on the left and 0.25 on
        // the right.
        for (std::size_t i = 0; i < second.size(); ++i)
            second[i] = float((i % channels ? 0.25 : 0.5) * std::sin(double(i / channels) * 2 * 3.14159265358979 * 480 / 48000));
        // Each pass writes one second or what is left of it: 10 takes ten passes, 0.995 a single
        // shortened one. Whole seconds join without a jump, because 480 swings fit exactly into
        // each.
        for (; seconds > 0; --seconds)
            sf_writef_float(file, second.data(), sf_count_t(48000 * std::min(seconds, 1.0)));
        sf_close(file);
    }

    // Initialised before the constructor's body, which already writes into it.
    const std::string folder = new_test_folder();
};

// The member sounds is built before the constructor's body and destroyed after the destructor's,
// so the files exist from before the engine starts until after it has shut down.
struct started_audio {
    explicit started_audio(sound_output output)
    {
        start_up_audio(output);
        REQUIRE(load_sound_list(sounds.folder + "/sounds.json"));
        load_sound_group("main");
        load_sound_group("music");
    }
    ~started_audio() { shut_down_audio(); }

    test_sounds sounds;
};

void step(int frames)
{
    for (; frames > 0; --frames)
        start_audio_frame();
}

struct loudness {
    double left, right;
};

// Of the loudest sample, after two frames in which levels settle; 1 is the tone as it was written.
loudness heard()
{
    step(3);
    loudness most{};
    // The samples are 16-bit pairs, left then right. A peak of 0.5 is 16384 of 32768, hence the
    // divisor. At normal speed a frame holds eight whole swings, so the peak is among them.
    for (int i = 0; i < 800; ++i) {
        most.left = std::max(most.left, std::abs(mixed_samples()[2 * i]) / 16384.0);
        most.right = std::max(most.right, std::abs(mixed_samples()[2 * i + 1]) / 16384.0);
    }
    return most;
}

// doctest multiplies epsilon by 1 plus the larger value, so this is not a plain two per cent:
// about(0.5) allows 0.03 either way, about(10) allows 0.22, and about(0) still accepts 0.02.
auto about(double v) { return doctest::Approx(v).epsilon(0.02); }

}

TEST_CASE("sounds of a list")
{
    const started_audio audio(sound_output::silent);
    // Damaged and missing files count too; they fail only when they are to be played.
    CHECK(sound_count() == 6);
    const asset_id sound = sound_by_name("snd_long");
    CHECK(sound_name(sound) == "snd_long");
    CHECK(sound_length(sound) == about(10));  // from the file: the list says nothing
    CHECK(sound_length(sound_by_name("snd_missing")) == 0);
    CHECK_FALSE(sound_exists(sound_by_name("snd_unknown")));
    CHECK_FALSE(load_sound_list(audio.sounds.folder + "/mono.wav"));
    CHECK_FALSE(load_sound_list("/nowhere/sounds.json"));
}

TEST_CASE("a silent voice lives as long as its sound")
{
    const started_audio audio(sound_output::silent);
    const voice once = play_sound(sound_by_name("snd_mono"));
    const voice fast = play_sound(sound_by_name("snd_mono"), 0, false, 1, 2);
    const voice looped = play_sound(sound_by_name("snd_mono"), 0, true);
    // The entry's gain of 0.5 is part of the voice's gain, although the call asked for 1.
    CHECK(voice_gain(once) == 0.5);
    // Half a second: the voice at double speed has used up its whole sound, the normal one half of
    // it.
    step(30);
    CHECK_FALSE(is_playing(fast));
    CHECK(voice_position(once) == about(0.5));
    // 59 frames in all, one short of the end; the next step is the sixtieth.
    step(29);
    CHECK(is_playing(once));
    step(1);
    CHECK_FALSE(is_playing(once));
    CHECK(is_playing(looped));
    CHECK(is_playing(sound_by_name("snd_mono")));
    stop_sound(sound_by_name("snd_mono"));
    CHECK_FALSE(is_playing(looped));
}

TEST_CASE("a group that is not loaded stays silent")
{
    const started_audio audio(sound_output::silent);
    // Starting again forgets the groups that the fixture loaded. The list is then read anew, so
    // the name is known while its group is not loaded.
    start_up_audio(sound_output::silent);
    load_sound_list(audio.sounds.folder + "/sounds.json");
    CHECK_FALSE(play_sound(sound_by_name("snd_mono")));
    load_sound_group("main");
    CHECK(play_sound(sound_by_name("snd_mono")));
}

TEST_CASE("what started after a pause plays on")
{
    const started_audio audio(sound_output::silent);
    const voice before = play_sound(sound_by_name("snd_mono"));
    pause_all_sounds();
    const voice after = play_sound(sound_by_name("snd_mono"));
    // 90 frames outlast the one-second sound, so the voice begun during the pause runs out while
    // the paused one stands still.
    step(90);
    CHECK(is_playing(before));
    CHECK_FALSE(is_playing(after));
    resume_all_sounds();
    // The paused voice still had its whole second to go, which is these 60 frames.
    step(60);
    CHECK_FALSE(is_playing(before));
}

TEST_CASE("neither a pause nor the end of a sound ticks")
{
    const started_audio audio(sound_output::mixed);
    const voice tone = play_sound(sound_by_name("snd_mono"), 0, true, 2, 1.03);  // no frame ends between two of its swings
    int last = 0;
    // Gives the largest jump between neighbouring samples on the left. The variable last carries
    // over from frame to frame and from call to call, so a jump at a seam is measured too.
    const auto widest_step = [&](int frames) {
        int widest = 0;
        for (; frames > 0; --frames) {
            start_audio_frame();
            for (int i = 0; i < 800; ++i)
                widest = std::max(widest, std::abs(mixed_samples()[2 * i] - std::exchange(last, mixed_samples()[2 * i])));
        }
        return widest;
    };
    // The yardstick is the tone's own steepest slope, about 1060 at full level and this speed.
    // Cutting the wave off near a peak would show as a jump of up to 16384.
    const int playing = widest_step(10);
    pause_all_sounds();
    CHECK(widest_step(10) <= playing);
    CHECK(std::abs(last) < 3);
    resume_all_sounds();
    // A level on its way up adds its own slope to that of the wave, hence the one per cent of
    // leeway.
    CHECK(widest_step(10) <= playing * 1.01);
    stop_sound(tone);
    CHECK(widest_step(10) <= playing);
    CHECK(last == 0);
}

TEST_CASE("with all voices busy the least important gives way, the oldest first")
{
    const started_audio audio(sound_output::silent);
    const asset_id sound = sound_by_name("snd_mono");
    const voice important = play_sound(sound, 9);
    const voice oldest = play_sound(sound, 5), second = play_sound(sound, 5);
    // With the three above this makes 64, which is all the voices there are.
    for (int i = 0; i < 61; ++i)
        play_sound(sound, 7);
    // Less important than any voice that plays, so it is refused. The next, at 5, is equal to the
    // lowest and may take the place of the oldest there.
    CHECK_FALSE(play_sound(sound, 4));
    const voice same = play_sound(sound, 5);
    CHECK(same);
    CHECK_FALSE(is_playing(oldest));
    CHECK(is_playing(second));
    play_sound(sound, 8);
    CHECK_FALSE(is_playing(second));
    CHECK(is_playing(important));
}

TEST_CASE("fires out of earshot take nobody's voice, and keep their own")
{
    const started_audio audio(sound_output::silent);
    const asset_id sound = sound_by_name("snd_mono");
    // Sounds fade out towards the second distance: beyond 128 nothing is heard, so fires at 1000
    // and 2000 need no voice.
    const falloff reach{16, 128, 1};
    const auto light = [&](double x) { return play_sound_at(sound, {x, 0}, reach, 5, true); };
    const voice far = light(1000);
    for (int i = 0; i < 100; ++i)
        light(2000);
    // 101 fires burn, more than there are voices, yet even a sound of importance 2 finds a free
    // one.
    CHECK(play_sound(sound, 2));
    std::vector<voice> fight;
    for (int i = 0; i < 64; ++i)
        fight.push_back(play_sound(sound, 9));
    // This fire is near enough to want a voice, but its 5 does not outrank the 9 of the fight.
    light(100);
    CHECK(std::ranges::all_of(fight, [](voice shot) { return is_playing(shot); }));
    CHECK(is_playing(far));
}

TEST_CASE("a fire that a loud fight has drowned out is heard again after it")
{
    const started_audio audio(sound_output::mixed);
    play_sound(sound_by_name("snd_mono"), 1, true);
    const double alone = heard().left;
    // Played at gain 0, the shots take up all 64 voices without adding to the level, so whatever
    // heard() finds is the fire.
    for (int i = 0; i < 64; ++i)
        play_sound(sound_by_name("snd_mono"), 9, false, 0);
    CHECK(heard().left < 0.001);
    step(60);
    CHECK(heard().left == about(alone));
    // Without this, silence both before and after would pass as equal.
    CHECK(alone > 0);
}

TEST_CASE("a fire that breaks out in a loud fight is heard after it")
{
    const started_audio audio(sound_output::mixed);
    for (int i = 0; i < 64; ++i)
        play_sound(sound_by_name("snd_mono"), 9, false, 0);
    // A single sound would be turned away here. A looping one has no end to miss, so it waits for
    // a voice.
    play_sound(sound_by_name("snd_mono"), 1, true);
    CHECK(heard().left < 0.001);
    step(60);
    CHECK(heard().left > 0.001);
}

TEST_CASE("a sound that is kept playing has no gap where it begins again, and ends when nobody keeps it")
{
    const started_audio audio(sound_output::mixed);
    const asset_id sound = sound_by_name("snd_uneven");
    int silence = 0, longest_silence = 0;
    // 150 frames cover two restarts, after 59.7 and 119.4 frames. A full-level tone moves by about
    // 1000 a sample near zero, so its own crossings stay below 100 for only a sample or so; the
    // first half frame is left out to let the sound begin.
    for (int frame = 0; frame < 150; ++frame) {
        keep_sound_playing(sound, 1);
        start_audio_frame();
        for (int i = frame == 0 ? 400 : 0; i < 800; ++i) {
            silence = std::abs(mixed_samples()[2 * i]) < 100 ? silence + 1 : 0;
            longest_silence = std::max(longest_silence, silence);
        }
    }
    CHECK(longest_silence < 10);
    // A round begun just before the last request would be over after 59.7 frames.
    step(60);
    CHECK_FALSE(is_playing(sound));
}

TEST_CASE("an emitter takes its voices with it")
{
    const started_audio audio(sound_output::silent);
    voice v;
    {
        // The voice hangs on the emitter that was moved to. Both are destroyed at the end of the
        // block, and the voice has to end there.
        sound_emitter first({10, 20}), moved(std::move(first));
        v = play_sound(sound_by_name("snd_mono"), 0, true, 1, 1, &moved);
        CHECK(moved.position() == point{10, 20});
        step(1);
        CHECK(is_playing(v));
    }
    CHECK_FALSE(is_playing(v));
}

TEST_CASE("levels multiply and fade")
{
    const started_audio audio(sound_output::mixed);
    const voice v = play_sound(sound_by_name("snd_stereo"), 0, true, 0.8);
    CHECK(heard().left == about(0.8));
    CHECK(heard().right == about(0.4));
    set_sound_group_gain("main", 0.5);
    CHECK(heard().left == about(0.4));
    set_master_gain(0.5);
    // 0.8 for the voice, 0.5 for the group, 0.5 for the master and 0.5 for the quieter right side
    // make 0.1.
    CHECK(heard().right == about(0.1));
    set_master_gain(1);
    set_sound_group_gain("main", 1);
    // The fade takes 1000 ms, so after 30 frames half of 0.8 is left. At zero the looping voice
    // goes on silently.
    set_voice_gain(v, 0, 1000);
    step(30);
    CHECK(voice_gain(v) == about(0.4));
    step(30);
    CHECK(heard().left < 0.001);
    CHECK(is_playing(v));
}

TEST_CASE("a place sounds the softer the farther it is")
{
    const started_audio audio(sound_output::mixed);
    sound_emitter emitter({0, 0}, {100, 300, 1});
    const voice tone = play_sound(sound_by_name("snd_stereo"), 0, true, 1, 1, &emitter);
    // Both sides are joined by their power, so that the share given to either ear does not pass
    // for a change of level.
    const auto level_at = [&](point at) {
        emitter.move(at);
        const loudness now = heard();
        return std::hypot(now.left, now.right);
    };
    move_listener({1000, 1000});
    const double near = level_at({1000, 950});
    CHECK(near > 0.3);
    // Full up to 100, then falling evenly to nothing at 300: at 150 it is (300 - 150) / 200 =
    // 0.75.
    struct {
        double distance, share;
    } const cases[] = {{100, 1}, {150, 0.75}, {200, 0.5}, {250, 0.25}, {300, 0}, {5000, 0}};
    for (const auto& c : cases) {
        CAPTURE(c.distance);
        CHECK(level_at({1000, 1000 - c.distance}) / near == doctest::Approx(c.share).epsilon(0.03));
    }
    set_voice_gain(tone, 1.5);  // blasts are louder than their recordings
    CHECK(level_at({1000, 950}) / near == doctest::Approx(1.5).epsilon(0.03));
}

TEST_CASE("both ears hear a place, the one beside it more, and from all sides it is as loud")
{
    const started_audio audio(sound_output::mixed);
    const point player{1000, 1000};
    move_listener(player);
    sound_emitter emitter(player, {500, 1000, 1});
    play_sound(sound_by_name("snd_mono"), 0, true, 1, 1, &emitter);
    const auto decibels = [](double share) { return 20 * std::log10(share); };
    const loudness at_player = heard();
    struct {
        point away;
        // 6 dB are a factor of two, 11 dB about 3.5. All places lie within the 500 of full level,
        // so only the direction matters; a single pixel to the side must not throw the sound into
        // one ear.
        double more_on_the_right;  // dB
    } const cases[] = {{{0, -90}, 0}, {{0, 90}, 0}, {{1, 0}, 0}, {{20, -150}, 1}, {{-120, 0}, -6}, {{200, 60}, 11}};
    for (const auto& c : cases) {
        CAPTURE(c.away.x);
        CAPTURE(c.away.y);
        emitter.move(player + c.away);
        const loudness now = heard();
        CHECK(std::abs(decibels(now.right / now.left) - c.more_on_the_right) < 0.4);
        CHECK(std::abs(decibels(std::hypot(now.left, now.right) / std::hypot(at_player.left, at_player.right))) < 1);
    }
}

TEST_CASE("mixed voices end by themselves, streams too")
{
    const started_audio audio(sound_output::mixed);
    const voice brief = play_sound(sound_by_name("snd_mono"));
    const voice music = play_sound(sound_by_name("snd_long"));
    step(55);
    CHECK(is_playing(brief));
    CHECK(voice_position(music) == about(55 / 60.0));
    step(10);
    CHECK_FALSE(is_playing(brief));

    set_voice_position(music, 8.9);
    CHECK(heard().left == about(1));
    set_voice_loop(music, true);
    // With the three frames of heard() 123 have passed, or 2.05 s: from 8.9 to 10.95, which is
    // 0.95 in the next round.
    step(120);  // across the end
    CHECK(voice_position(music) == about(8.9 + 2.05 - 10));
    CHECK(heard().left == about(1));
    set_voice_loop(music, false);
    set_voice_position(music, 9.5);
    step(40);
    CHECK_FALSE(is_playing(music));
}

TEST_CASE("music that is moved in a pause, or no longer loops, waits for the end of the pause")
{
    const started_audio audio(sound_output::mixed);
    const voice music = play_sound(sound_by_name("snd_long"), 0, true);
    set_voice_position(music, 9);
    step(30);  // the next round is being read
    pause_all_sounds();
    step(5);
    set_voice_loop(music, false);
    step(60);
    // Had the 65 paused frames counted, the position would have passed the end at 10.
    CHECK(voice_position(music) == about(9.55));
    set_voice_position(music, 8);
    step(60);
    CHECK(voice_position(music) == about(8));
    resume_all_sounds();
    CHECK(heard().left == about(1));
    // With the three of heard() exactly a second. The bound is tighter here, 0.02 s or little more
    // than a frame, to show that the music went on from 8 without delay.
    step(57);
    CHECK(voice_position(music) == doctest::Approx(9).epsilon(0.002));
    step(70);
    CHECK_FALSE(is_playing(music));
}

TEST_CASE("streams and damaged files")
{
    const started_audio audio(sound_output::mixed);
    CHECK_FALSE(play_sound(sound_by_name("snd_damaged")));
    CHECK_FALSE(play_sound(sound_by_name("snd_missing")));
    CHECK_FALSE(sound_exists(open_stream(audio.sounds.folder + "/damaged.ogg")));

    const asset_id stream = open_stream(audio.sounds.folder + "/mono.wav");
    CHECK(sound_length(stream) == 1);
    const voice v = play_sound(stream);
    // Full level, as the list's gain for snd_mono does not apply to a stream of the same file; the
    // gain of the group main does.
    CHECK(heard().left == about(1));
    set_sound_group_gain("main", 0.5);
    CHECK(heard().left == about(0.5));
    free_stream(stream);
    CHECK_FALSE(is_playing(v));
    CHECK_FALSE(sound_exists(stream));
    CHECK_FALSE(play_sound(stream));
}

TEST_CASE("with or without a sound card the game has its voices")
{
    const started_audio audio(sound_output::card);
    const voice v = play_sound(sound_by_name("snd_mono"), 0, true, 0);
    step(1);
    CHECK(is_playing(v));
    // Here are no samples to read, so heard() must not be used with this output.
    CHECK(mixed_samples() == nullptr);
}

TEST_CASE("fires burn on when the headphones are pulled out, in a pause too")
{
    const started_audio audio(sound_output::mixed);
    const voice fire = play_sound(sound_by_name("snd_long"), 0, true);
    const voice shot = play_sound(sound_by_name("snd_mono"));
    step(30);
    change_mixer(make_frame_mixer);
    // The new mixer takes over the looping fire where it was. The shot is dropped although 27 of
    // its 60 frames were left, or the level would be above 1.
    CHECK(heard().left == about(1));
    CHECK(voice_position(fire) == about(0.55));
    CHECK_FALSE(is_playing(shot));

    pause_all_sounds();
    // A mixer that is put in during a pause has to start out paused.
    change_mixer(make_frame_mixer);
    CHECK(heard().left < 0.01);
    resume_all_sounds();
    CHECK(heard().left == about(1));
}
