/*
 * Runs the prologue as a row of numbered stages. Each step first sees to remarks and ammunition,
 * then counts the timer; when that runs out, the state goes up by one and `enter_stage` does the
 * new stage's one-time work. After that `work_on_stage` tests what the stage waits for, and a
 * result other than 0 starts the timer for the next change. Trigger cells and the event functions
 * step in from outside, by starting the timer or setting the state. The drawing code reads the
 * flags that are renewed here.
 */
#include "dialogue/prologue_director.h"

#include "core/random.h"
#include "core/text.h"
#include "dialogue/prologue.h"
#include "foundation/language.h"
#include "game_ui/hud/speech_text.h"
#include "game_ui/minimap/map_page.h"
#include "game_ui/minimap/markers.h"
#include "inventory/containers/container.h"
#include "inventory/inventory.h"
#include "items/item_getters.h"
#include "items/weapons.h"
#include "npc/actors/npc.h"
#include "player/input/input_actions.h"
#include "player/loadout.h"
#include "player/player.h"
#include "world/families.h"
#include "worldgen/raid_map.h"
#include "worldgen/steps/cells.h"

#include <algorithm>

namespace {

constinit kind_ref director{"prologue"}, companion{"prologue_npc"}, soldier{"green_army_prologue"}, player_kind{"player"};
constinit kind_ref wolf{"enemy_wolf_brown"}, ghoul{"enemy_ghoul"}, bandit{"bandit_preset_rookie"}, speech{"npc_draw_text"};
constinit kind_ref equipment_chest{"chest_prologue_equipment"}, medical_box{"chest_prologue_medication"},
    letter_body{"chest_prologue_letter"}, box_before_anomalies{"prologue_anomaly_box"};

const item_id medkit("medikit_long"), letter("prologue_letter");

constexpr double drawing_depth = -15990;  // just below the crosshair, which the banner must not hide
constexpr double in_sight = 220, at_hand = 24;
// The marker is added and later removed under this same number.
constexpr int letter_marker = 7;
constexpr point letter_cell{120, 63};

// The numbers of texts in dialogue/npc_texts.cpp. When the prologue waits for a speech, it goes on as soon as the text
// with `_end` is shown.
enum text : int {
    a_ghoul = 49,
    a_bandit = 50,
    take_this_kit = 51,
    greeting = 290,
    greeting_end = 291,
    grab_a_gun = 292,
    here_they_come = 294,
    bitten = 295,
    bitten_end = 299,
    mended = 301,
    mended_end = 304,
    lets_trade = 305,
    lets_trade_end = 307,
    find_the_letter = 308,
    find_the_letter_end = 314,
    first_anomaly = 315,
    first_anomaly_end = 317,
    bolt_thrown = 318,
    soldier_calls = 319,
    soldier_shows_exit = 321
};

// The caller must make sure that there is a local player. The limit itself is outside: at a reach
// of 24, a distance of exactly 24 isn't near.
bool is_near(kind_id kind, double reach)
{
    const instance* const found = nearest(kind, local_player()->position());
    return found && player_distance_local(found->position()) < reach;
}

// Entries with a quantity of 0 are passed over, so a used-up stack doesn't count as present.
template <typename Test> bool holds(const ref<array>& stacks, Test is_wanted)
{
    return std::ranges::any_of(stacks->items, [&](const value& entry) {
        const loot stack(entry);
        return stack.quantity() > 0 && is_wanted(stack.item());
    });
}

// Containers that are asleep count too. Otherwise an item would seem to be gone as soon as the
// player has walked away from its chest.
template <typename Test> bool lies_in(kind_id chests, Test is_wanted)
{
    for (const instance& chest : each(chests, who::asleep_too))
        if (holds(container_get_items(chest), is_wanted))
            return true;
    return false;
}

bool is_weapon(item_id item) { return item_fits_category(item, "weapon"); }
bool is_backpack(item_id item) { return item_get_category(item) == "backpack"; }
// While one of these is left in the equipment chest, the chest stays the goal of `npc_grab_a_gun`.
bool is_needed_first(item_id item) { return is_weapon(item) || is_backpack(item) || item_fits_category(item, "ammo"); }
bool is_medkit(item_id item) { return item == medkit; }
bool heals(item_id item) { return item_get_category(item) == "medication" && item_med_get_hp(item) > 0; }

// The wolves appear in one column, at heights from 1668 to 1732, and each starts to hunt when its
// timer of 5 frames is over.
void send_wolves()
{
    constexpr int pack = 3, spread = 32, frames_until_they_hunt = 5;
    constexpr point den{1055, 1700};
    for (int made = 0; made < pack; ++made)
        create(wolf, {den.x, den.y + double(game_random().whole(-spread, spread))})
            .set_timer(npc::timer_hunt_player, frames_until_they_hunt);
    // This goes over the brown wolves that are there, not just the three new ones.
    for (npc& each_wolf : each_npc(wolf))
        each_wolf.no_leash = each_wolf.prologue_relentless = true;
}

void give_repair_kit()
{
    constexpr double worn = 70;
    const item_id weapon = player_loadout_get_item(*local_player(), placement::weapon_1);
    item_id kit = "repair_weapon1_high";
    // A later match replaces an earlier one, so if both kits fit, `repair_weapon2_high` wins.
    // Without a weapon in the first slot, or if neither fits, it stays `repair_weapon1_high`.
    for (const item_id other : {item_id("repair_weapon3_high"), item_id("repair_weapon2_high")})
        if (item_exists(weapon) && item_repair_caliber_fits_weapon(other, weapon))
            kit = other;
    inventory_add_item(kit, 1);
    // The condition becomes 70 whatever it was before, so the new kit has something to repair.
    player_loadout_set_durability(placement::weapon_1, worn);
}

}

