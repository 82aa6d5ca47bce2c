// Setters by family, each seen by what then happens in the game.

#include "modded_lane.h"

#include "combat/bullets/glance.h"
#include "combat/weapons/grenade.h"
#include "combat/weapons/weapon_lights.h"
#include "engine/world/camera.h"
#include "environment/hazards/anomalies.h"
#include "environment/light/post_processing.h"
#include "foundation/difficulty.h"
#include "foundation/helpers.h"
#include "inventory/carry_weight.h"
#include "inventory/containers/container.h"
#include "items/item_getters.h"
#include "looter.h"
#include "npc/actors/bites.h"
#include "player/item_use.h"
#include "worldgen/map_generator.h"
#include "worldgen/raid_map.h"

using doctest::Approx;

namespace {

// One row of a table: script to run on a fresh item, a function that plays with the item and
// measures one number, and the number that should come out. Yes-or-no measurements come out as 1
// or 0, so true and false can stand as expected values.
struct played_case {
    const char* setters;  // for the item `id`
    double (*play)(modded_lane& game, item_id id);
    // The margin is an absolute distance, not a share, and has to be widened for measurements that
    // depend on whole frames or on movement.
    double expected, margin = 0.001;
};

// Each case has a new item and a new game.
void play_all(std::string_view creator, std::initializer_list<played_case> cases)
{
    modded_lane game;
    // The number makes the id differ from case to case, as creating an item that already exists is
    // reported as an error.
    for (int number = 0; const played_case& each : cases) {
        CAPTURE(std::string(each.setters));
        const std::string id = concat("thing_", number++);
        // id and part are assigned without let, so functions defined in the creator text read
        // their present values when called. A case can therefore make ammunition as part, add "2"
        // to the name and then make an attachment under the new one.
        game.mods.eval(concat("id = \"", id, "\" part = id + \"_part\" ", creator, " ", each.setters));
        const double seen = each.play(game, id);
        CAPTURE(seen);
        CHECK(std::abs(seen - each.expected) <= each.margin);
        // An empty log rules out that the expected number came about although a setter refused its
        // arguments.
        CHECK(game.mods.errors() == "");
        game.begin_anew();
        game.get_ready();
    }
}

// Must build the same name as the script's part in play_all.
item_id part_of(item_id id) { return concat(id.view(), "_part"); }

double walk(modded_lane& game)
{
    // Down is the direction of growing y, so the result is positive, and it is 0 for a player who
    // cannot move.
    const double from = game.self().y();
    game.hold('S', 10);
    return game.self().y() - from;
}

// Medicine

double pace_while_healing(modded_lane& game, item_id id)
{
    // The usual pace is measured first, in the same game, so the result is a ratio: 0 is standing
    // still, 0.5 is the default for medicine that lets one move, 2 is the multiplier of the last
    // such case.
    const double usual = walk(game);
    player_use_item(game.carry(id));
    // Five frames bring the player into the use. With the ten of the walk that makes 15, well
    // inside the 50 that the cases set as duration.
    game.step(5);
    return walk(game) / usual;
}

double bleeding_left_of_3(modded_lane& game, item_id id)
{
    // Starts above what the medicine stops, so the remainder tells the amount: 3 less 2 leaves 1.
    game.self().bleed = 3;
    player_use_item(game.carry(id));
    game.hands_are_free();
    return game.self().bleed;
}

double plays_drinking_sound(modded_lane& game, item_id id)
{
    player_use_item(game.carry(id));
    // Asked without a step in between, so the sound has to start with the use itself.
    return is_playing(sound_by_name("snd_drink"));
}

double frames_of_use(modded_lane& game, item_id id)
{
    player_use_item(game.carry(id));
    // Counts until the arms are gone, so for food and grenades it measures the length of the
    // animation.
    return game.frames_until([&] { return !game.self().arms_holder; });
}

// Armour and packs

// Gives the damage that it would do without armour.
double bite(modded_lane& game)
{
    npc& wolf = *as_npc(&game.put("enemy_wolf_brown", 'P'));
    // Sets the wolf up as being in the middle of a strike, so that the touch on the next line
    // counts as a bite.
    set_field(wolf, key("damage_on_hit"), true);
    monster_touches_player(wolf, game.self());
    return npc_get_damage_melee(wolf.npc_id);
}

double share_of_bite(modded_lane& game, item_id id)
{
    dress_player(id);
    // Health is read before the bite, which the order of the two declarations guarantees. The
    // difficulty's factor belongs to the full damage, so that it cancels out and a pierce
    // protection of 0.75 leaves 0.25.
    const double hp = game.self().hp, full = bite(game) * difficulty_get(difficulty::enemy_mutant_damage);
    return (hp - game.self().hp) / full;
}

double wear_for_share_of_bite(modded_lane& game, item_id id)
{
    const loot vest = dress_player(id);
    const double full = bite(game);
    // The wear is compared with the bite before the difficulty's factor, unlike the loss of
    // health. At a fragility of 50 the vest loses 0.2 points for each point of damage, so 2 for a
    // bite of 10.
    return (100 - vest.durability()) / full;
}

double burn_of_10(modded_lane& game, item_id id)
{
    dress_player(id);
    const double hp = game.self().hp;
    // An anomaly protection of 70 is a percentage: 3 of the 10 points get through.
    anomaly_damage(10);
    return hp - game.self().hp;
}

double share_of_shot_through(modded_lane& game, item_id id)
{
    arm_player("makarov");
    // The same shot is fired at a bare and at an armoured target, so the result does not depend on
    // the damage of the pistol.
    const auto hurt = [&](item_id armor) {
        npc& target = put_target(game.ahead(40), armor);
        game.aim_at(target.position());
        // Gives the weapon a second to come round to the target before the shot.
        game.step(60);
        game.fire(1);
        game.bullets_land();
        const double damage = damage_taken(target);
        // The first target would otherwise stand in the way of the shot at the second, which is
        // put in the same place.
        destroy(target.id(), farewell::quiet);
        return damage;
    };
    // The bare shot is taken in a statement of its own, which fixes the order of the two shots.
    const double bare = hurt(no_item);
    return hurt(id) / bare;
}

double width_of_runner(modded_lane& game, item_id id)
{
    dress_player(id);
    // The walk makes the player take up the running sprite of the armour. The 48 expected is the
    // width of gun.png.
    walk(game);
    return sprite_info(game.self().sprite_run).width;
}

double width_of_dead(modded_lane& game, item_id id)
{
    dress_player(id);
    // The armour is worn for a frame before the player dies, and five more frames let the body
    // take its sprite.
    game.step();
    game.self().hp = 0;
    game.step(5);
    return sprite_info(game.self().sprite()).width;
}

double ergonomics_with_pack(modded_lane& game, item_id id)
{
    arm_player("akm");
    game.carry(id, 1, placement::backpack);
    game.step(2);
    // The ratio frees the result from the ergonomics of the rifle: a pack with -40 leaves 0.6 of
    // them.
    return game.self().total_ergo / game.self().now_ergo;
}

double weight_of_three(modded_lane& game, item_id id)
{
    game.carry(id, 3);
    // The weight is kept in a field of the player, so it has to be worked out again before it is
    // read. Three pieces of 1.5 make 4.5, with nothing else carried.
    inventory_check_weight();
    return game.self().player_weight;
}

// Grenades, aimed 100 px ahead

grenade& throw_one(modded_lane& game, item_id id)
{
    player_use_item(game.carry(id));
    // The grenade appears when the arms reach the point of throwing, some frames after the use
    // began. Without one the test stops here, as there would be nothing to refer to.
    REQUIRE(game.until([] { return exists(family::grenade_parent); }));
    return static_cast<grenade&>(*first(family::grenade_parent));
}

double frames_to_blast(modded_lane& game, item_id id)
{
    // The throw is waited for first, so the count starts when the grenade appears and compares
    // directly with the fuse time.
    throw_one(game, id);
    return game.frames_until([] { return !exists(family::grenade_parent); });
}

double flight(modded_lane& game, item_id id)
{
    const grenade& thrown = throw_one(game, id);
    // By then the grenade has come to rest but must not have gone off, so the fuse has to be
    // longer than 100 frames. Aimed at 100 pixels, a minimum of 150 carries it further, a maximum
    // of 60 stops it short, and the type that does not move stays at 0.
    game.step(100);
    return thrown.x() - game.self().x();
}

double damage_30_beyond(modded_lane& game, item_id id)
{
    const grenade& thrown = throw_one(game, id);
    game.step(100);
    // The target is placed from where the grenade really lies, once it is still. At 30 pixels it
    // is halfway between the radii of 20 and 40, so it takes the mean of the largest and the
    // smallest damage: 80 with a smallest of 10 means a largest of 150.
    const npc& target = put_target(thrown.position() + point{30, 0});
    // The blast has to fall into these 30 frames, after the target was put down.
    game.step(30);
    return damage_taken(target);
}

// The outer radius of 200 in this case reaches the thrower, who stands about 100 pixels away, so a
// flash that also did damage would show in the health.
double blinds_unhurt_thrower(modded_lane& game, item_id id)
{
    const double hp = game.self().hp;
    frames_to_blast(game, id);
    return game.self().ai_flash_effect.living() && game.self().hp >= hp;
}

double frames_of_smoke(modded_lane& game, item_id id)
{
    const auto smokes = [] { return exists(kind_by_name("grenade_effect_smoke")); };
    throw_one(game, id);
    // Smoke has to be there before its end can be counted, or the count would stop at once with 0.
    game.until(smokes);
    return game.frames_until([&] { return !smokes(); });
}

// Weapons

double shots_of_held_trigger(modded_lane& game, item_id id)
{
    arm_player(id);
    game.trigger(true);
    // At one shot in 10 frames, 55 frames give shots at 0, 10, 20, 30, 40 and 50: six for an
    // automatic weapon, one for a semi-automatic weapon.
    game.step(55);
    game.trigger(false);
    return game.shots();
}

double first_rounds_loaded(modded_lane& game, item_id id)
{
    const loot gun = arm_player(id);
    gun.set_ammo_quantity(0);
    game.carry("ammo_9x18", 50);
    game.press('R');
    // Stops at the first change of the count, which tells the ways of loading apart: 30 at once
    // from a magazine, 1 from single loading. With a caliber that the carried rounds do not fit,
    // the 400 frames pass and the count stays 0.
    game.until([&] { return gun.ammo_quantity() > 0; }, 400);
    return gun.ammo_quantity();
}

double rounds_after_a_shot(modded_lane& game, item_id id)
{
    const loot gun = arm_player(id);
    game.fire(1);
    // One round less than the capacity: 44 from a magazine of 45. The magazine of 5000 gives 998,
    // so capacities end at 999.
    return gun.ammo_quantity();
}

const bullet& one_shot(modded_lane& game, item_id id)
{
    arm_player(id);
    game.fire(1);
    // The bullet belongs to the game and is gone once it lands, so callers read what they need
    // before the next step.
    return static_cast<const bullet&>(*first(family::bullet_parent));
}

// The weapon's 20 and the 7 of a mounted grip make 27 in the case that uses this.
double damage_of_bullet(modded_lane& game, item_id id) { return one_shot(game, id).damage; }
double penetration_of_bullet(modded_lane& game, item_id id) { return one_shot(game, id).penetration; }

double wear_of_shot(modded_lane& game, item_id id)
{
    // With the difficulty's factor off, the wear of a shot is exactly the number given to the
    // ammunition.
    difficulty_set("weapon_durability_degrade_mult", false);
    one_shot(game, id);
    return 100 - inventory_find_loot(placement::weapon_1).durability();
}

double reach_at_100(modded_lane& game, item_id id)
{
    const item_id ammo = arm_player(id).ammo_id();
    // The scope's range multiplier applies while aiming, so the button is held and a few frames
    // are played before the question is asked.
    feed_button(buttons::right, true);
    game.step(3);
    // The cases give the type "sniper" a line from 1 at distance 0 to 0 at 200, so 100 pixels give
    // 0.5. A scope with a multiplier of 2 halves the distance that counts, and 50 pixels give
    // 0.75. Ammunition marked "{use_weapon}" takes the line of the weapon's type.
    const double share = glance_effective_range(ammo, id, 100);
    feed_button(buttons::right, false);
    return share;
}

double recoil_in_hand(modded_lane& game, item_id id)
{
    arm_player(id);
    game.step(2);
    // The recoil shown is that of the gun changed by the ammunition in percent: 40 with 50 more is
    // 60.
    return game.self().now_recoil;
}

double degrees_off_aim(modded_lane& game, item_id id)
{
    const double heading = get_field(one_shot(game, id), key("direction")).number();
    // The remainder brings the difference into the range from -180 to 180, so that a heading of
    // 359.9 against an aim of 0 counts as 0.1 off and not as nearly a full turn.
    return std::remainder(heading - game.self().weapon_pointing_direction, 360);
}

double frame_of_casing(modded_lane& game, item_id id)
{
    one_shot(game, id);
    // The frame is chosen by the last number given to ItemCreateAmmo, and is read while the casing
    // still exists.
    return first(kind_by_name("bullet_shell"))->frame;
}

double camera_leads_aim(modded_lane& game, item_id id)
{
    game.self().set_position(game.ahead(220));  // clear of the room's edges, which stop the camera
    arm_player(id);
    feed_button(buttons::right, true);
    // The camera moves gradually, so it gets a second to settle before the aim is shifted and
    // another after it.
    game.step(60);
    game.aim_at(game.ahead(320));
    game.step(60);
    feed_button(buttons::right, false);
    // Ten pixels of lead are asked for, so that a small drift of the camera does not pass for
    // looking ahead.
    return camera_view().centre().x > game.self().x() + 10;
}

double forgives_aim_far_off(modded_lane& game, item_id id)
{
    const item_id ammo = arm_player(id).ammo_id();
    game.step();
    // A positive angle means that the shot is bent towards the target. The two cases differ in one
    // number of the scope alone: 1 does not allow it at this distance, 500 does.
    return glance_angle(ammo, id, 30, 100, 1000) > 0;
}

double offered_attachments(modded_lane& game, item_id id)
{
    // The part is the one attachment carried, so the array has one entry if the part's list names
    // this weapon and none if it names the akm.
    game.carry(part_of(id));
    return double(inventory_and_stash_get_mod_array(id, key("grip"))->size());
}

}

