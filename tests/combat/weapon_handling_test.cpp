/*
 * Drives a player's weapons through firing, recoil, switching, reloading, ammunition changes,
 * scopes, lasers and gamepad input. The tests feed input and count frames, so many expected values
 * are exact frame counts at 60 frames a second. Several cases set timers, durability or item data
 * directly to reach a state that play would take long to produce. One randomised case checks
 * across all weapons that no round is lost or made up.
 */
#include "combat/weapons/recoil.h"
#include "combat/weapons/reload.h"
#include "combat/weapons/scope.h"
#include "combat/weapons/weapon_lights.h"
#include "engine/world/camera.h"
#include "firing_lane.h"
#include "foundation/difficulty.h"
#include "foundation/settings.h"
#include "inventory/inventory.h"
#include "inventory/inventory_screen.h"
#include "items/armed_weapon.h"
#include "items/item_lookups.h"
#include "items/loot_accessors.h"
#include "items/mod_container.h"
#include "items/weapons.h"
#include "player/loadout.h"
#include "progression/gun_skills.h"
#include "training.h"
#include "world/location.h"

using doctest::Approx;

namespace {

// Places each stack in the column given by the number of items already held, 16 px apart, starting
// over at inventory_columns. The returned loot works on the same data that was pushed, so tests
// can change or read the stack's quantity later.
loot add_stack(item_id ammo, double rounds)
{
    const loot stack =
        class_loot(ammo, rounds, 16.0 * (inventory_get_items()->size() % inventory_columns), 0, 0, placement::grid);
    inventory_get_items()->push(stack.data());
    return stack;
}

item_id other_ammo_for(item_id weapon)
{
    // Gives the first ammunition of the weapon's calibre that isn't its default, or no_item when
    // there is no other.
    for (const key ammo : caliber_ammo_data(item_weapon_get_caliber(weapon)))
        if (ammo != item_weapon_get_ammo(weapon))
            return ammo;
    return no_item;
}

// Sounds pace the reload, so a partial frame counts as a whole one: 0.51 s is 30.6 frames and
// gives 31.
int frames_of(asset_id sound) { return static_cast<int>(round_up(sound_length(sound) * 60)); }

// Loose and loaded, of all types.
double rounds_carried()
{
    double rounds = 0;
    for (const value& entry : *inventory_get_items()) {
        const loot stack(entry);
        // An ammunition stack counts by its quantity, anything else by the rounds loaded in it.
        rounds += item_fits_category(stack.item(), "ammo") ? stack.quantity() : stack.ammo_quantity();
    }
    return rounds;
}

}

TEST_CASE_FIXTURE(firing_lane, "fire modes, the rate of fire and the buffered press")
{
    // With a shot every 6 frames, the first on frame 1, 61 frames hold 1 + 60 / 6 = 11 shots. The
    // other 19 need 114 more, well within the 200 that follow.
    item_set("akm", "weapon", "rate_of_fire", 6);
    const loot rifle = arm_player("akm");
    trigger(true);
    double leftmost = 0;
    for (int frame = 0; frame < 61; ++frame) {
        step();
        leftmost = std::min(leftmost, camera_view().left);
    }
    CHECK(shots() == 11);
    CHECK(leftmost == 0);  // the kick doesn't push the view over the room's edge
    step(200);
    CHECK(shots() == 30);
    CHECK(rifle.ammo_quantity() == 0);
    CHECK(rifle.durability() == Approx(100 - 30 * item_ammo_get_dur(rifle.ammo_id())));
    trigger(false);
    step(20);

    rifle.set_ammo_quantity(30);
    // This leaves automatic fire, so 60 frames of holding the trigger add a single shot to the 30.
    press('B');
    CHECK(is_playing(sound_by_name("snd_weapon_mode")));
    trigger(true);
    step(60);
    CHECK(shots() == 31);
    trigger(false);

    // A press up to 13 frames before the weapon is ready is kept and fires then, while one 14
    // frames early is dropped. The busy weapon is faked through the flag and the timer, and fires
    // adds 0 or 1 to the count.
    for (const auto& [early, fires] : {std::pair{13, true}, {14, false}}) {
        step(20);
        const int before = shots();
        self().shooting = true;
        self().set_timer(player::timer_shooting, early + 1);
        tap_trigger();
        step(20);
        CHECK(shots() == before + fires);
    }

    INFO("a press from before a screen was opened doesn't wait behind it");
    const int before = shots();
    self().shooting = true;
    // 10 frames is inside the window in which a press is kept, so without the screen this tap
    // would fire.
    self().set_timer(player::timer_shooting, 10);
    tap_trigger();
    press(keys::tab);
    REQUIRE(self().state == player_state::inventory);
    step(60);
    press(keys::tab);
    step(30);
    REQUIRE(self().state == player_state::move);
    CHECK(shots() == before);

    INFO("nor does the hand that drags something when a hit closes the screen pull the trigger");
    // Back to automatic, where a trigger that is still held would fire on its own once the bag
    // closes.
    press('B');
    REQUIRE(rifle.weapon_fire_mode() == "automatic");
    press(keys::tab);
    trigger(true);
    step();
    settings_set("close_inv", true);
    autoclose_inventory();
    step(60);
    REQUIRE(self().state == player_state::move);
    CHECK(shots() == before);
    trigger(false);
    step();

    INFO("nor does a look into the bag cock a slow weapon");
    arm_player("mosin");
    tap_trigger();
    press(keys::tab);
    step(4);
    press(keys::tab);
    REQUIRE(self().state == player_state::move);
    // Each round is a tap and a step, counted as two frames. Pulling until 30 frames short of the
    // mosin's rate of fire must add nothing to its first shot, and the second comes within the
    // next 30.
    const auto pull_for = [&](double frames) {
        for (; frames > 0; frames -= 2) {
            tap_trigger();
            step();
        }
    };
    pull_for(item_weapon_get_rate_of_fire("mosin") - 30);
    CHECK(shots() == before + 1);
    pull_for(30);
    CHECK(shots() == before + 2);
}

