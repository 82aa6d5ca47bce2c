#include "field_sweep.h"

#include "gunnery.h"
#include "modder.h"
#include "scene.h"

#include "combat/bullets/bullet.h"
#include "combat/weapons/grenade.h"
#include "core/text.h"
#include "engine/input/input_feed.h"
#include "inventory/containers/container.h"
#include "npc/actors/npc_setup.h"
#include "player/player.h"

namespace {

struct subject {
    const char* name;
    instance& (*make)(point place);
};

// clang-format off
constexpr const char* values[] = {
    "0 / 0", "1 / 0", "1000000000", "-1000000000", "-1", "0", "999", "\"nonsense\"", "undefined", "[7, \"x\", {item: \"y\"}]",
    "{scope: 3}", "player.id", "player",
};
constexpr const char* built_in_fields =
    "x y depth speed direction sprite_index mask_index image_index image_speed image_xscale image_angle image_alpha image_tint persistent";

constexpr subject subjects[] = {
    {"player",  [](point) -> instance& { return *local_player(); }},
    {"bandit",  [](point at) -> instance& { return npc_create_by_id("bandit_veteran", at); }},
    {"ghoul",   [](point at) -> instance& { return create(kind_by_name("enemy_ghoul"), at.x, at.y); }},
    {"bullet",  [](point at) -> instance& { return bullet_create(kind_by_name("bullet_regular"), at, 180, 8, 1, *local_player(), key("Bandits")); }},
    {"grenade", [](point at) -> instance& { return grenade_create("grenade_f1", at, 0, 30, 1); }},
    {"chest",   [](point at) -> instance& { return container_create(at, key("wood_box")); }},
};
// clang-format on

std::vector<std::string> fields_of(const instance& object)
{
    std::vector<std::string> names = split(built_in_fields, " ");
    for (const auto& field : facts_of(object.kind()).behaviour->fields.all())
        names.emplace_back(field.first->view());
    std::ranges::sort(names);
    return names;
}

// Every state is tried too, also those of other kinds of NPC.
std::vector<std::string> values_for(const instance& object, const std::string& field)
{
    std::vector<std::string> texts(std::begin(values), std::end(values));
    const auto add = [&](std::string_view state) { texts.push_back('"' + std::string(state) + '"'); };
    if (field == "state" && dynamic_cast<const npc*>(&object))
        for (std::size_t state = 0; state < npc_state_count; ++state)
            add(npc_state_name(npc_state(state)));
    if (field == "state" && dynamic_cast<const player*>(&object))
        for (int state = 0; state < int(player_state::count); ++state)
            add(player_state_name(player_state(state)));
    return texts;
}

std::vector<std::string> assignments_for(const instance& object)
{
    std::vector<std::string> assignments;
    for (const std::string& field : fields_of(object))
        for (const std::string& content : values_for(object, field))
            assignments.push_back(".`" + field + "` = " + content);
    return assignments;
}

void play_on(scene& room, instance_id changed)
{
    room.step(2);
    feed_button(buttons::left, true);
    room.step(20);
    feed_button(buttons::left, false);
    if (npc* const actor = as_npc(find_instance(changed))) {
        actor->hp = 0;
        room.step(5);
    }
}

}

std::vector<std::string> sweep_fields(int one_in, const std::string& part, const std::function<void(const std::string&)>& before)
{
    modder mods;
    scene room("P....a ...... ......");
    std::vector<std::string> faults;
    const auto try_case = [&](const subject& who, const std::string& assignment) {
        if (before)
            before(who.name + assignment);
        room.begin_anew();
        room.log.clear();
        arm_player("makarov");
        const instance_id changed = who.make(room.place('a'));
        set_field(*local_player(), key("subject"), changed);
        mods.eval("player.subject" + assignment);
        try {
            play_on(room, changed);
        } catch (const std::exception& fault) {
            faults.push_back(who.name + assignment + ": " + fault.what());
        }
    };
    int number = 0;
    for (const subject& who : subjects)
        for (const std::string& assignment : assignments_for(who.make(room.place('a'))))
            if (assignment.find(part) != assignment.npos && ++number % one_in == 0)
                try_case(who, assignment);
    return faults;
}