// clang-format off
TEST_CASE("setters: medicine")
{
    play_all("ItemMedicalCreate(id) ItemMedicalSetDuration(id, 50)", {
        {"",                                                                          pace_while_healing, 0},
        {"ItemMedicalSetCanMove(id, 1)",                                              pace_while_healing, 0.5, 0.1},
        {"ItemMedicalSetCanMove(id, true) ItemMedicalSetMoveSpeedMultiplier(id, 2)",  pace_while_healing, 2, 0.15},
        {"ItemMedicalSetBleed(id, 2)",                                                bleeding_left_of_3, 1},
        {"ItemSetConsumableSound(id, \"snd_drink\")",                                 plays_drinking_sound, true},
    });
}

TEST_CASE("setters: food, whose arms take as long as those of the game's own")
{
    play_all("ItemConsumableCreate(id)", {
        {"ItemSetWeight(id, 1.5)",                             weight_of_three, 4.5},
        {"ItemConsumableSetSound(id, \"snd_drink\")",          plays_drinking_sound, true},
        {"ItemConsumableSetAnimation(id, \"s_arms_drink\")",   frames_of_use, 125, 5},
    });
}

TEST_CASE("setters: armour and backpacks")
{
    // The sprite is loaded anew with each case, which is harmless, as a later load replaces the
    // picture under the name. The pack cases make a second item under part, because id is already
    // an armour.
    play_all("ItemArmorCreate(id) SpriteLoad(\"body\", \"gun.png\")", {
        {"ItemArmorSetPierce(id, 0.75)",          share_of_bite, 0.25},
        {"ItemArmorSetFragility(id, 50)",         wear_for_share_of_bite, 0.2},
        {"ItemArmorSetAnomaly(id, 70)",           burn_of_10, 3},
        {"ItemArmorSetClass(id, 6)",              share_of_shot_through, 0.1, 0.02},
        {"ItemArmorSetSpriteRun(id, \"body\")",   width_of_runner, 48},
        {"ItemArmorSetSpriteDead(id, \"body\")",  width_of_dead, 48},
        {"ItemBackpackCreate(part) ItemBackpackSetSpriteGame(part, \"body\")",
            [](modded_lane&, item_id id) -> double { return sprite_info(item_backpack_get_sprite(part_of(id))).width; }, 48},
        {"ItemBackpackCreate(part) ItemBackpackSetErgonomic(part, -40)",
            [](modded_lane& game, item_id id) { return ergonomics_with_pack(game, part_of(id)); }, 0.6},
    });
}