prologue_director* the_prologue() { return first_as<prologue_director>(director); }
// The player is tested first, because `is_near` uses him without a check.
bool prologue_bandit_is_near() { return player_exists_local() && is_near(bandit, in_sight); }

const instance* prologue_goal()
{
    using enum prologue_director::stage;
    const prologue_director* const story = the_prologue();
    if (!story || !player_exists_local())
        return nullptr;
    // Sleeping containers are included, so the goal doesn't vanish when the player is far from it.
    const auto the = [](kind_id chest) { return nearest(chest, local_player()->position(), nullptr, who::asleep_too); };
    switch (story->state) {
    case npc_grab_a_gun: return lies_in(equipment_chest, is_needed_first) ? the(equipment_chest) : nullptr;
    // `work_on_stage` renews this flag in each frame of the stage, so the goal disappears once the
    // backpack has been taken out.
    case equip_backpack: return story->backpack_in_chest ? the(equipment_chest) : nullptr;
    case reload_gun:
    // The handle is empty unless `see_to_rounds` has found fitting rounds in this frame, and then
    // the result is null.
    case check_if_wolves_alive: return story->chest_with_rounds.living();
    case player_look_for_medical_box:
    case player_loot_medical_box: return the(medical_box);
    case player_loot_letter: return the(letter_body);
    default: return nullptr;
    }
}

void prologue_director::list_fields(field_table& fields)
{
    fields.add("state", &prologue_director::state);
    fields.add("timer", &prologue_director::timer);
    fields.add("timer_max", &prologue_director::timer_max);
    fields.add("timer_go", &prologue_director::timer_go);
    fields.add("deal_done", &prologue_director::deal_done);
    fields.add("tutorial_jam_fired", &prologue_director::tutorial_jam_fired);
}

void prologue_director::on_create() { depth = drawing_depth; }

// The count isn't reset. If 20 frames have passed and the new length is 5, the stage ends at the
// next step.
void prologue_director::start_timer(int frames)
{
    timer_go = true;
    timer_max = frames;
}

