#pragma once
// Chooses the seeds of the game's random source. Every played room has one of its own, and the same seed gives the same raid.

#include <cstdint>

// Seeds the random source from the clock, at start-up and before the seed of each raid is drawn. When the environment has
// MORVAST_SEED, the first call of a run uses that number instead, and later calls use random numbers that follow from it.
void seed_from_clock();

void choose_map_seed();  // draws the room's seed, logs it and seeds the random source with it
std::uint32_t map_seed();
void set_next_raid_seed(std::uint32_t seed);  // for tests and tools: the next raid room takes it instead of drawing one
