#pragma once
// The generators of anomaly fields. A frame after its creation each lays out its patches and crystals.

#include "engine/audio/audio.h"
#include "engine/world/instance.h"
#include "environment/effects/particle_registry.h"

class anomaly_field : public instance {
public:
    static void list_fields(field_table& fields) { fields.add("ano_id", &anomaly_field::ano_id); }
    void on_create() override;

    int ano_id = 0;  // its row of the map objects
};

// A field of patches, with crystals among them and a haze over them.
class patch_field : public anomaly_field {
public:
    void on_timer(int) override;
    void on_step() override;

protected:
    struct contents {
        kind_id patch;
        std::string_view crystal;
        particle_slot haze;
        bool has_dense_haze = false;
    };
    virtual contents holds() const = 0;
};

class fire_field : public patch_field {
    contents holds() const override;
};

class gas_field : public patch_field {
    contents holds() const override;
};

// An electric field throws arcs at players and NPCs who come near, and some at random. It creates a wraith, too.
class electric_field : public anomaly_field {
public:
    void on_create() override;
    void on_timer(int) override;
    void on_step() override;

private:
    bool zap_players() const;  // true when one is within reach
    bool zap_nearest_npc() const;

    sound_emitter hum_{{}, {96, 300, 1}};
};
