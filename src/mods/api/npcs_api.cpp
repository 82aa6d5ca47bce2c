/*
 * Gives mod scripts the functions that define, change, spawn and remove NPCs. A definition is a
 * set of named fields stored under an id: creating or copying makes one, and the setters find it
 * with existing_npc, check their argument as far as that is possible at the time, and write it to
 * the store. Wrong input is thrown as mod_misuse, so the functions that can throw stand in the
 * table inside reporting_misuse. Spawning works on the finished definition, which is why names
 * that the setters took unchecked are tested there, just before the instance is made.
 */
#include "ai/profile/profile.h"
#include "ai/profile/registry.h"
#include "combat/bullets/npc_damage.h"
#include "engine/world/rooms.h"
#include "foundation/helpers.h"
#include "mods/api/instance_arguments.h"
#include "mods/api/misuse.h"
#include "mods/api/sprites_api.h"
#include "mods/mod_host.h"
#include "npc/actors/npc_setup.h"
#include "npc/data/npc_mod_data.h"
#include "npc/data/npc_references.h"
#include "npc/spawning/spawning.h"
#include "world/families.h"
#include "world/location.h"

namespace {

// largest_figure is the upper bound for numeric fields that have no range of their own in
// range_of. fastest_animation holds in both directions.
constexpr double largest_figure = 1e9, fastest_animation = 100, most_spawned_at_once = 200;

// The setters call this before they look at their other arguments, so an unknown id stops them
// before anything is written. The message quotes the id as the script gave it.
npc_key existing_npc(const value& id)
{
    if (!npc_get_exists(id_in(id)))
        throw mod_misuse{concat("does not have an NPC with the ID \"", id, "\"")};
    return id_in(id);
}

// Gives the script true when the store accepted the content, and an empty value, not false, when
// it didn't.
value write(npc_key id, key field, const value& content) { return __npc_data_write(id, field, content) ? value(true) : value(); }

// Answers false for an unknown id instead of throwing, so it needs no reporting_misuse in the
// table.
value npc_exists(const value&, arguments given) { return npc_get_exists(id_in(argument(given, 0))); }

// Refuses an id that is already taken, so neither creating nor copying can overwrite a definition
// that another mod or the game relies on. The new id is validated first, because the test for a
// duplicate and the copy both use it.
value copy_of(const value& id, const value& source)
{
    const npc_key new_id = required_id(id, "the ID of an NPC");
    if (npc_get_exists(new_id))
        throw mod_misuse{concat("already has an NPC with the ID \"", id, "\"")};
    __npc_data_copy(new_id, to_text(source));
    return {};
}

// Starting from a template rather than from nothing gives the new NPC the template's fields, so it
// is usable before the first setter has run.
value create_npc(arguments given) { return copy_of(argument(given, 0), "loner_novice"); }
value copy_npc(arguments given) { return copy_of(argument(given, 0), argument(given, 1)); }

// Stores a name or an id without checking it, because a mod may create the speaker or the trader later. npc_references.h checks
// it when an instance of the NPC is created.
template <npc_field Field> value set_name(arguments given)
{
    // The argument is stored in the form it came in. That is what lets the weapon, the armour and
    // the chest be a list to pick from as well as a single id.
    return write(existing_npc(argument(given, 0)), npc_field_name(Field), argument(given, 1));
}

// A sprite can arrive as a name, as the sprite itself or as one of two special words. Only a name
// is turned into a sprite value here; the special words have to stay text, because they are
// instructions and not sprites.
template <npc_field Field> value set_sprite(arguments given)
{
    const npc_key id = existing_npc(argument(given, 0));
    const value sprite = argument(given, 1);
    // For example, the text "{use_armor}" gives false and is stored as it is, any text but the two
    // special words gives true and goes through mods_sprite_value, and a value that isn't text
    // gives false and is stored directly.
    const bool is_a_name = sprite.is_text() && sprite.text() != use_armor && sprite.text() != use_preset;
    return write(id, npc_field_name(Field), is_a_name ? mods_sprite_value(sprite) : sprite);
}

// The range that set_numbers enforces for a field, both ends included. ims_idle and ims_move may
// run from -100 to 100, recoil_crosshair_delay from 0 to 1, and other fields, such as hp, from 0
// to 1e9.
std::pair<double, double> range_of(npc_field field)
{
    if (field == npc_field::ims_idle || field == npc_field::ims_move)
        return {-fastest_animation, fastest_animation};
    return {0, field == npc_field::recoil_crosshair_delay ? 1 : largest_figure};  // above 1, the aim would swing more and more
}

// Sets several fields, with one argument for each. If one of them is wrong, none is written.
template <npc_field... Fields> value set_numbers(arguments given)
{
    constexpr npc_field fields[] = {Fields...};
    const npc_key id = existing_npc(argument(given, 0));
    // This pass only checks. Field i belongs to argument i + 1, because argument 0 is the id. With
    // NpcSetImageSpeed(id, 1, 500), the idle factor 1 passes, the moving factor 500 is above 100
    // and is refused, and the idle factor hasn't been written either.
    for (std::size_t i = 0; i < std::size(fields); ++i) {
        const auto [least, most] = range_of(fields[i]);
        // The word for the preset skips the range check, so a script can hand a field back to the
        // preset after having set it.
        if (const value number = argument(given, i + 1); number.text() != use_preset)
            number_between(number, concat("the ", npc_field_name(fields[i]), " of NPC \"", id, "\""), least, most);
    }
    // The writing has to stay in a second loop, or a bad later argument would leave the earlier
    // fields changed. Indexing `given` directly relies on the first loop having refused a missing
    // argument. The loop ends at the first write that the store rejects, and the script then gets
    // an empty value.
    for (std::size_t i = 0; i < std::size(fields); ++i)
        if (!__npc_data_write(id, npc_field_name(fields[i]), given[i + 1]))
            return {};
    return true;
}

// Unlike the names that set_name stores, a faction has to exist at the time of the call. A mod
// that brings its own faction must therefore create it before it assigns an NPC to it.
value set_npc_faction(arguments given)
{
    const npc_key id = existing_npc(argument(given, 0));
    const value side = argument(given, 1);
    if (!faction_exists(id_in(side)))
        throw mod_misuse{concat("is assigning the NPC, \"", id, "\" to a non-existent faction, \"", side, "\"")};
    return write(id, npc_field_name(npc_field::faction), side);
}

// The key is written out here, as it is for the damage reduction and the AI, while the other
// setters take theirs from npc_field.
value set_preset(arguments given) { return write(existing_npc(argument(given, 0)), key("npc_preset"), argument(given, 1)); }

value set_damage_reduction(arguments given)
{
    const npc_key id = existing_npc(argument(given, 0));
    const value factor = argument(given, 1);
    // Written as a negated "inside the range" so that NaN is refused too: both comparisons are
    // false for NaN, and the negation makes the condition true. 0 and 1 themselves pass, 1.5
    // doesn't.
    if (!factor.is_number() || !(factor.number() >= 0 && factor.number() <= 1))
        throw mod_misuse{
            concat("gave NPC \"", id, "\" a damage reduction from NPCs of \"", factor, "\"; expected a number from 0 to 1")};
    return write(id, key("damage_reduction_from_npcs"), factor);
}

// All checks come before the stored override is read, so a wrong profile or training leaves the
// NPC's AI as it was.
value set_ai(arguments given)
{
    const npc_key id = existing_npc(argument(given, 0));
    const value profile = argument(given, 1), training = argument(given, 2);
    // Tested ahead of the lookup, so that a value without text gets a message about its kind and
    // not one about a missing profile.
    if (profile.text().empty())
        throw mod_misuse{concat("gave NPC \"", id, "\" an AI profile that is not a name")};
    if (!ai_profile_exists(profile))
        throw mod_misuse{concat("gave NPC \"", id, "\" the AI profile \"", profile,
            "\", which is not in ai_profiles.json (the game's or an enabled mod's)")};
    // A training that is left out is fine and means "keep the earlier one"; a training that is
    // given has to be one of the known names.
    if (!training.is_undefined() && !ai_profile_training_named(training.text()))
        throw mod_misuse{concat("gave NPC \"", id, "\" an unknown AI training \"", training,
            "\" (use rookie, intermediate, skilled, expert, veteran or master)")};

    const value before = npc_get_ai_override(id);
    // An override that is already there is continued, not replaced. If it holds the training
    // "veteran" and the script passes only a new profile, the result has the new profile and still
    // "veteran". Without an earlier override, the block starts empty and gets a training only if
    // one was given.
    const ref<record> block = before.is_record() ? ref<record>(before.as_record()) : make_ref<record>();
    block->set("profile", profile);
    if (!training.is_undefined())
        block->set("training", training);
    return write(id, key("ai"), block);
}

// False in the menu, where an NPC can't exist, because it reads its quests and its stock from the save slot.
bool is_a_played_room() { return is_in_hub_or_in_raid() || exists(family::controller, who::asleep_too); }

// Looks the id up itself instead of calling existing_npc, so that the message speaks of spawning.
// The checks run from the definition to the room, the position and the references, and the
// instance is created only after the last of them.
value spawn_npc(arguments given)
{
    const npc_key id = id_in(argument(given, 0));
    if (!npc_get_exists(id))
        throw mod_misuse{concat("tried to spawn an NPC that doesn't exist with ID \"", argument(given, 0), "\"")};
    if (!is_a_played_room())
        throw mod_misuse{concat("tried to spawn an NPC outside the hub and raids, \"", id, "\"")};
    // The bounds are those of the room that is running now, so the same coordinates may pass on
    // one map and be refused on a smaller one.
    const double x = number_between(argument(given, 1), "the x of an NPC", 0, room_width());
    const double y = number_between(argument(given, 2), "the y of an NPC", 0, room_height());
    // npc_broken_reference answers with an empty text when nothing is wrong. Otherwise its text
    // completes the sentence "but ...", so it has to be worded to fit there.
    if (const std::string fault = npc_broken_reference(id); !fault.empty())
        throw mod_misuse{concat("tried to spawn the NPC \"", id, "\", but ", fault)};
    // Must come before the creation, so that a refusal leaves no instance behind. The human parent
    // stands for the NPC because a definition is always spawned as a person.
    allow_new_instance(family::npc_human_parent);
    npc_create_by_id(id, {x, y});
    return {};
}

// Takes an object of the game, not the id of a definition, so none of the checks on definitions
// and their references apply here.
value spawn_near_player(arguments given)
{
    const kind_id kind = mods_kind_of(argument(given, 0));
    // A value that names no object and an object outside the NPC family are refused with the same
    // message.
    if (!kind || !is_a(kind, family::npc_parent))
        refuse_value(argument(given, 0), "what to spawn", "an NPC object, such as enemy_wolf_brown");
    // Without a second argument the number is 1. The cast below drops fractions, so 2.9 spawns two
    // and 0.5 none.
    const double amount = number_between(argument_or(given, 1, 1), "the number of NPCs", 0, most_spawned_at_once);
    // In the menu no allowance is asked for, and the call simply goes on to npc_spawn_near_player.
    if (is_a_played_room())
        allow_new_instance(kind);
    npc_spawn_near_player(kind, static_cast<int>(amount), argument(given, 2).truthy());
    return {};
}

// An instance removes that one NPC, while an object goes to the overload of npc_delete that takes
// a kind. Anything else is passed over without a report, so a script may call this with a value
// that no longer names an NPC.
value destroy_npcs(const value&, arguments given)
{
    const value doomed = argument(given, 0);
    if (doomed.is_instance())
        npc_delete(doomed.instance());
    else if (const kind_id kind = mods_kind_of(doomed))
        npc_delete(kind);
    return {};
}

// clang-format off
constexpr mod_function npc_functions[] = {
    {"NpcExists(id)", "True when there is an NPC definition of that id.", npc_exists},
    {"NpcCreate(id)", "Defines a new NPC as a copy of \"loner_novice\", a poorly armed hunter, without a speaker.", reporting_misuse<create_npc>},
    {"NpcCopy(id, source)", "Defines a new NPC as a copy of another, without its speaker. A copy of \"medic\" stands still.", reporting_misuse<copy_npc>},
    {"NpcSetName(id, name)", "A language key or plain words. \"{bandit}\" and \"{english}\" stand for a random name.", reporting_misuse<set_name<npc_field::name>>},
    {"NpcSetFaction(id, faction)", "The faction must exist.", reporting_misuse<set_npc_faction>},
    {"NpcSetSpeaker(id, speaker)", "What the NPC says when the player talks to it; \"no_speaker\" for nothing.", reporting_misuse<set_name<npc_field::speaker_id>>},
    {"NpcSetTraderId(id, trader)", "Whose goods the NPC sells; \"no_trader\" for none. Its speaker needs a choice of `DIALOGUE_TYPE_trade`.", reporting_misuse<set_name<npc_field::trader_id>>},
    {"NpcSetFootstep(id, footstep)", "The sound of its steps: 0 none, 1 boots, 2 paws, 5 heavy, 6 a large monster.", reporting_misuse<set_numbers<npc_field::footstep_sound>>},
    {"NpcSetChestDropped(id, chest)", "The chest type of its body, or a list to pick from.", reporting_misuse<set_name<npc_field::chest_dropped>>},
    {"NpcSetImageSpeed(id, idle, moving)", "Factors on the speed of its two animations.", reporting_misuse<set_numbers<npc_field::ims_idle, npc_field::ims_move>>},
    {"NpcSetSpriteIdle(id, sprite)", "Its standing sprite, by name or itself; \"{use_armor}\" for that of its armour. People are 16 x 20 pixels large, with the origin 8, 12.", reporting_misuse<set_sprite<npc_field::sprite_idle>>},
    {"NpcSetSpriteMoving(id, sprite)", "Its walking sprite, likewise.", reporting_misuse<set_sprite<npc_field::sprite_move>>},
    {"NpcSetSpriteDead(id, sprite)", "The sprite of its body, likewise.", reporting_misuse<set_sprite<npc_field::sprite_dead>>},
    {"NpcSetPreset(id, preset)", "The preset that gives every value which the NPC doesn't set itself: \"human\", \"resident\", \"beast\" or a mod's.", reporting_misuse<set_preset>},
    {"NpcSetWeapon(id, weapon)", "The id of a weapon, or a list to pick from. A fighter with \"no_item\" stands still.", reporting_misuse<set_name<npc_field::arma>>},
    {"NpcSetArmor(id, armor)", "The id of an armour, or a list to pick from. It shows on those whose sprites are \"{use_armor}\"; most bandits and all Watchers have sprites of their own.", reporting_misuse<set_name<npc_field::armor>>},
    {"NpcSetHp(id, hp)", "Hit points, before the difficulty scales them.", reporting_misuse<set_numbers<npc_field::hp>>},
    {"NpcSetMeleeDamage(id, damage)", "The damage of a bite or a blow. Only the game's own mutants have them.", reporting_misuse<set_numbers<npc_field::damage_melee>>},
    {"NpcSetExperience(id, experience)", "What the player earns for the kill.", reporting_misuse<set_numbers<npc_field::experience>>},
    {"NpcSetRecoilCrosshairDelay(id, delay)", "The share of the way to a moving target, from 0 to 1, that its aim covers in a frame; a rookie has 0.08.", reporting_misuse<set_numbers<npc_field::recoil_crosshair_delay>>},
    {"NpcSetRecoilAimRadius(id, min, max)", "The least and the greatest spread of its aim, in pixels.", reporting_misuse<set_numbers<npc_field::recoil_radius_min, npc_field::recoil_radius_max>>},
    {"NpcSetSweetAngleChance(id, min, max)", "`max`, from 0 to 1, scales the chance that its hit on the player is a full one and doesn't glance. `min` is stored only.", reporting_misuse<set_numbers<npc_field::sweet_angle_chance_min, npc_field::sweet_angle_chance_max>>},
    {"NpcSetRotatingAngleRate(id, rate)", "How fast it turns to a target, in degrees a frame.", reporting_misuse<set_numbers<npc_field::rotating_angle>>},
    {"NpcSetDamageReductionFromNpcs(id, factor)", "The share, from 0 to 1, of other NPCs' damage that it ignores.", reporting_misuse<set_damage_reduction>},
    {"NpcSetAi(id, profile, training = undefined)", "A profile of `ai_profiles.json`, and one of \"rookie\", \"intermediate\", \"skilled\", \"expert\", \"veteran\" and \"master\". Without a training the earlier one stays.", reporting_misuse<set_ai>},
    {"NpcSpawn(id, x, y)", "Puts an NPC of that definition into the hub or the raid, until the room ends. It is always a person: for mutants see `NpcObjectSpawnNearPlayer` and `InstanceCreate`. The event \"npc_spawned\" gives you the instance.", reporting_misuse<spawn_npc>},
    {"NpcObjectSpawnNearPlayer(object, count = 1, chase = false)", "Spawns up to 200 of an NPC object just out of the player's view; with `chase` they go for the player. Does nothing in the hub.", reporting_misuse<spawn_near_player>},
    {"NpcObjectDestroy(npc)", "Removes an NPC, or all of an NPC object, without a body and without the consequences of a death.", destroy_npcs},
};
// clang-format on

}

// A constexpr object at namespace scope has internal linkage by default. `extern` makes the family
// visible to other source files, which is needed because nothing in this one uses it.
extern constexpr mod_api_family npcs_api{"NPCs",
    "The setters change a definition, so they are for NPCs that are created afterwards; the game's own definitions may be changed "
    "too. A weapon, armour, chest, speaker or trader may be named before it is created. If it still doesn't exist when the NPC is "
    "due, that is reported: `NpcSpawn` and roaming groups then spawn nobody, and an NPC that the map itself holds gets a stand-in.",
    npc_functions};
