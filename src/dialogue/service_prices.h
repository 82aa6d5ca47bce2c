#pragma once

// What people in the hub take for one point.
struct service_prices {
    double heal_hp_k, heal_wound_k, heal_rad_k, refill_hunger_k, refill_thirst_k;
};
service_prices service_prices_now();  // by the difficulty
