#pragma once

// While this lives, everything is drawn with a share of its opacity:
//     const fading scope(0.5);
class fading {
public:
    explicit fading(double share);
    ~fading();
    fading(const fading&) = delete;
    fading& operator=(const fading&) = delete;

private:
    double before_;
};
