#pragma once
// Keeps the game at its speed on a machine that draws slowly: there it shows fewer pictures, not a slower game.

#include <algorithm>
#include <chrono>

class pace {
public:
    using clock = std::chrono::steady_clock;
    using span = clock::duration;

    explicit pace(clock::time_point start) : start_(start) {}

    bool shows_next() const { return unseen_ == 0; }  // whether the next frame is drawn

    // A frame has ended `now`, and `drawing` of its time went into the picture. Tells when the next one begins, if each is to
    // last as long as `frame`.
    clock::time_point next(clock::time_point now, span drawing, span frame)
    {
        const span took = now - start_;
        // Leaving out pictures can't help when the rest of a frame takes too long, as while a map is made. Then the game slows
        // down, and the lost time is not made up for.
        const bool would_be_late_unseen = took - drawing > std::max(frame, drawing);
        const span late = would_be_late_unseen ? span() : late_ + took - frame;
        start_ = now + std::max(-late, span());
        late_ = std::clamp(late - frame / 50, span(), most_unseen * frame);  // a display of 59 Hz is no slow machine
        unseen_ = unseen_ > 0 ? unseen_ - 1 : int(late_ / frame);
        return start_;
    }

private:
    static constexpr int most_unseen = 3;  // frames in a row

    clock::time_point start_;  // of the frame that runs
    span late_{};
    int unseen_ = 0;  // frames to come without a picture
};
