#pragma once
// A picture that the room draws at a depth of its own without an instance: a particle system or the decal map. None may be
// destroyed while the room is being drawn.

#include <vector>

class depth_picture {
public:
    explicit depth_picture(double depth);
    depth_picture(const depth_picture&) = delete;
    depth_picture& operator=(const depth_picture&) = delete;
    virtual ~depth_picture();

    double depth() const { return depth_; }
    void set_depth(double depth);

    virtual bool shows_anything() const { return true; }
    virtual void draw() = 0;
    virtual void step() {}  // once a frame, after it was drawn

private:
    double depth_;
};

// Returns all of them, the deepest first and at equal depth the older first. They are drawn among the instances.
const std::vector<depth_picture*>& depth_pictures();
void step_depth_pictures();         // at the end of the frame, also when nothing was drawn
void hold_depth_pictures(bool on);  // while the room is paused: they belong to instances that sleep
