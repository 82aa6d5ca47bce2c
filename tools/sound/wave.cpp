/*
 * Turns curves into one value per sample and does all the work on a wave's samples: mixing,
 * levels, filters, speed, looping and measuring. The shaping methods change the wave in place and
 * return it, so the order of a chain matters: a curve is laid from the first sample of the wave as
 * long as it is at that moment. Moving levels and frequencies both pass through curve::samples,
 * and fade is built on shape. A filter starts from rest at each call and keeps nothing for the
 * next.
 */
#include "wave.h"

#include <algorithm>
#include <cmath>
#include <utility>

// Needs at least one knot, and knots in order of time. Before the first and after the last the
// level stays as it is there.
std::vector<float> curve::samples(std::size_t count) const
{
    std::vector<float> out(count, float(knots_.back().level));
    // Times before 0 or past the end are held to the range, so a curve may be longer than the
    // wave.
    const auto place = [&](double time) { return std::min(count, std::size_t(std::max(0.0, time) * sample_rate + 0.5)); };
    std::fill(out.begin(), out.begin() + place(knots_.front().time), float(knots_.front().level));
    for (std::size_t k = 0; k + 1 < knots_.size(); ++k) {
        const knot a = knots_[k], b = knots_[k + 1];
        const std::size_t from = place(a.time), to = place(b.time);
        // At least 1, so that two knots at the same time don't divide by zero.
        const double steps = std::max(1.0, (b.time - a.time) * sample_rate);
        // By ratio, halfway from 400 to 100 is 200; in a straight line it would be 250. A level of
        // 0 has no ratio, so it takes the line.
        const bool by_ratio = a.level > 0 && b.level > 0;
        const double change = by_ratio ? std::pow(b.level / a.level, 1 / steps) : (b.level - a.level) / steps;
        double level = a.level;
        for (std::size_t i = from; i < to; ++i) {
            out[i] = float(level);
            level = by_ratio ? level * change : level + change;
        }
    }
    return out;
}

wave& wave::add(const wave& other, double at, double level)
{
    const std::size_t start = std::size_t(std::max(0.0, at) * sample_rate + 0.5);
    if (size() < start + other.size())
        samples_.resize(start + other.size());
    for (std::size_t i = 0; i < other.size(); ++i)
        samples_[start + i] += float(other[i] * level);
    return *this;
}

wave& wave::cut(double seconds)
{
    samples_.resize(std::size_t(seconds * sample_rate + 0.5));
    return *this;
}

wave& wave::shape(const curve& level)
{
    if (level.constant())
        return gain(level.first());
    const std::vector<float> levels = level.samples(size());
    for (std::size_t i = 0; i < size(); ++i)
        samples_[i] *= levels[i];
    return *this;
}

wave& wave::multiply(const wave& other)
{
    // Past the end of `other` counts as silence.
    for (std::size_t i = 0; i < size(); ++i)
        samples_[i] *= i < other.size() ? other[i] : 0;
    return *this;
}

wave& wave::gain(double level)
{
    for (float& sample : samples_)
        sample *= float(level);
    return *this;
}

wave& wave::fade(double in, double out)
{
    // Each ramp holds 1 on its far side, so the two can be applied one after the other. Fading out
    // counts back from the present end, so cut or add anything longer before it.
    const double last = seconds();
    if (in > 0)
        shape({{0, 0}, {in, 1}});
    if (out > 0)
        shape({{last - out, 1}, {last, 0}});
    return *this;
}

// A state-variable filter that stays calm while its frequency moves.
wave& wave::pass(filter which, const curve& frequency, double resonance)
{
    constexpr std::size_t stride = 16;
    // Left empty for a constant frequency, which tells the loop to keep the first tuning.
    const std::vector<float> frequencies = frequency.constant() ? std::vector<float>{} : frequency.samples(size());
    const double damping = 1 / resonance;
    double a1 = 0, a2 = 0, a3 = 0, first = 0, second = 0;
    const auto tune = [&](double hz) {
        // The tangent runs to infinity at half the sample rate, so the frequency stops at 0.47 of
        // it, 20727 Hz.
        const double g = std::tan(pi * std::clamp(hz, 5.0, 0.47 * sample_rate) / sample_rate);
        a1 = 1 / (1 + g * (g + damping));
        a2 = g * a1;
        a3 = g * a2;
    };
    tune(frequency.first());
    for (std::size_t i = 0; i < size(); ++i) {
        // Tuning costs a tangent, so a moving frequency is read only every 16 samples, about 0.36
        // ms.
        if (!frequencies.empty() && i % stride == 0)
            tune(frequencies[i]);
        const double in = samples_[i], difference = in - second;
        const double band = a1 * first + a2 * difference, low = second + a2 * first + a3 * difference;
        // Both memories are updated only after `band` and `low` have been worked out from their
        // old values.
        first = 2 * band - first;
        second = 2 * low - second;
        samples_[i] = float(which == filter::low ? low : which == filter::band ? band * damping : in - damping * band - low);
    }
    return *this;
}

