#pragma once

#include "game_ui/aim_cursor.h"
#include "inventory/containers/container.h"
#include "npc/actors/npc.h"
#include "player/local_player.h"
#include "player/player.h"
#include "scene.h"
#include "world/families.h"

#include <doctest/doctest.h>

#include <functional>

// A scene whose player outlives whatever happens in it.
class people_scene : public scene {
public:
    using scene::scene;

    npc& person(std::string_view kind, char mark, double looking = 180)
    {
        npc& made = *as_npc(&put(kind, mark));
        made.weapon_pointing_direction = looking;
        return made;
    }

    // As `until`, while the player is healed in every frame and what that took is added up.
    bool watch(const std::function<bool()>& done, int frames)
    {
        local_player()->hp = health;
        return until(
            [&] {
                if (player* const self = local_player()) {
                    harm += std::max(0.0, health - self->hp);
                    self->hp = health;
                    self->wound = 0;
                    self->bleed = 0;
                }
                return done();
            },
            frames);
    }
    void watch(int frames)
    {
        watch([] { return false; }, frames);
    }

    static constexpr double health = 100;
    double harm = 0;
};

inline container* body_of(npc_key id)
{
    for (instance& chest : each(family::chest_general))
        if (static_cast<container&>(chest).chest_npc_id == id)
            return &static_cast<container&>(chest);
    return nullptr;
}

// From the first frame on: a bag in its place for a moment would be seen at every kill.
inline bool all_bodies_look_dead()
{
    for (instance& chest : each(family::chest_general))
        if (const sprite_id dead = static_cast<container&>(chest).chest_sprite; dead && chest.sprite() != dead)
            return false;
    return true;
}
