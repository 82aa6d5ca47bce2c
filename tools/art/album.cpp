/*
 * Gathers table rows and drawing functions in one map of sheets and turns them into frames. The
 * constructor reads the tables first; `draw` and `same` then go through `entry`, which finds or
 * adds a sheet and notes who drew it; `finish` comes last, paints on several threads and fills in
 * the aliases. A map leaves its nodes in place, so the pointers to sheets in the painting jobs
 * stay good.
 */
#include "album.h"

#include "core/files.h"
#include "core/text.h"
#include "winter.h"

#include <atomic>
#include <charconv>
#include <exception>
#include <mutex>
#include <stdexcept>
#include <thread>

namespace {

// Any single character may part the numbers, as the loop steps over one without looking at it:
// "12,8" gives 12 and 8. Text that is no number, or a number too big for an int, ends the loop
// early, and the count below then fails.
std::vector<int> numbers(std::string_view text, std::size_t count, const std::string& where)
{
    std::vector<int> result;
    for (const char *at = text.data(), *end = at + text.size(); at < end; ++at) {
        int number = 0;
        const auto [next, error] = std::from_chars(at, end, number);
        if (error != std::errc())
            break;
        result.push_back(number);
        at = next;
    }
    if (result.size() != count)
        throw std::runtime_error(where + ": \"" + std::string(text) + "\" should be " + std::to_string(count) + " numbers");
    return result;
}

// [speed=N] [box=L,T,R,B] [slices=L,T,R,B] [precise]
void read_option(sheet& s, std::string_view word, const std::string& where)
{
    const std::string_view what = word.substr(0, word.find('='));
    // Without a "=", `what` is the whole word, and a start one past its end would make substr
    // throw. The limit gives "precise" an empty content instead.
    const std::string_view content = word.substr(std::min(what.size() + 1, word.size()));
    if (what == "speed") {
        s.speed(parse_number(content, 1));
    } else if (what == "precise") {
        s.precise = true;
    } else if (what == "box" || what == "slices") {
        const auto sides = numbers(content, 4, where);
        (what == "box" ? s.mask : s.margins) = std::array{sides[0], sides[1], sides[2], sides[3]};
    } else {
        throw std::runtime_error(where + ": nobody knows \"" + std::string(word) + "\"");
    }
}

// "NAME = OTHER [ORIGIN] [in=GROUP]"
void read_alias(sheet& s, const std::vector<std::string>& words, const std::string& where)
{
    s.same_as = words[2];
    if (words.size() > 3) {
        const auto origin = numbers(words[3], 2, where);
        s.origin(origin[0], origin[1]);
    }
    if (words.size() > 4 && words[4].starts_with("in="))
        s.in(words[4].substr(3));
}

// An alias, or "NAME SIZE FRAMES ORIGIN GROUP" and options
void read_row(sheet& s, const std::vector<std::string>& words, const std::string& where)
{
    s.name = words[0];
    if (words.size() >= 3 && words[1] == "=")
        return read_alias(s, words, where);
    if (words.size() < 5)
        throw std::runtime_error(where + ": a row needs a name, size, frames, origin and group");
    const auto size = numbers(words[1], 2, where), frames = numbers(words[2], 1, where), origin = numbers(words[3], 2, where);
    s.size(size[0], size[1]).count(frames[0]).origin(origin[0], origin[1]).in(words[4]);
    for (std::size_t i = 5; i < words.size(); ++i)
        read_option(s, words[i], where);
}

// Neutral and unmistakable: a hatched grey card with a question mark.
void draw_stand_in(canvas& c, int)
{
    const int w = c.width(), h = c.height();
    if (w < 5 || h < 5) {
        c.box(0, 0, w, h, stone[4]);
        return;
    }
    // Two of every eight diagonals get stone[3]: an x + y of 0 or 1 halves to 0, while 2 to 7
    // halve to 1, 2 and 3.
    c.each(0, 0, w, h, [](int x, int y) { return (x + y) / 2 % 4 == 0 ? stone[3] : stone[2]; });
    c.frame(0, 0, w, h, stone[5]);
    if (w >= 9 && h >= 9) {
        c.box(w / 2 - 3, h / 2 - 4, 7, 8, stone[1]);
        c.text(w / 2 - 1, h / 2 - 2, "?", stone[6]);
    }
}

// The picture must not be larger than the result, which `finish` checks before. An odd rest goes
// to the right and the bottom: 10 pixels in 13 start at 1 and leave 2 behind them.
canvas in_the_middle(const canvas& picture, int width, int height)
{
    canvas result(width, height, picture.seed());
    result.draw(picture, (width - picture.width()) / 2, (height - picture.height()) / 2);
    return result;
}

}

void in_parallel(std::size_t count, const std::function<void(std::size_t)>& work)
{
    std::atomic<std::size_t> next = 0;
    std::exception_ptr failure;
    std::mutex lock;
    // `next++` hands out the old value in one atomic step, so no two threads get the same index.
    // An exception that left a thread's function would end the program, so it is kept for the
    // caller, and the loop goes on with the other jobs.
    const auto run = [&] {
        for (std::size_t i; (i = next++) < count;)
            try {
                work(i);
            } catch (...) {
                const std::lock_guard hold(lock);
                failure = std::current_exception();
            }
    };
    std::vector<std::jthread> threads;
    // Counts from 1 because the calling thread works too. If the number of cores is unknown it is
    // 0, and that thread does everything alone.
    for (unsigned i = 1; i < std::thread::hardware_concurrency(); ++i)
        threads.emplace_back(run);
    run();
    // Destroying a jthread joins it; only after that may `failure` be read without the lock.
    threads.clear();
    if (failure)
        std::rethrow_exception(failure);
}