TEST_CASE("setters: grenades")
{
    play_all("ItemGrenadeCreate(id)", {
        {"ItemGrenadeSetFuseTime(id, 75)",                                   frames_to_blast, 75, 1},
        {"ItemGrenadeSetThrowMin(id, 150)",                                  flight, 150, 3},
        {"ItemGrenadeSetThrowMax(id, 60)",                                   flight, 60, 3},
        {"ItemGrenadeSetThrowType(id, \"GRENADE_throw_no_move\")",           flight, 0},
        {"ItemGrenadeSetAnimation(id, \"s_arms_drink\")",                    frames_of_use, 125, 5},
        {"ItemGrenadeSetRadiusMaxDamage(id, 20) ItemGrenadeSetRadiusMinDamage(id, 40) ItemGrenadeSetDamageMin(id, 10)",
                                                                             damage_30_beyond, 80, 1},
        {"ItemGrenadeSetDetonationType(id, \"GRENADE_detonation_flash\") ItemGrenadeSetRadiusMinDamage(id, 200)",
                                                                             blinds_unhurt_thrower, true},
        {"ItemGrenadeSetDetonationType(id, \"GRENADE_detonation_smoke\") ItemGrenadeSetDetonationDuration(id, 90)",
                                                                             frames_of_smoke, 90, 2},
    });
}