TEST_CASE_FIXTURE(firing_lane, "recoil rises with moving and firing; a worn weapon is weaker, wider and jams")
{
    // Fixed values, so that the recoil numbers below don't depend on the weapon's data.
    item_set("tt_tokarev", "weapon", "ergo", 50);
    item_set("tt_tokarev", "weapon", "recover_from_mouse_movement", 1);
    const loot pistol = arm_player("tt_tokarev");
    step(60);
    REQUIRE(self().total_ergo == 50);
    const double steady = self().total_precision;
    // The spread is 0.04 for each point of precision missing from 100: a precision of 75 would
    // give 1.
    CHECK(steady == Approx((100 - self().now_precision) * 0.04));
    self().recoil_from_movement = 1000;
    step();
    // One frame without movement takes a quarter of the 1000 away.
    CHECK(self().recoil_from_movement == Approx(750));
    feed_key('W', true);
    step();
    feed_key('W', false);
    // The frame of walking leaves the recoil at the earlier 750 plus 300 plus a fifth of the
    // weapon's weight.
    CHECK(self().recoil_from_movement == Approx(1050 + item_get_weight("tt_tokarev") / 5));

    pistol.set_durability(25);
    step(200);
    CHECK(self().total_precision > steady);
    const point aimed = aim_point();
    tap_trigger();
    // At durability 25 a bullet keeps 81.25% of the damage. It is read before the next step, while
    // the bullet is sure to be there.
    CHECK(static_cast<bullet*>(first(family::bullet_parent))->damage == Approx(0.8125 * self().now_damage));
    step();
    CHECK(distance(aim_point(), aimed) > 1);

    difficulty_set("weapon_jam_enabled", true);
    // Jams come by chance. Refilling the magazine and clearing shooting before each tap lets every
    // round of the loop fire, and the REQUIRE below fails the test if 1000 tries bring no jam.
    for (int shot = 0; shot < 1000 && !pistol.jammed(); ++shot) {
        pistol.set_ammo_quantity(8);
        self().shooting = false;
        tap_trigger();
        step();
    }
    REQUIRE(pistol.jammed());
    const int before = shots();
    step(20);
    tap_trigger();
    step(20);
    // A jammed weapon ignores the trigger until the key below clears it.
    CHECK(shots() == before);
    press('V');
    CHECK(!pistol.jammed());
}