wave& wave::low_pass(const curve& frequency, double resonance) { return pass(filter::low, frequency, resonance); }
wave& wave::high_pass(const curve& frequency, double resonance) { return pass(filter::high, frequency, resonance); }
wave& wave::band_pass(const curve& frequency, double resonance) { return pass(filter::band, frequency, resonance); }

wave& wave::peak(double frequency, double resonance, double level)
{
    // band_pass works in place, so it gets a copy and the original stays to be added to. At the
    // middle of the band the level becomes 1 + `level` times what it was.
    wave band = *this;
    return add(band.band_pass(frequency, resonance), 0, level);
}

wave& wave::drive(double amount)
{
    for (float& sample : samples_)
        sample = float(std::tanh(sample * amount));
    return *this;
}

wave& wave::stretch(double pitch)
{
    // Pitch 2 takes every second sample and halves the length; 0.8 makes 125 samples of 100.
    // `pitch` must be above 0. The rounding down keeps `left` inside the wave, and the neighbour
    // after the last sample counts as 0.
    std::vector<float> out(std::size_t(double(size()) / pitch));
    for (std::size_t i = 0; i < out.size(); ++i) {
        const double place = double(i) * pitch;
        const std::size_t left = std::size_t(place);
        const float share = float(place - double(left)), next = left + 1 < size() ? samples_[left + 1] : 0;
        out[i] = samples_[left] + (next - samples_[left]) * share;
    }
    samples_ = std::move(out);
    return *this;
}

wave& wave::loop(double overlap)
{
    // At most half the wave, so the beginning and the end that are blended never overlap.
    const std::size_t count = std::min(size() / 2, std::size_t(overlap * sample_rate));
    const std::size_t length = size() - count;
    // The tiny start values keep silence from dividing 0 by 0.
    double both = 0, first = 1e-12, last = 1e-12;
    for (std::size_t i = 0; i < count; ++i) {
        both += double(samples_[i]) * samples_[length + i];
        first += double(samples_[i]) * samples_[i];
        last += double(samples_[length + i]) * samples_[length + i];
    }
    // Noise adds up by power, tones that meet in step by level: how alike the two ends are says which.
    const double likeness = both / std::sqrt(first * last);
    for (std::size_t i = 0; i < count; ++i) {
        // The first sample is nearly all tail, and so carries on from the last one kept; the
        // beginning takes over from there. Halfway both weigh 0.707: equal ends add up to 1.414,
        // and likeness 1 divides by just that, while likeness 0 divides by 1.
        const double share = (i + 0.5) / double(count) * pi / 2, in = std::sin(share), out = std::cos(share);
        samples_[i] = float((samples_[i] * in + samples_[length + i] * out) / std::sqrt(1 + 2 * in * out * likeness));
    }
    samples_.resize(length);
    return *this;
}

double wave::average_level() const
{
    // In pieces of 10 ms; those 30 dB below the loudest one don't count.
    constexpr std::size_t piece = sample_rate / 100;
    std::vector<double> energies;
    for (std::size_t start = 0; start < size(); start += piece) {
        double sum = 0;
        const std::size_t end = std::min(size(), start + piece);
        for (std::size_t i = start; i < end; ++i)
            sum += double(samples_[i]) * samples_[i];
        // The last piece may be shorter, so each is divided by its own length.
        energies.push_back(sum / double(end - start));
    }
    if (energies.empty())
        return 0;
    // A thousandth of the power is 30 dB. The loudest piece always passes, even in pure silence,
    // so `count` is never 0. A blow thus measures the same with or without a silent tail.
    const double least = *std::max_element(energies.begin(), energies.end()) / 1000;
    double sum = 0;
    int count = 0;
    for (const double energy : energies)
        if (energy >= least) {
            sum += energy;
            ++count;
        }
    return std::sqrt(sum / count);
}
