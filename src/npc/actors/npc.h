#pragma once
// The class of all NPCs: people, animals and monsters. Its fields stand in blocks by subject. Mods know them by the same names,
// and a point as two numbers: `move_point` is "move_point_x" and "move_point_y" for them.
//
//     to kill one          bring `hp` to 0, with npc_damage; it dies in its next step
//     to remove one        set `delete_npc`, then destroy it: no body, no consequences
//     to park one          state = npc_state::dummy
//     to send one hunting  set_timer(npc::timer_hunt_player, 2)
//     to send one walking  fill `path_goto`, set `follow_path` and `path_create_now`

#include "dialogue/speaker_memory.h"
#include "engine/audio/audio.h"
#include "engine/space/paths.h"
#include "engine/world/instance.h"
#include "inventory/traders/trader_counter.h"
#include "npc/actors/aim_circle.h"
#include "npc/actors/hit_flash.h"
#include "npc/actors/lazy_mind.h"
#include "npc/data/npc_definitions.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace ai {
struct execution_record;
}
struct beast_mind;
struct weighted_mind;

struct npc_identity {
    key object_id;  // the name of its kind, by which mods register for its events
    npc_key npc_id = "dummy";
    std::string npc_name = "???";
    key npc_speaker_id{"no_speaker"};
    value npc_override;  // a definition that a mod has chosen in place of the kind's own
    faction_id faction = "";
    npc_state state = npc_state::dummy;
    std::optional<npc_state> state_before, prev_state;  // at the end of the last step, and at the last check for a change
    bool npc_spawned_event_sent = false, npc_died_event_sent = false;
    bool quest_contract_is_me = false;  // it is the target of a contract, whose quest has the slot below
    int quest_contract_grid_pos = -1;
    std::optional<int> ai_roster_index;  // its slot in the raid's roster
};

struct npc_body {
    double hp = 1;
    bool hp_set = false;  // `hp` includes the difficulty's factor
    bool can_be_damaged = true, red_blood = true;
    item_id armor_id = no_item, backpack_now = no_item;
    double armor_dur = 100;
    bool hit = false;  // bitten a moment ago, and safe from the next bite
    handle<> id_of_the_killer;
    bool first_shot_from_player = false;  // the player has hit it, and lost standing with its faction for that
    bool bullet_checked = false;          // its death was counted as the player's kill; see credit_kill
    bool delete_npc = false;
    bool play_sound_death = true;
    bool create_item_in_chest = true;       // as in `container`
    bool dead_outside_game_window = false;  // set by mods: sets `create_item_in_chest` to false at its death
};

struct npc_movement {
    double hspd = 0, vspd = 0;  // px a frame, for `collision`
    point move_point;           // where it wants to go; an x of 0 means nowhere yet
    path path_to_target;
    bool path_is_valid = false;
    double path_timer = 30, path_timer_reset = 30;  // calls of enemy_path since its last search, and from one to the next
    double steered_way = 0;                         // the direction of the last step of steer_to_goal
    int steering_pause = 0;                         // frames
    point original;                                 // where it was created

    // A leash keeps an NPC of the tree AI within the radius of `original`. People of the older AI may leave it, but they
    // ignore targets that are farther away from there.
    bool leash_to_spawn = false;
    double leash_radius = 300;

    // The long walk of a travelling group. `path_goto` holds its waypoints, `lista_path` all points of the way through them,
    // and `path_position_now` is the index of the last point reached.
    bool follow_path = false, path_create_now = false;
    std::vector<point> path_goto, lista_path;
    int path_position_now = 0;
    colour path_color = 0;  // of that way on the developers' map

    bool force_moving_towards_player = false;
    double current_move_speed_multiplier = 1, move_speed_multiplier_from_skills = 1;
    // Two skills of the player's that slow an NPC which he has hit.
    double frames_left_of_impaler_shot_1 = -1, frames_left_of_impaler_shot_2 = -1;
    int unstuck_counter_timer = 0, unstuck_counter_timer_max = 15, unstuck_counter = 0, unstuck_counter_max = 10;
};

struct npc_targeting {
    handle<> target;  // a player or an NPC, hostile or not
    relation target_relation = relation::neutral;
    handle<> search_target_id;  // the target that it goes for or searches, also while that is out of sight
    bool target_seen = false;
    point last_seen;   // where it last knew the target to be
    point last_known;  // where the target was when this NPC last fired; the weighted AI also sets it while it sees the target
    point last_shot;   // where the last loud shot came from that hit this NPC while it had no enemy