TEST_CASE("setters: weapons, their ammunition and attachments")
{
    // The gun shoots 20 damage every 10 frames from the common ammunition of its caliber. mount
    // ties part to the gun at one place and makes the gun moddable; ammo makes part a round with
    // the wear, range type and penetration given and loads it by default. The aiming multiplier of
    // "sniper" is set to 1, so that aiming alone does not change the range.
    play_all(R"(WeaponCreate(id, "rifle", false, "ammo_9x18", "a9x18") WeaponSetDamage(id, 20) WeaponSetRateOfFire(id, 10)
        let mount = function (place) { WeaponSetWeaponModData(id, place, part) WeaponSetModdable(id, 1) }
        let ammo = function (dur, range, pen) { ItemCreateAmmo(part, "a9x18", 0, 0, dur, range, 1, pen) WeaponSetAmmo(id, part) }
        WeaponTypeGlanceConfigure("sniper", "eff_range", [[0, 1], [200, 0]])
        WeaponTypeGlanceConfigure("sniper", "mult_eff_range_aiming", 1))", {
        {"",                                                                      shots_of_held_trigger, 6},
        {"WeaponSetFireMode(id, \"semi_automatic\")",                             shots_of_held_trigger, 1},
        {"",                                                                      first_rounds_loaded, 30},
        {"WeaponSetReloadType(id, \"shotgun_single\")",                           first_rounds_loaded, 1},
        {"WeaponSetCaliber(id, \"a762x39\")",                                     first_rounds_loaded, 0},
        {"ammo(0, \"rifle\", 44)",                                                penetration_of_bullet, 44},
        {"WeaponSetPrecision(id, 0) WeaponSetRecoil(id, 0) ItemCreateAmmo(part, \"a9x18\", 100) WeaponSetAmmo(id, part)",
                                                                                  degrees_off_aim, 0, 0.01},
        {"WeaponSetRecoil(id, 40) ItemCreateAmmo(part, \"a9x18\", 0, 0, 0, \"rifle\", 1, 25, 50) WeaponSetAmmo(id, part)",
                                                                                  recoil_in_hand, 60},
        {"ItemCreateAmmo(part, \"a9x18\", 0, 0, 0, \"rifle\", 1, 25, 0, 2) WeaponSetAmmo(id, part)", frame_of_casing, 2},
        {"ammo(3, \"rifle\", 25)",                                                wear_of_shot, 3},
        {"ammo(0, \"sniper\", 25)",                                               reach_at_100, 0.5},
        {"ammo(0, \"{use_weapon}\", 25) WeaponSetWeaponType(id, \"sniper\")",     reach_at_100, 0.5},
        {"ammo(0, \"sniper\", 25) part += \"2\" WeaponModCreate(part, \"scope\") WeaponModScopeConfigure(part, true, 1, 1, 2) mount(\"scope\")",
                                                                                  reach_at_100, 0.75},
        {"ammo(0, \"rifle\", 25) part += \"2\" WeaponModCreate(part, \"grip\", 0, 7) mount(\"grip\")", damage_of_bullet, 27},
        {"WeaponModCreate(part, \"magazine\") WeaponSetMagazineModCapacity(part, 45) mount(\"magazine\")",   rounds_after_a_shot, 44},
        {"WeaponModCreate(part, \"magazine\") WeaponSetMagazineModCapacity(part, 5000) mount(\"magazine\")", rounds_after_a_shot, 998},
        {"WeaponModCreate(part, \"scope\") WeaponModScopeConfigure(part, false, 1) mount(\"scope\")",       forgives_aim_far_off, false},
        {"WeaponModCreate(part, \"scope\") WeaponModScopeConfigure(part, false, 500) mount(\"scope\")",     forgives_aim_far_off, true},
        {"WeaponModCreate(part, \"scope\") WeaponModScopeConfigure(part, false, 1, 0) mount(\"scope\")",    camera_leads_aim, false},
        {"WeaponModCreate(part, \"scope\") WeaponModScopeConfigure(part, false, 1, 2) mount(\"scope\")",    camera_leads_aim, true},
        {"WeaponModCreate(part) WeaponModCompatibleWeaponsConfigure(part, [id])",        offered_attachments, 1},
        {"WeaponModCreate(part) WeaponModCompatibleWeaponsConfigure(part, [\"akm\"])",   offered_attachments, 0},
    });
}
// clang-format on

