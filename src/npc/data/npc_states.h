#pragma once
// The states of NPCs. A state says what an NPC is doing. Game data and mods know the states by these names.
//
// Some are Italian: `ringhio` is a growl, `ruggito` a roar, `ululato` a howl, `raspare` pawing the ground, `carica` a charge
// and `frenata` the slide after it, `amico` a friend, `bancone` the bar, `ingresso` an entrance, `posso_passare` "may I pass".

#include "core/value.h"

#include <cstdint>
#include <optional>
#include <string_view>

// clang-format off
#define MORVAST_NPC_STATES(X) \
    /* In the first two an NPC does nothing; in the third the AI drives it */ \
    X(dummy) X(deactivate) X(human_general) \
    /* People who keep their place */ \
    X(dummy_bunker) X(human_no_move) X(tovmark_hub) X(unknown_sewer) X(forest_trader) X(junk_trader) X(guardia_ingresso) \
    X(guardia_iniziale) X(guardia_iniziale_posso_passare) X(crimson_ingresso_base) X(crimson_leader) X(quest_swamp_leader_talk) \
    /* People at leisure */ \
    X(scientist_idle) X(scientist_working) X(human_fuma_sigaretta) X(human_eat) X(human_drink) X(human_play_guitar) \
    X(human_go_near_fire) X(human_hub_general) X(human_go_to_bancone_hub) X(human_go_to_original_position) \
    /* People in a fight */ \
    X(human_patrol) X(human_aim_neutral_target) X(human_alert) X(human_move_to_shoot_position) X(human_shoot) \
    X(human_take_cover) X(human_chase_target) X(human_look_around) X(human_reloading) \
    /* Monsters */ \
    X(mutant_patrol) X(mutant_alert) X(human_encounter_chase) X(ghoul_attack1) X(big_aggro) X(big_ruggito) X(big_attack1) \
    X(blink_attack1) X(wraith_fire_patrol) X(wraith_fire_alert) X(wraith_electric_patrol) X(wraith_electric_alert) \
    X(crystal_violet_alert) X(infestation_idle) \
    /* Animals */ \
    X(wolf_idle1) X(wolf_idle2) X(wolf_sleep) X(wolf_move_to_eat) X(wolf_eat) X(wolf_ringhio) X(wolf_alert) X(wolf_attack_1) \
    X(wolf_attack_2) X(wolf_run_to_amico) X(wolf_ululato) X(wolf_attack) X(wolf_attack2) \
    X(boar_alert) X(boar_frenata) X(boar_raspare) X(boar_carica) X(rabbit_idle) X(rabbit_idle2) X(rabbit_escape) \
    X(crow_idle1) X(crow_idle2) X(crow_eat) X(crow_pause_eat) X(crow_move_to_target) X(crow_escape)

enum class npc_state : std::uint8_t {
#define X(name) name,
    MORVAST_NPC_STATES(X)
#undef X
    count
};
// clang-format on
constexpr std::size_t npc_state_count = static_cast<std::size_t>(npc_state::count);

std::string_view npc_state_name(npc_state state);
std::optional<npc_state> npc_state_by_name(std::string_view name);

// Scripts read and write a state by its name. An unknown name is reported as the mod's mistake and changes nothing.
value field_value(npc_state state);
void read_field(const value& from, npc_state& into);
