#pragma once

// The prices of services in the hub, in roubles for one point of health, wounds, radiation, hunger or thirst.
struct service_prices {
    double heal_hp_k, heal_wound_k, heal_rad_k, refill_hunger_k, refill_thirst_k;
};
service_prices service_prices_now();  // those of the difficulty at the first call in this room
