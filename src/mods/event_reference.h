/*
 * Holds one row of text for each event that mods can receive and ties the table to the list of
 * event names at compile time. The assertion at the end compares the names pair by pair, and the
 * lengths too, so the build stops when an event is added, removed, renamed or moved in only one of
 * the two lists. The other two texts of a row are compared with nothing here: whoever changes an
 * event's arguments or the moment at which it is sent has to change its row by hand.
 */
#pragma once
// The descriptions of the events for docs/modding.md, in the order of `mod_event_names`.

#include "mods/mod_events.h"

#include <algorithm>

// The rows below are filled by position and all three fields have the same type, so the compiler
// accepts texts in the wrong order. A swap that moves the name is caught by the assertion at the
// end; a swap of `arguments` and `when` isn't. The views don't own their text. They may point to
// string literals, which live as long as the program, but not to a string that is built at run
// time and then goes away.
struct mod_event_row {
    // Has to equal the entry of `mod_event_names` at the same index, letter for letter. A new
    // event needs its name there and its row here at the same place: inserting only one of them in
    // the middle shifts the later pairs, and the assertion fails.
    std::string_view name;
    // For example, "player, damage, hp" names three arguments. Some arguments are lists that a
    // script may change to alter what the game does next, such as `stacks` of "loot_generated" and
    // `item_ids` of "roaming_body_looted".
    std::string_view arguments;  // separated by commas
    // Free text, in which commas separate nothing. Where it is split over several literals, the
    // compiler joins them without adding anything, so a blank has to stand at the end of a piece:
    // "until " followed by "the quest" gives "until the quest". It also tells the order among
    // events, such as that "item_bought" comes after "trade_completed". Script writers may rely on
    // that, so it has to stay true when the sending code changes.
    std::string_view when;
};

// clang-format off
constexpr mod_event_row mod_event_reference[] = {
    {"enter_hub", "", "The player is created in the hub, before the player's create scripts."},
    {"enter_raid", "", "The map is ready and the loading screen begins to fade."},
    {"exit_train", "", "The player steps off the train at the start of a raid, or skips the arrival. No train goes to the power plant until "
                       "the quest \"watcher_headquarters\" is complete: there the player is in his place with \"enter_raid\"."},
    {"player_spawn", "", "The player is created, in the hub or a raid, after the player's create scripts. On a raid he is far "
                         "from where he will stand. So create what belongs beside him at \"exit_train\", or at \"enter_raid\" if "
                         "`GetInstanceOfObject(\"train\")` is -1 then."},
    {"player_death", "", "The player has died and the result screen has opened."},
    {"trade_completed", "", "A deal with a trader is done: goods and money have changed hands."},
    {"player_damaged", "player, damage, hp", "The player has taken damage; `hp` is what is left."},
    {"npc_died", "npc, npc_id, killer, off_screen, x, y", "An NPC dies, once for each. `killer` is the player, an NPC or -1; always -1 after a fight off screen."},
    {"quest_completed", "quest_id", "A quest is turned in, after its rewards."},
    {"item_consumed", "item_id, player", "The player has used up one unit of a consumable."},
    {"raid_extracted", "player, area", "The player has waited at an exit for the full time. Not in the prologue."},
    {"quest_accepted", "quest_id, npc_id", "The player has accepted a quest from that giver and has its starting items."},
    {"quest_ready_to_turn_in", "quest_id", "Every objective of an active quest is met."},
    {"craft_completed", "item_id, quantity", "Something was made at the workbench."},
    {"weapon_changed", "player, slot_before, slot, item_id", "The player has finished switching weapons."},
    {"mod_unload", "", "The mods are about to be loaded again."},
    {"item_acquired", "item_id, quantity", "Items have become the player's."},
    {"item_removed", "item_id, quantity", "Items are the player's no longer: used, sold, handed in or put down. "
                                          "It also comes for what the player uses straight out of an open container."},
    {"equipment_changed", "player, slot, item_before, item_after", "A slot, such as \"armor slot\", was emptied or filled. An empty one holds \"no_item\"."},
    {"item_dropped", "item_id, quantity, container", "Items were put down or didn't fit. `container` holds them now, or is -1."},
    {"skill_level_up", "skill, level_before, level", "A skill, by its number, has reached a new level."},
    {"reputation_changed", "faction, before, after", "The player's reputation with a faction has changed."},
    {"experience_gained", "amount, source", "The player is given experience. `source` is \"quest\" or \"raid\"."},
    {"map_generated", "area, generator", "A raid's map is built and its NPCs are set up."},
    {"weather_changed", "before, now", "A new hour or an emission has brought other weather."},
    {"day_changed", "day_before, day", "The game's clock was moved on past midnight."},
    {"player_healed", "player, amount, hp", "The player has gained health. It may come in every frame."},
    {"armor_broken", "player, item_id", "The worn armour's durability has dropped to 0."},
    {"npc_damaged", "npc, damage, hp, attacker", "An NPC has taken damage; `hp` is what is left. `attacker` may be -1."},
    {"npc_spawned", "npc, npc_id", "An NPC takes its first step."},
    {"loot_generated", "container, type, stacks", "A container is filled. Change the list to change its content: a stack is a record with `item` and "
        "`quantity`, and perhaps `durability`. The game lays a changed list out anew and leaves out what it doesn't know or has no room for."},
    {"container_opened", "container, type, first_time", "The player has opened a container."},
    {"item_repaired", "item_id, before, after, source", "An item's durability was raised. `source` is \"crafting\", \"kit\" or \"trader\"."},
    {"medication_used", "item_id, player", "The player has finished using a medication."},
    {"grenade_thrown", "grenade, item_id, player", "The player has thrown a grenade."},
    {"sleep_completed", "player, minutes", "The player has woken up."},
    {"item_bought", "item_id, quantity, trader_id", "For each stack bought, after \"trade_completed\"."},
    {"item_sold", "item_id, quantity, trader_id", "For each stack sold, after the events for those bought."},
    {"quest_abandoned", "quest_id", "The player has removed a quest from the log."},
    {"base_module_built", "module, slot, level", "A module was installed in the base."},
    {"base_module_upgraded", "module, level_before, level", "A kit has raised a module of the base."},
    {"dialogue_started", "npc, speaker_id", "The player has begun to talk to an NPC."},
    {"dialogue_ended", "npc, speaker_id", "That talk's screen has closed. `npc` is -1 when it is gone."},
    {"extraction_started", "player, exit, area", "An exit begins to count for the player. `area` is -1 outside a raid."},
    {"extraction_cancelled", "player, exit, area", "That count has broken off."},
    {"npc_despawned", "npc, npc_id", "A roaming NPC leaves the map and is about to be removed."},
    {"roaming_group_arrived", "group", "The last member of an arriving group is placed. `group` is a record like those of `RoamingGetGroups`."},
    {"roaming_body_claimed", "npc, body, x, y", "A roaming NPC has claimed a body to loot."},
    {"roaming_body_looted", "npc, body, item_ids, x, y", "That NPC begins to loot. An id that is taken out of the list stays on the body."},
};
// clang-format on

static_assert(std::ranges::equal(mod_event_reference, mod_event_names, {}, &mod_event_row::name));
