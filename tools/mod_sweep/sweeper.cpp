/*
 * Plays the game with a mod that makes the calls of call_maker, and checks that the game bears it.
 * run() leads through the menu, the init script, the hub, drawing, a raid and the way home,
 * calling the functions in several of these places, and then loads the slot with the mod switched
 * off. What accepted calls have named is kept in calls_, and play() opens and wears those
 * containers and items, so it has to come after the calls. Steps are told before they are taken:
 * when the program dies or hangs, the last one told is where it happened.
 */
#include "sweeper.h"

#include "combat/bullets/npc_damage.h"
#include "engine/input/input_feed.h"
#include "engine/system/system.h"
#include "foundation/helpers.h"
#include "game/saves/save_slots.h"
#include "inventory/containers/chest_types.h"
#include "inventory/containers/container.h"
#include "inventory/inventory.h"
#include "items/item_definitions.h"
#include "mods/mod_data.h"
#include "player/equipment.h"
#include "player/input/key_bindings.h"
#include "player/local_player.h"
#include "player/player.h"
#include "world/families.h"

#include <filesystem>

namespace {

// The folder that the constructor fills, and the mod that is started, called and switched off
// later; all have to mean the same one.
constexpr const char* mod_name = "test";

// "gone" gives an instance that no longer exists, once the room has changed.
constexpr std::string_view init_start = R"(
    ObjectCreate("sweep")
    lost = ObjectSpawn("sweep", 0, 0)
    ScriptExpose("gone", function () { lost })
    SpriteLoad("picture", "picture.png")
    SoundLoad("noise", "noise.ogg")
    ScriptExpose("system", function () { if !ParticleSystemExists(system) { system = ParticleSystemCreate() } system })
    ScriptExpose("type", function () { if !ParticleTypeExists(type) { type = ParticleTypeCreate() } type })
    ScriptExpose("emitter", function () {
        if !ParticleEmitterExists(system, emitter) { emitter = ParticleEmitterCreate(ScriptGet("system")()) }
        emitter
    })
)";

constexpr std::pair<std::string_view, const char*> slots[] = {
    {"weapon", "weapon slot 1"}, {"armor", "armor slot"}, {"backpack", "backpack slot"}, {"headset", "headset slot"}};

// The first category that fits decides; an item that fits none goes into a quick slot.
key slot_for(item_id item)
{
    for (const auto& [category, slot] : slots)
        if (item_fits_category(item, category))
            return key(slot);
    return key("quick slot 1");
}

}

std::vector<const mod_function*> functions_for_mods(std::span<const std::string> prefixes)
{
    std::vector<const mod_function*> functions;
    // Gives pointers into the families' tables, which have to outlive the list. A function that
    // fits several prefixes still comes once.
    for (const mod_api_family* family : mod_api_families())
        for (const mod_function& row : family->functions)
            if (prefixes.empty()
                || std::ranges::any_of(prefixes, [&](const auto& start) { return row.name().starts_with(start); }))
                functions.push_back(&row);
    return functions;
}

// calls_ and dice_ read the seed from orders_, since the parameter has been moved from by then.
// That works because the class declares orders_ before them.
sweeper::sweeper(std::vector<const mod_function*> functions, sweep_orders orders)
    : functions_(std::move(functions)), orders_(std::move(orders)), calls_(orders_.seed), dice_(orders_.seed)
{
    // The init script loads these two files, so they have to be there before start_with(). The
    // path is relative: the program has to run in content/.
    std::filesystem::copy_file("sounds/snd_mp5.ogg", mods_.folder_of(mod_name) + "/noise.ogg");
    std::filesystem::copy_file(EXAMPLE_PICTURE, mods_.folder_of(mod_name) + "/picture.png");
    mods_.write(mod_name, "idle.script", "1");
}

