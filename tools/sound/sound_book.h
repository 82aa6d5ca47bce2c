#pragma once
// The list of all sounds: a name, how loud it is, and how it is made.

#include "tones.h"

#include <functional>
#include <string>
#include <utility>
#include <vector>

struct sound_recipe {
    std::string name;
    double loudness;  // average level in dB of what is not near silence; peaks stay below -3
    std::function<recording(random_source&)> make;
    std::string group;  // whose volume slider counts
};

class sound_book {
public:
    void add(std::string name, double loudness, std::function<recording(random_source&)> make, std::string group = "main")
    {
        recipes_.push_back({std::move(name), loudness, std::move(make), std::move(group)});
    }

    // PREFIX1, PREFIX2 and so on; `make` gets the number.
    void series(const std::string& prefix, int count, double loudness, std::function<recording(random_source&, int)> make)
    {
        for (int i = 1; i <= count; ++i)
            add(prefix + std::to_string(i), loudness, [make, i](random_source& random) { return make(random, i); });
    }

    const std::vector<sound_recipe>& recipes() const { return recipes_; }

private:
    std::vector<sound_recipe> recipes_;
};

// One function for each subject, in the file of its name. What takes longest comes first.
void add_music(sound_book& book);
void add_ambience(sound_book& book);
void add_weather(sound_book& book);
void add_shots(sound_book& book);
void add_gun_handling(sound_book& book);
void add_impacts(sound_book& book);
void add_explosions(sound_book& book);
void add_steps(sound_book& book);
void add_body(sound_book& book);
void add_animals(sound_book& book);
void add_things(sound_book& book);
void add_interface(sound_book& book);