void prologue_director::on_step()
{
    if (!raid_is_playable() || !player_exists_local())
        return;
    player_follow_local(*this);
    make_remarks();
    see_to_rounds();
    chest_found = chest_found || is_near(equipment_chest, at_hand);
    // The count moves only while the timer runs. The first stage begins with a running timer and a
    // length of 60, so it ends in the 60th step that gets this far.
    if (timer_go && ++timer >= timer_max) {
        timer_go = false;
        timer = 0;
        // Without this the second line on the black screen would start where the first one
        // stopped, instead of at its first letter.
        text_counter = 0;
        // The upper limit keeps the state at `last` if a timer runs out there.
        state = std::clamp<int>(state + 1, black_screen, last);
        enter_stage();
    }
    // Only `speak` sets this, so it has to be cleared before the stage's work. Otherwise it would
    // stay set after the speech or the stage is over.
    misses_speech = false;
    // Once started, the timer runs to its end, even if the condition no longer holds in a later
    // frame.
    if (const int frames = work_on_stage())
        start_timer(frames);
    // The player may find the letter before he is sent for it. The stages in between are then
    // skipped, and `enter_stage` removes the marker. In `player_loot_letter` itself the timer
    // leads on as usual.
    if (state < player_loot_letter && inventory_item_exists(letter)) {
        state = player_looted_body;
        enter_stage();
    }
}

// Lets the player remark on the first ghoul and the first bandit, when he isn't saying anything else.
void prologue_director::make_remarks()
{
    if (speech_text_of(player_get_local()))
        return;
    if (!ghoul_spoken && is_near(ghoul, in_sight)) {
        // The flag is set together with the remark, so each remark is made once. If both enemies
        // are near, the ghoul comes first, and the bandit has to wait until that text is gone.
        ghoul_spoken = true;
        draw_npc_text(player_kind, a_ghoul);
    } else if (!bandit_spoken && state >= player_looted_body && prologue_bandit_is_near()) {
        bandit_spoken = true;
        draw_npc_text(player_kind, a_bandit);
    }
}

// Does what happens once at the beginning of a stage. Speeches for which the stage has to wait are started by `speak` instead.
void prologue_director::enter_stage()
{
    constexpr double scratched = 0.9;
    player& me = *local_player();
    switch (state) {
    // Stages that start their timer here wait for nothing and simply last that long.
    case wolves_growl: play_sound(sound_by_name("snd_wolf_ul1"), 30); return start_timer(120);
    case npc_grab_a_gun: draw_npc_text(companion, grab_a_gun); return;
    case npc_sees_wolves: draw_npc_text(companion, here_they_come); return start_timer(120);
    case wolves_attack_spawn_enemies: send_wolves(); return start_timer(30);
    case npc_gives_repair_kit:
        give_repair_kit();
        draw_npc_text(companion, take_this_kit);
        return start_timer(150);
    case player_heal:
        // The next stage needs a rise in health, which is impossible at full health. With a
        // maximum of 100, a player with 95 goes down to 90, while one with 40 keeps his 40.
        me.hp = std::min(me.hp, scratched * me.hp_max);
        player_hp_before = me.hp;
        if (!holds(inventory_get_items(), heals))  // he may have used it on the way back
            inventory_add_item(medkit, 1);
        return;
    case player_trade:
        // If the companion is gone, the stage begins without this change.
        if (npc* const viktor = as_npc(first(companion)))
            viktor->npc_speaker_id = key("tutorial_npc");
        return;
    case npc_says_find_letter: return minimap_add_interesting_marker(letter_cell.x, letter_cell.y, letter_marker);
    case player_looted_body:
        // This removes all pins of the player, not only the one for the letter.
        minimap_markers_now().pins.clear();  // the player was asked to mark the letter, too
        return minimap_remove_interesting_marker_by_id(letter_marker);
    case player_has_thrown_bolt: draw_npc_text(player_kind, bolt_thrown); return start_timer(180);
    default: return;
    }
}