    // When the NPC hears a target shoot that isn't its enemy yet, the place of the shot becomes `last_seen` so many frames later.
    bool last_seen_delay = false;
    point last_seen_delay_point;
    int last_seen_delay_timer = 0, last_seen_delay_timer_max = 45;

    bool hear_target_shoot = false;
    int just_shot = 0;           // 1: hit by a loud shot; 2: it or an ally nearby was hit by a silenced one
    int shooted_first_time = 0;  // 1 after the first hit while it had no enemy, 2 once the weighted AI has reacted to it
    int mutant_lost_sight_timer = 0;
    bool no_leash = false;             // a monster that never gives a target up
    bool prologue_relentless = false;  // a wolf that attacks without its pack
    double reset_state_to_patrol_time = 600;

    // The meter that fills while the player is in view. When it is full the player is noticed.
    double alert_player = 0, alert_player_max = 45, alert_player_max_value = 45;

    // Two searches take too long to be made in every frame. These count the calls until the next one.
    int find_target_cooldown = 0, ask_range_pos_cooldown = 0;
    std::optional<handle<npc>> _ft_npc_n;  // the target that the last search found; empty before the first search
    double _ft_npc_r = 1000;               // that NPC's standing with this one's faction
};

// How far recoil has moved the gun that is drawn: its tilt in degrees, and its way back in px with the direction of that.
struct weapon_kick {
    double off_angle = 0, off_amount = 0, off_dir = 0;
};

struct npc_armament {
    item_id arma_now = "makarov";
    key tipo_arma_equipped{"pistol"};
    ref<record> mod_container;
    std::uint32_t weapon_seed = 0;  // the seed by which its attachments are drawn
    int ammo_magazine = -1;         // rounds in a full magazine without attachments; below 0 if it never got a weapon
    int ammo_now = 0;
    item_id ammo_id_now = no_item;
    bool shooting = false, reloading = false, have_to_reload = true;
    double recoil_total = 3, recoil_arma = 0, recoil_shooting = 0;
    class_npcr_recoil NPCrecoil;
    weapon_kick kick;
    bool draw_weapon = true;

    double weapon_pointing_direction = 0;                          // where it aims and looks
    double weapon_pointing_angle = 1, weapon_pointing_amount = 0;  // its sway at rest, in degrees a frame: at most, and now
    double angle_increase_for_target = 6;                          // degrees that it turns in a frame
    int shoot_time = 0, shoot_time_max = 60;                       // frames that the burst has lasted, and may last

    // `riflessi`, the reflexes, counts the frames since the NPC wanted to fire. The first shot comes at `riflessi_max`, which
    // is worked out from the other values.
    double riflessi = 0, riflessi_max = 0;
    double reflexes_minimum = 0, reflexes_angle_min = 0, reflexes_angle_max = 0;
    double reflexes_distance_min = 0, reflexes_distance_max = 0;
    bool reflexes_can_change = true, reflexes_shot = false;
    double reflex_min_distance_last_known = 30;

    int grenade_amount_max = 0, grenade_amount_thrown = 0;
    bool grenade_flash = false;  // blinded
    double grenade_flash_timer = 0, grenade_flash_timer_max = 300;
};

struct npc_tree_ai {
    bool ai_is_human = false, ai_equipment_ready = false, ai_prepared = false, ai_dev_requested = false;
    value ai_spawn_override, ai_team_id;
    std::optional<double> ai_seed;
    std::shared_ptr<ai::execution_record> ai_execution;
    key ai_status{"legacy"}, ai_controller_source{"legacy"};

    // Its callouts. Their times are frames of the AI; see ai_world_frame().
    int ai_callout_at = 0;  // before this frame it calls out urgent things only
    std::vector<std::pair<key, int>> ai_bark_kind_frames;
    std::string ai_bark_last_line;

    // The report of an NPC in one of the older states to those of the AI. It is worked out once a frame, so that all who ask in
    // that frame are told the same.
    int ai_legacy_report_frame = -1, ai_legacy_callout_frame = 0;
    handle<> ai_legacy_report_target;  // none when it saw nothing
    point ai_legacy_report_place;
    point ai_legacy_report_offset;  // the error of that place, as a point in the unit circle
};