TEST_CASE_FIXTURE(firing_lane, "a switch takes as long as the new weapon's ergonomics say, and cancels a reload")
{
    item_set("makarov", "weapon", "ergo", 75);
    const loot rifle = arm_player("akm");
    arm_player("makarov", 2);
    rifle.set_ammo_quantity(0);
    add_stack(rifle.ammo_id(), 30);
    press('R');
    REQUIRE(self().reloading);
    player_action_change_weapon(self(), 2);
    // With an ergo of 75 the old weapon takes 30 frames to go away and the new one 30 more to come
    // up. The reload begun on the rifle must not go on meanwhile, so its magazine is still empty
    // 400 frames later.
    CHECK(frames_until([&] { return self().arma_now == item_id("makarov"); }) == 30);
    CHECK(frames_until([&] { return !self().switching_weapon; }) == 30);
    step(400);
    CHECK(rifle.ammo_quantity() == 0);
    CHECK(!self().reload_cocking);
}

TEST_CASE_FIXTURE(firing_lane, "who reloads while changing weapons reloads the one that comes up, and leaves the other as it is")
{
    settings_set("auto_switch_ammo", true);
    const loot rifle = arm_player("akm"), pistol = arm_player("makarov", 2);
    add_stack(other_ammo_for("akm"), 60);
    add_stack(pistol.ammo_id(), 60);
    pistol.set_ammo_quantity(0);
    press('2');
    press('R');
    // The reload has to be asked for while the rifle is still in hand, or this wouldn't test a
    // reload during a change.
    REQUIRE(self().arma_now == item_id("akm"));
    // This ammunition fits the rifle, not the pistol that is coming up. The pistol must still fill
    // with its own 8 rounds, and the rifle must keep its 30.
    player_loadout_set_ammo_and_start(other_ammo_for("akm"));  // as a gamepad's menu does
    until([&] { return !self().switching_weapon && !self().reloading; });
    CHECK(pistol.ammo_quantity() == 8);
    CHECK(rifle.ammo_quantity() == 30);

    INFO("as fast as ever, whichever weapon is put away, and a click doesn't keep the magazine out");
    press('1');
    until([&] { return !self().switching_weapon; });
    add_stack(rifle.ammo_id(), 90);
    rifle.set_ammo_quantity(0);
    press('R');
    // Measured with the rifle already in hand, as the yardstick for both rounds of the loop below.
    const int usual = frames_until([&] { return rifle.ammo_quantity() == 30; });
    arm_player("mp_133", 2);
    for (const bool clicks : {false, true}) {
        press('2');
        until([&] { return !self().switching_weapon; });
        rifle.set_ammo_quantity(0);
        press('1');
        press('R');
        if (clicks)
            tap_trigger();
        // The tap uses up one frame before the counting starts, so one fewer is left to count.
        CHECK(frames_until([&] { return rifle.ammo_quantity() == 30; }) == usual - clicks);
        until([&] { return !self().reloading && !self().switching_weapon; });
    }
}

TEST_CASE_FIXTURE(firing_lane, "reloading by magazine and by cartridge")
{
    const loot rifle = arm_player("akm");
    rifle.set_ammo_quantity(12);
    add_stack(rifle.ammo_id(), 10);
    const loot second = add_stack(rifle.ammo_id(), 25);
    // Steps once so that changes made directly to the weapon or bag are taken in, then counts the
    // frames until the reload ends. The result is 0 when no reload starts.
    const auto reload_frames = [&] {
        step();
        player_action_reload(self());
        return frames_until([&] { return !self().reloading; });
    };
    const int partial = reload_frames();
    // The phases run one after another: the sound of the magazine coming out, the reload time, the
    // handling sound, the sound of it going in, and one frame more.
    CHECK(partial
        == frames_of(item_weapon_get_sound_mag_out("akm")) + nearest_whole(self().now_reload_time)
            + frames_of(sound_by_name("snd_reload_magazine")) + frames_of(item_weapon_get_sound_mag_in("akm")) + 1);
    CHECK(rifle.ammo_quantity() == 30);
    // 18 rounds are missing. The first stack gives its 10 and disappears, the second gives 8 of
    // its 25, and the bag holds the rifle and that stack.
    CHECK(second.quantity() == 17);
    CHECK(inventory_get_items()->size() == 2);
    CHECK(reload_frames() == 0);

    rifle.set_ammo_quantity(0);
    rifle.set_jammed(true);
    // From empty, the cocking sound is added and the extra frame falls away. Only 17 rounds are
    // left to load, and the reload clears the jam as well.
    CHECK(reload_frames() == partial - 1 + frames_of(item_weapon_get_sound_cocking("akm")));
    CHECK(rifle.ammo_quantity() == 17);
    CHECK(!rifle.jammed());

    const loot shotgun = arm_player("mp_133");
    const double tube = shotgun.ammo_quantity();
    // Two shells are missing and the first stack holds one, so the reload has to move on to the
    // second stack, which ends at 4. Stopping after the first shell shows that they go in singly.
    shotgun.set_ammo_quantity(tube - 2);
    add_stack(shotgun.ammo_id(), 1);
    const loot shells = add_stack(shotgun.ammo_id(), 5);
    press('R');
    until([&] { return shotgun.ammo_quantity() > tube - 2; });
    CHECK(shotgun.ammo_quantity() == tube - 1);
    until([&] { return !self().reloading; });
    CHECK(shotgun.ammo_quantity() == tube);
    CHECK(shells.quantity() == 4);
}