// Called after the timer has been counted, also in the step in which a stage begins. Stages
// without a case return 0 and end from outside: `player_throw_bolt_towards_anomaly` when a bolt
// finds an anomaly, `player_looted_body` when the player walks over a trigger cell.
int prologue_director::work_on_stage()
{
    const player& me = *local_player();
    // `done` is worked out before the call, so `type_line` and `speak` do their work in each
    // frame, whatever they return.
    const auto after = [](int frames, bool done) { return done ? frames : 0; };
    switch (state) {
    case text_wake_up_1: return after(150, type_line("npc.text.hey_wake_up"));
    case text_wake_up_2: return after(150, type_line("npc.text.can_you_hear_me"));
    // At 0.01 a frame, the fade takes about 100 frames. The clamp makes the alpha end at exactly
    // 0, so the comparison is sure to succeed despite rounding.
    case fade_in: screen_alpha = std::clamp(screen_alpha - screen_alpha_k, 0.0, 1.0); return after(90, screen_alpha == 0);
    case npc_introduction: return after(90, speak(companion, greeting, greeting_end));
    case npc_grab_a_gun: return after(20, item_exists(me.arma_now));
    case equip_backpack:
        backpack_in_chest = lies_in(equipment_chest, is_backpack);
        // A backpack that is in neither place, for example because the loadout has none, must not
        // hold the player up, so the stage then ends by itself.
        loadout_has_backpack = backpack_in_chest || holds(inventory_get_items(), is_backpack);
        return after(60, player_loadout_exists(me, placement::backpack) || !loadout_has_backpack);
    case reload_gun: return after(60, player_loadout_get_ammo(me, me.weapon_slot_now) > 0);
    case check_if_wolves_alive: return after(60, !exists(wolf));
    case npc_hit: return after(180, speak(companion, bitten, bitten_end));
    case player_look_for_medical_box: return after(5, is_near(medical_box, 64));
    // A box without the medkit ends the stage too, or the player would search it forever.
    case player_loot_medical_box: return after(5, inventory_item_exists(medkit) || !lies_in(medical_box, is_medkit));
    case player_clear_jam: return after(30, !player_loadout_get_jammed(me, me.weapon_slot_now));
    case player_go_back_to_npc: return after(5, is_near(companion, 128));
    case npc_has_medkit: return after(180, speak(companion, mended, mended_end));
    // The lowest health so far is what counts. If the player drops from 90 to 60 and heals to 65,
    // the stage ends, although he has less than at its beginning.
    case player_heal: player_hp_before = std::min(player_hp_before, me.hp); return after(60, me.hp > player_hp_before);
    case npc_after_player_heal: return after(180, speak(companion, lets_trade, lets_trade_end));
    // The deal alone isn't enough: the player must also be back in his normal state, so the next
    // speech doesn't start during the trade.
    case player_trade: return after(60, deal_done && me.state == player_state::move);
    case npc_says_find_letter: return after(120, speak(companion, find_the_letter, find_the_letter_end));
    case player_open_device: return after(5, kb_pressed(input_action::device) || me.state == player_state::pda);
    case player_open_map: return after(5, minimap_is_open());
    case player_add_marker: return after(5, kb_pressed(input_action::map));
    case player_look_for_letter: return after(5, is_near(letter_body, 96));
    case player_loot_letter: return after(5, inventory_item_exists(letter));
    case player_throw_bolt: return after(120, speak(player_kind, first_anomaly, first_anomaly_end));
    case player_go_to_extraction: let_soldier_call(); return 0;
    default: return 0;
    }
}

