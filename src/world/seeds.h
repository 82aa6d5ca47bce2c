#pragma once
// Where the game's random source begins. Every played room has a seed of its own, and the same seed gives the same raid.

#include <cstdint>

// At start-up, and before the seed of each raid is drawn. With MORVAST_SEED in the environment that number stands in for the
// clock at the first seeding of a run, and later ones draw on from it.
void seed_from_clock();

void choose_map_seed();  // draws the room's seed, logs it and seeds the random source with it
std::uint32_t map_seed();
void set_next_raid_seed(std::uint32_t seed);  // for tests and tools: the next raid room takes it instead of drawing one