frame_drawing edged(frame_drawing draw, rgba edge)
{
    return [=](canvas& c, int frame) {
        draw(c, frame);
        c.outline(edge);
    };
}

album::album(const std::string& names_folder)
{
    for (const std::string& file : list_folder(names_folder).files)
        read_table(names_folder + "/" + file);
}

void album::read_table(const std::string& path)
{
    const std::optional<std::string> content = read_file(path);
    if (!content)
        throw std::runtime_error("can't read " + path);
    int line_number = 0;
    for (const std::string& line : split(*content, "\n")) {
        const std::string where = path + ":" + std::to_string(++line_number);
        std::vector<std::string> words = split(trim(line), " ");
        // Columns lined up with several spaces leave empty words, which would shift the places
        // that `read_row` counts on.
        std::erase(words, "");
        if (words.empty() || words[0][0] == '#')
            continue;
        const auto [place, fresh] = sheets_.try_emplace(words[0]);
        if (!fresh)
            throw std::runtime_error(where + ": " + words[0] + " stands here twice");
        read_row(place->second, words, where);
    }
}

// A given speed wins, even 0. Without one, a "city" group with 3 frames gets 0, and with a single
// frame 1.
double sheet::speed_in_game() const
{
    const bool is_scenery = group.starts_with("Dynamic_") || group.starts_with("city") || name.starts_with("ts_");
    return animation_speed.value_or(is_scenery && frame_count > 1 ? 0 : 1);
}

const sheet* album::find(std::string_view name) const
{
    const auto place = sheets_.find(name);
    return place == sheets_.end() ? nullptr : &place->second;
}

std::vector<std::string> album::undrawn(std::string_view start) const
{
    std::vector<std::string> names;
    for (auto i = sheets_.lower_bound(start); i != sheets_.end() && i->first.starts_with(start); ++i)
        if (i->second.subject.empty() && i->second.same_as.empty())
            names.push_back(i->first);
    return names;
}

// A drawing replaces an alias from the tables, so `same_as` is cleared here, and `same` sets it
// only afterwards. A name without a row gets a new sheet, for which `finish` still wants a size
// and a group.
sheet& album::entry(std::string_view name)
{
    sheet& s = sheets_.try_emplace(std::string(name)).first->second;
    if (s.drawing || !s.frames.empty())
        throw std::runtime_error(std::string(name) + " is drawn twice, by " + s.subject + " and by " + current_subject);
    s.name = name;
    s.subject = current_subject;
    s.same_as.clear();
    return s;
}

sheet& album::draw(std::string_view name, frame_drawing drawing)
{
    sheet& s = entry(name);
    s.drawing = std::move(drawing);
    return s;
}

sheet& album::draw(std::string_view name, std::vector<canvas> frames)
{
    sheet& s = entry(name);
    // The size has to be taken before the move and the count from the sheet after it. Without a
    // width there must be at least one frame.
    if (s.width == 0)
        s.size(frames[0].width(), frames[0].height());
    s.frames = std::move(frames);
    return s.count(int(s.frames.size()));
}

sheet& album::same(std::string_view name, std::string_view other)
{
    sheet& s = entry(name);
    s.same_as = other;
    return s;
}

void album::finish(std::string_view subject)
{
    struct job {
        sheet* of;
        int frame;
    };
    std::vector<job> jobs;
    // With a subject, the sheets of others are passed over, undrawn ones too, and aliases stay
    // unfilled.
    for (auto& [name, s] : sheets_) {
        if (!s.same_as.empty() || (!subject.empty() && s.subject != subject))
            continue;
        if (s.width <= 0 || s.height <= 0 || s.group.empty())
            throw std::runtime_error(name + " needs a row in names/, or a size and a group where it is drawn");
        if (!s.frames.empty()) {
            for (canvas& frame : s.frames) {
                if (frame.width() > s.width || frame.height() > s.height)
                    throw std::runtime_error(
                        name + " is drawn larger than its " + std::to_string(s.width) + " x " + std::to_string(s.height));
                frame = in_the_middle(frame, s.width, s.height);
            }
            continue;
        }
        if (!s.drawing) {
            s.drawing = draw_stand_in;
            s.stand_in = true;
        }
        // Room for the frames is made before the threads start, so each job writes to an element
        // of its own and needs no lock.
        s.frames.resize(std::size_t(s.frame_count));
        for (int i = 0; i < s.frame_count; ++i)
            jobs.push_back({&s, i});
    }
    in_parallel(jobs.size(), [&](std::size_t i) {
        const auto [s, frame] = jobs[i];
        // The seed rests on the name and the frame alone, not on the thread or the order in which
        // jobs are taken.
        canvas c(s->width, s->height, seed_of(s->name) + std::uint32_t(frame));
        s->drawing(c, frame);
        snow_on_edges(c, s->group);
        s->frames[std::size_t(frame)] = std::move(c);
    });
    for (auto& [name, s] : sheets_)
        if (!s.same_as.empty() && subject.empty()) {
            // An alias of an alias is refused, so one pass is enough whatever the order of the
            // names. Origin and speed stay the alias's own.
            const sheet* other = find(s.same_as);
            if (!other || !other->same_as.empty())
                throw std::runtime_error(name + " shows the pictures of " + s.same_as + ", which has none of its own");
            s.size(other->width, other->height).count(other->frame_count).in(s.group.empty() ? other->group : s.group);
            s.stand_in = other->stand_in;
        }
}