// Gives the player more rounds when he has none left for the lesson in reloading or for the wolves, because Viktor doesn't
// fight. If there are rounds in a container of the camp, the player has to fetch these first.
void prologue_director::see_to_rounds()
{
    constexpr double camp_radius = 560, spare_rounds = 10;
    const player& me = *local_player();
    const instance* const viktor = first(companion);
    // Searched anew each frame, so the handle never points to a chest that the player has emptied
    // since.
    chest_with_rounds = {};
    // When the wolves are dead the timer runs, and rounds are no longer needed.
    const bool needs_rounds = state == reload_gun || (state == check_if_wolves_alive && !timer_go);
    if (!needs_rounds || !viktor || me.state != player_state::move || me.reloading || !is_weapon(me.arma_now))
        return;
    const auto fits = [&](item_id item) { return item_fits_category(item, "ammo") && item_ammo_fits_weapon(item, me.arma_now); };
    if (player_loadout_get_ammo(me, me.weapon_slot_now) > 0 || holds(inventory_get_items(), fits))
        return;
    // If several chests qualify, the last one visited is taken, not the nearest.
    for (const instance& chest : each(family::chest_general, who::asleep_too))
        if (distance(chest.position(), viktor->position()) < camp_radius && holds(container_get_items(chest), fits))
            chest_with_rounds = chest;
    if (chest_with_rounds.living())
        return;
    // Once these rounds are in the inventory, the test above returns early, so the gift isn't
    // repeated in each frame.
    inventory_add_item(item_weapon_get_ammo(me.arma_now), spare_rounds);
    // An existing text serves as the carrier, and its line is replaced by the one about the
    // rounds.
    if (speech_text* const call = draw_npc_text(companion, here_they_come))
        call->say(language_get_string("npc.text.viktor_spare_rounds"));
}

// Types on, half a letter in each frame. The line counts as nearly complete two characters before its end.
bool prologue_director::type_line(std::string_view line)
{
    text_now = language_get_string(line);
    const auto length = double(character_count(text_now));
    // For 20 characters this becomes true at a count of 18, which is in the 37th call. The last
    // letters are typed while the timer already runs. A line of two characters or fewer is done in
    // the first call.
    const bool is_nearly_done = text_counter >= length - 2;
    if (text_counter < length)
        text_counter += text_speed;
    return is_nearly_done;
}

// Starts a speech, and starts it again if it was interrupted. Returns true as soon as its last text is shown, and from then on
// while the timer runs. While the player is far away or behind a wall, the speech waits, and goes on when he comes back.
bool prologue_director::speak(kind_id speaker, int first_text, int last_text)
{
    // The running timer has to count as well. Otherwise the speech would start again if its last
    // text disappeared before the stage ended.
    if (timer_go || speech_text_shown(last_text))
        return true;
    misses_speech = !is_near(speaker, in_sight);
    // Any text in the range means that the speech is under way: 295 to 299 for `bitten`. Sleeping
    // texts are included, or a second copy would be started while the player is away.
    for (const instance& text : each(speech, who::asleep_too))
        if (const int id = static_cast<const speech_text&>(text).text_id; id >= first_text && id <= last_text) {
            misses_speech = misses_speech || !text.visible;
            return false;
        }
    draw_npc_text(speaker, first_text);
    return false;
}

void prologue_director::let_soldier_call()
{
    constexpr double beside_him = 48;
    // The flag is exchanged only if the soldier is near, since `&&` stops before it otherwise. The
    // first time it yields false and the text starts; afterwards it yields true.
    if (is_near(soldier, in_sight) && !std::exchange(ga_spoken_1, true))
        draw_npc_text(soldier, soldier_calls);
    if (is_near(soldier, beside_him) && !std::exchange(ga_spoken_2, true))
        draw_npc_text(soldier, soldier_shows_exit);
}

// The area is one tile from the cell's position, widened by 8 on each side, so the player sets it
// off slightly before his position is inside.
void prologue_trigger::on_step()
{
    constexpr double half_a_player = 8;
    const rectangle box{x(), y(), x() + worldgen::tile_size, y() + worldgen::tile_size};
    prologue_director* const story = the_prologue();
    if (!story || !player_exists_local() || !box.grown(half_a_player).contains(local_player()->position()))
        return;
    if (kind() != kind_id(box_before_anomalies))
        story->state = std::max<int>(story->state, prologue_director::player_go_to_extraction);
    else if (story->state == prologue_director::player_looted_body)
        story->start_timer(5);
}