TEST_CASE_FIXTURE(firing_lane, "a weapon's tooltip tells what its shots and its reload do")
{
    // Covers a weapon in full condition and worn ones, with single bullets and with pellets.
    for (const auto& [weapon, durability] :
        {std::pair<std::string, int>{"akm", 100}, {"akm", 20}, {"mosin", 20}, {"mp153", 20}}) {
        CAPTURE(weapon);
        CAPTURE(durability);
        empty_inventory();
        const loot gun = arm_player(key(weapon));
        gun.set_durability(durability);
        step(60);
        // Taken before the shot, since firing wears the weapon and would change the figure.
        const double told = loot_weapon_get_worn_damage(gun);
        tap_trigger();
        double damage = 0, widest = 0;
        // The tooltip gives the damage of a whole shot, so the damage of all its pellets is added
        // up.
        each_as<bullet>(family::bullet_parent, [&](const bullet& fired) {
            damage += fired.damage;
            widest = std::max(widest, std::abs(angle_difference(fired.direction, 0)));
        });
        CHECK(told == Approx(damage));
        const bool pellets = item_ammo_get_number(gun.ammo_id()) > 1;
        const double spread = spread_of_precision(loot_weapon_get_worn_accuracy(gun));
        // Pellets spread by the weapon's precision times this factor: ammunition with an accuracy
        // of 40 gives 0.6. Dividing the widest angle by it gives back the weapon's own spread. A
        // single bullet is compared through total_precision instead.
        const double wider_by_ammo = (100 - item_ammo_get_acc(gun.ammo_id())) / 100;
        CHECK((pellets ? widest / wider_by_ammo : self().total_precision) == Approx(spread).epsilon(0.02));

        step(100);
        gun.set_ammo_quantity(0);
        add_stack(gun.ammo_id(), 50);
        feed_key('R', true);
        // The wait before the reload begins is counted along with the reload itself.
        const int frames = frames_until([&] { return self().reloading; }) + frames_until([&] { return !self().reloading; });
        feed_key('R', false);
        CHECK(weapon_reload_seconds(gun) == Approx(frames / 60.0).epsilon(0.03));
    }
}

TEST_CASE_FIXTURE(firing_lane, "changing the ammunition, by the list and by the setting")
{
    const loot rifle = arm_player("akm");
    const item_id usual = rifle.ammo_id(), other = other_ammo_for("akm");
    // With 10 rounds loaded, the other type is taken only if the setting allows it and the bag
    // holds more than 10 of it. So 10 are refused and 11 accepted, and the 10 unloaded rounds go
    // back to the bag.
    rifle.set_ammo_quantity(10);
    const loot others = add_stack(other, 11);
    settings_set("auto_switch_ammo", false);
    press('R');
    CHECK(!self().reloading);
    settings_set("auto_switch_ammo", true);
    others.set_quantity(10);
    press('R');
    CHECK(!self().reloading);
    others.set_quantity(11);
    press('R');
    until([&] { return !self().reloading; });
    CHECK(rifle.ammo_id() == other);
    CHECK(rifle.ammo_quantity() == 11);
    CHECK(inventory_get_total_of_item(usual) == 10);

    press('Y');
    // The list leaves out the loaded type, since none of it is in the bag. The second press
    // confirms the choice.
    REQUIRE(ammo_choice_now().list_ammo_id == std::vector{usual});
    press('Y');
    until([&] { return !self().reloading; });
    CHECK(rifle.ammo_id() == usual);
    CHECK(inventory_get_total_of_item(other) == 11);

    // Confirming what is loaded closes the list, and no more.
    add_stack(usual, 5);
    press('Y');
    const std::vector<item_id>& list = ammo_choice_now().list_ammo_id;
    // Set after the list has opened, because the index refers to its present contents. With 5
    // loose rounds in the bag, the loaded type is now listed too.
    ammo_choice_now().change_ammo_scelta = static_cast<int>(std::ranges::find(list, usual) - list.begin());
    press('Y');
    CHECK(!ammo_choice_now().change_ammo_now);
    CHECK(!self().reloading);
}