std::vector<std::string> sweeper::call_all()
{
    std::vector<std::string> made;
    for (const mod_function* row : functions_) {
        mods_find(mod_name)->failed_to_compile = false;  // or it would get no timers
        calls_.sweep(*row, orders_.spoilt_calls, [&](const std::string& call) {
            // Told and noted before the call is made, as one that ends the program never comes
            // back.
            orders_.tell(call);
            made.push_back(call);
            mods_.eval(call);
            // The verdict from which call_maker learns: a call counts as accepted if the mod has
            // no errors after it.
            return mods_.errors().empty();
        });
        game_.log.clear();
        keep_shown_texts(true);
    }
    return made;
}

void sweeper::call_all_while_drawing()
{
    // Shared with the listener, which isn't removed here and may be called in later frames, when a
    // local variable would be gone.
    const auto called = std::make_shared<bool>(false);
    mods_listen_to_object(key("player"), object_event::draw_end, [this, called](arguments) {
        // The flag is set before the calls begin, so a draw that one of them sets off can't start
        // them all over again.
        if (!std::exchange(*called, true))
            call_all();
    });
    live(2);
    if (!*called)
        trace_error("The player was never drawn");
}

// An error would end the init script, so each call is a create script of an object that the init script spawns.
void sweeper::start_with(const std::vector<std::string>& init_calls)
{
    // Spreads the calls over several objects: 1200 of them make calls_0 and calls_500 with 500
    // each, and calls_1000 with 200. Without calls only the beginning of the script is left.
    constexpr std::size_t calls_of_an_object = 500;
    std::string script(init_start);
    for (std::size_t first = 0; first < init_calls.size(); first += calls_of_an_object) {
        const std::string id = concat("\"calls_", first, "\"");
        script += concat("ObjectCreate(", id, ")\n");
        for (std::size_t place = first; place < std::min(first + calls_of_an_object, init_calls.size()); ++place)
            script += concat("ObjectAddScript(", id, ", \"create_event\", function () { ", init_calls[place], " })\n");
        script += concat("ObjectSpawn(", id, ", 0, 0)\n");
    }
    mods_.add(mod_name, script);
    orders_.tell("-- starting");
    game_.start_again();
    game_.enter_menu();
    end_particles();
    // Fetches the errors of the start and drops them, or they would count against the first call
    // that follows.
    mods_.errors();
}

void sweeper::resume_game()
{
    orders_.tell("-- loading the slot");
    if (!saveslot_resume() || !game_.reach(hub_room))
        trace_error("The slot can't be loaded");
    game_.step(10);
    // One test for both: if either number is NaN or infinite, so is the sum, or it is NaN.
    if (!local_player() || !std::isfinite(local_player()->player_money + local_player()->hp))
        trace_error("The player of the slot is damaged");
}

std::vector<key> sweeper::some_named(bool (*is_wanted)(key))
{
    std::vector<key> found;
    for (const std::string& name : calls_.named())
        if (is_wanted(key(name)))
            found.emplace_back(name);
    // Drops things at random until the limit is kept: of 55 found, 15 go at the default of 40. The
    // rest stay in the order of their names.
    while (found.size() > orders_.things_to_try)
        found.erase(found.begin() + dice_.whole(0, std::ssize(found) - 1));
    return found;
}

// The mod may well have set a horde on the player, who is kept alive to see the rest.
void sweeper::live(int frames)
{
    // The player is looked up anew in each frame, because a call or a script may have removed him.
    // With 0 frames nothing happens.
    while (frames-- > 0) {
        if (player* hero = local_player())
            hero->hp = 100'000;
        game_.step();
    }
}

// A few frames show that the game bears them; kept to the end, they would take most of the sweep's time.
void sweeper::end_particles()
{
    live(3);
    // Makes one more system to learn how far the numbers go, and destroys from there down to 1.
    // This counts on systems being numbered upwards.
    mods_.eval("n = ParticleSystemCreate() while n > 0 { ParticleSystemDestroy(n) n -= 1 }");
}

void sweeper::close_screens()
{
    // Limited to three tries, so that a state that never gets back to moving can't hold up the
    // sweep.
    for (int tries = 0; tries < 3 && !player_local_state_is(player_state::move); ++tries)
        game_.close();
    if (game_is_paused())
        game_.close();
}

