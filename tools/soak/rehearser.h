#pragma once
// Plays a round by keys and mouse alone and writes it down as a script, which the real program can then play frame for frame.
// The script also makes that program tell its promises in the log.

#include "autopilot.h"
#include "promise.h"

#include "core/random.h"

constexpr std::string_view end_of_round = "The round is over";  // the last thing that the script says

class rehearser : public autopilot {
public:
    // A new game, which is saved and left. The program then stands at its first frame, and has read nothing yet.
    explicit rehearser(std::string_view preset);

    void continue_game();                      // by the menu
    void check_slot(const promise& made);      // continues; throws `fatal_error` unless the slot holds what was promised
    void take_supplies(std::uint32_t seed);    // continues, and saves
    std::string rehearse(std::uint32_t seed);  // continues: stash, barman, conductor, raid, result

private:
    void note(const std::string& line);
    void expect(stage now, std::vector<promise::outcome> outcomes);

    void move_goods();
    void make_deals();
    void make_a_deal();
    void go_on_a_raid();

    random_source dice_;
    std::string script_;
};