TEST_CASE_FIXTURE(firing_lane, "rounds carried, loaded and fired add up, whatever the player does with any weapon")
{
    difficulty_set("weapon_jam_enabled", true);
    settings_set("auto_switch_ammo", true);
    // A fixed seed repeats the same choice of weapons, ammunition and actions in every run.
    random_source random(11);
    const std::vector<key>& weapons = item_all_weapon_array();
    int reloads = 0, screens = 0, pauses = 0;
    for (const key weapon : weapons) {
        CAPTURE(weapon.view());
        empty_inventory();
        for (const int slot : {1, 2}) {
            const loot held = arm_player(slot == 1 ? weapon : *random.pick(weapons), slot);
            // Worn weapons can jam, which brings clearing a jam into the mix.
            held.set_durability(random.whole(0, 60));
            for (const key ammo : caliber_ammo_data(item_weapon_get_caliber(held.item())))
                inventory_add_item(ammo, random.whole(0, 40));
        }
        // Worked out anew for each weapon, because shots() keeps counting through the whole test
        // while the bag is emptied.
        const double total = rounds_carried() + shots();
        for (int action = 0; action < 40; ++action) {
            // Repeated keys come up more often: a reload is 3 in 9, the ammunition list 2 in 9.
            constexpr int handling_keys[] = {'R', 'R', 'R', '1', '2', 'Y', 'Y', 'V', 'B'};
            // Of ten equally likely values, three work the trigger, one turns the wheel, one opens
            // a screen and five press a handling key.
            switch (random.whole(0, 9)) {
            case 0:
            case 1:
            case 2: trigger(random.chance(70)); break;
            case 3: feed_wheel(random.chance(50) ? 1 : -1); break;
            case 4:
                trigger(false);
                press(random.chance(75) ? keys::tab : keys::escape);
                step(random.whole(2, 30));
                screens += self().state == player_state::inventory;
                pauses += game_is_paused();
                // Closes whichever screen opened, so that the next action reaches the weapon
                // again.
                if (game_is_paused() || self().state != player_state::move)
                    press(game_is_paused() ? keys::escape : keys::tab);
                break;
            default: trigger(false); press(*random.pick(handling_keys));
            }
            step(random.whole(1, 70));
            reloads += self().reloading;
            // Checked after every action, even halfway through a reload or a switch, so rounds may
            // not go missing in between either.
            REQUIRE(rounds_carried() + shots() == total);
            for (const key slot : {placement::weapon_1, placement::weapon_2}) {
                const loot held = inventory_find_loot(slot);
                REQUIRE(item_ammo_fits_weapon(held.ammo_id(), held.item()));
                REQUIRE(held.ammo_quantity() <= item_weapon_get_modded_magazine_size(held.item(), held.mods()));
            }
        }
        trigger(false);
        step();
    }
    // Lower bounds that make sure the random actions really fired, reloaded and opened screens,
    // since the checks above would also hold if nothing happened.
    CHECK(shots() > 300);
    CHECK(reloads > 50);
    CHECK(screens > 20);
    CHECK(pauses > 5);
}

TEST_CASE_FIXTURE(firing_lane, "skills: the first bullet is stronger, phantom bullets outlast the magazine")
{
    const loot rifle = arm_player("akm");
    step();
    const double plain = self().now_damage;
    // Placed on another weapon type, the skill must leave the rifle's damage alone. The step lets
    // the player's figures be worked out again.
    skill_place("first_bullet", key("pistol"));
    step();
    CHECK(self().now_damage == plain);
    skill_place("first_bullet", item_weapon_get_type("akm"));
    skill_place("phantom_bullets", item_weapon_get_type("akm"));
    step();
    CHECK(self().now_damage == Approx(plain * skills_data("first_bullet").value_1));
    trigger(true);
    step(400);
    // The bonus is gone once firing goes on past the first bullet.
    CHECK(self().now_damage == plain);
    CHECK(rifle.ammo_quantity() == 0);
    // After the 30 real rounds, firing goes on for value_2 frames. With 60 frames and a shot every
    // 6, that would be 10 more.
    CHECK(shots() == Approx(30 + skills_data("phantom_bullets").value_2 / item_weapon_get_rate_of_fire("akm")).epsilon(0.04));

    INFO("sustained fire ends with the weapon that is put away");
    arm_player("akm");
    const loot single = arm_player("akm", 2);
    // The second weapon fires one shot per press, so any shot after the switch, with the trigger
    // still held, would be the first weapon's fire carried over.
    single.data()->set(loot_key::weapon_fire_mode, key("semi_automatic"));
    trigger(false);
    step(30);
    trigger(true);
    step(150);
    const int before = shots();
    press('2');
    step(200);
    CHECK(shots() == before);
    trigger(false);
}

