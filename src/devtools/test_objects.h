#pragma once
// Objects that a developer can create while looking for a fault. The game itself creates none of them.

#include "engine/world/instance.h"

// A left click anywhere switches the window's border.
class border_switch : public instance {
public:
    void on_step() override;
};

// A translucent mark over everything, for 45 frames.
class faint_mark : public instance {
public:
    void on_create() override;
    void on_timer(int) override { destroy(id()); }
};

// A mark for 15 frames.
class brief_mark : public instance {
public:
    void on_create() override;
    void on_timer(int) override { destroy(id()); }
};

class brief_red_mark : public brief_mark {
public:
    void on_create() override;
};
