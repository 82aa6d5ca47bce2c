#pragma once
// Sound as samples, and everything that shapes it. Calls chain: noise(random, 0.2).band_pass(800, 2).shape({{0, 1}, {0.2, 0}}).
// Times are seconds, levels factors, pitches Hz.

#include "core/random.h"

#include <cstddef>
#include <initializer_list>
#include <utility>
#include <vector>

constexpr int sample_rate = 44100;
constexpr double pi = 3.14159265358979323846;

// A value that moves over time, through knots. Between two levels above 0 it moves by ratio, as pitch and loudness are heard;
// to or from 0 in a straight line.
class curve {
public:
    struct knot {
        double time, level;
    };

    curve(double level) : knots_{{0, level}} {}
    curve(std::initializer_list<knot> knots) : knots_(knots) {}
    explicit curve(std::vector<knot> knots) : knots_(std::move(knots)) {}

    std::vector<float> samples(std::size_t count) const;
    bool constant() const { return knots_.size() == 1; }
    double first() const { return knots_.front().level; }

private:
    std::vector<knot> knots_;
};

class wave {
public:
    wave() = default;
    explicit wave(double seconds) : samples_(static_cast<std::size_t>(seconds * sample_rate + 0.5)) {}
    explicit wave(std::vector<float> samples) : samples_(std::move(samples)) {}

    std::size_t size() const { return samples_.size(); }
    double seconds() const { return double(size()) / sample_rate; }
    float& operator[](std::size_t i) { return samples_[i]; }
    float operator[](std::size_t i) const { return samples_[i]; }
    auto begin() { return samples_.begin(); }
    auto end() { return samples_.end(); }
    auto begin() const { return samples_.begin(); }
    auto end() const { return samples_.end(); }

    // Lays `other` over this from `at` on; the wave grows when it has to.
    wave& add(const wave& other, double at = 0, double level = 1);
    wave& cut(double seconds);  // to this length, with silence where there is nothing
    wave& shape(const curve& level);
    wave& multiply(const wave& other);
    wave& gain(double level);
    wave& fade(double in, double out);

    wave& low_pass(const curve& frequency, double resonance = 0.7);
    wave& high_pass(const curve& frequency, double resonance = 0.7);
    wave& band_pass(const curve& frequency, double resonance = 1);  // as loud at its middle as before
    wave& peak(double frequency, double resonance, double level);   // adds that band, `level` times
    wave& drive(double amount);                                     // saturates, towards -1 to 1
    wave& stretch(double pitch);                                    // plays it faster and higher, or slower and lower

    // Ends where it begins: the last `overlap` seconds are blended into the first ones and cut off.
    wave& loop(double overlap);

    double average_level() const;  // of what is not near silence

private:
    enum class filter { low, high, band };
    wave& pass(filter which, const curve& frequency, double resonance);
    std::vector<float> samples_;
};

// The content of a sound file: one channel for what is heard from a place, two for what surrounds the player.
struct recording {
    recording(wave mono) : left(std::move(mono)) {}
    recording(wave left, wave right) : left(std::move(left)), right(std::move(right)) {}

    bool stereo() const { return right.size() > 0; }
    wave left, right;
};
