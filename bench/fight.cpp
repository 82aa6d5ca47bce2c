// The logic of a frame while two armies fight it out among cover, all awake and driven by the tree. Nobody dies, so the fight
// keeps its size.

#include "ai/core/execution.h"
#include "core/random.h"
#include "engine/world/frame.h"
#include "measure.h"
#include "player/local_player.h"
#include "player/player.h"
#include "scene.h"

namespace {

// Times 3,000 frames of a battle, once with 40 people and once with 80, and prints the median, the
// slow end and how the cost grows. For each size frames_with builds the map, deploys two sides and
// steps the room, and at reads shares from the sorted times. A growth of 2 means that the cost per
// person stays the same; more means that people cost more in a crowd.
constexpr int columns = 56, rows = 32, cell = 16;  // all of it lies within the area that is awake

std::string battlefield()
{
    constexpr int pieces_of_cover = 60;
    random_source random(5);
    std::vector<std::string> map(rows, '#' + std::string(columns - 2, '.') + '#');
    map.front() = map.back() = std::string(columns, '#');
    for (int i = 0; i < pieces_of_cover; ++i) {
        const int row = static_cast<int>(random.real(2, rows - 4)), column = static_cast<int>(random.real(2, columns - 4));
        // Each piece is two cells, upright for odd i and lying for even i. The ranges above leave
        // room for the second cell within the border.
        map[row][column] = map[row + i % 2][column + 1 - i % 2] = '#';
    }
    // Set after the cover, which could otherwise overwrite the player's cell.
    map[rows / 2][columns / 2] = 'P';
    std::string text;
    for (const std::string& row : map)
        text += row + '\n';
    return text;
}

void deploy(int people)
{
    constexpr const char* kinds[] = {
        "crimson_preset_veteran", "bandit_preset_skilled", "crimson_preset_rookie", "bandit_preset_master"};
    random_source random(17);
    for (int placed = 0; placed < people;) {
        // Even numbers go west and odd ones east. The kinds alternate in the same step, so the
        // crimson ones stand in the west and the bandits in the east.
        const bool west = placed % 2 == 0;
        const point place{columns * cell / 2 + random.real(40, 220) * (west ? -1 : 1), random.real(cell, (rows - 1) * cell)};
        // placed has not moved on yet, so the same person is tried again at another place.
        if (!ai_world_motion_clear(place - point{8, 8}, place + point{8, 8}))
            continue;
        as_npc(&create(kind_by_name(kinds[placed++ % std::size(kinds)]), place))->weapon_pointing_direction = west ? 0 : 180;
    }
}

// In order of length.
std::vector<double> frames_with(int people)
{
    constexpr int frames_to_meet = 180, frames = 3000;
    constexpr double least_share_fighting = 0.8;
    scene room(battlefield());
    set_drawing(false);
    deploy(people);

    std::vector<double> times;
    int fighting = 0;
    // Frames below 0 are stepped without being timed, which gives the sides 180 frames to meet.
    for (int frame = -frames_to_meet; frame < frames; ++frame) {
        player& bystander = *local_player();
        // Renewed before each step, because damage from the last one would otherwise add up and
        // end the fight.
        bystander.hp = bystander.hp_max = 1e6;
        bystander.wound = 0;
        bystander.bleed = 0;
        for (npc& person : each_npc()) {
            person.hp = 1e6;
            fighting += frame >= 0 && person.ai_execution && person.ai_execution->knowledge.valid;
        }
        const auto start = std::chrono::steady_clock::now();
        room.step();
        if (frame >= 0)
            times.push_back(std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
    }
    // For 40 people this asks for 96,000 of 120,000 turns with a known enemy. Falling short is
    // logged, and the times are still returned.
    if (fighting < least_share_fighting * people * frames)
        trace_error("Only ", fighting / frames, " of ", people, " people have fought.");
    std::ranges::sort(times);
    return times;
}

// Needs sorted times and at least one. Of 3,000 frames a share of 0.99 reads index 2,969.
double at(const std::vector<double>& times, double share) { return times[std::size_t(share * double(times.size() - 1))]; }

}

int main()
{
    begin_benchmark();
    const std::vector<double> forty = frames_with(40);
    print_figure("fight.frame", at(forty, 0.5), "ms");
    print_figure("fight.frame.p99", at(forty, 0.99), "ms");
    print_figure("fight.growth ratio", at(frames_with(80), 0.5) / at(forty, 0.5), "");
}