void sweeper::try_item(item_id item)
{
    orders_.tell(concat("-- trying the item ", item.str()));
    // Otherwise the items tried before would pile up around this one.
    inventory_get_items()->items.clear();
    inventory_add_item(item, 2);
    game_.wear(item, slot_for(item));
    game_.open_inventory();
    for (const loot& stack : game_.stacks_in(placement::grid))
        game_.move_pointer(game_.place_of(stack));
    live(2);
    close_screens();
    for (const input_action action : {input_action::qs1, input_action::reload, input_action::headset})
        game_.hold(kb_now(action), 1);
    // Input only tells while frames run, hence the steps after both changes. Without the release
    // the button would still be down for the next item.
    feed_button(buttons::left, true);
    live(4);
    feed_button(buttons::left, false);
    live(4);
}

void sweeper::play()
{
    orders_.tell("-- playing on");
    end_particles();
    live(30);
    for (const key type : some_named(chest_type_exists)) {
        orders_.tell(concat("-- opening the container ", type));
        game_.open(container_create(local_player()->position(), type));
        close_screens();
    }
    orders_.tell("-- killing those who are near");
    // Nobody is hurt in the hub, where play() runs too and run_errands() needs the people
    // afterwards.
    for (instance& npc : each(family::npc_parent))
        if (is_in_raid())
            npc_damage(npc, 1e6);
    live(5);
    // The lambda takes a key, as some_named() expects it of its function.
    for (const key item : some_named([](key id) { return item_exists_in_db(id); }))
        try_item(item);
}

void sweeper::run_errands()
{
    orders_.tell("-- at the barman's");
    if (exists(kind_by_name("tradr_bar"), who::asleep_too))  // a mod may remove him
        game_.trade_with("tradr_bar");
    close_screens();
    orders_.tell("-- at the workbench");
    for (const char* tab : {"medication", "ammo", "food"})
        game_.open_workbench(tab);
    close_screens();
    orders_.tell("-- in the PDA");
    game_.hold(kb_now(input_action::map), 2);
    live(3);
    close_screens();
}

void sweeper::run()
{
    // The bare mod has to be running before call_all() can call anything in it.
    start_with({});
    // The calls are first made in the menu; those same calls then become the init script of a
    // second start.
    start_with(call_all());
    resume_game();
    run_errands();
    call_all();
    call_all_while_drawing();
    play();
    run_errands();

    orders_.tell("-- leaving for a raid");
    game_.leave_for(area_id::forest, orders_.seed);
    call_all();
    play();
    orders_.tell("-- coming home");
    game_.come_home(true);

    // Switched off before the restart, so that the slot, which was played with the mod, is loaded
    // without it. resume_game() then checks that the player is still whole.
    mods_.switch_mod(mod_name, false);
    start_with({});
    resume_game();
    game_.open_inventory();
    close_screens();
    run_errands();
}

std::string sweeper::create_objects(bool on_raid, int first_kind, int count)
{
    if (on_raid)
        game_.leave_for(area_id::forest, orders_.seed);
    // The last batch may be shorter: with 250 kinds, a start at 200 and a count of 100, it ends at
    // 249.
    for (int kind = first_kind; kind < std::min(first_kind + count, kind_count()); ++kind) {
        orders_.tell(concat("InstanceCreate(player.x + 20, player.y, ", kind, ") -- ", facts_of({kind}).name));
        const value made = mods_.eval(concat("InstanceCreate(player.x + 20, player.y, ", kind, ")"));
        // A kind that was refused gave no instance, so no time is spent on it; its error stays for
        // the text returned at the end.
        live(made.is_instance() ? 15 : 0);
        destroy(made.instance());
        live(1);
    }
    orders_.tell("-- playing on");
    // What the instances left behind gets another 60 frames in which to go wrong.
    live(60);
    return mods_.errors();
}