TEST_CASE_FIXTURE(firing_lane, "a scoped shot begins on its victim and tells where it came from; a reload drops the scope")
{
    const loot rifle = arm_player("mosin");
    loot_mod_cont_set(*rifle.mods(), key("scope"), "mod_scope_pu");
    add_stack(rifle.ammo_id(), 5);
    const npc& target = put_target(ahead(200));
    aim_at(target.position());
    feed_button(buttons::right, true);
    step(3);
    REQUIRE(scope_view()->display_scope);
    // Put straight onto the target, because the scope trails the cursor and would need time to
    // arrive.
    scope_view()->set_position(target.position());
    tap_trigger();
    const bullet& fired = *static_cast<bullet*>(first(family::bullet_parent));
    CHECK(fired.scoped);
    // The bullet hits at once, yet its start stays beside the shooter, 200 px from the target.
    CHECK(distance(fired.start(), self().position()) < 40);
    step();
    CHECK(damage_taken(target) == Approx(self().now_damage));
    press('R');
    CHECK(!self().aiming);
}

TEST_CASE_FIXTURE(firing_lane, "the scope trails the cursor, and less so after a steady sniper's hit")
{
    loot_mod_cont_set(*arm_player("mosin").mods(), key("scope"), "mod_scope_pu");
    feed_button(buttons::right, true);
    step(120);
    // Moves the scope 50 px off the aim point and measures how much of that is left after 10
    // frames.
    const auto lag = [&] {
        scope_view()->set_position(aim_point() + point{0, 50});
        step(10);
        return distance(scope_view()->position(), aim_point());
    };
    const double usual = lag();
    CHECK(usual > 20);
    skill_place("steady_sniper", item_weapon_get_type("mosin"));
    // Long enough to cover the 10 frames that lag() runs.
    self().frames_left_steady_sniper = 100;
    CHECK(lag() < usual / 2);
}

TEST_CASE_FIXTURE(firing_lane, "a gamepad fires with the trigger, and changes weapons with a tap")
{
    const loot pistol = arm_player("makarov");
    arm_player("akm", 2);
    feed_pad(0, true);
    press(pad_button::down);
    feed_pad_button(0, pad_button::right_trigger, true);
    step(3);
    // One round of the 8 is gone, and the motors are running from the shot.
    CHECK(pistol.ammo_quantity() == 7);
    CHECK(fed_pad_motors(0) != std::pair(0.0, 0.0));
    feed_pad_button(0, pad_button::right_trigger, false);
    // Two taps go to the second weapon and back. 130 frames leave time for each change to finish.
    for (const item_id next : {item_id("akm"), item_id("makarov")}) {
        press(pad_button::north);
        step(130);
        CHECK(self().arma_now == next);
    }
}

TEST_CASE_FIXTURE(firing_lane, "a laser ends in the first NPC, and goes out with the weapon that has none")
{
    const ref<record> mods = arm_player("akm").mods();
    loot_mod_cont_set(*mods, key("handguard"), "mod_ak74_handguard_2_b");
    loot_mod_cont_set(*mods, key("att_1"), "mod_laser_rosso");
    step();
    // Fitting the laser isn't enough: there is no ray until it is switched on.
    CHECK(!laser_ray_of(self(), 0));
    press('L');
    REQUIRE(laser_ray_of(self(), 0));
    // With nothing in the way the ray runs its full 420 px. The target at 100 px then cuts it
    // short inside its box.
    CHECK(distance(laser_ray_of(self(), 0)->start, laser_ray_of(self(), 0)->end) == Approx(420));
    const npc& target = put_target(ahead(100));
    CHECK(target.bounding_box().contains(laser_ray_of(self(), 0)->end));
    arm_player("toz34");
    step();
    CHECK(!laser_ray_of(self(), 0));
    CHECK_FALSE(self().laser_container_array[1][0].icon);  // nor does the gamepad's menu show it
}
