#pragma once
// The switches of the debug menu. They keep their state from room to room.

struct debug_switch_set {
    bool debug_hide_hud = false;
    bool show_debug_position = false;
    bool hud_damage_sysytem = false;  // shows what makes up the damage of the weapon in hand, and figures beside bullets and NPCs
    bool debug_speed = false, debug_fast_wear = false;
    bool show_dynamic_npc_path = false, show_roaming_debug = false;
    bool show_reflexes_npc = false, show_npc_recoil = false, show_npc_state = false;
    bool roaming_enabled = true;
    bool fps_unlocked = false, grass_opt = true, batch_props = true;
};
debug_switch_set& debug_switches();
