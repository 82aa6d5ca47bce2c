#pragma once
// Objects that templates put on a map for quests. They keep nothing between raids; on each map they follow the log anew.
// Scenery that follows the story stands in worldgen/objects/quest_props.h.

#include "engine/audio/audio.h"
#include "worldgen/objects/decor.h"

// Creates targets, containers or parts of a building, as the state of the quests
// demands at that moment. A table says what each kind creates.
class quest_spawner : public instance {
public:
    void on_create() override;
};

// The place of an interaction. If the player has to stand close to it, it glints while its objective is open.
class quest_spot : public instance {
public:
    void on_create() override;
    void on_timer(int) override;
    void on_draw() const override;

private:
    bool is_wanted_ = false;
    int looks_ = 0;  // how often it has checked the log; also chooses the image of the glint
};

// The ghouls that the lighthouse draws. Its switch starts timer 0.
class swamp_ghoul_wave : public instance {
public:
    void on_timer(int) override;
    void on_step() override;

    int remaining = 300;

private:
    bool done_ = false;
};

// The way out behind the mall's substation.
class bridge_exit_spawner : public instance {
public:
    void on_create() override { set_timer(0, 2); }
    void on_timer(int) override;
};

// Shuts the way to the violet crystal once the player has been there.
class crystal_path_block : public decor {
public:
    void on_step() override;
};

class glowing_crystal : public decor {
public:
    void on_create() override;
};

class crystal_glitter : public instance {
public:
    void on_step() override;
};

class guitar_music : public instance {
public:
    void on_create() override;

private:
    sound_emitter source_;
};

// Stands still at its first frame.
class stopped_machinery : public decor {
public:
    void on_create() override;
    void on_timer(int number) override;
};

// The track to the power plant; gone once the story is over.
class way_to_the_npp : public instance {
public:
    void on_create() override;
};

// Lies in the power plant unless the player has it already.
class sealed_letter : public instance {
public:
    void on_create() override;
    void on_timer(int) override;
};

// The charge at a ghouls' lair and its explosion. No quest of the game uses them, but a mod can.
class lair_fuse : public instance {
public:
    static void list_fields(field_table& fields);
    void on_step() override;

    bool fuse = false;  // burning
};

class lair_explosion : public instance {
public:
    enum timer { timer_end, timer_blow };

    void on_timer(int number) override;
    void on_step() override;

private:
    bool is_blowing_ = false;
};

// The Corporation's trader in the bunker, for the saves that have let him in.
class crimson_trader_spawner : public instance {
public:
    void on_create() override { set_timer(0, 1); }
    void on_timer(int) override;
};
