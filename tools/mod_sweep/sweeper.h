#pragma once
// A mod that calls functions with missing, wrong and absurd arguments, and a player who has to live with it. Errors that are
// reported to the mod are fine. Anything else that goes wrong throws `fatal_error`, or ends the program.

#include "call_maker.h"
#include "craftsman.h"
#include "modder.h"

struct sweep_orders {
    std::uint32_t seed = 1;
    int spoilt_calls = 40;           // of each function, in each place
    std::size_t things_to_try = 40;  // of the items and the containers that the calls have named
    std::function<void(const std::string&)> tell = [](const std::string&) {};  // before each call and each step of play
};

// Those whose names begin with one of the prefixes; all of them without any.
std::vector<const mod_function*> functions_for_mods(std::span<const std::string> prefixes = {});

class sweeper {
public:
    sweeper(std::vector<const mod_function*> functions, sweep_orders orders);

    // Plays the menu, the init script, the hub, a draw script, a raid, and at last the same slot with the mod switched off.
    void run();
    const call_maker& calls() const { return calls_; }

    // Creates an instance of each of these kinds, and lets it act for a while. Gives the errors of those that were refused.
    std::string create_objects(bool on_raid, int first_kind, int count);

private:
    std::vector<std::string> call_all();  // gives the calls that were made
    void call_all_while_drawing();
    void start_with(const std::vector<std::string>& init_calls);
    void resume_game();
    std::vector<key> some_named(bool (*is_wanted)(key));
    void live(int frames);
    void end_particles();
    void close_screens();
    void try_item(item_id item);
    void play();
    void run_errands();

    modder mods_;
    craftsman game_{display_mode::recorded, looter::pockets::as_issued};
    std::vector<const mod_function*> functions_;
    sweep_orders orders_;
    call_maker calls_;
    random_source dice_;
};
