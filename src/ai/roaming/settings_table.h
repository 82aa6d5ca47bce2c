// Every number of "continuous_roaming" in roaming.json, with its default. This one table makes the members of
// `ai::roaming_config` and reads them from the file, so it has no include guard.

// clang-format off
// Travel
ROAMING_SETTING(rest_seconds_min, 0)
ROAMING_SETTING(rest_seconds_max, 0)
ROAMING_SETTING(trip_distance_min_px, 800)
ROAMING_SETTING(trip_distance_max_px, 6000)
ROAMING_SETTING(map_border_margin_px, 320)
ROAMING_SETTING(destination_tries, 30)
ROAMING_SETTING(straggler_wait_seconds, 60)
ROAMING_SETTING(failed_destination_limit, 3)
ROAMING_SETTING(failed_destination_wait_seconds, 15)
ROAMING_SETTING(offscreen_speed_multiplier, 1)

// Fights off screen
ROAMING_SETTING(offscreen_fight_range_px, 120)
ROAMING_SETTING(offscreen_fight_chance_percent, 50)
ROAMING_SETTING(offscreen_fight_interval_seconds, 8)
ROAMING_SETTING(offscreen_fight_power_exponent, 1)

// Gunfire
ROAMING_SETTING(noise_merge_distance_px, 250)
ROAMING_SETTING(noise_spot_limit, 8)
ROAMING_SETTING(noise_spot_lifetime_seconds, 90)
ROAMING_SETTING(noise_active_seconds, 20)
ROAMING_SETTING(noise_hearing_range_px, 1500)
ROAMING_SETTING(noise_response_chance_percent, 60)
ROAMING_SETTING(noise_response_cooldown_seconds, 120)
ROAMING_SETTING(noise_responders_per_spot, 2)
ROAMING_SETTING(noise_patient_distance_px, 300)
ROAMING_SETTING(noise_patient_distance_spread_percent, 20)
ROAMING_SETTING(noise_patient_wait_seconds, 40)
ROAMING_SETTING(noise_arrival_radius_px, 96)
ROAMING_SETTING(noise_scavenger_quiet_seconds, 30)
ROAMING_SETTING(noise_travel_speed_multiplier, 1)

// After a fight
ROAMING_SETTING(regroup_after_combat_seconds, 8)
ROAMING_SETTING(departure_health_percent, 30)
ROAMING_SETTING(departure_timeout_seconds, 240)

// Claims on bodies
ROAMING_SETTING(claim_lifetime_seconds, 180)
ROAMING_SETTING(claim_player_distance_px, 64)
ROAMING_SETTING(claim_approach_distance_px, 64)
ROAMING_SETTING(claim_stand_distance_min_px, 24)
ROAMING_SETTING(claim_stand_distance_max_px, 48)
ROAMING_SETTING(claim_aim_distance_px, 140)
ROAMING_SETTING(claim_warning_seconds, 3)
ROAMING_SETTING(claim_warning_repeat_seconds, 4)
ROAMING_SETTING(claim_loot_reach_px, 28)
ROAMING_SETTING(claim_loot_seconds, 4)
ROAMING_SETTING(scavenger_body_radius_px, 300)
ROAMING_SETTING(scavenger_body_lifetime_seconds, 240)
ROAMING_SETTING(recent_body_limit, 24)
ROAMING_SETTING(static_heir_radius_px, 250)
// clang-format on

#undef ROAMING_SETTING