struct npc_roaming {
    int roaming_group_id = -1;
    double roaming_patrol_speed = 0, roaming_travel_speed = 0;
    // The equipment that this NPC has lost in a fight off screen, also to a winner that takes nothing. Its body doesn't hold it.
    bool roaming_strip_equipment = false, roaming_strip_weapon = false, roaming_strip_armor = false,
         roaming_strip_backpack = false;
    bool roaming_armor_rolled = false;            // it is drawn already whether that fight has ruined its armour
    ref<array> carried_loot = make_ref<array>();  // stacks that it picked up
    std::string roaming_loot_tier;
    handle<> roaming_hostile_target;
};

struct npc_dealings : trader_counter {
    speaker_memory speaker_tables;
    bool can_talk = true;  // it may say a line, which is shown above its head
    bool can_talk_reset = false;
    double can_talk_reset_timer = 0, can_talk_reset_timer_max = 180;
    int quest_max = 0;
    ref<array> quest_array = make_ref<array>();  // ids on offer, "" for a free place; [-1] if it gives no quests
};

constexpr falloff npc_shot_reach{128, 500, 1};

struct npc_presence {
    sprite_id sprite_idle, sprite_move, sprite_dead, sprite_before;
    double target_for_image_scale = 0;  // the x that it faces
    bool lock_image_xscale = false;
    hit_flash shader_hit = hit_flash::none;
    std::uint64_t last_flash = 0;   // the frame in which it began
    mutable bool on_screen = true;  // when it was last drawn
    double walk_time = 0;           // towards the next footstep
    int frames_at_rest = 1000;      // since it last moved; the count ends where more makes no difference
    sound_emitter emitter_shoot{{}, npc_shot_reach}, emitter_walk{{}, {16, 164, 1}}, emitter_talk{{}, {32, 164, 1}};

    // It fades when the player can't see it.
    static constexpr double frames_before_fading = 30;  // for the first time
    double timer_visible = 0, timer_visible_max = 45, a_gain = 0.1;
    double remain_visible_frames = -1, frames_left_of_prolonged_vision = -1;
    int hover_frames = 0, skill_vital_shooting_frames = 0;  // in a row under the player's aim
};

class npc : public instance,
            public npc_identity,
            public npc_body,
            public npc_movement,
            public npc_targeting,
            public npc_armament,
            public npc_tree_ai,
            public npc_roaming,
            public npc_dealings,
            public npc_presence {
public:
    enum timer : int {
        timer_reload,
        timer_fire_interval,
        timer_hit_flash,
        timer_unstuck,
        timer_bite_immunity,
        timer_give_up,
        timer_hunt_player,
        timer_parking,
        timer_recovery,  // a person goes back to its patrol; a monster may attack again
        timer_settle,    // the frame after its creation
        timer_quest_offers,
        timer_supplies,  // its cartridge, and a trader's stock
    };

    lazy_mind<beast_mind> beast;        // states/beast_mind.h
    lazy_mind<weighted_mind> weighted;  // weighted_ai/weighted_mind.h

    static void list_fields(field_table& fields);

    void on_create() override;  // the classes of people and monsters call npc_setup() afterwards
    void on_begin_step() override;
    void on_timer(int number) override;
    void on_step() override;
    void on_end_step() override;
    void on_draw() const override;  // draws nothing of the NPC itself
    void on_draw_end() const override;
    void on_destroy() override;
    void on_clean_up() override;

    double spd_alerted() const { return npc_get_spd_alerted(npc_id, current_move_speed_multiplier); }
    double spd_not_alerted() const { return npc_get_spd_not_alerted(npc_id, current_move_speed_multiplier); }

    void stand_still();                     // `hspd` and `vspd` only; a path goes on
    double aim_aside() const;               // -1 to the left to 1 to the right; 0 when it aims steeply up or down
    void face_aim();                        // turns the sprite the way of `weapon_pointing_direction`
    void flash(hit_flash look);             // for three frames
    void scale_hp_once(double difficulty);  // multiplies `hp`, at the first call only; the dead stay dead
};

// Null for anything else.
npc* as_npc(instance* object);
const npc* as_npc(const instance* object);

faction_id faction_of(const instance& actor);  // of an NPC or a player; none for other things

// for (npc& n : each_npc()) ...
class npc_walk {
public:
    struct iterator : instance_walk::iterator {
        npc& operator*() const { return static_cast<npc&>(instance_walk::iterator::operator*()); }
    };

    npc_walk(kind_id kind, who seen) : walk_(kind, seen) {}
    iterator begin() const { return {walk_.begin()}; }
    iterator end() const { return {walk_.end()}; }

private:
    instance_walk walk_;
};
npc_walk each_npc(who seen = who::active);
npc_walk each_npc(kind_id kind, who seen = who::active);  // a kind below "npc_parent"