TEST_CASE("setters: in a raid, armour keeps off the ground's radiation, goggles tint the picture and crows come to bodies")
{
    // The mod has to be written before the game on the line below it starts.
    modder mods;
    mods.add("test", R"(
        ChestCreate("carcass") ChestSetFromEnemy("carcass", true)
        ItemArmorCreate("suit") ItemArmorSetRadiation("suit", 240)
        ItemHeadsetCreate("goggles") ItemHeadsetSetType("goggles", "night_vision")
        ItemHeadsetSetVisionValues("goggles", 0.1, 0.2, 0.3, 0.4, 0.5, 0.6, 0.7))");
    looter game;
    // Both are put on before leaving, so the test also covers that they still work after the
    // change of location.
    game.wear("suit", placement::armor);
    game.wear("goggles", placement::headset);
    game.leave_for(area_id::forest, 1);
    player& self = *local_player();
    // The grid has cells of 8 pixels, and the ground that counts is 8 pixels below the player's
    // position. The suit takes its 240 off the 600 there, which leaves 360.
    raid_map()->grid_radiation.set(cell_of(self.x(), 8), cell_of(self.y() + 8, 8), 600);
    game.step();
    CHECK(self.radiation_nella_pos_attuale == 360);

    REQUIRE(player_action_toggle_headset());
    const auto passes = static_cast<shader_controller*>(first(kind_by_name("shader_controller")))->passes();
    const std::map<std::string_view, double> lens(passes.at(0).uniforms.begin(), passes.at(0).uniforms.end());
    // The values in the script rise by 0.1 in the order of these names, so each one that lands in
    // a neighbour's uniform is noticed.
    for (int tenths = 1; const char* name : {"red", "green", "blue", "brightness", "contrast", "gamma", "grain"})
        CHECK(lens.at(concat(name, "_amount")) == Approx(tenths++ / 10.0));

    set_drawing(false);
    destroy_all(family::npc_parent, farewell::quiet);
    // A minute is 3600 frames and the test waits 600, so if the waits are spread evenly about 33
    // of the 200 bodies come due in time; a single body would mostly be too slow.
    for (int i = 0; i < 200; ++i)  // each waits for up to a minute
        container_create(self.position(), key("carcass"));
    CHECK(game.until([] { return exists(kind_by_name("enemy_crow")); }, 600));
    set_drawing(true);
    CHECK(mods.errors() == "");
}
